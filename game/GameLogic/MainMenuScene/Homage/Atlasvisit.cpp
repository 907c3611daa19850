/*
 * Shows the heroes of one group, with name and portrait for those the player owns and question
 * marks for the rest. The group number arrives when the layer is shown and selects heroes_, whose
 * order then ties each row to a hero. A tap on an owned hero makes his card the current one in the
 * card handler, opens PageBigcard and closes this layer; a tap on another does nothing.
 */
#include "names/Atlasvisit.h"
#include "game/DBManager/common/CardInfo/HeroGroups.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"

namespace UI {

constexpr float portraitScale = 0.6f;

namespace {

// The heroes of a group. Those that the player owns can be honoured.
class CardPrayerLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* group, engine::Object*) override
    {
        heroes_ = HeroGroups::of(engine::intOf(group));
        onLoadCardIcons();
    }

    void onLoadCardIcons()
    {
        for (std::size_t i = 0; i < std::size(Atlasvisit::Hero); ++i) {
            // With 5 heroes, rows 0 to 4 appear and the others are hidden, so heroes_ is not read
            // past its end.
            showCtrlById(Atlasvisit::Hero[i], i < heroes_.size());
            if (i < heroes_.size())
                showHero(i);
        }
    }

    void showHero(std::size_t index)
    {
        const DB::CardInfo* card = isOwnThisCard(heroes_[index]);
        setLabelString(Atlasvisit::Name[index], card ? card->getName() : "?????");
        if (card)
            CardIcon::loadIcon(*card, getImageById(Atlasvisit::Portrait[index]), true, portraitScale);
    }

    // The first card of the hero in the bag, or null.
    DB::CardInfo* isOwnThisCard(unsigned heroId) const
    {
        for (unsigned i = 0; i < cards_->getAllCardsCount(); ++i)
            if (DB::CardInfo* card = cards_->getCardInfoByIndex(i);
                card->isHero() && card->getResData().heroId() == heroId)
                return card;
        return nullptr;
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (const int index = indexOf(Atlasvisit::Hero, id); index >= 0)
            onInitPraryInfo(heroes_[static_cast<std::size_t>(index)]);
    }

    void onInitPraryInfo(unsigned heroId)
    {
        DB::CardInfo* card = isOwnThisCard(heroId);
        if (!card)
            return;
        // This comes before showUI, because the page behind PageBigcard fetches the current card
        // while it is being constructed.
        cards_->setCurPraryCard(card);
        showUI(PageBigcard);
        destroyMyself();
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // A view without ownership: the ids must outlive this layer.
    std::span<const unsigned> heroes_;
};

} // namespace

REGISTER_LAYER("Atlasvisit", CardPrayerLayer)

} // namespace UI

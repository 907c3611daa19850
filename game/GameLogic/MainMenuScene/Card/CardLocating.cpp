/*
 * Lets the player choose a hero, a quality or both, hands the choice to the card handler,
 * announces it with CardFinderUsed and closes. A quality button only changes quality_ and redraws
 * the heroes; a hero, Find or ShowAll starts the search. Which cards are looked through depends on
 * getCardLocatingFrom(), so the opener must set that first.
 */
#include "names/CardLocating.h"
#include "game/DBManager/common/CardInfo/HeroGroups.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Finder.h"
#include "names/texts/Quality.h"

#include <algorithm>

namespace UI {

constexpr int qualities = static_cast<int>(std::size(CardLocating::Quality));
constexpr int wholeCollection = 1;
constexpr float portraitScale = 0.5f;

namespace {

// Finds cards by their hero, their quality or both, for the list that opened it.
class CardLocatingLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(CardLocating::Heroes,
            { .count = [] { return static_cast<int>(HeroGroups::all.size()); },
                .fill = [this](KsTableViewCell& cell, int hero) { showHero(cell, hero); },
                .columns = CardLocating::Hero });
        setLabelString(CardLocating::Hint, DB::text(Texts::FinderHint));
        // The texts of the qualities follow one another from Quality1, so quality 1 takes the
        // first and the best one the last.
        for (int i = 0; i < qualities; ++i)
            setLabelString(CardLocating::QualityName[i],
                DB::text(Texts::Quality1 + static_cast<unsigned>(qualityOf(i)) - 1));
    }

    // Button 0 gives the highest quality and the last button gives 1. The result is never 0, which
    // is left to mean any quality.
    static int qualityOf(int button) { return qualities - button; } // the best one first

    void showHero(const KsTableViewCell& cell, int hero)
    {
        // Each list row holds several heroes, and the column picks the controls of this one. With
        // 4 columns, hero 6 stands in column 2.
        const auto index = static_cast<std::size_t>(hero), column = index % std::size(CardLocating::Hero);
        const unsigned heroId = HeroGroups::all[index], quality = isOwnThisCard(heroId);
        KsImageControll* portrait = cell.getImageById(CardLocating::Portrait[column]);
        CardIcon::loadIcon(CardBaseDataBase::find(heroId), portrait, true, portraitScale);
        portrait->setImageGray(quality == 0);
        // The frame shows the chosen quality even on heroes the player lacks; with none chosen it
        // shows the best one owned.
        const unsigned frame = quality_ != 0 ? static_cast<unsigned>(quality_) : quality;
        CardIcon::loadFrameColor(frame, cell.getImageById(CardLocating::Frame[column]), true);
        // A hero without a fitting card is grey and can't be chosen, so a search by hero starts
        // only from one that is owned.
        cell.enableCtrlById(CardLocating::Hero[column], quality != 0);
    }

    // The best quality that fits, 0 for none.
    unsigned isOwnThisCard(unsigned heroId) const
    {
        // Count and cards must come from the same list, either all cards or the recommended
        // heroes.
        const bool searchesAll = cards_->getCardLocatingFrom() == wholeCollection;
        const unsigned count = searchesAll ? cards_->getAllCardsCount() : cards_->getRecommendHeroCardCount();
        unsigned best = 0;
        for (unsigned i = 0; i < count; ++i) {
            const DB::CardInfo* card =
                searchesAll ? cards_->getCardInfoByIndex(i) : cards_->getRecommendHeroCardByIndex(i);
            // With a quality chosen the answer is that quality or 0; otherwise it is the highest
            // among the hero's cards.
            if (card->isHero() && card->getResData().heroId() == heroId
                && (quality_ == 0 || card->getQulity() == static_cast<unsigned>(quality_)))
                best = std::max(best, card->getQulity());
        }
        return best;
    }

    void onButtonClicked(ControlId id, const char*, int index) override
    {
        switch (id) {
        case CardLocating::Find:
            return onStartLocating(0);
        case CardLocating::ShowAll:
            // Find keeps the chosen quality and leaves only the hero open; here both are dropped.
            quality_ = 0;
            return onStartLocating(0);
        }
        if (const int button = indexOf(CardLocating::Quality, id); button >= 0)
            return setCurCardQulity(button);
        // The index counts heroes through the whole list, not the columns of a row, so it fits
        // HeroGroups::all directly.
        if (std::ranges::count(CardLocating::Hero, id) > 0)
            onStartLocating(HeroGroups::all[static_cast<std::size_t>(index)]);
    }

    void setCurCardQulity(int chosen)
    {
        quality_ = qualityOf(chosen);
        setCurLabelColor(chosen);
        // Portraits, frames and buttons all depend on quality_, so the visible heroes are drawn
        // again.
        getTableViewById(CardLocating::Heroes)->refreshVisibleCell();
    }

    void setCurLabelColor(int chosen)
    {
        constexpr engine::Color chosenColor{ 222, 125, 0 }, otherColor{ 255, 243, 214 };
        for (int i = 0; i < qualities; ++i)
            getLabelById(CardLocating::QualityName[i])->setColor(i == chosen ? chosenColor : otherColor);
    }

    void onStartLocating(unsigned heroId)
    {
        // The finder is set before the message goes out, so a listener that counts or reads cards
        // gets the new result.
        cards_->setCardLocatingContion(static_cast<int>(heroId), quality_);
        notifyMsg(CardFinderUsed, nullptr, heroId, quality_);
        // Comes last, as the steps before it still use this layer's members.
        destroyMyself();
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    int quality_ = 0; // any
};

} // namespace

REGISTER_LAYER("CardLocating", CardLocatingLayer)

} // namespace UI

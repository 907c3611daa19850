/*
 * Draws one card and the cards merged into it from data that the card handler already holds; the
 * layer sends no request of its own. Installing only blanks the slot icons, and the drawing starts
 * with OtherRebirthCardsArrived, as long as isForOthers() is false. Each item fills the large card
 * first, then its merged cards go into the slots by their position in the list.
 */
#include "names/OtherFightCard.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Merged.h"

namespace UI {

constexpr float cardScale = 0.55f, slotScale = 0.6f;
constexpr const Id<KsImageControll>* starsInColumn[] = { OtherFightCard::Star1, OtherFightCard::Star2,
    OtherFightCard::Star3, OtherFightCard::Star4 };
constexpr std::size_t columns = std::size(starsInColumn);

namespace {

// A card of another player, with the cards that were merged into it. It fills when the answer arrives.
class OtherFightCardLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        for (const auto id : OtherFightCard::Slot)
            CardIcon::clearCardIcon(getImageById(id), slotScale);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::OtherRebirthCardsArrived && !isForOthers())
            for (const DB::stFightCardItem& item : DB::handler<DB::ICardInfoHandler>()->getFightCardItem())
                onShowCardInfo(item);
        return false;
    }

    void onShowCardInfo(const DB::stFightCardItem& item)
    {
        // loadCardFace takes a card, not an item, so a passing CardInfo is built from it. The
        // constructor covers id, level and stars; rebirths and battle sum have to be set by hand.
        const auto card = engine::make<DB::CardInfo>(
            item.cardId, static_cast<unsigned short>(item.level), static_cast<unsigned char>(item.starLevel));
        card->changes = item.changes;
        card->cardBattleSum = item.cardBattleSum;
        CardIcon::loadCardFace(*card,
            { .portrait = OtherFightCard::Portrait,
                .frame = OtherFightCard::Frame,
                .levelMark = OtherFightCard::LevelMark,
                .level = OtherFightCard::Level,
                .stars = OtherFightCard::Stars,
                .battleSum = OtherFightCard::Power },
            *this, cardScale);
        CardIcon::loadLargeAttrType(item.type, getImageById(OtherFightCard::Kind));
        setLabelString(OtherFightCard::Name, item.name);
        setLabelString(OtherFightCard::Merged, DB::text(Texts::MergedCount, item.rebirth));
        // The shorter of the two bounds the loop: a longer list can't run past the slots, and with
        // a shorter one the other slots stay as onInstall left them.
        const std::size_t count = std::min(item.rebirthCards.size(), std::size(OtherFightCard::Slot));
        for (std::size_t slot = 0; slot < count; ++slot)
            showMerged(slot, item.rebirthCards[slot]);
    }

    void showMerged(std::size_t slot, const DB::stItemCardList& item)
    {
        // A cardId of 0 marks a place without a card: its empty sign is shown, and no icon is
        // loaded.
        showCtrlById(OtherFightCard::Empty[slot], item.cardId == 0);
        if (item.cardId == 0)
            return;
        const auto card =
            engine::make<DB::CardInfo>(item.cardId, static_cast<unsigned short>(item.level), item.starLevel);
        CardIcon::loadCardIconSGC(*card, getImageById(OtherFightCard::Slot[slot]), slotScale);
        // Each column has one array with the stars of its rows in turn. Slot 5 is column 5 % 4 = 1
        // in row 5 / 4 = 1, so its star 2 is Star2[mostStars + 2]. The cap keeps a higher star
        // level out of the next row's stars.
        for (int star = 0; star < std::min<int>(item.starLevel, DB::mostStars); ++star)
            showCtrlById(starsInColumn[slot % columns][slot / columns * DB::mostStars + star], true);
    }
};

} // namespace

REGISTER_LAYER("OtherFightCard", OtherFightCardLayer)

} // namespace UI

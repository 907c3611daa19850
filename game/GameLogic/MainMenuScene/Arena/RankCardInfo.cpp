/*
 * Shows another player's card with its level, stars, power, halo and equipment. The base id comes
 * with the call that opens the page, while the remaining values are read from the card handler
 * once the answer is announced. From both a temporary card is built, so that the usual drawing of
 * card faces can be used for a card the player does not own.
 */
#include "names/RankCardInfo.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Merged.h"

namespace UI {

constexpr float cardScale = 0.55f, equipScale = 0.6f;

namespace {

// A card of the ranking of cards, and what it wears. It fills when the answer arrives.
class RankCardInfoLayer : public ModelLayerBase {
    // The id has to be stored here because showCard runs later, when the message arrives, and the
    // argument is gone by then.
    void onLayerShow(engine::Object* baseId, engine::Object*) override
    {
        baseId_ = static_cast<unsigned>(engine::intOf(baseId));
    }

    void showCard()
    {
        const auto card =
            engine::make<DB::CardInfo>(baseId_, static_cast<unsigned short>(cards_->getTicocardLevel()),
                static_cast<unsigned char>(cards_->getTicoCardStartLevel()));
        // The constructor takes only id, level and star level, so these two are set by hand,
        // before the face is drawn from the card.
        card->changes = static_cast<unsigned char>(cards_->getTicoChanges());
        card->cardBattleSum = static_cast<unsigned>(cards_->getTicoCardBattle());
        CardIcon::loadCardFace(*card,
            { .portrait = RankCardInfo::Portrait,
                .frame = RankCardInfo::Frame,
                .name = RankCardInfo::Name,
                .levelMark = RankCardInfo::LevelMark,
                .level = RankCardInfo::Level,
                .stars = RankCardInfo::Stars,
                .battleSum = RankCardInfo::Power },
            *this, cardScale);
        CardIcon::loadLargeAttrType(card->getAttrType(), getImageById(RankCardInfo::Kind));
        const unsigned merged = cards_->getTicoReBirth();
        // Zero empties the label instead of announcing a count of zero.
        setLabelString(RankCardInfo::Merged, merged ? DB::text(Texts::MergedCount, merged) : "");
        showHalo(card->changes);
        showEquips();
    }

    void showHalo(unsigned changes)
    {
        unsigned count = 0;
        for (const auto halo : { RankCardInfo::Halo1, RankCardInfo::Halo2, RankCardInfo::Halo3 }) {
            // At most one halo is visible, the one whose number equals changes. With changes at 2
            // the count runs 1, 2, 3 and only Halo2 is shown and animated; with 0, or anything
            // above 3, all three are hidden.
            const bool isShown = ++count == changes;
            showCtrlById(halo, isShown);
            if (isShown)
                getAnimationById(halo)->startAnimation({}, true);
        }
    }

    void showEquips()
    {
        const std::vector<DB::EquipFightCard>& equips = cards_->getEquipFightCard();
        // The smaller of the two sizes is the limit, so a long answer cannot run past the frames
        // of the page, nor a short one past its own end.
        const std::size_t count = std::min(equips.size(), std::size(RankCardInfo::EquipFrame));
        // An equipId of 0 marks an empty place. It is skipped without closing the gap, so a piece
        // at index 2 is still drawn in frame 2.
        for (std::size_t slot = 0; slot < count; ++slot)
            if (equips[slot].equipId != 0)
                EquipIcon::loadEquipPortraitByEquipInfo(DB::BagEquip(equips[slot].equipId, 0),
                    { .frame = RankCardInfo::EquipFrame[slot], .icon = RankCardInfo::EquipIcon[slot] }, *this,
                    equipScale);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id != DB::OtherCardArrived || isForOthers())
            return false;
        showCard();
        return true;
    }

    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    unsigned baseId_ = 0;
};

} // namespace

REGISTER_LAYER("RankCardInfo", RankCardInfoLayer)

} // namespace UI

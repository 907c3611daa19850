/*
 * Lists the daily gift of each VIP level, with only the row of the player's current level ever
 * ready to take. Rows count from 0 and levels from 1, so both filling and clicking add one. The
 * request names no level, and the answer is shown with the gifts of the level the player has when
 * it arrives. A row that can't be taken explains why through whyNot.
 */
#include "names/VipEveryday.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/TakeButton.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Code.h"
#include "names/texts/Vip.h"

namespace UI {

namespace {

// The gift of each day for every VIP level. The player takes that of his own.
class VipEveryDayLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(VipEveryday::Levels,
            { .count = [] { return int(DB::highestVipLevel); },
                .fill = [this](KsTableViewCell& cell, int row) { showLevel(cell, row + 1u); } });
    }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        showTableViewCellAtIndex(
            VipEveryday::Levels, static_cast<int>(DB::player().getVipLevel()) - 1, false);
    }

    // The player record holds the level whose daily gift was taken, not a plain flag. With 3
    // stored, a player at VIP 3 has taken it, but after rising to VIP 4 the comparison fails and
    // the row of level 4 is ready.
    bool isTakenToday() const { return DB::player().getVipEveryDayGift() == DB::player().getVipLevel(); }
    static std::vector<DB::Thing> giftsOf(unsigned level)
    {
        return DB::thingsOf(vipSystemDataBase::find(level).dailyGifts());
    }

    void showLevel(KsTableViewCell& cell, unsigned level)
    {
        cell.setLabelString(VipEveryday::Name, DB::text(Texts::VipNumber, level));
        showThings(cell, { .icon = VipEveryday::Gift, .line = VipEveryday::GiftName }, giftsOf(level));
        // Other levels are NotYet whether they are lower or higher, as lower gifts don't add up
        // with the player's own.
        const PrizeState state = level != DB::player().getVipLevel() ? PrizeState::NotYet
            : isTakenToday()                                         ? PrizeState::Taken
                                                                     : PrizeState::Ready;
        showTakeButton(cell, VipEveryday::Take, state, VipEveryday::TakeLater);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        if (id == VipEveryday::TakeLater)
            screens().showMovingText(DB::text(whyNot(row + 1u)));
        // No row is passed on, since the take button is ready for the player's own level alone.
        if (id != VipEveryday::Take || !hasRoomInBags())
            return;
        players_->requestVipEveryDay();
    }

    unsigned whyNot(unsigned level) const
    {
        // The order matters: the player's own level is settled first, then lower rows get their
        // own text, and what remains is a higher level. At VIP 3 with the gift taken, row 2 is
        // level 3 and tells of today, row 1 is lower, row 3 is not his.
        if (level == DB::player().getVipLevel() && isTakenToday())
            return Texts::CodeGiftTakenToday;
        return level < DB::player().getVipLevel() ? Texts::VipDailyLower : Texts::CodeGiftNotYours;
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::PlayerChanged)
            getTableViewById(VipEveryday::Levels)->refreshVisibleCell();
        if (msg->id != DB::VipDailyGiftTaken)
            return false;
        // Must come before "Gain" opens, as that layer is shown for what has been added.
        DB::handler<DB::ICommonGainHandler>()->addCommonGainData(giftsOf(DB::player().getVipLevel()));
        showLayer("Gain");
        getTableViewById(VipEveryday::Levels)->refreshVisibleCell();
        notifyMsg(VipDailyGiftSeen, this);
        return false;
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

REGISTER_LAYER("VipEveryday", VipEveryDayLayer)

} // namespace UI

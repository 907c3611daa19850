/*
 * Shows the mall tab that sells gold for money: a row with the player's VIP level first, then the
 * offers and a ranking with rebate tiers. The tab asks for the recharge list, and what comes back
 * passes through hear, which reloads the rows or just refreshes them. Each fill method reads the
 * handlers afresh, so the tab keeps no copy of offers or player. A tap on an offer starts the
 * channel's payment, while a tap on a tier asks the server for its reward and locks those buttons
 * until a message arrives.
 */
#include "engine/actions/Action.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/base/ThirdSDK.h"
#include "names/Mall.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Pay.h"
#include "names/texts/Recharge.h"
#include "names/texts/Recharged.h"
#include "names/texts/Vip.h"

#include <set>

namespace UI {

constexpr unsigned topUpPage = 4, rechargeRebateActivity = 9, noticeOfTopUps = 6;
constexpr float rewardScale = 0.33f, fillSeconds = 0.5f;
constexpr const char* halo = "GuanghuanSprite4";
constexpr engine::Color isVip{ 255, 254, 0 }, noVip{ 135, 135, 135 };

namespace {

// Gold for money. The channel takes the payment, and the server credits it.
class TopUpTab : public MallTab {
public:
    explicit TopUpTab(MallPage& page)
        : MallTab(page,
            { .list = Mall::TopUps,
                .good = Mall::TopUp,
                .banner = "MallRecharge",
                .notice = { Mall::TopUpNotice, Mall::TopUpNoticeControls, noticeOfTopUps },
                .ranking = { Mall::TopUpRanking, Mall::TopUpRankingPeriod, Mall::TopUpRankingMore,
                    Mall::TopUpPrizePlace,
                    { .icon = Mall::TopUpPrizeIcon,
                        .name = Mall::TopUpPrizeName,
                        .count = Mall::TopUpPrizeCount },
                    Mall::TopUpTake, Mall::TopUpTakeText, topUpPage, rechargeRebateActivity } })
    {
    }

private:
    // The answer comes back as RechargeListArrived, on which hear reloads the rows.
    void request() override { mall_->requestRechargeList(); }

    // --- The player's VIP level ---------------------------------------------------------------------------

    ControlId firstRow() const override { return Mall::VipRow; }

    void fillFirst(KsTableViewCell& cell) override
    {
        const DB::PlayerInfo& player = DB::player();
        const unsigned level = player.getVipLevel();
        const bool isHighest = level >= DB::highestVipLevel;
        // Below the top the row speaks of the next level: a player at level 3 sees what level 4
        // needs. The highest level has no next one, so it shows itself.
        const unsigned shown = isHighest ? level : level + 1;
        fillProgress(*cell.getProgressTimerById(Mall::VipProgress));
        const auto row = vipSystemDataBase::find(shown);
        // These three describe the shown level and hide when the table has no row for it.
        cell.showCtrlById({ Mall::VipMissing, Mall::VipNext, Mall::VipSum }, bool(row));
        // Level 0 and the highest level have fixed texts; in between, the label tells how much is
        // still to be recharged.
        cell.setLabelString(Mall::VipMissing,
            level == 0 ? DB::text(Texts::VipNone)
                : isHighest
                ? DB::text(Texts::VipHighest)
                : DB::text(Texts::VipNeedsMore, missing(row.needRecharge(), player.getRecharge())));
        cell.setLabelString(Mall::VipNext, DB::text(Texts::VipNumber, shown));
        cell.setLabelStringWithFormat(Mall::VipSum, "%d/%d", player.getRecharge(), row.needRecharge());
        // Without VIP the plate reads as number 1, but grey and disabled, so it shows a level that
        // the player does not have yet.
        cell.setLabelString(Mall::VipLevel, DB::text(Texts::VipNumber, level == 0 ? 1 : level));
        cell.getLabelById(Mall::VipLevel)->setColor(level == 0 ? noVip : isVip);
        cell.enableCtrlById(Mall::VipLevelPlate, level > 0);
        if (!isHighest)
            showGifts(cell, player);
    }

    // Signed and cut off at zero: 500 needed and 700 paid gives 0, not -200 and not a huge
    // unsigned number.
    static long long missing(long long needed, long long paid) { return std::max(0LL, needed - paid); }

    // The bar runs from 0 to the ratio, but only if it does not stand there already. Without that
    // check it would start from empty whenever the row is filled again.
    void fillProgress(KsProgressTimer& bar) const
    {
        const float ratio = players_->onGetVipFloatRatio();
        if (bar.getPercentage() != ratio)
            bar.runProgressAction(engine::progressFromTo(fillSeconds, 0, ratio));
    }

    // Gifts that wait shine.
    static void showGifts(KsTableViewCell& cell, const DB::PlayerInfo& player)
    {
        const unsigned level = player.getVipLevel();
        // A set, so that a gift listed twice counts once when the size is compared with the level.
        const std::set<unsigned> taken(
            DB::PlayerInfo::m_vipGiftList.begin(), DB::PlayerInfo::m_vipGiftList.end());
        // The gift is compared by level: one recorded at level 3 waits again as soon as the player
        // reaches level 4. At level 0 a record of 0 means that nothing waits.
        const bool hasDaily = player.getVipEveryDayGift() != level;
        cell.getSubScriptById(Mall::VipDailyBadge)->setInt(hasDaily ? 1 : 0);
        showHalo(cell.getControllById(Mall::VipDaily), hasDaily);
        // One gift for each level is expected. At level 5 the halo shows with four different gifts
        // taken and goes out with the fifth.
        showHalo(cell.getControllById(Mall::VipGifts), level > 0 && taken.size() != level);
    }

    static void showHalo(KsControllBase* control, bool show)
    {
        // The old halo goes first, whatever the cell showed before, so filling the same cell again
        // gives the same picture.
        KsControllBase::hideBgEff(control);
        if (show)
            KsControllBase::addBgEff(control, 0, halo, {});
    }

    // --- Offers -------------------------------------------------------------------------------------------

    const std::vector<DB::MallTopupInfo>& offers() const { return mall_->getTopupListInfo().items; }
    int goods() const override { return static_cast<int>(offers().size()); }

    void fillGood(KsTableViewCell& cell, int index) override
    {
        const DB::MallTopupInfo& offer = offers()[index];
        cell.changeImageById(Mall::TopUpPicture, { offer.path.c_str(), offer.iconIndex });
        cell.setLabelStringWithFormat(Mall::TopUpGold, "x%d", offer.gold);
        cell.setLabelString(Mall::TopUpRate, DB::text(Texts::RechargeRate, offer.rate));
        // An offer without a bonus still sets an empty text, for a reused cell would keep the
        // bonus of another offer.
        cell.setLabelString(Mall::TopUpBonus, offer.add != 0 ? DB::text(offer.contentId, offer.add) : "");
        cell.setLabelString(Mall::TopUpPrice, DB::text(Texts::PayYuan, offer.rmb));
        showThings(cell,
            { .icon = Mall::TopUpReward, .name = Mall::TopUpRewardName, .count = Mall::TopUpRewardCount },
            DB::thingsOf(offer.reward_kh), rewardScale, "X%d");
    }

    // The index counts in the same list that fillGood reads. Picture and payment agree because
    // hear reloads the rows when a new list arrives.
    void clickGood(ControlId id, int index) override
    {
        if (id == Mall::BuyTopUp)
            onRechargeBtnClicked(offers()[index]);
    }

    static void onRechargeBtnClicked(const DB::MallTopupInfo& offer)
    {
        constexpr int mallOffer = 0;
        Base::thirdSDK_Pay(mallOffer, offer.id, static_cast<int>(offer.rmb));
    }

    // --- The rebate ---------------------------------------------------------------------------------------

    void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) override
    {
        cell.setLabelString(Mall::TopUpTotalText, DB::text(Texts::RechargedSoFar));
        showTiers(cell, { Mall::TopUpTier, Texts::RechargeTier, Mall::TopUpTotal }, activity,
            mall_->onGetRechargeMoney(), mall_->onGetFanliGetData().rechargeRebate);
    }

    void clickOther(ControlId id) override
    {
        if (id == Mall::VipGifts || id == Mall::VipLevelPlate)
            return LayerBase::showLayer("Vip");
        if (id == Mall::VipDaily)
            return LayerBase::showLayer("VipEveryday");
        // The place of the button among the take buttons is also the tier that the server is asked
        // for; any other control gives a negative number and ends here.
        const int tier = indexOf(Mall::TopUpTake, id);
        if (tier < 0 || !hasRoomInBags())
            return;
        mall_->onRequestRechargeAward(ranking()->activeId, static_cast<unsigned char>(tier));
        page_.lockUntil(Mall::TopUpTake, { DB::MallItemBought }); // they move when others arrive
    }

    // A new recharge list can change the number of rows and needs a reload. News about the player,
    // the recharged sum or the rebate changes only what the rows say, so a refresh is enough.
    void hear(const NotificationMsg& msg) override
    {
        switch (msg.id) {
        case DB::Recharged:
            screens().showMovingText(DB::text(Texts::RechargeDone));
            return refresh();
        case DB::RechargeListArrived:
        case DB::FirstRechargeAwardTaken:
            return reload();
        case DB::MallItemBought:
            // The message may come without a prize; then the refresh alone follows.
            if (msg.obj1)
                showPrizeOf(static_cast<unsigned>(engine::intOf(msg.obj1.get())));
            return refresh();
        case DB::PlayerChanged:
        case DB::RechargeMoneyChanged:
        case DB::RebateHistoryArrived:
        case VipGiftSeen:
        case VipDailyGiftSeen:
            return refresh();
        }
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

std::unique_ptr<MallTab> makeTopUpTab(MallPage& page)
{
    return std::make_unique<TopUpTab>(page);
}

} // namespace UI

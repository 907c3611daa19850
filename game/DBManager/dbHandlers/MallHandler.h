/*
 * Keeps the client's copy of the mall and talks to the server about it. A request method sends a
 * named message with its fields, as requestPlayLottery does, and leaves the stored data alone; the
 * answer comes later to an onSvr method, which writes the members and then calls notify. The
 * getters read those members, so fresh data is there after the notification and not right after
 * the request. Many getters return references or pointers into the members, whose content changes
 * when a later answer is stored.
 */
#pragma once

#include "game/DBManager/interface/IMallHandler.h"

namespace DB {

// Chests, activities and fast purchases lie in MallHandler.cpp, the lottery wheels and the recharge in
// MallLottery.cpp and MallRecharge.cpp.
class MallHandler : public IMallHandler {
public:
    void requestChestList() override { query("mall.chestList"); }
    // Handed out for writing: a caller that changes an entry changes the handler's own list and
    // not a copy.
    std::vector<ChestInfo>& getChestList() override { return chests_; }
    ChestInfo* getBoxChestInfoByIndex(unsigned index) override;
    ChestInfo* getBoxChestInfoByChestId(unsigned chestId) override;
    // Goes by the id on each call and keeps no pointer, so the choice does not depend on where the
    // entries of chests_ lie in memory.
    ChestInfo* getCurrentBoxChestInfo() override { return getBoxChestInfoByChestId(currentChest_); }
    // Null clears the choice by storing 0, so 0 stands for no chest chosen.
    void onSetCurrentBoxChestInfo(ChestInfo* chest) override { currentChest_ = chest ? chest->chestId : 0; }
    void SetChestIsDouble(unsigned char index, bool isDouble) override;
    void requestOpenOneChest(unsigned chestId) override;
    const MallOpenOneResult& getOpenOneInfo() const override { return opened_; }
    void requestOpenTenChest(unsigned chestId) override;
    const MallOpenTenResult& getOpenTenInfo() const override { return openedTen_; }
    bool onGetOpenBoxIsTen() const override { return flags_.opensTen; }
    void onSetOpenBoxIsTen(bool isTen) override { flags_.opensTen = isTen; }
    void onRequestMallChestFreeCount() override { query("mall.updateChestFreeCount"); }
    std::map<unsigned short, unsigned char>& onGetChestFreeData() override { return freeChests_; }
    void requestRankCheckList() override { query("mall.rankChestList"); }
    const std::vector<RankChestListData>& onGetRankChestListData() const override { return rankChests_; }
    const RankChestListData* onGetRankChestDataByActivityId(unsigned id) const override;

    void requestNotice(unsigned char type) override { query("mall.notice", { { "type", type } }); }
    const MallNotice& getMallNotice() const override { return notice_; }
    void requestNoticeDescribe(unsigned short noticeId) override;
    void requestActivity(unsigned char page) override { query("mall.activity", { { "page", page } }); }
    std::vector<MallActivity>& getActivityList() override { return activities_; }
    void requestActivityDescribe(unsigned activeId) override;
    const std::string& getActivityDes() const override { return description_; }
    void requestComeInActivityPage() override { request("mall.comeInActivityPage"); }
    void requestQuitActivityPage() override { request("mall.quitActivityPage"); }
    void onRequestHaveFreeActivity() override { query("mall.haveLimiteFreeActivity"); }
    void requestBuyActivityItem(unsigned activeId) override;
    // Cannot be const, as operator[] adds an empty list for an offer that has none yet; an unknown
    // activeId thus gives an empty list and no failure. Entries of a std::map stay in place when
    // others are added, so a reference taken for one offer outlasts a look at another.
    const std::vector<MallItemInfo>& getBuyActivityItem(unsigned activeId) override
    {
        return bought_[activeId];
    }
    const MallActivityItemCount& getItemCount() const override { return itemCount_; }
    void AddActivityPaiMingSum(unsigned char index, unsigned short amount) override;
    void ClearXianMianActivityCount(unsigned short index) override;

    void requestScoreRank() override { query("mall.scoreRank"); }
    void requestScoreRankAward(unsigned activeId) override;
    void requestPlayLotteryScoreRank() override { query("mall.playLotteryScoreRank"); }
    void requestPlayLotteryScoreRankAward(unsigned activeId) override;
    const std::vector<MallScoreInfo>& getScoreRankList() const override { return scores_; }
    // Empties the one list that both rankings share, so that the rows of one are not shown as the
    // other's while its answer is awaited.
    void forgetScoreRank() override { scores_.clear(); }

    void requestFastBuy(unsigned char id, unsigned short count) override;
    const std::vector<FastBuyData>& getFastBuyItemList() const override { return fastBuys_; }
    unsigned getItemPriceByItemId(unsigned itemId) const override;
    unsigned getItemTotalPrice(unsigned itemId, unsigned count) const override;

    void requestUserLotteryList() override { query("mall.userLotteryList"); }
    // Takes the wheel's number, which starts at 1, as does requestPlayLottery.
    void requestRefreshLottery(unsigned char lotteryId) override;
    void requestPlayLottery(unsigned char lotteryId) override;
    // Position 0 holds wheel 1. Wheels that are still closed are not in the list, so its size is
    // the number of open ones.
    const std::vector<MallLotteryOneInfo>& getLotteryList() const override { return lotteries_; }
    const MallLotteryInfo& getLotteryCell() const override { return played_; }
    // Takes the position in getLotteryList, not the wheel's number: for wheel 1 the index is 0. A
    // position past the end is ignored.
    void SetLotteryExp(unsigned char index, unsigned char exp) override;
    const MallWonItem& getSpecialItenCard() const override { return won_; }
    // Replaces only the part of won_ that is a MallSpecialInfo; the cast keeps doubleItemCount as
    // the last play left it.
    void SetSpecialItemCard(const MallSpecialInfo& item) override
    {
        static_cast<MallSpecialInfo&>(won_) = item;
    }
    // Here too the index is the position from 0, while specialItemId names the mark to be counted
    // up on that wheel.
    void AddSpecialItemNum(unsigned short specialItemId, unsigned char index) override;
    const MallSpecialInfo& getBiZhongAwardItem() const override { return sureItem_; }
    // Follows the server's last successful word on the lottery page and does not depend on whether
    // the wheels have arrived.
    bool getLotteryOpenState() const override { return flags_.lotteryOpen; }

    void requestRechargeList() override { query("mall.rechargeList"); }
    void requestRecharge(unsigned short id) override { request("mall.recharge", { { "id", id } }); }
    const TopupListInfo& getTopupListInfo() const override { return recharges_; }
    // Despite the name, id is compared with the offer's own id and is no position in the list.
    // Gives null when no offer has it. The pointer leads into recharges_.items, so it must not be
    // kept past the next answer that brings offers.
    const MallTopupInfo* getRechargeInfoByIndex(int id) const override;
    // Needs a real string, as a std::string is built from productId at once; null is not allowed.
    // An unknown product gives null, and the pointer lasts no longer than that of
    // getRechargeInfoByIndex.
    const MallTopupInfo* getRechargeInfoByAppleProductId(const char* productId) const override;
    void requestGetFirstRechargeAward(unsigned short id) override;
    const MallItemInfo& getTopupAwardItem() const override { return firstRechargeAward_; }
    // This and onRequestRechargeAward send different messages, but both answers end in
    // onSvrUpdateRebateAward, and listeners get the same notification for either.
    void requestGetRebateAward(unsigned activeId, unsigned char index) override;
    void onRequestRechargeAward(unsigned activeId, unsigned char index) override;
    void onRequestFanliGetState() override { query("mall.getAwardHistory"); }
    // Filled by the history as well as by each award taken later, both of which append to it.
    const FanliGetData& onGetFanliGetData() const override { return paid_.awards; }
    long long onGetRechargeMoney() const override { return paid_.money; }
    // Joins server, player and purchase into one text; empty when no server is chosen or the
    // player's id is still 0.
    std::string generatePrivateInfo(int kind, int id) override;
    // The last parameter is left without a name because the number is built without it.
    std::string generateOrderNumber(unsigned kind, unsigned id, unsigned) override;

    bool IsInMall() const override { return isInMall_; }
    void SetIsInMall(bool inMall) override { isInMall_ = inMall; }
    bool getIsInBoxLayer() const override { return flags_.inBoxLayer; }
    void setIsInBoxLayer(bool inBoxLayer) override { flags_.inBoxLayer = inBoxLayer; }
    void onRequestMallShowTip() override { query("common.count", { { "type", mallBadge } }); }
    bool getm_MallSub() const override { return flags_.badge; }
    bool getShowBuyLimitTip() const override { return flags_.buyLimitTip; }
    void setShowBuyLimitTip(bool show) override { flags_.buyLimitTip = show; }
    // True after any answer to the reminder, a failed one included; onGetRemindSuccessFlag tells
    // the two apart. Both stay set until a caller resets them through the setters or the flags are
    // replaced.
    bool onGetRemindFlag() const override { return flags_.reminded; }
    void onSetRemindFlag(bool remind) override { flags_.reminded = remind; }
    bool onGetRemindSuccessFlag() const override { return flags_.remindedOfSuccess; }
    void onSetRemindSuccessFlag(bool success) override { flags_.remindedOfSuccess = success; }
    // A copy, so a later reminder does not change what the caller holds. After a failed reminder
    // it still gives the amounts of the last successful one.
    MallRemindData onGetRemindData() const override { return reminder_; }

private:
    static constexpr int mallBadge = 2; // the kind of count that the server is asked for

    void registerProtocalPair() override;
    void registerLottery();
    void registerRecharge();
    void onEnterGame(bool) override;
    void reset() override;
    void askAnew() override;

    bool onSvrChestList(unsigned code, Json::Value* answer);
    bool onSvrOpenOneChest(unsigned code, Json::Value* answer);
    bool onSvrOpenTenChest(unsigned code, Json::Value* answer);
    bool onSvrMallChestFreeCount(unsigned code, Json::Value* answer);
    bool onSvrRankChestList(unsigned code, Json::Value* answer);
    bool onSvrNotice(unsigned code, Json::Value* answer);
    bool onSvrUpdateNoticeDescribe(unsigned code, Json::Value* answer);
    bool onSvrActivity(unsigned code, Json::Value* answer);
    bool onSvrUpdateActivityDescribe(unsigned code, Json::Value* answer);
    bool onSvrBuyActivityItem(unsigned code, Json::Value* answer);
    bool onSvrUpdateActivityItemCount(unsigned code, Json::Value* answer);
    // Takes the message as handled whatever its code, and stores nothing from it.
    bool onSvrHaveFreeActivity(unsigned, Json::Value*) { return true; }
    bool onSvrScoreRank(unsigned code, Json::Value* answer);
    bool onSvrScoreRankAward(unsigned code, Json::Value* answer);
    bool onSvrUpdatePlayLotteryScoreRank(unsigned code, Json::Value* answer);
    bool onSvrUpdatePlayLotteryScoreRankAward(unsigned code, Json::Value* answer);
    bool onSvrSynFastBuyItem(unsigned code, Json::Value* answer);
    bool onSvrSynFastBuyResult(unsigned code, Json::Value* answer);
    bool onSvrMallShowTip(unsigned code, Json::Value* answer);
    bool onSvrMallShowBuyLimitTip(unsigned code, Json::Value* answer);

    // A code other than 0 means refusal. These four then leave the wheels, the last result and the
    // page flag as they were.
    bool onSvrUpdateLotteryList(unsigned code, Json::Value* answer);
    bool onSvrUpdateRefreshLottery(unsigned code, Json::Value* answer);
    bool onSvrUpdatePlayLottery(unsigned code, Json::Value* answer);
    bool onSvrSynOpenLottery(unsigned code, Json::Value* answer);

    // Refusals leave the offers, awards and money untouched here as well; onSvrRemind is the
    // exception, as it records the failure in flags_.
    bool onSvrUpdateRechargeList(unsigned code, Json::Value* answer);
    bool onSvrUpdateRecharge(unsigned code, Json::Value* answer);
    bool onSvrUpdateGetFirstRechargeAward(unsigned code, Json::Value* answer);
    bool onSvrUpdateRebateAward(unsigned code, Json::Value* answer);
    bool onSvrFanliGetState(unsigned code, Json::Value* answer);
    bool onSvrRechargeMoney(unsigned code, Json::Value* answer);
    bool onSvrRemind(unsigned code, Json::Value* answer);

    bool checkRankChestList() { return wanted_.rankChests; }
    bool checkFastFastBuyItem() { return wanted_.fastBuys; }
    void queryFastBuyItemList() { query("user.queryFastBuyItems"); }

    // What costs gold is refused without a word, but for the box that offers to buy some.
    bool refuse(unsigned code);
    // A wheel by the number that the server gives it, or null.
    MallLotteryOneInfo* lottery(unsigned lotteryId);
    // Only appends, so the caller must start from wheels without marks: the list handler builds
    // new wheels first, the play handler clears the old marks. Otherwise the same mark would be
    // listed twice.
    void addSpecialItems(const Fields& answer);
    bool takeScores(unsigned code, const Json::Value* answer, int id);
    // The id is that of the notification to send, which is how the list and a finished payment
    // share the same code.
    bool takeRecharges(unsigned code, const Json::Value* answer, int id);
    void addAwards(const Fields& answer);

    std::vector<ChestInfo> chests_;
    unsigned currentChest_ = 0; // its id
    MallOpenOneResult opened_;
    MallOpenTenResult openedTen_;
    std::map<unsigned short, unsigned char> freeChests_;
    std::vector<RankChestListData> rankChests_;

    MallNotice notice_;
    std::vector<MallActivity> activities_;
    std::string description_;
    std::map<unsigned, std::vector<MallItemInfo>> bought_; // by the offer
    MallActivityItemCount itemCount_;
    std::vector<MallScoreInfo> scores_; // of the ranking that was asked for last
    std::vector<FastBuyData> fastBuys_;

    // Wheel n lies at position n - 1, without gaps; lottery() relies on this, so a wheel may only
    // be added or removed at the end.
    std::vector<MallLotteryOneInfo> lotteries_;
    MallLotteryInfo played_;
    // The item really won, with its doubleItemCount; played_ holds the cell where the wheel
    // stopped.
    MallWonItem won_;
    MallSpecialInfo sureItem_;

    // Replaced as a whole by each answer that brings offers.
    TopupListInfo recharges_;
    MallItemInfo firstRechargeAward_;
    // Outlives a stay in the game, but is another player's business.
    struct Paid {
        // The player to whom awards and money belong; 0 is nobody.
        unsigned userId = 0;
        FanliGetData awards;
        long long money = 0;
    };
    Paid paid_;
    MallRemindData reminder_;

    // Assigning a fresh Flags sets all of them back to false in one step. isInMall_ stands outside
    // and is not touched by that.
    struct Flags {
        bool lotteryOpen = false, opensTen = false, reminded = false, remindedOfSuccess = false;
        bool badge = false, buyLimitTip = false, inBoxLayer = false;
    };
    Flags flags_;
    bool isInMall_ = false;
    // Both start as true, so the two check methods say yes until something clears them.
    struct Wanted {
        bool rankChests = true, fastBuys = true;
    };
    Wanted wanted_;
};

} // namespace DB

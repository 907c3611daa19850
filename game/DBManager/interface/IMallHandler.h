/*
 * Gathers what the mall screens need behind one handler. A request returns nothing; its outcome is
 * read later from the matching getter, for instance requestOpenOneChest and then getOpenOneInfo.
 * Some getters give mutable references, so callers can change the handler's own data without a
 * setter. The handler also keeps state that several screens share, such as the current chest, the
 * last description and the marks at the end.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/LotteryRecords.h"
#include "game/DBManager/interface/MallRecords.h"

#include <map>

namespace DB {

// The mall: chests, activities, rankings, fast purchases, the lottery wheels and the recharge. Look-ups
// answer null for what is not there.
class IMallHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "mall";

    // Chests, in the order of their ids.
    virtual void requestChestList() = 0;
    // The reference is mutable, so an edit by the caller changes the handler's own list. Adding or
    // removing elements can invalidate pointers to the chests in it.
    virtual std::vector<ChestInfo>& getChestList() = 0;
    // Looking up a chest here has a side effect: a loop over all positions would leave the last
    // chest as the current one. To merely read the chests, go through getChestList.
    virtual ChestInfo* getBoxChestInfoByIndex(unsigned index) = 0; // becomes the current one
    virtual ChestInfo* getBoxChestInfoByChestId(unsigned chestId) = 0;
    virtual ChestInfo* getCurrentBoxChestInfo() = 0;
    virtual void onSetCurrentBoxChestInfo(ChestInfo* chest) = 0;
    virtual void SetChestIsDouble(unsigned char index, bool isDouble) = 0;
    virtual void requestOpenOneChest(unsigned chestId) = 0;
    virtual const MallOpenOneResult& getOpenOneInfo() const = 0;
    virtual void requestOpenTenChest(unsigned chestId) = 0;
    virtual const MallOpenTenResult& getOpenTenInfo() const = 0;
    virtual bool onGetOpenBoxIsTen() const = 0;
    virtual void onSetOpenBoxIsTen(bool isTen) = 0;
    virtual void onRequestMallChestFreeCount() = 0;
    // Use find to look up a chest: operator[] on this mutable map would insert a count of 0 for an
    // id that is not in it.
    virtual std::map<unsigned short, unsigned char>& onGetChestFreeData() = 0; // by chest id
    virtual void requestRankCheckList() = 0;
    virtual const std::vector<RankChestListData>& onGetRankChestListData() const = 0;
    virtual const RankChestListData* onGetRankChestDataByActivityId(unsigned id) const = 0;

    // Notice and activities.
    virtual void requestNotice(unsigned char type) = 0;
    virtual const MallNotice& getMallNotice() const = 0;
    virtual void requestNoticeDescribe(unsigned short noticeId) = 0;
    virtual void requestActivity(unsigned char page) = 0;
    virtual std::vector<MallActivity>& getActivityList() = 0;
    virtual void requestActivityDescribe(unsigned activeId) = 0;
    // Notices and activities share this one text, so a caller that wants both descriptions has to
    // read the first before the answer to the second replaces it.
    virtual const std::string& getActivityDes() const = 0; // the last description of either
    virtual void requestComeInActivityPage() = 0;
    virtual void requestQuitActivityPage() = 0;
    virtual void onRequestHaveFreeActivity() = 0;
    virtual void requestBuyActivityItem(unsigned activeId) = 0;
    // Returns a reference, so unlike the pointer look-ups it cannot report an unknown activity
    // with null.
    virtual const std::vector<MallItemInfo>& getBuyActivityItem(unsigned activeId) = 0;
    virtual const MallActivityItemCount& getItemCount() const = 0;
    virtual void AddActivityPaiMingSum(unsigned char index, unsigned short amount) = 0;
    virtual void ClearXianMianActivityCount(unsigned short index) = 0;

    // Rankings by score, of the mall and of the lottery.
    virtual void requestScoreRank() = 0;
    virtual void requestScoreRankAward(unsigned activeId) = 0;
    virtual void requestPlayLotteryScoreRank() = 0;
    virtual void requestPlayLotteryScoreRankAward(unsigned activeId) = 0;
    // The mall and lottery rankings have no separate getters, so the caller has to keep track of
    // which ranking it asked for last.
    virtual const std::vector<MallScoreInfo>& getScoreRankList() const = 0;
    virtual void forgetScoreRank() = 0;

    // Fast purchases; ten cost as much as nine.
    virtual void requestFastBuy(unsigned char id, unsigned short count) = 0;
    virtual const std::vector<FastBuyData>& getFastBuyItemList() const = 0;
    virtual unsigned getItemPriceByItemId(unsigned itemId) const = 0;
    // Differs from price times count where the discount applies: at a price of 20, ten items come
    // to 9 * 20 = 180 instead of 200.
    virtual unsigned getItemTotalPrice(unsigned itemId, unsigned count) const = 0;

    // Lottery wheels.
    virtual void requestUserLotteryList() = 0;
    virtual void requestRefreshLottery(unsigned char lotteryId) = 0;
    // Wheels are counted from 1 while positions in getLotteryList start at 0, so a position cannot
    // be passed unchanged as the id.
    virtual void requestPlayLottery(unsigned char lotteryId) = 0;
    virtual const std::vector<MallLotteryOneInfo>& getLotteryList() const = 0;
    virtual const MallLotteryInfo& getLotteryCell() const = 0; // of the last play
    virtual void SetLotteryExp(unsigned char index, unsigned char exp) = 0;
    virtual const MallWonItem& getSpecialItenCard() const = 0;
    virtual void SetSpecialItemCard(const MallSpecialInfo& item) = 0;
    // The id comes before the index, and swapping them still compiles: an id of 300 squeezed into
    // the 8-bit index would become 44.
    virtual void AddSpecialItemNum(unsigned short specialItemId, unsigned char index) = 0;
    virtual const MallSpecialInfo& getBiZhongAwardItem() const = 0;
    virtual bool getLotteryOpenState() const = 0;

    // Recharge and its awards.
    virtual void requestRechargeList() = 0;
    virtual void requestRecharge(unsigned short id) = 0;
    virtual const TopupListInfo& getTopupListInfo() const = 0;
    // Expects MallTopupInfo::id, not a position in the list returned by getTopupListInfo; a loop
    // counter passed here may find another offer or none.
    virtual const MallTopupInfo* getRechargeInfoByIndex(int id) const = 0; // by its id
    virtual const MallTopupInfo* getRechargeInfoByAppleProductId(const char* productId) const = 0;
    virtual void requestGetFirstRechargeAward(unsigned short id) = 0;
    virtual const MallItemInfo& getTopupAwardItem() const = 0;
    virtual void requestGetRebateAward(unsigned activeId, unsigned char index) = 0;
    virtual void onRequestRechargeAward(unsigned activeId, unsigned char index) = 0;
    virtual void onRequestFanliGetState() = 0;
    virtual const FanliGetData& onGetFanliGetData() const = 0;
    virtual long long onGetRechargeMoney() const = 0;

    // Texts for a payment. Kind 0 is a recharge offer, 1 a month card; the id is the "type" of its record.
    virtual std::string generatePrivateInfo(int kind, int id) = 0;
    // A recharge offer has both an id and a type, and the type belongs here, whereas
    // getRechargeInfoByIndex wants the id. Look the record up first, then pass its type.
    virtual std::string generateOrderNumber(unsigned kind, unsigned id, unsigned) = 0;

    // Marks for the screens.
    virtual bool IsInMall() const = 0; // level-ups wait meanwhile
    // Has to be set back to false on leaving the mall, or the waiting level-ups stay held back.
    virtual void SetIsInMall(bool inMall) = 0;
    virtual bool getIsInBoxLayer() const = 0;
    virtual void setIsInBoxLayer(bool inBoxLayer) = 0;
    virtual void onRequestMallShowTip() = 0;
    virtual bool getm_MallSub() const = 0;
    virtual bool getShowBuyLimitTip() const = 0;
    virtual void setShowBuyLimitTip(bool show) = 0;
    virtual bool onGetRemindFlag() const = 0;
    virtual void onSetRemindFlag(bool remind) = 0;
    virtual bool onGetRemindSuccessFlag() const = 0;
    virtual void onSetRemindSuccessFlag(bool success) = 0;
    // Returned by value, so a copy kept by the caller does not follow later changes.
    virtual MallRemindData onGetRemindData() const = 0;
};

} // namespace DB

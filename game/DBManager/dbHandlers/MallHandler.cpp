/*
 * Turns the server's mall answers into the records that the screens read: chests, notices,
 * activities, rankings and fast purchases. Requests leave by route, and the callbacks bound in
 * registerProtocalPair store an answer first and notify afterwards, so a screen that reacts to a
 * notice finds the new data. The ranking chests and the fast purchases are registered as queries
 * on entering the game and send no notice on arrival. Look-ups return pointers into vectors that
 * the next list replaces, so these must not be kept.
 */
#include "game/DBManager/dbHandlers/MallHandler.h"

#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/dbHandlers/LostPrizes.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "names/texts/Chest.h"
#include "names/texts/Lottery.h"
#include "names/texts/Offer.h"
#include "names/texts/Recharge.h"

#include <algorithm>

namespace DB {

void MallHandler::registerProtocalPair()
{
    on("mall.chestList", &MallHandler::onSvrChestList);
    on("mall.openOneChest", &MallHandler::onSvrOpenOneChest);
    on("mall.openTenChest", &MallHandler::onSvrOpenTenChest);
    on("mall.updateChestFreeCount", &MallHandler::onSvrMallChestFreeCount);
    on("mall.rankChestList", &MallHandler::onSvrRankChestList);
    on("mall.notice", &MallHandler::onSvrNotice);
    on("mall.noticeDescribe", &MallHandler::onSvrUpdateNoticeDescribe);
    on("mall.activity", &MallHandler::onSvrActivity);
    on("mall.activityDescribe", &MallHandler::onSvrUpdateActivityDescribe);
    on("mall.buyActivityItem", &MallHandler::onSvrBuyActivityItem);
    on("mall.notifyUpdateActivityItemCount", &MallHandler::onSvrUpdateActivityItemCount);
    on("mall.haveLimiteFreeActivity", &MallHandler::onSvrHaveFreeActivity);
    on("mall.scoreRank", &MallHandler::onSvrScoreRank);
    on("mall.scoreRankAward", &MallHandler::onSvrScoreRankAward);
    on("mall.playLotteryScoreRank", &MallHandler::onSvrUpdatePlayLotteryScoreRank);
    on("mall.playLotteryScoreRankAward", &MallHandler::onSvrUpdatePlayLotteryScoreRankAward);
    on("user.queryFastBuyItems", &MallHandler::onSvrSynFastBuyItem);
    on("mall.fastBuy", &MallHandler::onSvrSynFastBuyResult);
    on("mall.showMallTip", &MallHandler::onSvrMallShowTip);
    on("mall.showBuyLimitTip", &MallHandler::onSvrMallShowBuyLimitTip);
    // Lottery and recharge bind their own routes but belong to the same handler, so they share its
    // reset and its askAnew.
    registerLottery();
    registerRecharge();
}

void MallHandler::onEnterGame(bool)
{
    // What reset leaves in paid_ is kept when the same player enters again; for another user id it
    // starts empty, so one account does not inherit the other's.
    if (const unsigned userId = selfId(); userId != paid_.userId)
        paid_ = { userId, {}, 0 };
    auto* queries = GameDataQueryManager::getInstance();
    // Each query has two methods: one tells whether the list is still wanted, the other asks for
    // it.
    queries->addQueryProtocal(
        "mall.rankChestList", this, &MallHandler::checkRankChestList, &MallHandler::requestRankCheckList);
    queries->addQueryProtocal("user.queryFastBuyItems", this, &MallHandler::checkFastFastBuyItem,
        &MallHandler::queryFastBuyItemList);
}

void MallHandler::reset()
{
    flags_ = {};
    isInMall_ = false;
    wanted_ = {};
    chests_.clear();
    opened_ = {};
    openedTen_ = {};
    freeChests_.clear();
    activities_.clear();
    itemCount_ = {};
    bought_.clear();
    scores_.clear();
    rankChests_.clear();
    fastBuys_.clear();
    lotteries_.clear();
    played_ = {};
    won_ = {};
    sureItem_ = {};
}

void MallHandler::askAnew()
{
    // Asked per route, because only a lost single opening can have used up a free chest.
    if (requests().hasLost("mall.openOneChest")) {
        freeChests_.clear(); // it may have been the free one: until they are counted anew, each has its price
        notify(FreeChestsArrived);
    }
    tellOfLostPrize("mall.openOneChest", Texts::ChestAnswerLost);
    tellOfLostPrize("mall.openTenChest", Texts::ChestAnswerLost);
    tellOfLostPrize("mall.playLottery", Texts::LotteryAnswerLost);
    tellOfLostPrize("mall.recharge", Texts::RechargeAnswerLost);
    tellOfLostPrize("mall.buyActivityItem", Texts::OfferAnswerLost);
}

// Returns true for every code, so the callbacks can pass its result on directly. Only the code for
// missing gold is announced to the screens; others pass without a notice from here.
bool MallHandler::refuse(unsigned code)
{
    static constexpr unsigned goldNotEnough = 114;
    if (code == goldNotEnough)
        notify(MallGoldMissing);
    return true;
}

static MallItemInfo itemOf(const Fields& fields)
{
    // The item's own number and its guid have different keys: "itemId" names the kind of thing,
    // "newId" goes into guid.
    MallItemInfo item = thingOf(fields, "itemId", "count");
    item.guid = fields.get<unsigned>("newId");
    return item;
}

// Chests

static ChestInfo chestOf(const Fields& fields)
{
    ChestInfo chest;
    fields.read("chestId", chest.chestId).read("nameId", chest.nameId).read("descrip", chest.descrip);
    fields.read("price", chest.price).read("tenPrice", chest.tenPrice);
    fields.read("icon", chest.icon).read("iconIndex", chest.iconIndex);
    return chest;
}

bool MallHandler::onSvrChestList(unsigned code, Json::Value* answer)
{
    // A refusal keeps the chests that are already known and still counts as handled.
    if (code != 0)
        return true;
    chests_ = Base::recordsOf(Fields(answer).list("chests"), chestOf);

    // The mall's guide points at places of the list, which has one more for better customers.
    static constexpr unsigned plainVipLevel = 5, extraChest = 2;
    auto* guide = peer<IGuideHander>();
    auto* player = peer<IPlayerInfoHandler>();
    // Either peer may be null, so both are tested before use. The size check makes sure that there
    // is a third chest to remove: of chests A, B, C, D, the list keeps A, B, D.
    if (guide && player && guide->getSysFlag() && player->GetPlayerInfo()->getVipLevel() > plainVipLevel
        && chests_.size() > extraChest)
        chests_.erase(chests_.begin() + extraChest);

    // Must follow the removal, which counts places in the server's order. Chests with equal ids
    // keep the order in which they came.
    std::ranges::stable_sort(chests_, {}, &ChestInfo::chestId);
    notify(ChestsArrived);
    return true;
}

ChestInfo* MallHandler::getBoxChestInfoByIndex(unsigned index)
{
    // A bad index is only logged here; the method goes on and returns null.
    if (index >= chests_.size())
        engine::log(engine::LogLevel::Error, chests_.empty() ? "chestList is NUll" : "chestIndex is valid");
    ChestInfo* chest = index < chests_.size() ? &chests_[index] : nullptr;
    // The look-up has a side effect: the chest, or null for a bad index, is also handed on as the
    // current one. The look-up by chest id does not do this.
    onSetCurrentBoxChestInfo(chest);
    return chest;
}

ChestInfo* MallHandler::getBoxChestInfoByChestId(unsigned chestId)
{
    const auto chest = std::ranges::find(chests_, chestId, &ChestInfo::chestId);
    return chest != chests_.end() ? &*chest : nullptr;
}

void MallHandler::SetChestIsDouble(unsigned char index, bool isDouble)
{
    // The index counts in the sorted list. The server's record has no such mark, so it is gone
    // when a new chest list arrives and must be set again.
    if (index < chests_.size())
        chests_[index].isDouble = isDouble;
}

void MallHandler::requestOpenOneChest(unsigned chestId)
{
    request("mall.openOneChest", { { "chestId", chestId } });
}

void MallHandler::requestOpenTenChest(unsigned chestId)
{
    request("mall.openTenChest", { { "chestId", chestId } });
}

// What both ways of opening have in common.
template <class Result> static Result openingOf(const Fields& fields)
{
    Result result;
    fields.read("chestId", result.chestId).read("money", result.money);
    fields.read("remainCount", result.remainCount);
    // The award is optional. hasActivityAward must be asked before activityAward is used, because
    // that is filled in either way.
    result.hasActivityAward = !fields["activityAward"].empty();
    result.activityAward = itemOf(fields.object("activityAward"));
    return result;
}

bool MallHandler::onSvrOpenOneChest(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return refuse(code);
    const Fields fields(answer);
    // An answer about a chest that is not in the list is dropped: nothing is stored and no screen
    // is told, yet it counts as handled.
    if (!getBoxChestInfoByChestId(fields.get<unsigned>("chestId")))
        return true;
    // Taken before opened_ is overwritten, because the former item is kept when the answer brings
    // none.
    const MallItemInfo item = fields.has("item") ? itemOf(fields.object("item")) : opened_.item;
    opened_ = openingOf<MallOpenOneResult>(fields);
    opened_.item = item;
    // The next may be opened before the server has counted them anew.
    if (const auto free = freeChests_.find(static_cast<unsigned short>(opened_.chestId));
        free != freeChests_.end() && free->second > 0)
        --free->second;
    notify(ChestOpened);
    return true;
}

bool MallHandler::onSvrOpenTenChest(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return refuse(code);
    const Fields fields(answer);
    openedTen_ = openingOf<MallOpenTenResult>(fields);
    // Here "item" holds a list, while for a single chest it holds one object.
    openedTen_.items = Base::recordsOf(fields.list("item"), itemOf);
    notify(TenChestsOpened);
    return true;
}

bool MallHandler::onSvrMallChestFreeCount(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Emptied first, so a chest that the answer leaves out has no free openings any more.
    freeChests_.clear();
    for (const Json::Value& chest : Fields(answer).list("freeChests"))
        freeChests_[Fields(chest).get<unsigned short>("chestId")] = Fields(chest).get<unsigned char>("count");
    notify(FreeChestsArrived);
    return true;
}

static RankChestListData rankChestOf(const Fields& fields)
{
    RankChestListData chest;
    fields.read("chestId", chest.chestId).read("count", chest.count).read("chestDrop", chest.chestDrop);
    fields.read("icon", chest.icon).read("iconIndex", chest.iconIndex).read("name", chest.name);
    fields.read("type", chest.type).read("nameColor", chest.nameColor);
    // Each possible drop keeps its weight beside the item and its count.
    chest.dropList = Base::recordsOf(fields.list("dropList"), [](const Fields& drop) {
        return DropListData{ thingOf(drop, "itemId", "count"), drop.get<unsigned>("weight") };
    });
    return chest;
}

bool MallHandler::onSvrRankChestList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Cleared only after a success, so that a refused query leaves the list wanted.
    wanted_.rankChests = false;
    rankChests_ = Base::recordsOf(Fields(answer).list("rankChestList"), rankChestOf);
    return true;
}

const RankChestListData* MallHandler::onGetRankChestDataByActivityId(unsigned id) const
{
    // The id is compared with chestId, so an entry of an activity's rankChestIds fits here.
    const auto chest = std::ranges::find(rankChests_, id, &RankChestListData::chestId);
    return chest != rankChests_.end() ? &*chest : nullptr;
}

// Notice and activities

bool MallHandler::onSvrNotice(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    // Emptied first, so that nothing of the former notice remains where the new one has no value.
    notice_ = {};
    const Fields fields = Fields(answer).object("notice");
    fields.read("id", notice_.id).read("context", notice_.context).read("type", notice_.type);
    fields.read("startTime", notice_.startTime).read("endTime", notice_.endTime);
    fields.read("icon", notice_.icon).read("iconIndex", notice_.iconIndex);
    notify(MallNoticeArrived);
    return true;
}

void MallHandler::requestNoticeDescribe(unsigned short noticeId)
{
    query("mall.noticeDescribe", { { "noticeId", noticeId } });
}

bool MallHandler::onSvrUpdateNoticeDescribe(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    // Notices and activities share this one text. The later answer overwrites the earlier, so a
    // screen should read it when its own notice arrives.
    description_ = Fields(answer).get<std::string>("noticeDescrbe"); // spelt so by the server
    notify(NoticeDescribed);
    return true;
}

static std::vector<int> chestIdsOf(const std::string& text)
{
    std::vector<int> ids;
    // The text "101;205" gives 101 and 205. The cast keeps 16 bits, so 65537 would become 1.
    for (const std::string& id : piecesOf(text, ";"))
        ids.push_back(static_cast<std::uint16_t>(numberOf(id)));
    return ids;
}

// The members of an object that the server counts: "0", "1" and so on.
static Json::Value countedOf(const Json::Value& object)
{
    Json::Value list(Json::arrayValue);
    // The size serves as the count, so the keys must run from "0" without a gap: {"0": a, "1": b}
    // gives [a, b]. Anything but an object gives an empty list.
    for (unsigned i = 0; object.isObject() && i < object.size(); ++i)
        list.append(object[std::to_string(i)]);
    return list;
}

static MallActivity activityOf(const Fields& fields)
{
    MallActivity activity;
    fields.read("activeId", activity.activeId).read("name", activity.name).read("page", activity.page);
    fields.read("type", activity.type).read("showTextId", activity.showTextId);
    fields.read("startTime", activity.startTime).read("endTime", activity.endTime);
    fields.read("showTime", activity.showTime).read("icon", activity.icon);
    fields.read("iconIndex", activity.iconIndex).read("count", activity.count);
    fields.read("price", activity.price).read("free", activity.free).read("discount", activity.discount);
    fields.read("rebate", activity.rebate).read("itemCount", activity.itemCount);
    fields.read("activityDescribe", activity.activityDescribe);
    activity.chestIds = chestIdsOf(fields.get<std::string>("chestId"));
    activity.rankChestIds = chestIdsOf(fields.get<std::string>("rankChest"));
    activity.awards = Base::recordsOf(countedOf(fields["awards"]), itemOf);
    const Fields rebate = fields.object("rebateCondition");
    activity.rebateCondition = Base::valuesOf<int>(countedOf(rebate["condition"]));
    // The type is put in front of the conditions: type 2 with conditions 10 and 20 gives 2, 10,
    // 20. The list therefore has at least one entry, and readers must skip it to reach the
    // conditions.
    activity.rebateCondition.insert(activity.rebateCondition.begin(), rebate.get<int>("type"));
    return activity;
}

// The newest come first, but for one type, which follows in its order.
bool MallHandler::onSvrActivity(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    static constexpr int lastType = 8;
    activities_ = Base::recordsOf(Fields(answer).list("activities"), activityOf);
    // Both groups keep their order in this step, and the result marks where the last type begins.
    // With B and D of that type, A, B, C, D becomes A, C, B, D, and turning the first part round
    // gives C, A, B, D.
    const auto last = std::ranges::stable_partition(
        activities_, [](const MallActivity& activity) { return activity.type != lastType; });
    std::ranges::reverse(activities_.begin(), last.begin());
    notify(MallActivitiesArrived);
    return true;
}

void MallHandler::requestActivityDescribe(unsigned activeId)
{
    query("mall.activityDescribe", { { "activeId", activeId } });
}

bool MallHandler::onSvrUpdateActivityDescribe(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    description_ = Fields(answer).get<std::string>("activityDescrbe"); // spelt so by the server
    notify(ActivityDescribed);
    return true;
}

void MallHandler::requestBuyActivityItem(unsigned activeId)
{
    request("mall.buyActivityItem", { { "activeId", activeId } });
}

bool MallHandler::onSvrBuyActivityItem(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    const Fields fields(answer);
    const auto activity =
        std::ranges::find(activities_, fields.get<unsigned>("activeId"), &MallActivity::activeId);
    // The local count follows the purchase at once, without a new list, and does not fall below
    // zero.
    if (activity != activities_.end() && activity->count > 0)
        --activity->count;
    // Holds the items of the latest purchase for each activity; buying again replaces them. They
    // are stored even if the activity is no longer in the list.
    bought_[fields.get<unsigned>("activeId")] = Base::recordsOf(fields.list("items"), itemOf);
    notify(MallItemBought);
    return true;
}

bool MallHandler::onSvrUpdateActivityItemCount(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    // Only the latest change is kept, so readers must compare the activity's id before they use
    // the count.
    itemCount_ = { Fields(answer).get<unsigned>("activeId"), Fields(answer).get<unsigned>("itemCount") };
    notify(MallItemCountChanged);
    return true;
}

void MallHandler::AddActivityPaiMingSum(unsigned char index, unsigned short amount)
{
    // The index counts in the order that onSvrActivity made. Only the local copy changes, and the
    // next list from the server replaces it.
    if (index < activities_.size())
        activities_[index].price += amount;
}

void MallHandler::ClearXianMianActivityCount(unsigned short index)
{
    // Also a local change by place in the list; an index beyond the end is ignored.
    if (index < activities_.size())
        activities_[index].count = 0;
}

// Rankings

static MallScoreInfo scoreOf(const Fields& fields)
{
    return { fields.get<unsigned>("score"), fields.get<unsigned>("userId"), fields.get<std::string>("name"),
        fields.get<bool>("getAward") };
}

bool MallHandler::takeScores(unsigned code, const Json::Value* answer, int id)
{
    if (code != 0)
        return true;
    // Both rankings share this list and the later one replaces the other. The id of the notice
    // tells the screens which of them it now holds.
    scores_ = Base::recordsOf(Fields(answer).list("scores"), scoreOf);
    notify(id);
    return true;
}

bool MallHandler::onSvrScoreRank(unsigned code, Json::Value* answer)
{
    return takeScores(code, answer, ScoreRankingArrived);
}

bool MallHandler::onSvrUpdatePlayLotteryScoreRank(unsigned code, Json::Value* answer)
{
    return takeScores(code, answer, LotteryRankingArrived);
}

void MallHandler::requestScoreRankAward(unsigned activeId)
{
    request("mall.scoreRankAward", { { "activeId", activeId } });
}

bool MallHandler::onSvrScoreRankAward(unsigned code, Json::Value* answer)
{
    // A refused award is handled without any notice, so a screen must not wait for one. The award
    // of the lottery ranking works the same way with its own notice.
    if (code == 0)
        notify(ScoreAwardTaken, Fields(answer).get<unsigned>("chestId"));
    return true;
}

void MallHandler::requestPlayLotteryScoreRankAward(unsigned activeId)
{
    request("mall.playLotteryScoreRankAward", { { "activeId", activeId } });
}

bool MallHandler::onSvrUpdatePlayLotteryScoreRankAward(unsigned code, Json::Value* answer)
{
    if (code == 0)
        notify(LotteryAwardTaken, Fields(answer).get<unsigned>("chestId"));
    return true;
}

// Fast purchases

static FastBuyData fastBuyOf(const Fields& fields)
{
    return { fields.get<std::uint8_t>("id"), fields.get<std::uint8_t>("type"), fields.get<unsigned>("itemId"),
        fields.get<std::string>("name"), fields.get<unsigned>("price") };
}

bool MallHandler::onSvrSynFastBuyItem(unsigned code, Json::Value* answer)
{
    // Refusal and missing answer are turned away before the flag is cleared, so the list stays
    // wanted.
    if (code != 0 || !answer)
        return false;
    wanted_.fastBuys = false;
    fastBuys_ = Base::recordsOf(Fields(answer).list("fastBuyItems"), fastBuyOf);
    return true;
}

unsigned MallHandler::getItemPriceByItemId(unsigned itemId) const
{
    const auto item = std::ranges::find(fastBuys_, itemId, &FastBuyData::itemId);
    // A price of 0 means that the item is not among the fast purchases, or that they have not
    // arrived yet.
    return item != fastBuys_.end() ? item->price : 0;
}

unsigned MallHandler::getItemTotalPrice(unsigned itemId, unsigned count) const
{
    // Every full ten costs as much as nine: 23 pieces are 2 * 9 + 3 = 21 prices, so at a price of
    // 50 they cost 1050. The division must come first, because it drops the remainder that is paid
    // in full.
    return getItemPriceByItemId(itemId) * (count / 10 * 9 + count % 10);
}

void MallHandler::requestFastBuy(unsigned char id, unsigned short count)
{
    request("mall.fastBuy", { { "id", id }, { "count", count } });
}

bool MallHandler::onSvrSynFastBuyResult(unsigned code, Json::Value* answer)
{
    // Unlike the awards, a refusal has its own notice here, so a waiting screen hears of either
    // outcome.
    if (code == 0)
        notify(FastBuyDone, Fields(answer).get<unsigned>("count"));
    else
        notify(FastBuyRefused);
    return code == 0;
}

// Marks for the screens

bool MallHandler::onSvrMallShowTip(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Stored as well as sent, so that a screen opened later can still learn the state.
    flags_.badge = Fields(answer).get<bool>("show");
    notify(MallBadge, flags_.badge);
    return true;
}

bool MallHandler::onSvrMallShowBuyLimitTip(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    flags_.buyLimitTip = Fields(answer).get<bool>("show");
    // This notice carries no value; whoever hears it has to read the flag.
    notify(BuyLimitTipChanged);
    return true;
}

REGISTER_HANDLER(21, MallHandler)

} // namespace DB

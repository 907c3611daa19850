/*
 * Keeps the recharge offers, the awards tied to payments and the sum paid, and builds the texts
 * that identify a purchase. Offers arrive with the list and again after a payment, both through
 * takeRecharges, which replaces them all. Awards are collected in paid_ from the history and from
 * each award taken. Listeners are notified after the data is stored, except for a reminder, which
 * only sets flags and amounts to be read later. The two generate methods change nothing and give
 * an empty text when the login data they need is absent.
 */
#include "game/DBManager/dbHandlers/MallHandler.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/base/Format.h"

#include <algorithm>
#include <ctime>

namespace DB {

void MallHandler::registerRecharge()
{
    on("mall.rechargeList", &MallHandler::onSvrUpdateRechargeList);
    on("mall.recharge", &MallHandler::onSvrUpdateRecharge);
    on("mall.getFirstRechargeAward", &MallHandler::onSvrUpdateGetFirstRechargeAward);
    on("mall.getRebateAward", &MallHandler::onSvrUpdateRebateAward);
    // The same handler serves both kinds, as addAwards sorts them by the list in which they come.
    on("mall.getRechargeAward", &MallHandler::onSvrUpdateRebateAward);
    on("mall.getAwardHistory", &MallHandler::onSvrFanliGetState);
    on("mall.activeRechargeMoney", &MallHandler::onSvrRechargeMoney);
    on("mall.remind", &MallHandler::onSvrRemind);
}

// Offers

static MallTopupInfo offerOf(const Fields& fields)
{
    MallTopupInfo offer;
    fields.read("id", offer.id).read("type", offer.type).read("name", offer.name).read("gold", offer.gold);
    fields.read("rmb", offer.rmb).read("rate", offer.rate).read("add", offer.add);
    fields.read("firstRecharge", offer.firstRecharge).read("contentId", offer.contentId);
    fields.read("path", offer.path).read("iconIndex", offer.iconIndex).read("productId", offer.productId);
    fields.read("reward", offer.reward).read("reward_kh", offer.reward_kh);
    return offer;
}

bool MallHandler::takeRecharges(unsigned code, const Json::Value* answer, int id)
{
    // Reached with a refusal only from the list request, since onSvrUpdateRecharge filters its own
    // beforehand. The old offers stay and nobody is notified.
    if (code != 0)
        return true;
    // Pointers from the two offer lookups are void after this.
    recharges_.items = Base::recordsOf(Fields(answer).list("item"), offerOf);
    notify(id);
    return true;
}

bool MallHandler::onSvrUpdateRechargeList(unsigned code, Json::Value* answer)
{
    return takeRecharges(code, answer, RechargeListArrived);
}

// He has paid, and may be on any page when it is refused.
bool MallHandler::onSvrUpdateRecharge(unsigned code, Json::Value* answer)
{
    // The test of the code comes first, so a refused payment gives false and takeRecharges is not
    // called.
    return code == 0 && takeRecharges(code, answer, Recharged);
}

const MallTopupInfo* MallHandler::getRechargeInfoByIndex(int id) const
{
    // The first offer with this id wins if several share it.
    const auto offer = std::ranges::find(recharges_.items, id, &MallTopupInfo::id);
    return offer != recharges_.items.end() ? &*offer : nullptr;
}

const MallTopupInfo* MallHandler::getRechargeInfoByAppleProductId(const char* productId) const
{
    const auto offer = std::ranges::find(recharges_.items, std::string(productId), &MallTopupInfo::productId);
    return offer != recharges_.items.end() ? &*offer : nullptr;
}

// Awards

void MallHandler::requestGetFirstRechargeAward(unsigned short id)
{
    request("mall.getFirstRechargeAward", { { "id", id } });
}

bool MallHandler::onSvrUpdateGetFirstRechargeAward(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    const Fields award = Fields(answer).object("award");
    firstRechargeAward_ = { kindOf(award.get<unsigned>("type")), award.get<unsigned>("itemId") };
    // Marks the award as taken in the player's data before the notification, so that listeners who
    // look there already see it.
    peer<IPlayerInfoHandler>()->GetPlayerInfo()->setChargeAward(1);
    notify(FirstRechargeAwardTaken);
    return true;
}

void MallHandler::requestGetRebateAward(unsigned activeId, unsigned char index)
{
    request("mall.getRebateAward", { { "activeId", activeId }, { "index", index } });
}

void MallHandler::onRequestRechargeAward(unsigned activeId, unsigned char index)
{
    request("mall.getRechargeAward", { { "activeId", activeId }, { "index", index } });
}

// Each answer names those of its own kind.
void MallHandler::addAwards(const Fields& answer)
{
    // Appends to what is held, so an award just taken joins the earlier ones and the other kind's
    // list stays as it is.
    const auto add = [&](const char* key, std::vector<std::uint8_t>& awards) {
        std::ranges::copy(Base::valuesOf<std::uint8_t>(answer.list(key)), std::back_inserter(awards));
    };
    add("getRebateAwardHistory", paid_.awards.rebate);
    add("getRechargeRebateAwardHistory", paid_.awards.rechargeRebate);
}

bool MallHandler::onSvrUpdateRebateAward(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    addAwards(Fields(answer));
    // Passes the chestId of the answer along with the notification.
    notify(MallItemBought, Fields(answer).get<unsigned>("chestId"));
    return true;
}

bool MallHandler::onSvrFanliGetState(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    addAwards(Fields(answer));
    notify(RebateHistoryArrived);
    return true;
}

// Payments

bool MallHandler::onSvrRechargeMoney(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Read as an unsigned 32-bit number and then widened, so sums above 2147483647 stay positive.
    // The new sum replaces the old one and is not added to it.
    paid_.money = Fields(answer).get<std::uint32_t>("rechargeMoney");
    notify(RechargeMoneyChanged);
    return true;
}

bool MallHandler::onSvrRemind(unsigned code, Json::Value* answer)
{
    // Set before the code is looked at, as a failed reminder counts as one too.
    flags_.reminded = true;
    flags_.remindedOfSuccess = code == 0;
    if (code == 0)
        reminder_ = { Fields(answer).get<unsigned>("coin"), Fields(answer).get<unsigned>("rmb") };
    return code == 0;
}

std::string MallHandler::generatePrivateInfo(int kind, int id)
{
    auto* login = peer<ILoginHandler>();
    const gameserver* server = login ? login->getCurSelectGameServer() : nullptr;
    const unsigned player = selfId();
    // A null server also covers a missing login handler, so login can be used below without
    // another test.
    if (!server || player == 0)
        return {};
    // Server 3, pub id 7, player 1001, kind 1 and id 20 give "3_7_1001_1_20". Whoever takes the
    // text apart depends on this order.
    return Base::format("%d_%d_%d_%d_%d", server->serverId, login->getPubId(), player, kind, id);
}

std::string MallHandler::generateOrderNumber(unsigned kind, unsigned id, unsigned)
{
    auto* login = peer<ILoginHandler>();
    if (!login)
        return {};
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // Room for 14 digits and the closing zero, which sizeof counts in the sample; a longer time
    // format needs a longer sample.
    char time[sizeof "20301231235959"];
    std::strftime(time, sizeof time, "%Y%m%d%H%M%S", &local);
    // At 20301231235959, user 1001 with kind 1 and id 5 gets "2030123123595910010105". Two digits
    // are the least width, not the greatest: id 120 is written in full and makes the number one
    // digit longer.
    return Base::format("%s%d%02d%02d", time, login->getUserId(), kind, id);
}

} // namespace DB

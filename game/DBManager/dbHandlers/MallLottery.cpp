/*
 * Stores the lottery wheels and the outcome of a play. The full list must come first: it builds
 * the wheels in order of their number, and the later answers find theirs by that number through
 * lottery(). A refresh replaces one wheel's cells or adds the next wheel, while a play stores the
 * cell and the item won and renews the marks on the wheels. Each successful answer is stored
 * completely before listeners are notified.
 */
#include "game/DBManager/dbHandlers/MallHandler.h"

#include "game/DBManager/interface/MallMessages.h"

#include <algorithm>

namespace DB {

// Wheels are numbered 1 to 4, and one from the full list counts as open only with exactly 12
// cells.
static constexpr std::size_t wheels = 4, cellsOfWheel = 12;

void MallHandler::registerLottery()
{
    on("mall.userLotteryList", &MallHandler::onSvrUpdateLotteryList);
    on("mall.refreshLottery", &MallHandler::onSvrUpdateRefreshLottery);
    // Shares its handler with the refresh, which tells the two cases apart by the wheel's number
    // and not by the message.
    on("mall.notifyOpenNewLottery", &MallHandler::onSvrUpdateRefreshLottery);
    on("mall.playLottery", &MallHandler::onSvrUpdatePlayLottery);
    on("mall.openLotteryPage", &MallHandler::onSvrSynOpenLottery);
}

MallLotteryOneInfo* MallHandler::lottery(unsigned lotteryId)
{
    // Turns the number into a position. With two wheels open, 2 gives lotteries_[1], while 0 and 3
    // give null. The test for 1 comes first, as 0 - 1 would wrap to a huge position. The pointer
    // is void once lotteries_ grows or is rebuilt.
    return lotteryId >= 1 && lotteryId <= lotteries_.size() ? &lotteries_[lotteryId - 1] : nullptr;
}

static MallSpecialInfo specialOf(const Fields& fields)
{
    // The count is fixed at 1 and not read from the answer.
    return { kindOf(fields.get<unsigned>("type")), fields.get<unsigned>("itemId"), 1, 0,
        fields.get<std::uint16_t>("level"), fields.get<std::uint8_t>("starLevel") };
}

static MallLotteryInfo cellOf(const Fields& fields)
{
    // Leaves exp unset, as only the answer to a play has one to add.
    return { specialOf(fields), fields.get<std::uint8_t>("index"), fields.get<std::uint8_t>("lotteryId") };
}

static void readCosts(const Fields& fields, MallLotteryOneInfo& wheel)
{
    wheel.refreshCost = fields.get<std::uint16_t>("refreshCost");
    wheel.playCost = fields.get<std::uint16_t>("playCost");
}

void MallHandler::addSpecialItems(const Fields& answer)
{
    for (const Json::Value& json : answer.list("specialItems")) {
        const Fields item(json);
        // Marks for a wheel that is not there are dropped.
        if (auto* wheel = lottery(item.get<unsigned>("lotteryId")))
            wheel->specialItems.push_back(
                { ThingKind::LotteryMark, item.get<unsigned>("specialItemId"), item.get<unsigned>("count") });
    }
}

bool MallHandler::onSvrUpdateLotteryList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return refuse(code);
    const Fields fields(answer);
    // All four wheels must exist, empty, before the lists are read, as lottery() finds nothing in
    // an empty vector and every entry would be skipped.
    lotteries_.assign(wheels, {});
    for (const Json::Value& exp : fields.list("exps"))
        if (auto* wheel = lottery(Fields(exp).get<unsigned>("lotteryId")))
            wheel->exp = Fields(exp).get<int>("exp");
    for (const Json::Value& costs : fields.list("costInfos"))
        if (auto* wheel = lottery(Fields(costs).get<unsigned>("lotteryId")))
            readCosts(Fields(costs), *wheel);
    for (const MallLotteryInfo& cell : Base::recordsOf(fields.list("lotterys"), cellOf))
        if (auto* wheel = lottery(cell.lotteryId))
            wheel->cells.push_back(cell);
    addSpecialItems(fields);
    sureItem_ = specialOf(fields.object("sureItem"));

    // They open one after the other; the first that is not complete is still closed.
    const auto closed = std::ranges::find_if(
        lotteries_, [](const MallLotteryOneInfo& wheel) { return wheel.cells.size() != cellsOfWheel; });
    // With 12, 12, 5 and 12 cells the third is the first incomplete one, so the third and fourth
    // both go. Dropping only the third would move wheel 4 to the place of wheel 3 and break the
    // numbering.
    lotteries_.erase(closed, lotteries_.end());
    for (MallLotteryOneInfo& wheel : lotteries_)
        std::ranges::stable_sort(wheel.cells, {}, &MallLotteryInfo::index);
    notify(LotteriesArrived);
    return true;
}

void MallHandler::requestRefreshLottery(unsigned char lotteryId)
{
    request("mall.refreshLottery", { { "lotteryId", lotteryId } });
}

// New cells for a wheel, or a wheel that opens.
bool MallHandler::onSvrUpdateRefreshLottery(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return refuse(code);
    const Fields fields(answer);
    auto cells = Base::recordsOf(fields.list("lotterys"), cellOf);
    // The first cell speaks for the whole answer. An empty list gives 0, which matches no wheel,
    // so nothing is changed or notified.
    const std::size_t lotteryId = cells.empty() ? 0 : cells.front().lotteryId;
    // With two wheels open, 3 is new, 1 and 2 are refreshed, and 4 is ignored because 3 is not
    // there yet.
    const bool isNew = lotteryId == lotteries_.size() + 1 && lotteryId <= wheels;
    // Must precede the lookup below, which would not find the new wheel otherwise. Here the costs
    // are a single object, not a list as in the full answer.
    if (isNew)
        readCosts(fields.object("costInfos"), lotteries_.emplace_back());
    auto* wheel = lottery(static_cast<unsigned>(lotteryId));
    if (!wheel)
        return true;
    std::ranges::stable_sort(cells, {}, &MallLotteryInfo::index);
    // Only the cells are replaced; a refreshed wheel keeps its exp, costs and marks.
    wheel->cells = std::move(cells);
    notify(isNew ? LotteryOpened : LotteryRefreshed);
    return true;
}

void MallHandler::requestPlayLottery(unsigned char lotteryId)
{
    request("mall.playLottery", { { "lotteryId", lotteryId } });
}

bool MallHandler::onSvrUpdatePlayLottery(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return refuse(code);
    // Without this, an empty answer would overwrite the last result with blanks.
    if (!answer)
        return false;
    const Fields fields(answer);
    played_ = cellOf(fields.object("item"));
    // Cells count from 1, so an index of 0 is raised to 1.
    played_.index = std::max<std::uint8_t>(played_.index, 1);
    // Kept with the result only; the wheel's own exp changes through SetLotteryExp.
    played_.exp = fields.get<std::int16_t>("exp");
    const Fields won = fields.object("actualItem");
    won_ = { specialOf(won), won.get<std::uint8_t>("doubleItemCount") };
    // The marks in the answer replace those of all wheels, not just of the one played.
    for (MallLotteryOneInfo& wheel : lotteries_)
        wheel.specialItems.clear();
    addSpecialItems(fields);
    notify(LotteryPlayed);
    return true;
}

bool MallHandler::onSvrSynOpenLottery(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    flags_.lotteryOpen = Fields(answer).get<bool>("isOpen");
    notify(LotteryPageOpened);
    return true;
}

void MallHandler::SetLotteryExp(unsigned char index, unsigned char exp)
{
    if (index < lotteries_.size())
        lotteries_[index].exp = exp;
}

void MallHandler::AddSpecialItemNum(unsigned short specialItemId, unsigned char index)
{
    if (index >= lotteries_.size())
        return;
    auto& items = lotteries_[index].specialItems;
    // Compares the id alone; a mark the wheel does not hold yet is appended.
    const auto item = std::ranges::find(items, specialItemId, &MallSpecialInfo::id);
    if (item != items.end())
        ++item->count;
    else
        items.push_back({ ThingKind::LotteryMark, specialItemId });
}

} // namespace DB

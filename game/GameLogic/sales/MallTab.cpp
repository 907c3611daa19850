/*
 * Lays out one list: an optional fixed row, a notice and a ranking or rebate, then the goods the
 * derived tab knows. enter() shows what is known and asks the server anew. Rows are counted from
 * headers_, a snapshot taken just before the list reloads, while activities and goods are looked
 * up whenever they are needed. So fill() and click() first find the kind of a row and then check
 * that what it stands for still exists.
 */
#include "game/GameLogic/sales/MallTab.h"

#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/base/TimeText.h"
#include "names/texts/Receive.h"
#include "names/texts/Received.h"

#include <algorithm>
#include <cstdlib>

namespace UI {

// The places for prizes form one flat list, so prize i of a rank stands at rank * 3 + i: the
// second prize of the third rank is at 2 * 3 + 1 = 7.
constexpr int prizesOfRank = 3;
constexpr float noticeScale = 0.5f, prizeScale = 0.375f;

// The server writes times as texts, some with milliseconds; the first ten digits are the seconds.
static unsigned long long secondsOf(const std::string& time)
{
    constexpr std::size_t digits = 10;
    // "1500000000123" is cut to 1500000000, and an empty text gives 0.
    return std::strtoull(time.substr(0, digits).c_str(), nullptr, 10);
}

static std::string timeOf(const std::string& time)
{
    return Base::FormatTime(static_cast<long long>(secondsOf(time)) * 1000, false);
}

std::string MallTab::periodOf(const DB::MallActivity& activity)
{
    return timeOf(activity.startTime) + " - " + timeOf(activity.endTime);
}

MallTab::MallTab(MallPage& page, Controls controls)
    : page_(page)
    , ids_(std::move(controls))
{
}

void MallTab::enter()
{
    mall_->forgetScoreRank(); // another tab has a ranking of its own
    if (goods() > 0)
        reload();
    request();
}

void MallTab::reload()
{
    // Taken before the list reloads, because rows(), rowAt() and idAt() count from headers_; an
    // outdated snapshot could shift the goods against their rows.
    headers_ = headers();
    page_.onRunHouseOpenAction(ids_.list);
}

void MallTab::rearrange()
{
    headers_ = headers();
    page_.getTableViewById(ids_.list)->reloadData();
}

void MallTab::refresh()
{
    if (KsTableView* list = page_.getTableViewById(ids_.list); list->visible())
        list->refreshVisibleCell();
}

void MallTab::tellRefusal(const NotificationMsg& msg)
{
    constexpr int goldNotEnough = 114; // has a box of its own
    constexpr const char* routes[] = { "mall.buyActivityItem", "mall.getRebateAward", "mall.getRechargeAward",
        "mall.playLottery", "mall.refreshLottery", "mall.scoreRankAward", "mall.playLotteryScoreRankAward" };
    // obj1 carries the route of the refused request and obj2 the code of the reason; refusals of
    // other routes are not told here.
    if (msg.id != DB::AnswerRefused || std::ranges::count(routes, engine::textOf(msg.obj1.get())) == 0)
        return;
    if (const int code = engine::intOf(msg.obj2.get()); code != goldNotEnough)
        screens().showMovingText(DB::getServerReturnString(code));
}

// --- What stands before the goods -------------------------------------------------------------------------

bool MallTab::hasNotice() const
{
    const DB::MallNotice& notice = mall_->getMallNotice();
    return !notice.context.empty() && notice.type == ids_.notice.type;
}

std::vector<ControlId> MallTab::headers() const
{
    // The order here is the order in the list. Without a first row, but with a notice and a
    // ranking, these are rows 0 and 1 and the first good is row 2.
    std::vector<ControlId> rows;
    if (firstRow() != 0)
        rows.push_back(firstRow());
    if (showsHeaders() && hasNotice())
        rows.push_back(ids_.notice.row);
    if (showsHeaders() && ranking())
        rows.push_back(ids_.ranking.row);
    return rows;
}

const DB::MallActivity* MallTab::activity(unsigned page, unsigned type) const
{
    // Searched from the back, so of several activities with the same page and type the last one
    // counts. The pointer leads into the handler's own list and must not be kept across a change
    // of it.
    const auto& activities = mall_->getActivityList();
    const auto found = std::find_if(activities.rbegin(), activities.rend(),
        [&](const DB::MallActivity& each) { return each.page == page && each.type == type; });
    return found != activities.rend() ? &*found : nullptr;
}

ControlId MallTab::rowAt(int row) const
{
    return row < rowOf(0) ? headers_[row] : ids_.good;
}

unsigned MallTab::idAt(int row) const
{
    // A good goes by its index, a row before it by its control id. With two rows before the goods,
    // row 5 gives 3; once those two are gone, the same good is row 3 and still gives 3.
    return row < rowOf(0) ? rowAt(row) : static_cast<unsigned>(row - rowOf(0));
}

void MallTab::fill(KsTableViewCell& cell, int row)
{
    const ControlId kind = rowAt(row);
    if (kind == ids_.good) {
        // The goods may have become fewer since the list counted its rows; a row past the end
        // stays unfilled.
        if (const int index = row - rowOf(0); index < goods())
            fillGood(cell, index);
    } else if (kind == ids_.notice.row) {
        UpdateNotice(cell);
    } else if (kind == ids_.ranking.row) {
        // The activity may have ended after headers_ was taken, so its row can outlive it for a
        // while.
        if (const DB::MallActivity* activity = ranking()) {
            onShowCellAwards(cell, *activity);
            fillRanking(cell, *activity);
        }
    } else {
        fillFirst(cell);
    }
}

void MallTab::UpdateNotice(KsTableViewCell& cell) const
{
    const NoticeControls& ids = ids_.notice.controls;
    const DB::MallNotice& notice = mall_->getMallNotice();
    cell.changeImageById(ids.icon, { notice.icon.c_str(), notice.iconIndex });
    cell.getImageById(ids.icon)->setDefaultSpriteScale(noticeScale);
    cell.setLabelString(ids.text, notice.context);
    cell.setLabelStringWithFormat(ids.period, "(%s - %s)", timeOf(notice.startTime), timeOf(notice.endTime));
}

void MallTab::onShowCellAwards(KsTableViewCell& cell, const DB::MallActivity& activity) const
{
    // One entry for each place, empty at first. A rank whose chest is skipped keeps its empty
    // entries, so the ranks after it do not move up.
    std::vector<DB::Thing> prizes(ids_.ranking.places.size());
    // With nine places 9 / 3 = 3 ranks fit; a fourth chest would be ignored.
    for (std::size_t rank = 0; rank < std::min(activity.rankChestIds.size(), prizes.size() / prizesOfRank);
         ++rank) {
        const auto* chest =
            mall_->onGetRankChestDataByActivityId(static_cast<unsigned>(activity.rankChestIds[rank]));
        if (!chest || chest->dropList.size() < ids_.ranking.fewestPrizes)
            continue;
        for (std::size_t i = 0; i < std::min<std::size_t>(chest->dropList.size(), prizesOfRank); ++i)
            prizes[rank * prizesOfRank + i] = chest->dropList[i];
    }
    for (std::size_t place = 0; place < prizes.size(); ++place)
        cell.showCtrlById(ids_.ranking.places[place], DB::isKnown(prizes[place]));
    showThings(cell, ids_.ranking.prizes, prizes, prizeScale, "X%d");
    cell.setLabelString(ids_.ranking.period, periodOf(activity));
}

void MallTab::showPrizes(const std::vector<DB::Thing>& prizes)
{
    if (prizes.empty())
        return;
    DB::handler<DB::ICommonGainHandler>()->addCommonGainData(prizes);
    LayerBase::showLayer("Gain");
}

void MallTab::showPrizeOf(unsigned chestId) const
{
    if (const auto* chest = mall_->onGetRankChestDataByActivityId(chestId))
        showPrizes({ chest->dropList.begin(), chest->dropList.end() });
}

void MallTab::showLeaders(KsTableViewCell& cell, const Leaders& ids, const DB::MallActivity& activity) const
{
    const auto& scores = mall_->getScoreRankList(); // the player's own record, then the ranks
    const unsigned self = DB::handler<DB::IPlayerInfoHandler>()->getSelfGuid();
    const auto now = DB::handler<DB::ISystemInfoHandler>()->getServerTime();
    // The prize of a rank can be taken only after the contest has ended and before showTime.
    const bool isTime = now > secondsOf(activity.endTime) && now < secondsOf(activity.showTime);
    const bool isTaken = !scores.empty() && scores[0].getAward;
    cell.setLabelString(ids.own, base::numberSpecialShow(scores.empty() ? 0 : scores[0].score));
    for (std::size_t rank = 0; rank < ids.names.size(); ++rank) {
        // Entry 0 is the player himself, so rank 0 is entry 1. With three entries in all, the
        // third rank stays blank.
        const DB::MallScoreInfo* leader = rank + 1 < scores.size() ? &scores[rank + 1] : nullptr;
        cell.setLabelString(ids.names[rank], leader ? leader->name : "");
        cell.setLabelString(ids.scores[rank], leader ? base::numberSpecialShow(leader->score) : "");
        const bool isOwn = leader && leader->userId == self, mayTake = isOwn && isTime && !isTaken;
        cell.showCtrlById(ids_.ranking.take[rank], isOwn);
        cell.enableCtrlById(ids_.ranking.take[rank], mayTake);
        cell.setLabelString(
            ids_.ranking.takeText[rank], DB::text(isTaken ? Texts::Received : Texts::Receive));
        if (!ids.later.empty())
            cell.showCtrlById(ids.later[rank], isOwn && !mayTake);
    }
}

bool MallTab::isReached(const DB::MallActivity& activity, int tier, long long total)
{
    const auto& condition = activity.rebateCondition; // its type, then the amounts
    // With { type, 100, 500 } tier 0 needs 100 and tier 1 needs 500, while tier 2 does not exist
    // and counts as not reached. The tier must not be negative, or the type would be compared as
    // an amount.
    return tier + 1 < static_cast<int>(condition.size()) && total >= condition[tier + 1];
}

void MallTab::showTiers(KsTableViewCell& cell, const Tiers& ids, const DB::MallActivity& activity,
    long long total, const std::vector<std::uint8_t>& taken) const
{
    const auto now = DB::handler<DB::ISystemInfoHandler>()->getServerTime();
    // Unlike the prize of a rank, that of a tier can be taken while the activity still runs; only
    // showTime ends it.
    const bool isTime = now < secondsOf(activity.showTime);
    cell.setLabelString(ids.total, base::numberSpecialShow(total));
    for (int tier = 0; tier < static_cast<int>(ids.texts.size()); ++tier) {
        const bool exists = tier + 1 < static_cast<int>(activity.rebateCondition.size());
        const bool isTaken = std::ranges::find(taken, tier) != taken.end();
        cell.setLabelString(
            ids.texts[tier], exists ? DB::text(ids.text, activity.rebateCondition[tier + 1]) : "");
        cell.showCtrlById(ids_.ranking.take[tier], exists);
        cell.enableCtrlById(ids_.ranking.take[tier], isTime && !isTaken && isReached(activity, tier, total));
        cell.setLabelString(
            ids_.ranking.takeText[tier], DB::text(isTaken ? Texts::Received : Texts::Receive));
    }
}

void MallTab::click(ControlId id, int row)
{
    const ControlId kind = rowAt(row);
    if (kind == ids_.ranking.row && !ranking())
        return; // it is over
    if (id == ids_.notice.controls.more) {
        mall_->requestNoticeDescribe(mall_->getMallNotice().id);
        page_.lockUntil(id, { DB::NoticeDescribed });
    } else if (id == ids_.ranking.more) {
        // ranking() can be used without a check because a click in the row of a ranking that is
        // over has already returned above.
        mall_->requestActivityDescribe(ranking()->activeId);
        page_.lockUntil(id, { DB::ActivityDescribed });
    } else if (kind != ids_.good)
        clickOther(id);
    else if (const int index = row - rowOf(0); index < goods())
        clickGood(id, index);
}

} // namespace UI

/*
 * Tracks requests from sending to answer. note files each one, answered takes the oldest of its
 * route, and when the line breaks loseUnrepeated marks those that are not repeated, until
 * awaitOnly keeps just what the new line will answer. Numbers of lost requests outlive their
 * entries in lost_.
 */
#include "game/DBManager/common/RequestBook.h"

#include "game/base/NotificationManager.h"

#include <algorithm>

namespace DB {

void RequestBook::note(Request request, bool hasAnswer)
{
    // A follow-up request takes the number of its cause, so several may share one, and last_ grows
    // only for new beginnings.
    request.number = Cause::present() != 0 ? Cause::present() : ++last_;
    // Copied here, because the line below moves the request away.
    if (hasAnswer)
        awaited_.push_back(request);
    asked_.push_back(std::move(request));
}

Request RequestBook::answered(const std::string& route)
{
    const auto asked = std::ranges::find(awaited_, route, &Request::route);
    if (asked == awaited_.end())
        return {};
    Request request = std::move(*asked);
    awaited_.erase(asked);
    lost_.erase(request.number);
    return request;
}

bool RequestBook::isAwaited(unsigned number) const
{
    // Lost entries count too, as long as they stand in the list.
    return std::ranges::count(awaited_, number, &Request::number) > 0;
}

bool RequestBook::isLost(unsigned number) const
{
    return lost_.contains(number);
}

bool RequestBook::isAwaited(std::string_view route, const Json::Value& body) const
{
    return std::ranges::any_of(awaited_,
        [&](const Request& each) { return !each.isLost && each.route == route && each.body == body; });
}

void RequestBook::loseUnrepeated()
{
    for (Request& each : awaited_) {
        each.isLost = each.kind == Request::Once;
        if (each.isLost)
            lost_.insert(each.number);
    }
}

void RequestBook::awaitOnly(const std::vector<std::string>& routes)
{
    std::vector<Request> again;
    for (const std::string& route : routes) {
        // Searched from the back, since the newest request of a route stands last.
        const auto newest = std::find_if(awaited_.rbegin(), awaited_.rend(),
            [&route](const Request& each) { return each.route == route; });
        if (newest == awaited_.rend())
            continue;
        newest->isLost = false;
        lost_.erase(newest->number);
        again.push_back(*newest);
    }
    // Everything not picked is dropped, and the rest now stands in the order of the routes.
    awaited_ = std::move(again);
}

bool RequestBook::hasLost() const
{
    return std::ranges::any_of(awaited_, &Request::isLost);
}

bool RequestBook::hasLost(std::string_view route) const
{
    return std::ranges::any_of(
        awaited_, [route](const Request& each) { return each.isLost && each.route == route; });
}

void RequestBook::beginFrame()
{
    asked_.clear();
    // If last_ was 5 a frame ago and is 7 now, this yields 5, so requests 6 and 7 still count as
    // belonging to whoever opens.
    lastBeforeOpening_ = std::exchange(lastOfFrame_, last_);
}

} // namespace DB

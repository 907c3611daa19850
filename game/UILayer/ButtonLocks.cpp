#include "game/UILayer/ButtonLocks.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/NetManager/NetEvents.h"

#include <algorithm>
#include <map>

namespace UI {

// Some pages ask for what they show a moment after they have opened.
constexpr float openingSeconds = 0.2f;
// On a line that holds no answer takes this long: this one will not come.
constexpr float patience = 60;

ButtonLocks& ButtonLocks::ofOpening(const std::string& layer)
{
    static std::map<std::string, ButtonLocks> all;
    ButtonLocks& locks = all[layer];
    // The answer to a question would take nobody along who has left since: he may ask again.
    std::erase_if(locks.locks_, [](const Lock& lock) {
        return lock.kind == DB::Request::Question || (lock.isOver && !lock.isAwaited() && !lock.isLost());
    });
    locks.awaitPage();
    for (Lock& lock : locks.locks_)
        locks.waitForPage(lock);
    return locks;
}

// What was lost may have been paid for, and what is repeated is on its way again.
void ButtonLocks::onLineRestored()
{
    awaitPage();
    for (Lock& lock : locks_)
        if (lock.isOver || lock.isLost())
            waitForPage(lock);
}

void ButtonLocks::awaitPage()
{
    if (locks_.empty())
        return;
    opensFor_ = openingSeconds;
    lastRequest_ = DB::requests().last();
}

// Until all is answered, also what the page asks now, and what the handlers have asked since an answer was lost.
void ButtonLocks::waitForPage(Lock& lock)
{
    lock.messages.clear();
    lock.isOver = false;
    lock.shortest = std::max(lock.shortest, 0.0f);
    if (lock.isLost())
        lastRequest_ = std::min(lastRequest_, lock.requests.front());
}

void ButtonLocks::add(const ControlIds& buttons, std::initializer_list<int> messages)
{
    Lock lock{ .buttons = buttons, .messages = messages, .isOver = messages.size() == 0 };
    for (const DB::Request& request : DB::requests().askedInFrame())
        lock.await(request);
    if (lock.isOver)
        lock.kind = DB::Request::Question; // whoever comes back may ask again
    if (!lock.requests.empty())
        locks_.push_back(std::move(lock));
}

void ButtonLocks::add(const Tap& tap, unsigned lastBefore)
{
    Lock lock{ .buttons = tap.button, .thing = tap.thing };
    const auto isSettled = [&](const DB::Request& request) {
        return std::ranges::any_of(locks_, [&](const Lock& other) {
            return other.waitsFor(request.number) && std::ranges::count(other.buttons, tap.button) > 0;
        });
    };
    for (const DB::Request& request : DB::requests().askedInFrame())
        if (request.number > lastBefore && request.kind != DB::Request::Question && !isSettled(request))
            lock.await(request);
    if (!lock.requests.empty())
        locks_.push_back(std::move(lock));
}

bool ButtonLocks::contains(const Tap& tap) const
{
    return std::ranges::any_of(locks_, [&tap](const Lock& lock) {
        return !(lock.isOver && lock.shortest <= 0) && std::ranges::count(lock.buttons, tap.button) > 0
            && lock.thing.value_or(tap.thing) == tap.thing;
    });
}

bool ButtonLocks::isWaiting(ControlId id) const
{
    return std::ranges::any_of(locks_, [id](const Lock& lock) {
        return !lock.isOver && !lock.isLost() && std::ranges::count(lock.buttons, id) > 0;
    });
}

void ButtonLocks::Lock::await(const DB::Request& request)
{
    requests.push_back(request.number);
    kind = std::min(kind, request.kind);
}

bool ButtonLocks::Lock::waitsFor(unsigned request) const
{
    return std::ranges::count(requests, request) > 0;
}

// What came of an earlier request says nothing about this one.
bool ButtonLocks::Lock::endsWith(const NotificationMsg& msg) const
{
    if (msg.id == DB::AnswerRefused)
        return !messages.empty() && waitsFor(msg.cause);
    if (NET::isBreak(msg.id)) // what is repeated still waits
        return isLost() || !isAwaited();
    return std::ranges::count(messages, msg.id) > 0
        && (msg.cause == 0 || msg.cause >= std::ranges::min(requests));
}

bool ButtonLocks::Lock::isAwaited() const
{
    return std::ranges::any_of(requests, [](unsigned request) { return DB::requests().isAwaited(request); });
}

bool ButtonLocks::Lock::isLost() const
{
    return std::ranges::any_of(requests, [](unsigned request) { return DB::requests().isLost(request); });
}

void ButtonLocks::hear(const NotificationMsg& msg)
{
    for (Lock& lock : locks_)
        lock.isOver |= lock.endsWith(msg);
}

void ButtonLocks::pass(float seconds)
{
    for (Lock& lock : locks_) {
        lock.shortest -= seconds;
        lock.isOver |= lock.shortest < -patience;
    }
    // One that was lost is remembered until the line is back.
    std::erase_if(
        locks_, [](const Lock& lock) { return lock.isOver && lock.shortest <= 0 && !lock.isAwaited(); });
    const unsigned before = std::exchange(lastRequest_, DB::requests().last());
    const bool opens = opensFor_ > 0;
    opensFor_ -= seconds;
    for (Lock& lock : locks_) {
        if (!lock.messages.empty())
            continue;
        for (unsigned request = before + 1; opens && request <= lastRequest_; ++request)
            lock.requests.push_back(request);
        // The page hears of the answer in the next frame, and may ask for what it has changed.
        const bool wasAnswered = std::exchange(lock.isAnswered, !lock.isAwaited());
        lock.isOver |= !opens && wasAnswered && lock.isAnswered;
    }
}

} // namespace UI

/*
 * Keeps account of the requests and connection attempts whose answer is awaited, and holds back
 * touches meanwhile. Both forms of waitingToReturn record a wait and turn updates on; update then
 * ages every wait, lets the wheel appear after its delay and reports a time-out to the
 * NotificationManager. An answer or a finished connection merely takes its entry out of the map,
 * and the next update hides the layer once both maps are empty.
 */
#include "game/GameLogic/NotificationNode/Loading.h"

#include "engine/base/Log.h"
#include "engine/base/RealTime.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsAnimationControll.h"
#include "names/Loading.h"

namespace UI {

constexpr float requestTimeOut = 5;
constexpr int timeOutsToGiveUp = 3;

static void tell(NET::NetEvent event, unsigned connection)
{
    NotificationManager::getInstance()->notifyMsg(event, nullptr, connection, {}, false);
}

void LoadingLayer::waitingToReturn(
    unsigned connection, const char* route, const char* text, const LoadingConfig& config)
{
    if (!route || !text)
        return;
    // One that is repeated keeps its clock.
    const auto [entry, isNew] = requests_.try_emplace(route);
    if (isNew) {
        entry->second.config = config;
        // A request gets this fixed time-out whatever the caller's config says; a connection
        // attempt keeps its own.
        entry->second.config.timeOut = requestTimeOut;
        entry->second.connection = connection;
        entry->second.text = text;
    }
    // Starting again would hide a wheel that already turns for an earlier request.
    if (!blocking_)
        startWaiting();
}

void LoadingLayer::waitingToReturn(unsigned connection, const LoadingConfig& config)
{
    // Unlike a request, a repeated attempt replaces its entry, so that its clock starts at 0
    // again.
    connections_[connection] = { config };
    startWaiting();
}

void LoadingLayer::startWaiting()
{
    blocking_ = true;
    setVisible(false);
    setUpdating(true);
}

void LoadingLayer::cancelWaitingToReturn()
{
    requests_.clear();
    hideLoadingAnimation();
}

void LoadingLayer::onRecvNetMessage(const char* route)
{
    if (!ENGINE_CHECK(route))
        return;
    // Whoever is asked whether to try again need not any more.
    if (const auto answered = requests_.extract(route); !answered.empty() && requests_.empty())
        NotificationNode::getInstance()->closeQuestionsAbout(answered.mapped().connection);
}

void LoadingLayer::onConnectSuccess(unsigned connection)
{
    connections_.erase(connection);
}

void LoadingLayer::onConnectFail(unsigned connection)
{
    connections_.erase(connection);
    clearListenNetMessage(connection);
}

void LoadingLayer::onConnectBroken(unsigned connection)
{
    onConnectFail(connection);
}

void LoadingLayer::clearListenNetMessage(unsigned)
{
    requests_.clear();
    // Hides the layer at once, not a frame later, if no connection attempt is left either.
    update(0);
}

void LoadingLayer::removeConnectionListen(unsigned connection)
{
    connections_.erase(connection);
    update(0);
}

void LoadingLayer::sendCachedMsgAgain(unsigned)
{
    const auto requests = requests_; // sending watches them again
    for (const auto& [route, request] : requests)
        NET::network().sendNetMsg(request.connection, route.c_str(), request.text, true, request.config);
}

void LoadingLayer::update(float scaled)
{
    const float seconds = engine::realSeconds(scaled);
    if (requests_.empty() && connections_.empty())
        return hideLoadingAnimation();
    // Both loops end at the first time-out, since whoever is told of it may change the maps they
    // run over.
    for (auto& [connection, watched] : connections_)
        if (isOverdue(watched, seconds)) {
            hideLoadingAnimation();
            return tell(NET::ConnectingTimedOut, connection);
        }
    for (auto& [route, request] : requests_)
        if (isOverdue(request, seconds))
            return giveUp(request);
}

bool LoadingLayer::isOverdue(Watched& watched, float seconds)
{
    watched.elapsed += seconds;
    // The wheel comes first: even a single long frame that passes both limits shows it now and
    // reports the time-out in a later update at the earliest.
    if (!showing_ && watched.elapsed > watched.config.showDelay) {
        showLoadingAnimation();
        return false;
    }
    return watched.elapsed > watched.config.timeOut;
}

void LoadingLayer::giveUp(Request& request)
{
    // The first two time-outs just restart the clock and the third gives up, so a request lasts
    // about 3 * 5 = 15 seconds.
    if (++request.timeOuts < timeOutsToGiveUp) {
        request.elapsed = 0;
        return;
    }
    // The request itself stays in requests_, where sendCachedMsgAgain finds it if the player wants
    // another try.
    request.timeOuts = 0;
    hideLoadingAnimation();
    // Whoever is called may send and forget requests.
    const unsigned connection = request.connection;
    const LoadingConfig config = request.config;
    config.onTimeOut();
    tell(NET::RequestTimedOut, connection);
}

void LoadingLayer::showLoadingAnimation()
{
    showing_ = true;
    setVisible(true);
    if (KsAnimationControll* wheel = getAnimationById(Loading::Wait)) {
        wheel->setVisible(true);
        wheel->startAnimation({}, true);
    }
}

void LoadingLayer::hideLoadingAnimation()
{
    setUpdating(false);
    showing_ = blocking_ = false;
    setVisible(false);
    if (KsAnimationControll* wheel = getAnimationById(Loading::Wait))
        wheel->stopAnimation();
}

REGISTER_LAYER("Loading", LoadingLayer)

} // namespace UI

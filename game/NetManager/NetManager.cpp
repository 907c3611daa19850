/*
 * Sends requests as lines of JSON over the login and the game connection and passes the answers on
 * to the listener and the third-party SDK. What cannot go out yet waits in cache_ until the
 * connection is accepted: at once after a first connect, for a renewed game connection only after
 * the server has confirmed the player. The socket callbacks merely post notifications, which
 * onReceiveNotifyMsg turns into reconnections or questions to the player. doUpdate, run each
 * frame, handles one received line, the refusals and the heartbeats. init has to come first, and
 * unInit ends it all.
 */
#include "game/NetManager/NetManager.h"

#include "engine/base/Log.h"
#include "engine/base/RealTime.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/NetListener.h"
#include "game/NetManager/StyledText.h"
#include "game/base/Fields.h"
#include "game/base/Screens.h"
#include "game/base/ThirdSDK.h"
#include "names/texts/Login.h"
#include "names/texts/Server.h"

#include <algorithm>

namespace NET {

using engine::log;
using engine::LogLevel;
using namespace std::chrono_literals;

// Looked up with at(), which throws for an unknown index: a connection put into heartBeats_ needs
// its route here.
static const std::map<unsigned, const char*> heartBeatRoutes = { { LoginConnection, "sys.loginHeartBeat" },
    { GameConnection, "sys.gameHeartBeat" } };
static constexpr const char* reconnectionRoute = "varn.Reconnection";
static constexpr const char* validateRoute = "varn.validateLogin";
static constexpr const char* enterRoute = "varn.enter";
static constexpr const char* logoutRoute = "varn.logout";
static constexpr const char* countRoute = "common.count"; // comes so often that it is not logged

static constexpr int connectRetry = 2;
static constexpr auto reconnectDelay = 1s;
static constexpr float heartBeatPeriod = 5; // seconds
// A break is reported at the fourth silent period in a row: the first three raise misses to 1, 2
// and 3, and only 3 is above this limit. With periods of 5 seconds that takes about 20 seconds.
static constexpr unsigned toleratedMisses = 2;

// What breaks the line this often is not asked again before the line has held for a while.
static constexpr int mostBreaks = 3;
// Counted in held_, which starts again at zero when a break is charged to a request.
static constexpr float steadyTime = 60; // seconds
static constexpr unsigned serverBusy = 1; // the code that it is refused with

static constexpr int firstPage = 1;

// The questions to the player.
enum Box : unsigned {
    NotStartedBox = 17,
    FailedBox = 18,
    TimedOutBox = 20,
    ResendBox = 21,
    RemovedBox = 23,
};

static LoginAccess* login()
{
    // Null while the deaf listener is set, so callers have to test it.
    return listener().loginAccess();
}

static bool isHeartBeat(const std::string& route)
{
    return std::ranges::any_of(heartBeatRoutes, [&](const auto& each) { return route == each.second; });
}

NetManager::~NetManager()
{
    unInit();
}

void NetManager::init()
{
    sockets_.StopThread(); // of an earlier start
    openBoxes_.clear();
    sockets_.init();
    // Set before the thread starts, so that no event of a connection finds the delegate missing.
    sockets_.registerConnectProcessDelegate(this);
    sockets_.RunThread();
    timer_.everyFrame([this](float seconds) { doUpdate(engine::realSeconds(seconds)); });
    setNetwork(this);
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Network, this);
}

void NetManager::unInit()
{
    // Stopped first, because its callback uses this object and its sockets.
    timer_.stop();
    sockets_.StopThread();
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Network, nullptr);
    // Another manager may have taken the place since; that one must stay.
    if (&network() == this)
        setNetwork(nullptr);
}

// Requests.

static std::string requestText(const char* route, const Json::Value& data)
{
    // The names "method" and "data" are read back elsewhere: keepRequests finds the route of an
    // unsent line by "method", and process expects the same form from the server.
    Json::Value message;
    message["method"] = route;
    message["data"] = data;
    return styled(message);
}

void NetManager::sendGameMsg(
    const char* route, const Json::Value& data, bool showSpinner, const UI::LoadingConfig& config)
{
    if (route)
        send(GameConnection, { route, requestText(route, data), showSpinner, config });
}

void NetManager::sendLoginMsg(
    const char* route, const Json::Value& data, bool showSpinner, const UI::LoadingConfig& config)
{
    if (route)
        send(LoginConnection, { route, requestText(route, data), showSpinner, config });
}

static bool isLogged(const std::string& route)
{
    return route != countRoute && !isHeartBeat(route);
}

static Json::Value parsed(const std::string& text)
{
    Json::Value message;
    Json::Reader().parse(text, message);
    return message;
}

// One line: its own line feeds become blanks.
static std::string flattened(std::string text)
{
    // The line feed marks the end of a message, so one inside the text would cut it in two.
    std::ranges::replace(text, '\n', ' ');
    return text + '\n';
}

void NetManager::sendRepeatedMsg(const char* route, const Json::Value& data, bool showSpinner)
{
    // The last value marks the request as repeated: transmit keeps it in unanswered_ until an
    // answer of its route comes, and after a break it is sent again.
    if (route)
        send(GameConnection, { route, requestText(route, data), showSpinner, {}, true });
}

void NetManager::sendNetMsg(unsigned connection, const char* route, const std::string& text, bool showSpinner,
    const UI::LoadingConfig& config)
{
    send(connection, { route, text, showSpinner, config });
}

void NetManager::send(unsigned connection, const CacheNetMsgInfo& request)
{
    // The count belongs to the exact text, so the same route with other data still goes out. The
    // refusal is not given here but by doUpdate, so the caller is not called back in the middle of
    // its own request.
    if (const auto breaks = breaks_.find(request.text);
        breaks != breaks_.end() && breaks->second >= mostBreaks)
        return givenUp_.push_back(request.route);
    // A request that cannot be sent although the connection stands is dropped, not cached. It
    // waits only when the connection is not accepted or turns out to be gone.
    if (isAccepted(connection) && (transmit(connection, request) || isConnected(connection)))
        return;
    cacheNetMessage(connection, request);
    // Cached first, so that reConnect already finds it among the requests to keep. In any other
    // state a connection is under way or waits to be accepted, and the cache goes out after that.
    if (sockets_.getConnectState(connection) == net::ConnectState::Down)
        reConnect(connection);
}

bool NetManager::transmit(unsigned connection, const CacheNetMsgInfo& request)
{
    const auto& [route, text, showSpinner, config, isRepeated] = request;
    const std::string line = flattened(text);
    if (!sockets_.SendMessage(connection, line)) {
        log(LogLevel::Error, "cannot send %s: %zu bytes", route.c_str(), line.size());
        return false;
    }
    if (isLogged(route))
        log(LogLevel::Information, "Send NetMsg: method = %s \n data = %s", route.c_str(),
            styledForLog(parsed(text)["data"]).c_str());
    if (showSpinner)
        UI::screens().getLoadingLayer().waitingToReturn(connection, route.c_str(), text.c_str(), config);
    if (isRepeated) {
        // The same text asked twice is kept once, at the place of the newest.
        std::erase_if(unanswered_, [&](const CacheNetMsgInfo& each) { return each.text == request.text; });
        unanswered_.push_back(request);
    }
    return true;
}

void NetManager::cacheNetMessage(unsigned connection, CacheNetMsgInfo info)
{
    if (isHeartBeat(info.route) || info.route == reconnectionRoute)
        return; // they speak of the connection that they were written for
    // One request per route, the newest, at the end: with A and B waiting, a new A leaves B, A.
    auto& waiting = cache_[connection];
    std::erase_if(waiting, [&](const CacheNetMsgInfo& each) { return each.route == info.route; });
    waiting.push_back(std::move(info));
}

// What a broken connection has not sent goes out before what was asked since, and so does what is repeated. The
// server works on the oldest of it, which may be what broke the line.
void NetManager::keepRequests(unsigned connection)
{
    // Emptied and filled again in order of age: unsent lines, unanswered repeated requests, then
    // what was asked since. As cacheNetMessage keeps the newest of a route, a later request
    // replaces an older one.
    const auto since = std::exchange(cache_[connection], {});
    for (std::string& text : sockets_.takeUnsent(connection)) {
        // There is always one to remove, since flattened ends each line with it.
        text.pop_back(); // the line feed
        cacheNetMessage(connection, { parsed(text)["method"].asString(), text, false, {} });
    }
    if (connection == GameConnection && !unanswered_.empty()) {
        // A request that breaks the line each time is sent three times. The first two breaks raise
        // its count to 1 and 2 and it goes out again; the third makes it 3, and send gives it up.
        ++breaks_[unanswered_.front().text];
        held_ = 0;
        // After the unsent lines on purpose: a repeated request that was still unsent has come
        // back from there without its mark, and this copy, which has it, replaces that one.
        for (const CacheNetMsgInfo& repeated : std::exchange(unanswered_, {}))
            cacheNetMessage(connection, repeated);
    }
    for (const CacheNetMsgInfo& info : since)
        cacheNetMessage(connection, info);
}

void NetManager::sendCacheNetMessage(unsigned connection)
{
    // Taken out first: what finds the connection down again goes back into the cache.
    const auto waiting = std::exchange(cache_[connection], {});
    if (connection == GameConnection) {
        // Told before anything is sent, and also when nothing waits: then no earlier question will
        // be answered.
        std::vector<std::string> routes;
        std::ranges::transform(waiting, std::back_inserter(routes), &CacheNetMsgInfo::route);
        listener().awaitOnly(routes);
    }
    // Through send again, so the limit on breaks holds here too.
    for (const CacheNetMsgInfo& info : waiting)
        send(connection, info);
}

// Connections.

ServerAddress NetManager::getServerAddressInfo(unsigned connection) const
{
    LoginAccess* const access = login();
    if (access && connection == LoginConnection)
        return access->loginServerAddress(loginServer_).value_or(ServerAddress());
    if (access && connection == GameConnection)
        return access->gameServerAddress().value_or(ServerAddress());
    return {};
}

bool NetManager::isConnected(unsigned connection)
{
    // Speaks of the socket only. Whether requests may go out depends on accepted_ as well, since a
    // renewed game connection is up before the server has confirmed the player.
    return sockets_.getConnectState(connection) == net::ConnectState::Connected;
}

void NetManager::connectLoginServer(bool reconnect, unsigned short serverIndex)
{
    log(LogLevel::Information, "NetManager::connectLoginServer()");
    dropGameConnection(); // whoever logs in enters the game anew
    // A reconnection goes to the server that answered last, which need not be the first.
    if (reconnect)
        reConnect(LoginConnection);
    else {
        // Remembered, because reConnect asks for the address again by this index.
        loginServer_ = serverIndex;
        connectServer(LoginConnection);
    }
    // Also halts the heartbeats, which run only while the procedure is InGame.
    procedure_ = GameProcedure::LoginServer;
}

void NetManager::connectGameServer(bool reconnect)
{
    log(LogLevel::Information, "NetManager::connectGameServer()");
    removeConnect(LoginConnection);
    if (reconnect)
        reConnect(GameConnection);
    else
        connectServer(GameConnection);
    procedure_ = GameProcedure::GameServer;
}

bool NetManager::connectServer(unsigned connection)
{
    const ServerAddress server = getServerAddressInfo(connection);
    log(LogLevel::Information, "NetManager::connectServer()  connIndex=%u, ip=%s, port=%d", connection,
        server.ip.c_str(), server.port);
    // A new connection has to be accepted anew; until then requests go to the cache.
    accepted_.erase(connection);
    // Marked before the attempt starts, because a failure of an unwanted connection is ignored and
    // the player would not be asked.
    wanted_.insert(connection);
    const bool started = sockets_.addConnect(connection, server.ip, server.port, connectRetry);
    if (started)
        UI::screens().getLoadingLayer().waitingToReturn(connection, {});
    else
        NotificationManager::getInstance()->notifyMsg(
            ConnectingNotStarted, nullptr, connection, nullptr, false);
    return started;
}

void NetManager::reConnect(unsigned connection)
{
    const ServerAddress server = getServerAddressInfo(connection);
    log(LogLevel::Information, "NetManager::reConnect()  connIndex=%u, ip=%s, port=%d", connection,
        server.ip.c_str(), server.port);
    // Has to come before removeConnect, while the old connection can still hand over its unsent
    // lines.
    keepRequests(connection);
    if (connection == LoginConnection && isConnected(connection) && login()) {
        Json::Value player;
        player["userId"] = login()->getUserId();
        player["serverId"] = 0;
        // By transmit, not send, so that the logout is never cached for the next connection.
        transmit(connection, { logoutRoute, requestText(logoutRoute, player), false, {} });
    }
    removeConnect(connection);
    // After removeConnect, which has just erased it. The spinner below comes after it for the same
    // reason.
    wanted_.insert(connection);
    sockets_.reConnect(connection, server.ip, server.port, reconnectDelay);
    UI::screens().getLoadingLayer().waitingToReturn(connection, {});
}

void NetManager::removeConnect(unsigned connection)
{
    UI::screens().getLoadingLayer().clearListenNetMessage(connection);
    UI::screens().getLoadingLayer().removeConnectionListen(connection);
    // cache_, unanswered_ and breaks_ are left alone, so that requests survive a reconnection.
    // dropGameConnection clears them when the player leaves.
    accepted_.erase(connection);
    wanted_.erase(connection);
    sockets_.removeConnect(connection);
}

void NetManager::removeLoginServerConnect()
{
    log(LogLevel::Information, "NetManager::removeLoginServerConnect()");
    removeConnect(LoginConnection);
}

void NetManager::removeGameServerConnect()
{
    log(LogLevel::Information, "NetManager::removeGameServerConnect()");
    removeConnect(GameConnection);
}

// What still waits to go out must not go out for whoever logs in next, nor what has come in reach him.
void NetManager::dropGameConnection()
{
    heartBeats_.erase(GameConnection);
    removeConnect(GameConnection);
    // The received lines are one queue for both connections, so all of them go.
    while (!sockets_.PeekMessage().empty())
        sockets_.RemoveMessage();
    cache_.erase(GameConnection);
    unanswered_.clear();
    breaks_.clear();
    givenUp_.clear();
}

// Back to the login.
void NetManager::leaveGame()
{
    // Before GameLeft is told, so that whoever hears it can start a new login without losing its
    // requests to this cleanup.
    dropGameConnection();
    UI::screens().showStaticUI(firstPage);
    notifyMsg(GameLeft);
}

void NetManager::onSvrRemoveGameConnection(unsigned kind)
{
    // Other kinds lead back to the login without a word. The box only informs: notifyBoxMsg does
    // nothing for its id.
    static constexpr unsigned usedElsewhere = 1;
    leaveGame();
    UI::screens().getLoadingLayer().cancelWaitingToReturn();
    if (kind == usedElsewhere)
        UI::screens().ShowMessageBox({
            .content = listener().GetLanguageStrById(Texts::LoginElsewhere),
            .msgId = RemovedBox,
            .delegate = this,
            .buttons = UI::BoxYes | UI::BoxClose,
        });
}

// Answers.

void NetManager::doUpdate(float seconds)
{
    // A copy: what it says may end the connection, and all that has come over it.
    if (const std::string line(sockets_.PeekMessage()); !line.empty()) {
        // Removed before it is handled: handling may empty the queue, and removing afterwards
        // would then hit an empty queue or another line.
        sockets_.RemoveMessage();
        process(line.data(), static_cast<unsigned>(line.size()));
    }
    refuseGivenUp();
    // Only breaks less than a minute apart add up; after a longer quiet time each request starts
    // again from zero.
    held_ += seconds;
    if (held_ > steadyTime)
        breaks_.clear();
    updateHeartBeatTime(seconds);
}

static bool isAnswer(const Json::Value& message)
{
    // The test for an object comes first, because looking up a name in a JSON array or string
    // throws.
    if (!message.isObject() || !message["method"].isString())
        return false;
    const Json::Value& code = message["error"];
    return code.isNull() || code.isNumeric() || code.isBool();
}

// One odd line of a server must never end the program.
void NetManager::process(const char* text, unsigned length)
{
    if (!text || length == 0)
        return;
    // Covers the listener and the SDK too, as they are called from within: what they throw costs
    // this one answer only.
    try {
        Json::Value message;
        if (reader_->parse(text, text + length, &message, nullptr) && isAnswer(message))
            return dispatchNetMsg(
                message["method"].asString(), Base::to<unsigned>(message["error"]), message["data"]);
        log(LogLevel::Error, "dropped a line of %u bytes that is no answer", length);
    } catch (const std::exception& error) {
        log(LogLevel::Error, "dropped a line of %u bytes: %s", length, error.what());
    }
}

void NetManager::dispatchNetMsg(const std::string& route, unsigned code, Json::Value& data)
{
    if (isLogged(route))
        log(LogLevel::Information, "Rec NetMsg: method = %s, result = %d\n data = %s", route.c_str(),
            static_cast<int>(code), styledForLog(data).c_str());
    // Heartbeats end here and reach neither the listener nor the SDK; a reconnection does so only
    // when takeReconnection says so.
    if (takeHeartBeat(route) || (route == reconnectionRoute && takeReconnection(code, data)))
        return;
    // Answers carry no number, so the oldest open request of the route counts as answered. It is
    // removed before the listener hears of it, for the listener may ask the same again at once,
    // and that new request must stay.
    if (const auto asked = std::ranges::find(unanswered_, route, &CacheNetMsgInfo::route);
        asked != unanswered_.end()) {
        breaks_.erase(asked->text);
        unanswered_.erase(asked);
    }
    tell(route, code, data);
    // From here on heartbeats are sent.
    if (route == enterRoute && code == 0)
        procedure_ = GameProcedure::InGame;
    // The listener has heard the answer first; now the connection is accepted and the waiting
    // requests follow.
    if (route == validateRoute && code == 0)
        onReconnectVerifySuccess(GameConnection);
}

void NetManager::tell(const std::string& route, unsigned code, Json::Value& data)
{
    UI::screens().getLoadingLayer().onRecvNetMessage(route.c_str());
    // Both get the same value, so the SDK sees whatever the listener changes in it.
    listener().onReceiveNetMsg(route, code, &data);
    Base::thirdSDK_onReceiveNetMsg(route, code, &data);
}

void NetManager::refuseGivenUp()
{
    // Taken out first, because a listener may ask again when it is refused, which adds to givenUp_
    // during the loop. Such a route is refused in the next frame.
    for (const std::string& route : std::exchange(givenUp_, {})) {
        log(LogLevel::Error, "%s broke the line %d times and is given up", route.c_str(), mostBreaks);
        Json::Value nothing;
        tell(route, serverBusy, nothing);
    }
}

bool NetManager::takeHeartBeat(const std::string& route)
{
    for (auto& [connection, heartBeat] : heartBeats_)
        if (route == heartBeatRoutes.at(connection))
            return heartBeat.answered = true;
    return false;
}

// Returns whether the answer ends here.
bool NetManager::takeReconnection(unsigned code, const Json::Value& data)
{
    const Base::Fields fields(data);
    const auto state = fields.get<std::int16_t>("state");
    // The player may go on only when both are 0. Otherwise the server's own "info" is shown if
    // there is one, else the text for the code.
    if (code != 0 || state != 0)
        onReconnectVerifyFailed(fields.has("info")
                ? fields.get<std::string>("info")
                : listener().getServerReturnString(static_cast<unsigned short>(code)));
    else
        onReconnectVerifySuccess(GameConnection);
    // Code 0 with state 0 goes on to the listener, code 0 with state 2 ends here. A state below 0
    // counts as failed as well but is still passed on.
    return code != 0 || state > 0;
}

// Reconnections.

void NetManager::verifyReconnect(unsigned connection)
{
    if (connection == LoginConnection)
        return onReconnectVerifySuccess(connection);
    LoginAccess* const access = login();
    if (!access)
        return;
    // Sent past the cache, for send would hold the proof back until the connection is accepted,
    // which it is meant to bring about. A waiting request of the same route is dropped, or it
    // would go out a second time afterwards.
    const auto verify = [this](const char* route, const Json::Value& proof) {
        std::erase_if(cache_[GameConnection], [&](const auto& each) { return each.route == route; });
        transmit(GameConnection, { route, requestText(route, proof), true, {} });
    };
    // A player in the game proves himself by id and token, one still entering by his login data.
    // With neither, nothing is sent and the requests keep waiting.
    if (const auto player = access->playerId()) {
        Json::Value proof;
        proof["userId"] = *player;
        proof["token"] = access->getToken();
        verify(reconnectionRoute, proof);
    } else if (const auto proof = access->loginProof())
        verify(validateRoute, *proof);
}

void NetManager::onReconnectVerifySuccess(unsigned connection)
{
    // The line may have gone down again since the answer came in; the requests then stay in the
    // cache for the next one.
    if (!isConnected(connection))
        return;
    // Needed before the cache is sent, or send would put each request straight back.
    accepted_.insert(connection);
    if (connection == GameConnection)
        heartBeats_.try_emplace(connection);
    sendCacheNetMessage(connection);
}

void NetManager::onReconnectVerifyFailed(const std::string& info)
{
    leaveGame();
    UI::screens().ShowMessageBox({ .content = info, .msgId = RemovedBox, .delegate = this });
}

// Heartbeats.

void NetManager::updateHeartBeatTime(float seconds)
{
    // A lost connection loses its counts, so the next one starts without old misses.
    std::erase_if(heartBeats_, [this](const auto& each) { return !isConnected(each.first); });
    if (procedure_ != GameProcedure::InGame)
        return;
    for (auto& [connection, heartBeat] : heartBeats_)
        updateHeartBeat(connection, heartBeat, seconds);
}

void NetManager::updateHeartBeat(unsigned connection, NetHeartBeatInfo& heartBeat, float seconds)
{
    // The first call finds nothing waiting and sends at once; later ones let the period run out
    // first.
    if (heartBeat.waiting) {
        heartBeat.elapsed += seconds;
        if (heartBeat.elapsed <= heartBeatPeriod)
            return;
        // Reads whether an answer came and clears the mark for the next period in one step.
        const bool missed = !std::exchange(heartBeat.answered, false);
        if (missed && heartBeat.misses > toleratedMisses) {
            // Starts over with no misses and a full period ahead, so the break is not reported
            // again in the next frame.
            heartBeat = { .waiting = true };
            // Nobody else notices that a silent line is as good as cut.
            return notifyMsg(ConnectionBroken, nullptr, connection);
        }
        heartBeat.misses = missed ? heartBeat.misses + 1 : 0;
    }
    const char* const route = heartBeatRoutes.at(connection);
    // On a line that is up but not accepted, send hands this to the cache, which drops it. The
    // misses then add up, and the line is treated as broken.
    sendNetMsg(connection, route, requestText(route, Json::Value()), false, {});
    heartBeat.waiting = true;
    heartBeat.elapsed = 0;
}

// Events of the connections, posted by the socket thread.

void NetManager::onConnectSuccess(unsigned connection)
{
    log(LogLevel::Information, "NetManager::onConnectSuccess()  connIndex=%u", connection);
    // Only posted, since the handling changes the cache and the sets of connections, which have no
    // lock here.
    NotificationManager::getInstance()->notifyFromThread(ConnectionUp, connection, false);
}

void NetManager::onConnectFail(unsigned connection)
{
    log(LogLevel::Information, "NetManager::onConnectFail()  connIndex=%u", connection);
    NotificationManager::getInstance()->notifyFromThread(ConnectingFailed, connection, false);
}

void NetManager::onConnectBroken(unsigned connection)
{
    log(LogLevel::Information, "NetManager::onConnectBroken()  connIndex=%u", connection);
    NotificationManager::getInstance()->notifyFromThread(ConnectionBroken, connection, true);
}

void NetManager::onReconnectSuccess(unsigned connection)
{
    log(LogLevel::Information, "NetManager::onReconnectSuccess()  connIndex=%u", connection);
    NotificationManager::getInstance()->notifyFromThread(ConnectionUpAgain, connection, true);
}

bool NetManager::onReceiveNotifyMsg(NotificationMsg* msg)
{
    const auto connection = static_cast<unsigned>(engine::intOf(msg->obj1.get()));
    UI::RequestSpinner& spinner = UI::screens().getLoadingLayer();
    // The socket thread may have said it a moment before the connection was given up.
    if ((msg->id == ConnectingFailed || msg->id == ConnectionBroken) && !wanted_.contains(connection))
        return false;
    switch (msg->id) {
    case ConnectionUp:
        spinner.onConnectSuccess(connection);
        // A first connection needs no proof and is accepted at once.
        onReconnectVerifySuccess(connection);
        break;
    case ConnectionUpAgain:
        spinner.onConnectSuccess(connection);
        // The line may have broken again between the event and its handling.
        if (isConnected(connection)) {
            if (connection == GameConnection)
                heartBeats_.try_emplace(connection); // also when the server never accepts it
            verifyReconnect(connection);
        }
        break;
    case ConnectingTimedOut:
        removeConnect(connection);
        askForConnection(TimedOutBox, connection);
        break;
    case ConnectingFailed:
        heartBeats_.erase(connection);
        spinner.onConnectFail(connection);
        askForConnection(FailedBox, connection);
        break;
    case NoLoginServerAnswers: // the next try begins with the first one
        loginServer_ = 0;
        spinner.onConnectFail(LoginConnection);
        askForConnection(FailedBox, LoginConnection);
        break;
    case ConnectionBroken:
        heartBeats_.erase(connection);
        spinner.onConnectBroken(connection);
        // The game connection is renewed without asking. For the login the requests are only kept,
        // and the next one that finds the line down reconnects.
        if (connection == GameConnection)
            reConnect(connection);
        else
            keepRequests(connection);
        break;
    case ConnectingNotStarted:
        spinner.onConnectFail(connection);
        askForConnection(NotStartedBox, connection);
        break;
    case RequestTimedOut:
        askForConnection(ResendBox, connection);
        break;
    }
    return false;
}

void NetManager::askForConnection(unsigned boxId, unsigned connection)
{
    // Every request that finds the connection down would ask again.
    if (std::ranges::any_of(openBoxes_, [](unsigned box) { return box != RemovedBox; }))
        return;
    UI::screens().ShowMessageBox({
        .content = listener().GetLanguageStrById(Texts::ServerUnreachable),
        .msgId = boxId,
        .delegate = this,
        .param1 = connection,
    });
}

void NetManager::notifyBoxShow(unsigned short boxId, bool shown)
{
    if (shown)
        openBoxes_.insert(boxId);
    else
        openBoxes_.erase(boxId);
}

void NetManager::notifyBoxMsg(UI::NotifyData* data)
{
    // With any other button nothing is done, and the connection stays as it is until a request or
    // a new login needs it.
    const bool yes = data->button == UI::BoxYes || data->button == UI::BoxOk;
    if (!yes || data->msgId == RemovedBox)
        return;
    const auto connection = static_cast<unsigned>(engine::intOf(data->param1.get()));
    if (data->msgId == ResendBox) {
        // Over a new line: a late answer to the first question must not pass for that to the second.
        sockets_.removeConnect(connection);
        // Only the socket was removed above: this class's removeConnect would also have cleared
        // the loading layer, which is asked here to send again.
        return UI::screens().getLoadingLayer().sendCachedMsgAgain(connection);
    }
    // One that works or is on its way stays.
    if (sockets_.getConnectState(connection) == net::ConnectState::Down)
        reConnect(connection);
}

} // namespace NET

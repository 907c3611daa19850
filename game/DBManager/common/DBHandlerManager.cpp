/*
 * Connects the servers, the feature handlers and the notifications of the game. An answer enters
 * at onReceiveNetMsg, finds its handler through routes_, and on an error code also leads to a text
 * or a message for the others. Frames, pauses, notifications and entering or leaving the game are
 * passed on by walking handlers_. The request book and GameDataQueryManager are kept in step on
 * the same paths. getInstance() runs init() on first use, so callers need no set-up of their own.
 */
#include "game/DBManager/common/DBHandlerManager.h"

#include "engine/base/RealTime.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/base/PageOpens.h"
#include "game/base/Screens.h"
#include "names/texts/Gold.h"
#include "names/texts/Recharge.h"

namespace DB {

static constexpr unsigned goldNotEnough = 114;
static constexpr unsigned silentCode = 2; // no floating line for it
static constexpr unsigned rechargeBox = 25;
static constexpr const char* rechargeButtons = "101"; // makes the box label its buttons for recharging
static constexpr int mallPage = 33;

DBHandlerManager* DBHandlerManager::getInstance()
{
    static DBHandlerManager* instance;
    if (!instance) {
        // The pointer is set before init() runs, so a handler that calls getInstance() while it is
        // being made gets this object instead of starting a second one.
        instance = new DBHandlerManager;
        instance->init();
    }
    return instance;
}

void DBHandlerManager::init()
{
    handlers_.clear();
    for (const auto& [order, entry] : HandlerRegistration::all())
        add(entry.name, entry.make());
    timer_.everyFrame([this](float seconds) { doUpdate(engine::realSeconds(seconds)); });
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Handlers, this);
    NET::setListener(this);
    // Has to follow the making of the handlers, because the language is asked from the handler
    // named "sys".
    loadLanguageStringTable();
}

void DBHandlerManager::unInit()
{
    // Stopped first, so that no frame update reaches a handler that has already been told to shut
    // down.
    timer_.stop();
    for (const auto& [name, handler] : handlers_)
        handler->onUnInit();
    routes_.clear();
    handlers_.clear();
}

void DBHandlerManager::add(const char* name, engine::RefPtr<IDBHandler> handler)
{
    handler->initHandler(name, this);
    // A handler added under a name already in use replaces the earlier one.
    handlers_[name] = std::move(handler);
}

IDBHandler* DBHandlerManager::getDBHandler(const char* name) const
{
    // A null name counts as unknown; building a string_view from it would be undefined.
    const auto found = name ? handlers_.find(std::string_view(name)) : handlers_.end();
    return found != handlers_.end() ? found->second.get() : nullptr;
}

IDBHandler* DBHandlerManager::getDBHanderByProtocal(const std::string& route) const
{
    // "mall.rankChestList" leads to the handler "mall"; a route without a dot leads to none.
    const std::size_t dot = route.find('.');
    return dot != route.npos ? getDBHandler(route.substr(0, dot).c_str()) : nullptr;
}

std::vector<std::string> DBHandlerManager::routes() const
{
    std::vector<std::string> names;
    for (const auto& [route, handler] : routes_)
        names.push_back(route);
    return names;
}

void DBHandlerManager::registerProtocalHandler(
    IDBHandler* handler, const std::string& route, ProtocalReceiver receive)
{
    // A route has one receiver: registering it again replaces the former one.
    routes_[route] = { handler, std::move(receive) };
}

void DBHandlerManager::noteAsked(Request request)
{
    // Looked up before the next statement, which moves the request away together with its route.
    const bool hasAnswer = routes_.contains(request.route);
    requests_.note(std::move(request), hasAnswer);
}

NET::LoginAccess* DBHandlerManager::loginAccess()
{
    // Null when there is no "login" handler or when it does not offer this interface.
    return dynamic_cast<NET::LoginAccess*>(getDBHandler("login"));
}

void DBHandlerManager::onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data)
{
    // Set before the handler runs, so that it can read through answered() which request its answer
    // belongs to.
    answered_ = requests_.answered(route);
    // Lives to the end of the method and so spans the handler, the refusal message and the query
    // queue.
    const Cause cause(answered_.number);
    if (code != 0)
        engine::log(
            engine::LogLevel::Information, "Error Desc = %s", DB::getServerReturnString(code).c_str());
    // The offer to buy gold appears whether or not a handler takes the answer. If none does, the
    // text of the code follows as well.
    if (code == goldNotEnough)
        GoldNotEnough(code, data);

    const auto found = routes_.find(route);
    // Holds the handler for the length of the call. An unknown route or a handler that is gone
    // gives null, and the answer then counts as not taken.
    const engine::RefPtr<IDBHandler> handler = found != routes_.end() ? found->second.handler.get() : nullptr;
    const bool taken = handler && found->second.receive(handler.get(), code, data);
    if (!taken)
        disposeErrorCode(route, code);
    // Sent even when the handler took the answer, and only after it, so whoever listens for the
    // refusal finds the handler's work done.
    if (code != 0)
        notifyMsg(AnswerRefused, nullptr, route, code);
    // If this answers the queue's own last query with code 0, the next query goes out from in
    // here, when the handler has already dealt with the data.
    GameDataQueryManager::getInstance()->onReceiveNetMsg(route, code, data);
}

int DBHandlerManager::disposeErrorCode(const std::string&, unsigned code)
{
    if (code == 0)
        return 0;
    const std::string& text = DB::getServerReturnString(code);
    // Goes out for code 2 as well; that code only loses its floating line.
    NotificationManager::getInstance()->notifyMsg(ErrorText, nullptr, text, nullptr, false);
    if (code != silentCode)
        UI::screens().showMovingText(text);
    return 1;
}

void DBHandlerManager::GoldNotEnough(unsigned, Json::Value*)
{
    offerGold(GetLanguageStrById(Texts::GoldNotEnough));
}

void DBHandlerManager::offerGold(const std::string& question)
{
    UI::screens().ShowFullBagBox({
        .title = GetLanguageStrById(Texts::Recharge),
        .content = question,
        .msgId = rechargeBox,
        .delegate = this,
        .buttons = UI::BoxOk | UI::BoxCancel | UI::BoxClose | UI::BoxContinue,
        .param1 = rechargeButtons,
    });
}

void DBHandlerManager::notifyBoxMsg(UI::NotifyData* data)
{
    // The other buttons of the gold box need no action here.
    if (data->button == UI::BoxContinue)
        UI::screens().showGotoMallChongZhiUI(mallPage, UI::MallTopUps);
}

void DBHandlerManager::doUpdate(float seconds)
{
    requests_.beginFrame();
    for (const auto& [name, handler] : handlers_)
        handler->update(seconds);
    GameDataQueryManager::getInstance()->update(seconds);
}

void DBHandlerManager::onGamePause()
{
    for (const auto& [name, handler] : handlers_)
        handler->onGamePause();
}

void DBHandlerManager::onGameResume()
{
    for (const auto& [name, handler] : handlers_)
        handler->onGameResume();
}

void DBHandlerManager::onEnterGame(bool flag)
{
    for (const auto& [name, handler] : handlers_)
        handler->onEnterGame(flag);
    GameDataQueryManager::getInstance()->onEnterGame(flag);
}

void DBHandlerManager::onExitGame()
{
    requests_.clear();
    for (const auto& [name, handler] : handlers_)
        handler->onExitGame();
    GameDataQueryManager::getInstance()->onExitGame();
}

bool DBHandlerManager::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (!msg)
        return false;
    // Done before the walk below, so handlers that hear of the break find the request book already
    // updated.
    if (NET::isBreak(msg->id))
        requests_.loseUnrepeated();
    // Reaches every handler, even when the message itself is no broadcast and stops at the first
    // one that takes it.
    if (outdatesAll(*msg))
        for (const auto& [name, handler] : handlers_)
            handler->askAnew();
    if (msg->id == Base::pageOpens)
        for (const auto& [name, handler] : handlers_)
            handler->onPageOpens(engine::intOf(msg->obj1.get()));
    bool taken = false;
    for (const auto& [name, handler] : handlers_) {
        // A message that is no broadcast ends at its first taker in name order: if "equip" takes
        // it, "card" has seen it but "mall" never does. A broadcast visits all, and the result
        // tells whether at least one took it. `|=` calls the handler even when taken is already
        // true.
        taken |= handler->onReceiveNotifyMsg(msg);
        if (taken && !msg->broadcast)
            break;
    }
    return taken;
}

RequestBook& requests()
{
    return DBHandlerManager::getInstance()->requests();
}

const std::string& getServerReturnString(unsigned short code)
{
    return DBHandlerManager::getInstance()->getServerReturnString(code);
}

bool isLineRestored(const NotificationMsg& msg)
{
    // The message names the connection in obj1; another connection coming back does not count.
    return msg.id == NET::ConnectionUpAgain && engine::intOf(msg.obj1.get()) == NET::GameConnection;
}

bool outdatesAll(const NotificationMsg& msg)
{
    return isLineRestored(msg) || msg.id == DayBegan;
}

bool isRefusalOf(std::string_view route, const NotificationMsg& msg)
{
    return msg.id == AnswerRefused && engine::textOf(msg.obj1.get()) == route;
}

} // namespace DB

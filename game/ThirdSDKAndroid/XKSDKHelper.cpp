/*
 * Brings the channel's answers into the game's frame and takes a login through to the game's own
 * server. The SDK's callbacks only queue work with `later`, and a timer started by `login` or
 * `exit` runs it. A login passes through `onLoginSuccess`, which keeps the user, `validateLogin`,
 * which sends it to the server, and `onReceiveNetMsg`, which hands the result to the login
 * handler. Payments take a separate path, from an offer or card straight to the SDK.
 */
#include "game/ThirdSDKAndroid/XKSDKHelper.h"

#include "engine/stage/Application.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/NetManager/Network.h"
#include "game/base/Screens.h"
#include "names/texts/Login.h"

// Names the request and also picks out its answer, so both sides use this one constant.
static constexpr const char* validateRoute = "varn.XKValidateLogin";

XKSDKHelper* XKSDKHelper::getInstance()
{
    static auto* instance = new XKSDKHelper; // the SDK may still call when the program ends
    return instance;
}

void XKSDKHelper::later(std::function<void()> call)
{
    const std::lock_guard guard(lock_);
    calls_.push_back(std::move(call));
}

void XKSDKHelper::runCalls()
{
    std::vector<std::function<void()>> calls;
    {
        const std::lock_guard guard(lock_);
        // Taken out under the lock but run without it: a call that queues another would otherwise
        // lock the same mutex twice. What is queued meanwhile waits for the next frame.
        calls.swap(calls_);
    }
    for (const auto& call : calls)
        call();
}

void XKSDKHelper::login()
{
    timer_.everyFrame([this](float) { runCalls(); });
    // Set before asking, since an SDK may answer within `login` itself, as StandInChannel does.
    lorimNativeInterface().setLoginCallback(this);
    lorimNativeInterface().login("login");
}

void XKSDKHelper::exit()
{
    timer_.everyFrame([this](float) { runCalls(); });
    lorimNativeInterface().setExitCallback(this);
    lorimNativeInterface().exit();
}

void XKSDKHelper::setRoleData(const std::string& roleId, const std::string& roleName,
    const std::string& roleLevel, const std::string& zoneId, const std::string& zoneName)
{
    lorimNativeInterface().setRoleData(
        roleId.c_str(), roleName.c_str(), roleLevel.c_str(), zoneId.c_str(), zoneName.c_str());
}

static void leaveGame()
{
    NET::network().onSvrRemoveGameConnection(0);
    notifyMsg(DB::ChannelLoggedOut);
}

void XKSDKHelper::onLogout(const char*)
{
    later(leaveGame);
}

void XKSDKHelper::onLoginSuccess(LorimNativeOnlineUser* user, const char*)
{
    // The copies are made now, because the SDK's texts are gone when the queued call runs. A null
    // text becomes empty, as a std::string must not be built from null.
    const auto copy = [](const char* text) { return std::string(text ? text : ""); };
    if (!user)
        return;
    later(
        [this, known = User{ copy(user->sdkId), copy(user->userId), copy(user->token), copy(user->appId) }] {
            static constexpr int success = 0;
            // The old connection goes first, so listeners hear of the logout before the new login.
            // `user_` is set before the second message, whose listeners may go on to
            // `validateLogin`.
            leaveGame();
            user_ = known;
            notifyMsg(DB::ChannelLoginDone, nullptr, success);
        });
}

void XKSDKHelper::onLoginFailed(const char* reason, const char* text)
{
    // Logged at once, while the texts are still valid; the queued part does not use them.
    engine::log(engine::LogLevel::Error, "onLoginFailed: %s %s", reason ? reason : "", text ? text : "");
    later([] {
        UI::screens().showMovingText(DB::text(Texts::LoginByChannelFailed));
        notifyMsg(DB::LoginFailed); // the button tries again
    });
}

void XKSDKHelper::onNoExiterProvide()
{
    later([] { engine::application().quit(); });
}

void XKSDKHelper::onSDKExit(bool confirmed)
{
    // Without a confirmation nothing happens and the game goes on.
    if (confirmed)
        onNoExiterProvide();
}

void XKSDKHelper::validateLogin()
{
    auto* system = DB::handler<DB::ISystemInfoHandler>();
    if (!system)
        return;
    Json::Value body;
    body["deviceId"] = "0";
    body["channelId"] = static_cast<unsigned>(system->getPlatformChannelId());
    // Filled by `onLoginSuccess`; before a login these four fields are empty.
    body["app"] = user_.appId;
    body["sdk"] = user_.sdkId;
    body["uin"] = user_.userId;
    body["sess"] = user_.token;
    NET::network().sendLoginMsg(validateRoute, body);
}

void XKSDKHelper::onReceiveNetMsg(const std::string& route, unsigned code, const Json::Value* data)
{
    if (route != validateRoute)
        return;
    // The handler manager has already shown the server's text, for no handler takes this route.
    if (code != 0)
        return notifyMsg(DB::LoginFailed);

    const Base::Fields answer(data);
    auto* login = DB::handler<DB::ILoginHandler>();
    if (!login || !answer.has("pubId"))
        return;
    // The handler gets its id and token before it is told to make its request.
    login->setPubId(answer.get<unsigned>("pubId"));
    login->setToken(answer.get<std::string>("token"));
    login->RequestValidateLogin();
}

void XKSDKHelper::openSDKPay(int kind, int index, int count)
{
    enum Kind { Recharge, MonthCard };
    static constexpr int hundredths = 100;

    auto* mall = DB::handler<DB::IMallHandler>();
    auto* cards = DB::handler<DB::IMonthCardHandler>();
    // The index means different things: a position among the offers for a recharge, a product id
    // for a month card. At most one of the two pointers is set, and any other kind leaves both
    // null.
    const DB::MallTopupInfo* offer = mall && kind == Recharge ? mall->getRechargeInfoByIndex(index) : nullptr;
    const DB::MonthCardInfo* card = cards && kind == MonthCard
        ? cards->getMonthCardInfoByProductId(static_cast<unsigned short>(index))
        : nullptr;
    // The mall is needed for month cards too, as it makes the private text and the order number.
    if (!mall || (!offer && !card))
        return;

    const std::string& name = offer ? offer->name : card->name;
    const std::string& description = offer ? offer->reward : card->reward;
    const int type = offer ? offer->type : card->type;
    const std::string privateInfo = mall->generatePrivateInfo(kind, type);
    const std::string order = mall->generateOrderNumber(
        static_cast<unsigned>(kind), static_cast<unsigned>(type), static_cast<unsigned>(count));
    // The count is the amount in whole units and not a number of items: 30 goes out as a price of
    // 3000 for 1 item.
    if (!name.empty() && !privateInfo.empty() && !order.empty())
        lorimNativeInterface().pay(count * hundredths, description.c_str(), 1, privateInfo.c_str(), "");
}

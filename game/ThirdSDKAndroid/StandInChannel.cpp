/*
 * Holds the SDK in use and the answers of the built-in channel. These come within the call itself,
 * on the caller's thread, so callbacks must be set before login or exit. Payments become recharge
 * requests to the mall handler.
 */
#include "game/ThirdSDKAndroid/StandInChannel.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IMallHandler.h"

#include <cstdlib>
#include <cstring>

// Not owned: the SDK must outlive its use here.
static LorimNativeInterface* chosen;

LorimNativeInterface& lorimNativeInterface()
{
    static StandInChannel standIn;
    return chosen ? *chosen : standIn;
}

void setLorimNativeInterface(LorimNativeInterface* sdk)
{
    chosen = sdk;
}

void StandInChannel::login(const char* text)
{
    // Lives only during the call, so the receiver has to copy what it keeps.
    LorimNativeOnlineUser user;
    user.sdkId = "standin";
    user.userId = "1";
    user.token = "";
    user.appId = "varn";
    if (loginCallback_)
        loginCallback_->onLoginSuccess(&user, text);
}

void StandInChannel::exit()
{
    if (exitCallback_)
        exitCallback_->onNoExiterProvide();
}

// The last number of the private text is the type of what was bought.
void StandInChannel::pay(int price, const char* item, int count, const char* privateInfo, const char*)
{
    engine::log(engine::LogLevel::Information, "Paid %d for %d x %s", price, count, item);
    // "0_25_7" leaves "_7", hence type 7; without a "_" nothing is requested.
    const char* type = std::strrchr(privateInfo, '_');
    if (auto* mall = DB::handler<DB::IMallHandler>(); mall && type)
        mall->requestRecharge(static_cast<unsigned short>(std::strtoul(type + 1, nullptr, 10)));
}

void StandInChannel::charge(const char* item, int price, int count, const char* privateInfo)
{
    pay(price, item, count, privateInfo, "");
}

#include "game/ThirdSDKAndroid/StandInChannel.h"

#include "engine/base/Log.h"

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

void StandInChannel::pay(int price, const char* item, int count, const char*, const char*)
{
    engine::log(engine::LogLevel::Information, "Paid %d for %d x %s", price, count, item);
}

void StandInChannel::charge(const char* item, int price, int count, const char* privateInfo)
{
    pay(price, item, count, privateInfo, "");
}

#include "game/ThirdSDKAndroid/ThirdSDKManager.h"

#include "game/ThirdSDKAndroid/XKSDKHelper.h"

namespace android {

ThirdSDKManager* ThirdSDKManager::getInstance()
{
    static ThirdSDKManager instance;
    return &instance;
}

void ThirdSDKManager::Login()
{
    XKSDKHelper::getInstance()->login();
}

bool ThirdSDKManager::isNeedSDKLogin()
{
    return lorimNativeInterface().logsPlayersIn();
}

void ThirdSDKManager::validateLogin()
{
    XKSDKHelper::getInstance()->validateLogin();
}

void ThirdSDKManager::onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data)
{
    if (initialised_)
        XKSDKHelper::getInstance()->onReceiveNetMsg(route, code, data);
}

void ThirdSDKManager::openSDKPay(int kind, int index, int count)
{
    XKSDKHelper::getInstance()->openSDKPay(kind, index, count);
}

static const bool chosen = (Base::setChannelSDK(ThirdSDKManager::getInstance()), true);

} // namespace android

#pragma once

#include <json/value.h>

#include <string>

// The way to the SDK of the channel that the game is distributed through, and to its analytics.
namespace Base {

// What a channel offers; by default it logs nobody in.
class ChannelSDK {
public:
    virtual ~ChannelSDK() = default;
    virtual void initSDK() { }
    virtual void Login() { }
    virtual bool isNeedSDKLogin() { return false; }
    virtual void SwitchAccount() { }
    virtual void Logout(int) { }
    virtual void validateLogin() { }
    virtual void onReceiveNetMsg(const std::string& /*route*/, unsigned /*code*/, Json::Value* /*data*/) { }
    virtual void openSDKPay(int /*kind*/, int /*index*/, int /*count*/) { }
    virtual void onAppEnterForeground() { }
    virtual void onAppEnterBackground() { }
    virtual bool isOpenInGameUpdate() { return false; }
    virtual void openUserCenter() { }
    virtual bool isShowUserCenterEntry() { return false; }
};

ChannelSDK& channelSDK();
void setChannelSDK(ChannelSDK* sdk);

inline void thirdSDK_init()
{
    channelSDK().initSDK();
}
inline void thirdSDK_Login()
{
    channelSDK().Login();
}
inline bool thirdSDK_isNeedLogin()
{
    return channelSDK().isNeedSDKLogin();
}
inline void thirdSDK_SwitchAccount()
{
    channelSDK().SwitchAccount();
}
inline void thirdSDK_Logout(unsigned kind)
{
    channelSDK().Logout(static_cast<int>(kind));
}
inline void thirdSDK_validateLogin()
{
    channelSDK().validateLogin();
}
inline void thirdSDK_onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data)
{
    channelSDK().onReceiveNetMsg(route, code, data);
}
inline void thirdSDK_Pay(int kind, int index, int count)
{
    channelSDK().openSDKPay(kind, index, count);
}
inline void thirdSDK_onAppEnterForeground()
{
    channelSDK().onAppEnterForeground();
}
inline void thirdSDK_onAppEnterBackground()
{
    channelSDK().onAppEnterBackground();
}
inline bool thirdSDK_isOpenInGameUpdate()
{
    return channelSDK().isOpenInGameUpdate();
}
inline void thirdSDK_openUserCenter()
{
    channelSDK().openUserCenter();
}
inline bool thirdSDK_isShowUserCenterEntry()
{
    return channelSDK().isShowUserCenterEntry();
}

inline void thirdSDK_GuestLogin() { }
inline void thirdSDK_GuestRegist() { }
inline void thirdSDK_TalkingData_init() { }
inline void thirdSDK_TalkingData_register(const char*) { }
inline void thirdSDK_TalkingData_login(const char*) { }

// The analytics of this channel collect nothing.
void infoCollect_init();
template <class... Facts> void infoCollect_userLogin(const Facts&...) { }
template <class... Facts> void infoCollect_userAge(const Facts&...) { }
template <class... Facts> void infoCollect_userGameServer(const Facts&...) { }
template <class... Facts> void infoCollect_userLevel(const Facts&...) { }
template <class... Facts> void infoCollect_taskComplete(const Facts&...) { }
template <class... Facts> void infoCollect_taskFailfail(const Facts&...) { }
template <class... Facts> void infoCollect_itemBuy(const Facts&...) { }
template <class... Facts> void infoCollect_itemGet(const Facts&...) { }
template <class... Facts> void infoCollect_itemConsume(const Facts&...) { }
template <class... Facts> void infoCollect_goldSetCoinNum(const Facts&...) { }
template <class... Facts> void infoCollect_goldGain(const Facts&...) { }
template <class... Facts> void infoCollect_goldLost(const Facts&...) { }
template <class... Facts> void infoCollect_chargeOn(const Facts&...) { }
template <class... Facts> void infoCollect_goldSuccess(const Facts&...) { }
template <class... Facts> void infoCollect_play(const Facts&...) { }
template <class... Facts> void infoCollect_reportError(const Facts&...) { }

} // namespace Base

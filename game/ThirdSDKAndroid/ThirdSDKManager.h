/*
 * The game's view of the channel, a single object that forwards to the SDK helper and keeps just
 * one flag of its own.
 */
#pragma once

#include "game/base/ThirdSDK.h"

namespace android {

// The channel as the rest of the game sees it.
class ThirdSDKManager : public Base::ChannelSDK {
public:
    static ThirdSDKManager* getInstance();

    // Opens the way for server answers; login and payment do not look at the flag.
    void initSDK() override { initialised_ = true; }
    void Login() override;
    bool isNeedSDKLogin() override;
    void validateLogin() override;
    void onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data) override;
    void openSDKPay(int kind, int index, int count) override;
    void openUserCenter() override;
    bool isShowUserCenterEntry() override { return true; }
    int getCurThirdSDKType() const { return 0; }

private:
    bool initialised_ = false;
};

} // namespace android

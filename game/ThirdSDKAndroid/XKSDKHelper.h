#pragma once

#include "engine/base/Scheduler.h"
#include "game/ThirdSDKAndroid/LorimNativeInterface.h"

#include <json/value.h>

#include <functional>
#include <mutex>
#include <string>
#include <vector>

// Speaks with the channel's SDK: login, exit, payments, and the check of a channel's login with our login
// server.
class XKSDKHelper : LorimNativeOnlineLoginCallback, LorimNativeOnlineExitCallback {
public:
    static XKSDKHelper* getInstance();

    void login();
    void exit();
    void setRoleData(const std::string& roleId, const std::string& roleName, const std::string& roleLevel,
        const std::string& zoneId, const std::string& zoneName);

    void validateLogin();
    void onReceiveNetMsg(const std::string& route, unsigned code, const Json::Value* data);

    // Kind 0 is a recharge offer of the mall, 1 a month card.
    void openSDKPay(int kind, int index, int count);

private:
    void onLogout(const char* text) override;
    void onLoginSuccess(LorimNativeOnlineUser* user, const char* text) override;
    void onLoginFailed(const char* reason, const char* text) override;
    void onNoExiterProvide() override;
    void onSDKExit(bool confirmed) override;

    // The SDK may call from a thread of its own; the game's part runs in the next frame.
    void later(std::function<void()> call);
    void runCalls();

    struct User {
        std::string sdkId, userId, token, appId;
    };
    User user_;

    std::mutex lock_; // guards calls_
    std::vector<std::function<void()>> calls_;
    engine::Timer timer_;
};

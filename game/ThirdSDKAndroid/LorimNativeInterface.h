#pragma once

// The channel's SDK, as the game calls it. It answers through the callbacks, perhaps from another thread, and
// its texts live no longer than the call.

// Seven texts. The game needs these four.
struct LorimNativeOnlineUser {
    const char* unused1 = nullptr;
    const char* unused2 = nullptr;
    const char* sdkId = nullptr;
    const char* userId = nullptr;
    const char* unused5 = nullptr;
    const char* token = nullptr; // secret
    const char* appId = nullptr;
};

class LorimNativeOnlineLoginCallback {
public:
    virtual ~LorimNativeOnlineLoginCallback() = default;
    virtual void onLogout(const char* text) = 0;
    virtual void onLoginSuccess(LorimNativeOnlineUser* user, const char* text) = 0;
    virtual void onLoginFailed(const char* reason, const char* text) = 0;
};

class LorimNativeOnlineExitCallback {
public:
    virtual ~LorimNativeOnlineExitCallback() = default;
    virtual void onNoExiterProvide() = 0; // the channel has no question of its own
    virtual void onSDKExit(bool confirmed) = 0;
};

class LorimNativeInterface {
public:
    virtual ~LorimNativeInterface() = default;
    // Whether players log in through the channel, and not with an account of the game's own.
    virtual bool logsPlayersIn() const = 0;

    virtual void setLoginCallback(LorimNativeOnlineLoginCallback* callback) = 0;
    virtual void login(const char* text) = 0;
    virtual void setExitCallback(LorimNativeOnlineExitCallback* callback) = 0;
    virtual void exit() = 0;
    virtual void setRoleData(const char* roleId, const char* roleName, const char* roleLevel,
        const char* zoneId, const char* zoneName) = 0;
    virtual void pay(
        int price, const char* item, int count, const char* privateInfo, const char* address) = 0;
    virtual void charge(const char* item, int price, int count, const char* privateInfo) = 0;
};

// The SDK of this build. A build for a channel puts its own in place of the stand-in; null brings that back.
LorimNativeInterface& lorimNativeInterface();
void setLorimNativeInterface(LorimNativeInterface* sdk);

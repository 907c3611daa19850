#pragma once

#include "game/ThirdSDKAndroid/LorimNativeInterface.h"

#include <string>

// A channel without a network: it logs one player in at once and takes every payment. The game server hears of
// them from the game itself.
class StandInChannel : public LorimNativeInterface {
public:
    bool logsPlayersIn() const override { return false; }

    void setLoginCallback(LorimNativeOnlineLoginCallback* callback) override { loginCallback_ = callback; }
    void login(const char* text) override;
    void setExitCallback(LorimNativeOnlineExitCallback* callback) override { exitCallback_ = callback; }
    void exit() override;
    void setRoleData(const char*, const char*, const char*, const char*, const char*) override { }
    void pay(int price, const char* item, int count, const char* privateInfo, const char* address) override;
    void charge(const char* item, int price, int count, const char* privateInfo) override;

private:
    LorimNativeOnlineLoginCallback* loginCallback_ = nullptr;
    LorimNativeOnlineExitCallback* exitCallback_ = nullptr;
};

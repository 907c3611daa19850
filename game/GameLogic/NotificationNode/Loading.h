#pragma once

#include "game/UILayer/ColorLayerBase.h"
#include "game/base/Screens.h"

namespace UI {

// Keeps the player from touching anything while an answer is awaited, and turns when it takes long. Whoever
// waits in vain is asked whether to try again: see NetManager.
class LoadingLayer : public ColorLayerBase, public RequestSpinner {
public:
    void waitingToReturn(
        unsigned connection, const char* route, const char* text, const LoadingConfig& config) override;
    void waitingToReturn(unsigned connection, const LoadingConfig& config) override;
    void cancelWaitingToReturn() override;
    void onRecvNetMessage(const char* route) override;
    void onConnectSuccess(unsigned connection) override;
    void onConnectFail(unsigned connection) override;
    void onConnectBroken(unsigned connection) override;
    // The requests of every connection.
    void clearListenNetMessage(unsigned connection) override;
    void removeConnectionListen(unsigned connection) override;
    void sendCachedMsgAgain(unsigned connection) override;

    bool touchBegan(const engine::Touch&) override { return blocking_; }
    void update(float seconds) override;

private:
    void onInstall() override { setVisible(false); }

    struct Watched {
        LoadingConfig config;
        float elapsed = 0; // since it began or since the last time-out
    };
    struct Request : Watched {
        unsigned connection = 0;
        std::string text;
        int timeOuts = 0;
    };

    void startWaiting();
    bool isOverdue(Watched& watched, float seconds);
    void giveUp(Request& request);
    void showLoadingAnimation();
    void hideLoadingAnimation();

    std::map<std::string, Request> requests_; // by route
    std::map<unsigned, Watched> connections_;
    bool showing_ = false, blocking_ = false;
};

} // namespace UI

#pragma once

#include "game/base/Screens.h"

namespace UI {

class SilentSpinner : public RequestSpinner {
    void waitingToReturn(unsigned, const char*, const char*, const LoadingConfig&) override { }
    void waitingToReturn(unsigned, const LoadingConfig&) override { }
    void cancelWaitingToReturn() override { }
    void onRecvNetMessage(const char*) override { }
    void onConnectSuccess(unsigned) override { }
    void onConnectFail(unsigned) override { }
    void onConnectBroken(unsigned) override { }
    void clearListenNetMessage(unsigned) override { }
    void removeConnectionListen(unsigned) override { }
    void sendCachedMsgAgain(unsigned) override { }
};

// Shows nothing.
class SilentScreens : public Screens {
public:
    void showMovingText(const std::string&) override { }
    void showParadeMessageText(const std::string&) override { }
    void ShowMessageBox(const Question&) override { }
    void ShowFullBagBox(const Question&) override { }
    void showUI(int, Base::Argument, Base::Argument) override { }
    void showStaticUI(int, Base::Argument, Base::Argument) override { }
    void showGotoMallChongZhiUI(int, Base::Argument, Base::Argument) override { }
    void showStaticLayer(const char*, Base::Argument, Base::Argument) override { }
    int getSceneTypeByLayer(const char*) const override { return 0; }
    void playCommonMusic(unsigned) override { }
    RequestSpinner& getLoadingLayer() override { return spinner_; }

private:
    SilentSpinner spinner_;
};

} // namespace UI

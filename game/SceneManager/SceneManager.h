#pragma once

#include "game/SceneManager/BaseScene.h"

// Owns the running scene and changes it. A change is asked for by a message, so that it never happens inside
// the caller.
class SceneManager : public Base::Singleton<SceneManager>, public ObserverProtocol {
public:
    // Opens the login.
    void startGame();
    // Brings the scene that the layer lives in, and shows the layer there.
    void switchSceneToLayer(const std::string& layer, Base::Argument first = {}, Base::Argument second = {});
    void replaceScene(
        int type, const std::string& layer, Base::Argument first, Base::Argument second, bool clearStack);
    // Keeps the present scene below the new one, to come back to it.
    void pushScene(int type, const std::string& layer, Base::Argument first = {}, Base::Argument second = {});
    void popScene(Base::Argument first = {}, Base::Argument second = {});
    void backLastScene() { popScene(); }
    // Back to the first scene that was kept.
    void popToRootScene(Base::Argument first = {}, Base::Argument second = {});

    UI::BaseScene* currentScene() const { return current_.get(); }
    int curSceneType() const { return current_ ? current_->sceneType() : 0; }
    int lastSceneType() const { return lastType_; }
    UI::BaseScene* getSceneByName(const std::string& name) const;
    // The layout of a scene is read once.
    UI::ControlRecord getSceneControlData(const std::string& name);

    void pauseGame();
    void resumeGame();
    bool paused() const { return paused_; }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void init() override;
    // Ends all scenes.
    void unInit() override;

private:
    class Switch;

    void requestSwitch(
        int type, const std::string& layer, const Base::Argument& first, const Base::Argument& second);
    void onSwitchScene(const Switch& change);
    engine::RefPtr<UI::BaseScene> loadScene(const Switch& change);
    void switchToScene(engine::RefPtr<UI::BaseScene> scene);
    void dropScenesAboveRoot();
    void onPopScene(const Base::Argument& first, const Base::Argument& second);
    void makeCurrent(engine::RefPtr<UI::BaseScene> scene);
    void onKeyboard(bool shown);

    engine::RefPtr<UI::BaseScene> current_;
    std::vector<engine::RefPtr<UI::BaseScene>> stack_;
    std::map<std::string, UI::ControlRecord> layouts_;
    std::vector<std::string> pendingLayers_; // asked for while a switch was under way
    int lastType_ = 0;
    bool paused_ = false, push_ = false, clearStack_ = false, busy_ = false;
};

#pragma once

#include "game/SceneManager/BaseScene.h"
#include "names/VarnUI.h"

// Owns the running scene and changes it. A change is asked for by a message, so that it never happens inside
// the caller.
class SceneManager : public Base::Singleton<SceneManager>, public ObserverProtocol {
public:
    // Opens the login.
    void startGame();
    // Opens a page in the next frame, if need be with its scene. Of those that are asked for before one
    // opens, the last one does, and only that one stands in the history. But whoever is taken out of the game
    // comes to the login and nowhere else.
    struct Page {
        int id = UI::NoPage;
        Base::Argument first = {}, second = {};
        bool anew = false; // all that is shown is closed first, even the page itself
        bool isReturn = false; // to a page on the way to the present one
    };
    void showPage(Page page);
    // The running scene calls it.
    void openPage();
    // Brings the scene that the layer lives in, and shows the layer there.
    void switchSceneToLayer(const std::string& layer, Base::Argument first = {}, Base::Argument second = {});
    // For whoever does not know what the player is doing: it ends no fight, but waits for its own scene.
    void showPopUp(const std::string& layer, Base::Argument first = {}, Base::Argument second = {});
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
    struct WantedLayer {
        std::string name;
        Base::Argument first, second;
    };

    // False when the scene is there already.
    bool requestSwitch(int type, bool push, bool clearStack);
    void onSwitchScene(int type);
    engine::RefPtr<UI::BaseScene> loadScene(const std::string& name);
    void switchToScene(engine::RefPtr<UI::BaseScene> scene);
    void end(UI::BaseScene& scene);
    void dropScenesAboveRoot();
    void onPopScene(const Base::Argument& first, const Base::Argument& second);
    void makeCurrent(engine::RefPtr<UI::BaseScene> scene);
    void onKeyboard(bool shown);

    engine::RefPtr<UI::BaseScene> current_;
    std::vector<engine::RefPtr<UI::BaseScene>> stack_;
    std::map<std::string, UI::ControlRecord> layouts_;
    Page page_; // that opens next
    std::vector<WantedLayer> wantedLayers_; // of the scene that comes next
    bool paused_ = false, push_ = false, clearStack_ = false, busy_ = false;
};

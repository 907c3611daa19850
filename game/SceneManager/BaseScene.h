#pragma once

#include "engine/stage/Scenes.h"
#include "game/UILayer/LayerBase.h"

#include <deque>
#include <set>

namespace UI {

// What layers ask of their scene; it is done in the next frame.
enum LayerEvent {
    LayerEventShow = 5100,
    LayerEventHide = 5101,
    LayerEventDestroy = 5105,
    LayerEventPurgeTextures = 5108,
};

// One family of screens, such as all of the main menu. It owns the layers that are shown, runs what they ask
// for, and offers them the messages of the event bus.
class BaseScene : public engine::Node, public ObserverProtocol {
public:
    BaseScene(const std::string& name, ControlRecord layout);
    ~BaseScene() override;

    // Shows the layers that the layout opens with.
    void initScene();
    void install();
    void unInstall();
    void unInitScene();

    int sceneType() const { return type_; }
    const std::string& sceneName() const { return name_; }
    // How the scene takes the place of another.
    engine::Transition transition() const;

    LayerBase* getLayerByName(const std::string& name) const;
    // From the moment in which it is asked to open, also while its opening still hides it.
    bool layerIsShow(const std::string& name) const;
    std::vector<std::string> getLayerShowed() const;

    // What a page takes: the layers that are not yet shown, and those that are and don't belong to it.
    struct Change {
        std::vector<std::string> toShow, toDestroy;
    };
    Change separateGameUI(const std::vector<std::string>& wanted) const;
    void showPage(
        const std::vector<std::string>& wanted, const Base::Argument& first, const Base::Argument& second);

    // A layer of another scene brings that scene. False when the layer is shown already or unknown.
    bool showUILayer(const std::string& name, const Base::Argument& first, const Base::Argument& second);
    void hideUILayer(const std::string& name);
    void hideAll();
    void showCtrlForLayer(const std::string& layer, ControlId id, bool show);
    void fromUILayerEvent(const std::string& layer, int event, const Base::Argument& first = {},
        const Base::Argument& second = {});
    // Does what was asked for; each frame begins with it.
    void dispatchLayerEvents();

    // A new layer's place on the stage, and its end.
    void addChildToScene(engine::RefPtr<LayerBase> layer, int z);
    void forget(const LayerBase& layer);

    // One layer may hold back the events of another, or of all others.
    void filterLayer(const std::string& name, LayerBase* filter);
    void filterAllLayer(LayerBase* filter);

    // Every layer hears a broadcast; else the first that takes the message ends it.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void onKeyboard(bool shown);
    void onReturnKeyPressed(ControlId field);
    virtual void acceptParam(engine::Object* /*first*/, engine::Object* /*second*/) { }

protected:
    void onEnter() override;
    void onExit() override;

private:
    struct Event {
        std::string layer;
        int id;
        Base::Argument first, second;
    };
    using Layers = std::map<std::string, engine::RefPtr<LayerBase>>;

    void showUILayer(const ControlRecord& record, const Base::Argument& first, const Base::Argument& second);
    std::vector<engine::RefPtr<LayerBase>> layers() const;
    std::vector<engine::RefPtr<LayerBase>> shownLayers() const;
    void dispatch(const Event& event);

    const std::string name_;
    const int type_;
    ControlRecord layout_;
    Layers main_, kept_; // kept: layers that stay when a page clears the others
    std::set<std::string> hidden_; // of both
    std::deque<Event> events_;
    unsigned lastBeforePage_ = 0; // the last request before the page was asked for
    engine::WeakPtr<LayerBase> filterAll_;
    engine::Timer updating_{ *this };
    bool installed_ = true;
};

} // namespace UI

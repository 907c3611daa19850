#include "game/SceneManager/SceneManager.h"

#include "engine/stage/Application.h"
#include "engine/stage/Scenes.h"
#include "engine/text/TextField.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "game/base/SceneType.h"
#include "game/base/StartStep.h"

#include <algorithm>

enum { SwitchScene = 1, PopScene = 2, PopToRootScene = 3, SceneChanged = 5 };

// The message that asks for another scene.
class SceneManager::Switch : public engine::Object {
public:
    Switch(std::string scene, std::string layer, Base::Argument first, Base::Argument second)
        : scene(std::move(scene))
        , layer(std::move(layer))
        , first(std::move(first))
        , second(std::move(second))
    {
    }
    const std::string scene, layer;
    const Base::Argument first, second;
};

void SceneManager::init()
{
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::SceneManager, this);
    engine::setKeyboardWatcher({ this, &SceneManager::onKeyboard });
}

void SceneManager::unInit()
{
    for (const auto& scene : std::exchange(stack_, {}))
        scene->unInitScene();
    if (const auto scene = std::exchange(current_, nullptr))
        scene->unInitScene();
    pendingLayers_.clear();
    push_ = clearStack_ = busy_ = false;
}

static const Base::StartStep start("scenes", [] { SceneManager::getInstance()->startGame(); });

void SceneManager::startGame()
{
    switchSceneToLayer("loginLayer");
}

void SceneManager::switchSceneToLayer(const std::string& layer, Base::Argument first, Base::Argument second)
{
    replaceScene(UI::getSceneTypeByLayer(layer), layer, first, second, true);
}

void SceneManager::replaceScene(
    int type, const std::string& layer, Base::Argument first, Base::Argument second, bool clearStack)
{
    if (busy_) {
        pendingLayers_.push_back(layer);
        return;
    }
    push_ = false;
    clearStack_ = clearStack;
    requestSwitch(type, layer, first, second);
}

void SceneManager::pushScene(int type, const std::string& layer, Base::Argument first, Base::Argument second)
{
    if (busy_)
        return;
    push_ = true;
    clearStack_ = false;
    requestSwitch(type, layer, first, second);
}

void SceneManager::requestSwitch(
    int type, const std::string& layer, const Base::Argument& first, const Base::Argument& second)
{
    const char* scene = Base::sceneTypeToSceneName(type);
    if (!scene || type == curSceneType())
        return;
    busy_ = true;
    notifyMsg(SwitchScene, nullptr, scene, engine::make<Switch>(scene, layer, first, second));
}

void SceneManager::popScene(Base::Argument first, Base::Argument second)
{
    if (busy_ || stack_.empty())
        return;
    busy_ = true;
    notifyMsg(PopScene, nullptr, first, second);
}

void SceneManager::popToRootScene(Base::Argument first, Base::Argument second)
{
    if (busy_ || stack_.empty())
        return;
    busy_ = true;
    notifyMsg(PopToRootScene, nullptr, first, second);
}

bool SceneManager::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case SwitchScene:
        if (const auto* change = dynamic_cast<const Switch*>(msg->obj2.get()))
            onSwitchScene(*change);
        return true;
    case PopScene:
        onPopScene(msg->obj1.get(), msg->obj2.get());
        return true;
    case PopToRootScene:
        dropScenesAboveRoot();
        onPopScene(msg->obj1.get(), msg->obj2.get());
        return true;
    default:
        return false;
    }
}

void SceneManager::onSwitchScene(const Switch& change)
{
    if (change.scene != (current_ ? current_->sceneName() : ""))
        if (const auto scene = loadScene(change))
            switchToScene(scene);
    // Also when it failed: the next request must find the way free.
    push_ = clearStack_ = busy_ = false;
}

engine::RefPtr<UI::BaseScene> SceneManager::loadScene(const Switch& change)
{
    const std::vector<std::string> pending = std::exchange(pendingLayers_, {});
    engine::RefPtr<UI::BaseScene> scene = getSceneByName(change.scene);
    if (scene)
        scene->install();
    else {
        const UI::ControlRecord layout = getSceneControlData(change.scene);
        if (!layout)
            return nullptr;
        scene = engine::make<UI::BaseScene>(change.scene, layout);
        scene->initScene();
    }
    // Only those of this scene: another one's would ask for yet another switch.
    for (const std::string& layer : pending)
        if (UI::getSceneTypeByLayer(layer) == scene->sceneType())
            scene->showUILayer(layer, change.first, change.second);
    scene->showUILayer(change.layer, change.first, change.second);
    return scene;
}

void SceneManager::switchToScene(engine::RefPtr<UI::BaseScene> scene)
{
    const engine::RefPtr<UI::BaseScene> left = current_;
    if (left)
        left->filterAllLayer(nullptr);
    if (left && push_)
        engine::scenes().push(scene);
    else
        engine::scenes().run(scene, left ? scene->transition() : engine::Transition::None);

    if (clearStack_)
        for (const auto& below : std::exchange(stack_, {}))
            below->unInitScene();
    if (left && push_)
        stack_.push_back(left);
    makeCurrent(scene);
    if (left && !push_)
        left->unInitScene();
}

void SceneManager::onPopScene(const Base::Argument& first, const Base::Argument& second)
{
    busy_ = false;
    if (stack_.empty())
        return;
    const engine::RefPtr<UI::BaseScene> left = current_;
    const engine::RefPtr<UI::BaseScene> below = stack_.back();
    stack_.pop_back();
    engine::scenes().pop();
    makeCurrent(below);
    left->unInitScene();
    below->acceptParam(first.get(), second.get());
}

// What is left is one step down.
void SceneManager::dropScenesAboveRoot()
{
    while (stack_.size() > 1) {
        const engine::RefPtr<UI::BaseScene> scene = stack_.back();
        stack_.pop_back();
        engine::scenes().pop();
        scene->unInitScene();
    }
}

void SceneManager::makeCurrent(engine::RefPtr<UI::BaseScene> scene)
{
    const std::string left = current_ ? current_->sceneName() : "";
    lastType_ = curSceneType();
    current_ = std::move(scene);
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Scene, current_.get());
    NotificationManager::getInstance()->notifyMsg(SceneChanged, nullptr, left, current_->sceneName(), false);
}

UI::BaseScene* SceneManager::getSceneByName(const std::string& name) const
{
    if (current_ && current_->sceneName() == name)
        return current_.get();
    const auto found =
        std::ranges::find_if(stack_, [&](const auto& scene) { return scene->sceneName() == name; });
    return found == stack_.end() ? nullptr : found->get();
}

UI::ControlRecord SceneManager::getSceneControlData(const std::string& name)
{
    UI::ControlRecord& layout = layouts_[name];
    if (!layout)
        layout = UI::UIManager::loadSceneData(name);
    return layout;
}

void SceneManager::pauseGame()
{
    paused_ = true;
    AudioVarnInstance::shareInstance()->pauseBackGroundMusic();
    engine::application().stopLoop();
}

void SceneManager::resumeGame()
{
    paused_ = false;
    AudioVarnInstance::shareInstance()->resumeBackGourndMusic();
    engine::application().startLoop();
}

void SceneManager::onKeyboard(bool shown)
{
    if (current_)
        current_->onKeyboard(shown);
}

/*
 * Moves the game between scenes and decides which page or layers appear in the one that arrives. A
 * request sets busy_ and sends a message to the manager itself; the handler does the work later
 * and clears busy_. Meanwhile page_ holds the one page to open next, and wantedLayers_ the layers
 * that need a scene first. stack_ holds the scenes kept below current_ and has to grow and shrink
 * in step with the engine's own scene stack. A scene that is left and not kept is ended with
 * unInitScene.
 */
#include "game/SceneManager/SceneManager.h"

#include "engine/stage/Application.h"
#include "engine/stage/Scenes.h"
#include "engine/text/Keyboard.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "game/base/PageOpens.h"
#include "game/base/SceneType.h"
#include "game/base/StartStep.h"

#include <algorithm>

enum { SwitchScene = 1, PopScene = 2, PopToRootScene = 3, SceneChanged = 5 };

void SceneManager::init()
{
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::SceneManager, this);
    engine::setKeyboardWatcher({ this, &SceneManager::onKeyboard });
}

void SceneManager::unInit()
{
    // Each member is emptied before its scenes end, so that a call back into the manager does not
    // meet a list that is being walked. page_ and wantedLayers_ are cleared afterwards, which also
    // drops what the layers asked for as they closed.
    for (const auto& scene : std::exchange(stack_, {}))
        scene->unInitScene();
    if (const auto scene = std::exchange(current_, nullptr))
        scene->unInitScene();
    page_ = {};
    wantedLayers_.clear();
    push_ = clearStack_ = busy_ = false;
}

static const Base::StartStep start("scenes", [] { SceneManager::getInstance()->startGame(); });

void SceneManager::startGame()
{
    switchSceneToLayer("loginLayer");
}

static void record(const SceneManager::Page& page)
{
    auto& way = *UI::UIMapInstance::shareInstance();
    page.isReturn ? way.recordReturn(page.id) : way.recordUI(page.id);
}

void SceneManager::showPage(Page page)
{
    // Once the login waits in page_, later requests are dropped until it has left there. A page
    // without layers is refused because sceneOf and openPage read its first layer.
    if (UI::UIMapInstance::shareInstance()->getUI(page.id).empty() || page_.id == UI::PageLoginLayer)
        return;
    if (current_ || busy_)
        page_ = std::move(page);
    else
        record(page); // there is nothing to show it in
}

static int sceneOf(const SceneManager::Page& page)
{
    return UI::getSceneTypeByLayer(UI::UIMapInstance::shareInstance()->getUI(page.id).front());
}

// The choices of the former page end before the new one reads any.
static void tellOpening(int page)
{
    NotificationMsg msg{ Base::pageOpens, nullptr, true, Base::Argument(page), {} };
    NotificationManager::getInstance()->doNotifyObservers(&msg);
}

// A page of another scene stays in page_: requestSwitch starts the change, and onSwitchScene calls
// this method again afterwards.
void SceneManager::openPage()
{
    // It waits for its scene.
    if (busy_ || page_.id == UI::NoPage || requestSwitch(sceneOf(page_), false, true))
        return;
    // page_ is emptied first, so a page that is asked for while this one opens is kept for the
    // next call.
    const Page page = std::exchange(page_, {});
    record(page);
    tellOpening(page.id);
    if (page.anew)
        current_->hideAll();
    auto& pages = *UI::UIMapInstance::shareInstance();
    const std::vector<std::string>& layers = pages.getUI(page.id);
    // A copy: the page chooses its first tab before it hears of this one.
    const Base::Argument first = page.isReturn ? pages.tabOf(layers.front()) : page.first;
    current_->showPage(layers, first, page.second);
}

void SceneManager::switchSceneToLayer(const std::string& layer, Base::Argument first, Base::Argument second)
{
    replaceScene(UI::getSceneTypeByLayer(layer), layer, first, second, true);
}

void SceneManager::replaceScene(
    int type, const std::string& layer, Base::Argument first, Base::Argument second, bool clearStack)
{
    // While a change is under way no second one starts, but the layer still joins the queue;
    // onSwitchScene shows it if it lives in the scene that arrives and drops it otherwise.
    if (busy_ || requestSwitch(type, false, clearStack))
        wantedLayers_.push_back({ layer, first, second });
}

void SceneManager::showPopUp(const std::string& layer, Base::Argument first, Base::Argument second)
{
    // No switch is asked for here: a layer of another scene stays queued until onSwitchScene next
    // goes through the list.
    if (!busy_ && current_ && UI::getSceneTypeByLayer(layer) == curSceneType())
        current_->fromUILayerEvent(layer, UI::LayerEventShow, first, second);
    else
        wantedLayers_.push_back({ layer, first, second });
}

void SceneManager::pushScene(int type, const std::string& layer, Base::Argument first, Base::Argument second)
{
    // Unlike in replaceScene, a request during a change is dropped together with its layer.
    if (!busy_ && requestSwitch(type, true, false))
        wantedLayers_.push_back({ layer, first, second });
}

bool SceneManager::requestSwitch(int type, bool push, bool clearStack)
{
    if (!Base::sceneTypeToSceneName(type) || type == curSceneType())
        return false;
    // push_ and clearStack_ travel beside the message and are read in switchToScene. busy_ keeps a
    // second request from overwriting them before that.
    busy_ = true;
    push_ = push;
    clearStack_ = clearStack;
    notifyMsg(SwitchScene, nullptr, type);
    return true;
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
    const Cause none(0); // what opens asks for itself
    switch (msg->id) {
    case SwitchScene:
        onSwitchScene(engine::intOf(msg->obj1.get()));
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

void SceneManager::onSwitchScene(int type)
{
    if (current_)
        current_->dispatchLayerEvents(); // the last of them may be meant for the next scene
    // A waiting page outranks the requested type. If scene 3 was asked for and then a page of the
    // present scene 2, type becomes 2, no scene changes and the page opens here.
    if (page_.id != UI::NoPage)
        type = sceneOf(page_); // it may have been asked for after the switch
    if (type != curSceneType()) {
        // When the scene cannot be loaded the page is given up, or openPage would ask for the same
        // scene again.
        if (const auto scene = loadScene(Base::sceneTypeToSceneName(type)))
            switchToScene(scene);
        else
            page_ = {};
    }
    // Also when it failed: the next request must find the way free.
    push_ = clearStack_ = busy_ = false;
    // Has to follow the reset of busy_, since openPage returns at once while it is set.
    openPage();
    // Only those of this scene: another one's would ask for yet another switch.
    for (const auto& [layer, first, second] : std::exchange(wantedLayers_, {}))
        if (current_ && UI::getSceneTypeByLayer(layer) == curSceneType())
            current_->showUILayer(layer, first, second);
}

engine::RefPtr<UI::BaseScene> SceneManager::loadScene(const std::string& name)
{
    if (const engine::RefPtr<UI::BaseScene> scene = getSceneByName(name)) {
        scene->install();
        return scene;
    }
    const UI::ControlRecord layout = getSceneControlData(name);
    if (!layout)
        return nullptr;
    const auto scene = engine::make<UI::BaseScene>(name, layout);
    scene->initScene();
    return scene;
}

void SceneManager::switchToScene(engine::RefPtr<UI::BaseScene> scene)
{
    // Keeps the old scene alive to the end of this method, even after makeCurrent has replaced the
    // manager's own reference.
    const engine::RefPtr<UI::BaseScene> left = current_;
    if (left)
        left->filterAllLayer(nullptr);
    // Say A and B are kept below C and A is wanted: the engine pops twice, B is ended, and A stays
    // alive for run().
    if (clearStack_)
        for (const auto& below : std::exchange(stack_, {})) {
            engine::scenes().pop();
            if (below != scene) // else the player comes back to it
                end(*below);
        }
    if (left && push_)
        engine::scenes().push(scene);
    else
        engine::scenes().run(scene, left ? scene->transition() : engine::Transition::None);

    if (left && push_)
        stack_.push_back(left);
    else if (left)
        end(*left);
    makeCurrent(scene);
}

// Before the next scene is the current one: what its layers open as they end goes with them.
void SceneManager::end(UI::BaseScene& scene)
{
    // A closing layer may call showPage; putting the saved page back discards that request and
    // keeps the one that was waiting.
    const Page wanted = page_;
    scene.unInitScene();
    page_ = wanted;
}

void SceneManager::onPopScene(const Base::Argument& first, const Base::Argument& second)
{
    // Cleared before the early return, or an empty stack would leave busy_ set and block later
    // changes.
    busy_ = false;
    if (stack_.empty())
        return;
    // This reference keeps the scene alive once pop_back has let go of it. acceptParam comes last,
    // when the scene is already the current one and the receiver of messages.
    const engine::RefPtr<UI::BaseScene> below = stack_.back();
    stack_.pop_back();
    engine::scenes().pop();
    end(*current_);
    makeCurrent(below);
    below->acceptParam(first.get(), second.get());
}

// What is left is one step down.
void SceneManager::dropScenesAboveRoot()
{
    // With R, A and B kept below C, B and A end here with two engine pops; onPopScene then makes
    // the third and ends C, which leaves R as the current scene.
    while (stack_.size() > 1) {
        const engine::RefPtr<UI::BaseScene> scene = stack_.back();
        stack_.pop_back();
        engine::scenes().pop();
        end(*scene);
    }
}

void SceneManager::makeCurrent(engine::RefPtr<UI::BaseScene> scene)
{
    // The old name is read before current_ changes, because the message carries both; it is empty
    // when there was no scene. The new scene must not be null.
    const std::string left = current_ ? current_->sceneName() : "";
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
    // The lookup creates an empty entry, and a failed load leaves it empty, so the next call reads
    // again.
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
    // The watcher is set in init, before there is a scene.
    if (current_)
        current_->onKeyboard(shown);
}

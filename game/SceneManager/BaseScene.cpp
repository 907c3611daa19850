/*
 * Keeps the layers of one scene in two maps, main_ and kept_, and the names of those that are only
 * hidden in hidden_. Layers don't change the scene at once: their wishes wait in events_ until
 * dispatchLayerEvents, which runs every frame, opens the pending page and then works through the
 * queue. Showing and hiding each end in a message on the bus. Messages from the bus go to the
 * layers first, and may then queue a pop-up or open something from the menus.
 */
#include "game/SceneManager/BaseScene.h"

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/Letterbox.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/OpeningMessages.h"
#include "game/base/SceneType.h"
#include "game/base/ScreenPlace.h"

#include <algorithm>

namespace UI {

constexpr int layerShownMsg = 4; // with the layer's name, and "1" or "0"

// These are built too often to be thrown away.
static bool staysWhenHidden(const std::string& layer)
{
    return layer == "CenterMenu" || layer == "Mall";
}

// They open over any page and stay until the player has read them.
static bool survivesPages(const std::string& layer)
{
    return layer == "Levelup" || layer == "MilitaryRankUp";
}

static void tellShown(const std::string& layer, bool shown)
{
    NotificationManager::getInstance()->notifyMsg(layerShownMsg, nullptr, layer, shown ? "1" : "0", false);
}

// The type comes from the name and never changes; showUILayer compares it with a layer's scene to
// decide whether the layer can open here.
BaseScene::BaseScene(const std::string& name, ControlRecord layout)
    : name_(name)
    , type_(Base::sceneNameToSceneType(name.c_str()))
    , layout_(std::move(layout))
{
    setSize(Base::getStandardWinSize());
}

BaseScene::~BaseScene()
{
    unInitScene();
}

void BaseScene::initScene()
{
    for (const auto& record : layout_->children)
        if (record->type == ControlType::Layer && record->visible)
            showUILayer(ControlRecord(layout_, record.get()), {}, {});
    updating_.everyFrame([this](float) { dispatchLayerEvents(); });
}

void BaseScene::install()
{
    // installed_ starts as true, so this does nothing until unInstall has run. initScene starts
    // the frame timer the first time.
    if (installed_)
        return;
    installed_ = true;
    for (const auto& layer : layers())
        layer->install();
    updating_.everyFrame([this](float) { dispatchLayerEvents(); });
}

void BaseScene::unInstall()
{
    if (!installed_)
        return;
    installed_ = false;
    updating_.stop();
    events_.clear();
    for (const auto& layer : layers())
        layer->unInstall();
}

void BaseScene::unInitScene()
{
    updating_.stop();
    // The loop runs over a copy with its own references, so a layer may call forget as it ends
    // without disturbing it. A second run, as from the destructor, finds the maps empty.
    for (const auto& layer : layers())
        layer->unInitLayer();
    events_.clear(); // also what they asked for as they ended
    main_.clear();
    kept_.clear();
    hidden_.clear();
    removeChildren();
}

engine::Transition BaseScene::transition() const
{
    using engine::Transition;
    // By the layout's code.
    constexpr Transition transitions[] = { Transition::None, Transition::Wipe, Transition::TilesUp,
        Transition::SplitRows, Transition::FadeBlack, Transition::FlipX };
    const auto* data = dynamic_cast<const SceneData*>(layout_.get());
    // A negative code becomes a huge unsigned value and fails the range check below. Code 2 gives
    // TilesUp, while 6 or a layout that is no SceneData gives None.
    const auto code = data ? static_cast<std::size_t>(data->transition) : 0;
    return code < std::size(transitions) ? transitions[code] : Transition::None;
}

std::vector<engine::RefPtr<LayerBase>> BaseScene::layers() const
{
    std::vector<engine::RefPtr<LayerBase>> result;
    for (const Layers* layers : { &main_, &kept_ })
        for (const auto& [name, layer] : *layers)
            result.push_back(layer);
    return result;
}

std::vector<engine::RefPtr<LayerBase>> BaseScene::shownLayers() const
{
    auto result = layers();
    std::erase_if(result, [this](const auto& layer) { return hidden_.contains(layer->layerName()); });
    return result;
}

// Finds hidden layers too; layerIsShow tells them apart. The pointer is borrowed, so a caller that
// may cause the layer's end must take a reference first.
LayerBase* BaseScene::getLayerByName(const std::string& name) const
{
    for (const Layers* layers : { &main_, &kept_ })
        if (const auto found = layers->find(name); found != layers->end())
            return found->second.get();
    return nullptr;
}

bool BaseScene::layerIsShow(const std::string& name) const
{
    return getLayerByName(name) && !hidden_.contains(name);
}

std::vector<std::string> BaseScene::getLayerShowed() const
{
    std::vector<std::string> names;
    for (const auto& layer : shownLayers())
        names.push_back(layer->layerName());
    return names;
}

BaseScene::Change BaseScene::separateGameUI(const std::vector<std::string>& wanted) const
{
    // With A and B shown and B and C wanted, toShow ends as C and toDestroy as A. B is in neither
    // list and stays untouched.
    Change change{ wanted, getLayerShowed() };
    std::erase_if(change.toShow, [&](const std::string& name) { return layerIsShow(name); });
    std::erase_if(
        change.toDestroy, [&](const std::string& name) { return std::ranges::count(wanted, name) > 0; });
    return change;
}

void BaseScene::showPage(
    const std::vector<std::string>& wanted, const Base::Argument& first, const Base::Argument& second)
{
    // This is read before any new layer opens, so that requests made by the new page count as
    // later than it. onReceiveNotifyMsg compares against it.
    lastBeforePage_ = DB::requests().lastBeforeOpening();
    const Change change = separateGameUI(wanted);
    // What the bars asked beside the former page leads nobody away from this one.
    for (const auto& bar : shownLayers())
        bar->noteOpening();
    for (const std::string& layer : change.toShow)
        showUILayer(layer, first, second);
    for (const std::string& layer : change.toDestroy)
        if (!survivesPages(layer))
            hideUILayer(layer);
    // The purge is queued and not done here, so it runs after the old layers have been told to
    // hide.
    fromUILayerEvent({}, LayerEventPurgeTextures);
}

bool BaseScene::showUILayer(
    const std::string& name, const Base::Argument& first, const Base::Argument& second)
{
    // A layer that is already shown is left alone, and the new arguments don't reach it.
    if (layerIsShow(name))
        return false;
    // "Mall" belongs to the main menu, for example, so a fight scene hands it and its arguments to
    // the SceneManager.
    if (getSceneTypeByLayer(name) != type_) {
        SceneManager::getInstance()->switchSceneToLayer(name, first, second);
        return true;
    }
    const auto found = std::ranges::find_if(layout_->children,
        [&](const auto& record) { return record->type == ControlType::Layer && record->name == name; });
    if (found == layout_->children.end())
        return false;
    showUILayer(ControlRecord(layout_, found->get()), first, second);
    return true;
}

void BaseScene::showUILayer(
    const ControlRecord& record, const Base::Argument& first, const Base::Argument& second)
{
    const std::string& name = record->name;
    engine::RefPtr<LayerBase> layer = getLayerByName(name);
    // A layer found here is usually one that hideUILayer only hid; it is woken with its old state
    // in place of being built again.
    if (layer) {
        hidden_.erase(name);
        layer->install();
        layer->showLayer();
    } else
        layer = LayerBase::createLayerWithName(name, this, record);
    if (!layer)
        return;

    Layers& layers = layer->getShowStyle() == LayerBase::StyleKept ? kept_ : main_;
    if (layer->getShowStyle() == LayerBase::StyleAlone)
        for (const auto& [other, old] : std::exchange(layers, {}))
            if (old != layer) {
                old->hideLayer();
                // erase returns 1 for a layer that was already hidden. Its hiding was announced
                // then, so it isn't announced twice.
                if (!hidden_.erase(other))
                    tellShown(other, false);
            }
    // This also puts back a layer that the sweep above took out of the map together with the
    // others.
    layers[name] = layer;
    layer->noteOpening();
    layer->onLayerShow(first.get(), second.get());
    tellShown(name, true);
    engine::log(engine::LogLevel::Information, "show ui layer name = %s", name.c_str());
}

void BaseScene::hideUILayer(const std::string& name)
{
    if (!layerIsShow(name))
        return;
    // The reference keeps the layer alive through hideLayer, even if the scene's own is dropped by
    // forget.
    const engine::RefPtr<LayerBase> layer = getLayerByName(name);
    if (staysWhenHidden(name)) {
        // The layer stays in its map and only its name is marked, so getLayerByName still finds it
        // and the next showing reuses it.
        hidden_.insert(name);
        layer->onHideLayerSelf(true);
    } else
        layer->hideLayer();
    tellShown(name, false);
}

void BaseScene::hideAll()
{
    for (const std::string& layer : getLayerShowed())
        hideUILayer(layer);
}

void BaseScene::showCtrlForLayer(const std::string& layer, ControlId id, bool show)
{
    if (const LayerBase* owner = getLayerByName(layer))
        owner->showCtrlById(id, show);
}

void BaseScene::forget(const LayerBase& layer)
{
    for (Layers* layers : { &main_, &kept_ })
        if (const auto found = layers->find(layer.layerName());
            found != layers->end() && found->second == &layer) {
            layers->erase(found);
            hidden_.erase(layer.layerName());
        }
}

void BaseScene::fromUILayerEvent(
    const std::string& layer, int event, const Base::Argument& first, const Base::Argument& second)
{
    events_.push_back({ layer, event, first, second });
}

void BaseScene::dispatchLayerEvents()
{
    // Opening a page may replace this scene, so the reference keeps it alive until the loop is
    // done.
    const engine::RefPtr<BaseScene> self = this;
    // First the page, so that what was asked for beside it lies over the new one.
    SceneManager::getInstance()->openPage();
    // Events queued while others are dispatched are handled in the same pass. Each is copied and
    // popped first, because a handler may add to the queue or clear it.
    while (!events_.empty()) {
        const Event event = events_.front();
        events_.pop_front();
        dispatch(event);
    }
}

void BaseScene::dispatch(const Event& event)
{
    switch (event.id) {
    case LayerEventShow:
        showUILayer(event.layer, event.first, event.second);
        break;
    case LayerEventHide:
    case LayerEventDestroy:
        hideUILayer(event.layer);
        break;
    case LayerEventPurgeTextures:
        engine::textures().dropUnused();
        break;
    }
}

void BaseScene::filterLayer(const std::string& name, LayerBase* filter)
{
    LayerBase* layer = getLayerByName(name);
    if (layer && layer != filter)
        layer->setEventFilter(filter);
}

void BaseScene::filterAllLayer(LayerBase* filter)
{
    filterAll_ = filter;
    // Setting a filter reaches the shown layers, but clearing it reaches hidden ones too, so none
    // keeps a stale filter. Layers that are added later get it in addChildToScene.
    for (const auto& layer : filter ? shownLayers() : layers())
        if (layer != filter)
            layer->setEventFilter(filter);
}

void BaseScene::addChildToScene(engine::RefPtr<LayerBase> layer, int z)
{
    if (filterAll_ && layer != filterAll_.get())
        layer->setEventFilter(filterAll_.get());
    add(std::move(layer), z);
}

bool BaseScene::onReceiveNotifyMsg(NotificationMsg* msg)
{
    bool taken = false;
    // Hidden layers hear messages as well, since this is the full list.
    for (const auto& layer : layers()) {
        // An earlier one may have ended it.
        taken |= layer->GetParentScene() && layer->hear(msg);
        if (taken && !msg->broadcast)
            break;
    }
    // If lastBeforePage_ is 7, a message caused by request 7 opens no pop-up here, but one caused
    // by 8 does. Cause 0 passes too.
    const bool wasAskedHere = msg->cause == 0 || msg->cause > lastBeforePage_;
    if (const std::string& popUp = layerOpenedBy(msg->id);
        wasAskedHere && !popUp.empty() && getSceneTypeByLayer(popUp) == type_) {
        fromUILayerEvent(popUp, LayerEventDestroy); // an earlier one may lie under others
        fromUILayerEvent(popUp, LayerEventShow);
    }
    if (!taken && type_ == Base::MainMenuScene)
        openFromMenus(msg->id);
    return taken;
}

void BaseScene::onKeyboard(bool shown)
{
    for (const auto& layer : shownLayers())
        layer->onTextFieldIMEChanged(shown);
}

void BaseScene::onReturnKeyPressed(ControlId field)
{
    for (const auto& layer : shownLayers())
        layer->returnKeyPressed(field);
}

void BaseScene::onEnter()
{
    if (type_ == Base::FightScene || type_ == Base::MainMenuScene)
        addLetterbox(*this);
}

void BaseScene::onExit()
{
    // Layers outlive the scene's time on the stage, so the filter is taken off all of them here.
    filterAllLayer(nullptr);
}

} // namespace UI

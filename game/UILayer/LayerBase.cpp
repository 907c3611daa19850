/*
 * Takes a layer through its life and keeps an index of its controls by id. `createLayerWithName`
 * makes it, and `initLayer` ties it to record, scene and locks, builds its controls and installs
 * it. `hideLayer` ends that life through `unInitLayer`, whereas `onHideLayerSelf` only changes
 * visibility and can be undone. Subclasses join in through the hooks, whose place in the order
 * decides what they still find.
 */
#include "game/UILayer/LayerBase.h"

#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Window.h"
#include "engine/stage/Scenes.h"
#include "engine/text/Keyboard.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsCheckButton.h"
#include "game/UIManager/UIManager.h"

#include <limits>

namespace UI {

// Marks the child that holds the layout. Nodes added, found or removed by tag are looked up below
// it.
constexpr int controlRootTag = -100;
// Pages come and go behind the bars, whose layouts stand at -1, and the pop-ups.
constexpr int pageZ = -3;

LayerBase::LayerBase()
{
    // A layer covers the window and grows from its middle.
    setSize(engine::window().designSize());
    setAnchor({ 0.5f, 0.5f });
    setAnchorPlaces(false);
}

engine::RefPtr<LayerBase> LayerBase::createLayerWithName(
    const std::string& name, BaseScene* scene, ControlRecord record)
{
    const MakeLayer make = getLayerEntry(name);
    if (!make)
        return nullptr;
    const engine::RefPtr<LayerBase> layer = make();
    // Comes before the layer joins the scene, so the scene receives it with its controls built.
    // The record is passed as a copy because its order is still read below, and it must not be
    // null.
    layer->initLayer(name, scene, record);
    // A plain layer of order 0 goes to -3; one of order 5 stays at 5, and so does any layer that
    // is not plain.
    const bool isPage = layer->getLayerType() == LayerType::Plain && record->zOrder == 0;
    if (scene)
        scene->addChildToScene(layer, isPage ? pageZ : record->zOrder);
    return layer;
}

void LayerBase::initLayer(const std::string& name, BaseScene* scene, ControlRecord record)
{
    name_ = name;
    scene_ = scene;
    record_ = std::move(record);
    noteOpening();
    // Needed before the controls are built, since `addToLayer` sets the lock of each as it
    // arrives.
    locks_ = &ButtonLocks::ofOpening(name);
    passLocks();
    // A record of another kind leaves the layer without a control root, and then `addChildToLayer`
    // and its companions do nothing.
    if (const auto* layer = dynamic_cast<const LayerData*>(record_.get())) {
        claimsTouches_ = layer->claimsTouches;
        showStyle_ = layer->showStyle;
        closeOnTouch_ = layer->closesBeside;
        opening_ = layer->opens;
        add(UIManager::generateLayerList(*this, record_), 0, controlRootTag);
    }
    // After the record's flags, as `onInit` reads `claimsTouches_` to decide whether to listen.
    onInit();
    install();
}

void LayerBase::onInit()
{
    if (claimsTouches_ || dragOn_)
        engine::touches().listen(*this, *this, getLayerPriorityByLayer(type_));
}

void LayerBase::setDragOn(bool on)
{
    dragOn_ = on;
    // What is dragged hands its touch to the layer.
    if (on)
        engine::touches().listen(*this, *this, getLayerPriorityByLayer(type_));
}

void LayerBase::install()
{
    if (installed_)
        return;
    // Set before the loop, so a control that calls back into `install` returns at once.
    installed_ = true;
    for (const auto& control : controls())
        control->install();
    onInstall();
}

void LayerBase::unInstall()
{
    if (!installed_)
        return;
    installed_ = false;
    for (const auto& control : controls())
        control->unInstall();
    setVisible(false);
    onUnInstall();
}

void LayerBase::showLayer()
{
    // Fetched anew, because the page asks again how things stand each time it is shown.
    locks_ = &ButtonLocks::ofOpening(name_);
    showLocks();
    setVisible(true);
}

void LayerBase::hideLayer()
{
    setVisible(false);
    // Runs while scene and controls are still in place; the next call takes them away.
    onLayerHide();
    unInitLayer();
}

// Leaves `installed_` and the controls alone. `onInstall` therefore runs again at each return and
// must bear repetition.
void LayerBase::onHideLayerSelf(bool hide)
{
    setVisible(!hide);
    if (hide)
        onLayerHide();
    else
        onInstall();
}

void LayerBase::unInitLayer()
{
    // Keeps the layer alive to the end of this function, since the scene or the parent may give up
    // the last reference on the way.
    const engine::RefPtr<LayerBase> self = this;
    if (const engine::RefPtr<BaseScene> scene = scene_.get())
        scene->forget(*this);
    unInstall();
    engine::closeKeyboard();
    onUnInit();
    // Cleared only after `onUnInit`, which can still use the scene and the child nodes.
    scene_ = nullptr;
    removeChildren();
    remove();
}

// --- Controls ---------------------------------------------------------------------------------------------

void LayerBase::addToLayer(KsControllBase& control)
{
    // An id of 0 means none: such a control is not indexed, so it cannot be found by id and
    // `install` does not reach it.
    if (control.getControlId() == 0)
        return;
    controls_.emplace(control.getControlId(), &control);
    control.setLocked(isShut(control));
}

void LayerBase::forget(const KsControllBase& control)
{
    touchedIds_.erase(&control);
    // Several controls may share an id, so the pointer decides which entry goes.
    const auto [begin, end] = controls_.equal_range(control.getControlId());
    for (auto entry = begin; entry != end; ++entry)
        if (entry->second == &control) {
            controls_.erase(entry);
            return;
        }
}

KsControllBase* LayerBase::getControllById(ControlId id) const
{
    const auto found = controls_.find(id);
    return id == 0 || found == controls_.end() ? nullptr : found->second;
}

// A copy that also holds references: a control may add or remove others while the caller loops,
// which would upset an iteration over `controls_` itself.
std::vector<engine::RefPtr<KsControllBase>> LayerBase::controls() const
{
    std::vector<engine::RefPtr<KsControllBase>> result;
    result.reserve(controls_.size());
    for (const auto& [id, control] : controls_)
        result.emplace_back(control);
    return result;
}

// Searches depth first, the record before its children, and the first match wins.
static const ControllData* findIn(const ControllData& record, ControlId id)
{
    if (record.id == id)
        return &record;
    for (const auto& child : record.children)
        if (const ControllData* found = findIn(*child, id))
            return found;
    return nullptr;
}

ControlRecord LayerBase::findRecord(ControlId id) const
{
    const ControllData* found = record_ ? findIn(*record_, id) : nullptr;
    // Points at the inner record but shares ownership of the whole, so the result stays valid even
    // after the layer has gone.
    return found ? ControlRecord(record_, found) : nullptr;
}

void LayerBase::removeControl(KsControllBase& control)
{
    // First, because `remove` may free the control.
    forget(control);
    control.remove();
}

// Changes the copy in place. A free id stays, a taken one gets the next number after `last`, which
// the whole tree shares so that no new number is given twice. False means the numbers ran out for
// at least one control.
bool LayerBase::renumber(ControllData& copy, ControlId& last) const
{
    bool isFree = !getControllById(copy.id);
    if (!isFree && last < std::numeric_limits<ControlId>::max()) {
        copy.id = ++last;
        isFree = true;
    }
    for (const auto& child : copy.children)
        isFree &= renumber(*child, last);
    return isFree;
}

bool LayerBase::checkValidCtrlId(ControllData& copy)
{
    constexpr ControlId lastOfLayouts = 1000;
    // The index is sorted, so its last entry has the highest id. With 12 as the highest, new ids
    // start at 1001; with 1203, at 1204.
    ControlId last = controls_.empty() ? lastOfLayouts : std::max(lastOfLayouts, controls_.rbegin()->first);
    return renumber(copy, last);
}

engine::RefPtr<engine::Canvas> LayerBase::saveScreen()
{
    const engine::Size size = engine::window().designSize();
    const auto picture =
        engine::make<engine::Canvas>(static_cast<int>(size.width), static_cast<int>(size.height));
    // With no scene running the picture is returned with nothing drawn on it.
    if (engine::Node* scene = engine::scenes().running())
        picture->draw(*scene);
    return picture;
}

void LayerBase::setCheckButtonStatus(Id<KsCheckButton> id, bool checked)
{
    if (KsCheckButton* button = getCheckButtonById(id))
        button->setCheckState(checked);
}

void LayerBase::addChildToLayer(engine::RefPtr<engine::Node> node, int z, int tag)
{
    if (engine::Node* root = child(controlRootTag))
        root->add(std::move(node), z, tag);
}

engine::Node* LayerBase::getChildNodeByTag(int tag) const
{
    const engine::Node* root = child(controlRootTag);
    return root ? root->child(tag) : nullptr;
}

void LayerBase::removeChildFromLayer(int tag)
{
    if (engine::Node* root = child(controlRootTag))
        root->removeChild(tag);
}

void LayerBase::delayToCallFun(float seconds, engine::Callback<> function)
{
    run(engine::sequence({ engine::delay(seconds), engine::call(std::move(function)) }));
}

KsControllBase* LayerBase::acquireControl(ControlId id, engine::Node& to, LayerBase* layer)
{
    // Holds the control while it changes parents. Without a `layer` it moves only in the node
    // tree, stays with this layer, and `onAcquireControl` is not called.
    const engine::RefPtr<KsControllBase> control = getControllById(id);
    if (!control)
        return nullptr;
    control->setNewBelongLayer(layer ? layer : this);
    to.add(control, control->z(), control->tag());
    if (layer)
        layer->onAcquireControl(id, *control);
    return control.get();
}

void LayerBase::acquireControl(KsControllBase& control)
{
    control.setNewBelongLayer(this);
    // Goes below the control root, so a layer without one does not take the node in.
    addChildToLayer(&control);
    onAcquireControl(control.getControlId(), control);
}

} // namespace UI

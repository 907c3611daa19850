/*
 * Watches a control or a whole layer in each frame and stages a step of a guide on it. look() asks
 * the subclass for its target and shows the step once the place has come to rest, or hides it when
 * the place is lost. A tap in the hole, or anywhere while a step only talks, leads to finish(),
 * which lets the subclass move on. Marks, darkness and touch tests share hole_, so it is set
 * before showStep() runs.
 */
#include "game/GameLogic/noviceWizard/GuidingLayer.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/SceneManager/SceneManager.h"
#include "game/UILayer/ShadowLayerBase.h"
#include "game/UIManager/KsAnimationControll.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr int holeTag = 13, holeZ = -10, darkness = 130;
constexpr float markScale = 1.5f, handSeconds = 1;
constexpr engine::Size designArea{ 640, 960 };
constexpr float slowly = 2; // points in a frame

// Lets a tap through to the control below, and hears where it ends.
class GuidingLayer::TapListener : public engine::Node, public engine::TouchListener {
public:
    explicit TapListener(GuidingLayer& guide)
        : guide_(guide)
    {
    }
    bool touchBegan(const engine::Touch& touch) override { return guide_.isInHole(touch); }
    void touchEnded(const engine::Touch& touch) override
    {
        // The finger must also lift inside the hole: dragging out of it, like a cancelled touch,
        // leaves the step standing.
        if (guide_.isInHole(touch))
            guide_.finish();
    }
    void touchCancelled(const engine::Touch&) override { }

private:
    GuidingLayer& guide_;
};

GuidingLayer::GuidingLayer(int priority)
    : TouchGuard(priority)
    , taps_(engine::make<TapListener>(*this))
{
    add(taps_);
    engine::touches().listen(*taps_, *taps_, priority, false);
}

GuidingLayer::~GuidingLayer() = default;

void GuidingLayer::onInit()
{
    TouchGuard::onInit();
    looking_.everyFrame({ this, &GuidingLayer::look });
}

// --- Where a step is shown --------------------------------------------------------------------------------

// Pop-ups, boxes and stories; the bars and the guides let touches pass.
static bool isPopUp(const engine::Node& node)
{
    return node.visible() && dynamic_cast<const ColorLayerBase*>(&node)
        && !dynamic_cast<const ShadowLayerBase*>(&node) && !dynamic_cast<const GuidingLayer*>(&node);
}

static bool isCovered(const LayerBase& layer)
{
    const auto& layers = layer.parent()->children();
    const auto place = std::ranges::find(layers, &layer, &engine::RefPtr<engine::Node>::get);
    return std::any_of(place + 1, layers.end(), [](const auto& above) { return isPopUp(*above); });
}

static bool isInSight(const KsControllBase& control)
{
    const engine::Point middle = control.toStage(control.touchRect().centre());
    for (const engine::Node* node = control.parent(); node; node = node->parent())
        if (node->clips() && !engine::Rect({}, node->size()).contains(node->fromStage(middle)))
            return false;
    return true;
}

// The rows of a list repeat their controls, in the order in which they were made: the highest is meant.
static const KsControllBase* findTouchable(const engine::Node& node, ControlId id)
{
    if (!node.visible())
        return nullptr;
    const auto* control = dynamic_cast<const KsControllBase*>(&node);
    // A match ends the search of this branch, so a disabled or clipped control yields null even if
    // a child bears the same id.
    if (control && control->getControlId() == id)
        return control->getCtrlIsEnable() && isInSight(*control) ? control : nullptr;
    const KsControllBase* highest = nullptr;
    for (const auto& child : node.children())
        if (const KsControllBase* found = findTouchable(*child, id);
            found && (!highest || found->toStage({}).y > highest->toStage({}).y))
            highest = found;
    return highest;
}

bool GuidingLayer::isCalm() const
{
    const BaseScene* scene = SceneManager::getInstance()->currentScene();
    const auto isOpen = [](const auto& node) { return isPopUp(*node); };
    // The scene's own children count here too, while placeOf() asks only for what lies above the
    // target: a pop-up may itself hold the target, yet it keeps the idle time at zero.
    return scene && std::ranges::none_of(scene->children(), isOpen)
        && std::ranges::none_of(parent()->children(), isOpen);
}

std::optional<engine::Rect> GuidingLayer::placeOf(const Target& target) const
{
    const BaseScene* scene = target.layer ? SceneManager::getInstance()->currentScene() : nullptr;
    const LayerBase* layer = scene ? scene->getLayerByName(target.layer) : nullptr;
    if (!layer || !layer->visibleOnStage() || isCovered(*layer)
        || std::ranges::any_of(parent()->children(), [](const auto& node) { return isPopUp(*node); }))
        return {};
    if (target.control == 0)
        return engine::Rect(layer->toStage({}), size());
    const KsControllBase* control = findTouchable(*layer, target.control);
    if (!control)
        return {};
    const engine::Rect& box = control->touchRect();
    const engine::Point low = control->to(*this, box.origin()),
                        high = control->to(*this, { box.right(), box.top() });
    return engine::Rect(low.x, low.y, high.x - low.x, high.y - low.y);
}

// A place must be found in two frames running. First found with its centre at (320, 480), it is
// 577 points from the empty seen_, more than the 2 allowed, so the step stays hidden; in the next
// frame the distance is 0 and it appears. Scrolling faster than 2 points a frame hides it again.
void GuidingLayer::look(float seconds)
{
    const Target wanted = target();
    sinceLastStep_ += seconds;
    const auto place = sinceLastStep_ < wanted.pause ? std::nullopt : placeOf(wanted);
    const engine::Point way = place.value_or(engine::Rect()).centre() - seen_.centre();
    seen_ = place.value_or(engine::Rect());
    if (!place || std::hypot(way.x, way.y) > slowly)
        hide();
    else if (!isShown_) {
        isShown_ = true;
        // Both keep their values while the step is up, so touches are judged by what is on the
        // screen. openHole() reads them and must come after.
        talks_ = wanted.control == 0;
        insists_ = wanted.insists;
        openHole(*place);
        showStep();
    } else if (hole_ != *place)
        openHole(*place);

    // A shown step or an open pop-up restarts the count; otherwise onIdle() is called in every
    // frame with the growing sum.
    idleSeconds_ = isShown_ || !isCalm() ? 0 : idleSeconds_ + seconds;
    if (idleSeconds_ > 0)
        onIdle(idleSeconds_);
}

void GuidingLayer::hide()
{
    if (!std::exchange(isShown_, false))
        return;
    removeChild(holeTag);
    hideStep();
}

void GuidingLayer::finish()
{
    hide();
    seen_ = {}; // the next step may stand at the same place
    sinceLastStep_ = 0;
    endStep();
}

// --- What the player sees ---------------------------------------------------------------------------------

void GuidingLayer::openHole(const engine::Rect& hole)
{
    hole_ = hole;
    removeChild(holeTag);
    if (talks_ || !insists_)
        return;
    const auto shape = engine::NineSlice::fromFile("game_data/png/switch-thumb.png");
    if (!ENGINE_CHECK(shape))
        return;
    shape->setAnchor({});
    shape->setPosition({ hole_.x, hole_.y });
    shape->setSize(hole_.size());
    const auto dark = engine::make<engine::StencilNode>();
    dark->setStencil(shape);
    dark->setInverted(true);
    dark->add(engine::make<engine::ColorLayer>(engine::Color{ 0, 0, 0 }, darkness, size()));
    add(dark, holeZ, holeTag);
}

engine::Rect GuidingLayer::besideHole(engine::Rect box) const
{
    // The box comes in design coordinates, y being its upper edge counted downwards; the hole is
    // in those of this layer. If their heights overlap, the box is mirrored at the middle of the
    // design area: y 100 and height 200 give 960 - 100 - 200 = 660. Distance sideways does not
    // count.
    const float top = fromDesign({ 0, box.y }).y, bottom = top - box.height;
    if (!talks_ && hole_.y < top && hole_.top() > bottom)
        box.y = designArea.height - box.y - box.height;
    return box;
}

void GuidingLayer::pointAtHole(KsAnimationControll& hand) const
{
    // This puts the hand on the hole, so its start in the middle of the screen has to be set
    // afterwards.
    markHole(hand, OnHole);
    hand.stopActions();
    hand.setPosition(fromDesign({ designArea.width / 2, designArea.height / 2 }));
    hand.run(engine::moveTo(handSeconds, hole_.centre()));
}

void GuidingLayer::markHole(KsAnimationControll& mark, MarkPlace place) const
{
    mark.setVisible(true);
    mark.setScale(markScale);
    mark.startAnimation({}, true);
    // A hole 80 high and a mark of 60, drawn at 90, give 85: the lower half of the mark, 45, then
    // ends at 40, the upper edge of the hole.
    const float rise = place == AboveHole ? (hole_.height + markScale * mark.touchRect().height) / 2 : 0;
    mark.setPosition(hole_.centre() + engine::Point{ 0, rise });
}

// --- Touches ----------------------------------------------------------------------------------------------

bool GuidingLayer::isInHole(const engine::Touch& touch) const
{
    return isShown_ && !talks_ && hole_.contains(fromStage(touch.now));
}

bool GuidingLayer::touchBegan(const engine::Touch& touch)
{
    // False lets the touch pass on. isInHole() is never true for a step that only talks, so any
    // touch ends such a step and is taken here; an insisting step takes whatever misses the hole.
    if (!isShown_ || (!talks_ && !insists_) || isInHole(touch))
        return false;
    if (talks_)
        finish();
    return true;
}

} // namespace UI

/*
 * Builds a control from its layout record and keeps its id, place and picture in line with it.
 * initControll places the control, lets the derived kind read its own data, loads the first
 * picture and only then registers with the layer; generateChildNode makes the controls inside,
 * counted from this one's screen point. The picture is a child sprite chosen by clip number: a new
 * clip replaces it, unInstall drops it and install loads it again.
 */
#include "game/UIManager/KsControllBase.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "game/base/ScreenPlace.h"

namespace UI {

// Puts the picture behind children that are added at the default z of 0.
constexpr int spriteZ = -1;

KsControllBase::KsControllBase()
{
    tint().setPassesOn(true);
}

KsControllBase::~KsControllBase()
{
    // The pointer is weak, so it is null when the layer went first; otherwise the layer must not
    // keep a control that is gone.
    if (LayerBase* layer = layer_.get())
        layer->forget(*this);
}

bool KsControllBase::initControll(LayerBase* layer, ControlRecord record, engine::Point origin)
{
    record_ = std::move(record);
    id_ = record_->id;
    // Set directly and not through setCtrlIsEnable, so onEnableStateChange does not run before
    // there is a picture.
    enabled_ = record_->enabled;
    setVisible(record_->visible);
    // Also sets the anchor, which replaceSprite hands to the picture, so it has to come before the
    // first clip.
    calcTouchRect();
    screenPoint_ = engine::window().flipped({ float(record_->x), float(record_->y) });
    // Relative to the parent: a screen point of (300, 200) under an origin of (100, 150) gives
    // (200, 50).
    setPosition(screenPoint_ - origin);
    // The layer is not set yet, so parentLayer() is null inside doInitControll, and a control that
    // fails here was never registered.
    if (!doInitControll())
        return false;

    setAnimationClip(firstClip());
    layer_ = layer;
    if (layer)
        layer->addToLayer(*this);
    onInit();
    return true;
}

void KsControllBase::generateChildNode(unsigned row)
{
    // The child's pointer shares ownership with the parent's record, so the whole record lives as
    // long as any control made from a part of it.
    for (const auto& child : record_->children)
        if (auto control = UIManager::generateControl(
                parentLayer(), ControlRecord(record_, child.get()), screenPoint_, row))
            add(std::move(control), child->zOrder, child->tag);
}

void KsControllBase::install()
{
    // After unInstall the control starts again with its first clip, not with the one that it
    // showed last.
    if (!sprite_)
        setAnimationClip(firstClip());
    onInstall();
}

void KsControllBase::unInstall()
{
    // The hook runs while the sprite still exists, so that a kind can stop it.
    onUnInstall();
    clearSprite();
    boundData_ = nullptr;
}

// --- Look-up ----------------------------------------------------------------------------------------------

KsControllBase* KsControllBase::getControllById(ControlId id) const
{
    if (id == 0) // that of all controls without a name
        return nullptr;
    // The search goes on only through controls: what lies below a plain node is not found.
    for (const auto& node : children()) {
        auto* control = dynamic_cast<KsControllBase*>(node.get());
        if (!control)
            continue;
        if (control->id_ == id)
            return control;
        if (KsControllBase* inside = control->getControllById(id))
            return inside;
    }
    return nullptr;
}

int KsControllBase::controlType() const
{
    return record_->type;
}

void KsControllBase::setCtrlTableIndex(unsigned row, bool deep)
{
    row_ = row;
    if (!deep)
        return;
    for (const auto& node : children())
        if (auto* control = dynamic_cast<KsControllBase*>(node.get()))
            control->setCtrlTableIndex(row, true);
}

// --- Looks ------------------------------------------------------------------------------------------------

void KsControllBase::showChildByTag(int tag, bool show)
{
    if (engine::Node* node = child(tag))
        node->setVisible(show);
}

void KsControllBase::setCtrlScaleX(float scale)
{
    setScale(scale, scaleY());
}

void KsControllBase::setCtrlScaleY(float scale)
{
    setScale(scaleX(), scale);
}

void KsControllBase::setCtrlIsEnable(bool enable)
{
    // The hook depends on enabled and locked together. Disabling a locked control calls nothing,
    // and unlocking it afterwards calls nothing either, since it could not be used before or
    // after.
    const bool before = getCtrlIsEnable();
    enabled_ = enable;
    if (getCtrlIsEnable() != before)
        onEnableStateChange();
}

void KsControllBase::setLocked(bool locked)
{
    const bool before = getCtrlIsEnable();
    locked_ = locked;
    if (getCtrlIsEnable() != before)
        onEnableStateChange();
}

int KsControllBase::firstClip() const
{
    return record_->animationClip;
}

const char* KsControllBase::getSpriteTypeName() const
{
    return record_->className;
}

void KsControllBase::setAnimationClip(int clip)
{
    if (clip_ == clip)
        return;
    // Stored before the hook, which reads it to load the picture. It stays when the loading fails,
    // so the same number is not tried again until clip_ is back at -1.
    clip_ = clip;
    onSpriteChange();
}

void KsControllBase::onSpriteChange()
{
    replaceSprite(UIManager::loadSpriteWithSpriteId(record_->spriteIndex, clip_, getSpriteTypeName()));
}

void KsControllBase::changeAnimationByName(const std::string& name, bool loop, engine::Callback<> ended)
{
    // A sprite that is not animated just changes its picture, and `ended` is not called.
    auto* animated = dynamic_cast<Kestrin::KSSpriteAnimate*>(sprite_.get());
    if (animated) {
        animated->setCallbackHandler([ended](engine::Node*, const std::string&, int) { ended(); });
        animated->changeAnimationByName(name, loop);
        animated->start(loop);
    } else if (sprite_)
        sprite_->changeAnimationByName(name);
}

bool KsControllBase::changeDefaultSprite(const std::string& spriteFile, int animation)
{
    // clip_ keeps its number, so setAnimationClip with that same number does not bring the
    // record's picture back.
    return replaceSprite(UIManager::loadSpriteWithSpriteId(spriteFile, animation));
}

bool KsControllBase::replaceSprite(engine::RefPtr<Kestrin::KSSprite> sprite)
{
    if (!sprite)
        return false;
    if (sprite_)
        sprite_->remove();
    sprite_ = std::move(sprite);
    sprite_->setScale(record_->scaleX, record_->scaleY);
    sprite_->setAnchor(anchor());
    // The node's own add, because kinds override add to examine their children, and the picture is
    // not one of those.
    engine::Node::add(sprite_, spriteZ);
    return true;
}

void KsControllBase::clearSprite()
{
    if (sprite_)
        sprite_->remove();
    sprite_ = nullptr;
    // Without this, setAnimationClip would take the last clip for the one shown and load nothing.
    clip_ = -1;
}

constexpr int lightTag = 100, lightZ = -100;

void KsControllBase::addBgEff(
    KsControllBase* control, float scale, const char* spriteName, engine::Point position)
{
    if (!control)
        return;
    // The tag finds a light from an earlier call, which is used again rather than doubled.
    auto* light = control->child<Kestrin::KSSpriteAnimate>(lightTag);
    if (!light) {
        const auto made = UIManager::loadAnimateWithClientSpriteConfig(spriteName);
        if (!made)
            return;
        control->add(made, lightZ, lightTag);
        light = made.get();
        // Run only when the light is made, so that repeated calls do not pile up rotations.
        light->run(engine::repeatForever(engine::rotateBy(2, 180)));
    }
    light->setPosition(position);
    light->start(true);
    light->setVisible(true);
    if (scale != 0)
        light->setScale(scale);
}

void KsControllBase::hideBgEff(KsControllBase* control)
{
    auto* light = control ? control->child<Kestrin::KSSpriteAnimate>(lightTag) : nullptr;
    if (!light)
        return;
    light->setVisible(false);
    light->stop();
}

// --- Place ------------------------------------------------------------------------------------------------

void KsControllBase::calcTouchRect()
{
    setAnchor(Base::anchorValueToPoint(record_->anchor));
    const engine::Size size{ getControlWidth(), getControlHeight() };
    // The box is counted from the anchor point: 100 by 40 with anchor (0.5, 1) starts at (-50,
    // -40) and ends at (50, 0).
    touchRect_ = { { -size.width * anchor().x, -size.height * anchor().y }, size };
}

void KsControllBase::adjustAnchor(engine::Point anchor)
{
    const engine::Point old = this->anchor();
    // The position moves one way and the box the other, so its edges stay put. With a width of
    // 100, going from anchor x 0 to 0.5 moves the position by 50 and the box's x from 0 to -50.
    const engine::Point way{ touchRect_.width * (anchor.x - old.x), touchRect_.height * (anchor.y - old.y) };
    setAnchor(anchor);
    setPosition(position() + way);
    screenPoint_ = screenPoint_ + way;
    touchRect_.x -= way.x;
    touchRect_.y -= way.y;
}

void KsControllBase::stayAtOrigin()
{
    // Without its own position the screen point becomes the parent's origin, so children made
    // later are still placed correctly. This must happen before the position is cleared.
    screenPoint_ = screenPoint_ - position();
    setPosition({});
}

engine::Point KsControllBase::getCtrlLTPosition() const
{
    return position()
        + engine::Point{ touchRect_.x - Base::getXOffset(), touchRect_.top() + Base::getYOffset() };
}

engine::Point KsControllBase::getCtrlRTPosition() const
{
    return getCtrlLTPosition() + engine::Point{ touchRect_.width, 0 };
}

float KsControllBase::getControlWidth() const
{
    return record_->width;
}

float KsControllBase::getControlHeight() const
{
    return record_->height;
}

// --- Copies and layers ------------------------------------------------------------------------------------

std::shared_ptr<ControllData> KsControllBase::coloneControlData() const
{
    return std::shared_ptr<ControllData>(record_->cloneControl());
}

void KsControllBase::swapControlData(KsControllBase& other)
{
    // record() casts to the kind's own record without a check, so a record of another type would
    // be read as the wrong structure.
    if (!ENGINE_CHECK(controlType() == other.controlType()))
        return;
    std::swap(record_, other.record_);
    onControlDataSwap();
    other.onControlDataSwap();
}

void KsControllBase::onControlDataSwap()
{
    LayerBase* layer = layer_.get();
    // The control leaves the layer under its old id and is registered again under the new one.
    if (layer)
        layer->forget(*this);
    id_ = record_->id;
    if (layer)
        layer->addToLayer(*this);
    // Box and anchor follow the new record, while the position is left alone. The picture comes
    // afterwards because it takes over the anchor.
    calcTouchRect();
    clip_ = -1; // the same number is another picture now
    setAnimationClip(firstClip());
}

void KsControllBase::setNewBelongLayer(LayerBase* layer)
{
    // Moves this control alone; those inside keep their layer unless the kind's onChangeBelong
    // moves them.
    if (LayerBase* old = layer_.get())
        old->forget(*this);
    layer_ = layer;
    if (layer)
        layer->addToLayer(*this);
    onChangeBelong();
}

int KsControllBase::getPriorityValue() const
{
    const LayerBase* layer = layer_.get();
    // A control without a layer gets the priority that it would have in a plain one.
    return getCtrlPriorityByLayer(layer ? layer->getLayerType() : LayerType::Plain);
}

void KsControllBase::startTrack(engine::TouchListener& listener, engine::Point onStage)
{
    LayerBase* layer = layer_.get();
    if (!canTrack_ || !layer)
        return;
    // The layer gets the point in its own space before the touch is handed over; from then on the
    // listener hears no more of that touch.
    layer->trackStart(*this, layer->fromStage(onStage));
    engine::touches().handOver(listener, *layer);
}

} // namespace UI

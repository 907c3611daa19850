/*
 * Swaps, tints and animates the sprite of an image control and lays gray or light copies over it.
 * The effects work on the sprite's first picture: cover makes a copy its only child, so gray and
 * light share one place and the later replaces the earlier. Flashing is cover called again and
 * again from a timer, with uncover at the end. Methods that need a sprite or a picture do nothing
 * without one.
 */
#include "game/UIManager/KsImageControll.h"

#include "engine/actions/Action.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// Marks the copy of either kind, so setImageGrayPostion also moves a light one.
constexpr int grayTag = 120;
constexpr float lightSeconds = 0.03f;
constexpr int lightStep = 20, lightest = 200;

bool KsImageControll::changeImageSprite(int clip)
{
    return replaceSprite(
        UIManager::loadSpriteWithSpriteId(record<ControllData>().spriteIndex, clip, getSpriteTypeName()));
}

bool KsImageControll::changeImageSprite(const std::string& file, const std::string& animation)
{
    return replaceSprite(UIManager::loadSpriteWithSpriteAnim(file, animation));
}

bool KsImageControll::changeAnimateSprite(
    const std::string& file, const std::string& animation, const std::string& map, const std::string& equip)
{
    return replaceSprite(UIManager::loadAnimateWithMapEquip(file, animation, map, equip));
}

// Null both when there is no sprite and when the sprite is not an animated one, so callers need a
// single check.
static Kestrin::KSSpriteAnimate* animated(const KsImageControll& image)
{
    return dynamic_cast<Kestrin::KSSpriteAnimate*>(image.getDefaultSprite());
}

void KsImageControll::startAnimation(engine::Callback<> ended)
{
    if (Kestrin::KSSpriteAnimate* sprite = animated(*this)) {
        // Set before the start, so that the handler is in place when the animation ends. It holds
        // its own copy of ended, which outlives this call.
        sprite->setCallbackHandler([ended](engine::Node*, const std::string&, int) { ended(); });
        sprite->start(false);
    }
}

void KsImageControll::stopAnimation()
{
    if (Kestrin::KSSpriteAnimate* sprite = animated(*this))
        sprite->stop();
}

void KsImageControll::setDefaultImgToHint(engine::Color color)
{
    if (Kestrin::KSSprite* sprite = getDefaultSprite())
        sprite->tint().setColor(color);
}

void KsImageControll::setDefaultSpriteScale(float scale)
{
    if (Kestrin::KSSprite* sprite = getDefaultSprite())
        sprite->setScale(scale);
}

void KsImageControll::setColor(engine::Color color)
{
    for (const auto& part : children())
        part->tint().setColor(color);
}

// The sprite's first picture, which the effects lie on.
engine::Sprite* KsImageControll::picture() const
{
    const Kestrin::KSSprite* sprite = getDefaultSprite();
    return sprite ? sprite->getSprite() : nullptr;
}

engine::Size KsImageControll::getContentSize() const
{
    const engine::Sprite* sprite = picture();
    return sprite ? sprite->size() : engine::Size{};
}

// --- Effects ----------------------------------------------------------------------------------------------

void KsImageControll::cover(bool light, int amount)
{
    engine::Sprite* below = picture();
    if (!below)
        return;
    // The old cover goes before the new copy is made; if no copy can be made, the picture is left
    // bare.
    below->removeChildren();
    const auto copy = getDefaultSprite()->graylightWithSprite(light, amount);
    if (!copy)
        return;
    // Anchor and position at zero lay the copy's corner on the picture's own origin, so the two
    // coincide.
    copy->setAnchor({});
    copy->setPosition({});
    below->tint().setPassesOn(true); // the copy fades with the control
    below->add(copy, 0, grayTag);
}

void KsImageControll::uncover()
{
    if (engine::Sprite* below = picture())
        below->removeChildren();
}

void KsImageControll::setImageGray(bool gray)
{
    if (gray)
        cover(false, 0);
    else
        uncover();
}

void KsImageControll::setImageGrayPostion(engine::Point position)
{
    const engine::Sprite* below = picture();
    if (engine::Node* gray = below ? below->child(grayTag) : nullptr)
        gray->setPosition(position);
}

void KsImageControll::setImageLight(bool light, int, int steps)
{
    // Done for both values of light: switching off has to end a running flash and bare the
    // picture, and a new flash has to start from 0. A gray cover is lost here, too.
    flashing_.stop();
    uncover();
    brightness_ = 0;
    if (!light)
        return;
    flashing_.start(lightSeconds, [this, steps, done = 0](float) mutable {
        // With steps at 2, the first two ticks cover with 20 and 40, and the third stops and
        // uncovers. With 0 the first tick ends it. Below 0 the count is never looked at, and the
        // flash goes on until the next call.
        if (steps >= 0 && done++ == steps) {
            flashing_.stop();
            return uncover();
        }
        // Climbs 20, 40 and so on to 200, which is still shown; 220 would be too much, so 0
        // follows and the climb begins again.
        brightness_ = brightness_ + lightStep > lightest ? 0 : brightness_ + lightStep;
        cover(true, brightness_);
    });
}

REGISTER_CONTROL(ControlType::Image, KsImageControll)

} // namespace UI

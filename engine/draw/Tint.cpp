/*
 * Works out the displayed colour and opacity down the tree of nodes. A setter stores the tint's
 * own value, multiplies it by what the parent passes on and, if this tint passes on too, hands the
 * result to the children, which do the same.
 */
#include "engine/draw/Tint.h"

#include "engine/draw/Node.h"

#include <algorithm>

namespace engine {

static constexpr int full = 255;

static std::uint8_t part(int own, int parent)
{
    // 255 leaves the other value as it is, and the result is rounded down: 128 * 128 / 255 = 64.
    return static_cast<std::uint8_t>(own * parent / full);
}

// What stands above a tint and passes on, or null.
static Tint* tintAbove(const Node* node)
{
    Node* parent = node ? node->parent() : nullptr;
    return parent && parent->tint().passesOn() ? &parent->tint() : nullptr;
}

void Tint::setOpacity(int opacity)
{
    // Without the limits, the narrowing in part() would wrap: 260 would show as 4.
    opacity_ = std::clamp(opacity, 0, full);
    // One level is enough, since what the parent displays already contains everything above it.
    const Tint* above = tintAbove(tintedNode_);
    updateDisplayedOpacity(above ? above->displayedOpacity() : full);
}

void Tint::setColor(Color color)
{
    color_ = color;
    const Tint* above = tintAbove(tintedNode_);
    updateDisplayedColor(above ? above->displayedColor() : Color());
}

void Tint::updateDisplayedOpacity(int parentOpacity)
{
    displayedOpacity_ = part(opacity_, parentOpacity);
    if (passesOn_)
        passOpacity(displayedOpacity_);
}

void Tint::updateDisplayedColor(Color parentColor)
{
    displayedColor_ = { part(color_.r, parentColor.r), part(color_.g, parentColor.g),
        part(color_.b, parentColor.b) };
    if (passesOn_)
        passColor(displayedColor_);
}

void Tint::setPassesOn(bool passesOn)
{
    if (passesOn_ == passesOn)
        return;
    passesOn_ = passesOn;
    // When passing stops, the children get the neutral value once, or they would keep the last
    // tint they were given.
    passOpacity(passesOn ? displayedOpacity_ : full);
    passColor(passesOn ? displayedColor_ : Color());
}

void Tint::passOpacity(int opacity)
{
    if (!tintedNode_)
        return;
    for (const auto& child : tintedNode_->children())
        child->tint().updateDisplayedOpacity(opacity);
}

void Tint::passColor(Color color)
{
    if (!tintedNode_)
        return;
    for (const auto& child : tintedNode_->children())
        child->tint().updateDisplayedColor(color);
}

} // namespace engine

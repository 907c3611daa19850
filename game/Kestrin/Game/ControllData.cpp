/*
 * Copies, shifts, searches and sizes trees of layout records. What differs by kind comes from
 * ControlKind: cloneControl takes a fresh record of the right class from it, fills that class's
 * own values through the get and set pairs, then lets copyToControl add the shared fields and
 * clone the children in turn. The walks over whole trees are recursive, so their stack use follows
 * the nesting of the layout.
 */
#include "game/Kestrin/Game/ControllData.h"

#include "game/Kestrin/Game/ControlKind.h"
#include "game/Kestrin/Game/ControlRecords.h"

// className points at the kind's own text without copying it, so the ControlKind entries must
// outlive the records.
ControllData::ControllData(int type)
    : type(type)
    , className(ControlKind::of(type).hasSprites ? ControlKind::of(type).name : nullptr)
{
}

std::unique_ptr<ControllData> ControllData::cloneControl() const
{
    const ControlKind& kind = ControlKind::of(type);
    auto copy = kind.make();
    for (const ControlValue& value : kind.values)
        if (value.copied)
            value.set(*copy, value.get(*this));
    if (type == ControlType::Tiled)
        static_cast<TiledData&>(*copy).mapName = static_cast<const TiledData&>(*this).mapName;
    copyToControl(*copy);
    return copy;
}

void ControllData::copyToControl(ControllData& to) const
{
    to.type = type;
    to.className = className;
    if (type == ControlType::Scene || type == ControlType::Layer)
        to.name = name;
    to.id = id;
    to.anchor = anchor;
    to.x = x;
    to.y = y;
    to.param0 = param0;
    to.param1 = param1;
    to.width = width;
    to.height = height;
    to.animationClip = animationClip;
    to.spriteIndex = spriteIndex;
    to.zOrder = zOrder;
    to.tag = tag;
    to.param8 = param8;
    to.scaleX = scaleX;
    to.scaleY = scaleY;
    to.visible = visible;
    to.enabled = enabled;
    for (const auto& child : children)
        to.children.push_back(child->cloneControl());
}

void ControllData::offsetPosition(int dx, int dy)
{
    // The sum is made in int and cut back to 16 bits. The children get the same shift below, so
    // their distance from the parent stays the same.
    x = static_cast<std::int16_t>(x + dx);
    y = static_cast<std::int16_t>(y + dy);
    for (const auto& child : children)
        child->offsetPosition(dx, dy);
}

std::size_t ControllData::getMemUse() const
{
    // One fixed figure per kind, so long names or many children do not raise it.
    return ControlKind::of(type).size;
}

std::size_t ControllData::getControlListMemUse() const
{
    std::size_t sum = getMemUse();
    for (const auto& child : children)
        sum += child->getControlListMemUse();
    return sum;
}

const ControllData* SceneData::getLayerControlData(const std::string& layer) const
{
    for (const auto& child : children)
        if (child->type == ControlType::Layer && child->name == layer)
            return child.get();
    return nullptr;
}

const char* getSpriteTypeName(int type)
{
    if (type == ControlType::Layer)
        return "KSLayer";
    // The >= relies on the order of the enum: Scale9Sprite, SubScript and ScrollView stand last,
    // and a kind added after them also yields null.
    return type == ControlType::CutScreen || type >= ControlType::Scale9Sprite ? nullptr
                                                                               : ControlKind::of(type).name;
}

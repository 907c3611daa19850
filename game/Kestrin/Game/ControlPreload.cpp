/*
 * Starts the asynchronous loading of the pictures that a tree of layout records needs.
 * doLoadControlSprite asks for the record's own map or sprite and then goes down through its
 * children, leaving out nested layers. loadSpriteImage looks just at the children of its own
 * record and sends the marked layers down that same path. Both add up the loads begun. The shared
 * KSTemplate must have been read before, or nothing starts.
 */
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/Kestrin/Map/KSMap.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"

using Kestrin::KSTemplate;
using Kestrin::TextureCallback;

static constexpr int loadedAhead = 1000; // the tag of such layers

static bool loadMap(
    const TiledData& record, Kestrin::AsynLoadDelegate& delegate, const TextureCallback& loaded)
{
    const KSTemplate* names = KSTemplate::sharedTemplate();
    if (!names || record.mapName.size() < 2)
        return false;
    // With the template in "data", ".\a.tmx" becomes "data/a.tmx". The size check above keeps
    // substr from throwing.
    Kestrin::KSMap::asyncLoadSprite(
        names->getFileDir() + '/' + record.mapName.substr(2), delegate, loaded); // without the dot
    return true;
}

static bool loadSprite(
    const ControllData& record, Kestrin::AsynLoadDelegate& delegate, const TextureCallback& loaded)
{
    const KSTemplate* names = KSTemplate::sharedTemplate();
    // getSpritePath takes an unsigned index, so -1 would arrive there as 65535; a negative index
    // is turned away first.
    const auto* item =
        names && record.spriteIndex >= 0 ? names->templateItemWithName(record.className) : nullptr;
    const std::string* path = item ? item->getSpritePath(record.spriteIndex) : nullptr;
    const auto sprite = path ? Kestrin::KSSpriteAnimate::animateWithSpriteFile(*path) : nullptr;
    if (sprite)
        sprite->asyncLoadSprite(record.animationClip, delegate, loaded);
    return static_cast<bool>(sprite);
}

int ControllData::doLoadControlSprite(
    Kestrin::AsynLoadDelegate& delegate, const TextureCallback& loaded) const
{
    int started = type == ControlType::Tiled ? loadMap(static_cast<const TiledData&>(*this), delegate, loaded)
                                             : loadSprite(*this, delegate, loaded);
    for (const auto& child : children)
        if (child->type != ControlType::Layer)
            started += child->doLoadControlSprite(delegate, loaded);
    return started;
}

int ControllData::loadSpriteImage(Kestrin::AsynLoadDelegate& delegate, const TextureCallback& loaded) const
{
    int started = 0;
    for (const auto& child : children)
        if (child->type == ControlType::Layer && child->tag == loadedAhead)
            started += child->doLoadControlSprite(delegate, loaded);
    return started;
}

/*
 * Clears the tagged place, then fills it with a looping sprite that the parent keeps.
 */
#include "game/GameLogic/motion/ClientSprite.h"

#include "game/UIManager/UIManager.h"

namespace UI {

Kestrin::KSSpriteAnimate* playClientSprite(
    engine::Node& parent, const char* name, engine::Point position, int z, int tag)
{
    // Comes before the loading, so an unknown name still clears the place.
    parent.removeChild(tag);
    const auto sprite = UIManager::loadAnimateWithClientSpriteConfig(name);
    if (!sprite)
        return nullptr;
    sprite->setPosition(position);
    sprite->start(true);
    parent.add(sprite, z, tag);
    return sprite.get();
}

} // namespace UI

/*
 * Loads a sprite by its name, lays it over the layer and plays it once; when it ends, the sprite
 * is removed before the caller hears of it.
 */
#include "game/GameLogic/motion/Effect.h"

#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"

namespace UI {

void playEffect(LayerBase& layer, const char* name, engine::Point place, engine::Callback<> ended)
{
    constexpr int front = 500;
    const auto effect = UIManager::loadAnimateWithClientSpriteConfig(name);
    if (!effect)
        return ended();
    effect->setPosition(place);
    effect->setCallbackHandler([ended](engine::Node* done, const std::string&, int) {
        done->remove();
        ended();
    });
    layer.addChildToLayer(effect, front);
    effect->start(false);
}

} // namespace UI

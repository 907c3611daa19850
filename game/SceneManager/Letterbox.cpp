/*
 * Fills the strips that a window of another shape leaves beside the design area with a picture,
 * drawn through an inverted stencil so that the design area itself stays free.
 */
#include "game/SceneManager/Letterbox.h"

#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ScreenPlace.h"

#include <algorithm>

namespace UI {

constexpr int letterboxTag = 100, letterboxZ = 200; // over every pop-up and its dark ground

void addLetterbox(engine::Node& to)
{
    const engine::Size window = engine::window().designSize();
    const engine::Size area = Base::getStandardWinSize();
    // The tag marks a node that has its letterbox already, so a second call adds nothing.
    if (window == area || to.child(letterboxTag))
        return;
    const auto background = UIManager::loadSpriteWithClientSpriteConfig("AllSceneBackImg");
    if (!background)
        return;
    const engine::Size picture = background->GetCurrentAnimationSpriteSize();
    // The larger ratio covers the window both ways: a window of 2000 by 600 over a picture of 1000
    // by 600 gives 2, and the height overhangs at 1200.
    background->setScale(std::max(window.width / picture.width, window.height / picture.height));
    background->setPosition({ window.width / 2, window.height / 2 });

    const auto hole = engine::make<engine::ColorLayer>(engine::Color{ 0, 0, 0 }, 255, area);
    hole->setPosition(Base::toWin({}));

    const auto letterbox = engine::make<engine::StencilNode>();
    letterbox->setStencil(hole);
    letterbox->setInverted(true);
    letterbox->add(background);
    to.add(letterbox, letterboxZ, letterboxTag);
}

} // namespace UI

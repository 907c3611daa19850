#include "game/GameLogic/noviceWizard/GuidingLayer.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"

namespace UI {

constexpr int holeTag = 13, holeZ = -10, darkness = 130;
constexpr float handScale = 1.5f;
constexpr engine::Size designArea{ 640, 960 };

void GuidingLayer::openHole(const engine::Rect& part)
{
    closeHole();
    hole_ = { fromDesign({ part.x, part.y + part.height }), part.size() };
    if (isHoleWhole())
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

void GuidingLayer::closeHole()
{
    removeChild(holeTag);
}

bool GuidingLayer::isHoleWhole() const
{
    return hole_.width >= designArea.width && hole_.height >= designArea.height;
}

engine::Rect GuidingLayer::besideHole(engine::Rect box) const
{
    const float top = fromDesign({ 0, box.y }).y, bottom = top - box.height;
    if (!isHoleWhole() && hole_.y < top && hole_.top() > bottom)
        box.y = designArea.height - box.y - box.height;
    return box;
}

void GuidingLayer::pointAtHole(KsControllBase* hand)
{
    if (!hand)
        return;
    hand->stopActions();
    hand->setVisible(true);
    hand->setScale(handScale);
    hand->setPosition(fromDesign({ designArea.width / 2, designArea.height / 2 }));
    hand->run(engine::moveTo(1, hole_.centre()));
}

} // namespace UI

/*
 * Makes coloured strokes for labels by drawing the same text several times in a ring on a canvas
 * and turning the picture into one sprite. The outline is centred on the label's bounds; the
 * shadow is that same outline, moved right and down by its width. The given label stays as it is,
 * since a second one with its text and style is drawn.
 */
#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "game/UIManager/UIManager.h"

#include <cmath>
#include <numbers>

namespace UI {

constexpr int copies = 6;

static engine::RefPtr<engine::Sprite> drawAround(
    const engine::Label& label, int width, engine::Color color, int opacity)
{
    const auto text = engine::make<engine::Label>(label.text(), label.style());
    text->setAnchor({});
    text->tint().setColor(color);

    const engine::Size size = text->size();
    // The copies are shifted by 0 to 2 * width on both axes, so the canvas is that much larger: a
    // text of 30.5 by 12 with width 2 needs 35 by 16.
    const auto canvas = engine::make<engine::Canvas>(static_cast<int>(std::ceil(size.width)) + 2 * width,
        static_cast<int>(std::ceil(size.height)) + 2 * width);
    const auto radius = static_cast<float>(width);
    for (int i = 0; i < copies; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * i / copies;
        canvas->draw(*text, { radius + std::sin(angle) * radius, radius + std::cos(angle) * radius });
    }
    const auto result = engine::make<engine::Sprite>(canvas->picture());
    // Set on the finished sprite, because translucent copies would add up where they overlap.
    result->tint().setOpacity(opacity);
    return result;
}

engine::RefPtr<engine::Sprite> UIManager::createOutLineStroke(
    const engine::Label& label, int width, engine::Color color, int opacity)
{
    auto outline = drawAround(label, width, color, opacity);
    outline->setPosition(label.bounds().centre());
    return outline;
}

engine::RefPtr<engine::Sprite> UIManager::createShadowStroke(
    const engine::Label& label, int width, engine::Color color, int opacity)
{
    const auto way = static_cast<float>(width);
    auto shadow = createOutLineStroke(label, width, color, opacity);
    shadow->setPosition(shadow->position() + engine::Point{ way, -way });
    return shadow;
}

} // namespace UI

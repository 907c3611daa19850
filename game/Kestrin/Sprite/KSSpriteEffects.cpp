/*
 * Lays a gray or lightened copy of the sprite's picture over its module as a child. repainted()
 * makes the copy and setEffect() hangs it in, taking away what was there, so there is one effect
 * at a time. Flashing is an action on the same module that calls flash() again and again, each
 * time with a new picture.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "game/Kestrin/Sprite/KSSprite.h"

#include <algorithm>

namespace Kestrin {

using engine::make;
using engine::RefPtr;

static constexpr int brightest = 255, flashStep = 50;
static constexpr float flashPause = 0.03f;
static constexpr int nearlyClear = 8; // light leaves the soft edges alone

static void lighten(std::uint8_t* rgba, int amount)
{
    // The sum is an int and is clamped before it is narrowed: 230 + 50 gives 255 and does not
    // wrap. Alpha, the fourth byte, is left alone.
    for (int part = 0; part < 3; ++part)
        rgba[part] = static_cast<std::uint8_t>(std::clamp(rgba[part] + amount, 0, brightest));
}

static engine::Picture lightened(const engine::Picture& picture, int amount, int clearest)
{
    engine::Canvas canvas(static_cast<int>(picture.area.width), static_cast<int>(picture.area.height));
    canvas.draw(*make<engine::Sprite>(picture));
    engine::Pixels pixels = canvas.read();
    // Only pixels with an alpha above `clearest` change: at 8 an alpha of 9 is lightened and one
    // of 8 is not; at -1 even fully clear pixels are.
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4)
        if (std::uint8_t* rgba = &pixels.rgba[i]; rgba[3] > clearest)
            lighten(rgba, amount);
    return make<engine::Texture>(pixels);
}

RefPtr<engine::Sprite> KSSprite::repainted(bool light, int amount, int clearest) const
{
    const engine::Picture picture = getEngineSpriteFrame();
    const auto [width, height] = picture.size();
    if (!picture || width < 1 || height < 1)
        return nullptr;
    auto result = make<engine::Sprite>(light ? lightened(picture, amount, clearest) : picture);
    if (!light)
        result->setBlend(engine::Blend::Gray);
    result->setPosition({ width / 2, height / 2 });
    return result;
}

RefPtr<engine::Sprite> KSSprite::graylightWithSprite(bool light, int amount) const
{
    return repainted(light, amount, nearlyClear);
}

RefPtr<engine::Sprite> KSSprite::graylightWithSpriteEx(bool light, int amount) const
{
    auto result = repainted(light, amount, -1);
    if (result) {
        result->setAnchor({});
        result->setPosition({});
    }
    return result;
}

void KSSprite::setEffect(RefPtr<engine::Sprite> picture, int z)
{
    engine::Sprite* module = getSprite();
    if (!module)
        return;
    // Clearing comes before the test for null, which is how a null picture ends an effect.
    module->removeChildren();
    if (!picture)
        return;
    module->tint().setPassesOn(true); // the effect fades with the sprite
    module->add(std::move(picture), z);
}

void KSSprite::setImageGray(bool gray)
{
    setEffect(gray ? graylightWithSprite(false, 0) : nullptr);
}

void KSSprite::setImageGrayEx(bool gray)
{
    static constexpr int aboveAll = 100;
    setEffect(gray ? graylightWithSpriteEx(false, 0) : nullptr, aboveAll);
}

void KSSprite::flash()
{
    // Goes up by 50 to 250 and then back to 0, since 300 would be above 255.
    light_ = light_ + flashStep > brightest ? 0 : light_ + flashStep;
    setEffect(graylightWithSprite(true, light_));
}

void KSSprite::setImageLight(bool light)
{
    if (light)
        return setImageLight(0, -1);
    // The actions must end first, or the next flash would put the light back.
    if (engine::Sprite* module = getSprite())
        module->stopActions();
    setEffect(nullptr);
}

void KSSprite::setImageLight(int, int flashes)
{
    engine::Sprite* module = getSprite();
    if (!module)
        return;
    const auto flashOnce = engine::call(this, &KSSprite::flash);
    if (flashes < 0)
        return module->run(engine::repeatForever(flashOnce));
    // Each round waits and then flashes, so 3 flashes take about 0.09 seconds; after them the last
    // call removes the light.
    module->run(engine::sequence(
        { engine::repeat(engine::sequence({ engine::delay(flashPause), flashOnce }), flashes),
            engine::call(this, [this] { setImageLight(false); }) }));
}

} // namespace Kestrin

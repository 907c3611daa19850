/*
 * Holds the building blocks from which the fight makes its effects. effectOf loads an animated
 * sprite or gives null, and playOnce and playForever take that null and answer false, so callers
 * can pass the one straight into the other. For words and numbers, outlinedText and number make
 * the nodes, inARow joins them and popUp lets the result leap up and vanish. The functions keep no
 * state of their own; the nodes belong to the parent they are added to.
 */
#include "game/GameLogic/FightScene/Effects.h"

#include "engine/actions/Action.h"
#include "engine/draw/Sprite.h"
#include "engine/text/PictureLabel.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/UIManager/LabelTTFEx.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"
#include "game/base/ScreenPlace.h"

#include <algorithm>

namespace Fight {

constexpr int numberZ = 70;

// Takes fractions of the standard window: on one of 960 by 640, 0.5 and 0.5 give 480 and 320.
engine::Point onField(float x, float y)
{
    const engine::Size field = Base::getStandardWinSize();
    return { field.width * x, field.height * y };
}

// Twice as large as the battlefield, since that may shake.
engine::Node* darkness(engine::Node& battlefield, int tag)
{
    static constexpr int darkZ = 30;
    // One layer for each tag: later calls get the same one back, as visible as it was left. A new
    // one starts hidden, and the caller has to show it.
    if (engine::Node* dark = battlefield.child(tag))
        return dark;
    const engine::Point size = onField(2, 2);
    const auto dark = engine::make<engine::ColorLayer>(
        engine::Color{ 0, 0, 0 }, darkOpacity, engine::Size{ size.x, size.y });
    // From -0.5 to 1.5 of the field both ways, which leaves half a field to spare on each side.
    dark->setPosition(onField(-0.5f, -0.5f));
    dark->setVisible(false);
    battlefield.add(dark, darkZ, tag);
    return dark.get();
}

AnimatedSprite effectOf(const TablePicture& picture, const char* folder)
{
    if (!Base::isValidSpriteFile(picture.file))
        return nullptr;
    return UI::UIManager::loadAnimateWithSpriteFile(picture.path(folder), picture.index);
}

static bool addEffect(engine::Node* parent, const AnimatedSprite& sprite, const EffectPlace& place, bool loop)
{
    // False means that nothing was added or started.
    if (!parent || !sprite)
        return false;
    sprite->setPosition(place.position);
    sprite->setScale(place.scale);
    sprite->setRotation(place.rotation);
    parent->add(sprite, place.z, place.tag);
    sprite->start(loop);
    return true;
}

bool playOnce(
    engine::Node* parent, const AnimatedSprite& sprite, const EffectPlace& place, engine::Callback<> ended)
{
    // The sprite takes itself off before ended is called. When the result is false ended never
    // comes, so a caller that waits for it must look at the result.
    if (sprite)
        sprite->setCallbackHandler([ended](engine::Node* node, const std::string&, int) {
            node->remove();
            ended();
        });
    return addEffect(parent, sprite, place, false);
}

bool playForever(engine::Node* parent, const AnimatedSprite& sprite, const EffectPlace& place)
{
    return addEffect(parent, sprite, place, true);
}

unsigned char headlineFont()
{
    auto* system = DB::handler<DB::ISystemInfoHandler>();
    // Without a handler the font is 2, as for any language type other than 1.
    return system && system->getLanguageType() == 1 ? 1 : 2;
}

engine::RefPtr<engine::Node> outlinedText(
    const std::string& text, unsigned char font, float size, engine::Color color)
{
    engine::TextStyle style;
    style.font = Base::getFontNameById(font);
    style.size = size;
    const auto label = engine::make<LabelTTFEx>(text, style);
    label->tint().setColor(color);
    return label;
}

engine::RefPtr<engine::Node> number(const std::string& digits, const char* font, float scale)
{
    const auto label = engine::make<engine::PictureLabel>(digits, std::string("game_data/fonts/") + font);
    label->setScale(scale);
    return label;
}

engine::RefPtr<engine::Node> inARow(const std::vector<engine::RefPtr<engine::Node>>& parts)
{
    const auto row = engine::make<engine::Node>();
    // Lets the tint of the row reach its parts, so they can be faded or coloured as one.
    row->tint().setPassesOn(true);
    constexpr float gap = 8;
    // Starts at minus one gap, so the first part stands at 0 and no gap is left at the end. Parts
    // 30 and 50 wide stand at 0 and 38 and give a width of 88.
    float width = -gap;
    for (const auto& part : parts) {
        part->setAnchor({ 0, 0.5f });
        part->setPosition({ width + gap, 0 });
        // Counts the scaled width, since number() hands over labels that are already scaled.
        width += gap + part->size().width * part->scaleX();
        row->add(part);
    }
    row->setSize({ width, 0 });
    row->setAnchor({ 0.5f, 0 });
    return row;
}

void popUp(engine::Node& parent, const engine::RefPtr<engine::Node>& node, engine::Point position,
    engine::Callback<> ended)
{
    static constexpr float leap = 2.7f, rest = 1.6f, column = 160;
    // Shrinks what would rest wider than the column: a width of 200 would rest at 320, so fit is
    // 0.5, the leap 1.35 and the rest 0.8, which is 160. A width of 80 rests at 128 and keeps the
    // full scales.
    const float fit = std::min(1.0f, column / (rest * node->size().width));
    node->setPosition(position);
    node->setScale(0.1f);
    parent.add(node, numberZ);
    // ended is called after 1.45 seconds, just before the node is removed.
    node->run(engine::sequence({ engine::exponentialIn(engine::scaleTo(0.15f, leap * fit)),
        engine::scaleTo(0.3f, rest * fit), engine::delay(1), engine::call(ended), engine::removeSelf() }));
}

} // namespace Fight

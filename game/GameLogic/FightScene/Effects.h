#pragma once

#include "engine/base/Callback.h"
#include "engine/draw/Node.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/TableManager/TableRow.h"

#include <string>
#include <vector>

// What fights are made of besides cards: animations that end by themselves, outlined words, and numbers that
// jump out at the player.
namespace Fight {

// A place on the battlefield, in parts of its size: (0.5, 1) is the middle of its upper side. It is as large in
// every window, and all that lies on it counts from its lower left corner.
engine::Point onField(float x, float y);

// Covers all cards that are not lifted. Made once for each tag, and hidden until it is needed.
constexpr int darkOpacity = 200;
engine::Node* darkness(engine::Node& battlefield, int tag);

// Of what skills and charms show.
constexpr float effectScale = 1.8f;

// How an effect lies in its parent.
struct EffectPlace {
    engine::Point position = {};
    int z = 1, tag = engine::Node::noTag;
    float scale = 1, rotation = 0;
};

using AnimatedSprite = engine::RefPtr<Kestrin::KSSpriteAnimate>;

// Null when the row names no picture.
AnimatedSprite effectOf(const TablePicture& picture, const char* folder = "texiao/");

// Both add the sprite; null adds nothing and is never over. What is played once takes itself away, then
// calls.
bool playOnce(engine::Node* parent, const AnimatedSprite& sprite, const EffectPlace& place,
    engine::Callback<> ended = {});
bool playForever(engine::Node* parent, const AnimatedSprite& sprite, const EffectPlace& place);

// The language decides.
unsigned char headlineFont();
engine::RefPtr<engine::Node> outlinedText(
    const std::string& text, unsigned char font, float size, engine::Color color);
engine::RefPtr<engine::Node> number(const std::string& digits, const char* font, float scale = 0.5f);
// Side by side, around the middle of the bottom line.
engine::RefPtr<engine::Node> inARow(const std::vector<engine::RefPtr<engine::Node>>& parts);

// Leaps at the player, stays for a moment and is gone. No number covers that of the next card.
void popUp(engine::Node& parent, const engine::RefPtr<engine::Node>& node, engine::Point position,
    engine::Callback<> ended = {});

} // namespace Fight

/*
 * Stacks lines of coloured text with the newest at the bottom. Each line is a node holding one
 * label per colour, and the node's own size keeps the running total that the next line builds on.
 */
#include "game/UIManager/ColorLines.h"

#include "engine/text/Label.h"
#include "game/base/ColorText.h"

#include <algorithm>

namespace UI {

ColorLines::ColorLines()
{
    tint().setPassesOn(true);
}

void ColorLines::append(const std::string& text, const engine::TextStyle& style, engine::Color plain)
{
    for (const std::string& line : Base::splitLines(text))
        appendLine(line, style, plain);
}

void ColorLines::appendLine(const std::string& text, const engine::TextStyle& style, engine::Color plain)
{
    const auto line = engine::make<engine::Node>();
    line->tint().setPassesOn(true);
    // An empty line is as high as the others.
    const auto parts = Base::splitColors(text.empty() ? " " : text, plain);
    engine::TextStyle growing = style;
    // Only a line of one colour keeps the wrapping width; parts standing side by side each take
    // their natural width.
    growing.box = { parts.size() == 1 ? style.box.width : 0, 0 };
    engine::Size size;
    for (const auto& [part, color] : parts) {
        const auto label = engine::make<engine::Label>(part, growing);
        label->setAnchor({});
        label->setPosition({ size.width, 0 });
        label->tint().setColor(color);
        size = { size.width + label->size().width, std::max(size.height, label->size().height) };
        line->add(label);
    }
    for (const auto& above : children())
        above->setPosition(above->position() + engine::Point{ 0, size.height });
    add(line);
    setSize({ std::max(this->size().width, size.width), this->size().height + size.height });
}

void ColorLines::clear()
{
    removeChildren();
    // Sizes add up over appends, so the total has to start again from zero.
    setSize({});
}

} // namespace UI

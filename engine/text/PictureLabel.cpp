/*
 * Sets the characters of a picture font side by side and draws them from its sheet. The
 * constructor and setText() both run layOut(), which stores a picture and a place for each
 * character and sets the node's size; draw() only walks that list.
 */
#include "engine/text/PictureLabel.h"

#include "engine/text/PictureFont.h"
#include "engine/text/Utf8.h"

namespace engine {

PictureLabel::PictureLabel(std::string text, const std::string& fontFile)
    : text_(std::move(text))
    , font_(PictureFont::fromFile(fontFile))
    , sheet_(font_.characters.empty() ? nullptr : textures().load(font_.sheet))
{
    setAnchor({ 0.5f, 0.5f });
    layOut();
}

void PictureLabel::setText(std::string text)
{
    text_ = std::move(text);
    layOut();
}

void PictureLabel::layOut()
{
    characters_.clear();
    float x = 0;
    for (std::string_view rest = text_; !rest.empty();) {
        const auto found = font_.characters.find(utf8::next(rest));
        // A character that the font lacks takes no room.
        if (found == font_.characters.end())
            continue;
        const auto& [area, offset, advance] = found->second;
        // Offsets count down from the top, places up from the bottom: a line of 40, an offset of 4
        // and a height of 32 put the corner at 40 - 4 - 32 = 4.
        const Point corner{ x + offset.x, font_.lineHeight - offset.y - area.height };
        characters_.push_back({ { sheet_, area }, { corner, { area.width, area.height } } });
        x += advance;
    }
    setSize({ x, font_.lineHeight });
}

void PictureLabel::draw(Painter& painter)
{
    for (const auto& [picture, place] : characters_)
        painter.picture(picture, place, tint().displayedColor(), tint().displayedOpacity());
}

} // namespace engine

/*
 * Turns a text into placed characters and lines. The text is read into characters with their
 * widths, broken into lines and, if the style permits, tried in smaller sizes until it fits.
 * Placing comes last, because it replaces the widths by positions. Heights are counted upwards, so
 * the first line has the largest one.
 */
#include "engine/text/Layout.h"

#include "engine/text/Font.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

// No-break blanks break too: texts whose blanks a loader would drop carry only these.
static bool isBlank(char32_t code)
{
    return code == U' ' || code == U'\u00a0' || code == U'\t';
}

// Written without blanks, so that a line may end between any two.
static bool isIdeograph(char32_t code)
{
    return (code >= 0x2e80 && code <= 0xd7ff) || (code >= 0xf900 && code <= 0xfaff)
        || (code >= 0xff00 && code <= 0xffef) || code >= 0x20000;
}

static bool mayBreakBetween(char32_t before, char32_t after)
{
    static constexpr std::u32string_view neverFirst = U"，。、！？；：）》」』】〉”’…—～％·,.!?;:)]}%";
    static constexpr std::u32string_view neverLast = U"（《「『【〈“‘([{￥";
    // A line may begin after a blank but not with one, so blanks stay at the end of the line
    // before.
    if (isBlank(before) || isBlank(after))
        return !isBlank(after);
    return (isIdeograph(before) || isIdeograph(after)) && neverFirst.find(after) == neverFirst.npos
        && neverLast.find(before) == neverLast.npos;
}

void Layout::set(const std::string& text, const TextStyle& style)
{
    font = &Font::named(style.font);
    const auto layOut = [&](float size) {
        fontSize = size;
        read(text);
        breakLines(style.box.width);
        return fits(style.box);
    };
    if (!layOut(style.size) && style.smallest > 0) {
        float size = style.size - 1;
        // Each try replaces characters and lines, so the first size that fits is left in place.
        // From 20 with a smallest of 17 it tries 19, 18 and 17, and then returns to 20.
        while (size >= style.smallest && !layOut(size))
            --size;
        if (size < style.smallest)
            layOut(style.size); // a beginning in full size says more
    }
    place(style);
}

// Until they are placed, characters keep their width in `pen`.
void Layout::read(const std::string& text)
{
    characters.clear();
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t code = utf8::next(rest);
        // Dropped, so that a carriage return with a line feed makes one break.
        if (code == U'\r')
            continue;
        characters.push_back({ code, { code == U'\n' ? 0 : font->advance(code, fontSize), 0 } });
    }
}

static Layout::Line lineFrom(std::size_t first, const std::vector<Layout::Character>& characters, float limit)
{
    float width = 0, widthOfWords = 0;
    Layout::Line broken{ first, first, 0 };
    for (std::size_t i = first; i < characters.size(); ++i) {
        const char32_t code = characters[i].code;
        if (code == U'\n')
            return { first, i, widthOfWords };
        // No break is noted before the first word, which also keeps i - 1 inside the line. With ab
        // cd, 10 for each character and a limit of 35, the break before c is noted with width 20;
        // c then reaches 40 and the line ends there.
        if (widthOfWords > 0 && mayBreakBetween(characters[i - 1].code, code))
            broken = { first, i, widthOfWords };
        width += characters[i].pen.x;
        // Blanks may stand over the edge.
        if (isBlank(code))
            continue;
        // The first character is taken even if it is too wide; otherwise the line would be empty
        // and breaking would not get on. Without a noted break the word itself is cut.
        if (limit > 0 && width > limit && i > first)
            return broken.end > first ? broken : Layout::Line{ first, i, widthOfWords };
        widthOfWords = width;
    }
    // Without an edge to stand over, the blanks at the end are a part of the text.
    return { first, characters.size(), limit > 0 ? widthOfWords : width };
}

void Layout::breakLines(float limit)
{
    lines.clear();
    // Even an empty text gets one line, which placing relies on.
    lines.push_back(lineFrom(0, characters, limit));
    while (lines.back().end < characters.size()) {
        const std::size_t end = lines.back().end;
        // Steps over a line break but not over another character. A text that ends with a break
        // gets an empty last line.
        lines.push_back(lineFrom(end + (characters[end].code == U'\n'), characters, limit));
    }
}

static std::size_t roomForLines(float height, float lineHeight)
{
    // Rounded, so a line that lacks less than half its height still counts: 45 by 20 gives 2, and
    // 50 by 20 gives 3.
    return static_cast<std::size_t>(std::max(1L, std::lround(height / lineHeight)));
}

// Whole words, and all of them.
bool Layout::fits(Size box) const
{
    const auto breaksWord = [this](const Line& line) {
        // A cut is one inside a word, neither at the end of the text, nor at a line break, nor
        // where a break is allowed.
        return line.end > line.first && line.end < characters.size() && characters[line.end].code != U'\n'
            && !mayBreakBetween(characters[line.end - 1].code, characters[line.end].code);
    };
    return (box.height <= 0 || lines.size() <= roomForLines(box.height, font->lineHeight(fontSize)))
        && std::ranges::none_of(lines, breaksWord);
}

// What lies before the text in a space that it does not fill.
static float before(Align align, float space)
{
    switch (align) {
    case Align::Start:
        return 0;
    case Align::Middle:
        // Whole points: a space of 15 puts 7 before the text.
        return std::floor(space / 2);
    case Align::End:
        return space;
    }
    return 0;
}

void Layout::place(const TextStyle& style)
{
    const float lineHeight = font->lineHeight(fontSize), ascent = font->ascent(fontSize);
    if (style.box.height > 0) {
        lines.resize(std::min(lines.size(), roomForLines(style.box.height, lineHeight)));
        // Characters beyond the last line that has room are dropped, so they are not drawn.
        characters.resize(lines.back().end);
    }
    size = style.box;
    const float height = lineHeight * static_cast<float>(lines.size());
    if (size.width <= 0)
        size.width = std::ranges::max(lines, {}, &Line::width).width;
    if (size.height <= 0)
        size.height = height;

    // In a box 100 high, two lines of 20 in the middle leave 30 above them, and the first one's
    // top is at 70.
    float top = size.height - before(style.vertical, size.height - height);
    for (const Line& line : lines) {
        float x = before(style.horizontal, size.width - line.width);
        for (std::size_t i = line.first; i < line.end; ++i)
            x += std::exchange(characters[i].pen, { x, top - ascent }).x;
        if (line.end < characters.size() && characters[line.end].code == U'\n')
            characters[line.end] = { U' ', { x, top - ascent } };
        top -= lineHeight;
        // The last line's value remains.
        end = { x, top };
    }
}

Size measure(const std::string& text, const TextStyle& style)
{
    Layout layout;
    layout.set(text, style);
    return layout.size;
}

} // namespace engine

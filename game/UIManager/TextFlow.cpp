/*
 * Lays out texts and pictures from left to right and breaks the lines where the width ends. Texts
 * are cut into pieces, which are measured, gathered and placed as one label per line and call;
 * pictures are placed directly. Both go through place, which lets the current line grow and moves
 * its end. A line's height is final only when it is broken, so its nodes are remembered until then
 * and moved when something higher joins them.
 */
#include "game/UIManager/TextFlow.h"

#include "engine/text/Utf8.h"
#include "game/base/ColorText.h"

#include <algorithm>

TextFlow::TextFlow(float spacing)
    : spacing_(spacing)
{
    tint().setPassesOn(true);
}

void TextFlow::clear(float width)
{
    removeChildren();
    width_ = width;
    widest_ = firstHeight_ = top_ = lineHeight_ = end_ = 0;
    line_.clear();
}

// --- Lines ------------------------------------------------------------------------------------------------

// What does not even fit into an empty line stands there alone.
bool TextFlow::fits(float width, float waiting) const
{
    const float used = end_ + waiting;
    // With a width of 100, an end at 60 and 30 waiting, a piece of 10 still fits and one of 11
    // does not.
    return used == 0 || width_ <= 0 || used + width <= width_;
}

// Everything stays in the middle of its line.
void TextFlow::growLine(float height)
{
    if (height <= lineHeight_)
        return;
    // When a picture of 20 joins a first line of 12, the nodes at -6 move down by 4 to -10, the
    // new middle.
    for (engine::Node* node : line_)
        node->setPosition(node->position() - engine::Point{ 0, (height - lineHeight_) / 2 });
    lineHeight_ = height;
    // A top of 0 marks the first line, so breakLine has to call this before it moves the top.
    if (top_ == 0)
        firstHeight_ = height;
}

void TextFlow::breakLine(float fontSize)
{
    growLine(fontSize * spacing_);
    top_ -= lineHeight_;
    lineHeight_ = end_ = 0;
    line_.clear();
}

void TextFlow::place(engine::RefPtr<engine::Node> node, engine::Size size)
{
    growLine(size.height);
    // The left edge at half the line's height, which suits an anchor of { 0, 0.5 }. addText sets
    // that for its labels; the anchor of a picture is left as it came.
    node->setPosition({ end_, top_ - lineHeight_ / 2 });
    end_ += size.width;
    widest_ = std::max(widest_, end_);
    line_.push_back(node.get());
    add(std::move(node));
}

void TextFlow::addPicture(engine::RefPtr<engine::Node> picture, engine::Size size)
{
    if (!fits(size.width))
        breakLine(0);
    place(std::move(picture), size);
}

// --- Texts ------------------------------------------------------------------------------------------------

void TextFlow::addColorText(const std::string& text, const Style& style)
{
    bool isFirst = true;
    for (const std::string& line : Base::splitLines(text)) {
        if (!std::exchange(isFirst, false))
            breakLine(style.size);
        for (const auto& [part, color] : Base::splitColors(line, style.color))
            addText(part, { style.font, style.size, color });
    }
}

// A word, or one character where lines may break anywhere: Chinese, and words that are too long for a line.
static std::string takePiece(std::string_view& text, const engine::TextStyle& font, float longest)
{
    const auto isInWord = [](char c) { return c > ' ' && c <= '~'; };
    const auto end = std::find_if_not(text.begin(), text.end(), isInWord);
    std::string piece(text.begin(), end);
    // Only what is left of a word is measured. With characters of 10 and a width of 100, a word of
    // 13 gives three single characters and then the other ten at once, which go to the next line.
    if (piece.empty() || (longest > 0 && engine::measure(piece, font).width > longest)) {
        std::string_view rest = text;
        engine::utf8::next(rest);
        piece = text.substr(0, text.size() - rest.size());
    }
    text.remove_prefix(piece.size());
    return piece;
}

std::vector<engine::RefPtr<engine::Label>> TextFlow::addText(std::string_view text, const Style& style)
{
    std::vector<engine::RefPtr<engine::Label>> labels;
    engine::TextStyle font;
    font.font = style.font;
    font.size = style.size;
    std::string line;
    float width = 0;
    const auto placeLine = [&] {
        if (line.empty())
            return;
        const auto label = engine::make<engine::Label>(std::exchange(line, {}), font);
        label->setAnchor({ 0, 0.5f });
        label->tint().setColor(style.color);
        place(label, { std::exchange(width, 0.0f), style.size * spacing_ });
        labels.push_back(label);
    };
    while (!text.empty()) {
        const std::string piece = takePiece(text, font, width_);
        const float wide = engine::measure(piece, font).width;
        const bool breaks = piece == "\n" || !fits(wide, width);
        if (breaks) {
            // What waits still belongs to the old line, so it is placed before the break.
            placeLine();
            breakLine(style.size);
        }
        // A line does not begin with the space that ended the one before, of either kind.
        if (piece == "\n" || (breaks && (piece == " " || piece == "\u00a0")))
            continue;
        line += piece;
        width += wide;
    }
    placeLine();
    return labels;
}

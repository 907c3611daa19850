/*
 * Turns marked-up text into runs, pictures and line breaks in a TextFlow. Each setter changes one
 * input and lays out the whole text anew with updateContent(). That eats the text from the front,
 * trying a line break, a run, a picture and at last plain text. The take functions shorten `rest`
 * by what they used and leave it as it was when the markup is not theirs, so the next one can try.
 */
#include "game/UIManager/MultiLabel.h"

#include "engine/actions/Action.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "game/base/GameFiles.h"
#include "game/base/TextCut.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

constexpr std::size_t colorDigits = 6, sizeDigits = 2;

static bool take(std::string_view& rest, std::string_view begin)
{
    const bool there = rest.starts_with(begin);
    if (there)
        rest.remove_prefix(begin.size());
    return there;
}

// The value of "[name:value]".
static std::optional<std::string> takeTag(std::string_view& rest, std::string_view name)
{
    // The work is done on a copy, so `rest` stays whole if the name does not fit. From
    // "[font:0030]big" the value is "0030", and "big" is left.
    std::string_view tag = rest;
    const std::size_t end = rest.find(']');
    if (end == rest.npos || !take(tag, "[") || !take(tag, name) || !take(tag, ":"))
        return std::nullopt;
    rest.remove_prefix(end + 1);
    return std::string(tag.substr(0, tag.find(']')));
}

// Up to where the next markup may begin.
static std::string_view takePlain(std::string_view& rest)
{
    // The search begins at 1, so that a bracket that opened no markup is taken as text. From 0 the
    // piece would be empty and updateContent() would never end. "[a[n]" gives "[a".
    const std::string_view text = rest.substr(0, rest.find('[', 1));
    rest.remove_prefix(text.size());
    return text;
}

static std::string lastOf(const std::string& text, std::size_t characters)
{
    // "#FF8000" with 6 gives "FF8000"; a shorter text comes back whole.
    return text.substr(text.size() - std::min(characters, text.size()));
}

MultiLabel::MultiLabel()
    : plain_{ Base::getFontNameById(0), 24, {} }
    , flow_(engine::make<TextFlow>(1.0f))
{
    tint().setPassesOn(true);
    add(flow_);
}

void MultiLabel::setString(const std::string& text)
{
    text_ = text;
    updateContent();
}

void MultiLabel::setFontSize(int size)
{
    plain_.size = static_cast<float>(std::max(1, size));
    updateContent();
}

void MultiLabel::setDefaultColor(engine::Color color)
{
    plain_.color = color;
    updateContent();
}

void MultiLabel::setRectSize(engine::Size size)
{
    rect_ = size;
    updateContent();
}

void MultiLabel::updateContent()
{
    flow_->clear(rect_.width);
    std::string_view rest = text_;
    while (!rest.empty())
        if (take(rest, "[n]"))
            flow_->breakLine(plain_.size);
        else if (!takeRun(rest) && !takeImage(rest))
            flow_->addText(takePlain(rest), plain_);
    // Comes after the loop, since the first line's height depends on what was added. A height of
    // 100 and a first line of 24 give 62.
    flow_->setPosition({ 0, (rect_.height + flow_->firstLineHeight()) / 2 });
}

// --- Markup -----------------------------------------------------------------------------------------------

// Opening tags, one after the other, and the characters up to the end of the last one.
bool MultiLabel::takeRun(std::string_view& rest)
{
    // Each tag changes its own part of the plain style and overwrites `end`. If `end` stays empty,
    // there was no tag and nothing was taken.
    TextFlow::Style style = plain_;
    std::optional<Pulse> pulse;
    std::string end;
    for (;;) {
        if (const auto color = takeTag(rest, "color")) {
            style.color = Base::stringToColor3B(lastOf(*color, colorDigits).c_str());
            end = "[color]";
        } else if (const auto font = takeTag(rest, "font")) {
            const int size = std::atoi(lastOf(*font, sizeDigits).c_str());
            // "0030" gives 30; zero or a value that is no number falls back to the plain size.
            style.size = size > 0 ? static_cast<float>(size) : plain_.size;
            end = "[font]";
        } else if (const auto fade = takeTag(rest, "fade")) {
            // The third number tells how often, and only 0, for ever, is in use.
            const std::vector<int> numbers = Base::split(*fade, ",");
            // Other values give no pulse, but the tag is still taken. "100,255,0" fades to 255,
            // then to 100, over and over.
            if (numbers.size() == 3 && numbers[2] == 0)
                pulse = { numbers[0], numbers[1] };
            end = "[fade]";
        } else {
            break;
        }
    }
    if (end.empty())
        return false;
    // Without the end tag find() gives npos, which min() cuts down to all that is left.
    const std::size_t close = std::min(rest.find(end), rest.size());
    for (const auto& label : flow_->addText(rest.substr(0, close), style))
        if (pulse)
            label->run(engine::repeatForever(
                engine::sequence({ engine::fadeTo(1, pulse->to), engine::fadeTo(1, pulse->from) })));
    rest.remove_prefix(close);
    take(rest, end);
    return true;
}

bool MultiLabel::takeImage(std::string_view& rest)
{
    const auto image = takeTag(rest, "image");
    if (!image)
        return false;
    // From here on the tag counts as taken, even if no picture comes of it, so it does not turn up
    // as text.
    take(rest, "[image]");
    // One character stands between the file and its index.
    static const std::string beforeIndex = "index:";
    // Beginning at 1 keeps `index - 1` from falling below zero. "Kit.sprite,index:03" gives the
    // file "Kit.sprite" and the animation 3.
    const std::size_t index = image->find(beforeIndex, 1);
    if (index == image->npos)
        return true;
    const auto sprite = UI::UIManager::loadSpriteWithSpriteId(
        image->substr(0, index - 1), std::atoi(image->c_str() + index + beforeIndex.size()));
    if (!sprite)
        return true;
    // Pictures stand around their own middle.
    const auto cell = engine::make<engine::Node>();
    const float width = sprite->GetCurrentAnimationSpriteSize().width;
    sprite->setPosition({ width / 2, 0 });
    cell->add(sprite);
    // The picture takes up its own width, but the height of the plain font size.
    flow_->addPicture(cell, { width, plain_.size });
    return true;
}

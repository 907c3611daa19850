/*
 * Shows a text as a node whose size follows its layout. Each setter stores its value and lays the
 * text out again at once, and drawing uses the finished block with the node's tint.
 */
#include "engine/text/Label.h"

namespace engine {

Label::Label(std::string text, TextStyle style)
    : text_(std::move(text))
    , style_(std::move(style))
{
    setAnchor({ 0.5f, 0.5f });
    layOut();
}

void Label::setText(std::string text)
{
    // The same text again costs no layout.
    if (text_ == text)
        return;
    text_ = std::move(text);
    layOut();
}

void Label::setStyle(TextStyle style)
{
    style_ = std::move(style);
    layOut();
}

void Label::setBox(Size box)
{
    style_.box = box;
    layOut();
}

void Label::setAlign(Align horizontal, Align vertical)
{
    style_.horizontal = horizontal;
    style_.vertical = vertical;
    layOut();
}

void Label::setFontSize(float size)
{
    style_.size = size;
    layOut();
}

void Label::layOut()
{
    block_.set(text_, style_);
    setSize(block_.layout().size);
}

void Label::draw(Painter& painter)
{
    block_.draw(painter, tint().displayedColor(), tint().displayedOpacity(), blend_);
}

void Label::drawCopy(Painter& painter, Color color, Point way)
{
    const Transform here = painter.transform();
    painter.setTransform(here.after({ 1, 0, 0, 1, way.x, way.y }));
    // The colour is replaced but the opacity is the label's own, so the copy fades with it.
    block_.draw(painter, color, tint().displayedOpacity(), blend_);
    painter.setTransform(here);
}

} // namespace engine

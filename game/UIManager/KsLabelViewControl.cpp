/*
 * Shows coloured text in a vertical scroll view and keeps an optional bar in step with it. Text
 * goes into the flow, then layOut fits the scroll view to the flow's new extent, holds the reading
 * place and sets the bar's range anew. Movement of the view comes back through scrolled, which
 * sets the bar's value.
 */
#include "game/UIManager/KsLabelViewControl.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsScrollControll.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr float pointsPerSecond = 1000;

bool KsLabelViewControl::doInitControll()
{
    const auto& data = record<LabelViewData>();
    autoScroll_ = data.autoScroll;
    fontSize_ = data.fontSize;
    color_ = data.color;
    view_ = engine::make<engine::ScrollView>(touchRect().size());
    view_->setPosition(touchRect().origin());
    view_->setDirection(engine::ScrollDirection::Vertical);
    view_->setBounces(false);
    view_->setScrollListener(this);
    lines_ = engine::make<TextFlow>();
    lines_->clear(touchRect().width);
    view_->add(lines_);
    add(view_);
    return true;
}

void KsLabelViewControl::setText(const std::string& text, float fontSize, engine::Color color)
{
    // No layOut is needed here, as appendText does it after adding the text.
    lines_->clear(touchRect().width);
    appendText(text, fontSize, color);
}

bool KsLabelViewControl::setString(const std::string& text)
{
    setText(text);
    return true;
}

void KsLabelViewControl::appendText(const std::string& text, float fontSize, engine::Color color)
{
    // The break comes before a text and not after it, so there is no empty line at the start or
    // the end.
    if (!lines_->children().empty())
        lines_->breakLine(fontSize);
    lines_->addColorText(text, { Base::getFontNameById(0), fontSize, color });
    layOut();
    // Must follow layOut, since the bottom offset depends on the new content size.
    if (autoScroll_)
        scrollToBottom(true);
}

void KsLabelViewControl::clearView()
{
    lines_->clear(touchRect().width);
    layOut();
}

// What was seen stays where it is.
void KsLabelViewControl::layOut()
{
    // How far the view is from the top, read before the content size changes the offsets. If the
    // lowest offset goes from -300 to -400, an offset of -250 becomes -350, still 50 from the top.
    // The minimum below stops at the bottom when the text has become shorter.
    const float hidden = view_->offset().y - view_->lowestOffset().y;
    view_->setContentSize(lines_->extent());
    lines_->setPosition({ 0, lines_->extent().height });
    view_->setOffset({ 0, std::min(view_->lowestOffset().y + hidden, view_->highestOffset().y) });
    // Attaches the same bar again, only to give it the new range and value; null is fine here.
    attachVerticalScroll(bar_.get());
}

// --- Scrolling --------------------------------------------------------------------------------------------

void KsLabelViewControl::scrollTo(float y, bool animated)
{
    // The time grows with the way, so the speed is the same: 500 points take half a second.
    const float way = std::abs(y - view_->offset().y);
    view_->glideTo({ 0, y }, animated ? way / pointsPerSecond : 0);
}

void KsLabelViewControl::scrollToTop(bool animated)
{
    scrollTo(view_->lowestOffset().y, animated);
}

void KsLabelViewControl::scrollToBottom(bool animated)
{
    scrollTo(view_->highestOffset().y, animated);
}

void KsLabelViewControl::attachVerticalScroll(KsScrollControll* bar)
{
    // Held weakly, so the bar may go before this control does. Null detaches it.
    bar_ = bar;
    if (!bar)
        return;
    bar->setScrollRange(0, view_->contentSize().height, view_->viewSize().height);
    scrolled(*view_);
}

void KsLabelViewControl::scrolled(engine::ScrollView&)
{
    // Counted from the top, as in layOut: 0 there, growing downwards.
    if (KsScrollControll* bar = bar_.get())
        bar->setCurrentValue(view_->offset().y - view_->lowestOffset().y);
}

REGISTER_CONTROL(ControlType::LabelView, KsLabelViewControl)

} // namespace UI

/*
 * Runs texts one at a time through a clipped window. scrollText starts a text, or queues it while
 * scrolling_ is set; when the move ends, startNext takes the next from waiting_ or hides the
 * control. The texts share line_, which stopScroll empties before another is written into it.
 */
#include "game/UIManager/KsScrollText.h"

#include "engine/actions/Action.h"
#include "engine/draw/Painter.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "game/base/GameFiles.h"

namespace UI {

constexpr float pointsOfTextPerSecond = 20;

bool KsScrollText::doInitControll()
{
    const auto& data = record<ScrollTextData>();
    style_.font = Base::getFontNameById(static_cast<unsigned char>(data.font));
    style_.size = data.fontSize;
    line_ = engine::make<TextFlow>();
    add(line_);
    return true;
}

bool KsScrollText::scrollText(const std::string& text, engine::Color color)
{
    if (text.empty())
        return false;
    if (scrolling_)
        waiting_.push_back({ text, color });
    else
        start({ text, color });
    return true;
}

void KsScrollText::start(const Waiting& next)
{
    // Also resets scrolling_, so the flag must be set after this call.
    stopScroll();
    scrolling_ = true;
    setVisible(true);
    style_.color = next.color;
    // Several lines run as one.
    for (const std::string& line : Base::splitLines(next.text))
        line_->addColorText(line, style_);
    const auto [width, height] = line_->extent();
    line_->setPosition({ touchRect().right(), touchRect().centre().y + height / 2 });
    // The way is the text's width plus the window's. The time depends on the text alone: 200
    // points of text in a window of 300 travel 500 points in 10 seconds.
    line_->run(
        engine::sequence({ engine::moveBy(width / pointsOfTextPerSecond, { -(width + touchRect().width), 0 }),
            engine::call(this, &KsScrollText::startNext) }));
}

void KsScrollText::startNext()
{
    stopScroll();
    if (waiting_.empty())
        return setVisible(false);
    // A copy, since pop_front destroys the entry while start still needs it.
    const Waiting next = waiting_.front();
    waiting_.pop_front();
    start(next);
}

void KsScrollText::stopScroll()
{
    scrolling_ = false;
    line_->stopActions();
    line_->clear();
}

void KsScrollText::onUnInstall()
{
    stopScroll();
    waiting_.clear();
}

void KsScrollText::drawTree(engine::Painter& painter)
{
    painter.pushClip(touchRect());
    KsControllBase::drawTree(painter);
    painter.popClip();
}

REGISTER_CONTROL(ControlType::ScrollText, KsScrollText)

} // namespace UI

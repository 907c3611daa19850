/*
 * Sets texts below each other on a sheet of paper inside a scroll view. height_ is the depth
 * reached so far: write and skip move it on, and each label hangs at minus that depth.
 * putIntoBubble backs what was written since bubbleTop_, so it follows its texts. finish comes
 * last, as it makes the content as high as the final depth.
 */
#include "game/GameLogic/messages/NoticeColumn.h"

#include "engine/draw/Sprite.h"
#include "game/UIManager/KsControllBase.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"

#include <algorithm>

namespace UI {

constexpr engine::Color ink{ 74, 44, 24 };
constexpr int behind = -10, priority = -40; // that of the buttons of a pop-up

engine::RefPtr<NoticeColumn> NoticeColumn::inPlaceOf(KsControllBase& area)
{
    const auto column = engine::make<NoticeColumn>(area.touchRect().size());
    column->setAnchor({ 0.5f, 0.5f });
    column->setPosition(area.touchRect().centre());
    area.add(column);
    engine::touches().setPriority(*column, priority);
    return column;
}

NoticeColumn::NoticeColumn(engine::Size view)
    : ScrollView(view)
    , paper_(engine::make<engine::Node>())
{
    setDirection(engine::ScrollDirection::Vertical);
    // The add of this class hides the inherited one, hence the full name.
    ScrollView::add(paper_);
}

std::string NoticeColumn::withLines(std::string text)
{
    static constexpr std::string_view lineBreak = "<br>";
    // The search goes on from the new line just put in, which cannot begin another "<br>", so two
    // breaks in a row become two new lines.
    for (std::size_t at = 0; (at = text.find(lineBreak, at)) != std::string::npos;)
        text.replace(at, lineBreak.size(), "\n");
    return text;
}

void NoticeColumn::write(std::string text, const Look& look)
{
    text = withLines(std::move(text));
    const float top = height_;
    if (look.hasShadow)
        add(text, look, { 0, 0, 0 }, { -1, -2 });
    // The shadow has moved height_ on, and the text must start at the same depth. For a text 50
    // high at depth 100 both hang at -100 and the depth ends at 150, not 200.
    height_ = top;
    add(text, look, look.color, {});
}

void NoticeColumn::add(const std::string& text, const Look& look, engine::Color color, engine::Point shift)
{
    const auto label = engine::make<engine::Label>(
        text, engine::TextStyle{ .size = look.size, .box = { look.width, 0 }, .horizontal = look.align });
    label->tint().setColor(color);
    label->setAnchor({ 0.5f, 1 });
    label->setPosition(engine::Point{ viewSize().width / 2, -height_ } + shift);
    // The box fixes just the width, so the height is taken from the finished label.
    height_ += label->size().height;
    paper_->add(label);
}

void NoticeColumn::writeNews(const DB::AdverticeData& notice, float titleSize, float textSize)
{
    constexpr float margin = 20, titleWidth = 405, textWidth = 385;
    const auto colorOf = [](const std::string& color) {
        return color.empty() ? ink : Base::stringToColor3B(color.c_str());
    };
    // A title without a colour from the server is written in ink and gets no shadow.
    write(notice.title,
        { .width = titleWidth,
            .size = titleSize,
            .color = colorOf(notice.titleColor),
            .align = engine::Align::Middle,
            .hasShadow = !notice.titleColor.empty() });
    skip(margin);
    write(notice.content, { .width = textWidth, .size = textSize, .color = colorOf(notice.color) });
}

void NoticeColumn::putIntoBubble(const std::string& spriteFile, int animation)
{
    // When the panel cannot be loaded, bubbleTop_ stays, and the next bubble reaches back over
    // these texts too.
    const auto bubble = UIManager::loadPanel(spriteFile, animation);
    if (!bubble)
        return;
    // With texts down to 120 the first bubble is 120 high; if the next ones end at 300, the second
    // hangs at -120 and is 180 high.
    bubble->setSize({ viewSize().width, height_ - bubbleTop_ });
    bubble->setAnchor({ 0.5f, 1 });
    bubble->setPosition({ viewSize().width / 2, -bubbleTop_ });
    // The bubble is added after its texts, since its height depends on them, and so needs an order
    // below theirs.
    paper_->add(bubble, behind);
    bubbleTop_ = height_;
}

void NoticeColumn::finish()
{
    // Short texts still fill the view, so they begin at its top. For a view of 400 and texts of
    // 1000 the paper hangs from 1000 and the offset is -600, which shows the upper end.
    const float height = std::max(height_, viewSize().height);
    paper_->setPosition({ 0, height });
    setContentSize({ viewSize().width, height });
    setOffset({ 0, viewSize().height - height });
}

} // namespace UI

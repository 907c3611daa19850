/*
 * Runs a message through a clipped strip that lies where a label of the layout was. build comes
 * first, because show needs the font, size and pace it stores. show clears the strip, lines up the
 * name and the text on one node and moves that node, reporting to its caller once when it has
 * entered and once when it has left.
 */
#include "game/GameLogic/messages/MessageStrip.h"

#include "engine/actions/Action.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/LabelTTFEx.h"
#include "game/base/GameFiles.h"

#include <algorithm>

namespace UI {

void MessageStrip::build(KsLabelControll& model, const Pace& pace)
{
    // The cast holds for the control data of a label, which is where the layout's font and size
    // are kept.
    const auto& record = static_cast<const LabelData&>(*model.getControlData());
    font_ = Base::getFontNameById(static_cast<unsigned char>(record.font));
    fontSize_ = record.fontSize;
    pace_ = pace;
    setSize({ model.getControlWidth(), model.getControlHeight() });
    setAnchor(model.anchor());
    setPosition(model.position());
    // The label is hidden, not removed; the strip becomes its sibling, so its position means the
    // same for both.
    model.setVisible(false);
    model.parent()->add(this, 100);
}

engine::RefPtr<engine::Label> MessageStrip::label(const std::string& text, engine::Color color) const
{
    engine::TextStyle style;
    style.font = font_;
    style.size = fontSize_;
    // The outline is black.
    const auto result = color == engine::Color{ 0, 0, 0 } ? engine::make<engine::Label>(text, style)
                                                          : engine::make<LabelTTFEx>(text, style);
    result->tint().setColor(color);
    result->setAnchor({ 0, 0.5f });
    return result;
}

void MessageStrip::clear()
{
    stopActions();
    removeChildren();
}

void MessageStrip::show(const Message& message, engine::Callback<> entered, engine::Callback<> left)
{
    clear();
    const auto line = engine::make<engine::Node>();
    float width = 0;
    // Labels are anchored at their left edge, so each part begins where the last one ended. After
    // a name 60 wide the text starts at 60, and width ends as the length of the whole line.
    const auto add = [&](const std::string& text, engine::Color color) {
        const auto part = label(text, color);
        part->setPosition({ width, size().height / 2 });
        width += part->size().width;
        line->add(part);
    };
    if (!message.name.empty())
        add(message.name + ":", message.nameColor);
    add(message.text, message.color);
    line->setPosition({ size().width, 0 });
    engine::Node::add(line);
    // Entering takes a fixed time, but leaving depends on the length: 320 points at a speed of 16
    // take 20 seconds. At -width the end of the line has just passed the left edge. A speed below
    // 1 counts as 1, which keeps the division from zero.
    line->run(engine::sequence({ engine::moveTo(pace_.enterSeconds, {}), engine::call(std::move(entered)),
        engine::delay(pace_.restSeconds),
        engine::moveTo(width / std::max(1.0f, pace_.leaveSpeed), { -width, 0 }),
        engine::call(std::move(left)) }));
}

} // namespace UI

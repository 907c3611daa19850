/*
 * Turns texts into moving lines: makeLine copies the layout's strip and writes the text, and start
 * gives the copy one run of actions that waits, makes room, shows, moves, fades and ends it.
 * texts_ ties the lines together, for its size sets how long a new line waits. So each line adds
 * one entry in start and takes one away in onMovingEnd. Subclasses give showText its starting
 * point and rest through way.
 */
#include "game/GameLogic/NotificationNode/FloatingLines.h"

#include "engine/actions/Action.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ScreenPlace.h"

#include <algorithm>

namespace UI {

constexpr int textTag = 1, lineTag = 2;
constexpr float apart = 0.4f, roomSeconds = 0.1f, gap = 12;

void FloatingLines::onInit()
{
    LayerBase::onInit();
    showCtrlById(strip_, false);
}

void FloatingLines::onUnInit()
{
    clearMovingText();
    LayerBase::onUnInit();
}

bool FloatingLines::showText(const std::string& text, engine::Callback<> ended)
{
    const engine::RefPtr<KsControllBase> line = text.empty() ? nullptr : makeLine(text);
    if (!line)
        return false;
    const Way way = this->way();
    line->setPosition(way.start);
    start(*line, text,
        engine::sequence({ engine::delay(apart), engine::easeOut(engine::moveBy(0.5f, { 0, 150 }), 2),
            engine::delay(way.rests) }),
        std::move(ended));
    return true;
}

bool FloatingLines::slideText(const std::string& text, engine::Callback<> ended)
{
    const engine::RefPtr<KsControllBase> line = text.empty() ? nullptr : makeLine(text);
    if (!line)
        return false;
    line->setPosition(Base::toWin({ -270, 480 }));
    start(*line, text,
        engine::sequence({ engine::delay(0.1f), engine::easeOut(engine::moveBy(0.2f, { 470, 0 }), 0.5f) }),
        std::move(ended));
    return true;
}

engine::RefPtr<KsControllBase> FloatingLines::makeLine(const std::string& text)
{
    const KsControllBase* strip = getControllById(strip_);
    if (!strip)
        return nullptr;
    const std::shared_ptr<ControllData> record = strip->coloneControlData();
    record->id = 0; // the layer finds the one that all are copied from
    // Comes before generateControl, so the control is built from the fitted record.
    fit(*record, text);
    const engine::RefPtr<KsControllBase> line = UIManager::generateControl(this, record, {});
    auto* label = line ? line->child<KsControllBase>(textTag) : nullptr;
    return label && label->setString(text) ? line : nullptr;
}

void FloatingLines::start(KsControllBase& line, const std::string& text, engine::RefPtr<engine::Action> moves,
    engine::Callback<> ended)
{
    // The size is read before the new text is added. With two texts pending the line waits 2 * 0.4
    // = 0.8 seconds: makeRoom runs at 0.7 and the line shows at 0.8. With none, both values are 0
    // and it shows at once.
    const float waits = static_cast<float>(texts_.size()) * apart, clears = std::min(waits, roomSeconds);
    texts_.push_back(text);
    line.setVisible(false);
    add(&line, 0, lineTag);
    line.run(engine::sequence({ engine::delay(waits - clears),
        engine::call(this, [this, &line] { makeRoom(line); }), engine::delay(clears), engine::show(),
        engine::scaleTo(0.2f, 1.1f), engine::scaleTo(0.2f, 1), std::move(moves), engine::fadeOut(1.1f),
        engine::call(this, [this, &line, ended = std::move(ended)] { onMovingEnd(line, ended); }) }));
}

static float heightOf(const KsControllBase& line)
{
    const auto record = line.coloneControlData();
    return record->height * record->scaleY;
}

// All that are shown rise above the one that comes next, whatever else moves them.
void FloatingLines::makeRoom(const KsControllBase& line)
{
    // The new line is still hidden at this moment, so it isn't among those that rise.
    std::vector<KsControllBase*> shown;
    for (const auto& node : children())
        if (node->tag() == lineTag && node->visible())
            shown.push_back(static_cast<KsControllBase*>(node.get()));
    // Half of each height and the gap: heights of 40 and 60 give 50 + 12 = 62. All rise by the
    // same distance, which keeps the spacing between them.
    for (KsControllBase* each : shown)
        each->run(engine::moveBy(roomSeconds, { 0, (heightOf(*shown.back()) + heightOf(line)) / 2 + gap }));
}

void FloatingLines::onMovingEnd(KsControllBase& line, const engine::Callback<>& ended)
{
    line.remove();
    // Done before the callback, so that a text shown from there doesn't wait for this one.
    texts_.pop_front();
    ended();
}

void FloatingLines::clearMovingText()
{
    // Several lines can carry the tag, so this goes on until none is left. texts_ has to be
    // emptied too, or the next line would wait for lines that are gone.
    while (child(lineTag))
        removeChild(lineTag);
    texts_.clear();
}

} // namespace UI

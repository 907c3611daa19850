/*
 * Fits a badge's panel to its text. setString computes the width, resizes the inherited panel and
 * centres the label on it; setInt and showNew set their text through it. onSpriteChange repeats
 * the fitting, since the base class gives a new panel the control's size. That needs label_, which
 * doInitControll creates.
 */
#include "game/UIManager/KsSubScript.h"

#include "engine/actions/Action.h"
#include "engine/text/Utf8.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"

namespace UI {

constexpr float fontSize = 24, height = 26, characterWidth = 16, margins = 10, letterWidth = 32;

bool KsSubScript::doInitControll()
{
    engine::TextStyle style;
    style.font = Base::getFontNameById(0);
    style.size = fontSize;
    label_ = engine::make<engine::Label>("", style);
    label_->tint().setColor(record<SubScriptData>().color);
    add(label_);
    return true;
}

void KsSubScript::onSpriteChange()
{
    KsScale9SpriteControl::onSpriteChange();
    setString(label_->text());
}

bool KsSubScript::setString(const std::string& text)
{
    label_->setText(text);
    // Counts characters, not bytes: two of them give 2 * 16 + 10 = 42. A lone N gets 32 instead of
    // 26.
    const float room = characterWidth * static_cast<float>(engine::utf8::length(text)) + margins;
    const float width = text == "N" ? letterWidth : room;
    setPanelSize({ width, height });
    // The panel's middle as seen from the anchor: (21, 13) for anchor (0, 0) and width 42.
    label_->setPosition({ (0.5f - anchor().x) * width, (0.5f - anchor().y) * height });
    return true;
}

void KsSubScript::setInt(int number)
{
    setVisible(number != 0);
    if (number != 0)
        setString(std::to_string(number));
}

void KsSubScript::showHopping(bool show)
{
    const bool hops = runningActions() > 0;
    setVisible(show);
    if (hops && !show) {
        stopActions();
        // Stopping may catch the badge in mid-jump, so it goes back to where hopping began.
        // Showing it again while it hops leaves ground_ alone, which would otherwise take a place
        // in the air.
        setPosition(ground_);
    } else if (show && !hops) {
        ground_ = position();
        const auto up = engine::jumpBy(0.6f, { 0, 12 }, 2, 2);
        run(engine::repeatForever(engine::sequence({ up, up->reversed() })));
    }
}

void KsSubScript::showNew(bool show)
{
    if (show)
        setString("N");
    showHopping(show);
}

REGISTER_CONTROL(ControlType::SubScript, KsSubScript)

} // namespace UI

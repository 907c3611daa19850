/*
 * Declares a text input control that owns an engine edit box and listens to it privately. The
 * short setters pass straight through to the box.
 */
#pragma once

#include "engine/text/EditBox.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A line that the player types. Its layer hears of it (see LayerBase::onEditBoxTextChanged and its like).
class KsEditBoxControll : public KsControllBase, private engine::EditBoxListener {
public:
    bool setString(const std::string& text) override;
    const std::string& getContent() const { return box_->text(); }
    void setEnabled(bool enabled) { setCtrlIsEnable(enabled); }
    void setFontSize(float size) { box_->setFontSize(size); }
    void setMaxLength(int characters) { box_->setMaximumLength(characters); }
    void setInputMode(engine::InputMode mode) { box_->setInputMode(mode); }
    void setPlaceHolder(const std::string& text);
    // Lower ones are served first.
    void registerPriority(int priority) { engine::touches().setPriority(*box_, priority); }

protected:
    bool doInitControll() override;
    // Runs registerPriority on box_, so the box must have been made by then.
    void onInit() override { registerPriority(getPriorityValue()); }
    // Copies the control's state to the box, as doInitControll does at the start.
    void onEnableStateChange() override { box_->setEnabled(getCtrlIsEnable()); }
    // Does nothing, so the box keeps the background it was made with.
    void onSpriteChange() override { }

private:
    void editBegan(engine::EditBox&) override;
    void editChanged(engine::EditBox&, const std::string& text) override;
    void editFull(engine::EditBox&) override;
    void editReturned(engine::EditBox&) override;
    void editTabbed(engine::EditBox&) override;
    void editEnded(engine::EditBox&) override;

    // Null until doInitControll has loaded its panel; the methods here use it without a check.
    engine::RefPtr<engine::EditBox> box_;
    bool saidFull_ = false;
};

} // namespace UI

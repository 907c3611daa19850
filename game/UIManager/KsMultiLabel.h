#pragma once

#include "game/UIManager/KsControllBase.h"
#include "game/UIManager/MultiLabel.h"

namespace UI {

// A text with markup for colours, sizes and pictures (see MultiLabel).
class KsMultiLabel : public KsControllBase {
public:
    bool setString(const std::string& text) override;
    // In one line, however long it is; returns its width.
    float setLine(const std::string& text);
    const std::string& getContent() const { return label_->text(); }
    void setFontSize(int size) { label_->setFontSize(size); }
    void setColor(engine::Color color) override { label_->setDefaultColor(color); }

protected:
    bool doInitControll() override;

private:
    engine::RefPtr<MultiLabel> label_;
};

} // namespace UI

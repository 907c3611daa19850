#pragma once

#include "game/UIManager/KsControllBase.h"
#include "game/UIManager/TextFlow.h"

namespace UI {

// A text of several colours and lines; its markup is that of the tables (see ColorText.h).
class KsColorLabelControll : public KsControllBase {
public:
    bool setString(const std::string& text) override;
    void setTextId(unsigned id);
    bool canShowTextInSingleLine(const std::string& text) const;
    // Without its markup.
    const std::string& getContent() const { return content_; }
    // For the texts that follow.
    void setColor(engine::Color color) override { style_.color = color; }

protected:
    bool doInitControll() override;

private:
    engine::RefPtr<TextFlow> flow_;
    TextFlow::Style style_;
    std::string content_;
};

} // namespace UI

#pragma once

#include "game/UIManager/ColorLines.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A text of several colours and lines; its markup is that of the tables (see ColorText.h).
class KsColorLabelControll : public KsControllBase {
public:
    bool setString(const std::string& text) override;
    void setTextId(unsigned id);
    // Without its markup.
    const std::string& getContent() const { return content_; }
    // For the texts that follow.
    void setColor(engine::Color color) override { color_ = color; }

protected:
    bool doInitControll() override;

private:
    engine::RefPtr<ColorLines> lines_;
    engine::TextStyle style_;
    engine::Color color_;
    std::string content_;
};

} // namespace UI

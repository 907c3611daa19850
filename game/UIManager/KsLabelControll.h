#pragma once

#include "engine/text/Label.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A text in one font, size and colour.
class KsLabelControll : public KsControllBase {
public:
    bool setString(const std::string& text) override;
    void setString(long long number) { setString(std::to_string(number)); }
    void setTextId(unsigned id);
    // Empty while nothing is shown.
    const std::string& getContent() const;
    // The label itself, or null while nothing is shown.
    engine::Label* getTTFLabel() const { return label_.get(); }

    using KsControllBase::setColor;
    void setColor(engine::Color color) override;
    void setColor(unsigned char r, unsigned char g, unsigned char b) { setColor(engine::Color{ r, g, b }); }
    void setFontSize(int size);
    void setHorizontalAlignment(engine::Align align);
    void setVerticalAlignment(engine::Align align);
    // Whether the label keeps the width and the height of its record; the text wraps inside the width.
    void setWidthLimit(bool limit);
    void setHeightLimit(bool limit);
    engine::Size getCurTextSize() const;

protected:
    bool doInitControll() override;

private:
    void restyle();

    engine::RefPtr<engine::Label> label_;
    engine::TextStyle style_;
    engine::Color color_;
    bool widthLimit_ = true, heightLimit_ = true;
};

} // namespace UI

#pragma once

#include "engine/text/Label.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// How the records of the layouts write it: 1 centre, 2 right, else left.
engine::Align getLabelAlignment(int value);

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
    // Without a limit the label grows with its text; its width stays that of the record.
    void setHeightLimit(bool limit);
    // Whether all of a text can be read in the record's box.
    bool canShowCompleteText(const std::string& text) const;
    // A text of any length: it may grow smaller than others do, down to this size.
    void setCompleteText(const std::string& text, float smallest);
    // Puts the outline or the shadow of the record behind the text that is shown now.
    void updateOutLineLabel();
    void updateShadowLabel();

protected:
    bool doInitControll() override;

private:
    engine::TextStyle boxed(engine::TextStyle style) const;
    void restyle();

    engine::RefPtr<engine::Label> label_;
    engine::TextStyle style_;
    engine::Color color_;
    bool heightLimit_ = true;
};

} // namespace UI

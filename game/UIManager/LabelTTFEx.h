#pragma once

#include "engine/text/Label.h"

// A text with a thin outline. All of them share its colour.
class LabelTTFEx : public engine::Label {
public:
    using Label::Label;

    static void setBorderColor(engine::Color color) { s_borderColor = color; }
    static engine::Color getBorderColor() { return s_borderColor; }

protected:
    void draw(engine::Painter& painter) override;

private:
    static engine::Color s_borderColor;
};

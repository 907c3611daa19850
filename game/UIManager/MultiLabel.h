#pragma once

#include "game/UIManager/TextFlow.h"

// A text whose runs have their own colour, size and pulse, with pictures between the characters. They stand
// on a grid: a Latin character takes half the place of a Chinese one.
//
//     [color:#FF8000]orange[color]  [font:0030]large[font]  [fade:100,255,0]pulsing[fade]  [n] a new line
//     [color:#FF8000][font:0030]both, closed by the last[font]
//     [image:game_data/sprite/Kit.sprite,index:03][image]
//
// Markup that is none stands as it was written. A run without its end goes on to the end of the text.
class MultiLabel : public engine::Node {
public:
    MultiLabel();

    void setString(const std::string& text);
    const std::string& text() const { return text_; }
    // These two count for the characters without a size or colour of their own.
    void setFontSize(int size);
    void setDefaultColor(engine::Color color);
    // Text wraps at the width. The first line runs through the middle of the height.
    void setRectSize(engine::Size size);
    // What the text covers.
    engine::Size extent() const { return flow_->extent(); }

private:
    struct Pulse {
        int from, to; // opacities
    };

    void updateContent();
    bool takeRun(std::string_view& rest);
    bool takeImage(std::string_view& rest);

    std::string text_;
    engine::Size rect_;
    TextFlow::Style plain_;
    engine::RefPtr<TextFlow> flow_;
};

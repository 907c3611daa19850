#pragma once

#include "engine/text/Label.h"

#include <string_view>
#include <vector>

// Puts texts and pictures side by side and begins a new line where the width ends. The middle of the first
// line runs through its own place; lines are as high as what stands in them.
class TextFlow : public engine::Node {
public:
    struct Style {
        std::string font;
        float size;
        engine::Color color;
    };

    TextFlow();

    // A width of 0 has no end.
    void clear(float width);
    // A label for each line that the text takes part in.
    std::vector<engine::RefPtr<engine::Label>> addText(std::string_view text, const Style& style);
    void addPicture(engine::RefPtr<engine::Node> picture, engine::Size size);
    void breakLine(float height);
    float firstLineHeight() const { return firstHeight_; }

private:
    // Behind what waits to be placed.
    bool fits(float width, float waiting = 0) const;
    void place(engine::RefPtr<engine::Node> node, engine::Size size);
    void growLine(float height);

    float width_ = 0, lineHeight_ = 0, firstHeight_ = 0;
    engine::Point pen_; // the middle of the line's end
    std::vector<engine::Node*> line_; // what stands in the last one
};

#pragma once

#include "engine/text/Label.h"

#include <string_view>
#include <vector>

// Puts texts and pictures side by side and begins a new line where the width ends. It grows to the right and
// down from its own place; lines are as high as what stands in them.
class TextFlow : public engine::Node {
public:
    struct Style {
        std::string font;
        float size = 12;
        engine::Color color = {};
    };

    // Lines are so many times as high as their font's size.
    explicit TextFlow(float spacing = 1.2f);

    // A width of 0 has no end.
    void clear(float width = 0);
    // A label for each line that the text takes part in.
    std::vector<engine::RefPtr<engine::Label>> addText(std::string_view text, const Style& style);
    // In the lines and colours that tables write (see ColorText.h).
    void addColorText(const std::string& text, const Style& style);
    void addPicture(engine::RefPtr<engine::Node> picture, engine::Size size);
    void breakLine(float fontSize);

    engine::Size extent() const { return { widest_, lineHeight_ - top_ }; }
    float firstLineHeight() const { return firstHeight_; }

private:
    // Behind what waits to be placed.
    bool fits(float width, float waiting = 0) const;
    void place(engine::RefPtr<engine::Node> node, engine::Size size);
    void growLine(float height);

    const float spacing_;
    float width_ = 0, widest_ = 0, firstHeight_ = 0;
    float top_ = 0, lineHeight_ = 0, end_ = 0; // of the last line
    std::vector<engine::Node*> line_; // what stands in it
};

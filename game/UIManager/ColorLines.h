#pragma once

#include "engine/draw/Node.h"
#include "engine/text/Layout.h"

namespace UI {

// Texts in the colours of their markup, one line below the other. A line without colours wraps at the width
// of the style's box.
class ColorLines : public engine::Node {
public:
    ColorLines();

    // The text may hold several lines.
    void append(const std::string& text, const engine::TextStyle& style, engine::Color plain);
    void appendLine(const std::string& line, const engine::TextStyle& style, engine::Color plain);
    void clear();
};

} // namespace UI

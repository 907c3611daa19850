#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"

#include <string>

namespace engine {

// A line of text from a picture font (".fnt" with its sheet). Its anchor is its middle.
class PictureLabel : public Node {
public:
    PictureLabel(std::string text, const std::string& fontFile);

    const std::string& text() const { return text_; }
    void setText(std::string text);

protected:
    void draw(Painter& painter) override;

private:
    std::string text_;
};

} // namespace engine

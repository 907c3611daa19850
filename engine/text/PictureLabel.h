#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"

#include <string>
#include <vector>

namespace engine {

struct PictureFont;

// A line of text from a picture font. Its anchor is its middle; its size is right at once.
//
// The font is a ".fnt" text file beside the PNG that it names. Places count from the top left, and what else
// a line says is skipped:
//     common lineHeight=40
//     page file="digits.png"
//     char id=48 x=0 y=0 width=20 height=32 xoffset=1 yoffset=4 xadvance=22
class PictureLabel : public Node {
public:
    PictureLabel(std::string text, const std::string& fontFile);

    const std::string& text() const { return text_; }
    void setText(std::string text);

protected:
    void draw(Painter& painter) override;

private:
    void layOut();

    struct Placed {
        Picture picture;
        Rect place;
    };
    std::string text_;
    const PictureFont& font_;
    RefPtr<Texture> sheet_;
    std::vector<Placed> characters_;
};

} // namespace engine

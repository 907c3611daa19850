#pragma once

#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/Kestrin/TextFile.h"

namespace Kestrin {

// Reads a sprite file into a sprite. What can be read stays; the rest is reported.
class KSSpriteReader {
public:
    KSSpriteReader(KSSprite& sprite, const TextFile& file)
        : sprite_(sprite)
        , file_(file)
    {
    }
    // False when it is no sprite file.
    bool read(const std::string& mapName, const std::string& imageFile);

private:
    using Cursor = const char*;
    // Each reads one block and returns where it ended; null at the end of the text.
    Cursor analyzeImages(Cursor cursor);
    Cursor analyzeModules(Cursor cursor);
    Cursor analyzeMapping(Cursor cursor);
    Cursor analyzeFrame(Cursor cursor);
    Cursor analyzeAnimation(Cursor cursor);

    KSSprite& sprite_;
    const TextFile& file_;
    // How many the file's head announces.
    int images_ = 0, modules_ = 0, frames_ = 0, animations_ = 0;
};

} // namespace Kestrin

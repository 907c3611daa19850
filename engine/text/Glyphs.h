#pragma once

#include "engine/draw/Texture.h"

#include <unordered_map>
#include <vector>

namespace engine {

class Font;

// The pictures of characters, on textures that all texts share.
class Glyphs {
public:
    struct Glyph {
        Picture picture;
        Point place; // of the picture's bottom left, in pixels from the pen
    };
    // Good until `generation` changes.
    const Glyph& glyph(const Font& font, char32_t code, float pixels);

    unsigned generation() const { return generation_; }
    // Ends textures that the frame that was just drawn did without, while there are too many.
    void dropUnused();
    void clear();

private:
    struct Key {
        const void* face;
        unsigned index;
        int size; // in 64ths of a pixel
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    Glyph draw(const Key& key);
    Picture keep(const Pixels& pixels);

    std::unordered_map<Key, Glyph, Hash> glyphs_;
    std::vector<RefPtr<Texture>> sheets_;
    int x_ = 0, y_ = 0, rowHeight_ = 0; // where the last sheet is free
    unsigned generation_ = 1;
};

Glyphs& glyphs();

} // namespace engine

#pragma once

#include <memory>
#include <string>
#include <unordered_map>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

// The shapes of characters. It needs no window, so that texts can be measured anywhere.
class Font {
public:
    // A file of the game's data or a family name; anything else gives the system's font for Chinese. Fonts
    // stay open for the run.
    static const Font& named(const std::string& name);

    explicit Font(const std::string& path, int index = 0);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;
    bool usable() const { return face_ != nullptr; }

    struct Glyph {
        FT_FaceRec_* face = nullptr;
        unsigned index = 0;
        float advance = 0; // for size 1
    };
    // What the font lacks comes from the one for Chinese.
    const Glyph& glyph(char32_t code) const;

    // Whole points, so that a text is as wide as its parts.
    float advance(char32_t code, float size) const;
    float ascent(float size) const;
    float lineHeight(float size) const;

private:
    std::shared_ptr<FT_LibraryRec_> library_; // must outlive the face
    FT_FaceRec_* face_ = nullptr;
    mutable std::unordered_map<char32_t, Glyph> glyphs_;
};

} // namespace engine

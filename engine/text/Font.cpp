/*
 * Finds fonts by file or family name and measures their characters. A name is looked up once and
 * leads to a font that is kept open, with a Chinese system font standing in where the name or a
 * single character finds nothing. Glyphs are measured in font units and cached for size 1, so one
 * entry serves every size. A font without a readable face still answers, with empty glyphs and
 * heights equal to the size.
 */
#include "engine/text/Font.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <cmath>
#include <filesystem>
#include <memory>

namespace engine {

// Each font holds a share of the library, so FreeType is shut down after the last face, whatever
// the order in which static objects end.
static std::shared_ptr<FT_LibraryRec_> library()
{
    static const std::shared_ptr<FT_LibraryRec_> instance = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return std::shared_ptr<FT_LibraryRec_>(made, FT_Done_FreeType);
    }();
    return instance;
}

// Null when it cannot be read. Several names may lead to one file; its glyphs are drawn once.
static const Font* openFont(const std::string& path, int index = 0)
{
    static std::unordered_map<std::string, std::unique_ptr<Font>> fonts;
    std::error_code error;
    // The index is part of the key because one file may hold several faces.
    const std::string file =
        std::filesystem::weakly_canonical(path, error).string() + '#' + std::to_string(index);
    auto found = fonts.find(file);
    // A font that cannot be read is kept as well, so its file is not tried and logged again under
    // the same key.
    if (found == fonts.end())
        found = fonts.emplace(file, std::make_unique<Font>(path, index)).first;
    return found->second->usable() ? found->second.get() : nullptr;
}

enum class Match { Exact, Nearest };

// The system's font of a family, or the nearest one that has Chinese.
static const Font* systemFont(const char* family, Match match)
{
    static const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> fonts(
        FcInitLoadConfigAndFonts(), FcConfigDestroy);
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const auto* const wantedName = reinterpret_cast<const FcChar8*>(family);
    const Pattern wanted(FcPatternCreate(), FcPatternDestroy);
    FcPatternAddString(wanted.get(), FC_FAMILY, wantedName);
    FcPatternAddString(wanted.get(), FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));
    // Fontconfig needs both substitutions before it matches a pattern.
    FcConfigSubstitute(fonts.get(), wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const Pattern found(FcFontMatch(fonts.get(), wanted.get(), &result), FcPatternDestroy);
    FcChar8 *name = nullptr, *path = nullptr;
    int index = 0;
    if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &path) != FcResultMatch
        || FcPatternGetString(found.get(), FC_FAMILY, 0, &name) != FcResultMatch)
        return nullptr;
    // Fontconfig offers the nearest font even for an unknown family, so the name that came back
    // has to be compared.
    if (match == Match::Exact && FcStrCmpIgnoreCase(name, wantedName) != 0)
        return nullptr;
    FcPatternGetInteger(found.get(), FC_INDEX, 0, &index);
    // The path belongs to the found pattern and is used before that is freed.
    return openFont(reinterpret_cast<const char*>(path), index);
}

static const Font& chineseFont()
{
    static const Font* const font = systemFont("WenQuanYi Micro Hei", Match::Nearest);
    if (font)
        return *font;
    // Its path cannot be opened, so it has no face; callers still get a reference that stays good.
    static const Font none("(the system has none)");
    return none;
}

const Font& Font::named(const std::string& name)
{
    static std::unordered_map<std::string, const Font*> fonts;
    if (const auto found = fonts.find(name); found != fonts.end())
        return *found->second;
    const Font* const font =
        files::exists(name) ? openFont(files::fullPath(name)) : systemFont(name.c_str(), Match::Exact);
    // The stored pointer is not null: a file that cannot be read and an unknown family both end at
    // the Chinese font.
    return *(fonts[name] = font ? font : &chineseFont());
}

Font::Font(const std::string& path, int index)
    : library_(library())
{
    if (FT_New_Face(library_.get(), path.c_str(), index, &face_) == 0)
        return;
    // A null face is what the other methods test for.
    face_ = nullptr;
    log(LogLevel::Error, "cannot read the font %s", path.c_str());
}

Font::~Font()
{
    // The body runs before the members go, so the library is still held here.
    if (face_)
        FT_Done_Face(face_);
}

// What only tells how its neighbours are written: joiners, marks of direction, variants of emoji.
static bool isInvisible(char32_t code)
{
    return (code >= 0x200b && code <= 0x200f) || (code >= 0x202a && code <= 0x202e)
        || (code >= 0x2060 && code <= 0x2064) || (code >= 0xfe00 && code <= 0xfe0f) || code == 0xfeff;
}

const Font::Glyph& Font::glyph(char32_t code) const
{
    if (code == U'\t')
        return glyph(U' ');
    if (const auto found = glyphs_.find(code); found != glyphs_.end())
        return found->second;
    // The entry is made before it is filled, so characters without a shape are remembered as
    // empty, with no advance. References into the map survive later insertions.
    Glyph& glyph = glyphs_[code];
    if (!face_ || isInvisible(code))
        return glyph;
    const unsigned index = FT_Get_Char_Index(face_, code);
    // The copied entry names the other font's face, and drawing uses that one. The Chinese font
    // does not ask itself; there index 0 stays, the font's sign for a missing character.
    if (const Font& fallBack = chineseFont(); index == 0 && this != &fallBack)
        return glyph = fallBack.glyph(code);
    glyph.face = face_;
    glyph.index = index;
    // Unscaled metrics are in font units: 512 of 1024 per em gives 0.5.
    if (FT_Load_Glyph(face_, index, FT_LOAD_NO_SCALE) == 0)
        glyph.advance = static_cast<float>(face_->glyph->metrics.horiAdvance) / face_->units_per_EM;
    return glyph;
}

float Font::advance(char32_t code, float size) const
{
    // Rounded for each character: 0.5 at size 15 is 7.5 and becomes 8.
    return std::round(glyph(code).advance * size);
}

float Font::ascent(float size) const
{
    return face_ ? std::ceil(size * static_cast<float>(face_->ascender) / face_->units_per_EM) : size;
}

float Font::lineHeight(float size) const
{
    return face_ ? std::ceil(size * static_cast<float>(face_->height) / face_->units_per_EM) : size;
}

} // namespace engine

#include "engine/text/Font.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <cmath>
#include <memory>

namespace engine {

static FT_Library library()
{
    struct Library {
        Library() { FT_Init_FreeType(&handle); }
        ~Library() { FT_Done_FreeType(handle); }
        FT_Library handle = nullptr;
    };
    static const Library instance;
    return instance.handle;
}

static constexpr char chinese[] = "WenQuanYi Micro Hei";

// The system's font of a family, or the nearest one that has Chinese.
static std::unique_ptr<Font> systemFont(const char* family, bool exactly)
{
    static const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> fonts(
        FcInitLoadConfigAndFonts(), FcConfigDestroy);
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const Pattern wanted(FcPatternCreate(), FcPatternDestroy);
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
    FcPatternAddString(wanted.get(), FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));
    FcConfigSubstitute(fonts.get(), wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const Pattern found(FcFontMatch(fonts.get(), wanted.get(), &result), FcPatternDestroy);
    FcChar8 *name = nullptr, *path = nullptr;
    int index = 0;
    if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &path) != FcResultMatch
        || FcPatternGetString(found.get(), FC_FAMILY, 0, &name) != FcResultMatch)
        return nullptr;
    if (exactly && FcStrCmpIgnoreCase(name, reinterpret_cast<const FcChar8*>(family)) != 0)
        return nullptr;
    FcPatternGetInteger(found.get(), FC_INDEX, 0, &index);
    return std::make_unique<Font>(reinterpret_cast<const char*>(path), index);
}

static const Font& chineseFont()
{
    static const std::unique_ptr<Font> font = [] {
        auto found = systemFont(chinese, false);
        if (found && found->usable())
            return found;
        log(LogLevel::Error, "the system has no fonts: texts stay empty");
        return std::make_unique<Font>("");
    }();
    return *font;
}

// Null when there is no such font.
static std::unique_ptr<Font> open(const std::string& name)
{
    auto font =
        files::exists(name) ? std::make_unique<Font>(files::fullPath(name)) : systemFont(name.c_str(), true);
    return font && font->usable() ? std::move(font) : nullptr;
}

const Font& Font::named(const std::string& name)
{
    const Font& fallBack = chineseFont();
    static std::unordered_map<std::string, std::unique_ptr<Font>> fonts;
    auto found = fonts.find(name);
    if (found == fonts.end())
        found = fonts.emplace(name, open(name)).first;
    return found->second ? *found->second : fallBack;
}

Font::Font(const std::string& path, int index)
{
    if (!path.empty() && FT_New_Face(library(), path.c_str(), index, &face_) != 0) {
        log(LogLevel::Error, "cannot read the font %s", path.c_str());
        face_ = nullptr;
    }
}

Font::~Font()
{
    if (face_)
        FT_Done_Face(face_);
}

const Font::Glyph& Font::glyph(char32_t code) const
{
    if (const auto found = glyphs_.find(code); found != glyphs_.end())
        return found->second;
    Glyph& glyph = glyphs_[code];
    if (!face_)
        return glyph;
    const unsigned index = FT_Get_Char_Index(face_, code);
    if (const Font& fallBack = chineseFont(); index == 0 && this != &fallBack)
        return glyph = fallBack.glyph(code);
    glyph.face = face_;
    glyph.index = index;
    if (FT_Load_Glyph(face_, index, FT_LOAD_NO_SCALE) == 0)
        glyph.advance = static_cast<float>(face_->glyph->metrics.horiAdvance) / face_->units_per_EM;
    return glyph;
}

float Font::advance(char32_t code, float size) const
{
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

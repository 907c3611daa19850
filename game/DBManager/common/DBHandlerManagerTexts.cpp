/*
 * Loads the language table and looks texts up in it. The handler "sys" names the language, its
 * file is read as UTF-16, turned into UTF-8 and cut at the line breaks, so the id of a text is the
 * number of its line, counted from 0. Loading again replaces the whole table.
 */
#include "engine/base/Files.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/LanguageSource.h"
#include "game/base/TimeText.h"
#include "names/texts/Date.h"

namespace DB {

static const char* languageFile(int type)
{
    switch (type) {
    case 1:
        return "game_data/language/ZH_TW.language";
    case 2:
        return "game_data/language/EN.language";
    // Also taken for type 0, which the loader uses when the "sys" handler cannot tell the
    // language.
    default:
        return "game_data/language/ZH_CN.language";
    }
}

static void appendUtf8(std::string& text, char32_t c)
{
    // Each following byte carries six bits of the character. U+4E2D becomes E4 B8 AD: the top four
    // bits go into the first byte, then six and six.
    const auto follow = [c](int shift) { return static_cast<char>(0x80 | (c >> shift & 0x3F)); };
    if (c < 0x80)
        text += static_cast<char>(c);
    else if (c < 0x800)
        (text += static_cast<char>(0xC0 | c >> 6)) += follow(0);
    else if (c < 0x10000)
        ((text += static_cast<char>(0xE0 | c >> 12)) += follow(6)) += follow(0);
    else
        (((text += static_cast<char>(0xF0 | c >> 18)) += follow(12)) += follow(6)) += follow(0);
}

// The characters of little-endian UTF-16, one by one; 0 at the end.
class Utf16Reader {
public:
    explicit Utf16Reader(const std::string& bytes)
        : bytes_(bytes)
    {
    }

    char32_t next()
    {
        const char32_t first = unit();
        if (!isHalf(first))
            return first;
        const std::size_t afterFirst = at_;
        const char32_t second = unit();
        // A high half followed by a low one makes one character: D83D DE00 gives 0x10000 + (0x3D
        // << 10) + 0x200 = 0x1F600.
        if (first < 0xDC00 && isHalf(second) && second >= 0xDC00)
            return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
        // Steps back to just after the lone half, so the unit behind it is still read as a
        // character of its own.
        at_ = afterFirst;
        return replacement;
    }

private:
    static constexpr char32_t replacement = 0xFFFD;
    static bool isHalf(char32_t unit) { return unit >= 0xD800 && unit < 0xE000; }

    char32_t unit()
    {
        // An odd last byte is ignored. Since 0 means the end, a zero unit inside the file ends the
        // reading too.
        if (at_ + 2 > bytes_.size())
            return 0;
        // Without the cast, a char above 0x7F could turn negative and spoil the other byte when
        // the two are joined.
        const auto low = static_cast<unsigned char>(bytes_[at_]);
        const auto high = static_cast<unsigned char>(bytes_[at_ + 1]);
        at_ += 2;
        return static_cast<char32_t>(low | high << 8);
    }

    // Only a reference, so the string must outlive the reader.
    const std::string& bytes_;
    std::size_t at_ = 0;
};

void DBHandlerManager::loadLanguageStringTable()
{
    auto* source = dynamic_cast<LanguageSource*>(getDBHandler("sys"));
    const int type = source ? source->getLanguageType() : 0;
    engine::files::setEdition(type == 2 ? "english" : ""); // has the pictures with words on them
    const char* path = languageFile(type);
    // A file that cannot be read leaves the table empty, and each lookup then gives the empty
    // text.
    const std::string file = engine::files::read(path).value_or("");

    texts_.clear();
    std::string line;
    Utf16Reader reader(file);
    while (const char32_t c = reader.next()) {
        // A line is stored when its break is read, so text after the last break is not. Empty
        // lines are stored too, which keeps the numbering of those after them.
        if (c == '\n')
            texts_.push_back(std::exchange(line, {}));
        else if (c != ' ') // texts never contain blanks, even where the file has them
            appendUtf8(line, c);
    }
    // Without a text for the day, the date formats stay as they were.
    if (const std::string& day = GetLanguageStrById(Texts::DateDay); !day.empty())
        Base::setDayFormats(day, GetLanguageStrById(Texts::DateYear));
}

const std::string& DBHandlerManager::GetLanguageStrById(unsigned id) const
{
    // Static, because the caller gets a reference that must outlive the call. References into
    // texts_ hold only until the table is loaded again.
    static const std::string empty;
    return id < texts_.size() ? texts_[id] : empty;
}

} // namespace DB

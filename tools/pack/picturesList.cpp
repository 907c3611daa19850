/*
 * Reads the ".list" files of the pictures folder into sheets of pictures that can be found by
 * name. The constructor of Pictures runs one ListReader for each list, and add files its sheets
 * and refuses doubles. A ListReader starts with the shared themes and then goes through its list
 * line by line. What a line sets holds for those below it: pictures join the last sheet and the
 * last sprite file, and themes and figures must stand above their first use.
 */
#include "tools/pack/Pictures.h"
#include "tools/pack/Source.h"

#include <algorithm>
#include <cstring>
#include <set>

namespace pack {

namespace {

// These bytes begin the characters from U+4000 to U+9FFF. Japanese kana and Korean syllables begin
// with other bytes and do not count.
bool isChinese(const std::string& words)
{
    // The first of a character's three bytes.
    return words.find_first_of("\xE4\xE5\xE6\xE7\xE8\xE9") != words.npos;
}

// Reads one list of pictures.
class ListReader {
public:
    ListReader(const fs::path& list, fs::path drawings)
        : source_(list)
        , drawings_(std::move(drawings))
    {
        // The shared themes come first, so the list can use them at once. A "theme" line of the
        // list with a known name adds to that theme.
        const Source shared(drawings_ / "themes.txt");
        for (const Source::Line& line : shared.lines()) {
            Words words(shared.file(), line);
            readTheme(words);
        }
    }

    std::vector<PictureSheet> read()
    {
        // The first word decides what a line is, and a line with no known first word is a picture.
        for (const Source::Line& line : source_.lines()) {
            Words words(source_.file(), line);
            if (words.takeIf("theme")) {
                readTheme(words);
            } else if (words.takeIf("figure")) {
                readFigure(words);
            } else if (words.takeIf("sheet")) {
                sheets_.push_back({ spriteFolder + words.take("the name of a sheet"), source_.file(), {} });
            } else if (words.takeIf("sprite")) {
                // Stays in force across "sheet" lines, until the next "sprite" line.
                sprite_ = spriteFolder + words.take("the name of a sprite file") + ".sprite";
            } else {
                readPicture(words, line.number);
            }
            // Each reader takes only the words it understands, so whatever is left over is a
            // mistake in the list.
            if (words.more())
                words.fail("nobody understands \"" + words.peek() + "\"");
        }
        // Waits for the end of the list, because a number written further down is taken as well.
        for (PictureSheet& sheet : sheets_)
            number(sheet);
        // Empties the reader, so read can be called only once.
        return std::move(sheets_);
    }

private:
    // Pictures without a number take those that are left.
    static void number(PictureSheet& sheet)
    {
        std::set<std::pair<std::string, int>> taken;
        for (const Picture& picture : sheet.pictures)
            taken.emplace(picture.file, picture.index);
        std::map<std::string, int> next;
        // Counts up for each file and skips what is taken: the indices 0, -1, 2, -1 become 0, 1,
        // 2, 3. The set belongs to one sheet, so the same file starts again from 0 in another
        // sheet.
        for (Picture& picture : sheet.pictures)
            while (picture.index < 0)
                if (const int free = next[picture.file]++; taken.emplace(picture.file, free).second)
                    picture.index = free;
    }

    // The colour of a class, and of the lines of that name.
    void readTheme(Words& words)
    {
        std::string& colors = themes_[words.take("the name of a theme")];
        while (words.more()) {
            const std::string part = words.take("a class"), color = words.take("a colour");
            if (!color.starts_with('#'))
                words.fail("\"" + color + "\" should be a colour, such as #f0c050");
            // "gold #f0c050" becomes ".gold{fill:#f0c050}.goldline{stroke:#f0c050}". Rules are
            // appended, so the last colour given to a class wins.
            colors += "." + part + "{fill:" + color + "}." + part + "line{stroke:" + color + "}\n";
        }
    }

    // Drawings that lie over each other, all in the same colours.
    void readFigure(Words& words)
    {
        // A second line with the same figure name adds its parts on top of the ones that are
        // there.
        std::vector<PictureLayer>& figure = figures_[words.take("the name of a figure")];
        const std::string colors = readThemes(words);
        // The themes must stand before the parts, since from here on each word is taken as the
        // name of a drawing.
        while (words.more())
            figure.push_back({ drawingsOf("figures/" + words.take("a part"), words), colors, {}, {}, {} });
        if (figure.empty())
            words.fail("a figure needs parts");
    }

    std::string readThemes(Words& words) const
    {
        std::string colors;
        // Stops at the first word that is no theme and leaves it to the caller. Of several themes,
        // the later one wins where both colour the same class.
        while (words.more() && themes_.contains(words.peek()))
            colors += themes_.at(words.take("a theme"));
        return colors;
    }

    // One drawing, or the parts of a figure.
    std::vector<PictureLayer> readDrawings(Words& words) const
    {
        if (!words.takeIf("figure"))
            return { { drawingsOf(words.take("a drawing"), words), {}, {}, {}, {} } };
        const auto figure = figures_.find(words.take("the name of a figure"));
        if (figure == figures_.end())
            words.fail("the figure must stand before");
        // A copy, so the colours and words that a picture adds do not change the figure for the
        // next one.
        return figure->second;
    }

    void readPicture(Words& words, int line)
    {
        if (sheets_.empty())
            words.fail("a sheet must come first");
        Picture picture;
        picture.line = line;
        if (words.takeIf("png")) {
            picture.name = words.take("the name of a picture file");
            picture.file = "game_data/" + picture.name + ".png";
        } else {
            if (sprite_.empty())
                words.fail("a sprite file must come first");
            // -1 marks a picture that gets its number at the end, in number.
            picture.index = words.isNumber() ? words.number("a number") : -1;
            picture.name = words.take("the name of a picture");
            picture.file = sprite_;
        }
        if (words.takeIf("mirror")) {
            // A mirrored picture gets only the name and size of the other one, and no layers.
            picture.mirrored = words.take("the name of a picture");
            picture.size = sizeOf(picture, words);
        } else {
            // readLayer stops in front of a "+", which is taken here and starts the next layer.
            do
                readLayer(picture, words);
            while (words.takeIf("+"));
        }
        sheets_.back().pictures.push_back(std::move(picture));
    }

    engine::Size sizeOf(const Picture& mirror, Words& words) const
    {
        // The mirror is not in the sheet yet, so it cannot find itself. Only pictures above it in
        // the same sheet are looked at.
        for (const Picture& other : sheets_.back().pictures)
            if (other.name == mirror.mirrored && other.file == mirror.file)
                return other.size;
        words.fail("\"" + mirror.mirrored + "\" must stand before, in the same sprite file");
    }

    void readLayer(Picture& picture, Words& words)
    {
        // A figure brings several layers at once. They share the colours, place and words read
        // below, and the first drawing of the first one tells the size.
        std::vector<PictureLayer> layers = readDrawings(words);
        const engine::Size drawn = sizeOfDrawing(layers.front().drawings.front(), words);
        std::string colors, written, english;
        std::optional<engine::Rect> place;
        const bool isFirst = picture.layers.empty();
        // The first layer sets the canvas for the whole picture. Unless "part" says otherwise, all
        // of it is shown.
        if (isFirst)
            picture.part = { {}, picture.canvas = drawn };
        float width = 0, height = 0;
        // The words may come in any order. Part, size, stretch, slice and time concern the whole
        // picture, so behind a "+" they end in the error below.
        while (words.more() && words.peek() != "+") {
            if (themes_.contains(words.peek()))
                colors += readThemes(words);
            else if (words.takeIf("at"))
                place = readRect(words);
            else if (words.takeIf("say")) {
                written = words.take("what it says");
                // English is asked for only when the words are Chinese. Otherwise the same text
                // serves both languages.
                english = isChinese(written) ? words.take("what it says in English") : written;
            } else if (isFirst && words.takeIf("part"))
                picture.part = readRect(words);
            else if (isFirst && words.takeIf("size"))
                readSize(words, width, height);
            else if (isFirst && words.takeIf("stretch")) {
                picture.isStretched = true;
                readSize(words, width, height);
            } else if (isFirst && words.takeIf("slice"))
                picture.slices = readSlices(words);
            else if (isFirst && words.takeIf("time"))
                picture.time = words.number("display frames");
            else
                words.fail("\"" + words.peek() + "\" is no theme and nothing that a picture can have");
        }
        // Checked after the loop, because "slice" may stand behind "stretch". drawStretched relies
        // on it.
        if (picture.isStretched && !picture.slices)
            words.fail("what stretches needs \"slice\", the width of its borders");
        if (isFirst) {
            const auto& part = picture.part;
            // A width alone keeps the proportions: a part of 200 by 100 with "size 50" becomes 50
            // by 25. With no size given, the picture is as large as its part.
            picture.size = { width > 0 ? width : part.width,
                height > 0      ? height
                    : width > 0 ? width * part.height / part.width
                                : part.height };
        }
        for (PictureLayer& layer : layers) {
            // Appended behind the colours of the figure, so the themes of the picture win over
            // them.
            layer.colors += colors;
            layer.place = place;
            layer.words = written;
            layer.english = english;
            picture.layers.push_back(std::move(layer));
        }
    }

    // A drawing, or a folder with those of an effect, numbered from 1.
    std::vector<fs::path> drawingsOf(const std::string& path, const Words& words) const
    {
        // A single drawing goes before a folder of the same name.
        if (fs::path one = drawings_ / (path + ".svg"); fs::exists(one))
            return { one };
        std::vector<fs::path> all;
        // Counting ends at the first gap: with 1, 2 and 4 in the folder, only two drawings are
        // used. Frame 0 is the file numbered 1.
        for (int i = 1; fs::exists(drawings_ / path / (std::to_string(i) + ".svg")); ++i)
            all.push_back(drawings_ / path / (std::to_string(i) + ".svg"));
        if (all.empty())
            words.fail("there is no drawing " + path);
        return all;
    }

    static engine::Size sizeOfDrawing(const fs::path& drawing, const Words& words)
    {
        const std::string text = readAll(drawing);
        // Looks only in front of the first ">", so the svg tag must be the first tag of the file.
        // The space before the name keeps "stroke-width" from matching. Units are ignored: "24px"
        // gives 24.
        const auto read = [&text](const char* attribute) {
            const std::size_t at = text.find(attribute);
            return at == text.npos || at > text.find('>')
                ? 0.0f
                : std::strtof(&text[at + std::strlen(attribute)], nullptr);
        };
        const engine::Size size{ read(" width=\""), read(" height=\"") };
        if (size.width <= 0 || size.height <= 0)
            words.fail(drawing.string() + " does not tell its width and height");
        return size;
    }

    static engine::Rect readRect(Words& words)
    {
        const int x = words.number("the left side"), y = words.number("the upper side");
        const int width = words.number("a width"), height = words.number("a height");
        return { static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height) };
    }

    static void readSize(Words& words, float& width, float& height)
    {
        width = static_cast<float>(words.number("a width"));
        // Without a second number the height is left alone. readLayer starts it at 0 and then
        // derives it from the width.
        if (words.isNumber())
            height = static_cast<float>(words.number("a height"));
    }

    // One width for all sides, or left, top, right and bottom.
    static engine::NineSlice::Insets readSlices(Words& words)
    {
        const auto read = [&words] { return static_cast<float>(words.number("the width of a border")); };
        engine::NineSlice::Insets slices{};
        // "slice 8" makes all four borders 8. "slice 8 4 8 6" means left 8, top 4, right 8 and
        // bottom 6; a second number calls for the other two as well.
        slices.left = slices.top = slices.right = slices.bottom = read();
        if (words.isNumber()) {
            slices.top = read();
            slices.right = read();
            slices.bottom = read();
        }
        return slices;
    }

    static inline const std::string spriteFolder = "game_data/sprite/";

    Source source_;
    fs::path drawings_;
    // The stylesheet rules of each theme, ready to be joined.
    std::map<std::string, std::string> themes_;
    std::map<std::string, std::vector<PictureLayer>> figures_;
    // The last one is the sheet that is being filled.
    std::vector<PictureSheet> sheets_;
    std::string sprite_;
};

} // namespace

const Pictures& Pictures::of(const Folders& folders)
{
    // Built on the first call, with the folders of that call. Later calls get the same object,
    // whatever folders they pass.
    static const Pictures pictures(folders);
    return pictures;
}

Pictures::Pictures(const Folders& folders)
{
    const fs::path folder = folders.source / "pictures";
    std::vector<fs::path> lists;
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().extension() == ".list")
            lists.push_back(file.path());
    // A directory has no fixed order. Sorting keeps the order of sheets and sprite files the same
    // on each run, and controls refer to sprites by their place.
    std::sort(lists.begin(), lists.end());
    for (const fs::path& list : lists)
        for (PictureSheet& sheet : ListReader(list, folder).read())
            add(std::move(sheet));
}

// Names must differ across all lists, but numbers only within one file of one sheet.
void Pictures::add(PictureSheet sheet)
{
    std::map<std::pair<std::string, int>, int> places;
    for (std::size_t i = 0; i < sheet.pictures.size(); ++i) {
        const Picture& picture = sheet.pictures[i];
        // The sheet is appended at the end, so the present size is the place it will have. Places
        // stay right when sheets_ grows, while pointers would not.
        if (!byName_.emplace(picture.name, std::pair(sheets_.size(), i)).second)
            fail(sheet.list, picture.line, "there is another picture named " + picture.name);
        if (!places.emplace(std::pair(picture.file, picture.index), i).second)
            fail(sheet.list, picture.line, "there is another picture with this number");
        // Keeps the files in the order in which they first appear. That order becomes the sprite
        // list of the templates.
        if (picture.file.ends_with(".sprite")
            && std::find(spriteFiles_.begin(), spriteFiles_.end(), picture.file) == spriteFiles_.end())
            spriteFiles_.push_back(picture.file);
    }
    sheets_.push_back(std::move(sheet));
}

// Gives nullptr for an unknown name.
const Picture* Pictures::find(const std::string& name) const
{
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : &sheets_[found->second.first].pictures[found->second.second];
}

} // namespace pack

/*
 * Draws the pictures of each sheet, packs them into PNG files and writes the sprite files that say
 * where every frame lies. packSheet leaves a sheet alone while its fingerprint is unchanged.
 * Otherwise drawAll makes the pieces in several threads, writeSheets gives them their places and
 * writes the images, and a SpriteWriter for each sprite file turns the same pieces into text. The
 * order matters: the writer needs the sheet, x and y that place stores in the pieces.
 */
#include "tools/pack/Pictures.h"

#include <algorithm>
#include <atomic>
#include <set>
#include <thread>

namespace pack {

namespace {

constexpr int largestSide = 2048, gap = 2;

// One drawing on its way to a sheet.
struct Piece {
    // Points into the sheet's own list, which must outlive the piece and stay unchanged.
    const Picture* picture = nullptr;
    std::size_t frame = 0;
    engine::Pixels pixels;
    engine::Pixels english; // when its words are others
    int left = 0, top = 0; // what was cut off its transparent sides
    // Set by place; they stay 0 for a picture with a PNG of its own.
    int sheet = 0, x = 0, y = 0;
};

// Passing an earlier result as sum continues it: hash(b, hash(a)) equals hash(a + b). So several
// texts make one number, and their order counts.
std::uint64_t hash(const std::string& text, std::uint64_t sum = 0xCBF29CE484222325)
{
    for (const unsigned char c : text)
        sum = (sum ^ c) * 0x100000001B3;
    return sum;
}

// Changes when anything does that the sheet is made from, this program among it.
std::string fingerprint(const PictureSheet& sheet, const std::string& look)
{
    // On Linux this path is the running program itself. It is read once for all sheets, and a
    // rebuilt tool draws everything again.
    static const std::uint64_t program = hash(readAll("/proc/self/exe"));
    std::uint64_t sum = hash(readAll(sheet.list), hash(look, program));
    for (const Picture& picture : sheet.pictures)
        for (const PictureLayer& layer : picture.layers) {
            sum = hash(layer.colors, sum);
            for (const fs::path& drawing : layer.drawings)
                sum = hash(readAll(drawing), sum);
        }
    return std::to_string(sum);
}

// The right and bottom edges are exclusive: left 10 and right 30 give a width of 20.
engine::Pixels partOf(const engine::Pixels& all, int left, int top, int right, int bottom)
{
    engine::Pixels part{ right - left, bottom - top, {} };
    for (int y = top; y < bottom; ++y)
        part.rgba.insert(part.rgba.end(), all.at(left, y), all.at(left, y) + part.width * 4);
    return part;
}

// The box encloses what is visible in either language, so both versions keep the same size and fit
// the same place on the sheet. What was cut off at the left and top is remembered, because
// addModule needs it to put the frame back where it was.
void cutTransparentSides(Piece& piece)
{
    const engine::Pixels &all = piece.pixels, &english = piece.english;
    int left = all.width, top = all.height, right = 0, bottom = 0;
    for (int y = 0; y < all.height; ++y)
        for (int x = 0; x < all.width; ++x)
            if (all.at(x, y)[3] || (english.width && english.at(x, y)[3])) {
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x + 1);
                bottom = std::max(bottom, y + 1);
            }
    // Nothing is visible, so left still equals the width and right is 0. One transparent pixel is
    // kept, so that the frame still has an area to refer to.
    if (left >= right)
        left = top = 0, right = bottom = 1;
    piece.left = left;
    piece.top = top;
    piece.pixels = partOf(all, left, top, right, bottom);
    if (english.width)
        piece.english = partOf(english, left, top, right, bottom);
}

std::vector<Piece> drawAll(const PictureSheet& sheet, const std::string& look)
{
    std::vector<Piece> pieces;
    for (const Picture& picture : sheet.pictures)
        for (std::size_t i = 0; !picture.layers.empty() && i < picture.layers.front().drawings.size(); ++i)
            pieces.push_back({ &picture, i, {}, {} });
    // Each worker takes the next free index, so no two touch the same piece, and the vector must
    // not grow while they run. Several calls of draw go on at once.
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < pieces.size();) {
            const Picture& picture = *pieces[i].picture;
            pieces[i].pixels = draw(picture, pieces[i].frame, look, Language::Chinese);
            if (picture.isTranslated())
                pieces[i].english = draw(picture, pieces[i].frame, look, Language::English);
            // Still pictures keep their size: controls ask for it.
            if (picture.isAnimated())
                cutTransparentSides(pieces[i]);
        }
    };
    std::vector<std::jthread> workers;
    // hardware_concurrency may return 0 when the number is unknown; one worker is started even
    // then.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back(work);
    // Destroying a jthread waits for its end. This must happen before the return, since pieces
    // would otherwise be handed over before the workers, as local variables, are destroyed.
    workers.clear();
    return pieces;
}

// Puts the pieces into rows, the highest first, and returns the size of each sheet.
std::vector<engine::Pixels> place(const PictureSheet& sheet, std::vector<Piece>& pieces)
{
    std::vector<Piece*> order;
    for (Piece& piece : pieces)
        if (!piece.picture->file.ends_with(".png"))
            order.push_back(&piece);
    // With falling heights the first piece of a row sets its height, and little room is lost below
    // the others. Equal heights keep the order of the list, so the layout is the same in every
    // run.
    std::stable_sort(order.begin(), order.end(),
        [](const Piece* a, const Piece* b) { return a->pixels.height > b->pixels.height; });
    std::vector<engine::Pixels> sheets;
    int x = 0, y = 0, rowHeight = 0;
    for (Piece* piece : order) {
        const auto& [width, height, rgba] = piece->pixels;
        if (width > largestSide || height > largestSide)
            fail(sheet.list, piece->picture->line, "the picture is larger than a sheet");
        // At x = 2000 a piece 60 wide would end at 2060, beyond 2048, so it begins a new row 2
        // pixels below the highest piece of this one.
        if (x + width > largestSide) {
            x = 0;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        // Also makes the first sheet. Earlier sheets are not tried again, even if a smaller piece
        // would still fit there.
        if (sheets.empty() || y + height > largestSide) {
            sheets.emplace_back();
            x = y = rowHeight = 0;
        }
        piece->sheet = static_cast<int>(sheets.size()) - 1;
        piece->x = x;
        piece->y = y;
        x += width + gap;
        rowHeight = std::max(rowHeight, height);
        // A sheet is only as large as its outermost pieces, without the gap behind them.
        sheets.back().width = std::max(sheets.back().width, piece->x + width);
        sheets.back().height = std::max(sheets.back().height, piece->y + height);
    }
    return sheets;
}

std::string sheetName(const PictureSheet& sheet, int number)
{
    // The first sheet has no number: "ui.png" is followed by "ui-2.png".
    return sheet.file + (number ? "-" + std::to_string(number + 1) : "") + ".png";
}

void write(const Folders& folders, const std::string& file, const engine::Pixels& pixels)
{
    const fs::path path = folders.game / file;
    fs::create_directories(path.parent_path());
    if (!engine::writePng(path.string(), pixels))
        fail(path, 0, "cannot be written");
}

void copy(const engine::Pixels& pixels, engine::Pixels& sheet, const Piece& piece)
{
    for (int y = 0; y < pixels.height; ++y)
        std::copy_n(pixels.at(0, y), pixels.width * 4, sheet.at(piece.x, piece.y + y));
}

// A sheet with words on it is there once more for players who read English, in a folder of its own.
void writeSheets(const Folders& folders, const PictureSheet& sheet, std::vector<Piece>& pieces)
{
    std::vector<engine::Pixels> sheets = place(sheet, pieces);
    // place has only set the sizes. The new bytes are zero, so whatever no piece covers stays
    // transparent.
    for (engine::Pixels& pixels : sheets)
        pixels.rgba.resize(static_cast<std::size_t>(pixels.width) * pixels.height * 4);
    for (const Piece& piece : pieces)
        if (piece.picture->hasOwnFile())
            write(folders, piece.picture->file, piece.pixels);
        else
            copy(piece.pixels, sheets[piece.sheet], piece);
    std::set<int> withWords;
    for (std::size_t i = 0; i < sheets.size(); ++i)
        write(folders, sheetName(sheet, static_cast<int>(i)), sheets[i]);
    // This has to wait until the Chinese sheets are written, because the English pieces overwrite
    // them in the same buffers. Pieces without words stay as they are, and since the places are
    // the same, one sprite file serves both versions.
    for (const Piece& piece : pieces)
        if (piece.english.width) {
            copy(piece.english, sheets[piece.sheet], piece);
            withWords.insert(piece.sheet);
        }
    for (const int i : withWords)
        write(folders, "english/" + sheetName(sheet, i), sheets[i]);
}

// Writes the sprite file that holds some of a sheet's pictures.
class SpriteWriter {
public:
    SpriteWriter(const PictureSheet& sheet, const std::string& file)
        : sheet_(sheet)
        , file_(file)
    {
    }

    // Frames come first, because addAnimation looks up their numbers in framesOf_. Text and
    // counters pile up in the members, so a writer is good for one call.
    std::string write(const std::vector<Piece>& pieces)
    {
        for (const Piece& piece : pieces)
            if (piece.picture->file == file_)
                addFrame(piece);
        std::vector<const Picture*> pictures;
        for (const Picture& picture : sheet_.pictures)
            if (picture.file == file_)
                pictures.push_back(&picture);
        // addAnimation can only fill numbers upwards, so the lowest index must come first.
        std::sort(pictures.begin(), pictures.end(),
            [](const Picture* a, const Picture* b) { return a->index < b->index; });
        for (const Picture* picture : pictures)
            addAnimation(*picture);
        return text();
    }

private:
    static std::string words(std::initializer_list<int> numbers)
    {
        std::string result;
        for (const int number : numbers)
            result += " " + std::to_string(number);
        return result;
    }

    // Returns the image's number in the sprite file and adds it at its first use. Names count from
    // the folder of the sprite file: for "ui/a.sprite" the sheet "ui/b/c.png" becomes "b\c.png".
    int imageOf(const Piece& piece)
    {
        const std::string folder = file_.substr(0, file_.rfind('/') + 1);
        std::string name = sheetName(sheet_, piece.sheet);
        if (!name.starts_with(folder))
            fail(sheet_.list, piece.picture->line, "its sheet must lie beside or below the sprite file");
        name = name.substr(folder.size());
        std::replace(name.begin(), name.end(), '/', '\\');
        const auto found = std::find(images_.begin(), images_.end(), name);
        if (found != images_.end())
            return static_cast<int>(found - images_.begin());
        images_.push_back(name);
        return static_cast<int>(images_.size()) - 1;
    }

    // A rectangle of the piece, placed around the middle of the picture.
    void addModule(const Piece& piece, float x, float y, float width, float height)
    {
        const int left = static_cast<int>(x), top = static_cast<int>(y);
        modules_ += "MD" + words({ moduleCount_ }) + " MD_IMAGE"
            + words({ imageOf(piece), piece.x + left, piece.y + top, static_cast<int>(width),
                static_cast<int>(height) })
            + "\n";
        // The middle is that of the whole picture, before its sides were cut. With a width of 100
        // and 10 columns cut off at the left, the module begins at 10 - 50 = -40.
        const engine::Size whole = piece.picture->size;
        frames_ += "FM"
            + words({ moduleCount_, piece.left + left - static_cast<int>(whole.width) / 2,
                piece.top + top - static_cast<int>(whole.height) / 2 })
            + "\n";
        ++moduleCount_;
    }

    void addFrame(const Piece& piece)
    {
        framesOf_[piece.picture->name].push_back(frameCount_);
        frames_ += "FRAME \"" + piece.picture->name + "\" {" + words({ frameCount_++ }) + "\n";
        const auto width = static_cast<float>(piece.pixels.width);
        const auto height = static_cast<float>(piece.pixels.height);
        if (const auto& slices = piece.picture->slices; slices && !piece.picture->isStretched) {
            // Stretched pictures find their borders by the corners of nine modules.
            const float x[] = { 0, slices->left, width - slices->right, width };
            const float y[] = { 0, slices->top, height - slices->bottom, height };
            for (int row = 0; row < 3; ++row)
                for (int column = 0; column < 3; ++column)
                    addModule(piece, x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
        } else {
            addModule(piece, 0, 0, width, height);
        }
        frames_ += "}\n";
    }

    void addAnimation(const Picture& picture)
    {
        // Indexes 0 and 3 get empty animations 1 and 2 between them, so that an animation's place
        // in the file equals its index.
        for (; animationCount_ < picture.index; ++animationCount_) // numbers that nobody uses
            animations_ +=
                "ANIM \"\" {" + words({ animationCount_ }) + "\nAF" + words({ -1, 1, 0, 0 }) + "\n}\n";
        const bool isMirrored = !picture.mirrored.empty();
        animations_ += "ANIM \"" + picture.name + "\" {" + words({ animationCount_++ }) + "\n";
        // A mirrored picture borrows the frames of the one it names and flips them. That one must
        // be in the same sprite file, as framesOf_ knows no others; an unknown name gives an
        // animation without frames.
        for (const int frame : framesOf_[isMirrored ? picture.mirrored : picture.name])
            animations_ +=
                "AF" + words({ frame, picture.time, 0, 0 }) + (isMirrored ? " +FLIP_X" : "") + "\n";
        animations_ += "}\n";
    }

    // Comes last, since the header needs the final counts and images_ fills up only while modules
    // are added.
    std::string text() const
    {
        std::string result = "VERSION 1\n// Images:" + words({ static_cast<int>(images_.size()) })
            + " Modules:" + words({ moduleCount_ }) + " Frames:" + words({ frameCount_ })
            + " Anims:" + words({ animationCount_ }) + "\n";
        for (std::size_t i = 0; i < images_.size(); ++i)
            result += "IMAGE " + std::to_string(i) + " \".\\" + images_[i] + "\" TRANSP 0\n";
        return result + "MODULES {\n" + modules_ + "}\n" + frames_ + animations_ + "SPRITE_END\n";
    }

    // Both references belong to the caller and must outlive the writer.
    const PictureSheet& sheet_;
    const std::string& file_;
    std::vector<std::string> images_;
    std::map<std::string, std::vector<int>> framesOf_;
    std::string modules_, frames_, animations_;
    int moduleCount_ = 0, frameCount_ = 0, animationCount_ = 0;
};

void packSheet(const Folders& folders, const PictureSheet& sheet, const std::string& look)
{
    const fs::path drawn = folders.game.parent_path() / "drawn" / fs::path(sheet.file).filename();
    const std::string now = fingerprint(sheet, look);
    if (fs::exists(drawn) && readAll(drawn) == now)
        return;
    std::vector<Piece> pieces = drawAll(sheet, look);
    writeSheets(folders, sheet, pieces);
    // Many pictures share a sprite file; the set makes sure that each is written once.
    std::set<std::string> files;
    for (const Picture& picture : sheet.pictures)
        if (picture.file.ends_with(".sprite"))
            files.insert(picture.file);
    for (const std::string& file : files)
        writeIfChanged(folders.game / file, SpriteWriter(sheet, file).write(pieces));
    // Stored after everything else, so a run that stops halfway draws the sheet again next time.
    writeIfChanged(drawn, now);
}

} // namespace

void packPictures(const Folders& folders)
{
    // The style goes into the fingerprint as well as the drawing, so a change in it renews every
    // sheet.
    const std::string look = readAll(folders.source / "pictures/look.css");
    for (const PictureSheet& sheet : Pictures::of(folders).sheets())
        packSheet(folders, sheet, look);
}

} // namespace pack

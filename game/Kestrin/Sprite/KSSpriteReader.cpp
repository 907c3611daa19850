/*
 * Parses the text of a sprite file into the lists of a sprite. read() takes the announced counts,
 * then looks at the word under the cursor and hands the block to the matching method, which
 * returns the cursor behind it. Modules look up their images, frames their modules and steps their
 * frames while they are read, so the blocks must stand in that order; a reference to something
 * that comes later stays null. The cursors point into the text of the file, which must not change
 * meanwhile.
 */
#include "game/Kestrin/Sprite/KSSpriteReader.h"

#include "game/Kestrin/KSUtils.h"
#include "game/Kestrin/Sprite/Elements.h"
#include "game/base/Check.h"

#include <algorithm>
#include <limits>

namespace Kestrin {

using engine::log;
using engine::LogLevel;
using engine::make;

static bool at(const char* cursor, const char* key)
{
    return KSUtils::checkBeginingWithKey(cursor, key);
}

// A count that is missing sets no limit.
static int announced(const char* cursor, const char* key)
{
    int count = std::numeric_limits<int>::max();
    KSUtils::analyzeIntAfterKey(count, cursor, key);
    return count;
}

// Stops a list at its announced count: with 3 frames announced and 5 in the file, the first 3 are
// kept.
template <class T> static bool isRoom(const Elements<T>& elements, int announced)
{
    return static_cast<int>(elements.size()) < announced;
}

static void compare(std::size_t read, int announced, const char* what)
{
    // A count that was not announced is not compared. A difference is only logged, and the sprite
    // is kept.
    if (announced != std::numeric_limits<int>::max() && static_cast<long>(read) != announced)
        log(LogLevel::Error, "%s count does not match the comment.", what);
}

bool KSSpriteReader::read(const std::string& mapName, const std::string& imageFile)
{
    std::string version;
    Cursor cursor = KSUtils::analyzeCharAfterKey(version, file_.text.c_str(), "VERSION");
    // The end mark is looked for before anything is added, so a text that was cut off leaves the
    // lists untouched.
    if (!KSUtils::findPointAfterKey(cursor, "SPRITE_END")) {
        log(LogLevel::Error, "Data of sprite is invalid %s", file_.path.c_str());
        return false;
    }
    images_ = announced(cursor, "Images:");
    modules_ = announced(cursor, "Modules:");
    frames_ = announced(cursor, "Frames:");
    animations_ = announced(cursor, "Anims:");

    while ((cursor = KSUtils::skipComment(cursor)) && *cursor && !at(cursor, "SPRITE_END")) {
        if (at(cursor, "IMAGE") && isRoom(sprite_.images_, images_)) {
            cursor = analyzeImages(cursor);
            // Follows each group of images, so the choice is made before the blocks behind it are
            // read.
            sprite_.selectImages(mapName, imageFile);
        } else if (at(cursor, "MODULES")) {
            cursor = analyzeModules(cursor);
        } else if (at(cursor, "MAPPING")) {
            cursor = analyzeMapping(cursor);
        } else if (at(cursor, "FRAME") && isRoom(sprite_.frames_, frames_)) {
            cursor = analyzeFrame(cursor);
        } else if (at(cursor, "ANIM") && isRoom(sprite_.animations_, animations_)) {
            cursor = analyzeAnimation(cursor);
        } else if (const Cursor other = sprite_.analyzeOther(cursor)) {
            cursor = other;
        } else {
            // Unknown lines are passed over one by one, which also keeps the loop moving.
            cursor = KSUtils::skipLine(cursor);
        }
    }
    compare(sprite_.images_.size(), images_, "Image");
    compare(sprite_.modules_.size(), modules_, "Module");
    compare(sprite_.frames_.size(), frames_, "Frame");
    compare(sprite_.animations_.size(), animations_, "Animation");
    return true;
}

// The comma fold works from left to right, so the arguments must be given in the order of the
// numbers in the file.
template <class... Numbers> static const char* readNumbers(const char* cursor, Numbers&... numbers)
{
    ((cursor = KSUtils::analyzeIntUntilSpace(numbers, cursor)), ...);
    return KSUtils::skipSpace(cursor);
}

// Flags stand behind an entry, each as a word of its own.
static const char* readFlags(const char* cursor, bool& flipX, bool& flipY, bool& quarterTurn)
{
    for (; at(cursor, "+"); cursor = KSUtils::skipSpace(KSUtils::findSpace(cursor))) {
        // Flags add up: "+FLIP_X +ROT_90" sets two of them. Other words with a plus are skipped.
        flipX |= at(cursor, "+FLIP_X");
        flipY |= at(cursor, "+FLIP_Y");
        quarterTurn |= at(cursor, "+ROT_90");
    }
    return cursor;
}

static bool isNewBlock(const char* cursor)
{
    return at(cursor, "MODULES") || at(cursor, "FRAME") || at(cursor, "ANIM") || at(cursor, "SPRITE_END");
}

// Reads entries up to the closing brace. `readEntry` reads what stands behind the key and returns where it
// ended.
template <class ReadEntry>
static const char* readEntries(const char* cursor, const char* key, ReadEntry readEntry)
{
    while ((cursor = KSUtils::skipComment(cursor)) && *cursor && *cursor != '}') {
        // The cursor stays on the word that opens the next block, so read() can go on there and
        // only the missing brace is lost.
        if (isNewBlock(cursor)) {
            log(LogLevel::Error, "A block of a sprite has no closing brace.");
            return cursor;
        }
        const bool isEntry = at(cursor, key);
        cursor = isEntry ? readEntry(KSUtils::findPointAfterKey(cursor, key)) : KSUtils::skipLine(cursor);
    }
    // Steps over the closing brace; at the end of the text there is nothing to step over.
    return cursor && *cursor ? cursor + 1 : cursor;
}

KSSpriteReader::Cursor KSSpriteReader::analyzeImages(Cursor cursor)
{
    while (at(cursor, "IMAGE") && isRoom(sprite_.images_, images_)) {
        std::string path;
        cursor = KSUtils::skipSpace(KSUtils::analyzeString(path, cursor));
        // The number behind TRANSP is read only to get past it.
        if (int unused = 0; at(cursor, "TRANSP"))
            cursor = readNumbers(KSUtils::findSpace(cursor), unused);
        // Images have no id in the file: they are numbered from 0 in their order, and modules
        // refer to them by that number.
        sprite_.images_.push_back(
            make<KSSpriteImage>(static_cast<int>(sprite_.images_.size()), file_.besideDot(path)));
        cursor = KSUtils::skipComment(cursor);
    }
    return cursor;
}

KSSpriteReader::Cursor KSSpriteReader::analyzeModules(Cursor cursor)
{
    return readEntries(KSUtils::findPointAfterKey(cursor, "{"), "MD", [this](Cursor entry) {
        KSSpriteModule::Data data;
        entry = readNumbers(entry, data.id);
        // "MD 5 MD_IMAGE 0 10 20 30 40" is module 5, cut from image 0 at 10, 20 with a size of 30
        // by 40. Without MD_IMAGE the rectangle stays empty.
        if (at(entry, "MD_IMAGE"))
            entry =
                readNumbers(KSUtils::findSpace(entry), data.imageId, data.x, data.y, data.width, data.height);
        if (at(entry, "\""))
            entry = KSUtils::analyzeString(data.name, entry);
        // The entry is read even when there is no room, because the cursor has to get behind it.
        if (isRoom(sprite_.modules_, modules_)) {
            // Has to come before the data is moved away in the next statement.
            KSSpriteImage* image = elementWith(sprite_.images_, &KSSpriteImage::getImageId, data.imageId);
            sprite_.modules_.push_back(make<KSSpriteModule>(std::move(data), image));
        }
        return entry;
    });
}

// MAPPING image { MP module module ... }: while the image is selected, the second module stands for the
// first.
KSSpriteReader::Cursor KSSpriteReader::analyzeMapping(Cursor cursor)
{
    int image = 0;
    cursor = KSUtils::analyzeIntAfterKey(image, cursor, "MAPPING");
    auto& mapping = sprite_.mappings_[image];
    return readEntries(KSUtils::findPointAfterKey(cursor, "{"), "MP", [&mapping](Cursor entry) {
        int from = 0, to = 0;
        entry = readNumbers(entry, from, to);
        // A later entry for the same module replaces the earlier one.
        mapping[from] = to;
        return entry;
    });
}

KSSpriteReader::Cursor KSSpriteReader::analyzeFrame(Cursor cursor)
{
    std::string name;
    int id = 0;
    cursor = KSUtils::analyzeString(name, cursor);
    // The id is the first number behind the brace; the entries follow it.
    cursor = KSUtils::analyzeIntAfterKey(id, cursor, "{");
    Elements<KSSpriteFrameM> modules;
    cursor = readEntries(cursor, "FM", [&](Cursor entry) {
        KSSpriteFrameM::Data data;
        entry = readNumbers(entry, data.moduleId, data.x, data.y);
        entry = readFlags(entry, data.flipX, data.flipY, data.quarterTurn);
        modules.push_back(make<KSSpriteFrameM>(data, sprite_.getSpriteModuleById(data.moduleId)));
        return entry;
    });
    sprite_.frames_.push_back(make<KSSpriteFrame>(id, name, std::move(modules)));
    return cursor;
}

KSSpriteReader::Cursor KSSpriteReader::analyzeAnimation(Cursor cursor)
{
    std::string name;
    int id = 0;
    cursor = KSUtils::analyzeString(name, cursor);
    cursor = KSUtils::analyzeIntAfterKey(id, cursor, "{");
    Elements<KSSpriteAnimationF> steps;
    cursor = readEntries(cursor, "AF", [&](Cursor entry) {
        KSSpriteAnimationF::Data data;
        // Read so that the cursor gets past the flag, then dropped, as a step has no field for it.
        bool quarterTurn = false;
        entry = readNumbers(entry, data.frameId, data.time, data.x, data.y);
        entry = readFlags(entry, data.flipX, data.flipY, quarterTurn);
        // A negative time becomes an empty step. Playing subtracts the time from the frames to
        // spend, so a negative one would add frames.
        data.time = std::max(data.time, 0);
        // A step whose frame is unknown is kept: it takes its time but has no node to show.
        KSSpriteFrame* frame = elementWith(sprite_.frames_, &KSSpriteFrame::getFrameId, data.frameId);
        steps.push_back(make<KSSpriteAnimationF>(data, frame));
        return entry;
    });
    GAME_CHECK(!steps.empty(), "No AnimationFrame in animation.");
    sprite_.animations_.push_back(make<KSSpriteAnimation>(id, name, std::move(steps)));
    return cursor;
}

} // namespace Kestrin

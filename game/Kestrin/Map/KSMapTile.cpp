/*
 * Adds a tileset block to what a sprite file can hold. The block gives the tiles' size and type
 * and a palette, a flat list of ids that is looked up by row and column. Each parsing step returns
 * the cursor from which the next one goes on, and null ends the parsing.
 */
#include "game/Kestrin/Map/KSMapTile.h"

#include "game/Kestrin/KSUtils.h"
#include "game/base/Check.h"

namespace Kestrin {

static constexpr int emptyEntry = 0xFFFF, largestSide = 4096;

static bool at(const char* cursor, const char* key)
{
    return KSUtils::checkBeginingWithKey(cursor, key);
}

bool KSMapTile::initWithSpriteFile(const std::string& path, const std::string& animation)
{
    return GAME_CHECK(animation.empty(), "Cannot init KSMapTile with animation.")
        && KSSprite::initWithSpriteFile(path);
}

void KSMapTile::changeAnimation(KSSpriteAnimation*)
{
    engine::log(engine::LogLevel::Error, "Cannot change animation for KSMapTile.");
}

int KSMapTile::tileAt(int row, int column) const
{
    // With 8 columns, row 2 and column 3 give index 19. A negative argument makes the index
    // meaningless, so the signs are tested before it is used.
    const std::size_t index = static_cast<std::size_t>(row) * columns_ + column;
    return row >= 0 && column >= 0 && index < palette_.size() ? palette_[index] : -1;
}

engine::Texture* KSMapTile::getTileTexture() const
{
    KSSpriteImage* const image = getImageByIndex(0);
    return image ? image->getTexture() : nullptr;
}

// Only the first tileset with a palette counts.
const char* KSMapTile::analyzeOther(const char* cursor)
{
    if (!at(cursor, "TILESET"))
        return nullptr;
    // A later block is stepped over as a whole; the cursor returned still tells the caller that
    // the block was known.
    return palette_.empty() ? analyzeTileset(cursor) : KSUtils::skipContent(cursor);
}

const char* KSMapTile::analyzeTileset(const char* cursor)
{
    cursor = KSUtils::findPointAfterKey(cursor, "{");
    while ((cursor = KSUtils::skipComment(cursor)) && *cursor && *cursor != '}') {
        if (at(cursor, "TILE_SIZE")) {
            cursor = KSUtils::analyzeIntAfterKey(width_, cursor, "TILE_SIZE");
            cursor = KSUtils::analyzeIntUntilSpace(height_, cursor);
        } else if (at(cursor, "TILE_TYPE")) {
            std::string type;
            cursor = KSUtils::analyzeCharAfterKey(type, cursor, "TILE_TYPE");
            // An unknown word becomes None, which KSMap refuses to draw.
            type_ = type == "MODULE" ? Module : type == "FRAME" ? Frame : type == "ANIM" ? Animation : None;
        } else if (at(cursor, "TILESET_PALETTE")) {
            cursor = analyzePalette(cursor);
        } else if (at(cursor, "TILESET_MASK")) {
            // Skipped with its braces, as its closing one would otherwise end the loop.
            cursor = KSUtils::skipContent(cursor);
        } else {
            cursor = KSUtils::skipLine(cursor);
        }
    }
    // Steps over the closing brace, but never past the NUL of a text that ends too early.
    return cursor && *cursor ? cursor + 1 : cursor;
}

const char* KSMapTile::analyzePalette(const char* cursor)
{
    // Taken first, as it bounds the loop below and lets surplus numbers be skipped.
    const char* const end = KSUtils::skipContent(cursor);
    cursor = KSUtils::analyzeIntAfterKey(columns_, cursor, "PALETTE_SIZE");
    cursor = KSUtils::analyzeIntUntilSpace(rows_, cursor);
    if (columns_ < 0 || rows_ < 0 || columns_ > largestSide || rows_ > largestSide)
        columns_ = rows_ = 0;
    for (int left = columns_ * rows_; left > 0 && cursor && cursor < end; --left) {
        int id = emptyEntry;
        cursor = KSUtils::analyzeIntUntilSpace(id, cursor);
        // The empty mark 65535 becomes -1, so that callers need to test just the sign.
        palette_.push_back(id == emptyEntry ? -1 : id);
    }
    return end;
}

} // namespace Kestrin

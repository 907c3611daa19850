/*
 * Builds a grid of tile nodes from a map file. The text names a tileset, which is loaded first,
 * and gives the grid's size; then one pass adds a child for each filled cell and a second pass
 * mirrors some of them. The second finds a tile by its tag, the cell number, so it has to run
 * after the first. Loading ahead parses the same file but makes no nodes.
 */
#include "game/Kestrin/Map/KSMap.h"

#include "game/Kestrin/KSUtils.h"
#include "game/Kestrin/TextFile.h"
#include "game/base/Check.h"

namespace Kestrin {

using engine::log;
using engine::LogLevel;
using engine::make;
using engine::RefPtr;

static constexpr unsigned emptyCell = 0xFFFFFFFF;
static constexpr int largestSide = 4096;
static constexpr unsigned flippedX = 1, flippedY = 2;

RefPtr<KSMap> KSMap::mapWithMapFile(const std::string& path)
{
    auto map = make<KSMap>();
    return map->initWithMapFile(path) ? map : nullptr;
}

// Behind the opening brace; null when the file is no map.
static const char* contentOf(const TextFile& file)
{
    // The result points into file.text, so the TextFile must outlive each cursor taken from it.
    const char* content = KSUtils::findPointAfterKey(file.text.c_str(), "{");
    if (KSUtils::findPointAfterKey(content, "}"))
        return content;
    log(LogLevel::Error, "Data of map is invalid %s", file.path.c_str());
    return nullptr;
}

static RefPtr<KSMapTile> loadTiles(const TextFile& file, const char* content)
{
    std::string path;
    KSUtils::analyzeStringAfterKey(path, content, "TILESET");
    auto tiles = make<KSMapTile>();
    return GAME_CHECK(tiles->initWithSpriteFile(file.besideDot(path)), "Cannot load tileset.") ? tiles
                                                                                               : nullptr;
}

int KSMap::asyncLoadSprite(const std::string& path, AsynLoadDelegate& delegate, const TextureCallback& loaded)
{
    const TextFile file(path);
    const char* content = contentOf(file);
    const auto tiles = content ? loadTiles(file, content) : nullptr;
    return tiles ? tiles->asyncLoadSprite(delegate, loaded) : 0;
}

bool KSMap::initWithMapFile(const std::string& path)
{
    const TextFile file(path);
    path_ = file.path;
    folder_ = file.folder;
    const char* content = contentOf(file);
    if (!content)
        return false;
    tiles_ = loadTiles(file, content);
    KSUtils::analyzeIntUntilSpace(rows_, KSUtils::analyzeIntAfterKey(columns_, content, "MAP_SIZE"));
    // A map without tiles or with a size out of range still counts as loaded, but stays empty. The
    // limit keeps rows_ * columns_ at 4096 * 4096 = 16777216 or less, which fits an int.
    if (!tiles_ || rows_ < 0 || columns_ < 0 || rows_ > largestSide || columns_ > largestSide)
        return true;
    setSize({ static_cast<float>(columns_) * tiles_->getTileWidth(),
        static_cast<float>(rows_) * tiles_->getTileHeight() });
    // None stands behind Frame in the enum, so a tileset without a known type ends here as well.
    if (!GAME_CHECK(tiles_->getTileType() <= KSMapTile::Frame, "Animation tile type is not supported now."))
        return true;
    addTiles(KSUtils::findPointAfterKey(content, "MAP_TILES"));
    flipTiles(KSUtils::findPointAfterKey(content, "MAP_FLAGS"));
    return true;
}

void KSMap::addTiles(const char* cursor)
{
    for (int cell = 0; cell < rows_ * columns_ && cursor && *cursor; ++cell) {
        unsigned place = emptyCell;
        cursor = KSUtils::analyzeUIntUntilSpace(place, cursor);
        // The low half is the palette's row, the high half its column: 00010002 means row 2,
        // column 1.
        const int id = place == emptyCell ? -1 : tiles_->tileAt(place & 0xFFFF, place >> 16);
        const auto tile = id < 0 ? nullptr : makeTile(id);
        if (!tile)
            continue;
        // Rows count down from the map's height. With 5 columns and 4 rows of 32 by 32 tiles, cell
        // 13 is column 3 of row 2 and lies at x = 96, y = 128 - 64 = 64.
        tile->setPosition({ static_cast<float>(cell % columns_) * tiles_->getTileWidth(),
            size().height - static_cast<float>(cell / columns_) * tiles_->getTileHeight() });
        add(tile, 0, cell);
    }
}

// A node whose upper left corner lies on its place.
RefPtr<engine::Node> KSMap::makeTile(int id) const
{
    if (tiles_->getTileType() == KSMapTile::Module) {
        const KSSpriteModule* module = tiles_->getModuleById(id);
        const engine::Picture picture = module ? module->getSpriteFrame() : engine::Picture();
        if (!picture)
            return nullptr;
        auto sprite = make<engine::Sprite>(picture);
        sprite->setAnchor({ 0, 1 });
        return sprite;
    }
    const KSSpriteFrame* frame = tiles_->getFrameById(id);
    if (!frame)
        return nullptr;
    auto node = make<engine::Node>();
    // Each module gets a new KSSpriteFrameM, so that cells with the same frame have nodes of their
    // own.
    for (const auto& placed : frame->getFrameModules())
        node->add(make<KSSpriteFrameM>(placed->data(), placed->getModule())->getSprite());
    return node;
}

void KSMap::flipTiles(const char* cursor)
{
    for (int cell = 0; cell < rows_ * columns_ && cursor && *cursor; ++cell) {
        unsigned flags = 0;
        cursor = KSUtils::analyzeUIntUntilSpace(flags, cursor);
        Node* tile = flags ? child(cell) : nullptr;
        if (!tile)
            continue;
        // A negative scale mirrors a node about its own point, which would throw the tile out of
        // its cell. A module's anchor therefore moves to the opposite corner; a frame's node moves
        // by one tile instead: 32 wide at x = 96, it goes to 128 and covers 96 to 128 again.
        const bool x = flags & flippedX, y = flags & flippedY;
        if (tiles_->getTileType() == KSMapTile::Module)
            tile->setAnchor({ x ? 1.0f : 0.0f, y ? 0.0f : 1.0f });
        else
            tile->setPosition(tile->position()
                + engine::Point{ x ? static_cast<float>(tiles_->getTileWidth()) : 0.0f,
                    y ? -static_cast<float>(tiles_->getTileHeight()) : 0.0f });
        tile->setScale(x ? -1.0f : 1.0f, y ? -1.0f : 1.0f);
    }
}

} // namespace Kestrin

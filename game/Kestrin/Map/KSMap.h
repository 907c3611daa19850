#pragma once

#include "game/Kestrin/Map/KSMapTile.h"

namespace Kestrin {

struct TextFile;

// A grid of tiles. Each is a child whose tag counts the cells row by row from the top left.
class KSMap : public engine::Node {
public:
    // Null when the file is no map.
    static engine::RefPtr<KSMap> mapWithMapFile(const std::string& path);
    bool initWithMapFile(const std::string& path);
    // Loads the picture of a map's tiles in the background; returns how many there are.
    static int asyncLoadSprite(
        const std::string& path, AsynLoadDelegate& delegate, const TextureCallback& loaded);

    const KSMapTile* getMapTile() const { return tiles_.get(); }
    int getMapRow() const { return rows_; }
    int getMapColumn() const { return columns_; }
    const std::string& getFilePath() const { return path_; }
    const std::string& getFileDir() const { return folder_; }

private:
    void addTiles(const char* cursor);
    void flipTiles(const char* cursor);
    engine::RefPtr<engine::Node> makeTile(int id) const;

    engine::RefPtr<KSMapTile> tiles_;
    std::string path_, folder_;
    int rows_ = 0, columns_ = 0;
};

} // namespace Kestrin

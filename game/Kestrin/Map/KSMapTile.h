#pragma once

#include "game/Kestrin/Sprite/KSSprite.h"

namespace Kestrin {

// The tiles of a map: a sprite file with a palette of its modules or frames.
class KSMapTile : public KSSprite {
public:
    enum TileType { Module, Frame, Animation, None };

    // Tilesets show no animation.
    void changeAnimation(KSSpriteAnimation* animation) override;

    TileType getTileType() const { return type_; }
    int getTileWidth() const { return width_; }
    int getTileHeight() const { return height_; }
    int getTileRow() const { return rows_; }
    int getTileColumn() const { return columns_; }
    // The id of the module or frame at a place of the palette; -1 when it is empty or lies outside.
    int tileAt(int row, int column) const;

protected:
    const char* analyzeOther(const char* cursor) override;

private:
    const char* analyzeTileset(const char* cursor);
    const char* analyzePalette(const char* cursor);

    TileType type_ = None;
    int width_ = 0, height_ = 0, rows_ = 0, columns_ = 0;
    std::vector<int> palette_;
};

} // namespace Kestrin

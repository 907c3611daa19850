#pragma once

#include "game/Kestrin/Sprite/KSSprite.h"

namespace Kestrin {

// The tiles of a map: a sprite file with a palette of its modules or frames.
class KSMapTile : public KSSprite {
public:
    enum TileType { Module, Frame, Animation, None };

    // Tilesets show no animation: false when one is named.
    bool initWithSpriteFile(const std::string& path, const std::string& animation = {});
    void changeAnimation(KSSpriteAnimation* animation) override;

    TileType getTileType() const { return type_; }
    int getTileWidth() const { return width_; }
    int getTileHeight() const { return height_; }
    int getTileRow() const { return rows_; }
    int getTileColumn() const { return columns_; }
    // The ids of modules or frames, row by row; -1 for an empty place.
    const std::vector<int>& getTileArray() const { return palette_; }
    // The id at a place; -1 also outside.
    int tileAt(int row, int column) const;
    engine::Texture* getTileTexture() const; // of the first image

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

#pragma once

#include "engine/draw/Sprite.h"
#include "tools/pack/Pack.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

// The lists in data/pictures tell which drawings become which pictures, and where these lie;
// data/pictures/README.md explains them.
namespace pack {

struct PictureLayer {
    std::vector<fs::path> drawings; // one, or the frames of an effect
    std::string colors; // the style sheet of its theme
    std::string words, english; // what stands for the "@" in the drawing
    std::optional<engine::Rect> place; // in the picture, from the top left; else where the first layer lies
};

struct Picture {
    std::string name;
    std::string file; // "game_data/sprite/Kit.sprite"; a picture file of its own ends in ".png"
    int index = 0; // of its animation in the sprite file
    engine::Size size;
    engine::Size canvas; // of the first drawing
    engine::Rect part; // what is shown of it
    std::vector<PictureLayer> layers;
    std::optional<engine::NineSlice::Insets> slices; // borders that keep their width when it stretches
    bool isStretched = false; // it was stretched to its size already
    int time = 1; // display frames that each drawing is shown
    std::string mirrored; // the picture that this one shows turned round
    int line = 0;

    bool hasOwnFile() const { return file.ends_with(".png"); }
    bool isTranslated() const
    {
        return std::ranges::any_of(
            layers, [](const PictureLayer& layer) { return layer.words != layer.english; });
    }
    bool isAnimated() const { return !layers.empty() && layers.front().drawings.size() > 1; }
};

// The pictures of one list share their sheets, so that a screen draws from few textures.
struct PictureSheet {
    std::string file; // without ".png"; when one is full, "-2", "-3" and so on follow
    fs::path list;
    std::vector<Picture> pictures;
};

class Pictures {
public:
    // Read once; the first slip stops the build.
    static const Pictures& of(const Folders&);

    const std::vector<PictureSheet>& sheets() const { return sheets_; }
    // Null when there is none.
    const Picture* find(const std::string& name) const;
    // In the order in which layouts count them.
    const std::vector<std::string>& spriteFiles() const { return spriteFiles_; }

private:
    explicit Pictures(const Folders&);
    void add(PictureSheet sheet);

    std::vector<PictureSheet> sheets_;
    std::map<std::string, std::pair<std::size_t, std::size_t>> byName_;
    std::vector<std::string> spriteFiles_;
};

enum class Language { Chinese, English };

// One frame of a picture. `look` is the style sheet of all drawings.
engine::Pixels draw(const Picture& picture, std::size_t frame, const std::string& look, Language language);

} // namespace pack

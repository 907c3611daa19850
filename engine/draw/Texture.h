#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

// Pixels as they are read and written by the program: RGBA8, first row on top, colours as they look at full
// opacity.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;
    std::uint8_t* at(int x, int y) { return &rgba[(static_cast<std::size_t>(y) * width + x) * 4]; }
    const std::uint8_t* at(int x, int y) const { return const_cast<Pixels*>(this)->at(x, y); }
};

// Reads a PNG; empty pixels and a line in the log when it is missing or broken.
Pixels readPicture(const std::string& path);
bool writePng(const std::string& fullPath, const Pixels& pixels);

// A picture in the memory of the graphics card.
class Texture : public Object {
public:
    explicit Texture(const Pixels& pixels);
    ~Texture() override;

    unsigned id() const { return id_; }
    int width() const { return width_; }
    int height() const { return height_; }
    // Replaces a part, (x, y) from the top left.
    void change(int x, int y, const Pixels& pixels);

    static int living();

private:
    unsigned id_ = 0;
    int width_, height_;
};

// A rectangle of a texture, in pixels from the top left.
struct Picture {
    RefPtr<Texture> texture;
    Rect area;

    Picture() = default;
    Picture(RefPtr<Texture> texture);
    Picture(RefPtr<Texture> texture, const Rect& area);
    explicit operator bool() const { return static_cast<bool>(texture); }
    Size size() const { return { area.width, area.height }; }
};

// The textures of the picture files that are in use.
class Textures {
public:
    Textures();
    ~Textures();

    // Null when the file is missing or broken.
    RefPtr<Texture> load(const std::string& path);
    // Reads the file on another thread and calls back on the main thread, with null when there is none.
    void loadInBackground(const std::string& path, Callback<Texture*> done);
    void dropUnused();
    std::size_t count() const { return textures_.size(); }
    // By their paths.
    const std::unordered_map<std::string, RefPtr<Texture>>& all() const { return textures_; }

    // Hands over what the background thread has read; the frame calls it.
    void deliverLoaded();

private:
    struct Reading;
    RefPtr<Texture> keep(const std::string& path, const Pixels& pixels);

    std::unordered_map<std::string, RefPtr<Texture>> textures_;
    std::vector<std::shared_ptr<Reading>> readings_;
};

Textures& textures();

} // namespace engine

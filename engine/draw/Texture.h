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

// Pixels as the graphics card takes them: every colour is multiplied by its opacity.
struct Texels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;

    Texels(Pixels pixels);
    // Transparent.
    Texels(int width, int height);
};

// A picture in the memory of the graphics card.
class Texture : public Object {
public:
    explicit Texture(const Texels& texels);
    ~Texture() override;

    unsigned id() const { return id_; }
    int width() const { return width_; }
    int height() const { return height_; }
    // Replaces a part, (x, y) from the top left.
    void change(int x, int y, const Texels& texels);

    // The frame in which it was drawn last, or made. The painter counts them.
    unsigned lastUse() const { return lastUse_; }
    void use() const { lastUse_ = frame_; }
    static void countFrame() { ++frame_; }
    static unsigned frame() { return frame_; }

    static int living();

private:
    static inline unsigned frame_ = 0;

    unsigned id_ = 0;
    int width_, height_;
    mutable unsigned lastUse_ = frame_;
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

class PictureReader;

// The textures of the picture files that are in use, and of those that were.
class Textures {
public:
    static constexpr std::size_t budget = std::size_t{ 256 } << 20;

    Textures();
    ~Textures();

    // Null when the file is missing or broken, or its picture too large for the graphics card.
    RefPtr<Texture> load(const std::string& path);
    // Reads the file on another thread and calls back on the main thread, with null when there is none.
    void loadInBackground(const std::string& path, Callback<Texture*> done);
    // Until all take no more than so many bytes; those that were drawn last stay longest.
    void dropUnused(std::size_t bytes = budget);
    std::size_t count() const { return textures_.size(); }
    // By their full paths.
    const std::unordered_map<std::string, RefPtr<Texture>>& all() const { return textures_; }

    // Hands over what the background thread has read, a little in each frame; the frame calls it.
    void deliverLoaded();

private:
    struct Reading;
    RefPtr<Texture> finish(Reading& reading);
    RefPtr<Texture> keep(const std::string& fullPath, const Texels& texels);

    std::unordered_map<std::string, RefPtr<Texture>> textures_;
    std::unique_ptr<PictureReader> reader_; // from the first use on
    std::vector<std::shared_ptr<Reading>> readings_;
};

Textures& textures();

} // namespace engine

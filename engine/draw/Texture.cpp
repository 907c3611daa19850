/*
 * Turns picture files into textures and shares them by full path. Bytes become Pixels, then Texels
 * with multiplied colours, then a Texture on the graphics card. A file is read at once by load, or
 * on another thread after loadInBackground, whose callers are answered from deliverLoaded. Both
 * ways end in keep, which puts the texture into the map, and it stays there until dropUnused finds
 * that nobody else holds it.
 */
#include "engine/draw/Texture.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureReader.h"
#include "engine/draw/Png.h"
#include "engine/draw/Window.h"

#include <GLES2/gl2.h>
#include <SDL_image.h>

#include <algorithm>
#include <chrono>

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

static constexpr std::size_t pixelBytes = 4;

Pixels readPicture(const std::string& path)
{
    const std::string content = files::read(path).value_or("");
    if (Pixels sheet = readSheet(content); !sheet.rgba.empty())
        return sheet;
    // The stream reads straight from content, which has to outlive this call. The 1 lets the
    // loader close the stream, also when it fails.
    Surface surface(IMG_Load_RW(SDL_RWFromConstMem(content.data(), static_cast<int>(content.size())), 1),
        SDL_FreeSurface);
    // RGBA32 means the bytes in the order R, G, B, A on every processor, as Pixels stores them.
    if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) {
        log(LogLevel::Error, "cannot read the picture %s: %s", path.c_str(), SDL_GetError());
        return {};
    }
    Pixels pixels{ surface->w, surface->h, {} };
    const std::size_t row = pixels.width * pixelBytes;
    pixels.rgba.reserve(row * pixels.height);
    for (int y = 0; y < pixels.height; ++y) {
        // A surface may pad its rows, so pitch can exceed the bytes in use. Copying row by row
        // leaves the padding out, which Pixels::at relies on.
        const auto* start = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
        pixels.rgba.insert(pixels.rgba.end(), start, start + row);
    }
    return pixels;
}

bool writePng(const std::string& fullPath, const Pixels& pixels)
{
    return files::write(fullPath, sheetOf(pixels));
}

static int livingTextures = 0;

Texels::Texels(Pixels pixels)
    : width(pixels.width)
    , height(pixels.height)
    , rgba(std::move(pixels.rgba))
{
    // Adding 127 rounds to the nearest value: 100 at opacity 129 becomes (12900 + 127) / 255 = 51,
    // where plain division gives 50. Opaque pixels would not change and are skipped.
    for (std::size_t i = 0; i < rgba.size(); i += pixelBytes)
        if (const int opacity = rgba[i + 3]; opacity < 255)
            for (std::size_t part = i; part < i + 3; ++part)
                rgba[part] = static_cast<std::uint8_t>((rgba[part] * opacity + 127) / 255);
}

Texels::Texels(int width, int height)
    : width(width)
    , height(height)
    , rgba(pixelBytes * width * height)
{
}

Texture::Texture(const Texels& texels)
    : width_(texels.width)
    , height_(texels.height)
{
    ++livingTextures;
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    // The default filter for shrinking expects mipmaps. Without them the texture would be
    // incomplete and could not be sampled.
    for (const unsigned filter : { GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER })
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    // OpenGL ES 2 takes sizes that are no powers of two only with clamped edges.
    for (const unsigned side : { GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T })
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glTexImage2D(
        GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, texels.rgba.data());
}

Texture::~Texture()
{
    // Counted before the early return, so that living() is right for textures that outlast the
    // window too.
    --livingTextures;
    if (!hasWindow())
        return;
    // The painter hears of it while the id is still valid.
    window().painter().finish(*this);
    glDeleteTextures(1, &id_);
}

// The part has to lie inside the texture, or OpenGL refuses it. The painter finishes with the old
// content before it is overwritten.
void Texture::change(int x, int y, const Texels& texels)
{
    window().painter().finish(*this);
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexSubImage2D(
        GL_TEXTURE_2D, 0, x, y, texels.width, texels.height, GL_RGBA, GL_UNSIGNED_BYTE, texels.rgba.data());
}

int Texture::living()
{
    return livingTextures;
}

Picture::Picture(RefPtr<Texture> texture)
    : texture(std::move(texture))
{
    if (this->texture)
        area = { 0, 0, static_cast<float>(this->texture->width()),
            static_cast<float>(this->texture->height()) };
}

Picture::Picture(RefPtr<Texture> texture, const Rect& area)
    : texture(std::move(texture))
    , area(area)
{
}

// One file on its way, with everyone who waits for it. While texels is valid, the reader still
// owes a result. Otherwise texture holds the outcome, which is null after a failure.
struct Textures::Reading {
    std::string path;
    std::vector<Callback<Texture*>> done;
    std::future<Texels> texels;
    RefPtr<Texture> texture; // once the texels are taken

    bool isReady() const
    {
        // Waiting for zero seconds only asks, so the main thread does not block here.
        return !texels.valid() || texels.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
};

Textures::Textures() = default;
Textures::~Textures() = default;

RefPtr<Texture> Textures::load(const std::string& path)
{
    const std::string file = files::fullPath(path);
    if (const auto found = textures_.find(file); found != textures_.end())
        return found->second;
    for (const auto& reading : readings_)
        if (reading->path == file)
            return finish(*reading);
    return keep(file, readPicture(file));
}

static int largestSide()
{
    int side = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
    return side;
}

// A failure leaves no entry in the map, so the next load tries the file again.
RefPtr<Texture> Textures::keep(const std::string& fullPath, const Texels& texels)
{
    if (texels.rgba.empty())
        return nullptr;
    if (std::max(texels.width, texels.height) > largestSide()) {
        log(LogLevel::Error, "the picture %s is too large for the graphics card: %d x %d, and it takes %d",
            fullPath.c_str(), texels.width, texels.height, largestSide());
        return nullptr;
    }
    return textures_[fullPath] = make<Texture>(texels);
}

void Textures::loadInBackground(const std::string& path, Callback<Texture*> done)
{
    // The data folder may change while the other thread reads.
    const std::string file = files::fullPath(path);
    // A second request for the same file joins the first, and one reading serves both.
    for (const auto& reading : readings_)
        if (reading->path == file)
            return reading->done.push_back(std::move(done));
    const auto reading = std::make_shared<Reading>();
    reading->path = file;
    reading->done.push_back(std::move(done));
    readings_.push_back(reading);
    if (const auto found = textures_.find(file); found != textures_.end()) {
        // Even a texture that is already there is delivered later, so done does not run inside
        // this call. The reference held here also keeps dropUnused from removing it meanwhile.
        reading->texture = found->second;
        return;
    }
    if (!reader_)
        reader_ = std::make_unique<PictureReader>();
    reading->texels = reader_->read(file);
}

RefPtr<Texture> Textures::finish(Reading& reading)
{
    // Both load and deliverLoaded can come here for one reading. The texels are taken once, and
    // after that the stored texture is returned.
    if (reading.texels.valid())
        reading.texture = keep(reading.path, reader_->readNow(reading.path, std::move(reading.texels)));
    return reading.texture;
}

void Textures::deliverLoaded()
{
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::milliseconds share(4); // of a frame
    // The clock is checked between readings, so a single large texture can exceed the 4 ms. What
    // is left waits for the next frame.
    for (const auto end = Clock::now() + share; Clock::now() < end;) {
        const auto ready =
            std::ranges::find_if(readings_, [](const auto& reading) { return reading->isReady(); });
        if (ready == readings_.end())
            return;
        const auto reading = *ready;
        // Removed before the callbacks run, since these may request more files and so change
        // readings_. The local pointer keeps the reading alive.
        readings_.erase(ready);
        const RefPtr<Texture> texture = finish(*reading);
        for (const auto& done : reading->done)
            done(texture.get());
    }
}

void Textures::dropUnused(std::size_t bytes)
{
    const auto size = [](const Texture& texture) { return pixelBytes * texture.width() * texture.height(); };
    // Counts textures in use as well, so the total can stay above the limit when too few are
    // unused. One of 1024 x 1024 takes 4 MiB, so the default budget holds 64 of them.
    std::size_t taken = 0;
    std::vector<decltype(textures_)::iterator> unused;
    for (auto entry = textures_.begin(); entry != textures_.end(); ++entry) {
        taken += size(*entry->second);
        // The one reference is the map's own.
        if (entry->second->references() == 1)
            unused.push_back(entry);
    }
    std::ranges::sort(unused, {}, [](const auto& entry) { return entry->second->lastUse(); });
    for (const auto& entry : unused) {
        if (taken <= bytes)
            return;
        taken -= size(*entry->second);
        // Erasing from an unordered_map leaves iterators to its other entries valid, so the rest
        // of the list can still be used.
        textures_.erase(entry);
    }
}

Textures& textures()
{
    static Textures instance;
    return instance;
}

} // namespace engine

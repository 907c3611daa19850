#include "engine/draw/Texture.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Window.h"

#include <GLES2/gl2.h>
#include <SDL_image.h>

#include <chrono>
#include <future>

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

static constexpr std::size_t pixelBytes = 4;

Pixels readPicture(const std::string& path)
{
    const Surface file(IMG_Load(files::fullPath(path).c_str()), SDL_FreeSurface);
    const Surface surface(
        file ? SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!surface) {
        log(LogLevel::Error, "cannot read the picture %s: %s", path.c_str(), SDL_GetError());
        return {};
    }
    Pixels pixels{ surface->w, surface->h, {} };
    const std::size_t row = pixels.width * pixelBytes;
    pixels.rgba.reserve(row * pixels.height);
    for (int y = 0; y < pixels.height; ++y) {
        const auto* start = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
        pixels.rgba.insert(pixels.rgba.end(), start, start + row);
    }
    return pixels;
}

bool writePng(const std::string& fullPath, const Pixels& pixels)
{
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.rgba.data()), pixels.width,
            pixels.height, 8 * pixelBytes, pixels.width * pixelBytes, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    return surface && IMG_SavePNG(surface.get(), fullPath.c_str()) == 0;
}

static int livingTextures = 0;

static std::vector<std::uint8_t> premultiplied(const Pixels& pixels)
{
    auto rgba = pixels.rgba;
    for (std::size_t i = 0; i < rgba.size(); i += pixelBytes)
        for (std::size_t part = i; part < i + 3; ++part)
            rgba[part] = static_cast<std::uint8_t>((rgba[part] * rgba[i + 3] + 127) / 255);
    return rgba;
}

Texture::Texture(const Pixels& pixels)
    : width_(pixels.width)
    , height_(pixels.height)
{
    ++livingTextures;
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    for (const unsigned filter : { GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER })
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const unsigned side : { GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T })
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
        premultiplied(pixels).data());
}

Texture::~Texture()
{
    --livingTextures;
    if (!hasWindow())
        return;
    window().painter().finish(*this);
    glDeleteTextures(1, &id_);
}

void Texture::change(int x, int y, const Pixels& pixels)
{
    window().painter().finish(*this);
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
        premultiplied(pixels).data());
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

struct Textures::Reading {
    std::string path;
    std::future<Pixels> pixels;
    std::vector<Callback<Texture*>> done;
};

Textures::Textures() = default;
Textures::~Textures() = default;

RefPtr<Texture> Textures::load(const std::string& path)
{
    if (const auto found = textures_.find(path); found != textures_.end())
        return found->second;
    return keep(path, readPicture(path));
}

RefPtr<Texture> Textures::keep(const std::string& path, const Pixels& pixels)
{
    if (pixels.rgba.empty())
        return nullptr;
    auto& texture = textures_[path];
    if (!texture)
        texture = make<Texture>(pixels);
    return texture;
}

void Textures::loadInBackground(const std::string& path, Callback<Texture*> done)
{
    for (const auto& reading : readings_)
        if (reading->path == path)
            return reading->done.push_back(std::move(done));
    const auto reading = std::make_shared<Reading>();
    reading->path = path;
    reading->done.push_back(std::move(done));
    if (!textures_.count(path))
        // The data folder may change while the other thread reads.
        reading->pixels = std::async(std::launch::async, [file = files::fullPath(path)] {
            Pixels pixels = readPicture(file);
            SDL_TLSCleanup(); // what SDL noted of errors on this thread
            return pixels;
        });
    readings_.push_back(reading);
}

void Textures::deliverLoaded()
{
    const auto isReady = [](const auto& reading) {
        return !reading->pixels.valid()
            || reading->pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    const auto firstReady = std::stable_partition(readings_.begin(), readings_.end(), std::not_fn(isReady));
    const std::vector ready(firstReady, readings_.end());
    readings_.erase(firstReady, readings_.end());
    for (const auto& reading : ready) {
        const RefPtr<Texture> texture =
            reading->pixels.valid() ? keep(reading->path, reading->pixels.get()) : load(reading->path);
        for (const auto& done : reading->done)
            done(texture.get());
    }
}

void Textures::dropUnused()
{
    std::erase_if(textures_, [](const auto& entry) { return entry.second->references() == 1; });
}

Textures& textures()
{
    static Textures instance;
    return instance;
}

} // namespace engine

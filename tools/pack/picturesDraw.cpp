#include "tools/pack/Pictures.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <memory>

namespace pack {

template <class T, void (*release)(T*)> struct Releaser {
    void operator()(T* pointer) const { release(pointer); }
};
using Surface = std::unique_ptr<cairo_surface_t, Releaser<cairo_surface_t, cairo_surface_destroy>>;
using Cairo = std::unique_ptr<cairo_t, Releaser<cairo_t, cairo_destroy>>;

static void drawLayer(
    cairo_t* cairo, const fs::path& drawing, const std::string& colors, const RsvgRectangle& place)
{
    const std::string text = readAll(drawing);
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    const bool drawn = handle
        && rsvg_handle_set_stylesheet(
            handle, reinterpret_cast<const guint8*>(colors.data()), colors.size(), &error)
        && rsvg_handle_render_document(handle, cairo, &place, &error);
    if (!drawn)
        fail(drawing, 1, error ? error->message : "cannot be drawn");
    g_object_unref(handle);
}

// Colours as they look at full opacity.
static engine::Pixels pixelsOf(cairo_surface_t* surface)
{
    cairo_surface_flush(surface);
    engine::Pixels pixels{ cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface),
        {} };
    pixels.rgba.resize(static_cast<std::size_t>(pixels.width) * pixels.height * 4);
    const unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const std::uint32_t argb = reinterpret_cast<const std::uint32_t*>(rows + y * stride)[x];
            const std::uint32_t opacity = argb >> 24;
            std::uint8_t* rgba = pixels.at(x, y);
            for (int part = 0; part < 3 && opacity; ++part)
                rgba[part] = static_cast<std::uint8_t>(
                    std::min(((argb >> (16 - 8 * part) & 0xFF) * 255 + opacity / 2) / opacity, 255u));
            rgba[3] = static_cast<std::uint8_t>(opacity);
        }
    return pixels;
}

engine::Pixels draw(const Picture& picture, std::size_t frame, const std::string& look)
{
    const int width = static_cast<int>(std::lround(picture.size.width));
    const int height = static_cast<int>(std::lround(picture.size.height));
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    const Cairo cairo(cairo_create(surface.get()));
    const double scaleX = width / picture.part.width, scaleY = height / picture.part.height;
    for (const PictureLayer& layer : picture.layers) {
        // All layers lie on the canvas of the first one, unless they have a place of their own.
        RsvgRectangle place{ -picture.part.x * scaleX, -picture.part.y * scaleY,
            picture.canvas.width * scaleX, picture.canvas.height * scaleY };
        if (layer.place)
            place = { layer.place->x, layer.place->y, layer.place->width, layer.place->height };
        const std::size_t drawing = std::min(frame, layer.drawings.size() - 1);
        drawLayer(cairo.get(), layer.drawings[drawing], look + layer.colors, place);
    }
    return pixelsOf(surface.get());
}

} // namespace pack

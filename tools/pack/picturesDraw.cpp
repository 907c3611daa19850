/*
 * Turns a picture into RGBA pixels with cairo and librsvg. draw opens a transparent surface of the
 * picture's final size, lays the layers over each other from first to last and hands the result to
 * pixelsOf. For each layer, drawLayer loads the text of one drawing, puts the words into it and
 * colours it with a stylesheet. The first layer of a stretched picture goes through drawStretched
 * instead, which calls drawLayer once for each of up to nine clipped cells.
 */
#include "tools/pack/Pictures.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <memory>
#include <regex>

namespace pack {

using engine::Size;

template <class T, void (*release)(T*)> struct Releaser {
    void operator()(T* pointer) const { release(pointer); }
};
using Surface = std::unique_ptr<cairo_surface_t, Releaser<cairo_surface_t, cairo_surface_destroy>>;
using Cairo = std::unique_ptr<cairo_t, Releaser<cairo_t, cairo_destroy>>;

// In characters of full width.
static float widthOf(const std::string& words)
{
    constexpr float letter = 0.6f;
    float width = 0;
    // Counts UTF-8 characters by their first byte. "Kauf" gives 4 * 0.6 = 2.4, and a character of
    // three bytes gives 1 + 0 + 0 = 1.
    for (const unsigned char byte : words)
        width += byte < 0x80 ? letter
            : byte >= 0xC0   ? 1
                             : 0; // the other bytes belong to the character before
    return width;
}

// Words that are too long for their room are written smaller.
static std::string read(const fs::path& drawing, const std::string& words)
{
    static const std::regex place("font-size=\"([0-9.]+)\" data-room=\"([0-9.]+)\"");
    std::string text = readAll(drawing);
    if (std::smatch found; !words.empty() && std::regex_search(text, found, place)) {
        // The size only ever shrinks. With size 20 and room 60, four Latin letters would allow 60
        // / 2.4 = 25 and stay at 20, while ten letters are written at 60 / 6 = 10.
        const float size = std::min(std::stof(found[1]), std::stof(found[2]) / widthOf(words));
        text = std::regex_replace(text, place, "font-size=\"" + std::to_string(size) + '"');
    }
    // The search goes on behind the inserted words, so an "@" within them is not replaced again
    // and the loop ends. Without words the "@" stays in the drawing.
    for (std::size_t at = text.find('@'); at != text.npos && !words.empty();
         at = text.find('@', at + words.size()))
        text.replace(at, 1, words);
    return text;
}

static void drawLayer(cairo_t* cairo, const fs::path& drawing, const PictureLayer& layer, Language language,
    const std::string& look, const RsvgRectangle& place)
{
    const std::string text = read(drawing, language == Language::English ? layer.english : layer.words);
    // The layer's colours come after the look, so where both set the same class, the layer wins.
    const std::string colors = look + layer.colors;
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    // Each step runs only when the one before succeeded, so error is still null when it is passed
    // on, as GLib demands.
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
    // Cairo may hold back drawing operations, so they must be finished before the memory is read
    // directly.
    cairo_surface_flush(surface);
    engine::Pixels pixels{ cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface),
        {} };
    pixels.rgba.resize(static_cast<std::size_t>(pixels.width) * pixels.height * 4);
    const unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            // A pixel is one 32-bit number in the byte order of the machine, with the opacity on
            // top. Rows lie stride bytes apart, which can be more than width * 4.
            const std::uint32_t argb = reinterpret_cast<const std::uint32_t*>(rows + y * stride)[x];
            const std::uint32_t opacity = argb >> 24;
            std::uint8_t* rgba = pixels.at(x, y);
            // Cairo stores colours already multiplied by the opacity. A stored 64 at opacity 128
            // becomes (64 * 255 + 64) / 128 = 128. At opacity 0 the loop does not run, which
            // avoids a division by zero.
            for (int part = 0; part < 3 && opacity; ++part)
                rgba[part] = static_cast<std::uint8_t>(
                    std::min(((argb >> (16 - 8 * part) & 0xFF) * 255 + opacity / 2) / opacity, 255u));
            rgba[3] = static_cast<std::uint8_t>(opacity);
        }
    return pixels;
}

// Draws the nine parts of a picture as large as they become.
static void drawStretched(cairo_t* cairo, const Picture& picture, Language language, const std::string& look)
{
    // Needs slices to be set. The list reader refuses a picture that has "stretch" without
    // "slice".
    const auto& [left, right, top, bottom] = *picture.slices;
    const Size from = picture.canvas, to = picture.size;
    // Borders keep their size and the middle takes the rest. With borders of 10, a canvas of 40
    // and a size of 100, the columns 0, 10, 30, 40 become 0, 10, 90, 100, so the middle is scaled
    // by 80 / 20 = 4.
    const float fromX[] = { 0, left, from.width - right, from.width };
    const float fromY[] = { 0, top, from.height - bottom, from.height };
    const float toX[] = { 0, left, to.width - right, to.width },
                toY[] = { 0, top, to.height - bottom, to.height };
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const float width = toX[column + 1] - toX[column], height = toY[row + 1] - toY[row];
            if (width <= 0 || height <= 0)
                continue; // the corners leave nothing between them
            cairo_save(cairo);
            cairo_rectangle(cairo, toX[column], toY[row], width, height);
            cairo_clip(cairo);
            // The last call acts on the drawing first: the cell moves to the origin, is scaled
            // there, and then moves to its target.
            cairo_translate(cairo, toX[column], toY[row]);
            cairo_scale(
                cairo, width / (fromX[column + 1] - fromX[column]), height / (fromY[row + 1] - fromY[row]));
            cairo_translate(cairo, -fromX[column], -fromY[row]);
            const PictureLayer& layer = picture.layers.front();
            drawLayer(
                cairo, layer.drawings.front(), layer, language, look, { 0, 0, from.width, from.height });
            cairo_restore(cairo);
        }
}

engine::Pixels draw(const Picture& picture, std::size_t frame, const std::string& look, Language language)
{
    const int width = static_cast<int>(std::lround(picture.size.width));
    const int height = static_cast<int>(std::lround(picture.size.height));
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    const Cairo cairo(cairo_create(surface.get()));
    // Taken from the rounded size, so that the part fills the surface exactly. A part 50 wide at x
    // 20 of a canvas of 200, drawn 100 wide, gives a scale of 2: the canvas becomes 400 wide and
    // starts at -40.
    const double scaleX = width / picture.part.width, scaleY = height / picture.part.height;
    if (picture.isStretched)
        drawStretched(cairo.get(), picture, language, look);
    for (std::size_t i = picture.isStretched ? 1 : 0; i < picture.layers.size(); ++i) {
        const PictureLayer& layer = picture.layers[i];
        // All layers lie on the canvas of the first one, unless they have a place of their own.
        RsvgRectangle place{ -picture.part.x * scaleX, -picture.part.y * scaleY,
            picture.canvas.width * scaleX, picture.canvas.height * scaleY };
        // A place of its own counts in pixels of the finished picture. Neither the part nor the
        // scale changes it.
        if (layer.place)
            place = { layer.place->x, layer.place->y, layer.place->width, layer.place->height };
        // Layers with fewer drawings than the effect has frames stay at their last one, so a still
        // background can lie under an animation.
        const std::size_t drawing = std::min(frame, layer.drawings.size() - 1);
        drawLayer(cairo.get(), layer.drawings[drawing], layer, language, look, place);
    }
    return pixelsOf(surface.get());
}

} // namespace pack

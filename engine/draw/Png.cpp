#include "engine/draw/Png.h"

#include <libdeflate.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <span>

namespace engine {

namespace {

constexpr std::string_view signature = "\x89PNG\r\n\x1a\n";
constexpr std::string_view eightBitRgba("\x08\x06\x00\x00\x00", 5);
constexpr std::size_t pixelBytes = 4;
constexpr std::size_t strongestPacking = 1032; // no stream grows by more

std::uint32_t numberAt(std::string_view data, std::size_t place)
{
    std::uint32_t number = 0;
    for (std::size_t i = place; i < place + 4; ++i)
        number = number << 8 | static_cast<std::uint8_t>(data[i]);
    return number;
}

struct Packed {
    std::size_t width = 0, height = 0;
    std::string rows;
};

Packed contentOf(std::string_view file)
{
    Packed packed;
    if (!file.starts_with(signature))
        return packed;
    // Each chunk is its length, its kind, its data and a check sum.
    for (file.remove_prefix(signature.size()); file.size() >= 12;) {
        const std::size_t length = numberAt(file, 0);
        if (length > file.size() - 12)
            return {};
        const std::string_view kind = file.substr(4, 4), data = file.substr(8, length);
        if (kind == "IHDR" && length == 13 && data.ends_with(eightBitRgba)) {
            packed.width = numberAt(data, 0);
            packed.height = numberAt(data, 4);
        }
        if (kind == "IDAT")
            packed.rows += data;
        file.remove_prefix(12 + length);
    }
    return packed;
}

bool unpack(const std::string& packed, std::vector<std::uint8_t>& rows)
{
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    return libdeflate_zlib_decompress(
               unpacker.get(), packed.data(), packed.size(), rows.data(), rows.size(), nullptr)
        == LIBDEFLATE_SUCCESS;
}

// The four parts of a pixel are restored side by side.
using Bytes [[gnu::vector_size(4)]] = std::uint8_t;
using Parts [[gnu::vector_size(16)]] = std::int32_t;

Parts partsAt(const std::uint8_t* pixel)
{
    Bytes bytes;
    std::memcpy(&bytes, pixel, sizeof bytes);
    return __builtin_convertvector(bytes, Parts);
}

// Every byte was stored as its difference from what `guess` makes of those to the left, above and between.
template <class Guess>
void restore(const std::uint8_t* row, const std::uint8_t* above, std::span<std::uint8_t> pixels, Guess guess)
{
    Parts left{}, corner{};
    for (std::size_t i = 0; i < pixels.size(); i += pixelBytes) {
        const Parts up = partsAt(above + i);
        left = (partsAt(row + i) + guess(left, up, corner)) & 0xff;
        corner = up;
        const Bytes bytes = __builtin_convertvector(left, Bytes);
        std::memcpy(&pixels[i], &bytes, sizeof bytes);
    }
}

Parts distance(Parts a, Parts b)
{
    return a < b ? b - a : a - b;
}

// The one that is nearest to left + up - corner.
Parts nearest(Parts left, Parts up, Parts corner)
{
    const Parts toLeft = distance(up, corner), toUp = distance(left, corner);
    const Parts toCorner = distance(left + up, corner + corner);
    const Parts other = toUp <= toCorner ? up : corner;
    return (toLeft <= toUp) & (toLeft <= toCorner) ? left : other;
}

bool restore(const std::uint8_t* row, const std::uint8_t* above, std::span<std::uint8_t> pixels)
{
    switch (*row++) {
    case 0:
        return restore(row, above, pixels, [](Parts, Parts, Parts) { return Parts{}; }), true;
    case 1:
        return restore(row, above, pixels, [](Parts left, Parts, Parts) { return left; }), true;
    case 2:
        return restore(row, above, pixels, [](Parts, Parts up, Parts) { return up; }), true;
    case 3:
        return restore(row, above, pixels, [](Parts left, Parts up, Parts) { return (left + up) >> 1; }),
               true;
    case 4:
        return restore(row, above, pixels, nearest), true;
    }
    return false;
}

} // namespace

Pixels readSheet(std::string_view file)
{
    constexpr std::size_t longestSide = 16384; // no card takes more
    const Packed packed = contentOf(file);
    const std::size_t width = pixelBytes * packed.width;
    if (width == 0 || packed.height == 0 || std::max(packed.width, packed.height) > longestSide
        || packed.height > strongestPacking * packed.rows.size() / (width + 1))
        return {};
    Pixels pixels{ static_cast<int>(packed.width), static_cast<int>(packed.height),
        std::vector<std::uint8_t>((width + 1) * packed.height) };
    if (!unpack(packed.rows, pixels.rgba))
        return {};
    // In place: each row begins with the way in which it was stored, so what is restored falls behind.
    const std::vector<std::uint8_t> nothing(width);
    const std::uint8_t* above = nothing.data();
    for (std::size_t y = 0; y < packed.height; ++y) {
        const std::span row(&pixels.rgba[y * width], width);
        if (!restore(&pixels.rgba[y * (width + 1)], above, row))
            return {};
        above = row.data();
    }
    pixels.rgba.resize(width * packed.height);
    return pixels;
}

} // namespace engine

/*
 * Reads and writes one narrow kind of PNG: the pixel format in eightBitRgba, with every row stored
 * as it is. readSheet collects the size and the packed data with contentOf, unpacks them and
 * strips the byte before each row; sheetOf does the reverse and writes exactly what readSheet
 * accepts. Whatever does not fit gives Pixels without a size instead of an error.
 */
#include "engine/draw/Png.h"

#include <libdeflate.h>

#include <algorithm>
#include <memory>

namespace engine {

namespace {

constexpr std::string_view signature = "\x89PNG\r\n\x1a\n";
// The length is given because the text contains zero bytes, at which a plain literal would end.
constexpr std::string_view eightBitRgba("\x08\x06\x00\x00\x00", 5);
constexpr std::size_t rgbaBytes = 4;
constexpr char plainRow = 0; // how a row is stored: its bytes as they are
constexpr std::size_t strongestPacking = 1032; // no stream grows by more

std::uint32_t numberAt(std::string_view data, std::size_t place)
{
    std::uint32_t number = 0;
    // The highest byte comes first: 0, 0, 1, 2 gives 258. Without the cast, a byte above 127 could
    // be negative and spoil the higher bits. The caller makes sure that four bytes are there.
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
        // The loop's condition keeps this subtraction from going below zero. A chunk that claims
        // more than is left voids the whole file.
        if (length > file.size() - 12)
            return {};
        const std::string_view kind = file.substr(4, 4), data = file.substr(8, length);
        // Another pixel format leaves the size at 0, which readSheet turns down.
        if (kind == "IHDR" && length == 13 && data.ends_with(eightBitRgba)) {
            packed.width = numberAt(data, 0);
            packed.height = numberAt(data, 4);
        }
        // The packed stream may be split over several chunks and unpacks only when joined.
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
    // Without a place for the real length, libdeflate succeeds only if the data fills `rows`
    // exactly, so its size must be right beforehand.
    return libdeflate_zlib_decompress(
               unpacker.get(), packed.data(), packed.size(), rows.data(), rows.size(), nullptr)
        == LIBDEFLATE_SUCCESS;
}

void addNumber(std::string& data, std::size_t number)
{
    for (const int bits : { 24, 16, 8, 0 })
        data += static_cast<char>(number >> bits);
}

void addChunk(std::string& file, const std::string& kindAndData)
{
    // The length leaves out the four letters of the kind, while the check sum covers them.
    addNumber(file, kindAndData.size() - 4);
    file += kindAndData;
    addNumber(file, libdeflate_crc32(0, kindAndData.data(), kindAndData.size()));
}

std::string pack(const std::string& rows)
{
    constexpr int level = 9;
    const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> packer(
        libdeflate_alloc_compressor(level), libdeflate_free_compressor);
    // Room for the worst case, cut down to what was really written.
    std::string packed(libdeflate_zlib_compress_bound(packer.get(), rows.size()), '\0');
    packed.resize(
        libdeflate_zlib_compress(packer.get(), rows.data(), rows.size(), packed.data(), packed.size()));
    return packed;
}

} // namespace

Pixels readSheet(std::string_view file)
{
    constexpr std::size_t longestSide = 16384; // no card takes more
    const Packed packed = contentOf(file);
    const std::size_t width = rgbaBytes * packed.width;
    // Checked before memory is taken, so that a short file cannot ask for a huge picture. 100
    // packed bytes give at most 103200; with rows of 4 pixels, 17 bytes each, that allows 6070
    // rows.
    if (width == 0 || packed.height == 0 || std::max(packed.width, packed.height) > longestSide
        || packed.height > strongestPacking * packed.rows.size() / (width + 1))
        return {};
    Pixels pixels{ static_cast<int>(packed.width), static_cast<int>(packed.height),
        std::vector<std::uint8_t>((width + 1) * packed.height) };
    if (!unpack(packed.rows, pixels.rgba))
        return {};
    // In place: each row begins with the way in which it was stored, so what is moved falls behind.
    for (std::size_t y = 0; y < packed.height; ++y) {
        const auto row = pixels.rgba.begin() + static_cast<std::ptrdiff_t>(y * (width + 1));
        if (*row != plainRow)
            return {};
        // With rows of 8 bytes, row 2 is read from 19 and written to 16, so nothing unread is
        // overwritten.
        std::copy_n(row + 1, width, pixels.rgba.begin() + static_cast<std::ptrdiff_t>(y * width));
    }
    // Drops the one byte per row that the moving has freed at the end.
    pixels.rgba.resize(width * packed.height);
    return pixels;
}

std::string sheetOf(const Pixels& pixels)
{
    std::string head = "IHDR", rows;
    addNumber(head, static_cast<std::size_t>(pixels.width));
    addNumber(head, static_cast<std::size_t>(pixels.height));
    head += eightBitRgba;
    for (int y = 0; y < pixels.height; ++y) {
        rows += plainRow;
        rows.append(reinterpret_cast<const char*>(pixels.at(0, y)), rgbaBytes * pixels.width);
    }
    std::string file(signature);
    addChunk(file, head);
    addChunk(file, "IDAT" + pack(rows));
    addChunk(file, "IEND");
    return file;
}

} // namespace engine

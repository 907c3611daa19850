#pragma once

#include <cstdint>
#include <cstring>
#include <string>

// A sprite file with the number of the picture in it, as tables name pictures.
struct TablePicture {
    const char* file = "";
    int index = 0;

    // The whole path for the sprite loader. Some tables hold it already.
    std::string path(const char* folder = "") const
    {
        static constexpr std::string_view sprites = "game_data/sprite/";
        const std::string_view name = file;
        return name.starts_with(sprites) ? std::string(name)
                                         : std::string(sprites).append(folder).append(name);
    }
};

// One packed row of a data table, as cheap to copy as a pointer. A missing row answers 0 and the empty text.
// It stays valid until its table is loaded again. Row types with named columns are in "names/tables/".
class TableRow {
public:
    TableRow() = default;
    explicit TableRow(const char* bytes)
        : bytes_(bytes)
    {
    }
    explicit operator bool() const { return bytes_; }
    friend bool operator==(TableRow, TableRow) = default;

    template <class Number> Number numberAt(int offset) const
    {
        Number result{};
        if (bytes_)
            std::memcpy(&result, bytes_ + offset, sizeof result);
        return result;
    }
    // Text columns hold the way from themselves to their text.
    const char* textAt(int offset) const
    {
        const auto way = numberAt<std::int32_t>(offset);
        return way == 0 ? "" : bytes_ + offset + way;
    }
    template <class Index> TablePicture pictureAt(int offset) const
    {
        return { textAt(offset), static_cast<int>(numberAt<Index>(offset + 4)) };
    }

private:
    const char* bytes_ = nullptr;
};

#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace net {

// Cuts what arrives on a connection into lines. A line that is too long is skipped up to its end.
class LineReader {
public:
    static constexpr std::size_t longestLine = 262144; // with its line feed

    explicit LineReader(std::size_t longest = longestLine)
        : buffer_(longest)
    {
    }

    // Where the next bytes go; empty while whole lines fill the buffer.
    std::span<char> room();
    void received(std::size_t bytes);

    // The oldest whole line with its line feed, or an empty one. It stays valid until it is removed.
    std::string_view line();
    void removeLine();

private:
    std::vector<char> buffer_;
    std::size_t begin_ = 0, end_ = 0;
    std::size_t searched_ = 0; // no line feed between begin_ and here
    std::size_t skipped_ = 0; // bytes of a line that was too long
};

} // namespace net

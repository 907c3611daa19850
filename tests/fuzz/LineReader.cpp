#include "game/NetManager/socket/LineReader.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <string>

// Whatever the pieces in which the bytes arrive, the lines that come out are those that went in, without the
// ones that are too long.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    static constexpr std::size_t longest = 32;
    engine::setLogListener([](engine::LogLevel, std::string_view) {});
    if (size == 0)
        return 0;
    const std::size_t piece = data[0] % 50u + 1;
    const std::string input(data + 1, data + size);

    std::string expected;
    for (std::size_t begin = 0, end; (end = input.find('\n', begin)) != input.npos; begin = end + 1)
        if (end + 1 - begin <= longest)
            expected += input.substr(begin, end + 1 - begin);

    net::LineReader reader(longest);
    std::string lines;
    for (std::size_t at = 0; at < input.size();) {
        const std::span<char> room = reader.room();
        const std::size_t length = std::min({ piece, room.size(), input.size() - at });
        std::copy_n(input.data() + at, length, room.data());
        reader.received(length);
        at += length;
        // Now and then nobody takes the lines for a while.
        if (length && at % 3 == 0)
            continue;
        for (std::string_view line; !(line = reader.line()).empty(); reader.removeLine())
            lines += line;
    }
    for (std::string_view line; !(line = reader.line()).empty(); reader.removeLine())
        lines += line;
    if (lines != expected)
        std::abort();
    return 0;
}

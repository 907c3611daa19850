/*
 * Collects bytes in one fixed buffer and hands them out line by line. The caller fills the space
 * from room and reports the count to received. Then it alternates line and removeLine until no
 * line is left.
 */
#include "game/NetManager/socket/LineReader.h"

#include "engine/base/Log.h"

#include <cstring>

namespace net {

std::span<char> LineReader::room()
{
    if (end_ == buffer_.size() && line().empty()) {
        // One unfinished line fills the whole buffer: its bytes are counted and dropped, and
        // line() drops the rest.
        if (begin_ == 0) {
            skipped_ += end_;
            end_ = 0;
        }
        std::memmove(buffer_.data(), buffer_.data() + begin_, end_ - begin_);
        end_ -= begin_;
        begin_ = 0;
        searched_ = end_;
    }
    return std::span(buffer_).subspan(end_);
}

void LineReader::received(std::size_t bytes)
{
    end_ += bytes;
}

std::string_view LineReader::line()
{
    const char* const start = buffer_.data();
    const void* const found = std::memchr(start + searched_, '\n', end_ - searched_);
    if (!found) {
        searched_ = end_;
        return {};
    }
    searched_ = static_cast<std::size_t>(static_cast<const char*>(found) - start);
    const std::string_view whole(start + begin_, searched_ + 1 - begin_);
    if (skipped_ == 0)
        return whole;
    engine::log(engine::LogLevel::Error, "skipped a line of %zu bytes", skipped_ + whole.size());
    skipped_ = 0;
    removeLine();
    return line();
}

// Needs a line found by line(), which leaves searched_ on its line feed.
void LineReader::removeLine()
{
    begin_ = ++searched_;
    if (begin_ == end_)
        begin_ = end_ = searched_ = 0;
}

} // namespace net

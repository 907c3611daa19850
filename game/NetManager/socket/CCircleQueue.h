#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string_view>

enum class RingResult { Done = 0, BadArgument = 1, NoRoom = 2, Empty = 3, NotAllowed = 5 };

// Messages of one thread for another, in a fixed buffer and without a lock. A record is its length and its
// bytes; a length of 0 says that the next record lies at the start of the buffer.
class CCircleQueue {
public:
    // Of the size, 64 bytes are not for records.
    void reset(std::uint32_t size);
    bool installed() const { return records_ != nullptr; }

    // For the writing thread alone.
    RingResult append(std::string_view record);
    // For the reading thread alone: the oldest record, or an empty one. It stays valid until it is removed.
    std::string_view get();
    void pop();
    bool empty() const;

private:
    std::uint32_t lengthAt(std::uint32_t offset) const;
    void setLengthAt(std::uint32_t offset, std::uint32_t length);

    std::unique_ptr<char[]> records_;
    std::uint32_t size_ = 0;
    // Apart, so that the two threads do not fight for one line of the cache. Equal offsets: empty.
    alignas(64) std::atomic<std::uint32_t> head_ = 0;
    alignas(64) std::atomic<std::uint32_t> tail_ = 0;
};

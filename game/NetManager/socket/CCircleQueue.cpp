/*
 * Passes records from one writing thread to one reading thread through a buffer that is used over
 * and over. append stores the bytes before it moves the tail with release order, so a reader that
 * sees the new tail also sees the bytes. The reader gives space back by moving the head in the
 * same way.
 */
#include "game/NetManager/socket/CCircleQueue.h"

#include <cstring>

static constexpr std::uint32_t header = 64;
static constexpr std::uint32_t lengthSize = sizeof(std::uint32_t);

void CCircleQueue::reset(std::uint32_t size)
{
    size_ = size > header ? size - header : 0;
    records_ = std::make_unique<char[]>(size_);
    head_ = 0;
    tail_ = 0;
}

std::uint32_t CCircleQueue::lengthAt(std::uint32_t offset) const
{
    std::uint32_t length = 0;
    std::memcpy(&length, records_.get() + offset, lengthSize);
    return length;
}

void CCircleQueue::setLengthAt(std::uint32_t offset, std::uint32_t length)
{
    std::memcpy(records_.get() + offset, &length, lengthSize);
}

RingResult CCircleQueue::append(std::string_view record)
{
    if (record.empty())
        return RingResult::BadArgument;
    if (record.size() > size_)
        return RingResult::NoRoom;
    const std::uint32_t needed = lengthSize + static_cast<std::uint32_t>(record.size());
    const std::uint32_t head = head_.load(std::memory_order_acquire);
    std::uint32_t at = tail_.load(std::memory_order_relaxed);

    if (at < head) {
        // Equality is refused too: a tail that reached the head would make a full ring look empty.
        if (at + needed >= head)
            return RingResult::NoRoom;
    } else if (at + needed > size_) {
        // The record moves to the start if it fits before the head. With size_ 100, head 60 and
        // tail 90, a record of 20 bytes needs 24: it would end at 114, so a 0 is written at 90 and
        // the tail becomes 24.
        if (needed >= head)
            return RingResult::NoRoom;
        if (size_ - at >= lengthSize)
            setLengthAt(at, 0);
        at = 0;
    }
    setLengthAt(at, static_cast<std::uint32_t>(record.size()));
    std::memcpy(records_.get() + at + lengthSize, record.data(), record.size());
    tail_.store(at + needed, std::memory_order_release);
    return RingResult::Done;
}

std::string_view CCircleQueue::get()
{
    if (empty())
        return {};
    std::uint32_t at = head_.load(std::memory_order_relaxed);
    // Fewer than 4 bytes at the end cannot hold the 0, so they mean the same.
    if (size_ - at < lengthSize || lengthAt(at) == 0) {
        at = 0;
        head_.store(at, std::memory_order_release);
    }
    return { records_.get() + at + lengthSize, lengthAt(at) };
}

void CCircleQueue::pop()
{
    const std::string_view record = get();
    if (record.empty())
        return;
    const auto end = static_cast<std::uint32_t>(record.data() + record.size() - records_.get());
    head_.store(end, std::memory_order_release);
}

bool CCircleQueue::empty() const
{
    return head_.load(std::memory_order_relaxed) == tail_.load(std::memory_order_acquire);
}

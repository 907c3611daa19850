/*
 * Checks the ring buffer that carries records between two threads: first its limits to the byte,
 * on one thread, then its order and contents under load, with one thread writing and another
 * reading. get() and PeekMessage() show the oldest record and leave it there, and a separate call
 * removes it.
 */
#include "game/NetManager/socket/CMessageQueue.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

static constexpr std::uint32_t header = 64;

TEST(Rings, AreUsedToTheLastByteAndWrapWholeRecords)
{
    CCircleQueue ring;
    ring.reset(header + 40);
    // Each record takes 4 bytes besides its text: 40 letters need 44, while two records of 16
    // letters fill the 40 bytes exactly.
    EXPECT_EQ(ring.append(std::string(40, 'x')), RingResult::NoRoom);
    // An empty record is refused, because get() returns an empty text when there is nothing to
    // read.
    EXPECT_EQ(ring.append(""), RingResult::BadArgument);
    EXPECT_EQ(ring.get(), "");
    ring.pop();

    // Ends exactly with the buffer: the next one starts at its front, if there is room before the oldest.
    EXPECT_EQ(ring.append(std::string(16, 'a')), RingResult::Done);
    EXPECT_EQ(ring.append(std::string(16, 'b')), RingResult::Done);
    EXPECT_EQ(ring.append("c"), RingResult::NoRoom);
    EXPECT_EQ(ring.get(), std::string(16, 'a'));
    EXPECT_EQ(ring.get(), std::string(16, 'a'));
    ring.pop();
    // 16 letters need 20 bytes, just what the first record left. The write position would then
    // equal the read position, so one byte has to stay free and 15 letters fit.
    EXPECT_EQ(ring.append(std::string(16, 'c')), RingResult::NoRoom); // would meet the oldest
    EXPECT_EQ(ring.append(std::string(15, 'c')), RingResult::Done);
    ring.pop();
    EXPECT_EQ(ring.get(), std::string(15, 'c'));
}

TEST(Rings, HandEveryRecordToTheOtherThread)
{
    static constexpr unsigned count = 50000;
    CMessageQueue queue;
    ASSERT_TRUE(queue.Install(CMessageQueue::Received, header + 1000));
    EXPECT_EQ(queue.PostMessage(CMessageQueue::ToSend, "no ring"), RingResult::NotAllowed);

    // Length and letter follow from the number, so the reader can tell a lost, torn or doubled
    // record. The lengths run from 1 to 190, which makes the ring of 1000 bytes wrap at many
    // different places.
    const auto record = [](unsigned i) { return std::string(i % 190 + 1, static_cast<char>('a' + i % 26)); };
    std::thread writer([&] {
        for (unsigned i = 0; i < count;)
            if (queue.PostMessage(CMessageQueue::Received, record(i)) == RingResult::Done)
                ++i;
    });
    for (unsigned i = 0; i < count;) {
        std::string_view message;
        if (queue.PeekMessage(CMessageQueue::Received, message) != RingResult::Done)
            continue;
        // Compared before the removal, since the writer may use the bytes again afterwards.
        ASSERT_EQ(message, record(i++));
        queue.RemoveMessage(CMessageQueue::Received);
    }
    writer.join();
}

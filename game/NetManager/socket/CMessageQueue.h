#pragma once

#include "game/NetManager/socket/CCircleQueue.h"

#include <array>

// Up to five rings, one for each type of message. Each has one thread that posts and one that takes.
class CMessageQueue {
public:
    enum Type { Received = 2, ToSend = 3, LastType = 5 };
    // What may be posted of the types that can be closed.
    enum Flag : unsigned { MayPostType2 = 1, MayPostType4 = 2 };

    // Types outside 1 to 5 are refused.
    bool Install(int type, std::uint32_t size);
    RingResult PostMessage(int type, std::string_view message);
    // The oldest message, which stays until it is removed.
    RingResult PeekMessage(int type, std::string_view& message);
    void RemoveMessage(int type);
    void ModifyFlag(unsigned add, unsigned remove);

private:
    CCircleQueue* ring(int type);

    std::array<CCircleQueue, LastType> rings_;
    std::atomic<unsigned> flags_ = MayPostType2 | MayPostType4;
};

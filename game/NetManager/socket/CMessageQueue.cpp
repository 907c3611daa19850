/*
 * Gives each message type from 1 to 5 a ring of its own and turns away calls for a type that is
 * out of range or not installed.
 */
#include "game/NetManager/socket/CMessageQueue.h"

CCircleQueue* CMessageQueue::ring(int type)
{
    return type >= 1 && type <= LastType ? &rings_[static_cast<std::size_t>(type - 1)] : nullptr;
}

bool CMessageQueue::Install(int type, std::uint32_t size)
{
    CCircleQueue* const place = ring(type);
    if (place)
        place->reset(size);
    return place;
}

RingResult CMessageQueue::PostMessage(int type, std::string_view message)
{
    CCircleQueue* const to = ring(type);
    // The flags stop posting alone; what already lies in a closed ring can still be read and
    // removed.
    const bool closed = (type == 2 && !(flags_ & MayPostType2)) || (type == 4 && !(flags_ & MayPostType4));
    if (!to || !to->installed() || closed)
        return RingResult::NotAllowed;
    return to->append(message);
}

RingResult CMessageQueue::PeekMessage(int type, std::string_view& message)
{
    CCircleQueue* const from = ring(type);
    message = from && from->installed() ? from->get() : std::string_view();
    return message.empty() ? RingResult::Empty : RingResult::Done;
}

void CMessageQueue::RemoveMessage(int type)
{
    if (CCircleQueue* const from = ring(type); from && from->installed())
        from->pop();
}

void CMessageQueue::ModifyFlag(unsigned add, unsigned remove)
{
    // The removal comes first, so a flag named in both arguments ends up set.
    flags_ = add | (flags_ & ~remove);
}

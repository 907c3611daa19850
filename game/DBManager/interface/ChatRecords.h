/*
 * Holds chat lines on their way out and in, with a pair of structs for each channel. Outgoing ones
 * carry text and time, and a receiver only in private chat; incoming ones add the sender.
 */
#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

struct SendPrivateMsgData {
    std::uint32_t receiver = 0;
    std::string content;
    std::uint32_t time = 0;
    bool isKept = false; // in the history, once the server has it
};
struct SendWorldMsgData {
    std::string content;
    std::uint32_t time = 0;
    std::int16_t money = 0; // what it costs
};
struct SendConsortiaMsgData {
    std::string content;
    std::uint32_t time = 0;
};
// A type of its own, not an alias, so overloads can tell camp from world chat.
struct SendCampMsgData : SendWorldMsgData { };

struct ReceivePrivateMsgData {
    OtherPlayerInfoBase sender;
    std::string content;
    std::int32_t time = 0;
};
struct ReceiveWorldMsgData {
    OtherPlayerInfoBase sender;
    std::string content;
    std::uint32_t time = 0;
    std::uint16_t money = 0;
};
// Inherits the signed time of private messages, while world and camp messages have an unsigned
// one.
struct ReceiveConsortiaMsgData : ReceivePrivateMsgData { };
struct ReceiveCampMsgData : ReceiveWorldMsgData { };

} // namespace DB

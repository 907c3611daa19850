/*
 * Numbers the chat messages in pairs, one for sent and one for arrived, per channel.
 */
#pragma once

namespace DB {

enum ChatMessage : int {
    PrivateMsgSent = 3604,
    WorldMsgSent = 3605,
    GuildMsgSent = 3606,
    PrivateMsgArrived = 3607,
    WorldMsgArrived = 3608,
    GuildMsgArrived = 3609,
    CampMsgSent = 4392,
    CampMsgArrived = 4393,
};

} // namespace DB

#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ChatRecords.h"

namespace DB {

// Chat in four channels. Each keeps what arrived, newest last, and the last message that the player sent, as
// the server confirmed it.
class IChatHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "chat";

    virtual void requestPrivateMsg(const SendPrivateMsgData* message) = 0;
    virtual const SendPrivateMsgData& getSendPrivateMsg() const = 0;
    virtual std::vector<ReceivePrivateMsgData>& getChatReceviePrivateMessage() = 0;

    virtual void requestWordMsg(const SendWorldMsgData* message) = 0;
    virtual const SendWorldMsgData& getSendWorldMsg() const = 0;
    virtual std::vector<ReceiveWorldMsgData>& getChatRecevieWorldMessage() = 0;

    virtual void requestConsortiaMsg(const SendConsortiaMsgData* message) = 0;
    virtual const SendConsortiaMsgData& getSendConsortiaMsg() const = 0;
    virtual std::vector<ReceiveConsortiaMsgData>& getChatRecevieConsortiaMessage() = 0;

    virtual void requestCampMsg(const SendCampMsgData* message) = 0;
    virtual const SendCampMsgData& getSendCampMsg() const = 0;
    virtual std::vector<ReceiveCampMsgData>& getChatRecevieCampMessage() = 0;
};

} // namespace DB

#pragma once

#include "game/DBManager/interface/ChatRecords.h"

#include <map>
#include <vector>

namespace DB {

// What was said between the player and somebody else, by both.
struct ChatPrivateMessage {
    std::uint32_t userId = 0;
    std::uint16_t unRead = 0;
    std::vector<ReceivePrivateMsgData> messages;
};

} // namespace DB

// The last messages of the chat, oldest first, and who wrote them. All but those of the camps are kept on
// this device: the start of the game reads them, and they are saved when the chat screen closes and when the
// game ends.
class ChatPlist {
public:
    static ChatPlist* shareInstance();

    // Each replaces its list by what was saved, and the other way round. A save that does not come to its end
    // leaves the last one as it was.
    void readWorldSql();
    void readConsortiaSql();
    void readPrivateSql();
    void writeToWorldSql();
    void writeToConsortiaSql();
    void writeToPrivateSql();
    void save(); // all three
    // Whether there are messages since. A game that heard none leaves the file to another one.
    bool hasUnsaved() const { return hasUnsaved_; }

    void pushWorldRecord(const DB::ReceiveWorldMsgData& message);
    void pushConsortiaRecord(const DB::ReceiveConsortiaMsgData& message);
    void pushCampRecord(const DB::ReceiveCampMsgData& message);
    void pushPrivateRecord(const DB::ReceivePrivateMsgData& message);
    void pushPrivateRecordSelf(const DB::ReceivePrivateMsgData& message, unsigned receiver);

    std::vector<DB::ReceiveWorldMsgData>& getWorldRreocrd() { return world_; }
    std::vector<DB::ReceiveConsortiaMsgData>& getConsortiaRreocrd() { return guild_; }
    std::vector<DB::ReceiveCampMsgData>& getCampRreocrd() { return camp_; }
    std::vector<DB::ChatPrivateMessage>& getPrivateRecord() { return conversations_; }
    std::map<unsigned, DB::OtherPlayerInfoBase>& getMapInfoBase() { return senders_; } // by user id

private:
    template <class Message> void read(const char* select, std::vector<Message>& list);
    template <class Message> void push(std::vector<Message>& list, const Message& message);
    template <class Message> void meet(const Message& message);

    std::vector<DB::ReceiveWorldMsgData> world_;
    std::vector<DB::ReceiveConsortiaMsgData> guild_;
    std::vector<DB::ReceiveCampMsgData> camp_;
    std::vector<DB::ChatPrivateMessage> conversations_;
    std::map<unsigned, DB::OtherPlayerInfoBase> senders_;
    bool hasUnsaved_ = false;
};

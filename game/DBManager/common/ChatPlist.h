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
// this device, for each player in a file of his own. They are saved when the chat screen closes and when he
// leaves.
class ChatPlist {
public:
    static ChatPlist* shareInstance();

    // Reads what this player has heard before. User ids count anew on every game server.
    void open(unsigned serverId, unsigned userId);
    // Saves what is new and forgets all of it.
    void close();

    // Each replaces its list by what was saved, and the other way round. A save that does not come to its end
    // leaves the last one as it was.
    void readWorldSql();
    void readConsortiaSql();
    void readPrivateSql();
    void writeToWorldSql();
    void writeToConsortiaSql();
    void writeToPrivateSql();
    void save(); // all three

    void pushWorldRecord(const DB::ReceiveWorldMsgData& message);
    void pushConsortiaRecord(const DB::ReceiveConsortiaMsgData& message);
    void pushCampRecord(const DB::ReceiveCampMsgData& message);
    void pushPrivateRecord(const DB::ReceivePrivateMsgData& message);
    void pushPrivateRecordSelf(const DB::ReceivePrivateMsgData& message, unsigned receiver);

    // The private messages that the player has not seen yet.
    bool hasUnread() const;
    void readAllOf(unsigned userId);

    std::vector<DB::ReceiveWorldMsgData>& getWorldRreocrd() { return world_; }
    std::vector<DB::ReceiveConsortiaMsgData>& getConsortiaRreocrd() { return guild_; }
    std::vector<DB::ReceiveCampMsgData>& getCampRreocrd() { return camp_; }
    std::vector<DB::ChatPrivateMessage>& getPrivateRecord() { return conversations_; }
    std::map<unsigned, DB::OtherPlayerInfoBase>& getMapInfoBase() { return senders_; } // by user id

private:
    template <class Message> void read(const char* select, std::vector<Message>& list);
    template <class Message> void push(std::vector<Message>& list, const Message& message);
    template <class Message> void meet(const Message& message);

    std::string path_; // empty while nobody plays
    std::vector<DB::ReceiveWorldMsgData> world_;
    std::vector<DB::ReceiveConsortiaMsgData> guild_;
    std::vector<DB::ReceiveCampMsgData> camp_;
    std::vector<DB::ChatPrivateMessage> conversations_;
    std::map<unsigned, DB::OtherPlayerInfoBase> senders_;
    bool hasUnsaved_ = false;
};

/*
 * Sends and receives chat on four channels: private, world, guild and camp. A request keeps a copy
 * of the message, and the server's confirmation completes that copy, from which the player's own
 * line is then made. Messages from others pass through take, which adds them to the channel's
 * list. Both ways end in ChatPlist, the history that is opened on entering the game for one server
 * and player and closed on reset. The templates adapt to each channel by whether its message type
 * has a money member.
 */
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ChatMessages.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/DBManager/interface/PlayerMessages.h"

#include <algorithm>

namespace DB {

// The channels differ in little: messages to the world and to the camp cost gold, and the server may change
// their words.
class ChatHandler : public IChatHandler {
public:
    void requestPrivateMsg(const SendPrivateMsgData* message) override;
    const SendPrivateMsgData& getSendPrivateMsg() const override { return privateSent_; }
    std::vector<ReceivePrivateMsgData>& getChatReceviePrivateMessage() override { return private_; }

    void requestWordMsg(const SendWorldMsgData* message) override;
    const SendWorldMsgData& getSendWorldMsg() const override { return worldSent_; }
    std::vector<ReceiveWorldMsgData>& getChatRecevieWorldMessage() override { return world_; }

    void requestConsortiaMsg(const SendConsortiaMsgData* message) override;
    const SendConsortiaMsgData& getSendConsortiaMsg() const override { return guildSent_; }
    std::vector<ReceiveConsortiaMsgData>& getChatRecevieConsortiaMessage() override { return guild_; }

    void requestCampMsg(const SendCampMsgData* message) override;
    const SendCampMsgData& getSendCampMsg() const override { return campSent_; }
    std::vector<ReceiveCampMsgData>& getChatRecevieCampMessage() override { return camp_; }

private:
    void registerProtocalPair() override;
    void onEnterGame(bool) override;
    void reset() override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    bool onSvrRequestPrivateResult(unsigned code, Json::Value* answer)
    {
        // confirm has to run first, as it puts the server's time into the copy that keepOwn reads;
        // when it fails, nothing is kept. The same order holds for addOwn in the other three.
        return confirm(code, answer, privateSent_, PrivateMsgSent) && keepOwn();
    }
    bool onSvrRequestWorldResult(unsigned code, Json::Value* answer)
    {
        return confirm(code, answer, worldSent_, WorldMsgSent) && addOwn(world_, worldSent_);
    }
    bool onSvrRequestConsortiaResult(unsigned code, Json::Value* answer)
    {
        return confirm(code, answer, guildSent_, GuildMsgSent) && addOwn(guild_, guildSent_);
    }
    bool onSvrRequestCampResult(unsigned code, Json::Value* answer)
    {
        return confirm(code, answer, campSent_, CampMsgSent) && addOwn(camp_, campSent_);
    }
    bool onSvrSynPrivateMsg(unsigned code, Json::Value* answer)
    {
        return take(code, answer, private_, PrivateMsgArrived);
    }
    bool onSvrSynWordMsg(unsigned code, Json::Value* answer)
    {
        return take(code, answer, world_, WorldMsgArrived);
    }
    bool onSvrSynConsortiaMsg(unsigned code, Json::Value* answer)
    {
        // The guild's messages carry their time under another key than the default, sendtime.
        return take(code, answer, guild_, GuildMsgArrived, "time");
    }
    bool onSvrSynCampMsg(unsigned code, Json::Value* answer)
    {
        return take(code, answer, camp_, CampMsgArrived);
    }

    // What the player said stands among what he heard.
    template <class Message, class Sent> Message ownMessage(const Sent& sent) const;
    // Can be const although the list changes, because the list is handed in by reference.
    template <class Message, class Sent> bool addOwn(std::vector<Message>& list, const Sent& sent) const;
    bool keepOwn() const;

    template <class Sent> bool confirm(unsigned code, const Json::Value* answer, Sent& sent, int id);
    template <class Message>
    bool take(unsigned code, const Json::Value* answer, std::vector<Message>& list, int id,
        const char* timeKey = "sendtime");

    // What was said, newest last, and the last message that the player sent.
    std::vector<ReceivePrivateMsgData> private_;
    std::vector<ReceiveWorldMsgData> world_;
    std::vector<ReceiveConsortiaMsgData> guild_;
    std::vector<ReceiveCampMsgData> camp_;
    SendPrivateMsgData privateSent_;
    SendWorldMsgData worldSent_;
    SendConsortiaMsgData guildSent_;
    SendCampMsgData campSent_;
};

void ChatHandler::registerProtocalPair()
{
    on("chat.sendPrivateMsg", &ChatHandler::onSvrRequestPrivateResult);
    on("chat.sendWorldMsg", &ChatHandler::onSvrRequestWorldResult);
    on("chat.sendAllianceMsg", &ChatHandler::onSvrRequestConsortiaResult);
    on("chat.sendCampMsg", &ChatHandler::onSvrRequestCampResult);
    on("chat.receivePrivateMsg", &ChatHandler::onSvrSynPrivateMsg);
    on("chat.receiveWorldMsg", &ChatHandler::onSvrSynWordMsg);
    on("chat.receiveAllianceMsg", &ChatHandler::onSvrSynConsortiaMsg);
    on("chat.receiveCampMsg", &ChatHandler::onSvrSynCampMsg);
}

void ChatHandler::onEnterGame(bool)
{
    const auto* login = peer<ILoginHandler>();
    const gameserver* server = login ? login->getCurSelectGameServer() : nullptr;
    // Without a chosen server the history is opened under server 0.
    ChatPlist::shareInstance()->open(server ? server->serverId : 0, selfId());
}

void ChatHandler::reset()
{
    private_.clear();
    world_.clear();
    guild_.clear();
    camp_.clear();
    // Closed along with the lists, so the history does not stay open for the player who has left.
    ChatPlist::shareInstance()->close();
    privateSent_ = {};
    worldSent_ = {};
    guildSent_ = {};
    campSent_ = {};
}

// The next guild's talk begins anew.
bool ChatHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // An empty guild name means that the player is in no guild now. The list in memory is emptied,
    // while the history in ChatPlist is not touched here.
    if (msg->id == PlayerChanged) {
        auto* players = peer<IPlayerInfoHandler>();
        if (players && players->GetPlayerInfo()->getGuildName().empty())
            guild_.clear();
    }
    return false;
}

void ChatHandler::requestPrivateMsg(const SendPrivateMsgData* message)
{
    // The copy is needed because the answer does not bring everything back: keepOwn later takes
    // the receiver, the words and isKept from it. The message must not be null, here and in the
    // other three requests.
    privateSent_ = *message;
    request("chat.sendPrivateMsg", { { "receiver", message->receiver }, { "content", message->content } });
}

void ChatHandler::requestWordMsg(const SendWorldMsgData* message)
{
    worldSent_ = *message;
    // The money goes along for the world and the camp, but not for private or guild messages.
    request("chat.sendWorldMsg", { { "content", message->content }, { "money", message->money } });
}

void ChatHandler::requestConsortiaMsg(const SendConsortiaMsgData* message)
{
    guildSent_ = *message;
    request("chat.sendAllianceMsg", { { "content", message->content } });
}

void ChatHandler::requestCampMsg(const SendCampMsgData* message)
{
    campSent_ = *message;
    request("chat.sendCampMsg", { { "content", message->content }, { "money", message->money } });
}

template <class Sent> bool ChatHandler::confirm(unsigned code, const Json::Value* answer, Sent& sent, int id)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The time of the player's own line is the server's, not that of the device.
    sent.time = fields.get<std::uint32_t>("time");
    // Settled at compile time by the type. Where there is a money member, the words are replaced
    // by those in the answer; otherwise the words as typed stand.
    if constexpr (requires { sent.money; }) {
        sent.money = fields.get<std::int16_t>("money");
        sent.content = fields.get<std::string>("content");
    }
    notify(id);
    return true;
}

static void keep(const ReceiveWorldMsgData& message)
{
    // The overloads of keep let addOwn and take store any message in the right part of the history
    // by its type alone.
    ChatPlist::shareInstance()->pushWorldRecord(message);
}

static void keep(const ReceiveCampMsgData& message)
{
    ChatPlist::shareInstance()->pushCampRecord(message);
}

static void keep(const ReceiveConsortiaMsgData& message)
{
    ChatPlist::shareInstance()->pushConsortiaRecord(message);
}

static void keep(const ReceivePrivateMsgData& message)
{
    ChatPlist* history = ChatPlist::shareInstance();
    // Must come before the search below, which counts on an entry for the sender being there.
    history->pushPrivateRecord(message);
    const unsigned sender = message.sender.getUserGuid();
    // Raises the unread count of the entry found, not the iterator, as the arrow binds more
    // tightly. Only received messages come this way; the player's own go through
    // pushPrivateRecordSelf.
    ++std::ranges::find(history->getPrivateRecord(), sender, &ChatPrivateMessage::userId)->unRead;
}

template <class Message, class Sent> Message ChatHandler::ownMessage(const Sent& sent) const
{
    Message message;
    // Only the PlayerInfoBase part of the sender is copied from the player's data; without the
    // handler the sender stays as constructed.
    if (auto* players = peer<IPlayerInfoHandler>())
        static_cast<PlayerInfoBase&>(message.sender) = *players->GetPlayerInfo();
    message.content = sent.content;
    message.time = sent.time;
    // Compiled only for messages that have a money member.
    if constexpr (requires { message.money; })
        message.money = static_cast<std::uint16_t>(sent.money);
    return message;
}

template <class Message, class Sent>
bool ChatHandler::addOwn(std::vector<Message>& list, const Sent& sent) const
{
    list.push_back(ownMessage<Message>(sent));
    // Stores the element just added, and the argument's type picks the overload of keep.
    keep(list.back());
    return true;
}

bool ChatHandler::keepOwn() const
{
    // The player's own private words go to the history under the receiver, and not into private_.
    // Without isKept they are dropped, which still counts as success.
    if (privateSent_.isKept)
        ChatPlist::shareInstance()->pushPrivateRecordSelf(
            ownMessage<ReceivePrivateMsgData>(privateSent_), privateSent_.receiver);
    return true;
}

template <class Message>
bool ChatHandler::take(
    unsigned code, const Json::Value* answer, std::vector<Message>& list, int id, const char* timeKey)
{
    const Json::Value& chatMsg = Fields(answer)["chatMsg"];
    // Checked before the list grows, so a refused or malformed answer leaves no blank message
    // behind.
    if (code != 0 || !chatMsg.isObject())
        return false;
    const Fields fields(chatMsg);
    // The message is filled in its place in the list; the reference holds because nothing else is
    // added before the method ends with it.
    Message& message = list.emplace_back();
    // The sender's data lies in the same object as the words and the time, so the whole of chatMsg
    // is passed.
    message.sender.updateByJsonValue(chatMsg);
    fields.read("content", message.content).read(timeKey, message.time);
    if constexpr (requires { message.money; })
        fields.read("money", message.money);
    // Runs once every field is read, since the history is given the message as it is now, and
    // before the notice, so that listeners find list and history up to date.
    keep(message);
    notify(id);
    return true;
}

REGISTER_HANDLER(13, ChatHandler)

} // namespace DB

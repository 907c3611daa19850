/*
 * Keeps the chat in memory and mirrors it to an SQLite file for each server and player. open picks
 * the file and reads three tables into the lists, the push methods append to the lists and mark
 * them unsaved, and save rewrites each table as a whole through TableSave. close saves before it
 * empties the store, because the path is lost with the rest. Each table is replaced in a
 * transaction of its own, so one can fail without the others.
 */
#include "game/DBManager/common/ChatPlist.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "game/DBManager/common/TextLists.h"
#include "game/base/Database.h"

#include <sqlite3.h>

#include <algorithm>
#include <filesystem>
#include <optional>

using Base::Database;
using Base::Query;

// The first limit holds for each list of messages and for each private conversation, the second
// for the number of conversations.
static constexpr std::size_t keptMessages = 50, keptConversations = 50;

// Once all players of a device had one file. The first one who comes takes it over.
static void takeOverSharedFile(const std::string& path)
{
    // A player who already has a file keeps it, and the shared one stays for another.
    const std::string shared = engine::files::writableFolder() + "chatrecord.db";
    if (engine::files::exists(path) || !engine::files::exists(shared))
        return;
    // A save that was cut short is taken back first: its journal would not come along.
    Query(Database(shared), "select 1 from sqlite_master").next();
    // The database above is a temporary and closed by now, so the file can be moved. With an error
    // code rename does not throw; after a failure the player starts without a history.
    std::error_code error;
    std::filesystem::rename(shared, path, error);
}

// Replaces the rows of a table. Until the last new one is there, the old ones stay.
class TableSave {
public:
    struct Table {
        const char *create, *clear, *insert;
        const char* insertFailed;
    };

    // Opens the transaction. If the file turns out to be damaged, it is set aside and a second
    // attempt is made under the same path.
    TableSave(const std::string& path, const Table& table)
        : table_(table)
    {
        if (begin(path))
            return;
        // The connection has to be closed before its file is moved.
        database_.reset();
        Database::setAside(path);
        begin(path);
    }
    // Commits when the insert statement is still there. Otherwise nothing is committed, and SQLite
    // takes an open transaction back when the connection closes, so the old rows return.
    ~TableSave()
    {
        if (insert_)
            Query(*database_, "commit").run();
    }

    // Columns of the table's own, then those that every message has.
    template <class Message, class... Own> void add(const Message& message, const Own&... own)
    {
        const DB::OtherPlayerInfoBase& sender = message.sender;
        // Binds the values in the order of the insert's question marks. Without a statement the
        // message is passed over silently, since the save has already failed.
        if (!insert_
            || insert_->runAgain(own..., sender.getUserGuid(), sender.getMilitaryRank(), sender.getNickName(),
                sender.getSex(), message.content, std::to_string(message.time)))
            return;
        engine::log(engine::LogLevel::Error, "%s.. 错误码:%d, 错误原因:%s", table_.insertFailed,
            sqlite3_errcode(database_->handle()), sqlite3_errmsg(database_->handle()));
        // A full disk has ended the transaction: further rows would come on top of the old ones.
        if (sqlite3_get_autocommit(database_->handle()))
            insert_.reset();
    }

private:
    // False when the file is damaged.
    bool begin(const std::string& path)
    {
        database_.emplace(path);
        // SQLite does not look into a file before the first statement, so damage can show up only
        // here. Immediate takes the write lock at once and not at the first change.
        const bool isOpen = Query(*database_, "begin immediate").run();
        if (database_->isDamaged())
            return false;
        // The insert is prepared last, as it needs the table to exist. If a step fails, insert_
        // stays empty, which turns add and the destructor into no-ops.
        if (isOpen && Query(*database_, table_.create).run() && Query(*database_, table_.clear).run())
            insert_.emplace(*database_, table_.insert);
        return true;
    }

    const Table& table_;
    // Declared before insert_ so that it is destroyed after it: the statement must end before its
    // connection.
    std::optional<Database> database_;
    std::optional<Query> insert_; // while the transaction is open
};

static constexpr TableSave::Table worldTable = {
    "create table if not exists tableWorld(ID integer primary key autoincrement, userID integer, "
    "military integer, nick text, sex integer, content text, time text)",
    "delete from tableWorld",
    "insert into tableWorld(userID, military, nick, sex, content, time) values(?, ?, ?, ?, ?, ?)",
    "插入世界聊天数据失败",
};
static constexpr TableSave::Table guildTable = {
    "create table if not exists tableConsortia(ID integer primary key autoincrement, userID integer, "
    "military integer, nick text, sex integer, content text, time text)",
    "delete from tableConsortia",
    "insert into tableConsortia(userID, military, nick, sex, content, time) values(?, ?, ?, ?, ?, ?)",
    "插入公会聊天数据失败",
};
// privateID and unRead come first because add binds the table's own columns before those of the
// message. Every message repeats both values of its conversation.
static constexpr TableSave::Table privateTable = {
    "create table if not exists tablePrivate(ID integer primary key autoincrement, privateID integer, "
    "unRead integer, userID integer, military integer, nick text, sex integer, content text, time text)",
    "delete from tablePrivate",
    "insert into tablePrivate(privateID, unRead, userID, military, nick, sex, content, time) "
    "values(?, ?, ?, ?, ?, ?, ?, ?)",
    "插入私聊数据失败",
};

// Calls take for each row. A file that does not exist gives no rows.
template <class Take> static void readRows(const std::string& path, const char* select, Take take)
{
    if (!engine::files::exists(path))
        return;
    const Database database(path);
    Query rows(database, select);
    while (rows.next())
        take(rows);
}

// column is where the sender's id stands; the other five follow in the order of the create
// statement. That is 1 for the world and the guild, after ID, and 3 for private messages, after
// privateID and unRead as well.
template <class Message> static Message messageAt(const Query& row, int column)
{
    Message message;
    message.sender.setUserGuid(static_cast<unsigned>(row.number(column)));
    message.sender.setMilitaryRank(static_cast<unsigned char>(row.number(column + 1)));
    message.sender.setNickName(row.text(column + 2));
    message.sender.setSex(static_cast<unsigned char>(row.number(column + 3)));
    message.content = row.text(column + 4);
    // The time is stored as text, so it is turned back into a number here.
    message.time = static_cast<decltype(message.time)>(DB::numberOf(row.text(column + 5)));
    return message;
}

// The one store lives until the program ends, so the pointer stays valid; close empties it but
// does not replace it.
ChatPlist* ChatPlist::shareInstance()
{
    static ChatPlist store;
    return &store;
}

void ChatPlist::open(unsigned serverId, unsigned userId)
{
    const std::string path = engine::files::writableFolder() + "chatrecord-" + std::to_string(serverId) + "-"
        + std::to_string(userId) + ".db";
    // Reading again would replace the lists and lose messages that are not saved yet.
    if (path == path_)
        return; // he comes back after a break of the line
    // Saves the previous player's messages to his own file, so it must come before path_ changes.
    close();
    path_ = path;
    // Must happen before the reads, which would otherwise find no file for a player who takes over
    // the shared one.
    takeOverSharedFile(path_);
    readWorldSql();
    readConsortiaSql();
    readPrivateSql();
}

void ChatPlist::close()
{
    if (hasUnsaved_)
        save();
    *this = {};
}

template <class Message> void ChatPlist::meet(const Message& message)
{
    // A later message replaces the earlier entry, so name and rank are those of the message met
    // last.
    senders_[message.sender.getUserGuid()] = message.sender;
}

template <class Message> void ChatPlist::read(const char* select, std::vector<Message>& list)
{
    list.clear();
    readRows(path_, select, [&](const Query& row) { meet(list.emplace_back(messageAt<Message>(row, 1))); });
}

void ChatPlist::readWorldSql()
{
    read("select * from tableWorld", world_);
}

void ChatPlist::readConsortiaSql()
{
    read("select * from tableConsortia", guild_);
}

// The conversation with that player, begun when there is none.
static DB::ChatPrivateMessage& conversationWith(
    unsigned userId, std::vector<DB::ChatPrivateMessage>& conversations, std::uint16_t unRead = 0)
{
    // unRead counts only when the conversation is begun. The reference points into the vector and
    // is good until a conversation is added or removed.
    const auto found = std::ranges::find(conversations, userId, &DB::ChatPrivateMessage::userId);
    return found != conversations.end() ? *found : conversations.emplace_back(userId, unRead);
}

void ChatPlist::readPrivateSql()
{
    conversations_.clear();
    readRows(path_, "select * from tablePrivate", [this](const Query& row) {
        // Rows of one conversation are gathered by privateID. The first of them begins it and sets
        // unRead; the following ones just add their message.
        auto& conversation = conversationWith(
            static_cast<unsigned>(row.number(1)), conversations_, static_cast<std::uint16_t>(row.number(2)));
        meet(conversation.messages.emplace_back(messageAt<DB::ReceivePrivateMsgData>(row, 3)));
    });
}

void ChatPlist::writeToWorldSql()
{
    TableSave save(path_, worldTable);
    for (const auto& message : world_)
        save.add(message);
}

void ChatPlist::writeToConsortiaSql()
{
    TableSave save(path_, guildTable);
    for (const auto& message : guild_)
        save.add(message);
}

void ChatPlist::writeToPrivateSql()
{
    TableSave save(path_, privateTable);
    // A conversation without messages writes no row, so it is gone after the next reading.
    for (const auto& conversation : conversations_)
        for (const auto& message : conversation.messages)
            save.add(message, conversation.userId, conversation.unRead);
}

void ChatPlist::save()
{
    // Without a path there is no file to write to, as before the first open or after close.
    if (path_.empty())
        return;
    writeToWorldSql();
    writeToConsortiaSql();
    writeToPrivateSql();
    hasUnsaved_ = false;
}

// Drops the oldest until one more fits.
template <class T> static void makeRoom(std::vector<T>& list, std::size_t kept)
{
    // Leaves room for one more: with 50 kept, a list of 50 loses 1 and one of 60 loses 11, so 49
    // remain. Shorter lists are not touched.
    if (list.size() >= kept)
        list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(kept - 1));
}

template <class Message> void ChatPlist::push(std::vector<Message>& list, const Message& message)
{
    makeRoom(list, keptMessages);
    list.push_back(message);
    hasUnsaved_ = true;
    meet(message);
}

void ChatPlist::pushWorldRecord(const DB::ReceiveWorldMsgData& message)
{
    push(world_, message);
}

void ChatPlist::pushConsortiaRecord(const DB::ReceiveConsortiaMsgData& message)
{
    push(guild_, message);
}

void ChatPlist::pushCampRecord(const DB::ReceiveCampMsgData& message)
{
    push(camp_, message);
}

void ChatPlist::pushPrivateRecord(const DB::ReceivePrivateMsgData& message)
{
    // A received message belongs to the conversation with its sender. For one the player wrote
    // himself, the caller names the receiver and the sender is not entered in senders_.
    pushPrivateRecordSelf(message, message.sender.getUserGuid());
    meet(message);
}

void ChatPlist::pushPrivateRecordSelf(const DB::ReceivePrivateMsgData& message, unsigned receiver)
{
    // Comes before the lookup, because erasing would move the conversations under the reference
    // taken next.
    makeRoom(conversations_, keptConversations);
    auto& messages = conversationWith(receiver, conversations_).messages;
    makeRoom(messages, keptMessages);
    messages.push_back(message);
    hasUnsaved_ = true;
}

bool ChatPlist::hasUnread() const
{
    return std::ranges::any_of(conversations_, [](const auto& each) { return each.unRead > 0; });
}

void ChatPlist::readAllOf(unsigned userId)
{
    const auto found = std::ranges::find(conversations_, userId, &DB::ChatPrivateMessage::userId);
    // Setting the count to 0 asks for a save only if there was something unread, so opening a
    // conversation again causes no needless writing.
    if (found != conversations_.end() && std::exchange(found->unRead, 0) > 0)
        hasUnsaved_ = true;
}

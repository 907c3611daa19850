/*
 * Checks that ChatPlist keeps a player's chat in an SQLite database and gets it back whole, using
 * real files in the writable folder. Messages are pushed into lists in memory; writeToWorldSql()
 * or close() stores them, and readWorldSql() or open() replaces the lists with what is stored. The
 * tests compare the two sides after a restart, with another program at the file, with damaged
 * content and after saves that fail or break off. The ChatHistory fixture opens a new database for
 * each test and removes it afterwards.
 */
#include "game/DBManager/common/ChatPlist.h"

#include "engine/base/Files.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>

namespace {

// The two numbers given to open() are part of the file name, so they have to agree with the path
// below. A test that opens other numbers has to remove that file itself.
class ChatHistory : public testing::Test {
protected:
    ChatHistory()
    {
        // A file left by a run that broke off would otherwise fill the lists. The path can be used
        // here although it is declared last, since members are initialised before the
        // constructor's body runs.
        std::remove(path.c_str());
        chat.open(3, 42);
    }
    ~ChatHistory() override { std::remove(path.c_str()); }

    // The kind of message defaults to world chat. The quote in the name shows whether text reaches
    // the database unharmed, and the fixed time can be compared after loading.
    template <class Message = DB::ReceiveWorldMsgData>
    static Message message(const std::string& content, unsigned sender = 5)
    {
        Message message;
        message.sender.setUserGuid(sender);
        message.sender.setNickName("O'Hara");
        message.content = content;
        message.time = 1700000000;
        return message;
    }
    // Replaces the list in memory and leaves the file alone until a save follows.
    void say(std::initializer_list<const char*> contents)
    {
        world().clear();
        for (const char* content : contents)
            chat.pushWorldRecord(message(content));
    }
    // Loads from the database first, so whatever was in memory and not saved is lost. After this
    // call world() holds the stored messages.
    std::vector<std::string> saved()
    {
        chat.readWorldSql();
        std::vector<std::string> contents;
        for (const auto& message : world())
            contents.push_back(message.content);
        return contents;
    }
    std::vector<DB::ReceiveWorldMsgData>& world() { return chat.getWorldRreocrd(); }

    // Another program that has the file open.
    class Other {
    public:
        // The connection lasts as long as the object, and so does a lock taken through it. The
        // blocks in the tests decide when it ends.
        explicit Other(const std::string& path) { sqlite3_open(path.c_str(), &handle_); }
        ~Other() { sqlite3_close(handle_); }
        void run(const char* sql)
        {
            EXPECT_EQ(sqlite3_exec(handle_, sql, nullptr, nullptr, nullptr), SQLITE_OK)
                << sqlite3_errmsg(handle_);
        }

    private:
        sqlite3* handle_ = nullptr;
    };

    ChatPlist chat;
    const std::string path = engine::files::writableFolder() + "chatrecord-3-42.db";
    using Texts = std::vector<std::string>;
};

} // namespace

TEST_F(ChatHistory, IsThereAfterARestart)
{
    EXPECT_EQ(saved(), Texts());
    const std::string sentence(2000, 'x');
    say({ "it's '); drop table tableWorld; --", sentence.c_str() });
    // Set in memory just to show below that this field is not stored: it comes back as 0.
    world()[0].money = 5;
    chat.pushConsortiaRecord(message<DB::ReceiveConsortiaMsgData>("guild"));
    chat.pushPrivateRecord(message<DB::ReceivePrivateMsgData>("to me", 6));
    // Here the sender is the player, 42, so the partner has to be given separately. Both messages
    // thus land in the one conversation with 6.
    chat.pushPrivateRecordSelf(message<DB::ReceivePrivateMsgData>("to six", 42), 6);
    chat.getPrivateRecord()[0].unRead = 3;
    // No save is called before; closing alone has to write all the lists.
    chat.close();

    ChatPlist next;
    next.open(3, 42);
    ASSERT_EQ(next.getWorldRreocrd().size(), 2u);
    EXPECT_EQ(next.getWorldRreocrd()[0].content, "it's '); drop table tableWorld; --");
    EXPECT_EQ(next.getWorldRreocrd()[0].sender.getNickName(), "O'Hara");
    EXPECT_EQ(next.getWorldRreocrd()[0].time, 1700000000u);
    EXPECT_EQ(next.getWorldRreocrd()[0].money, 0);
    EXPECT_EQ(next.getWorldRreocrd()[1].content, sentence);
    EXPECT_EQ(next.getConsortiaRreocrd().at(0).content, "guild");
    ASSERT_EQ(next.getPrivateRecord().size(), 1u);
    EXPECT_EQ(next.getPrivateRecord()[0].userId, 6u);
    EXPECT_EQ(next.getPrivateRecord()[0].unRead, 3);
    EXPECT_EQ(next.getPrivateRecord()[0].messages.at(1).sender.getUserGuid(), 42u);
    EXPECT_EQ(next.getMapInfoBase().size(), 3u);
}

// Two of them may even have a game open at the same time.
TEST_F(ChatHistory, IsThePlayersOwn)
{
    chat.pushPrivateRecord(message<DB::ReceivePrivateMsgData>("of old"));
    chat.close();
    EXPECT_TRUE(chat.getPrivateRecord().empty());
    // A file under the common name is made by saving as player 42 and renaming the result. The
    // close() above has to come first, or the message would not be in it.
    const std::string shared = engine::files::writableFolder() + "chatrecord.db";
    std::filesystem::rename(path, shared);

    ChatPlist other;
    // The order counts: the first to open takes the common file over, and the second finds
    // nothing. The two differ in the first number alone.
    chat.open(3, 42);
    other.open(4, 42);
    EXPECT_EQ(chat.getPrivateRecord().size(), 1u) << "the first one takes over what all had shared";
    EXPECT_TRUE(other.getPrivateRecord().empty());
    other.pushPrivateRecord(message<DB::ReceivePrivateMsgData>("to him"));
    chat.pushPrivateRecord(message<DB::ReceivePrivateMsgData>("to me"));
    chat.close();
    other.close();
    chat.open(3, 42);
    // The message taken over and the new one; the other game has just its own, so neither save
    // reached the other's file.
    EXPECT_EQ(chat.getPrivateRecord().at(0).messages.size(), 2u);
    other.open(4, 42);
    EXPECT_EQ(other.getPrivateRecord().at(0).messages.size(), 1u);
    std::remove((engine::files::writableFolder() + "chatrecord-4-42.db").c_str());
}

TEST_F(ChatHistory, ForgetsTheOldest)
{
    // 51 entries where 50 are kept. Each private message has another sender, which makes 51
    // conversations, and the first of both kinds drops out.
    for (unsigned i = 1; i <= 51; ++i) {
        chat.pushWorldRecord(message(std::to_string(i)));
        chat.pushPrivateRecord(message<DB::ReceivePrivateMsgData>("hi", i));
    }
    EXPECT_EQ(world().size(), 50u);
    EXPECT_EQ(world().front().content, "2");
    EXPECT_EQ(chat.getPrivateRecord().size(), 50u);
    EXPECT_EQ(chat.getPrivateRecord().front().userId, 2u);
}

TEST_F(ChatHistory, GoesOnWithOddFiles)
{
    const RecordedLog log;
    say({ "old" });
    chat.writeToWorldSql();
    {
        Other other(path);
        // The values have types that the game does not write. The row is still read: its text is
        // kept, and what cannot be a number becomes 0 without a line in the log.
        other.run("insert into tableWorld values(900, 'who', null, 7, x'00ff', 'odd', 'soon')");
    }
    EXPECT_EQ(saved(), (Texts{ "old", "odd" }));
    EXPECT_EQ(world()[1].sender.getUserGuid(), 0u);
    EXPECT_EQ(world()[1].time, 0u);
    EXPECT_TRUE(log.lines().empty());

    {
        Other other(path);
        // Keeps the database locked until the end of the block, where closing the connection gives
        // up the open transaction.
        other.run("begin exclusive");
        say({ "new" });
        chat.writeToWorldSql();
        EXPECT_EQ(log.lines().size(), 1u);
    }
    // The save could not get in and was logged once; the stored rows are the same as before.
    EXPECT_EQ(saved(), (Texts{ "old", "odd" }));
}

TEST_F(ChatHistory, BeginsAnewAfterDamage)
{
    const RecordedLog log;
    const std::string aside = path + ".damaged", damaged = "this is no database, but a text of some length";
    // Not a database at all, so the first use moves it aside under the other name and starts an
    // empty one.
    engine::files::write(path, damaged);
    EXPECT_EQ(saved(), Texts());
    say({ "new" });
    chat.writeToWorldSql();
    EXPECT_EQ(saved(), Texts{ "new" });
    EXPECT_EQ(engine::files::read(aside), damaged);

    // The pages behind the first are gone.
    const std::string whole = *engine::files::read(path);
    // The length and the first 4096 bytes stay the same, so the file still begins like a database
    // and the damage shows further in.
    engine::files::write(path, whole.substr(0, 4096) + std::string(whole.size() - 4096, 'x'));
    // This save meets the damage; the next one has to work again.
    chat.writeToWorldSql();
    say({ "newer" });
    chat.writeToWorldSql();
    EXPECT_EQ(saved(), Texts{ "newer" });
    std::remove(aside.c_str());
}

// A save replaces the last one or leaves it as it was.
TEST_F(ChatHistory, SurvivesASaveThatFails)
{
    const RecordedLog log;
    say({ "old" });
    chat.writeToWorldSql();
    // In SQLite, raise(abort) undoes one statement and leaves the transaction open, while
    // raise(rollback) ends the whole transaction.
    Other(path).run("create trigger refusal before insert on tableWorld begin select case new.content "
                    "when 'bad' then raise(abort, 'bad') when 'full' then raise(rollback, 'full') end; end");
    say({ "one", "full", "two" });
    chat.writeToWorldSql();
    // "one" went in before the rollback and is undone with it. "two" must not be written after it
    // either, since outside the transaction it would be stored at once.
    EXPECT_EQ(saved(), Texts{ "old" });
    say({ "one", "bad", "two" });
    chat.writeToWorldSql();
    // Here just the refused row is missing, and the rest of the save is completed.
    EXPECT_EQ(saved(), (Texts{ "one", "two" }));
}

TEST_F(ChatHistory, SurvivesTheEndOfTheGameInTheMiddleOfASave)
{
    say({ "old" });
    chat.writeToWorldSql();
    // The save breaks off in a process of its own, so that the test itself lives on.
    const pid_t game = fork();
    if (game == 0) {
        // The small cache makes the database write into the file before the save is complete.
        Other other(path);
        other.run("pragma cache_size = 1");
        other.run("begin; delete from tableWorld");
        // 500 rows of 1000 characters each, far more than the cache holds, so changed pages reach
        // the file before any commit.
        other.run("with recursive n(i) as (select 1 union all select i + 1 from n where i < 500) "
                  "insert into tableWorld(content) select hex(zeroblob(500)) from n");
        // Ends at once without destructors. Closing the connection would roll back and remove the
        // journal that is needed below.
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    // The journal left behind holds the old pages; SQLite plays it back at the next access, which
    // brings back "old".
    EXPECT_TRUE(engine::files::exists(path + "-journal"));
    EXPECT_EQ(saved(), Texts{ "old" });
}

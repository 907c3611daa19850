/*
 * Feeds the handlers for friends, mails, guild and chat with server answers and checks the lists
 * they build, the messages they post and the requests they send. All tests act as player 42, whose
 * id, level and gold the fixture sets first through the same kind of answer. Several answers are
 * given twice, refused or sent for unknown ids, since each handler has to keep its lists and
 * counts right then, too.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IMailHandler.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class People : public HandlerTest {
protected:
    // Level 29 is one short of founding a guild and 2000 gold is just enough. The level is sent
    // together with exp, without which it would not be taken over. The id 42 decides which mails
    // are the player's own and which guild member he is.
    People() { answer("player.updateInfo", R"({"userId": 42, "level": 29, "exp": 0, "gold": 2000})"); }

    std::vector<unsigned> friendIds()
    {
        std::vector<unsigned> ids;
        for (unsigned i = 0; i < friends.getFriendsListCount(); ++i) {
            const DB::MinUserInfo* user = friends.getFriendsInfoByIndex(i);
            // A friend may be known by id alone and then has no info to show; such an entry
            // appears as 0.
            ids.push_back(user ? user->getUserGuid() : 0);
        }
        return ids;
    }

    DB::IFriendHandler& friends = get<DB::IFriendHandler>();
    DB::IMailHandler& mails = get<DB::IMailHandler>();
    DB::IConsortiaHandler& guild = get<DB::IConsortiaHandler>();
    DB::IChatHandler& chat = get<DB::IChatHandler>();
};

} // namespace

TEST_F(People, BecomeFriendsAndPart)
{
    answer("user.AppFriends", R"({"data": [{"userId": 8}]})");
    // Those who are online come first, and among them the later time: 3 with time 7, then 1 with
    // time 5. Player 2 has the latest time, 9, but is offline and stands behind them.
    answer("user.LoadFriends", R"({"haveFriendCount": 3, "appFriendCount": 2, "data": [
        {"userId": 1, "online": true, "time": 5}, {"userId": 2, "time": 9},
        {"userId": 3, "online": true, "time": 7}]})");
    EXPECT_THAT(friendIds(), ElementsAre(3, 1, 2));

    // Of those who asked before the list came, nothing is known any more: they stand last.
    EXPECT_EQ(answer("user.AddFriend", R"({"userId": 8})"), Texts{ "3803 8" });
    EXPECT_EQ(answer("user.AddFriend", R"({"userId": 8})"), Texts{ "3803 8" }); // asked twice
    EXPECT_THAT(friendIds(), ElementsAre(3, 1, 2, 0));
    // Three came with the list and player 8 was added once, although the answer came twice. He has
    // also left the list of those who asked.
    EXPECT_EQ(friends.getFriendsCount(), 4);
    EXPECT_EQ(friends.getAppFriendsListCount(), 0u);
    // A refused request adds nobody and shows one line; the successful ones before have shown
    // none.
    answer("user.AddFriend", R"({"userId": 9})", 7);
    EXPECT_FALSE(friends.isMyFriend(9));
    EXPECT_EQ(screens.lines.size(), 1u);

    EXPECT_EQ(answer("user.DelFriend", R"({"userId": 3})"), Texts{ "3804 3" });
    // The second deletion finds nobody, so it posts nothing and the count falls only once, from 4
    // to 3.
    EXPECT_EQ(answer("user.DelFriend", R"({"userId": 3})"), Texts());
    EXPECT_EQ(friends.getFriendsCount(), 3);

    // Requests that are new since the player looked.
    friends.viewAddFriendReq();
    // New requests are counted from what the player has seen, which is 2: 4 waiting make 2 new.
    // When the number falls to 1, the mark falls with it, so that 2 waiting make 1 new again.
    for (const auto& [waiting, fresh] : { std::pair(2, 0), { 4, 2 }, { 1, 0 }, { 2, 1 } }) {
        answer("user.LoadFriends", Base::format("{\"appFriendCount\": %d}", waiting));
        EXPECT_EQ(friends.getNewAddFriendRequestCount(), fresh);
    }
}

TEST_F(People, AreFoundByNumberOrName)
{
    // Digits alone are sent as a number in "to"; a single letter among them makes the text a name
    // in "userRole".
    friends.requestQueryUser("12345");
    EXPECT_EQ(network.last(), R"(user.queryFriend {"to":"12345","userId":42})");
    friends.requestQueryUser("12a");
    EXPECT_EQ(network.last(), R"(user.queryFriend {"userId":42,"userRole":"12a"})");
    EXPECT_EQ(answer("user.queryFriend", R"([{"userId": 5, "userRole": "five"}])"), Texts{ "3806" });
    EXPECT_EQ(friends.getQueryResultByIndex(0)->getNickName(), "five");
}

TEST_F(People, WriteMails)
{
    // The list is kept newest first, so mail 3, the last one sent, gets index 0. An attachment of
    // type 1 is added up as gold, 500 here, and only the other one remains as an attachment.
    answer("mail.receiveList", R"({"data": [{"id": 1, "read": true}, {"id": 2, "read": false, "attas": [
        {"type": 1, "itemId": 1, "count": 500}, {"type": 2, "itemId": 77, "count": 1}]}, {"id": 3, "read": true}]})");
    EXPECT_EQ(mails.getMailIndexByID(DB::ReceivedMails, 3), 0);
    EXPECT_EQ(mails.getUnreadMailQty(), 1);
    // The reference lets the test watch the stored mail change. It is last used before new mails
    // come in, which may move the stored ones.
    const DB::MailData& gift = *mails.getMailByID(DB::ReceivedMails, 2);
    EXPECT_EQ(gift.gold, 500u);
    EXPECT_EQ(gift.attachments.size(), 1u);

    // Only the open mail becomes a read one, and only when the server agrees.
    mails.setCurViewMail(DB::ReceivedMails, 2);
    EXPECT_EQ(answer("mail.read", R"({"mailId": 1})"), Texts());
    answer("mail.read", R"({"mailId": 2})", 7);
    EXPECT_FALSE(gift.read);
    // The numbers after 3704 are the kind of mail, 0 for received ones, and its id.
    EXPECT_EQ(answer("mail.read", R"({"mailId": 2})"), Texts{ "3704 0 2" });
    EXPECT_TRUE(gift.read);
    EXPECT_EQ(mails.getUnreadMailQty(), 0);
    EXPECT_EQ(answer("mail.getAtta", R"({"mailId": 2})"), Texts{ "3703 2" });
    EXPECT_TRUE(gift.attachments.empty());

    // The sender decides where a new mail goes: one from 42 himself is kept with the sent mails,
    // kind 1, any other with the received ones, kind 0.
    EXPECT_EQ(
        answer("mail.newMail", R"({"data": {"id": 4, "sender": 42}, "new": true})"), Texts{ "3701 1 4" });
    EXPECT_EQ(
        answer("mail.newMail", R"({"data": {"id": 5, "sender": 6}, "new": true})"), Texts{ "3701 0 5" });
    EXPECT_EQ(mails.getMailCount(DB::SentMails), 1u);
    // Mail 5 comes again with an attachment. It must not count as a second unread mail, nor may
    // the repeated answer for mail 2 lower the count.
    answer("mail.newMail",
        R"({"data": {"id": 5, "sender": 6, "attas": [{"type": 4}]}, "new": true})"); // and more
    answer("mail.read", R"({"mailId": 2})"); // was asked twice
    EXPECT_EQ(mails.getUnreadMailQty(), 1);

    // Mails 5 and 1 go and the unknown 99 is passed over, which leaves 2 and 3 of four. Mail 5 was
    // the unread one, so the unread count falls to 0 with it.
    answer("mail.delMail", R"({"type": 0, "mailId": [5, 1, 99]})");
    EXPECT_EQ(mails.getMailCount(DB::ReceivedMails), 2u);
    EXPECT_EQ(mails.getUnreadMailQty(), 0);
    // No kind of mail has the number 9, so mail 2 stays although its id is named.
    answer("mail.delMail", R"({"type": 9, "mailId": [2]})");
    EXPECT_EQ(mails.getMailCount(DB::ReceivedMails), 2u);

    // It is asked for again when the answer to a deletion is lost.
    answer("mail.receiveList", R"({"data": []})");
    EXPECT_EQ(mails.getMailCount(DB::ReceivedMails), 0u);

    // Nothing is asked of the server for a mail that is not in the list.
    mails.requestGetAppend(99);
    EXPECT_TRUE(network.sent.empty());
}

TEST_F(People, MayDoInTheGuildWhatTheirPostAllows)
{
    // The order of these four answers is that of the expected lists below: dismissing at all,
    // dismissing someone of post 3, handing over the guild, accepting members.
    const auto rights = [this] {
        return std::vector<bool>{ guild.checkFirePermission(), guild.compareFirePermission(3),
            guild.checkTransferPermission(), guild.checkApprovalPermission() };
    };
    // Post 1 may do everything, post 2 all but hand over the guild, and post 3 nothing.
    for (const auto& [post, expected] : { std::pair(1, std::vector<bool>{ true, true, true, true }),
             { 2, { true, true, false, true } }, { 3, { false, false, false, false } } }) {
        // The player stands second in the list, so his post has to be found by his id and not by
        // his place.
        answer("consortia.memberList",
            Base::format("[{\"userId\": 5, \"roleId\": 4}, {\"userId\": 42, \"roleId\": %d}]", post));
        EXPECT_EQ(rights(), expected) << post;
        EXPECT_EQ(guild.getCheckHaveData().roleId, post);
    }
    // A list in which the player is missing leaves him at post 3, the one without rights.
    answer("consortia.memberList", R"([{"userId": 5, "roleId": 4}])");
    EXPECT_EQ(guild.getCheckHaveData().roleId, 3);
    guild.requestConsortiaAppointViceChairman({ 5, 6 });
    EXPECT_EQ(network.last(), "consortia.appoint [5,6]");
}

TEST_F(People, FoundAGuild)
{
    EXPECT_FALSE(guild.checkCreateConsortiaPermission());
    EXPECT_TRUE(guild.checkCreateConsortiaGold());
    // Both limits are tried from either side: 29 is too low and 30 enough, 2000 is enough and 1999
    // too little.
    answer("player.updateInfo", R"({"level": 30, "exp": 0, "gold": 1999})");
    EXPECT_TRUE(guild.checkCreateConsortiaPermission());
    EXPECT_FALSE(guild.checkCreateConsortiaGold());

    // The screen shows the new guild at once; a refusal takes it back.
    for (const unsigned code : { 7, 0 }) {
        // The guild is set before each answer, so code 7 has something to take back. Code 0 comes
        // last and leaves the player in a guild.
        guild.setConsortiaCheck(true);
        answer("consortia.create", "{}", code);
        EXPECT_EQ(guild.getCheckHaveData().haveGuild, code == 0);
    }
    for (const char* name : { "six", "" }) { // and is put out again
        // Text in this field means that he is in a guild, and an empty one takes him out.
        answer("player.updateInfo", Base::format(R"({"TODO1": "%s"})", name));
        EXPECT_EQ(guild.getCheckHaveData().haveGuild, *name != 0);
    }
    screens.lines.clear();
    // Each of these characters takes three bytes in UTF-8, so a notice cut or counted by bytes
    // would not come out equal.
    const std::string news = "龙城之战即将开始，请各位成员速速前往集合，不得有误！";
    answer("consortia.notice", "{\"content\": \"" + news + "\"}");
    EXPECT_EQ(screens.lines, Texts{ news });
}

TEST_F(People, TalkToEachOther)
{
    const DB::SendWorldMsgData message = { "hello", 0, 5 };
    chat.requestWordMsg(&message);
    EXPECT_EQ(network.last(), R"(chat.sendWorldMsg {"content":"hello","money":5})");
    // After a refusal the player's own text is kept and the time stays 0. Only an accepted message
    // takes over the server's text, which may differ from what was sent.
    answer("chat.sendWorldMsg", R"({"time": 9})", 7);
    EXPECT_EQ(chat.getSendWorldMsg().content, "hello");
    EXPECT_EQ(chat.getSendWorldMsg().time, 0u);
    answer("chat.sendWorldMsg", R"({"time": 9, "money": 5, "content": "h***o"})");
    EXPECT_EQ(chat.getSendWorldMsg().content, "h***o");

    auto& conversations = ChatPlist::shareInstance()->getPrivateRecord();
    // The record belongs to an instance shared by the whole program, so conversations of other
    // tests could still be in it.
    conversations.clear();
    EXPECT_EQ(answer("chat.receivePrivateMsg",
                  R"({"chatMsg": {"userId": 6, "userRole": "six", "content": "psst", "sendtime": 12}})"),
        Texts{ "3607" });
    // Private messages bring their time as "sendtime", those of the guild as "time"; both have to
    // arrive in the same field.
    EXPECT_EQ(chat.getChatReceviePrivateMessage().back().time, 12);
    ASSERT_EQ(conversations.size(), 1u);
    EXPECT_EQ(conversations[0].userId, 6u);
    EXPECT_EQ(conversations[0].messages.back().sender.getNickName(), "six");
    EXPECT_EQ(
        answer("chat.receiveAllianceMsg", R"({"chatMsg": {"content": "up!", "time": 13}})"), Texts{ "3609" });
    EXPECT_EQ(chat.getChatRecevieConsortiaMessage().back().time, 13);
}

/*
 * Plays the friends' pages, the chat and the view of other players by tapping rows and typing into
 * fields, with a simulated server behind them. Tests change the server's data or push a message,
 * let the game rest, and then compare what the rows say with what the handlers hold. Rows are
 * fetched again after a change, since a list may be filled anew at any answer. Several tests
 * delay, refuse or cut off an answer to see that the page still ends in the right state.
 */
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "names/AddFriend.h"
#include "names/Chat.h"
#include "names/FriendChat.h"
#include "names/FriendMenu.h"
#include "names/OtherFightCard.h"
#include "names/OtherPlayer.h"
#include "names/SpeakLayer.h"
#include "names/texts/Collect.h"
#include "names/texts/Friend.h"
#include "names/texts/Give.h"
#include "names/texts/Is.h"
#include "names/texts/Merged.h"
#include "names/texts/Now.h"
#include "names/texts/Stamina.h"
#include "names/texts/Taken.h"
#include "tests/screens/PlayedPages.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Private talks are kept in a singleton that outlives a test, so the constructor empties it;
// otherwise a talk from one test would shift the rows that another one counts on.
class People : public PlayedPages {
protected:
    People()
    {
        ChatPlist::shareInstance()->getPrivateRecord().clear(); // of the test before
    }
};

} // namespace

TEST_F(People, FriendsGiveStaminaAndGo)
{
    auto* friends = DB::handler<DB::IFriendHandler>();
    UI::LayerBase::showUI(UI::PageFriendMenu);
    game.open("FriendMenu");
    // Fetches the row at each use because the list changes with nearly every step below. The
    // return type auto& passes on the reference; plain auto would try to copy the cell.
    const auto firstFriend = [&]() -> auto&
    {
        return row("FriendMenu", FriendMenu::Friends, 0);
    };
    // Kept as a string of its own, because this friend is removed further down and his name is
    // still compared after that.
    const std::string name = friends->getFriendsInfoByIndex(0)->getNickName();
    EXPECT_EQ(text(firstFriend(), FriendMenu::FriendName), name);

    tapIn(firstFriend(), FriendMenu::Collect);
    tapIn(firstFriend(), FriendMenu::Give);
    EXPECT_EQ(text(firstFriend(), FriendMenu::CollectState), DB::text(Texts::TakenMark));
    EXPECT_EQ(text(firstFriend(), FriendMenu::GiveState), DB::text(Texts::StaminaGivenDone));
    EXPECT_EQ(friends->getGetStrengthCount(), 1);
    EXPECT_EQ(friends->getPresenttimes(), 1);
    // The line breaks at the request to collect everything. Once it is restored, a row that was
    // not touched singly must still show its gift as taken.
    game.network.breaksAfter = "user.onekeyGainsp";
    tap("FriendMenu", FriendMenu::CollectAll);
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(text(row("FriendMenu", FriendMenu::Friends, 2), FriendMenu::CollectState),
        DB::text(Texts::TakenMark));
    // Sets the server's count of gifts given today. The list has to be requested again before the
    // game knows of it, and the next gift must then be refused with one line.
    game.network.set("today.staminaPresents", 20);
    friends->requestFriendsList();
    game.rest();
    tapIn(row("FriendMenu", FriendMenu::Friends, 1), FriendMenu::Give);
    EXPECT_THAT(game.screens.lines, ElementsAre(DB::text(Texts::GiveLimit)));

    tapIn(firstFriend(), FriendMenu::Write);
    tap("FriendChat", FriendChat::Paper);
    // One character more than a message may have: 41 are typed and 40 must be sent.
    game.type(std::string(41, 'a'));
    // Emptied so that the count below sees nothing but this one message, and index 0 is the right
    // one.
    game.network.sent.clear();
    tap("FriendChat", FriendChat::Send);
    ASSERT_EQ(game.network.sent.size(), 1u);
    EXPECT_EQ(game.network.sent[0].data["content"].asString(), std::string(40, 'a'));
    EXPECT_EQ(
        game.network.sent[0].data["receiver"].asUInt(), friends->getFriendsInfoByIndex(0)->getUserGuid());

    const unsigned count = friends->getFriendsListCount();
    tapIn(firstFriend(), FriendMenu::Look);
    ASSERT_TRUE(game.layer("OtherPlayer"));
    EXPECT_EQ(text(*game.layer("OtherPlayer"), OtherPlayer::Name), name);
    // For somebody who is a friend already, this button ends the friendship. The answer is held
    // back until the layer is closed, yet the line and the shorter list must still come.
    game.network.delay = 1;
    tap("OtherPlayer", OtherPlayer::Befriend);
    tap("OtherPlayer", OtherPlayer::Close);
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    EXPECT_EQ(lastLine(), DB::text(Texts::FriendRemoved, name));
    EXPECT_EQ(friends->getFriendsListCount(), count - 1);
    EXPECT_NE(text(firstFriend(), FriendMenu::FriendName), name);

    friends->requestAddFriend(9010, ""); // as the chat over the page does; no list named him yet
    game.rest();
    // One was removed and one added, so the count is what it was before. The new friend stands
    // last, at index count - 1, and must have data although no list had brought him.
    ASSERT_EQ(friends->getFriendsListCount(), count);
    EXPECT_TRUE(friends->getFriendsInfoByIndex(count - 1));
}

TEST_F(People, GiveStaminaAgainAfterARefusalAndUpToALimit)
{
    auto* friends = DB::handler<DB::IFriendHandler>();
    game.open("CenterMenu");
    openPage(UI::PageFriendMenu);
    const auto first = [this]() -> auto&
    {
        return row("FriendMenu", FriendMenu::Friends, 0);
    };
    // All gains below are measured from this value, so collectAfter gives the sum since the start
    // and not the gain of a single call.
    const auto before = DB::player().getStrength();
    for (const UI::ControlId button :
        { UI::ControlId(FriendMenu::Collect), UI::ControlId(FriendMenu::Give) }) {
        // The server refuses the next request. The button has to stay so that the player can try
        // again; the refusal is set in each round, as it does not last for the request after it.
        game.network.refusal = 5;
        tapIn(first(), button);
        EXPECT_TRUE(first().getControllById(button)->visibleOnStage());
    }
    tapIn(first(), FriendMenu::Give);
    EXPECT_FALSE(first().getControllById(FriendMenu::Give)->visibleOnStage());
    // Pretends that a number of gifts were collected today and fetches the list so that the game
    // knows it, then tries to collect all that wait.
    const auto collectAfter = [&](int gifts) {
        game.network.set("today.staminaGifts", gifts);
        friends->requestFriendsList();
        game.rest();
        tap("FriendMenu", FriendMenu::CollectAll);
        return DB::player().getStrength() - before;
    };
    EXPECT_EQ(collectAfter(30), 0);
    // The limit has to be told both for collecting all and for a single row. The same text stands
    // twice in the expected set, which demands two separate lines.
    tapIn(first(), FriendMenu::Collect);
    EXPECT_THAT(game.screens.lines,
        testing::IsSupersetOf({ DB::text(Texts::CollectLimit), DB::text(Texts::CollectLimit) }));
    // With 29 of 30 used up there is room for one more gift, and that is worth 2 stamina.
    EXPECT_EQ(collectAfter(29), 2) << "of several that wait, one";
    // With nothing used up the rest is collected, so another try must find nothing left to take.
    collectAfter(0);
    tap("FriendMenu", FriendMenu::CollectAll);
    EXPECT_EQ(lastLine(), DB::text(Texts::CollectNothing));
}

TEST_F(People, WhoAsksBecomesAFriendUntilThereIsNoPlace)
{
    auto* friends = DB::handler<DB::IFriendHandler>();
    // The page for adding friends is opened directly here, so the list of friends is requested
    // first; the counts below depend on it.
    friends->requestFriendsList();
    UI::LayerBase::showUI(UI::PageAddFriend);
    game.open("AddFriend");
    const unsigned count = friends->getFriendsListCount(), waiting = friends->getAppFriendsListCount();
    ASSERT_GT(waiting, 1u);
    // Accepting moves a person from one list to the other: one friend more and one request less.
    tapIn(row("AddFriend", AddFriend::People, 0), AddFriend::Add);
    EXPECT_EQ(friends->getFriendsListCount(), count + 1);
    EXPECT_EQ(friends->getAppFriendsListCount(), waiting - 1);

    const auto search = [this](const char* user) {
        tap("AddFriend", AddFriend::Wanted);
        game.type(user);
        tap("AddFriend", AddFriend::Search);
    };
    search("9001");
    EXPECT_EQ(text(row("AddFriend", AddFriend::People, 0), AddFriend::IsFriend), DB::text(Texts::IsFriend));
    // Remove comes first because the person is a friend at this point. The count goes from count +
    // 1 to count and back again, so the limit set below is met exactly.
    for (const UI::ControlId button : { UI::ControlId(AddFriend::Remove), UI::ControlId(AddFriend::Add) }) {
        tapIn(row("AddFriend", AddFriend::People, 0), button);
        EXPECT_EQ(friends->getFriendsListCount(), button == AddFriend::Remove ? count : count + 1);
    }

    // The limit equals the number of friends he has now, so there is no room for another, and the
    // waiting requests are no longer shown.
    game.network.set("friendLimit", count + 1);
    friends->requestFriendsList();
    friends->requestAddFriendsRequestList();
    game.rest();
    const auto& list = *game.layer("AddFriend")->getTableViewById(AddFriend::People);
    EXPECT_FALSE(list.getCtrlIsVisible());
    game.network.set("friends.9010", false); // whom no list names
    search("9010"); // finds somebody all the same
    EXPECT_TRUE(list.getCtrlIsVisible());
    // The person found must survive a broken line, as the next tap needs his row.
    game.network.breakLine();
    game.network.restoreLine();
    game.rest();
    // With no room left, Add gives no new friend and the list is hidden again.
    tapIn(row("AddFriend", AddFriend::People, 0), AddFriend::Add);
    EXPECT_FALSE(list.getCtrlIsVisible());
    EXPECT_EQ(friends->getFriendsListCount(), count + 1);
    tap("AddFriend", AddFriend::Big);
    EXPECT_TRUE(game.layer("FriendMenu"));
}

TEST_F(People, AreBefriendedByTheThumbOnTheirRow)
{
    const auto* friends = DB::handler<DB::IFriendHandler>();
    game.open("AddFriend");
    // Two fingers are down at the same time, each on the button of its own row, before either is
    // lifted.
    constexpr int thumbs = 2;
    unsigned players[thumbs];
    engine::Point places[thumbs];
    for (int thumb = 0; thumb < thumbs; ++thumb) {
        const auto& add = *row("AddFriend", AddFriend::People, thumb).getControllById(AddFriend::Add);
        // Noted before anything is accepted, because an index can stand for somebody else once a
        // person has left the list.
        players[thumb] = friends->getAppUserByIndex(thumb)->getUserGuid();
        // The centre of the touch area is given in the button's own coordinates and has to be
        // turned into a place on the stage.
        places[thumb] = add.toStage(add.touchRect().centre());
        engine::touches().began(thumb, places[thumb]);
    }
    // Lifting the first finger may move the rows up. The second must still reach the person it was
    // put down on, which is why the request is checked right after each lift.
    for (int thumb = 0; thumb < thumbs; ++thumb) {
        engine::touches().ended(thumb, places[thumb]);
        EXPECT_EQ(game.network.sent.back().data["to"].asUInt(), players[thumb]);
    }
}

// The page had no answer yet when the line broke.
TEST_F(People, AreLookedForOverACutLine)
{
    // Set before the page is opened, so its first request stays without an answer. The name typed
    // meanwhile must still be in the field when the line is back.
    game.network.isDead = true;
    game.open("AddFriend");
    tap("AddFriend", AddFriend::Wanted);
    game.type("9010");
    game.network.breakLine();
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(game.layer("AddFriend")->getEditBoxById(AddFriend::Wanted)->getContent(), "9010");
}

TEST_F(People, TalkToTheWorldAndToOneAnother)
{
    // The tags would colour the text if they were taken as markup. What a player writes must be
    // shown as he typed it, so that he cannot pass for the system.
    const std::string pretence = "[color:#FF0000]系统[color]";
    game.open("Chat");
    tap("Chat", Chat::Line);
    game.type(pretence);
    tap("Chat", Chat::Send);
    EXPECT_EQ(text(row("Chat", Chat::World, 0), Chat::WorldText), pretence);

    // Somebody answered, a friend. His name leads to him, and to a talk with him alone.
    tapIn(row("Chat", Chat::World, 1), Chat::WorldSpeaker);
    tap("Chat", Chat::LookAtHim);
    tap("OtherPlayer", OtherPlayer::Befriend); // no longer
    const std::string speaker = text(*game.layer("Chat"), Chat::SpeakerName);
    // The same button is tapped twice. The first tap makes him a friend again and says so; the
    // second must say that he is one already.
    for (const auto& line : { DB::text(Texts::NowFriends, speaker), DB::text(Texts::FriendAlready) }) {
        tap("Chat", Chat::BefriendHim);
        EXPECT_EQ(lastLine(), line);
    }
    tap("Chat", Chat::TalkToHim);
    tap("Chat", Chat::Line);
    game.type("你好");
    tap("Chat", Chat::Send);
    // The player's own words stand in the first row of the talk, and the row after them is the
    // reply.
    EXPECT_EQ(text(row("Chat", Chat::Private, 0), Chat::PrivateText), "你好");
    EXPECT_TRUE(row("Chat", Chat::Private, 1).visibleOnStage());

    game.network.push("chat.receivePrivateMsg"); // from another one
    tap("Chat", Chat::Back);
    // The talk that was open counts as read, while the message that came from somebody else
    // meanwhile is marked in the list.
    EXPECT_FALSE(row("Chat", Chat::Private, 0).getSubScriptById(Chat::Unread)->getCtrlIsVisible());
    EXPECT_TRUE(row("Chat", Chat::Private, 1).getSubScriptById(Chat::Unread)->getCtrlIsVisible());

    // A message to the world arrives while the private talks are shown, so its tab has to carry
    // the mark.
    game.network.push("chat.receiveWorldMsg");
    game.rest();
    EXPECT_TRUE(game.layer("Chat")->getSubScriptById(Chat::WorldNew)->getCtrlIsVisible());
    tap("Chat", Chat::Close);
    EXPECT_FALSE(game.layer("Chat"));
    ChatPlist::shareInstance()->readPrivateSql(); // as the next start does
    // Both talks must come back from what was stored: the one that was held and the one that was
    // merely received.
    EXPECT_EQ(ChatPlist::shareInstance()->getPrivateRecord().size(), 2u);
}

TEST_F(People, TalkToTheirGuildAsLongAsTheyHaveOne)
{
    game.network.set("info.team", 1); // the camp talks, too
    game.open("Chat");
    const UI::LayerBase& chat = *game.layer("Chat");
    // Serves for tabs and for their lists alike: it asks whether the control can be seen on the
    // stage, which is false as well when a parent is hidden.
    const auto isOffered = [&](UI::ControlId tab) { return chat.getControllById(tab)->visibleOnStage(); };
    for (const auto& [tab, talk] :
        { std::pair(Chat::CampTab, Chat::Camp), { Chat::GuildTab, Chat::Guild } }) {
        tap("Chat", tab);
        ASSERT_TRUE(isOffered(talk));
        tap("Chat", Chat::Line);
        game.type("今晚屠龙");
        tap("Chat", Chat::Send);
        EXPECT_TRUE(chat.getTableViewById(talk)->cellAtIndex(0));
    }
    tap("Chat", Chat::Line);
    game.type("谁来");
    // This field decides whether he has a guild. Emptied, it takes the guild's tab away and the
    // chat falls back to the world.
    game.network.set("info.TODO1", "");
    game.rest();
    EXPECT_FALSE(isOffered(Chat::GuildTab));
    EXPECT_TRUE(isOffered(Chat::World));
    // The line begun for the guild is dropped and its input ended, so neither the old words nor
    // the new character may be left in the field and reach the world.
    game.type("？"); // he goes on writing
    EXPECT_EQ(chat.getEditBoxById(Chat::Line)->getContent(), "");
    // A new guild brings the tab back, but the talk of the former one must not be in it.
    game.network.set("info.TODO1", "白虎堂");
    game.rest();
    tap("Chat", Chat::GuildTab);
    EXPECT_FALSE(chat.getTableViewById(Chat::Guild)->cellAtIndex(0)) << "it was said in another guild";
}

TEST_F(People, TheWayToTheChatCallsUntilAllIsRead)
{
    // The button calls by moving, so an action running on it is taken as the sign.
    const auto calls = [this] {
        return game.layer("SpeakLayer")->getControllById(SpeakLayer::Chat)->runningActions() > 0;
    };
    game.open("CenterMenu");
    openPage(UI::PageCenterMenu);
    EXPECT_FALSE(calls());
    // The message arrives while the menu is open, and he goes to another page and back. The call
    // has to be there on his return and not just at the moment of arrival.
    game.network.push("chat.receivePrivateMsg");
    openPage(UI::PageTask);
    openPage(UI::PageCenterMenu);
    EXPECT_TRUE(calls());
    tap("SpeakLayer", SpeakLayer::Chat);
    const auto* mark = game.layer("Chat")->getSubScriptById(Chat::PrivateNew);
    EXPECT_TRUE(mark->getCtrlIsVisible());
    tap("Chat", Chat::PrivateTab);
    // The mark goes when the talk itself is opened, and after the chat is closed the button has to
    // be still.
    tapIn(row("Chat", Chat::Private, 0), Chat::OpenTalk);
    EXPECT_FALSE(mark->getCtrlIsVisible());
    tap("Chat", Chat::Close);
    EXPECT_FALSE(calls());
}

TEST_F(People, LongMessagesMakeTheirRowHigher)
{
    // A reference to the handler's own list, changed before the page opens, so that the rows are
    // laid out with these texts from the start.
    auto& messages = DB::handler<DB::IChatHandler>()->getChatRecevieWorldMessage();
    messages.resize(3);
    // 20 times seven characters make 140, far more than fit on one line.
    for (int i = 0; i < 20; ++i)
        messages[1].content += "一句很长的话，";
    game.open("Chat");
    const engine::TableView& list = game.layer("Chat")->getTableViewById(Chat::World)->list();
    EXPECT_GT(list.cellPlace(1).height, list.cellPlace(0).height);
    const UI::KsLabelControll* words = row("Chat", Chat::World, 1).getLabelById(Chat::WorldText);
    // The text is higher than the label's place in the layout, so a row of the usual height would
    // not hold it.
    EXPECT_GT(words->getTTFLabel()->size().height, words->getControlHeight());
}

TEST_F(People, OfTwoInARowTheSecondIsShown)
{
    game.open("FriendMenu");
    auto& others = *DB::handler<DB::OtherPlayerInfoHandler>();
    const auto& friends = *DB::handler<DB::IFriendHandler>();
    ASSERT_GT(friends.getFriendsListCount(), 1U);
    const DB::MinUserInfo& second = *friends.getFriendsInfoByIndex(1);
    // Two players are asked for with no time between. After a single answer nothing may open yet;
    // when all has arrived, the second one must be shown.
    others.viewPlayerInfo(friends.getFriendsInfoByIndex(0)->getUserGuid());
    others.viewPlayerInfo(second.getUserGuid());
    game.network.deliver(1);
    game.pass(0.2f);
    EXPECT_FALSE(game.layer("OtherPlayer"));
    game.rest();
    ASSERT_TRUE(game.layer("OtherPlayer"));
    EXPECT_EQ(text(*game.layer("OtherPlayer"), OtherPlayer::Name), second.getNickName());
}

TEST_F(People, AreNotShownOverAFight)
{
    // Asks for a player and tells whether his layer has opened. The same question is put during a
    // fight and after it, so the difference lies in the scene alone.
    const auto look = [&] {
        DB::handler<DB::OtherPlayerInfoHandler>()->viewPlayerInfo(9001);
        game.rest();
        return game.layer("OtherPlayer") != nullptr;
    };
    game.open("FightSystemMsg");
    EXPECT_FALSE(look());
    EXPECT_TRUE(game.layer("FightSystemMsg"));
    SceneManager::getInstance()->switchSceneToLayer("CenterMenu");
    game.rest();
    EXPECT_TRUE(look());
}

TEST_F(People, SeeWhoHasJoinedTheHeroesOfOthers)
{
    constexpr engine::Point hero{ 320, 500 }, left{ 120, 500 };
    constexpr unsigned zhangFei = 1000002;
    auto& cards = *DB::handler<DB::ICardInfoHandler>();
    // Read while the first player is still logged in, since DB::player() stands for somebody else
    // after the change below.
    const unsigned emperor = DB::player().getUserGuid();
    cards.requestTweleRebornMaterial(
        cards.GetFightCard(2)->autoId, cards.onGetCardInfoByBaseId(zhangFei)->autoId, 1);
    game.rest();
    // The merge was made by the first player, and now another one looks at him. The count must
    // therefore come from the server and not from the cards this game had changed itself.
    game.network.enter("captain");
    game.open("CenterMenu");
    DB::handler<DB::OtherPlayerInfoHandler>()->viewPlayerInfo(emperor);
    game.rest();
    // A drag of 200 to the left brings the next hero to the middle, where the tap then opens his
    // card. One card was merged into him, so the text must say 1.
    game.drag(hero, left); // the second one comes
    game.rest();
    game.TestStage::tap(hero);
    game.rest();
    EXPECT_EQ(text(*game.layer("OtherFightCard"), OtherFightCard::Merged), DB::text(Texts::MergedCount, 1));
}

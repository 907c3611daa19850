/*
 * Plays the turn of a day and a week against a simulated server while the player stands on one of
 * the game's pages. Most tests first use up the limits with spendAll, let the clock run into the
 * next week with passSunday, and then look at what the open layers show. The snapshot from looks
 * makes two states of a layer comparable, so a page that refreshed itself can be held against the
 * same page opened anew. The last test sends the day's message by hand in the middle of taps,
 * searches and draws, and checks that none of them is disturbed.
 */
#include "engine/text/Label.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "names/AbyssUnderGround.h"
#include "names/AbyssView.h"
#include "names/ActivityHall.h"
#include "names/AddFriend.h"
#include "names/Arena.h"
#include "names/CenterMenu.h"
#include "names/Mall.h"
#include "names/OpenBox.h"
#include "names/PVEendTen.h"
#include "tests/screens/PlayedPages.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>
#include <json/reader.h>

#include <set>

using testing::IsEmpty;

namespace {

// A test starts with the menu open, and the fixture's destructor checks afterwards that the
// simulated server has noted no faults. That check covers each test here without being written in
// its body. It is an EXPECT because GoogleTest's ASSERT macros cannot be used in a destructor.
class NewDay : public PlayedPages {
protected:
    DB::IDuplicationHandler* campaign = DB::handler<DB::IDuplicationHandler>();

    NewDay() { game.open("CenterMenu"); }
    ~NewDay() override { EXPECT_THAT(game.network.faults, IsEmpty()); }

    // He has used up what a day and a week bring.
    void spendAll()
    {
        // Each entry is a path in the player's state and its new value as JSON. An object is a
        // patch: the fields it names are overwritten one by one, and its other fields are left
        // alone. A number or an array replaces the whole value.
        static constexpr std::pair<const char*, const char*> spent[] = {
            { "today",
                R"({ "taken": [ "salary" ], "freeChests": 0, "challenges": 0, "gambles": 0, "duels": 0, "escorts": 0,
                     "growGold": 0, "relives": 0, "sweeps": 0, "staminaGifts": 30, "activityBoxes": [ 1 ],
                     "activities": [ { "id": 1, "cid": 1, "count": 10 } ], "tasks": { "over": 8, "rounds": 8 } })" },
            { "abyss", R"({ "floor": 7, "highest": 8, "stars": 3, "status": 0, "buff": [ 500, 0, 0, 0 ] })" },
            { "war.token", "0" },
            { "pool.gold", "0" },
            { "info.vipEveryDayGift", "8" },
            { "mall.spent", "9000" },
            { "mall.paid", "5000" },
            { "mall.spentAwards", "[ 0, 1, 2 ]" },
            { "mall.paidAwards", "[ 0, 1, 2 ]" },
        };
        for (const auto& [path, json] : spent) {
            Json::Value value;
            Json::Reader().parse(json, value);
            // For "today" this sets paths such as today.freeChests to 0. The empty Members stands
            // in for numbers and arrays, because getMemberNames may be called on objects or null
            // and on nothing else.
            for (const auto& field : value.isObject() ? value.getMemberNames() : Json::Value::Members())
                game.network.set(path + ("." + field), value[field]);
            if (!value.isObject())
                game.network.set(path, value);
        }
        // This reaches just the battles that the campaign handler lists at this moment, so a test
        // that cares about tries has to load them before it calls spendAll.
        for (const auto& [battle, state] : campaign->getBattleGameData())
            game.network.set("today.tries." + std::to_string(battle), 3);
        // From here on the state is changed in place through references, not through network.set,
        // because the entries of the two day lists have to be read and altered one by one.
        Json::Value& player = game.network.session.player->state;
        player["pool"]["filledAt"] = Json::Int64(practice::now());
        // exchange clears the day's flag and hands back what it was. A day that could be collected
        // today thus becomes a collected one, while the others keep the getFlag they had.
        for (Json::Value& day : player["loginDays"])
            if (std::exchange(day["todayGetFlag"], false).asBool())
                day["getFlag"] = true;
        for (Json::Value& day : player["hundredDays"])
            day["state"] = 1;
    }
    // Until the server's next week has begun, and this game has heard of it.
    void passSunday()
    {
        // The Unix epoch fell on a Thursday, so the first Monday came four days later; eight hours
        // less makes it midnight in UTC+8. That is 345600 - 28800 = 316800 seconds.
        constexpr int week = 7 * 24 * 60 * 60, firstMonday = 4 * 24 * 60 * 60 - 8 * 60 * 60, latest = 31;
        // Passes what is left of the current week. Ten seconds after a Monday began, this is
        // 604800 - 10 = 604790 seconds; exactly on the boundary it is a whole week and not zero,
        // so a new week begins in either case.
        game.network.clock.pass(static_cast<double>(week - (practice::now() - firstMonday) % week));
        auto* clock = DB::handler<DB::ISystemInfoHandler>();
        // The handler is told the time at the boundary and once more 31 seconds later; only then
        // does rest() let the game settle. Callers can therefore look at the layers as soon as
        // this method returns.
        clock->setServerTime(static_cast<unsigned long long>(practice::now()));
        game.network.clock.pass(latest);
        clock->setServerTime(static_cast<unsigned long long>(practice::now()));
        game.rest();
    }
    // What the layer says, and what can be pressed; times run on.
    static std::multiset<std::string> looks(const UI::LayerBase& layer)
    {
        // A multiset ignores the order in which nodes are visited but still counts duplicates, so
        // a second label with the same text makes a difference.
        std::multiset<std::string> seen;
        sight::visit(layer, {}, [&seen](const engine::Node& node, const engine::Rect&) {
            // A text with a colon, such as "12:30", is left out: a running time would differ
            // between two snapshots even if nothing else had changed.
            if (const auto* label = dynamic_cast<const engine::Label*>(&node);
                label && label->text().find(':') == std::string::npos)
                seen.insert(label->text());
            // A button is noted by its id and whether it can be pressed, so id 7 gives "7" or "7
            // off". A button that merely becomes enabled is thus seen as a change.
            if (const auto* button = dynamic_cast<const UI::KsButtonControll*>(&node))
                seen.insert(
                    std::to_string(button->getControlId()) + (button->getCtrlIsEnable() ? "" : " off"));
        });
        return seen;
    }
};

} // namespace

// He would see the same after he had left and come back.
TEST_F(NewDay, ReachesWhatIsOpen)
{
    // Without a popUp the page's own layer is compared. With one, the page is opened first and the
    // pop-up over it, and first and second are handed to the pop-up as its arguments.
    const struct {
        int page;
        const char* tab;
        const char* popUp = nullptr;
        const char *first = "", *second = "";
    } places[] = {
        { UI::PageCenterMenu, "", "LoginAward" },
        { UI::PageCenterMenu, "", "HunderdDays" },
        { UI::PageCenterMenu, "", "VipEveryday" },
        { UI::PageAbyssUnderGround, "" },
        { UI::PageAbyssUnderGround, "", "AbyssView", "1", "257" },
        { UI::PageCopyMain, "" },
        { UI::PageHeroChallenge, "" },
        { UI::PageHeroChallenge, "", "ChallengeBoss", "2" },
        { UI::PageEscortFriendMenu, "" },
        { UI::PageWarField, "" },
        { UI::PageArenaOfficer, "" },
        { UI::PageActivityLotteries, "" },
        { UI::PageActiveAward, "" },
        { UI::PageTask, "" },
        { UI::PageFriendMenu, "" },
        { UI::PageMall, "1" },
        { UI::PageMall, "2" },
        { UI::PageMall, "3" },
        { UI::PageActivityHall, "1" },
    };
    // Both calls have to come before the loop: spendAll takes the battles from the campaign
    // handler, and the tries of a battle missing there would not be used up.
    campaign->visitStory({ .difficulty = DB::eliteDifficulty });
    openPage(UI::PageCopyMain); // the game knows its battles from now on
    for (const auto& [page, tab, popUp, first, second] : places) {
        const std::string layer = popUp ? popUp : UI::UIMapInstance::shareInstance()->getUI(page).front();
        SCOPED_TRACE(layer + tab);
        // The bindings are captured by initialisers because C++ before C++20 does not let a lambda
        // capture structured bindings directly. Going through the menu first means that the place
        // is entered from elsewhere and not merely kept.
        const auto open = [&, page = page, tab = tab, popUp = popUp, first = first, second = second] {
            openPage(UI::PageCenterMenu);
            openPage(page, tab);
            if (popUp)
                game.open(popUp, first, second);
            return looks(*game.layer(layer));
        };
        // Repeated for each place, since the week that passed in the round before has renewed the
        // limits.
        spendAll();
        const auto yesterday = open();
        passSunday();
        // The layer has to survive the new week by itself. ASSERT stops here if it is gone,
        // because the next line dereferences it.
        ASSERT_TRUE(game.layer(layer));
        const auto today = looks(*game.layer(layer));
        // Without this check a page that shows nothing of the day would pass the comparison below
        // just as well.
        EXPECT_NE(today, yesterday);
        // Destroyed so that open() has to build it from the current data; if the old layer stayed,
        // it could be compared with itself.
        UI::LayerBase::destroyLayer(layer);
        EXPECT_EQ(today, open());
        // A pop-up is taken away by hand so that it does not lie over the next place.
        if (popUp)
            UI::LayerBase::destroyLayer(layer);
    }
}

// He stands on another page, and comes back.
TEST_F(NewDay, MarksTheMenu)
{
    // Reads the three badges anew at each call, so one lambda serves for the state before and
    // after the new week. Each(false) and Each(true) demand that all three agree.
    const auto marks = [this] {
        std::vector<bool> shown;
        for (const UI::ControlId mark :
            { CenterMenu::GiftBadge, CenterMenu::HundredDaysBadge, CenterMenu::VipBadge })
            shown.push_back(game.layer("CenterMenu")->getControllById(mark)->getCtrlIsVisibleEx());
        return shown;
    };
    constexpr int threeHours = 3 * 60 * 60;
    spendAll();
    openPage(UI::PageMall, UI::MallOffers);
    openPage(UI::PageActivityHall);
    game.network.clock.pass(threeHours); // the noon's stamina is gone
    openPage(UI::PageCenterMenu);
    game.open("HunderdDays");
    UI::LayerBase::destroyLayer("HunderdDays");
    game.rest();
    EXPECT_THAT(marks(), testing::Each(false));
    // The week turns while the Arena page is open. The award must not appear there, but on the
    // return to the menu, where the three badges have to be lit again.
    openPage(UI::PageArena);
    DB::handler<DB::MenuMemory>()->state.hasShownLoginAward = false; // there was no gift
    passSunday();
    EXPECT_FALSE(game.layer("LoginAward")); // it waits for the menu
    openPage(UI::PageCenterMenu);
    EXPECT_TRUE(game.layer("LoginAward"));
    EXPECT_THAT(marks(), testing::Each(true));
}

TEST_F(NewDay, BringsOffersThatAreMarkedUntilTheyWereSeen)
{
    const auto areMarked = [this] {
        // The question itself leads to the hall, so each call also leaves the page where the test
        // stood before.
        openPage(UI::PageActivityHall);
        return game.sees("ActivityHall", ActivityHall::OffersBadge);
    };
    // The second round shows that having seen the offers counts for one week: after the Sunday at
    // the end of the first round the badge has to be back.
    for (int week = 0; week < 2; ++week) {
        EXPECT_TRUE(areMarked());
        // The connection breaks at the request that belongs to visiting the offers. The badge must
        // stay off all the same once the line is restored.
        game.network.breaksAfter = "mall.comeInActivityPage";
        openPage(UI::PageMall, UI::MallOffers);
        game.network.restoreLine();
        game.rest();
        EXPECT_FALSE(areMarked());
        passSunday();
    }
}

TEST_F(NewDay, LeavesWhatIsUnderWay)
{
    // Sends the message that a day has begun without moving the clock or the player's data, so
    // whatever changes on the screen comes from the game's reaction to the message alone.
    const auto begin = [this] {
        notifyMsg(DB::DayBegan);
        game.rest();
    };
    // What he does in the menu: the gift waits until he comes back there.
    bool& hasShownAward = DB::handler<DB::MenuMemory>()->state.hasShownLoginAward;
    // The variable is a reference into the handler's state, so the game itself sees this write.
    hasShownAward = false;
    begin();
    EXPECT_FALSE(game.layer("LoginAward"));
    // Set back because later steps return to the menu, where the award could otherwise come up
    // over them.
    hasShownAward = true;

    // A row that he is about to tap, also where the page had nothing to ask.
    openPage(UI::PageArena);
    openPage(UI::PageCenterMenu);
    openPage(UI::PageArena);
    // The reference is held through all the frames below, which relies on the row not being
    // replaced; that is also what the player needs when his finger is already on its way.
    const engine::Node& adversary = row("Arena", Arena::Adversaries, 0);
    const float place = adversary.toStage({}).x;
    notifyMsg(DB::DayBegan);
    // The frames are stepped singly instead of with rest(), so a row that slides in again or
    // vanishes for a moment is noticed and not just its final place.
    for (int frames = 0; frames < 10; ++frames) {
        game.network.deliver();
        game.step();
        EXPECT_EQ(adversary.toStage({}).x, place);
        EXPECT_TRUE(adversary.visibleOnStage());
    }

    // A name that he looks for.
    openPage(UI::PageAddFriend);
    tap("AddFriend", AddFriend::Wanted);
    game.type("9001");
    tap("AddFriend", AddFriend::Search);
    const std::string found = text(row("AddFriend", AddFriend::People, 0), AddFriend::PersonName);
    // A second name is typed but not searched for. After the message the person found before must
    // still be listed and the unfinished input must still be in its field.
    tap("AddFriend", AddFriend::Wanted);
    game.type("9002");
    begin();
    EXPECT_EQ(text(row("AddFriend", AddFriend::People, 0), AddFriend::PersonName), found);
    EXPECT_EQ(game.layer("AddFriend")->getEditBoxById(AddFriend::Wanted)->getContent(), "9002");

    // A sweep whose answer is on its way.
    openPage(UI::PageAbyssUnderGround);
    tap("AbyssUnderGround", AbyssUnderGround::Sweep);
    // The answer is held back for three seconds so that the day begins between request and answer;
    // setting the delay to 0 and passing three seconds then lets it arrive.
    game.network.delay = 3;
    tap("AbyssView", AbyssView::SweepGo);
    begin();
    game.network.delay = 0;
    game.network.pass(3);
    game.rest();
    ASSERT_TRUE(game.layer("PVEendTen"));
    EXPECT_TRUE(game.layer("PVEendTen")->getTableViewById(PVEendTen::Results)->cellAtIndex(0));
    UI::LayerBase::destroyLayer("PVEendTen");
    game.rest();

    // A chest that opens.
    openPage(UI::PageMall, "1");
    // Finds the first row that has the wanted button by trying one index after another. There must
    // be such a row, as the loop has no other end.
    const auto inList = [this](UI::Id<UI::KsTableView> list, UI::ControlId button) -> UI::KsTableViewCell& {
        int index = 0;
        while (!row("Mall", list, index).getControllById(button))
            ++index;
        return row("Mall", list, index);
    };
    game.network.delay = 3;
    tapIn(inList(Mall::Chests, Mall::OpenOne), Mall::OpenOne);
    begin();
    game.network.delay = 0;
    game.network.pass(3);
    game.rest();
    EXPECT_TRUE(game.layer("OpenBox")->getControllById(OpenBox::OpenOne)->visible()); // the next one
    UI::LayerBase::destroyLayer("OpenBox");
    openPage(UI::PageCenterMenu);

    // A draw: what it brings counts once.
    openPage(UI::PageMall, "0");
    // The row is looked up at each use, because the list may have been filled anew after the draw
    // and an older reference would be stale.
    const auto board = [&]() -> UI::KsTableViewCell& { return inList(Mall::Boards, Mall::Play); };
    tapIn(board(), Mall::Play);
    begin();
    // Waits until Refresh can be pressed, but for 20 rests at most, so a draw that never ends
    // fails the check below instead of hanging the test.
    for (int i = 0; i < 20 && !board().getControllById(Mall::Refresh)->getCtrlIsEnable(); ++i)
        game.rest();
    // Compares the label with the player's own state: with 10 points there it must read "10 /
    // 100". A draw that was added twice on the screen would show more.
    EXPECT_EQ(text(board(), Mall::LotteryExpText),
        (*game.network.session.player)["lottery.1.exp"].asString() + " / 100");
}

/*
 * Fights the battles of the abyss, the arena, heroes, copies and the war map, and checks where the
 * player lands afterwards, what he is told and what the server holds. network.set() changes the
 * practice server; the client learns of it when a page opens, asks again or reconnects. So the
 * tests mostly set the state first and open the page next, and some use the gap to play a rival
 * who was faster. From there openPage(), taps and fight() lead to a result page, which tapBeside()
 * or one of its buttons leaves.
 */
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "names/AbyssUnderGround.h"
#include "names/AbyssView.h"
#include "names/Arena.h"
#include "names/ChallengeBoss.h"
#include "names/CopyInformation.h"
#include "names/CopyMain.h"
#include "names/Gaintwo.h"
#include "names/HeroChallenge.h"
#include "names/PVE.h"
#include "names/PVEend.h"
#include "names/PVPend.h"
#include "names/VarnUI.h"
#include "names/WarField.h"
#include "names/WarFieldBoss.h"
#include "names/WarFieldHero.h"
#include "names/WarFieldTip.h"
#include "names/WarFieldend.h"
#include "names/texts/Abyss.h"
#include "names/texts/Attack.h"
#include "names/texts/Hero.h"
#include "names/texts/Point.h"
#include "names/texts/Sweep.h"
#include "names/texts/War.h"
#include "tests/screens/PlayedPages.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>

using testing::IsEmpty;

namespace {

// The points of the war by their places on the map.
constexpr std::size_t nextPoint = 2, bossPoint = 13;

// Fights that begin and end on the page of an event.
class EventFights : public PlayedPages {
protected:
    // Asks for faults only. Refused requests are left to the tests that care, since several
    // provoke them.
    ~EventFights() override { EXPECT_THAT(game.network.faults, IsEmpty()); }

    void openPage(int page)
    {
        if (!game.layer("CenterMenu"))
            game.open("CenterMenu");
        UI::LayerBase::showUI(page);
        game.rest();
    }
    // To the result screen, at most two minutes.
    void fight(bool wins, const char* result, UI::ControlId begin = PVE::Start)
    {
        ASSERT_TRUE(game.layer("PVE"));
        // Written anew for each fight and before begin is tapped, so that no earlier outcome
        // carries over.
        game.network.set("fight.isLost", !wins);
        game.tap("PVE", begin);
        ASSERT_TRUE(game.awaitLayer(result));
        game.rest();
    }
    // Of those who hold the next point of the war.
    void beatOneOf(int defenders)
    {
        game.network.set("war.team", 1);
        // The path spells out point 2 and has to agree with nextPoint. One defender falls in this
        // helper, so 2 leave 1 and 3 leave 2 for the test to go on with.
        game.network.set("war.points[2].player_n", defenders);
        openPage(UI::PageWarField);
        tap("WarField", WarField::Point[nextPoint]);
        tap("WarField", WarField::Act);
        fight(true, "WarFieldend");
    }
    void tapBeside()
    {
        game.TestStage::tap(engine::Point{ 20, 940 });
        game.rest();
    }
    bool isShown(const char* layer, UI::ControlId id)
    {
        return game.layer(layer)->getControllById(id)->visibleOnStage();
    }
    std::string textOf(const char* layer, UI::Id<UI::KsLabelControll> id)
    {
        return text(*game.layer(layer), id);
    }
    // Somebody else plays, too.
    practice::Session meet(const char* account)
    {
        // enter() replaces network.session, so the other session is copied before emperor is
        // entered again. Through the copy a test can act for the other player while emperor stays
        // on the screens.
        game.network.enter(account);
        const practice::Session other = game.network.session;
        game.network.enter("emperor");
        return other;
    }

    DB::IActivityHandler& events = *DB::handler<DB::IActivityHandler>();
};

} // namespace

TEST_F(EventFights, ThreeFloorsOfTheAbyssAreWonAndOneIsLost)
{
    game.network.set("abyss.floor", 1);
    openPage(UI::PageAbyssUnderGround);
    const auto enter = [this](std::size_t gate, bool wins) {
        tap("AbyssUnderGround", AbyssUnderGround::Enter[gate]);
        tap("AbyssView", AbyssView::Go);
        fight(wins, "PVEend", PVE::SkipFight);
        tapBeside();
        ASSERT_TRUE(game.layer("AbyssUnderGround"));
    };
    enter(0, true);
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "2");
    EXPECT_TRUE(isShown("AbyssUnderGround", AbyssUnderGround::Offers));

    // Losing leaves the floor at 2, and he is revived before the next gate. The two wins after
    // that go from 2 to 3 to 4.
    enter(2, false);
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "2");
    tap("AbyssUnderGround", AbyssUnderGround::Relive);
    enter(1, true);
    enter(1, true);
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "4");
    EXPECT_THAT(game.network.refused, IsEmpty());
}

// It takes stars, for as many floors as they reach.
TEST_F(EventFights, ASweepDoesWhatItSaysUntilATouchBesideItsResults)
{
    constexpr int stars = 60;
    // One round begins below the highest floor reached, at 5 of 8, the other right at it, at 10 of
    // 10.
    for (const auto& [floor, deepest] : { std::pair(5, 8), { 10, 10 } }) {
        game.network.set("abyss.floor", floor);
        game.network.set("abyss.highest", deepest);
        game.network.set("abyss.stars", stars);
        openPage(UI::PageAbyssUnderGround);
        tap("AbyssUnderGround", AbyssUnderGround::Sweep);
        // Read before the sweep and compared with the record after it. Were 20 stars left of the
        // 60, the text would have had to name 60 and 40, next to the floor then reached.
        const std::string told = textOf("AbyssView", AbyssView::SweepText);
        tap("AbyssView", AbyssView::SweepGo);
        const practice::Player& player = *game.network.session.player;
        EXPECT_EQ(told,
            DB::text(Texts::AbyssSweepRange, stars, stars - static_cast<int>(player.number("abyss.stars")),
                static_cast<int>(player.number("abyss.floor"))));
        game.TestStage::tap(engine::Point{ 320, 500 }); // on them
        game.rest();
        EXPECT_TRUE(game.layer("PVEendTen"));
        tapBeside();
        EXPECT_FALSE(game.layer("PVEendTen"));
        openPage(UI::PageCenterMenu);
    }
}

TEST_F(EventFights, ASweepWhoseAnswerIsLostLeavesNoEmptyList)
{
    openPage(UI::PageAbyssUnderGround);
    tap("AbyssUnderGround", AbyssUnderGround::Sweep);
    // Set before the tap, so the sweep's request gets out and its answer is lost. The result list
    // is open even so, and has to go once the line is back.
    game.network.breaksAfter = "palace.clean";
    tap("AbyssView", AbyssView::SweepGo);
    EXPECT_TRUE(game.layer("PVEendTen"));
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(game.layer("PVEendTen"));
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::SweepAnswerLost));
}

// Stronger heroes first, then back to where he has lost.
TEST_F(EventFights, WhoeverStrengthensHisHeroesAfterADefeatComesBack)
{
    const struct {
        int page;
        std::function<void()> begin;
        const char* result;
        UI::ControlId strengthen;
        const char* opens;
    } fights[] = {
        { UI::PageCopyMain,
            [this] {
                game.tap(*game.find(*game.layer("CopyMain"), CopyMain::Battle, 0));
                game.rest();
                tap("CopyInformation", CopyInformation::Fight);
            },
            "PVEend", PVEend::StrengthenCards, "CardHouse" },
        { UI::PageHeroChallenge,
            [this] {
                tapIn(row("HeroChallenge", HeroChallenge::Bosses, 0), HeroChallenge::Challenge[0]);
                tap("ChallengeBoss", ChallengeBoss::Fight);
            },
            "PVEend", PVEend::StrengthenEquip, "Equiphouse" },
        { UI::PageArena, [this] { tapIn(row("Arena", Arena::Adversaries, 0), Arena::Fight); }, "PVPend",
            PVPend::Strengthen, "CardHouse" },
    };
    for (const auto& [page, begin, result, strengthen, opens] : fights) {
        openPage(page);
        begin();
        fight(false, result);
        game.rest();
        tap(result, strengthen);
        EXPECT_TRUE(game.layer(opens)) << opens;
        // Leaves the page for strengthening. Position 0 must then hold the page the fight began
        // on, not the lost fight or its result.
        UI::LayerBase::leavePage();
        game.rest();
        EXPECT_EQ(UI::UIMapInstance::shareInstance()->getUIByPos(0), page);
    }
}

// One lies over the other.
TEST_F(EventFights, ANewRankAndTheGoldOfAPlaceAreReadOneAfterTheOther)
{
    game.network.set("info.general", 1);
    openPage(UI::PageArena);
    tapIn(row("Arena", Arena::Adversaries, 0), Arena::Fight);
    fight(true, "PVPend");
    for (int rests = 0; rests < 3; ++rests)
        game.rest();
    tapBeside();
    // Gaintwo is closed first, and MilitaryRankUp has to survive that and wait for a touch of its
    // own.
    tap("Gaintwo", Gaintwo::Close);
    EXPECT_FALSE(game.layer("Gaintwo"));
    ASSERT_TRUE(game.layer("MilitaryRankUp"));
    game.TestStage::tap(engine::Point{ 320, 100 });
    game.rest();
    EXPECT_FALSE(game.layer("MilitaryRankUp"));
}

TEST_F(EventFights, APointOfTheWarIsWonAndLostAgain)
{
    beatOneOf(2);

    // Two defend it. The next attack may begin before the map is there.
    for (int taps = 0; taps < 2; ++taps)
        game.tap("WarFieldend", WarFieldend::Again);
    game.rest();
    fight(true, "WarFieldend");
    // Both defenders are beaten, 2 less 1 less 1, so there is nobody left to attack again.
    EXPECT_FALSE(isShown("WarFieldend", WarFieldend::Again));
    tapBeside();
    const auto holder = [this](std::size_t point) { return events.getWarFieldTowersInfo()[point].team; };
    EXPECT_EQ(holder(nextPoint), 1);
    EXPECT_THAT(game.network.refused, IsEmpty());

    game.network.set("war.points[2].team", 2);
    // The loss reaches the client by way of the reconnect, with no page opened in between.
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(holder(nextPoint), 2);
}

TEST_F(EventFights, APointIsAttackedAgainUntilItCloses)
{
    beatOneOf(3);

    // He leaves the result before the next defender is there.
    game.tap("WarFieldend", WarFieldend::Again);
    // Stops partway, after one delivery and a tenth of a second, so the touch beside falls between
    // Again and the next fight.
    game.network.deliver(1);
    game.pass(0.1f);
    tapBeside();
    game.rest();
    fight(true, "WarFieldend");

    // One defender of the 3 is still left, so Again is offered and the server's refusal decides.
    // The game must then go back to the map and tell why.
    game.network.refusal = practice::PointClosed; // somebody was faster
    tap("WarFieldend", WarFieldend::Again);
    EXPECT_TRUE(game.layer("WarField"));
    EXPECT_EQ(lastLine(), DB::text(Texts::WarPointClosed));
}

TEST_F(EventFights, APointTellsWhyItIsNotAttacked)
{
    const Json::Value soon = Json::Int64(practice::now() + 60);
    game.network.set("war.team", 1);
    openPage(UI::PageWarField);
    const auto attack = [this] {
        tap("WarField", WarField::Point[nextPoint]);
        tap("WarField", WarField::Act);
        return lastLine();
    };
    game.network.refusal = practice::PointClosed;
    EXPECT_EQ(attack(), DB::text(Texts::WarPointClosed));
    // The rows build on each other, as no value is taken back. The tokens run out, then the point
    // is protected as well, then the attack cools down too, and each time the newest reason is
    // told. So the cool-down goes before protection, and protection before missing tokens; another
    // order of rows would fail.
    for (const auto& [path, value, why] :
        { std::tuple("war.token", Json::Value(0), unsigned(Texts::WarNoTokens)),
            { "war.points[2].protectedUntil", soon, Texts::PointProtected },
            { "war.attacksAt", soon, Texts::AttackCoolDown } }) {
        game.network.set(path, value);
        // Fetches the changed state, since the page is open already and set() has reached only the
        // server.
        events.requestWarFieldInfo();
        game.rest();
        EXPECT_EQ(attack(), DB::text(why));
    }
}

TEST_F(EventFights, WhoeverBeatsAHeroOfHisCampTakesHisPlace)
{
    practice::Session captain = meet("captain"); // with him their places are taken
    game.network.game.set(captain, "war.team", 1);
    game.network.game.set(captain, "war.isHero", true);
    game.network.set("war.team", 1);
    openPage(UI::PageWarField);
    const auto challenge = [this] {
        tap("WarField", WarField::Point[0]);
        tap("WarField", WarField::Act);
        tap("WarFieldHero", WarFieldHero::Challenge);
    };
    challenge();
    fight(true, "WarFieldend");
    tapBeside();
    challenge();
    EXPECT_EQ(lastLine(), DB::text(Texts::HeroSelfAlready));
}

TEST_F(EventFights, APlayerSeesWhereOthersFightAndWhatHisCampTakes)
{
    practice::Session captain = meet("captain");
    game.network.game.set(captain, "war.team", 2);
    game.network.set("war.team", 2);
    openPage(UI::PageWarField);
    const auto effects = [this] {
        int count = 0;
        sight::visit(*game.layer("WarField"), {}, [&](const engine::Node& node, engine::Rect) {
            count += dynamic_cast<const Kestrin::KSSpriteAnimate*>(&node) != nullptr;
        });
        return count;
    };
    // The map may have animations of its own, so an effect counts only above this number.
    const int calm = effects();
    const auto isSeen = [&](std::vector<practice::Message> news) {
        for (practice::Message& each : news)
            DB::DBHandlerManager::getInstance()->onReceiveNetMsg(each.route, each.code, &each.data);
        game.pass(0.2f);
        const bool isShown = effects() > calm;
        // Lets the effect run out, or it would still be counted in the next call.
        game.pass(5);
        return isShown;
    };
    // Lets the captain act on the server without a screen and returns what the emperor's session
    // hears of it. The client gets these messages when isSeen() hands them over.
    const auto go = [&](const char* route, int point) {
        Json::Value ask;
        ask["fort_id"] = point;
        game.network.game.answer(captain, route, ask);
        return game.network.game.hear(game.network.session);
    };
    EXPECT_TRUE(isSeen(go("activity.teambattle_getFighter", 4)));
    std::vector<practice::Message> news = go("activity.teambattle_getFighter_check", 8);
    EXPECT_TRUE(isSeen(news));
    EXPECT_EQ(lastLine(), "我方拿下了长坂！");
    // The same news with the other camp's number must show nothing, so the effect seen before
    // depends on whose capture it is.
    for (practice::Message& each : news)
        each.data["team"] = 1; // the other camp
    EXPECT_FALSE(isSeen(news));
}

TEST_F(EventFights, TheBossOfTheWarIsFoughtWhileHeStands)
{
    game.network.set("war.team", 1);
    game.network.set("war.points[4].team", 1); // from there he is reached
    openPage(UI::PageWarField);
    tap("WarField", WarField::Point[bossPoint]);
    tap("WarField", WarField::Act);
    tap("WarFieldBoss", WarFieldBoss::Attack);
    fight(true, "WarFieldend");
    EXPECT_TRUE(isShown("WarFieldend", WarFieldend::BossLife));
    EXPECT_EQ(textOf("WarFieldend", WarFieldend::BossHp), "35000/100000");
    tapBeside();

    // Somebody else was faster: the pop-up leaves, and no fight begins.
    game.network.set("war.attacksAt", 0);
    // The attack's rest has just been cleared, so the page opens without the cool-down that would
    // stop him earlier.
    openPage(UI::PageWarField);
    tap("WarField", WarField::Point[bossPoint]);
    tap("WarField", WarField::Act);
    // Changed while the pop-up is open, so the client still offers a boss whose point the server
    // has already given to camp 1. The index repeats bossPoint.
    game.network.set("war.points[13].team", 1);
    tap("WarFieldBoss", WarFieldBoss::Attack);
    EXPECT_FALSE(game.layer("WarFieldBoss"));
    EXPECT_FALSE(game.layer("PVE"));
}

TEST_F(EventFights, AFallenBossIsNotFoughtAgain)
{
    game.network.set("war.team", 1);
    game.network.set("war.points[4].team", 1);
    game.network.set("war.bossLife", 1);
    openPage(UI::PageWarField);
    tap("WarField", WarField::Point[bossPoint]);
    tap("WarField", WarField::Act);
    tap("WarFieldBoss", WarFieldBoss::Attack);
    fight(true, "WarFieldend");
    EXPECT_FALSE(isShown("WarFieldend", WarFieldend::Again));
}

TEST_F(EventFights, ARefusedCampTakesNobody)
{
    openPage(UI::PageWarField);
    const auto join = [this] {
        tap("WarField", WarField::Join1);
        tap("WarFieldTip", WarFieldTip::Agree);
    };
    // The open page knows of no camp yet, while the server has him in camp 2, so joining camp 1 is
    // refused.
    game.network.set("war.team", 2); // by another device
    join();
    EXPECT_TRUE(isShown("WarField", WarField::Join));
    EXPECT_FALSE(isShown("WarField", WarField::OnGuard));
    game.network.set("war.team", 0);
    join();
    EXPECT_FALSE(isShown("WarField", WarField::Join));
    EXPECT_TRUE(isShown("WarField", WarField::OnGuard));
}

TEST_F(EventFights, TheTimesOfTheWarRunOnWhileTheGameIsAway)
{
    constexpr int hour = 3600;
    constexpr std::size_t ownPoint = 8;
    auto* clock = DB::handler<DB::ISystemInfoHandler>();
    // Half an hour ahead: still running when the page opens, and 1800 seconds past once the clock
    // jumps by 3600.
    const Json::Value soon = Json::Int64(practice::now() + hour / 2);
    game.network.set("war.team", 1);
    for (const char* end :
        { "war.attacksAt", "war.defendsAt", "war.resetsAt", "war.points[8].protectedUntil" })
        game.network.set(end, soon);
    openPage(UI::PageWarField);
    const UI::ControlId times[] = { WarField::AttackRest, WarField::DefendRest, WarField::ResetBar,
        WarField::Protection[ownPoint] };
    for (const UI::ControlId time : times)
        EXPECT_TRUE(isShown("WarField", time)) << time;
    clock->setServerTime(clock->getServerTime() + hour);
    // The skipped hour comes off this time as well and leaves 125 seconds, 00:02:05. The 1.1
    // seconds that pass take off a little more, so only the start 00:02:0 is compared.
    events.setWarFieldGetPrizeTime(hour + 125);
    game.pass(1.1f);
    for (const UI::ControlId time : times)
        EXPECT_FALSE(isShown("WarField", time)) << time;
    EXPECT_THAT(textOf("WarField", WarField::GuardTime), testing::StartsWith("00:02:0"));
    EXPECT_TRUE(game.layer("WarFieldTip")) << "the field is reset";
    tap("WarFieldTip", WarFieldTip::Leave);
    EXPECT_TRUE(game.layer("CenterMenu"));
}

TEST_F(EventFights, TheEndOfTheWarSendsEverybodyHome)
{
    game.network.set("war.team", 1);
    // The news finds him on the map, in the shop and in a fight he has started; the empty lambda
    // stands for the map.
    const std::function<void()> places[] = { [] {}, [this] { tap("WarField", WarField::Shop[0]); },
        [this] {
            tap("WarField", WarField::Point[nextPoint]);
            tap("WarField", WarField::Act);
            tap("PVE", PVE::Start);
        } };
    for (const auto& go : places) {
        openPage(UI::PageWarField);
        go();
        game.hear("activity.teambattle_kickout", "{}");
        EXPECT_TRUE(game.layer("CenterMenu"));
        EXPECT_EQ(lastLine(), DB::text(Texts::WarKickedOut));
        // Without this the next round could find the old line and pass on it.
        game.screens.lines.clear();
    }
}

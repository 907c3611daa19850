#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "names/AbyssUnderGround.h"
#include "names/AbyssView.h"
#include "names/PVE.h"
#include "names/VarnUI.h"
#include "names/WarField.h"
#include "names/WarFieldBoss.h"
#include "names/WarFieldTip.h"
#include "names/WarFieldend.h"
#include "names/texts/Sweep.h"
#include "tests/screens/PlayedPages.h"

#include <gmock/gmock.h>

using testing::IsEmpty;

namespace {

// Fights that begin and end on the page of an event.
class EventFights : public PlayedPages {
protected:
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
        game.network.set("fight.isLost", !wins);
        game.tap("PVE", begin);
        ASSERT_TRUE(game.awaitLayer(result));
        game.rest();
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

    DB::IActivityHandler& events = *DB::handler<DB::IActivityHandler>();
};

// The points of the war by their places on the map.
constexpr std::size_t nextPoint = 2, bossPoint = 13;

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

    enter(2, false);
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "2");
    tap("AbyssUnderGround", AbyssUnderGround::Relive);
    enter(1, true);
    enter(1, true);
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "4");
    EXPECT_THAT(game.network.refused, IsEmpty());
}

TEST_F(EventFights, ASweepWhoseAnswerIsLostLeavesNoEmptyList)
{
    openPage(UI::PageAbyssUnderGround);
    tap("AbyssUnderGround", AbyssUnderGround::Sweep);
    game.network.breaksAfter = "palace.clean";
    tap("AbyssView", AbyssView::SweepGo);
    EXPECT_TRUE(game.layer("PVEendTen"));
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(game.layer("PVEendTen"));
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::SweepAnswerLost));
}

TEST_F(EventFights, APointOfTheWarIsWonAndLostAgain)
{
    game.network.set("war.team", 1);
    game.network.set("war.points[2].player_n", 2);
    openPage(UI::PageWarField);
    tap("WarField", WarField::Point[nextPoint]);
    tap("WarField", WarField::Act);
    fight(true, "WarFieldend");

    // Two defend it. The next attack may begin before the map is there.
    for (int taps = 0; taps < 2; ++taps)
        game.tap("WarFieldend", WarFieldend::Again);
    game.rest();
    fight(true, "WarFieldend");
    EXPECT_FALSE(isShown("WarFieldend", WarFieldend::Again));
    tapBeside();
    const auto holder = [this](std::size_t point) { return events.getWarFieldTowersInfo()[point].team; };
    EXPECT_EQ(holder(nextPoint), 1);
    EXPECT_THAT(game.network.refused, IsEmpty());

    game.network.set("war.points[2].team", 2);
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(holder(nextPoint), 2);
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
    openPage(UI::PageWarField);
    tap("WarField", WarField::Point[bossPoint]);
    tap("WarField", WarField::Act);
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
    events.setWarFieldGetPrizeTime(hour + 125);
    game.pass(1.1f);
    for (const UI::ControlId time : times)
        EXPECT_FALSE(isShown("WarField", time)) << time;
    EXPECT_THAT(textOf("WarField", WarField::GuardTime), testing::StartsWith("00:02:0"));
    EXPECT_TRUE(game.layer("WarFieldTip")) << "the field is reset";
}

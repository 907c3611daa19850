/*
 * Lets a simulated player wander through the game by seeded choices and checks what the Walker
 * recorded on the way. The full walk asks that enough layers were seen, that none was a dead end,
 * and that each button without effect is listed here with a reason. The other tests play in a
 * hurry, with quick taps, or against a server that is slow or confused, which has to be set up
 * before the play starts. The seed decides the path, so a failing run can be repeated with the
 * same one.
 */
#include "names/AddFriend.h"
#include "names/CardReincarnation.h"
#include "names/CardReincarnationSkill.h"
#include "names/CardStrengthenMenu.h"
#include "names/Consortia.h"
#include "names/CopyMain.h"
#include "names/Decomposition.h"
#include "names/Equipcompose.h"
#include "names/Formation.h"
#include "names/Formula.h"
#include "names/PVE.h"
#include "names/PVETest.h"
#include "names/Vip.h"
#include "tests/screens/Walker.h"

#include <gmock/gmock.h>

#include <algorithm>

using testing::IsEmpty;

namespace {

// What rightly does nothing when it is tapped.
const struct {
    const char* layer;
    std::vector<UI::ControlId> buttons;
    // Not read by the code; it records why silence is right, so a new entry should bring its
    // reason along.
    const char* why;
} quiet[] = {
    { "PVE", { std::begin(PVE::MyCard), std::end(PVE::MyCard) }, "cards are dragged" },
    { "PVE", { std::begin(PVE::EnemyCard), std::end(PVE::EnemyCard) }, "cards are dragged" },
    { "PVE", { PVE::Guard }, "cards are dragged" },
    { "PVETest", { PVETest::MyCard, PVETest::EnemyCard }, "cards are dragged" },
    { "PVETest", { PVETest::Reload }, "the table of skills has not changed" },
    { "AddFriend", { AddFriend::Requests }, "they are shown already" },
    { "CardReincarnation", { std::begin(CardReincarnation::Slot), std::end(CardReincarnation::Slot) },
        "its mark says that no card is needed" },
    { "CardReincarnationSkill",
        { std::begin(CardReincarnationSkill::Explain), std::end(CardReincarnationSkill::Explain) },
        "no skill is learnt yet" },
    { "CardStrengthenMenu", { CardStrengthenMenu::Portrait }, "only heroes have a page of their own" },
    { "Consortia", { Consortia::Choose }, "whoever tapped it may not expel that member" },
    { "CopyMain", { CopyMain::Closed }, "the lock says it" },
    { "CopyMain", { CopyMain::Chapter }, "it is shown already" },
    { "Decomposition",
        { Decomposition::Least, Decomposition::Most, Decomposition::Minus, Decomposition::Plus },
        "there is one piece" },
    { "Equipcompose", { Equipcompose::StepButton }, "its formula is shown already" },
    { "Formation", { Formation::ShowUsed }, "it is shown already" },
    { "Formula", { std::begin(Formula::Find), std::end(Formula::Find) }, "any piece will do" },
    { "Vip", { Vip::TakeLater }, "the gift was taken" },
};

// Layer and id must both match: a button excused on one layer is not excused on another.
bool isQuiet(const Walker::Button& button)
{
    return std::ranges::any_of(quiet, [&](const auto& each) {
        return each.layer == button.layer && std::ranges::count(each.buttons, button.id) > 0;
    });
}

// The same way in each run; `./check fuzz` takes a new one each time.
unsigned seed()
{
    return static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed());
}

// Call this after the play has ended. It uses EXPECT throughout, so one run reports all its
// troubles, and each button that still waits for an answer becomes a failure of its own.
void expectNoHarm(const Walker& player)
{
    EXPECT_THAT(player.surprises(), IsEmpty());
    EXPECT_TRUE(player.isInStep());
    for (const Walker::Button& button : player.stuck())
        ADD_FAILURE() << button.layer << ' ' << button.id << " waits for ever";
}

} // namespace

TEST(Walk, EveryButtonAnswersAndEveryPlaceHasAWayOut)
{
    Walker player("emperor", seed());
    player.walk();
    // Guards against a walk that ends early: with few layers seen, the checks for dead ends and
    // silent buttons would pass without proving much. At least 91 are needed.
    constexpr std::size_t usual = 90; // layers
    EXPECT_GT(player.seen().size(), usual);
    EXPECT_THAT(player.deadEnds(), IsEmpty());
    for (const Walker::Button& button : player.silent())
        EXPECT_TRUE(isQuiet(button)) << button.layer << ' ' << button.id;
}

// On a slow line that is cut now and then, with double clicks, and while others take his place.
TEST(Walk, AHurriedPlayerPaysOnceAndStaysWhereHeWent)
{
    // Three fixed seeds, so ordinary runs play the same three games; the trace names the seed of
    // the one that failed.
    for (const unsigned seed : { 3U, 5U, 8U }) {
        SCOPED_TRACE(seed);
        Walker player("emperor", seed);
        // A plain number bounds this run, where the longer tests below give a duration.
        player.hurry(100U);
        expectNoHarm(player);
    }
}

// `./check fuzz` runs those that follow.
TEST(Walk, DISABLED_HurryDoesNoHarm)
{
    // GoogleTest skips names that begin with DISABLED_ unless told to run them, which keeps these
    // minute-long games out of the ordinary run.
    Walker player("emperor", seed());
    player.hurry(std::chrono::minutes(1));
    expectNoHarm(player);
}

TEST(Walk, DISABLED_QuickTapsDoNoHarm)
{
    Walker("emperor", seed()).tapAround(std::chrono::minutes(1));
}

// Answers that no screen expects, and some that come late or twice.
TEST(Walk, DISABLED_OddAnswersDoNoHarm)
{
    Walker player("emperor", seed());
    player.confuseServer();
    player.tapAround(std::chrono::minutes(1));
}

// He taps on while he waits.
TEST(Walk, DISABLED_LateAnswersDoNoHarm)
{
    Walker player("emperor", seed());
    // Slowed down before the first tap, so that the whole minute is played against late answers.
    player.slowServer();
    player.tapAround(std::chrono::minutes(1));
    expectNoHarm(player);
}

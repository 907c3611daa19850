/*
 * Plays the fights of the campaign against the practice server, from the order of the cards to the
 * result and on to the next battle. FightStage prepares a battle as the campaign would and then
 * runs frames until a condition holds, answering requests on the way. Tests of the animation put
 * their own records in place of the server's and look at the cards after each step. Others refuse
 * requests or cut the line to see that the player neither waits for ever nor pays twice. The speed
 * of the engine's clock is shared by the whole program, so each stage sets it back when it goes.
 */
#include "engine/base/Scheduler.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "names/FightSystemMsg.h"
#include "names/PVE.h"
#include "names/PVEend.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/texts/Attempts.h"
#include "names/texts/Auto.h"
#include "names/texts/Guard.h"
#include "names/texts/New.h"
#include "names/texts/Revive.h"
#include "names/texts/Skip.h"
#include "names/texts/Speed.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>
#include <json/reader.h>

#include <map>

using testing::ElementsAre;

namespace {

// A battle of the campaign, from the moment when the player may order his cards.
struct FightStage : GameStage {
    DB::IFightHandler& fight = *DB::handler<DB::IFightHandler>();

    // In some values of his state the player differs from the emperor.
    explicit FightStage(unsigned battle, const std::map<std::string, Json::Value>& state = {})
    {
        // The values go in before the first request, so that the answers below already carry them.
        for (const auto& [path, value] : state)
            network.set(path, value);
        auto* campaign = DB::handler<DB::IDuplicationHandler>();
        const auto row = DuplicationBattleDataBase::find(battle);
        // The steps build on each other: the chapter's state, the chosen battle, the kind of
        // fight, the fighters, and at last the screen. Each deliver brings in what was asked
        // before it.
        campaign->onRequestChapterStatus(static_cast<unsigned char>(row.difficulty()), row.chapterId());
        network.deliver();
        campaign->SetCurChallengeBattleInfo(row.chapterId(), battle, row.difficulty());
        fight.setFightType(DB::CampaignFight);
        fight.requestFighterInfo(0);
        network.deliver();
        open("PVE");
    }
    // A fight speeds up the engine's clock, which outlives this stage. Without this the next test
    // would begin at the speed of the last one.
    ~FightStage() { engine::scheduler().setTimeScale(1); }

    // Needs an open fight. The cast to a reference throws if the layer under this name is of
    // another type.
    UI::FightBaseLayer& screen() const { return dynamic_cast<UI::FightBaseLayer&>(*layer("PVE")); }
    // True asks for the player's side, false for the enemy's. The place has to be one that the
    // field has, since the pointer is used unchecked.
    UI::CardStruct& mine(unsigned char place) const { return *screen().getCardStruct(true, place); }
    UI::CardStruct& enemy(unsigned char place) const { return *screen().getCardStruct(false, place); }
    bool isShown(UI::ControlId id) const { return layer("PVE")->getControllById(id)->visibleOnStage(); }
    std::string text(UI::Id<UI::KsLabelControll> id) const
    {
        return layer("PVE")->getLabelById(id)->getContent();
    }

    // Frames with answers, at most two minutes of them.
    template <class Condition> bool play(Condition over)
    {
        // 120 * 30 = 3600 frames of a thirtieth of a second make the two minutes. The condition is
        // asked once before each frame, so nothing moves if it holds already, and it may count or
        // collect, as watch does.
        for (int frame = 0; frame < 120 * 30; ++frame) {
            if (over())
                return true;
            // Time on the network first, then the answers that are due, then the frame that shows
            // them.
            network.pass(1.0f / 30);
            network.deliver();
            engine::application().step(1.0f / 30, false);
        }
        return false;
    }
    // Puts this wave's records in the place of those that the practice server would send.
    void answer(const char* records)
    {
        Json::Value data;
        // A failed ASSERT leaves just this function. The test goes on, but without the records.
        ASSERT_TRUE(Json::Reader().parse(records, data));
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg("fight.start", 0, &data);
    }
    // Fights a wave of these steps, and tells for each whether `see` held at its end.
    template <class See> std::string watch(std::initializer_list<std::string> steps, See see)
    {
        // Joins the steps with commas into one group of a first wave of three, the form in which
        // the server sends them.
        std::string records;
        for (const std::string& each : steps)
            records += (records.empty() ? "" : ", ") + each;
        tap("PVE", PVE::Start);
        // The server's own answer has to be in first. If it came later, it would take the place of
        // the records given here.
        play([this] { return fight.isBattleDataReady(); });
        records = R"({"result": 1, "curWave": 1, "maxWave": 3, "data": [{"groupId": 1, "data": [)" + records
            + "]}]}";
        answer(records.c_str());
        std::string seen;
        const auto* now = fight.getFirstBattle();
        bool held = false;
        // When the head of the queue changes, a step is over, and what held in the frame before is
        // written down for it. If `see` held at the end of the first of two steps and not at the
        // end of the second, the result is "10". `see` is asked once more after the last step,
        // when the queue is empty.
        play([&] {
            if (fight.getFirstBattle() != now)
                seen += held ? '1' : '0';
            now = fight.getFirstBattle();
            held = see();
            return !now;
        });
        return seen;
    }
    // To the offer to bring all heroes back.
    void lose()
    {
        // Has to be set before Start, so that the server works out a defeat.
        network.set("fight.isLost", true);
        tap("PVE", PVE::Start);
        ASSERT_TRUE(play([this] { return isShown(PVE::ReliveAll); }));
    }
    void bringAllBack()
    {
        tap("PVE", PVE::ReliveAll);
        // The frame between tap and answer gives the box time to appear; the answer goes to that
        // box.
        step();
        screens.answer(UI::BoxOk);
    }
    // To the result, until it shows where he can go from there.
    void skip()
    {
        // Waits for the result and then rests, since its buttons come in after the layer itself.
        tap("PVE", PVE::SkipFight);
        ASSERT_TRUE(play([this] { return layer("PVEend"); }));
        rest();
    }
};

constexpr int plainStrike = 1000001, azureSlash = 1000101, standStill = 1001501; // skills

// A step: a card of one side strikes one of the other.
std::string strike(bool mine, int card, int skill, int target, const std::string& more = "")
{
    // to_string turns a bool into 1 or 0, so `!mine` names the other side. `more` is put behind
    // the list of targets inside the step and therefore has to begin with a comma.
    return R"({"battleStyle": 2, "myCard": )" + std::to_string(mine) + R"(, "cardIndex": )"
        + std::to_string(card) + R"(, "skillId": )" + std::to_string(skill) + R"(, "attack": [{"myCard": )"
        + std::to_string(!mine) + R"(, "cardIndex": )" + std::to_string(target)
        + R"(, "damage": 1, "hit": 0, "dead": false}])" + more + "}";
}

} // namespace

// The long way through a won battle: order, first wave, speed, automatic waves, loot, result and
// the start of the next battle.
TEST(Fights, ABattleIsFoughtWaveByWaveToItsResultAndOn)
{
    FightStage game(107);
    const unsigned moved = game.mine(0).getFightCard()->cardId();
    // Place 5 is free, so the card moves there and leaves place 0 empty. Start sends this order,
    // and the fight has to know the card by its new place.
    game.drag(game.mine(0).getCardPosition(), game.mine(5).getCardPosition());
    game.tap("PVE", PVE::Start);
    EXPECT_EQ(game.mine(5).getFightCard()->cardId(), moved);
    EXPECT_FALSE(game.mine(0).isCardActive());
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    EXPECT_EQ(game.fight.getMyCardFightPos(moved), 5);

    // What the victor will get.
    Json::Value& prize = (*game.network.session.player)["fight.prize"];
    const std::string coins = prize["gold"].asString();
    // Three gifts: one card, one piece of equipment and five of an item. The counters on the field
    // have to show 1, 1 and 5 in the end.
    ASSERT_TRUE(Json::Reader().parse("[[1, 1000002, 1], [2, 1111011, 1], [3, 8, 5]]", prize["gifts"]));
    // The fight sets double speed by itself, and the faster button raises it from 2 to 2.4.
    ASSERT_TRUE(game.play([] { return engine::scheduler().timeScale() == 2; }));
    game.pass(2); // the call to battle is over
    game.tap("PVE", PVE::FasterButton);
    game.step();
    EXPECT_EQ(engine::scheduler().timeScale(), 2.4f);
    EXPECT_TRUE(game.screen().IsAllPartnerCardLive(true));

    // From here the waves follow each other by themselves.
    game.tap("PVE", PVE::AutoOn);
    game.tap("PVE", PVE::Stop); // asks first, and the answer comes too late
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    game.screens.answer(UI::BoxOk);
    EXPECT_TRUE(game.fight.getBattleResult());
    // False asks for the enemy's side: all of his cards have fallen.
    EXPECT_TRUE(game.screen().IsAllPartnerCardDead(false));
    // Who fell in the last wave has left it behind, and it flies into its boxes.
    EXPECT_TRUE(game.play([&] { return game.text(PVE::Coins) == coins && game.text(PVE::Items) == "5"; }));
    // The two texts are joined, not added: "1" for cards and "1" for equipment.
    EXPECT_EQ(game.text(PVE::Cards) + game.text(PVE::Equips), "11");
    // With the result the clock is back at its normal speed.
    EXPECT_EQ(engine::scheduler().timeScale(), 1);

    // And so does the next battle.
    game.rest();
    EXPECT_EQ(game.layer("PVEend")->getLabelById(PVEend::StarBonus)->getContent(), "x200%");
    game.tap("PVEend", PVEend::Next);
    // Start is not tapped here. The automatic fight is still on and begins battle 108 by itself.
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    EXPECT_FALSE(game.layer("PVEend"));
    EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurChallengeBattleInfo().battleId, 108u);
    EXPECT_THAT(game.network.faults, ElementsAre());
    EXPECT_THAT(game.network.refused, ElementsAre());
}

TEST(Fights, ABattleCanBeSkippedBeforeItBegins)
{
    FightStage game(102);
    // The line breaks at the moment when the result is asked for, so the fight is over for the
    // server, while the player has not heard of it.
    game.network.breaksAfter = "fight.resultCalc";
    game.tap("PVE", PVE::SkipFight);
    ASSERT_TRUE(game.play([&] { return game.network.isBroken; }));
    game.pass(5);
    EXPECT_FALSE(game.layer("PVEend")) << "he would leave it without his prize";
    // With the line back, the result must arrive without another tap.
    game.network.restoreLine();
    ASSERT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    EXPECT_TRUE(game.fight.getBattleResult());
    EXPECT_FALSE(game.enemy(1).getCardFrame()->visible()) << "nobody has met him";
    EXPECT_THAT(game.screens.lines, ElementsAre());
    EXPECT_THAT(game.network.refused, ElementsAre());

    // The next one not before its enemies are there.
    game.rest();
    game.tap("PVEend", PVEend::Next);
    // A fifth of a second after Next the new enemies are not there yet, so the button to skip
    // stays hidden until they are.
    game.pass(0.2f);
    EXPECT_FALSE(game.isShown(PVE::SkipFight));
    EXPECT_TRUE(game.play([&] { return game.isShown(PVE::SkipFight); }));
}

TEST(Fights, LockedButtonsSayWhatOpensThem)
{
    // Level and payments are below what the four buttons ask for.
    FightStage game(101, { { "info.vipLevel", 0 }, { "info.recharge", 0 }, { "info.level", 14 } });
    // The order matters, as the lines are compared one by one with the texts that belong to these
    // buttons.
    for (const auto button : { PVE::FasterButton, PVE::AutoLocked, PVE::SkipLocked, PVE::Guard })
        game.tap("PVE", button);
    EXPECT_THAT(game.screens.lines,
        ElementsAre(DB::text(Texts::SpeedNeedLevel), DB::text(Texts::AutoFightLocked),
            DB::text(Texts::SkipLocked), DB::text(Texts::GuardNeedsRecharge)));
}

// Another finger that drags one has let go of him.
TEST(Fights, TheLastFingerDragsAHero)
{
    FightStage game(101);
    // Gives 0 for an empty place, so that a hero who is missing shows up in the comparison.
    const auto card = [&](unsigned char place) {
        return game.mine(place).isCardActive() ? game.mine(place).getFightCard()->cardId() : 0;
    };
    const auto place = [&](unsigned char index) { return game.mine(index).getCardPosition(); };
    const unsigned heroes[] = { card(0), card(1), card(2) };
    const engine::Point middle{ 320, 480 };
    // Finger 0 takes the first hero to the middle, then finger 1 takes the second one there while
    // the first is still held. The card on its place is hidden as long as it is dragged.
    for (const int finger : { 0, 1 }) {
        engine::touches().began(finger, place(finger));
        engine::touches().moved(finger, middle);
        EXPECT_FALSE(game.mine(finger).getCardFrame()->visible());
    }
    // The second finger has taken over, so the first hero stands on his place again.
    EXPECT_TRUE(game.mine(0).getCardFrame()->visible());
    // The first finger no longer moves anything: what is dragged stays in the middle. The point is
    // turned from the stage into the screen's own coordinates to compare them.
    engine::touches().moved(0, place(2));
    EXPECT_EQ(game.screen().getCurTrackNode()->position(), game.screen().fromStage(middle));
    // Letting go over place 2 must not swap the heroes 0 and 2. Finger 1 then puts its hero on
    // place 5.
    engine::touches().ended(0, place(2));
    engine::touches().moved(1, place(5));
    engine::touches().ended(1, place(5));
    EXPECT_THAT(heroes, ElementsAre(card(0), card(5), card(2)));

    // Dropped between the places or on an enemy, the hero goes back to where he came from.
    for (const engine::Point nowhere : { middle, game.enemy(1).getCardPosition() }) {
        game.drag(place(0), nowhere);
        EXPECT_TRUE(game.mine(0).getCardFrame()->visible());
    }
}

// The time for ordering the cards must not run while the versus screen covers them.
TEST(Fights, TheVersusScreenTakesNoTimeFromTheOrder)
{
    FightStage game(101);
    auto& overlays = *UI::NotificationNode::getInstance();
    overlays.initNode();
    overlays.showPvpLoading();
    // These 10 seconds do not count. Of the time after them, 14 seconds still leave the Start
    // button and 16 do not; counted together, 24 would be far beyond the end.
    game.pass(10);
    overlays.destroyPvpLoading();
    game.pass(14);
    EXPECT_TRUE(game.isShown(PVE::Start));
    game.pass(2);
    EXPECT_FALSE(game.isShown(PVE::Start));
    // The overlay node is shared by the whole program, so what initNode set up is taken down
    // again.
    overlays.unInitNode();
}

// Places of the emperor's cards are 0 to 4; his enemies stand on 1 and 4.
TEST(Fights, WhatCannotBeShownIsPassedOver)
{
    FightStage game(101);
    game.tap("PVE", PVE::Start);
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    const unsigned first = game.enemy(1).getFightCard()->maxHp(),
                   second = game.enemy(4).getFightCard()->maxHp();
    const unsigned own = game.mine(2).getFightCard()->maxHp();
    // Each amount is a power of two, so the life that is left tells which steps counted. The first
    // four steps name an empty own place, skill 7, an empty target and an enemy who is not there:
    // 1, 2, 4 and 8 are lost. The 16 belongs to a spell that is just being sung.
    game.answer(R"({"result": 1, "curWave": 1, "maxWave": 3, "data": [{"groupId": 1, "data": [
        {"battleStyle": 2, "myCard": 1, "cardIndex": 5, "skillId": 1000101,
            "attack": [{"myCard": 0, "cardIndex": 1, "damage": 1, "hit": 0, "dead": false}]},
        {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": 7,
            "attack": [{"myCard": 0, "cardIndex": 1, "damage": 2, "hit": 0, "dead": false}]},
        {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": 1000101,
            "attack": [{"myCard": 0, "cardIndex": 3, "damage": 4, "hit": 0, "dead": false}]},
        {"battleStyle": 1, "myCard": 0, "cardIndex": 0, "moveOffSet": 1, "dead": false, "damage": 8},
        {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": 1000801, "sing": 1,
            "attack": [{"myCard": 0, "cardIndex": 1, "damage": 16, "hit": 0, "dead": false}]},
        {"battleStyle": 1, "myCard": 1, "cardIndex": 2, "moveOffSet": 0, "dead": false, "damage": 32},
        {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": 1000801,
            "attack": [{"myCard": 0, "cardIndex": 1, "damage": 64, "hit": 0, "dead": false}]},
        {"battleStyle": 2, "myCard": 0, "cardIndex": 4, "skillId": 1000701, "recover": 128,
            "attack": [{"myCard": 1, "cardIndex": 2, "damage": 256, "hit": 0, "dead": false}]}
    ]}]})");
    ASSERT_TRUE(game.play([&] { return !game.fight.getFirstBattle(); }));
    // From the steps against him the released spell alone counts, with its 64.
    EXPECT_EQ(game.enemy(1).getFightCard()->curHp(), first - 64);
    // He was at full life, so the 128 that he recovers add nothing.
    EXPECT_EQ(game.enemy(4).getFightCard()->curHp(), second);
    // 32 from the step of his own card and 256 from the enemy's strike take away 288 together.
    EXPECT_EQ(game.mine(2).getFightCard()->curHp(), own - 32 - 256);
}

// The step in play is shown to its end, and the next one follows when nobody speaks any more.
TEST(Fights, AStepIsNotDisturbedByWhatIsSaid)
{
    FightStage game(101);
    game.tap("PVE", PVE::Start);
    ASSERT_TRUE(game.play([&] { return game.fight.getFirstBattle(); }));
    game.rest(); // the armies have met
    const auto* first = game.fight.getFirstBattle();
    // A talk that opens and closes while the step is still playing must not cut it short.
    notifyMsg(UI::TalkOpened);
    notifyMsg(UI::TalkClosed);
    game.step();
    EXPECT_EQ(game.fight.getFirstBattle(), first);
    notifyMsg(UI::TalkOpened);
    // Three seconds are enough for the step to end, yet it stays at the head of the queue while
    // somebody speaks.
    game.pass(3);
    EXPECT_EQ(game.fight.getFirstBattle(), first);
    notifyMsg(UI::TalkClosed);
    // With the talk closed, one frame is enough to go on to the next step.
    game.step();
    EXPECT_NE(game.fight.getFirstBattle(), first);
}

// Skills hide their card, copy it, or fly it over the field. In the end it stands there as ever.
TEST(Fights, ASkillPutsItsCardsBack)
{
    constexpr unsigned chase = 1000201, ravage = 1000301, flight = 1001401;
    // A new stage for each skill, so that traces of one cannot hide or imitate those of the next.
    for (const unsigned skill : { chase, ravage, flight }) {
        FightStage game(101);
        game.tap("PVE", PVE::Start);
        ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
        // The first step gives the card a buff whose icon must come back too, the second is the
        // skill, and the third belongs to card 1 and marks the moment when the skill is over.
        game.answer((R"({"result": 1, "curWave": 1, "maxWave": 3, "data": [{"groupId": 1, "data": [
            {"battleStyle": 1, "myCard": 1, "cardIndex": 0, "moveOffSet": 0, "dead": false,
                "buffAdd": [{"myCard": 1, "cardIndex": 0, "buffId": 2000101}]},
            {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": )"
            + std::to_string(skill) + R"(, "attack": [
                {"myCard": 0, "cardIndex": 1, "damage": 1, "hit": 0, "dead": false}]},
            {"battleStyle": 1, "myCard": 1, "cardIndex": 1, "moveOffSet": 0, "dead": false}]}]})")
                        .c_str());
        // The queue may be empty, so the pointer is checked first. Card 1 acts in the last step
        // alone.
        const auto isLast = [&] {
            const auto* step = game.fight.getFirstBattle();
            return step && step->cardIndex == 1;
        };
        ASSERT_TRUE(game.play(isLast));
        const UI::CardStruct& card = game.mine(0);
        constexpr int buffIcon = 7, wing = 954;
        // The card stands on its origin, its frame is not shifted within it, and the scale is the
        // usual 0.8. A skill that forgets one of the three would spoil the steps after it.
        EXPECT_EQ(card.getCardPosition(), game.screen().getCardOriginPos(0, true)) << skill;
        EXPECT_EQ(card.getCardFrame()->position(), engine::Point()) << skill;
        EXPECT_FLOAT_EQ(card.getCardFrame()->scaleX(), 0.8f) << skill;
        for (const int part : { buffIcon, wing })
            EXPECT_TRUE(card.getCardFrame()->child(part)->visibleOnStage()) << skill << " " << part;
    }
}

TEST(Fights, ATimeStopCoversTheFieldUntilItsCasterHasCastThreeMore)
{
    FightStage game(101);
    const auto* field = game.layer("PVE")->getControllById(PVE::Battlefield);
    // Two cards of the same side with the same skill: just the strikes of the caster may count
    // towards the end.
    const std::string own = strike(true, 0, azureSlash, 1), other = strike(true, 1, azureSlash, 1);
    // The caster's three strikes are steps 2, 4 and 5; step 3 comes from another card and does not
    // count. So the cover still holds at the end of step 5 and is gone at the end of step 6, which
    // gives "111110".
    const std::string covered = game.watch({ strike(true, 0, standStill, 1), own, other, own, own, other },
        [&] { return field->child(Skill::TimeStopSkillStatistic::animationTag); });
    EXPECT_EQ(covered, "111110");
}

TEST(Fights, ACardTurnsIntoASheepAndBack)
{
    // Begins in the middle of a key: it completes either "buffAdd" or "buffDel", so both steps
    // name the same card and buff.
    const std::string sheep = R"(": [{"myCard": 0, "cardIndex": 1, "buffId": 2000501}])";
    FightStage game(101);
    const std::string isItself =
        game.watch({ strike(true, 0, azureSlash, 1, R"(, "buffAdd)" + sheep), strike(true, 1, azureSlash, 4),
                       strike(true, 0, azureSlash, 1, R"(, "buffDel)" + sheep) },
            [&] { return game.enemy(1).getCardFrame()->getDefaultSprite()->visible(); });
    // The card's own sprite is hidden after the first step, still hidden after a strike on
    // somebody else, and back when the buff is taken away.
    EXPECT_EQ(isItself, "001");
}

// Who releases a spell does not name it again, unless the Maze has broken it. A plain strike has no name.
TEST(Fights, ASpellThatWasBrokenIsNamedAgain)
{
    // Carried by the enemy's second strike, this buff is what breaks the spell being sung.
    const std::string maze = R"(, "buffAdd": [{"myCard": 1, "cardIndex": 0, "buffId": 2000401}])";
    const std::string sing = strike(true, 0, azureSlash, 1, R"(, "sing": 1)"),
                      release = strike(true, 0, azureSlash, 1);
    FightStage game(101);
    const auto* field = game.layer("PVE")->getControllById(PVE::Battlefield);
    int names = 0;
    bool wasNamed = false;
    // Two rounds of singing, an enemy's strike and the release. In the first the name appears
    // once, with the singing. In the second the buff comes in between, and the name appears with
    // the release as well: 1 + 2 = 3.
    game.watch({ sing, strike(false, 1, plainStrike, 0), release, sing,
                   strike(false, 1, plainStrike, 0, maze), release },
        [&] {
            // The name is recognised by its height over the field, where nothing else may stand at
            // 1000.
            constexpr int nameZ = 1000;
            const bool isNamed =
                std::ranges::any_of(field->children(), [](const auto& child) { return child->z() == nameZ; });
            // Counts the frames in which a name appears, not those in which it stays, so one that
            // is shown for a second is still one.
            names += isNamed && !wasNamed;
            // Assigns and returns. Here watch serves just to run the frames; its string is not
            // used.
            return wasNamed = isNamed;
        });
    EXPECT_EQ(names, 3);
}

// Who heals, stuns or holds his foes still leads the fight to its end.
TEST(Fights, EndWithSkillsThatStrikeNobody)
{
    constexpr int springTouch = 1000901, beauty = 1001101;
    FightStage game(2201);
    unsigned char place = 0;
    for (const int skill : { springTouch, beauty, standStill, springTouch, beauty }) {
        // Takes the places 0 to 4 in turn. The skill is changed on the server before the fight
        // begins, so the records are worked out with it.
        const unsigned card = game.mine(place++).getFightCard()->cardId();
        game.network.set("cards." + std::to_string(card) + ".skill1", skill);
    }
    game.tap("PVE", PVE::AutoOn);
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
}

TEST(Fights, ALostWaveIsFoughtAgainWithEverybodyBack)
{
    // Twice the same story: once the client knows that the line is broken, once the server just
    // falls silent and the break is noticed later.
    for (const bool isSilent : { false, true }) {
        SCOPED_TRACE(isSilent);
        FightStage game(101);
        game.lose();
        EXPECT_TRUE(game.screen().IsAllPartnerCardDead(true));
        game.tap("PVE", PVE::ReliveAll);
        game.step();
        // The price is for five heroes at 1000 each.
        EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::ReviveAllAsk, 5 * 1000));

        // He pays, so that nobody gives up for him while the line is cut, nor before it is known to be.
        if (isSilent)
            game.network.isDead = true;
        else
            game.network.breakLine();
        game.step();
        game.screens.answer(UI::BoxOk);
        // 25 seconds and then 40 more without an answer. In both cases the offer has been paid
        // for, so its end must not close the fight as lost.
        game.pass(25);
        if (isSilent)
            game.network.breakLine();
        game.pass(40);
        EXPECT_FALSE(game.layer("PVEend"));
        game.network.restoreLine();
        game.pass(40); // until the server lets him in
        EXPECT_FALSE(game.layer("PVEend"));
        // The answer to his payment has arrived at last, and nobody has to be asked again.
        ASSERT_TRUE(game.play([&] { return game.screen().IsAllPartnerCardLive(true); }));
        EXPECT_FALSE(game.isShown(PVE::ReliveAll));
        // The next wave begins with the order of the cards. What comes late changes nothing.
        ASSERT_TRUE(game.play([&] { return game.isShown(PVE::Start); }));
        const std::size_t lines = game.screens.lines.size();
        // The same news a second time, after the wave has moved on. It may not bring another line
        // or disturb the order.
        notifyMsg(DB::AllCardsRelived);
        game.rest();
        EXPECT_EQ(game.screens.lines.size(), lines);
        EXPECT_THAT(game.network.refused, ElementsAre());
    }
}

TEST(Fights, TheOfferAfterADefeatEndsTheSoonerTheMoreHeTaps)
{
    FightStage game(101);
    game.lose();
    EXPECT_EQ(game.text(PVE::ReliveSeconds), "9");

    // Too poor: he may choose again.
    game.network.set("info.gold", 10);
    game.bringAllBack();
    EXPECT_THAT(game.screens.lines, ElementsAre(DB::text(Texts::ReviveNoGold)));
    game.pass(1);
    EXPECT_TRUE(game.isShown(PVE::ReliveAll));
    // Six taps on a free spot shorten the countdown. It began at 9, and about 3.5 seconds later it
    // is over.
    for (int taps = 0; taps < 6; ++taps)
        game.TestStage::tap(engine::Point{ 320, 200 });
    game.pass(2.5f);
    EXPECT_FALSE(game.isShown(PVE::ReliveAll));
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    // Letting the offer run out is a defeat, and the result has to say so.
    EXPECT_FALSE(game.fight.getBattleResult());
}

TEST(Fights, ARefusedReturnOfAllEndsTheFight)
{
    FightStage game(101);
    game.lose();
    // Set after the defeat, so that it meets the payment and not the start of the fight.
    game.network.refusal = 5;
    game.bringAllBack();
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    // The refusal is told once.
    EXPECT_EQ(game.screens.lines.size(), 1U);
}

TEST(Fights, AFallenCardIsBroughtBackForOnePrice)
{
    FightStage game(101);
    const std::string card = std::to_string(game.mine(2).getFightCard()->cardId());
    // The card's life is 0 on the server and a wave counts as fought. Asking for the fighters
    // again brings this onto the field.
    game.network.set("fight.life." + card, 0);
    game.network.set("fight.fought", 1);
    game.fight.requestFighterInfo(0);
    game.rest();
    ASSERT_TRUE(game.mine(2).isDead());
    const std::size_t lines = game.screens.lines.size();
    // The server has taken the gold when the line breaks, but its answer is lost and the card
    // still lies there.
    game.network.breaksAfter = "fight.recover";
    game.tap(*game.mine(2).getCardRoot());
    // A copy, not a reference, taken after the first payment. The second tap must bring the card
    // back without changing this amount.
    const Json::Value paid = (*game.network.session.player)["info.gold"];
    game.network.restoreLine();
    game.tap(*game.mine(2).getCardRoot());
    game.rest();
    EXPECT_FALSE(game.mine(2).isDead());
    EXPECT_EQ((*game.network.session.player)["info.gold"], paid);
    EXPECT_EQ(game.screens.lines.size(), lines + 1);
}

// Also when the server refuses the first one at first.
TEST(Fights, EachFallenCardReturnsForThePriceThatIsShown)
{
    FightStage game(101);
    // Reads the gold on the server, so that the difference is what was really taken.
    const auto gold = [&game] { return game.network.session.player->number("info.gold"); };
    for (const unsigned char place : { 1, 2, 3 })
        game.network.set("fight.life." + std::to_string(game.mine(place).getFightCard()->cardId()), 0);
    game.network.set("fight.fought", 1);
    game.fight.requestFighterInfo(0);
    game.rest();
    // Meets the first tap alone. The card stays dead, and the loop below starts with the same one
    // again.
    game.network.refusal = 5;
    game.tap(*game.mine(1).getCardRoot());
    game.rest();
    EXPECT_TRUE(game.mine(1).isDead());
    for (const unsigned char place : { 1, 2, 3 }) {
        // The hint is read before the tap, since the next card may have another price. It has to
        // name exactly the gold that is gone afterwards.
        const std::string hint = game.text(PVE::OrderHint);
        const auto had = gold();
        game.tap(*game.mine(place).getCardRoot());
        game.rest();
        EXPECT_FALSE(game.mine(place).isDead());
        EXPECT_EQ(hint, DB::text(Texts::ReviveOneHint, static_cast<unsigned>(had - gold())));
    }
}

// Nobody waits for ever, and nobody loses what he has paid for or won.
TEST(Fights, TheLineMayBreakBeforeAnyAnswer)
{
    // Breaks the line at one route, lets the client wait, and restores it. With button 0 nothing
    // is tapped, because the fight asks for this route by itself.
    const auto lose = [](FightStage& game, const char* route, UI::ControlId button) {
        game.network.breaksAfter = route;
        if (button != 0)
            game.tap("PVE", button);
        // The name of the route is emptied once the break has happened, which shows that the
        // request was really made.
        ASSERT_TRUE(game.play([&] { return game.network.breaksAfter.empty(); })) << route;
        // Eight seconds of frames alone, without play, so that no answers are delivered in them.
        for (int frame = 0; frame < 8 * 30; ++frame)
            engine::application().step(1.0f / 30, false);
        // The delay holds for what restoreLine itself sends, and is taken back right after it.
        game.network.delay = 6; // longer than he would wait, until the server has let him in
        game.network.restoreLine();
        game.network.delay = 0;
    };
    const auto stamina = [](FightStage& game) {
        return game.network.session.player->number("info.strength");
    };
    {
        FightStage game(101);
        const auto left = stamina(game);
        // Two waves are enough to pass each request of a fight once, and they keep the test short.
        game.network.set("fight.waves", 2);
        // The breaks follow the order of the fight: the first wave, the fighters of the second,
        // its order of cards, and the result.
        lose(game, "fight.start", PVE::Start);
        lose(game, "fight.getFighter", 0);
        ASSERT_TRUE(game.play([&] { return game.isShown(PVE::Start); }));
        lose(game, "fight.embattle", PVE::Start);
        lose(game, "fight.resultCalc", 0);
        ASSERT_TRUE(game.play([&] { return game.layer("PVEend"); }));
        game.rest();
        EXPECT_EQ(game.layer("PVEend")->getLabelById(PVEend::StarBonus)->getContent(), "x200%");
        EXPECT_EQ(
            std::ranges::count(game.network.sent, "fight.getFighter", &RecordedNetwork::Request::route), 3)
            << "no wave is passed over";
        // Winning costs no stamina here, however often something had to be asked again. It is
        // taken with the next battle, as the end of this block shows.
        EXPECT_EQ(stamina(game), left);

        // Until the next fighters are there he stays where he is, also when he taps again.
        game.network.breaksAfter = "fight.getFighter";
        game.tap("PVEend", PVEend::Next);
        game.pass(8);
        EXPECT_TRUE(game.layer("PVEend"));
        game.network.restoreLine();
        // The tap before was lost with the line. This one has to start battle 102, once.
        game.tap("PVEend", PVEend::Next);
        ASSERT_TRUE(game.play([&] { return game.isShown(PVE::Start); }));
        EXPECT_FALSE(game.layer("PVEend"));
        EXPECT_EQ((*game.network.session.player)["fight.battle"], 102);
        EXPECT_LT(stamina(game), left);
    }
    FightStage game(101);
    lose(game, "fight.skip", PVE::SkipFight);
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
}

TEST(Fights, ANewChapterIsAnnouncedUntilHeFightsThere)
{
    Json::Value won;
    // Battles 101 to 109 are won with three stars, so winning 110 finishes the chapter.
    for (int battle = 101; battle < 110; ++battle)
        won[std::to_string(battle)]["stars"] = 3;
    FightStage game(110, { { "battles", won } });
    game.skip();
    const std::string news = DB::text(Texts::NewChapter);
    EXPECT_THAT(game.screens.lines, ElementsAre(news));
    game.tap("PVEend", PVEend::Next);
    ASSERT_TRUE(game.play([&] { return game.isShown(PVE::SkipFight); }));
    game.skip();
    // Still the one line from before: the second victory is already in the new chapter and must
    // not announce it again.
    EXPECT_THAT(game.screens.lines, ElementsAre(news));
}

TEST(Fights, AnotherEliteAttemptCostsWhatTheResultShows)
{
    // Attempts are left for the day, but two tries of this battle are used, so that another one
    // has to be bought.
    FightStage game(10011, { { "today.attempts", 5 }, { "today.tries.10011", 2 } });
    const auto gold = [&game] { return game.network.session.player->number("info.gold"); };
    game.skip();
    // The result shows the price of the next attempt, and starting it takes this amount. The first
    // costs 50 and the one after it 100.
    for (const char* price : { "50", "100" }) {
        EXPECT_EQ(game.layer("PVEend")->getLabelById(PVEend::Price)->getContent(), price);
        const auto had = gold();
        game.tap("PVEend", PVEend::Again);
        ASSERT_TRUE(game.play([&] { return game.isShown(PVE::SkipFight); }));
        EXPECT_EQ(std::to_string(had - gold()), price);
        game.skip();
    }
}

TEST(Fights, AnEliteBattleIsOverWithTheLastAttemptThatIsSold)
{
    // The same battle with no attempts left to buy. The result then shows no price, and Again
    // leads back to the campaign with a line.
    FightStage game(10011, { { "today.attempts", 0 }, { "today.tries.10011", 2 } });
    game.skip();
    EXPECT_FALSE(game.sees("PVEend", PVEend::Price));
    game.tap("PVEend", PVEend::Again);
    EXPECT_THAT(game.screens.lines, ElementsAre(DB::text(Texts::AttemptsUsedUp)));
    game.rest();
    EXPECT_TRUE(game.layer("CopyMain"));
}

TEST(Fights, AnAutomaticFightThatIsSwitchedOffWaitsBeforeTheNextWave)
{
    FightStage game(107);
    game.tap("PVE", PVE::AutoOn);
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    game.pass(3);
    // Switched off in the middle of a wave, it lets this one play to its end and stops at the
    // order for the next.
    game.tap("PVE", PVE::AutoOff);
    // Waits for either outcome, so that the check after it can tell a wrong one at once instead of
    // waiting out the two minutes.
    EXPECT_TRUE(game.play([&] { return game.isShown(PVE::Start) || game.layer("PVEend"); }));
    EXPECT_FALSE(game.layer("PVEend"));
    game.tap("PVE", PVE::AutoOn);
    EXPECT_TRUE(game.play([&] { return game.layer("PVEend"); }));
}

TEST(Fights, WhoeverEndsOneOrIsRefusedIsBackInTheCampaign)
{
    const auto refuse = [](const char* layer, UI::ControlId button) {
        // Captures by value, as the function is called after the parameters of `refuse` are gone.
        return [=](FightStage& game) {
            game.network.refusal = 5;
            game.tap(layer, button);
        };
    };
    // The ways out of a fight: giving up after a defeat, stopping, and a refusal of the start, of
    // the skip or of another try.
    const std::function<void(FightStage&)> ends[] = {
        [](FightStage& game) {
            game.lose();
            game.tap("PVE", PVE::GiveUp);
        },
        [](FightStage& game) {
            game.tap("PVE", PVE::Stop);
            game.screens.answer(UI::BoxOk);
        },
        refuse("PVE", PVE::Start),
        refuse("PVE", PVE::SkipFight),
        [&](FightStage& game) {
            game.skip();
            refuse("PVEend", PVEend::Again)(game);
        },
    };
    for (const auto& end : ends) {
        // The distance to the beginning of the array is the number of the case, which a failure
        // then prints.
        SCOPED_TRACE(&end - ends);
        FightStage game(101);
        end(game);
        game.pass(2);
        game.rest();
        EXPECT_TRUE(game.layer("CopyMain"));
        EXPECT_EQ(engine::scheduler().timeScale(), 1);
    }
}

TEST(Fights, TheMysteriousShopInterruptsTheWayToTheNextBattle)
{
    FightStage game(101);
    // Does not use skip(), because that would rest, and the shop has to be set on the server
    // before the result comes to rest.
    game.tap("PVE", PVE::SkipFight);
    ASSERT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    game.network.set("info.vipLevel", 5);
    game.network.set("info.mysteryStore", 1);
    game.rest();
    ASSERT_EQ(game.screens.boxes.size(), 1U);
    // While the box asks, the way on is closed. Closing the box opens it.
    EXPECT_FALSE(game.sees("PVEend", PVEend::Next));
    game.screens.answer(UI::BoxClose);
    EXPECT_TRUE(game.sees("PVEend", PVEend::Next));
    // The box is answered once more, this time with yes, and leads to the shop.
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_TRUE(game.layer("MysteriousShop"));
}

// The pop-up opens over a page, not over the result that he leaves.
TEST(Fights, WhoeverHasNoRoomForMoreHeroesMayBuySome)
{
    FightStage game(101);
    game.skip();
    // He has more heroes than the one place that is left to him, so another try is stopped by a
    // question.
    game.network.set("info.cardBpCount", 1);
    game.tap("PVEend", PVEend::Again);
    game.screens.answer(UI::BoxOk);
    game.rest();
    EXPECT_TRUE(game.layer("CardHouse"));
    EXPECT_THAT(game.screens.opened, testing::Contains("layer BuyBox"));
}

TEST(Fights, ALoudspeakerOverThemCanBeAnswered)
{
    GameStage game;
    game.open("FightSystemMsg");
    // Without a message there is nothing to answer, so the button is hidden until one has been
    // heard.
    EXPECT_FALSE(game.sees("FightSystemMsg", FightSystemMsg::Speak));
    game.hear("sys.sysNotice", R"({"context": "谁来一战？", "type": 4})");
    // Nothing hands this recorder over: it takes the place of the stage's own one by being
    // created, and the tap has to reach it. It notes the call so that the test can see it.
    struct Answering : RecordedScreens {
        void showSpeakerInputLayer() override { opened.push_back("speaker"); }
    } screens;
    game.tap("FightSystemMsg", FightSystemMsg::Speak);
    EXPECT_THAT(screens.opened, ElementsAre("speaker"));
}

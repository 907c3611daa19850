#include "engine/base/Scheduler.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/NetManager/NetEvents.h"
#include "names/PVE.h"
#include "names/PVEend.h"
#include "names/texts/Revive.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>
#include <json/reader.h>

using testing::ElementsAre;

namespace {

// A battle of the campaign, from the moment when the player may order his cards.
struct FightStage : GameStage {
    DB::IFightHandler& fight = *DB::handler<DB::IFightHandler>();

    explicit FightStage(unsigned battle, const char* account = "emperor")
        : GameStage(account)
    {
        auto* campaign = DB::handler<DB::IDuplicationHandler>();
        campaign->onRequestChapterStatus(1, 1);
        network.deliver();
        campaign->SetCurChallengeBattleInfo(1, battle, 1);
        fight.setFightType(DB::CampaignFight);
        fight.requestFighterInfo(0);
        network.deliver();
        open("PVE");
    }
    ~FightStage() { engine::scheduler().setTimeScale(1); }

    UI::FightBaseLayer& screen() const { return dynamic_cast<UI::FightBaseLayer&>(*layer("PVE")); }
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
        for (int frame = 0; frame < 120 * 30; ++frame) {
            if (over())
                return true;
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
        ASSERT_TRUE(Json::Reader().parse(records, data));
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg("fight.start", 0, &data);
    }
};

} // namespace

TEST(Fights, ABattleIsFoughtWaveByWaveToItsResultAndOn)
{
    FightStage game(107);
    const unsigned moved = game.mine(0).getFightCard()->cardId();
    game.drag(game.mine(0).getCardPosition(), game.mine(5).getCardPosition());
    game.tap("PVE", PVE::Start);
    EXPECT_EQ(game.mine(5).getFightCard()->cardId(), moved);
    EXPECT_FALSE(game.mine(0).isCardActive());
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    EXPECT_EQ(game.fight.getMyCardFightPos(moved), 5);

    // What the victor will get.
    Json::Value& prize = (*game.network.session.player)["fight.prize"];
    const std::string coins = prize["gold"].asString();
    ASSERT_TRUE(Json::Reader().parse("[[1, 1000002, 1], [2, 1111011, 1], [3, 8, 5]]", prize["gifts"]));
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
    EXPECT_TRUE(game.screen().IsAllPartnerCardDead(false));
    // Who fell in the last wave has left it behind, and it flies into its boxes.
    EXPECT_TRUE(game.play([&] { return game.text(PVE::Coins) == coins && game.text(PVE::Items) == "5"; }));
    EXPECT_EQ(game.text(PVE::Cards) + game.text(PVE::Equips), "11");
    EXPECT_EQ(engine::scheduler().timeScale(), 1);

    // And so does the next battle.
    game.rest();
    EXPECT_EQ(game.layer("PVEend")->getLabelById(PVEend::StarBonus)->getContent(), "x200%");
    game.tap("PVEend", PVEend::Next);
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    EXPECT_FALSE(game.layer("PVEend"));
    EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurChallengeBattleInfo().battleId, 108u);
    EXPECT_THAT(game.network.faults, ElementsAre());
    EXPECT_THAT(game.network.refused, ElementsAre());
}

TEST(Fights, ABattleCanBeSkippedBeforeItBegins)
{
    FightStage game(102);
    game.network.breaksAfter = "fight.resultCalc";
    game.tap("PVE", PVE::SkipFight);
    ASSERT_TRUE(game.play([&] { return game.network.isBroken; }));
    game.pass(5);
    EXPECT_FALSE(game.layer("PVEend")) << "he would leave it without his prize";
    game.network.restoreLine();
    ASSERT_TRUE(game.play([&] { return game.layer("PVEend"); }));
    EXPECT_TRUE(game.fight.getBattleResult());
    EXPECT_FALSE(game.enemy(1).getCardFrame()->visible()) << "nobody has met him";
    EXPECT_THAT(game.screens.lines, ElementsAre());
    EXPECT_THAT(game.network.refused, ElementsAre());

    // The next one not before its enemies are there.
    game.rest();
    game.tap("PVEend", PVEend::Next);
    game.pass(0.2f);
    EXPECT_FALSE(game.isShown(PVE::SkipFight));
    EXPECT_TRUE(game.play([&] { return game.isShown(PVE::SkipFight); }));
}

TEST(Fights, TheVersusScreenTakesNoTimeFromTheOrder)
{
    FightStage game(101);
    auto& overlays = *UI::NotificationNode::getInstance();
    overlays.initNode();
    overlays.showPvpLoading();
    game.pass(10);
    overlays.destroyPvpLoading();
    game.pass(14);
    EXPECT_TRUE(game.isShown(PVE::Start));
    game.pass(2);
    EXPECT_FALSE(game.isShown(PVE::Start));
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
    EXPECT_EQ(game.enemy(1).getFightCard()->curHp(), first - 64);
    EXPECT_EQ(game.enemy(4).getFightCard()->curHp(), second);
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
    notifyMsg(UI::TalkOpened);
    notifyMsg(UI::TalkClosed);
    game.step();
    EXPECT_EQ(game.fight.getFirstBattle(), first);
    notifyMsg(UI::TalkOpened);
    game.pass(3);
    EXPECT_EQ(game.fight.getFirstBattle(), first);
    notifyMsg(UI::TalkClosed);
    game.step();
    EXPECT_NE(game.fight.getFirstBattle(), first);
}

// Skills hide their card, copy it, or fly it over the field. In the end it stands there as ever.
TEST(Fights, ASkillPutsItsCardsBack)
{
    constexpr unsigned chase = 1000201, ravage = 1000301, flight = 1001401;
    for (const unsigned skill : { chase, ravage, flight }) {
        FightStage game(101);
        game.tap("PVE", PVE::Start);
        ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
        game.answer((R"({"result": 1, "curWave": 1, "maxWave": 3, "data": [{"groupId": 1, "data": [
            {"battleStyle": 1, "myCard": 1, "cardIndex": 0, "moveOffSet": 0, "dead": false,
                "buffAdd": [{"myCard": 1, "cardIndex": 0, "buffId": 2000101}]},
            {"battleStyle": 2, "myCard": 1, "cardIndex": 0, "skillId": )"
            + std::to_string(skill) + R"(, "attack": [
                {"myCard": 0, "cardIndex": 1, "damage": 1, "hit": 0, "dead": false}]},
            {"battleStyle": 1, "myCard": 1, "cardIndex": 1, "moveOffSet": 0, "dead": false}]}]})")
                        .c_str());
        const auto isLast = [&] {
            const auto* step = game.fight.getFirstBattle();
            return step && step->cardIndex == 1;
        };
        ASSERT_TRUE(game.play(isLast));
        const UI::CardStruct& card = game.mine(0);
        constexpr int buffIcon = 7, wing = 954;
        EXPECT_EQ(card.getCardPosition(), game.screen().getCardOriginPos(0, true)) << skill;
        EXPECT_EQ(card.getCardFrame()->position(), engine::Point()) << skill;
        EXPECT_FLOAT_EQ(card.getCardFrame()->scaleX(), 0.8f) << skill;
        for (const int part : { buffIcon, wing })
            EXPECT_TRUE(card.getCardFrame()->child(part)->visibleOnStage()) << skill << " " << part;
    }
}

TEST(Fights, ALostWaveIsFoughtAgainWithEverybodyBack)
{
    FightStage game(101);
    game.tap("PVE", PVE::Start);
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    game.answer(R"({"result": 0, "curWave": 1, "maxWave": 3, "data": [{"groupId": 1, "data": [
        {"battleStyle": 2, "myCard": 0, "cardIndex": 1, "skillId": 1000501, "attack": [
            {"myCard": 1, "cardIndex": 0, "damage": 9000, "hit": 1, "dead": true},
            {"myCard": 1, "cardIndex": 1, "damage": 9000, "hit": 1, "dead": true},
            {"myCard": 1, "cardIndex": 2, "damage": 9000, "hit": 1, "dead": true},
            {"myCard": 1, "cardIndex": 3, "damage": 9000, "hit": 1, "dead": true},
            {"myCard": 1, "cardIndex": 4, "damage": 9000, "hit": 1, "dead": true}
    ]}]}]})");
    ASSERT_TRUE(game.play([&] { return game.isShown(PVE::ReliveAll); }));
    EXPECT_TRUE(game.screen().IsAllPartnerCardDead(true));
    game.tap("PVE", PVE::ReliveAll);
    game.step();
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::ReviveAllAsk, 5 * 1000));

    game.screens.answer(UI::BoxOk);
    // He has paid, so that nobody gives up for him while the line is cut.
    constexpr unsigned line = NET::GameConnection;
    notifyMsg(NET::ConnectionBroken, nullptr, line);
    game.pass(20);
    EXPECT_FALSE(game.layer("PVEend"));
    notifyMsg(NET::ConnectionUpAgain, nullptr, line);
    game.pass(20);
    EXPECT_FALSE(game.layer("PVEend"));
    notifyMsg(DB::PlayerAccepted);
    ASSERT_TRUE(game.play([&] { return game.screen().IsAllPartnerCardLive(true); }));
    EXPECT_FALSE(game.isShown(PVE::ReliveAll));
    // The next wave begins with the order of the cards. What comes late changes nothing.
    ASSERT_TRUE(game.play([&] { return game.isShown(PVE::Start); }));
    const std::size_t lines = game.screens.lines.size();
    notifyMsg(DB::AllCardsRelived);
    game.rest();
    EXPECT_EQ(game.screens.lines.size(), lines);
    EXPECT_THAT(game.network.refused, ElementsAre());
}

TEST(Fights, AFallenCardIsBroughtBackForOnePrice)
{
    FightStage game(101);
    const std::string card = std::to_string(game.mine(2).getFightCard()->cardId());
    game.network.set("fight.life." + card, 0);
    game.network.set("fight.fought", 1);
    game.fight.requestFighterInfo(0);
    game.rest();
    ASSERT_TRUE(game.mine(2).isDead());
    const std::size_t lines = game.screens.lines.size();
    game.network.breaksAfter = "fight.recover";
    game.tap(*game.mine(2).getCardRoot());
    const Json::Value paid = (*game.network.session.player)["info.gold"];
    game.network.restoreLine();
    game.tap(*game.mine(2).getCardRoot());
    game.rest();
    EXPECT_FALSE(game.mine(2).isDead());
    EXPECT_EQ((*game.network.session.player)["info.gold"], paid);
    EXPECT_EQ(game.screens.lines.size(), lines + 1);
}

// Nobody waits for ever, and nobody loses what he has paid for or won.
TEST(Fights, TheLineMayBreakBeforeAnyAnswer)
{
    const auto lose = [](FightStage& game, const char* route, UI::ControlId button) {
        game.network.breaksAfter = route;
        if (button != 0)
            game.tap("PVE", button);
        ASSERT_TRUE(game.play([&] { return game.network.breaksAfter.empty(); })) << route;
        for (int frame = 0; frame < 8 * 30; ++frame)
            engine::application().step(1.0f / 30, false);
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
        game.network.set("fight.waves", 2);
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
        EXPECT_EQ(stamina(game), left);

        // Until the next fighters are there he stays where he is, also when he taps again.
        game.network.breaksAfter = "fight.getFighter";
        game.tap("PVEend", PVEend::Next);
        game.pass(8);
        EXPECT_TRUE(game.layer("PVEend"));
        game.network.restoreLine();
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

/*
 * Plays the client's side of fights against recorded requests and prepared answers. A fight goes
 * from requestFighterInfo(), whose answer brings the battle id and the line-ups, to
 * requestStartFight(), whose answer brings the moves of a wave; after the last wave the result is
 * asked for. Several tests put time, broken connections or late answers between these steps and
 * check which of them still count. The last one runs a whole battle against PracticeNetwork.
 */
#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightFriendCardHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/NetManager/NetEvents.h"
#include "names/tables/CardBaseDataBase.h"

namespace {

// Uses the first card of the table as its hero, since the tests need a valid id and not a certain
// hero.
class Fights : public HandlerTest {
protected:
    // The position reported for a card that does not stand in the fight.
    static constexpr unsigned char nowhere = 255;

    DB::IFightHandler& fights = get<DB::IFightHandler>();
    const unsigned hero = CardBaseDataBase::all()[0].id();
};

} // namespace

TEST_F(Fights, AWaveIsPlayedInTheServersOrder)
{
    // Style 9 is no move that the handler knows; it is left out, and the attack follows the move
    // directly.
    EXPECT_EQ(answer("fight.start", R"({"result": 1, "battleId": "b7", "curWave": 1, "maxWave": 2, "data": [
        {"groupId": 1, "data": [{"battleStyle": 1}, {"battleStyle": 9}, {"battleStyle": 2}]},
        {"groupId": 2, "data": [{"battleStyle": 1}]}]})"),
        Texts{ "3302" });
    EXPECT_TRUE(network.sent.empty());
    DB::BattleDataBase* const move = fights.getFirstBattle();
    DB::BattleDataBase* const attack = fights.getNextBattle();
    EXPECT_EQ(move->style, DB::BattleStyle::Move);
    EXPECT_EQ(attack->style, DB::BattleStyle::Attack);
    // Moves leave in their order: the second cannot be taken out while the first is there.
    EXPECT_FALSE(fights.popBattleData(attack));
    EXPECT_TRUE(fights.popBattleData(move));
    EXPECT_TRUE(fights.popBattleData(attack));
    // The first group is used up, so the second moves to the front, and nothing comes after it.
    EXPECT_EQ(fights.getFirstBattle()->gankNum, 2);
    EXPECT_EQ(fights.getNextBattle(), nullptr);

    // With the last wave comes the result, but not for the fights of the tutorial.
    const char* const lastWave = R"({"result": 0, "curWave": 2, "maxWave": 2})";
    // This answer has no battle id, so the request for the result uses the b7 kept from the first
    // wave.
    answer("fight.start", lastWave);
    EXPECT_EQ(network.last(), R"(fight.resultCalc {"battleId":"b7"})");
    network.sent.clear();
    get<DB::IGuideHander>().setNewFlag(true);
    // The kind of fight has to fit the route of the answer that follows.
    fights.setFightType(DB::ArenaFight);
    answer("arena.start", lastWave);
    EXPECT_TRUE(network.sent.empty());
}

TEST_F(Fights, ALateOrRefusedAnswerIsTold)
{
    fights.requestFighterInfo(0);
    // The limit lies just behind 5: nothing is posted yet, and the next 0.1 brings the message.
    pass(5);
    EXPECT_EQ(posted(), Texts());
    pass(0.1F);
    EXPECT_EQ(posted(), Texts{ "3303 0" });

    fights.requestStartFight(false);
    pass(0.1F);
    EXPECT_EQ(posted(), Texts());
    // A refusal is told with the server's code, where lateness gives 0.
    answer("fight.start", "{}", 7);
    pass(0.1F);
    EXPECT_EQ(posted(), Texts{ "3303 7" });

    fights.requestStartFight(false);
    answer("fight.start", R"({"curWave": 1})");
    // The answer has ended the wait, so however much time passes, no message follows.
    pass(100);
    EXPECT_EQ(posted(), Texts());

    // Nothing is late before the server has let the player in again.
    constexpr unsigned line = NET::GameConnection;
    fights.setFightType(DB::ArenaFight);
    fights.requestStartFight(false);
    for (const NET::NetEvent event : { NET::ConnectionBroken, NET::ConnectionUpAgain }) {
        notifyMsg(event, nullptr, line);
        // Takes away the messages that the event itself caused, so that the next check sees only
        // what the waiting brings.
        posted();
        pass(100);
        EXPECT_EQ(posted(), Texts());
    }
    // From here the time counts again, and the wait starts anew instead of having run out during
    // the break.
    notifyMsg(DB::PlayerAccepted);
    posted();
    pass(10.1F);
    EXPECT_EQ(posted(), Texts{ "3303 0" });
}

TEST_F(Fights, WhoeverAsksAgainWaitsForTheFightThatHePaidFor)
{
    // Tells how many requests one more question sends: 1 when it goes out, 0 when the handler goes
    // on waiting for the earlier one.
    const auto asked = [&] {
        network.sent.clear();
        fights.requestFighterInfo(0);
        return network.sent.size();
    };
    EXPECT_EQ(asked(), 1u);
    pass(6);
    EXPECT_EQ(asked(), 0u);
    pass(5.1F);
    // One message for each wait: the first ran out after 5, and the second, begun at 6, after 11.
    // By now 11.1 have passed.
    EXPECT_EQ(posted(), (Texts{ "3303 0", "3303 0" }));
    pass(15);
    EXPECT_EQ(asked(), 1u) << "the server has forgotten it";
    answer("fight.getFighter", R"({"battleId": "b1"})");
    EXPECT_EQ(asked(), 1u);
    notifyMsg(NET::ConnectionBroken, nullptr, static_cast<unsigned>(NET::GameConnection));
    posted();
    EXPECT_EQ(asked(), 0u) << "it is asked again when the line is back";
}

TEST_F(Fights, ALateOpponentDoesNotTakeTheNextFight)
{
    fights.requestFighterInfo(0);
    // The answer comes by the arena's route while an ordinary fight is awaited, so it must not
    // count as the opponent. The request to start then goes to fight.start.
    answer("arena.getFighter", R"({"battleId": "a1"})"); // he had left the arena
    answer("fight.getFighter", R"({"battleId": "b1"})");
    network.sent.clear();
    fights.requestStartFight(false);
    EXPECT_EQ(network.sent.back().route, "fight.start");
}

TEST_F(Fights, NobodyIsLedBackIntoAFightThatHeLeft)
{
    const char* const wave = R"({"battleId": "b1"})";
    answer("fight.getFighter", wave);
    fights.requestFighterInfo(0); // the next wave
    answer("dup.stopFight", "{}");
    // The fight was stopped while its next wave was under way, so that answer is dropped without a
    // message.
    EXPECT_EQ(answer("fight.getFighter", wave), Texts());
    // Without a battle id the new request is not tied to the old fight, and the late answer to the
    // stop does not end it.
    fights.clearBattleId();
    fights.requestFighterInfo(0);
    answer("dup.stopFight", "{}"); // of the last one, on a slow line
    EXPECT_EQ(answer("fight.getFighter", wave).size(), 1u);
}

TEST_F(Fights, AnotherAttemptAtAnEliteBattleIsPaidFor)
{
    get<DB::IDuplicationHandler>().SetCurChallengeBattleInfo(1, 101, DB::eliteDifficulty);
    notifyMsg(DB::FightAgain);
    posted();
    // The message alone sends the request again, here with the mark that this attempt is bought.
    EXPECT_EQ(network.sent.back().data["buy"], 1);
}

TEST_F(Fights, CardsStandWhereTheServerPutsThem)
{
    const std::string id = std::to_string(hero);
    answer("card.synCardInfo",
        R"({"operateType": 0, "data": [{"autoId": 1, "level": 1, "id": )" + id
            + R"(}, {"autoId": 2, "level": 1, "id": )" + id + "}]}");
    // Two entries of five are good. -1 and 256 lie outside the field, and in an unsigned char they
    // would turn into 255 and 0, where 0 is taken already. Card 99 is not in the bag, and the
    // opponent at 9 has no place either.
    EXPECT_EQ(answer("fight.getFighter",
                  R"({"battleId": "b7",
        "self": [{"pos": 0, "id": 1, "hp": 50}, {"pos": 5, "id": 2, "hp": 60}, {"pos": -1, "id": 1},
                 {"pos": 256, "id": 2}, {"pos": 3, "id": 99}],
        "data": [{"pos": 2, "id": )"
                      + id + R"(, "hp": 70, "maxHp": 90, "boss": 1}, {"pos": 9, "hp": 1}]})"),
        Texts{ "3300" });
    EXPECT_EQ(fights.getMyFightCardInfoByFightPos(5)->curHp, 60);
    EXPECT_EQ(fights.getMyCardFightOrder().size(), 2u);
    EXPECT_EQ(fights.getMyCardFightPos(99), nowhere);
    EXPECT_EQ(fights.getEnemyCardInfoByFightPos(2)->curHp, 70);
    EXPECT_EQ(fights.getEnemyCardInfoByFightPos(2)->getMaxHp(), 90);
    EXPECT_EQ(fights.getEnemyCardInfoByFightPos(9), nullptr);
    EXPECT_TRUE(fights.isCurWaveHaveBoss());

    // Another order holds when the server takes it.
    DB::FightOrder order = { { 1, 2 }, { 5, 1 } };
    fights.requestChangeFightOrder(order);
    EXPECT_EQ(network.last(),
        R"(fight.embattle {"battleId":"b7","data":[{"id":2,"pos":1,"userId":0},{"id":1,"pos":5,"userId":0}],"userId":0})");
    answer("fight.embattle", "{}", 7);
    // The refusal leaves card 1 at 0; the new order must not show before the server has agreed.
    EXPECT_EQ(fights.getMyCardFightPos(1), 0);
    fights.requestChangeFightOrder(order);
    EXPECT_EQ(answer("fight.embattle"), Texts{ "3307" });
    EXPECT_EQ(fights.getMyCardFightPos(1), 5);

    // A friend's card takes the first free place; a card that is gone leaves its own.
    get<DB::IFightFriendCardHandler>().initFightFriendCard(77, hero);
    // Cards stand at 1 and 5, so 0 is the first free place.
    EXPECT_EQ(fights.checkFriendFightCardPos(), 0);
    EXPECT_EQ(fights.getMyFightCardInfoByFightPos(0)->autoId, 77u);
    get<DB::ICardInfoHandler>().removeCardByGuid(2);
    EXPECT_EQ(fights.getMyFightCardInfoByFightPos(1), nullptr);
    // Place 0 belongs to the friend's card, so the place that card 2 left is now the first empty
    // one.
    EXPECT_EQ(fights.getMyCardEmptyFightPos(), 1);
}

TEST_F(Fights, OnlyARelivedCardLives)
{
    fights.requestReliveCard(4);
    // A refusal posts more than one message; the first one is compared.
    EXPECT_EQ(answer("fight.recover", "{}", 7)[0], "3304 7");
    // On success the autoId follows the code, so the listener knows which card is back.
    EXPECT_EQ(answer("fight.recover", R"({"type": 1, "autoId": 4})"), Texts{ "3304 0 4" });
    fights.requestReliveAllCard();
    EXPECT_EQ(answer("fight.recover", "{}", 7)[0], "3305 7");
    // The refused request must not change the result; it turns with the accepted one for all
    // cards.
    EXPECT_FALSE(fights.getBattleResult());
    EXPECT_EQ(answer("fight.recover", R"({"type": 2})"), Texts{ "3305 0" });
    EXPECT_TRUE(fights.getBattleResult());
}

TEST_F(Fights, ACampaignBattleEndsWithItsPrize)
{
    PracticeNetwork server;
    server.enter("captain");
    auto& campaign = get<DB::IDuplicationHandler>();
    unsigned chapter = 0;
    unsigned battle = 0;
    // Fills both numbers by reference.
    campaign.GetFirstBattleData(chapter, battle);
    campaign.SetCurChallengeBattleInfo(chapter, battle, 1);
    // Comes after the battle is chosen, since the number of waves is taken from it.
    fights.initFightData();
    unsigned char waves = 0;
    fights.getBattleWaveInfo(nullptr, &waves);
    EXPECT_EQ(waves, campaign.GetBattleFightList(chapter, battle, 1)->size());

    // Each wave needs both requests in this order, with a delivery after each, because the start
    // relies on the battle that the first answer brought.
    for (unsigned char wave = 1; wave <= waves; ++wave) {
        EXPECT_FALSE(wave > 1 && fights.isFightFinished());
        fights.requestFighterInfo(0);
        server.deliver();
        EXPECT_FALSE(fights.getMyCardFightOrder().empty());
        fights.requestStartFight(false);
        server.deliver();
        EXPECT_NE(fights.getFirstBattle(), nullptr);
    }
    // No further delivery is made here, so the one for the last wave must also have carried the
    // request for the result and its answer.
    EXPECT_TRUE(fights.isFightFinished());
    EXPECT_TRUE(fights.getBattleResult());
    EXPECT_EQ(fights.getFightResultPrize().battleId, battle);
    EXPECT_GT(fights.getFightResultPrize().addExp, 0u);
    EXPECT_EQ(campaign.onGetBattleGameData(chapter, battle)->stars, fights.getFightResultPrize().level);
    // The practice server notes requests that it turns down; the battle has to pass without one.
    EXPECT_EQ(server.refused, Texts());
}

/*
 * Checks the arena: the list of opponents, guards, fight results, the pay of the rank and the
 * shop. Answers with written JSON go in, and the tests look at the messages, at the arena handler
 * and at the player, since some of the outcome is kept there. A refused answer must leave the
 * state alone.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "names/tables/ArenaMallDataBase.h"
#include "names/tables/PlayerExpDataBase.h"

namespace {

class Arena : public HandlerTest {
protected:
    DB::IArenaHandler& arena = get<DB::IArenaHandler>();
    // The guards and the mark for the received pay are kept here, not in the arena handler.
    DB::PlayerInfo& player = *get<DB::IPlayerInfoHandler>().GetPlayerInfo();
};

} // namespace

TEST_F(Arena, OpponentsAreFollowed)
{
    EXPECT_EQ(
        answer("arena.recommend",
            R"({"leftNum": 4, "data": [{"userId": 5, "honour": 10, "robGold": 7, "slaveNum": 1}, {"userId": 0}]})"),
        Texts{ "4001" });
    EXPECT_EQ(arena.getLeftNum(), 4u);
    // An entry with userId 0 keeps its place and is counted, but reading it gives null, as does an
    // index past the end.
    EXPECT_EQ(arena.getRecommendAdversaryCount(), 2u);
    EXPECT_EQ(arena.getAdversaryByIndex(1), nullptr);
    EXPECT_EQ(arena.getAdversaryByIndex(2), nullptr);

    // Only the fields that are sent change: the honour goes from 10 to 20, while the gold of 7
    // stays.
    EXPECT_EQ(answer("arena.recOne", R"({"userId": 5, "honour": 20, "slaveNum": 0})"), Texts{ "4002 0" });
    EXPECT_EQ(arena.getAdversaryByIndex(0)->getHonour(), 20u);
    EXPECT_EQ(arena.getAdversaryByIndex(0)->getRobGold(), 7u);
    EXPECT_EQ(arena.getAdversaryByIndex(0)->getStatus(), DB::ArenaPlayerInfoBase::Free) << "his guard left";

    // A guard who is let go can be challenged again.
    answer("arena.mySlave", R"({"slave": [{"userId": 5}]})");
    EXPECT_EQ(player.getGuardsListCount(), 1u);
    answer("arena.release", R"({"slaveId": 5})", 7);
    EXPECT_EQ(player.getGuardsListCount(), 1u);
    // The guard goes only when the release is granted, and his entry among the opponents is then
    // asked for anew.
    EXPECT_EQ(answer("arena.release", R"({"slaveId": 5})"), Texts{ "4008" });
    EXPECT_EQ(player.getGuardsListCount(), 0u);
    EXPECT_EQ(network.last(), R"(arena.recOne {"userId":5})");
}

TEST_F(Arena, NewOpponentsArePaidOnce)
{
    arena.requestArenaChallengeList(false, true);
    EXPECT_EQ(network.repeated, Texts{ "arena.recommend" });
    // The paid refresh must not join the repeated requests, or it could be paid more than once.
    arena.requestArenaChallengeList(true, true);
    EXPECT_EQ(network.last(), R"(arena.recommend {"refresh":1})");
    EXPECT_EQ(network.repeated.size(), 1u);
}

TEST_F(Arena, AFightHasItsResult)
{
    // The fight starts one point short of level 6, so the 10 points of the answer lead from level
    // 5 to 6.
    const PlayerExpDataBase next = PlayerExpDataBase::find(6);
    const std::string result = Base::format(R"({"fighter": {"userId": 5}, "oldLevel": 5, "oldExp": %d,
        "addExp": 10, "general": 2, "newGeneral": 3, "addHonour": -4, "rob": [11, 12], "capture": {"userId": 5}})",
        next.totalExp() - 1);
    EXPECT_EQ(answer("arena.resultCalc", result), Texts{ "3312" });
    DB::PVPResult& fight = arena.getPVPResult();
    EXPECT_EQ(fight.opponent.getUserGuid(), 5u);
    EXPECT_EQ(fight.oldExp.getLevel(), 5);
    EXPECT_EQ(fight.newExp.getLevel(), 6);
    EXPECT_EQ(fight.addHonour, -4);
    EXPECT_TRUE(fight.isMilitaryRankUp());
    // Takes back the rise from rank 2 to 3 but keeps the prisoner and the loot.
    fight.init();
    EXPECT_FALSE(fight.isMilitaryRankUp());
    EXPECT_EQ(fight.captured.size(), 1u);
    EXPECT_EQ(fight.robbedItems.size(), 2u);
}

TEST_F(Arena, ThePayIsTakenOnce)
{
    EXPECT_EQ(answer("arena.generalClub", R"({"operate": 1, "data": {"salary": 500, "status": true}})"),
        Texts{ "4013" });
    EXPECT_EQ(arena.getSalary(), 500u);
    EXPECT_TRUE(arena.getIsAward());
    answer("arena.generalClub", R"({"operate": 2})", 7);
    EXPECT_TRUE(arena.getIsAward());
    // Operation 1 shows the pay and operation 2 takes it.
    EXPECT_EQ(answer("arena.generalClub", R"({"operate": 2})"), Texts{ "4011" });
    EXPECT_FALSE(arena.getIsAward());
    EXPECT_TRUE(player.getHasReceivedPay());
}

TEST_F(Arena, GoodsGrowDearerUpToALimit)
{
    arena.onSplitArenaShopItems();
    // A second split must not list the goods twice, or the sum below would exceed the table.
    arena.onSplitArenaShopItems();
    const auto count =
        arena.onGetShopEquipNums() + arena.onGetShopFormualNums() + arena.onGetShopSpecialItemNums();
    EXPECT_EQ(count, ArenaMallDataBase::all().size());
    EXPECT_EQ(arena.onGetEquipDataByIndex(arena.onGetShopEquipNums()), nullptr);

    const DB::ArenaShopData& item = *arena.onGetEquipDataByIndex(0);
    const std::string id = std::to_string(item.id());
    // The price is 0 until the counts are known. A purchase before that does not make them known;
    // a count of 0 does, and gives the base price.
    EXPECT_EQ(arena.onGetItemPrice(item), 0);
    answer("arena.mall_get", "{\"mall_id\": " + id + "}");
    EXPECT_EQ(arena.onGetItemPrice(item), 0);
    answer("arena.mall_show", "{\"data\": [{\"id\": " + id + ", \"n\": 0}]}");
    EXPECT_EQ(arena.onGetItemPrice(item), item.basePrice());
    answer("arena.mall_get", "{\"mall_id\": " + id + "}", 7);
    EXPECT_EQ(arena.onGetItemPrice(item), item.basePrice());
    // Buys once more often than there are steps: with three steps, the fourth purchase leaves the
    // price at base plus three.
    for (int bought = 0; bought <= item.maxPriceSteps(); ++bought)
        answer("arena.mall_get", "{\"mall_id\": " + id + "}");
    EXPECT_EQ(arena.onGetItemPrice(item), item.basePrice() + item.maxPriceSteps() * item.priceStep());

    // The counts are asked for once, and are another player's after that.
    network.sent.clear();
    arena.onRequestArenaShopItemsBuyNums();
    arena.onRequestArenaShopItemsBuyNums();
    EXPECT_EQ(network.sent.size(), 1u);
    // Leaving the game forgets the counts, so the price is 0 again and the next request goes out.
    DB::DBHandlerManager::getInstance()->onExitGame();
    EXPECT_EQ(arena.onGetItemPrice(item), 0);
    arena.onRequestArenaShopItemsBuyNums();
    EXPECT_EQ(network.sent.size(), 2u);
}

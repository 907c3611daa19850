/*
 * Feeds server answers to the handlers behind the game's shops and compares the texts that come
 * back and the state that is left. Most tests go through a route with answer() and then read the
 * handler through its interface. The steps of a test build on each other: a list or a player's
 * level must have arrived before the answer that depends on it. One test checks that leaving the
 * game empties what the handlers hold.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Shops : public HandlerTest {
protected:
    std::vector<unsigned> chestIds() const
    {
        // Keeps the order of the list, so that ElementsAre checks the sorting along with the
        // content.
        std::vector<unsigned> ids;
        for (const DB::ChestInfo& chest : mall.getChestList())
            ids.push_back(chest.chestId);
        return ids;
    }
    // So many cells of one wheel, the last first.
    static std::string cells(int lotteryId, int count)
    {
        // For wheel 2 and a count of 12 the cells run from index 12 with item 212 down to index 1
        // with item 201. The reversed order lets a test notice when the handler does not sort
        // them.
        std::string list;
        for (int index = count; index > 0; --index)
            list += Base::format("%s{\"lotteryId\": %d, \"index\": %d, \"itemId\": %d}",
                list.empty() ? "" : ",", lotteryId, index, 100 * lotteryId + index);
        return list;
    }

    DB::IMallHandler& mall = get<DB::IMallHandler>();
};

} // namespace

TEST_F(Shops, ListChestsAndKeepTheChosenOne)
{
    const char* const chests =
        R"({"chests": [{"chestId": 5}, {"chestId": 2}, {"chestId": 9}, {"chestId": 7}]})";
    // They arrive as 5, 2, 9, 7 and are kept sorted by id, so index 3 is chest 9.
    EXPECT_EQ(answer("mall.chestList", chests), Texts{ "3900" });
    EXPECT_THAT(chestIds(), ElementsAre(2, 5, 7, 9));
    // Asking by index also makes that chest the current one; the checks of
    // getCurrentBoxChestInfo() below rest on this call.
    EXPECT_EQ(mall.getBoxChestInfoByIndex(3)->chestId, 9u);

    // The guide of the mall leaves out the third for players of a high VIP level.
    get<DB::IGuideHander>().setSysFlag(true);
    answer("player.updateInfo", R"({"vipLevel": 5})");
    answer("mall.chestList", chests);
    // At level 5 nothing is left out yet, and the choice outlasts a fresh list.
    EXPECT_EQ(chestIds().size(), 4u);
    EXPECT_EQ(mall.getCurrentBoxChestInfo()->chestId, 9u);
    answer("player.updateInfo", R"({"vipLevel": 6})");
    answer("mall.chestList", chests);
    // Chest 9 stands third in the answer, though fourth once sorted. With it gone, the choice is
    // null, and so is index 3 of a list of three.
    EXPECT_THAT(chestIds(), ElementsAre(2, 5, 7));
    EXPECT_EQ(mall.getCurrentBoxChestInfo(), nullptr);
    EXPECT_EQ(mall.getBoxChestInfoByIndex(3), nullptr);
}

TEST_F(Shops, OpenChests)
{
    answer("mall.chestList", R"({"chests": [{"chestId": 5}]})");
    answer("mall.updateChestFreeCount", R"({"freeChests": [{"chestId": 5, "count": 1}]})");
    // Chest 6 is not in the list: its answer yields no text, and the free count of chest 5 stays
    // as it is.
    EXPECT_EQ(answer("mall.openOneChest", R"({"chestId": 6, "money": 1})"), Texts());
    EXPECT_EQ(answer("mall.openOneChest", R"({"chestId": 5, "item": {"itemId": 77, "count": 2}, "money": 30,
        "activityAward": {"itemId": 8}})"),
        Texts{ "3901" });
    EXPECT_EQ(mall.getOpenOneInfo().item.id, 77u);
    EXPECT_TRUE(mall.getOpenOneInfo().hasActivityAward);
    // The one free opening has been used: 1 - 1 = 0. The entry itself stays in the map.
    EXPECT_EQ(mall.onGetChestFreeData().at(5), 0) << "the next one costs gold";

    // Too little gold: the box that offers some is enough.
    EXPECT_EQ(answer("mall.openTenChest", "{}", 114), (Texts{ "3929", "30 mall.openTenChest 114" }));
    EXPECT_EQ(screens.boxes.size(), 1u);
    EXPECT_TRUE(screens.lines.empty());
}

TEST_F(Shops, OfferActivitiesUntilTheyAreSoldOut)
{
    answer("mall.activity", R"({"activities": [{"activeId": 1, "type": 1, "count": 1, "chestId": "99;100",
            "awards": {"0": {"itemId": 3}, "1": {"itemId": 4}},
            "rebateCondition": {"type": 2, "condition": {"0": 50, "1": 60}}},
        {"activeId": 2, "type": 8}, {"activeId": 3, "type": 2}, {"activeId": 4, "type": 8}]})");
    std::vector<unsigned> order;
    for (const DB::MallActivity& activity : mall.getActivityList())
        order.push_back(activity.activeId);
    // The order is not that of the type numbers: type 2 comes first, then 1, then 8. Activities 2
    // and 4 share type 8 and stay as they were sent.
    EXPECT_THAT(order, ElementsAre(3, 1, 2, 4));
    // A reference into the handler's list, so that the count read after the purchases is the
    // current one. Another mall.activity answer in between could leave it dangling.
    const DB::MallActivity& offer = mall.getActivityList()[1];
    EXPECT_THAT(offer.chestIds, ElementsAre(99, 100));
    // The type goes first and its conditions follow in the order of their keys: 2, then 50 and 60.
    EXPECT_THAT(offer.rebateCondition, ElementsAre(2, 50, 60));
    EXPECT_EQ(offer.awards.at(1).id, 4u);

    // One more purchase than the count of 1 allows. The count is unsigned and has to stop at 0
    // instead of wrapping round.
    for (int i = 0; i < 2; ++i)
        answer("mall.buyActivityItem", R"({"activeId": 1, "items": [{"itemId": 7}]})");
    EXPECT_EQ(offer.count, 0u);
    // Two answers with one item each leave one item here, not two.
    EXPECT_EQ(mall.getBuyActivityItem(1).size(), 1u);
}

TEST_F(Shops, SellTenForThePriceOfNine)
{
    answer("user.queryFastBuyItems", R"({"fastBuyItems": [{"id": 1, "itemId": 100, "price": 10}]})");
    // Each full ten costs nine prices and the rest is paid singly: 25 pieces are 2 * 90 + 5 * 10 =
    // 230. Nine and ten pieces therefore cost the same 90.
    for (const auto& [count, price] : { std::pair(9u, 90u), { 10, 90 }, { 25, 230 } })
        EXPECT_EQ(mall.getItemTotalPrice(100, count), price);
    EXPECT_EQ(answer("mall.fastBuy", "{}", 9), (Texts{ "3923", "18 ", "30 mall.fastBuy 9" }));
}

TEST_F(Shops, TurnTheWheelsThatAreOpen)
{
    answer("mall.userLotteryList",
        R"({"exps": [{"lotteryId": 2, "exp": 20}, {"lotteryId": 77, "exp": 1}], "lotterys": [)" + cells(2, 12)
            + "," + cells(1, 12) + "," + cells(3, 5) + "," + cells(0, 1) + "]}");
    // Wheel 3 comes with 5 cells instead of 12 and wheel 0 is no wheel, so only 1 and 2 remain,
    // sorted. The exp of the unknown 77 is dropped, and index 1 is wheel 2.
    ASSERT_EQ(mall.getLotteryList().size(), 2u);
    EXPECT_EQ(mall.getLotteryList()[1].exp, 20);
    EXPECT_EQ(mall.getLotteryList()[1].cells.front().id, 201u);

    EXPECT_EQ(answer("mall.notifyOpenNewLottery",
                  "{\"costInfos\": {\"playCost\": 50}, \"lotterys\": [" + cells(3, 12) + "]}"),
        Texts{ "3914" });
    // With all its 12 cells wheel 3 joins as the third.
    EXPECT_EQ(mall.getLotteryList().at(2).playCost, 50);
    EXPECT_EQ(answer("mall.refreshLottery", "{\"lotterys\": [" + cells(3, 12) + "]}"), Texts{ "3912" });
    // A refresh without costInfos must not wipe the price that came earlier.
    EXPECT_EQ(mall.getLotteryList()[2].playCost, 50);
    for (const int unknown : { 0, 5, 200 })
        EXPECT_EQ(answer("mall.refreshLottery", "{\"lotterys\": [" + cells(unknown, 1) + "]}"), Texts());

    answer("mall.playLottery", R"({"item": {"index": 0, "itemId": 5}, "actualItem": {"itemId": 6},
        "specialItems": [{"lotteryId": 1, "specialItemId": 7, "count": 1}]})");
    // The answer says index 0, the cell is kept with 1.
    EXPECT_EQ(mall.getLotteryCell().index, 1);
    // The actualItem wins over the item: 6, not 5.
    EXPECT_EQ(mall.getSpecialItenCard().id, 6u);
    mall.AddSpecialItemNum(7, 0);
    mall.AddSpecialItemNum(7, 200);
    // Both calls together take the count from 1 to 2, so the 200 is not an amount that is added.
    EXPECT_EQ(mall.getLotteryList()[0].specialItems.at(0).count, 2u);
}

TEST_F(Shops, KnowWhatAnAccountHasPaid)
{
    // The old player leaves first, and the new id has to be known before onEnterGame, because what
    // is restored there belongs to an account.
    const auto enter = [this](const char* player) {
        DB::DBHandlerManager::getInstance()->onExitGame();
        answer("player.updateInfo", player);
        DB::DBHandlerManager::getInstance()->onEnterGame(true);
    };
    enter(R"({"userId": 42})");
    answer("mall.getRebateAward", R"({"chestId": 5, "getRebateAwardHistory": [1, 2]})");
    answer("mall.activeRechargeMoney", R"({"rechargeMoney": 60})");
    enter(R"({"userId": 42})");
    EXPECT_THAT(mall.onGetFanliGetData().rebate, ElementsAre(1, 2));
    enter(R"({"userId": 43})");
    // Neither the rebates nor the 60 paid by account 42 may show up for 43.
    EXPECT_THAT(mall.onGetFanliGetData().rebate, ElementsAre());
    EXPECT_EQ(mall.onGetRechargeMoney(), 0);

    get<DB::ILoginHandler>().setUserId(4000000001u);
    // Twenty, twelve more digits, the user id and 0003. The id lies above the range of a signed
    // 32-bit number and would turn negative if it were printed as one.
    EXPECT_THAT(mall.generateOrderNumber(0, 3, 0), testing::MatchesRegex("20[0-9]{12}40000000010003"));
}

TEST_F(Shops, ForgetThePlayerWhoLeaves)
{
    auto& months = get<DB::IMonthCardHandler>();
    auto& mysterious = get<DB::IMysteriousShopHandler>();
    auto& chat = get<DB::IChatHandler>();
    answer("month.count", R"({"month": [{"id": 1}]})");
    answer("store.init", R"({"data": [{"propid": 7}]})");
    answer("mall.updateChestFreeCount", R"({"freeChests": [{"chestId": 5, "count": 1}]})");
    answer("mall.notifyUpdateActivityItemCount", R"({"activeId": 1, "itemCount": 0})"); // it is sold out
    answer("chat.receiveCampMsg", R"({"chatMsg": {"content": "to the gates"}})");
    // Reads everything afresh at each call. Four of the values are sizes; the fifth is an
    // activeId, which is 1 here so that one matcher fits them all.
    const auto left = [&] {
        return std::vector<std::size_t>{ months.getMonthCardData().size(),
            mysterious.getEquipInfoMessage().goods.size(), mall.onGetChestFreeData().size(),
            mall.getItemCount().activeId, chat.getChatRecevieCampMessage().size() };
    };
    // Without this check the zeros below would also pass if nothing had ever arrived.
    EXPECT_THAT(left(), testing::Each(1u));
    DB::DBHandlerManager::getInstance()->onExitGame();
    EXPECT_THAT(left(), testing::Each(0u));
}

TEST_F(Shops, GiveAGiftForALevel)
{
    auto& gifts = get<DB::IUpgradeGiftHandler>();
    answer("player.updateInfo", R"({"level": 10, "exp": 0})");
    const std::vector<unsigned char> levels = gifts.getAllCanReceiveGiftLevel();
    // A superset, so that gifts for further levels can be added without breaking the test.
    ASSERT_THAT(levels, testing::IsSupersetOf({ 2, 5, 10, 15 }));
    EXPECT_TRUE(std::ranges::is_sorted(levels));
    const Json::Value taken = json("[1, 200]");
    gifts.setGiftHaveGetList(&taken); // that of level 2, and one that does not exist

    unsigned char waiting = 0;
    EXPECT_TRUE(gifts.isHaveGiftToReceive(&waiting));
    EXPECT_EQ(waiting, 2);
    gifts.requestGetGiftByLevel(5);
    // Callers name the level, the server wants the id of the gift: level 5 is id 2.
    EXPECT_EQ(network.last(), R"(user.acceptUpgradeGift {"id":2})");
    answer("user.acceptUpgradeGift", R"({"id": 2})", 9);
    // A refusal with code 9 leaves the gift waiting; only the answer without an error marks it as
    // received.
    EXPECT_EQ(gifts.getGiftReceiveStateByLevel(5), DB::GiftWaits);
    EXPECT_EQ(answer("user.acceptUpgradeGift", R"({"id": 2})"), (Texts{ "4331", "4332 2" }));
    EXPECT_EQ(gifts.getGiftReceiveStateByLevel(5), DB::GiftReceived);

    screens.lines.clear();
    gifts.requestGetGiftByLevel(15);
    gifts.requestGetGiftByLevel(5);
    // Level 15 is above the player's 10, and the gift of level 5 has been taken. Each request ends
    // in a line that says so.
    EXPECT_EQ(screens.lines, (Texts{ "15级才能领取", "礼包已领取" }));

    unsigned char level = 0;
    EXPECT_FALSE(gifts.isSystemOpened(10, &level));
    // When the system is still closed, 32 is written through the pointer. The calls below leave
    // the pointer out.
    EXPECT_EQ(level, 32);
    EXPECT_TRUE(gifts.isSystemOpened(9));
    EXPECT_TRUE(gifts.isSystemOpened(0));
}

TEST_F(Shops, KeepTheGoodsWhenFreshOnesAreRefused)
{
    // This reference is fetched once and still has to show the goods that arrive later.
    const auto& shop = get<DB::IMysteriousShopHandler>().getEquipInfoMessage();
    answer("store.init", R"({"hidetime": 60, "data": [{"propid": 7, "gold": 5}]})");
    answer("store.flush", "{}", 114);
    // The refusal carries no goods and must not empty the shop.
    EXPECT_EQ(shop.goods.at(0).id, 7u);
    // Here the goods come under the key date, while store.init sends them under data.
    EXPECT_EQ(answer("store.flush", R"({"hidetime": 50, "date": [{"propid": 8}]})"), Texts{ "4385" });
    EXPECT_EQ(shop.goods.at(0).id, 8u);
}

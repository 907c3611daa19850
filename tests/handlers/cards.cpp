/*
 * Feeds server answers in JSON to the handlers for cards, star stones, formations and card pieces,
 * then checks their lists, the messages they post and the requests they send. A test in the Cards
 * fixture usually builds its bag with hero(), card() and add(), which ends in one answer to
 * card.synCardInfo. After that it sets a target or filter, calls a recommending method and reads
 * the result back from the same handler, so the order of these calls matters. A final answer shows
 * what the handler does once cards or stones are spent.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/CardStarParamDataBase.h"
#include "names/tables/ReincarnationDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

namespace {

// Holds the card handler and the helpers that turn table rows into server text. The cards get
// small autoIds chosen by the test, so expected orders can be written as plain lists of numbers.
class Cards : public HandlerTest {
protected:
    // A hero of that quality; each number is another one.
    static CardBaseDataBase hero(unsigned quality, int number = 0)
    {
        // The count falls only for rows that already match type and quality, because && stops
        // earlier for the others. So hero(1, 2) passes over two heroes of quality 1 and returns
        // the third.
        for (const CardBaseDataBase row : CardBaseDataBase::all())
            if (row.type() == DB::CardInfoBase::heroType && row.quality() == quality && number-- == 0)
                return row;
        // ADD_FAILURE marks the test as failed but does not stop it, so an empty row still has to
        // be returned.
        ADD_FAILURE() << "no hero of quality " << quality;
        return {};
    }
    // The extra fields start with their own comma and come last. A test that gives "level" or
    // "star_lev" again therefore writes the key twice and counts on the later value winning, as in
    // the card with four stars.
    static std::string card(unsigned id, CardBaseDataBase row, const std::string& more = "")
    {
        return "{\"autoId\": " + std::to_string(id) + ", \"id\": " + std::to_string(row.id())
            + ", \"star_lev\": 1, \"level\": 10" + more + "}";
    }
    // Joins the cards with commas and delivers them in a single answer, so the handler sorts and
    // files them as one batch.
    void add(const Texts& list)
    {
        std::string all;
        for (const std::string& each : list)
            all += (all.empty() ? "" : ",") + each;
        answer("card.synCardInfo", "{\"operateType\": 0, \"data\": [" + all + "]}");
    }
    // Reads the list that the last recommendFightCard() left in the handler; calling it before
    // that says nothing about the current place.
    std::vector<unsigned> proposed()
    {
        std::vector<unsigned> ids;
        for (unsigned i = 0; i < cards.getRecommendHeroCardCount(); ++i)
            ids.push_back(cards.getRecommendHeroCardByIndex(i)->autoId);
        return ids;
    }

    DB::ICardInfoHandler& cards = get<DB::ICardInfoHandler>();
    using Ids = std::vector<unsigned>;
};

} // namespace

TEST_F(Cards, ArriveInBatchesAndNeverForEver)
{
    std::string ids;
    for (int i = 1; i <= 40; ++i)
        ids += (i > 1 ? "," : "") + std::to_string(i);
    DB::DBHandlerManager::getInstance()->onEnterGame(true);
    // The server names 40 cards by id alone; their contents have to be asked for separately.
    answer("card.updateAllCards", "{\"cardIds\": [" + ids + "]}");
    pass(2.1f);
    answer("mall.rankChestList"); // goes before the cards
    // An ASSERT, because the next line reads the data of this very request.
    ASSERT_EQ(network.sent.back().route, "card.queryCardList");
    EXPECT_EQ(network.sent.back().data["cardIds"].size(), 30u);

    // The server does not know one of the first 30 any more; what comes is kept, the rest is asked for again.
    std::string batch;
    // Cards 1 to 29 come, card 30 is the one the server no longer knows.
    for (unsigned i = 1; i < 30; ++i)
        batch += (i > 1 ? "," : "") + card(i, hero(1));
    answer("card.queryCardList", "{\"cards\": [" + batch + "]}");
    EXPECT_EQ(cards.getAllCardsCount(), 29u);
    // 40 ids less the 29 received leaves 11: the missing card 30 and the ten that were not in the
    // first batch.
    EXPECT_EQ(network.sent.back().data["cardIds"].size(), 11u);
    // Cleared so that the loop below sees just the requests that follow the empty answer.
    network.sent.clear();
    answer("card.queryCardList", "{\"cards\": []}");
    // An empty answer brings the bag no further, so asking again for the same ids could go on
    // without end.
    for (const auto& request : network.sent)
        EXPECT_NE(request.route, "card.queryCardList");
}

// On a slow line the same batch is asked for again before its answer comes.
TEST_F(Cards, StayInTheBagWhenABatchIsAnsweredTwice)
{
    constexpr unsigned all = 40, inOneBatch = 30;
    const auto batch = [](unsigned first, unsigned last) {
        std::string list;
        for (unsigned i = first; i <= last; ++i)
            list += (i > first ? "," : "") + card(i, hero(1));
        return "{\"cards\": [" + list + "]}";
    };
    DB::DBHandlerManager::getInstance()->onEnterGame(true);
    // All 40 cards are in the bag before any batch is asked for, so the later answers have nothing
    // new to add.
    answer("card.queryCardList", batch(1, all));
    notifyMsg(NET::ConnectionUpAgain, nullptr, static_cast<unsigned>(NET::GameConnection));
    posted();
    answer("mall.rankChestList"); // goes before the cards
    pass(2.1F);
    const auto asked = std::ranges::count(network.repeated, "card.queryCardList");
    ASSERT_EQ(asked, 2);
    // Each answer names 30 of the 40 cards. The count would rise if known cards were added a
    // second time, and fall if the ten that are not named were dropped.
    for (int answers = 0; answers < asked; ++answers) {
        answer("card.queryCardList", batch(1, inOneBatch));
        EXPECT_EQ(cards.getAllCardsCount(), all);
    }
}

TEST_F(Cards, AreSortedByPlaceAndWorth)
{
    add({ card(1, hero(1)), card(2, hero(3)), card(3, hero(1), ", \"hidden\": true"),
        card(4, hero(1), ", \"star_lev\": 4"), card(5, hero(1, 1), ", \"place\": 2"),
        card(6, hero(1, 2), ", \"place\": 1") });
    Ids order;
    for (unsigned i = 0; i < cards.getAllCardsCount(); ++i)
        order.push_back(cards.getCardInfoByIndex(i)->autoId);
    // Cards with a place come first, by place: 6 at 1, then 5 at 2. The rest go by worth: the hero
    // of quality 3, then the one with four stars, then the plain one. The hidden card 3 is last.
    EXPECT_EQ(order, (Ids{ 6, 5, 2, 4, 1, 3 }));
    // Six cards have the indices 0 to 5, and an index past the end gives a null pointer.
    EXPECT_EQ(cards.getCardInfoByIndex(6), nullptr);
    EXPECT_EQ(cards.GetCaptainCard()->autoId, 6u);

    // The chooser for a place leaves out the heroes who stand at the others.
    cards.SetCurSelectedFightCardPlace(2);
    // Works for the place selected just before, so the two calls belong together in this order.
    cards.recommendFightCard();
    // Card 6 stands at place 1. Card 5, which holds the selected place 2, is not proposed either,
    // nor is the hidden card 3.
    EXPECT_EQ(proposed(), (Ids{ 2, 4, 1 }));

    // A card that moves stands at one place only.
    answer("card.exchange", "{\"cards\": [" + card(5, hero(1, 1), ", \"place\": 3") + "]}");
    // Card 5 went from place 2 to 3. Had its old place been kept, there would be three entries
    // instead of two.
    EXPECT_EQ(cards.GetAllFightCard().size(), 2u);
    EXPECT_EQ(cards.GetCardFightPlace(5), 3);
}

TEST_F(Cards, AreSpentForAnother)
{
    add({ card(1, hero(1), ", \"place\": 1"), card(2, hero(1, 1)), card(3, hero(1, 2)),
        card(4, hero(1, 3), ", \"isLock\": 1") });
    // The target has to be known first, since the recommendation leaves it out of its own
    // material.
    cards.setCurStrengthCardInfo(1);
    cards.recommendUpgradeMaterial();
    EXPECT_EQ(cards.getRecommendUpgradeMaterialCount(), 2u); // neither itself nor a locked one
    // The handler hands out its list by reference, so the choice is made by assigning to it. The
    // request below names the target first and then the materials in the order of this list.
    cards.getUpgradeMaterialList() = { cards.GetCardInfoByID(2), cards.GetCardInfoByID(3) };
    cards.requestCardStrength();
    EXPECT_EQ(network.last(), R"(card.upgrade {"autoId1":1,"autoId2":2,"autoId3":3})");

    // The server names the spent cards by slot, and an unused slot comes as 0, which must not be
    // taken for a card.
    const Texts told =
        answer("card.upgrade", R"({"addExp": 5, "cardId": {"autoId2": 2, "autoId3": 3, "autoId4": 0}})");
    EXPECT_EQ(told, (Texts{ "3201 1", "3201 1", "2600 101 100", "1317" }));
    // Four cards less the spent 2 and 3. The choice is emptied as well, so that no later request
    // can name cards that are gone.
    EXPECT_EQ(cards.getAllCardsCount(), 2u);
    EXPECT_TRUE(cards.getUpgradeMaterialList().empty());
}

// Neither the line-up nor a locked card, nor one with cards inside: of the others the cheapest.
TEST_F(Cards, WhatThePlayerWouldMissIsNoMaterial)
{
    const unsigned kind = hero(1).id();
    // Eight cards of one kind: 1 is placed, 2 is locked, 3 has a card inside. Of the others 4 has
    // level 30, 5 has level 2, and 6, 7 and 8 have the level 10 that card() gives.
    add({ card(1, hero(1), ", \"place\": 1"), card(2, hero(1), ", \"isLock\": 1"),
        card(3, hero(1), ", \"rebirthCards\": [9]"), card(4, hero(1), ", \"level\": 30"),
        card(5, hero(1), ", \"level\": 2"), card(6, hero(1)), card(7, hero(1)), card(8, hero(1)) });
    cards.setCurAdvanceCardInfo(7);
    // Eight less the placed, the locked and the filled card; the target 7 is still in this count.
    EXPECT_EQ(cards.onGetCardCountByBaseId(kind), 5u);
    // Card 7 cannot be its own material, which leaves it four cards: 4, 5, 6 and 8. Card 1 is
    // outside the count and can take all five, and that is enough.
    EXPECT_FALSE(cards.CanAdvanceCard(cards.GetCardInfoByID(7)));
    EXPECT_TRUE(cards.CanAdvanceCard(cards.GetCardInfoByID(1))); // the hero of the line-up takes them all

    Ids taken;
    // This call is no mere question: each time it returns true it has put one more card at the end
    // of the material list, and it returns false when none is left. An extra call would change the
    // choice.
    while (cards.onGetCardNumByBaseId(kind))
        taken.push_back(cards.onGetAdvanceMaterialList().back()->autoId);
    // By level 2, 10, 10, 30; of the two equal ones the lower autoId comes first.
    EXPECT_EQ(taken, (Ids{ 5, 6, 8, 4 }));
    EXPECT_TRUE(cards.onGetCardInfoZhuanShengByBaseId(kind));
    answer("card.lock", R"({"autoId": 6})"); // chosen, but not spent yet
    cards.onReuqestCardAdvance();
    // The lock is looked at again when the request is made. Card 6 drops out and the others close
    // up, so no slot is left empty between them.
    EXPECT_EQ(network.last(), R"(card.advance {"autoId1":7,"autoId2":5,"autoId3":8,"autoId4":4})");
}

TEST_F(Cards, SpentOnesLeaveEveryList)
{
    add({ card(1, hero(1)), card(2, hero(1, 1)), card(3, hero(3)) });
    cards.setCardLocatingFrom(1);
    cards.setCardLocatingContion(0, 1);
    // The filter keeps the two heroes of quality 1 and leaves out card 3.
    ASSERT_EQ(cards.getCardsCountWithLocating(), 2u);
    answer("card.decompose", R"({"cardAutoIds": [1]})");
    // No filter is set between the answer and this check, so the handler itself has to take the
    // spent card out of the filtered list too.
    ASSERT_EQ(cards.getCardsCountWithLocating(), 1u);
    EXPECT_EQ(cards.getCardInfoByIndexWithLocating(0)->autoId, 2u);
}

TEST_F(Cards, WhoIsUnlockedIsFoundAgain)
{
    add({ card(1, hero(1)), card(2, hero(1)), card(3, hero(1)) });
    cards.setTweleMainId(1);
    cards.setFrom(1);
    cards.rebornReplaceMaterial(1);
    cards.setCardLocatingContion(0, 1);
    // The lock must come before the unlock. Card 1 is the target and does not count, so with card
    // 2 locked only card 3 is found, and after the unlock both are. The filter is not set again in
    // between.
    for (const auto& [route, found] : { std::pair("card.lock", 1u), std::pair("card.unlock", 2u) }) {
        answer(route, R"({"autoId": 2})");
        EXPECT_EQ(cards.getCardsCountWithLocating(), found) << route;
    }
}

TEST_F(Cards, FillTheSlotsOfAReincarnation)
{
    ReincarnationDataBase row;
    // Takes the first row of stage 1 whose second slot is in use. The loop runs on to the end, but
    // !row keeps later rows from replacing the first.
    for (const ReincarnationDataBase each : ReincarnationDataBase::all())
        if (each.stage() == 1 && each.getBaseIDByIndex(1) != 0 && !row)
            row = each;
    ASSERT_TRUE(row);
    const auto material = [&](int slot) { return CardBaseDataBase::find(row.getBaseIDByIndex(slot)); };
    // The higher of the two limits, so the same text suits a material for either slot.
    const std::string enough =
        ", \"level\": " + std::to_string(std::max(row.getLevelLimitByIndex(0), row.getLevelLimitByIndex(1)));
    const DB::CardInfoBase target(row.cardId(), 1, 1);
    // Cards 2 and 3 both fit slot 0, which leaves a choice there; card 4 is the one for slot 1.
    add({ card(1, target.getResData()), card(2, material(0), enough), card(3, material(0), enough),
        card(4, material(1), enough) });

    cards.setTargetRebornCardGuid(1);
    EXPECT_TRUE(cards.hasEnoughRebornForMaterial(cards.GetCardInfoByID(1)));
    cards.recommendRebornReplaceMaterial(0);
    EXPECT_EQ(cards.getRecommendRebornReplaceMaterialCount(), 2u);
    // Names no slot: the card goes to the one that was last asked about, here slot 0.
    cards.replaceRebornMaterial(*cards.GetCardInfoByID(3));
    cards.GetCardInfoByID(3)->isLock = true;
    // Looks at the chosen cards again. Card 3 has been locked in the meantime, so card 2 takes its
    // slot.
    cards.checkRebornMaterial();
    EXPECT_EQ(cards.getRebornMaterialByIndex(0)->autoId, 2u);
    cards.GetCardInfoByID(3)->isLock = false;
    cards.replaceRebornMaterial(*cards.GetCardInfoByID(3));
    cards.requestCardReincarnation();
    // The target comes first, then six slots, with 0 for those that this row does not use.
    EXPECT_EQ(network.last(),
        R"(card.changes {"autoId1":1,"autoId2":3,"autoId3":4,"autoId4":0,"autoId5":0,"autoId6":0,"autoId7":0})");

    // The card may hear of its rebirth after the answer, which proposes the old materials again.
    answer("card.changes", R"({"cardId": {"autoId2": 3, "autoId3": 4}})");
    // Card 3 is spent, yet slot 0 is filled again, because the target still looks as it did before
    // its rebirth.
    EXPECT_TRUE(cards.getRebornMaterialByIndex(0));
    // An update with nothing but the changed field; once it is applied, the check below finds no
    // material that still suits the card and clears the slot.
    answer("card.synCardInfo", R"({"data": [{"autoId": 1, "changes": 12}]})");
    cards.checkRebornMaterial();
    EXPECT_FALSE(cards.getRebornMaterialByIndex(0));
}

TEST_F(Cards, StarStonesAddUpToAChance)
{
    auto& stones = get<DB::CardEvolutionHandler>();
    const auto weight = [](unsigned level) { return CardStarParamDataBase::find(level).weight(); };
    // How many stones of level 2 weigh as much as one of level 3. The division is a whole one, so
    // the chance below is compared with a tolerance.
    const unsigned needed = weight(3) / weight(2);
    const unsigned short id = stones.getStarStoneByStarLevel(2)->getId();
    answer(
        "card.starStoneList", "{\"starStones\": [{\"itemId\": " + std::to_string(id) + ", \"count\": 50}]}");
    stones.setTargetStarLevel(3);

    // Returns how many stones were really added, which may be fewer than asked for.
    EXPECT_EQ(stones.alterMaterialCount(2, 1), 1);
    EXPECT_FLOAT_EQ(stones.getSuccessRate(false), 0); // still on its way
    // Added stones wait in a queue, and they count for the chance when they are taken out of it
    // one by one.
    stones.popFrontToMaterial();
    EXPECT_NEAR(stones.getSuccessRate(false), 1.0 / needed, 0.0001);
    // One stone is in already, so of the 40 asked for, needed less one are accepted.
    EXPECT_EQ(stones.alterMaterialCount(2, 40), static_cast<int>(needed) - 1); // no more than it takes
    EXPECT_FALSE(stones.isAbleToAddMaterial(2));
    // Emptying the queue does not give the stones back: the synthesis below still costs all that
    // were chosen.
    stones.clearDeque();
    stones.requestSyntheticStarStone(false);
    EXPECT_EQ(answer("card.syntheticStarStone", R"({"result": true})"), Texts{ "3222" });
    // The answer says merely that it worked, so the handler takes the spent stones off the count
    // by itself.
    EXPECT_EQ(stones.getStarStoneByStarLevel(2)->count, 50 - needed);
}

TEST_F(Cards, FormationsAreHeldOncePerSeries)
{
    auto& formations = get<DB::FormationHandler>();
    EXPECT_EQ(
        answer("user.queryFormationList", R"({"formationIdList": [1001, 1003, 1002, 0]})"), Texts{ "3230" });
    // 1001 to 1003 belong to one series, of which the highest is kept whatever the order, and 0
    // stands for no formation.
    ASSERT_EQ(formations.getOwnedFormations().size(), 1u);
    EXPECT_EQ(formations.getOwnedFormations()[0]->getId(), 1003);
    // The list brings nothing new, so no message goes out.
    EXPECT_EQ(answer("user.queryFormationList", R"({"formationIdList": [1003]})"), Texts());

    EXPECT_EQ(answer("card.useFormation", R"({"formationId": 1003})"), Texts{ "3229" });
    EXPECT_EQ(formations.getUseFormation()->getId(), 1003);
    // The formation in use is held apart from the owned ones and leaves their list.
    EXPECT_TRUE(formations.getOwnedFormations().empty());
    EXPECT_FALSE(formations.isFormationActive(formations.getUseFormation())); // nobody stands in it

    // Looking at another player leaves the own one alone.
    answer("otherPlayer.playerInfo", R"({"userInfo": {"userId": 9}, "formationId": 1007})");
    EXPECT_EQ(formations.getUseFormation()->getId(), 1003);
    EXPECT_EQ(formations.onGetOtherPlayerFormationId(), 1007);

    answer("card.useFormation", R"({"formationId": 1011})");
    answer("user.queryFormationList", R"({"formationIdList": [1012]})");
    // 1012 takes the place of 1011 although the player did not choose it: a list with a higher one
    // of the same series is enough.
    EXPECT_EQ(formations.getUseFormation()->getId(), 1012) << "a better one of its series";
}

TEST_F(Cards, PiecesOfACardCombine)
{
    std::vector<SpecialItemDataBase> pieces;
    // Kinds with more than one piece per card, so that a single piece is an incomplete stack.
    for (const SpecialItemDataBase row : SpecialItemDataBase::all())
        if (row.piecesPerCard() > 1)
            pieces.push_back(row);
    ASSERT_GE(pieces.size(), 2u);
    const auto scrap = [](SpecialItemDataBase row, unsigned count) {
        return "{\"itemId\": " + std::to_string(row.id()) + ", \"count\": " + std::to_string(count) + "}";
    };
    auto& scraps = get<DB::ICardScrapHandler>();
    answer("card.scrapBp",
        "{\"data\": [" + scrap(pieces[0], 1) + "," + scrap(pieces[1], pieces[1].piecesPerCard()) + "]}");
    // The complete stack comes first although it was sent second.
    EXPECT_EQ(scraps.getScrapItemIdByIndex(0), pieces[1].id()); // makes a card

    const std::string used = "{\"itemId\": " + std::to_string(pieces[1].id()) + "}";
    // With an error code the server has refused, so both stacks stay.
    answer("card.useScrap", used, 7);
    EXPECT_EQ(scraps.getCardScrap().size(), 2u);
    answer("card.useScrap", used);
    // The stack held exactly the pieces for one card; nothing is left, and the entry goes with it.
    EXPECT_EQ(scraps.getCardScrap().size(), 1u);
}

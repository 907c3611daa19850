/*
 * Plays a rich newcomer against the practice server to show that the things in its tables can
 * really be got. Whatever is drawn from battles, bought or given ends in have(), which gathers ids
 * in the shared set and follows each one to what it can become. The first test fills that set from
 * all its sources before it compares it with the tables, so the order there matters. The other two
 * tests look at single rules: that wanted material has a link leading to it, and that composing
 * yields the level of the formula.
 */
#include "practice/Campaign.h"
#include "practice/Prizes.h"
#include "practice/Rewards.h"
#include "tests/handlers/PlayedServer.h"
#include "tests/standins/SameLuck.h"

namespace {

// A newcomer with a full purse, who takes whatever is offered.
class PracticeThings : public PlayedServer {
protected:
    PracticeThings()
    {
        useSameLuck(1);
        enter("newcomer");
        set("info.level", 60);
        // The purses have to outlast buyAll(), which expects each of its purchases to be granted.
        for (const char* purse : { "info.gold", "info.honour", "war.exploit", "info.cardBpCount",
                 "info.equipBpCount", "today.shopRefreshes" })
            set(purse, 10'000'000);
    }

    const Json::Value& rows(const char* table) { return game.world().tables.rows(table); }

    // Sends a request of one field and credits what it brought. Some prizes are kept as plain
    // numbers and not in a bag, so the state before is compared with the state after: if info.gold
    // rises from 100 to 150, GoldItem counts as had. A number that falls, as by a price paid,
    // credits nothing.
    void take(const std::string& route, const char* field, const Json::Value& id)
    {
        Json::Value body;
        body[field] = id;
        // A copy, because the request below may change the player's state.
        const Json::Value before = session.player->state;
        EXPECT_EQ(ask(route, practice::writeJson(body)).code, practice::Done)
            << route << ' ' << id.asString();
        for (const auto& [item, path] : numbers)
            if (Json::Path(path).resolve(before).asInt64() < session.player->number(path))
                have(item);
        lookIntoBags(); // a better formation will replace this one
    }
    // It can become others.
    void have(const Json::Value& thing)
    {
        // The next grade of a card is the row whose id is 1000 higher, as 1001001 would be for
        // 1000001.
        constexpr std::int64_t nextGrade = 1000;
        const practice::Tables& tables = game.world().tables;
        const std::int64_t id = thing.asInt64();
        // A column that is null reads as 0 and ends the search. So does an id that is already in
        // the set, which keeps rows that lead back to each other from recursing for ever.
        if (id == 0 || !had.insert(id).second)
            return;
        for (const char* way : { "nextId", "madeId" })
            have(tables.find("EquipData", id)[way]);
        // Passes on the id of the row that was found, not the sum. The sum would be a new id each
        // time, and the search would run on past the last grade.
        have(tables.find("CardBaseData", id + nextGrade)["id"]);
    }
    void buyAll();
    void lookIntoBags();
    std::set<std::int64_t> leftBy(const Json::Value& battle);

    std::set<std::int64_t> had; // rows of cards, equipment and items

private:
    // The item ids of prizes kept as numbers, each with the path in the player's state where
    // take() looks for a rise.
    static constexpr std::pair<unsigned, const char*> numbers[] = { { practice::GoldItem, "info.gold" },
        { practice::StaminaItem, "info.strength" }, { practice::ElementItem, "more.element" },
        { practice::HornItem, "info.labaCount" }, { practice::EssenceItem, "more.essence" },
        { practice::CharmItem, "charmEnds" } };
    practice::World world_{ practice::Folders() };
};

} // namespace

void PracticeThings::buyAll()
{
    const Json::Value& lists = game.world().lists;
    // The request counts shops from 1 and places from 0: the fourth place of the second shop is 2
    // * 10000 + 3 = 20003, though the list holds that shop at index 1.
    for (unsigned shop = 1; shop <= lists["warShops"].size(); ++shop)
        for (unsigned place = 0; place < lists["warShops"][shop - 1].size(); ++place)
            take("activity.teambattle_shop_buy", "autoId", shop * 10000 + place);
    for (const Json::Value& row : rows("ArenaMallData"))
        take("arena.mall_get", "mall_id", row["id"]);
    constexpr int discount = 5;
    take("mall.buyActivityItem", "activeId", discount);
    // The size of a batch is added after it has been bought. With 20 goods and 6 offers at a time,
    // the loop flushes at 0, 6, 12 and 18, so four times.
    for (unsigned seen = 0; seen < lists["merchantGoods"].size(); seen += state("offers").size()) {
        take("store.flush", "type", 1);
        for (unsigned place = 0; place < state("offers").size(); ++place)
            take("store.purchase", "place", place);
    }
}

void PracticeThings::lookIntoBags()
{
    for (const Json::Value& card : state("cards"))
        have(card["id"]);
    // Both bags are objects with the ids as member names, hence the conversion from text; the
    // formations below are the ids themselves.
    for (const char* bag : { "bag", "things" })
        for (const std::string& id : state(bag).getMemberNames())
            have(Json::Int64(std::stoll(id)));
    for (const Json::Value& formation : state("formations"))
        have(formation);
}

std::set<std::int64_t> PracticeThings::leftBy(const Json::Value& battle)
{
    // Absence after 500 victories is strong evidence but no proof: a gift with a chance of 1 in
    // 100 is missed by all of them in about 0.7 percent of cases.
    constexpr int victories = 500, allStars = 3;
    const Json::Value none;
    const practice::Request request{ world_, session, *session.player, none };
    const Json::Value promised = practice::promisedFor(world_, battle, allStars);
    std::set<std::int64_t> things;
    for (int victory = 0; victory < victories; ++victory) {
        const Json::Value prize = practice::drawPrize(request, promised);
        for (const Json::Value& thing : prize["gifts"])
            things.insert(thing[1].asInt64());
    }
    return things;
}

TEST_F(PracticeThings, ComeFromWhereThePagesSayAndNoneFromNowhere)
{
    std::map<std::int64_t, std::set<std::int64_t>> left; // by battle
    for (const Json::Value& link : rows("QuickLink")) {
        enum { ToBattle = 1, ToArenaShop };
        const std::int64_t item = link["itemId"].asInt64(), battle = link["battleId"].asInt64();
        if (link["linkKind"].asInt() == ToArenaShop) {
            EXPECT_FALSE(game.world().tables.find("ArenaMallData", { { "itemId", item } }).isNull())
                << "the arena does not sell " << item;
            continue;
        }
        ASSERT_EQ(link["linkKind"].asInt(), ToBattle) << "who sells " << item << '?';
        // Several links may name the same battle, whose victories are then drawn just once.
        if (!left.contains(battle))
            left[battle] = leftBy(link["battleId"]);
        EXPECT_TRUE(left[battle].contains(item)) << item << " does not lie at battle " << battle;
    }
    for (const auto& [battle, things] : left)
        for (const std::int64_t thing : things)
            have(Json::Int64(thing));
    // Nothing filters by level here, so the level set in the constructor must suffice for each
    // gift of the table; otherwise take() reports the refusal.
    for (const Json::Value& row : rows("UpgradeGiftData"))
        take("user.acceptUpgradeGift", "id", row["giftId"]);
    buyAll();
    for (const char* table : { "CardBaseData", "MonsterCardBaseData2", "EquipData", "SpecialItemData" })
        for (const Json::Value& row : rows(table))
            EXPECT_TRUE(had.contains(row["id"].asInt64()))
                << "nothing brings " << row["nameId"].asString() << ' ' << row["id"].asString();
}

TEST_F(PracticeThings, AreFoundWhereverAPageWantsMoreOfThem)
{
    enum { Card = 1, Equip, Item }; // as the table of the ways counts them
    // Asks just for the link with index 1, since one way is enough. Whether links keep their word
    // is the business of the test above.
    const auto expectWay = [&](int kind, const Json::Value& row) {
        EXPECT_FALSE(
            game.world()
                .tables
                .find("QuickLink", { { "kind", kind }, { "itemId", row["id"].asInt64() }, { "index", 1 } })
                .isNull())
            << "no way leads to " << row["nameId"].asString() << ' ' << row["id"].asString();
    };
    constexpr int highest = 5; // is material for nothing
    for (const Json::Value& card : rows("CardBaseData"))
        if (card["quality"].asInt() < highest)
            expectWay(Card, card);
    // Pieces of kind 1 and rank 0 need a way up to level 4; from level 5 on they are not asked
    // about.
    for (const Json::Value& piece : rows("EquipData"))
        if (piece["kind"].asInt() == 1 && piece["rank"].asInt() == 0 && piece["level"].asInt() < highest)
            expectWay(Equip, piece);
    for (const Json::Value& item : rows("SpecialItemData"))
        if (item["piecesPerCard"].asInt() > 0)
            expectWay(Item, item);
}

TEST_F(PracticeThings, OfTheRandomFormulaHaveItsLevelWhateverItTakes)
{
    set("bag.1111011", 3);
    set("bag.2300001", 1);
    const practice::Message answer =
        ask("equip.composeEquip", R"({"equipId": 2300001, "equips": [1111011, 1111011, 1111011]})");
    // Levels are compared and not ids, because the piece that comes out need not be the one that
    // the formula names.
    const auto levelOf = [this](std::int64_t piece) {
        return game.world().tables.find("EquipData", piece)["level"];
    };
    EXPECT_EQ(levelOf(answer.data["data"]["newEquipId"].asInt64()), levelOf(2300001));
}

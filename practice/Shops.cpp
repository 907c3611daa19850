/*
 * Answers the requests of the mall and of the arena's shop. addShops binds routes to handlers; a
 * handler reads request.ask, looks things up in the world's lists or tables, writes what the
 * client shows to request.got and returns a Code. Opened chests, offers and rebates end in
 * giveAll, so they are handed out and shown alike, and come by letter when the bags are full. What
 * a player has bought or spent stays in his own document, where the listing handlers read it back.
 */
#include "practice/Clock.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"

#include <algorithm>
#include <sstream>

namespace practice {

namespace {

// Gives what came out of chests, and shows it as the mall does.
void giveAll(Request& request, const Json::Value& things)
{
    const Json::Value won = giveLoot(request, things);
    // won["card"] is indexed by single cards, while one thing may stand for several. After a thing
    // of two cards the next card thing therefore shows entry 2, not 1.
    Json::ArrayIndex cards = 0;
    for (const Json::Value& thing : things) {
        Json::Value& item = request.got["things"].append(Json::objectValue);
        item["type"] = thing[0];
        item["itemId"] = thing[1];
        item["count"] = thing[2];
        item["newId"] = thing[0].asInt() == CardPrize ? won["card"][cards] : thing[1];
        item["nameId"] = 0;
        if (thing[0].asInt() == CardPrize)
            cards += thing[2].asUInt();
    }
}

enum MallPage { ChestPage = 2, OfferPage, RechargePage };
// These numbers stand in the "type" of the listed activities. buyOffer takes the range from
// LimitedOffer to FreeOffer, 5 to 7, for what can be bought, so a new type must not slip in
// between unless it is sold as well.
enum ActivityType {
    DoubleChests = 1,
    ChestRanking = 2,
    LimitedChests = 4,
    LimitedOffer,
    DiscountOffer,
    FreeOffer,
    SpendingRebate,
    LotteryRanking = 10
};

// The element of a list with this value, or null.
const Json::Value& with(const Json::Value& list, const char* key, const Json::Value& value)
{
    // Both sides are compared as whole numbers, and a missing one reads as 0. The result refers
    // into the list, which therefore has to outlive it.
    for (const Json::Value& each : list)
        if (each[key].asInt64() == value.asInt64())
            return each;
    return Json::Value::nullSingleton();
}

// The path of the player's own counter for an offer, such as mall.bought.12. buyOffer raises it
// and listActivities subtracts it from the offer's count.
std::string boughtOffers(const Json::Value& offer)
{
    return "mall.bought." + offer["activeId"].asString();
}

// What is on, as the player left it.
Code listActivities(Request& request, int page)
{
    constexpr std::int64_t week = 7 * 24 * 60 * 60;
    request.got["activities"] = Json::arrayValue;
    // A copy of each element, since the player's own numbers are written into it and the world's
    // list serves all players.
    for (Json::Value each : request.world.lists["activities"]) {
        if (each["page"].asInt() != page)
            continue;
        if (each["type"].asInt() == SpendingRebate)
            each["price"] = Json::Int64(request.player.number("mall.spent"));
        const bool isRanking = each["type"].asInt() == ChestRanking || each["type"].asInt() == LotteryRanking;
        // Only the end is stored, so the start is reckoned back from it by a week.
        each["startTime"] = Json::Int64(request.player.number("mall.endsAt") - week);
        each["endTime"] = request.player[isRanking ? "mall.rankingEnds" : "mall.endsAt"];
        each["showTime"] = request.player["mall.endsAt"]; // until then awards can be taken
        if (isRanking && request.player.number("mall.rankingEnds") <= now())
            each["chestId"] = ""; // no chest scores any more
        if (each["type"].asInt() == LimitedChests)
            each["count"] = request.player["today.limitedChests"];
        // What is left for this player. Discount offers can be bought beyond their count, so the
        // difference is held at 0: a count of 3 with 5 bought shows 0.
        if (page == OfferPage)
            each["count"] =
                std::max<Json::Int64>(0, each["count"].asInt64() - request.player.number(boughtOffers(each)));
        request.got["activities"].append(each);
    }
    return Done;
}

// Shares one field of a list element, named by rules. An element that was not found is null and so
// are its fields, which leads to NoSuchThing without a check by the caller.
Code tellRules(Request& request, const Json::Value& event, const char* rules)
{
    request.got["rules"] = event[rules];
    return event[rules].isNull() ? NoSuchThing : Done;
}

void tellActivities(Request& request, int page)
{
    // The list is built in the answer and copied from there into the push.
    listActivities(request, page);
    Json::Value news;
    news["activities"] = request.got["activities"];
    request.news.push_back({ "mall.activity", news });
}

// What limited chests bring beside their things.
Json::Value giveOnTop(Request& request, unsigned times)
{
    constexpr unsigned elementsOfChest = 5;
    Json::Value award;
    award["type"] = ItemPrize;
    award["itemId"] = award["newId"] = ElementItem;
    // One chest brings 5 and ten bring 50, as a single thing with that count.
    award["count"] = elementsOfChest * times;
    give(request.world, request.player, thingOf(ItemPrize, ElementItem, award["count"]));
    return award;
}

// Opens one chest or ten in a single purchase; price names the field of the chest that holds the
// cost of the whole purchase.
Code openChest(Request& request, unsigned times, const char* price)
{
    const Json::Value& chest = with(request.world.lists["chests"], "chestId", request.ask["chestId"]);
    if (chest.isNull())
        return NoSuchThing;
    // Looks at the first listed activity of this type. Its chestId is compared as text, and
    // without such an activity it is null and equals no chest.
    const auto isIn = [&](ActivityType type) {
        return with(request.world.lists["activities"], "type", type)["chestId"]
            == chest["chestId"].asString();
    };
    if (isIn(LimitedChests)) {
        const std::int64_t left = request.player.number("today.limitedChests");
        // With 4 left, a request for ten gets TooFewLeft; with 0 left, any request gets NoneLeft.
        if (left < times)
            return left > 0 ? TooFewLeft : NoneLeft;
        // times is unsigned, so it has to become an int before the minus; otherwise -10 would wrap
        // to a huge positive number.
        request.player.add("today.limitedChests", -static_cast<int>(times));
        if (left == times)
            tellActivities(request, ChestPage); // the game takes a rest of 0 for none told
    }
    // Only a single opening of the first chest in the list can be free. It then draws from
    // freeDraws instead of draws.
    const bool isFree = times == 1 && chest == request.world.lists["chests"][0]
        && request.player.number("today.freeChests") > 0;
    if (isFree)
        request.player.add("today.freeChests", -1);
    else if (!request.player.pay(chest[price].asInt64()))
        return TooLittleGold;
    Json::Value drawn(Json::arrayValue);
    for (unsigned i = 0; i < times; ++i) {
        // Each chest draws anew from the full list, so the same thing can come up more than once
        // among ten. During double chests a draw of 3 pieces gives 6.
        const Json::Value& draw = anyOf(chest[isFree ? "freeDraws" : "draws"]);
        drawn.append(thingOf(draw[0], draw[1], draw[2].asInt() * (isIn(DoubleChests) ? 2 : 1))[0]);
    }
    giveAll(request, drawn);
    request.got["award"] = isIn(LimitedChests) ? giveOnTop(request, times) : Json::objectValue;
    constexpr int scoreOfChest = 10;
    // A free chest scores like a paid one, and ten at once score 100.
    score(request.player, "mall.chestRace", scoreOfChest * static_cast<int>(times));
    return Done;
}

// The chests that an activity gives, the one behind the other.
std::vector<unsigned> chestsOf(const Json::Value& activity)
{
    std::vector<unsigned> chests;
    std::istringstream list(activity["rankChest"].asString());
    // Reads a number, then skips one character, whatever separates them: "101,102" gives 101 and
    // 102. An empty text gives no chests.
    for (unsigned chest = 0; list >> chest; list.ignore())
        chests.push_back(chest);
    return chests;
}

// Everything that lies in a chest of an activity.
Json::Value contentOf(Request& request, unsigned chestId)
{
    // The chest is also named in the answer, so looking into several leaves the id of the last one
    // there. An unknown id gives an empty list.
    request.got["chestId"] = chestId;
    Json::Value things(Json::arrayValue);
    for (const Json::Value& drop : with(request.world.lists["rankChests"], "chestId", chestId)["dropList"])
        things.append(thingOf(drop["type"], drop["itemId"], drop["count"])[0]);
    return things;
}

// The player's own record, and then the ranking of those who open chests or turn the lottery.
Code rankRace(Request& request, const std::string& race)
{
    // Adds the player's score and whether his award is taken to a copy of the record. Both are
    // kept under the race's path, which lets the two races share this code.
    const auto own = [&](Json::Value record) {
        record["score"] = Json::Int64(request.player.number(race + ".score"));
        record["getAward"] = request.player[race + ".isTaken"];
        return record;
    };
    const std::int64_t place = rankBy(request.world, "score", request.player.number(race + ".score"));
    request.got["place"] = Json::Int64(place);
    request.got["scores"].append(own(asPerson(request.world, request.player)));
    // He can appear twice, first on his own and again at his place in the ranking; both records
    // get the same score.
    for (const Json::Value& person : ranking(request, place))
        request.got["scores"].append(person["userId"].asUInt() == request.player.id() ? own(person) : person);
    return Done;
}

// The first three are awarded by letter when it is over.
Code awardRace(Request& request, const std::string& race)
{
    // Called for the place, which it leaves in request.got; the ranking goes out with the answer
    // as well.
    rankRace(request, race);
    const Json::Value& chests = request.world.lists["rankChests"];
    const unsigned place = request.got["place"].asUInt();
    constexpr unsigned places = 3;
    if (place > places || request.player.number("mall.rankingEnds") > now())
        return NotPossible;
    if (request.player[race + ".isTaken"].asBool())
        return NoneLeft;
    // The mark is what makes a second request end in NoneLeft.
    request.player[race + ".isTaken"] = true;
    sendThings(request.player, say("排行奖励"),
        say("您在商城排行中名列第%s，这是您的奖励。", { std::to_string(place) }),
        contentOf(request, chests[place - 1]["chestId"].asUInt()));
    return Done;
}

// A new charm would end the one in use.
Code tellCharm(Request& request)
{
    const Json::Value charm = thingOf(ItemPrize, CharmItem)[0];
    const Json::Value& offer = with(request.world.lists["activities"], "activeId", request.ask["activeId"]);
    const auto holdsCharm = [&](unsigned chest) {
        return std::ranges::count(contentOf(request, chest), charm) > 0;
    };
    // Without a charm in use, no chest is looked into. The answer is a number, 1 or 0, and not a
    // bool.
    request.got["endsCharm"] =
        secondsOfCharm(request.player) > 0 && std::ranges::any_of(chestsOf(offer), holdsCharm) ? 1 : 0;
    return Done;
}

Code buyOffer(Request& request)
{
    const Json::Value& offer = with(request.world.lists["activities"], "activeId", request.ask["activeId"]);
    const int type = offer["type"].asInt();
    // An unknown activeId gives a null offer, whose type reads as 0 and is refused here too.
    if (type < LimitedOffer || type > FreeOffer)
        return NoSuchThing;
    // Discount offers have no limit for a player, though their purchases are counted below.
    if (type != DiscountOffer && request.player.number(boughtOffers(offer)) >= offer["count"].asInt64())
        return NoneLeft;
    const std::int64_t price = offer["price"].asInt64();
    // discount is the percentage that remains to be paid: a price of 250 with 70 costs 175. The
    // division rounds down, so 99 with 70 costs 69.
    if (!request.player.pay(type == DiscountOffer ? price * offer["discount"].asInt64() / 100 : price))
        return TooLittleGold;
    request.player.add(boughtOffers(offer), 1);
    giveAll(request, contentOf(request, chestsOf(offer).front()));
    return Done;
}

// A prize for each amount that was reached.
Code takeRebate(Request& request, const char* amount)
{
    const Json::Value& rebate = with(request.world.lists["activities"], "activeId", request.ask["activeId"]);
    const unsigned tier = request.ask["index"].asUInt();
    // The tier is both the key of the condition and the position of its chest: tier 0 needs the
    // amount under "0" and opens the first chest in rankChest.
    const Json::Value& needed = rebate["rebateCondition"]["condition"][std::to_string(tier)];
    if (needed.isNull())
        return NoSuchThing;
    if (request.player.number(amount) < needed.asInt64())
        return NotPossible;
    giveAll(request, contentOf(request, chestsOf(rebate).at(tier)));
    return Done;
}

// The channel has taken the money: gold, and the VIP level that follows from all that was ever recharged.
Code recharge(Request& request)
{
    constexpr unsigned monthCard = 101, monthCardGold = 1000, monthCardMoney = 30, monthCardDays = 30;
    const Json::Value& offer = with(request.world.lists["recharges"], "type", request.ask["id"]);
    // The month card need not stand in the list of recharges. Its offer may then be null, whose
    // rate and extra gold read as 0, so 1000 gold are credited.
    const bool isMonthCard = request.ask["id"].asUInt() == monthCard;
    if (offer.isNull() && !isMonthCard)
        return NoSuchThing;
    const std::int64_t gold = isMonthCard ? monthCardGold : offer["gold"].asInt64();
    const std::int64_t money = isMonthCard ? monthCardMoney : offer["rmb"].asInt64();
    constexpr std::int64_t whole = 100; // percent
    // 600 gold with a rate of 10 and 50 on top credit 600 + 60 + 50 = 710. The recharge totals
    // below grow by the plain 600, so bonuses do not help towards the VIP level.
    const std::int64_t credited = gold + gold * offer["rate"].asInt64() / whole + offer["add"].asInt64();
    Player& player = request.player;
    player.add("info.gold", credited);
    player.add("info.recharge", gold);
    player.add("info.rechargeGold", gold);
    player.add("mall.paid", money);
    if (player.number("info.day_firstPay") < 0)
        player["info.day_firstPay"] = 0; // the gift of the day waits
    // Set, not added: days left from an earlier card are not carried over.
    if (isMonthCard)
        player["mall.monthDays"] = monthCardDays;
    giveLoot(request, thingsOf(offer["reward_kh"]));
    // Runs after info.recharge has grown. All rows are tried and the highest level reached is
    // kept, so their order does not matter, and a level the player already has is never lowered.
    for (const Json::Value& level : request.world.tables.rows("vipSystemData"))
        if (player.number("info.recharge") >= level["needRecharge"].asInt64())
            player["info.vipLevel"] = std::max(player["info.vipLevel"].asInt(), level["level"].asInt());
    request.got["gold"] = Json::Int64(credited);
    request.got["money"] = Json::Int64(money);
    return Done;
}

// Every full ten costs the price of nine.
Code buyFast(Request& request)
{
    struct Offer {
        int id;
        unsigned item;
        unsigned price;
    };
    constexpr Offer offers[] = { { 1, EssenceItem, 20 }, { 2, ElementItem, 10 } };
    const auto offer = std::ranges::find(offers, request.ask["id"].asInt(), &Offer::id);
    const int count = request.ask["count"].asInt();
    // A count below 1 has to be refused before the price is reckoned, since it would make that
    // zero or negative.
    if (offer == std::end(offers) || count < 1)
        return NoSuchThing;
    // 23 pieces cost as much as 2 * 9 + 3 = 21, so 420 gold at a price of 20. The cast makes the
    // product 64 bits wide, so a large count cannot overflow it.
    if (!request.player.pay(static_cast<std::int64_t>(offer->price) * (count / 10 * 9 + count % 10)))
        return TooLittleGold;
    give(request.world, request.player,
        thingsOf("3-" + std::to_string(offer->item) + '-' + std::to_string(count)));
    return Done;
}

// The counter for a row of the arena's shop, such as bought.7, apart from those of the mall's
// offers. It also drives the price in buyInArena.
std::string boughtPath(const Json::Value& id)
{
    return "bought." + id.asString();
}

Code listArenaShop(Request& request)
{
    request.got["bought"] = Json::arrayValue;
    for (const Json::Value& row : request.world.tables.rows("ArenaMallData")) {
        Json::Value entry;
        entry["id"] = row["id"];
        entry["n"] = request.player.number(boughtPath(row["id"]));
        request.got["bought"].append(entry);
    }
    return Done;
}

Code buyInArena(Request& request)
{
    const Json::Value& row = request.world.tables.find("ArenaMallData", request.ask["mall_id"].asInt64());
    if (row.isNull())
        return NoSuchThing;
    // The price climbs with each purchase until maxPriceSteps is reached. With a base of 100, a
    // step of 20 and at most 5 steps, the third purchase costs 140, and from the sixth on it stays
    // at 200.
    const std::int64_t steps =
        std::min(request.player.number(boughtPath(row["id"])), row["maxPriceSteps"].asInt64());
    const std::int64_t price = row["basePrice"].asInt64() + steps * row["priceStep"].asInt64();
    if (request.player.number("info.honour") < price)
        return NotPossible;
    request.player.add("info.honour", -price);
    // Raised after the price was reckoned, so that the new step counts from the next purchase on.
    request.player.add(boughtPath(row["id"]), 1);
    const std::string kind = row["type"].asInt() == 3 ? "3-" : "2-";
    give(request.world, request.player,
        thingsOf(kind + row["itemId"].asString() + '-' + row["count"].asString()));
    return Done;
}

} // namespace

// Fills the table of actions with one handler for each route. Handlers that differ only in a page,
// a price or a path are small lambdas around a shared function.
void addShops(Actions& actions)
{
    actions["mall.openOneChest"] = [](Request& request) { return openChest(request, 1, "price"); };
    actions["mall.openTenChest"] = [](Request& request) { return openChest(request, 10, "tenPrice"); };
    actions["mall.activity"] = [](Request& request) {
        return listActivities(request, request.ask["page"].asInt());
    };
    actions["mall.chestList"] = [](Request& request) { return listActivities(request, ChestPage); };
    actions["mall.rechargeList"] = [](Request& request) { return listActivities(request, RechargePage); };
    actions["mall.noticeDescribe"] = [](Request& request) {
        return tellRules(
            request, with(request.world.lists["mallNotices"], "id", request.ask["noticeId"]), "rules");
    };
    actions["mall.activityDescribe"] = [](Request& request) {
        return tellRules(request,
            with(request.world.lists["activities"], "activeId", request.ask["activeId"]), "activityDescribe");
    };
    actions["user.getExpItemRemainTime"] = [](Request& request) {
        request.got["seconds"] = std::to_string(secondsOfCharm(request.player));
        return Done;
    };
    actions["user.validateOverrideExpItem"] = tellCharm;
    actions["mall.buyActivityItem"] = buyOffer;
    // Each race gets two routes, the second called like the first with Award behind it, as in
    // mall.scoreRankAward. The lambdas copy the pointer to the race's name, which is a literal and
    // so outlives this loop.
    for (const auto& [route, race] : { std::pair("mall.scoreRank", "mall.chestRace"),
             std::pair("mall.playLotteryScoreRank", "mall.lotteryRace") }) {
        actions[route] = [race](Request& request) { return rankRace(request, race); };
        actions[std::string(route) + "Award"] = [race](Request& request) { return awardRace(request, race); };
    }
    // Both rebates follow the same rules and differ in what is measured: the amount under
    // mall.spent or the money under mall.paid, which recharge raises.
    actions["mall.getRebateAward"] = [](Request& request) { return takeRebate(request, "mall.spent"); };
    actions["mall.getRechargeAward"] = [](Request& request) { return takeRebate(request, "mall.paid"); };
    actions["mall.recharge"] = recharge;
    actions["mall.fastBuy"] = buyFast;
    actions["arena.mall_show"] = listArenaShop;
    actions["arena.mall_get"] = buyInArena;
}

} // namespace practice

/*
 * Answers a player's requests about his cards: it lists them, moves them in the line-up, locks
 * them, breaks them down, lets one lend its strength to another and makes new ones from pieces. It
 * also shows the heroes of other players. addCards() ties each handler to the name of its request.
 * A handler finds what is asked in request.ask, changes request.player, leaves its answer in
 * request.got and returns Done or the reason for a refusal.
 */
#include "practice/Heroes.h"
#include "practice/Language.h"
#include "practice/Prizes.h"
#include "practice/Request.h"

#include <sodium.h>

#include <algorithm>
#include <set>

namespace practice {

namespace {

constexpr unsigned slotsBought = 5, mostPurchases = 40;

Code queryCards(Request& request)
{
    // Begins as an empty list, so that the game gets a list even if nothing matches. An id that
    // the player doesn't own is skipped without a refusal.
    request.got["cards"] = Json::arrayValue;
    for (const Json::Value& autoId : request.ask["cardIds"])
        if (const Json::Value* card = request.player.card(autoId))
            request.got["cards"].append(*card);
    return Done;
}

// A card wears what lies at its place.
Code showMoved(Request& request, std::initializer_list<Json::Value> autoIds)
{
    // Must come before the cards are copied into the answer, as the copies would not follow a
    // later change. Each id has to belong to a card of the player: the pointer is used unchecked,
    // and both callers have looked the cards up first.
    computeHeroes(request.world.tables, request.player);
    for (const Json::Value& autoId : autoIds)
        request.got["cards"].append(*request.player.card(autoId));
    return Done;
}

// The card that stood there makes room.
Code sendToFight(Request& request)
{
    const unsigned place = request.ask["place"].asUInt();
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card)
        return NoSuchThing;
    // Places count from 1, and 0 stands for a card outside the line-up, so nobody can be sent to 0
    // by this request.
    if (place < 1 || place > openPlaces(request.player.number("info.level")))
        return NotPossible;
    // This can be the very card that is being sent, if it stands there already. It keeps its place
    // because 0 is written first and the new place second; the other order would take it out of
    // the line-up.
    Json::Value* const other = request.player.cardAt(place);
    if (other)
        (*other)["place"] = 0;
    (*card)["place"] = place;
    return other ? showMoved(request, { (*other)["autoId"], (*card)["autoId"] })
                 : showMoved(request, { (*card)["autoId"] });
}

Code exchangePlaces(Request& request)
{
    Json::Value* const first = request.player.card(request.ask["firstCardAutoId"]);
    Json::Value* const second = request.player.card(request.ask["secondCardAutoId"]);
    if (!first || !second)
        return NoSuchThing;
    // No check of the places is needed, since the two numbers only change hands. If one of the
    // cards is at 0, it takes the other's place, and the other leaves the line-up.
    std::swap((*first)["place"], (*second)["place"]);
    return showMoved(request, { (*first)["autoId"], (*second)["autoId"] });
}

Code setLock(Request& request, int isLocked)
{
    Json::Value* const card = request.player.card(request.ask["autoId"]);
    if (!card)
        return NoSuchThing;
    (*card)["isLock"] = isLocked;
    return Done;
}

Code decomposeCards(Request& request)
{
    // Works in two passes: the first checks every card and adds up what they yield, the second
    // removes them. A refusal at the third card thus leaves the first two where they are.
    std::int64_t elements = 0;
    std::set<unsigned> used;
    for (const Json::Value& autoId : request.ask["cardAutoIds"]) {
        const Json::Value* const card = request.player.card(autoId);
        // An id may come only once. With 7 and 7 the second insert fails and all is refused;
        // otherwise one card would be removed but paid for twice.
        if (!card || !isSpare(*card) || !used.insert(autoId.asUInt()).second)
            return NotPossible;
        const Tables& tables = request.world.tables;
        const Json::Value& quality = cardRow(tables, (*card)["id"])["quality"];
        elements += tables.find("CardDecomposeData", quality.asInt64())["elements"].asInt64();
    }
    for (const Json::Value& autoId : request.ask["cardAutoIds"])
        request.player.removeCard(autoId);
    request.player.add("more.element", elements);
    return Done;
}

Code buyCardBag(Request& request)
{
    // The two counters differ: one counts purchases, the other places. Forty purchases of 5 bring
    // 200 places, and the next one gets BagLimit.
    if (request.player.number("info.buyCardBpCount") >= mostPurchases)
        return BagLimit;
    request.player.add("info.cardBpCount", slotsBought);
    request.player.add("info.buyCardBpCount", 1);
    request.session.mirror.know("info.buyCardBpCount", request.player); // the game counts along
    return Done;
}

Code useFormation(Request& request)
{
    // Json values are equal only if their types are too: a number that comes as text is not found
    // among numbers.
    if (std::ranges::count(request.player["formations"], request.ask["formationId"]) == 0)
        return NoSuchThing;
    request.player["formationId"] = request.ask["formationId"];
    return Done;
}

// A card lends its strength to another and hides behind it, in one of the places that rebirths have opened.
Code bind(Request& request, bool isBound)
{
    Json::Value* const main = request.player.card(request.ask["mainCardAutoId"]);
    Json::Value* const material = request.player.card(request.ask["materialAutoId"]);
    if (!main || !material || main == material)
        return NotPossible;
    // The main card's list without the material, built as a copy and written back only after the
    // last refusal. Binding appends the material to it, while unbinding stores it as it is.
    Json::Value cards(Json::arrayValue);
    for (const Json::Value& autoId : (*main)["rebirthCards"])
        if (autoId.asUInt() != request.ask["materialAutoId"].asUInt())
            cards.append(autoId);
    const int slot = request.ask["rebirthIndex"].asInt();
    // If leaving the material out made the list no shorter, it was not bound to this card, and
    // there is nothing to undo.
    if (!isBound && cards.size() == (*main)["rebirthCards"].size())
        return NotPossible;
    if (isBound) {
        // A place counts as taken if one of the remaining cards names it as its rebirthIndex.
        // Listed cards that the player no longer has take up no place.
        const bool isTaken = std::ranges::any_of(cards, [&](const Json::Value& autoId) {
            const Json::Value* const other = request.player.card(autoId);
            return other && (*other)["rebirthIndex"].asInt() == slot;
        });
        // Every third rebirth opens the places to the next quality.
        const int changes = (*main)["changes"].asInt(),
                  quality = cardRow(request.world.tables, (*material)["id"])["quality"].asInt();
        // The division drops the remainder: with 4 changes the slots 1 to 4 are open to qualities
        // up to 4 / 3 + 1 = 2, and with 6 changes quality 3 may come in.
        if (!isSpare(*material) || isTaken || slot < 1 || slot > changes || quality > changes / 3 + 1)
            return NotPossible;
        cards.append(request.ask["materialAutoId"]);
    }
    (*main)["rebirthCards"] = cards;
    (*main)["rebirthN"] = cards.size();
    (*material)["hidden"] = isBound ? 1 : 0;
    (*material)["rebirthIndex"] = isBound ? slot : 0;
    return Done;
}

// Pieces of cards, and how many make one.
Code listScraps(Request& request)
{
    constexpr unsigned scrapCategory = 30;
    request.got["scraps"] = Json::arrayValue;
    // The things are kept by item id, and member names are text, hence the conversions to numbers.
    for (const std::string& id : request.player["things"].getMemberNames()) {
        if (request.world.tables.find("SpecialItemData", std::stoll(id))["category"].asUInt()
            != scrapCategory)
            continue;
        Json::Value scrap;
        scrap["itemId"] = std::stoi(id);
        scrap["count"] = request.player["things"][id];
        request.got["scraps"].append(scrap);
    }
    return Done;
}

Code combineScraps(Request& request)
{
    constexpr unsigned priceOfPieces = 0x1b;
    const Json::Value& item = request.world.tables.find("SpecialItemData", request.ask["scrapId"].asInt64());
    const std::string path = "things." + request.ask["scrapId"].asString();
    const std::int64_t pieces = item["piecesPerCard"].asInt64();
    const std::int64_t gold = pieces * request.world.price(priceOfPieces, item["level"].asInt64());
    // An item without piecesPerCard reads as 0 and has to be refused here: nobody has fewer than 0
    // pieces, so it would pass the second test and cost no gold.
    if (pieces == 0 || request.player.number(path) < pieces)
        return NotPossible;
    // Comes after the other refusals because pay() takes the gold at once. The pieces go only when
    // the gold is paid.
    if (!request.player.pay(gold))
        return TooLittleGold;
    request.player.add(path, -pieces);
    addCard(request.world.tables, request.player, item["cardId"].asUInt());
    return Done;
}

// The more heroes he has met, the better the gifts; those whom he has in orange may add pieces of their card.
Code thankForHomage(Request& request)
{
    constexpr int elementsOfHero = 2, orange = 5, pieces = 5;
    constexpr unsigned scrapCategory = 30, oneIn = 2;
    const Tables& tables = request.world.tables;
    // A set, because heroes count and not cards: two cards of the same hero add one.
    std::set<unsigned> heroes;
    bool isOrange = false;
    for (const Json::Value& card : request.player["cards"]) {
        const Json::Value& row = cardRow(tables, card["id"]);
        if (row["type"].asUInt() != HeroCard)
            continue;
        heroes.insert(row["heroId"].asUInt());
        // One orange card of the hero asked for is enough; later cards can't undo it.
        isOrange |=
            row["heroId"].asInt64() == request.ask["heroid"].asInt64() && row["quality"].asInt() == orange;
    }
    // With 12 different heroes this makes 20 + 2 * 12 = 44 elements.
    Json::Value things =
        thingOf(ItemPrize, ElementItem, 20 + elementsOfHero * static_cast<int>(heroes.size()));
    // Each fitting item is drawn for by itself, with an even chance. thingOf() returns a list, so
    // its element [0] is appended to keep the gifts one flat list.
    for (const Json::Value& item : tables.rows("SpecialItemData"))
        if (isOrange && item["category"].asUInt() == scrapCategory && item["level"].asInt() == orange
            && cardRow(tables, item["cardId"])["heroId"].asInt64() == request.ask["heroid"].asInt64()
            && randombytes_uniform(oneIn) == 0)
            things.append(thingOf(ItemPrize, item["id"], pieces)[0]);
    request.got["won"] = give(request.world, request.player, things);
    return Done;
}

// Takes the card by value, so that the added name and the replaced type stay in the answer and
// don't get into anybody's stored cards.
Json::Value seenByOthers(const Request& request, Json::Value card)
{
    const Json::Value& row = cardRow(request.world.tables, card["id"]);
    card["cardid"] = card["id"];
    card["name"] = gameText(row["nameId"].asString());
    card["type"] = row["attrType"];
    return card;
}

// One of another player's line-up, and those who lend him their strength.
Code showHero(Request& request)
{
    for (const Json::Value& hero : request.them["lineUp"]) {
        if (hero["id"] != request.ask["cardid"])
            continue;
        request.got["hero"] = seenByOthers(request, hero);
        request.got["behind"] = Json::arrayValue;
        for (const Json::Value& card : hero["behind"])
            request.got["behind"].append(seenByOthers(request, card));
        // The cards in "behind" are complete, but rebirthCards holds only ids, which must be
        // looked up among that player's own cards. If there is no such player, or he no longer has
        // the card, it is left out.
        Player* const player = request.world.player(request.ask["userid"].asUInt());
        for (const Json::Value& autoId : hero["rebirthCards"])
            if (const Json::Value* const card = player ? player->card(autoId) : nullptr)
                request.got["behind"].append(seenByOthers(request, *card));
        // Counts both groups together, so it has to wait until the list is complete.
        request.got["hero"]["rebirth"] = request.got["behind"].size();
        return Done;
    }
    return NoSuchThing;
}

// What a card of the rankings wears.
Code showPieces(Request& request)
{
    // Stays empty if no hero matches, and the answer is still Done, whereas showHero() refuses.
    // This one also goes by autoId, not by the card's id.
    request.got["pieces"] = Json::arrayValue;
    for (const Json::Value& hero : request.them["lineUp"])
        if (hero["autoId"].asUInt() == request.ask["autoId"].asUInt())
            request.got["pieces"] = hero["equipList"];
    return Done;
}

} // namespace

void addCards(Actions& actions)
{
    actions["card.queryCardList"] = queryCards;
    actions["card.equip"] = sendToFight;
    actions["card.exchange"] = exchangePlaces;
    // The lambdas supply the second argument, as an action takes the request alone. Both
    // directions share one function, so their checks stay alike.
    actions["card.lock"] = [](Request& request) { return setLock(request, 1); };
    actions["card.unlock"] = [](Request& request) { return setLock(request, 0); };
    actions["card.decompose"] = decomposeCards;
    actions["card.buyCardBp"] = buyCardBag;
    actions["card.useFormation"] = useFormation;
    actions["card.rebirth"] = [](Request& request) { return bind(request, true); };
    actions["card.unrebirth"] = [](Request& request) { return bind(request, false); };
    actions["card.scrapBp"] = listScraps;
    actions["card.useScrap"] = combineScraps;
    actions["card.showInfo"] = showPieces;
    actions["otherplayer.rebirth"] = showHero;
    actions["illus.gainreward"] = thankForHomage;
}

} // namespace practice

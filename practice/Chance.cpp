/*
 * Announces a waiting card to the player and, once he turns it over, sends him gold in a letter.
 * The entry "chance" in today.taken links the two: it stops both further news and a second letter.
 */
#include "practice/Chance.h"

#include "practice/Clock.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Prizes.h"
#include "practice/Request.h"

#include <algorithm>

namespace practice {

namespace {

bool isRevealed(Player& player)
{
    return std::ranges::count(player["today.taken"], Json::Value("chance")) > 0;
}

// It promises a fortune, and keeps its word the first time.
Code reveal(Request& request)
{
    constexpr int fortune = 300;
    // Asked before the entry is made below, or it would be false every time.
    request.got["isFirst"] = !isRevealed(request.player);
    if (isRevealed(request.player))
        return Done;
    request.player["today.taken"].append("chance");
    sendThings(request.player, say("财运亨通"), say("塔罗牌说得没错，这些金币归您了。"),
        thingOf(ItemPrize, GoldItem, fortune));
    return Done;
}

} // namespace

void announceChance(const World& world, Player& player)
{
    constexpr std::int64_t patience = 600;
    if (isRevealed(player))
        return;
    Json::Value news;
    news["aiInfo"] = world.lists["chance"];
    // A point in time, 600 seconds from now, and not a duration.
    news["aiInfo"]["seconds"] = Json::Int64(now() + patience);
    player.tell({ "ai.notifyRandomEvent", news });
}

void addChance(Actions& actions)
{
    actions["ai.startSystemAi"] = reveal;
}

} // namespace practice

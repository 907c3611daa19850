/*
 * Decides when a travelling merchant appears and which goods he offers. A battle may bring him, an
 * hour later he is gone and his offers are cleared, and the next "store.init" fills them again.
 * His visit, his closing time and his place in the list of goods are all in the player's document.
 */
#include "practice/Merchant.h"

#include "practice/Clock.h"
#include "practice/Request.h"

#include <sodium.h>

namespace practice {

namespace {

constexpr std::int64_t stay = 60 * 60;

// He carries more than he shows.
void showGoods(const World& world, Player& player)
{
    constexpr unsigned places = 12;
    const Json::Value& all = world.lists["merchantGoods"];
    // Goes on where the last offers ended: of 30 goods he shows those from 0, then 12, then 24,
    // then 6, passing the end of the list.
    const auto first = static_cast<unsigned>(player.number("offersSeen"));
    player["offers"] = Json::arrayValue;
    for (unsigned place = 0; place < places; ++place) {
        Json::Value offer = all[(first + place) % all.size()];
        offer["place"] = place;
        offer["pstatus"] = 0;
        player["offers"].append(offer);
    }
    player["offersSeen"] = (first + places) % all.size();
}

} // namespace

void meetMerchant(Player& player)
{
    enum { NoShop, NewShop, KnownShop };
    constexpr unsigned battlesForOne = 5;
    // He is new only until the next meeting, and his hour is not prolonged by it.
    if (player.number("info.mysteryStore") != NoShop)
        player["info.mysteryStore"] = KnownShop;
    else if (randombytes_uniform(battlesForOne) == 0) {
        player["info.mysteryStore"] = NewShop;
        player["shopCloses"] = Json::Int64(now() + stay);
    }
}

void passMerchantTime(Player& player)
{
    // A player without a closing time reads as 0, so his first hour begins here.
    if (now() < player.number("shopCloses"))
        return;
    player["info.mysteryStore"] = 0;
    player["shopCloses"] = Json::Int64(now() + stay);
    player["offers"] = Json::arrayValue;
}

void addMerchant(Actions& actions)
{
    actions["store.init"] = [](Request& request) {
        // Asking again shows the same goods; only a flush moves on while there are offers.
        if (request.player["offers"].empty())
            showGoods(request.world, request.player);
        return Done;
    };
    actions["store.flush"] = [](Request& request) {
        showGoods(request.world, request.player);
        return Done;
    };
}

} // namespace practice

/*
 * Drops the loot of a fallen card onto the battlefield and sends it flying into the collecting
 * boxes. dropLoot counts what there is, asks for places and starts one animation for coins, one
 * for cards, one for equipment and one for each unit of an item. After the drop, collect moves a
 * piece into its box and reports it to the delegate on arrival. What cannot be shown is reported
 * at once, so the fight's counts do not depend on pictures.
 */
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "game/base/Random.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace UI {

constexpr int dropZ = 100;

static void playSound(unsigned sound)
{
    AudioVarnInstance::shareInstance()->playCommonMusic(sound);
}

void CardStruct::dropLoot(const DB::BattleLost& lost)
{
    // Coins, cards and equipment need one place each whatever their number, items one per unit:
    // 500 coins and 3 of an item make 4.
    std::size_t count = (lost.coin != 0) + (lost.card != 0) + (lost.equip != 0);
    for (const DB::BattleLost::Item& item : lost.items)
        count += item.num;
    if (count == 0 || !root_)
        return;
    const std::vector<engine::Point> places = getCardLostPosList(count);
    std::size_t next = 0;
    // There is only so much room.
    const auto place = [&] { return next < places.size() ? places[next++] : getCardPosition(); };
    if (lost.coin != 0)
        playCoinLostAnimation(static_cast<unsigned short>(lost.coin), place());
    if (lost.card != 0)
        playCardLostAnimation(static_cast<unsigned short>(lost.card), place());
    if (lost.equip != 0)
        playEquipLostAnimation(static_cast<unsigned char>(lost.equip), place());
    // Counts on across the different items, so their delays form one row instead of starting anew
    // with each kind.
    int unit = 0;
    for (const DB::BattleLost::Item& item : lost.items)
        for (unsigned i = 0; i < item.num; ++i)
            playItemLostAnimation(item.id, unit++, place());
}

// Here and on rings around it, as far as they lie on the battlefield, in any order.
std::vector<engine::Point> CardStruct::getCardLostPosList(std::size_t count) const
{
    static constexpr float margin = 25, ring = 100;
    const engine::Point field = Fight::onField(1, 1);
    // Leaves 25 free at each edge: a field of 640 by 960 gives 590 by 910 from (25, 25).
    const engine::Rect free(margin, margin, field.x - 2 * margin, field.y - 2 * margin);
    // No ring wider than the diagonal can reach the field from a point on it, so the search ends
    // even when too few places are found.
    const float furthest = std::hypot(field.x, field.y);
    // The card's own place is taken without a check, so there is at least one.
    std::vector<engine::Point> places{ getCardPosition() };
    float step = std::numbers::pi_v<float> / 4;
    // The angle halves from ring to ring, so places do not drift apart: at radius 100 and at 200
    // they lie about 78 from each other. A ring once begun is gone round to its end, so there can
    // be more places than asked for.
    for (float radius = ring; places.size() < count && radius < furthest; radius += ring, step /= 2)
        for (float angle = 0; angle < 2 * std::numbers::pi_v<float>; angle += step) {
            const engine::Point place = getCardPosition()
                + engine::Point{ radius * std::cos(angle) + Base::randFloatBetween(-margin, margin),
                      radius * std::sin(angle) + Base::randFloatBetween(-margin, margin) };
            if (free.contains(place))
                places.push_back(place);
        }
    // Random swaps, half as many as there are places, so the loot handed out first does not always
    // lie nearest to the card.
    for (std::size_t i = 0; i < places.size() / 2; ++i)
        std::swap(places[static_cast<std::size_t>(Base::randNum()) % places.size()],
            places[static_cast<std::size_t>(Base::randNum()) % places.size()]);
    return places;
}

// --- The way into the boxes -------------------------------------------------------------------------------

struct CardStruct::Flight {
    // Both are in the coordinates of the box. control serves as both control points of the curve.
    engine::Point control, end;
    // rate shapes the easing in, seconds is the length of the curve alone.
    float rate, seconds;
    // delay and rise come before the curve and are skipped at 0. turn is per second of the curve.
    float delay = 0, rise = 0, turn = 0;
};

// The further the longer, in real time whatever the speed of the fight.
static float flightSeconds(engine::Point from, float speed)
{
    const float distance = std::hypot(from.x, from.y - 40);
    // At speed 800 a distance of 400 takes 0.5 seconds. The lower bound of 0.1 keeps very short
    // ways visible.
    return std::max(0.1f, distance / speed) * engine::scheduler().timeScale();
}

CardStruct::Flight CardStruct::straightFlight(engine::Point from)
{
    // The control point has the x of the start, so the piece first heads for height 50 and then
    // swings over to the box.
    return { { from.x, 50 }, { 40, 0 }, 3.5f, flightSeconds(from, 800) };
}

CardStruct::Flight CardStruct::spinningFlight(engine::Point from)
{
    // Rises by 40 before the curve begins, and turns while it flies.
    return { { from.x, 50 }, { 40, 0 }, 3.5f, flightSeconds(from, 1200), 0, 40, 4320 };
}

// What cannot be shown has arrived.
void CardStruct::collect(const engine::RefPtr<engine::Node>& loot, engine::Point onField, Box boxOf,
    const std::function<Flight(engine::Point)>& flightFrom,
    const std::function<void(IFightDelegate&)>& arrived)
{
    // The delegate is tested on arrival, since the fight can be left while a piece is under way.
    const engine::Callback<> report{ this, [this, arrived] {
                                        if (delegate_)
                                            arrived(*delegate_.get());
                                    } };
    KsControllBase* box = delegate_ ? (delegate_.get()->*boxOf)() : nullptr;
    if (!loot || !box || !effectRoot())
        return report();
    // The piece becomes a child of the box, so its start has to be converted from the battlefield.
    const engine::Point from = effectRoot()->to(*box, onField);
    const Flight flight = flightFrom(from);
    loot->setPosition(from);
    box->add(loot, 1, 1000);
    std::vector<engine::RefPtr<engine::Action>> steps;
    if (flight.delay > 0)
        steps.push_back(engine::delay(flight.delay));
    if (flight.rise > 0)
        steps.push_back(engine::moveBy(1, { 0, flight.rise }));
    steps.push_back(engine::together(
        { engine::easeIn(
              engine::bezierTo(flight.seconds, flight.control, flight.control, flight.end), flight.rate),
            engine::rotateBy(flight.seconds, flight.turn * flight.seconds) }));
    // Comes after the flight, so a count changes when its piece arrives.
    steps.push_back(engine::call(report));
    steps.push_back(engine::removeSelf());
    loot->run(engine::sequence(std::move(steps)));
}

void CardStruct::later(float seconds, std::function<void()> function)
{
    // Needs root_, which dropLoot has tested before it starts an animation.
    root_->run(engine::sequence(
        { engine::delay(seconds), engine::call(engine::Callback<>(this, std::move(function))) }));
}

// Ten pieces, and one more for what is left over.
static std::vector<unsigned short> piecesOf(unsigned short coins)
{
    static constexpr unsigned short pieces = 10;
    // 37 coins give ten pieces of 3 and one of 7; 4 coins give six of 0 and four of 1. The pieces
    // add up to coins in each case, so nothing is lost by reporting them singly.
    std::vector<unsigned short> result(pieces, coins / pieces);
    if (coins < pieces)
        std::fill_n(result.end() - coins, coins, 1);
    else if (coins > pieces)
        result.push_back(coins % pieces);
    return result;
}

void CardStruct::playCoinLostAnimation(unsigned short coins, engine::Point position)
{
    playSound(28);
    const auto heap = UIManager::loadAnimateWithClientSpriteConfig("GoldDropSprite");
    // If the heap cannot be played, its callback will not come, so the coins are reported in one
    // sum here.
    if (!Fight::playOnce(effectRoot(), heap, { .position = position, .z = dropZ },
            { this, [this, coins, position] { collectCoins(coins, position); } })
        && delegate_)
        delegate_->onEnemyLostCoin(coins);
}

void CardStruct::collectCoins(unsigned short coins, engine::Point position)
{
    // Pieces leave 0.1 apart, so the last of eleven waits 1 second.
    float delay = 0;
    for (const unsigned short piece : piecesOf(coins)) {
        const auto flight = [delay](engine::Point from) {
            return Flight{ { from.x * 2 / 3, from.y / 10 }, { 10, 10 }, 5, 1, delay };
        };
        collect(UIManager::loadAnimateWithClientSpriteConfig("GoldCollectSprite"), position,
            &IFightDelegate::getCoinLostCollectCtrl, flight,
            [piece](IFightDelegate& fight) { fight.onEnemyLostCoin(piece); });
        delay += 0.1f;
    }
    Fight::playOnce(effectRoot(), UIManager::loadAnimateWithClientSpriteConfig("GoldDecreaseSprite"),
        { .position = position });
}

void CardStruct::playCardLostAnimation(unsigned short count, engine::Point position)
{
    playSound(33);
    Fight::playOnce(effectRoot(), UIManager::loadAnimateWithClientSpriteConfig("CardDropSprite"),
        { .position = position, .z = dropZ, .scale = 0.8f });
    // Runs on a timer and not at the end of the drop effect, so the cards are collected even if
    // that effect could not be loaded.
    later(0.5f, [this, count, position] {
        collect(UIManager::loadAnimateWithClientSpriteConfig("CardDropCollectSprite"), position,
            &IFightDelegate::getCardLostCollectCtrl, straightFlight,
            [count](IFightDelegate& fight) { fight.onEnemyLostCard(count); });
    });
}

void CardStruct::playEquipLostAnimation(unsigned char count, engine::Point position)
{
    playSound(33);
    Fight::playOnce(effectRoot(), UIManager::loadAnimateWithClientSpriteConfig("EquipDropSprite"),
        { .position = position, .z = dropZ });
    later(0.5f, [this, count, position] {
        collect(UIManager::loadSpriteWithClientSpriteConfig("EquipDropCollectSprite"), position,
            &IFightDelegate::getEquipLostCollectCtrl, straightFlight,
            [count](IFightDelegate& fight) { fight.onEnemyLostEquip(count); });
    });
}

// One after the other.
void CardStruct::playItemLostAnimation(unsigned itemId, int unit, engine::Point position)
{
    // Unit 4 drops after 0.2 seconds and flies off after 1.2. Starts lie twice as far apart as
    // drops, which spreads the units out in the air.
    const float wait = static_cast<float>(unit) * 0.05f;
    later(wait, [this, position] {
        playSound(33);
        Fight::playOnce(effectRoot(), UIManager::loadAnimateWithClientSpriteConfig("ItemDropSprite"),
            { .position = position, .z = dropZ });
    });
    later(2 * wait + 0.8f, [this, itemId, position] {
        static constexpr float size = 0.5f; // icons are made for the bag
        const auto icon = Fight::effectOf(SpecialItemDataBase::find(itemId).icon(), "");
        // An item without a picture still counts, because collect reports a null icon at once.
        if (icon)
            icon->setScale(size);
        // Reports 1, since there is one call for each unit.
        collect(icon, position, &IFightDelegate::getItemLostCollectCtrl, spinningFlight,
            [](IFightDelegate& fight) { fight.onEnemyLostItem(1); });
    });
}

} // namespace UI

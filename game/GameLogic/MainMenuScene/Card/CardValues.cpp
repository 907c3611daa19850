/*
 * Brings a card's values, or its gains, into arrays of four numbers and writes these to labels,
 * still or rolling. Both valuesOf() overloads keep the order attack, physical defence, magic
 * defence, life, so the label ids passed in must follow it too.
 */
#include "game/GameLogic/MainMenuScene/Card/CardValues.h"

#include "game/GameLogic/motion/Pulse.h"
#include "game/UIManager/Controls.h"

namespace UI {

CardValues valuesOf(const DB::CardInfo& card)
{
    // The casts cut off any fraction instead of rounding.
    return { static_cast<long long>(card.getAttack()), static_cast<long long>(card.getPhyDefense()),
        static_cast<long long>(card.getMagicDefense()), static_cast<long long>(card.getMaxHp()) };
}

CardValues valuesOf(const DB::CardAddAttr& gains)
{
    return { static_cast<long long>(gains.attack), static_cast<long long>(gains.phyDefense),
        static_cast<long long>(gains.magicDefense), static_cast<long long>(gains.hp) };
}

void showValues(
    const ControlAccess& place, std::span<const Id<KsLabelControll>> labels, const CardValues& values)
{
    // The labels set the number of steps, so there may be at most four of them.
    for (std::size_t i = 0; i < labels.size(); ++i)
        place.setLabelString(labels[i], values[i]);
}

void showGains(
    const ControlAccess& place, std::span<const Id<KsLabelControll>> labels, const CardValues& gains)
{
    for (std::size_t i = 0; i < labels.size(); ++i) {
        place.setLabelString(labels[i], "+" + std::to_string(gains[i]));
        showSwelling(place.getControllById(labels[i]), gains[i] != 0);
    }
}

void rollValues(NumberUpdateManager& numbers, const ControlAccess& place,
    std::span<const Id<KsLabelControll>> labels, std::span<const Id<KsLabelControll>> gains,
    const CardValues& from, const CardValues& to)
{
    for (std::size_t i = 0; i < labels.size(); ++i) {
        // From 100 to 130 the value rolls up to 130 while its gain runs from +30 to +0. gains
        // needs as many ids as labels.
        numbers.addNumberConfig({ from[i], to[i], "%d", place.getControllById(labels[i]) });
        numbers.addNumberConfig({ to[i] - from[i], 0, "+%d", place.getControllById(gains[i]) });
    }
}

} // namespace UI

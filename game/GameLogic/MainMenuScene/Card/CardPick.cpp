/*
 * Keeps a limited set of cards, matched by autoId, and sends a copy of a picked card's icon flying
 * to a target.
 */
#include "game/GameLogic/MainMenuScene/Card/CardPick.h"

#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Flight.h"

#include <algorithm>

namespace UI {

constexpr float iconScale = 0.8f;

bool CardPick::contains(const DB::CardInfo& card) const
{
    return std::ranges::any_of(cards(), [&card](const auto& each) { return each->autoId == card.autoId; });
}

bool CardPick::toggle(DB::CardInfo& card)
{
    // Looked up before the room is checked, so that a card can still be taken out of a full pick;
    // only adding can fail.
    if (contains(card)) {
        remove(card.autoId);
        return true;
    }
    if (isFull())
        return false;
    cards_.list().emplace_back(&card);
    return true;
}

void CardPick::remove(unsigned cardId)
{
    std::erase_if(cards_.list(), [cardId](const auto& each) { return each->autoId == cardId; });
}

void flyToPick(LayerBase& layer, const KsControllBase* icon, const DB::CardInfo& card, engine::Point target)
{
    if (KsImageControll* copy = flyCopy(layer, icon, target))
        CardIcon::loadCardIcon(card, copy, iconScale);
}

} // namespace UI

#pragma once

#include "game/DBManager/interface/OwnedCards.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

// The cards that the player has picked from a list, up to a limit.
class CardPick {
public:
    explicit CardPick(std::size_t limit, DB::CardList cards = {})
        : cards_(std::move(cards))
        , limit_(limit)
    {
    }

    const DB::CardList& cards() const { return cards_.list(); }
    std::size_t count() const { return cards_.count(); }
    bool isFull() const { return cards_.count() >= limit_; }
    bool contains(const DB::CardInfo& card) const;
    // Takes it in or out. False when there is no room.
    bool toggle(DB::CardInfo& card);
    void remove(unsigned cardId);
    void clear() { cards_ = {}; }

private:
    DB::OwnedCards cards_;
    std::size_t limit_;
};

// What was picked flies from its row to where the pick is counted. Rows out of view send nothing.
void flyToPick(LayerBase& layer, const KsControllBase* icon, const DB::CardInfo& card, engine::Point target);

} // namespace UI

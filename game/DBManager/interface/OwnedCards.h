#pragma once

#include "game/DBManager/interface/CardRecords.h"

namespace DB {

// Cards that a page proposes or takes. What the player spends meanwhile is gone when it is read again.
class OwnedCards {
public:
    OwnedCards() = default;
    OwnedCards(CardList cards)
        : cards_(std::move(cards))
    {
    }

    CardList& list() const
    {
        std::erase_if(cards_, [](const engine::RefPtr<CardInfo>& card) { return card->isSpent; });
        return cards_;
    }
    unsigned count() const { return static_cast<unsigned>(list().size()); }
    CardInfo* at(unsigned index) const { return index < count() ? cards_[index].get() : nullptr; }

private:
    mutable CardList cards_;
};

} // namespace DB

#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/DBManager/interface/ICardInfoHandler.h"

namespace DB {

// Parts of the ranks by which lists of cards are sorted; the lowest rank comes first.

// Cards of the line-up by their place, then all others.
inline int placeRank(ICardInfoHandler& cards, const CardInfo& card)
{
    const int place = cards.GetCardFightPlace(card.autoId);
    return place != 0 ? place : 255;
}

inline int descending(long long value)
{
    return static_cast<int>(-value);
}

} // namespace DB

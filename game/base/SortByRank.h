#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace Base {

// Sorts by a rank that is worked out once for each element, lowest first. What stands before `first` stays.
//
//     sortByRank(cards, [](const CardPtr& card) { return std::tuple(card->place, -card->level); });
template <class T, class Rank> void sortByRank(std::vector<T>& list, Rank rankOf, std::size_t first = 0)
{
    using Ranked = std::pair<decltype(rankOf(list.front())), T>;
    std::vector<Ranked> ranked;
    for (std::size_t i = first; i < list.size(); ++i)
        ranked.emplace_back(rankOf(list[i]), list[i]);
    std::ranges::stable_sort(ranked, {}, &Ranked::first);
    for (std::size_t i = 0; i < ranked.size(); ++i)
        list[first + i] = std::move(ranked[i].second);
}

} // namespace Base

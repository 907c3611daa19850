#pragma once

#include "game/UIManager/ControlAccess.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <vector>

namespace UI {

// Where one control will do as well as several: Mall::Buy, { Mall::Buy, Mall::Sell }, or all of a name that
// has more than one id.
class ControlIds : public std::vector<ControlId> {
public:
    ControlIds() = default;
    ControlIds(std::initializer_list<ControlId> ids)
        : vector(ids)
    {
    }
    template <std::convertible_to<ControlId> Id>
    ControlIds(Id id)
        : vector(1, id)
    {
    }
    template <class Id, std::size_t count>
    ControlIds(const Id (&ids)[count])
        : vector(std::begin(ids), std::end(ids))
    {
    }
};

// Which of the controls it is, or -1: `indexOf(Mall::Slot, id)`.
inline int indexOf(const ControlIds& ids, ControlId id)
{
    const auto found = std::ranges::find(ids, id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

// All that a list is, said once, in the screen's onInit:
//
//     setList(MailMenu::Letters,
//         { .count = [this] { return mails_->getReceivedCount(); },
//             .fill = [this](KsTableViewCell& cell, int letter) { showLetter(cell, mails_->at(letter)); },
//             .page = MailMenu::Page,
//             .empty = MailMenu::NoLetters });
struct ListContent {
    std::function<int()> count = {};
    std::function<void(KsTableViewCell& cell, int index)> fill = {};
    // Where a row may show something else by the time that the finger goes up, or that an answer comes: the id
    // of what it shows, so that the tap means what was there when it began, and `slideOut` finds what is gone.
    std::function<unsigned(int index)> id = {};
    // What stands side by side in a row, one control for each thing. Those that are left over are hidden, and
    // a button inside tells the screen the number of its thing, not that of the row.
    ControlIds columns = {};
    Id<KsLabelControll> page = {}; // a label for "1/3", when the list is `paged`
    ControlIds empty = {}; // shown while there is nothing in the list
    // The list comes and goes with this tab.
    Id<KsTabList> tabs = {};
    int tab = 0;
    // A list that lies on its side and moves by whole pages, as wide as itself, with a dot for each.
    bool turnsPages = false;
    ControlIds dots = {};
};

} // namespace UI

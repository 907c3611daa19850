#pragma once

#include <vector>

namespace UI {

// What the overlay asks of the tutorial and of the guides of the features.
class Guide {
public:
    virtual ~Guide() = default;
    // A step that begins by itself begins now; the others come when the player is where they point.
    virtual void ShowNovice(int step) = 0;
    // The guides that have not begun yet, in the order of the table.
    virtual std::vector<unsigned> getUnFinishSystemGuide() const { return {}; }
    // The card of the line-up whose level began the guide, or -1.
    virtual int getCardUpIndex() const { return -1; }
};

} // namespace UI

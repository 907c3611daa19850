#pragma once

namespace UI {

// Whether the player's bags are full. If he is asked, a box offers to make room and leads there. Screens ask
// before they give him something: see Gates.h.
class BagInstance {
public:
    static BagInstance* shareInstance();

    bool checkCardBagIsFull(bool asks = false) const;
    bool checkEquipBagIsFull(bool asks = false) const;
    // One box at most.
    bool checkPlayerBagIsFull(bool asks = false) const;
};

} // namespace UI

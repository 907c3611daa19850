#pragma once

#include "game/base/NotifyNodeDelegate.h"

namespace UI {

// Asked before the player gets cards or equipment. When his bag is full, a box offers to make room; its
// answer goes to the delegate. Without a delegate no box opens.
class BagInstance {
public:
    enum Question : unsigned { CardBagFull = 32, EquipBagFull = 33 };

    static BagInstance* shareInstance();

    bool checkCardBagIsFull(NotifyNodeDelegate* delegate) const;
    bool checkEquipBagIsFull(NotifyNodeDelegate* delegate) const;
    // One box at most.
    bool checkPlayerBagIsFull(NotifyNodeDelegate* delegate) const;
    // Opens what the player chose to make room. False when the answer belongs to another question.
    static bool answer(unsigned question, int button);
};

} // namespace UI

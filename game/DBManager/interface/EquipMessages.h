/*
 * Numbers the messages about equipment; only EquipComposed notes an argument.
 */
#pragma once

namespace DB {

enum EquipMessage : int {
    EquipArrived = 3403,
    EquipExchanged = 3405,
    EquipTakenOff = 3406,
    EquipComposed = 3407, // [new equipment id]
    EquipTakenOn = 3408,
    EquipSlotBought = 3410,
    EquipDecomposed = 3411,
    EquipStrengthened = 3412,
    EquipStrengthenRefused = 3414,
    // Leaves the 3400 run; 4407, just before EquipSetTakenOn, is in ArenaMessage.
    SpecialItemsArrived = 4404,
    EquipSetTakenOn = 4408,
};

} // namespace DB

#pragma once

namespace UI {

// Where the main menu, the quests and the guide book lead.
enum class Destination {
    None,
    Campaign,
    EliteCampaign,
    SpecialBattles,
    LineUp,
    StrengthenCards,
    RaiseStars,
    StarStones,
    AdvanceCards,
    Rebirth,
    MergeCards,
    Enchant,
    Equipment,
    MakeEquipment,
    Quests,
    Chests,
    Recharge,
    Atlas,
    Arena,
    Abyss,
    HeroTrial,
    CampWar,
};

// Goes there, or tells the player what is still missing.
void goTo(Destination place);
// The level from which it is open; 0 for what always is.
unsigned levelFor(Destination place);

// Shows a battle on the map of its chapter; the act is a row of PlayConfigData. The server tells first which
// difficulties are open: when DB::DifficultiesArrived comes, the screen calls openWantedBattle.
void wantBattle(unsigned act, unsigned chapter, unsigned battle);
void openWantedBattle();

} // namespace UI

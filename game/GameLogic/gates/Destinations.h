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

// Shows a battle on the map of its chapter; the act is a row of PlayConfigData.
void showBattle(unsigned act, unsigned chapter, unsigned battle);
// Elite battles drop materials: shows the last ones that are open. The hint tells the map which chapter to
// prefer.
void showMaterialBattles(int hint);

} // namespace UI

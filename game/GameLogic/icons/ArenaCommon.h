#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/PartControls.h"
#include "names/Tables.h"

namespace UI {

// A player's standing in the arena, shown alike wherever players are listed. A control that is null is left
// out.
class ArenaCommon {
public:
    static void loadMilitaryRank(MilitaryRankDataBase rank, KsImageControll* image, bool big);
    static void loadMilitaryRank(unsigned char rank, KsImageControll* image, bool big);
    // Whose guard he is, or how many he has.
    static void loadMasterGuardsInfo(const DB::ArenaPlayerInfoBase& player, KsControllBase* label);
    // How many places he rose or fell.
    static void loadArenaRankArrow(
        int change, KsControllBase* label, KsControllBase* riseImage, KsControllBase* fallImage);
    static void loadArenaRankArrow(
        const ControlAccess& place, const ChangeControls& ids, unsigned before, unsigned now);
    static std::string guardsOf(const DB::ArenaPlayerInfoBase& player);
    static engine::Color colorOfSex(unsigned char sex);
};

} // namespace UI

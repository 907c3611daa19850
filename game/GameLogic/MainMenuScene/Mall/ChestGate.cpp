#include "game/GameLogic/MainMenuScene/Mall/ChestGate.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "names/texts/Chest.h"

namespace UI {

constexpr unsigned alwaysFits = 100, forTheExperienced = 101, experiencedLevel = 15;

unsigned freeOpeningsOf(const DB::ChestInfo& chest)
{
    const auto& free = DB::handler<DB::IMallHandler>()->onGetChestFreeData();
    const auto found = free.find(static_cast<unsigned short>(chest.chestId));
    return found != free.end() ? found->second : 0;
}

bool mayOpenChest(const DB::ChestInfo& chest, bool ten, bool again)
{
    if (chest.chestId != alwaysFits && !hasRoomInBags())
        return false;
    if (ten)
        return canPay(chest.tenPrice);
    if (chest.chestId == forTheExperienced && !hasLevel(experiencedLevel, Texts::ChestNeedLevel))
        return false;
    // The server alone knows what the first chest costs when it is opened again.
    return freeOpeningsOf(chest) > 0 || (again && chest.chestId == alwaysFits) || canPay(chest.price);
}

} // namespace UI

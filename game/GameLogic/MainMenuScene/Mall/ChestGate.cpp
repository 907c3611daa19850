/*
 * Answers whether a chest may be opened now, which chest event is on and how many free openings
 * are left, all from the data of the mall handler. mayOpenChest goes through its conditions in
 * order and stops at the first that fails.
 */
#include "game/GameLogic/MainMenuScene/Mall/ChestGate.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "names/texts/Chest.h"

#include <algorithm>

namespace UI {

constexpr unsigned alwaysFits = 100, forTheExperienced = 101, experiencedLevel = 15;

const DB::MallActivity* chestActivity(ChestActivity type)
{
    const auto& all = DB::handler<DB::IMallHandler>()->getActivityList();
    // Searched from the back, so of several activities of one type the last in the list counts.
    const auto found = std::find_if(all.rbegin(), all.rend(),
        [type](const DB::MallActivity& each) { return each.page == chestPage && each.type == type; });
    return found != all.rend() ? &*found : nullptr;
}

bool takesPart(const DB::ChestInfo& chest, ChestActivity type)
{
    const DB::MallActivity* activity = chestActivity(type);
    return activity && std::ranges::count(activity->chestIds, static_cast<int>(chest.chestId)) > 0;
}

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
    // Ten at once depend on the price for ten alone; free openings and the level aren't
    // considered.
    if (ten)
        return canPay(chest.tenPrice);
    // Chest 101 is refused at level 14 even if a free opening is left, since the level comes
    // before the price. The gold is checked last, so a free opening never asks for it.
    if (chest.chestId == forTheExperienced && !hasLevel(experiencedLevel, Texts::ChestNeedLevel))
        return false;
    // The server alone knows what the first chest costs when it is opened again.
    return freeOpeningsOf(chest) > 0 || (again && chest.chestId == alwaysFits) || canPay(chest.price);
}

} // namespace UI

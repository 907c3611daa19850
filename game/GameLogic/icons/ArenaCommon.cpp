/*
 * Fills the controls that show rank, master or guards, and change of place for an arena player.
 * The functions keep no state, and the overloads that take a rank number or control ids turn these
 * into a table row or controls and pass them on.
 */
#include "game/GameLogic/icons/ArenaCommon.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/texts/Guards.h"
#include "names/texts/Master.h"
#include "names/texts/My.h"
#include "names/texts/Named.h"

#include <cstdlib>

namespace UI {

void ArenaCommon::loadMilitaryRank(MilitaryRankDataBase rank, KsImageControll* image, bool big)
{
    // Without a row the image keeps the picture it had.
    if (rank && image)
        image->changeImageSprite(big ? rank.bigIcon() : rank.smallIcon());
}

void ArenaCommon::loadMilitaryRank(unsigned char rank, KsImageControll* image, bool big)
{
    loadMilitaryRank(DB::PlayerInfoBase::getMilitaryRankData(rank), image, big);
}

static std::string masterGuardsLine(const DB::ArenaPlayerInfoBase& player)
{
    // The order matters: a held player shows his master's name, then the player's own master is
    // recognised by his guid, and whoever is left shows his guards.
    if (player.getStatus() == DB::ArenaPlayerInfoBase::HeldByMaster)
        return DB::text(Texts::NamedValue, DB::text(Texts::MasterOf), player.getMasterName());
    const auto* master = DB::player().getMaster();
    if (master && master->getUserGuid() == player.getUserGuid())
        return DB::text(Texts::MyMaster);
    return DB::text(Texts::NamedValue, DB::text(Texts::GuardsOf), ArenaCommon::guardsOf(player));
}

void ArenaCommon::loadMasterGuardsInfo(const DB::ArenaPlayerInfoBase& player, KsControllBase* label)
{
    if (!label)
        return;
    // A free player has neither master nor guards to tell of, so the label is hidden and its text
    // left alone.
    const bool isFree = player.getStatus() == DB::ArenaPlayerInfoBase::Free;
    label->setCtrlIsVisible(!isFree);
    if (!isFree)
        label->setString(masterGuardsLine(player));
}

void ArenaCommon::loadArenaRankArrow(
    int change, KsControllBase* label, KsControllBase* riseImage, KsControllBase* fallImage)
{
    // No change counts as a rise: 0 is shown with the rising arrow.
    if (riseImage)
        riseImage->setCtrlIsVisible(change >= 0);
    if (fallImage)
        fallImage->setCtrlIsVisible(change < 0);
    // The arrow tells the direction, so the number goes without a sign.
    if (label)
        label->setString(std::to_string(std::abs(change)));
}

void ArenaCommon::loadArenaRankArrow(
    const ControlAccess& place, const ChangeControls& ids, unsigned before, unsigned now)
{
    // A smaller rank is a better one: from 12 to 8 gives 4, a rise. The casts come before the
    // subtraction, as 8 minus 12 would wrap around in unsigned.
    loadArenaRankArrow(static_cast<int>(before) - static_cast<int>(now), place.getControllById(ids.number),
        place.getControllById(ids.rise), place.getControllById(ids.fall));
}

std::string ArenaCommon::guardsOf(const DB::ArenaPlayerInfoBase& player)
{
    return Base::format("%u/%u", player.getGuardCount(), player.getMaxGuardCount());
}

engine::Color ArenaCommon::colorOfSex(unsigned char sex)
{
    // Female follows as 2; other values get white.
    enum { Male = 1, Female };
    return sex == Male  ? engine::Color{ 255, 255, 0 }
        : sex == Female ? engine::Color{ 255, 74, 180 }
                        : engine::Color{ 255, 255, 255 };
}

} // namespace UI

/*
 * Shows the damage ranking of the dragon hunt, one row for each entry that the dragon handler
 * holds. The layer sends no request of its own; the dragon page asks for the ranking and opens
 * this layer once it has arrived.
 */
#include "names/ConsortiaDPSRank.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Who hurt the guild's boss most.
class DragonCityRank : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // Both lambdas fetch the vector from the handler at each call instead of keeping a
        // reference, so a list that was replaced meanwhile is used from the next reload on.
        setList(ConsortiaDPSRank::Hunters,
            { .count = [this] { return static_cast<int>(hunters().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showHunter(cell, hunters()[row]); },
                .empty = ConsortiaDPSRank::Nobody });
    }

    const std::vector<DB::DragonCityDPSRankData>& hunters() const
    {
        return DB::handler<DB::IDragonCityHandler>()->getDragonCityDPSRankData();
    }

    static void showHunter(const KsTableViewCell& cell, const DB::DragonCityDPSRankData& hunter)
    {
        showPerson(cell, ConsortiaDPSRank::HunterControls, hunter);
        cell.setLabelString(ConsortiaDPSRank::Place, hunter.rank);
        cell.setLabelString(ConsortiaDPSRank::HunterGuild, hunter.name);
        ArenaCommon::loadMasterGuardsInfo(hunter, cell.getControllById(ConsortiaDPSRank::Guards));
        cell.setLabelString(ConsortiaDPSRank::Damage, hunter.damage);
    }
};

} // namespace

REGISTER_LAYER("ConsortiaDPSRank", DragonCityRank)

} // namespace UI

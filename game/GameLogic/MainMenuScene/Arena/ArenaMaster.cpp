/*
 * Shows one of two groups of controls, the master's or the free player's, depending on whether the
 * player has a master. The master is fetched again on a press instead of being kept, so a change
 * while the page is open can't leave an old pointer behind.
 */
#include "names/ArenaMaster.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Who holds the player since he lost to him.
class ArenaMasterLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        const auto* master = DB::player().getMaster();
        showCtrlById(ArenaMaster::Master, master != nullptr);
        showCtrlById(ArenaMaster::Free, !master);
        if (!master)
            return;
        showPerson(*this, ArenaMaster::MasterControls, *master);
        // With no guards the label keeps its earlier text.
        if (master->getGuardCount() > 0)
            setLabelString(ArenaMaster::Guards, ArenaCommon::guardsOf(*master));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        const auto* master = DB::player().getMaster();
        if (id == ArenaMaster::Look && master)
            lookAt(*master);
    }
};

} // namespace

REGISTER_LAYER("ArenaMaster", ArenaMasterLayer)

} // namespace UI

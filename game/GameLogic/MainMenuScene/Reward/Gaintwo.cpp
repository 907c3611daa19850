#include "names/Gaintwo.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Rank.h"

namespace UI {

namespace {

// The gold that a good place in the arena brought.
class CommonArenaGainLayer : public ModelLayerBase {
    void onInstall() override
    {
        const DB::PVPResult& result = DB::handler<DB::IArenaHandler>()->getPVPResult();
        setLabelString(Gaintwo::Rank, DB::text(Texts::RankGift, result.rank));
        setLabelStringWithFormat(Gaintwo::Gold, "X %d", result.gold);
    }
};

} // namespace

REGISTER_LAYER("Gaintwo", CommonArenaGainLayer)

} // namespace UI

/*
 * Announces a promotion with a sound, a pulsing hint and the old and new rank side by side, with
 * the daily duels and escorts that each allows. All of it is read from the duel result that the
 * arena handler holds, so that result has to last until the page has been filled. Closing the page
 * resets the result, stops the sound and sends a message that the page is gone.
 */
#include "names/MilitaryRankUp.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/motion/PanelMoves.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/texts/Promoted.h"

namespace UI {

constexpr AudioCommonType promotedSound = 12;

namespace {

// A new military rank, after the duel that brought it. It stays while the page behind changes.
class ArenaMilitaryRankUpLayer : public ModelLayerBase {
public:
    ArenaMilitaryRankUpLayer() { setLayerType(LayerType::Gain); }

private:
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        AudioVarnInstance::shareInstance()->playCommonMusic(promotedSound);
        showPulsing(getControllById(MilitaryRankUp::Hint), true);
        takeBonusCard();
        const DB::PVPResult& result = arena_->getPVPResult();
        showRanks(DB::PlayerInfoBase::getMilitaryRankData(result.general),
            DB::PlayerInfoBase::getMilitaryRankData(result.newGeneral));
        constexpr int panels = 3;
        slideInPanels(*this, 1, panels);
    }

    void takeBonusCard()
    {
        constexpr unsigned bonusCard = 1003012;
        if (!arena_->getPVPResult().dragonCard)
            return;
        // The card is handed to the gain handler before the reward pop-up is opened, so that it is
        // already there when the pop-up comes up. Results without the dragonCard flag skip both
        // steps.
        DB::handler<DB::ICommonGainHandler>()->addCommonGainDataCardByResID(bonusCard, 1);
        showLayer("Gain");
    }

    void showRanks(MilitaryRankDataBase before, MilitaryRankDataBase now)
    {
        // The page compares two ranks, so if either is not in the table, none of the texts and
        // icons are touched.
        if (!before || !now)
            return;
        setLabelString(MilitaryRankUp::Promoted, DB::text(Texts::PromotedTo) + DB::text(now.nameId()) + "!");
        setLabelString(MilitaryRankUp::OldDuels, before.dailyChallenges());
        setLabelString(MilitaryRankUp::NewDuels, now.dailyChallenges());
        setLabelString(MilitaryRankUp::OldEscorts, before.dailyEscorts());
        setLabelString(MilitaryRankUp::NewEscorts, now.dailyEscorts());
        ArenaCommon::loadMilitaryRank(before, getImageById(MilitaryRankUp::OldIcon), true);
        ArenaCommon::loadMilitaryRank(now, getImageById(MilitaryRankUp::NewIcon), true);
    }

    void onUnInstall() override
    {
        // This clears the handler's own record, including the dragonCard flag, so that this
        // promotion is not read from it again. It happens before the message goes out, so whoever
        // reacts to the message finds the result already reset.
        arena_->getPVPResult().init();
        AudioVarnInstance::shareInstance()->stopCommonMusic(promotedSound);
        notifyMsg(DB::MilitaryRankUpClosed);
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("MilitaryRankUp", ArenaMilitaryRankUpLayer)

} // namespace UI

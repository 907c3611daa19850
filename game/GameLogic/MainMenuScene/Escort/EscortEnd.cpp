#include "names/EscortEnd.h"
#include "game/GameLogic/MainMenuScene/Escort/EscortResult.h"
#include "names/texts/Escort.h"

namespace UI {

namespace {

// How the player's own escort ended, and what robbers took on the way.
class EscortEndLayer : public EscortResult {
public:
    EscortEndLayer()
        : EscortResult(PageEscortFriendMenu,
            { EscortEnd::Won, EscortEnd::Lost, EscortEnd::Chief, EscortEnd::PrizeIcon,
                EscortEnd::PrizeCount },
            1)
    {
    }

private:
    void fill() override
    {
        const DB::EscortResultPrize& result = escort_->GetEscortCalcuResult();
        showPrizes(result);
        setLabelString(EscortEnd::Title, DB::text(isWon() ? Texts::EscortWon : Texts::EscortLost));
        setLabelString(EscortEnd::Hint, DB::text(isWon() ? Texts::EscortWonHint : Texts::EscortLostHint));
        setLabelString(EscortEnd::Partner, escort_->GetEscortSelectData().userName);
        setLabelString(EscortEnd::Exp, result.exp);
        if (const DB::EscortDest* place = escort_->GetEscortDestById(escort_->GetEscortDestPlace()))
            setLabelString(EscortEnd::Place, DB::text(place->row.nameId()));
        if (escort_->onGetEscortInterceptFlag())
            showLoss(result.lostExp);
    }

    void showLoss(int exp)
    {
        showCtrlById({ EscortEnd::AttackedBy, EscortEnd::Robber, EscortEnd::ExpLost }, true);
        if (!escort_->getInterceptRemindMsg().empty())
            setLabelString(EscortEnd::Robber, escort_->getInterceptRemindMsg().front().userRole);
        setLabelString(EscortEnd::ExpLost, DB::text(Texts::EscortExpLost, exp));
    }
};

} // namespace

REGISTER_LAYER("EscortEnd", EscortEndLayer)

} // namespace UI

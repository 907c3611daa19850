#include "names/InterceptEnd.h"
#include "game/GameLogic/MainMenuScene/Escort/EscortResult.h"
#include "names/texts/Intercept.h"

namespace UI {

namespace {

// How it ended when the player held up a convoy.
class InterceptEndLayer : public EscortResult {
public:
    InterceptEndLayer()
        : EscortResult(PageEscortInterceptMenu,
            { InterceptEnd::Won, InterceptEnd::Lost, InterceptEnd::Chief, InterceptEnd::PrizeIcon,
                InterceptEnd::PrizeCount },
            0.625f)
    {
    }

private:
    void fill() override
    {
        const DB::InterceptResultPrize& result = escort_->GetInterceptCalcuResult();
        showPrizes(result);
        setLabelString(InterceptEnd::Title, DB::text(isWon() ? Texts::InterceptWon : Texts::InterceptLost));
        if (const DB::InterceptTarget* target = escort_->GetCurSelectInterceptTarget()) {
            setLabelString(InterceptEnd::Target, target->getNickName());
            setLabelString(InterceptEnd::Partner, target->targetName);
        }
        setLabelString(InterceptEnd::Exp, DB::text(Texts::InterceptExp, result.exp));
    }
};

} // namespace

REGISTER_LAYER("InterceptEnd", InterceptEndLayer)

} // namespace UI

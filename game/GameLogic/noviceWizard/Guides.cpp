/*
 * Passes a screen's wishes on to the layers of the tutorial and the feature guides, if the guide
 * handler's flags say that one is running.
 */
#include "game/GameLogic/noviceWizard/Guides.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/base/Screens.h"

namespace UI {

constexpr int nextStep = 1, anyPlace = -1;

void showGuides()
{
    const auto* guides = DB::handler<DB::IGuideHander>();
    if (guides && guides->getNewFlag())
        screens().showNoviceWizardLayer(nextStep, anyPlace);
    // Asked whether or not the tutorial runs, as the two flags are independent here.
    showSystemGuide();
}

void showSystemGuide()
{
    const auto* guides = DB::handler<DB::IGuideHander>();
    if (guides && guides->getSysFlag())
        screens().showSystemGuideLayer(guides->getSystemGuidStep());
}

void hideGuides()
{
    screens().onHideWizardLayer(true);
    screens().onHideSystemGuideLayer();
}

} // namespace UI

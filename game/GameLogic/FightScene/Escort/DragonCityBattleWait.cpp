/*
 * Shows one line of text with the number of waiting players that the dragon city handler reports.
 * The text is set on opening and again at each DragonCityWaiting message, and one button leads to
 * the dragon city page.
 */
#include "names/DragonCityBattleWait.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Dragon.h"

namespace UI {

namespace {

// How many players wait for the fight against the dragon.
class DragonCityWaitLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        showWaiting();
    }

    void showWaiting()
    {
        setLabelString(DragonCityBattleWait::Waiting,
            DB::text(Texts::DragonWaiting, DB::handler<DB::IDragonCityHandler>()->getFightWaitMembers()));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == DragonCityBattleWait::DragonCity)
            showUI(PageConsortiaDragonCity);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Refreshing the label does not use the message up: the base class still gets it and
        // decides the result.
        if (msg->id == DB::DragonCityWaiting)
            showWaiting();
        return UILayerBase::onReceiveNotifyMsg(msg);
    }
};

} // namespace

REGISTER_LAYER("DragonCityBattleWait", DragonCityWaitLayer)

} // namespace UI

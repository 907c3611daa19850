/*
 * Runs a timed progress animation and then requests the list of game servers, after which the
 * layer removes itself. The filling follows the clock and measures no work. A message that an
 * update is offered removes the layer as well.
 */
#include "names/UpdateEdition.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/UILayer/Screen.h"
#include "game/base/Random.h"
#include "names/tables/PromptDataBase.h"

namespace UI {

namespace {

// A bar that fills while the game gets ready, with a tip for the player. When it is full, the login server is
// asked for the game servers.
class UpdateEditionLayer : public UILayerBase {
    void onInstall() override
    {
        showCtrlById(UpdateEdition::Bar, true);
        showTip();
        KsProgressTimer* bar = getProgressTimerById(UpdateEdition::Progress);
        bar->setPercentage(0);
        // The first stretch ends somewhere from 51 upwards. With a random part of 20 the bar
        // climbs to 71 in three seconds, rests there for two and covers the remaining 29 in 0.2,
        // which makes 5.2 seconds in all whatever the number is.
        const auto first = static_cast<float>(51 + Base::randNumBetween(0, 50));
        bar->runProgressAction(engine::sequence({ engine::progressFromTo(3, 0, first), engine::delay(2),
            engine::progressFromTo(0.2f, first, 100), engine::call(this, &UpdateEditionLayer::finish) }));
    }

    void showTip()
    {
        const auto tips = PromptDataBase::all();
        const auto tip = PromptDataBase::find(
            static_cast<unsigned>(Base::randNumBetween(1, static_cast<unsigned short>(tips.size() + 1))));
        KsLabelControll* label = getLabelById(UpdateEdition::Tip);
        label->setFontSize(16);
        label->setColor(255, 255, 255);
        label->setString(DB::text(tip.textId()));
        label->setVisible(true);
    }

    void finish()
    {
        DB::handler<DB::ILoginHandler>()->RequestServerlist();
        destroyMyself();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::UpdateOffered)
            destroyMyself();
        return false;
    }
};

} // namespace

REGISTER_LAYER("UpdateEdition", UpdateEditionLayer)

} // namespace UI

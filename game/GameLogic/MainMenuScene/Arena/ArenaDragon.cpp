/*
 * Shows the dragon with an effect at once, and its holder's name and sex when the message with
 * them arrives. The Arena page sends the request just before it opens this layer, which only waits
 * for the answer and reads it from the arena handler.
 */
#include "names/ArenaDragon.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Who is the dragon of the arena; his name follows with the answer.
class ArenaDragonLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        constexpr engine::Point above{ 0, 80 };
        constexpr int inFront = 1, effectTag = 1;
        KsAnimationControll* dragon = getAnimationById(ArenaDragon::Dragon);
        // The effect is turned upside down, and only if a sprite was made.
        if (auto* effect = playClientSprite(*dragon, "Dragon_OK_Effect", above, inFront, effectTag))
            effect->setRotation(180);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::DragonPlayerArrived)
            showHolder();
        return false;
    }

    void showHolder()
    {
        // The order matters: it gives 0, 1 and 2, the values compared with getSex().
        enum Sex { Nobody, Male, Female };
        const auto* arena = DB::handler<DB::IArenaHandler>();
        showCtrlById(ArenaDragon::Mark, arena->getSex() != Nobody);
        // Without a holder only the mark is hidden; name and figures stay as they were.
        if (arena->getSex() == Nobody)
            return;
        setLabelString(ArenaDragon::Name, arena->getNickName());
        showCtrlById(ArenaDragon::Man, arena->getSex() == Male);
        showCtrlById(ArenaDragon::Woman, arena->getSex() == Female);
    }
};

} // namespace

REGISTER_LAYER("ArenaDragon", ArenaDragonLayer)

} // namespace UI

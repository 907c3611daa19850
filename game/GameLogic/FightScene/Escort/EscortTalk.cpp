/*
 * Shows a speech bubble at one of the player's cards when the escort handler reports the start
 * talk, and closes at a touch. The talk type is asked for anew at the touch, so a touch does
 * nothing once the type has changed. An accepted touch sends its message before the layer is
 * removed.
 */
#include "names/EscortTalk.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Escort.h"

namespace UI {

namespace {

// The card that is escorted speaks before the first wave, from its place on the battlefield.
class EscortTalkLayer : public ModelLayerBase {
    enum { StartTalk = 1 };

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setTouchFlag(true);
        if (escort_->onGetEscortTalkType() == StartTalk)
            onShowEscortStartTalk();
    }

    void onShowEscortStartTalk()
    {
        // Above the card, as far to the side as there is room.
        static constexpr engine::Point places[] = { { 210, 470 }, { 320, 470 }, { 430, 470 }, { 210, 314 },
            { 320, 314 }, { 430, 314 } };
        // The position picks one of six bubble places. From 6 upwards there is none, so neither
        // text nor bubble is set, yet the layer still closes at a touch.
        const unsigned char place = DB::handler<DB::IFightHandler>()->getFriendFightCardPos();
        if (place >= std::size(places))
            return;
        const DB::EscortDest* destination = escort_->GetEscortDestById(escort_->GetEscortDestPlace());
        setLabelString(EscortTalk::Speech,
            DB::text(Texts::EscortStartTalk, destination ? DB::text(destination->row.nameId()) : ""));
        getControllById(EscortTalk::Bubble)->setPosition(places[place]);
        showCtrlById(EscortTalk::Bubble, true);
    }

    void onLayerTouched() override
    {
        if (escort_->onGetEscortTalkType() != StartTalk)
            return;
        notifyMsg(EscortTalkTouched, this);
        destroyMyself();
    }

    DB::IEscortHandler* escort_ = DB::handler<DB::IEscortHandler>();
};

} // namespace

REGISTER_LAYER("EscortTalk", EscortTalkLayer)

} // namespace UI

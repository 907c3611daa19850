/*
 * Shows one of five messages of the camp war, chosen by the mode given to onLayerShow. Two of them
 * ask whether to join a camp and offer Agree and Cancel; the others only have a button to leave.
 * Agreeing sends the choice to the server and tells the other layers.
 */
#include "names/WarFieldTip.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Camp.h"
#include "names/texts/Join.h"
#include "names/texts/War.h"

namespace UI {

namespace {

// Whether the player joins a camp, and what the war has to tell him.
class WarFieldTipLayer : public ModelLayerBase {
    // The values count twice: they index the messages below, and the first two are sent as camp
    // numbers. Their order can't be changed alone.
    enum Mode { JoinCamp1 = 1, JoinCamp2, Camp1IsFull, Camp2IsFull, IsOver };

    void onLayerShow(engine::Object* mode, engine::Object*) override
    {
        // Modes start at 1, so entry 0 is only a filler. Mode 4, for example, picks Camp2Full.
        static constexpr unsigned messages[] = { 0, Texts::JoinCamp1Ask, Texts::JoinCamp2Ask,
            Texts::Camp1Full, Texts::Camp2Full, Texts::WarReset };
        mode_ = engine::intOf(mode);
        // Keeps the index inside the table; for another mode the controls are left as they are.
        if (mode_ < JoinCamp1 || mode_ > IsOver)
            return;
        setLabelString(WarFieldTip::Message, DB::text(messages[mode_]));
        const bool asks = mode_ == JoinCamp1 || mode_ == JoinCamp2;
        showCtrlById({ WarFieldTip::Agree, WarFieldTip::Cancel }, asks);
        showCtrlById(WarFieldTip::Leave, !asks);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case WarFieldTip::Agree:
            join();
            // The layer may go only after join, which still reads the mode.
            return destroyMyself();
        case WarFieldTip::Leave:
            return mode_ == IsOver ? showUI(PageCenterMenu) : close();
        }
    }

    void join() const
    {
        DB::handler<DB::IActivityHandler>()->requestChooseTeam(static_cast<unsigned char>(mode_));
        notifyMsg(mode_ == JoinCamp1 ? Camp1Chosen : Camp2Chosen);
    }

    int mode_ = 0;
};

} // namespace

REGISTER_LAYER("WarFieldTip", WarFieldTipLayer)

} // namespace UI

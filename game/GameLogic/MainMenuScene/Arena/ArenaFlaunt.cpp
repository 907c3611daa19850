/*
 * Sends one of four boasts to the server and closes itself with a short text once the notice is
 * confirmed.
 */
#include "names/ArenaFlaunt.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Flaunted.h"

namespace UI {

namespace {

// The whole server hears what the player is proud of.
class ArenaFlauntLayer : public ModelLayerBase {
    void onButtonClicked(ControlId id, const char*, int) override
    {
        unsigned char kind = 0;
        // The place in this list is the number that is sent: Power 1, Place 2, Rank 3, Guards 4.
        // Another order would announce the wrong thing, and a button outside the list sends
        // nothing.
        for (const ControlId button :
            { ArenaFlaunt::Power, ArenaFlaunt::Place, ArenaFlaunt::Rank, ArenaFlaunt::Guards }) {
            ++kind;
            if (id != button)
                continue;
            DB::handler<DB::IArenaHandler>()->requestFlauntNotice(kind);
            // All four are locked, not just the one pressed, so a second boast can't follow before
            // the first is confirmed.
            lockUntil({ ArenaFlaunt::Power, ArenaFlaunt::Place, ArenaFlaunt::Rank, ArenaFlaunt::Guards },
                { DB::ArenaNoticeSent });
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::ArenaNoticeSent) {
            screens().showMovingText(DB::text(Texts::Flaunted));
            close();
        }
        return false;
    }
};

} // namespace

REGISTER_LAYER("ArenaFlaunt", ArenaFlauntLayer)

} // namespace UI

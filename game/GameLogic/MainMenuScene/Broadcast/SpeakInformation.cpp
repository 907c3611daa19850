/*
 * Lists the broadcasts that the system handler keeps after they have been shown. The page holds no
 * copy: the list asks for the count and fetches each message by its row, and a new broadcast
 * reloads it.
 */
#include "names/SpeakInformation.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// The broadcasts that the bar has shown, oldest first.
class ParadeMsgLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(SpeakInformation::List,
            { .count = [this] { return system_->GetParadeMsgOldCount(); },
                .fill = [this](KsTableViewCell& cell, int row) { showMessage(cell, row); },
                .empty = SpeakInformation::Nothing });
    }

    void showMessage(const KsTableViewCell& cell, int row) const
    {
        // The handler writes the message into this local object; its text is passed to the label
        // before the object goes away.
        DB::sysMsg message;
        system_->getParadeMsgOldAtIdx(message, row);
        cell.setLabelString(SpeakInformation::Text, message.text);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The count and the rows can both change with a new broadcast, so the whole list is read
        // again.
        if (msg->id == DB::MarqueeMsgArrived)
            reloadLists();
        return false;
    }

    DB::ISystemInfoHandler* system_ = DB::handler<DB::ISystemInfoHandler>();
};

} // namespace

REGISTER_LAYER("SpeakInformation", ParadeMsgLayer)

} // namespace UI

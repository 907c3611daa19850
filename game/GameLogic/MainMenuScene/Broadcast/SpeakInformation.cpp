#include "names/SpeakInformation.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// The broadcasts that the bar has shown, oldest first.
class ParadeMsgLayer : public ModelLayerBase {
    int GetTableViewCellsNumber(ControlId) override { return system_->GetParadeMsgOldCount(); }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        DB::sysMsg message;
        system_->getParadeMsgOldAtIdx(message, row);
        cell.setLabelString(SpeakInformation::Text, message.text);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::MarqueeMsgArrived)
            getTableViewById(SpeakInformation::List)->refreshVisibleCell();
        return false;
    }

    DB::ISystemInfoHandler* system_ = DB::handler<DB::ISystemInfoHandler>();
};

} // namespace

REGISTER_LAYER("SpeakInformation", ParadeMsgLayer)

} // namespace UI

/*
 * Shows the chosen successor once more and sends the transfer on Confirm. The member is read from
 * the guild handler, where the transfer page put him before opening this layer, both for the
 * display and for the request. The success message is handled by the transfer page, which also
 * leaves then.
 */
#include "names/ConsortiaTransferConfirm.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"

namespace Ids = ConsortiaTransferConfirm;

namespace UI {

namespace {

// The member who was chosen to lead the guild, once more.
class ConsortiaTransferConfirm : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        showPerson(*this, { .card = Ids::Card, .line = Ids::Heir }, guild_->getTransferChairmanData());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != Ids::Confirm)
            return;
        guild_->requestConsortiaTransferChairman(guild_->getTransferChairmanData().getUserGuid());
    }

    void askAnew() override { closeAfterLoss(*this); }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

REGISTER_LAYER("ConsortiaTransferConfirm", ConsortiaTransferConfirm)

} // namespace UI

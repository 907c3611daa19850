/*
 * Lets the leader pick his successor from the other members. The base class drives the page: it
 * requests a guild check when the page is shown, and on the answer either calls askForPeople() or
 * leaves. The list is therefore filled in two steps, first the check, then the members. The choice
 * is laid down in the guild handler, from where the confirming pop-up reads it.
 */
#include "names/ConsortiaTransfer.h"
#include "game/GameLogic/MainMenuScene/Consortia/LeadersPage.h"
#include "game/GameLogic/icons/MemberRow.h"
#include "names/texts/Guild.h"

namespace Ids = ConsortiaTransfer;

namespace UI {

namespace {

// The leader chooses who takes his place.
class ConsortiaTransfer : public LeadersPage {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Ids::Members,
            { .count = [this] { return static_cast<int>(members().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showRow(cell, members()[row]); },
                .id = [this](int row) { return members()[row].getUserGuid(); },
                .page = Ids::Page,
                .empty = Ids::Nobody });
    }

    // The base asks this at each answered guild check, so a leader who lost his post meanwhile is
    // led away.
    bool hasRight() const override { return guild_->checkTransferPermission(); }
    void askForPeople() override { guild_->requestConsortiaMembers(); }

    const std::vector<DB::ConsortiaMembersData>& members() const
    {
        // The player himself is left out, so he cannot hand the guild to himself.
        return guild_->getConsortiaMembersDataExceptSelf();
    }

    static void showRow(const KsTableViewCell& cell, const DB::ConsortiaMembersData& member)
    {
        showMember(cell, Ids::MemberControls, Ids::Post, member);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Ids::Back:
            return leavePage();
        case Ids::Look:
            return lookAt(members()[row]);
        case Ids::Choose:
            // The handler judges by the post of the chosen member. A refusal ends here, before the
            // earlier choice is replaced.
            if (!guild_->checkIsHoldChairman(members()[row].roleId))
                return screens().showMovingText(DB::text(Texts::GuildLeaderTooNew));
            // The choice has to be stored before the pop-up opens, because that reads it while it
            // is being installed.
            guild_->setTransferChairmanData(&members()[row]);
            return showLayer("ConsortiaTransferConfirm");
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::GuildMembersArrived)
            reloadLists();
        else if (msg->id == DB::GuildHandedOver) { // the question may be closed by now
            screens().showMovingText(DB::text(Texts::GuildHandedOver));
            leavePage();
        }
        // The base has to see each message too: without this call the guild check would go
        // unanswered and the members would never be requested.
        return LeadersPage::onReceiveNotifyMsg(msg);
    }
};

} // namespace

REGISTER_LAYER("ConsortiaTransfer", ConsortiaTransfer)

} // namespace UI

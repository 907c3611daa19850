/*
 * Lists those who applied to the guild and sends the player's yes or no to an application. The
 * answer under way is kept in answered_, where the handling of the reply finds it again. Then the
 * application is deleted from the handler's data, its row slides out, and a short text tells the
 * outcome.
 */
#include "names/ConsortiaApproval.h"
#include "game/GameLogic/MainMenuScene/Consortia/LeadersPage.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "names/texts/Approval.h"

namespace Ids = ConsortiaApproval;

namespace UI {

namespace {

// Who wants to join the guild: each is taken in or refused.
class ConsortiaApproval : public LeadersPage {
    enum Answer : std::uint8_t { Yes = 1, No = 2 };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(Ids::Applications,
            { .count = [this] { return static_cast<int>(applications().size()); },
                .fill = [this](
                            KsTableViewCell& cell, int row) { showApplication(cell, applications()[row]); },
                .id = [this](int row) { return applications()[row].applyId; },
                .page = Ids::Page,
                .empty = Ids::Nobody });
    }

    bool hasRight() const override { return guild_->checkApprovalPermission(); }
    void askForPeople() override { guild_->requestConsortiaApprovalList(); }

    const std::vector<DB::ConsortiaApprovalData>& applications() const
    {
        return guild_->getConsortiaApprovalData();
    }

    static void showApplication(const KsTableViewCell& cell, const DB::ConsortiaApprovalData& application)
    {
        showPerson(cell, Ids::PersonControls, application);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Ids::Back:
            return leavePage();
        case Ids::Look:
            return lookAt(applications()[row]);
        case Ids::Accept:
            return answer(row, Yes);
        case Ids::Refuse:
            return answer(row, No);
        }
    }

    void answer(int row, Answer answer)
    {
        // Keeps the application's id and not its row, as rows may shift before the reply comes.
        // The request is given the address of answered_, which as a member outlives this call.
        answered_ = { applications()[row].applyId, answer };
        guild_->requestConsortiaApprovalProcess(&answered_);
        // Both buttons are locked, since a second answer would overwrite answered_ while the first
        // reply is still to come.
        lockUntil({ Ids::Accept, Ids::Refuse }, { DB::GuildApplicationDone, DB::GuildApplicationRefused });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildApplicationDone:
            onAnswered(answered_.oper == Yes ? Texts::ApprovalYes : Texts::ApprovalNo);
            break;
        case DB::GuildApplicationRefused:
            onAnswered(Texts::ApprovalFailed);
            break;
        case DB::GuildApplicationsArrived:
            reloadLists();
            break;
        }
        return LeadersPage::onReceiveNotifyMsg(msg);
    }

    // Whatever came of it, the application is gone.
    void onAnswered(unsigned text)
    {
        // The id is removed from the data first, then its row from view; slideOut is given the
        // same applyId by which setList names the rows.
        guild_->onDeleteApprovalId(answered_.id);
        screens().showMovingText(DB::text(text));
        slideOut(Ids::Applications, answered_.id);
    }

    // Written by answer and read when the reply arrives, so it must not change in between.
    DB::ConsortiaApprovalProcessData answered_;
};

} // namespace

REGISTER_LAYER("ConsortiaApproval", ConsortiaApproval)

} // namespace UI

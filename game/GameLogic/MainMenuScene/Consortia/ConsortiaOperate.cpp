/*
 * Offers handing over, appointing, approving and leaving, according to the rights that the guild
 * handler reports. The colours of the buttons and the answers to taps rest on the same permission
 * checks, so they have to be changed together. Most changes of page take two steps: a tap or a
 * message requests the members or the ranking, and the arrival of that data opens the page.
 * Whenever membership or post may have changed, a guild check is requested, and its answer either
 * redraws the page or leads away to the ranking.
 */
#include "names/ConsortiaOperate.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Guild.h"

namespace UI {

namespace {

// What can be done with the guild. A grey button can be tapped, and says why it is grey.
class ConsortiaManage : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        // The page is drawn at once from what is known, and drawn again when the answer to the
        // check arrives.
        showRights();
        guild_->requestConsortiaCheck(); // he may have got another post on another page
    }

    void showRights()
    {
        // Who may hand the guild over dissolves it instead of leaving it. The Leave button makes
        // the same distinction when it is tapped; if the two differed, the button would do
        // something other than it says.
        const bool leads = guild_->checkTransferPermission();
        const std::string leave = DB::text(leads ? Texts::GuildDismiss : Texts::GuildLeave);
        setLabelString(ConsortiaOperate::LeaveTitle, leave);
        setLabelString(ConsortiaOperate::Leave, leave);
        setLabelString(
            ConsortiaOperate::LeaveHint, DB::text(leads ? Texts::GuildDismissHint : Texts::GuildLeaveHint));
        onCheckPermissionToSetButtonGray();
    }

    bool hasGuild() const { return guild_->getCheckHaveData().haveGuild; }

    void onCheckPermissionToSetButtonGray()
    {
        const auto allow = [this](Id<KsButtonControll> button, bool allowed) {
            constexpr engine::Color gray{ 166, 166, 166 }, white{ 255, 255, 255 };
            // The button is tinted and stays enabled, so the tap still reaches onButtonClicked()
            // and mayDo() can explain.
            getButtonById(button)->setDefaultImgToHint(allowed ? white : gray);
        };
        allow(ConsortiaOperate::HandOver, hasGuild() && guild_->checkTransferPermission());
        allow(ConsortiaOperate::Appoint, hasGuild() && guild_->checkAppointViceChairmanPermission());
        allow(ConsortiaOperate::Applications, hasGuild() && guild_->checkApprovalPermission());
        allow(ConsortiaOperate::Leave, hasGuild());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case ConsortiaOperate::Back:
            // Nothing opens here yet. The members lead to the guild page and the ranking to the
            // ranking page, each when its message arrives.
            hasGuild() ? guild_->requestConsortiaMembers() : guild_->requestConsortiaRank();
            return;
        case ConsortiaOperate::HandOver:
            if (mayDo(
                    Texts::GuildHandOverNone, guild_->checkTransferPermission(), Texts::GuildHandOverLeader))
                showUI(PageConsortiaTransfer);
            return;
        case ConsortiaOperate::Appoint:
            if (mayDo(Texts::GuildAppointNone, guild_->checkAppointViceChairmanPermission(),
                    Texts::GuildAppointLeader))
                showUI(PageConsortiaAppointment);
            return;
        case ConsortiaOperate::Applications:
            if (!mayDo(Texts::GuildAppointNone, guild_->checkApprovalPermission(), Texts::GuildApproveLeader))
                return;
            // The list is requested first, and the layer opens on its arrival.
            guild_->requestConsortiaApprovalList();
            return openWith(id, DB::GuildApplicationsArrived, "ConsortiaApproval");
        case ConsortiaOperate::Leave:
            // Leaving needs no right, just a guild, so the defaults of mayDo() apply and its third
            // text is not used.
            if (!mayDo(Texts::GuildAppointNone))
                return;
            // The leader sends a dismissal, everybody else a departure. They are answered by
            // different messages, which both end in onLeft().
            return guild_->checkTransferPermission() ? guild_->requestConsortiaDismiss()
                                                     : guild_->requestConsortiaLeave();
        }
    }

    // Else one of the texts says why not.
    bool mayDo(unsigned withoutGuild, bool isAllowed = true, unsigned notAllowed = 0) const
    {
        // The missing guild is tested first: somebody with neither guild nor right reads the first
        // text alone. The result is true only if both tests pass, so a caller can go on without a
        // check of its own.
        if (!hasGuild())
            screens().showMovingText(DB::text(withoutGuild));
        else if (!isAllowed)
            screens().showMovingText(DB::text(notAllowed));
        return hasGuild() && isAllowed;
    }

    void askAnew() override { guild_->requestConsortiaCheck(); } // it may be left already

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildRankingArrived:
            showUI(PageConsortiaRank);
            break;
        case DB::GuildMembersArrived:
            showUI(PageConsortia);
            break;
        case DB::GuildNoticeArrived: // he may have another post
            guild_->requestConsortiaCheck();
            break;
        case DB::GuildLeft:
            onLeft(Texts::GuildLeft);
            break;
        case DB::GuildDismissed:
            onLeft(Texts::GuildDismissed);
            break;
        case DB::GuildDismissRefused:
            screens().showMovingText(DB::text(Texts::GuildDismissFailed));
            break;
        case DB::AnswerRefused:
            // A refusal carries the route of the request that failed, which is all that tells one
            // refusal from another.
            onRefused(engine::textOf(msg->obj1.get()));
            break;
        case DB::GuildChecked:
            // This closes the circle of all the checks requested here: with a guild the rights are
            // drawn anew, without one the ranking is requested and opens on arrival.
            if (hasGuild())
                showRights();
            else
                guild_->requestConsortiaRank();
            break;
        }
        return false;
    }

    // The guild may have expelled him meanwhile.
    void onRefused(const std::string& route) const
    {
        // A refusal on these two routes can mean that he is no longer a member. The check finds
        // out, and its answer takes him to the ranking if so. Refusals on other routes are ignored
        // here.
        if (route == "consortia.memberList" || route == "consortia.leave")
            guild_->requestConsortiaCheck();
    }

    void onLeft(unsigned text)
    {
        screens().showMovingText(DB::text(text));
        guild_->setConsortiaCheck(false);
        onCheckPermissionToSetButtonGray();
        // There is nothing left for him here, also when he has been away since he asked.
        const Cause none(0);
        // The arrival of the ranking closes the departure by opening its page.
        guild_->requestConsortiaRank();
    }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

REGISTER_LAYER("ConsortiaOperate", ConsortiaManage)

} // namespace UI

/*
 * Shows the player's guild with its members and lets those with the right expel others. Opening
 * the layer asks the handler for a check of his membership, and the reply GuildChecked decides
 * what follows. With a guild the members are requested, and their arrival reloads the list;
 * without one the ranking is requested, and its arrival opens that page. News about the guild
 * starts the same round again.
 */
#include "names/Consortia.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/GameLogic/icons/MemberRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Guild.h"

namespace UI {

namespace {

// The player's guild. Whoever leads it can expel those below him: a tap on a member offers it.
class ConsortiaOrganization : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Consortia::Members,
            { .count = [this] { return static_cast<int>(members().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showRow(cell, members()[row]); },
                .id = [this](int row) { return members()[row].getUserGuid(); },
                .page = Consortia::Page });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        showOwn();
    }

    // Runs at installing and again after a check, a new list of members or an expulsion, because
    // the player's own post and with it his rights may have changed.
    void showOwn()
    {
        setLabelString(Consortia::Name, guild_->getCheckHaveData().name);
        enableCtrlById(Consortia::Notice, guild_->checkModifyConsortiaNoticePermission());
        showCtrlById(Consortia::ExpelHint, guild_->checkFirePermission());
    }

    void onUnInstall() override
    {
        enableCtrlById(Consortia::Notice, false); // closes the keyboard
        UILayerBase::onUnInstall();
    }

    void onLayerShow(engine::Object* first, engine::Object* second) override
    {
        UILayerBase::onLayerShow(first, second);
        guild_->requestConsortiaCheck(); // he may have been expelled while he was elsewhere
    }

    // Nobody takes a notice yet.
    void onEditBoxEditingDidEnd(ControlId) override
    {
        if (getEditBoxById(Consortia::Notice)->getContent().empty())
            return;
        setLabelString(Consortia::Notice, "");
        screens().showMovingText(DB::text(Texts::GuildNotice));
    }

    const std::vector<DB::ConsortiaMembersData>& members() const { return guild_->getConsortiaMembersData(); }

    static void showRow(const KsTableViewCell& cell, const DB::ConsortiaMembersData& member)
    {
        showMember(cell, Consortia::MemberControls, Consortia::Post, member);
        // Cells are used again for other rows, so an offer made in a cell is taken back whenever
        // it is filled. Else the button could stand beside a member who was not tapped.
        offerToExpel(cell, false);
    }

    static void offerToExpel(const KsTableViewCell& cell, bool offers)
    {
        // Button and post take turns, so one of the two is shown and the other hidden.
        cell.showCtrlById(Consortia::Expel, offers);
        cell.showCtrlById(Consortia::Post, !offers);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Consortia::Back:
            return showUI(PageCenterMenu);
        case Consortia::Ranking:
            guild_->requestConsortiaRank();
            return lockUntil(Consortia::Ranking, { DB::GuildRankingArrived });
        case Consortia::Manage:
            return showUI(PageConsortiaOperate);
        case Consortia::Look:
            return lookAt(members()[row]);
        case Consortia::Choose:
            return onMemberTapped(row);
        case Consortia::Expel:
            guild_->requestConsortiaExpelMember(members()[row].getUserGuid());
            return lockUntil(Consortia::Expel, { DB::GuildMemberExpelled });
        }
    }

    void onMemberTapped(int row)
    {
        // Two questions: may the player expel at all, and does his post allow it for this member's
        // role. If not, the tap does nothing.
        if (!guild_->checkFirePermission() || !guild_->compareFirePermission(members()[row].roleId))
            return;
        // The button appears under the finger: who taps twice shall expel nobody.
        constexpr float pause = 0.5f;
        const KsTableViewCell* cell = getTableViewById(Consortia::Members)->cellAtIndex(row);
        KsButtonControll* expel = cell->getButtonById(Consortia::Expel);
        // A second tap on the same member takes the offer back.
        offerToExpel(*cell, !expel->getCtrlIsVisible());
        expel->setCtrlIsEnable(false);
        // The action runs on the very button whose pointer it holds, and enables it again after
        // half a second.
        expel->run(engine::sequence(
            { engine::delay(pause), engine::call(expel, [expel] { expel->setCtrlIsEnable(true); }) }));
    }

    void askAnew() override { guild_->requestConsortiaCheck(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildRankingArrived:
            showUI(PageConsortiaRank);
            break;
        case DB::GuildMemberExpelled:
            screens().showMovingText(DB::text(Texts::GuildExpelled));
            [[fallthrough]];
        case DB::GuildMembersArrived:
            showOwn();
            reloadLists();
            break;
        case DB::GuildNoticeArrived: // somebody came, left or has another post, perhaps the player himself
            // Asks for the check and not for the members, because he may no longer have a guild to
            // list.
            guild_->requestConsortiaCheck();
            break;
        case DB::GuildChecked:
            showOwn();
            guild_->getCheckHaveData().haveGuild ? guild_->requestConsortiaMembers()
                                                 : guild_->requestConsortiaRank();
            break;
        }
        return false;
    }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

REGISTER_LAYER("Consortia", ConsortiaOrganization)

} // namespace UI

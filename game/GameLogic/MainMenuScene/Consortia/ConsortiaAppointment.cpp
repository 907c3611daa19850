/*
 * Lets the player mark up to five members and sends their user ids in one request to make them
 * deputies. A tap goes to choose, which changes chosen_ and then redraws rows and count from it. A
 * new list of members first prunes chosen_, and a successful appointment leaves the page. Every
 * notification is also passed on to LeadersPage.
 */
#include "names/ConsortiaAppointment.h"
#include "game/GameLogic/MainMenuScene/Consortia/LeadersPage.h"
#include "game/GameLogic/icons/MemberRow.h"
#include "names/texts/Appoint.h"
#include "names/texts/Guild.h"

#include <algorithm>

namespace Ids = ConsortiaAppointment;

namespace UI {

// Kept by the row buttons: at five chosen, showRow disables Choose for the rest, while the chosen
// stay enabled so that one can be given up for another.
constexpr std::size_t mostChosen = 5;

namespace {

// The leader chooses members who shall be his deputies.
class ConsortiaAppointment : public LeadersPage {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Ids::Members,
            { .count = [this] { return static_cast<int>(members().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showRow(cell, members()[row]); },
                .id = [this](int row) { return members()[row].getUserGuid(); },
                .empty = Ids::Nobody });
        showCount();
    }

    bool hasRight() const override { return guild_->checkAppointViceChairmanPermission(); }
    void askForPeople() override { guild_->requestConsortiaMembers(); }

    const std::vector<DB::ConsortiaMembersData>& members() const
    {
        return guild_->getConsortiaMembersDataExceptSelf();
    }
    bool isChosen(const DB::ConsortiaMembersData& member) const
    {
        return std::ranges::count(chosen_, member.getUserGuid()) > 0;
    }

    void showRow(const KsTableViewCell& cell, const DB::ConsortiaMembersData& member) const
    {
        showMember(cell, Ids::MemberControls, Ids::Post, member);
        cell.showCtrlById(Ids::Mark, member.roleId == DB::ViceChairman || isChosen(member));
        cell.enableCtrlById(Ids::Choose, chosen_.size() < mostChosen || isChosen(member));
    }

    void showCount()
    {
        setLabelString(Ids::Chosen, DB::text(Texts::GuildChosen, chosen_.size(), mostChosen));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Ids::Back:
            return leavePage();
        case Ids::Look:
            return lookAt(members()[row]);
        case Ids::Choose:
            return choose(members()[row]);
        case Ids::Appoint:
            return guild_->requestConsortiaAppointViceChairman(chosen_);
        }
    }

    void choose(const DB::ConsortiaMembersData& member)
    {
        if (member.roleId == DB::Newcomer)
            return screens().showMovingText(DB::text(Texts::AppointTooNew));
        if (member.roleId == DB::ViceChairman)
            return screens().showMovingText(DB::text(Texts::AppointAlready, member.getNickName()));
        // erase gives the number removed, so a tap toggles: from 7 and 9, a tap on 9 leaves 7, and
        // the next brings 9 back.
        if (std::erase(chosen_, member.getUserGuid()) == 0)
            chosen_.push_back(member.getUserGuid());
        // All rows, not just the tapped one: the fifth choice disables the others, and giving one
        // up enables them.
        reloadLists();
        showCount();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildVicesAppointed:
            screens().showMovingText(DB::text(Texts::AppointDone));
            leavePage();
            break;
        case DB::GuildMembersArrived:
            // Drops whoever has left the guild or has become a deputy meanwhile, so that he
            // neither takes up one of the five places nor is sent. This must come before the rows
            // and the count are drawn from chosen_.
            std::erase_if(chosen_, [this](unsigned userId) {
                return std::ranges::none_of(members(), [userId](const DB::ConsortiaMembersData& member) {
                    return member.getUserGuid() == userId && member.roleId != DB::ViceChairman;
                });
            });
            reloadLists();
            showCount();
            break;
        }
        return LeadersPage::onReceiveNotifyMsg(msg);
    }

    std::vector<unsigned> chosen_; // by their user ids
};

} // namespace

REGISTER_LAYER("ConsortiaAppointment", ConsortiaAppointment)

} // namespace UI

#include "names/FightFriend.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Post.h"

namespace UI {

namespace {

// The other members of the player's guild, as they were when the page opened.
class InviteComrades : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(FightFriend::Comrades,
            { .count = [this] { return static_cast<int>(comrades_.size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showComrade(cell, comrades_[row]); },
                .page = FightFriend::Page,
                .empty = FightFriend::Nobody });
    }

    static std::string postOf(const DB::ConsortiaMembersData& member)
    {
        constexpr unsigned lowest = Texts::PostNewcomer - Texts::PostLeader + 1;
        return member.roleId >= DB::Chairman && member.roleId <= lowest
            ? DB::text(Texts::PostLeader + member.roleId - DB::Chairman)
            : "";
    }

    static void showComrade(const KsTableViewCell& cell, const DB::ConsortiaMembersData& comrade)
    {
        showPerson(cell,
            { .card = FightFriend::ComradeCard,
                .stars = FightFriend::ComradeStars,
                .name = FightFriend::ComradeName,
                .rank = FightFriend::ComradeRank,
                .man = FightFriend::ComradeMan,
                .woman = FightFriend::ComradeWoman },
            comrade);
        cell.setLabelString(FightFriend::ComradeGuild, postOf(comrade));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case FightFriend::Back:
            return showUI(PageCenterMenu);
        case FightFriend::Look:
            return lookAt(comrades_[row]);
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::OtherPlayerArrived)
            showLayer("OtherPlayer");
        return false;
    }

    const std::vector<DB::ConsortiaMembersData> comrades_ =
        DB::handler<DB::IConsortiaHandler>()->getConsortiaMembersDataExceptSelf();
};

} // namespace

REGISTER_LAYER("FightFriend", InviteComrades)

} // namespace UI

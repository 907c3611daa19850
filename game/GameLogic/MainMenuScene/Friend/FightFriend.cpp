/*
 * Lists the player's guild comrades and passes the one whose row is clicked to lookAt. The rows
 * come from a vector filled once, so row numbers keep their meaning while the page is open.
 */
#include "names/FightFriend.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/GameLogic/icons/MemberRow.h"
#include "game/UILayer/Screen.h"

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

    static void showComrade(const KsTableViewCell& cell, const DB::ConsortiaMembersData& comrade)
    {
        showMember(cell, FightFriend::ComradeControls, FightFriend::ComradeGuild, comrade);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case FightFriend::Back:
            return showUI(PageCenterMenu);
        case FightFriend::Look:
            // The row is used as an index without a check; it fits because the list takes its
            // count from the same unchanging vector.
            return lookAt(comrades_[row]);
        }
    }

    // Filled while the layer is being built, so it is ready before onInit hands the count to the
    // list.
    const std::vector<DB::ConsortiaMembersData> comrades_ =
        DB::handler<DB::IConsortiaHandler>()->getConsortiaMembersDataExceptSelf();
};

} // namespace

REGISTER_LAYER("FightFriend", InviteComrades)

} // namespace UI

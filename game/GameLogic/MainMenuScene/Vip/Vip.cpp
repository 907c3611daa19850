/*
 * Presents a paged list in which the page number is the VIP level, with page 0 as the
 * introduction. showLevel fills a page from the level's table row and works out whether its gift
 * is taken, out of reach or ready. Pressing the take button sends a request, and the page changes
 * once VipGiftTaken or PlayerChanged comes back. The taken gifts are then handed to the gain
 * handler before the "Gain" layer opens.
 */
#include "names/Vip.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Vip/VipPrivileges.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/TakeButton.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Vip.h"

#include <cmath>

namespace UI {

constexpr float swipe = 20;
constexpr engine::Point nudge{ 2, 2 };
constexpr float nudgeSeconds = 0.2f;

namespace {

// An introduction, then a page for each VIP level: what it brings, and a gift that can be taken once.
class VipMallLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // One page more than there are levels, for the introduction.
        setList(Vip::Levels,
            { .count = [] { return 1 + int(DB::highestVipLevel); },
                .fill = [this](KsTableViewCell& cell, int page) { showLevel(cell, page); },
                .dots = Vip::Dot });
    }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        reloadLists();
        if (const unsigned level = DB::player().getVipLevel(); level > 0)
            showTableViewCellAtIndex(Vip::Levels, static_cast<int>(level) - 1, true);
    }

    // The pages turn more easily than elsewhere.
    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override
    {
        const float way = touch.now.x - touch.start.x;
        // The direction is true for a drag of -30 and false for +30. Drags of up to 20 give the
        // opposite, false for -10 and true for +10, so a short drag does not turn the page the way
        // a long one would. No movement does nothing.
        if (way != 0)
            onSetPageGroup((std::abs(way) > swipe) == (way < 0), Vip::Levels,
                getTableViewById(Vip::Levels)->list().viewSize().width);
    }

    ControlId getTableViewCellCtrlId(ControlId, int page) override
    {
        return page == 0 ? Vip::Introduction : Vip::Level;
    }

    static bool isTaken(unsigned level)
    {
        return std::ranges::count(DB::PlayerInfo::m_vipGiftList, level) > 0;
    }

    void showLevel(KsTableViewCell& cell, int page)
    {
        const auto level = static_cast<unsigned>(page);
        const auto row = vipSystemDataBase::find(level);
        // The introduction has no privileges or gifts to fill, and its cell has a different
        // control from the level pages.
        if (level == 0 || !row)
            return;
        for (int i = 0; i < vipPrivileges; ++i) {
            const auto privilege = static_cast<VipPrivilege>(i);
            cell.showCtrlById(Vip::Privilege[i], hasPrivilege(row, privilege));
            cell.setLabelString(Vip::PrivilegeText[i], textOf(row, privilege));
        }
        cell.setLabelString(Vip::Name, DB::text(Texts::VipNumber, level));
        cell.setLabelString(Vip::GiftTitle, DB::text(Texts::VipGiftOf, level));
        cell.setLabelString(Vip::Requirement,
            level == 1 ? DB::text(Texts::VipAnyRecharge)
                       : DB::text(Texts::VipRequirement, row.needRecharge(), level));
        showThings(cell, { .icon = Vip::Gift, .line = Vip::GiftName, .frame = Vip::GiftFrame },
            DB::thingsOf(row.levelGifts()));

        // Taken is tested first, then the level. At VIP 3 an untaken gift of level 2 or 3 is
        // Ready, and that of level 4 is NotYet.
        const PrizeState state = isTaken(level)  ? PrizeState::Taken
            : DB::player().getVipLevel() < level ? PrizeState::NotYet
                                                 : PrizeState::Ready;
        showTakeButton(cell, Vip::Take, state, Vip::TakeLater);
        showNudge(*cell.getControllById(Vip::Nudge), state == PrizeState::Ready);
    }

    static void showNudge(KsControllBase& control, bool show)
    {
        // Cells are filled again on each refresh. Leaving early when nothing changes keeps a
        // running motion from being restarted or doubled.
        if (control.visible() == show)
            return;
        control.setVisible(show);
        control.stopActions();
        if (show)
            control.run(engine::repeatForever(engine::sequence({ engine::moveBy(nudgeSeconds, nudge),
                engine::moveBy(nudgeSeconds, engine::Point{} - nudge) })));
    }

    void onButtonClicked(ControlId id, const char*, int level) override
    {
        // The row of the button is the page number and so the level itself, with nothing to add. A
        // gift that was already taken gives no message here.
        if (id == Vip::TakeLater && DB::player().getVipLevel() < static_cast<unsigned>(level))
            screens().showMovingText(DB::text(Texts::VipTooLow));
        // Room in the bags is checked before the request goes out, and only for the take button.
        if (id != Vip::Take || !hasRoomInBags())
            return;
        players_->requestVipSystem(level);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::PlayerChanged)
            getTableViewById(Vip::Levels)->refreshVisibleCell();
        if (msg->id != DB::VipGiftTaken)
            return false;
        const auto level = static_cast<unsigned>(engine::intOf(msg->obj1.get()));
        // The gains are handed over before "Gain" is opened, so they are there when it shows.
        DB::handler<DB::ICommonGainHandler>()->addCommonGainData(
            DB::thingsOf(vipSystemDataBase::find(level).levelGifts()));
        showLayer("Gain");
        getTableViewById(Vip::Levels)->refreshVisibleCell();
        notifyMsg(VipGiftSeen, this);
        return false;
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

REGISTER_LAYER("Vip", VipMallLayer)

} // namespace UI

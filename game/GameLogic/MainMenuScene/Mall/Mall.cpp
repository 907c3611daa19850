/*
 * Runs the mall page: it makes four tabs, lets each fill the rows of its own list and keeps at
 * most one of them open. Showing the page sets the mall flag in the handler first and opens the
 * chosen tab a moment later; onTablistSelected makes the old tab leave before the new one enters.
 * A message goes to the closed tabs as hearLate, then the page does its own part, and the open tab
 * gets it last through hear. Once the flag falls, delayed openings are dropped and only hearLate
 * and the opening of the lottery still get through.
 */
#include "names/Mall.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "names/texts/Coming.h"
#include "names/texts/Rank.h"
#include "names/texts/Recharge.h"

namespace UI {

// The bottom menu comes back only if the page at position 0 lists it among its parts. The lottery
// hides that menu while one board stands alone and calls this when the board is left.
void showBarOfPage()
{
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    if (std::ranges::count(pages.getUI(pages.getUIByPos(0)), "BottomMenu") > 0)
        LayerBase::showLayer("BottomMenu");
}

constexpr int overTheLists = 100;
// Gold has to be above this to count as plenty: 1999 is still shown as scarce, 2000 is not.
constexpr unsigned littleGold = 1999;

namespace {

// The mall. What a tab sells stands in a file of its own; the page switches between them, and has what they
// share. It stays in memory when the player leaves, and hears nothing then.
class MallLayer : public MallPage {
    // The callbacks hold a reference to a slot of tabs_, not a copy of the pointer, so the slots
    // must stay where they are as long as the lists ask for rows. The loops over tabs_ follow the
    // pointers unchecked, so a new tab number up to MallTopUps needs its tab made here.
    void onInit() override
    {
        UILayerBase::onInit();
        tabs_[MallLottery] = makeLotteryTab(*this);
        tabs_[MallChests] = makeChestTab(*this);
        tabs_[MallOffers] = makeMallOffers(*this);
        tabs_[MallTopUps] = makeTopUpTab(*this);
        for (const auto& each : tabs_)
            setList(each->list(),
                { .count = [&each] { return each->rows(); },
                    .fill = [&each](KsTableViewCell& cell, int row) { each->fill(cell, row); },
                    .id = [&each](int row) { return each->idAt(row); } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onDealWithLotteryOpen();
        mall_->onRequestFanliGetState();
        getControllById(Mall::Header)->setZ(overTheLists);
    }

    // The first argument is the tab; the second one brings the offers of a recharge into view.
    void onLayerShow(engine::Object* tab, engine::Object* place) override
    {
        constexpr float moment = 0.05f;
        // This comes before the delayed opening, because openTab and onTablistSelected do nothing
        // while the flag is down.
        mall_->SetIsInMall(true);
        showGold();
        onRunUpDownOpenAction();
        int index = tab ? engine::intOf(tab) : MallLottery;
        if (index < 0 || index >= static_cast<int>(std::size(tabs_)))
            index = MallLottery;
        // A shut lottery gives way to the chests, also when no tab was asked for or its number was
        // out of range, since both of these end up at MallLottery first.
        if (index == MallLottery && !mall_->getLotteryOpenState())
            index = MallChests;
        scrolls_ = place && engine::intOf(place) == 2;
        // If the player leaves within this moment, openTab finds the mall flag down and opens
        // nothing.
        delayToCallFun(moment, { this, [this, index] { openTab(index); } });
        crediting_.start(1, [this](float) { tellOfCredit(); });
    }

    void onLayerHide() override
    {
        crediting_.stop();
        // The open tab leaves while the mall flag is still up; the flag falls only after its
        // clean-up is done.
        InitTabList();
        mall_->SetIsInMall(false);
    }

    // --- Tabs ---------------------------------------------------------------------------------------------

    void openTab(int index)
    {
        if (mall_->IsInMall())
            tablistSelected(Mall::Tabs, index);
    }

    // Null before the first tab is opened and again after InitTabList, so code that can run at
    // such times has to check it.
    MallTab* tab() const { return currentTab_ >= 0 ? tabs_[currentTab_].get() : nullptr; }

    void InitTabList()
    {
        // The tab has to leave before currentTab_ is reset, because tab() finds nothing
        // afterwards. All lists are then hidden, and enter starts from a page without one.
        if (tab())
            tab()->leave();
        currentTab_ = -1;
        for (const auto& each : tabs_)
            showCtrlById(each->list(), false);
    }

    void onTablistSelected(ControlId, int index, KsCheckButton&) override
    {
        // Choosing the open tab again changes nothing; without this it would leave and enter anew,
        // and the lottery would drop a draw that is being shown.
        if (index == currentTab_ || !mall_->IsInMall())
            return;
        InitTabList();
        currentTab_ = index;
        // This follows InitTabList, since leaving the chests clears the same flag.
        mall_->setIsInBoxLayer(index == MallChests);
        showCtrlById(Mall::ActivityHall, index == MallLottery);
        if (tab()->banner())
            IconParts::setPicture(getImageById(Mall::Banner), tab()->banner());
        tab()->enter();
    }

    MallTab* tabOf(ControlId table) const
    {
        for (const auto& each : tabs_)
            if (each->list() == table)
                return each.get();
        return nullptr;
    }

    // Works only for the lists of the tabs: tabOf gives null for any other table, and the result
    // is used at once.
    ControlId getTableViewCellCtrlId(ControlId table, int row) override { return tabOf(table)->rowAt(row); }

    void onHouseOpenActionCallBack() override { showOffers(); }

    // They wait for what stands before them.
    void showOffers()
    {
        constexpr int rowOfOffers = 5;
        // Row 5 exists only from six rows on. With fewer, scrolls_ stays set and the next call
        // tries again, for instance when notices or activities arrive.
        if (!scrolls_ || currentTab_ != MallTopUps || tab()->rows() <= rowOfOffers)
            return;
        // Cleared first, so that later messages don't pull the list away from where the player has
        // scrolled it.
        scrolls_ = false;
        showTableViewCellAtIndex(Mall::TopUps, rowOfOffers, true);
    }

    // --- What all tabs share ------------------------------------------------------------------------------

    void showGold()
    {
        const unsigned gold = DB::player().getGold();
        setLabelString(Mall::Gold, gold);
        getLabelById(Mall::Gold)->setColor(gold > littleGold ? plenty : scarce);
    }

    void onDealWithLotteryOpen()
    {
        // The two controls are opposites: while the tab is disabled, LotteryShut is visible and
        // answers a press with the text that it is coming soon.
        enableCtrlById(Mall::LotteryTab, mall_->getLotteryOpenState());
        showCtrlById(Mall::LotteryShut, !mall_->getLotteryOpenState());
    }

    // The gold of a payment comes by way of the server, whenever it is done.
    void tellOfCredit()
    {
        // Both flags must be up. endPayment lowers them, so the timer tells of each credit once.
        if (mall_->onGetRemindFlag() && mall_->onGetRemindSuccessFlag())
            endPayment(DB::text(Texts::RechargeArrived, mall_->onGetRemindData().coin));
    }

    void endPayment(const std::string& text)
    {
        if (!text.empty())
            screens().showMovingText(text);
        mall_->onSetRemindFlag(false);
        mall_->onSetRemindSuccessFlag(false);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Mall::Back:
            return leavePage();
        case Mall::LotteryShut:
            return screens().showMovingText(DB::text(Texts::ComingSoon));
        case Mall::BoardBack:
            return tab()->back();
        case Mall::ActivityHall:
            return showUI(PageActivityHall, "1");
        }
        if (tab())
            tab()->click(id, row);
    }

    void tell(const std::string& text) { screens().ShowMessageBox({ .content = text, .buttons = BoxClose }); }

    void askAnew() override
    {
        mall_->onRequestFanliGetState();
        if (tab())
            tab()->request();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::LotteryPageOpened)
            onDealWithLotteryOpen();
        for (const auto& each : tabs_)
            if (each.get() != tab())
                each->hearLate(*msg);
        if (!mall_->IsInMall())
            return false;
        MallTab::tellRefusal(*msg);
        switch (msg->id) {
        case PaymentDone:
            // The credit is told before the payment is ended, as endPayment lowers the flags that
            // tellOfCredit reads.
            tellOfCredit();
            endPayment({});
            break;
        case PaymentLeft:
            // The text is chosen before endPayment runs, while the flag still says whether a
            // payment is pending.
            endPayment(mall_->onGetRemindFlag() ? DB::text(Texts::RechargePending) : "");
            break;
        case DB::PlayerChanged:
            showGold();
            break;
        case DB::MallNoticeArrived:
        case DB::MallActivitiesArrived:
            if (tab())
                tab()->rearrange();
            showOffers();
            break;
        case DB::ActivityDescribed:
        case DB::NoticeDescribed:
            if (!isForOthers())
                tell(mall_->getActivityDes());
            break;
        case MallRankGiftSent:
            tell(DB::text(Texts::RankGiftSent));
            break;
        case MallTabWanted:
            openTab(engine::intOf(msg->obj1.get()));
            break;
        case MallChestsWanted:
            openTab(MallChests);
            break;
        }
        if (tab())
            tab()->hear(*msg);
        return false;
    }

    DB::IMallHandler* const mall_ = DB::handler<DB::IMallHandler>();
    std::unique_ptr<MallTab> tabs_[MallTopUps + 1];
    int currentTab_ = -1;
    bool scrolls_ = false;
    engine::Timer crediting_;
};

} // namespace

REGISTER_LAYER("Mall", MallLayer)

} // namespace UI

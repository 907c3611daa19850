/*
 * Runs a page with tabs for daily gifts, timed offers and news. The daily list and its badges are
 * drawn here from several handlers and from stamina_, while rows, clicks and messages of the
 * offers are passed on to offers_. onInstall() sends the requests, and onReceiveNotifyMsg()
 * redraws the parts that an answer touches. tab_ decides whether offers_ takes part in clicks,
 * messages and renewed requests.
 */
#include "names/ActivityHall.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/MainMenuScene/Activity/FreeStamina.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/NoticeColumn.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/GameLogic/sales/OfferTab.h"
#include "names/tables/DailyDataBase.h"
#include "names/texts/Countdown.h"
#include "names/texts/Event.h"
#include "names/texts/Login.h"
#include "names/texts/Need.h"
#include "names/texts/Stamina.h"

namespace UI {

constexpr const char* bubbles = "game_data/sprite/Tongyong3.sprite";
constexpr int bubble = 53;
// Used both for the hint in showEntry() and for the check in open(), so that the two agree.
constexpr unsigned homageLevel = 27;

namespace {

// What is on: gifts that a player can take every day, what is on sale for a time, and the news.
class ActivityHallLayer : public MallPage {
    enum Tab { DailyTab, OffersTab, NewsTab };
    // These values are at once rows of the daily list and ids in DailyDataBase. They begin at 1
    // because row 0 is the stamina: row 2 is LoginGifts and is looked up with find(2).
    enum Entry { Homage = 1, LoginGifts, DailyActivity, MonthCards, Challenges };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(ActivityHall::Daily,
            { .count = [] { return 1 + entries(); },
                .fill = [this](KsTableViewCell& cell,
                            int row) { row == 0 ? showStamina(cell) : showEntry(cell, row); },
                .tabs = ActivityHall::Tabs,
                .tab = DailyTab });
        setList(ActivityHall::Offers,
            { .count = [this] { return offers_->rows(); },
                .fill = [this](KsTableViewCell& cell, int row) { offers_->fill(cell, row); },
                .id = [this](int row) { return offers_->idAt(row); },
                .tabs = ActivityHall::Tabs,
                .tab = OffersTab });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        request();
        stamina_.ask();
        daily_->requestDailyActiveValueList();
        players_->onRequestLoginRewardShow();
        showBadges();
    }

    void request()
    {
        mall_->onRequestFanliGetState();
        system_->requestNewAdvertice();
    }

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        // Choosing the open tab again must not run enter() a second time. tab_ starts at -1, so
        // the first choice gets through.
        if (tab == tab_)
            return;
        // Runs while tab_ still names the old tab, so that each enter() is paired with a leave().
        if (tab_ == OffersTab)
            offers_->leave();
        tab_ = tab;
        if (tab_ == OffersTab)
            offers_->enter();
        showCtrlById(ActivityHall::News, tab_ == NewsTab);
    }

    ControlId getTableViewCellCtrlId(ControlId table, int row) override
    {
        if (table == ActivityHall::Offers)
            return offers_->rowAt(row);
        // The stamina has a cell layout of its own; showStamina() and showEntry() look for
        // different controls, so this choice must match the one in the fill function.
        return row == 0 ? ActivityHall::Stamina : ActivityHall::Entry;
    }

    // --- Gifts of the day ---------------------------------------------------------------------------------

    static int entries()
    {
        // Counts ids from 1 up to the first gap: with the ids 1, 2, 3 and 5 the result is 3. New
        // entries must therefore continue the sequence without a hole.
        int count = 0;
        while (DailyDataBase::find(static_cast<unsigned>(count + 1)))
            ++count;
        return count;
    }

    void showStamina(KsTableViewCell& cell) const
    {
        stamina_.show(cell, { ActivityHall::State, ActivityHall::Take, ActivityHall::TakeLater });
        // Hours, minutes and seconds: 3725 seconds give 3725 / 3600 = 1, 3725 / 60 % 60 = 2 and
        // 3725 % 60 = 5. Without time left, or when nothing can be taken, the usual times are
        // shown instead.
        cell.setLabelString(ActivityHall::Time,
            stamina_.canTake() && left_ > 0
                ? DB::text(Texts::Countdown, left_ / 3600, left_ / 60 % 60, left_ % 60)
                : DB::text(Texts::StaminaTimes));
    }

    void followStamina()
    {
        // Redraws cell 0 alone, since nothing else in the list depends on the countdown;
        // showStamina() then reads left_.
        stamina_.follow([this](unsigned seconds) {
            left_ = seconds;
            getTableViewById(ActivityHall::Daily)->updateCellAtIndex(0);
        });
    }

    // Tells whether an entry has something to collect. It drives the hint, its colour, the sparks
    // and the badge of the tab; entries other than these two never wait.
    bool waits(int entry) const
    {
        return (entry == LoginGifts && players_->getLoginRewardIsHave())
            || (entry == DailyActivity && daily_->hasBoxToOpen());
    }

    void showEntry(KsTableViewCell& cell, int row) const
    {
        constexpr engine::Color bright{ 168, 50, 40 }, plain{ 74, 44, 24 };
        const DailyDataBase entry = DailyDataBase::find(static_cast<unsigned>(row));
        cell.changeImageById(ActivityHall::Icon, entry.icon());
        cell.setLabelString(ActivityHall::Name, DB::text(entry.nameId()));
        // Only the hint shows that the entry is closed. The row can still be pressed, and open()
        // makes the check that counts.
        const bool isClosed = row == Homage && DB::player().getLevel() < homageLevel;
        cell.setLabelString(ActivityHall::Hint,
            isClosed ? DB::text(Texts::NeedPlayerLevel, homageLevel)
                     : DB::text(waits(row) ? Texts::EventReady : Texts::EventOpen));
        cell.getLabelById(ActivityHall::Hint)->setColor(waits(row) ? bright : plain);
        showSparkling(cell.getAnimationById(ActivityHall::Sparks), waits(row));
    }

    void open(int entry)
    {
        switch (entry) {
        case Homage:
            if (hasLevel(homageLevel, Texts::NeedPlayerLevel))
                showLayer("Chanbai");
            return;
        case LoginGifts:
            // Login gifts stay shut until the player has finished their guide; until then a moving
            // text is all that happens.
            if (!DB::handler<DB::IGuideHander>()->hasFinished(DB::guideOfLoginGifts))
                return screens().showMovingText(DB::text(Texts::LoginGiftLater));
            return showLayer("LoginAward");
        case DailyActivity:
            return showLayer("ActiveAward");
        case MonthCards:
            return showLayer("MonthCard");
        case Challenges:
            return showUI(PageActivity);
        }
    }

    void showBadges()
    {
        // Stamina is not an Entry, so waits() does not know it and it has to be asked separately.
        getSubScriptById(ActivityHall::DailyBadge)
            ->showNew(stamina_.canTake() || waits(LoginGifts) || waits(DailyActivity));
        getSubScriptById(ActivityHall::OffersBadge)->showNew(mall_->getShowBuyLimitTip());
    }

    // --- News ---------------------------------------------------------------------------------------------

    void writeNews()
    {
        constexpr int titleAndText = 0;
        constexpr float margin = 20;
        // The column is rebuilt from scratch, so the old one is detached before another is put in
        // the place of the same control.
        if (news_)
            news_->detach();
        news_ = NoticeColumn::inPlaceOf(*getControllById(ActivityHall::News));
        bool isEmpty = true;
        for (const DB::AdverticeData& notice : system_->getAdvertice(false)) {
            // A notice whose endDate equals the server time is still shown; it drops out one step
            // later. Skipped notices leave isEmpty untouched, so NoNews also appears when notices
            // exist but none qualifies.
            if (notice.type != titleAndText || notice.endDate < system_->getServerTime())
                continue;
            news_->skip(margin);
            news_->writeNews(notice, notice.titleFontSize, notice.fontSize);
            news_->skip(margin);
            news_->putIntoBubble(bubbles, bubble);
            isEmpty = false;
        }
        news_->finish();
        showCtrlById(ActivityHall::NoNews, isEmpty);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case ActivityHall::Back:
            return leavePage();
        case ActivityHall::Take:
        case ActivityHall::TakeLater:
            return stamina_.take();
        case ActivityHall::Open:
            return open(row);
        }
        // Reached by ids that the switch did not return on. They concern the offers, and row is a
        // row of that list, so they count only while its tab is open.
        if (tab_ == OffersTab)
            offers_->click(id, row);
    }

    void askAnew() override
    {
        request();
        // While another tab is open nothing is asked for the offers.
        if (tab_ == OffersTab)
            offers_->request();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Goes ahead of the switch, because the cases below draw from what stamina_ has just
        // heard.
        stamina_.hear(*msg);
        MallTab::tellRefusal(*msg);
        switch (msg->id) {
        // The cases build on each other: new stamina restarts the countdown, redraws the daily
        // rows and renews the badges; login gifts skip the countdown; a changed buying tip touches
        // the badges alone.
        case DB::CheeseArrived:
            followStamina();
            [[fallthrough]];
        case DB::LoginRewardsArrived:
        case DB::LoginRewardTaken:
        case DB::DailyBadge:
            getTableViewById(ActivityHall::Daily)->refreshVisibleCell();
            [[fallthrough]];
        case DB::BuyLimitTipChanged:
            showBadges();
            break;
        case DB::GameNoticesArrived:
            writeNews();
            break;
        case DB::MallNoticeArrived:
        case DB::MallActivitiesArrived:
            // Done whichever tab is open, unlike hear() below.
            offers_->rearrange();
            break;
        case DB::ActivityDescribed:
        case DB::NoticeDescribed:
            if (!isForOthers())
                screens().ShowMessageBox({ .content = mall_->getActivityDes(), .buttons = BoxClose });
            break;
        }
        // The cases above leave with break, not return, so that the offers also hear messages
        // already handled there.
        if (tab_ == OffersTab)
            offers_->hear(*msg);
        return false;
    }

    DB::IMallHandler* const mall_ = DB::handler<DB::IMallHandler>();
    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    DB::IDailyActiveValueHandler* const daily_ = DB::handler<DB::IDailyActiveValueHandler>();
    DB::ISystemInfoHandler* const system_ = DB::handler<DB::ISystemInfoHandler>();
    // Gets the control ids of this page, so that the tab can fill its rows here. The list
    // functions set in onInit() call into it, so it has to live as long as the page.
    const std::unique_ptr<MallTab> offers_ = makeOfferTab(*this,
        { .list = ActivityHall::Offers,
            .good = ActivityHall::Offer,
            .notice = { ActivityHall::Notice, ActivityHall::NoticeControls },
            .ranking = { ActivityHall::Rebate, ActivityHall::RebatePeriod, ActivityHall::RebateMore,
                ActivityHall::PrizePlace,
                { .icon = ActivityHall::PrizeIcon,
                    .name = ActivityHall::PrizeName,
                    .count = ActivityHall::PrizeCount },
                ActivityHall::RebateTake, ActivityHall::RebateTakeText, 0, 0, 1 } },
        ActivityHall::OfferControls,
        { ActivityHall::RebateTotalText, ActivityHall::RebateTotal, ActivityHall::RebateTier }, true);
    FreeStamina stamina_;
    unsigned left_ = 0; // seconds in which the stamina can be taken
    engine::RefPtr<NoticeColumn> news_;
    // -1 stands for no tab chosen yet.
    int tab_ = -1;
};

} // namespace

REGISTER_LAYER("ActivityHall", ActivityHallLayer)

} // namespace UI

#include "names/ActivityHall.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Countdown.h"
#include "names/texts/Event.h"
#include "names/texts/Login.h"
#include "names/texts/Need.h"
#include "names/texts/Stamina.h"
#include "names/texts/Taken.h"

namespace UI {

namespace {

// What a player can take every day: first the stamina that is free at some hours, then the entries of the table.
class ActivityHallLayer : public UILayerBase {
    enum Entry { Homage = 1, LoginGifts, DailyActivity, MonthCards };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(ActivityHall::Daily,
            { .count = [] { return 1 + entries(); },
                .fill = [this](KsTableViewCell& cell,
                            int row) { row == 0 ? showStamina(cell) : showEntry(cell, row); } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        activities_->requestActivityCheese();
        players_->onRequestLoginRewardShow();
    }

    static int entries()
    {
        int count = 0;
        while (DailyDataBase::find(static_cast<unsigned>(count + 1)))
            ++count;
        return count;
    }

    ControlId getTableViewCellCtrlId(ControlId, int row) override
    {
        return row == 0 ? ActivityHall::Stamina : ActivityHall::Entry;
    }

    // --- Free stamina -------------------------------------------------------------------------------------

    bool canTake() const { return activities_->getIsOpen() && !activities_->getIsGet(); }

    void showStamina(KsTableViewCell& cell) const
    {
        cell.setLabelString(ActivityHall::State,
            DB::text(canTake()                 ? Texts::StaminaTake
                    : activities_->getIsOpen() ? Texts::Taken
                                               : Texts::StaminaWait));
        cell.setLabelString(ActivityHall::Time,
            canTake() ? DB::text(Texts::Countdown, left_ / 3600, left_ / 60 % 60, left_ % 60)
                      : DB::text(Texts::StaminaTimes));
        cell.enableCtrlById(ActivityHall::Take, canTake());
    }

    void followStamina()
    {
        if (!canTake())
            counting_.stop();
        else
            counting_.startFor(activities_->getLeftTime(), [this](unsigned seconds) {
                left_ = seconds;
                if (seconds == 0)
                    activities_->setIsOpen(false);
                getTableViewById(ActivityHall::Daily)->updateCellAtIndex(0);
            });
        getTableViewById(ActivityHall::Daily)->refreshVisibleCell();
    }

    // --- The entries --------------------------------------------------------------------------------------

    void showEntry(KsTableViewCell& cell, int row) const
    {
        const DailyDataBase entry = DailyDataBase::find(static_cast<unsigned>(row));
        cell.changeImageById(ActivityHall::Icon, entry.icon());
        cell.setLabelString(ActivityHall::Name, DB::text(entry.nameId()));
        cell.setLabelString(ActivityHall::Hint,
            row == LoginGifts && players_->getLoginRewardIsHave() ? DB::text(Texts::EventOpen) : "");
    }

    void open(int entry)
    {
        constexpr unsigned homageLevel = 27;
        switch (entry) {
        case Homage:
            if (hasLevel(homageLevel, Texts::NeedPlayerLevel))
                showLayer("Chanbai");
            return;
        case LoginGifts:
            if (!hasLearnt())
                return screens().showMovingText(DB::text(Texts::LoginGiftLater));
            return showLayer("LoginAward");
        case DailyActivity:
            return showLayer("ActiveAward");
        case MonthCards:
            return showLayer("MonthCard");
        }
    }

    bool hasLearnt() const
    {
        constexpr unsigned ofLoginGifts = 24;
        return std::ranges::count(players_->getNovicData(), ofLoginGifts, &DB::NovicInfo::step) > 0;
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        constexpr const char* offersOfMall = "2";
        switch (id) {
        case ActivityHall::Back:
            return showUI(PageCenterMenu);
        case ActivityHall::Offers:
            return showUI(PageMall, offersOfMall);
        case ActivityHall::Notices:
            return showUI(PageGameNotice);
        case ActivityHall::Take:
            activities_->requestActivityCheeseGet();
            return lockUntil(id, { DB::CheeseTaken });
        case ActivityHall::Open:
            return open(row);
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CheeseTaken:
            screens().showMovingText(DB::text(Texts::StaminaTaken));
            activities_->requestActivityCheese();
            break;
        case DB::CheeseArrived:
        case DB::LoginRewardsArrived:
            followStamina();
            break;
        }
        return false;
    }

    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    Countdown counting_;
    unsigned left_ = 0; // seconds in which the stamina can be taken
};

} // namespace

REGISTER_LAYER("ActivityHall", ActivityHallLayer)

} // namespace UI

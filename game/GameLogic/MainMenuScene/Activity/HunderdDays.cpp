/*
 * Lists a hundred login days with their gifts and shows the great gift apart from them. The state
 * of each day comes from the activity handler, and the gifts come from a table by day number.
 * Installing draws what is known and asks for the rewards. The list moves to the next open gift
 * once, now or when the first answer arrives. Taking remembers the day, so that the answer can put
 * the right gifts into the gain window.
 */
#include "names/HunderdDays.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/HunderedDaysDataBase.h"
#include "names/texts/Day.h"
#include "names/texts/Login.h"
#include "names/texts/Rank.h"
#include "names/texts/Taken.h"

#include <algorithm>

namespace UI {

// The great gift sits in the same table as the days, one behind the last, so giftsOf() serves
// both.
constexpr int days = 100, greatGift = 101;
constexpr float giftScale = 0.37f;

namespace {

// A gift for each of the first hundred days on which the player comes, and a great one behind the last.
class HunderedDaysLayer : public ModelLayerBase {
    // The numbers 0, 1 and 2 are compared with those in the handler's gift list, so the order
    // matters.
    enum State : unsigned { Closed, Taken, Ready };

    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(HunderdDays::Days,
            { .count = [] { return days; },
                .fill = [this](KsTableViewCell& cell, int row) { showDay(cell, row); } });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        showThings(*this, { .icon = HunderdDays::GreatGift, .count = HunderdDays::GreatCount },
            giftsOf(greatGift), giftScale, "x%d");
        showGreatGift();
        // With states already at hand the list is placed now. Otherwise the flag stays false, and
        // the first arrival does it.
        if (isPlaced_ = !days_->getGiftList().empty(); isPlaced_)
            showTableViewCellAtIndex(HunderdDays::Days, nextDay(), false);
        days_->requestHunderedReward();
    }

    static std::vector<DB::Thing> giftsOf(int day)
    {
        return DB::thingsOf(HunderedDaysDataBase::find(static_cast<unsigned>(day)).gifts());
    }

    unsigned stateOf(int row) const
    {
        const auto& states = days_->getGiftList();
        // Days beyond the known states count as closed: with 30 states, row 29 is the last with
        // one of its own, and row 30 is closed. Before the first answer this holds for every row.
        return row >= 0 && row < static_cast<int>(states.size()) ? states[static_cast<std::size_t>(row)]
                                                                 : unsigned(Closed);
    }

    // The first one whose gift was not taken.
    int nextDay() const
    {
        const auto& states = days_->getGiftList();
        // A closed day stops the search as well as a ready one. The states 1, 1, 2 give row 2,
        // while 1, 0, 2 give row 1, and an empty list gives 0.
        const auto next = std::ranges::find_if(states, [](unsigned state) { return state != Taken; });
        return static_cast<int>(next - states.begin());
    }

    void showDay(KsTableViewCell& cell, int row) const
    {
        const unsigned state = stateOf(row);
        // Rows count from 0 and days from 1, so row 0 shows day 1 and the gifts of day 1.
        cell.setLabelString(HunderdDays::Number, DB::text(Texts::LoginDay, row + 1));
        showThings(cell, { .icon = HunderdDays::Gift, .count = HunderdDays::Count }, giftsOf(row + 1),
            giftScale, "x%d");
        cell.showCtrlById(HunderdDays::Take, state == Ready);
        cell.showCtrlById(HunderdDays::TakeLater, state != Ready);
        cell.setLabelString(
            HunderdDays::State, DB::text(state == Taken ? Texts::TakenMark : Texts::RankGiftReceive));
    }

    void showGreatGift()
    {
        // The great gift is ready when no days are left and its flag is not yet set. With no days
        // left and the flag set it is marked as taken.
        const bool isReady = days_->getDiffDay() == 0 && !days_->onBoolGetFlag();
        setLabelString(HunderdDays::Left, days_->getDiffDay());
        showCtrlById(HunderdDays::TakeGreat, isReady);
        showCtrlById(HunderdDays::GreatLater, !isReady);
        const bool isTaken = days_->getDiffDay() == 0 && days_->onBoolGetFlag();
        setLabelString(HunderdDays::GreatText, DB::text(isTaken ? Texts::TakenMark : Texts::RankGiftReceive));
    }

    void take(int day, int kind)
    {
        if (!hasRoomInBags())
            return;
        // The day is stored before the request goes out, as the answer's handler reads it from
        // here to find the gifts.
        taken_ = day;
        days_->requestHunderedRewardGet(day, kind);
        // Both kinds of button are locked, since a second take would overwrite the remembered day
        // before the first was answered.
        lockUntil({ HunderdDays::Take, HunderdDays::TakeGreat }, { DB::HundredDaysTaken });
        if (day == greatGift) {
            days_->setBoolGetFlag(true); // until the server says otherwise
            showGreatGift();
        }
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // OfDay is 2, counting on from Great, and the number goes into the request as it is.
        enum Kind { Great = 1, OfDay };
        switch (id) {
        case HunderdDays::Take:
            return take(row + 1, OfDay);
        case HunderdDays::TakeGreat:
            return take(greatGift, Great);
        case HunderdDays::TakeLater:
            // This button is shown for taken and closed days, so its text has to tell the two
            // apart.
            return screens().showMovingText(
                DB::text(stateOf(row) == Taken ? Texts::DayGiftTaken : Texts::DayGiftTooEarly));
        case HunderdDays::GreatLater:
            return screens().showMovingText(
                DB::text(days_->getDiffDay() == 0 ? Texts::DayGiftTaken : Texts::DayGiftOfAll));
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::HundredDaysTaken) {
            // The remembered day is read and cleared in one step, and its gifts are added before
            // the window opens.
            DB::handler<DB::ICommonGainHandler>()->addCommonGainData(giftsOf(std::exchange(taken_, 0)));
            showLayer("Gain");
        }
        if (msg->id == DB::HundredDaysTaken || msg->id == DB::HundredDaysArrived) {
            showGreatGift();
            reloadLists();
        }
        // Later arrivals find the flag set and leave the list where the player has scrolled it.
        if (msg->id == DB::HundredDaysArrived && !std::exchange(isPlaced_, true))
            showTableViewCellAtIndex(HunderdDays::Days, nextDay(), false);
        // The buttons of the great gift are drawn again from the handler's current values, since
        // take() had redrawn them before any answer.
        if (msg->id == DB::AnswerRefused)
            showGreatGift();
        return false;
    }

    DB::IActivityHandler* const days_ = DB::handler<DB::IActivityHandler>();
    bool isPlaced_ = false; // the list, at the next gift
    int taken_ = 0; // the day whose gift is on its way
};

} // namespace

REGISTER_LAYER("HunderdDays", HunderedDaysLayer)

} // namespace UI

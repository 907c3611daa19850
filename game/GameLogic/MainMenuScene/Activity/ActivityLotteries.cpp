/*
 * Runs a slot machine in which a draw is bought, waited for and then started. The handler holds
 * the state of the draw and the list of winners; this layer adds the running countdown and whether
 * the wheels turn, and step() derives from these what the player may do next. Messages lead to
 * showDraw(), roll() or showButton(), and the last wheel to stop calls onStopped(), which
 * announces the prize and redraws everything.
 */
#include "names/ActivityLotteries.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/ILotteryHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Activity/LotteryNumber.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/tables/LotteryDataBase.h"
#include "names/texts/Code.h"
#include "names/texts/Draw.h"
#include "names/texts/Gold.h"
#include "names/texts/Lottery.h"
#include "names/texts/Next.h"

namespace UI {

namespace {

// The slot machine: the player buys a draw, waits until it is ready and starts it. Then the wheels stop one
// after the other, the units first.
class LotteryLayer : public UILayerBase {
    // Worked out by step() whenever it is needed and not stored, so it cannot lag behind the
    // handler's data.
    enum class Step { Buy, Wait, Start, Roll, NoneLeft };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(ActivityLotteries::Winners,
            { .count = [this] { return static_cast<int>(lottery_->getGamblingRoleInfoCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showWinner(cell, row); } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        buildWheels();
        lottery_->requestGambling();
        // Until the first answer is there, step() would judge by data that was not yet renewed.
        lockUntil(ActivityLotteries::Start, { DB::GamblingArrived });
    }

    // --- The wheels ---------------------------------------------------------------------------------------

    void buildWheels()
    {
        // The layer can be installed again after a roll that never reached onStopped(). Wheels
        // that exist are then reset, not created and added a second time.
        rolls_ = false;
        for (std::size_t i = 0; i < std::size(wheels_); ++i) {
            if (wheels_[i]) {
                wheels_[i]->resetImgPos();
                continue;
            }
            // Places count down as the index goes up: with five wheels, index 0 gets place 5 and
            // index 4 gets place 1.
            const auto place = static_cast<unsigned char>(std::size(wheels_) - i);
            wheels_[i] = LotteryNumber::create(getImageById(ActivityLotteries::Digit[i]), place);
            getControllById(ActivityLotteries::Machine)->add(wheels_[i]);
        }
    }

    std::int64_t prize() const
    {
        // The newest winner stands last in the list, and his prize is taken as the result of the
        // draw. If there is no entry, the prize is 0.
        const int newest = static_cast<int>(lottery_->getGamblingRoleInfoCount()) - 1;
        const DB::GamblingRoleInfo* winner = lottery_->getGamblingRoleInfoById(newest);
        return winner ? winner->prize : 0;
    }

    void roll()
    {
        constexpr int secondsOfUnits = 6; // each further place takes one more
        constexpr std::int64_t base = 10;
        // From here until onStopped() step() answers Roll, which disables the button and holds
        // back redraws by GamblingArrived.
        rolls_ = true;
        std::int64_t rest = prize();
        // Splits the prize into digits from the units up. For 305 the first wheel gets 5 and 6
        // seconds, the second 0 and 7 seconds, the third 3 and 8 seconds; further wheels show 0.
        for (std::size_t i = 0; i < std::size(wheels_); ++i, rest /= base) {
            // The last wheel turns longest, so its end is the end of the whole roll and it alone
            // carries the callback.
            const bool isLast = i + 1 == std::size(wheels_);
            wheels_[i]->SetNumber(static_cast<unsigned char>(rest % base),
                secondsOfUnits + static_cast<int>(i),
                isLast ? engine::Callback<>(this, &LotteryLayer::onStopped) : engine::Callback<>());
        }
    }

    void onStopped()
    {
        // Cleared before showAll(), since the button drawn there depends on step().
        rolls_ = false;
        screens().showMovingText(DB::text(Texts::GoldGained, prize()));
        showAll();
        // Has to follow showAll(), which has just written the ordinary text for buying. The next
        // showButton() replaces this one again.
        if (step() == Step::Buy)
            setLabelString(ActivityLotteries::StartText, DB::text(Texts::DrawAgain));
    }

    // --- What the player may do ---------------------------------------------------------------------------

    Step step() const
    {
        const DB::GamblingData& state = lottery_->getGamblingData();
        // Rolling outranks the handler's data, which may already describe the next draw while the
        // wheels still turn.
        if (rolls_)
            return Step::Roll;
        if (state.flag)
            return left_.running() ? Step::Wait : Step::Start;
        return state.spareCount > 0 ? Step::Buy : Step::NoneLeft;
    }

    void showAll()
    {
        showDraw();
        showWinners();
    }

    void showDraw()
    {
        constexpr int mostDraws = 8;
        const DB::GamblingData& state = lottery_->getGamblingData();
        // The row is the number of draws already used: with 5 of 8 left it is row 3.
        const auto prizes = LotteryDataBase::find(static_cast<unsigned>(mostDraws - state.spareCount));
        setLabelStringWithFormat(ActivityLotteries::MinPrize, "x%d", prizes.minPrize());
        setLabelStringWithFormat(ActivityLotteries::MaxPrize, "x%d", prizes.maxPrize());
        setLabelString(ActivityLotteries::Spare, state.spareCount);
        showCtrlById({ ActivityLotteries::Spare, ActivityLotteries::SpareGround }, state.spareCount != 0);
        // A countdown from an earlier state would otherwise go on writing its time over the new
        // one.
        left_.stop();
        // For a bought draw the time runs, and at its end showButton() turns Wait into Start.
        // Without one the time is written once and stands still.
        if (state.flag)
            left_.startFor(
                static_cast<unsigned>(std::max(0, state.countDown)),
                [this](unsigned seconds) { showTime(seconds); }, [this] { showButton(); });
        else
            showTime(static_cast<unsigned>(std::max(0, state.countDown)));
        // Comes after the countdown was started, because step() tells Wait from Start by
        // left_.running().
        showButton();
    }

    void showTime(unsigned seconds)
    {
        setLabelString(
            ActivityLotteries::Time, DB::text(Texts::NextDrawIn, Base::SecondsToMinuteSecond(seconds)));
    }

    void showButton()
    {
        constexpr engine::Color bright{ 255, 224, 116 }, pale{ 84, 78, 72 };
        const Step next = step();
        // Roll is included so that the text for starting stays on the button while the wheels
        // turn, even if flag is no longer set.
        const bool isBought = lottery_->getGamblingData().flag || next == Step::Roll;
        const bool isReady = next == Step::Buy || next == Step::Start;
        enableCtrlById(ActivityLotteries::Start, isReady);
        showCtrlById(ActivityLotteries::Start, next != Step::NoneLeft);
        showCtrlById(ActivityLotteries::NoneLeft, next == Step::NoneLeft);
        setLabelString(
            ActivityLotteries::StartText, DB::text(isBought ? Texts::LotteryStart : Texts::LotteryBuy));
        getLabelById(ActivityLotteries::StartText)->setColor(isReady ? bright : pale);
        showPrice(*this, ActivityLotteries::Cost,
            static_cast<unsigned>(std::max(0, lottery_->getGamblingData().costMoney)));
    }

    // --- Winners ------------------------------------------------------------------------------------------

    void showWinner(const KsTableViewCell& cell, int row) const
    {
        if (const DB::GamblingRoleInfo* winner = lottery_->getGamblingRoleInfoById(row))
            cell.setLabelString(
                ActivityLotteries::Winner, DB::text(Texts::LotteryWinner, winner->userRole, winner->prize));
    }

    // The newest one glides in at the end.
    void showWinners()
    {
        constexpr engine::Point below{ 0, -27 };
        constexpr unsigned fewest = 4;
        constexpr float seconds = 2;
        KsTableView* winners = getTableViewById(ActivityLotteries::Winners);
        winners->reloadData();
        // With fewer than 4 winners the list stays where it is and nothing glides.
        if (lottery_->getGamblingRoleInfoCount() < fewest)
            return;
        // The list is moved by 27 first and then glides back to its origin within 2 seconds.
        winners->list().setOffset(below);
        winners->list().glideTo({}, seconds);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ActivityLotteries::Back)
            return close();
        // The one button buys or starts depending on the step. Price and funds are checked before
        // buying; starting costs nothing more.
        switch (step()) {
        case Step::Buy:
            if (!canPay(static_cast<unsigned>(std::max(0, lottery_->getGamblingData().costMoney))))
                return;
            return lottery_->requestBuyGambling();
        case Step::Start:
            return lottery_->requestStartGambling();
        case Step::NoneLeft:
            return screens().showMovingText(DB::text(Texts::CodeNoneLeft));
        case Step::Wait:
        case Step::Roll:
            return;
        }
    }

    void askAnew() override { lottery_->requestGambling(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GamblingArrived:
            // A redraw now would reveal the new winner before the wheels stop. Nothing is lost, as
            // onStopped() calls showAll() itself.
            if (!rolls_)
                showAll();
            break;
        case DB::GamblingBought:
            // Starts the countdown of the new draw; buying adds no winner, so that list is left
            // alone.
            showDraw();
            break;
        case DB::GamblingStarted:
            // Must precede showButton(), which finds the step Roll and disables the button only
            // once rolls_ is set.
            roll();
            showButton();
            break;
        case DB::PlayerChanged: // the price
            showButton();
            break;
        }
        return false;
    }

    DB::ILotteryHandler* const lottery_ = DB::handler<DB::ILotteryHandler>();
    engine::RefPtr<LotteryNumber> wheels_[std::size(ActivityLotteries::Digit)]; // the one of the units first
    Countdown left_; // until the draw that he bought is ready
    bool rolls_ = false;
};

} // namespace

REGISTER_LAYER("ActivityLotteries", LotteryLayer)

} // namespace UI

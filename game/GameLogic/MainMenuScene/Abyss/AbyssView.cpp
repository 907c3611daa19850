/*
 * Draws one dialog for three uses: fighting on an abyss floor, sweeping floors with saved stars,
 * and taking the gift of a ranking place. onLayerShow() stores the mode and a number whose meaning
 * depends on it, resets the shared controls and hands over to the matching show method. The
 * buttons send requests through abyss_, and the messages that arrive later redraw the dialog from
 * the handler's state. What a show method finds out decides which buttons work: allow() switches
 * Go, and maySweep_ guards the sweep.
 */
#include "names/AbyssView.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/MainMenuScene/Abyss/AbyssView.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/AbysmPalaceDataBase.h"
#include "names/tables/AbysmQueueDataBase.h"
#include "names/texts/Abyss.h"

#include <algorithm>

namespace UI {

constexpr float giftScale = 0.625f;
// Rows of the palace table per floor, and also the number of stars drawn. Not to be mixed up with
// difficultiesOfFloor, the base with which floor and difficulty are packed into one number.
constexpr unsigned difficulties = 3;

namespace {

class AbyssViewLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* mode, engine::Object* value) override
    {
        mode_ = engine::intOf(mode);
        value_ = static_cast<unsigned>(engine::intOf(value));
        const bool isSweep = mode_ == AbyssSweep;
        showCtrlById(AbyssView::Yield, mode_ == AbyssFloor);
        showCtrlById({ AbyssView::Sweep, AbyssView::Cancel, AbyssView::SweepGo }, isSweep);
        showCtrlById({ AbyssView::Go, AbyssView::Why, AbyssView::GiftsTitle }, !isSweep);
        // Emptied first because showSweep() fills no gifts and showFloor() can return early, which
        // would leave those of an earlier showing.
        showThings(*this, gifts, {});
        switch (mode_) {
        case AbyssFloor:
            return showFloor();
        case AbyssSweep:
            return showSweep();
        case AbyssPlace:
            return showPlace();
        }
    }

    // Undoes keyOfFloor: floor 12 at difficulty 2 arrives as 12 * 256 + 2 = 3074, and 3074 % 256
    // gives 2, 3074 / 256 gives 12. In the mode AbyssPlace value_ is a rank, so neither method
    // applies there.
    unsigned difficulty() const { return value_ % difficultiesOfFloor; }
    unsigned floor() const { return value_ / difficultiesOfFloor; }
    const DB::AbyssUnderInfo& state() const { return abyss_->getAbyssUnder(); }

    void showFloor()
    {
        const auto row = AbysmPalaceDataBase::find(floor(), difficulty());
        if (!row)
            return;
        // Difficulties count from 1 and their texts must have consecutive ids: difficulty 1 takes
        // AbyssEasy itself, difficulty 3 the id two further on.
        setLabelString(AbyssView::Title, DB::text(Texts::AbyssEasy + difficulty() - 1, floor()));
        setLabelString(AbyssView::GiftsTitle, DB::text(Texts::AbyssReward));
        setLabelString(AbyssView::Go, DB::text(Texts::AbyssFight));
        for (unsigned star = 0; star < difficulties; ++star)
            showCtrlById(AbyssView::Star[star], star < difficulty());
        setLabelStringWithFormat(AbyssView::Gold, "X%d", row.gold());
        setLabelStringWithFormat(AbyssView::ExpGained, "+%d", row.exp());
        showThings(*this, gifts, DB::thingsOf(row.gifts()), giftScale);
        allow(mayFight());
    }

    void showPlace()
    {
        setLabelString(AbyssView::Title, DB::text(Texts::AbyssRankGift));
        setLabelString(AbyssView::GiftsTitle, DB::text(Texts::AbyssPlaceGift, value_));
        setLabelString(AbyssView::Go, DB::text(Texts::AbyssRankTake));
        showThings(*this, gifts, DB::thingsOf(AbysmQueueDataBase::find(value_).gifts()), giftScale);
        // The gift can be taken by the player who holds this very place while isGet is 1;
        // explain() reads 0 as already taken.
        allow(isOwnPlace() && abyss_->getAbyssRankPersonInf().isGet == 1);
    }

    // How far the player's stars reach, from this floor to the deepest that he knows.
    void showSweep()
    {
        // Relies on the table having a row for each difficulty of a floor: 30 rows make 10 floors.
        const auto floors = static_cast<unsigned>(AbysmPalaceDataBase::all().size()) / difficulties;
        // The table limits maxFloor, so the loop below stays within its floors. A negative star
        // count becomes 0 before the cast, which would otherwise turn it into a huge number.
        const unsigned highest = std::min(state().maxFloor, floors),
                       stars = static_cast<unsigned>(std::max<int>(state().star, 0));
        setLabelString(AbyssView::Title, DB::text(Texts::AbyssSweepTitle));
        // Stands unless the loop below gets past a floor. If the start lies beyond the highest
        // floor, the loop does not run at all.
        setLabelString(AbyssView::SweepText,
            floor() > highest ? DB::text(Texts::AbyssNothingToSweep)
                              : DB::text(Texts::AbyssSweepNone, stars));
        maySweep_ = false;
        unsigned needed = 0;
        // Adds up the stars for the hardest difficulty, floor by floor, and keeps the last text
        // that was affordable. With 7 stars, 3 needed per floor and a start at floor 4, the sums
        // are 3, 6 and 9; the third is too much, so the text stays at 6 stars.
        for (unsigned each = floor(); each <= highest; ++each) {
            needed += AbysmPalaceDataBase::find(each, difficulties).needStars();
            if (needed > stars)
                return;
            // The floor on which the player ends is the one after the last swept, capped by the
            // table. If the start is already the highest floor, that floor itself is named.
            const unsigned reached = floor() == highest ? highest : std::min(each + 1, floors);
            setLabelString(AbyssView::SweepText, DB::text(Texts::AbyssSweepRange, stars, needed, reached));
            maySweep_ = true;
        }
    }

    void allow(bool isPossible)
    {
        // Why takes over when Go is disabled, so that the player can ask for the reason; explain()
        // has to cover the conditions passed in here.
        enableCtrlById(AbyssView::Go, isPossible);
        showCtrlById(AbyssView::Why, !isPossible);
    }

    bool mayFight() const { return state().status == 1; }
    bool isOwnPlace() const
    {
        // A floor of 0 means that the player has no place, whatever rank says.
        const DB::AbyssRankPersonInfo& own = abyss_->getAbyssRankPersonInf();
        return own.floor != 0 && own.rank == value_;
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case AbyssView::Go:
            if (hasRoomInBags())
                mode_ == AbyssFloor ? fight() : takeGifts();
            return;
        case AbyssView::SweepGo:
            if (hasRoomInBags())
                sweep();
            return;
        case AbyssView::Why:
            return explain();
        }
    }

    void fight() { abyss_->requestAbyssUnderGroundDiff(static_cast<int>(difficulty())); }

    void takeGifts()
    {
        constexpr int take = 2;
        abyss_->requestAbyssRanking(take);
    }

    void sweep()
    {
        if (maySweep_) {
            // Set ahead of the request and of the result layer, which opens without waiting for
            // the answer.
            DB::handler<DB::IFightHandler>()->setFightType(DB::AbyssFight);
            abyss_->requestAbyssMopUp(static_cast<int>(floor()));
            showLayer("PVEendTen");
        }
        destroyMyself();
    }

    void explain()
    {
        if (mode_ == AbyssFloor)
            return screens().showMovingText(
                DB::text(state().status == 0 ? Texts::AbyssMustRevive : Texts::AbyssDone));
        if (!isOwnPlace())
            return screens().showMovingText(DB::text(Texts::AbyssNotOnPlace));
        if (abyss_->getAbyssRankPersonInf().isGet == 0)
            screens().showMovingText(DB::text(Texts::AbyssRankGiftTaken));
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::AbyssArrived: // an earlier sweep took stars, or the abyss began anew
            // Here value_ is a rank and must not be overwritten with a floor key.
            if (mode_ == AbyssPlace)
                break;
            // The floor follows the handler's new state, while the difficulty stays as the dialog
            // was opened.
            value_ = keyOfFloor(state().floor, difficulty());
            mode_ == AbyssFloor ? showFloor() : showSweep();
            break;
        case DB::AbyssRankingArrived:
            if (mode_ == AbyssPlace)
                showPlace();
            break;
        case GainClosed:
            enableCtrlById(AbyssView::Go, false);
            break;
        }
        return false;
    }

    static inline const ThingControls gifts{ .icon = AbyssView::Gift, .line = AbyssView::GiftName };
    DB::IActivityHandler* const abyss_ = DB::handler<DB::IActivityHandler>();
    int mode_ = 0;
    unsigned value_ = 0;
    // Written by showSweep(), read by sweep(): without it the button merely closes the dialog.
    bool maySweep_ = false;
};

} // namespace

REGISTER_LAYER("AbyssView", AbyssViewLayer)

} // namespace UI

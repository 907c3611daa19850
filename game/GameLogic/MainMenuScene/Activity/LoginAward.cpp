/*
 * Lists seven days of gifts and lets the player take the one that is due. Opening it requests the
 * rewards; when they arrive, the rows are filled again, the list moves to the due day and becomes
 * visible. A press on Take sends a request for that day, and the answer puts its gifts into the
 * shared gain data before the layer "Gain" opens. Rows count from 0, but the gift table and the
 * request count days from 1.
 */
#include "names/LoginAward.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/TakeButton.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/DaysRewardDataBase.h"
#include "names/texts/Day.h"

namespace UI {

constexpr int days = 7;
constexpr float giftScale = 0.375f;
constexpr engine::Color today{ 168, 50, 40 }, otherDay{ 132, 122, 112 };
constexpr const char* previewOfGifts = "100";

namespace {

// The gifts of the first seven days on which the player comes.
class LoginAwardLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(LoginAward::Days,
            { .count = [] { return days; },
                .fill = [this](KsTableViewCell& cell, int row) { showDay(cell, row); } });
        players_->onRequestLoginRewardShow();
    }

    void onInstall() override
    {
        if (isGuided())
            players_->setLoginCanShowFlage(false);
    }

    // The first one whose gift waits, or the first of all.
    int dueDay() const
    {
        // A row whose data is null is passed over, so without data the result is 0. If only row 2
        // can be taken today, the result is 2, the third day.
        for (int row = 0; row < days; ++row)
            if (const auto* day = players_->onGetLoginRewardByIndex(static_cast<unsigned char>(row));
                day && day->canTakeToday)
                return row;
        return 0;
    }

    static bool isGuided() { return DB::handler<DB::IGuideHander>()->getSysFlag(); }

    void showDay(KsTableViewCell& cell, int row) const
    {
        cell.setLabelString(LoginAward::Title, DB::text(Texts::Day1Title + static_cast<unsigned>(row)));
        // Row 0 reads entry 1 and row 6 reads entry 7. The title above is set even when no data is
        // found for the row.
        const auto gifts = DaysRewardDataBase::find(static_cast<unsigned>(row) + 1);
        const DB::LoginRewardData* day = players_->onGetLoginRewardByIndex(static_cast<unsigned char>(row));
        if (!gifts || !day)
            return;
        // Taken is tested first, so a day with both flags set counts as taken and not as ready.
        const PrizeState state = day->taken ? PrizeState::Taken
            : day->canTakeToday             ? PrizeState::Ready
                                            : PrizeState::NotYet;
        showTakeButton(cell, LoginAward::Take, state);
        cell.getLabelById(LoginAward::Title)->setColor(state == PrizeState::Ready ? today : otherDay);
        showThings(cell, { .icon = LoginAward::Icon, .count = LoginAward::Count },
            DB::thingsOf(gifts.gifts()), giftScale, "x%d");
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case LoginAward::Preview:
            return showLayer("CardSkill", previewOfGifts);
        case LoginAward::Take:
            if (!hasRoomInBags())
                return;
            return players_->onRequestLoginRewardGet(static_cast<unsigned>(row) + 1);
        }
    }

    // The main menu goes on with what else it has to tell.
    void close() override
    {
        ModelLayerBase::close();
        // The message goes out after the base class has closed the layer, and not at all while the
        // guide flag is set.
        if (!isGuided())
            notifyMsg(LoginAwardClosed);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::LoginRewardsArrived) {
            reloadLists();
            // After a repeated request the list isn't moved to the due day.
            if (!isAskedAnew())
                showTableViewCellAtIndex(LoginAward::Days, dueDay(), false);
            showCtrlById(LoginAward::Days, true);
        }
        if (msg->id == DB::LoginRewardTaken) {
            getTableViewById(LoginAward::Days)->refreshVisibleCell();
            // The message carries the day counted from 1, so it goes into the gift table as it is.
            const auto day = static_cast<unsigned>(engine::intOf(msg->obj1.get()));
            DB::handler<DB::ICommonGainHandler>()->addCommonGainData(
                DB::thingsOf(DaysRewardDataBase::find(day).gifts()));
            showLayer("Gain");
        }
        return false;
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
};

} // namespace

REGISTER_LAYER("LoginAward", LoginAwardLayer)

} // namespace UI

/*
 * Shows two tabbed lists, goals still to do and goals done, whose rows are read by index from the
 * achievements handler each time a cell is filled. Installing the layer sets the take-all button
 * from what the handler holds and asks for a new list. A click on a take button sends a request
 * and locks buttons until an answer comes in as a message. The answer then slides the row out and
 * opens the gain window, shows a failure text, or reloads both lists.
 */
#include "names/CAchievement.h"
#include "game/DBManager/interface/AchievementMessages.h"
#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/GameLogic/gates/TakeButton.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/tables/AchivementDataBase.h"
#include "names/tables/ResourceListDataBase.h"
#include "names/texts/Achievement.h"
#include "names/texts/Take.h"

namespace UI {

namespace {

// What the player has achieved, and the prizes for it.
class AchivementLayer : public UILayerBase {
    enum Tab { ToDoTab, DoneTab };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(CAchievement::ToDo,
            { .count = [this] { return static_cast<int>(achievements_->getTodoAchiveCount()); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        showGoal(cell, achievements_->getTodoAchiveDataByindex(static_cast<unsigned>(row)));
                    },
                .id =
                    [this](int row) {
                        // The handler's pointer may be null, in which case the key is that of an
                        // empty table row. The key has to be built as in the answer to a taken
                        // prize, since slideOut finds the row by it.
                        const auto* goal =
                            achievements_->getTodoAchiveDataByindex(static_cast<unsigned>(row));
                        return AchivementDataBase::getKey(goal ? rowOf(*goal) : AchivementDataBase());
                    },
                .page = CAchievement::Page,
                .empty = CAchievement::Nothing,
                .tabs = CAchievement::Tabs,
                .tab = ToDoTab });
        // This list shares page, empty text and tabs with the first one and differs by its tab. It
        // has no id, because slideOut is called on the other list alone.
        setList(CAchievement::Done,
            { .count = [this] { return static_cast<int>(achievements_->getOverAchiveCount()); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        showDone(cell, achievements_->getOverAchiveDataByindex(static_cast<unsigned>(row)));
                    },
                .page = CAchievement::Page,
                .empty = CAchievement::Nothing,
                .tabs = CAchievement::Tabs,
                .tab = DoneTab });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        showTakeAll();
        achievements_->requestAchivementList(); // nothing tells of progress
    }

    void showTakeAll()
    {
        enableCtrlById(CAchievement::TakeAll, achievements_->getCanTakePrizeAchiveCount() > 0);
    }

    static AchivementDataBase rowOf(const DB::AchiveData& data)
    {
        // Both id and nobel go into the search, so the same id with another nobel can lead to
        // another row.
        return AchivementDataBase::find(static_cast<unsigned>(data.id), data.nobel);
    }

    static void showGoal(const KsTableViewCell& cell, const DB::AchiveData* data)
    {
        const auto row = data ? rowOf(*data) : AchivementDataBase();
        // Without data or a table row the cell is left untouched, and data is not read below
        // before this check has passed.
        if (!row)
            return;
        const bool isReached = data->achieve;
        const int target = static_cast<int>(row.target());
        // A reached goal counts as full whatever guage says. With a target of 50 it shows 50/50,
        // while an unreached one with a guage of 20 shows 20/50 and fills the bar by the same
        // pair.
        const int progress = isReached ? target : static_cast<int>(data->guage);
        const unsigned prize = ResourceListDataBase::find(row.prizeId()).amount();
        cell.setLabelString(CAchievement::Name, DB::text(row.nameId()));
        cell.setLabelString(CAchievement::Description, DB::text(row.descriptionId()));
        cell.setLabelStringWithFormat(CAchievement::ProgressText, "%d/%d", progress, target);
        cell.getProgressTimerById(CAchievement::Progress)->setShare(progress, target);
        // The amount is written to both prize labels, and the two calls below then show one pair
        // and hide the other.
        cell.setLabelString(CAchievement::ReadyPrize, prize);
        cell.setLabelString(CAchievement::Prize, prize);
        cell.showCtrlById({ CAchievement::ReadyPrizeText, CAchievement::ReadyPrize }, isReached);
        cell.showCtrlById({ CAchievement::PrizeText, CAchievement::Prize }, !isReached);
        showPulsing(cell.getControllById(CAchievement::Ready), isReached);
        showTakeButton(cell, CAchievement::Take, isReached ? PrizeState::Ready : PrizeState::NotYet,
            CAchievement::TakeLater);
    }

    static void showDone(const KsTableViewCell& cell, const DB::AchiveData* data)
    {
        // Being a long long, the factor makes the product wide enough: 1700000000 seconds become
        // 1700000000000 milliseconds, which would not fit into 32 bits.
        constexpr long long milliseconds = 1000;
        const auto row = data ? rowOf(*data) : AchivementDataBase();
        if (!row)
            return;
        cell.setLabelString(CAchievement::DoneName, DB::text(row.nameId()));
        cell.setLabelString(CAchievement::DoneDescription, DB::text(row.descriptionId()));
        cell.setLabelString(CAchievement::DoneTime, Base::FormatTime(data->achieveTime * milliseconds, true));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case CAchievement::Back:
            return leavePage();
        case CAchievement::TakeAll:
            achievements_->requestAchiveScriptCount();
            // Single takes are locked too, so that none is sent while the request for all prizes
            // is still open.
            return lockUntil({ CAchievement::TakeAll, CAchievement::Take }, { DB::AchievementCountChanged });
        case CAchievement::Take:
        case CAchievement::TakeLater:
            // Both buttons take the same path, as the handler's result decides and not the control
            // that was hit. On false nothing gets locked, since no answer is awaited.
            if (!achievements_->requestTakePrize(static_cast<unsigned>(row)))
                return screens().showMovingText(DB::text(Texts::AchievementNotYet));
            // A refusal ends the lock as well, otherwise the button would stay dead after a failed
            // take.
            return lockUntil(CAchievement::Take, { DB::AchievementPrizeTaken, DB::AchievementPrizeRefused });
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::AchievementPrizeTaken:
            // The row is found by the key of the achievement whose prize was asked for. The
            // take-all button is refreshed in the callback given to slideOut, while the prize is
            // shown without waiting for it.
            slideOut(CAchievement::ToDo,
                AchivementDataBase::getKey(achievements_->getAchieveDataForTakePrize()),
                [this] { showTakeAll(); });
            showPrize();
            break;
        case DB::AchievementPrizeRefused:
            screens().showMovingText(DB::text(Texts::TakeFailed));
            break;
        case DB::AchievementCountChanged:
            // Taking everything can change many rows at once, so the lists are reloaded instead of
            // sliding out a single row.
            reloadLists();
            showTakeAll();
            break;
        }
        return false;
    }

    void showPrize()
    {
        auto* gains = DB::handler<DB::ICommonGainHandler>();
        const DB::FightResultPrize prize = achievements_->getPrizeInfo();
        // Coins are added apart from the other things. The check also keeps a negative amount from
        // turning into a huge unsigned one.
        if (prize.coin > 0)
            gains->addCommonGainData(DB::Thing::gold(static_cast<unsigned>(prize.coin)));
        gains->addCommonGainData(prize.all());
        // The gains must be added before this question is asked, and without a yes no window
        // opens.
        if (gains->judgeCommonGainData())
            showLayer("Gain");
    }

    DB::IAchivementHandler* const achievements_ = DB::handler<DB::IAchivementHandler>();
};

} // namespace

REGISTER_LAYER("CAchievement", AchivementLayer)

} // namespace UI

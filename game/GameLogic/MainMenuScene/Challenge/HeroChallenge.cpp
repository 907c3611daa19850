/*
 * Shows the bosses of the table in a grid, with the challenges left and the rest until the next
 * one, and opens a boss at a tap. The grid needs only the table and the player's level; the other
 * two wait for HeroChallengeArrived. The rest is kept in the activity handler, where the page of a
 * single boss reads it too, and a timer here redraws it. Once it is over, HeroesRested tells the
 * other layers.
 */
#include "names/HeroChallenge.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ActivityChallengeBase.h"
#include "names/texts/Boss.h"
#include "names/texts/Challenges.h"

namespace UI {

namespace {

// The bosses that the player may challenge, one after the other with a rest in between.
class HeroChallengeLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        activities_->requestHeroChallenge();
        // The list counts single bosses, not rows; the columns are the controls that repeat within
        // a cell.
        setList(HeroChallenge::Bosses,
            { .count = [] { return static_cast<int>(ActivityChallengeBase::all().size()); },
                .fill = [this](KsTableViewCell& cell, int boss) { showBoss(cell, boss); },
                .columns = HeroChallenge::Boss });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
    }

    void showBoss(const KsTableViewCell& cell, int boss) const
    {
        // The index runs over the whole grid, the controls only over one row: with three columns
        // boss 7 would use column 7 % 3 = 1.
        const auto column = static_cast<std::size_t>(boss) % std::size(HeroChallenge::Boss);
        // Table ids begin at 1, the list at 0. This relies on ids that run from 1 to the table's
        // size without a gap.
        const auto row = ActivityChallengeBase::find(static_cast<unsigned>(boss) + 1);
        // Reaching the level is enough: a boss that needs 30 is open at 30.
        const bool isOpen = level() >= row.needLevel();
        cell.changeImageById(HeroChallenge::Picture[column], row.smallPicture());
        cell.getImageById(HeroChallenge::Picture[column])->setImageGray(!isOpen);
        cell.setLabelString(HeroChallenge::Name[column], DB::text(Texts::BossName0 + row.boss()));
        cell.showCtrlById({ HeroChallenge::Locked[column], HeroChallenge::Needed[column] }, !isOpen);
        cell.showCtrlById(HeroChallenge::Open[column], isOpen);
        cell.setLabelString(HeroChallenge::Needed[column], DB::text(Texts::BossNeedLevel, row.needLevel()));
        cell.setLabelString(HeroChallenge::Level[column], row.needLevel());
    }

    static unsigned level() { return DB::player().getLevel(); }

    // --- The rest between two challenges ------------------------------------------------------------------

    void onChallengesArrived()
    {
        const DB::HeroChallengeInfo& state = activities_->getHeroChallenge();
        setLabelString(HeroChallenge::Left, DB::text(Texts::ChallengesLeft, state.challengeN));
        // The answer's cd is taken only when no rest is under way, so another answer in the middle
        // of one doesn't set it back.
        if (activities_->getHeroChallengeTime() <= 0)
            activities_->setHeroChallengeTime(static_cast<float>(wholeSeconds(state.cd)));
        if (activities_->getHeroChallengeTime() > 0)
            resting_.start(1, [this](float) { showRest(); });
        // Drawn at once and not left to the timer, which isn't started without a rest; then this
        // call hides the label.
        showRest();
    }

    void showRest()
    {
        constexpr int minute = 60;
        const float rest = activities_->getHeroChallengeTime();
        // Whole seconds, then split: 125.8 becomes 125 and is shown as 2 and 5. The label goes by
        // the uncut value, so it is still there with 0 and 0 during the last second.
        const int seconds = static_cast<int>(rest);
        showCtrlById(HeroChallenge::Rest, rest > 0);
        setLabelString(
            HeroChallenge::Rest, DB::text(Texts::BossCoolDownTime, seconds / minute, seconds % minute));
        // Also sent when an answer arrives and there is no rest, not just when one runs out.
        if (rest <= 0)
            notifyMsg(HeroesRested);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int boss) override
    {
        // Back is handled first, because the index means a boss only for the controls of the grid.
        if (id == HeroChallenge::Back)
            return leavePage();
        // The same step from index to table id as in showBoss(). Without a row the level isn't
        // asked for and no layer opens.
        const auto row = ActivityChallengeBase::find(static_cast<unsigned>(boss) + 1);
        if (row && hasLevel(row.needLevel(), Texts::BossNeedLevel))
            showLayer("ChallengeBoss", std::to_string(row.boss()));
    }

    void askAnew() override { activities_->requestHeroChallenge(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::HeroChallengeArrived)
            onChallengesArrived();
        return false;
    }

    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    engine::Timer resting_;
};

} // namespace

REGISTER_LAYER("HeroChallenge", HeroChallengeLayer)

} // namespace UI

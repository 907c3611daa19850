/*
 * Shows one boss with his rewards and asks for the fight against him. The table row is drawn at
 * once; his life, the fall count and the challenges left wait for ChallengeBossArrived. While he
 * is away a countdown runs, and its end sends the request again, so that the next answer renews
 * the page. Whether he can be fought is worked out from his absence, the rest between challenges
 * and the challenges left.
 */
#include "names/ChallengeBoss.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/tables/ActivityChallengeBase.h"
#include "names/texts/Boss.h"
#include "names/texts/Challenges.h"

namespace UI {

constexpr float pictureScale = 0.7f, giftScale = 0.625f;

namespace {

// A boss that can be challenged, or the time until he returns.
class ChallengeBossLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* boss, engine::Object*) override
    {
        // Kept for the later requests: the countdown's end, askAnew() and the fight all send this
        // id.
        boss_ = engine::intOf(boss);
        // For an id without a row nothing is drawn and nothing is requested.
        const auto row = ActivityChallengeBase::find(static_cast<unsigned>(boss_));
        if (!row)
            return;
        activities_->requestChallengeBoss(boss_);
        setLabelString(ChallengeBoss::Name, DB::text(Texts::BossName0 + row.boss()));
        setLabelString(ChallengeBoss::Level, row.needLevel());
        setLabelStringWithFormat(ChallengeBoss::Gold, "X%d", row.gold());
        setLabelStringWithFormat(ChallengeBoss::ExpGained, "+%d", row.exp());
        showPicture(row.bigPicture());
        showThings(*this, { .icon = ChallengeBoss::Gift }, DB::thingsOf(row.gifts(), DB::kindOfExercisePrize),
            giftScale);
        enableCtrlById(ChallengeBoss::Fight, false); // until he is seen
    }

    void showPicture(const TablePicture& picture)
    {
        constexpr int pictureTag = 1;
        KsImageControll* frame = getImageById(ChallengeBoss::Picture);
        IconParts::replaceChild(
            *frame, pictureTag, IconParts::spriteOf(picture), 0, frame->touchRect().centre(), pictureScale);
    }

    // --- Whether he is there ------------------------------------------------------------------------------

    const DB::ChallengeBossInfo& boss() const { return activities_->getChallengeBoss(); }

    void onBossArrived()
    {
        setLabelString(ChallengeBoss::Fallen, boss().bossdeadN);
        // The countdown has to be started or stopped first, because showLife() and mayFight() both
        // ask whether it runs.
        if (boss().cd > 0)
            away_.startFor(
                wholeSeconds(boss().cd),
                [this](unsigned seconds) {
                    // Kept for explain(), which tells the time left when the player asks.
                    secondsAway_ = seconds;
                    setLabelString(ChallengeBoss::ReturnsIn, Base::SecondsToMinuteSecond(seconds));
                },
                [this] { activities_->requestChallengeBoss(boss_); });
        else
            away_.stop();
        showLife();
        allow(mayFight());
    }

    void showLife()
    {
        const bool isHere = !away_.running();
        setLabelString(ChallengeBoss::Life, DB::text(isHere ? Texts::BossHere : Texts::BossReturnsIn));
        showCtrlById({ ChallengeBoss::LifeFrame, ChallengeBoss::LifeText }, isHere);
        showCtrlById(ChallengeBoss::ReturnsIn, !isHere);
        setLabelStringWithFormat(ChallengeBoss::LifeText, "%d/%d", boss().bossHp, boss().bossHpFull);
        getProgressTimerById(ChallengeBoss::LifeBar)->setShare(boss().bossHp, boss().bossHpFull);
    }

    float rest() const { return activities_->getHeroChallengeTime(); }
    // All three must hold: the boss is there, the rest is over, and a challenge is left. With 12
    // seconds of rest to go it is false, even if he is there.
    bool mayFight() const { return !away_.running() && rest() <= 0 && boss().challengeN > 0; }

    // The two controls are opposites: the one that explains is there just when the fight can't be
    // started.
    void allow(bool isPossible)
    {
        enableCtrlById(ChallengeBoss::Fight, isPossible);
        showCtrlById(ChallengeBoss::Why, !isPossible);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case ChallengeBoss::Fight:
            // Asked again at the tap, since the state may have changed after the button was last
            // set. If so, the button gives way to the explanation.
            if (!mayFight())
                return allow(false);
            return activities_->requestHeroChallengeFight(boss_);
        case ChallengeBoss::Why:
            return explain();
        }
    }

    void explain() const
    {
        const auto say = [](unsigned text, unsigned seconds) {
            screens().showMovingText(DB::text(text) + Base::SecondsToMinuteSecond(seconds));
        };
        // One reason is told, in this order. With no challenges left and the boss away for 30
        // seconds, only the first is named, as waiting for him wouldn't help. If no reason holds
        // any more, nothing is said.
        if (boss().challengeN == 0)
            return screens().showMovingText(DB::text(Texts::ChallengesUsedUp));
        if (away_.running())
            return say(Texts::BossAway, secondsAway_);
        // The fraction is cut off, so 12.7 seconds are told as 12.
        if (rest() > 0)
            say(Texts::BossCoolDown, static_cast<unsigned>(rest()));
    }

    void askAnew() override { activities_->requestChallengeBoss(boss_); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::ChallengeBossArrived:
            if (!isForOthers()) // of the boss that he looked at before
                onBossArrived();
            break;
        case HeroesRested:
            // The list of bosses sends this when it finds the rest over, so the button can open
            // without another request.
            allow(mayFight());
            break;
        }
        return false;
    }

    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    Countdown away_;
    unsigned secondsAway_ = 0;
    int boss_ = 0;
};

} // namespace

REGISTER_LAYER("ChallengeBoss", ChallengeBossLayer)

} // namespace UI

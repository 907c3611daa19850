/*
 * Runs the page of the dragon hunt as three views, sign-up, hunt and over, of which one is visible
 * at a time. showHour() picks the view from the start and end times, at install and whenever new
 * index data arrives. In between, a countdown moves the page on: the end of the first enters the
 * hunt view directly, the end of the second asks for new index data, whose arrival leads back to
 * showHour(). Signing up takes two round trips, first a guild check and then the request itself.
 */
#include "names/ConsortiaDragonCity.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/Dragon.h"

namespace Ids = ConsortiaDragonCity;

namespace UI {

constexpr unsigned dragonCard = 1430084;

namespace {

// The guild's dragon, who comes at his hour: first the leader signs the guild up, then all fight him again
// and again, and whoever did takes his reward.
class DragonCity : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Ids::Reports,
            { .count = [this] { return static_cast<int>(dragon_->getFightReportVector().size()); },
                .fill =
                    [this](KsTableViewCell& cell, int line) {
                        cell.setLabelString(Ids::Line, dragon_->getFightReportVector()[line]);
                    } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        CardIcon::loadCardIcon({ dragonCard, 0, 0 }, getImageById(Ids::Dragon), 1);
        // The bar starts full because showHour() leaves it alone in the sign-up view and while the
        // hitpoints are reported as 0. It has to come first, or it would overwrite the value that
        // showHour() sets.
        getProgressTimerById(Ids::Life)->setPercentage(100);
        showHour();
    }

    const DB::DragonCityIndexData& city() const { return dragon_->getDragonCityIndexData(); }

    // --- Before, during and after the hunt ----------------------------------------------------------------

    void showHour()
    {
        const auto* clock = DB::handler<DB::ISystemInfoHandler>();
        // With a start at 1000 and an end at 1600, the time 900 gives the sign-up view, 1200 the
        // hunt and 1700 the end. An end time of 0 means that no hunt is set, and is caught here
        // before it could pass for one that is over.
        if (clock->getLeftSeconds(city().startTime) > 0 || city().endTime == 0)
            enterSignUpLayer();
        else if (clock->getLeftSeconds(city().endTime) > 0) {
            if (dragon_->getCurrentBossHp() != 0)
                showLife(dragon_->getCurrentBossHp());
            enterJoinFightLayer();
        } else
            enterOverLayer();
    }

    void showView(ControlId view)
    {
        for (const ControlId each : { ControlId(Ids::SignUp), ControlId(Ids::Hunt), ControlId(Ids::Over) })
            showCtrlById(each, each == view);
    }

    void enterSignUpLayer()
    {
        showView(Ids::SignUp);
        setSignUpState(city().apply != 0);
        // With a start time the countdown leads into the hunt view without asking anybody. Without
        // one, a countdown left from earlier data has to be stopped, or it would go on writing
        // over the dashes and open a hunt at its end.
        if (city().startTime != 0)
            return untilHour_.startTo(
                city().startTime, showTime(Ids::StartsIn), [this] { enterJoinFightLayer(); });
        untilHour_.stop(); // there is no hunt without a guild
        setLabelString(Ids::StartsIn, "--:--:--");
    }

    void setSignUpState(bool isSignedUp)
    {
        enableCtrlById(Ids::Apply, !isSignedUp);
        showCtrlById(Ids::NotYet, !isSignedUp);
        showCtrlById(Ids::Ready, isSignedUp);
    }

    void enterJoinFightLayer()
    {
        showView(Ids::Hunt);
        // The reports are shown only to a guild that has signed up.
        showCtrlById(Ids::Reports, city().apply != 0);
        showNewestReport(false);
        // This takes over the countdown that the sign-up view used. At its end the data is
        // requested rather than the last view opened, because that view needs the remaining
        // hitpoints and the state of the reward from fresh index data.
        untilHour_.startTo(
            city().endTime, showTime(Ids::EndsIn), [this] { dragon_->requestDragonCityIndex(); });
        const auto restsUntil = static_cast<unsigned>(dragon_->getJoinFightLeftDown());
        // The pause before the next fight has its own countdown, since it runs at the same time as
        // the one for the hour. The label and its clock vanish together when it reaches 0.
        rest_.startTo(restsUntil, [this](unsigned seconds) {
            setLabelString(Ids::Rest, Base::SecondsToMinuteSecond(seconds));
            showCtrlById({ Ids::Rest, Ids::RestClock }, seconds > 0);
        });
    }

    void showNewestReport(bool animated)
    {
        // New reports stand at the end of the list, so with 12 reports the newest is row 11.
        const auto reports = static_cast<int>(dragon_->getFightReportVector().size());
        showTableViewCellAtIndex(Ids::Reports, reports - 1, animated);
    }

    void enterOverLayer()
    {
        showView(Ids::Over);
        showLife(city().leftHp);
        // Exactly 1 opens the reward; any other value leaves the button disabled.
        enableCtrlById(Ids::Award, city().gain == 1);
    }

    Countdown::Show showTime(ControlId label)
    {
        // The label is captured by value because the countdown calls this long after showTime()
        // has returned.
        return
            [this, label](unsigned seconds) { setLabelString(label, Base::SecondsToMinuteSecond(seconds)); };
    }

    // What he has at full strength stands in the table of cards.
    void showLife(unsigned hp)
    {
        // The hitpoints come from a different place in each phase, so the caller passes them in,
        // while the maximum is read from the card. When the boss data names no card yet, the
        // constant one stands in, which keeps the maximum available. With 250 of 1000 left, the
        // bar shows a quarter.
        const unsigned joined = dragon_->getDragonCityBossData().id;
        const auto card = engine::make<DB::CardInfo>(joined != 0 ? joined : dragonCard, 0, 0);
        getProgressTimerById(Ids::Life)->setShare(hp, card->getMaxHp());
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Ids::Back:
            return showUI(PageCenterMenu);
        case Ids::Apply:
            // The tap does not sign up yet. It asks who the player is in his guild, and signUp()
            // goes on when that answer arrives.
            guild_->requestConsortiaCheck();
            return lockUntil(Ids::Apply, { DB::GuildChecked });
        case Ids::Join:
            // A guild that has not signed up is told so at once, and no fight is requested.
            if (city().apply == 0)
                return screens().showMovingText(DB::text(Texts::DragonSignUpFirst));
            return dragon_->requestDragonCityJoinFight();
        case Ids::Award:
            return dragon_->requestDragonCityNormalAward();
        case Ids::Ranking:
            // The ranking layer opens when the requested list has arrived, so it does not start
            // with an old one.
            dragon_->requestDragonCityDPSRank();
            return openWith(id, DB::DragonCityRankingArrived, "ConsortiaDPSRank");
        }
    }

    void signUp()
    {
        // This relies on the guild check that has just been answered. The guild is tested first,
        // because the post of somebody without a guild says nothing.
        const DB::ConsortiaCheckInfo& own = guild_->getCheckHaveData();
        if (!own.haveGuild)
            return screens().showMovingText(DB::text(Texts::DragonNeedsGuild));
        if (own.roleId != DB::Chairman)
            return screens().showMovingText(DB::text(Texts::DragonLeaderOnly));
        dragon_->requestDragonCitySignUp();
        // The button was locked for the guild check; this second lock covers the way of the
        // sign-up request itself.
        lockUntil(Ids::Apply, { DB::DragonCitySignedUp });
    }

    void askAnew() override { dragon_->requestDragonCityIndex(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildChecked:
            // Other pages ask for the same guild check. Without this condition, an answer meant
            // for one of them would sign the guild up although nobody tapped the button here.
            if (visible() && !isForOthers())
                signUp();
            break;
        case DB::DragonCityArrived:
            showHour();
            break;
        case DB::GuildNoticeArrived: // the guild may be gone
            dragon_->requestDragonCityIndex();
            break;
        case DB::DragonCitySignedUp:
            dragon_->setDragonCitySignUpDate(1);
            setSignUpState(true);
            screens().showMovingText(DB::text(Texts::DragonSignedUp));
            break;
        case DB::DragonCitySignUpRefused:
            screens().showMovingText(DB::text(Texts::DragonSignUpFailed));
            break;
        case DB::DragonCityGuildSignedUp:
            if (visible())
                setSignUpState(true);
            break;
        case DB::DragonCityWaiting:
            showLife(dragon_->getDragonCityBossData().hp);
            break;
        case DB::DragonCityBossHp:
            showLife(dragon_->getCurrentBossHp());
            // Hitpoints of 0 end the hunt early, while the countdown would still wait for the end
            // time. The new index data lets showHour() choose the view again.
            if (dragon_->getCurrentBossHp() == 0)
                dragon_->requestDragonCityIndex(); // the hunt is over before its time
            break;
        case DB::DragonCityReportArrived:
            // The table has to know the new row before it can scroll to it, so the reload comes
            // first.
            reloadLists();
            showNewestReport(true);
            break;
        case DB::DragonCityNormalAwardTaken:
            enableCtrlById(Ids::Award, false);
            screens().showMovingText(DB::text(Texts::DragonGiftTaken));
            break;
        }
        return false;
    }

    DB::IDragonCityHandler* dragon_ = DB::handler<DB::IDragonCityHandler>();
    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
    Countdown untilHour_, rest_;
};

} // namespace

REGISTER_LAYER("ConsortiaDragonCity", DragonCity)

} // namespace UI

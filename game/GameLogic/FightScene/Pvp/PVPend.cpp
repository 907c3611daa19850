/*
 * Shows the result of an arena duel and leads on to what comes next. The data may be there on
 * install or come later with a message; fill then lays out the panels and collects steps_, one
 * sequence that reveals block after block and ends by making the screen ready to close. saved_
 * holds the proper place of each panel that moves or hides, so that a touch can cut the show
 * short. after_ tells the closing layer whether it must find the way back itself or whether
 * another page or the next fight takes over.
 */
#include "names/PVPend.h"
#include "engine/actions/Action.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/FightScene/FighterPanel.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"
#include "game/GameLogic/motion/Outcome.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Arena.h"
#include "names/texts/Rank.h"

#include <cstdlib>

namespace UI {

constexpr engine::Color green{ 0, 150, 40 }, red{ 200, 30, 20 };

namespace {

// How a fight of the arena ended. Everything is told one after the other; a touch shows the rest at once, and
// the next one closes the screen.
class PvpResultLayer : public ModelLayerBase {
    const DB::PVPResult& result() const { return arena_->getPVPResult(); }
    bool isWon() const { return isWon_; }

    // --- Life ---------------------------------------------------------------------------------------------

    void onInit() override
    {
        ModelLayerBase::onInit();
        notifyMsg(TutorialMayNotBeSkipped, this);
    }

    void onInstall() override
    {
        static constexpr int resultShown = 2104;
        ModelLayerBase::onInstall();
        setBackColor({ 0, 0, 0 }, 180);
        onScaleInAction();
        showCtrlById(PVPend::Again, !guide_->getSysFlag());
        showCtrlById(PVPend::Strengthen, !isWon());
        if (isWon())
            standAlone(*this, PVPend::Again, PVPend::Frame);
        showOutcome(*this, PVPend::Won, PVPend::Lost);
        showCtrlById(
            { PVPend::Own, PVPend::Other, PVPend::ExpBlock, PVPend::HonourBlock, PVPend::RankBlock }, false);
        if (guide_->getNewFlag())
            showFirstVictory();
        else {
            arena_->requestArenaChallengeList(false, false);
            // A level of 0 means that the result has not arrived; FightResultArrived will call
            // fill later.
            if (result().newExp.getLevel() > 0) // else it is on its way
                fill();
        }
        notifyMsg(resultShown, this);
        showPulsing(getControllById(PVPend::TapHint), true);
    }

    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        stopActions();
        numbers_.stopUpdate();
        // On the way to another page or the next fight nothing more is opened here, or it would
        // get in the way of what has just been chosen.
        if (after_ != After::Return)
            return;
        goBack();
        showNews();
        DB::handler<DB::ISystemInfoHandler>()->requestSynServerTime();
    }

    void goBack()
    {
        if (guide_->getNewFlag())
            return showUI(PageRoleChoose);
        // Any answer other than the information page leads to the arena. Back at the information
        // page, nothing is opened while the system flag is set.
        const int page = UIMapInstance::shareInstance()->getNearestUI(PageInformation, PageArena);
        if (page != PageInformation || !guide_->getSysFlag())
            showUI(page == PageInformation ? PageInformation : PageArena);
    }

    bool hasPlaceGift() const
    {
        static constexpr int lastWithPrize = 50;
        return result().rank >= 1 && result().rank <= lastWithPrize;
    }

    void showNews()
    {
        // A new level goes first: the military rank is shown just when showNewLevel returned
        // false. The gift box does not depend on either.
        if (!guide_->getSysFlag() && !showNewLevel() && result().isMilitaryRankUp())
            showLayer("MilitaryRankUp");
        if (hasPlaceGift())
            showLayer("Gaintwo");
    }

    // The fight that a new player watched brings nothing but its end.
    void showFirstVictory()
    {
        showCtrlById(PVPend::Again, false);
        showCtrlById(PVPend::FirstVictory, true);
        isReady_ = true;
    }

    // --- The story of the fight ---------------------------------------------------------------------------

    void fill()
    {
        // Filling a second time must start from the true places. Without the cut, panels still on
        // their way would save their shifted positions as home. The cut also makes the screen
        // ready, which is taken back at the end.
        if (!saved_.empty())
            cutShort();
        // From showFighters on, the calls add to steps_, so their order is the order of the
        // telling: light after 0.3 seconds, experience after another 0.3, honour and rank after 1
        // each. Left alone, the screen is ready to close after 2.6 seconds.
        showResult();
        showFighters();
        showExp();
        showHonour();
        showRank();
        steps_.push_back(engine::call(this, &PvpResultLayer::onAllOver));
        run(engine::sequence(std::exchange(steps_, {})));
        isReady_ = false;
    }

    // What the arena knew before the fight is out of date: a victory waits for the number that is left.
    void showResult()
    {
        const unsigned left = arena_->getLeftNum();
        // A revenge changes the words only for a victory with no challenge left; a defeat or a
        // remaining challenge is decided before it is looked at.
        const unsigned text = !isWon() ? Texts::ArenaLost
            : left > 0                 ? Texts::ArenaWonMore
            : lastDuel().bRevenge      ? Texts::ArenaWonNone
                                       : Texts::ArenaWonLast;
        setLabelString(PVPend::Result, isWon() && !isCounted_ ? "" : DB::text(text, left));
    }

    void showFighters()
    {
        static constexpr float cardScale = 0.625f;
        Fighter own = ownFighter();
        own.power = result().totalPower;
        showFighter(own,
            { PVPend::OwnCard, PVPend::OwnRank, PVPend::OwnName, PVPend::OwnPower, PVPend::OwnSex }, *this,
            cardScale);
        showFighter(otherFighter(result().opponent),
            { PVPend::OtherCard, PVPend::OtherRank, PVPend::OtherName, PVPend::OtherPower, PVPend::OtherSex },
            *this, cardScale);
        slideIn(PVPend::Own, -740);
        slideIn(PVPend::Other, 740);
        // As long as the slide, so the light comes when the panels stand.
        steps_.push_back(engine::delay(0.3f));
        steps_.push_back(engine::call(this, &PvpResultLayer::imageLight));
    }

    void slideIn(ControlId id, float from)
    {
        KsControllBase* panel = getControllById(id);
        saved_.push_back({ panel, panel->position() });
        panel->setVisible(true);
        panel->setPosition(panel->position() + engine::Point{ from, 0 });
        panel->run(engine::moveBy(0.3f, { -from, 0 }));
    }

    // Light falls on the winner, the other one pales.
    void imageLight()
    {
        static constexpr int flashes = 10;
        getImageById(isWon() ? PVPend::OwnCard : PVPend::OtherCard)->setImageLight(true, 0, flashes);
        getImageById(isWon() ? PVPend::OtherCard : PVPend::OwnCard)->setImageGray(true);
    }

    // Hidden until it is its turn.
    void reveal(ControlId id, float pause, engine::Callback<> then = {})
    {
        KsControllBase* block = getControllById(id);
        // Saved although it does not move: cutShort shows all that is in saved_, and a block whose
        // turn never came would otherwise stay hidden.
        saved_.push_back({ block, block->position() });
        block->setVisible(false);
        steps_.push_back(engine::delay(pause));
        steps_.push_back(engine::call(engine::Callback<>(this, [block, then] {
            block->setVisible(true);
            then();
        })));
    }

    engine::Callback<> rolling(Id<KsLabelControll> id, long long number)
    {
        getLabelById(id)->setColor(number < 0 ? red : green);
        // The final number is written at once, before the block has its turn, so a show cut short
        // ahead of the roll already has the right text. 12 reads as +12, and -5 brings its own
        // sign.
        setLabelStringWithFormat(id, "%+d", number);
        return { this,
            [this, id, number] {
                numbers_.stopUpdate();
                numbers_.addNumberConfig({ 0, number, number < 0 ? "%d" : "+%d", getLabelById(id), true });
                numbers_.startUpdate(1);
            } };
    }

    void showExp()
    {
        const DB::PlayerExp& exp = result().newExp;
        const auto most = exp.getMaxLevelExp();
        setLabelString(PVPend::Level, exp.getLevel());
        setLabelStringWithFormat(PVPend::ExpText, "%d/%d", exp.getLevelExp(), most);
        getProgressTimerById(PVPend::ExpBar)->setShare(exp.getLevelExp(), most);
        reveal(PVPend::ExpBlock, 0.3f, rolling(PVPend::Exp, result().addExp));
    }

    void showHonour()
    {
        setLabelString(PVPend::Honour, result().oldHonour);
        reveal(PVPend::HonourBlock, 1, rolling(PVPend::HonourGain, result().addHonour));
    }

    void showRank()
    {
        // A smaller number is the better place. From 30 to 25 shows the up mark, green and 5; from
        // 25 to 30 the down mark, red and 5. Signed numbers keep the difference from wrapping, and
        // without a change there is neither mark nor number.
        const int before = static_cast<int>(result().oldRank), now = static_cast<int>(result().newRank);
        setLabelString(PVPend::ArenaRank, now);
        getLabelById(PVPend::ArenaRank)->setColor(before < now ? red : green);
        showCtrlById(PVPend::RankUp, before > now);
        showCtrlById(PVPend::RankDown, before < now);
        setLabelString(PVPend::RankChange, before == now ? "" : std::to_string(std::abs(before - now)));
        showCtrlById(PVPend::CoinMark, result().needCoin != 0);
        setLabelString(PVPend::CoinNeeded, result().needCoin == 0 ? "" : std::to_string(result().needCoin));
        reveal(PVPend::RankBlock, 1);
    }

    void onAllOver() { isReady_ = true; }

    // Everything stands where it belongs.
    void cutShort()
    {
        // This also drops the waiting onAllOver, hence isReady_ is set below. The scale is put
        // right because the opening motion may have been stopped halfway.
        stopActions();
        setScale(1);
        numbers_.stopUpdate();
        for (const auto& [control, place] : std::exchange(saved_, {})) {
            control->stopActions();
            control->setPosition(place);
            control->setVisible(true);
            control->setScale(1);
        }
        isReady_ = true;
    }

    void onLayerTouched() override
    {
        if (isReady_)
            return destroyMyself();
        cutShort();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case PVPend::Strengthen:
            // Set before the page opens, because that can uninstall this layer, and onUnInstall
            // reads it.
            after_ = After::OtherPage;
            return showUI(PageCardHouse);
        case PVPend::Again:
            challengeAgain();
            return notifyMsg(NextDuelAsked);
        }
    }

    void goOn()
    {
        after_ = After::NextFight;
        // showNews is passed over on this way, so the gift is told as moving text instead.
        if (hasPlaceGift()) // the next fight closes its box
            screens().showMovingText(DB::text(Texts::RankGiftGold, result().rank, result().gold));
        destroyMyself();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::FightersArrived)
            goOn();
        if (msg->id == DB::FightResultArrived)
            fill();
        if (msg->id == DB::AdversariesArrived) {
            // The request made in onInstall has been answered, so getLeftNum can be used and the
            // held victory text appears.
            isCounted_ = true;
            showResult();
        }
        return ModelLayerBase::onReceiveNotifyMsg(msg);
    }

    struct Saved {
        engine::RefPtr<KsControllBase> control;
        engine::Point place;
    };
    DB::IArenaHandler* arena_ = DB::handler<DB::IArenaHandler>();
    DB::IFightHandler* fight_ = DB::handler<DB::IFightHandler>();
    DB::IGuideHander* guide_ = DB::handler<DB::IGuideHander>();
    std::vector<engine::RefPtr<engine::Action>> steps_;
    std::vector<Saved> saved_;
    // Members are set up in the order of their declaration, so this has to stay below fight_.
    const bool isWon_ = fight_->getBattleResult(); // the next fight forgets it
    NumberUpdateManager numbers_;
    After after_ = After::Return;
    bool isReady_ = false;
    bool isCounted_ = false; // the challenges that are left
};

} // namespace

REGISTER_LAYER("PVPend", PvpResultLayer)

} // namespace UI

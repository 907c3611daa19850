/*
 * Runs the page of the camp war: it shows the player's standing, lets him join a camp and act on a
 * chosen point. The activity handler holds the war's data and outlives the page, while WarMap
 * draws the points. A button sends a request, and the matching message leads back to refresh,
 * which redraws from the handler's data. Joining and defending are shown ahead of the server's
 * answer, so refresh also serves to put things right after a refusal. An attack takes two
 * requests, first a check of the point and then the fight.
 */
#include "names/WarField.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/MainMenuScene/WarField/WarMap.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "game/base/TimeText.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Attack.h"
#include "names/texts/Defend.h"
#include "names/texts/Defending.h"
#include "names/texts/Joined.h"
#include "names/texts/Point.h"
#include "names/texts/See.h"
#include "names/texts/War.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr AudioCommonType menuMusic = 2, warMusic = 94, defenceSound = 98, heroSound = 99;
constexpr const char *defenceEffect = "Attack3", *heroEffect = "Attack4";
constexpr double justBegun = 0.001, payTime = 300; // of a guard; 0 would not be counted on

namespace {

// The war of the two camps: the player joins one, then attacks and defends the points of its map.
class WarFieldLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The answer arrives as WarFieldEntered. Until then the map stays closed, since the
        // player's camp is not known yet.
        war_->requestWarFieldInfo();
        map_.create();
        map_.setOpen(false);
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        audio().stopBackGroundMusic();
        audio().playBackGroundMusic(warMusic);
    }

    void onUnInstall() override
    {
        audio().stopBackGroundMusic();
        audio().playBackGroundMusic(menuMusic);
        UILayerBase::onUnInstall();
    }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        // The handler remembers the point last acted on, so the map returns there after a fight or
        // another page.
        map_.scrollToFort(static_cast<unsigned>(war_->getWarFieldPostion()));
        if (war_->getPlayEffect()) {
            // The flag is cleared when it is used, so coming back to the page doesn't play the
            // effect again.
            war_->setPlayeEffect(false);
            play(defenceEffect, defenceSound);
        }
        playHeroEffect();
        showMailBadge();
        // "Attack again" may be answered before this page is there.
        const auto* fight = DB::handler<DB::IFightHandler>();
        if (fight->isInFightState() && fight->getFightType() == DB::WarFieldFight)
            enterFight();
    }

    void showMailBadge()
    {
        getSubScriptById(WarField::MailBadge)
            ->showNew(DB::handler<DB::IMailHandler>()->getIsHaveWarFieldMail(1));
    }

    static AudioVarnInstance& audio() { return *AudioVarnInstance::shareInstance(); }

    void play(const char* effect, AudioCommonType sound)
    {
        playEffect(*this, effect, Base::getWinMiddle());
        audio().stopCommonMusic(sound);
    }

    void playHeroEffect()
    {
        // Called both when the page shows and when the camp is confirmed. Whichever comes first
        // with the flag set uses it up.
        if (!war_->getPlayHeroEffect())
            return;
        war_->setPlayHeroEffect(false);
        play(heroEffect, heroSound);
    }

    // One at a time, however much happens.
    void playNews()
    {
        // The flag is set as the effect starts and freed by its closing call. News arriving in
        // between starts no second effect.
        if (!std::exchange(playsNews_, true))
            playEffect(*this, defenceEffect, Base::getWinMiddle(), { this, [this] { playsNews_ = false; } });
        audio().stopCommonMusic(defenceSound);
    }

    // --- The player's standing ----------------------------------------------------------------------------

    const DB::EnterWarFieldInfo& state() const { return war_->getEnterWarFieldInfo(); }
    const DB::EnterWarFieldPlayerInfo& player() const { return war_->getEnterWarFieldPlayerInfo(); }

    void onEntered()
    {
        countDown(attackRest_, state().attack_cdtime, WarField::AttackRest, WarField::AttackIn);
        countDown(defendRest_, state().defence_cdtime, WarField::DefendRest, WarField::DefendIn);
        countDownToReset();
        // A player without a remembered point or without a camp begins at fort 0. An answer to a
        // repeated question leaves the map where he has scrolled it.
        if (!isAskedAnew() && (war_->getWarFieldPostion() == 0 || player().team == WarMap::NoCamp))
            map_.scrollToFort(0);
        // The handler's own running time takes precedence, and the server's reward_time is used
        // only when the handler has none. With 130 seconds counted, the display goes on from 130.
        countGuard(war_->getWarFieldGetPrizeTime() > 0 ? war_->getWarFieldGetPrizeTime()
                                                       : wholeSeconds(state().reward_time));
        refresh();
        map_.onFortsArrived();
    }

    // The offer to join and the guard display exclude each other, and the map opens only for a
    // player with a camp.
    void setJoined(bool joined)
    {
        showCtrlById(WarField::Join, !joined);
        showCtrlById(WarField::OnGuard, joined);
        map_.setOpen(joined);
    }

    void countDown(Countdown& rest, unsigned time, ControlId box, ControlId label)
    {
        showCtrlById(box, time > 0);
        // A time of 0 also stops a countdown left from an earlier answer. Otherwise attack() or
        // defend() would still find it running and refuse.
        if (time == 0)
            return rest.stop();
        rest.startFor(
            wholeSeconds(time),
            [this, label](unsigned seconds) { setLabelString(label, Base::SecondsToMinuteSecond(seconds)); },
            [this, box] { showCtrlById(box, false); });
    }

    void countDownToReset()
    {
        constexpr const char* overMode = "5";
        constexpr unsigned minute = 60, hour = 3600;
        showCtrlById(WarField::ResetBar, state().reset_time > 0);
        if (state().reset_time == 0)
            return reset_.stop();
        reset_.startFor(
            wholeSeconds(state().reset_time),
            [this](unsigned seconds) {
                // 3725 seconds give 1 hour, 2 minutes and 5 seconds: 3725 / 3600 is 1, the
                // remaining 125 / 60 is 2, and 3725 % 60 is 5.
                setLabelString(WarField::Reset,
                    DB::text(Texts::WarResetsIn, seconds / hour, seconds % hour / minute, seconds % minute));
            },
            [this] {
                showCtrlById(WarField::ResetBar, false);
                // The tip opens once in the life of this layer, even if a later answer starts the
                // countdown again.
                if (!std::exchange(toldOfReset_, true))
                    showLayer("WarFieldTip", overMode);
            });
    }

    // The server pays whoever stands on guard every five minutes. The handler counts on while he is elsewhere.
    void countGuard(double seconds)
    {
        // A start at 0 is raised to 0.001, because the handler takes 0 as not counting.
        war_->setWarFieldGetPrizeTime(std::max(seconds, justBegun));
        // The timer only repaints once a second. The direct call after it fills the label at once
        // instead of a second later.
        guarding_.start(1, [this](float) { showGuardTime(); });
        showGuardTime();
    }

    void showGuardTime()
    {
        const double seconds = war_->getWarFieldGetPrizeTime(), begun = std::fmod(seconds, payTime);
        // In the first second after a full period the label shows the whole five minutes rather
        // than zero. At 300.4 it reads 300 and the count goes on from 0.401. At 620, as after a
        // stay elsewhere, it reads 20 and goes on from 20.001.
        const bool isPaid = seconds >= payTime && begun < 1;
        setLabelString(WarField::GuardTime,
            Base::SecondsToMinuteSecond(static_cast<unsigned>(isPaid ? payTime : begun)));
        if (seconds >= payTime)
            war_->setWarFieldGetPrizeTime(begun + justBegun);
    }

    // All as the server knows it, whatever was shown ahead.
    void refresh()
    {
        setJoined(player().team != WarMap::NoCamp);
        const auto& vip = DB::player().getVipLevel();
        setLabelString(WarField::Merit, player().exploit);
        // The upper number is the token allowance of the player's VIP level, not a fixed limit.
        setLabelStringWithFormat(
            WarField::Tokens, "%d/%d", player().token, vipSystemDataBase::find(vip).warTokens());
        // Counts the towers held by each side, monsters included. The camp numbers must follow one
        // another without gaps, as they index the labels one below their value.
        for (int camp = WarMap::Camp1; camp <= WarMap::Monsters; ++camp)
            setLabelString(WarField::Held[camp - 1],
                std::ranges::count(war_->getWarFieldTowersInfo(), camp, &DB::WarFieldTowersInfo::team));
        showEmblems();
        map_.refresh();
        map_.showMarker(player().fort_id);
        showAct();
    }

    // Each camp has the colour of its towers, and the player's a mark.
    void showEmblems()
    {
        for (int camp = WarMap::Camp1; camp <= WarMap::Camp2; ++camp) {
            // The player's own camp takes a "WarI" picture and the other a "WarEnemy" one, each
            // ending in the camp number. Without a camp both are hidden.
            const std::string side = camp == player().team ? "WarI" : "WarEnemy";
            IconParts::setPicture(getImageById(WarField::Emblem[camp - 1]), side + std::to_string(camp));
            showCtrlById(WarField::Emblem[camp - 1], player().team != WarMap::NoCamp);
        }
    }

    // --- Joining ------------------------------------------------------------------------------------------

    // Nobody joins a camp that is too many already.
    void askToJoin(int camp)
    {
        constexpr int widestLead = 99;
        // The lead is seen from the side of the wanted camp. With 250 against 150, camp 1 leads by
        // 100 and is full, while for camp 2 it is -100 and joining is offered. A lead of exactly
        // 99 still lets him in.
        const int lead = (state().team1num - state().team2num) * (camp == WarMap::Camp1 ? 1 : -1);
        // The tip's modes for a full camp lie two above those for joining it.
        const int fullMode = camp + 2;
        showLayer("WarFieldTip", std::to_string(lead > widestLead ? fullMode : camp));
    }

    void onJoining(WarMap::Side side, unsigned text)
    {
        // Shown before the server confirms. WarTeamChosen or AnswerRefused then leads to refresh,
        // which sets it by the real camp.
        setJoined(true);
        map_.scrollTo(side);
        screens().showMovingText(DB::text(text));
    }

    // --- The chosen point ---------------------------------------------------------------------------------

    void choose(std::size_t point)
    {
        chosen_ = point;
        map_.choose(point);
        showCtrlById(WarField::Actions, true);
        showAct();
    }

    void showAct()
    {
        const bool isBase = WarMap::isBase(chosen_);
        // A base can be looked at from anywhere, while other points offer the button only when
        // they are within reach.
        showCtrlById(WarField::Act, isBase || map_.isReached(chosen_));
        setLabelString(WarField::Act,
            DB::text(isBase               ? Texts::SeeHeroes
                    : map_.isOwn(chosen_) ? Texts::DefendPoint
                                          : Texts::AttackPoint));
    }

    // Points count from 0 on the map and forts from 1 in the handler, so point 0 is fort 1.
    int fort() const { return static_cast<int>(chosen_) + 1; }

    void act()
    {
        // Stored before anything else, since onChecked reads it for the fight and onLayerShow
        // scrolls to it.
        war_->setWarFieldPostion(fort());
        if (WarMap::isBase(chosen_))
            return showLayer("WarFieldHero", map_.isOwn(chosen_) ? "1" : "2",
                std::to_string(map_.fort(chosen_) ? map_.fort(chosen_)->team : fort()));
        map_.isOwn(chosen_) ? defend() : attack();
    }

    void defend()
    {
        if (defendRest_.running())
            return screens().showMovingText(DB::text(Texts::DefendCoolDown));
        if (player().fort_id == fort())
            return screens().showMovingText(DB::text(Texts::DefendingAlready));
        war_->requestWarFieldDefend(fort());
        // The marker moves at once, ahead of the answer. A refusal brings it back through refresh.
        map_.showMarker(static_cast<unsigned>(fort()));
    }

    void attack()
    {
        if (attackRest_.running())
            return screens().showMovingText(DB::text(Texts::AttackCoolDown));
        if (map_.isProtected(chosen_))
            return screens().showMovingText(DB::text(Texts::PointProtected));
        // A boss point without players has its own layer. This comes before the token test, so
        // opening it needs no token here.
        if (const auto* boss = map_.fort(chosen_); chosen_ == WarMap::boss && boss && boss->player_n == 0)
            return showLayer("WarFieldBoss", std::to_string(fort()));
        if (player().token == 0)
            return screens().showMovingText(DB::text(Texts::WarNoTokens));
        war_->setWarFieldFightType(0);
        war_->requestWarFieldFighterOpinion(fort());
        // The button stays locked until the point is checked or found closed, so a second press
        // can't send another attack.
        lockUntil(WarField::Act, { DB::WarFortChecked, DB::WarFortClosed });
    }

    // The fight follows, unless the point is free by now.
    void onChecked(bool isOver)
    {
        map_.onFortsArrived();
        refresh();
        // When the point is already decided there is no fight, and the redraw above is all that is
        // needed.
        if (isOver)
            return;
        war_->requestWarFieldFight(war_->getWarFieldPostion()); // another point may be chosen by now
        // The second lock covers the wait for the fighters, as the first ended with the check.
        lockUntil(WarField::Act, { DB::FightersArrived });
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        constexpr const char* mailTab = "1";
        switch (id) {
        case WarField::Join1:
            return askToJoin(WarMap::Camp1);
        case WarField::Join2:
            return askToJoin(WarMap::Camp2);
        case WarField::JoinLater:
        case WarField::Back:
            return leavePage();
        case WarField::Detail:
            return showLayer("WarFieldView", std::to_string(fort()));
        case WarField::Act:
            return act();
        case WarField::Mail:
            return showUI(PageInformation, mailTab);
        case WarField::Rules:
            return showLayer("WarInfo");
        }
        // Points and shops are arrays of controls, so they are searched for after the single
        // buttons. A negative index means the control isn't among them. Shop index 0 opens shop 1.
        if (const int point = indexOf(WarField::Point, id); point >= 0)
            return choose(static_cast<std::size_t>(point));
        if (const int shop = indexOf(WarField::Shop, id); shop >= 0)
            showUI(PageWarFieldShop, shop + 1);
    }

    void askAnew() override { war_->requestWarFieldInfo(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The meaning depends on the message: seconds of rest, whether the point is over, the new
        // merit, or a camp number.
        const auto first = static_cast<unsigned>(engine::intOf(msg->obj1.get()));
        switch (msg->id) {
        case DB::WarFieldEntered:
            onEntered();
            return false;
        case Camp1Chosen:
            onJoining(WarMap::Side::Left, Texts::JoinedCamp1);
            return false;
        case Camp2Chosen:
            onJoining(WarMap::Side::Right, Texts::JoinedCamp2);
            return false;
        case DB::WarTeamChosen:
            // Joining a camp starts a new stretch on guard, as does taking up another defence
            // below.
            countGuard(0);
            refresh();
            playHeroEffect();
            return false;
        case DB::WarFortDefended:
            countGuard(0);
            refresh();
            map_.onFortsArrived();
            // The rest comes with the answer itself, so the entered state need not be asked for
            // again.
            countDown(defendRest_, first, WarField::DefendRest, WarField::DefendIn);
            return false;
        case DB::WarFortChecked:
            onChecked(first != 0);
            return false;
        case DB::WarFortClosed:
            screens().showMovingText(DB::text(Texts::WarPointClosed));
            // The page's picture of the war is out of date here, so all of it is requested again
            // and comes back through onEntered.
            war_->requestWarFieldInfo();
            return false;
        case DB::WarExploitChanged:
            setLabelString(WarField::Merit, first);
            return false;
        case DB::WarNewsArrived:
            // News of the other camp is dropped.
            if (first == player().team)
                playNews();
            return false;
        case DB::WarEffect:
            map_.playClash(first);
            return false;
        case DB::MailsArrived:
        case DB::NewMailArrived:
            showMailBadge();
            return false;
        case DB::WarKickedOut:
            screens().showMovingText(DB::text(Texts::WarKickedOut));
            showUI(PageCenterMenu);
            return false;
        case DB::AnswerRefused:
            // Before the first towers have arrived there is no standing to restore, so a refusal
            // changes nothing.
            if (!war_->getWarFieldTowersInfo().empty())
                refresh();
            return false;
        }
        return false;
    }

    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
    WarMap map_{ *this };
    // Counted from 0 like the map's points. fort() turns it into the handler's number.
    std::size_t chosen_ = 0;
    // The first two also act as gates: while they run, attack() and defend() answer with a message
    // instead of a request.
    Countdown attackRest_, defendRest_, reset_;
    engine::Timer guarding_;
    bool toldOfReset_ = false, playsNews_ = false;
};

} // namespace

REGISTER_LAYER("WarField", WarFieldLayer)

} // namespace UI

/*
 * Shows the result of an attack in the camp war and lets the player strike the same fort again.
 * The layer fills itself on opening and once more when the result arrives, reading everything from
 * the two handlers. The button for another attack first asks whether the fort may be attacked,
 * then requests the fight, and closes the layer once the fighters have come. Any other way of
 * closing it leads back to the war page, which after_ decides.
 */
#include "names/WarFieldend.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/FightScene/FighterPanel.h"
#include "game/GameLogic/FightScene/PrizeIcons.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/motion/Outcome.h"
#include "game/UILayer/Screen.h"
#include "names/tables/attackbaseBase.h"
#include "names/texts/Boss.h"
#include "names/texts/War.h"

#include <algorithm>

namespace UI {

constexpr float cardScale = 0.625f, bossScale = 0.8f;

namespace {

// How an attack on a fort of the camp war ended: against its defender or against its chief.
class WarFieldResultLayer : public ModelLayerBase {
    const DB::WarFieldResult& result() const { return war_->getWarFieldResult(); }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        fight_->setInFightState(false);
        onScaleInAction();
        showOutcome(*this, WarFieldend::Won, WarFieldend::Lost);
        fill();
    }

    void fill()
    {
        // fill may run twice, so it sets the visibility of each part both ways and does not rely
        // on what an earlier run left behind.
        const bool isForFort = fight_->getFightType() == DB::WarFieldFight;
        const bool isKnown = result().fort_id != 0; // else the result is on its way
        const bool isBossDead = war_->getWarFieldFightType() == 1 && result().boss_leftHp == 0;
        const bool isTaken = war_->getPlayEffect(); // the map is about to show it
        // Another attack is offered only after a won fort fight whose result is known, while the
        // chief still has life and the map has no effect waiting to be played.
        const bool mayGoOn = isForFort && isKnown && fight_->getBattleResult() && !isBossDead && !isTaken;
        showCtrlById(WarFieldend::Again, mayGoOn);
        setLabelString(WarFieldend::Worth, attackbaseBase::find(result().fort_id).exploit());
        showOpponent();
        setLabelString(WarFieldend::Exploit, result().oldExploit);
        // Both values are widened before the subtraction, so it is done in signed 64 bits: 500
        // before and 650 after give +150.
        setLabelStringWithFormat(WarFieldend::ExploitGain, "+%d",
            static_cast<long long>(result().newExploit) - static_cast<long long>(result().oldExploit));
        showPrizes();
        showCtrlById(WarFieldend::Fort, isForFort);
        showCtrlById(WarFieldend::Prizes, result().size() > 0);
        showCtrlById(WarFieldend::Ways, mayGoOn);
        // This comes after the calls that show or hide the parts, when it is settled which of them
        // are visible.
        closeFrame(*this, WarFieldend::Frame,
            { WarFieldend::Head, WarFieldend::Fort, WarFieldend::Fighters, WarFieldend::Gains,
                WarFieldend::Prizes, WarFieldend::Ways });
    }

    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        // The next fight takes place on this same battlefield, so no page may be opened over it.
        if (after_ == After::NextFight)
            return;
        showUI(PageWarField);
        showNewLevel();
    }

    void showOpponent()
    {
        const bool againstBoss = war_->getWarFieldFightType() == 1;
        const DB::WarFieldEnemyInfo& enemy = war_->getWarFieldEnemyInfo();
        const Fighter opponent = otherFighter(enemy);
        showCtrlById(WarFieldend::Boss, againstBoss);
        showCtrlById(WarFieldend::Own, !againstBoss);
        showCtrlById(WarFieldend::Defender, !againstBoss);
        if (againstBoss) {
            showFighter(opponent, { .card = WarFieldend::BossCard, .power = WarFieldend::BossPower }, *this,
                bossScale);
            return showBossLife();
        }
        // The power comes from the result and replaces the one ownFighter filled in; the other
        // fields stay.
        Fighter own = ownFighter();
        own.power = result().totalPower;
        showFighter(own,
            { WarFieldend::OwnCard, WarFieldend::OwnRank, WarFieldend::OwnName, WarFieldend::OwnPower,
                WarFieldend::OwnSex },
            *this, cardScale);
        showFighter(opponent,
            { WarFieldend::DefenderCard, WarFieldend::DefenderRank, WarFieldend::DefenderName,
                WarFieldend::DefenderPower, WarFieldend::DefenderSex },
            *this, cardScale);
    }

    void showBossLife()
    {
        const auto left = result().boss_leftHp, full = result().boss_maxHp;
        setLabelString(WarFieldend::BossTitle, DB::text(Texts::BossFight));
        getProgressTimerById(WarFieldend::BossLife)->setShare(left, full);
        setLabelStringWithFormat(WarFieldend::BossHp, "%d/%d", left, full);
    }

    void showPrizes()
    {
        const std::vector<PrizeIcon> icons = prizeIconsOf(result());
        // The shorter of the two lists sets the limit: with more prizes than picture places, the
        // rest are not drawn.
        for (std::size_t i = 0; i < std::min(icons.size(), std::size(WarFieldend::Prize)); ++i)
            showPrizeIcon(icons[i], getImageById(WarFieldend::Prize[i]), nullptr, 0.54f);
    }

    void onLayerTouched() override { destroyMyself(); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != WarFieldend::Again)
            return;
        war_->requestWarFieldFighterOpinion(static_cast<int>(result().fort_id));
        // Either answer releases the button, since a closed fort is reported by a message of its
        // own.
        lockUntil(id, { DB::WarFortChecked, DB::WarFortClosed });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::WarFortClosed)
            screens().showMovingText(DB::text(Texts::WarPointClosed));
        // A check that brings 0 allows the attack. Any other number, like a closed fort, sends the
        // player back to the war page.
        if (msg->id == DB::WarFortChecked && engine::intOf(msg->obj1.get()) == 0)
            attackAgain();
        else if (msg->id == DB::WarFortChecked || msg->id == DB::WarFortClosed)
            showUI(PageWarField);
        else if (msg->id == DB::FightResultArrived)
            fill();
        else if (msg->id == DB::FightersArrived) {
            // This has to be set before the layer is destroyed, because onUnInstall reads it to
            // choose where to go.
            after_ = After::NextFight;
            destroyMyself();
        }
        return ModelLayerBase::onReceiveNotifyMsg(msg);
    }

    void attackAgain()
    {
        // The kind of opponent is set before the request goes out: 1 for the chief, 0 for a
        // defender, the same numbers that fill and showOpponent test.
        war_->setWarFieldFightType(result().bossFlag ? 1 : 0);
        war_->requestWarFieldFight(static_cast<int>(result().fort_id));
        notifyMsg(DB::FightNextWar); // the fighters come to this battlefield
        lockUntil(WarFieldend::Again, { DB::FightersArrived });
    }

    DB::IActivityHandler* war_ = DB::handler<DB::IActivityHandler>();
    DB::IFightHandler* fight_ = DB::handler<DB::IFightHandler>();
    After after_ = After::Return;
};

} // namespace

REGISTER_LAYER("WarFieldend", WarFieldResultLayer)

} // namespace UI

/*
 * Leads a fight from one wave to the next and on to its result, and handles its story, speed,
 * skipping and automatic fighting. New battle data starts a wave; when that wave is over, the
 * timer next_ brings on either the next wave or, through onFightFinish, the result screen. The
 * flags for jumping and for the automatic fight are kept by fight_, and the buttons are drawn from
 * them. mayAutoFight_ links two distant places: skipFight takes it away, and showFightResult gives
 * it back after a campaign fight.
 */
#include "engine/base/Scheduler.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/FightScene/Pve/PVE.h"
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"
#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"
#include "game/UIManager/Controls.h"
#include "game/base/MyFileUtils.h"
#include "game/base/Screens.h"
#include "names/PVE.h"
#include "names/tables/ClientSpriteDataBase.h"
#include "names/tables/DuplicationPlotDataBase.h"
#include "names/texts/Auto.h"
#include "names/texts/Speed.h"

namespace UI {

constexpr float pause = 2; // between the waves, and before the result

// --- From wave to wave ------------------------------------------------------------------------------------

void PveFightLayer::onBattleDataUpdate()
{
    FightBaseLayer::onBattleDataUpdate();
    if (fight_->getIsJump())
        return onFightFinish();
    if (std::exchange(resetsPositions_, false))
        ResetAllCardToBornPos();
    if (fight_->getFightType() == DB::DragonCityFight)
        destroyLayer("DragonCityBattleWait");
    if (isUIReadyForFight())
        startBattleWave();
}

void PveFightLayer::onBattleWaveStart()
{
    updateSmallMapShow();
    switchNextBattle();
}

void PveFightLayer::onBattleWaveFinish()
{
    FightBaseLayer::onBattleWaveFinish();
    clearAllCardBuff();
    if (engine::Node* battlefield = getAllCardRootNodeCtrl())
        battlefield->removeChild(Skill::TimeStopSkillStatistic::animationTag);
    // Three ways on. A wave won with others to come, say the first of three, leads to
    // switchNextWave after 2 seconds. A campaign wave lost with all partner cards dead starts the
    // countdown for bringing them back, as long as reliveAll_ is still No. Everything else, a
    // victory in the last wave included, ends the fight.
    if (fight_->getBattleResult() && !fight_->isFightFinished())
        next_.once(pause, { this, &PveFightLayer::switchNextWave });
    else if (!fight_->getBattleResult() && IsAllPartnerCardDead(true)
        && fight_->getFightType() == DB::CampaignFight && reliveAll_ == Relive::No)
        startReliveCountDown();
    else
        onFightFinish();
}

void PveFightLayer::switchNextWave()
{
    clearAllCharm();
    ResetAllCardToBornPos();
    fight_->requestFighterInfo(0);
}

// Both sides lose their buffs, the dead included, but only the living load their card info again,
// and they do so after the removal.
void PveFightLayer::clearAllCardBuff()
{
    for (const bool mySide : { true, false })
        forActiveCards(mySide, [](CardStruct& card) {
            card.removeAllBuff();
            if (!card.isDead())
                card.loadCardInfo();
        });
}

void PveFightLayer::onFightFinish()
{
    FightBaseLayer::onFightFinish();
    clearAllCharm();
    Skill::SkillLeadDataManager::getInstance()->clearAllSkillLeadData();
    Skill::TimeStopSkillStatisticManager::getInstance()->clearAllTimeStopSkillStatistic();
    fight_->clearBattleDataList();
    fight_->clearBattleId();
    if (fight_->getFightType() == DB::EscortFight) {
        auto* escort = DB::handler<DB::IEscortHandler>();
        if (!ENGINE_CHECK(escort))
            return;
        escort->onSetEscortTalkType(2);
        showLayer("EscortTalk");
    }
    next_.once(pause, { this, &PveFightLayer::showFightResult });
}

// It waits for what the fight has brought: whoever left it before would never hear of that.
void PveFightLayer::showFightResult()
{
    // Indexed by the fight type, so the order must follow those numbers, and a type has to lie
    // from 0 to 9. The nullptr at 7 means that no screen opens.
    static constexpr const char* results[] = { "PVEend", "EscortEnd", "InterceptEnd", "PVPend", "PVEend",
        "PVEend", "PVEend", nullptr, "WarFieldend", "WarFieldend" };
    if (fight_->isResultAwaited())
        return next_.once(0.1f, { this, &PveFightLayer::showFightResult });
    fight_->clearFightFriendCard();
    if (fight_->getFightType() == DB::CampaignFight)
        mayAutoFight_ = true;
    if (const char* result = results[fight_->getFightType()])
        showLayer(result);
}

// --- The story of a battle --------------------------------------------------------------------------------

// Told once, before the first wave.
bool PveFightLayer::isDisplayDupPlot() const
{
    static constexpr const char *isFirst = "DuplicationPlotisFirst", *lastStory = "DuplicationPlotId";
    auto* campaign = DB::handler<DB::IDuplicationHandler>();
    if (!campaign)
        return false;
    const DB::ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
    const auto* state = campaign->onGetBattleGameData(battle.chapterId, battle.battleId);
    const std::string id = std::to_string(battle.battleId);
    // Only the battle told last is remembered. With 12 stored and the first flag at 0, battle 12
    // stays silent; with the flag at 1 it is told all the same, and the flag then drops to 0.
    // Another battle's story takes the stored place, so a battle 12 not yet passed can be told
    // again after it.
    if (!state->open || state->isPass || !DuplicationPlotDataBase::find(battle.battleId, 1)
        || (MyFileUtils::getUserDataFromFile(isFirst) != "1"
            && MyFileUtils::getUserDataFromFile(lastStory) == id))
        return false;
    MyFileUtils::saveUserDataToFile(isFirst, "0");
    MyFileUtils::saveUserDataToFile(lastStory, id);
    return true;
}

// The order of the cards waits for the end of the story, and so does an automatic fight.
bool PveFightLayer::showStory()
{
    unsigned char wave = 0;
    fight_->getBattleWaveInfo(&wave, nullptr);
    // isDisplayDupPlot is asked last because a yes also saves the story as told. Asked in a second
    // wave or another kind of fight, it would use up a story that nobody saw.
    if (fight_->getFightType() != DB::CampaignFight || wave > 1 || !isDisplayDupPlot())
        return false;
    screens().showDuplicationPlotLayer(
        DB::handler<DB::IDuplicationHandler>()->GetCurChallengeBattleInfo().battleId);
    fight_->setIsJump(false);
    fight_->setFightIsGo(false);
    fight_->setIsLetGo(true);
    updateAutoFight();
    // The ordering is opened first and its countdown stopped afterwards, so that no time runs off
    // while the story is read.
    startChangeMyCardOrder();
    stopChangeCardOrderCountDown();
    setMayJump(true);
    return true;
}

// --- Speed ------------------------------------------------------------------------------------------------

static void setTimeScale(unsigned char level)
{
    // Level 0 gives ordinary time, 1 double and 2 gives 2.4 times. The level is used as an index,
    // so it has to lie from 0 to 2.
    static constexpr float scales[] = { 1, 2, 2.4f };
    engine::scheduler().setTimeScale(scales[level]);
}

void PveFightLayer::resumeFightSpeed()
{
    unsigned char speed = 0;
    fight_->getFightSpeedInfo(&speed, nullptr);
    if (speed == 0)
        fight_->setFightSpeed(speed = 1);
    setTimeScale(speed);
    onFightSpeedChange();
}

// Time goes on at its ordinary rate; it does not stop. The chosen speed stays stored in fight_,
// where resumeFightSpeed finds it again.
void PveFightLayer::pauseFightSpeed()
{
    setTimeScale(0);
    onFightSpeedChange();
}

void PveFightLayer::increaseFightSpeed()
{
    static constexpr unsigned neededLevel = 15;
    if (guide_->getNewFlag() && fight_->getFightType() != DB::CampaignFight)
        return;
    if (DB::player().getLevel() < neededLevel)
        return screens().showMovingText(DB::text(Texts::SpeedNeedLevel));
    unsigned char speed = 0;
    fight_->getFightSpeedInfo(&speed, nullptr);
    fight_->setFightSpeed(speed + 1);
    // Read back instead of taken as speed + 1, so that the time scale, the picture and the message
    // follow the value that fight_ has really kept.
    fight_->getFightSpeedInfo(&speed, nullptr);
    // While the cards are put in order, or when the fight is over, time passes as ever.
    if (getFightStartFlag())
        setTimeScale(speed);
    onFightSpeedChange();
    screens().showMovingText(DB::text(speed == 1 ? Texts::SpeedNormal : Texts::SpeedFast));
}

void PveFightLayer::onFightSpeedChange()
{
    unsigned char speed = 0;
    fight_->getFightSpeedInfo(&speed, nullptr);
    const auto row = ClientSpriteDataBase::find(speed == 2 ? "FightSpeedSprite2" : "FightSpeedSprite1");
    changeImageById(PVE::Speed, row.picture());
    showCtrlById(PVE::SpeedHint, false);
}

// --- Skipping and fighting on -----------------------------------------------------------------------------

bool PveFightLayer::hasSkipVip() const
{
    static constexpr unsigned neededVip = 6;
    return DB::player().getVipLevel() >= neededVip;
}

// Only a fight that has not begun can be skipped.
void PveFightLayer::setMayJump(bool may)
{
    // One of the two controls is always shown: a player of VIP level 5 sees the lock whatever is
    // asked, one of level 6 sees it when may is false.
    const bool open = may && hasSkipVip();
    showCtrlById(PVE::SkipFight, open);
    showCtrlById(PVE::SkipLocked, !open);
}

void PveFightLayer::skipFight()
{
    const int type = fight_->getFightType();
    if (type != DB::CampaignFight && type != DB::AbyssFight)
        return; // no other fight has a way to its end
    mayAutoFight_ = false;
    // onBattleDataUpdate looks at this flag: the next data to arrive then goes to onFightFinish
    // instead of a wave.
    fight_->setIsJump(true);
    fight_->setIsCanTouch(false); // nobody is brought back for a fight that is over
    finishAllEnemyCardEidolonShow();
    showCtrlById(PVE::Skip, false);
    showCtrlById(PVE::Order, false);
    stopFightCountDown();
    if (type == DB::CampaignFight)
        fight_->requestJumpOverFight();
    else {
        stopChangeCardOrderCountDown();
        finishChangeMyCardOrder();
    }
    fight_->clearBattleDataList();
}

void PveFightLayer::switchAutoFight(bool on)
{
    if (on && !mayAutoFight_)
        return screens().showMovingText(DB::text(Texts::AutoFightNotNow));
    fight_->setFightIsGo(on);
    fight_->setIsJump(false);
    if (!on) {
        fight_->setIsLetGo(false);
        return updateAutoFight();
    }
    setMayJump(false);
    updateAutoFight();
    // An automatic fight does not wait for the player, so an ordering that is still counting down
    // is closed at once.
    if (countDownKind_ == OrderCountDown) {
        stopFightCountDown();
        finishChangeMyCardOrder();
    }
    if (fight_->getIsLetGo() && fight_->getFightType() == DB::CampaignFight)
        onFightIsGo();
}

void PveFightLayer::updateAutoFight()
{
    const bool locked = DB::player().getVipLevel() == 0, on = fight_->getFightIsGo();
    showCtrlById(PVE::AutoLocked, locked);
    showCtrlById({ PVE::AutoOn, PVE::AutoOffText, PVE::AutoOffMark }, !on);
    showCtrlById({ PVE::AutoOff, PVE::AutoOnText, PVE::AutoOnMark }, on);
    // At VIP level 0 both buttons are dead. Otherwise just the one that would change something can
    // be pressed.
    enableCtrlById(PVE::AutoOn, !locked && !on);
    enableCtrlById(PVE::AutoOff, !locked && on);
}

void PveFightLayer::onFightIsGo()
{
    showCtrlById(PVE::Auto, true);
    updateAutoFight();
}

void PveFightLayer::onShowFightIsContinue()
{
    showCtrlById(PVE::Skip, true);
    setMayJump(false);
}

} // namespace UI

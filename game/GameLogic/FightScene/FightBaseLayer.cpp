/*
 * Takes a fight from the opening of the screen to the last record of a wave. Messages drive it:
 * new fighters reload the cards and open the ordering, and after the ordering the army marches to
 * the enemies. If the records are there when the march ends, the wave starts. Each record then
 * goes to one of the processes, whose report through onBattleDataFinish brings the next, until the
 * list is empty. Flags for ready, started, paused and waiting decide which step may go ahead.
 */
#include "game/GameLogic/FightScene/FightBaseLayer.h"

#include "engine/actions/Action.h"
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/ICharmHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IRemindHandler.h"
#include "game/GameLogic/FightScene/Cards/HeroCard.h"
#include "game/GameLogic/FightScene/Cards/MonsterCard.h"
#include "game/GameLogic/FightScene/CharmAttack/CharmAttackProcess.h"
#include "game/GameLogic/FightScene/GankAttack/GankAttackProcess.h"
#include "game/GameLogic/FightScene/MoveAttackProcess.h"
#include "game/GameLogic/FightScene/NormalAttackProcess.h"
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"
#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"
#include "game/GameLogic/FightScene/UnionSkillAttack/UnionSkillAttackProcess.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
#include "names/VarnUI.h"
#include "names/texts/Fight.h"

namespace UI {

// --- Life -------------------------------------------------------------------------------------------------

void FightBaseLayer::onInit()
{
    UILayerBase::onInit();
    fight_ = DB::handler<DB::IFightHandler>();
    charms_ = DB::handler<DB::ICharmHandler>();
    guide_ = DB::handler<DB::IGuideHander>();
}

void FightBaseLayer::onInstall()
{
    UILayerBase::onInstall();
    if (!ENGINE_CHECK(fight_ && charms_ && guide_ && getBattleMapCtrl()))
        return;
    // The processes and managers are reached through shared instances and now hold this layer, so
    // whatever is started here needs its stop in onUnInstall.
    Fight::MoveAttackProcess::getInstance()->start(this);
    Fight::NormalAttackProcess::getInstance()->start(this);
    Fight::UnionSkillAttackProcess::getInstance()->start(this);
    Fight::GankAttackProcess::getInstance()->start(this);
    Fight::CharmAttackProcess::getInstance()->start(this);
    Skill::SkillManager::getInstance()->start(this);
    Skill::SkillLeadDataManager::getInstance()->clearAllSkillLeadData();

    orderMayChange_ = isReady_ = isStarted_ = false;
    // The places are read before anything has moved, because getCardOriginPos and
    // ResetAllCardToBornPos rely on them later. A control that has moved by then would spoil both.
    for (const bool mySide : { true, false })
        for (unsigned char index = 0; index < places; ++index)
            if (const KsControllBase* root = getCardRootCtrl(index, mySide))
                bornPositions_[mySide][index] = root->getCtrlPosition();
    mapOrigin_ = getBattleMapCtrl()->getCtrlPosition();
    generateBattleMap();
    // The init calls make the CardStructs and the load calls put fighters into them. In the other
    // order loading would find no places to fill.
    initMyCardInfo();
    initEnemyCardInfo();
    loadMyCardInfo();
    loadEnemyCardInfo();
    // As isStarted_ is false by now, this plays nothing. It only clears a pause and a waiting step
    // left from an earlier opening.
    resumeFight();
}

// The processes go first: what the skills tell them no longer starts anything.
void FightBaseLayer::onUnInstall()
{
    Fight::MoveAttackProcess::getInstance()->stop();
    Fight::NormalAttackProcess::getInstance()->stop();
    Fight::UnionSkillAttackProcess::getInstance()->stop();
    Fight::GankAttackProcess::getInstance()->stop();
    Fight::CharmAttackProcess::getInstance()->stop();
    Skill::SkillManager::getInstance()->stop();
    Skill::SkillLeadDataManager::getInstance()->clearAllSkillLeadData();
    Skill::TimeStopSkillStatisticManager::getInstance()->clearAllTimeStopSkillStatistic();
    cleanUpCardInfo();
    if (auto* reminders = DB::handler<DB::IRemindHandler>())
        for (KsControllBase* container : { getFightScoreContainer(), getFightTitleContainer() })
            reminders->removeRemindContainer(container);
    AudioVarnInstance::shareInstance()->stopCommonMusic(Fight::footsteps);
    UILayerBase::onUnInstall();
}

// The fight with the dragon begins by itself, and may have done so without him.
void FightBaseLayer::askAnew()
{
    auto* dragon = DB::handler<DB::IDragonCityHandler>();
    // The number of waiting players matters only in the gap after the ordering has closed and
    // before the wave begins, and only once the fight has a battle id.
    const bool waits = !orderMayChange_ && !isStarted_ && !fight_->getBattleId().empty();
    if (dragon && waits && fight_->getFightType() == DB::DragonCityFight)
        dragon->requestDragonCityFightWaitingMembers();
}

bool FightBaseLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::FightersArrived:
        onFighterDataUpdate();
        startChangeMyCardOrder();
        return false;
    case DB::BattleRecordsArrived:
        fight_->setIsCanTouch(false);
        onBattleDataUpdate();
        return true;
    case DB::FightOrderChanged:
        fight_->setIsCanTouch(false);
        fight_->requestStartFight(false);
        return false;
    case DB::FightRequestTimedOut:
        // Only a zero in obj1 brings up the refusal text. The way out does not depend on it: a
        // campaign fight goes back to its own page, the other kinds leave the page.
        if (engine::intOf(msg->obj1.get()) == 0)
            screens().showMovingText(DB::text(Texts::FightRefused));
        fight_->getFightType() == DB::CampaignFight ? showUI(PageCopyMain) : leavePage();
        return false;
    case DB::DragonCityArrived:
        showUI(PageConsortiaDragonCity);
        return false;
    case DB::DragonCityWaiting:
        if (auto* dragon = DB::handler<DB::IDragonCityHandler>();
            dragon && dragon->getFightWaitMembers() != 0)
            showLayer("DragonCityBattleWait");
        return false;
    case TalkOpened:
        pauseFight();
        return false;
    case TalkClosed:
        resumeFight();
        return false;
    default:
        return UILayerBase::onReceiveNotifyMsg(msg);
    }
}

// --- The cards --------------------------------------------------------------------------------------------

void FightBaseLayer::initCards(bool mySide)
{
    for (unsigned char index = 0; index < places; ++index) {
        auto& card = cards_[mySide][index];
        // The place is emptied first, so a missing root or a failing setCardRoot leaves null
        // behind. That is why the loops over the cards test for null.
        card = nullptr;
        KsControllBase* root = getCardRootCtrl(index, mySide);
        const auto made = engine::make<CardStruct>();
        if (!root || !made->setCardRoot(root))
            continue;
        card = made;
        card->setFightDelegate(this);
        card->setPosIndex(index);
        card->toNormalZOrder();
    }
}

void FightBaseLayer::loadMyCardInfo()
{
    for (unsigned char index = 0; index < places; ++index)
        if (CardStruct* card = getCardStruct(true, index)) {
            card->removeAllBuff();
            card->setFightCard(HeroCard::createHero(index, this));
            // A place without a fighter is marked dead as well. The null test has to come first,
            // since curHp is asked through the same pointer.
            card->setDead(!card->getFightCard() || card->getFightCard()->curHp() == 0);
            card->loadCardInfo();
            card->showCardInfo(ShowWalking);
            card->toNormalZOrder();
        }
}

// They stay hidden until they meet the player's cards.
void FightBaseLayer::loadEnemyCardInfo()
{
    for (unsigned char index = 0; index < places; ++index)
        if (CardStruct* card = getCardStruct(false, index)) {
            card->removeAllBuff();
            card->setFightCard(MonsterCard::createMonster(index, this));
            card->setDead(!card->getFightCard() || card->getFightCard()->curHp() == 0);
            card->loadCardInfo();
            card->hideCardInfo();
            card->toNormalZOrder();
        }
}

void FightBaseLayer::cleanUpCardInfo()
{
    cards_ = {};
    current_ = nullptr;
}

CardStruct* FightBaseLayer::getCardStructByGuid(unsigned cardId, bool mySide) const
{
    // The order of the tests matters: the fight card is followed only when the place holds a card
    // and that card is active. Null means that no active card of this side has the id.
    for (const auto& card : cards_[mySide])
        if (card && card->isCardActive() && card->getFightCard()->cardId() == cardId)
            return card.get();
    return nullptr;
}

bool FightBaseLayer::isCardRootCtrl(ControlId id, bool mySide, unsigned char& index) const
{
    // The caller's index is written only on a match and keeps its old value when the result is
    // false.
    for (unsigned char each = 0; each < places; ++each)
        if (const KsControllBase* root = getCardRootCtrl(each, mySide); root && root->getControlId() == id) {
            index = each;
            return true;
        }
    return false;
}

bool FightBaseLayer::isMyCardRootCtrl(ControlId id, unsigned char& index) const
{
    return isCardRootCtrl(id, true, index);
}

bool FightBaseLayer::isEnemyCardRootCtrl(ControlId id, unsigned char& index) const
{
    return isCardRootCtrl(id, false, index);
}

engine::Point FightBaseLayer::getCardOriginPos(unsigned char index, bool mySide) const
{
    // An index of 6 or more gives a default point instead of reading past the array.
    return index < places ? bornPositions_[mySide][index] : engine::Point();
}

unsigned char FightBaseLayer::getDeadCardNumber(bool mySide) const
{
    unsigned char dead = 0;
    // Each dead card adds one. Inactive cards are passed over, even though loading may have marked
    // them dead.
    forActiveCards(mySide, [&](const CardStruct& card) { dead += card.isDead(); });
    return dead;
}

bool FightBaseLayer::IsAllPartnerCardDead(bool mySide) const
{
    // Starting from true means that a side without active cards counts as wholly dead.
    // IsAllPartnerCardLive is true for such a side too, because it only compares the number of
    // dead cards with zero.
    bool dead = true;
    forActiveCards(mySide, [&](const CardStruct& card) { dead &= card.isDead(); });
    return dead;
}

void FightBaseLayer::showAllCardByShowType(CardShowType type, bool mySide)
{
    for (const auto& card : cards_[mySide])
        if (card)
            card->showCardInfo(type);
}

void FightBaseLayer::ResetAllCardToBornPos()
{
    for (const bool mySide : { true, false })
        for (unsigned char index = 0; index < places; ++index)
            if (CardStruct* card = getCardStruct(mySide, index))
                card->setCardPosition(bornPositions_[mySide][index]);
}

void FightBaseLayer::shakeBattlefield(float delay, float seconds, float height)
{
    // The jump has no way of its own, only height, so nothing stays shifted when it ends. Map and
    // cards get the same movement and shake together.
    const auto shake = engine::sequence(
        { engine::delay(delay), engine::bounceOut(engine::jumpBy(seconds, {}, height, 20)) });
    for (KsControllBase* part : { getBattleMapCtrl(), getAllCardRootNodeCtrl() })
        part->run(shake);
}

void FightBaseLayer::resetMapOriginPos()
{
    if (KsControllBase* map = getBattleMapCtrl())
        map->setCtrlPosition(mapOrigin_);
}

void FightBaseLayer::clearCardFightBattleTitle()
{
    forActiveCards(true, [](CardStruct& card) { card.clearBattleKillNumber(); });
}

void FightBaseLayer::clearCardFightWaveTitle()
{
    forActiveCards(true, [](CardStruct& card) { card.clearWaveKillNumber(); });
}

// --- The records ------------------------------------------------------------------------------------------

// From wave to wave the army marches on.
void FightBaseLayer::onFighterDataUpdate()
{
    unsigned char waves = 0;
    // The map returns to its origin only while the handler reports at most one wave. Otherwise the
    // marches add up: after two of them it lies 640 units below mapOrigin_.
    fight_->getBattleWaveInfo(nullptr, &waves);
    if (waves <= 1)
        resetMapOriginPos();
    showRoundLabel(false);
    loadMyCardInfo();
    loadEnemyCardInfo();
}

void FightBaseLayer::onBattleDataUpdate()
{
    fight_->setBattleDataIsReady(true);
}

void FightBaseLayer::startBattleWave()
{
    // Without records the call changes nothing, so the started flag is never set for a wave that
    // cannot be played.
    if (!fight_->isBattleDataReady())
        return;
    isStarted_ = true;
    // A record left in current_ would be handed to popBattleData by the first switchNextBattle of
    // the new wave. With round_ at 0, the first record that carries another number updates the
    // label.
    current_ = nullptr;
    round_ = 0;
    resumeFightSpeed();
    showAllCardByShowType(ShowFighting, true);
    showAllCardByShowType(ShowFighting, false);
    onBattleWaveStart();
}

void FightBaseLayer::resumeFight()
{
    // The pause has to end before switchNextBattle runs, or that would merely note the wish again.
    // The waiting step is cleared in any case and dropped if no wave is running.
    isPaused_ = false;
    if (std::exchange(nextWaits_, false) && isStarted_)
        switchNextBattle();
}

// A record stays in the handler's list until the next one begins.
void FightBaseLayer::switchNextBattle()
{
    // A pause does not break off the record that is playing. It holds back the one after it, and
    // nextWaits_ remembers for resumeFight that a step is due.
    nextWaits_ = isPaused_;
    if (isPaused_)
        return;
    // The finished record leaves the list before the first one is fetched, otherwise the same
    // record would play again. At the start of a wave current_ is null and nothing is popped.
    if (current_)
        fight_->popBattleData(current_.get());
    current_ = fight_->getFirstBattle();
    playCurrentBattle();
}

void FightBaseLayer::playCurrentBattle()
{
    // What no process takes is skipped.
    while (current_ && !playBattleData(*current_)) {
        // Nobody will report the end of a record that was not taken, so it is popped here. Of
        // records A, B and C, where only C is taken, A and B leave the list in this loop and C
        // stays current.
        fight_->popBattleData(current_.get());
        current_ = fight_->getFirstBattle();
    }
    // The list has run out. A wave whose list was empty from the start ends here as well.
    if (!current_)
        onBattleWaveFinish();
}

bool FightBaseLayer::playBattleData(DB::BattleDataBase& record)
{
    // The label follows the record's number before anything is played, so it also changes for a
    // record that is then skipped.
    if (round_ != record.gankNum) {
        round_ = static_cast<unsigned char>(record.gankNum);
        updateRoundLable(round_);
    }
    if (auto* move = dynamic_cast<DB::BattleMoveData*>(&record))
        return Fight::MoveAttackProcess::getInstance()->processMove(move, nullptr);
    auto* attack = dynamic_cast<DB::BattleAttackData*>(&record);
    if (!attack)
        return false;
    // The first kind that fits wins: an attack with both a union and a gank part goes to the union
    // process. A result of true keeps the record current, and the wave then waits for
    // onBattleDataFinish.
    if (attack->hasUnionAttack() || attack->hasLinkAttack())
        return Fight::UnionSkillAttackProcess::getInstance()->processSkill(attack);
    if (attack->hasGankAttack())
        return Fight::GankAttackProcess::getInstance()->processSkill(attack);
    return Fight::NormalAttackProcess::getInstance()->processSkill(attack);
}

void FightBaseLayer::onBattleWaveFinish()
{
    static constexpr int waveFinished = 3309;
    unsigned char wave = 1, waves = 1;
    fight_->getBattleWaveInfo(&wave, &waves);
    notifyMsg(waveFinished, this, wave, waves);
    // Only the kills of this wave start anew. Those of the whole battle stay for the titles of
    // later waves.
    clearCardFightWaveTitle();
}

void FightBaseLayer::onFightFinish()
{
    // From here on resumeFight drops a waiting step instead of playing it.
    isStarted_ = false;
    pauseFightSpeed();
}

// --- The way to the enemies -------------------------------------------------------------------------------

void FightBaseLayer::startMoveAllCardForward()
{
    // The player's cards walk on the spot while map and enemies come down 320 units in 2.4
    // seconds, about 133 a second. To the eye the army moves forward.
    static constexpr engine::Point way{ 0, -320 };
    static constexpr float seconds = 2.4f;
    isStarted_ = false;
    showAllCardByShowType(ShowWalking, true);
    showRoundLabel(false);
    forActiveCards(false, [](CardStruct& card) {
        // Each enemy's frame starts 320 units above its place and comes down by the same way, so
        // it ends at 0, 0 just as the map stops.
        card.getCardFrame()->setPosition(way * -1);
        card.getCardFrame()->run(engine::moveBy(seconds, way));
        card.showCardInfo(ShowWalking);
    });
    forActiveCards(true, [](CardStruct& card) { card.playMoveAction(0); });
    // The end of the map's movement is what ends the march. If these actions were stopped early,
    // stopMoveAllCardForward would not be called and this path would not start the wave.
    getBattleMapCtrl()->run(engine::sequence(
        { engine::moveBy(seconds, way), engine::call(this, &FightBaseLayer::stopMoveAllCardForward) }));
    AudioVarnInstance::shareInstance()->playCommonMusic(Fight::footsteps, true);
}

void FightBaseLayer::stopMoveAllCardForward()
{
    for (const bool mySide : { true, false }) {
        forActiveCards(mySide, [](CardStruct& card) { card.rest(); });
        showAllCardByShowType(ShowFighting, mySide);
    }
    // Set even when the records are still on their way, so that isUIReadyForFight can tell a
    // subclass that the march is over.
    isReady_ = true;
    // The charms that lay dimly in the fog were cleared with it and now come back at full opacity.
    loadAllCharm(255);
    if (fight_->isBattleDataReady()) {
        ResetAllCardToBornPos();
        startBattleWave();
    }
    AudioVarnInstance::shareInstance()->stopCommonMusic(Fight::footsteps);
}

} // namespace UI

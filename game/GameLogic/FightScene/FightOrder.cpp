/*
 * Lets the player drag his cards to other places before a wave, while fog lies over the enemies. A
 * drag hides the card and moves a copy, and its end either swaps two fighters or shows the card
 * again. Closing the order collects the card ids by place and fades the fog, and the end of the
 * fade starts the march. The fog has its own chain of eye, picture and ghosts, in which the end of
 * one action calls the next step.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/UIManager.h"

namespace UI {

constexpr int eyeTag = 106, fogTag = 107, fogPictureTag = 108;

// --- The order of the cards -------------------------------------------------------------------------------

// The fight that a new player watches is told before it begins by itself.
bool FightBaseLayer::isInNewUserTalkState() const
{
    return guide_->getNewFlag() && !noviceTalkFinished;
}

void FightBaseLayer::startChangeMyCardOrder()
{
    // The flags are set before the virtual hook, so an override already finds the order open.
    isReady_ = isStarted_ = false;
    orderMayChange_ = true;
    onChangeMyCardOrderStart();
}

void FightBaseLayer::finishChangeMyCardOrder()
{
    // Only the first call after an opening gets through, so the order is closed and sent at most
    // once.
    if (std::exchange(orderMayChange_, false))
        onChangeMyCardOrderFinish();
}

void FightBaseLayer::onChangeMyCardOrderStart()
{
    static constexpr int orderOpened = 3306;
    for (unsigned char index = 0; index < places; ++index)
        if (CardStruct* card = getCardStruct(true, index)) {
            card->getCardRoot()->setCanTracked(true);
            card->showCardInfo(ShowToOrder);
        }
    setDragOn(!isInNewUserTalkState());
    unsigned char wave = 1, waves = 1;
    fight_->getBattleWaveInfo(&wave, &waves);
    notifyMsg(orderOpened, this, wave, waves);
}

void FightBaseLayer::onChangeMyCardOrderFinish()
{
    DB::FightOrder order;
    for (unsigned char index = 0; index < places; ++index) {
        CardStruct* card = getCardStruct(true, index);
        // An empty place is sent as 0 so that the index remains the place. Cards 7 and 9 on places
        // 0 and 2 give 7, 0, 9, 0, 0, 0.
        order[index] = card && card->isCardActive() ? card->getFightCard()->cardId() : 0;
        if (!card)
            continue;
        card->getCardRoot()->setCanTracked(false);
        // For the ordering a card was shown at each place. Those that cannot fight disappear again
        // before the march.
        if (!card->isCardActive() || card->isDead())
            card->hideCardInfo();
    }
    clearTrackNode();
    setDragOn(false);
    if (KsControllBase* panel = getChangeOrderRootCtrl())
        panel->setVisible(false);
    const int type = fight_->getFightType();
    // A new player's order is sent only in a campaign fight. In the other kinds it is left out,
    // while the rest of the closing runs as usual.
    if (!guide_->getNewFlag() || type == DB::CampaignFight)
        fight_->requestChangeFightOrder(order);
    finishAllEnemyCardEidolonShow();

    auto* dragon = type == DB::DragonCityFight ? DB::handler<DB::IDragonCityHandler>() : nullptr;
    if (!dragon)
        return;
    dragon->requestDragonCityFightWaitingMembers();
    dragon->startJoinFightCountDown();
    if (dragon->getDragonCityFightOverSign())
        dragon->requestDragonCityIndex();
}

engine::RefPtr<engine::Node> FightBaseLayer::getTrackNode(KsControllBase& control)
{
    unsigned char index = 0;
    CardStruct* card = isMyCardRootCtrl(control.getControlId(), index) ? getCardStruct(true, index) : nullptr;
    // An inactive place gives no copy and so cannot be dragged. It can still be a target, since
    // exchangeMyCardPos does not ask whether the cards are active.
    return card && card->isCardActive() ? card->cloneCardCtrl(ShowWalking) : nullptr;
}

// The copy under the finger knows its place.
static CardStruct* placeOf(const engine::Node* node)
{
    return node ? dynamic_cast<CardStruct*>(node->attached()) : nullptr;
}

void FightBaseLayer::onTrackStart(engine::Node& node)
{
    if (CardStruct* card = placeOf(&node))
        card->hideCardInfo();
}

void FightBaseLayer::onTrackEnd(engine::Node* node, KsControllBase* target)
{
    CardStruct* card = placeOf(node);
    unsigned char index = 0;
    if (!card)
        return;
    // isMyCardRootCtrl has to run before the comparison, as it fills index. A drop outside, on
    // another control or on the card's own place only shows again what onTrackStart has hidden.
    if (target && isMyCardRootCtrl(target->getControlId(), index) && index != card->getPosIndex())
        exchangeMyCardPos(card->getPosIndex(), index);
    else
        card->showCardInfo(ShowToOrder);
}

void FightBaseLayer::exchangeMyCardPos(unsigned char from, unsigned char to)
{
    static constexpr int lessonDone = -1;
    CardStruct* a = getCardStruct(true, from);
    CardStruct* b = getCardStruct(true, to);
    if (!a || !b)
        return;
    // The places stay where they are, and only the fighter and its dead flag change hands. This
    // reference keeps the first fighter while its place already takes the other one.
    const engine::RefPtr<ICard> card = a->getFightCard();
    const bool dead = a->isDead();
    a->setFightCard(b->getFightCard());
    a->setDead(b->isDead());
    b->setFightCard(card);
    b->setDead(dead);
    for (CardStruct* each : { a, b }) {
        each->loadCardInfo();
        each->showCardInfo(ShowToOrder);
        each->toNormalZOrder();
    }
    notifyMsg(lessonDone, this);
    notifyMsg(FightCardMoved, this);
}

// --- The fog ----------------------------------------------------------------------------------------------

void FightBaseLayer::showEnemyFogEffect()
{
    engine::Node* battlefield = getAllCardRootNodeCtrl();
    if (!ENGINE_CHECK(battlefield))
        return;
    // A fog or eye from an earlier call would share its tag with the new one, and a search by tag
    // could find the wrong node.
    battlefield->removeChild(fogTag);
    battlefield->removeChild(eyeTag);
    const auto fog = engine::make<engine::WaveNode>();
    fog->setPosition(Fight::onField(0.5f, 5.f / 6));
    battlefield->add(fog, 0, fogTag);
    if (const auto picture = UIManager::loadAnimateWithClientSpriteConfig("DetectiveGuard_Fog")) {
        fog->add(picture, 0, fogPictureTag);
        picture->start(true);
    }
    playDetectiveEyeEffect(DB::player().getRecharge() != 0);
}

// Players who have paid once have a guard whose eye sees through the fog; the others see it blink.
void FightBaseLayer::playDetectiveEyeEffect(bool hasGuard)
{
    AudioVarnInstance::shareInstance()->playCommonMusic(35);
    const auto eye = UIManager::loadAnimateWithClientSpriteConfig("DetectiveGuard_Eye");
    // The guard's eye starts at the upper edge and slides down by 0.45 to a height of 0.55.
    // Without a guard it stays at 0.5.
    const engine::Point place = Fight::onField(0.075f, hasGuard ? 1 : 0.5f); // left of all charms
    // If there is no picture of the eye, no action could call the next step, so it is called
    // directly.
    if (!Fight::playForever(getAllCardRootNodeCtrl(), eye, { .position = place, .z = 100, .tag = eyeTag }))
        return playFogDisperseEffect();
    // Only the guard's eye leads on to the ghosts. The other branch repeats without end, and the
    // chain stops there.
    if (hasGuard)
        eye->run(engine::sequence({ engine::backOut(engine::moveBy(0.3f, Fight::onField(0, -0.45f))),
            engine::call(this, &FightBaseLayer::playFogDisperseEffect) }));
    else
        eye->run(engine::repeatForever(engine::fadeIn(1)));
}

void FightBaseLayer::playFogDisperseEffect()
{
    engine::Node* fog = getAllCardRootNodeCtrl()->child(fogTag);
    if (engine::Node* picture = fog ? fog->child(fogPictureTag) : nullptr)
        picture->run(engine::sequence({ engine::exponentialIn(engine::scaleTo(0.2f, 1.2f)),
            engine::call(this, &FightBaseLayer::createAllEnemyCardEidolon) }));
    else
        createAllEnemyCardEidolon();
}

void FightBaseLayer::createAllEnemyCardEidolon()
{
    // The charms show through the fog at opacity 100 of 255.
    loadAllCharm(100);
    engine::Node* battlefield = getAllCardRootNodeCtrl();
    engine::Node* fog = battlefield->child(fogTag);
    if (!fog)
        return;
    forActiveCards(false, [&](CardStruct& card) {
        if (const auto ghost = card.cloneCardCtrl(ShowPhantom)) {
            // The card's position counts from the battlefield, but the ghost hangs in the fog and
            // needs the same spot in the fog's own coordinates.
            ghost->setPosition(battlefield->to(*fog, card.getCardPosition()));
            fog->add(ghost);
        }
    });
    // After one short pass the waves repeat without end, until finishAllEnemyCardEidolonShow stops
    // them.
    fog->run(engine::sequence(
        { engine::waves(0.7f, 1, 2), engine::repeat(engine::waves(7, 10, 2), engine::Timer::forever) }));
}

void FightBaseLayer::finishAllEnemyCardEidolonShow()
{
    static constexpr float seconds = 0.7f;
    engine::Node* battlefield = getAllCardRootNodeCtrl();
    if (!ENGINE_CHECK(battlefield))
        return;
    battlefield->removeChild(eyeTag);
    engine::Node* fog = battlefield->child(fogTag);
    // Even without fog the last step must run, because the march begins there.
    if (!fog)
        return destroyAllEnemyCardEidolon();
    // The endless waves have to stop first, or they would go on beside those of the fade.
    fog->stopActions();
    // The picture and the ghosts are children of the fog and fade with it only if its tint passes
    // on to them.
    fog->tint().setPassesOn(true);
    fog->run(engine::sequence({ engine::together({ engine::waves(seconds, 1, 2), engine::fadeOut(seconds) }),
        engine::call(this, &FightBaseLayer::destroyAllEnemyCardEidolon) }));
}

void FightBaseLayer::destroyAllEnemyCardEidolon()
{
    clearAllCharm();
    getAllCardRootNodeCtrl()->removeChild(fogTag);
    // When the handler reports a jump, the march is left out, and with it what
    // stopMoveAllCardForward would do at its end.
    if (!fight_->getIsJump())
        startMoveAllCardForward();
}

} // namespace UI

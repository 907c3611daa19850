/*
 * Runs the countdowns of PveFightLayer and the paid revival of fallen cards. A single clock serves
 * both the ordering of cards and the offer to revive all, and countDownKind_ tells which of them
 * it is counting for. Single cards are revived by a tap while the order may be changed, at a price
 * that depends on how many were revived before. The offer for all moves reliveAll_ from Offered to
 * Requested and back to No, and ends either in a new start of the fight or in onFightFinish.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Sprite.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/FightScene/Pve/PVE.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
#include "names/PVE.h"
#include "names/texts/Order.h"
#include "names/texts/Revive.h"

namespace UI {

constexpr float orderSeconds = 15, reliveSeconds = 9;
constexpr unsigned reliveAllBox = 291;

// --- The clock --------------------------------------------------------------------------------------------

void PveFightLayer::startFightCountDown(FightCountDownType kind, float seconds)
{
    static constexpr unsigned short onlyOne = 1;
    // Any running clock goes first, so there is never more than one. It must precede the next
    // line, since stopping resets the kind.
    stopFightCountDown();
    countDownKind_ = kind;
    countDown_ = engine::make<CountDownInstance>(seconds, this, onlyOne);
    countDown_->start();
}

void PveFightLayer::stopFightCountDown()
{
    if (countDown_)
        countDown_->stop();
    countDown_ = nullptr;
    countDownKind_ = NoCountDown;
}

void PveFightLayer::onCounterChanged(float remaining, unsigned short)
{
    static constexpr unsigned tick = 48, shownFrom = 9;
    // Fractions are cut off, so 9.7 shows as 9.
    const auto seconds = static_cast<unsigned>(remaining);
    if (countDownKind_ == ReliveCountDown) {
        showSeconds(PVE::ReliveSeconds, seconds);
        // The order clock starts at 15 but stays unseen until 9, and it makes no sound; the relive
        // clock shows and ticks at every call.
        AudioVarnInstance::shareInstance()->playCommonMusic(tick);
    } else if (seconds <= shownFrom)
        showSeconds(PVE::OrderSeconds, seconds);
}

void PveFightLayer::showSeconds(Id<KsLabelControll> id, unsigned seconds)
{
    KsLabelControll* label = getLabelById(id);
    if (!label)
        return;
    label->setString(seconds);
    label->setVisible(true);
    // The number springs from nothing to 1.3, back to 0.7 and settles at 1, which takes 0.3 + 0.1
    // + 0.1 = 0.5.
    label->setScale(0);
    label->run(engine::sequence({ engine::backOut(engine::scaleTo(0.3f, 1.3f)),
        engine::easeOut(engine::scaleTo(0.1f, 0.7f), 2), engine::easeOut(engine::scaleTo(0.1f, 1), 2) }));
}

void PveFightLayer::onCounterEnd(unsigned short)
{
    // Copied before the clock is stopped, which sets the kind to NoCountDown; otherwise the end of
    // an offer would be handled as the end of ordering.
    const FightCountDownType kind = countDownKind_;
    stopFightCountDown();
    if (kind == ReliveCountDown)
        return onReliveCountDownEnd();
    fight_->setIsJump(false);
    clearTrackNode();
    // The clock is already stopped, which a second stop does not mind; the call is needed to
    // resume the speed that startChangeCardOrderCountDown paused.
    stopChangeCardOrderCountDown();
    finishChangeMyCardOrder();
}

void PveFightLayer::startChangeCardOrderCountDown()
{
    pauseFightSpeed();
    startFightCountDown(OrderCountDown, orderSeconds);
}

void PveFightLayer::stopChangeCardOrderCountDown()
{
    stopFightCountDown();
    resumeFightSpeed();
    setMayJump(false);
}

// --- One card ---------------------------------------------------------------------------------------------

static unsigned relivePrice(unsigned count)
{
    // Goes down from the asked row to the nearest one with a price. If prices end at row 5, a
    // count of 8 tries 8, 7 and 6 in vain and takes row 5. The result is 0 if no row has a price.
    unsigned price = 0;
    for (; price == 0 && count > 0; --count)
        price = priceOf(Price::Relive, count);
    return price;
}

unsigned PveFightLayer::getSingleCardReliveCost() const
{
    // The price of the next revival: after two revived cards it is that of the third.
    return relivePrice(relivedCards_ + 1);
}

// Tells the price before a fallen hero is tapped.
void PveFightLayer::showOrderHint()
{
    const bool mayRelive = fight_->getFightType() == DB::CampaignFight && getDeadCardNumber(true) > 0;
    setLabelString(PVE::OrderHint,
        mayRelive ? DB::text(Texts::ReviveOneHint, getSingleCardReliveCost()) : DB::text(Texts::OrderHint));
}

// Tells the player about the lack of gold itself, so callers only have to stop. Exactly the price
// is enough.
bool PveFightLayer::canPay(unsigned gold) const
{
    if (DB::player().getGold() >= gold)
        return true;
    screens().showMovingText(DB::text(Texts::ReviveNoGold));
    return false;
}

void PveFightLayer::onCardTouched(CardStruct& card)
{
    if (!card.isCardActive())
        return;
    const bool mayRelive =
        canChangeMyCardOrder() && fight_->getFightType() == DB::CampaignFight && fight_->getIsCanTouch();
    // Living cards answer with their voice, and so do fallen ones whenever revival is not allowed,
    // such as outside the campaign.
    if (!card.isDead() || !mayRelive)
        return card.playCardClickTalkSound();
    if (!canPay(getSingleCardReliveCost()))
        return;
    fight_->requestReliveCard(card.getFightCard()->cardId());
    // The cards stay locked until the answer comes, so a second tap cannot send a second request.
    lockUntil(PVE::MyCard, { DB::CardRelived });
}

bool PveFightLayer::onCardRelived(unsigned code, unsigned cardId)
{
    if (code != 0) {
        screens().showMovingText(
            DB::text(Texts::ReviveOneFailed, DB::getServerReturnString(static_cast<unsigned short>(code))));
        return false;
    }
    // True is returned only when the revived card is not found among the player's own; a refusal
    // and a success both return false.
    CardStruct* card = getCardStructByGuid(cardId, true);
    if (!card)
        return true;
    // Must come before the counter is raised, as the price is worked out from it. At the first
    // revival this names the price of row 1, and the hint below, refreshed after the raise, that
    // of row 2.
    screens().showMovingText(DB::text(Texts::ReviveOneCost, getSingleCardReliveCost(), card->getCardName()));
    reliveCard(*card);
    ++relivedCards_;
    showOrderHint();
    return false;
}

void PveFightLayer::reliveCard(CardStruct& card)
{
    card.relive();
    // What lay on the card when it fell does not come back with it.
    card.removeAllBuff();
    card.loadCardInfo();
    card.showCardInfo(ShowToOrder);
}

// --- All cards --------------------------------------------------------------------------------------------

unsigned PveFightLayer::getAllMyCardReliveCost() const
{
    static constexpr unsigned mostRows = 10, withoutTable = 25;
    // The price per card does not depend on earlier revivals: it is that of row 10 or the nearest
    // priced row below, or 25 if there is none. Three fallen cards at 25 cost 75.
    const unsigned price = relivePrice(mostRows);
    return (price != 0 ? price : withoutTable) * getDeadCardNumber(true);
}

void PveFightLayer::startReliveCountDown()
{
    pauseFightSpeed();
    reliveAll_ = Relive::Offered;
    showReliveCountDown(true);
    // Shows the full time at once, without waiting for the first call of the clock.
    showSeconds(PVE::ReliveSeconds, static_cast<unsigned>(reliveSeconds));
    startFightCountDown(ReliveCountDown, reliveSeconds);
}

void PveFightLayer::stopReliveCountDown()
{
    stopFightCountDown();
    // Also ends the wait for an answer, so that finishRelive cannot run later from it.
    next_.stop();
    showReliveCountDown(false);
}

void PveFightLayer::showReliveCountDown(bool show)
{
    static constexpr int darkTag = 100;
    KsControllBase* panel = getControllById(PVE::Relive);
    if (!panel)
        return;
    panel->setVisible(show);
    enableCtrlById({ PVE::ReliveAll, PVE::GiveUp }, show);
    // The dark layer is made the first time only and found by its tag afterwards. It lies behind
    // the other children of the panel.
    if (!panel->child(darkTag)) {
        const auto dark = engine::make<engine::ColorLayer>(engine::Color{ 0, 0, 0 }, 200,
            engine::Size{ panel->getControlWidth(), panel->getControlHeight() });
        dark->setPosition(panel->touchRect().origin());
        panel->add(dark, -1, darkTag);
    }
    for (const auto id : { PVE::ReliveOffer, PVE::ReliveHurry })
        if (KsControllBase* label = getControllById(id)) {
            // The old pulse is stopped in both cases: hiding ends it, and showing again must not
            // add a second one.
            label->stopActions();
            if (show)
                pulseOpacity(*label, 0.75f, 1, 1);
        }
}

void PveFightLayer::askReliveAll()
{
    // The time must not run out while the player is thinking. The offer itself stays open, so
    // requestReliveAll still accepts the answer.
    stopFightCountDown();
    screens().ShowMessageBox({ .content = DB::text(Texts::ReviveAllAsk, getAllMyCardReliveCost()),
        .msgId = reliveAllBox,
        .delegate = this,
        .buttons = BoxOk | BoxCancel | BoxClose });
}

// Once for each offer. Whoever cannot pay may still choose. Nobody leaves before the answer: a request that
// waits for the line would be paid for nothing.
void PveFightLayer::requestReliveAll()
{
    if (reliveAll_ != Relive::Offered)
        return;
    // The offer begins anew with its full nine seconds, as the clock was stopped for the question.
    if (!canPay(getAllMyCardReliveCost()))
        return startReliveCountDown();
    reliveAll_ = Relive::Requested;
    enableCtrlById({ PVE::ReliveAll, PVE::GiveUp }, false);
    // With the line down no wait begins here; onLineChanged starts it when the line is up.
    if (NET::network().isAccepted(NET::GameConnection)) // else it waits for the line
        awaitRelive();
    fight_->requestReliveAllCard();
}

// A line that is silently dead is known as cut by then.
void PveFightLayer::awaitRelive()
{
    static constexpr float patience = 30;
    // If no answer comes in this time, the fight ends as if the offer had been declined.
    next_.once(patience, { this, &PveFightLayer::finishRelive });
}

// No answer is late as long as the line is down.
void PveFightLayer::onLineChanged(bool isUp)
{
    if (reliveAll_ != Relive::Requested)
        return;
    if (isUp)
        awaitRelive();
    else
        next_.stop();
}

void PveFightLayer::onReliveCountDownEnd()
{
    // Once the request is sent, only its answer or the end of the wait may decide.
    if (reliveAll_ == Relive::Offered)
        finishRelive();
}

void PveFightLayer::finishRelive()
{
    // Cleared first, so an answer that still arrives is ignored by reliveAllMyCard.
    reliveAll_ = Relive::No;
    stopReliveCountDown();
    fight_->clearBattleDataList();
    onFightFinish();
}

// What comes after the fight was given up changes nothing.
void PveFightLayer::reliveAllMyCard(unsigned code)
{
    // Reads the state and clears it in one step, so a second answer finds No and does nothing.
    if (std::exchange(reliveAll_, Relive::No) != Relive::Requested)
        return;
    // Taken while the cards are still dead: the price is multiplied by their number, which would
    // be 0 after the revival.
    const unsigned price = getAllMyCardReliveCost();
    stopReliveCountDown();
    fight_->clearBattleDataList();
    clearCardFightBattleTitle();
    clearCardFightWaveTitle();
    if (code != 0) {
        screens().showMovingText(
            DB::text(Texts::ReviveAllFailed, DB::getServerReturnString(static_cast<unsigned short>(code))));
        // A refusal leaves the cards fallen and ends the fight just as giving up does.
        return onFightFinish();
    }
    resetsPositions_ = true;
    screens().showMovingText(DB::text(Texts::ReviveAllDone, price));
    forActiveCards(true, [this](CardStruct& card) { reliveCard(card); });
    // Asked for last, when the cards are already alive and their old buffs gone.
    fight_->requestStartFight(true);
}

} // namespace UI

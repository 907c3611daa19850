/*
 * Runs the page on which the player enchants one card: he sees the values an enchantment would
 * add, pays to apply them, or pays for a new draw. The target card and its offer live in
 * CardEnchantHandler, and onDelayFuncUpdateData reads them anew and redraws the page. A button
 * makes its local tests, sends a request and locks both paying buttons; the answer comes back
 * through onReceiveNotifyMsg. It starts an animation, shuffling balls for a new draw or flying
 * balls for an enchantment, and the redraw follows at the end of the shuffle or at the impact.
 */
#include "names/CardDiscipline.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Card/CardValues.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/Random.h"
#include "names/tables/EnchantConsumeDataBase.h"
#include "names/texts/Elements.h"
#include "names/texts/Enchant.h"

namespace UI {

// One index addresses Ball, Gain, ballNames and the lists of gains and grades in
// updateEnchantAttrs, so they must all keep the same order.
constexpr int balls = static_cast<int>(std::size(CardDiscipline::Ball));
constexpr const char* ballNames[balls] = { "EnchantBallAttack", "EnchantBallPhyDefense",
    "EnchantBallMagicDefense", "EnchantBallHp" };
constexpr int grades = 5;
// A shuffle changes the pictures about 22 times, 1.1 / 0.05, before it stops.
constexpr float shuffleStep = 0.05f, shuffleSeconds = 1.1f, flySeconds = 0.4f;
constexpr const char* elementItem = "8";
constexpr AudioCommonType shuffleSound = 71, enchantSound = 26;

namespace {

// A card is enchanted: four of its values rise by what the balls offer.
class CardEnchantLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        // The resting positions are taken before anything moves the balls; read during a flight
        // they would send the balls back to the wrong spot.
        for (const auto id : CardDiscipline::Ball)
            homes_.push_back(getControllById(id)->position());
        onDelayFuncUpdateData();
        loadWithAllBallLight();
    }

    void loadWithAllBallLight()
    {
        for (const auto id : CardDiscipline::Ball)
            getImageById(id)->setImageLight(true, 0, 10);
    }

    // Null without a target card. The handler's answer is tested for null as well, so having card_
    // is not enough to use the result.
    const DB::CardEnchantAttr* attr() const
    {
        return card_ ? enchanting_->getEnchantAttrByGuid(card_->autoId) : nullptr;
    }
    // Also 0 when there are no values; prices and needed elements are then those of level 0.
    unsigned level() const { return attr() ? attr()->getEnchantExp().getLevel() : 0; }

    // Serves as first drawing, as end of both animations and as reaction to new data. card_ has to
    // be fetched first, since level(), attr() and the update methods work on it.
    void onDelayFuncUpdateData()
    {
        isPlaying_ = false;
        card_ = enchanting_->getTargetCard();
        updateEnchantCard();
        updateEnchantElement();
        updateEnchantAttrs();
        loadEnchantButtonCost();
        enableButtons(card_ != nullptr);
    }

    // The price of an enchantment follows the level, while a new draw is shown at the price for
    // level 0 whatever the card has reached.
    void loadEnchantButtonCost()
    {
        showPrice(*this, CardDiscipline::EnchantPrice, priceOf(Price::Enchanting, level()));
        showPrice(*this, CardDiscipline::RefreshPrice, priceOf(Price::Enchanting, 0));
    }

    void enableButtons(bool enable)
    {
        enableCtrlById(CardDiscipline::Enchant, enable);
        enableCtrlById(CardDiscipline::Refresh, enable);
    }

    void updateEnchantCard()
    {
        KsImageControll* icon = getImageById(CardDiscipline::Target);
        showPulsing(getControllById(CardDiscipline::Hint), !card_);
        showCtrlById(CardDiscipline::NoCard, !card_);
        showCtrlById(CardDiscipline::Fights, card_ && cards_->isFightCard(card_->autoId));
        if (card_)
            CardIcon::loadCardIconSGC(*card_, icon, 1);
        else
            CardIcon::clearCardIcon(icon, 1);
    }

    unsigned neededElements() const { return EnchantConsumeDataBase::find(level()).elements(); }

    // Owning exactly the needed number is enough: with 20 needed, 19 is drawn in the scarce colour
    // and 20 in the other, which agrees with the test in enchant().
    void updateEnchantElement()
    {
        const unsigned owned = cards_->getCardElementCount();
        setLabelStringWithFormat(CardDiscipline::Needed, "x%d", neededElements());
        getLabelById(CardDiscipline::Needed)->setColor(owned < neededElements() ? scarce : plenty);
        setLabelString(CardDiscipline::Owned, DB::text(Texts::ElementsOwned, owned));
        // attr() is null without a card, so card_ is read here only when it is set.
        showCtrlById(CardDiscipline::Capped, attr() && level() >= card_->getLevel());
    }

    // The values of the card, and what an enchantment would add.
    void updateEnchantAttrs()
    {
        const DB::CardEnchantAttr* offer = attr();
        for (const auto id : CardDiscipline::Gain)
            showCtrlById(id, offer);
        // The labels for value, level and progress keep what they showed before.
        if (!offer)
            return;
        const CardValues gains{ offer->tempAttack, offer->tempPhyDefense, offer->tempMagicDefense,
            offer->tempHp };
        const int grade[] = { offer->tempAttackIndex, offer->tempPhyDefenseIndex,
            offer->tempMagicDefenseIndex, offer->tempHpIndex };
        showValues(*this, CardDiscipline::Value, valuesOf(*card_));
        for (int i = 0; i < balls; ++i) {
            setLabelString(CardDiscipline::Gain[i], "+" + std::to_string(gains[static_cast<std::size_t>(i)]));
            showBall(i, grade[i]);
        }
        const DB::CardEnchantExp exp = offer->getEnchantExp();
        setLabelString(CardDiscipline::Level, exp.getLevel());
        getProgressTimerById(CardDiscipline::Exp)->setPercentage(exp.getLevelExpPercentage());
    }

    // Grades count from 0 and picture qualities from 1: grade 2 at index 0 gives the key of
    // EnchantBallAttack with quality 3.
    void showBall(int index, int grade)
    {
        IconParts::setPicture(getImageById(CardDiscipline::Ball[index]),
            IconParts::keyOfQuality(ballNames[index], static_cast<unsigned>(grade + 1)));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CardDiscipline::Back:
            return leavePage();
        case CardDiscipline::Choose:
            enchanting_->recommendEnchantCards();
            return showUI(PageCardchangeMenu);
        case CardDiscipline::Enchant:
            return enchant();
        case CardDiscipline::Refresh:
            return refresh();
        }
    }

    void refresh()
    {
        if (!card_ || !canPay(2, Texts::EnchantNoGold))
            return;
        enchanting_->requestEnchantUpdate(card_->autoId);
        waitForAnswer();
    }

    // Both requests lock the same pair of buttons and either answer frees it, so a second payment
    // cannot start while the first is unanswered.
    void waitForAnswer()
    {
        lockUntil({ CardDiscipline::Enchant, CardDiscipline::Refresh },
            { DB::CardEnchanted, DB::EnchantAttrRefreshed });
    }

    // Each test ends the attempt, so the request goes out only after the last one. The level cap
    // comes before elements and gold, because buying does not help against it: enchantment level
    // 30 on a card of level 30 leads to the question about levels, while 29 goes on to the
    // elements.
    void enchant()
    {
        if (!card_ || !EnchantConsumeDataBase::find(level()))
            return;
        if (level() >= card_->getLevel())
            return ask(DB::text(Texts::EnchantCapped), { this, &CardEnchantLayer::goForLevels });
        if (cards_->getCardElementCount() < neededElements())
            return showLayer("BuyItem", elementItem);
        if (!canPay(1, Texts::EnchantNoGold)) // the server knows the price
            return;
        enchanting_->requestEnchant(card_->autoId);
        waitForAnswer();
    }

    void goForLevels()
    {
        if (card_)
            openGrowth(PageCardStrength, card_->autoId);
    }

    // Left out during an animation, because the answer, EnchantAttrArrived, redraws the page and
    // would show the result too early.
    void askAnew() override
    {
        if (card_ && !isPlaying_)
            enchanting_->requestCardEnchantAttr(card_->autoId);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardEnchanted:
            isForOthers() ? onDelayFuncUpdateData() : flyballs();
            break;
        case DB::EnchantAttrRefreshed:
            isForOthers() ? onDelayFuncUpdateData() : onUpdateEnchantBall();
            break;
        case DB::EnchantAttrArrived:
        case DB::EnchantAttrsLoaded: // over a new line: the answer to an enchantment may be lost
        case DB::FastBuyDone:
            onDelayFuncUpdateData();
            break;
        case DB::CardsUpdated: // by what he has put on or taken off elsewhere
            if (!isPlaying_) // else it may be what the balls bring
                updateEnchantAttrs();
            break;
        // Only the elements and prices are drawn anew; balls and card_ stay as they are, so a
        // running animation goes on.
        case DB::PlayerChanged:
            updateEnchantElement();
            loadEnchantButtonCost();
            break;
        }
        return false;
    }

    // --- Balls --------------------------------------------------------------------------------------------

    // They show anything before they come to rest.
    void onUpdateEnchantBall()
    {
        // Stays set until updateEnchantBallAndValue clears it through onDelayFuncUpdateData.
        isPlaying_ = true;
        enableButtons(false);
        AudioVarnInstance::shareInstance()->playCommonMusic(shuffleSound);
        for (const auto id : CardDiscipline::Gain)
            showCtrlById(id, false);
        shuffling_.start(shuffleStep, { this, &CardEnchantLayer::onRandChangeBall });
        delayToCallFun(shuffleSeconds, { this, &CardEnchantLayer::updateEnchantBallAndValue });
    }

    void onRandChangeBall()
    {
        for (int i = 0; i < balls; ++i)
            showBall(i, Base::randNumBetween(0, grades));
    }

    void updateEnchantBallAndValue()
    {
        // The timer has to stop first, or its next step would paint random pictures over the final
        // offer.
        shuffling_.stop();
        onDelayFuncUpdateData();
    }

    // They give the card what they hold, and come back with a new offer.
    void flyballs()
    {
        isPlaying_ = true;
        enableButtons(false);
        for (int i = 0; i < balls; ++i) {
            KsImageControll* ball = getImageById(CardDiscipline::Ball[i]);
            showCtrlById(CardDiscipline::Gain[i], false);
            // An earlier action may still run; without the stop two of them would move and scale
            // the ball together.
            ball->stopCtrlAllActions();
            ball->setImageLight(true, 0, 8);
            ball->run(getBallFlyAction(*ball, homes_[static_cast<std::size_t>(i)]));
        }
        // 0.3 s of swelling and 0.4 s of flight: after 0.7 s the balls reach the card. Both times
        // must match getBallFlyAction.
        delayToCallFun(0.3f + flySeconds, { this, &CardEnchantLayer::onBallFlyOverCardAction });
    }

    // The ball swells to 1.3, shrinks to 0.3 on its way to the card, jumps home and grows back
    // there. This takes 0.95 s in all; the redraw at 0.7 s falls together with the jump, so the
    // ball grows back with its new picture.
    engine::RefPtr<engine::Action> getBallFlyAction(const KsImageControll& ball, engine::Point home) const
    {
        // The way to the card goes through stage coordinates, as the ball moves in those of its
        // own parent.
        const engine::Point card = getControllById(CardDiscipline::Target)->toStage({});
        return engine::sequence({ engine::scaleTo(0.3f, 1.3f),
            engine::together({ engine::moveTo(flySeconds, ball.parent()->fromStage(card)),
                engine::scaleTo(flySeconds, 0.3f) }),
            engine::place(home), engine::scaleTo(0.25f, 1) });
    }

    void onBallFlyOverCardAction()
    {
        AudioVarnInstance::shareInstance()->playCommonMusic(enchantSound);
        KsControllBase* target = getControllById(CardDiscipline::Target);
        playEffect(*this, "BallFlyOverEnchantCardAction", fromStage(target->toStage({})));
        showJolt(target);
        onDelayFuncUpdateData();
    }

    DB::CardEnchantHandler* enchanting_ = DB::handler<DB::CardEnchantHandler>();
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Holds a reference, so the card outlives a change in the handler until the next redraw.
    engine::RefPtr<DB::CardInfo> card_;
    std::vector<engine::Point> homes_; // of the balls
    engine::Timer shuffling_{ *this };
    // True from the start of a shuffle or flight until the next full redraw.
    bool isPlaying_ = false;
};

} // namespace

REGISTER_LAYER("CardDiscipline", CardEnchantLayer)

} // namespace UI

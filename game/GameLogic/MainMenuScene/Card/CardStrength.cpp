/*
 * Runs the page on which a hero card gains experience from other cards. target_ is the card as the
 * handler knows it and shown_ a copy from before the growth; once the answer arrives, bar and
 * numbers run from the copy to the card. Each redraw sums up the materials first, because the
 * preview of the card and the state of the button depend on them. While isPlaying_ is set, redraws
 * are held back until onMaterialHideActionOver takes the target anew, which happens either at the
 * end of the flight or early through onStopAllActions.
 */
#include "names/CardStrength.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/CardValues.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/ExpProgressManager.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Card.h"
#include "names/texts/Hero.h"
#include "names/texts/Level.h"
#include "names/texts/Stage.h"
#include "names/texts/Strengthen.h"

namespace UI {

// The loops over Icon, Add, Worth, Opening and Stream use this bound or one limited by it, so
// those arrays need at least as many entries as Slot.
constexpr int slots = static_cast<int>(std::size(CardStrength::Slot));
constexpr float slotIcon = 0.625f, fullBarSeconds = 0.8f, flySeconds = 0.5f;
constexpr AudioCommonType growingSound = 6;

namespace {

// A card grows by up to six others, which it takes up.
class CardUpgradeLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        // The bar must know its controls before displayMatrialCards, which hands it the card's
        // experience.
        initProgressActionConfig();
        // Reads where the first icon stands, so it has to come before any animation has moved it.
        initMaterialDrawAction();
        takeTarget();
        displayMatrialCards();
    }

    void initProgressActionConfig()
    {
        // The bar reports back twice over: newLevel makes the level number swell, and ended starts
        // the flight of the materials into the card.
        exp_.setExpProgressConfig(getProgressTimerById(CardStrength::Exp),
            { .level = getLabelById(CardStrength::Level),
                .addedExp = getLabelById(CardStrength::GainedExp),
                .newLevel = { this, &CardUpgradeLayer::onProgressNewLevel },
                .ended = { this, &CardUpgradeLayer::onProgressActionOver },
                .passSeconds = fullBarSeconds,
                .shortestSeconds = fullBarSeconds });
    }

    void onUnInstall() override
    {
        // Closing the page in the middle of the growth need not pass through calm, so the sound is
        // ended here as well.
        AudioVarnInstance::shareInstance()->stopCommonMusic(growingSound);
        UILayerBase::onUnInstall();
    }

    // The card, and how it was before it grew.
    void takeTarget()
    {
        const auto id = static_cast<unsigned>(cards_->getCurStrengthCardInfo());
        // The cast gives null both for an unknown id and for a card that is no hero. A null
        // target_ therefore means that no card is chosen, and the rest of the page tests for it.
        target_ = dynamic_cast<DB::HeroCardInfo*>(cards_->GetCardInfoByID(id));
        // runUpgradeAction compares the two without taking the target again, so it relies on
        // target_ changing in place while this copy keeps the old values.
        shown_ = target_ ? dynamic_cast<DB::HeroCardInfo*>(target_->clone().get()) : nullptr;
    }

    // --- What is shown ------------------------------------------------------------------------------------

    void displayMatrialCards()
    {
        // Comes first because it sets materialExp_ and materialCount_, which the two calls after
        // it read.
        updataMaterialCard();
        updateUpgradeCard();
        updateButton();
        if (isFull())
            screens().showMovingText(DB::text(Texts::CardLevelFull));
    }

    bool isFull() const { return target_ && target_->getLevel() >= DB::highestCardLevel; }

    void updataMaterialCard()
    {
        const DB::CardList& materials = cards_->getUpgradeMaterialList();
        setCheckButtonStatus(
            CardStrength::OneKey, cards_->getCardUpgradeOneKeySelectState() && !materials.empty());
        // Summed anew on each redraw, or the worth of earlier choices would be added again.
        materialExp_ = 0;
        // A longer list is cut to the number of slots, so only its first cards are drawn and
        // counted here.
        materialCount_ = std::min(slots, static_cast<int>(materials.size()));
        for (int i = 0; i < slots; ++i) {
            KsImageControll* icon = getImageById(CardStrength::Icon[i]);
            CardIcon::clearCardIcon(icon, slotIcon);
            const bool isFilled = i < materialCount_;
            // The signs call for attention only while no material is chosen at all; with one in
            // place the remaining ones are still shown but rest.
            showPulsing(getControllById(CardStrength::Add[i]), materialCount_ == 0);
            showCtrlById(CardStrength::Add[i], !isFilled);
            showCtrlById(CardStrength::Worth[i], isFilled);
            if (!isFilled)
                continue;
            // Remembered for each slot, so that initNumberActionConfig can count it down after the
            // materials are spent.
            worth_[i] = cards_->getExpCardProvided(*materials[i]);
            materialExp_ += worth_[i];
            CardIcon::loadCardIconSGC(*materials[i], icon, slotIcon);
            setLabelString(CardStrength::Worth[i], "+" + base::numberSpecialShow(worth_[i]));
        }
    }

    void updateUpgradeCard()
    {
        showPulsing(getControllById(CardStrength::Choose), !target_);
        showCtrlById(CardStrength::NoCard, !target_);
        showCtrlById(CardStrength::Fights, target_ && cards_->isFightCard(target_->autoId));
        // The return in this branch is needed, as the steps below it use target_ without a test of
        // their own.
        if (!target_) {
            showCtrlById(
                { CardStrength::LevelPlate, CardStrength::LevelOfCap, CardStrength::CapReached }, false);
            return CardIcon::clearCardIcon(getImageById(CardStrength::TargetIcon), 1);
        }
        CardIcon::loadCardIconSGC(*target_, getImageById(CardStrength::TargetIcon), 1);
        exp_.setExp(target_->cardExp);
        showValues(*this, CardStrength::Value, valuesOf(*target_));
        setLabelString(CardStrength::Power, static_cast<long long>(target_->cardBattleSum));
        updataEXP();
        onDealWithLevel();
    }

    // What the materials would make of the card.
    void updataEXP()
    {
        // A card of level 10 whose materials carry it to 12 gives 2 levels here, and the gains
        // shown are twice the card's rates. Without materials the sum is 0 and so are the gains.
        const DB::CardExp next = target_->cardExp.getNewCardExp(materialExp_);
        const int levels = next.getLevel() - target_->cardExp.getLevel();
        runShowNewExpAction(next, levels);
        showGains(*this, CardStrength::Gain, gainsOf(levels));
    }

    void onDealWithLevel()
    {
        const unsigned cap = CardGrowth::getLevelCap(*target_);
        // At the cap the level plate gives way to the notice, so exactly one of the two is
        // visible.
        const bool isCapped = target_->getLevel() >= cap;
        showCtrlById(CardStrength::CapReached, isCapped);
        showCtrlById({ CardStrength::LevelPlate, CardStrength::LevelOfCap }, !isCapped);
        setLabelString(CardStrength::CapReached, DB::text(Texts::StageCapFull));
        setLabelString(CardStrength::LevelOfCap, DB::text(Texts::LevelOfCap, target_->getLevel(), cap));
        // Without the plate the way to the new level begins with a number of its own.
        showCtrlById(
            CardStrength::NowLevel, isCapped && getControllById(CardStrength::LevelArrow)->visible());
        setLabelString(CardStrength::NowLevel, target_->getLevel());
    }

    // The second bar shows where the experience would end.
    void runShowNewExpAction(const DB::CardExp& next, int levels)
    {
        showCtrlById(CardStrength::GainedExp, materialExp_ > 0);
        setLabelString(CardStrength::GainedExp, "+" + base::numberSpecialShow(materialExp_));
        // When a level is gained, the bar is drawn full, because the percentage of the result
        // belongs to a later level and could lie behind the present one.
        getProgressTimerById(CardStrength::NewExp)
            ->setPercentage(levels > 0 ? 100 : next.getLevelExpPercentage());
        showPulsing(getControllById(CardStrength::NewExp), materialExp_ > 0);
        showCtrlById(CardStrength::LevelArrow, levels > 0);
        setLabelString(CardStrength::NewLevel, next.getLevel());
        showSwelling(getControllById(CardStrength::NewLevel), levels > 0);
    }

    CardValues gainsOf(int levels) const
    {
        const CardBaseDataBase row = target_->getResData();
        // Each gain is levels times rate, so 2 levels at a rate of 5 give 10.
        const auto gained = [levels](unsigned rate) {
            return static_cast<float>(levels) * static_cast<float>(rate);
        };
        DB::CardAddAttr gains(target_.get());
        gains.addPower(gained(row.powerRate()));
        gains.addAgility(gained(row.agilityRate()));
        gains.addIq(gained(row.intellectRate()));
        // Health counts tenfold: 2 levels at a rate of 5 give 100.
        gains.addHP(gained(row.hpRate()) * 10);
        return valuesOf(gains);
    }

    // Without a card the price is 0, which keeps updateButton free to ask for it at any time.
    unsigned price() const { return target_ ? priceOf(Price::Strengthening, target_->getLevel()) : 0; }

    void updateButton()
    {
        showPrice(*this, CardStrength::Price, price());
        showCtrlById(CardStrength::PricePlate, target_ != nullptr);
        // The card is tested before isFull, which is false when there is none. WhyNot is shown in
        // exactly the cases in which this fails.
        const bool canGrow = materialCount_ > 0 && target_ && !isFull() && hasGold(price());
        enableCtrlById(CardStrength::Strengthen, canGrow);
        showCtrlById(CardStrength::WhyNot, !canGrow);
    }

    void tellWhyNot()
    {
        // The reasons are gone through in turn: no card, no material, then the price. When all of
        // these are met, only a full level can have kept the button disabled.
        if (!target_ || materialCount_ == 0)
            return screens().showMovingText(
                DB::text(target_ ? Texts::StrengthenNoMaterial : Texts::StrengthenChooseHint));
        if (canPay(price()))
            screens().showMovingText(DB::text(Texts::CardLevelFull));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        // Ends a running growth before the button is acted on, so the page has its final state by
        // then.
        onStopAllActions();
        switch (id) {
        case CardStrength::Back:
            return leavePage();
        case CardStrength::Target:
            // The choice is prepared in the handler before the page that shows it is opened. The
            // one-key mark is dropped, since its materials were picked for the card chosen until
            // now.
            cards_->recommendUpgradeHeroCard();
            cards_->setCardUpgradeOneKeySelectState(false);
            return showUI(PageCardchangeMenu);
        case CardStrength::Strengthen:
            return strengthen();
        case CardStrength::WhyNot:
            return tellWhyNot();
        }
        // All slots lead to the same page; which one was touched is not passed on.
        if (std::ranges::count(CardStrength::Slot, id) > 0) {
            cards_->recommendUpgradeMaterial();
            showUI(PageCardStrengthenMenu);
        }
    }

    // The cheapest materials; heroes are left out.
    void onCheckButtonClicked(ControlId, const char*, bool checked) override
    {
        onStopAllActions();
        // A reference to the handler's own list, so clearing and filling it here is already the
        // choice that gets used.
        DB::CardList& materials = cards_->getUpgradeMaterialList();
        materials.clear();
        if (checked)
            cards_->recommendUpgradeMaterial();
        const unsigned count = checked ? cards_->getRecommendUpgradeMaterialCount() : 0;
        // Looks at the first six suggestions at most and does not replace a hero it skips: with
        // two heroes among them, four materials are taken.
        for (unsigned i = 0; i < std::min<unsigned>(count, slots); ++i)
            if (DB::CardInfo* card = cards_->getRecommendUpgradeMaterial(i); !card->isHero())
                materials.emplace_back(card);
            else
                screens().showMovingText(DB::text(Texts::HeroMaterialSkipped));
        // If only heroes were suggested, nothing was added, and the redraw below takes the mark
        // out of the box again.
        cards_->setCardUpgradeOneKeySelectState(!materials.empty());
        displayMatrialCards();
    }

    void strengthen()
    {
        // A card may not grow once it has twice the player's level: at player level 20 a card of
        // level 39 still can, one of level 40 cannot.
        if (!target_ || target_->getLevel() >= 2 * DB::player().getLevel())
            return screens().showMovingText(DB::text(Texts::CardLevelCapped));
        if (!canPay(price()))
            return;
        // The request is not sent here but from the callback, once askToSpend calls it for these
        // materials.
        askToSpend(*this, cards_->getUpgradeMaterialList(), { this, &CardUpgradeLayer::sendRequest });
    }

    void sendRequest()
    {
        // The materials are about to be used up, so the mark for them is removed from both the box
        // and the handler.
        setCheckButtonStatus(CardStrength::OneKey, false);
        cards_->setCardUpgradeOneKeySelectState(false);
        cards_->requestCardStrength();
        lockUntil(CardStrength::Strengthen, { DB::CardUpgraded });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::PlayerChanged: // there may be gold now
            // During the growth the button has to stay disabled, and updateButton could enable it
            // again. The redraw at the end calls it anyway.
            if (!isPlaying_)
                updateButton();
            break;
        case DB::CardUpgraded:
            isForOthers() ? refresh() : runUpgradeAction();
            break;
        case DB::CardsLoaded: // over a new line: it may have grown, and the answer is lost
            refresh();
            break;
        case DB::CardLocked:
        case DB::CardRemoved:
        case DB::CardsUpdated: // by what he has put on or taken off elsewhere
            // A redraw before CardUpgraded would copy the card after it has grown, and the
            // animation would have no earlier state to start from.
            if (!isLocked(CardStrength::Strengthen)) // else it may be the growth
                refresh();
            break;
        }
        return false;
    }

    void refresh()
    {
        // Taking the target now would replace shown_, which the end of the growth still needs to
        // tell whether a level was gained.
        if (isPlaying_)
            return;
        takeTarget();
        displayMatrialCards();
    }

    // --- The growth is played -----------------------------------------------------------------------------

    void runUpgradeAction()
    {
        if (!target_ || !shown_)
            return;
        isPlaying_ = true;
        enableCtrlById(CardStrength::Strengthen, false);
        // The preview of the new level would otherwise go on pulsing beside the bar that now
        // really moves.
        stopShowNewExpAction();
        if (cards_->hasCritExp())
            screens().showMovingText(DB::text(Texts::StrengthenCritical, cards_->getUpgradeExpCritRate()));
        if (const unsigned levels = cards_->getUpgradeSkipLevel())
            screens().showMovingText(DB::text(Texts::StrengthenLevels, levels));
        AudioVarnInstance::shareInstance()->playCommonMusic(growingSound, true);
        // The bar decides how long the growth takes, and the numbers get the same time so that
        // both end together.
        const float seconds = exp_.runNewExpAction(shown_->cardExp, target_->cardExp);
        // The numbers are set up before startUpdate, with the old values as start and the new ones
        // as goal.
        initNumberActionConfig();
        numbers_.startUpdate(seconds);
        for (int i = 0; i < materialCount_; ++i)
            getControllById(CardStrength::Slot[i])->runCtrlAction(shiver());
        getControllById(CardStrength::Target)->runCtrlAction(shiver());
        runMateriaDrawShowAction();
    }

    void stopShowNewExpAction()
    {
        for (const auto id : std::initializer_list<ControlId>{ CardStrength::NewExp, CardStrength::NowLevel,
                 CardStrength::LevelArrow, CardStrength::NewLevel })
            showPulsing(getControllById(id), false);
    }

    // What the materials are worth runs over into the card.
    void initNumberActionConfig()
    {
        rollValues(
            numbers_, *this, CardStrength::Value, CardStrength::Gain, valuesOf(*shown_), valuesOf(*target_));
        for (int i = 0; i < materialCount_; ++i)
            numbers_.addNumberConfig({ worth_[i], 0, "+%d", getControllById(CardStrength::Worth[i]) });
    }

    void onProgressNewLevel()
    {
        constexpr float seconds = 0.07f, scale = 1.5f, rate = 10;
        // Swells to one and a half times its size and back in 0.14 seconds.
        getControllById(CardStrength::Level)
            ->run(engine::sequence({ engine::easeOut(engine::scaleTo(seconds, scale), rate),
                engine::easeIn(engine::scaleTo(seconds, 1), rate) }));
    }

    static engine::RefPtr<engine::Action> shiver()
    {
        constexpr float turn = 0.05f, degrees = 3;
        // Never ends by itself, so calm has to stop it.
        return engine::repeatForever(
            engine::sequence({ engine::rotateTo(turn, degrees), engine::rotateTo(turn, -degrees) }));
    }

    // What the materials give streams towards the card.
    void initMaterialDrawAction()
    {
        // One place serves all the icons, which requires that each stands at the same position
        // within its own slot.
        iconPlace_ = getControllById(CardStrength::Icon[0])->position();
        const engine::Point card = getControllById(CardStrength::Target)->position();
        for (const auto id : CardStrength::Stream) {
            KsControllBase* stream = getControllById(id);
            // Both positions are used without conversion, so the streams and the target must share
            // a parent for the angle to fit.
            stream->setRotation(-Skill::calcFlyAngle(stream->position(), card));
        }
    }

    void runMateriaDrawShowAction()
    {
        constexpr float openSeconds = 0.4f;
        showCtrlById(CardStrength::Gathering, true);
        for (int i = 0; i < materialCount_; ++i) {
            // Each filled slot opens for 0.4 seconds, and just then its stream appears and stays
            // until stopUpgradeAction.
            getControllById(CardStrength::Opening[i])
                ->run(engine::sequence({ engine::show(), engine::delay(openSeconds), engine::hide() }));
            getControllById(CardStrength::Stream[i])
                ->run(engine::sequence({ engine::delay(openSeconds), engine::show() }));
        }
    }

    void stopUpgradeAction()
    {
        const auto end = [this](ControlId id) {
            // Stopped before it is hidden, or a show still waiting in the sequence would bring it
            // back.
            getControllById(id)->stopCtrlAllActions();
            showCtrlById(id, false);
        };
        end(CardStrength::Gathering);
        std::ranges::for_each(CardStrength::Opening, end);
        std::ranges::for_each(CardStrength::Stream, end);
    }

    void onProgressActionOver()
    {
        // Shaking, streams and sound end before the icons leave their slots.
        calm();
        runMaterialHideAction();
    }

    // The materials fly into the card.
    void runMaterialHideAction()
    {
        const KsControllBase* target = getControllById(CardStrength::TargetIcon);
        for (int i = 0; i < materialCount_; ++i) {
            KsControllBase* icon = getControllById(CardStrength::Icon[i]);
            // Slots have parents of their own, so the place of the card is converted for each
            // icon.
            icon->run(
                engine::together({ engine::moveTo(flySeconds, icon->parent()->fromStage(target->toStage({}))),
                    engine::scaleTo(flySeconds, 0) }));
        }
        // On an icon, since these stop when a touch ends it before.
        getControllById(CardStrength::Icon[0])
            ->run(engine::sequence({ engine::delay(flySeconds),
                engine::call(this, &CardUpgradeLayer::onMaterialHideActionOver) }));
    }

    void calm()
    {
        AudioVarnInstance::shareInstance()->stopCommonMusic(growingSound);
        const auto rest = [this](ControlId id) {
            getControllById(id)->stopCtrlAllActions();
            // The shaking can be stopped at up to 3 degrees to either side, and the control would
            // stay tilted.
            getControllById(id)->setRotation(0);
        };
        rest(CardStrength::Target);
        std::ranges::for_each(CardStrength::Slot, rest);
        stopUpgradeAction();
    }

    void onMaterialHideActionOver()
    {
        // The delayed call on the first icon and a touch can both lead here. Whichever is first
        // clears the flag, and a second call for the same growth does nothing.
        if (!std::exchange(isPlaying_, false))
            return;
        for (const auto id : CardStrength::Icon) {
            // Also stops the delayed call on the first icon when a touch has ended the growth
            // early.
            getControllById(id)->stopCtrlAllActions();
            getControllById(id)->setPosition(iconPlace_);
        }
        // takeTarget overwrites shown_, so the state before the growth is held here for the
        // comparison of levels below.
        const engine::RefPtr<DB::HeroCardInfo> before = shown_;
        takeTarget();
        displayMatrialCards();
        // The screen for a new level is left out when only experience was gained, say from level
        // 12 to a fuller 12.
        if (target_ && before && target_->getLevel() > before->getLevel())
            screens().showCStrengCardLayer(before.get(), target_.get());
    }

    // A touch anywhere shows the end at once.
    void onStopAllActions()
    {
        if (!isPlaying_)
            return;
        // The bar and the numbers are stopped before the last call, which draws the final values;
        // left running, they could write over them.
        calm();
        exp_.stopExpAction();
        numbers_.stopUpdate();
        onMaterialHideActionOver();
    }
    bool onTouchBegin(engine::Point inLayer) override
    {
        // The touch is not used up by this and is then handled as usual.
        onStopAllActions();
        return UILayerBase::onTouchBegin(inLayer);
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Counted references, so a card that the handler lets go of still exists here until the next
    // takeTarget.
    engine::RefPtr<DB::HeroCardInfo> target_, shown_;
    ExpProgressManager exp_;
    NumberUpdateManager numbers_;
    engine::Point iconPlace_; // of a material in its slot
    // Entries from materialCount_ on may be left over from an earlier choice, so loops over them
    // must stop there.
    unsigned worth_[slots] = {}; // the experience that each material gives
    unsigned materialExp_ = 0; // and all of them
    int materialCount_ = 0;
    bool isPlaying_ = false;
};

} // namespace

REGISTER_LAYER("CardStrength", CardUpgradeLayer)

} // namespace UI

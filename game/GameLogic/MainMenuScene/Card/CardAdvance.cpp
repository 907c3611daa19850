/*
 * Raises a chosen card to its next quality at the cost of material cards. onUpdateLayerAllData
 * fetches the current card and redraws the page from it. A click on Raise checks level and price,
 * asks for consent, sends the request and locks the button; the answer plays the animation, which
 * ends in another full redraw, or redraws at once if it does not concern the card shown. When the
 * player turns to another card, the present one goes on the stack wanting_, from which Back
 * returns to it.
 */
#include "names/CardAdvance.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Advance.h"
#include "names/texts/Form.h"
#include "names/texts/Quality.h"

namespace UI {

constexpr int slots = static_cast<int>(std::size(CardAdvance::Slot));
constexpr float slotWidth = 119;
constexpr float materialScale = 0.625f, flySeconds = 0.8f, effectSeconds = 0.3f;
// Ids of the same hero lie this far apart from one grade to the next.
constexpr unsigned nextGrade = 1000;
constexpr AudioCommonType advanceSound = 77;

namespace {

// A card rises to the next quality, with cards of its own series.
class CardAdvanceLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        onUpdateLayerAllData();
    }

    void onUpdateLayerAllData()
    {
        // The result may be null, which stands for no card chosen, and the methods below draw that
        // state too. The order counts: onUpdateMaterials settles hasAll_, which
        // onUpdateBtnAdvanceState then reads.
        card_ = cards_->GetCardInfoByID(cards_->getCurAdvanceCardGuid());
        onUpdateCardIconInfo();
        onUpdateMaterials();
        onCardUpdateInfo();
        onShowMaterialCardNum();
        onUpdateBtnAdvanceState();
        onUpdateAdvanceGold();
    }

    void onUpdateBtnAdvanceState()
    {
        // WhyNot is shown exactly when Raise is disabled, so a click can still get the reason.
        // Without a card hasNextQuality is false, which covers that case.
        const bool canRise = hasNextQuality() && hasAll_;
        enableCtrlById(CardAdvance::Raise, canRise);
        showCtrlById(CardAdvance::WhyNot, !canRise);
    }

    void onUpdateAdvanceGold()
    {
        showCtrlById(CardAdvance::PricePlate, hasNextQuality());
        if (hasNextQuality())
            showPrice(*this, CardAdvance::Price, priceOf(Price::Advance, quality()));
    }

    // Needs a card. Callers that may have none go through hasNextQuality, which tests card_ first.
    unsigned quality() const { return card_->getQulity(); }
    bool hasNextQuality() const { return card_ && quality() < DB::highestQuality; }

    void onUpdateCardIconInfo()
    {
        showPulsing(getControllById(CardAdvance::Hint), !card_);
        showCtrlById(CardAdvance::NoCard, !card_);
        showCtrlById(CardAdvance::Fights, card_ && cards_->isFightCard(card_->autoId));
        // An advance of 3 reads "+3", and zero leaves the label empty.
        setLabelString(
            CardAdvance::Advance, card_ && card_->advance ? "+" + std::to_string(card_->advance) : "");
        KsImageControll* icon = getImageById(CardAdvance::Target);
        if (card_)
            CardIcon::loadCardIconSGC(*card_, icon, 1);
        else
            CardIcon::clearCardIcon(icon, 1);
    }

    void onUpdateMaterials()
    {
        // The handler's list is what raise later offers for spending, so cards from the draw
        // before must not remain in it.
        cards_->onClearAdvanceMaterialVector();
        materials_ = card_ ? card_->getAdvanceMaterials() : std::vector<unsigned>();
        // Starts true, and a slot can only lower it. A card that needs no materials, or no card at
        // all, therefore leaves it true.
        hasAll_ = true;
        for (int slot = 0; slot < slots; ++slot)
            showMaterial(slot);
    }

    void showMaterial(int slot)
    {
        KsImageControll* icon = getImageById(CardAdvance::Material[slot]);
        const bool isUsed = slot < static_cast<int>(materials_.size());
        showCtrlById(CardAdvance::Slot[slot], isUsed);
        if (!isUsed)
            return;
        // Together they stand in the middle.
        KsControllBase* button = getControllById(CardAdvance::Slot[slot]);
        // Slots are counted from the middle of the row: three materials give -1, 0 and 1, so -119,
        // 0 and 119; two give -59.5 and 59.5. Unused slots have returned already, so the size is
        // at least 1 here.
        const float fromMiddle = static_cast<float>(slot) - static_cast<float>(materials_.size() - 1) / 2;
        button->setPosition({ Base::getWinMiddle().x + slotWidth * fromMiddle, button->position().y });
        // The end of the material list is read right after this call, so the call itself must have
        // put the found card there. Make it once for each slot and keep the two together.
        const bool isOwned = cards_->onGetCardNumByBaseId(materials_[slot]);
        // The very card that will go, with its level and stars.
        const engine::RefPtr<DB::CardInfoBase> card = isOwned
            ? engine::RefPtr<DB::CardInfoBase>(cards_->onGetAdvanceMaterialList().back())
            : engine::make<DB::CardInfoBase>(materials_[slot], 0, 0);
        // A missing material is drawn from a bare card made of its base id, faded and with a
        // pulsing sign.
        CardIcon::loadCardIcon(*card, icon, materialScale);
        showPulsing(getControllById(CardAdvance::Missing[slot]), !isOwned);
        icon->setOpacity(isOwned ? 255 : 120);
        hasAll_ = hasAll_ && isOwned;
    }

    void onCardUpdateInfo()
    {
        const bool rises = hasNextQuality();
        const auto show = [this](Id<KsLabelControll> id, unsigned value) {
            // The names follow each other from Quality1, so quality 1 takes the first; the value
            // must not be 0.
            setLabelString(id, DB::text(Texts::Quality1 + value - 1));
            getLabelById(id)->setColor(CardIcon::colorOfQuality(value));
        };
        showCtrlById(CardAdvance::Quality, card_ != nullptr);
        showCtrlById(CardAdvance::Arrow, rises);
        showCtrlById(CardAdvance::NextQuality, rises);
        if (card_)
            show(CardAdvance::Quality, quality());
        if (rises)
            show(CardAdvance::NextQuality, quality() + 1);
    }

    // How many there are of each grade: the card that rises, and what it could take.
    void onShowMaterialCardNum()
    {
        constexpr unsigned names[] = { Texts::FormWhite, Texts::FormGreen, Texts::FormBlue,
            Texts::FormPurple };
        constexpr unsigned enough = 6;
        constexpr engine::Color plenty{ 0, 255, 0 }, few{ 255, 255, 255 };
        const unsigned heroId = card_ ? card_->getResData().heroId() : 0;
        for (unsigned grade = 0; grade < std::size(names); ++grade) {
            // For a hero id of 101 the four grades are 101, 1101, 2101 and 3101. Without a card
            // each line reads 0/6.
            const unsigned id = heroId + grade * nextGrade;
            const unsigned count = card_ ? cards_->onGetCardCountByBaseId(id) : 0;
            setLabelString(CardAdvance::Form[grade], DB::text(names[grade]));
            setLabelStringWithFormat(CardAdvance::Owned[grade], "%d/%d", count, enough);
            // Six is a mark for the colour and not a limit: the count may run past it, as in 7/6.
            getLabelById(CardAdvance::Owned[grade])->setColor(count >= enough ? plenty : few);
        }
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CardAdvance::Back:
            return goBack();
        case CardAdvance::Choose:
            cards_->recommendAdvanceHeroCard();
            return showUI(PageCardchangeMenu);
        case CardAdvance::Raise:
            return raise();
        case CardAdvance::WhyNot:
            // The missing card has to be tested first, since hasAll_ is true then as well. With a
            // card and all its materials, the highest quality is the one reason left.
            return screens().showMovingText(DB::text(!card_ ? Texts::AdvanceNoCard
                    : hasAll_                               ? Texts::AdvanceQualityFull
                                                            : Texts::AdvanceMaterialsShort));
        }
        // Slots beyond the materials are hidden, so the index of a clicked one lies within
        // materials_.
        if (const int slot = indexOf(CardAdvance::Slot, id); slot >= 0)
            showLayer("PropLinks", materials_[static_cast<std::size_t>(slot)], "1");
    }

    void goBack()
    {
        // The card left last comes back first. The page is left when none is waiting.
        if (!wanting_.empty()) {
            cards_->setCurAdvanceCardInfo(wanting_.back());
            wanting_.pop_back();
            return onUpdateLayerAllData();
        }
        leavePage();
    }

    void raise()
    {
        // Raise is enabled only with a card, so card_ is set here. At level 25 with 30 needed the
        // question says that 5 are missing; the test before it keeps the subtraction from going
        // below zero.
        const unsigned needed = card_->getAdvanceLevel();
        if (card_->getLevel() < needed)
            return screens().ShowFullBagBox(
                { .content = DB::text(Texts::AdvanceNeedsLevel, DB::text(Texts::Quality1 + quality() - 1),
                      DB::text(Texts::Quality1 + quality()), needed - card_->getLevel()),
                    .msgId = StrengthenQuestion,
                    .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
                    .answered = { this, &CardAdvanceLayer::goForLevels } });
        if (!canPay(1)) // the server knows the price
            return;
        // These are the very cards that showMaterial found. The request goes out from sendRequest,
        // after the player has agreed.
        askToSpend(*this, cards_->onGetAdvanceMaterialList(), { this, &CardAdvanceLayer::sendRequest });
    }

    void sendRequest()
    {
        // Kept because another card may be on the page when the answer comes.
        rising_ = card_->autoId;
        cards_->onReuqestCardAdvance();
        // The lock prevents a second request, and it also tells onReceiveNotifyMsg that card
        // changes may belong to the rise.
        lockUntil(CardAdvance::Raise, { DB::CardAdvanced });
    }

    void goForLevels(unsigned button)
    {
        // The card is tested again, since it may have gone while the question stood open.
        if (button == BoxOk && card_)
            openGrowth(PageCardStrength, card_->autoId);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardAdvanced:
            // The animation is played for the player's own answer about the card on show. In the
            // other cases a redraw is enough.
            isForOthers() || !card_ || card_->autoId != rising_ ? onUpdateLayerAllData()
                                                                : onRunCardAdvanceAction();
            break;
        case DB::PlayerChanged: // there may be gold now
            onUpdateAdvanceGold();
            break;
        case DB::CardsLoaded: // over a new line: it may have risen, and the answer is lost
            onUpdateLayerAllData();
            break;
        // While the request is under way, such changes can come from the rise itself. A redraw now
        // would show its result before the animation.
        case DB::CardLocked:
        case DB::CardRemoved:
        case DB::CardsUpdated: // by what he has put on or taken off elsewhere
            // Unless it is the rise.
            if (!isLocked(CardAdvance::Raise))
                onUpdateLayerAllData();
            break;
        case AdvanceCardChanged:
            // card_ still holds the old card here; the redraw replaces it, so it has to be pushed
            // before.
            if (card_)
                wanting_.push_back(card_->autoId);
            onUpdateLayerAllData();
            break;
        }
        return false;
    }

    // --- The rise is played -------------------------------------------------------------------------------

    void onRunCardAdvanceAction()
    {
        // Stays disabled while the animation runs; the full redraw at its end sets the button
        // anew.
        enableCtrlById(CardAdvance::Raise, false);
        AudioVarnInstance::shareInstance()->playCommonMusic(advanceSound);
        // The icons have different parents, so the goal is taken in stage coordinates and turned
        // into each parent's own for the move.
        const engine::Point target = getControllById(CardAdvance::Target)->toStage({});
        for (std::size_t i = 0; i < materials_.size(); ++i) {
            KsControllBase* icon = getControllById(CardAdvance::Material[i]);
            const engine::Point home = icon->position();
            showStreak(i, icon->toStage({}), target);
            // Each icon is hidden on arrival and put back at home, so the next draw finds it in
            // its slot.
            icon->run(engine::sequence(
                { engine::backIn(engine::moveTo(flySeconds, icon->parent()->fromStage(target))),
                    engine::hide(), engine::place(home) }));
        }
        // The delay equals the flight, so the effect begins as the materials arrive.
        delayToCallFun(flySeconds, { this, &CardAdvanceLayer::onPlayTargetCardEffect });
    }

    // Between two places on the stage.
    void showStreak(std::size_t slot, engine::Point from, engine::Point to)
    {
        constexpr float seconds = 0.6f;
        KsAnimationControll* streak = getAnimationById(CardAdvance::Streak[slot]);
        streak->setPosition(streak->parent()->fromStage({ (from.x + to.x) / 2, (from.y + to.y) / 2 }));
        streak->setRotation(-Skill::calcFlyAngle(from, to));
        streak->startAnimation({}, true, true);
        // The streak shrinks away within 0.6 seconds. The last step restores the scale while it is
        // hidden, or the next rise would start with a streak of size zero.
        streak->run(engine::sequence(
            { engine::show(), engine::scaleTo(seconds, 0), engine::hide(), engine::scaleTo(0, 1) }));
    }

    void onPlayTargetCardEffect()
    {
        KsAnimationControll* effect = getAnimationById(CardAdvance::Effect);
        effect->setCtrlIsVisible(true);
        effect->startAnimation({}, false, true);
        // The redraw comes 0.8 + 0.3 = 1.1 seconds after the start and shows the raised card.
        delayToCallFun(effectSeconds, { this, &CardAdvanceLayer::onUpdateLayerAllData });
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Null while no card is chosen; set in onUpdateLayerAllData alone.
    engine::RefPtr<DB::CardInfo> card_;
    // Base ids of the kinds needed, not ids of owned cards.
    std::vector<unsigned> materials_; // by slot
    unsigned rising_ = 0; // the card that the server was asked to raise
    std::vector<unsigned> wanting_; // cards that wait for the present one as their material
    bool hasAll_ = true;
};

} // namespace

REGISTER_LAYER("CardAdvance", CardAdvanceLayer)

} // namespace UI

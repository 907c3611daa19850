/*
 * Runs the page on which one hero card is reborn from other cards and gold. The card handler keeps
 * the chosen target and the materials; takeTarget fetches the target from it, and reloadUI redraws
 * the page from both, with or without a card. A click on the raise button goes through the price
 * check and the spending question to sendRequest, which first keeps a copy of the card. The answer
 * comes back as a notification and starts a chain of timed steps: playRebirth, showMark,
 * endRebirth. The raise button stays disabled during that chain, and the notification handler
 * reads this as the sign not to reload.
 */
#include "names/CardReincarnation.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/CardValues.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/AdvanceConditionDataBase.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ReincarnationAttrDataBase.h"
#include "names/tables/ReincarnationDataBase.h"
#include "names/texts/Quality.h"
#include "names/texts/Rebirth.h"

namespace UI {

// The other slot arrays (Material, NotNeeded, Missing, MaterialName) are walked with this count as
// well, so they need at least as many entries as Slot.
constexpr int slots = static_cast<int>(std::size(CardReincarnation::Slot));
constexpr float materialScale = 0.625f;
constexpr AudioCommonType rebirthSound = 75;

namespace {

// A card is reborn: it takes two, four or six others, and gold.
class CardReincarnationLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        const bool isFromCardBag = UIMapInstance::shareInstance()->getLastUI() == PageCardHouse;
        // The title depends on the page that the player came from: the card house or elsewhere.
        setLabelString(CardReincarnation::Title,
            DB::text(isFromCardBag ? Texts::RebirthTitleCard : Texts::RebirthTitleLineUp));
        onRunUpDownOpenAction();
        // playRebirth disables this button and endRebirth enables it again. The page starts with
        // it enabled, because card updates are ignored while it is disabled.
        enableCtrlById(CardReincarnation::Raise, true);
        takeTarget();
    }

    void takeTarget()
    {
        // The cast gives null when there is no such card or it is not a hero; reloadUI then shows
        // the page without a target.
        target_ = dynamic_cast<DB::HeroCardInfo*>(cards_->GetCardInfoByID(cards_->getTargetRebornCardGuid()));
        reloadUI();
    }

    // Zero without a target, so the methods that draw can call it before they test target_.
    unsigned rebirths() const { return target_ ? target_->changes : 0; }
    bool hasMaterials() const { return cards_->hasEnoughRebornForMaterial(target_.get()); }
    // The first rebirth takes no level.
    bool hasLevel() const
    {
        // From the second rebirth on, the card must have reached its level cap. Without a target
        // this is true, as rebirths() is 0, so callers that care test target_ themselves.
        return rebirths() == 0 || (target_ && target_->getLevel() >= CardGrowth::getLevelCap(*target_));
    }
    // The quality of a card limits its rebirths.
    unsigned mostOfQuality() const { return AdvanceConditionDataBase::find(target_->getQulity()).maxStage(); }

    // --- What it shows ------------------------------------------------------------------------------------

    void reloadUI()
    {
        // Comes before the drawing, which asks the handler for the materials several times.
        cards_->checkRebornMaterial();
        updateReincarnationCard();
        updataReinCardAddAttr();
        for (int slot = 0; slot < slots; ++slot)
            updataCardAddInfo(slot);
        updateButtonRreincarnation();
    }

    void updateReincarnationCard()
    {
        KsImageControll* icon = getImageById(CardReincarnation::Target);
        showPulsing(getControllById(CardReincarnation::ChooseHint), !target_);
        showCtrlById(CardReincarnation::NoCard, !target_);
        showCtrlById(
            CardReincarnation::Fights, target_ && cards_->hasFightCardByBaseId(target_->getBaseId()));
        loadReincarnationShow();
        onDealWithLevel();
        showSkillCap();
        setLabelString(CardReincarnation::Notice, "");
        // The steps above cope with a missing target; everything below dereferences it.
        if (!target_)
            return CardIcon::clearCardIcon(icon, 1);
        CardIcon::loadCardIconSGC(*target_, icon, 1);
        showValues(*this, CardReincarnation::Value, valuesOf(*target_));
        setLabelString(CardReincarnation::Power, static_cast<long long>(target_->cardBattleSum));
        if (!hasMaterials() && rebirths() > mostOfQuality())
            setLabelString(CardReincarnation::Notice, DB::text(Texts::RebirthCapped));
    }

    // The wings that the next rebirth gives appear and fade.
    void loadReincarnationShow()
    {
        constexpr int tag = 1, front = 1;
        constexpr float scale = 1.85f;
        KsControllBase* place = getControllById(CardReincarnation::Wing);
        // The wing of the last reload goes first, or each reload would put another one on top.
        // Without a target the place stays empty.
        place->removeChild(tag);
        if (!target_)
            return;
        // The name is made of the wing style and the number of the coming rebirth: style 3 on a
        // card with two rebirths gives CardWing3_3_0.
        const std::string key =
            Base::format("CardWing%d_%d_0", target_->getResData().wingStyle(), rebirths() + 1);
        Kestrin::KSSpriteAnimate* wing = playClientSprite(*place, key.c_str(), {}, front, tag);
        if (!wing)
            return;
        wing->setScale(scale);
        // One second in and one second out, without end; the removal by tag at the next reload
        // stops it.
        wing->run(engine::repeatForever(engine::sequence({ engine::fadeIn(1), engine::fadeOut(1) })));
    }

    void onDealWithLevel()
    {
        // At the highest number of rebirths the arrow and the right-hand side disappear, and just
        // the present state is shown.
        const bool rises = target_ && rebirths() < DB::mostRebirths;
        showCtrlById({ CardReincarnation::Before, CardReincarnation::LevelBefore }, target_ != nullptr);
        showCtrlById(
            { CardReincarnation::Arrow, CardReincarnation::After, CardReincarnation::LevelAfter }, rises);
        if (!target_)
            return;
        // When no rebirth picture could be loaded for the present number, the plain level picture
        // takes its place.
        if (!CardIcon::loadReincarnationLevel(rebirths(), getImageById(CardReincarnation::Before)))
            IconParts::setPicture(getImageById(CardReincarnation::Before), "ImageLv");
        setLabelString(CardReincarnation::LevelBefore, target_->getLevel());
        if (!rises)
            return;
        CardIcon::loadReincarnationLevel(rebirths() + 1, getImageById(CardReincarnation::After));
        // The same level stands on both sides; what differs between them is the rebirth picture.
        setLabelString(CardReincarnation::LevelAfter, target_->getLevel());
    }

    void showSkillCap()
    {
        const auto now = ReincarnationAttrDataBase::find(rebirths()),
                   next = ReincarnationAttrDataBase::find(rebirths() + 1);
        showCtrlById(CardReincarnation::SkillCap, target_ && next);
        // The gain is the difference between two rows of the table: a cap of 10 now and 12 next
        // shows "+2". After the last row there is no next one, so the gain is 0 and its label is
        // emptied.
        const int cap = now.skillLevelCap(), gain = next ? next.skillLevelCap() - cap : 0;
        setLabelString(CardReincarnation::SkillCapText,
            rebirths() == 0 ? DB::text(Texts::RebirthFirstSkillCap) : DB::text(Texts::RebirthSkillCap, cap));
        setLabelString(CardReincarnation::SkillCapGain, gain > 0 ? "+" + std::to_string(gain) : "");
    }

    void updataReinCardAddAttr()
    {
        DB::CardAddAttr gains(target_.get());
        // Without a target or a further row nothing is added to the gains, but they are still
        // shown, so that the values of an earlier card do not stay on the page.
        if (const auto next = ReincarnationAttrDataBase::find(rebirths() + 1); target_ && next)
            gains.addAttrValue(static_cast<float>(next.attrAmount()));
        showGains(*this, CardReincarnation::Gain, valuesOf(gains));
    }

    // A slot is in one of three states: not needed by this rebirth, needed but empty, or filled.
    // The empty one pulses and shows the wanted card dimmed.
    void updataCardAddInfo(int slot)
    {
        KsImageControll* icon = getImageById(CardReincarnation::Material[slot]);
        // Without a target this is an empty row, so needed becomes 0 and each slot is drawn as not
        // needed.
        const auto row = target_ ? target_->getRebornData() : ReincarnationDataBase();
        const unsigned needed = row ? row.getBaseIDByIndex(slot) : 0;
        const DB::CardInfo* chosen =
            needed ? cards_->getRebornMaterialByIndex(static_cast<unsigned char>(slot)) : nullptr;
        showCtrlById(CardReincarnation::NotNeeded[slot], needed == 0);
        showPulsing(getControllById(CardReincarnation::Missing[slot]), needed != 0 && !chosen);
        setLabelString(CardReincarnation::MaterialName[slot], "");
        icon->setOpacity(needed != 0 && !chosen ? 120 : 255);
        if (needed == 0)
            return CardIcon::clearCardIcon(icon, materialScale);
        const engine::RefPtr<DB::CardInfoBase> card = engine::make<DB::CardInfoBase>(
            needed, static_cast<unsigned short>(row.getLevelLimitByIndex(slot)), 0);
        const DB::CardInfoBase& shown = chosen ? static_cast<const DB::CardInfoBase&>(*chosen) : *card;
        CardIcon::loadCardIconSGC(shown, icon, materialScale);
        setLabelString(CardReincarnation::MaterialName[slot], shown.getName());
    }

    void updateButtonRreincarnation()
    {
        const bool isFull = target_ && rebirths() >= mostOfQuality();
        showCtrlById(CardReincarnation::QualityFull, isFull);
        // The three conditions match the answers of tellWhyNot: no card, a level that is too low,
        // or missing materials.
        showCtrlById(CardReincarnation::WhyNot, !target_ || !hasLevel() || !hasMaterials());
        // The price grows out of the rebirths that the card has already; a price of 0 also hides
        // its plate.
        const unsigned price = target_ ? priceOf(Price::Rebirth, rebirths()) : 0;
        showPrice(*this, CardReincarnation::Price, price);
        showCtrlById(CardReincarnation::PricePlate, price > 0);
        // This button depends on the card in the first fighting place, not on the target of this
        // page.
        const DB::CardInfo* captain = cards_->GetFightCard(1);
        showCtrlById(CardReincarnation::Skills, captain && captain->changes > 0);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CardReincarnation::Back:
            return leavePage();
        case CardReincarnation::Choose:
            cards_->recommendRebornCards();
            return showUI(PageCardchangeMenu);
        case CardReincarnation::Skills:
            return showUI(PageCardReincarnationSkill);
        case CardReincarnation::QualityFull:
            return offerAdvance();
        case CardReincarnation::WhyNot:
            return tellWhyNot();
        case CardReincarnation::Raise:
            // The price is checked before the question is asked; the request goes out from
            // sendRequest, once askToSpend calls it.
            if (target_ && canPay(priceOf(Price::Rebirth, rebirths())))
                askToSpend(*this, materials(), { this, &CardReincarnationLayer::sendRequest });
            return;
        }
        // Reached by ids that the switch does not know; a negative index means that it was no slot
        // either.
        if (const int slot = indexOf(CardReincarnation::Slot, id); slot >= 0)
            chooseMaterial(slot);
    }

    DB::CardList materials() const
    {
        DB::CardList cards;
        // Empty slots are skipped, so the list can be shorter than the number of slots and its
        // indexes are not slot numbers.
        for (int slot = 0; slot < slots; ++slot)
            if (DB::CardInfo* card = cards_->getRebornMaterialByIndex(static_cast<unsigned char>(slot)))
                cards.emplace_back(card);
        return cards;
    }

    void sendRequest()
    {
        if (!target_)
            return;
        // Copied before the request, since the target changes with the answer and endRebirth shows
        // both states. A set copy also tells the handler of the answer that this page has asked.
        before_ = dynamic_cast<DB::CardInfo*>(target_->clone().get());
        cards_->requestCardReincarnation();
    }

    void chooseMaterial(int slot)
    {
        if (!target_)
            return tellWhyNot();
        // A filled slot opens the list of replacements, which the handler prepares for this slot
        // first. An empty one leads to the places where the wanted card is found.
        if (cards_->getRebornMaterialByIndex(static_cast<unsigned char>(slot))) {
            cards_->recommendRebornReplaceMaterial(static_cast<unsigned>(slot));
            return showUI(PageCardReincarnationMenu);
        }
        const auto row = target_->getRebornData();
        if (const unsigned needed = row ? row.getBaseIDByIndex(slot) : 0)
            showLayer("PropLinks", needed, "1"); // where it is found
    }

    void offerAdvance()
    {
        const unsigned quality = target_->getQulity();
        if (quality >= DB::highestQuality)
            return screens().showMovingText(DB::text(Texts::RebirthComplete));
        // Quality counts from 1 while the texts start at Quality1: for quality 2 the text names
        // Quality1 + 1 as the present one and Quality1 + 2 as the one to reach. The return above
        // ensures that there is a next one.
        askForMore(AdvanceQuestion,
            DB::text(Texts::RebirthNeedsQuality, DB::text(Texts::Quality1 + quality - 1), mostOfQuality(),
                DB::text(Texts::Quality1 + quality)),
            [this] { openGrowth(PageCardAdvance, target_->autoId); });
    }

    void tellWhyNot()
    {
        if (!target_)
            return screens().showMovingText(DB::text(Texts::RebirthNoCard));
        // With the level reached, materials are the reason that remains; otherwise the player is
        // offered the page where the card gains levels.
        if (hasLevel())
            return screens().showMovingText(DB::text(Texts::RebirthMaterialsShort));
        askForMore(StrengthenQuestion,
            DB::text(Texts::RebirthNeedsLevel, rebirths() + 1, CardGrowth::getLevelCap(*target_)),
            [this] { openGrowth(PageCardStrength, target_->autoId); });
    }

    void askForMore(unsigned question, const std::string& text, std::function<void()> agreed)
    {
        screens().ShowFullBagBox({ .content = text,
            .msgId = question,
            .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
            .answered = { this, [this, agreed = std::move(agreed)](unsigned button) {
                             // The answer comes later, and a notification may have replaced the
                             // target by then. The agreed functions dereference target_, so it is
                             // tested again here.
                             if (button == BoxOk && target_)
                                 agreed();
                         } } });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardsLoaded: // over a new line: he may be reborn, and the answer is lost
            takeTarget();
            break;
        case DB::CardLocked:
        case DB::CardRemoved:
        case DB::CardsUpdated: // by what he has put on or taken off elsewhere
            // Unless it is the rebirth.
            if (getControllById(CardReincarnation::Raise)->getCtrlIsEnable())
                takeTarget();
            break;
        case DB::CardReincarnated:
            if (isForOthers())
                takeTarget();
            else if (before_ && target_)
                playRebirth();
            return true;
        }
        return false;
    }

    // --- The rebirth is played ----------------------------------------------------------------------------

    // The materials lean back, then fall into the card.
    void playRebirth()
    {
        constexpr float leanSeconds = 0.3f, flySeconds = 0.2f, shrinkSeconds = 0.5f;
        constexpr float lean = 15, aside = 25, rate = 0.4f, small = 0.1f;
        enableCtrlById(CardReincarnation::Raise, false);
        AudioVarnInstance::shareInstance()->playCommonMusic(rebirthSound);
        const engine::Point target = getControllById(CardReincarnation::Target)->toStage({});
        constexpr int taken[] = { 2, 2, 4 }; // by the rebirths that it has now
        // The count has risen already: 1 means that two cards were taken, 2 means four, and from 3
        // on, past the end of the table, all slots take part.
        const int count = rebirths() < std::size(taken) ? taken[rebirths()] : slots;
        for (int slot = 0; slot < count; ++slot) {
            KsControllBase* icon = getControllById(CardReincarnation::Material[slot]);
            // The first half of the slots leans one way and the second half mirrors it.
            const float side = slot < slots / 2 ? 1.0f : -1.0f;
            // Remembered before anything moves. The last three actions take no time and put scale,
            // angle and place back, so that the icon is ready for the next reload.
            const engine::Point home = icon->position();
            icon->run(engine::sequence({ engine::together({ engine::rotateTo(leanSeconds, side * lean),
                                             engine::moveBy(leanSeconds, { -side * aside, aside }) }),
                engine::easeOut(
                    engine::together({ engine::moveTo(flySeconds, icon->parent()->fromStage(target)),
                        engine::scaleTo(shrinkSeconds, small) }),
                    rate),
                engine::scaleTo(0, materialScale), engine::rotateTo(0, 0), engine::place(home) }));
        }
        // The effects start when the leaning ends, at 0.3 seconds; the mark follows at 0.8, when
        // the icons have shrunk.
        delayToCallFun(leanSeconds, { this, [this] { showEffects(true); } });
        delayToCallFun(leanSeconds + shrinkSeconds, { this, &CardReincarnationLayer::showMark });
    }

    void showEffects(bool show)
    {
        for (const auto id : CardReincarnation::Effect) {
            showCtrlById(id, show);
            // Started anew at each showing, so a second rebirth on the same page plays them again.
            if (show)
                getAnimationById(id)->startAnimation({}, true, true);
        }
    }

    // The mark of the rebirth falls onto the card.
    void showMark()
    {
        constexpr float scale = 4, fallSeconds = 0.2f, staySeconds = 0.5f;
        // The new values and slots appear only now, after the materials have fallen in. It has to
        // come before the mark is fetched, because it redraws the card that carries it.
        reloadUI();
        if (engine::Node* badge = CardIcon::getRebirthMark(getControllById(CardReincarnation::Target))) {
            badge->setScale(scale);
            badge->run(engine::scaleTo(fallSeconds, 1));
        }
        delayToCallFun(staySeconds, { this, &CardReincarnationLayer::endRebirth });
    }

    void endRebirth()
    {
        showEffects(false);
        // From here on card updates reload the page again.
        enableCtrlById(CardReincarnation::Raise, true);
        screens().showReincarnaCardLayer(before_.get(), target_.get());
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Null while no card is chosen. takeTarget replaces it, so code that runs later must test it
    // again.
    engine::RefPtr<DB::HeroCardInfo> target_;
    engine::RefPtr<DB::CardInfo> before_; // as it was when the request went out
};

} // namespace

REGISTER_LAYER("CardReincarnation", CardReincarnationLayer)

} // namespace UI

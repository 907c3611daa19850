/*
 * Shows the heroes in their fighting places and lets them roll for rebirth skills. The selected
 * place is kept in the card handler, and card() looks the hero up from it each time, so a change
 * of place has to be stored before anything is drawn. Rolled skills are temporary until they are
 * saved: refreshSkills and saveSkills may ask first, then the request goes out and both buttons
 * are locked until its answer. The notifications redraw what the answer has changed.
 */
#include "names/CardReincarnationSkill.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonIntroduceHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/SkillEffect.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Reborn.h"

namespace UI {

constexpr int places = static_cast<int>(std::size(CardReincarnationSkill::Place));
constexpr int skillsOfCard = static_cast<int>(std::size(CardReincarnationSkill::Skill));
constexpr int skillsOfRebirth = 4;
constexpr float cardScale = 0.625f, skillScale = 0.5f;
constexpr int plain = 255, dim = 110;

namespace {

// Sixteen skills, four for each rebirth. From the fifth rebirth on they come again, three levels higher.
unsigned getRebornSkillId(int rebirth, int column)
{
    constexpr int skills = 16, levels = 3;
    constexpr unsigned firstSkill = 1000000, group = 100;
    const int number = (rebirth - 1) * skillsOfRebirth + column;
    return firstSkill + static_cast<unsigned>(number % skills + 1) * group
        + static_cast<unsigned>(number / skills * levels + 1);
}

// Reborn heroes roll for skills. Those that the captain has, too, count twice.
class CardRebornSkillLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        showHeroes();
    }

    void showHeroes()
    {
        for (int index = 0; index < places; ++index) {
            KsImageControll* icon = getImageById(CardReincarnationSkill::Card[index]);
            // Places count from 1 in the handler, while the controls count from 0.
            if (const DB::CardInfo* card = cards_->GetFightCard(static_cast<unsigned char>(index + 1)))
                CardIcon::loadCardIcon(*card, icon, cardScale);
            else
                CardIcon::clearCardIcon(icon, cardScale);
        }
        // Selects the stored place again, which also redraws its skills.
        onCheckFightCard(cards_->getSelectedCardPlaceRebornSkill());
    }

    // Null when the selected place is empty. It is looked up at each call, so it follows the
    // handler when cards are moved or removed.
    DB::HeroCardInfo* card() const { return cards_->GetFightCard(cards_->getSelectedCardPlaceRebornSkill()); }

    void onCheckFightCard(int place)
    {
        // A click on an empty place falls back to the selected one. The loop below then sets the
        // check buttons back, including the one just clicked.
        if (!cards_->GetFightCard(static_cast<unsigned char>(place)))
            place = cards_->getSelectedCardPlaceRebornSkill();
        cards_->setCardPlaceRebornSkill(static_cast<unsigned char>(place));
        for (int index = 0; index < places; ++index) {
            showCtrlById(CardReincarnationSkill::Chosen[index], index + 1 == place);
            setCheckButtonStatus(CardReincarnationSkill::Place[index], index + 1 == place);
        }
        // The selected place can be empty too, and the three updates below dereference the card.
        if (!card())
            return;
        updateRebornSkillState();
        updateTempRebornSkillState(false);
        updateButtonState();
    }

    void updateRebornSkillState()
    {
        for (int i = 0; i < skillsOfCard; ++i) {
            const unsigned id = card()->getRebornSkillId(static_cast<unsigned>(i));
            CardIcon::loadSkill(id, getImageById(CardReincarnationSkill::Skill[i]), skillScale);
            showCtrlById(CardReincarnationSkill::Active[i], cards_->isActiveRebornSkill(id));
            const auto skill = SkillDataBase::find(id);
            // An id without a row in the table empties the name, so that the last hero's skill
            // does not remain.
            setLabelString(CardReincarnationSkill::SkillName[i], skill ? DB::text(skill.nameId()) : "");
        }
    }

    void updateTempRebornSkillState(bool fades)
    {
        constexpr float fadeSeconds = 0.5f;
        for (int cell = 0; cell < static_cast<int>(std::size(CardReincarnationSkill::Offer)); ++cell) {
            // Each row of four cells belongs to one rebirth: cell 6 is rebirth 2, column 2. Cells
            // of rebirths that the hero has not reached get the id 0.
            const int rebirth = cell / skillsOfRebirth + 1;
            const bool isOpen = rebirth <= card()->changes;
            const unsigned id = isOpen ? getRebornSkillId(rebirth, cell % skillsOfRebirth) : 0;
            const bool isOfCaptain = cards_->isActiveRebornSkill(id);
            KsImageControll* icon = getImageById(CardReincarnationSkill::Offer[cell]);
            CardIcon::loadSkill(id, icon, skillScale);
            // Skills active through the captain are bright, the others dim; a freshly rolled one
            // is made bright below in either case.
            icon->setOpacity(isOfCaptain ? plain : dim);
            showCtrlById(CardReincarnationSkill::Used[cell], isOfCaptain && card()->hasRebornSkillId(id));
            KsControllBase* fresh = getControllById(CardReincarnationSkill::Fresh[cell]);
            // A fade from an earlier roll may still be running. Stopped halfway it would leave the
            // frame half transparent, so the opacity is reset as well.
            fresh->stopCtrlAllActions();
            fresh->setOpacity(255);
            fresh->setCtrlIsVisible(card()->hasTempRebornSkill(id));
            if (card()->hasTempRebornSkill(id)) {
                icon->setOpacity(plain);
                // The fade plays just for the answer to a roll; a change of hero shows the frames
                // at once.
                if (fades)
                    fresh->runCtrlAction(engine::fadeIn(fadeSeconds));
            }
        }
    }

    void updateButtonState()
    {
        // There is something to save only after a roll, and a hero has to be reborn at least once
        // before he can roll.
        enableCtrlById(CardReincarnationSkill::Save, card()->hasTempRebornSkill());
        enableCtrlById(CardReincarnationSkill::Refresh, card()->changes > 0);
        const int free = DB::handler<DB::IPlayerInfoHandler>()->getFreeRefreshCount();
        showCtrlById(CardReincarnationSkill::Free, free > 0);
        showCtrlById(CardReincarnationSkill::Cost, free == 0);
        setLabelString(CardReincarnationSkill::FreeCount, DB::text(Texts::RebirthFreeRolls, free));
        showPrice(*this, CardReincarnationSkill::Price, priceOf(Price::RebornSkills, 0));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onCheckButtonClicked(ControlId id, const char*, bool) override
    {
        // While new skills are on their way the hero stays chosen.
        onCheckFightCard(isLocked(CardReincarnationSkill::Refresh)
                ? cards_->getSelectedCardPlaceRebornSkill()
                : indexOf(CardReincarnationSkill::Place, id) + 1);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CardReincarnationSkill::Back:
            return leavePage();
        case CardReincarnationSkill::Help:
            return explain(DB::text(Texts::RebirthPageSkills), DB::text(Texts::RebornSkillHelp));
        }
        // Help and leaving work without a hero; everything below needs one.
        if (!card())
            return;
        switch (id) {
        case CardReincarnationSkill::Refresh:
            return refreshSkills();
        case CardReincarnationSkill::Save:
            return saveSkills();
        }
        const auto index = static_cast<unsigned>(indexOf(CardReincarnationSkill::Explain, id));
        if (const SkillDataBase skill = card()->getRebornSkill(index))
            explain(DB::text(skill.nameId()), DB::text(Texts::RebornSkillLends, effectOf(skill)));
    }

    void explain(const std::string& title, const std::string& text)
    {
        DB::handler<DB::ICommonIntroduceHandler>()->setIntroduceParam(
            0, DB::CommonIntroduceData::create(title.c_str(), text.c_str()).get());
        showLayer("CommonIntroduce");
    }

    // Whoever has rolled the captain's three skills should keep them.
    void refreshSkills()
    {
        const DB::HeroCardInfo* captain = cards_->GetCaptainCard();
        // Asks just when all three skills match and the hero is not the captain himself; with two
        // matches the roll goes out at once.
        if (card() != captain && captain && card()->getSameRebornSkillCount(*captain, true) == skillsOfCard)
            return ask(DB::text(Texts::RebornSkillsSameAsk), { this, &CardRebornSkillLayer::sendRefresh });
        sendRefresh();
    }

    void sendRefresh()
    {
        // Read at the moment of sending, as the player may have taken a while to answer the
        // question. A free roll passes the price check with 0.
        const bool isFree = DB::handler<DB::IPlayerInfoHandler>()->getFreeRefreshCount() > 0;
        if (!canPay(isFree ? 0 : priceOf(Price::RebornSkills, 0)))
            return;
        cards_->requestRefreshRebornSkill();
        // Both buttons wait for the answer, so the skills cannot be saved while new ones are on
        // their way. onCheckButtonClicked reads the same lock to keep the hero selected.
        lockUntil(
            { CardReincarnationSkill::Refresh, CardReincarnationSkill::Save }, { DB::RebornSkillRefreshed });
    }

    // New skills of the captain end what the others have in common with him.
    void saveSkills()
    {
        const DB::HeroCardInfo* captain = cards_->GetCaptainCard();
        // Runs only when the captain is the selected hero, and starts at 2 because he stands in
        // the first place.
        for (int place = 2; captain && card() == captain && place <= places; ++place) {
            const DB::HeroCardInfo* other = cards_->GetFightCard(static_cast<unsigned char>(place));
            // Two or more skills in common are worth a question, a single one is not. The first
            // such hero is enough, so it is asked once at most.
            if (other && other->getSameRebornSkillCount(*captain, false) > 1)
                return ask(DB::text(Texts::RebornSkillsKeepAsk), { this, &CardRebornSkillLayer::sendSave });
        }
        sendSave();
    }

    void sendSave()
    {
        cards_->requestSaveRebornSkill();
        lockUntil(
            { CardReincarnationSkill::Refresh, CardReincarnationSkill::Save }, { DB::RebornSkillSaved });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::RebornSkillRefreshed:
            if (card()) {
                // A roll changes the temporary skills alone, so the saved ones are not redrawn.
                updateTempRebornSkillState(true);
                updateButtonState();
            }
            return true;
        case DB::CardRemoved:
            // The removed card may have stood in one of the places, so all of them are drawn
            // again.
            showHeroes();
            return false;
        case DB::CardPlaced: // paid for, even when the answer was lost
            onCheckFightCard(cards_->getSelectedCardPlaceRebornSkill());
            return false;
        case DB::RebornSkillSaved:
            // Saving turns the temporary skills into the hero's own, so both groups and the
            // buttons are redrawn.
            onCheckFightCard(cards_->getSelectedCardPlaceRebornSkill());
            return true;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
};

} // namespace

REGISTER_LAYER("CardReincarnationSkill", CardRebornSkillLayer)

} // namespace UI

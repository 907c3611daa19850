/*
 * Lets the player pick one card from a list on behalf of the page that was open before, then leads
 * on from there. The last page known to UIMapInstance selects a row of modes, which decides the
 * texts, the card finder, the extra columns and what a choice does. The list comes from the card
 * handler or the enchant handler through cardAt, which drawing and buttons share. A choice is
 * either stored in the card handler at once or sent as a request, whose answer arrives in
 * onReceiveNotifyMsg and opens the next page. For the merging page, a non-zero getFrom() means
 * that a material is wanted and not the main card.
 */
#include "names/CardchangeMenu.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/LineUpChange.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/AlternateDisplay.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Advance.h"
#include "names/texts/Card.h"
#include "names/texts/Choose.h"
#include "names/texts/Enchant.h"
#include "names/texts/Evolve.h"
#include "names/texts/Hero.h"
#include "names/texts/Level.h"
#include "names/texts/Line.h"
#include "names/texts/Merge.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Replace.h"
#include "names/texts/Stage.h"
#include "names/texts/Strengthen.h"

#include <algorithm>

namespace UI {

namespace {

// What is chosen, for each page that may have asked.
struct Mode {
    // The key of the search in mode(), and also the page that Back opens.
    int page;
    unsigned title, hint;
    int finder; // what the card finder searches; 0 without one
};
// A page may stand here only once, since the search stops at its first match. The first row is
// also the fallback for a page that is not listed, so moving it changes that fallback.
constexpr Mode modes[] = {
    { PageCenterMenu, Texts::LineUpChooseTitle, Texts::ChooseForPlaceHint, 0 },
    { PageCardEquipInfo, Texts::LineUpChooseTitle, Texts::LineUpChooseHint, 2 },
    { PageCardStrength, Texts::StrengthenChooseTitle, Texts::StrengthenChooseHint, 3 },
    { PageCardEvolution, Texts::EvolveChooseTitle, Texts::EvolveChooseHint, 8 },
    { PageCardDiscipline, Texts::EnchantChooseTitle, Texts::EnchantChooseHint, 0 },
    { PageCardAdvance, Texts::AdvanceChooseTitle, Texts::AdvanceChooseHint, 7 },
    { PageCardReincarnation, Texts::RebirthChooseTitle, Texts::RebirthChooseHint, 6 },
    { PageTweleReborn, Texts::MergeChooseTitle, Texts::MergeMainHint, 4 },
};
// Kept out of modes because it shares its page with the last row there, and a search by page would
// never reach it.
constexpr Mode mergeMaterial{ PageTweleReborn, Texts::MergeChooseTitle, Texts::MergeMaterialHint, 5 };

constexpr engine::Color good{ 31, 138, 58 }, bad{ 168, 50, 40 };

} // namespace

namespace {

// Chooses a card for the page before, and leads back there.
class CardChangeHouseLayer : public UILayerBase {
    // By the page that asked.
    const Mode& mode() const
    {
        // Looks the row up afresh on each call, so nothing has to be updated when the page or
        // getFrom() changes.
        const auto* found =
            std::ranges::find(modes, UIMapInstance::shareInstance()->getLastUI(), &Mode::page);
        if (found == std::end(modes))
            return modes[0];
        // Both sides are constants that outlive the call, so the returned reference stays valid.
        // With getFrom() at 2 the merging page gets the material hint and finder 5; at 0 it gets
        // the table's row with finder 4.
        return found->page == PageTweleReborn && cards_->getFrom() != 0 ? mergeMaterial : *found;
    }
    // Compares the page only, so it is true for the main card and for a material of a merge alike.
    bool isMode(int page) const { return mode().page == page; }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunHouseOpenAction(CardchangeMenu::Cards);
        setLabelString(CardchangeMenu::Title, DB::text(mode().title));
        setLabelString(CardchangeMenu::Hint, DB::text(mode().hint));
        showCtrlById(CardchangeMenu::Find, mode().finder != 0);
        getTableViewById(CardchangeMenu::Cards)->setChangePage(getLabelById(CardchangeMenu::Page));
        showWhetherEmpty();
        if (isMode(PageCardEquipInfo))
            changeHeroName();
    }

    // The mall has cards for a player who has none, but not for a search.
    void showWhetherEmpty()
    {
        // Uses the same count as the table, so both follow the same list. No cards without a
        // search shows both controls; a search without a match shows only Nothing.
        const bool isEmpty = GetTableViewCellsNumber(CardchangeMenu::Cards) == 0;
        showCtrlById(CardchangeMenu::Nothing, isEmpty);
        showCtrlById(CardchangeMenu::Mall, isEmpty && !isFound_);
    }

    void reloadCards()
    {
        // The check for an empty list has to follow each reload, because cards may have gone or
        // come back since the last one.
        getTableViewById(CardchangeMenu::Cards)->reloadData();
        showWhetherEmpty();
    }

    // Whom the chosen hero replaces, in the colour of his quality.
    void changeHeroName()
    {
        // Without a selected fight card the hint set in onInstall stays visible.
        const DB::CardInfo* card = cards_->GetCurSelectedFightCardInfo();
        if (!card)
            return;
        showCtrlById(CardchangeMenu::Hint, false); // its place is taken
        showCtrlById(CardchangeMenu::Replaced, true);
        showCtrlById(CardchangeMenu::ReplacedName, true);
        setLabelString(CardchangeMenu::ReplacedName, DB::text(Texts::ReplaceHero, card->getName()));
        getLabelById(CardchangeMenu::ReplacedName)->setColor(CardIcon::colorOfQuality(card->getQulity()));
    }

    // --- List ---------------------------------------------------------------------------------------------

    int GetTableViewCellsNumber(ControlId) override
    {
        // Picks the source in the same order as cardAt: enchanting, then search results, then
        // recommendations. The two must agree, or the count would not fit the rows. Enchanting can
        // ignore isFound_ because its finder is 0 and Find is hidden.
        if (isMode(PageCardDiscipline))
            return static_cast<int>(enchanting_->recommended.size());
        return static_cast<int>(
            isFound_ ? cards_->getCardsCountWithLocating() : cards_->getRecommendHeroCardCount());
    }

    DB::CardInfo* cardAt(int row) const
    {
        // A negative row becomes a huge unsigned number, so in the enchanting list the one
        // comparison with the size refuses it too. Callers must be ready for null.
        const auto index = static_cast<unsigned>(row);
        if (isMode(PageCardDiscipline))
            return index < enchanting_->recommended.size() ? enchanting_->recommended[index].get() : nullptr;
        return isFound_ ? cards_->getCardInfoByIndexWithLocating(index)
                        : cards_->getRecommendHeroCardByIndex(index);
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        DB::CardInfo* card = cardAt(row);
        if (!card)
            return;
        CardIcon::loadCardRow(*card,
            { CardchangeMenu::Icon, CardchangeMenu::Name, CardchangeMenu::Kind, CardchangeMenu::Stars },
            cell);
        cell.setLabelString(CardchangeMenu::Power, static_cast<long long>(card->cardBattleSum));
        showMarks(cell, *card);
        // Empty text is written in every other case, so that a cell filled a second time does not
        // keep the text of its former card. An advance of 3 gives "+3", and 0 gives nothing.
        cell.setLabelString(CardchangeMenu::Advance,
            isMode(PageCardAdvance) && card->advance ? "+" + std::to_string(card->advance) : "");

        // At or above the cap the full text replaces the numbers. With a cap of 40, level 39 shows
        // both numbers and level 40 shows the full text.
        const unsigned cap = CardGrowth::getLevelCap(*card);
        cell.setLabelString(CardchangeMenu::Level,
            card->getLevel() >= cap ? DB::text(Texts::StageFull)
                                    : DB::text(Texts::LevelOfCap, card->getLevel(), cap));
        showReadiness(cell, *card);
        showGrowth(cell, *card);
    }

    // The card at work may be one of the line-up: then its two marks take turns.
    void showMarks(const KsTableViewCell& cell, const DB::CardInfo& card)
    {
        // Used for fading in and again for fading out, so one turn of a mark lasts 1.5 seconds.
        constexpr float seconds = 0.75f;
        const bool isCurrent = card.autoId == currentCard(), fights = cards_->isFightCard(card.autoId);
        KsControllBase *current = cell.getControllById(CardchangeMenu::Current),
                       *inLineUp = cell.getControllById(CardchangeMenu::Fights);
        current->setCtrlIsVisible(isCurrent);
        inLineUp->setCtrlIsVisible(fights);
        // An earlier fill may have left a fade running or a mark half transparent, so both marks
        // start again from a still and opaque state.
        for (KsControllBase* mark : { current, inLineUp }) {
            mark->stopCtrlAllActions();
            mark->setOpacity(255);
        }
        if (!isCurrent || !fights)
            return;
        // The other mark has the first turn. Were this one left opaque, the two would cover each
        // other until its own turn came.
        inLineUp->setOpacity(0);
        // One member is enough, as only a row whose id equals currentCard() gets this far.
        // Assigning it lets go of the alternation from the fill before.
        marks_ =
            AlternateDisplay::create(engine::sequence({ engine::fadeIn(seconds), engine::fadeOut(seconds) }));
        marks_->addDisplayNode(current);
        marks_->addDisplayNode(inLineUp);
        marks_->startAction();
    }

    // The card that the page before has at work.
    unsigned currentCard() const
    {
        // Each page keeps its card in a different place, and two of the getters need a cast to the
        // unsigned id. A new page with a card at work needs a case here to get its mark.
        switch (mode().page) {
        case PageCardStrength:
            return static_cast<unsigned>(cards_->getCurStrengthCardInfo());
        case PageCardEvolution:
            return static_cast<unsigned>(cards_->getCurEvolutionCardGuid());
        case PageCardAdvance:
            return cards_->getCurAdvanceCardGuid();
        case PageCardReincarnation:
            return cards_->getTargetRebornCardGuid();
        case PageCardDiscipline:
            return enchanting_->getTargetCard() ? enchanting_->getTargetCard()->autoId : 0;
        case PageCardEquipInfo:
            return cards_->GetCurSelectedFightCardInfo() ? cards_->GetCurSelectedFightCardInfo()->autoId : 0;
        }
        // Placing from the centre menu and merging have no current card here, so they end up with
        // 0.
        return 0;
    }

    void showReadiness(const KsTableViewCell& cell, DB::CardInfo& card)
    {
        // Zero stands for no verdict and hides the label. For a rebirth, level 0 is reported
        // before the materials are looked at; for an advance, readinessToAdvance decides; other
        // pages leave the zero.
        unsigned text = 0;
        if (isMode(PageCardReincarnation))
            text = card.getLevel() == 0                  ? Texts::CardLevelShort
                : cards_->hasEnoughRebornMaterial(&card) ? Texts::CardReady
                                                         : Texts::CardMaterialsShort;
        else if (isMode(PageCardAdvance))
            text = readinessToAdvance(card);
        cell.showCtrlById(CardchangeMenu::State, text != 0);
        if (text == 0)
            return;
        KsLabelControll* label = cell.getLabelById(CardchangeMenu::State);
        label->setTextId(text);
        label->setColor(text == Texts::CardReady ? good : bad);
        // Called for both outcomes, so that a label which wobbled for a ready card is told to stop
        // when its next card is not ready.
        setWobbling(*label, text == Texts::CardReady);
    }

    unsigned readinessToAdvance(DB::CardInfo& card) const
    {
        // A card that lists no materials gets no verdict at all, instead of being called ready or
        // short of something.
        if (card.getAdvanceMaterials().empty())
            return 0;
        // Level comes before materials, so a card that lacks both reports its level. With a
        // required level of 30, a card at 25 is short of level whatever the materials are.
        if (card.getLevel() < card.getAdvanceLevel())
            return Texts::CardLevelShort;
        return cards_->CanAdvanceCard(&card) ? Texts::CardReady : Texts::CardMaterialsShort;
    }

    void showGrowth(const KsTableViewCell& cell, const DB::CardInfo& card)
    {
        const auto show = [&cell](unsigned level, float percent) {
            cell.showCtrlById(CardchangeMenu::Growth, true);
            cell.setLabelStringWithFormat(CardchangeMenu::GrowthLevel, "LV%d", level);
            // The text cuts off the fraction while the bar keeps it: 57.8 reads "57%" and fills
            // the bar to 57.8.
            cell.setLabelStringWithFormat(CardchangeMenu::GrowthPercent, "%d%%", static_cast<int>(percent));
            cell.getProgressTimerById(CardchangeMenu::GrowthBar)->setPercentage(percent);
        };
        // Hidden first and shown again only by the lambda, so pages without growth, and cards that
        // are not heroes on the strengthening page, end up without the bar.
        cell.showCtrlById(CardchangeMenu::Growth, false);
        if (const auto* hero = dynamic_cast<const DB::HeroCardInfo*>(&card); hero && isMode(PageCardStrength))
            show(card.getLevel(), hero->cardExp.getLevelExpPercentage());
        if (!isMode(PageCardDiscipline))
            return;
        const DB::CardEnchantAttr* enchanted = enchanting_->getEnchantAttrByGuid(card.autoId);
        // A card without an enchant record gets a default value, which keeps the next line free of
        // a null check on the level. Its percentage is given as 0 and its level as at least 1.
        const DB::CardEnchantExp exp = enchanted ? enchanted->getEnchantExp() : DB::CardEnchantExp();
        show(std::max<unsigned>(1, exp.getLevel()), enchanted ? exp.getLevelExpPercentage() : 0);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Buttons that belong to the page are served before any card is fetched, as they need no
        // valid row. They must also work when the list is empty.
        switch (id) {
        case CardchangeMenu::Back:
            // Leaving without a choice clears the wanted slot, so a later visit from the merging
            // page starts with the main card.
            if (isMode(PageTweleReborn))
                cards_->setFrom(0);
            return showUI(mode().page);
        case CardchangeMenu::Mall:
            return showUI(PageMall, MallChests);
        case CardchangeMenu::Find:
            // The finder number goes to the card handler as well as to the layer, and the handler
            // gets it first, before the finder opens.
            cards_->setCardLocatingFrom(mode().finder);
            return showLayer("CardLocating", mode().finder);
        }
        // From here on the row must stand for a card. The check of its table data also covers
        // choose, which reads the hero id from it without a check of its own.
        DB::CardInfo* card = cardAt(row);
        if (!card || !card->getResData())
            return;
        switch (id) {
        case CardchangeMenu::Portrait:
            cards_->SetCurViewLargeCardGuid(card->autoId);
            cards_->SetViewLargeCardLayer(isMode(PageCardEquipInfo) ? 1 : 2);
            return showLayer("Cardfront");
        case CardchangeMenu::Choose:
            return choose(*card);
        }
    }

    void choose(DB::CardInfo& card)
    {
        const unsigned cardId = card.autoId;
        // Cases that send a request return early and leave the page change to the answer. The
        // others only store the id, then fall out of the switch to the hero's voice and the page
        // below.
        switch (mode().page) {
        case PageCenterMenu:
        case PageCardEquipInfo:
            putIntoLineUp(cardId);
            return waitForAnswer();
        case PageCardDiscipline:
            enchanting_->viewCardEnchantAttr(cardId); // its answer opens the page
            return waitForAnswer();
        case PageTweleReborn:
            // A material is used up, so the player is asked first. The callback keeps the id by
            // value, as it runs after this call, when the reference to the card may no longer
            // hold.
            if (cards_->getFrom() != 0)
                return askToSpend(*this, { &card }, { this, [this, cardId] { merge(cardId); } });
            cards_->setTweleMainId(cardId);
            break;
        case PageCardStrength:
            cards_->setCurStrengthCardInfo(static_cast<int>(cardId));
            break;
        case PageCardEvolution:
            cards_->setCurEvolutionCardInfo(static_cast<int>(cardId));
            break;
        case PageCardAdvance:
            cards_->setCurAdvanceCardInfo(cardId);
            break;
        case PageCardReincarnation:
            cards_->setTargetRebornCardGuid(cardId);
            break;
        }
        // Only choices stored at once reach this line. For the line-up, showLineUpChange plays the
        // voice when the answer is there.
        AudioVarnInstance::shareInstance()->playHeroMusic(card.getResData().heroId());
        showUI(mode().page);
    }

    void merge(unsigned cardId)
    {
        // The main card must have been stored by an earlier choice, because the request names main
        // card, material and slot together.
        cards_->requestTweleRebornMaterial(
            cards_->getTweleMainId(), cardId, static_cast<unsigned char>(cards_->getFrom()));
        waitForAnswer();
    }

    void waitForAnswer()
    {
        // One list covers the answers to every request made through choose and merge. A new kind
        // of request needs its answer added here as well as in onReceiveNotifyMsg.
        lockUntil(CardchangeMenu::Choose,
            { DB::FightCardEquipped, DB::FightCardsExchanged, DB::EnchantAttrArrived, DB::RebirthCardPutIn });
    }

    void putIntoLineUp(unsigned cardId)
    {
        // The place was selected before this page opened. An empty place takes the card directly,
        // while an occupied one needs an exchange that names both cards.
        const unsigned char place = cards_->GetCurSelectedFightCardPalce();
        const DB::CardInfo* former = cards_->GetFightCard(place);
        if (!former)
            return cards_->requestEquipCard(cardId, place);
        // The hero already stands there, so exchanging him with himself is not requested.
        if (former->autoId == cardId)
            return showUI(mode().page);
        // The line-up shows who left and who came.
        cards_->setisAnimation(former->autoId);
        cards_->setisAnimationButtonid(place);
        cards_->requestExchangeFightCard(former->autoId, cardId);
    }

    // Whoever was chosen may be there already, and the page that asked shows it.
    void askAnew() override
    {
        if (DB::requests().hasLost())
            showUI(mode().page);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        // Any of these can change which cards are listed or how a row looks, so the whole list is
        // read again.
        case DB::CardsLoaded:
        case DB::CardRemoved:
        case DB::CardLocked:
        case DB::CardUnlocked:
        case DB::CardsUpdated:
            reloadCards();
            break;
        case DB::EnchantAttrArrived:
            // The enchanting page is opened only now, when the attributes it was chosen for have
            // arrived.
            showUI(PageCardDiscipline);
            break;
        case DB::FightCardEquipped:
            // A card may be equipped from the centre menu or from the line-up, so this goes back
            // to whichever asked. An exchange below goes to the line-up in either case.
            showLineUpChange(mode().page);
            break;
        case DB::FightCardsExchanged:
            screens().showMovingText(DB::text(Texts::HeroReplaced));
            showLineUpChange(PageCardEquipInfo);
            break;
        case DB::RebirthCardPutIn:
            if (!isForOthers()) // its slot will blink
                cards_->setUnlockCardNum(static_cast<unsigned char>(cards_->getFrom()));
            reloadCards();
            showUI(mode().page);
            break;
        case CardFinderUsed:
            // Nothing in this layer sets it back, so the list stays with the search results until
            // the layer is opened anew.
            isFound_ = true;
            reloadCards();
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::CardEnchantHandler* enchanting_ = DB::handler<DB::CardEnchantHandler>();
    engine::RefPtr<AlternateDisplay> marks_; // of the card at work
    bool isFound_ = false; // shows what the card finder found
};

} // namespace

REGISTER_LAYER("CardchangeMenu", CardChangeHouseLayer)

} // namespace UI

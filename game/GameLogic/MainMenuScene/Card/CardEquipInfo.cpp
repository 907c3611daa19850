/*
 * Lets the player view and change his line-up: a row of places, a paged list with one card for
 * each filled place, and buttons that lead to equipping and growth. Taps on a place arrive in
 * onCheckButtonClicked and swipes in onTableViewTouchEnded; both end in SetOffsetPostion when
 * there is a hero to show. That method moves the list, records the place in m_nCurViewPlace, tells
 * the handler and redraws signs, equipment and buttons. Changes to heroes and equipment come back
 * as messages, which onReceiveNotifyMsg turns into partial redraws.
 */
#include "game/GameLogic/MainMenuScene/Card/CardEquipInfo.h"

#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Arrival.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/CardEquipInfo.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Enchant.h"
#include "names/texts/Fight.h"
#include "names/texts/Formation.h"
#include "names/texts/Merge.h"
#include "names/texts/One.h"
#include "names/texts/Opens.h"
#include "names/texts/Star.h"

#include <algorithm>

namespace UI {

constexpr int placeCount = static_cast<int>(std::size(CardEquipInfo::Place));
// The arrays of signs begin at these places, so an index is shifted before use: index 4 takes
// Free[3] and Lock[1].
constexpr int firstFree = 1, firstClosed = 3; // only these places have a sign for it
constexpr float iconScale = 0.625f, cardScale = 0.55f, pageWidth = 640, pageSeconds = 0.3f;
constexpr float swipe = 20, lockSeconds = 0.4f;
constexpr unsigned formationLevel = 45, oneKeyLevel = 10, rebirthBattle = 110;
constexpr unsigned char starSystem = 10, enchantSystem = 9;

// --- Life -------------------------------------------------------------------------------------------------

void FightCardsChangeLayer::onInstall()
{
    UILayerBase::onInstall();
    // Places count from 1 in the handler, so 0 means that none is chosen yet. Chosen place 4
    // becomes index 3 if a hero stands there, otherwise the page begins with index 0.
    if (cards_->GetCurSelectedFightCardPalce() == 0)
        cards_->SetCurSelectedFightCardPlace(1);
    const unsigned char selected = cards_->GetCurSelectedFightCardPalce();
    m_nCurViewPlace = cards_->GetFightCard(selected) ? selected - 1 : 0;
    loadHeroCardListIcon();
    onUpdateFightStars();
    onSetUsedFormationInfo();
    setLabelString(CardEquipInfo::Power, DB::player().getTotalBattleValue());
    // This also draws the signs, equipment and button states, by way of SetOffsetPostion and
    // updateSelectedSign, so they need no call of their own here.
    run(engine::call(this, &FightCardsChangeLayer::onFuncUpdateFightCards));
}

// The places take no taps for 0.4 s after the page is shown; then onUpdateButtonState frees them.
// An argument other than 1 selects tab 0.
void FightCardsChangeLayer::onLayerShow(engine::Object* tab, engine::Object*)
{
    onCheckFormationIsOpen();
    tablistSelected(CardEquipInfo::Tabs, engine::intOf(tab) == 1 ? 1 : 0);
    equips_->setOnIsTalkOn(false);
    // The icons come to rest first.
    onSetStateCallBack(false);
    delayToCallFun(lockSeconds, { this, &FightCardsChangeLayer::onUpdateButtonState });
}

void FightCardsChangeLayer::onEnterLayer()
{
    UILayerBase::onEnterLayer();
    showEquipChange();
}

void FightCardsChangeLayer::onTablistSelected(ControlId, int tab, KsCheckButton&)
{
    if (tab == 1)
        showUI(PageFormation);
}

void FightCardsChangeLayer::onSetStateCallBack(bool acceptsTaps)
{
    for (const auto id : CardEquipInfo::Place)
        enableCtrlById(id, acceptsTaps);
}

// --- Places -----------------------------------------------------------------------------------------------

void FightCardsChangeLayer::loadHeroCardListIcon()
{
    for (int index = 0; index < placeCount; ++index)
        showPlace(index);
}

// Draws one place from its present state, so it may be called again after a change. The icon is
// emptied first, and a card in a place that is not open is left undrawn.
void FightCardsChangeLayer::showPlace(int index)
{
    const auto number = static_cast<unsigned char>(index + 1);
    const DB::HeroCardInfo* card = cards_->GetFightCard(number);
    const bool isOpen = level() >= lineUpLevels[index];
    KsImageControll* icon = getImageById(CardEquipInfo::Icon[index]);

    CardIcon::clearCardIcon(icon, iconScale);
    if (card && isOpen)
        CardIcon::loadCardIconSGC(*card, icon, iconScale);
    // The sign invites the player to fill the place, so he must own at least as many cards as its
    // number: index 2 asks for 3.
    if (index >= firstFree)
        showPulsing(getControllById(CardEquipInfo::Free[index - firstFree]),
            !card && isOpen && cards_->getAllCardsCount() >= number);
    if (index >= firstClosed) {
        const int closed = index - firstClosed;
        showCtrlById(CardEquipInfo::Lock[closed], !isOpen);
        setLabelString(
            CardEquipInfo::OpensAt[closed], isOpen ? "" : DB::text(Texts::OpensAtLevel, lineUpLevels[index]));
    }
    // The handler remembers which place awaits a new hero and who stood there. The arrival plays
    // only if this is that place and its card differs from the former one; until then the marks
    // stay.
    const unsigned formerId = cards_->getisAnimation();
    if (!card || cards_->getisAnimationButtonid() != number || formerId == card->autoId)
        return;
    const DB::CardInfo* former = cards_->GetCardInfoByID(formerId);
    showArrival(icon, former ? IconParts::spriteOf(former->getResData().smallPicture()) : nullptr);
    // Both marks are cleared so that the next redraw does not play the arrival again.
    cards_->setisAnimation(0);
    cards_->setisAnimationButtonid(0);
}

// A tap has three outcomes: a closed place tells the level it needs, a filled one is shown without
// a glide, and an empty one opens the page for choosing a hero. The handler learns the place
// before that page opens.
void FightCardsChangeLayer::loadCardDetailInfo(int index)
{
    if (index >= placeCount)
        return;
    const auto number = static_cast<unsigned char>(index + 1);
    if (level() < lineUpLevels[index])
        return screens().showMovingText(DB::text(Texts::OpensAtLevel, lineUpLevels[index]));
    cards_->SetCurSelectedFightCardPlace(number);
    if (cards_->GetFightCard(number)) {
        getTableViewById(CardEquipInfo::Cards)->reloadData();
        return SetOffsetPostion(index, false);
    }
    // An empty place asks for a hero.
    cards_->setisAnimation(0);
    // Together with the 0 for nobody before, this lets showPlace play the arrival once a hero
    // stands here.
    cards_->setisAnimationButtonid(number);
    cards_->recommendFightCard();
    showUI(PageCardchangeMenu);
}

void FightCardsChangeLayer::changeHero()
{
    cards_->SetCurSelectedFightCardPlace(place());
    if (const DB::CardInfo* card = cards_->GetFightCard(place()))
        cards_->SetCurViewLargeCardGuid(card->autoId);
    cards_->recommendFightCard();
    showUI(PageCardchangeMenu);
}

void FightCardsChangeLayer::onCheckButtonClicked(ControlId id, const char*, bool)
{
    // A negative index means that the id is not a place. The place on view is left out, so tapping
    // it again does not reload the list.
    if (const int index = indexOf(CardEquipInfo::Place, id); index >= 0 && index != m_nCurViewPlace)
        loadCardDetailInfo(index);
}

// --- Cards ------------------------------------------------------------------------------------------------

// One for each place that is filled, whatever lies between them.
std::vector<int> FightCardsChangeLayer::filledPlaces() const
{
    // Heroes in places 1, 2 and 5 give 0, 1 and 4, so row 2 of the list belongs to place index 4.
    std::vector<int> indices;
    for (const auto& [number, card] : cards_->GetAllFightCard())
        indices.push_back(number - 1);
    return indices;
}

// Must count the same collection that filledPlaces walks, or rows and places would no longer
// match.
int FightCardsChangeLayer::GetTableViewCellsNumber(ControlId)
{
    return static_cast<int>(cards_->GetAllFightCard().size());
}

// A row beyond the filled places leaves its cell untouched.
void FightCardsChangeLayer::FillTableViewCellData(ControlId, KsTableViewCell& cell, int row)
{
    const std::vector<int> filled = filledPlaces();
    const DB::HeroCardInfo* card = row < static_cast<int>(filled.size())
        ? cards_->GetFightCard(static_cast<unsigned char>(filled[static_cast<std::size_t>(row)] + 1))
        : nullptr;
    if (!card)
        return;
    updateLeftCardInfo(*card, cell);
    onUpdateCardSkillInfo(*card, cell);
}

void FightCardsChangeLayer::updateLeftCardInfo(const DB::CardInfo& card, KsTableViewCell& cell)
{
    CardIcon::loadCardFace(card,
        { .portrait = CardEquipInfo::Portrait,
            .frame = CardEquipInfo::Frame,
            .attrType = CardEquipInfo::Kind,
            .name = CardEquipInfo::Name,
            .levelMark = CardEquipInfo::LevelMark,
            .level = CardEquipInfo::Level,
            .stars = CardEquipInfo::Stars,
            .battleSum = CardEquipInfo::CardPower,
            .merged = CardEquipInfo::Merged },
        cell, cardScale);
}

// The button and its blinking mark go together and appear from the first skill point on.
void FightCardsChangeLayer::onUpdateCardSkillInfo(const DB::CardInfo& card, const KsTableViewCell& cell)
{
    const bool canRise = CardGrowth::getSkillPoints(card) > 0;
    cell.showCtrlById(CardEquipInfo::RaiseSkill, canRise);
    showBlinking(cell.getControllById(CardEquipInfo::SkillMark), canRise);
}

// Turns a drag into a step to the next or previous filled place. From x 300 to 270 the way is -30,
// beyond the limit of 20, so the next hero is shown; from 300 to 285 it is -15 and the list glides
// back to the current page. It also glides back at either end, where there is no neighbour.
void FightCardsChangeLayer::onTableViewTouchEnded(ControlId, const engine::Touch& touch)
{
    const float way = touch.now.x - touch.start.x;
    const std::vector<int> filled = filledPlaces();
    auto shown = std::ranges::find(filled, m_nCurViewPlace);
    if (shown == filled.end())
        return;
    if (way < -swipe && shown + 1 != filled.end())
        ++shown;
    else if (way > swipe && shown != filled.begin())
        --shown;
    SetOffsetPostion(*shown, true);
}

// An empty place changes nothing, neither the list nor m_nCurViewPlace nor the signs. With indices
// 0, 1 and 4 filled, index 4 is row 2 and the list goes to x = -1280.
void FightCardsChangeLayer::SetOffsetPostion(int index, bool animated)
{
    const std::vector<int> filled = filledPlaces();
    const auto row = std::ranges::find(filled, index) - filled.begin();
    if (row == std::ssize(filled))
        return;
    engine::TableView& list = getTableViewById(CardEquipInfo::Cards)->list();
    const engine::Point offset{ -pageWidth * static_cast<float>(row), list.offset().y };
    // The list's own motion ends first, so that it does not work against the glide.
    list.stopScrolling();
    list.glideTo(offset, animated ? pageSeconds : 0);
    m_nCurViewPlace = index;
    // place() is derived from m_nCurViewPlace, so this has to follow the assignment.
    cards_->SetCurSelectedFightCardPlace(place());
    updateSelectedSign();
}

void FightCardsChangeLayer::onFuncUpdateFightCards()
{
    // The list needs its new rows before it can be moved to one of them.
    getTableViewById(CardEquipInfo::Cards)->reloadData();
    SetOffsetPostion(m_nCurViewPlace, false);
}

void FightCardsChangeLayer::updateSelectedSign()
{
    // Runs over all places, because the former choice has to lose its sign too.
    for (int index = 0; index < placeCount; ++index) {
        showCtrlById(CardEquipInfo::Chosen[index], index == m_nCurViewPlace);
        setCheckButtonStatus(CardEquipInfo::Place[index], index == m_nCurViewPlace);
    }
    showCtrlById(CardEquipInfo::ChangeHero, m_nCurViewPlace > 0); // the captain stays
    // Equipment and growth belong to the hero on view, so they are redrawn with each change of
    // place.
    updateEquipInfo();
    onShowButtonState();
}

// --- Growth -----------------------------------------------------------------------------------------------

void FightCardsChangeLayer::onShowButtonState()
{
    // For an empty place the buttons keep the state of the hero shown before.
    const DB::HeroCardInfo* card = cards_->GetFightCard(place());
    if (!card)
        return;
    CardGrowth::loadRebirthMaterials(*card, getLabelById(CardEquipInfo::Materials));
    const auto needed = static_cast<unsigned>(card->getAdvanceMaterials().size());
    KsLabelControll* label = getLabelById(CardEquipInfo::Copies);
    // A card that takes no materials shows no count at all.
    label->setVisible(needed > 0);
    CardGrowth::loadMaterials(cards_->countAdvanceMaterials(*card), needed, label);

    onShowSubScripTimes(*card);
    // A grey way still tells when it opens.
    const auto gray = [this](ControlId id, bool isClosed) {
        getControllById(id)->setOpacity(isClosed ? 110 : 255);
    };
    // These conditions have to agree with the ones in openGrowthPage, which decides whether the
    // page really opens.
    gray(CardEquipInfo::Rebirth, DB::player().getMaxBattleId() < rebirthBattle);
    gray(CardEquipInfo::RaiseStars, level() < levelForStars);
    gray(CardEquipInfo::Merge, level() < levelForMerging);
    gray(CardEquipInfo::Enchant, !gifts_->isSystemOpened(enchantSystem));
}

// How often the skill could be raised at once.
void FightCardsChangeLayer::onShowSubScripTimes(const DB::CardInfo& card)
{
    // Serves only as the second number of the label, as in 5/19; it limits nothing.
    constexpr unsigned skillLevels = 19;
    getSubScriptById(CardEquipInfo::SkillPoints)->setInt(static_cast<int>(CardGrowth::getSkillPoints(card)));
    setLabelStringWithFormat(
        CardEquipInfo::SkillLevel, "%d/%d", card.getCardSkillData().level(), skillLevels);
}

// A closed system counts as 0 stars. With 3 stars the signs 0 to 2 are shown and the text is the
// third after FightStars, so these texts have to be numbered in sequence.
void FightCardsChangeLayer::onUpdateFightStars()
{
    const bool isOpen = gifts_->isSystemOpened(starSystem);
    const unsigned stars = isOpen ? DB::player().getFightStar() : 0;
    enableCtrlById(CardEquipInfo::Harmony, isOpen);
    showCtrlById(CardEquipInfo::HarmonyClosed, !isOpen);
    for (unsigned i = 0; i < std::size(CardEquipInfo::HarmonyStar); ++i)
        showCtrlById(CardEquipInfo::HarmonyStar[i], i < stars);
    setLabelString(CardEquipInfo::HarmonyText, DB::text(Texts::FightStars + stars));
}

void FightCardsChangeLayer::onCheckFormationIsOpen()
{
    const bool isOpen = level() >= formationLevel;
    enableCtrlById(CardEquipInfo::FormationTab, isOpen);
    showCtrlById(CardEquipInfo::FormationClosed, !isOpen);
}

// Without a handler or a formation in use the label keeps its former text.
void FightCardsChangeLayer::onSetUsedFormationInfo()
{
    auto* formations = DB::handler<DB::FormationHandler>();
    if (const DB::Formation* used = formations ? formations->getUseFormation() : nullptr)
        setLabelString(CardEquipInfo::FormationName, DB::text(Texts::FormationInUse, used->getName()));
}

// --- Buttons ----------------------------------------------------------------------------------------------

void FightCardsChangeLayer::onButtonClicked(ControlId id, const char*, int)
{
    // These buttons work without a hero on view, so they are handled before the card is fetched.
    // The slots and growth pages below need one.
    switch (id) {
    case CardEquipInfo::ChangeHero:
        return changeHero();
    case CardEquipInfo::FormationClosed:
        hasLevel(formationLevel, Texts::FormationNeedLevel);
        return;
    case CardEquipInfo::Harmony:
        return showLayer("StarTip");
    case CardEquipInfo::HarmonyClosed:
        return screens().showMovingText(DB::text(Texts::FightStars0));
    case CardEquipInfo::EquipAll:
        if (hasLevel(oneKeyLevel, Texts::OneKeyEquipTooEarly))
            onEquipOne();
        return;
    }
    const DB::HeroCardInfo* card = cards_->GetFightCard(place());
    if (!card)
        return;
    // indexOf counts from 0, while the equipment methods take slots from 1.
    if (const int slot = indexOf(CardEquipInfo::Slot, id); slot >= 0)
        return onClickEquip(slot + 1, *card);
    openGrowthPage(id, *card);
}

// The layer gets only the tab as its argument, so the handler has to know the card before the
// layer opens.
void FightCardsChangeLayer::viewCard(const DB::CardInfo& card, const Base::Argument& tab)
{
    cards_->SetCurViewLargeCardGuid(card.autoId);
    cards_->SetViewLargeCardLayer(0);
    showLayer("Cardback", tab);
}

void FightCardsChangeLayer::openGrowthPage(ControlId id, const DB::CardInfo& card)
{
    switch (id) {
    case CardEquipInfo::ShowCard:
        cards_->setisAnimationButtonid(place());
        return viewCard(card, {});
    case CardEquipInfo::RaiseSkill:
    case CardEquipInfo::Details:
        return viewCard(card, "1");
    case CardEquipInfo::Strengthen:
        return openGrowth(PageCardStrength, card.autoId);
    case CardEquipInfo::Advance:
        return openGrowth(PageCardAdvance, card.autoId);
    case CardEquipInfo::RaiseStars:
        if (!hasLevel(levelForStars, Texts::StarNeedLevel))
            return;
        return openGrowth(PageCardEvolution, card.autoId);
    case CardEquipInfo::Rebirth:
        if (!hasWon(rebirthBattle))
            return;
        return openGrowth(PageCardReincarnation, card.autoId);
    case CardEquipInfo::Merge:
        if (!hasLevel(levelForMerging, Texts::MergeNeedLevel))
            return;
        return openGrowth(PageTweleReborn, card.autoId);
    case CardEquipInfo::Enchant: {
        // isSystemOpened is given its address; the notice names the level found there.
        unsigned char needed = 0;
        if (!gifts_->isSystemOpened(enchantSystem, &needed))
            return screens().showMovingText(DB::text(Texts::EnchantNeedLevel, needed));
        // The page begins with the first card of the bag, as soon as its values are there.
        DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(cards_->getCardInfoByIndex(0)->autoId);
        // No page opens yet: onReceiveNotifyMsg does that when EnchantAttrArrived comes in.
        return;
    }
    }
}

bool FightCardsChangeLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::BattleValueChanged:
        setLabelString(CardEquipInfo::Power, DB::player().getTotalBattleValue());
        break;
    case DB::FightStarsSynchronised:
        onUpdateFightStars();
        break;
    case DB::CardSkillUpgraded:
    case SkillEffectShown:
    case DB::CardsLoaded:
        getTableViewById(CardEquipInfo::Cards)->refreshVisibleCell();
        onShowButtonState();
        break;
    case DB::CardChanged:
        showEquipChange();
        getTableViewById(CardEquipInfo::Cards)->refreshVisibleCell();
        break;
    case DB::FightCardEquipped: // asked for on a page that the player has left since
    case DB::FightCardsExchanged:
    case DB::CardRemoved:
        // The hero on view may be gone. The index goes back to the first place before the list is
        // moved, because SetOffsetPostion ignores an empty place and would leave the old signs
        // standing.
        if (!cards_->GetFightCard(place()))
            m_nCurViewPlace = 0;
        onFuncUpdateFightCards();
        // The icons have changed as well, and drawing them plays the arrival where one is marked.
        [[fallthrough]];
    case DB::FightCardsArrived:
        loadHeroCardListIcon();
        break;
    case DB::PlayerLevelUp: // it may open them
        loadHeroCardListIcon();
        onCheckFormationIsOpen();
        onUpdateFightStars();
        onShowButtonState();
        break;
    case DB::FormationUsed:
        onSetUsedFormationInfo();
        break;
    case DB::EnchantAttrArrived:
        showUI(PageCardDiscipline);
        break;
    case DB::EquipArrived: // what a hero wears may follow after the answer
    case DB::EquipExchanged:
    case DB::EquipTakenOff:
    case DB::EquipTakenOn:
    case DB::EquipSetTakenOn:
    case DB::EquipSlotBought:
    case EquipDetailClosed:
        // Equipment does not alter which places are filled, so the visible cell is refreshed and
        // the list need not be rebuilt.
        getTableViewById(CardEquipInfo::Cards)->refreshVisibleCell();
        updateEquipInfo();
        break;
    }
    return false;
}

REGISTER_LAYER("CardEquipInfo", FightCardsChangeLayer)

} // namespace UI

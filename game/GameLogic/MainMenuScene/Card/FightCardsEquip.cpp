/*
 * Runs the equipment part of the line-up page: it draws the slots of the chosen place, handles
 * clicks on them, fills all free slots at once and shows what new equipment changed. A click
 * leaves a mark in the equip handler, and showSlot uses it later to animate the exchanged item.
 * Changes of attributes are worked out from two card states kept by the card handler and queued in
 * changes_. The timer showing_ then takes one entry after the other and lets it rise over the
 * page.
 */
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/GameLogic/MainMenuScene/Card/CardEquipInfo.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/Arrival.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UILayer/Screen.h"
#include "game/base/ScreenPlace.h"
#include "names/CardEquipInfo.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Opens.h"

namespace UI {

// The slots are drawn as locked and refuse clicks below this level; both places use this constant
// and must keep agreeing.
constexpr unsigned equipLevel = 10;
constexpr float iconScale = 0.625f;
constexpr int slots = DB::EquipPlace::slots;

// --- Slots ------------------------------------------------------------------------------------------------

void FightCardsChangeLayer::updateEquipInfo()
{
    for (int slot = 1; slot <= slots; ++slot)
        showSlot(slot);
}

void FightCardsChangeLayer::showSlot(int slot)
{
    // Slots count from 1 and the control arrays from 0, so slot 3 uses index 2. The mark set by
    // onClickEquip is an index too.
    const int index = slot - 1;
    const EquipIcon::stEquipIconCtrlSet icon{ CardEquipInfo::SlotFrame[index],
        CardEquipInfo::SlotIcon[index] };
    // Both conditions are needed: the player's level opens equipment as a whole, and the number of
    // unlocked slots opens each one.
    const bool isOpen = level() >= equipLevel && slot <= equips_->getUnlockSlotNumber();
    const DB::BagEquip* worn =
        isOpen ? equips_->getFightEquipByPlace(place(), static_cast<unsigned char>(slot)) : nullptr;

    // Cleared before loading, so a slot that has become empty or locked does not keep its old
    // picture.
    EquipIcon::clearEquipPortrait(icon, *this, iconScale);
    if (worn)
        EquipIcon::loadEquipPortraitByEquipInfo(*worn, icon, *this, iconScale);
    showCtrlById(CardEquipInfo::SlotLock[index], !isOpen);
    showPulsing(getControllById(CardEquipInfo::SlotFree[index]), isOpen && !worn);

    // Holds the id of the equipment worn before, as the comparison with worn->id and the lookup
    // below show. The arrival belongs only to the marked slot, and only once its equipment differs
    // from the former one.
    const unsigned formerId = equips_->GetCurSelectedEquipPalce();
    if (!worn || equips_->getisBagAnimation() != static_cast<unsigned>(index) || formerId == worn->id)
        return;
    // With 0 there was no former item, so the marks are cleared without an arrival. A former item
    // that can no longer be found gives a null picture.
    if (formerId != 0) {
        const DB::BagEquip* former = equips_->getEquipByGuid(formerId);
        showArrival(
            getImageById(icon.icon), former ? IconParts::spriteOf(former->getResData().icon()) : nullptr);
    }
    // Clears both marks so that the next redraw does not play the arrival again. The first slot
    // still matches a mark of 0, but the former id of 0 keeps it still.
    equips_->setisBagAnimation(0);
    equips_->SetCurSelectedEquipPalce(0);
}

void FightCardsChangeLayer::onClickEquip(int slot, const DB::CardInfo& card)
{
    if (!hasLevel(equipLevel, Texts::OpensAtLevel))
        return;
    // Reached only with the needed level, so what is missing here is the slot itself, and the way
    // to buy it is offered.
    if (slot > equips_->getUnlockSlotNumber())
        return showLayer("BuyEquipField");
    const DB::EquipPlace target{ place(), static_cast<unsigned char>(slot) };
    // Set before the branch, because both the worn item's window and the list of equipment can
    // lead to a change in this slot.
    equips_->setisBagAnimation(static_cast<unsigned>(slot - 1));
    if (const DB::BagEquip* worn = equips_->getFightEquipByPlace(target.place, target.slot)) {
        equips_->viewEquip(*worn, true, static_cast<unsigned char>(card.getAttrType()));
        return showLayer("Equip", "0");
    }
    equips_->recommend(target, card.getAttrType());
    showUI(PageEquipchange, card.getAttrType(), slot);
}

// --- All slots at once ------------------------------------------------------------------------------------

std::vector<unsigned char> FightCardsChangeLayer::freeSlots()
{
    // Lists the slots in rising order, so onEquipOne fills the lowest one first. Locked slots are
    // left out by the bound of the loop.
    std::vector<unsigned char> free;
    for (unsigned char slot = 1; slot <= equips_->getUnlockSlotNumber(); ++slot)
        if (!equips_->getFightEquipByPlace(place(), slot))
            free.push_back(slot);
    return free;
}

// Whatever the player's level allows, in the order of the bag.
void FightCardsChangeLayer::onEquipOne()
{
    const std::vector<unsigned char> free = freeSlots();
    auto slot = free.begin();
    for (const unsigned id : equips_->getlistBagEquipm()) {
        const DB::BagEquip* equip = equips_->getEquipByGuid(id);
        if (!equip)
            return;
        if (equip->getResData().needLevel() > level())
            continue;
        // One bag entry may stand for several copies, and each takes a slot of its own. With a
        // count of 3 and two free slots, both are filled and one copy stays in the bag.
        for (unsigned copy = 0; copy < equip->count && slot != free.end(); ++copy)
            equips_->addChangeEquip({ place(), *slot++, equip->getBaseId(), 0 });
    }
    // The iterator has moved only if something was added, so no request goes out when nothing fits
    // or no slot is free.
    if (slot != free.begin())
        equips_->requestEquipTakeOne();
}

// --- What it changed --------------------------------------------------------------------------------------

// Once, whether the page was there already when it happened or opens after it.
void FightCardsChangeLayer::showEquipChange()
{
    // Both states come from the card handler, and the flag tells that they belong to a change not
    // yet shown. Clearing it at the end, even if a card was missing, keeps the same change from
    // being shown twice.
    const DB::CardInfo *before = cards_->onGetOriginalCardInfo(), *after = cards_->onGetCurrentCardInfo();
    if (cards_->onGetEquipAttrChangeFlag() && before && after)
        onCalculatorAttributeChangesByEquipment(*before, *after);
    cards_->onSetEquipAttrChangeFlag(false);
}

void FightCardsChangeLayer::onCalculatorAttributeChangesByEquipment(
    const DB::CardInfo& before, const DB::CardInfo& after)
{
    using Value = double (*)(const DB::CardInfo&);
    // The order here is the order on the screen, as entries are queued at the back and taken from
    // the front. The getters are wrapped in one function type, and some are converted to double to
    // fit it.
    constexpr struct {
        unsigned type;
        Value value;
    } attributes[] = {
        { DB::Attr_Power, [](const DB::CardInfo& card) { return card.getPower(); } },
        { DB::Attr_Agility, [](const DB::CardInfo& card) { return card.getAgility(); } },
        { DB::Attr_Intellect, [](const DB::CardInfo& card) { return card.getIntellect(); } },
        { DB::Attr_Hp, [](const DB::CardInfo& card) { return card.getMaxHp(); } },
        { DB::Attr_Attack, [](const DB::CardInfo& card) { return card.getAttack(); } },
        { DB::Attr_PhyDefense, [](const DB::CardInfo& card) { return card.getPhyDefense(); } },
        { DB::Attr_MagicDefense, [](const DB::CardInfo& card) { return card.getMagicDefense(); } },
        { DB::Attr_HitValue, [](const DB::CardInfo& card) { return double(card.getHitValue()); } },
        { DB::Attr_Tenacity, [](const DB::CardInfo& card) { return double(card.getTenacity()); } },
        { DB::Attr_Jink, [](const DB::CardInfo& card) { return double(card.getJink()); } },
        { DB::Attr_HardHit, [](const DB::CardInfo& card) { return double(card.getHardHit()); } },
        { DB::Attr_HardDmgValue, [](const DB::CardInfo& card) { return double(card.getHardDmgValue()); } },
    };
    // The fraction is cut off after subtracting: from 120.5 to 125.25 gives 4. A change smaller
    // than 1 becomes 0 and is dropped by the next method.
    for (const auto& attribute : attributes)
        onStoreAttributeChangesByEquipment(
            attribute.type, static_cast<int>(attribute.value(after) - attribute.value(before)));
    // While the timer runs, its next step picks up the new entries by itself. A second start would
    // put out an extra line out of turn.
    if (!changes_.empty() && !showing_.running())
        onShowAttributeChanges();
}

void FightCardsChangeLayer::onStoreAttributeChangesByEquipment(unsigned type, int change)
{
    // The plus has to be written out, while a fall brings its own minus: 4 gives "+4" and -4 gives
    // "-4". The sign also decides the colour later.
    if (change != 0)
        changes_.push_back(
            { Base::format(change > 0 ? "%s  +%d" : "%s  %d", DB::getCardAttrName(type), change),
                change > 0 });
}

// They rise one after the other.
void FightCardsChangeLayer::onShowAttributeChanges()
{
    constexpr engine::Color rise{ 0, 255, 0 }, fall{ 255, 0, 0 };
    // A new line starts every 0.4 seconds, while each one lives for 0.4 + 1.2 + 0.4 = 2 seconds,
    // so about five can be seen at once.
    constexpr float nextSeconds = 0.4f, scale = 1.5f;
    constexpr int front = 1000;
    constexpr engine::Point start{ 75, 500 }, way{ 0, 100 };
    // The step after the last entry comes here and stops the timer, so that running() is false
    // again and a later change can start the display.
    if (changes_.empty())
        return showing_.stop();
    const AttributeChange change = changes_.front();
    changes_.pop_front();
    // The control on the page serves as a pattern. The copy gives up its id, so it is not mistaken
    // for the pattern, and is made visible whatever the pattern is.
    const auto record = getControllById(CardEquipInfo::Change)->coloneControlData();
    record->id = 0;
    record->visible = true;
    // The reference keeps the new label alive after the temporary result of generateControl is
    // gone, until the layer takes it.
    const engine::RefPtr<KsLabelControll> line =
        dynamic_cast<KsLabelControll*>(UIManager::generateControl(this, record, {}).get());
    line->setAnchor({ 0, 0.5f }); // the text takes it as it is made
    line->setString(change.text);
    line->setColor(change.rises ? rise : fall);
    line->setScale(scale);
    line->setPosition(Base::toWin(start));
    line->setOpacity(0); // until its first step
    // The steps run in turn, and the last one removes the label, so finished lines do not pile up
    // on the layer.
    line->run(engine::sequence({ engine::fadeIn(nextSeconds), engine::moveBy(1.2f, way), engine::delay(0.4f),
        engine::removeSelf() }));
    addChildToLayer(line, front);
    showing_.start(nextSeconds, { this, &FightCardsChangeLayer::onShowAttributeChanges });
}

} // namespace UI

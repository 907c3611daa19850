/*
 * Fills state_.proposed with the stacks offered for a place, a formula, a material slot or the
 * random formula, and chooses materials for the formula being composed. Stacks are filtered first
 * and then sorted by a rank whose smallest value comes first. The proposals share one list, so a
 * new one replaces the last. For materials, recommendTargetFormualMaterial fills the slots,
 * setReplaceMaterialIndex offers other stacks for one slot, and replaceMaterial stores the choice.
 */
#include "game/DBManager/dbHandlers/BagEquipHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/base/SortByRank.h"

#include <algorithm>

namespace DB {

static constexpr unsigned randomMaterialCount = 3;

// Orders

std::array<long long, 7> BagEquipHandler::rankOf(unsigned id, Order order)
{
    // An id without a stack gets a leading 1, while known stacks start with 0, so unknown ids end
    // up last.
    const BagEquip* stack = getEquipByGuid(id);
    if (!stack)
        return { 1 };
    // The guide's order rises and the bag's order falls: in the bag level 30 becomes -30 and comes
    // before level 10 as -10.
    const int direction = order == Order::Guide ? 1 : -1;
    // False sorts before true, so each condition is negated to bring its stacks forward: the
    // random formula, then what has enough material, then formulas. Level, rank and base id break
    // ties in that order. The base id is widened to a signed type because a negated unsigned would
    // wrap to a large positive number.
    return { 0, stack->getBaseId() != BagEquip::randomFormula, !hasEnoughMaterial(stack), !stack->isFormula(),
        direction * stack->getLevel(), direction * stack->getRank(),
        direction * static_cast<long long>(stack->getBaseId()) };
}

void BagEquipHandler::sort(Ids& ids, Order order, std::size_t first)
{
    Base::sortByRank(
        ids, [&](unsigned id) { return rankOf(id, order); }, first);
}

BagEquipHandler::Order BagEquipHandler::present() const
{
    auto* guide = peer<IGuideHander>();
    return guide && guide->getSysFlag() ? Order::Guide : Order::Bag;
}

// Equipment for a place

void BagEquipHandler::recommend(const EquipPlace& place, unsigned attrType)
{
    static constexpr unsigned everyAttrType = 4;
    // A place that cannot hold equipment leaves the former target and list as they were.
    if (!place.isEquipedPlace())
        return;
    // Kept for requestTakeOnEquip, which sends it as the destination.
    target_ = place;
    state_.isExchange = getFightEquipByPlace(place.place, place.slot) != nullptr;
    // Stacks of attribute type 4 fit any request. With attrType 2, types 2 and 4 stay and type 1
    // is dropped; anyKind keeps them all.
    state_.proposed = stacksWhere([attrType](const BagEquip& stack) {
        const unsigned type = stack.getResData().attrType();
        return stack.isEquip() && (attrType == anyKind || type == attrType || type == everyAttrType);
    });
    sort(state_.proposed, present());
}

// What the other cards wear and the bag knows.
void BagEquipHandler::recommendFightEquipByPlace(const EquipPlace& place)
{
    if (!place.isEquipedPlace())
        return;
    target_ = place;
    state_.proposed.clear();
    // With nothing worn in this place there is nothing to exchange, so the list stays empty.
    if (!getFightEquipByPlace(place.place, place.slot))
        return;
    state_.isExchange = true;
    // The list holds stack ids, and a stack is found by its base id. A worn piece whose stack is
    // not in the bag is left out, since sorting could not look it up.
    for (const auto& [key, piece] : state_.pieces)
        if (piece.isEquip() && hasFightEquiped(key) && piece.place != place.place
            && state_.stacks.contains(piece.getBaseId()))
            state_.proposed.push_back(piece.getBaseId());
    sort(state_.proposed, present());
}

// Formulas

unsigned BagEquipHandler::getFormulaCanComposeCount(const BagEquip* formula)
{
    if (!formula || !formula->isFormula())
        return 0;
    // The scarcest material sets the limit. With 5 formulas, 7 of a material needed twice and 4 of
    // one needed once, this gives min(5, 7 / 2, 4) = 3. A needed count of 0 is skipped, which also
    // avoids dividing by zero.
    unsigned possible = formula->count;
    for (std::size_t i = 0; i < formula->materialIds.size(); ++i)
        if (const unsigned needed = formula->materialCounts[i])
            possible = std::min(
                possible, getEquipCountByEquipClass(formula->materialIds[i], true, nullptr) / needed);
    return possible;
}

unsigned char BagEquipHandler::onGetFormulaNum()
{
    unsigned count = 0;
    for (const unsigned id : state_.formulas.ids)
        count += getFormulaCanComposeCount(getEquipByGuid(id));
    return static_cast<unsigned char>(count);
}

void BagEquipHandler::recommendFormula()
{
    // The current target is held out of the sorting and put in front afterwards, if it is still a
    // formula.
    state_.proposed = stacksWhere(
        [this](const BagEquip& stack) { return stack.isFormula() && stack.id != state_.composeTarget; });
    // Formulas that can be made come first, then the random formula, then those short of material;
    // within a group the higher level leads. The ids come straight from stacksWhere, so the lookup
    // finds them.
    Base::sortByRank(state_.proposed, [this](unsigned id) {
        const BagEquip* formula = getEquipByGuid(id);
        const bool isRandom = formula->getBaseId() == BagEquip::randomFormula;
        return std::array<long long, 5>{ isRandom || !hasEnoughMaterial(formula), !isRandom,
            -formula->getLevel(), -formula->getRank(), -static_cast<long long>(formula->getBaseId()) };
    });
    if (const BagEquip* target = getEquipByGuid(state_.composeTarget); target && target->isFormula())
        state_.proposed.insert(state_.proposed.begin(), state_.composeTarget);
}

// Stacks that may fill a slot of a formula: the better ones first.
void BagEquipHandler::sortMaterial(Ids& ids)
{
    Base::sortByRank(ids, [this](unsigned id) { return -getEquipByGuid(id)->getRank(); });
}

BagEquipHandler::Ids BagEquipHandler::freeStacksOfClass(unsigned equipClass) const
{
    // Class 0 matches nothing. A stack already in state_.materials is left out, so that it cannot
    // fill two slots.
    return stacksWhere([&](const BagEquip& stack) {
        return equipClass != 0 && stack.getResData().equipClass() == equipClass
            && std::ranges::none_of(
                state_.materials, [&](const auto& each) { return each.second == stack.id; });
    });
}

void BagEquipHandler::recommendTargetFormualMaterial()
{
    // Cleared first, because freeStacksOfClass would otherwise treat the old choice as taken.
    state_.materials.clear();
    const BagEquip* formula = getEquipByGuid(state_.composeTarget);
    if (!formula) {
        state_.composeTarget = 0;
        return;
    }
    // Slots are filled in order, each with the best stack still free. If two slots want the same
    // class and the bag has ranks 5 and 3, the first gets 5 and the second 3. A slot without a
    // free stack gets no entry, and getFormulaMaterial returns null for it.
    for (int slot = 0; slot < formulaSlots; ++slot) {
        Ids free = freeStacksOfClass(formula->getComposeMaterial(static_cast<unsigned>(slot)));
        sortMaterial(free);
        if (!free.empty())
            state_.materials[slot] = free.front();
    }
}

const BagEquip* BagEquipHandler::getFormulaMaterial(unsigned char slot)
{
    const auto found = state_.materials.find(slot);
    return found != state_.materials.end() ? getEquipByGuid(found->second) : nullptr;
}

void BagEquipHandler::setReplaceMaterialIndex(int slot)
{
    // Remembered for replaceMaterial, which does not take a slot itself.
    state_.replacedMaterial = slot;
    const BagEquip* formula = getEquipByGuid(state_.composeTarget);
    if (!ENGINE_CHECK(formula))
        return;
    state_.proposed.clear();
    const auto current = state_.materials.find(slot);
    if (current == state_.materials.end()) {
        engine::log(engine::LogLevel::Error, "选中了一个没有材料的位置");
        return;
    }
    state_.proposed = freeStacksOfClass(formula->getComposeMaterial(static_cast<unsigned>(slot)));
    sortMaterial(state_.proposed);
    // The current material counts as taken and is missing from the free stacks, so adding it in
    // front does not list it twice.
    state_.proposed.insert(state_.proposed.begin(), current->second);
}

void BagEquipHandler::replaceMaterial(unsigned id)
{
    // Writes to the slot last given to setReplaceMaterialIndex, which has to be called before.
    state_.materials[state_.replacedMaterial] = id;
}

// The random formula

unsigned BagEquipHandler::getRandomFormulaGuid() const
{
    // The base id also serves as the id of the stack; 0 means that the player has no random
    // formula.
    return state_.stacks.contains(BagEquip::randomFormula) ? BagEquip::randomFormula : 0;
}

void BagEquipHandler::recommendRandomFormulaMaterial()
{
    // Offers equipment with the lowest level first, and the lower id first within a level.
    state_.proposed = stacksWhere([](const BagEquip& stack) { return stack.isEquip(); });
    Base::sortByRank(
        state_.proposed, [this](unsigned id) { return std::pair(getEquipByGuid(id)->getLevel(), id); });
}

unsigned BagEquipHandler::getNeedRandomFormulaCount() const
{
    // Three chosen pieces use one formula and a remainder does not count: 7 pieces give 2.
    return static_cast<unsigned>(state_.randomMaterial.size()) / randomMaterialCount;
}

const BagEquipHandler::Ids& BagEquipHandler::getRandomComposeEquips() const
{
    static const Ids none;
    return none;
}

} // namespace DB

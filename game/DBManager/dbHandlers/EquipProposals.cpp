#include "game/DBManager/dbHandlers/BagEquipHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/base/SortByRank.h"

#include <algorithm>

namespace DB {

static constexpr unsigned randomMaterialCount = 3;

// Orders

std::array<long long, 7> BagEquipHandler::rankOf(unsigned id, Order order)
{
    const BagEquip* stack = getEquipByGuid(id);
    if (!stack)
        return { 1 };
    const int direction = order == Order::Guide ? 1 : -1;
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
    if (!place.isEquipedPlace())
        return;
    target_ = place;
    isExchange_ = getFightEquipByPlace(place.place, place.slot) != nullptr;
    proposed_ = stacksWhere([attrType](const BagEquip& stack) {
        const unsigned type = stack.getResData().attrType();
        return stack.isEquip() && (attrType == anyKind || type == attrType || type == everyAttrType);
    });
    sort(proposed_, present());
}

// What the other cards wear and the bag knows.
void BagEquipHandler::recommendFightEquipByPlace(const EquipPlace& place)
{
    if (!place.isEquipedPlace())
        return;
    target_ = place;
    proposed_.clear();
    if (!getFightEquipByPlace(place.place, place.slot))
        return;
    isExchange_ = true;
    for (const auto& [key, piece] : pieces_)
        if (piece.isEquip() && hasFightEquiped(key) && piece.place != place.place
            && stacks_.contains(piece.getBaseId()))
            proposed_.push_back(piece.getBaseId());
    sort(proposed_, present());
}

// Formulas

unsigned BagEquipHandler::getFormulaCanComposeCount(const BagEquip* formula)
{
    if (!formula || !formula->isFormula())
        return 0;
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
    for (const unsigned id : formulas_.ids)
        count += getFormulaCanComposeCount(getEquipByGuid(id));
    return static_cast<unsigned char>(count);
}

void BagEquipHandler::recommendFormula()
{
    proposed_ = stacksWhere(
        [this](const BagEquip& stack) { return stack.isFormula() && stack.id != composeTarget_; });
    Base::sortByRank(proposed_, [this](unsigned id) {
        const BagEquip* formula = getEquipByGuid(id);
        const bool isRandom = formula->getBaseId() == BagEquip::randomFormula;
        return std::array<long long, 5>{ isRandom || !hasEnoughMaterial(formula), !isRandom,
            -formula->getLevel(), -formula->getRank(), -static_cast<long long>(formula->getBaseId()) };
    });
    if (const BagEquip* target = getEquipByGuid(composeTarget_); target && target->isFormula())
        proposed_.insert(proposed_.begin(), composeTarget_);
}

// Stacks that may fill a slot of a formula: the better ones first.
void BagEquipHandler::sortMaterial(Ids& ids)
{
    Base::sortByRank(ids, [this](unsigned id) { return -getEquipByGuid(id)->getRank(); });
}

BagEquipHandler::Ids BagEquipHandler::freeStacksOfClass(unsigned equipClass) const
{
    return stacksWhere([&](const BagEquip& stack) {
        return equipClass != 0 && stack.getResData().equipClass() == equipClass
            && std::ranges::none_of(materials_, [&](const auto& each) { return each.second == stack.id; });
    });
}

void BagEquipHandler::recommendTargetFormualMaterial()
{
    materials_.clear();
    const BagEquip* formula = getEquipByGuid(composeTarget_);
    if (!formula) {
        composeTarget_ = 0;
        return;
    }
    for (int slot = 0; slot < formulaSlots; ++slot) {
        Ids free = freeStacksOfClass(formula->getComposeMaterial(static_cast<unsigned>(slot)));
        sortMaterial(free);
        if (!free.empty())
            materials_[slot] = free.front();
    }
}

const BagEquip* BagEquipHandler::getFormulaMaterial(unsigned char slot)
{
    const auto found = materials_.find(slot);
    return found != materials_.end() ? getEquipByGuid(found->second) : nullptr;
}

void BagEquipHandler::setReplaceMaterialIndex(int slot)
{
    replacedMaterial_ = slot;
    const BagEquip* formula = getEquipByGuid(composeTarget_);
    if (!ENGINE_CHECK(formula))
        return;
    proposed_.clear();
    const auto current = materials_.find(slot);
    if (current == materials_.end()) {
        engine::log(engine::LogLevel::Error, "选中了一个没有材料的位置");
        return;
    }
    proposed_ = freeStacksOfClass(formula->getComposeMaterial(static_cast<unsigned>(slot)));
    sortMaterial(proposed_);
    proposed_.insert(proposed_.begin(), current->second);
}

void BagEquipHandler::replaceMaterial(unsigned id)
{
    materials_[replacedMaterial_] = id;
}

// The random formula

unsigned BagEquipHandler::getRandomFormulaGuid() const
{
    return stacks_.contains(BagEquip::randomFormula) ? BagEquip::randomFormula : 0;
}

void BagEquipHandler::recommendRandomFormulaMaterial()
{
    proposed_ = stacksWhere([](const BagEquip& stack) { return stack.isEquip(); });
    Base::sortByRank(
        proposed_, [this](unsigned id) { return std::pair(getEquipByGuid(id)->getLevel(), id); });
}

unsigned BagEquipHandler::getNeedRandomFormulaCount() const
{
    return static_cast<unsigned>(randomMaterial_.size()) / randomMaterialCount;
}

const BagEquipHandler::Ids& BagEquipHandler::getRandomComposeEquips() const
{
    static const Ids none;
    return none;
}

} // namespace DB

/*
 * Keeps the player's equipment in two forms: stacks in the bag, one for each kind with a count,
 * and single pieces, each bound to a card's place and slot. Two server messages fill them through
 * putStack and putPiece, and the screens are told afterwards. What is worn where is recorded in
 * state_.worn; the key of a piece is made of its base id and its place, so a lookup by place asks
 * there for the id first. Getters return pointers into the two maps. A cache of table rows finds
 * the lowest rank of each equipment class.
 */
#include "game/DBManager/dbHandlers/BagEquipHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "names/tables/EquipDataBase.h"

#include <algorithm>

namespace DB {

void BagEquipHandler::reset()
{
    // The cast assigns only the inherited selection, not the whole handler. lowestRanks_ stays, as
    // it comes from the table and not from the player.
    static_cast<EquipSelection&>(*this) = {};
    state_ = {};
}

// Stacks

BagEquip* BagEquipHandler::getEquipByGuid(unsigned id)
{
    // The id of a stack is its base id, as putStack stores it. The pointer is good only until the
    // next putStack for that kind, which erases the old stack.
    const auto found = state_.stacks.find(id);
    return found != state_.stacks.end() ? &found->second : nullptr;
}

BagEquip* BagEquipHandler::stackAt(StackList& list, unsigned index)
{
    // Sorted on the first access after a change: a message that puts fifty stacks costs one sort,
    // not fifty.
    if (!list.isSorted)
        sort(list.ids, Order::Bag);
    list.isSorted = true;
    return index < list.ids.size() ? getEquipByGuid(list.ids[index]) : nullptr;
}

// Unlike getBagEquipByIndex, this also records in state_.isExchange whether the stack has slot 0.
// A missing stack leaves the old value.
BagEquip* BagEquipHandler::getBagEquipmByIndex(unsigned index)
{
    BagEquip* stack = getBagEquipByIndex(index);
    if (stack)
        state_.isExchange = stack->slot == 0;
    return stack;
}

// Stacks, of which there is one for each kind. What lies in the bag is not worn, whoever wears a piece of it.
unsigned BagEquipHandler::getEquipCountByBaseId(unsigned baseId, bool)
{
    // So the answer is 0 or 1, even for a stack of twelve.
    return static_cast<unsigned>(state_.stacks.count(baseId));
}

unsigned BagEquipHandler::getEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids)
{
    unsigned count = 0;
    for (const auto& [id, stack] : state_.stacks)
        if (stack.getResData().equipClass() == equipClass && (!onlyUnworn || stack.slot == 0)) {
            // Adds up the pieces but lists each stack once: stacks of 3 and 5 give 8 and two ids.
            // The ids are added to whatever the caller's list already holds.
            count += stack.count;
            if (ids)
                ids->push_back(id);
        }
    return count;
}

EquipPlace BagEquipHandler::getEquipPlace(unsigned id)
{
    return state_.stacks.contains(id) ? state_.worn.getEquipPlace(id) : EquipPlace();
}

// The count replaces the old one; 0 removes the stack.
void BagEquipHandler::putStack(unsigned baseId, unsigned count)
{
    if (baseId == 0)
        return;
    // Kind 1 is listed under equips, every other kind under formulas.
    StackList& list = EquipDataBase::find(baseId).kind() == 1 ? state_.equips : state_.formulas;
    // The old entry goes from both the list and the map first. Otherwise the id would be listed
    // twice, and emplace would keep the old count.
    std::erase(list.ids, baseId);
    state_.stacks.erase(baseId);
    list.isSorted = false;
    if (count == 0)
        return;
    state_.stacks.emplace(baseId, BagEquip(baseId, baseId, count));
    list.ids.push_back(baseId);
}

bool BagEquipHandler::onSvrSynNoneEquipItems(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Kinds that the message does not name keep their stacks.
    for (const Json::Value& item : Fields(answer).list("items"))
        putStack(Fields(item).get<unsigned>("equipId"), Fields(item).get<unsigned>("count"));
    notify(EquipArrived);
    return true;
}

// Pieces

BagEquip* BagEquipHandler::getFightEquipByGuid(const std::string& key)
{
    const auto found = state_.pieces.find(key);
    return found != state_.pieces.end() ? &found->second : nullptr;
}

BagEquip* BagEquipHandler::getViewedEquip()
{
    const View& view = viewedEquip();
    // Place 0 means that a stack in the bag is viewed, not a worn piece.
    if (view.cardPlace == 0)
        return getEquipByGuid(view.baseId);
    // Another one may be worn there by now.
    BagEquip* piece = getFightEquipByPlace(view.cardPlace, view.slot);
    return piece && piece->getBaseId() == view.baseId ? piece : nullptr;
}

BagEquip* BagEquipHandler::getBagFightEquipmByIndex(unsigned index)
{
    return index < state_.pieceKeys.size() ? getFightEquipByGuid(state_.pieceKeys[index]) : nullptr;
}

BagEquip* BagEquipHandler::getFightEquipByPlace(unsigned char cardPlace, unsigned char slot)
{
    const EquipPlace place{ cardPlace, slot };
    return getFightEquipByGuid(PieceName{ state_.worn.getEquipByPlace(place), place }.text());
}

BagEquip* BagEquipHandler::getEquipByPlace(unsigned char cardPlace, unsigned char slot)
{
    // Gives the bag's stack of the kind worn there, not the worn piece; that is
    // getFightEquipByPlace.
    return getEquipByGuid(state_.worn.getEquipByPlace({ cardPlace, slot }));
}

EquipPlace BagEquipHandler::getFightEquipPlace(const std::string& key)
{
    return state_.pieces.contains(key) ? state_.worn.getFightEquipPlace(key) : EquipPlace();
}

unsigned BagEquipHandler::getFightEquipCountByBaseId(unsigned baseId, bool onlyUnworn)
{
    // Pieces taken off stay in the map, so without onlyUnworn both sorts are counted.
    return static_cast<unsigned>(std::ranges::count_if(state_.pieces, [&](const auto& each) {
        return each.second.getBaseId() == baseId && !(onlyUnworn && hasFightEquiped(each.first));
    }));
}

unsigned BagEquipHandler::getFightEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids)
{
    unsigned count = 0;
    for (const auto& [key, piece] : state_.pieces)
        if (piece.getResData().equipClass() == equipClass && !(onlyUnworn && hasFightEquiped(key))) {
            ++count;
            if (ids)
                ids->push_back(piece.getBaseId());
        }
    return count;
}

unsigned char BagEquipHandler::getMinEquipLevel(unsigned char cardPlace)
{
    // 255 is the largest value of the type, so the first slot always replaces it or equals it.
    // Levels 5, 3 and 8 give 3.
    unsigned char lowest = 255;
    for (unsigned char slot = 1; slot <= EquipPlace::slots; ++slot)
        lowest =
            std::min(lowest, EquipDataBase::find(state_.worn.getEquipByPlace({ cardPlace, slot })).level());
    return lowest;
}

// Returns false only for base id 0, which tells the caller to leave the worn places alone.
bool BagEquipHandler::putPiece(unsigned baseId, EquipPlace place, bool isTakenOff)
{
    if (baseId == 0)
        return false;
    const std::string key = PieceName{ baseId, place }.text();
    const BagEquip piece(baseId, baseId, 1, place.place, place.slot);
    std::erase(state_.pieceKeys, key); // it may be told twice
    // Must come before the piece is stored below, or the test would find every piece known.
    if (isTakenOff && state_.pieces.contains(key))
        state_.worn.takeDownEquip(key);
    // Only pieces put on, and only real equipment, can be reached by index. One taken off loses
    // its key but remains in the map.
    if (!isTakenOff && piece.isEquip())
        state_.pieceKeys.push_back(key);
    state_.pieces[key] = piece;
    return true;
}

bool BagEquipHandler::onSvrSynEquipItems(unsigned code, Json::Value* answer)
{
    static constexpr int takenOff = 2;

    if (code != 0)
        return false;
    const Fields fields(answer);
    const int type = fields.get<int>("type");
    // Holds the pieces of the latest message only, whereas new special items pile up from message
    // to message.
    state_.newPieces.clear();
    for (const Json::Value& item : fields.list("equipItems")) {
        const Fields piece(item);
        const EquipPlace place{ piece.get<unsigned char>("place"), piece.get<unsigned char>("below") };
        const auto baseId = piece.get<unsigned>("equipId");
        state_.newPieces.push_back({ place.place, place.slot, baseId });
        // Types below 2 also mark the place as worn. Type 2 has already been cleared in putPiece,
        // and higher types only store the piece.
        if (putPiece(baseId, place, type == takenOff) && type < takenOff)
            state_.worn.takeOnEquip(baseId, place);
    }
    markChanged();
    notify(EquipArrived);
    return true;
}

const std::vector<stNewEquipItems>& BagEquipHandler::getNewNoneEquipItems() const
{
    // Static because a reference is returned; the list is always empty.
    static const std::vector<stNewEquipItems> none;
    return none;
}

static stNewSpecialItems specialItemOf(const Fields& fields)
{
    return { ThingKind::SpecialItem, fields.get<unsigned>("specialId"), fields.get<unsigned>("count") };
}

bool BagEquipHandler::onSvrSynSpecialItems(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto items = Base::recordsOf(Fields(answer).list("specialItems"), specialItemOf);
    state_.newSpecialItems.insert(state_.newSpecialItems.end(), items.begin(), items.end());
    notify(SpecialItemsArrived);
    return true;
}

// The table

EquipDataBase BagEquipHandler::getMinRankEquipData(unsigned equipClass)
{
    // The first call goes through the whole table once and keeps one row for each class. Ranks 3,
    // 1, 2 leave the row of rank 1, and of equal ranks the first stays. Class 0 or an unknown
    // class gives an empty row.
    if (lowestRanks_.empty())
        for (const EquipDataBase row : EquipDataBase::all())
            if (EquipDataBase& lowest = lowestRanks_[row.equipClass()]; !lowest || row.rank() < lowest.rank())
                lowest = row;
    const auto found = equipClass != 0 ? lowestRanks_.find(equipClass) : lowestRanks_.end();
    return found != lowestRanks_.end() ? found->second : EquipDataBase();
}

std::string BagEquipHandler::getEquipNameByClass(unsigned equipClass)
{
    const EquipDataBase row = getMinRankEquipData(equipClass);
    return row ? text(row.nameId()) : std::string();
}

REGISTER_HANDLER(10, BagEquipHandler)

} // namespace DB

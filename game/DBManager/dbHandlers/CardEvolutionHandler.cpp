/*
 * Runs the synthesis of star stones, from choosing the material to booking the result. Stones
 * picked by putIn wait in flying_ until popFrontToMaterial adds them to their slot, so available
 * counts and needed weight take both places into account. The request is sent only when nothing is
 * flying, and its answer takes the sent stones off the owned ones. Lists from the server, also
 * after an evolution, replace the owned counts, and slots that are no longer covered are emptied.
 */
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/CardMessages.h"
#include "names/VarnUI.h"
#include "names/tables/CardStarParamDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>

namespace DB {

static CardEvolutionHandler::Level levelOf(const StarStone& stone)
{
    return stone.getResData().level();
}

static unsigned weightOf(CardEvolutionHandler::Level level)
{
    return CardStarParamDataBase::find(level).weight();
}

// A share of the weight that a synthesis needs, cut to four places; the smallest stone counts for something.
static float rateOf(unsigned weight, unsigned needed)
{
    static constexpr float places = 10000;
    // Keeps the division from a zero divisor, and leaves no weight at exactly 0 instead of lifting
    // it to the lower bound.
    if (weight == 0 || needed == 0)
        return 0;
    const float rate = static_cast<float>(weight) / static_cast<float>(needed);
    // 1 of 3 becomes 0.3333, 5 of 4 is capped at 1, and 1 of 50000 would be cut to 0 but is lifted
    // to 0.0001.
    return std::clamp(
        static_cast<float>(static_cast<int>(std::min(rate, 1.0f) * places)) / places, 1 / places, 1.0f);
}

// Says in the log what is wrong with the stones, and goes on.
static bool expect(bool holds, const char* otherwise)
{
    if (!holds)
        engine::log(engine::LogLevel::Error, "%s", otherwise);
    // Passed back so that a caller can log and branch in one expression.
    return holds;
}

void CardEvolutionHandler::registerProtocalPair()
{
    on("card.starStoneList", &CardEvolutionHandler::onSvrSynStarStonesList);
    on("card.syntheticStarStone", &CardEvolutionHandler::onSvrSyntheticResult);
    on("card.evolution", &CardEvolutionHandler::onSvrEvolutionResult);
    onSuccess("card.uninstallStarStone", StarStoneTakenOut, StarStoneRefused);
}

void CardEvolutionHandler::onPageOpens(int page)
{
    keepOn({ UI::PageCardStarStone }, page, slots_);
    keepOn({ UI::PageCardStarStone }, page, flying_);
}

// What was chosen may be spent.
void CardEvolutionHandler::askAnew()
{
    if (!requests().hasLost())
        return;
    // Slots and queue are cleared together, because a flying stone needs the slot that was
    // reserved for it.
    slots_ = {};
    flying_.clear();
}

void CardEvolutionHandler::reset()
{
    stones_.clear();
    slots_ = {};
    flying_.clear();
    targetLevel_ = firstTarget;
    listReceived_ = false;
}

// Owned stones

void CardEvolutionHandler::initStarStoneMap()
{
    stones_.clear();
    // Each star stone of the table gets an entry with count 0, so later updates only have to set
    // counts.
    for (const SpecialItemDataBase row : SpecialItemDataBase::all())
        if (row.category() == SpecialItem::starStone)
            stones_.try_emplace(row.id(), row.id(), 0);
}

void CardEvolutionHandler::checkStarStoneMap()
{
    // reset leaves the map empty, and the next access fills it again from the table.
    if (stones_.empty())
        initStarStoneMap();
}

StarStone* CardEvolutionHandler::getStarStoneById(unsigned short id)
{
    checkStarStoneMap();
    const auto found = stones_.find(id);
    return found != stones_.end() ? &found->second : nullptr;
}

StarStone* CardEvolutionHandler::getStarStoneByStarLevel(Level level)
{
    checkStarStoneMap();
    // A stone the player has none of is still found, with count 0; null means that no star stone
    // has this level.
    const auto found =
        std::ranges::find_if(stones_, [level](auto& each) { return levelOf(each.second) == level; });
    return found != stones_.end() ? &found->second : nullptr;
}

void CardEvolutionHandler::setStarStoneCount(StarStone& stone, unsigned count)
{
    stone.count = count;
    // A slot that holds more than is owned is emptied, not reduced: with 5 in it and 3 owned it
    // becomes free, with 3 in it and 3 owned it stays.
    for (auto& slot : slots_)
        if (slot && levelOf(*slot) == levelOf(stone) && slot->count > count)
            slot.reset();
}

void CardEvolutionHandler::updateStarStoneList(const Json::Value& list)
{
    checkStarStoneMap();
    std::map<unsigned short, unsigned> counts;
    for (const Json::Value& stone : Base::listOf(list))
        counts[Fields(stone).get<unsigned short>("itemId")] = Fields(stone).get<unsigned>("count");
    // operator[] gives 0 for an id the server did not name, so a stone missing from the list
    // counts as used up.
    for (auto& [id, stone] : stones_)
        setStarStoneCount(stone, counts[id]);
}

bool CardEvolutionHandler::onSvrSynStarStonesList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    listReceived_ = true;
    updateStarStoneList(Fields(answer)["starStones"]);
    notify(StarStonesArrived);
    notify(StarStoneBadge);
    return true;
}

bool CardEvolutionHandler::onSvrEvolutionResult(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    updateStarStoneList(Fields(answer)["starStones"]);
    notify(CardEvolved);
    return true;
}

void CardEvolutionHandler::onRequestUninstallStarStone(unsigned cardId)
{
    request("card.uninstallStarStone", { { "autoId", cardId } });
}

// Material

void CardEvolutionHandler::setTargetStarLevel(Level level)
{
    engine::log(engine::LogLevel::Debug, "----------setTargetStarLevel() uStarLevel=%d", level);
    // Setting the same level again keeps the chosen material. Another level drops it, because the
    // needed weight and the levels allowed as material depend on the target.
    if (level == targetLevel_)
        return;
    targetLevel_ = level;
    slots_ = {};
    flying_.clear();
}

const StarStone* CardEvolutionHandler::getMaterialStoneByIndex(unsigned char slot) const
{
    return slot < slotCount && slots_[slot] ? &*slots_[slot] : nullptr;
}

unsigned char CardEvolutionHandler::getMaterialIndexByStarLevel(Level level) const
{
    // If no slot holds the level, the result is slotCount. getMaterialStoneByIndex turns that into
    // null, so the index can be passed on unchecked.
    const auto found =
        std::ranges::find_if(slots_, [level](const auto& slot) { return slot && levelOf(*slot) == level; });
    return static_cast<unsigned char>(found - slots_.begin());
}

const StarStone* CardEvolutionHandler::getMaterialStoneByStarLevel(Level level) const
{
    return getMaterialStoneByIndex(getMaterialIndexByStarLevel(level));
}

unsigned CardEvolutionHandler::getMaterialCount(Level level) const
{
    const StarStone* stone = getMaterialStoneByStarLevel(level);
    return stone ? stone->count : 0;
}

unsigned CardEvolutionHandler::usedSlots() const
{
    // Also counts a slot with count 0, which putIn has reserved for stones that are still flying.
    return static_cast<unsigned>(
        std::ranges::count_if(slots_, [](const auto& slot) { return slot.has_value(); }));
}

unsigned CardEvolutionHandler::flyingCount(Level level) const
{
    unsigned count = 0;
    for (const FlyStoneInfo& stone : flying_)
        if (stone.starLevel == level)
            count += stone.count;
    return count;
}

unsigned CardEvolutionHandler::getAvailableStoneCount(Level level)
{
    const StarStone* stone = getStarStoneByStarLevel(level);
    const unsigned owned = stone ? stone->count : 0;
    const unsigned used = getMaterialCount(level) + flyingCount(level);
    // With 10 owned, 4 in a slot and 3 flying, 3 are left. The check comes first because the
    // unsigned difference would wrap around below 0.
    return expect(owned >= used, "星石可用数量不正确") ? owned - used : 0;
}

bool CardEvolutionHandler::isAbleToAddMaterial(Level level)
{
    // The rate includes flying stones, so nothing more is accepted once those on their way
    // complete it.
    if (getAvailableStoneCount(level) == 0 || level >= targetLevel_ || getSuccessRate(true) >= 1)
        return false;
    // A level that already has a slot can grow there; a new one needs a free slot.
    return getMaterialStoneByStarLevel(level) || usedSlots() < slotCount;
}

bool CardEvolutionHandler::isAbleToRemoveMaterial(Level level) const
{
    // Refused while stones of this level are flying, since emptying the slot would free it and
    // leave them without a place.
    return getMaterialCount(level) > 0 && flyingCount(level) == 0;
}

int CardEvolutionHandler::alterMaterialCount(Level level, int delta)
{
    // Returns the change that was really made, with its sign: -5 on a slot with 3 stones gives -3.
    return delta < 0 ? -static_cast<int>(takeOut(level, static_cast<unsigned>(-delta)))
                     : static_cast<int>(putIn(level, static_cast<unsigned>(delta)));
}

unsigned CardEvolutionHandler::takeOut(Level level, unsigned count)
{
    const unsigned char index = getMaterialIndexByStarLevel(level);
    if (!expect(index < slotCount, "没有材料,只能添加材料"))
        return 0;
    auto& slot = slots_[index];
    const unsigned change = std::min(count, slot->count);
    slot->count -= change;
    // An empty slot is given up, so that another level can take it.
    if (slot->count == 0)
        slot.reset();
    return change;
}

unsigned CardEvolutionHandler::putIn(Level level, unsigned count)
{
    const StarStone* owned = getStarStoneByStarLevel(level);
    if (!owned)
        return 0;
    // The smallest of wish, stock and need counts: of 10 wanted, with 6 available and 4 needed, 4
    // go in.
    const unsigned change = std::min({ count, getAvailableStoneCount(level), getNeedStarStoneCount(*owned) });
    if (change == 0)
        return 0;
    // The slot is reserved with count 0 before the stones are queued. Without this,
    // popFrontToMaterial would find no slot for them, or another level could have taken it
    // meanwhile.
    if (!getMaterialStoneByStarLevel(level)) {
        const auto free = std::ranges::find_if(slots_, [](const auto& slot) { return !slot; });
        if (free == slots_.end())
            return 0;
        *free = StarStone(owned->getId(), 0);
    }
    pushToMaterialDeque(level, change);
    return change;
}

void CardEvolutionHandler::pushToMaterialDeque(Level level, unsigned count)
{
    // Capped by the stock here too; for a call from putIn, which has already done so, this changes
    // nothing.
    flying_.push_back({ level, std::min(count, getAvailableStoneCount(level)) });
}

void CardEvolutionHandler::popFrontToMaterial()
{
    if (flying_.empty())
        return;
    const FlyStoneInfo stone = flying_.front();
    flying_.pop_front();
    // Stones whose slot is gone are logged and dropped from the queue. They stay owned, because
    // choosing material does not lower the owned count.
    if (const unsigned char index = getMaterialIndexByStarLevel(stone.starLevel);
        expect(index < slotCount, "还有未处理的材料星石"))
        slots_[index]->count += stone.count;
}

void CardEvolutionHandler::clearDeque()
{
    // Ends in any case, as each call removes one entry even if it finds no slot for it.
    while (!flying_.empty())
        popFrontToMaterial();
}

// Weights

unsigned CardEvolutionHandler::getTotalMaterialWeight(bool flying) const
{
    unsigned weight = 0;
    for (const auto& slot : slots_)
        if (slot)
            weight += weightOf(levelOf(*slot)) * slot->count;
    // Two stones of weight 3 in a slot and one flying give 6 without this part and 9 with it.
    if (flying)
        for (const FlyStoneInfo& stone : flying_)
            weight += weightOf(stone.starLevel) * stone.count;
    return weight;
}

float CardEvolutionHandler::getSuccessRate(bool flying) const
{
    return rateOf(getTotalMaterialWeight(flying), weightOf(targetLevel_));
}

float CardEvolutionHandler::getStarStoneOfferSuccessRate(Level level) const
{
    // The share of one single stone, whatever is already in the slots.
    return rateOf(weightOf(level), weightOf(targetLevel_));
}

unsigned CardEvolutionHandler::getNeedStarStoneCount(const StarStone& stone) const
{
    const unsigned needed = weightOf(targetLevel_);
    const unsigned there = getTotalMaterialWeight(true);
    const unsigned each = weightOf(levelOf(stone));
    // Rounds up: 10 missing at 4 each give (10 + 3) / 4 = 3 stones. The conditions keep the
    // unsigned difference from wrapping and the divisor from being 0.
    return there < needed && each != 0 ? (needed - there + each - 1) / each : 0;
}

// Synthesis

void CardEvolutionHandler::requestSyntheticStarStone(bool buy)
{
    // Flying stones are not yet in the slot counts and would be missing from the request. Empty
    // slots are allowed only when buying.
    if (!flying_.empty() || (!buy && usedSlots() == 0))
        return;
    Json::Value material(Json::arrayValue);
    for (const auto& slot : slots_)
        if (slot) {
            Json::Value stone;
            stone["itemId"] = static_cast<int>(slot->getId());
            stone["count"] = slot->count;
            material.append(stone);
        }
    request("card.syntheticStarStone",
        { { "starStoneLevel", targetLevel_ }, { "type", buy ? 1 : 0 }, { "material", material } });
}

// What was sent; the slots may hold something for another stone by now.
void CardEvolutionHandler::spendMaterial()
{
    if (asked().get<Level>("starStoneLevel") == targetLevel_) {
        slots_ = {};
        flying_.clear();
    }
    for (const Json::Value& stone : asked().list("material")) {
        StarStone* owned = getStarStoneById(Fields(stone).get<unsigned short>("itemId"));
        if (!expect(owned, "没有材料对应的星石"))
            continue;
        const auto count = Fields(stone).get<unsigned>("count");
        expect(count <= owned->count, "材料数量不正确,超过了玩家拥有的星石数量");
        // With 3 owned and 5 sent, 0 remain after the log entry. Going through setStarStoneCount
        // also empties a slot that the rest no longer covers.
        setStarStoneCount(*owned, owned->count - std::min(owned->count, count));
    }
}

bool CardEvolutionHandler::onSvrSyntheticResult(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // Comes before the result is read, so the material is spent when the synthesis fails too; only
    // an answer with an error code or no body leaves it untouched.
    spendMaterial();
    const bool isMade = Fields(answer).get<bool>("result");
    // The target stone is checked only after a success. If it is missing, that is logged and no
    // message goes out, but the answer still counts as handled.
    if (!isMade || expect(getTargetStarStone(), "没有目标等级的星石!!"))
        notify(isMade ? StarStoneMade : StarStoneFailed);
    return true;
}

REGISTER_HANDLER(6, CardEvolutionHandler)

} // namespace DB

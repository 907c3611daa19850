/*
 * Improves cards by upgrade, evolution, advance, reincarnation and merging, and keeps their reborn
 * skills and inherited attributes. A recommend method filters cards_ through cardsWhere, ranks the
 * result and stores it for the chooser. A request method then sends the card at work, with its
 * material where the route takes any, and where cards were spent the answer's handler removes them
 * before it notifies. Choices live in upgrade_, advance_ and reborn_, which the locking and page
 * code of the same class also edits, so a stored choice can shrink between two calls. The card at
 * work has to be set first.
 */
#include "game/DBManager/dbHandlers/CardInfoHandler.h"
#include "game/DBManager/dbHandlers/CardRank.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/SortByRank.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/CardLevelDataBase.h"
#include "names/tables/ReincarnationDataBase.h"

#include <algorithm>
#include <tuple>

namespace DB {

static constexpr int materialSlots = ReincarnationDataBase::getBaseIDByIndexCount;

// Requests and answers name cards as "autoId1", "autoId2" and so on; the first is the one at work.
static std::string cardKey(std::size_t number)
{
    return "autoId" + std::to_string(number);
}

static Json::Value cardsBody(unsigned cardId, const CardList& material)
{
    Json::Value body;
    body[cardKey(1)] = cardId;
    for (std::size_t i = 0; i < material.size(); ++i)
        body[cardKey(i + 2)] = material[i]->autoId;
    return body;
}

void CardInfoHandler::registerImprovementRoutes()
{
    on("card.upgrade", &CardInfoHandler::onSvrSynCardStrength);
    on("card.evolution", &CardInfoHandler::OnSvrSynCardEvolutin);
    on("card.advance", &CardInfoHandler::onSvrCardAdvance);
    on("card.changes", &CardInfoHandler::onSvrSynCardReincarnation);
    on("card.rebirth", &CardInfoHandler::onSvrTweleRebornMaterial);
    on("card.unrebirth", &CardInfoHandler::onSvrTweleRebornMaterialUnload);
    on("card.refreshCardRebornSkill", &CardInfoHandler::onSvrRefreshRebornSkill);
    onSuccess("card.saveCardRebornSkill", RebornSkillSaved);
    on("card.inheritList", &CardInfoHandler::onSvrInheritList);
    on("card.synCardInherit", &CardInfoHandler::onSvrSynCardInherit);
}

// Starts at 2 because autoId1 is the card that was improved and has to stay. An id that isn't in
// the collection makes removeCardByGuid return early, so a card removed before does no harm.
void CardInfoHandler::removeSpentCards(const Json::Value* answer)
{
    const Fields ids = Fields(answer).object("cardId");
    for (std::size_t number = 2; number <= materialSlots + 1; ++number)
        removeCardByGuid(ids.get<unsigned>(cardKey(number).c_str()));
}

template <class Wanted> CardList CardInfoHandler::cardsWhere(Wanted wanted) const
{
    CardList list;
    for (const auto& [id, card] : cards_)
        if (wanted(*card))
            list.push_back(card);
    return list;
}

// Ranks for the lists. The best cards first, or the least worth keeping.
static auto bestFirst(const CardInfo& card)
{
    // Tuples compare from left to right, so a later value counts where the earlier ones tie:
    // quality 5 at level 1 goes before quality 4 at level 80.
    return std::tuple(descending(card.getQulity()), descending(card.getStarLevel()),
        descending(card.getLevel()), descending(card.getBaseId()));
}

static auto cheapestFirst(const CardInfo& card)
{
    return std::tuple(card.getQulity(), card.getStarLevel(), card.getLevel(), card.getBaseId());
}

// Proposals for the card chooser

// The card at work, then every other hero, the line-up first.
void CardInfoHandler::proposeToImprove(unsigned currentId)
{
    // The card at work is kept out of the filter because it is put in front after the ranking;
    // otherwise it would be listed twice.
    CardList cards = cardsWhere(
        [&](const CardInfo& card) { return card.isHero() && !card.hidden && card.autoId != currentId; });
    Base::sortByRank(
        cards, [this](const CardPtr& card) { return std::tuple(placeRank(*this, *card), bestFirst(*card)); });
    if (CardInfo* current = GetCardInfoByID(currentId))
        cards.insert(cards.begin(), current);
    proposed_ = std::move(cards);
}

void CardInfoHandler::recommendUpgradeHeroCard()
{
    proposeToImprove(atWork(UI::PageCardStrength));
}

void CardInfoHandler::recommendEvolutionCards()
{
    proposeToImprove(atWork(UI::PageCardEvolution));
}

// Depends on selectedPlace_, so the place has to be selected before this is called. Another card
// of the hero who stands there is offered too, since it would replace him.
void CardInfoHandler::recommendFightCard()
{
    proposed_ = cardsWhere([this](const CardInfo& card) { return mayTakeSelectedPlace(card); });
    Base::sortByRank(proposed_.list(), [](const CardPtr& card) { return bestFirst(*card); });
}

void CardInfoHandler::recommendAdvanceHeroCard()
{
    proposed_ = cardsWhere([](const CardInfo& card) {
        return card.isHero() && !card.hidden && card.getQulity() != highestQuality;
    });
    // False sorts before true, hence the negations: the card at work leads, then the line-up, then
    // cards that could advance right now.
    Base::sortByRank(proposed_.list(), [this](const CardPtr& card) {
        return std::tuple(card->autoId != getCurAdvanceCardGuid(), !isFightCard(card->autoId),
            !CanAdvanceCard(card.get()), descending(card->getQulity()), card->getBaseId(),
            descending(card->getLevel()));
    });
}

void CardInfoHandler::recommendRebornCards()
{
    proposed_ = cardsWhere([this](const CardInfo& card) {
        return card.isHero() && !card.hidden && card.changes < mostRebirths
            && card.autoId != getTargetRebornCardGuid() && card.getRebornData();
    });
    Base::sortByRank(proposed_.list(), [this](const CardPtr& card) {
        const bool able = canReincarnation(*card);
        const bool ready = able && hasEnoughRebornMaterial(card.get());
        // Within one place rank, ready cards lead, then those that are able but short of material,
        // then the others. Able cards share one default last key, so quality and level don't order
        // them; the rest are ranked best first.
        return std::tuple(
            placeRank(*this, *card), !able, !ready, able ? decltype(bestFirst(*card))() : bestFirst(*card));
    });
    if (CardInfo* target = GetCardInfoByID(getTargetRebornCardGuid());
        target && target->changes < mostRebirths)
        proposed_.list().insert(proposed_.list().begin(), target);
}

void CardInfoHandler::rebornReplaceBig()
{
    proposed_ =
        cardsWhere([](const CardInfo& card) { return card.isHero() && !card.hidden && card.changes > 0; });
    Base::sortByRank(proposed_.list(), [this](const CardPtr& card) {
        return std::tuple(card->autoId != getTweleMainId(), !isFightCard(card->autoId),
            descending(static_cast<long long>(card->rebirthCards.size())), descending(card->changes));
    });
}

void CardInfoHandler::rebornReplaceMaterial(unsigned)
{
    // The main card takes better cards as it goes on: one more quality every three reincarnations.
    static constexpr int stagesPerQuality = 3;
    const CardInfo* mainCard = GetCardInfoByID(getTweleMainId());
    // Whole division makes the steps: 0 to 2 reincarnations allow quality 1, 3 to 5 allow quality
    // 2, and 6 allows quality 3. Without a main card the limit is 1.
    const unsigned allowed = mainCard ? mainCard->changes / stagesPerQuality + 1u : 1u;
    const auto lies = [this](unsigned cardId) {
        return std::ranges::find(getCurIconInfo(), static_cast<int>(cardId)) != getCurIconInfo().end();
    };
    proposed_ = cardsWhere([&](const CardInfo& card) {
        return card.isHero() && &card != mainCard && isSpare(card) && card.getQulity() <= allowed
            && !lies(card.autoId);
    });
    // The minus puts the highest sum first. The cast has to come before it, as negating an
    // unsigned value would wrap around instead of going below zero.
    Base::sortByRank(
        proposed_.list(), [](const CardPtr& card) { return -static_cast<long long>(card->cardBattleSum); });
}

// Upgrade

unsigned CardInfoHandler::getExpCardProvided(CardInfo& card)
{
    // A card that isn't a hero gives just its own value. A hero adds that of his level's row, so
    // 100 of his own and 50 for the level make 150; if his level has no row he gives 0, not 100.
    const unsigned own = card.getResData().materialExp();
    if (!card.isHero())
        return own;
    const CardLevelDataBase level = CardLevelDataBase::find(card.getLevel());
    return level ? own + level.materialExp() : 0;
}

void CardInfoHandler::recommendUpgradeMaterial()
{
    static constexpr unsigned experienceCard = 2;
    // One filter feeds two lists: whatever may strengthen becomes the upgrade proposal, and the
    // heroes among it become resolvable_. The copy is needed because the two are ranked
    // differently.
    CardList all = cardsWhere([&](const CardInfo& card) { return mayStrengthen(card); });
    CardList heroes = all;
    std::erase_if(heroes, [](const CardPtr& card) { return !card->isHero(); });

    Base::sortByRank(all, [this](const CardPtr& card) {
        return std::tuple(card->getType() != experienceCard, getExpCardProvided(*card), cheapestFirst(*card));
    });
    Base::sortByRank(heroes, [this](const CardPtr& card) {
        return std::tuple(card->getQulity(), card->getStarLevel(), card->getLevel(),
            descending(getExpCardProvided(*card)), card->getBaseId());
    });
    upgrade_.proposed = std::move(all);
    resolvable_ = std::move(heroes);
}

// Whoever was locked, merged or sent to fight since he was chosen is none any more.
CardList& CardInfoHandler::getUpgradeMaterialList()
{
    CardList& material = upgrade_.material.list();
    // Erases from the stored list itself, so a card dropped here stays dropped even if it becomes
    // fit again. requestCardStrength relies on this to send nothing when no fit card is left.
    std::erase_if(material, [this](const CardPtr& card) { return !mayStrengthen(*card); });
    return material;
}

void CardInfoHandler::requestCardStrength()
{
    const unsigned target = atWork(UI::PageCardStrength);
    if (const CardList& material = getUpgradeMaterialList(); !material.empty() && GetCardInfoByID(target))
        request("card.upgrade", cardsBody(target, material));
}

bool CardInfoHandler::onSvrSynCardStrength(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    fields.read("addExp", upgrade_.addExp).read("critRate", upgrade_.critRate);
    fields.read("skipLevel", upgrade_.skipLevel);
    removeSpentCards(answer); // what was chosen since, perhaps for another one, stays
    // The target is read from the request that was sent, under autoId1, because the page may have
    // moved on to another card while the answer was under way.
    const CardInfo* card = GetCardInfoByID(asked().get<unsigned>(cardKey(1).c_str()));
    if (!card)
        return false;
    // Place and level travel in one number: place 3 at level 25 gives 253, so the last digit is
    // the place as long as places stay below 10. A card outside the line-up has place 0 and takes
    // the other branch.
    if (const int place = GetCardFightPlace(card->autoId))
        notify(CardUpgraded, place + card->getLevel() * 10, 100);
    else
        notify(CardUpgraded);
    notify(CardImproved);
    return true;
}

CardInfo* CardInfoHandler::getUpgradeSkillMaterialCard(unsigned cardId)
{
    const CardInfo* target = GetCardInfoByID(cardId);
    auto* skills = peer<CardSkillHandler>();
    if (!target || !skills || skills->hasMaxSkillLevel(cardId))
        return nullptr;
    CardList same = cardsWhere([&](const CardInfo& card) {
        return card.getBaseId() == target->getBaseId() && &card != target && !isFightCard(card.autoId);
    });
    Base::sortByRank(
        same, [](const CardPtr& card) { return std::tuple(card->getLevel(), card->getStarLevel()); });
    // The local list goes away on return, but cards_ still holds the card, so the pointer is good
    // until that card is removed.
    return same.empty() ? nullptr : same.front().get();
}

// Evolution

void CardInfoHandler::recommendEvolutionMaterial(CardInfo* target)
{
    evolution_.proposed =
        cardsWhere([&](const CardInfo& card) { return card.isHero() && &card != target && isSpare(card); });
    Base::sortByRank(evolution_.proposed.list(), [](const CardPtr& card) {
        return std::tuple(descending(card->getQulity()), descending(card->getStarLevel()), card->getLevel(),
            card->getBaseId());
    });
}

void CardInfoHandler::requestCardEvolution()
{
    const unsigned target = atWork(UI::PageCardEvolution);
    if (GetCardInfoByID(target))
        request("card.evolution", { { "autoId", target } });
}

// The handler of the star stones takes this route over.
bool CardInfoHandler::OnSvrSynCardEvolutin(unsigned code, Json::Value*)
{
    if (code == 0)
        notify(CardEvolved);
    return code == 0;
}

// Advance

unsigned CardInfoHandler::countAdvanceMaterials(const CardInfo& card)
{
    // Spare cards are counted once per base id and then used up. If the card asks for 7, 7 and 9
    // and there are one spare 7 and two spare 9s, the result is 2: the second 7 finds nothing
    // left. Without the countdown one card would fill two slots.
    std::map<unsigned, std::size_t> left; // by base id
    unsigned filled = 0;
    for (const unsigned baseId : card.getAdvanceMaterials()) {
        const auto [kind, isNew] = left.try_emplace(baseId);
        if (isNew)
            kind->second = spareCards(baseId, card.autoId).size();
        if (kind->second > 0) {
            --kind->second;
            ++filled;
        }
    }
    return filled;
}

bool CardInfoHandler::CanAdvanceCard(CardInfo* card)
{
    const std::size_t slots = card ? card->getAdvanceMaterials().size() : 0;
    return slots > 0 && card->getLevel() >= card->getAdvanceLevel() && countAdvanceMaterials(*card) == slots;
}

CardList CardInfoHandler::spareCards(unsigned baseId, unsigned exceptId) const
{
    return cardsWhere([&](const CardInfo& card) {
        return card.getBaseId() == baseId && card.autoId != exceptId && isSpare(card);
    });
}

unsigned CardInfoHandler::onGetCardCountByBaseId(unsigned baseId)
{
    // The card being advanced isn't among the spare ones, so it is added when it is of the kind
    // asked for: three spare copies and the card itself give 4.
    const CardInfo* rising = GetCardInfoByID(getCurAdvanceCardGuid());
    const bool isOfKind = rising && rising->getBaseId() == baseId;
    return static_cast<unsigned>(spareCards(baseId, getCurAdvanceCardGuid()).size()) + isOfKind;
}

bool CardInfoHandler::onGetCardNumByBaseId(unsigned baseId)
{
    // Adds the cheapest spare card of this kind to the chosen material and tells whether there was
    // one. Cards already chosen are struck out first, so with two copies three calls in a row
    // return true, true and false.
    CardList& chosen = advance_.material.list();
    CardList spare = spareCards(baseId, getCurAdvanceCardGuid());
    std::erase_if(spare, [&](const CardPtr& card) { return std::ranges::count(chosen, card) > 0; });
    Base::sortByRank(spare, [](const CardPtr& card) { return cheapestFirst(*card); });
    if (!spare.empty())
        chosen.push_back(spare.front());
    return !spare.empty();
}

void CardInfoHandler::onReuqestCardAdvance()
{
    const unsigned target = getCurAdvanceCardGuid();
    if (GetCardInfoByID(target))
        request("card.advance", cardsBody(target, advance_.material.list()));
}

bool CardInfoHandler::onSvrCardAdvance(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    removeSpentCards(answer);
    notify(CardAdvanced);
    return true;
}

// Reincarnation

static int slotsNeeded(const CardInfo& card)
{
    // Indexed by the reincarnations done so far: 0 asks for two slots, 1 for four, and 2 or more
    // for all of them. The min keeps higher counts inside the table.
    static constexpr int byStage[] = { 2, 4, materialSlots };
    return byStage[std::min<std::size_t>(card.changes, 2)];
}

// A card counts as ready a little earlier: its third reincarnation still asks for four.
static int slotsToBeReady(const CardInfo& card)
{
    return card.changes == 2 ? 4 : slotsNeeded(card);
}

bool CardInfoHandler::canReincarnation(const CardInfo& card) const
{
    return card.isHero() && card.changes < mostRebirths && card.getClientLevel() != 0;
}

// Cards for a slot, the least worth keeping first. What lies in another slot is taken.
CardList CardInfoHandler::rebornCandidates(const CardInfo& target, int slot, const Slots& taken)
{
    // Without a row for the target nothing passes the filter and the list is empty. A card lying
    // in the slot asked about doesn't count as taken, so the present choice can stay among the
    // candidates.
    const ReincarnationDataBase row = target.getRebornData();
    const auto isTaken = [&](unsigned cardId) {
        return std::ranges::any_of(
            taken, [&](const auto& each) { return each.first != slot && each.second == cardId; });
    };
    CardList cards = cardsWhere([&](const CardInfo& card) {
        return row && card.getBaseId() == row.getBaseIDByIndex(slot)
            && card.getLevel() >= row.getLevelLimitByIndex(slot) && &card != &target && isSpare(card)
            && !isTaken(card.autoId);
    });
    Base::sortByRank(cards, [](const CardPtr& card) { return cheapestFirst(*card); });
    return cards;
}

bool CardInfoHandler::recommendRebornMaterialByIndex(const CardInfo& target, int slot, Slots& slots)
{
    // Works on the map it is given, be it the real choice or a trial. Erasing the slot when nobody
    // fits keeps the map's size equal to the number of filled slots, which
    // hasEnoughRebornForMaterial compares.
    const CardList cards = rebornCandidates(target, slot, slots);
    if (cards.empty())
        slots.erase(static_cast<unsigned char>(slot));
    else
        slots[static_cast<unsigned char>(slot)] = cards.front()->autoId;
    return !cards.empty();
}

void CardInfoHandler::setTargetRebornCardGuid(unsigned cardId)
{
    const CardInfo* target = GetCardInfoByID(cardId);
    if (!ENGINE_CHECK(target))
        return;
    atWork_[UI::PageCardReincarnation] = cardId;
    reborn_ = {};
    checkRebornMaterial();
}

void CardInfoHandler::checkRebornMaterial()
{
    const CardInfo* target = GetCardInfoByID(getTargetRebornCardGuid());
    // Goes from the lowest slot up, and a card placed in one is taken for the others, so a card
    // that fits two empty slots lands in the lower one. Choices that still hold are left alone,
    // and without a target nothing changes.
    for (int slot = 0; target && slot < materialSlots; ++slot) {
        const CardInfo* chosen = getRebornMaterialByIndex(static_cast<unsigned char>(slot));
        // It may have been locked or sent to fight since, or the target was reborn and takes others.
        if (!chosen || !isSpare(*chosen)
            || chosen->getBaseId() != target->getRebornData().getBaseIDByIndex(slot))
            recommendRebornMaterialByIndex(*target, slot, reborn_.slots);
    }
}

CardInfo* CardInfoHandler::getRebornMaterialByIndex(unsigned char slot)
{
    // Null means either an empty slot or an id whose card has left the collection.
    // checkRebornMaterial treats both alike and looks for a new card, which is how spent material
    // gets replaced.
    const auto found = reborn_.slots.find(slot);
    return found != reborn_.slots.end() ? GetCardInfoByID(found->second) : nullptr;
}

bool CardInfoHandler::hasEnoughRebornForMaterial(CardInfo* card)
{
    return card && static_cast<int>(reborn_.slots.size()) == slotsNeeded(*card);
}

bool CardInfoHandler::hasEnoughRebornMaterial(CardInfo* card)
{
    // Tries the slots on a map of its own, so asking about a card in a list leaves the player's
    // choice untouched. It stops at the first slot without a candidate; after one reincarnation,
    // slots 0 to 3 must all find a card.
    Slots scratch;
    int slot = 0;
    while (card && slot < slotsToBeReady(*card) && recommendRebornMaterialByIndex(*card, slot, scratch))
        ++slot;
    return card && slot == slotsToBeReady(*card);
}

void CardInfoHandler::recommendRebornReplaceMaterial(unsigned slot)
{
    if (slot >= materialSlots)
        engine::log(engine::LogLevel::Error, "无效的材料位置");
    reborn_.replacedSlot = static_cast<unsigned char>(slot);
    reborn_.replacements = {};
    const CardInfo* target = GetCardInfoByID(getTargetRebornCardGuid());
    CardInfo* current = getRebornMaterialByIndex(reborn_.replacedSlot);
    if (!target || !current)
        return;
    CardList cards = rebornCandidates(*target, static_cast<int>(slot), reborn_.slots);
    // The present card may be among the candidates at any rank. It is taken out and put first so
    // that it shows once and on top.
    std::erase(cards, current);
    cards.insert(cards.begin(), current);
    reborn_.replacements = std::move(cards);
}

bool CardInfoHandler::replaceRebornMaterial(CardInfo& card)
{
    const unsigned char slot = reborn_.replacedSlot;
    if (slot >= materialSlots)
        return false;
    // A card that moves from another slot leaves that one to the next best.
    std::erase_if(reborn_.slots, [&](const auto& each) { return each.second == card.autoId; });
    // If the card lay in slot 2 and goes to slot 0, slot 2 is empty by now and slot 0 is
    // overwritten. The check that follows tries to fill slot 2, perhaps with the card just pushed
    // out of slot 0.
    reborn_.slots[slot] = card.autoId;
    checkRebornMaterial();
    return true;
}

void CardInfoHandler::requestCardReincarnation()
{
    const CardInfo* target = GetCardInfoByID(getTargetRebornCardGuid());
    if (!target)
        return;
    Json::Value body;
    body[cardKey(1)] = target->autoId;
    // The body names every slot, with 0 for one that is empty or not needed yet. On the first
    // reincarnation just autoId2 and autoId3 can carry ids; the rest are 0 even if those slots
    // hold cards.
    for (int slot = 0; slot < materialSlots; ++slot) {
        const CardInfo* material = slot < slotsNeeded(*target)
            ? getRebornMaterialByIndex(static_cast<unsigned char>(slot))
            : nullptr;
        body[cardKey(static_cast<std::size_t>(slot) + 2)] = material ? material->autoId : 0;
    }
    request("card.changes", body);
}

bool CardInfoHandler::onSvrSynCardReincarnation(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    removeSpentCards(answer);
    // Has to follow the removal: the spent ids then find no card, and their slots are offered new
    // material for the target's next stage.
    checkRebornMaterial();
    notify(CardReincarnated);
    return true;
}

// Rebirth

void CardInfoHandler::requestTweleRebornMaterial(unsigned mainId, unsigned materialId, unsigned char slot)
{
    request("card.rebirth",
        { { "mainCardAutoId", mainId }, { "materialAutoId", materialId }, { "rebirthIndex", slot } });
}

void CardInfoHandler::requestTweleRebornMaterialUnload(
    unsigned mainId, unsigned materialId, unsigned char slot)
{
    request("card.unrebirth",
        { { "mainCardAutoId", mainId }, { "materialAutoId", materialId }, { "rebirthIndex", slot } });
}

bool CardInfoHandler::takeRebirth(unsigned code, const Json::Value* answer, int id)
{
    if (code != 0)
        return false;
    // Another main card and another slot may be at work by now.
    Fields(answer).read("materialAutoId", mergedCard_);
    // A merged card stays in cards_ and is merely hidden, which isSpare and the hero lists test
    // for. Taking it out clears the flag and sets the index back to 0.
    if (CardInfo* card = GetCardInfoByID(mergedCard_)) {
        card->hidden = id == RebirthCardPutIn;
        card->rebirthIndex = card->hidden ? asked().get<int>("rebirthIndex") : 0;
    }
    proposeAnew();
    notify(id);
    return true;
}

bool CardInfoHandler::onSvrTweleRebornMaterial(unsigned code, Json::Value* answer)
{
    return takeRebirth(code, answer, RebirthCardPutIn);
}

bool CardInfoHandler::onSvrTweleRebornMaterialUnload(unsigned code, Json::Value* answer)
{
    return takeRebirth(code, answer, RebirthCardTakenOut);
}

// Reborn skills and inherited attributes

void CardInfoHandler::requestRefreshRebornSkill()
{
    const CardInfo* card = GetFightCard(skillPlace_);
    if (card)
        request("card.refreshCardRebornSkill", { { "cardId", card->autoId } });
}

bool CardInfoHandler::onSvrRefreshRebornSkill(unsigned code, Json::Value*)
{
    auto* player = code == 0 ? peer<IPlayerInfoHandler>() : nullptr;
    if (!player)
        return false;
    // With none left the count stays at 0; taking one away would wrap to 255 in an unsigned char.
    if (const int left = player->getFreeRefreshCount())
        player->setFreeRefreshCount(static_cast<unsigned char>(left - 1));
    notify(RebornSkillRefreshed);
    return true;
}

void CardInfoHandler::requestSaveRebornSkill()
{
    const CardInfo* card = GetFightCard(skillPlace_);
    if (card)
        request("card.saveCardRebornSkill", { { "cardId", card->autoId } });
}

bool CardInfoHandler::inherit(const Json::Value& attributes)
{
    // dynamic_cast on a null pointer gives null, so an unknown id and a card that is no hero both
    // end in false.
    auto* hero = dynamic_cast<HeroCardInfo*>(GetCardInfoByID(Fields(attributes).get<unsigned>("autoId")));
    if (!hero)
        return false;
    hero->updateInheritAttr(attributes);
    notify(CardChanged, nullptr, hero);
    return true;
}

bool CardInfoHandler::onSvrInheritList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    for (const Json::Value& attributes : Fields(answer).list("cardInheritList"))
        if (!inherit(attributes))
            engine::log(engine::LogLevel::Error, "继承属性对应的卡牌不存在或者不是英雄卡牌");
    return true;
}

bool CardInfoHandler::onSvrSynCardInherit(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The result of inherit is dropped here: an entry without a hero is passed over without a log
    // line, and the answer still counts as handled.
    for (const Json::Value& attributes : Fields(answer).list("data"))
        inherit(attributes);
    return true;
}

} // namespace DB

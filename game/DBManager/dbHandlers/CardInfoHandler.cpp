/*
 * Keeps the player's card collection and line-up in step with the server. Answers that carry cards
 * go through updateCards to updateCardInfo, which changes or adds a card, seats it in the line-up
 * and marks the order as stale; removeCardByGuid is the way out. The same cards sit in cards_ by
 * id and in sorted_ for display, with the line-up in fightCards_, so these have to change
 * together. Ids the server merely announces wait in pending_ and are fetched in batches. Locking,
 * dismantling and the card finder work on this state and refresh the choosers where needed.
 */
#include "game/DBManager/dbHandlers/CardInfoHandler.h"

#include "game/DBManager/common/CardInfo/MonsterCardInfo.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Equip/EquipPlace.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/Player/HiddenAttrActiveDataBaseEntry.h"
#include "game/DBManager/dbHandlers/CardRank.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/SortByRank.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/HiddenAttrActiveDataBase.h"

#include <algorithm>

namespace DB {

// Also the size below which onSvrQueryCardList reports the collection as loaded while ids are
// still pending.
static constexpr std::size_t cardsInOneQuery = 30;

void CardInfoHandler::registerProtocalPair()
{
    on("card.queryCardList", &CardInfoHandler::onSvrQueryCardList);
    on("card.updateAllCards", &CardInfoHandler::onSvrSynAllCards);
    on("card.synCardInfo", &CardInfoHandler::onSvrSynCardInfo);
    on("card.equip", &CardInfoHandler::onSvrEquipCard);
    on("card.exchange", &CardInfoHandler::onSvrSynCardExchange);
    on("card.lock", &CardInfoHandler::onSvrSynCardCardLock);
    on("card.unlock", &CardInfoHandler::onSvrSynCardCardUnLock);
    on("card.decompose", &CardInfoHandler::onRequestCardResolve);
    on("card.buyCardBp", &CardInfoHandler::onSvrSynBuyCardBag);
    registerImprovementRoutes();
    registerViewRoutes();
}

void CardInfoHandler::reset()
{
    // The casts assign fresh values to the base class parts alone; the handler's own fields follow
    // one by one. A field added for the player's data needs its line here, or it outlives the
    // reset.
    static_cast<CardSelection&>(*this) = {};
    static_cast<ViewedCard&>(*this) = {};
    cards_.clear();
    sorted_.clear();
    isSorted_ = true;
    pending_.clear();
    fightCards_.clear();
    selectedPlace_ = 0;
    otherSlots_.clear();
    finder_ = {};
    equipChange_ = {};
    newCombinations_.clear();
    elements_ = 0;
    proposed_ = resolvable_ = {};
    upgrade_ = {};
    evolution_ = advance_ = {};
    reborn_ = {};
    mergedCard_ = 0;
    skillPlace_ = firstPlace;
    illustration_ = {};
    views_ = {};
}

// What pages hand over and choose

void CardInfoHandler::handOver(int page, unsigned cardId)
{
    // Choices left from an earlier card go first, so that its material can't be sent along with
    // the card handed over now.
    upgrade_ = {};
    evolution_ = advance_ = {};
    reborn_ = {};
    merging_ = {};
    oneKey_ = false;
    atWork_[page] = cardId;
}

void CardInfoHandler::onPageOpens(int page)
{
    using namespace UI;
    keepOn(growthPages, page, atWork_);
    keepOn({ PageCardStrength, PageCardStrengthenMenu }, page, upgrade_);
    keepOn({ PageCardStrength, PageCardStrengthenMenu }, page, oneKey_);
    keepOn({ PageCardAdvance }, page, advance_);
    keepOn({ PageCardReincarnation, PageCardReincarnationMenu }, page, reborn_);
    keepOn({ PageTweleReborn, PageCardchangeMenu }, page, merging_);
    // From anywhere but the main menu the player comes back to what he looked at.
    if (page == PageCenterMenu)
        bagView() = {};
}

// The collection

CardInfo* CardInfoHandler::GetCardInfoByID(unsigned cardId)
{
    const auto found = cards_.find(cardId);
    return found != cards_.end() ? found->second.get() : nullptr;
}

CardInfo* CardInfoHandler::getCardInfoByIndex(unsigned index)
{
    // Sorting waits until somebody reads by index. Updates and removals just clear isSorted_, so a
    // batch of thirty cards costs one sort instead of thirty.
    if (!isSorted_)
        sortCards();
    return index < sorted_.size() ? sorted_[index].get() : nullptr;
}

void CardInfoHandler::sortCards()
{
    isSorted_ = true;
    // Entries left out of a Rank are 0. With the same place rank p, an open hero starts with p, 0,
    // 0, a hidden one with p, 0, 1 and any other card with p, 1, so they come in that order, and
    // quality, stars and level decide among open heroes.
    Base::sortByRank(sorted_, [this](const CardPtr& card) {
        using Rank = std::array<int, 7>;
        const int place = placeRank(*this, *card);
        if (!card->isHero())
            return Rank{ place, 1 };
        if (card->hidden)
            return Rank{ place, 0, 1 };
        return Rank{ place, 0, 0, descending(card->getQulity()), descending(card->getStarLevel()),
            descending(card->getLevel()), static_cast<int>(card->getBaseId()) };
    });
}

bool CardInfoHandler::isSpare(const CardInfo& card) const
{
    const bool fights = std::ranges::any_of(
        fightCards_, [&card](const auto& each) { return each.second->autoId == card.autoId; });
    return !card.hidden && !card.isLock && card.rebirthCards.empty() && !fights;
}

CardInfo* CardInfoHandler::onGetCardInfoByBaseId(unsigned baseId)
{
    for (const auto& [id, card] : cards_)
        if (card->getBaseId() == baseId)
            return card.get();
    return nullptr;
}

bool CardInfoHandler::onGetCardInfoZhuanShengByBaseId(unsigned baseId)
{
    return std::ranges::any_of(cards_,
        [&](const auto& each) { return each.second->getBaseId() == baseId && isSpare(*each.second); });
}

CardBaseDataBase CardInfoHandler::getCardResDataByQulityAndHeroId(
    unsigned char quality, unsigned heroId, unsigned level)
{
    // The table is indexed on the first call and kept. The key goes hero, quality, level, while
    // the parameters begin with quality, so mind the order when changing either. A combination
    // without a row returns an empty one.
    if (rows_.empty())
        for (const CardBaseDataBase row : CardBaseDataBase::all())
            rows_[{ row.heroId(), row.quality(), row.level() }] = row;
    const auto found = rows_.find({ heroId, quality, level });
    return found != rows_.end() ? found->second : CardBaseDataBase();
}

bool CardInfoHandler::GetChangeSpreiteByChangeLevel(unsigned char level, std::string& file, int& index)
{
    const std::string key = Base::format("ReincarnationLevel%d", level);
    return ConfigTableMgr::getSpriteConfigByKey(key.c_str(), file, index);
}

// Reading cards

bool CardInfoHandler::updateCardInfo(const Json::Value& value, CardUpdateType type)
{
    const Fields fields(value);
    const auto cardId = fields.get<unsigned>("autoId");
    if (!ENGINE_CHECK(cardId != 0))
        return false;
    CardInfo* card = GetCardInfoByID(cardId);
    if (card)
        changeCard(*card, value, type);
    else
        card = addCard(value);
    if (!card)
        return false;

    isSorted_ = false;
    // A place of 0 leaves the line-up as it was. A card drops out when another takes its place or
    // when it is removed, not by an update with 0.
    if (const auto newPlace = fields.get<unsigned char>("place"))
        place(*card, newPlace);
    if (auto* fight = fields.has("pos") ? peer<IFightHandler>() : nullptr)
        fight->setMyCardFightPos(fields.get<unsigned char>("pos"), cardId);
    return true;
}

CardInfo* CardInfoHandler::addCard(const Json::Value& value)
{
    const CardInfoBase kind(value);
    if (!kind.getResData()) {
        engine::log(engine::LogLevel::Error, "%s", "卡牌生成失败!");
        return nullptr;
    }
    const CardPtr card = kind.isHero() ? CardPtr(engine::make<HeroCardInfo>(value))
                                       : CardPtr(engine::make<MonsterCardInfo>(value));
    cards_[card->autoId] = card;
    sorted_.push_back(card);
    notify(CardAdded, card);
    return card.get();
}

void CardInfoHandler::changeCard(CardInfo& card, const Json::Value& value, CardUpdateType type)
{
    // The update writes into the card itself, so the copy has to be made first for listeners to
    // compare. Just the selected line-up card is announced this way.
    const auto before = card.clone();
    card.updateByJsonValue(value);
    if (GetCurSelectedFightCardInfo() != &card)
        return;
    notify(CardChanged, before, &card);
    if (type == CardEquipUpdated)
        equipChange_ = { true, static_cast<CardInfo*>(before.get()), &card };
}

void CardInfoHandler::place(CardInfo& card, unsigned char place)
{
    auto* hero = dynamic_cast<HeroCardInfo*>(&card);
    if (hero && place <= EquipPlace::places) {
        // The old entry goes first, or a hero moving from 2 to 5 would stand in both. In an
        // exchange of A at 1 and B at 2, seating A at 2 pushes B out, and B's own update then
        // seats him at 1.
        std::erase_if(fightCards_, [&](const auto& each) { return each.second == hero; });
        fightCards_[place] = hero;
    }
    notify(CardPlaced, &card);
}

std::vector<unsigned> CardInfoHandler::updateCards(const Json::Value& list, CardUpdateType type)
{
    std::vector<unsigned> ids;
    for (const Json::Value& card : list)
        if (const auto id = Fields(card).get<unsigned>("autoId"); id != 0 && updateCardInfo(card, type))
            ids.push_back(id);
    return ids;
}

void CardInfoHandler::removeCardByGuid(unsigned cardId)
{
    // This handle keeps the card alive until the end of the method, after the collection has let
    // go of it. Others who still hold the card can see isSpent.
    const CardPtr card = GetCardInfoByID(cardId);
    if (!card)
        return;
    if (std::erase_if(fightCards_, [&](const auto& each) { return each.second.get() == card.get(); }) > 0)
        engine::log(engine::LogLevel::Information, "删除了一个上阵卡牌");
    card->isSpent = true;

    const auto found = std::ranges::find(sorted_, card);
    const auto index = found - sorted_.begin();
    // Relies on each card in cards_ being in sorted_ too, since erasing at end() is undefined. The
    // index is taken before the erase because listeners are told where the card was.
    sorted_.erase(found);
    cards_.erase(cardId);
    isSorted_ = false;
    notify(CardRemoved, index);
}

// Fetching the collection after the player entered the game

void CardInfoHandler::onEnterGame(bool)
{
    queryPendingCards();
}

// An answer that was lost may have used cards up, and nothing else would tell. A new day leaves them as they are.
bool CardInfoHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (!isLineRestored(*msg))
        return false;
    // All known cards are asked for again. Those the server no longer sends are then removed in
    // onSvrQueryCardList, which is how losses during the break come to light.
    for (const CardPtr& card : sorted_)
        pending_.add(card->autoId);
    queryPendingCards();
    GameDataQueryManager::getInstance()->requestQueryGameData();
    return false;
}

// The queue forgets a query that has nothing to ask for, so it is filed again whenever there is.
void CardInfoHandler::queryPendingCards()
{
    GameDataQueryManager::getInstance()->addQueryProtocal("card.queryCardList", this,
        &CardInfoHandler::checkQueryCardList, &CardInfoHandler::requestQueryCardList);
}

void CardInfoHandler::requestQueryCardList()
{
    if (pending_.empty())
        return;
    // One call asks for a single batch: 75 pending ids need at least three queries, of 30, 30 and
    // 15.
    query("card.queryCardList", { { "cardIds", pending_.batch(cardsInOneQuery) } });
}

bool CardInfoHandler::onSvrQueryCardList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    std::vector<unsigned> received = updateCards(Fields(answer).list("cards"));
    const std::vector<unsigned> monsters = updateCards(Fields(answer).list("monsterCards"));
    // Both lists have to be joined before the comparison below. Monsters left out here would look
    // unanswered and be removed.
    received.insert(received.end(), monsters.begin(), monsters.end());
    // Ids that were asked for but didn't come back belong to cards the player no longer has. The
    // list of what was asked comes from the request, not from pending_, which may have grown
    // since.
    for (const unsigned id : pending_.answered(asked().list("cardIds"), received))
        removeCardByGuid(id);
    // Goes out after the last batch, and after earlier ones as long as fewer than 30 cards are in
    // hand.
    if (pending_.empty() || sorted_.size() < cardsInOneQuery)
        notify(CardsLoaded);
    return true;
}

bool CardInfoHandler::onSvrSynAllCards(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The line-up comes with full data and can be shown at once, while the other cards come as
    // bare ids and are fetched later.
    updateCards(Fields(answer).list("fightCards"));
    for (const auto id : Base::valuesOf<unsigned>(Fields(answer).list("cardIds")))
        pending_.add(id);
    queryPendingCards();
    notify(FightCardsArrived);
    return true;
}

bool CardInfoHandler::onSvrSynAllCardsTmp(unsigned code, Json::Value* data, std::vector<unsigned>* ids)
{
    if (code != 0)
        return false;
    const std::vector<unsigned> added = updateCards(Fields(data).list("hero"));
    if (ids)
        ids->insert(ids->end(), added.begin(), added.end());
    return true;
}

std::set<CardCombination> CardInfoHandler::activeCombinations()
{
    std::set<CardCombination> active;
    for (const auto& [place, card] : fightCards_) {
        std::vector<CardCombination> combinations;
        card->getCombinations(combinations);
        for (const CardCombination& combination : combinations)
            if (combination.isActivated(card->autoId))
                active.insert(combination);
    }
    return active;
}

std::set<std::string> CardInfoHandler::getAddActivatedComNames() const
{
    std::set<std::string> names;
    for (const CardCombination& combination : newCombinations_)
        names.insert(combination.getName());
    return names;
}

bool CardInfoHandler::onSvrSynCardInfo(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // Has to be taken before the cards are updated; afterwards both sets would be equal and
    // nothing would ever count as new.
    const std::set<CardCombination> before = activeCombinations();
    const auto type = Fields(answer).get<unsigned char>("operateType");
    updateCards(Fields(answer).list("data"), type == CardEquipUpdated ? CardEquipUpdated : CardUpdated);
    // Starts from what is active now and strikes out what was active before: with A and B before
    // and B and C now, C remains. Combinations that were lost are not reported.
    newCombinations_ = activeCombinations();
    std::erase_if(
        newCombinations_, [&](const CardCombination& combination) { return before.contains(combination); });
    if (!newCombinations_.empty())
        notify(CombinationsActivated);
    notify(CardsUpdated);
    return true;
}

// The line-up

HeroCardInfo* CardInfoHandler::GetFightCard(unsigned char place)
{
    const auto found = fightCards_.find(place);
    return found != fightCards_.end() ? found->second.get() : nullptr;
}

HeroCardInfo* CardInfoHandler::GetCaptainCard()
{
    HeroCardInfo* captain = GetFightCard(firstPlace);
    if (!captain)
        engine::log(engine::LogLevel::Error, "没有队长");
    return captain;
}

unsigned char CardInfoHandler::GetCardFightPlace(unsigned cardId)
{
    // Returns 0 for a card outside the line-up. That value is free because updateCardInfo seats
    // cards at nonzero places alone, and callers use it as a yes or no.
    for (const auto& [place, card] : fightCards_)
        if (card->autoId == cardId)
            return place;
    return 0;
}

bool CardInfoHandler::hasFightCardByHeroType(unsigned heroId)
{
    // Compares the hero, not the base id as hasFightCardByBaseId does. One hero can have several
    // table rows that differ in quality and level, so this matches more cards.
    return std::ranges::any_of(
        fightCards_, [heroId](const auto& each) { return each.second->getResData().heroId() == heroId; });
}

bool CardInfoHandler::hasFightCardByBaseId(unsigned baseId)
{
    return std::ranges::any_of(
        fightCards_, [baseId](const auto& each) { return each.second->getBaseId() == baseId; });
}

unsigned CardInfoHandler::getFightCardCountByAttrType(int attrType) const
{
    return static_cast<unsigned>(std::ranges::count_if(fightCards_,
        [attrType](const auto& each) { return static_cast<int>(each.second->getAttrType()) == attrType; }));
}

int CardInfoHandler::GetActiveStarLevel(unsigned cardId)
{
    auto* equips = peer<IBagEquipHandler>();
    const unsigned char place = GetCardFightPlace(cardId);
    // Place 0 has to stop here: it also ensures that GetFightCard finds a card below.
    if (!equips || place == 0)
        return 0;
    const HiddenAttrActiveDataBaseEntry stars(
        HiddenAttrActiveDataBase::find(GetFightCard(place)->getStarLevel()));
    return stars.starsAt(equips->getMinEquipLevel(place));
}

bool CardInfoHandler::isActiveRebornSkill(unsigned skillId)
{
    const HeroCardInfo* captain = GetCaptainCard();
    return captain && captain->hasRebornSkillId(skillId);
}

void CardInfoHandler::SetCurSelectedFightCardPlace(unsigned char place)
{
    if (place == 0 || place > EquipPlace::places)
        engine::log(engine::LogLevel::Error, "上阵英雄卡牌位置越界");
    selectedPlace_ = place;
}

bool CardInfoHandler::mayTakeSelectedPlace(const CardInfo& card)
{
    // A hero may stand in the line-up once, except that the selected place doesn't count, since
    // its card gives way. If hero 12 stands at the selected place 3, another card of his is
    // allowed; if he stands at 4, it isn't.
    return card.isHero() && !card.hidden && !isFightCard(card.autoId)
        && std::ranges::none_of(fightCards_, [&](const auto& each) {
               return each.first != selectedPlace_
                   && each.second->getResData().heroId() == card.getResData().heroId();
           });
}

void CardInfoHandler::requestEquipCard(unsigned cardId, unsigned char place)
{
    request("card.equip", { { "autoId", cardId }, { "place", place } });
}

bool CardInfoHandler::onSvrEquipCard(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The line-up isn't touched when the request is sent. The cards in the answer carry their new
    // places, and updateCardInfo seats them.
    updateCards(Fields(answer).list("cards"));
    notify(FightCardEquipped);
    return true;
}

void CardInfoHandler::requestExchangeFightCard(unsigned firstCardId, unsigned secondCardId)
{
    requestUnlessAwaited(
        "card.exchange", { { "firstCardAutoId", firstCardId }, { "secondCardAutoId", secondCardId } });
}

bool CardInfoHandler::onSvrSynCardExchange(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    updateCards(Fields(answer).list("cards"));
    notify(FightCardsExchanged);
    return true;
}

// The line-up of the player who is being looked at

const std::vector<PlayerSlotInfo*>& CardInfoHandler::onGetOtherPlayerSlotInfo()
{
    // One vector is refilled on each call, so a reference from an earlier call shows the new
    // content. It stays empty when no player is being viewed.
    otherSlots_.clear();
    auto* others = peer<OtherPlayerInfoHandler>();
    OtherPlayerInfo* player = others ? others->getViewPlayerInfo() : nullptr;
    for (unsigned char place = firstPlace; player && place <= EquipPlace::places; ++place)
        if (PlayerSlotInfo* slot = player->getPlayerSlotInfo(place))
            otherSlots_.push_back(slot);
    return otherSlots_;
}

PlayerSlotInfo* CardInfoHandler::onGetOtherPlayerSlotInfoByPlace(unsigned char index)
{
    // The argument is an index into the list, not a place, and empty places are skipped: with 1, 2
    // and 4 filled, index 2 gives the slot of place 4.
    const auto& slots = onGetOtherPlayerSlotInfo();
    return index < slots.size() ? slots[index] : nullptr;
}

unsigned CardInfoHandler::onGetOtherPlayerFightCardsNum()
{
    return static_cast<unsigned>(onGetOtherPlayerSlotInfo().size());
}

PlayerSlotInfo* CardInfoHandler::onGetOtherPlayerSlotInfoByBaseId(unsigned heroId)
{
    for (PlayerSlotInfo* slot : onGetOtherPlayerSlotInfo())
        if (slot->getCardInfo()->getResData().heroId() == heroId)
            return slot;
    return nullptr;
}

bool CardInfoHandler::onOtherPlayerFightCardByBaseId(unsigned heroId)
{
    return onGetOtherPlayerSlotInfoByBaseId(heroId) != nullptr;
}

// The card finder

void CardInfoHandler::setCardLocatingContion(int heroId, int quality)
{
    static constexpr int wholeCollection = 1;
    if (!isSorted_)
        sortCards();
    CardList found;
    // A quality or hero of 0 matches all. Anything but the whole collection searches proposed_, so
    // the proposals have to be made first; the filters are stored to let proposeAnew repeat the
    // search.
    for (const CardPtr& card : finder_.from == wholeCollection ? sorted_ : proposed_.list())
        if (card->isHero() && (quality == 0 || card->getQulity() == static_cast<unsigned>(quality))
            && (heroId == 0 || card->getResData().heroId() == static_cast<unsigned>(heroId)))
            found.push_back(card);
    finder_ = { finder_.from, heroId, quality, std::move(found) };
}

// The card bag

void CardInfoHandler::requestCardLock(unsigned cardId)
{
    request("card.lock", { { "autoId", cardId } });
}

bool CardInfoHandler::onSvrSynCardCardLock(unsigned code, Json::Value* answer)
{
    return setLocked(code, answer, true);
}

void CardInfoHandler::requestCardUnLock(unsigned cardId)
{
    request("card.unlock", { { "autoId", cardId } });
}

bool CardInfoHandler::onSvrSynCardCardUnLock(unsigned code, Json::Value* answer)
{
    return setLocked(code, answer, false);
}

bool CardInfoHandler::setLocked(unsigned code, Json::Value* answer, bool locked)
{
    if (code != 0)
        return false;
    const auto cardId = Fields(answer).get<unsigned>("autoId");
    if (CardInfo* card = GetCardInfoByID(cardId))
        card->isLock = locked;
    // What was chosen as material before is safe now.
    if (locked) {
        // The upgrade material isn't touched because getUpgradeMaterialList prunes it on reading.
        // The advance and reincarnation choices have to be cleaned here; proposeAnew then tries to
        // refill an emptied slot.
        std::erase_if(
            advance_.material.list(), [cardId](const CardPtr& card) { return card->autoId == cardId; });
        std::erase_if(reborn_.slots, [cardId](const auto& each) { return each.second == cardId; });
    }
    proposeAnew();
    notify(locked ? CardLocked : CardUnlocked, cardId);
    return true;
}

// The choosers offer what is left, and what is free again.
void CardInfoHandler::proposeAnew()
{
    // The order matters: slots are refilled first, because the replacement list starts with the
    // card now in its slot. Likewise the finder runs after the proposals it may search.
    checkRebornMaterial();
    recommendRebornReplaceMaterial(reborn_.replacedSlot);
    if (merging_.from != 0) {
        rebornReplaceMaterial(0);
        setCardLocatingContion(finder_.heroId, finder_.quality);
    }
}

void CardInfoHandler::RequestCardResolve(const CardList& cards)
{
    if (cards.empty())
        return;
    Json::Value ids(Json::arrayValue);
    for (const CardPtr& card : cards)
        ids.append(card->autoId);
    request("card.decompose", { { "cardAutoIds", ids } });
}

bool CardInfoHandler::onRequestCardResolve(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Cards leave the collection by the ids in the answer, not by those that were requested.
    for (const auto id : Base::valuesOf<unsigned>(Fields(answer).list("cardAutoIds")))
        removeCardByGuid(id);
    notify(CardsDecomposed);
    return true;
}

bool CardInfoHandler::onSvrSynBuyCardBag(unsigned code, Json::Value*)
{
    enum Refusal { Refused = 134, AtLimit = 154 };

    if (code == 0) {
        if (auto* player = peer<IPlayerInfoHandler>()) {
            // The answer itself isn't read, so the purchase is counted here by one.
            PlayerInfo& info = *player->GetPlayerInfo();
            info.setBuyCardBagCount(static_cast<unsigned short>(info.getBuyCardBagCount() + 1));
        }
        notify(CardBagBought);
    }
    // These two refusals have messages of their own, yet still return false like any other error
    // code, which passes without a message from here.
    if (code == Refused || code == AtLimit)
        notify(code == Refused ? CardBagRefused : CardBagAtLimit);
    return code == 0;
}

REGISTER_HANDLER(4, CardInfoHandler)

} // namespace DB

/*
 * Keeps the enchant attributes of the player's cards and the counts of runes, both taken from
 * server answers. Attributes of a single card pass through takeAttr, which stores them and then
 * tells the listeners. Those of many cards start from a list of ids that goes into pending_ and is
 * worked off in batches with the help of GameDataQueryManager. The target card decides which
 * attributes are viewed and who stands first in the card chooser.
 */
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/CardRank.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/base/SortByRank.h"
#include "names/tables/SpecialItemDataBase.h"

#include <tuple>

namespace DB {

// Limits one batch, so 120 pending ids take at least three queries.
static constexpr std::size_t enchantsInOneQuery = 50;

void CardEnchantHandler::registerProtocalPair()
{
    on("card.enchant", &CardEnchantHandler::onSvrEnchantResult);
    on("card.enchantInfo", &CardEnchantHandler::onSvrSynCardEnchantAttr);
    on("card.refrenshEnchantPro", &CardEnchantHandler::onSynEnchantAttrUpdate);
    on("card.enchantList", &CardEnchantHandler::onSvrSynEnchantIdList);
    on("card.queryEnchantList", &CardEnchantHandler::onSvrQueryEnchantList);
    on("card.updateZiZhiDan", &CardEnchantHandler::onSvrSynRune);
}

void CardEnchantHandler::reset()
{
    attrs_.clear();
    runes_.clear();
    recommended.clear();
    pending_.clear();
    target_ = 0;
}

void CardEnchantHandler::onPageOpens(int page)
{
    keepOn(growthPages, page, target_);
}

// Attributes

void CardEnchantHandler::viewCardEnchantAttr(unsigned cardId)
{
    // Set before the attributes are looked up, so getTargetCard already answers for the new card
    // while a request is under way.
    target_ = cardId;
    // Missing attributes are requested, and their answer sends the same EnchantAttrArrived as the
    // direct way below, so a listener need not tell the two apart.
    if (!getEnchantAttrByGuid(cardId))
        return requestCardEnchantAttr(cardId);
    notify(EnchantAttrArrived);
}

CardInfo* CardEnchantHandler::getTargetCard() const
{
    auto* cards = peer<ICardInfoHandler>();
    return cards ? cards->GetCardInfoByID(target_) : nullptr;
}

const CardEnchantAttr* CardEnchantHandler::getEnchantAttrByGuid(unsigned cardId) const
{
    // Uses find, as operator[] would create an empty entry that viewCardEnchantAttr would then
    // take for known attributes.
    const auto found = attrs_.find(cardId);
    return found != attrs_.end() ? &found->second : nullptr;
}

unsigned CardEnchantHandler::updateCardEnchantAttr(const Json::Value& attr)
{
    const auto cardId = Fields(attr).get<unsigned>("autoId");
    // Id 0 stands for no card: nothing is stored, yet the 0 is returned and ends up among the
    // received ids of a list query.
    if (cardId != 0)
        attrs_[cardId].updateByJsonValue(attr);
    return cardId;
}

bool CardEnchantHandler::takeAttr(unsigned code, const Json::Value* answer, int id)
{
    if (code != 0 || !answer)
        return false;
    // Stored before the message goes out, so that listeners read the new values. The three
    // handlers that come here differ only in the message they pass.
    updateCardEnchantAttr(Fields(answer)["cardEnchantInfo"]);
    notify(id);
    return true;
}

void CardEnchantHandler::requestCardEnchantAttr(unsigned cardId)
{
    query("card.enchantInfo", { { "autoId", cardId } });
}

bool CardEnchantHandler::onSvrSynCardEnchantAttr(unsigned code, Json::Value* answer)
{
    return takeAttr(code, answer, EnchantAttrArrived);
}

void CardEnchantHandler::requestEnchant(unsigned cardId)
{
    request("card.enchant", { { "autoId", cardId } });
}

bool CardEnchantHandler::onSvrEnchantResult(unsigned code, Json::Value* answer)
{
    return takeAttr(code, answer, CardEnchanted);
}

void CardEnchantHandler::requestEnchantUpdate(unsigned cardId)
{
    request("card.refrenshEnchantPro", { { "autoId", cardId } });
}

bool CardEnchantHandler::onSynEnchantAttrUpdate(unsigned code, Json::Value* answer)
{
    return takeAttr(code, answer, EnchantAttrRefreshed);
}

// The attributes of all cards, fetched after the player entered the game

bool CardEnchantHandler::onSvrSynEnchantIdList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The new list replaces what was still pending and is not added to it.
    pending_.clear();
    for (const auto id : Base::valuesOf<unsigned>(Fields(answer).list("enchantIds")))
        pending_.add(id);
    queryPendingAttrs();
    return true;
}

// A card may be enchanted though the answer is lost.
void CardEnchantHandler::askAnew()
{
    if (!requests().hasLost())
        return;
    // It is not known here which card a lost answer was about, so all cards with known attributes
    // are asked for again.
    for (const auto& [cardId, attr] : attrs_)
        pending_.add(cardId);
    queryPendingAttrs();
}

void CardEnchantHandler::queryPendingAttrs()
{
    // The manager gets two methods: one tells whether ids are still pending, the other sends the
    // next batch.
    GameDataQueryManager::getInstance()->addQueryProtocal("card.queryEnchantList", this,
        &CardEnchantHandler::checkEnchantAttrList, &CardEnchantHandler::requestEnchantAttrList);
}

void CardEnchantHandler::requestEnchantAttrList()
{
    if (pending_.empty())
        return;
    query("card.queryEnchantList", { { "enchantIds", pending_.batch(enchantsInOneQuery) } });
}

bool CardEnchantHandler::onSvrQueryEnchantList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    std::vector<unsigned> received;
    for (const Json::Value& attr : Fields(answer).list("cardEnchantList"))
        received.push_back(updateCardEnchantAttr(attr));
    // Takes both the ids that were asked for and those that came, since the answer need not hold
    // all of them.
    pending_.answered(asked().list("enchantIds"), received);
    notify(EnchantAttrsLoaded);
    return true;
}

// The card chooser

void CardEnchantHandler::recommendEnchantCards()
{
    auto* cards = peer<ICardInfoHandler>();
    if (!cards)
        return;
    recommended.clear();
    if (CardInfo* target = getTargetCard())
        recommended.push_back(target);
    // With a target in the list this is 1 and the sorting below leaves it at the front; without
    // one it is 0 and the whole list is sorted.
    const std::size_t first = recommended.size();
    // The target is left out by its id, or it would be in the list twice.
    for (unsigned i = 0; i < cards->getAllCardsCount(); ++i)
        if (CardInfo* card = cards->getCardInfoByIndex(i);
            card->isHero() && !card->hidden && card->autoId != target_)
            recommended.push_back(card);
    Base::sortByRank(
        recommended,
        [cards](const engine::RefPtr<CardInfo>& card) {
            // Compared from left to right: within one placeRank a card with 5 stars at level 10
            // comes before one with 4 stars at level 60.
            return std::tuple(placeRank(*cards, *card), descending(card->getStarLevel()),
                descending(card->getLevel()), descending(card->getBaseId()));
        },
        first);
}

// Runes

Rune* CardEnchantHandler::getRuneById(unsigned char id)
{
    const auto found = runes_.find(id);
    return found != runes_.end() ? &found->second : nullptr;
}

Rune* CardEnchantHandler::getRuneByRebornLevel(unsigned char level)
{
    // Item levels count from 1 and reborn levels from 0: item level 3 matches level 2, item level
    // 1 matches 0. An item level of 0 is also taken as 0, and among several matches the lowest id
    // wins.
    for (auto& [id, rune] : runes_)
        if (const int itemLevel = rune.getResData().level(); level == (itemLevel > 0 ? itemLevel - 1 : 0))
            return &rune;
    return nullptr;
}

void CardEnchantHandler::updateRuneInfo(const Json::Value& runes)
{
    // Set to 0 first, because the list counts as complete: a rune it does not name is no longer
    // owned.
    for (auto& [id, rune] : runes_)
        rune.count = 0;
    for (const Json::Value& rune : Base::listOf(runes))
        if (Rune* held = getRuneById(Fields(rune).get<unsigned char>("itemId")))
            held->count = Fields(rune).get<unsigned>("count");
}

bool CardEnchantHandler::onSvrSynRune(unsigned code, Json::Value* answer)
{
    const Fields rune = Fields(answer).object("ziZhiDan");
    Rune* held = code == 0 ? getRuneById(rune.get<unsigned char>("itemId")) : nullptr;
    if (!held)
        return false;
    held->count = rune.get<unsigned>("count");
    return true;
}

REGISTER_HANDLER(5, CardEnchantHandler)

} // namespace DB

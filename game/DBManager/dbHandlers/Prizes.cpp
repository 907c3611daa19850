/*
 * Turns JSON answers into lists of prizes. Cards and equipment arrive as ids and are looked up
 * with their handlers to learn the base id, while other things bring id and number themselves. A
 * fight result is reset first, then its plain values are read, and the prizes are appended last,
 * so a false result there can still leave those values changed.
 */
#include "game/DBManager/dbHandlers/Prizes.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"

#include <algorithm>

namespace DB {

static void add(PrizeItems& items, const Thing& item)
{
    // A thing with id 0 is dropped here, so readPrizes can pass on whatever it finds.
    if (item.id != 0)
        items.push_back(item);
}

PrizeItems BasePrize::all() const
{
    PrizeItems items = cards;
    items.insert(items.end(), equips.begin(), equips.end());
    items.insert(items.end(), others.begin(), others.end());
    return items;
}

bool readPrizes(const Json::Value* answer, BasePrize& prize)
{
    auto* cards = handler<ICardInfoHandler>();
    auto* equips = handler<IBagEquipHandler>();
    // Tested before anything is appended, so a false result leaves the lists as they were.
    if (!ENGINE_CHECK(cards && equips))
        return false;

    const Fields fields(answer);
    // An id that the handler does not know is skipped without an error.
    for (const unsigned id : Base::valuesOf<unsigned>(fields.list("card")))
        if (const CardInfo* card = cards->GetCardInfoByID(id))
            add(prize.cards, { ThingKind::Card, card->getBaseId(), 1, id });
    for (const unsigned id : Base::valuesOf<unsigned>(fields.list("equip")))
        if (const BagEquip* equip = equips->getEquipByGuid(id))
            add(prize.equips, { ThingKind::Equip, equip->getBaseId(), 1, id });
    for (const Json::Value& other : fields.list("other"))
        add(prize.others,
            { ThingKind::SpecialItem, Fields(other).get<unsigned>("id"),
                Fields(other).get<unsigned>("num") });
    return true;
}

bool readFightResult(const Json::Value* answer, FightResultPrize& result)
{
    result.init();
    const Fields fields(answer);
    fields.read("addCoin", result.coin).read("addExp", result.addExp).read("addGold", result.addGold);
    fields.read("addStar", result.addStar).read("level", result.level).read("nLevel", result.newLevel);
    fields.read("dLevel", result.addLevel).read("rank", result.rank).read("lastRank", result.lastRank);
    fields.read("grade", result.grade).read("lastGrade", result.lastGrade).read("leftNum", result.leftNum);
    fields.read("battleId", result.battleId).read("ablepur", result.ablePurchase);
    fields.read("needCoin", result.needCoin);
    result.remind = fields.get<int>("remind") > 0;
    // Copies no more scores than the array holds. If only two arrive, the first two entries change
    // and the rest keep what init() carried over.
    const auto scores = Base::valuesOf<std::uint16_t>(fields.list("detailScore"));
    std::copy_n(
        scores.begin(), std::min(scores.size(), result.detailScores.size()), result.detailScores.begin());
    return readPrizes(answer, result);
}

void FightResultPrize::init()
{
    // Everything falls back to its default except the four values put back below.
    const FightResultPrize old = std::move(*this);
    *this = {};
    detailScores = old.detailScores;
    leftNum = old.leftNum;
    battleId = old.battleId;
    needCoin = old.needCoin;
}

} // namespace DB

/*
 * Asks for and holds the views beside the card list: illustrations, two rankings, and the
 * campaign, cards and rebirth cards of other players. registerViewRoutes ties each route to the
 * method that reads its answer. An accepted answer is stored first and announced after, so
 * listeners find the new data in place; a refused one returns false, with nothing stored or
 * announced. One view of each sort is held, so the answer about a second player replaces that
 * about the first.
 */
#include "game/DBManager/dbHandlers/CardInfoHandler.h"

#include "game/DBManager/interface/CardMessages.h"

namespace DB {

void CardInfoHandler::registerViewRoutes()
{
    on("illus.initIllusInfo", &CardInfoHandler::onSvrInitBigCardCB);
    on("illus.konIllus", &CardInfoHandler::onSvrBigCardCB);
    on("illus.gainreward", &CardInfoHandler::onSvrBigCardPrize);
    on("rank.passDegree", &CardInfoHandler::onSvrDupBattleRank);
    on("rank.usercardPower", &CardInfoHandler::onSvrUserPower);
    on("dup.showInfo", &CardInfoHandler::onSvrDupInfo);
    on("card.showInfo", &CardInfoHandler::onSvrOneCardShowInfo);
    on("otherplayer.rebirth", &CardInfoHandler::onSvrFightCardList);
}

// Illustrations

bool CardInfoHandler::takeIllustration(unsigned code, const Json::Value* answer, int id)
{
    // The three illustration answers have the same shape and fill the same record; they differ
    // just in the message passed as id.
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("praryLeftAward", illustration_.awardsLeft).read("praryNeedGold", illustration_.needGold);
    fields.read("praryStates", illustration_.state).read("heroid", illustration_.heroId);
    notify(id);
    return true;
}

void CardInfoHandler::requestInitBigCard(int heroId)
{
    query("illus.initIllusInfo", { { "heroid", heroId } });
}

bool CardInfoHandler::onSvrInitBigCardCB(unsigned code, Json::Value* answer)
{
    return takeIllustration(code, answer, IllustrationsArrived);
}

void CardInfoHandler::requestBigCardCB(int heroId)
{
    // Lighting and prize taking go out by request, while the views here are asked for by query.
    request("illus.konIllus", { { "heroid", heroId } });
}

bool CardInfoHandler::onSvrBigCardCB(unsigned code, Json::Value* answer)
{
    return takeIllustration(code, answer, IllustrationLit);
}

void CardInfoHandler::requestPrize(int heroId)
{
    request("illus.gainreward", { { "heroid", heroId } });
}

bool CardInfoHandler::onSvrBigCardPrize(unsigned code, Json::Value* answer)
{
    return takeIllustration(code, answer, IllustrationPrizeTaken);
}

// Rankings

static void readBattleRank(const Fields& fields, stPlayerBattleRank& rank)
{
    // Reads the columns of one row for playersOf; the place in the ranking is the server's rownum
    // and is not counted here.
    fields.read("rownum", rank.rank).read("battle", rank.battle).read("play", rank.play);
    fields.read("chapter", rank.chapter).read("difficulty", rank.difficulty);
}

bool CardInfoHandler::onSvrDupBattleRank(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The whole list is replaced, so rows of an earlier answer do not linger.
    views_.battleRanks = playersOf(Fields(answer).list("data"), readBattleRank);
    notify(CampaignRankingArrived);
    return true;
}

static void readCardRank(const Fields& fields, stUserCardBattle& rank)
{
    // The id goes through its setter, while the plain fields below are filled by reference.
    rank.setUserGuid(fields.get<unsigned>("userid")); // spelt so by the server
    fields.read("rownum", rank.rank).read("autoId", rank.autoId).read("cardBattleSum", rank.cardBattleSum);
}

bool CardInfoHandler::onSvrUserPower(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    views_.cardRanks = playersOf(Fields(answer).list("data"), readCardRank);
    notify(CardRankingArrived);
    return true;
}

// Other players

static CardItemLvel cardLevelOf(const Fields& fields)
{
    // Filled by position: the id first, then the level.
    return { fields.get<std::uint32_t>("id"), fields.get<std::uint32_t>("level") };
}

void CardInfoHandler::onRequestDupInfo(unsigned userId)
{
    query("dup.showInfo", { { "userid", userId } });
}

bool CardInfoHandler::onSvrDupInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The player's values lie inside data and the card list in its item; card.showInfo instead has
    // its values at the top and its list in data.
    const Fields data = Fields(answer).object("data");
    setTicoUserId(data.get<unsigned>("userId"));
    setTicoUserRole(data.get<std::string>("userRole"));
    setTicoVipLevel(data.get<int>("vipLevel"));
    setTicolevel(data.get<int>("level"));
    setTicoTotalPower(data.get<unsigned>("totalPower"));
    views_.cardLevels = Base::recordsOf(data.list("item"), cardLevelOf);
    notify(OtherCampaignArrived);
    return true;
}

static EquipFightCard wornEquipOf(const Fields& fields)
{
    // Filled by position, so the order must match the members of EquipFightCard.
    return { fields.get<std::uint32_t>("equipId"), fields.get<std::uint32_t>("below") };
}

void CardInfoHandler::onRequestOneCardShowInfo(unsigned userId, unsigned cardId)
{
    // The keys are spelt differently from route to route: userId and autoId here, userid in
    // dup.showInfo, userid and cardid in otherplayer.rebirth.
    query("card.showInfo", { { "userId", userId }, { "autoId", cardId } });
}

bool CardInfoHandler::onSvrOneCardShowInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The card's level goes to setTicoCardLevel and not to setTicolevel, which onSvrDupInfo uses
    // for the level of the player.
    setTicoCardLevel(fields.get<int>("level"));
    setTicoCardStartLevel(fields.get<int>("star"));
    setTicoCardBattle(fields.get<int>("power"));
    setTicoChanges(fields.get<std::uint16_t>("changes"));
    setTicoReBirth(fields.get<std::uint16_t>("rebirthN"));
    views_.equips = Base::recordsOf(fields.list("data"), wornEquipOf);
    notify(OtherCardArrived);
    return true;
}

static stItemCardList rebirthCardOf(const Fields& fields)
{
    // Filled by name, so the order of the reads does not matter here, unlike in the braces of
    // cardLevelOf and wornEquipOf.
    stItemCardList card;
    fields.read("cardid", card.cardId).read("level", card.level).read("name", card.name);
    fields.read("changes", card.changes).read("type", card.type).read("star_lev", card.starLevel);
    return card;
}

void CardInfoHandler::onRequestFightCard(unsigned userId, unsigned cardId)
{
    // The answer comes back on the same route and is read by onSvrFightCardList.
    query("otherplayer.rebirth", { { "userid", userId }, { "cardid", cardId } });
}

bool CardInfoHandler::onSvrFightCardList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The card is put together in a local and stored only once its rebirth cards are in it.
    stFightCardItem card;
    fields.read("cardid", card.cardId).read("userid", card.userId).read("name", card.name);
    fields.read("starlevel", card.starLevel).read("level", card.level).read("type", card.type);
    fields.read("changes", card.changes)
        .read("rebirth", card.rebirth)
        .read("cardsumbattle", card.cardBattleSum);
    card.rebirthCards = Base::recordsOf(fields.list("item"), rebirthCardOf);
    // The list is cut down to this one card, whatever it held before.
    views_.fightCards.assign(1, card);
    notify(OtherRebirthCardsArrived);
    return true;
}

} // namespace DB

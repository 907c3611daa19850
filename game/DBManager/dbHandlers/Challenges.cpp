/*
 * Stores the server's answers about both challenges in challenge_, abyss_ and sweep_, and then
 * tells listeners that they have come. The fighters and the start of a fight go through shared
 * methods, while each challenge has a result method and a result record of its own. A sweep of the
 * palace fills two lists that run side by side, one of floors and one of prize counts. What has to
 * be asked again or reported as lost is settled in askAnew.
 */
#include "game/DBManager/dbHandlers/ActivityHandler.h"
#include "game/DBManager/dbHandlers/LostPrizes.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "names/texts/Sweep.h"

// The hero challenge and the abyss palace.
namespace DB {

void ActivityHandler::registerChallenges()
{
    on("activity.challengeEnter", &ActivityHandler::onSveHeroChallenge);
    on("activity.challengeBossView", &ActivityHandler::onSveChallengeBoss);
    // One template serves both challenges; its argument tells whose fighters have arrived.
    on("activity.activityChallengeGetFighter", &ActivityHandler::onSvrFighters<HeroChallengeFight>);
    on("activity.activityChallengeFightStart", &ActivityHandler::onSvrStart);
    on("activity.activityChallengeFightResultCalc", &ActivityHandler::onSvrHeroChallengeResult);

    on("palace.check", &ActivityHandler::onSvrAbyssUnderGround);
    on("palace.getFighter", &ActivityHandler::onSvrFighters<AbyssFight>);
    on("palace.start", &ActivityHandler::onSvrStart);
    on("palace.calc", &ActivityHandler::onSvrAbyssUnderGroundResult);
    on("palace.rank", &ActivityHandler::onSvrAbyssRandking);
    on("palace.clean", &ActivityHandler::onSvrAbyssMopUp);
    // These two answers have no reading method here; success is tied straight to a message.
    onSuccess("palace.relive", AbyssRelived);
    onSuccess("palace.getbuff", AbyssBuffTaken);
}

// The hero challenge

bool ActivityHandler::onSveHeroChallenge(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("cd", challenge_.hero.cd).read("challengeN", challenge_.hero.challengeN);
    notify(HeroChallengeArrived);
    return true;
}

bool ActivityHandler::onSveChallengeBoss(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The boss has a record apart from challenge_.hero, as both answers use the keys cd and
    // challengeN.
    ChallengeBossInfo& boss = challenge_.boss;
    const Fields fields(answer);
    fields.read("cd", boss.cd).read("bossdeadN", boss.bossdeadN).read("bossHp", boss.bossHp);
    fields.read("bossHpFull", boss.bossHpFull).read("challengeCd", boss.challengeCd);
    fields.read("challengeN", boss.challengeN);
    notify(ChallengeBossArrived);
    return true;
}

// A refused result is passed over in silence, as that of the abyss.
bool ActivityHandler::onSvrHeroChallengeResult(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    // An unreadable result counts as a failure, unlike a refused one, and sends no message.
    if (!readFightResult(answer, challenge_.result))
        return false;
    notify(FightResultArrived);
    return true;
}

// The abyss palace

static AbyssBuffInfo buffOf(const Fields& fields)
{
    // Filled by position: id, type, number, rate.
    return { fields.get<std::uint8_t>("id"), fields.get<std::uint8_t>("type"),
        fields.get<std::uint16_t>("num"), fields.get<unsigned>("rate") };
}

bool ActivityHandler::onSvrAbyssUnderGround(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    AbyssUnderInfo& state = abyss_.state;
    const Fields fields(answer);
    fields.read("floor", state.floor).read("status", state.status).read("star", state.star);
    fields.read("maxFloor", state.maxFloor).read("reliveN", state.reliveN);
    fields.read("reliveNMax", state.reliveNMax).read("buffFlag", state.buffFlag);
    // The buff key holds bare ids, while buffList below holds whole records of the buffs on offer.
    abyss_.buffIds = Base::valuesOf<int>(fields.list("buff"));
    for (const int id : abyss_.buffIds)
        engine::log(engine::LogLevel::Debug, "**********%d", id);
    abyss_.offeredBuffs = Base::recordsOf(fields.list("buffList"), buffOf);
    notify(AbyssArrived);
    return true;
}

bool ActivityHandler::onSvrAbyssUnderGroundResult(unsigned code, Json::Value* answer)
{
    // Cleared before the code is looked at, so that a refused answer leaves an empty result and
    // not that of the fight before. The hero challenge keeps its old result in that case.
    abyss_.result.init();
    if (code != 0)
        return true;
    if (!readFightResult(answer, abyss_.result))
        return false;
    // The gold is held in two fields of the result; this copies the coin that was read into the
    // other one.
    abyss_.result.addGold = abyss_.result.coin;
    notify(FightResultArrived);
    return true;
}

static void readAbyssRank(const Fields& fields, abyssRankingPlayerInfo& player)
{
    fields.read("floor", player.floor).read("rank", player.rank).read("cardId", player.cardId);
}

bool ActivityHandler::onSvrAbyssRandking(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    AbyssRankPersonInfo& own = abyss_.ownRank;
    const Fields fields(answer);
    fields.read("floor", own.floor).read("rank", own.rank).read("isGet", own.isGet);
    abyss_.ranking = playersOf(fields.list("ranks"), readAbyssRank);
    // The player's own floor and place travel with the message as well as being stored.
    notify(AbyssRankingArrived, own.floor, own.rank);
    return false;
}

void ActivityHandler::askAnew()
{
    // The sweep is not requested again here; its route is handed on together with the text for a
    // lost answer.
    tellOfLostPrize("palace.clean", Texts::SweepAnswerLost);
    // The states are asked for again only if some are held already.
    if (!hundredDays_.states.empty())
        requestHunderedReward();
    if (cheese_.nextTime != 0 || cheese_.leftTime != 0) // it was asked for before
        requestActivityCheese();
}

// The first floor carries the gold and the experience of the whole sweep.
bool ActivityHandler::onSvrAbyssMopUp(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // Both lists are emptied together, since an entry of one belongs to the entry at the same
    // index of the other.
    sweep_.floors.clear();
    sweep_.prizeCounts.clear();
    for (const Json::Value& element : fields.list("data")) {
        AbyssCleanResult result;
        result.floor = Fields(element).get<unsigned>("floor");
        const Fields prizes = Fields(element).object("reData");
        if (!readPrizes(&Fields(element)["reData"], result))
            return false;
        // Overwritten on each pass, so the last floor in the answer's order remains.
        sweep_.lastFloor = result.floor;
        sweep_.floors.push_back(result);
        // Counts entries and not amounts: two others, one card and no equipment give 3.
        sweep_.prizeCounts.push_back(
            prizes.list("other").size() + prizes.list("card").size() + prizes.list("equip").size());
    }
    // An answer without floors gets one blank floor, because front() below needs an element and
    // the totals need a place to go.
    if (sweep_.floors.empty()) {
        sweep_.floors.emplace_back();
        sweep_.prizeCounts.push_back(1);
    }
    // The reference is taken only after the list has stopped growing, as growth could move the
    // floors elsewhere.
    AbyssCleanResult& first = sweep_.floors.front();
    // The totals are written over the first floor's own coin and experience.
    fields.read("addCoin", first.coin).read("addExp", first.exp);
    notifyFirst(AbyssSwept, first.coin, first.exp);
    return true;
}

} // namespace DB

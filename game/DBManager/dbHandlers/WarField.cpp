/*
 * Takes in the server's messages about the war of the camps and keeps what they say in war_, which
 * all methods here share. Entering fills the map, the camps and the player's own standing;
 * choosing a camp, defending and checking a fort update parts of it. Fights against forts and
 * heroes have routes of their own but share the handlers for start and result. Most handlers first
 * store the values and then notify, so that listeners find war_ up to date.
 */
#include "game/DBManager/dbHandlers/ActivityHandler.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/WarFieldMessages.h"

#include <algorithm>

// The war of the two camps.
namespace DB {

void ActivityHandler::registerWarField()
{
    on("activity.teambattle_enter", &ActivityHandler::onSvrWarFieldInfo);
    on("activity.teambattle_choose", &ActivityHandler::onSvrChooseTeam);
    on("activity.teambattle_defence", &ActivityHandler::onSvrWarFieldDefend);
    on("activity.teambattle_getFighter_check", &ActivityHandler::onWarFieldFighterOpinion);
    // The template argument alone tells a fort fight from a hero fight; the start and result
    // routes of both lead to the same methods.
    on("activity.teambattle_getFighter", &ActivityHandler::onSvrFighters<WarFieldFight>);
    on("activity.teambattle_fightStart", &ActivityHandler::onSvrStart);
    on("activity.teambattle_fightResultCalc", &ActivityHandler::onSvrWarFieldResult);
    on("activity.teambattle_hero_getFighter", &ActivityHandler::onSvrFighters<WarFieldHeroFight>);
    on("activity.teambattle_hero_fightStart", &ActivityHandler::onSvrStart);
    on("activity.teambattle_hero_fightResultCalc", &ActivityHandler::onSvrWarFieldResult);
    on("activity.teambattle_sync_exploit", &ActivityHandler::onSvrWarFieldExploit);
    on("activity.teambattle_rank", &ActivityHandler::onSvrWarFieldHeroRanking);
    on("activity.teambattle_shop_show", &ActivityHandler::onSvrWarFieldShop);
    onSuccess("activity.teambattle_shop_buy", WarShopBought);
    on("activity.teambattle_effects1", &ActivityHandler::onSvrWarFieldEffect1);
    // Ends in the same WarEffect message as onSvrWarFieldEffect1, which adds the fort's id to it.
    onSuccess("activity.teambattle_effects2", WarEffect);
    onSuccess("activity.teambattle_kickout", WarKickedOut);
}

// The map

void ActivityHandler::readWarPlayer(const Fields& answer)
{
    EnterWarFieldPlayerInfo& player = war_.player;
    // These values sit in an object of their own inside the answer, unlike the team and numbers
    // that onSvrWarFieldInfo reads from the top level.
    const Fields fields = answer.object("teambattleinfo");
    fields.read("team", player.team).read("fort_id", player.fort_id).read("win_count", player.win_count);
    fields.read("exploit", player.exploit).read("token", player.token);
}

// Only those who enter are told the names of the forts.
void ActivityHandler::readForts(const Fields& answer)
{
    // The old list is moved aside because the new one replaces it entirely; a fort that the answer
    // leaves out is gone afterwards.
    const std::vector<WarFieldTowersInfo> known = std::move(war_.forts);
    war_.forts = Base::recordsOf(answer.list("towers"), [&known](const Fields& fields) {
        WarFieldTowersInfo fort;
        fields.read("defence_cdtime", fort.defence_cdtime).read("team", fort.team);
        fields.read("player_n", fort.player_n).read("fort_id", fort.fort_id);
        // Matched by fort_id, not by position, so the server may send the forts in another order.
        // The old name is set before "name" is read, so that a name in the answer wins.
        const auto before = std::ranges::find(known, fort.fort_id, &WarFieldTowersInfo::fort_id);
        if (before != known.end())
            fort.name = before->name;
        fields.read("name", fort.name);
        return fort;
    });
}

bool ActivityHandler::onSvrWarFieldInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    EnterWarFieldInfo& state = war_.state;
    const Fields fields(answer);
    fields.read("team", state.team).read("team1num", state.team1num).read("team2num", state.team2num);
    fields.read("defence_cdtime", state.defence_cdtime).read("attack_cdtime", state.attack_cdtime);
    fields.read("boss_leftHp", state.boss_leftHp).read("boss_maxHp", state.boss_maxHp);
    fields.read("reset_time", state.reset_time).read("reward_time", state.reward_time);
    fields.read("totalPower", state.totalPower);
    // The camp is kept twice, in state and in player, and both must change together. Who has no
    // camp can hold no fort, hence the 0 below. readWarPlayer comes after this, so what the answer
    // says about the player has the last word.
    war_.player.team = state.team;
    if (state.team == 0)
        war_.player.fort_id = 0;
    readWarPlayer(fields);
    readForts(fields);
    notify(WarFieldEntered);
    return true;
}

void ActivityHandler::requestChooseTeam(unsigned char team)
{
    // Remembered because onSvrChooseTeam takes the camp from here once the server agrees. Until
    // then player.team and state.team keep the old one.
    war_.askedTeam = team;
    request("activity.teambattle_choose", { { "team", static_cast<int>(team) } });
}

bool ActivityHandler::onSvrChooseTeam(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("heroFlag", war_.playsHero);
    fields.read("team1num", war_.state.team1num).read("team2num", war_.state.team2num);
    // A refusal has returned above, so the camp changes only on success. readWarPlayer follows and
    // may still set player.team from the answer.
    war_.player.team = war_.state.team = war_.askedTeam;
    readWarPlayer(fields);
    notify(WarTeamChosen, war_.state.team1num, war_.state.team2num);
    return true;
}

bool ActivityHandler::onSvrWarFieldDefend(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The player's own fort and the list are both renewed, since the defence changes the two
    // together.
    fields.read("fort_id", war_.player.fort_id);
    readForts(fields);
    notify(WarFortDefended, fields.get<unsigned>("defence_cdtime"));
    return true;
}

bool ActivityHandler::onSvrWarFieldExploit(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("exploit", war_.player.exploit);
    notify(WarExploitChanged, war_.player.exploit);
    return true;
}

bool ActivityHandler::onSvrWarFieldEffect1(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    notify(WarEffect, Fields(answer).get<unsigned>("fort_id"));
    return true;
}

// Fights

// Whether the fort may be attacked. A refusal says nothing about the forts.
bool ActivityHandler::onWarFieldFighterOpinion(unsigned code, Json::Value* answer)
{
    static constexpr unsigned fortIsClosed = 1004;
    // This code is an expected reply and not a failure: it gets its own message and counts as
    // handled. The list of forts is left alone.
    if (code == fortIsClosed) {
        notify(WarFortClosed);
        return true;
    }
    if (code != 0)
        return false;
    readForts(Fields(answer));
    // A successful answer can still say no, so listeners must look at the value that comes with
    // the message.
    notify(WarFortChecked, Fields(answer).get<bool>("check"));
    return true;
}

// Of a fort and of a hero, who defends nothing.
bool ActivityHandler::onSvrWarFieldResult(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // Built afresh and then moved into war_.result, so nothing of an earlier fight remains, such
    // as the fort_id of a fort fight after one with a hero.
    WarFieldResult result;
    const Fields fields(answer);
    fields.read("oldExploit", result.oldExploit).read("newExploit", result.newExploit);
    fields.read("oldToken", result.oldToken).read("newToken", result.newToken);
    fields.read("oldDefenceN", result.oldDefenceN).read("newDefenceN", result.newDefenceN);
    fields.read("totalPower", result.totalPower).read("fort_id", result.fort_id);
    fields.read("bossFlag", result.bossFlag).read("boss_leftHp", result.boss_leftHp);
    fields.read("boss_maxHp", result.boss_maxHp);
    // These two go straight into war_, as they concern the player's further part in the war and
    // not this one result.
    fields.read("defenceFlag", war_.playsDefence).read("heroFlag", war_.playsHero);
    // The result and the enemy are stored even if the prizes cannot be read in full. Only the
    // notification is held back, and the return value passes the failure on.
    const bool isComplete = readPrizes(answer, result);
    war_.result = std::move(result);
    war_.enemy = WarFieldEnemyInfo(fields["fighter"]);
    if (isComplete)
        notify(FightResultArrived);
    return isComplete;
}

// Heroes

static void readWarHero(const Fields& fields, WarFieldRankingPlayerInfo& hero)
{
    // The name arrives as "role" and goes through a setter, unlike the rank.
    hero.setNickName(fields.get<std::string>("role"));
    fields.read("rank", hero.rank);
}

bool ActivityHandler::onSvrWarFieldHeroRanking(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    WarFieldSelfInfo& own = war_.ownRank;
    const Fields fields(answer);
    fields.read("selfRank", own.selfRank).read("heroFlag", own.heroFlag).read("fightFlag", own.fightFlag);
    fields.read("heroN", own.heroN);
    war_.ranking = playersOf(fields.list("ranks"), readWarHero);
    notify(WarRankingArrived);
    return false;
}

// The shop

static WarFieldShopInfo goodOf(const Fields& fields)
{
    // The values are given by position, so their order must follow the fields of WarFieldShopInfo.
    // autoId is kept apart from the id of the item itself.
    return { { kindOf(fields.get<unsigned>("type")), fields.get<unsigned>("id") },
        fields.get<unsigned>("autoId"), fields.get<unsigned>("needExploit"), fields.get<bool>("buyFlag"),
        fields.get<std::string>("name") };
}

bool ActivityHandler::onSvrWarFieldShop(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The player's exploit is renewed along with the goods, so that it can be held against each
    // needExploit. The notification carries the fresh value.
    fields.read("exploit", war_.player.exploit);
    war_.goods = Base::recordsOf(fields.list("items"), goodOf);
    notify(WarShopArrived, fields.get<unsigned>("cd"), war_.player.exploit);
    return true;
}

} // namespace DB

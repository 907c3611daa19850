/*
 * Plays the fighting features as one player against the practice server and checks both its
 * answers and the state it keeps. A test usually arranges the state with set(), sends a request
 * with ask(), and compares the answer or state() with what was there before. A fight takes three
 * requests in a fixed order: the fighters, the start and the result, tied together by a battleId
 * and by the "fight" part of the state. A few tests leave the requests aside and read the
 * recordings of the world directly, over many fight numbers, to check rules that no single fight
 * would prove.
 */
#include "tests/handlers/PlayedServer.h"

#include <gmock/gmock.h>

#include <cmath>
#include <set>

// What players do in the fighting features, and what they hear next.
namespace {

class PracticeFights : public PlayedServer {
protected:
    // gtest builds a new fixture for each test, so each begins with a freshly entered player and
    // may spend or overwrite the state as it likes.
    PracticeFights() { enter("emperor"); }

    // A whole duel: its fighters, the fight, the result. The line breaks before each of them.
    Json::Value fight(const std::string& fighters, const std::string& body, const std::string& start,
        const std::string& result, bool isLost = false)
    {
        // Asking for the fighters is what costs. The state is noted after this first request, so
        // the repeated one below must leave both the day's counters and the purse as they are.
        EXPECT_EQ(ask(fighters, body).code, practice::Done) << fighters;
        const Json::Value today = state("today"), info = state("info");
        const practice::Message first = ask(fighters, body);
        EXPECT_EQ(first.code, practice::Done) << fighters;
        EXPECT_EQ(state("today"), today) << "paid twice";
        EXPECT_EQ(state("info"), info) << "paid twice";
        set("fight.isLost", isLost);
        const std::string battle = R"({"battleId": ")" + first.data["battleId"].asString() + "\"}";
        // The battle is known but has not been started, and a result must not be had in this
        // state. If this passed, a player could collect without a fight.
        EXPECT_EQ(ask(result, battle).code, practice::NoSuchThing) << "paid before it was fought";
        // The arena and the boss challenges start without a body, so their server side has to know
        // the open fight by itself. The others name it by its battleId.
        const bool isNamed = start != "arena.start" && !start.starts_with("activity.activityChallenge");
        const auto play = [&] { return ask(start, isNamed ? battle : ""); };
        const Json::Value played = play().data;
        EXPECT_EQ(played["result"], isLost ? 0 : 1);
        // A second start replays the same fight. Were it fought anew, a player could repeat it
        // until he won.
        EXPECT_EQ(play().data, played);
        const Json::Value told = ask(result, battle).data;
        // A copy of the whole state, since the reward may land anywhere in it. The repeated
        // request must give the same result and change nothing, not even a counter.
        const Json::Value paid = session.player->state;
        EXPECT_EQ(ask(result, battle).data, told) << "whose line broke asks again";
        EXPECT_EQ(session.player->state, paid) << "paid twice";
        return told;
    }
};

} // namespace

TEST_F(PracticeFights, WhoeverBeatsTheFirstIsTheFirst)
{
    set("info.rank", 2);
    // With rank 2 the player finds rank 1 at the head of the list, which the next line confirms
    // before the duel relies on it.
    const Json::Value first = ask("arena.recommend", R"({"refresh": 0})").data["data"][0];
    EXPECT_EQ(first["rank"], 1);
    const std::string him = R"({"revenge": 0, "defenser": )" + first["userId"].asString() + '}';
    const Json::Value honour = state("info.honour");
    // The lost duel comes first, while the player is still second: it must leave rank and honour
    // alone. The win after it starts from the same rank 2 and moves him to 1.
    EXPECT_EQ(fight("arena.getFighter", him, "arena.start", "arena.resultCalc", true)["newRank"], 2);
    EXPECT_EQ(state("info.honour"), honour);
    const Json::Value result = fight("arena.getFighter", him, "arena.start", "arena.resultCalc");
    EXPECT_EQ(result["newRank"], 1);
    EXPECT_EQ(result["rank"], 1);
    const Json::Value ranks = ask("arena.ranks").data;
    EXPECT_EQ(ranks[0]["userRole"], state("info.userRole"));
    // The two have changed places: the beaten man is now at index 1, where the player was. The
    // player himself is recognised by his name in the line above.
    EXPECT_EQ(ranks[1]["userId"], first["userId"]);
}

// His answers may be late, and he taps on.
TEST_F(PracticeFights, OnlyTheFightThatBeginsIsPaidFor)
{
    const Json::Value left = state("today.duels");
    const Json::Value others = ask("arena.recommend", R"({"refresh": 0})").data["data"];
    for (const Json::Value& each : others)
        EXPECT_EQ(
            ask("arena.getFighter", R"({"revenge": 0, "defenser": )" + each["userId"].asString() + '}').code,
            practice::Done);
    // Several opponents were asked for and none was fought, so the fights replace one another and
    // a single duel is taken from the day.
    EXPECT_EQ(state("today.duels"), left.asInt() - 1);
}

TEST_F(PracticeFights, ARefreshedArenaHasOthersAndAPrice)
{
    set("info.rank", 500);
    set("info.gold", 20);
    // Refresh 0 shows the list without charge. Of the 20 gold, the first paid refresh must be
    // affordable and the second not, so with a constant price anything over 10 and up to 20
    // passes.
    const Json::Value before = ask("arena.recommend", R"({"refresh": 0})").data["data"];
    const Json::Value after = ask("arena.recommend", R"({"refresh": 1})").data["data"];
    EXPECT_NE(before[0]["userId"], after[0]["userId"]);
    EXPECT_NE(after[0]["id"], after[1]["id"]);
    EXPECT_EQ(ask("arena.recommend", R"({"refresh": 1})").code, practice::TooLittleGold);
}

TEST_F(PracticeFights, OthersAreAsStrongOnEveryPage)
{
    // Three numbers must agree for each opponent: the power in the arena's list, the power on his
    // own page, and the sum of his heroes' power on that page.
    const Json::Value opponents = ask("arena.recommend", R"({"refresh": 0})").data["data"];
    EXPECT_EQ(opponents.size(), 10u);
    for (const Json::Value& opponent : opponents) {
        const Json::Value page =
            ask("otherPlayer.playerInfo", R"({"userId": )" + opponent["userId"].asString() + '}').data;
        // 64 bits, because the sum of several heroes is compared with a power that is read as 64
        // bits as well.
        std::int64_t heroes = 0;
        for (const Json::Value& hero : page["data"])
            heroes += hero["cardBattleSum"].asInt64();
        EXPECT_EQ(page["userInfo"]["totalPower"], opponent["totalPower"]) << opponent["userRole"].asString();
        EXPECT_EQ(heroes, opponent["totalPower"].asInt64()) << opponent["userRole"].asString();
    }
}

TEST_F(PracticeFights, HonourLiftsTheRankAndItsRewardIsGivenOnce)
{
    set("info.general", 1);
    set("info.honour", 199);
    // Read before the duel and asserted, since the list is indexed next. It begins with genId 18,
    // so an entry's index is not its genId.
    const Json::Value awards = ask("arena.awardInfo").data["items"];
    ASSERT_EQ(awards.size(), 18u);
    EXPECT_EQ(awards[0]["genId"], 18);
    // The reward of general 2 is refused while the player is still general 1. The same request
    // succeeds after the duel, which shows that the rank was the only thing lacking.
    EXPECT_EQ(ask("arena.getAwardInfo", R"({"genId": 2})").code, practice::NotPossible);
    const std::string him = R"({"revenge": 0, "defenser": 9003})";
    // From 199 honour a single win has to cross the bound to general 2. Without the honour set
    // above, the test would depend on how much the entered player happens to have.
    EXPECT_EQ(fight("arena.getFighter", him, "arena.start", "arena.resultCalc")["newGeneral"], 2);
    EXPECT_EQ(ask("arena.getAwardInfo", R"({"genId": 2})").code, practice::Done);
    EXPECT_EQ(ask("arena.getAwardInfo", R"({"genId": 2})").code, practice::NotPossible);
}

TEST_F(PracticeFights, TheAbyssLeadsUpUntilItsLastFloor)
{
    // Climbs one floor at difficulty 2 with the outcome the caller wants; the two stars expected
    // below belong to that difficulty.
    const auto climb = [this](bool isLost) {
        return fight("palace.getFighter", R"({"diff": 2})", "palace.start", "palace.calc", isLost);
    };
    set("abyss.floor", 9);
    EXPECT_EQ(climb(false)["addStar"], 2);
    // The win on floor 9 leads to floor 10. The defeat there blocks further fights until the
    // relive request, and the win after it ends the climb with status 2, so no floor 11 is
    // offered.
    EXPECT_EQ(ask("palace.check").data["floor"], 10);
    climb(true);
    EXPECT_EQ(ask("palace.getFighter", R"({"diff": 1})").code, practice::NotPossible);
    EXPECT_EQ(ask("palace.relive").code, practice::Done);
    climb(false);
    EXPECT_EQ(ask("palace.check").data["status"], 2);
    EXPECT_EQ(ask("palace.getFighter", R"({"diff": 1})").code, practice::NotPossible);

    // An attack blessed by a tenth.
    const auto strike = [this](int blessing) {
        set("abyss.status", 1);
        set("abyss.buff[0]", blessing);
        set("lastFight", 1);
        // Setting lastFight back to 1 makes the fight opened here number 2 both times, which is
        // the battleId that the start below names. With the same number, the two strikes differ by
        // the blessing alone.
        EXPECT_EQ(ask("palace.getFighter", R"({"diff": 1})").code, practice::Done);
        set("fight.isLost", false);
        // Takes the hardest single blow on an enemy, since myCard is 0 for the enemy's cards. A
        // sum would not do: blows end with the life of the victim, so the total hardly grows with
        // the attack.
        int most = 0;
        practice::followCards(
            ask("palace.start", R"({"battleId": "2"})").data["data"], [&most](const Json::Value& card) {
                if (card["myCard"].asInt() == 0)
                    most = std::max(most, card["damage"].asInt());
            });
        set("fight", Json::objectValue);
        return most;
    };
    const int plain = strike(0);
    // A blessing of 1000 is a tenth, so it is counted in ten-thousandths. The margin is 3 percent
    // of the plain blow: for a plain blow of 1000, anything from 1070 to 1130 passes.
    EXPECT_NEAR(strike(1000), plain * 1.1, plain * 0.03);
    set("abyss.status", 2);

    set("abyss.stars", 6);
    EXPECT_EQ(ask("palace.getbuff", R"({"buffIndex": 3})").code, practice::NotPossible);
    // Six stars do not buy the third blessing but do buy the second, and none is left afterwards.
    // The refused request must not have taken any, or this one would fail.
    EXPECT_EQ(ask("palace.getbuff", R"({"buffIndex": 2})").code, practice::Done);
    EXPECT_EQ(ask("palace.check").data["star"], 0);
    EXPECT_EQ(ask("palace.rank", R"({"oper": 2})").data["isGet"], 0);
    // The first request hands over the reward and the second is refused, so it cannot be collected
    // twice.
    EXPECT_EQ(ask("palace.rank", R"({"oper": 2})").code, practice::NotPossible);
}

TEST_F(PracticeFights, ABossFallsAndComesBack)
{
    const char* const boss = R"({"bossIndex": 1})";
    const auto challenge = [&] {
        set("restsUntil", 0);
        fight("activity.activityChallengeGetFighter", boss, "activity.activityChallengeFightStart",
            "activity.activityChallengeFightResultCalc");
    };
    // Taken before any blow, so this is the boss's full life. The last line of the test compares
    // with it after his return.
    const unsigned life = ask("activity.challengeBossView", boss).data["bossHp"].asUInt();
    challenge();
    EXPECT_LT(ask("activity.challengeBossView", boss).data["bossHp"].asUInt(), life);
    // The rest follows from the fight just finished. The challenge lambda clears it beforehand,
    // which is why it can run twice in this test without waiting.
    EXPECT_EQ(ask("activity.activityChallengeGetFighter", boss).code, practice::NotPossible)
        << "he must rest";
    set("bosses.1.life", 1);
    // With one life point left any hit is enough, so the boss falls in this fight however strong
    // the player is. A cooldown above 0 then shows that he is away.
    challenge();
    EXPECT_GT(ask("activity.challengeBossView", boss).data["cd"].asUInt(), 0u);
    set("bosses.1.returnsAt", 0);
    // Nothing ticks in between: the return time set to 0 already lies in the past, and the next
    // view must show him whole again.
    EXPECT_EQ(ask("activity.challengeBossView", boss).data["bossHp"].asUInt(), life);
}

TEST_F(PracticeFights, APointChangesHandsWithItsLastDefender)
{
    EXPECT_EQ(ask("activity.teambattle_choose", R"({"team": 1})").code, practice::Done);
    EXPECT_EQ(state("info.team"), 1);
    const char *const near = R"({"fort_id": 3})", *const far = R"({"fort_id": 13})";
    // A distant point is closed before its strength matters, while the near one passes the check.
    // Neither request may start a fight or use up a token.
    EXPECT_EQ(ask("activity.teambattle_getFighter_check", far).code, practice::PointClosed);
    EXPECT_EQ(ask("activity.teambattle_getFighter_check", near).data["check"], false);
    const Json::Value token = state("war.token");
    // One victory is enough to take the point, and the map is read only afterwards.
    fight("activity.teambattle_getFighter", near, "activity.teambattle_fightStart",
        "activity.teambattle_fightResultCalc");
    const Json::Value map = ask("activity.teambattle_enter").data;
    // Index 2 is fort 3, since the forts are counted from 1. It now belongs to team 1 and is
    // shielded for a while, as its cooldown shows, and the attacker has one of his own.
    EXPECT_EQ(map["towers"][2]["team"], 1);
    EXPECT_GT(map["towers"][2]["defence_cdtime"].asUInt(), 0u);
    EXPECT_GT(map["attack_cdtime"].asUInt(), 0u);
    // fight() asks for the fighters twice, yet a single token is gone.
    EXPECT_EQ(map["teambattleinfo"]["token"].asInt(), token.asInt() - 1);
}

TEST_F(PracticeFights, ACampSellsEachThingOnce)
{
    const char *const shop = R"({"shop_id": 1})", *const blade = R"({"autoId": 10000})";
    // True means that the piece can still be bought. The flag of the first item turns after buying
    // autoId 10000, so the two are the same piece.
    EXPECT_EQ(ask("activity.teambattle_shop_show", shop).data["items"][0]["buyFlag"], true);
    EXPECT_EQ(ask("activity.teambattle_shop_buy", blade).code, practice::Done);
    EXPECT_EQ(ask("activity.teambattle_shop_show", shop).data["items"][0]["buyFlag"], false);
    EXPECT_EQ(ask("activity.teambattle_shop_buy", blade).code, practice::NoneLeft);
    // A piece that may not be had gets a different answer from one that is sold out, so the player
    // can be told the right reason.
    EXPECT_EQ(ask("activity.teambattle_shop_buy", R"({"autoId": 10004})").code, practice::NotPossible);
}

// Whatever the recording: who can only help does that first, and strikes without a skill.
TEST_F(PracticeFights, EveryCardCastsTheSkillOfItsOwnHero)
{
    constexpr unsigned strike = 1000001, flood = 1000401, healing = 1000901, drain = 1001601, certain = 10000;
    const practice::World& world = game.world();
    practice::Recordings::Setting setting;
    // Three cards at places 0, 2 and 4 with the skills under test. The pairs are place and skill.
    setting.cards = { { 0, flood }, { 2, healing }, { 4, drain } };
    setting.cast = world.ids["rivals"];
    // Gathered over the twelve fights together, because a single recording need not contain every
    // kind of step. The final check asks for the kinds on the whole.
    std::set<std::string> seen;
    for (setting.number = 0; setting.number < 12; ++setting.number) {
        // Keyed by side and place, since both sides count their places from the same numbers. It
        // gives the skill that a step may show for its card.
        std::map<std::pair<bool, unsigned>, unsigned> skills;
        std::set<unsigned> standing;
        for (const practice::Recordings::Card& card : setting.cards)
            skills[{ true, card.place }] = card.skill.asUInt();
        for (const Json::Value& enemy : world.recordings.enemies(setting)) {
            skills[{ false, enemy["pos"].asUInt() }] =
                world.tables.find("CardBaseData", enemy["id"].asInt64())["skillId"].asUInt();
            // The places of the enemies still alive. A step that shows one dead strikes him off,
            // and after a won fight nobody may be left.
            standing.insert(enemy["pos"].asUInt());
        }
        // Begun anew for each fight, so a healer may heal once in each of the twelve.
        std::set<unsigned> helped;
        practice::followCards(world.recordings.rounds(setting), [&](const Json::Value& step) {
            for (const std::string& part : step.getMemberNames())
                seen.insert(part);
            const bool isMine = step["myCard"].asBool();
            const unsigned place = step["cardIndex"].asUInt(), skill = step["skillId"].asUInt();
            if (!isMine && step["dead"].asBool())
                standing.erase(place);
            if (step["battleStyle"] == 2) {
                const unsigned own = skills.at({ isMine, place });
                seen.insert(step["skillId"].asString());
                // A card may strike plainly if it heals, as it does so once and strikes
                // afterwards, or if its skill has a chance below 10000, which is certainty in
                // ten-thousandths. A card with a certain skill has no such way out.
                const bool isFree =
                    own == healing || world.tables.find("SkillData", own)["chance"].asUInt() < certain;
                // The conditional binds last: the strike is expected where it is seen and allowed,
                // otherwise the card's own skill. A card with a certain skill that strikes plainly
                // is thus compared with that skill and fails.
                EXPECT_EQ(skill, skill == strike && isFree ? strike : own) << "in fight " << setting.number;
                // insert() reports false for a place that is already in the set, so a second
                // healing from there fails. Skills other than healing do not touch the set.
                EXPECT_TRUE(skill != healing || helped.insert(place).second) << "healed twice";
                // An upper bound, not an equality: when fewer targets are standing than param
                // allows, the list is shorter.
                EXPECT_LE(step["attack"].size(), world.tables.find("SkillData", skill)["param"].asUInt());
            }
        });
        EXPECT_THAT(standing, testing::IsEmpty()) << "after the victory of fight " << setting.number;
    }
    // The first names are members of the steps, while the last is the healing skill's id, put into
    // the same set by the loop. Without this check the expectations above could hold merely
    // because no such step ever came.
    EXPECT_THAT(seen,
        testing::IsSupersetOf(
            { "buffAdd", "buffDel", "union", "gank", "id", "recover", "suckBlood", "1000901" }));
}

TEST_F(PracticeFights, ASkillWorksAsOftenAsItsPageSays)
{
    constexpr unsigned arrow = 1000601, fights = 1000, attack = 1000;
    const practice::World& world = game.world();
    const Json::Value& skill = world.tables.find("SkillData", arrow);
    Json::Value hero;
    // The hero gets a round attack of his own, so that the damage follows from the table's rate
    // alone.
    hero["phy_attack"] = attack;
    practice::Recordings::Setting setting;
    setting.cards = { { 0, arrow, hero } };
    setting.cast = world.ids["rivals"];
    unsigned blows = 0, shots = 0;
    for (setting.number = 0; setting.number < fights; ++setting.number)
        practice::followCards(world.recordings.rounds(setting), [&](const Json::Value& step) {
            // Counts the player's own actions. Steps with sing 1 are left out of both counters, or
            // the share of shots would be wrong.
            if (step["battleStyle"] != 2 || !step["myCard"].asBool() || step["sing"] == 1)
                return;
            ++blows;
            if (step["skillId"] != arrow)
                return;
            ++shots;
            EXPECT_EQ(step["attack"][0]["hit"], 1);
            // With an attack of 1000 a rate of 1.25 would have to give exactly 1250. The equality
            // leaves no room for chance: a shot hits and does its full damage.
            EXPECT_EQ(step["attack"][0]["damage"].asUInt(), std::lround(attack * skill["rate"].asDouble()));
        });
    // The chance is kept in ten-thousandths, so 3000 would mean 0.30, and a share between 0.27 and
    // 0.33 would pass. The thousand fights are there to keep the scatter well inside that margin.
    EXPECT_NEAR(static_cast<double>(shots) / blows, skill["chance"].asDouble() / 10000, 0.03);
}

TEST_F(PracticeFights, ASkillReachesAsManyAsItsPageSays)
{
    constexpr unsigned halberd = 1000301, reach = 3;
    practice::Recordings::Setting setting;
    setting.cards = { { 0, halberd } };
    setting.cast = game.world().ids["rivals"];
    for (setting.number = 0; setting.number < 12; ++setting.number) {
        // The number of living enemies has to be known at each blow, because the expected reach
        // depends on it.
        std::set<unsigned> standing;
        for (const Json::Value& enemy : game.world().recordings.enemies(setting))
            standing.insert(enemy["pos"].asUInt());
        practice::followCards(game.world().recordings.rounds(setting), [&](const Json::Value& step) {
            // Relies on the steps coming in the order of the fight: an enemy is struck off at the
            // step that shows him dead, and so still counts for a blow before it.
            if (!step["myCard"].asBool() && step["dead"].asBool())
                standing.erase(step["cardIndex"].asUInt());
            if (step["skillId"] == halberd && step["myCard"].asBool() && step["sing"] != 1) {
                // Three targets while three or more enemies stand, and otherwise as many as are
                // left: with two standing, two.
                EXPECT_EQ(step["attack"].size(), std::min<std::size_t>(reach, standing.size()));
            }
        });
    }
}

// In his power and in the blows of a fight: each case is a way to spend gold, cards or stones on the captain.
TEST_F(PracticeFights, WhateverIsPaidForMakesStronger)
{
    // All that the enemies suffer in the first wave of a battle.
    const auto blows = [this] {
        // The fragment stops inside the quotes of the battleId. Closing them at once gives an
        // empty id, which opens a new battle; putting the id in first goes on with that battle.
        const std::string battle = R"("chapter": 1, "battle": 101, "diff": 1, "userId": 1, "battleId": ")";
        const Json::Value id = ask("fight.getFighter", '{' + battle + R"(", "buy": 0})").data["battleId"];
        std::int64_t sum = 0;
        // Starts one wave and asks for no result, so nothing is paid out that could change the
        // player between two measurements.
        practice::followCards(ask("fight.start", '{' + battle + id.asString() + "\"}").data["data"],
            [&sum](const Json::Value& card) {
                if (card["myCard"].asInt() == 0)
                    sum += card["damage"].asInt64();
            });
        return sum;
    };
    // Each case names the state it needs as paths with values, then the request that spends
    // something. The last field is false where the gain shows in his power but not in the damage
    // he deals.
    const struct {
        const char *what, *before, *route, *body;
        bool isSeenInBlows = true;
    } cases[] = {
        { "a level", R"({"cards.1.level": 20, "cards.1.exp": 0})", "card.upgrade",
            R"({"autoId1": 1, "autoId2": 45, "autoId3": 46, "autoId4": 47})" },
        { "a level of his skill", "{}", "card.upgradeSkill", R"({"autoId": 1})" },
        { "a skill of his rebirth", R"({"cards.1.tempRebornSkills": [1000101]})", "card.saveCardRebornSkill",
            R"({"cardId": 1})" },
        { "a star", R"({"cards.1.star_lev": 0})", "card.evolution", R"({"autoId": 1})" },
        { "a grade", R"({"cards.1.id": 1000002})", "card.advance",
            R"({"autoId1": 1, "autoId2": 7, "autoId3": 41, "autoId4": 42, "autoId5": 43, "autoId6": 44})" },
        { "a better piece", R"({"worn.1_1.equipId": 1111051})", "equip.strengthen",
            R"({"equipId": "1111051_1_1", "type": 0, "option": 0})" },
        { "a better piece instead of the one that he is used to",
            R"({"worn.1_1.equipId": 1111011, "bag.1111021": 1})", "equip.takeonEquip",
            R"({"equipId": "1111021_0_0", "place": 1, "below": 1, "option": 0})" },
        { "a piece made for him", R"({"worn.1_1.equipId": 4111052, "bag.1111051": 1})", "equip.takeonEquip",
            R"({"equipId": "1111051_0_0", "place": 1, "below": 1, "option": 0})" },
        { "a better formation", R"({"formationId": 1011, "formations": [1011, 1012]})", "card.useFormation",
            R"({"formationId": 1012})" },
        { "an enchantment", "{}", "card.enchant", R"({"autoId": 1})" },
        { "a rebirth", R"({"cards.1.place": 0, "cards.48.place": 1})", "card.changes",
            R"({"autoId1": 48, "autoId2": 49, "autoId3": 50})" },
        { "a merged card", "{}", "card.rebirth",
            R"({"mainCardAutoId": 1, "materialAutoId": 20, "rebirthIndex": 1})",
            false }, // it lends no attack
    };
    // A copy, put back before each case. Without it the levels, pieces and materials used by one
    // case would carry over, and the order of the table would matter.
    const Json::Value morning = session.player->state;
    for (const auto& [what, before, route, body, isSeenInBlows] : cases) {
        SCOPED_TRACE(what);
        session.player->state = morning;
        // The text is an object whose member names are paths into the state; an empty object
        // leaves the state as it was.
        const Json::Value changes = *practice::parseJson(before);
        for (const std::string& path : changes.getMemberNames())
            set(path, changes[path]);
        // Both measurements must come after the preparations and before the request, since the
        // preparations themselves change his strength.
        const std::int64_t power = state("info.totalPower").asInt64(), struck = blows();
        EXPECT_EQ(ask(route, body).code, practice::Done);
        EXPECT_GT(state("info.totalPower").asInt64(), power);
        if (isSeenInBlows) {
            // The second battle is opened like the first, so the improvement between them is what
            // should make the sum larger.
            EXPECT_GT(blows(), struck);
        }
    }
}

// Also when the player has moved his cards after he saw the enemies.
TEST_F(PracticeFights, EnemiesFallWhenTheirLifeIsSpent)
{
    const std::string battle = R"("chapter": 1, "battle": 101, "diff": 1, "userId": 1, "battleId": ")";
    unsigned charms = 0;
    for (unsigned number = 0; number < 8; ++number) {
        SCOPED_TRACE(number);
        // An empty id opens the battle. The number can be set only after that, as it is part of
        // the open fight, and asking again with the id then shows the enemies of the chosen
        // number.
        const std::string id =
            ask("fight.getFighter", '{' + battle + R"(", "buy": 0})").data["battleId"].asString();
        set("fight.number", number);
        const Json::Value shown = ask("fight.getFighter", '{' + battle + id + R"(", "buy": 0})").data;
        Json::Value moved;
        for (Json::Value card : shown["self"]) {
            // Mirrors the line-up over the places 0 to 5: the card at 0 goes to 5 and the one at 2
            // goes to 3. Every card moves, since no place is its own mirror.
            card["pos"] = 5 - card["pos"].asUInt();
            card["userId"] = 1;
            card.removeMember("hp");
            moved["data"].append(card);
        }
        moved["userId"] = 1;
        moved["battleId"] = id;
        EXPECT_EQ(ask("fight.embattle", practice::writeJson(moved)).code, practice::Done);

        // Keeps a tally of each enemy's life, beginning with the hp that the player was shown
        // before he moved his cards.
        std::map<unsigned, std::int64_t> left;
        for (const Json::Value& enemy : shown["data"])
            left[enemy["pos"].asUInt()] = enemy["hp"].asInt64();
        practice::followCards(
            ask("fight.start", '{' + battle + id + "\"}").data["data"], [&](const Json::Value& card) {
                for (const Json::Value& charm : shown["charm"])
                    if (charm["id"] == card["id"] && ++charms > 0) {
                        EXPECT_EQ(charm["cellIndex"].asUInt(), card["cellIndex"].asUInt());
                    }
                if (card["myCard"].asInt() != 0)
                    return;
                // A place that was never announced would be created here with life 0 and fail the
                // next check, as would a step for an enemy who is already dead.
                std::int64_t& life = left[card["cardIndex"].asUInt()];
                EXPECT_GT(life, 0);
                life += card["recover"].asInt64() - card["damage"].asInt64();
                // Life must reach exactly 0 in the step marked dead, and in no other. An enemy
                // with 300 left may be hit for 300 but not for 350, so the recorded damage has to
                // stop at what remains.
                EXPECT_EQ(life == 0, card["dead"].asBool());
            });
        set("fight", Json::objectValue);
        set("info.strength", 100);
    }
    // Proves that charms did turn up in the eight fights; otherwise the check of their cells would
    // have passed without running.
    EXPECT_GT(charms, 0U);
}

// More stars, levels and equipment bring what the pages promise.
TEST_F(PracticeFights, AHeroGainsWhatIsPromised)
{
    const auto value = [this](const char* card, const char* name) { return state(card)[name].asInt(); };
    const practice::Tables& tables = game.world().tables;
    const char* const novice = "cards.6";
    const Json::Value& row = tables.find("CardBaseData", state(novice)["id"].asInt64());
    set("cards.6.level", 10);
    const int attack = value(novice, "phy_attack"), hp = value(novice, "hp");
    set("cards.6.level", 13);
    // Three levels, from 10 to 13, each worth twice the powerRate: a rate of 7 would give 42. Life
    // grows by ten times its own rate for each level. Differences are compared, so whatever else
    // the card has does not disturb.
    EXPECT_EQ(value(novice, "phy_attack") - attack, 3 * 2 * row["powerRate"].asInt());
    EXPECT_EQ(value(novice, "hp") - hp, 3 * 10 * row["hpRate"].asInt());

    const Json::Value power = state("info.totalPower");
    const int armed = value("cards.1", "phy_attack");
    // The piece is looked up in the table of exclusive equipment under the id that is worn at 1_1.
    // The same suffix makes up the name by which the request takes it off.
    const Json::Value& blade = // made for him
        tables.find("ExclusiveEquipData", state("worn")["1_1"]["equipId"].asInt64());
    const std::string name = blade["id"].asString() + "_1_1";
    EXPECT_EQ(ask("equip.undoEquip", R"({"equipId": ")" + name + "\"}").code, practice::Done);
    // Exactly the attack of the table is lost, neither more nor less. The old value had to be read
    // before the piece came off.
    EXPECT_EQ(armed - value("cards.1", "phy_attack"), blade["attack"].asInt());
    EXPECT_LT(state("info.totalPower").asInt(), power.asInt());
}

// So do a formation, merged cards, shared stars and those who fight together.
TEST_F(PracticeFights, ALineUpGainsWhatIsPromised)
{
    constexpr int byHarmony = 60, byFormation = 30, byLuBu = 18; // the last one in percent
    const auto value = [this](const char* card, const char* name) { return state(card)[name].asInt(); };
    const char *const captain = "cards.1", *const diaochan = "cards.5", *const novice = "cards.20";
    // At this point the value already contains the 60 of harmony, which is why it is subtracted
    // further down.
    const int attack = value(diaochan, "phy_attack");
    EXPECT_EQ(state("more.combinationStar"), 3);
    EXPECT_EQ(ask("card.useFormation", R"({"formationId": 1011})").code, practice::Done);
    EXPECT_EQ(value(diaochan, "phy_attack"), attack + byFormation);
    const int hp = value(captain, "hp");
    EXPECT_EQ(ask("card.rebirth", R"({"mainCardAutoId": 1, "materialAutoId": 20, "rebirthIndex": 1})").code,
        practice::Done);
    // The merged card passes on its whole life. Its value is read after the merging, so the card
    // must still be there to be asked.
    EXPECT_EQ(value(captain, "hp"), hp + value(novice, "hp")) << "others raise what is his own";

    // The attack without harmony is the base for the percentage below. Equipping card 8 brings the
    // shared stars from 3 to 0, so the 60 disappear while the 18 percent come in.
    const int alone = attack - byHarmony;
    EXPECT_EQ(ask("card.equip", R"({"autoId": 8, "place": 4})").code, practice::Done);
    EXPECT_EQ(state("more.combinationStar"), 0);
    // The percentage applies to the attack before the formation, whose 30 are added afterwards. An
    // attack of 500 alone would give 500 + 90 + 30 = 620; the division drops any fraction.
    EXPECT_EQ(value(diaochan, "phy_attack"), alone + alone * byLuBu / 100 + byFormation);
}

TEST_F(PracticeFights, WoundsLastUntilTheFightIsOver)
{
    const std::string battle = R"("chapter": 1, "battle": 101, "diff": 1, "userId": 1, "battleId": ")";
    std::string id;
    set("fight", Json::objectValue);
    Json::Value self = ask("fight.getFighter", '{' + battle + R"(", "buy": 0})").data["self"];
    id = state("fight.battleId").asString();
    set("fight.waves", 3);
    set("fight.wave", 2);
    // The fight stands at wave 2 of 3, so it goes on after this start and the wounds have to be
    // kept for the next wave.
    EXPECT_EQ(ask("fight.start", '{' + battle + id + "\"}").code, practice::Done);
    const Json::Value next = ask("fight.getFighter", '{' + battle + id + R"(", "buy": 0})").data["self"];
    const auto strength = [this](const Json::Value& card) {
        return state("cards." + card["id"].asString())["cardBattleSum"].asInt();
    };
    // The position of the card with the least power, taken from its iterator. It is the one
    // expected to fall.
    const auto weakest =
        static_cast<Json::ArrayIndex>(std::ranges::min_element(self, {}, strength) - self.begin());
    for (Json::ArrayIndex i = 0; i < self.size(); ++i)
        EXPECT_EQ(next[i]["hp"], i == weakest ? 0 : self[i]["hp"]) << i;
    const int gold = state("info.gold").asInt();
    EXPECT_EQ(ask("fight.recover",
                  R"({"type": 1, "userId": 1, "battleId": ")" + id + R"(", "autoId": )"
                      + next[weakest]["id"].asString() + '}')
                  .code,
        practice::Done);
    // The same battle is asked for once more: the fallen card has its full life back. This look
    // itself must be free, as the sum checked next shows.
    EXPECT_EQ(ask("fight.getFighter", '{' + battle + id + R"(", "buy": 0})").data["self"][weakest]["hp"],
        self[weakest]["hp"]);
    // Both cost what the page has promised.
    EXPECT_EQ(gold - state("info.gold").asInt(), 100);
    // An empty id with buy 1 pays for a further entry. Gold is still counted from before the
    // recovery, so the 150 below are 100 for the recovery and 50 for this.
    EXPECT_EQ(ask("fight.getFighter", '{' + battle + R"(", "buy": 1})").code, practice::Done);
    EXPECT_EQ(gold - state("info.gold").asInt(), 150);
}

TEST_F(PracticeFights, EachDifficultyHasBattlesOfItsOwn)
{
    // Takes the first chapter of the given kind of play and then its first list of battles in the
    // given difficulty, so no battle number is fixed here.
    const auto battles = [this](const char* play, const char* difficulty) {
        const Json::Value chapter = ask("dup.getChapter", play).data["data"][0]["chapter"];
        return ask("dup.getBattle",
            std::string(R"({"diff": )") + difficulty + R"(, "chapter": )" + chapter.asString() + '}')
            .data["data"][0];
    };
    const Json::Value easy = battles(R"({"play": 1})", "1")[0], hard = battles(R"({"play": 6})", "2")[0];
    EXPECT_EQ(easy["level"], 3);
    EXPECT_EQ(hard["level"], 0);
    EXPECT_EQ(hard["open"], 1);
    const std::string sweep = R"({"type": 1, "battle": )";
    // The hard battle is open but has level 0, meaning that it is not yet won, and so cannot be
    // swept. The easy one with level 3 can.
    EXPECT_EQ(ask("dup.cleanOut", sweep + hard["battle"].asString() + '}').code, practice::NotPossible);
    const practice::Message swept = ask("dup.cleanOut", sweep + easy["battle"].asString() + '}');
    // A sweep brings twice the table's amount in coins: a rewardAmount of 400 would give 800.
    EXPECT_EQ(swept.data["list"][0]["addCoin"],
        2
            * game.world()
                  .tables
                  .find("DuplicationFightData", { { "battleId", easy["battle"].asInt64() } })["rewardAmount"]
                  .asInt());
}

TEST_F(PracticeFights, TrainingsAndEliteBattlesBringWhatTheyAreNamedFor)
{
    // Plays a battle to its end and returns by how much one value of the state has grown. The
    // fight is skipped instead of watched, but the result still has to be asked for.
    const auto gain = [this](
                          const char* chapter, const char* battle, const char* difficulty, const char* what) {
        const std::int64_t before = state(what).asInt64();
        const std::string where = std::string(R"({"userId": 1, "chapter": )") + chapter + R"(, "battle": )"
            + battle + R"(, "diff": )" + difficulty + R"(, "battleId": ")";
        const Json::Value id = ask("fight.getFighter", where + R"(", "buy": 0})").data["battleId"];
        EXPECT_EQ(ask("fight.skip", where + id.asString() + "\"}").data["result"], 1) << battle;
        ask("fight.resultCalc", R"({"battleId": ")" + id.asString() + "\"}");
        return state(what).asInt64() - before;
    };
    // A lower bound, since a battle may bring more of it than the promised least.
    EXPECT_GE(gain("1001", "10011", "101", "things.3004"), 1);
    EXPECT_GE(gain("1001", "10011", "101", "more.essence"), 5);
    EXPECT_EQ(gain("1001", "10011", "101", "info.maxBattleId"), 0) << "the normal campaign counts alone";
    EXPECT_EQ(gain("13", "1301", "1", "info.maxBattleId"), 0) << "the second act is still to be won";
    constexpr int ofFormerDays = 1301;
    set("info.maxBattleId", ofFormerDays);
    // The player is already at 1301 here, and winning that battle again must not set him back: a
    // lower value would give a negative gain.
    EXPECT_EQ(gain("13", "1301", "1", "info.maxBattleId"), 0) << "what was open stays so";
    // Two trainings are compared in both directions: one must bring over three times the
    // experience of the other, and the other over twice the gold of the first.
    EXPECT_GT(gain("1010", "10101", "201", "info.exp"), 3 * gain("1011", "10111", "201", "info.exp"));
    EXPECT_GT(gain("1011", "10111", "201", "info.gold"), 2 * gain("1010", "10101", "201", "info.gold"));
    EXPECT_GE(gain("1012", "10121", "201", "more.essence"), 20);
}

TEST_F(PracticeFights, WhatIsDoneCountsAsTheDaysActivity)
{
    const auto count = [this] { return ask("user.activeInfo").data["activeInfo"][1]["count"].asInt(); };
    const char* const chests = R"({"id": 2})";
    set("today.activities[1].count", 2);
    // Two chests are one too few. The chest opened next makes three, and the same request then
    // succeeds, so the goal is three.
    EXPECT_EQ(ask("user.acceptActiveExp", chests).code, practice::NotPossible);
    EXPECT_EQ(ask("mall.openOneChest", R"({"chestId": 1})").code, practice::Done);
    EXPECT_EQ(count(), 3);
    const int exp = state("info.exp").asInt();
    EXPECT_EQ(ask("user.acceptActiveExp", chests).code, practice::Done);
    // The experience is compared as a plain sum, which holds only while the 760 do not complete a
    // level.
    EXPECT_EQ(state("info.exp").asInt(), exp + 760);
    EXPECT_EQ(ask("user.acceptActiveExp", chests).code, practice::NoneLeft);
}

TEST_F(PracticeFights, AConvoyPaysWhenItArrives)
{
    // Returns the place of the convoy after the operation. The operation numbers are named in the
    // enum below.
    const auto refresh = [this](int operation) {
        return ask("escort.refresh", R"({"operate": )" + std::to_string(operation) + '}')
            .data["place"]
            .asInt();
    };
    enum { Free = 1, ForGold, Look };
    int place = refresh(Look);
    // The free try may leave the place as it is but must not lower it. The paid tries in the loop
    // have to raise it, each for 50 gold, so from place 1 at most four are needed.
    EXPECT_GE(refresh(Free), place);
    place = refresh(Look);
    for (; place < 5; place = refresh(Look)) {
        const int gold = state("info.gold").asInt();
        EXPECT_GT(refresh(ForGold), place);
        EXPECT_EQ(state("info.gold").asInt(), gold - 50);
    }

    // The closing brace is left off, so that further members can be added for one request and the
    // plain journey closed for another.
    const std::string journey = R"({"userId": 1, "fUid": 9003, "place": 5)";
    ask("escort.getFighter", journey + R"(, "pos": 5})");
    const practice::Message fighters = ask("escort.getFighter", journey + R"(, "pos": 5})"); // is paid for
    EXPECT_EQ(fighters.data["self"].size(), 6u); // the friend's card is one of them
    EXPECT_EQ(state("today.escorts"), 3);
    set("fight.isLost", false);
    set("fight.robber", game.world().people[4]);
    std::vector<std::string> told;
    // game.answer() is used here because the start brings more than one message, and the order of
    // the routes is part of what is checked.
    for (const practice::Message& message :
        game.answer(session, "escort.start", *practice::parseJson(journey + '}')))
        told.push_back(message.route);
    EXPECT_EQ(told, (std::vector<std::string>{ "escort.start", "escort.remind" }));
    const Json::Value result = ask(
        "escort.resultCalc", R"({"userId": 1, "battleId": ")" + fighters.data["battleId"].asString() + "\"}")
                                   .data;
    EXPECT_EQ(result["names"][0], "铁扇公主");
    // The robber takes something even though the fight is set as won, so the loss shows beside his
    // name.
    EXPECT_GT(result["lostExp"].asInt(), 0);

    const unsigned letters = state("mails").size();
    // Asserted, because the next line changes the element at index 0. The reward waits in this
    // letter until the convoy arrives.
    ASSERT_EQ(state("lettersToCome").size(), 1u);
    set("lettersToCome[0].sendTimeLong", 1);
    // Setting the time to 1 puts the arrival into the past. It takes some request for the server
    // to notice that, and a mere look at the convoy will do.
    EXPECT_GT(refresh(Look), 0);
    EXPECT_EQ(state("mails").size(), letters + 1);
    // The new letter is the last one, so its index is the former count.
    EXPECT_EQ(state("mails")[letters]["things"][0][2], 1500);
}

TEST_F(PracticeFights, AHeldUpConvoyIsGone)
{
    const char* const me = R"({"userId": 1})";
    const Json::Value convoys = ask("escort.holdupSel", me).data;
    // Two convoys are needed, since the second is the one held up.
    ASSERT_GT(convoys.size(), 1u);
    const Json::Value& convoy = convoys[1];
    const int gold = state("info.gold").asInt();
    const practice::Message fighters =
        ask("escort.getHoldupFighter", R"({"userId": 1, "tUid": )" + convoy["userId"].asString() + '}');
    // Asking for the fighters costs the gold that this convoy names. The price is compared before
    // the fight is won, so no reward mixes into it.
    EXPECT_EQ(state("info.gold").asInt(), gold - convoy["gold"].asInt());
    set("fight.isLost", false);
    // The request names nobody but the player: the victim is known from the request for the
    // fighters, which therefore has to come first.
    ask("escort.holdup", me);
    ask("escort.holdCalc", R"({"userId": 1, "battleId": ")" + fighters.data["battleId"].asString() + "\"}");
    const Json::Value left = ask("escort.holdupSel", me).data;
    // The list is asked for anew after the result, and the victim must be missing from it. The
    // earlier answer is a separate copy, so the convoy taken from it can still be compared.
    for (const Json::Value& other : left)
        EXPECT_NE(other["userId"], convoy["userId"]);
}

/*
 * Lives through two weeks of a player's days, with the game's own handlers on one side and the
 * practice server on the other. Requests go out through the game's network call, and the answers
 * are kept by route so that the next step can be chosen from what a page shows. Each day has a
 * full round at noon and a shorter one in the evening, after which the player leaves and enters
 * again. What the handlers knew before is then compared with what they learn anew. The daily steps
 * share one clock and one player, so stamina, cards and time spent in one are felt in the next.
 */
#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"
#include "tests/standins/SameLuck.h"

#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "names/tables/DailyActiveValueDataBase.h"
#include "names/tables/UpgradeGiftDataBase.h"
#include "practice/JsonText.h"

#include <gmock/gmock.h>

namespace {

// In seconds, the unit in which the test below also takes differences of practice::now().
constexpr double minute = 60, hour = 60 * minute;

// Somebody who comes every day at noon and in the evening, does what the day offers and takes what is due. His
// game hears every answer.
class PracticeWeeks : public HandlerTest {
protected:
    PracticeWeeks()
    {
        // Copies each answer under its route, where ask() looks for it after the delivery. A later
        // answer to the same route replaces the earlier one.
        server.spoil = [this](practice::Message& message) { answers_[message.route] = message; };
    }

    // An empty body is sent as a JSON null. The answer comes back as a copy, so a later request to
    // the same route does not change it in the caller's hands.
    practice::Message ask(const std::string& route, const std::string& body = "")
    {
        server.sendGameMsg(route.c_str(), body.empty() ? Json::Value() : json(body), false, {});
        server.deliver();
        return answers_[route];
    }
    // What a page offers is granted.
    Json::Value must(const std::string& route, const std::string& body = "")
    {
        const practice::Message answer = ask(route, body);
        // A refusal does not stop the day: the failure names the route and the body, and the
        // caller goes on with whatever data came.
        EXPECT_EQ(answer.code, practice::Done) << route << ' ' << body;
        return answer.data;
    }
    // A list in the answer, for a loop that would outlive the answer itself.
    Json::Value list(const char* name, const std::string& route, const std::string& body = "")
    {
        return must(route, body)[name];
    }
    static std::string with(const char* field, const Json::Value& value)
    {
        // The value keeps its JSON type: an id that came as text goes back in quotes, a number
        // without them.
        Json::Value body;
        body[field] = value;
        return practice::writeJson(body);
    }
    // The player as the server holds him, whereas record() reads the game's handlers. This is a
    // reference into his state and no copy.
    Json::Value& state(const char* path) { return (*server.session.player)[path]; }
    bool isOpen(unsigned char system) { return get<DB::IUpgradeGiftHandler>().isSystemOpened(system); }

    // Whether he has won.
    bool fight(const std::string& fighters, const std::string& body, const std::string& start,
        const std::string& startBody, const std::string& result)
    {
        // The answer about the fighters names the battle, and that id ties the three requests
        // together. An empty startBody means that the start wants the id too; any other text is
        // sent in its place.
        const std::string battle = with("battleId", must(fighters, body)["battleId"]);
        const bool hasWon = must(start, startBody.empty() ? battle : startBody)["result"].asBool();
        must(result, battle);
        return hasWon;
    }

    void takeGifts();
    void fightInTheCampaign();
    void fightOthers();
    void shop();
    void growStronger();
    std::vector<std::string> record();

    PracticeNetwork server;

private:
    std::map<std::string, practice::Message> answers_; // the last ones
};

} // namespace

// What his pages show as due.
void PracticeWeeks::takeGifts()
{
    for (const Json::Value& day : list("data", "user.daysRewardShow"))
        if (day["todayGetFlag"].asBool())
            must("user.daysRewardGet", with("day", day["day"]));
    // The history counts from index 0 and the request from day 1: a 2 at index 6 asks for the
    // reward of day 7.
    const Json::Value days = must("user.dayLoginRewardShow")["history"];
    for (Json::ArrayIndex i = 0; i < days.size(); ++i)
        if (days[i].asInt() == 2)
            must("user.dayLoginRewardGet", R"({"getType": 2, "day": )" + std::to_string(i + 1) + '}');
    // The gifts come from the game's own table and are checked against the server's list of those
    // taken. Json::Value compares the type as well as the number, so a signed and an unsigned 5
    // would not match.
    for (const auto gift : UpgradeGiftDataBase::all())
        if (gift.level() <= state("info.level").asUInt()
            && std::ranges::count(state("levelGifts"), Json::Value(gift.giftId())) == 0)
            must("user.acceptUpgradeGift", with("id", gift.giftId()));
    for (const Json::Value& quest : list("data", "task.initTask"))
        if (quest["status"].asInt() == 1)
            must("task.gainReward", with("task_id", quest["task_id"]));
    for (const Json::Value& each : list("achiveList", "achiev.queryAchivementList"))
        if (each["achieve"].asBool() && !each["receive"].asBool())
            must("achiev.playerReceiveAchievement",
                R"({"type1": 1, "id": )" + each["id"].asString() + R"(, "nobel": )" + each["nobel"].asString()
                    + '}');
    for (const Json::Value& award : list("items", "arena.awardInfo"))
        if (award["status"].asInt() == 2)
            must("arena.getAwardInfo", with("genId", award["genId"]));
    // Operate 1 asks and operate 2 takes, here as with the oper of palace.rank below.
    if (!must("arena.generalClub", R"({"operate": 1})")["data"]["status"].asBool())
        must("arena.generalClub", R"({"operate": 2})");
    // Here isGet says that the stamina has been taken already. In the answer of palace.rank it
    // says the opposite, that something can be taken, hence the reversed test there.
    if (const Json::Value stamina = must("activity.cheeseStatus"); !stamina["isGet"].asBool()) {
        EXPECT_TRUE(stamina["open"].asBool()) << "at the hours that the page names";
        must("activity.getCheese");
    }
    // Asked for without a condition, so it has to be granted at noon and again in the evening.
    must("user.acceptGrowGold");
    if (must("palace.rank", R"({"oper": 1})")["isGet"].asBool())
        must("palace.rank", R"({"oper": 2})");
    const Json::Value active = must("user.activeInfo");
    for (const Json::Value& each : active["activeInfo"]) {
        // An activity is due when its count has reached the target in the game's table and its cid
        // is not yet in the list of those taken: with a target of 3, a count of 2 is passed over
        // and 3 is taken.
        const auto isTaken = std::ranges::count(active["everyDayActivitesExpList"], each["cid"]) > 0;
        if (!isTaken
            && each["count"].asUInt() >= DailyActiveValueDataBase::find(each["cid"].asUInt()).target())
            must("user.acceptActiveExp", with("id", each["cid"]));
    }
    // Letters without things, or whose things were fetched before, would have nothing to give.
    for (const Json::Value& letter : list("data", "mail.receiveList", R"({"userId": 1})"))
        if (!letter["things"].empty() && !letter["haveGetAtt"].asBool())
            must("mail.getAtta", with("mailId", letter["id"]));
}

// One battle after the other, as long as his stamina and his time last, wherever the map says that he may.
void PracticeWeeks::fightInTheCampaign()
{
    // The limit holds for one call, over all difficulties together. With a call at noon and one in
    // the evening, that makes ten battles a day at most.
    constexpr int most = 5; // he has an hour a day
    int fought = 0;
    for (const int difficulty : { 1, 2, 3, 4, 101 }) {
        const std::string diff = std::to_string(difficulty);
        for (const Json::Value& play : list("plays", "dup.playInfo", with("diff", difficulty))) {
            if (!play["status"].asBool())
                continue;
            // The list in dup.diffInfo is read from index 0, so difficulty 1 is its first entry.
            // Difficulty 101 is not looked up there.
            if (difficulty <= 4) {
                EXPECT_TRUE(must("dup.diffInfo")["data"][difficulty - 1].asBool()) << difficulty;
            }
            for (const Json::Value& chapter : list("data", "dup.getChapter", with("play", play["id"]))) {
                // Left without its closing brace, so that each request can add its own fields: for
                // the map just the brace, for a battle the rest of its description.
                const std::string where =
                    R"({"diff": )" + diff + R"(, "chapter": )" + chapter["chapter"].asString();
                // Lives outside the loop because the prizes below need the last map. For a locked
                // chapter it stays null, and both boxes then read as 0.
                Json::Value map;
                // The lock does not change in here, so the loop ends by one of its breaks. The map
                // is fetched again after each victory, since a victory may open the next battle
                // and fill a box.
                while (!chapter["lock"].asBool()) {
                    map = must("dup.getBattle", where + '}');
                    const Json::Value& battles = map["data"][0];
                    const auto next = std::ranges::find_if(battles, [](const Json::Value& each) {
                        return each["open"].asBool() && !each["isPass"].asBool();
                    });
                    constexpr int stamina = 10;
                    if (next == battles.end() || state("info.strength").asInt() < stamina || fought == most)
                        break;
                    ++fought;
                    // Ends inside the quotes of battleId. The first request closes them at once,
                    // as no id is known yet; fight.skip puts the id from the answer between them.
                    const std::string battle = where + R"(, "userId": 1, "battle": )"
                        + (*next)["battle"].asString() + R"(, "battleId": ")";
                    const Json::Value fighters = must("fight.getFighter", battle + R"(", "buy": 0})");
                    const std::string id = fighters["battleId"].asString();
                    const bool hasWon = must("fight.skip", battle + id + "\"}")["result"].asBool();
                    must("fight.resultCalc", with("battleId", id));
                    // After a defeat the same battle would be found again, so he leaves the
                    // chapter and tries the next one.
                    if (!hasWon)
                        break;
                }
                // A box is ready at 1. The diff of this request is the number paired with the box,
                // not the difficulty of the map.
                for (const auto& [box, number] : { std::pair("easy", "1"), std::pair("nightmare", "2") })
                    if (map[box].asInt() == 1)
                        must("dup.getChapterPrize",
                            R"({"userId": 1, "chapter": )" + chapter["chapter"].asString() + R"(, "diff": )"
                                + number + '}');
            }
        }
    }
}

void PracticeWeeks::fightOthers()
{
    // The numbers run on from 13, so War is 16. They are what isOpen() hands to the game's
    // handler.
    enum System : unsigned char { Arena = 13, Abyss, Trials, War };
    // The text null stands for a request without content. An empty string would not do, because
    // fight() would then send the battle id.
    const std::string none = "null", me = R"({"userId": 1})";
    // Runs until no attempts are left, so each fight has to use one up, won or lost.
    for (Json::Value all; isOpen(Arena);) {
        all = must("arena.recommend", R"({"refresh": 0})");
        if (all["leftNum"].asInt() == 0)
            break;
        // Takes the tenth of the recommended opponents, so the list must hold at least ten.
        fight("arena.getFighter",
            R"({"revenge": 0, "defenser": )" + all["data"][9]["userId"].asString() + '}', "arena.start", none,
            "arena.resultCalc");
    }
    if (isOpen(Abyss)) {
        EXPECT_EQ(must("palace.check")["floor"], 1) << "a day begins it anew";
        EXPECT_EQ(must("palace.check")["status"], 1);
        // The status is asked anew before each fight, and anything but 1 ends the visit. The empty
        // startBody makes fight() send the battle id with the start.
        while (must("palace.check")["status"].asInt() == 1)
            fight("palace.getFighter", R"({"diff": 1})", "palace.start", "", "palace.calc");
    }
    while (isOpen(Trials) && must("activity.challengeEnter")["challengeN"].asInt() > 0) {
        server.clock.pass(10 * minute); // he rests, and so does a boss who fell
        fight("activity.activityChallengeGetFighter", R"({"bossIndex": 1})",
            "activity.activityChallengeFightStart", none, "activity.activityChallengeFightResultCalc");
    }
    if (isOpen(War)) {
        // The team is chosen once and then stays in his state, so on later days this is skipped.
        if (state("war.team").asInt() == 0)
            must("activity.teambattle_choose", R"({"team": 1})");
        must("activity.teambattle_defence", R"({"fort_id": 1})");
        server.clock.pass(10 * minute); // no point is protected longer
        // Uses ask() and not must(), because a refusal is no failure here: it just rules the point
        // out. What remains is a point of another team whose check is granted and comes back
        // false.
        const auto mayAttack = [&](const Json::Value& point) {
            const practice::Message check =
                ask("activity.teambattle_getFighter_check", with("fort_id", point["fort_id"]));
            return point["team"] != 1 && check.code == practice::Done && !check.data["check"].asBool();
        };
        const Json::Value points = must("activity.teambattle_enter")["towers"];
        const auto point = std::ranges::find_if(points, mayAttack);
        // Ends this method alone when no point is found; the escorts are then left out and the day
        // goes on.
        ASSERT_NE(point, points.end()) << "there is always somebody to fight";
        fight("activity.teambattle_getFighter", with("fort_id", (*point)["fort_id"]),
            "activity.teambattle_fightStart", "", "activity.teambattle_fightResultCalc");
    }
    // Not a case for fight(): the start wants the journey instead of the battle id, and the result
    // wants the user beside the id. The id is kept from the first answer for that last request.
    while (must("escort.friends", me)["leftNum"].asInt() > 0) {
        const std::string place = must("escort.refresh", R"({"operate": 3})")["place"].asString(),
                          journey = R"({"userId": 1, "fUid": 9001, "place": )" + place;
        const Json::Value id = must("escort.getFighter", journey + R"(, "pos": 5})")["battleId"];
        must("escort.start", journey + '}');
        must("escort.resultCalc", R"({"userId": 1, "battleId": ")" + id.asString() + "\"}");
    }
}

// The other offers of a day.
void PracticeWeeks::shop()
{
    // The 1 just lets the loop begin. The server names the next task each time, and 0 means that
    // none is left.
    for (unsigned task = 1; task != 0;) {
        task = must("task.getTaskInfo", R"({"userId": 1})")["nextNo"].asUInt();
        if (task != 0)
            must("task.doTask", R"({"userId": 1, "no": )" + std::to_string(task) + '}');
    }
    const char* const hero = R"({"heroid": 1000001})";
    // This and the checks on the chest and the goods come before the requests that use them up.
    // They expect untouched offers, so shop() is meant to run once a day.
    EXPECT_EQ(must("illus.initIllusInfo", hero)["praryStates"], 0);
    must("illus.konIllus", hero);
    must("illus.gainreward", hero);
    EXPECT_EQ(must("mall.updateChestFreeCount")["freeChests"][0]["count"], 1);
    must("mall.openOneChest", R"({"chestId": 1})");
    must("user.acceptVipEveryDayGift");
    for (const Json::Value& offer : list("data", "store.init", R"({"type": 3})"))
        EXPECT_EQ(offer["pstatus"], 0) << "new goods every day";
    must("store.purchase", R"({"place": 3})");
    must("activity.buyGambling", R"({"id": 3})");
    server.clock.pass(minute);
    must("activity.startGambling", R"({"id": 3})");
    for (const char* page : { "1", "2", "3", "4" })
        for (const Json::Value& event : list("activities", "mall.activity", with("page", std::atoi(page)))) {
            // An event on a page must have begun, at the latest this very second, and must still
            // have time to run.
            EXPECT_LE(event["startTime"].asInt64(), practice::now()) << event["name"];
            EXPECT_GT(event["showTime"].asInt64(), practice::now()) << event["name"];
        }
}

// Whoever does not fight helps the captain to grow.
void PracticeWeeks::growStronger()
{
    // The ids are gathered before the first request, so no upgrade can change the cards while they
    // are being walked through.
    std::vector<unsigned> fighting, spare;
    for (const Json::Value& card : state("cards"))
        (card["place"].asUInt() != 0 ? fighting : spare).push_back(card["autoId"].asUInt());
    // Spares are dealt out in turn: with five fighters, the spares 0 to 6 go to the fighters 0, 1,
    // 2, 3, 4, 0, 1. This needs at least one card with a place.
    for (std::size_t i = 0; i < spare.size(); ++i) {
        const std::string hero = std::to_string(fighting[i % fighting.size()]);
        // A hero is fed while below twice the player's level, so below 20 for a player of level
        // 10. A spare whose turn falls on a hero at that limit is kept.
        if (state(("cards." + hero + ".level").c_str()).asUInt() < 2 * state("info.level").asUInt())
            must("card.upgrade",
                R"({"autoId1": )" + hero + R"(, "autoId2": )" + std::to_string(spare[i]) + '}');
    }
    // Raises the skill until the server refuses. The refusal is the expected end, so must() would
    // be wrong here.
    for (const unsigned hero : fighting)
        while (ask("card.upgradeSkill", with("autoId", hero)).code == practice::Done) { }
}

// What the game knows of him.
std::vector<std::string> PracticeWeeks::record()
{
    const DB::PlayerInfo& player = *get<DB::IPlayerInfoHandler>().GetPlayerInfo();
    auto& cards = get<DB::ICardInfoHandler>();
    auto& equipment = get<DB::IBagEquipHandler>();
    std::vector<std::string> record;
    // Joins a name and its numbers to one line, so that three pieces of 1111011 become "piece
    // 1111011 3". The fold needs at least one number.
    const auto add = [&record](const std::string& name, auto... numbers) {
        record.push_back(name + ((' ' + std::to_string(numbers)) + ...));
    };
    add("player", player.getLevel(), player.getLevelExp(), player.getMilitaryRank(), player.getVipLevel(),
        player.getTotolPower(), player.getFightStar());
    add("has", player.getGold(), player.getStrength(), player.getHonour(), player.getLabaCount(),
        cards.getCardElementCount(), equipment.getEssenceVale());
    for (unsigned i = 0; i < cards.getAllCardsCount(); ++i) {
        const DB::CardInfo& card = *cards.getCardInfoByIndex(i);
        add("card", card.autoId, card.getBaseId(), card.getLevel(), card.getStarLevel(), card.cardBattleSum);
    }
    for (unsigned i = 0; i < equipment.getBagEquipCount(); ++i) {
        const DB::BagEquip& piece = *equipment.getBagEquipByIndex(i);
        add("piece", piece.getBaseId(), piece.count);
    }
    for (const std::string& worn : equipment.getBagFightEquipCountList())
        record.push_back("worn " + worn);
    // A level without a stone gives a null pointer and no line. A stone with a count of 0 does
    // give one, so the two would show up as a difference.
    for (unsigned char level = 1; level <= DB::mostStars; ++level)
        if (const DB::StarStone* stone = get<DB::CardEvolutionHandler>().getStarStoneByStarLevel(level))
            add("stone", level, stone->count);
    // The comparison in the test needs sorted ranges, and the order in which the handlers list
    // things should not count.
    std::ranges::sort(record);
    return record;
}

TEST_F(PracticeWeeks, KeepWhatThePagesPromise)
{
    constexpr int days = 14;
    useSameLuck(1);
    server.enter("captain");
    server.set("info.cardBpCount", 250);
    server.clock.pass(16 * hour); // until noon where he lives
    for (int day = 1; day <= days; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        // Kept because the fights move the clock by ten minutes at a time, and by a number that
        // differs from day to day.
        const std::int64_t noon = practice::now();
        takeGifts();
        fightInTheCampaign();
        fightOthers();
        shop();
        growStronger();
        // Brings the clock to six hours after noon, whatever the day has used: after 40 minutes it
        // passes -2400 + 21600 = 19200 seconds, which is 5 hours and 20 minutes.
        server.clock.pass(static_cast<double>(noon - practice::now()) + 6 * hour);
        takeGifts();
        fightInTheCampaign();
        // Taken before he leaves, since afterwards the handlers are filled anew by entering.
        const std::vector<std::string> known = record();
        DB::DBHandlerManager::getInstance()->onExitGame();
        server.enter("captain");
        must("card.starStoneList"); // as the pages do that show them
        std::vector<std::string> differences;
        // Holds the lines found on one side only, so a number that changed appears twice, once
        // with its old value and once with its new one.
        std::ranges::set_symmetric_difference(known, record(), std::back_inserter(differences));
        EXPECT_THAT(differences, testing::IsEmpty()) << "what the game knew, and what it learnt anew";
        // With the six hours since noon this makes 24, so the next day begins at noon again.
        server.clock.pass(18 * hour);
    }
    constexpr int worthOfFiveHeroes = 400'000; // their stars, skills and equipment in these weeks
    EXPECT_LT(state("info.gold").asInt(), worthOfFiveHeroes) << "there is always something to save for";
    EXPECT_THAT(server.faults, testing::IsEmpty());
}

#include "game/DBManager/common/DBHandlerManager.h"
#include "practice/Clock.h"
#include "practice/Game.h"
#include "practice/JsonText.h"
#include "practice/Language.h"
#include "practice/Words.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Faults = std::vector<std::string>;

// The practice server alone, asked by hand.
class PracticeRules : public testing::Test {
protected:
    PracticeRules() { start({}); }

    void start(const practice::Folders& folders)
    {
        session = {};
        game = std::make_unique<practice::Game>(folders, 1);
        game->onFault = [this](const std::string& fault) { faults.push_back(fault); };
    }
    practice::Message ask(const std::string& route, const std::string& body = "")
    {
        const Json::Value data = practice::parseJson(body).value_or(Json::Value());
        for (practice::Message& message : game->answer(session, route, data))
            if (message.route == route)
                return message;
        return {};
    }
    unsigned refusal(const std::string& route, const std::string& body = "") { return ask(route, body).code; }

    void logIn(const std::string& account)
    {
        const Json::Value login =
            ask("varn.login", R"({"userName": ")" + account + R"(", "password": "practice", "option": 1})")
                .data;
        pass =
            R"("pubId": )" + login["pubId"].asString() + R"(, "token": ")" + login["token"].asString() + '"';
        const Json::Value role = ask("varn.validateLogin", '{' + pass + R"(, "serverId": 1})").data;
        ask("varn.enter", R"({"userId": )" + role["userId"].asString() + '}');
    }
    unsigned createRole(const std::string& name)
    {
        return refusal("varn.createRole",
            '{' + pass + R"(, "cardId": 1000001, "userName": ")" + name
                + R"(", "gender": 1, "deviceId": "", "channelId": 0})");
    }
    Json::Value& state(const std::string& path) { return (*session.player)[path]; }

    practice::HeldClock clock; // however slow the machine is
    std::unique_ptr<practice::Game> game;
    practice::Session session;
    Faults faults;
    std::string pass;
};

const char* const chest = R"({"chestId": 1})";

} // namespace

TEST_F(PracticeRules, NameWhatIsWrongWithARequest)
{
    EXPECT_EQ(refusal("card.lock", "{}"), practice::BadRequest);
    EXPECT_EQ(refusal("card.lock", R"({"autoId": "1"})"), practice::BadRequest);
    EXPECT_EQ(refusal("card.lock", R"({"autoId": 1, "card": 2})"), practice::BadRequest);
    EXPECT_EQ(refusal("card.eat"), practice::BadRequest);
    EXPECT_THAT(faults,
        ElementsAre(R"(card.lock: "autoId" is missing)", R"(card.lock: "autoId" is no uint)",
            R"(card.lock: "card" is unknown)", "card.eat: nobody answers that"));
}

TEST_F(PracticeRules, RefuseNumbersOutOfTheirRange)
{
    logIn("captain");
    const Json::Value before = session.player->state["cards"];
    EXPECT_EQ(refusal("card.equip", R"({"autoId": 6, "place": -1})"), practice::BadRequest);
    EXPECT_EQ(session.player->state["cards"], before);
    EXPECT_THAT(faults, ElementsAre(HasSubstr("card.equip")));
}

TEST_F(PracticeRules, LetOnlyTheOwnerIn)
{
    EXPECT_EQ(refusal("card.lock", R"({"autoId": 1})"), practice::NotInGame);
    EXPECT_EQ(refusal("varn.login", R"({"userName": "captain", "password": "practise", "option": 1})"),
        practice::WrongPassword);
    EXPECT_EQ(refusal("varn.register",
                  R"({"userName": "captain", "password": "another1", "deviceId": "", "userAgreement": true,
                      "channelId": 0})"),
        practice::AccountTaken);
    logIn("newcomer");
    EXPECT_EQ(session.player, nullptr);
    EXPECT_EQ(createRole("练习队长"), practice::NameTaken);
    EXPECT_EQ(createRole("新人"), practice::Done);
    EXPECT_EQ(createRole("还有"), practice::NotPossible); // one role for each account
}

TEST_F(PracticeRules, GiveEachWhoPlaysHisOwnPlaceInTheArena)
{
    std::set<std::string> places;
    for (const char* account : { "newcomer", "another" }) {
        refusal("varn.register",
            R"({"userName": ")" + std::string(account)
                + R"(", "password": "practice", "deviceId": "", "userAgreement": true, "channelId": 0})");
        logIn(account);
        EXPECT_EQ(createRole(account), practice::Done);
        logIn(account);
        places.insert(state("info.rank").asString());
    }
    EXPECT_EQ(places.size(), 2u);
}

TEST_F(PracticeRules, BelieveNobodyUnchecked)
{
    logIn("captain");
    state("bag.1111021") = state("bag.1111031") = state("bag.2300001") = 1;
    state("cards.6.id") = 1001028;
    EXPECT_EQ(refusal("arena.getFighter", R"({"defenser": 9002, "revenge": 0})"), practice::Done);
    EXPECT_EQ(refusal("arena.start"), practice::Done);
    const struct {
        const char *route, *body;
        unsigned code;
    } cases[] = {
        { "chat.sendCampMsg", R"({"content": "1", "money": -5})", practice::BadRequest },
        { "varn.XKValidateLogin",
            R"({"deviceId": "0", "channelId": 1, "app": "", "sdk": "", "uin": "emperor", "sess": ""})",
            practice::WrongPassword },
        { "fight.resultCalc", R"({"battleId": "1"})", practice::NotPossible },
        { "escort.holdCalc", R"({"userId": 1, "battleId": "1"})", practice::NotPossible },
        { "arena.resultCalc", R"({"battleId": "1"})", practice::Done },
        { "card.advance", // with a card of another hero
            R"({"autoId1": 4, "autoId2": 7, "autoId3": 8, "autoId4": 9, "autoId5": 10, "autoId6": 6})",
            practice::NotPossible },
        { "card.advance",
            R"({"autoId1": 4, "autoId2": 7, "autoId3": 8, "autoId4": 9, "autoId5": 10, "autoId6": 13})",
            practice::Done },
        { "card.syntheticStarStone",
            R"({"type": 1, "starStoneLevel": 9, "material": [{"itemId": 201, "count": 1}]})",
            practice::NotPossible },
        { "card.syntheticStarStone", // of shards
            R"({"type": 1, "starStoneLevel": 2, "material": [{"itemId": 3004, "count": 1}]})",
            practice::NoSuchThing },
        { "card.syntheticStarStone", // of more than he has
            R"({"type": 1, "starStoneLevel": 3,
                "material": [{"itemId": 201, "count": 2}, {"itemId": 201, "count": 2}]})",
            practice::NoSuchThing },
        { "equip.composeEquip", R"({"equipId": 2300001, "equips": [1112011]})", practice::NotPossible },
        { "card.decompose", R"({"cardAutoIds": [11, 11]})", practice::NotPossible },
        { "card.rebirth", // from the third rebirth on
            R"({"mainCardAutoId": 1, "materialAutoId": 6, "rebirthIndex": 1})", practice::NotPossible },
        { "equip.takeonEquip", R"({"equipId": "1111031_0_0", "place": 1, "below": 1, "option": 0})",
            practice::NotPossible }, // from level 30 on
        { "equip.takeonEquip", R"({"equipId": "1111021_0_0", "place": 1, "below": 1, "option": 0})",
            practice::Done },
    };
    for (const auto& [route, body, code] : cases)
        EXPECT_EQ(refusal(route, body), code) << route;
}

// Whoever is refused for want of gold has none, unless a case says how much.
TEST_F(PracticeRules, RefuseWithTheReasonAndTakeNothing)
{
    using namespace practice;
    struct Case {
        const char *route, *body;
        Code code;
        const char* state = "{}"; // what is changed before
    };
    const std::vector<Case> emperors = {
        { "user.askSpritpot", R"({"userid": 9010})", NotPossible }, // he is no friend
        { "user.presentSpritpot", R"({"userid": 9001})", NoneLeft, R"({"today.staminaPresents": 20})" },
        { "chat.sendPrivateMsg", R"({"content": "1", "receiver": 1})", NoSuchThing },
        { "chat.sendWorldMsg", R"({"content": "1", "money": 20})", TooLittleGold,
            R"({"info.gold": 19, "info.labaCount": 0})" },

        { "consortia.create", R"({"bloodName": "一"})", NotPossible }, // he leads one
        { "consortia.create", R"({"bloodName": "一"})", TooLittleGold,
            R"({"info.gold": 1999, "guild.roleId": 0, "guild.name": ""})" },
        { "consortia.apply", R"({"bloodId": 1})", NoSuchThing, R"({"guild.roleId": 0, "guild.name": ""})" },
        { "consortia.expel", R"({"userId": 9010})", NoSuchThing },
        { "consortia.handover", R"({"toUserId": 1})", NoSuchThing },
        { "consortia.appoint", "[1]", NoSuchThing },
        { "consortia.leave", "", NotPossible },
        { "consortia.dismiss", "", NotPossible, R"({"guild.roleId": 2})" },
        { "dragon.apply", "", NotPossible, R"({"guild.roleId": 2})" },

        { "palace.relive", "", NotPossible }, // nobody has fallen
        { "palace.relive", "", NoneLeft, R"({"abyss.status": 0, "today.relives": 0})" },
        { "palace.relive", "", TooLittleGold, R"({"abyss.status": 0, "info.gold": 999})" },
        { "palace.getbuff", R"({"buffIndex": 9})", NoSuchThing },

        { "arena.getFighter", R"({"defenser": 1, "revenge": 0})", NoSuchThing },
        { "arena.getFighter", R"({"defenser": 9002, "revenge": 0})", NoneLeft,
            R"({"today.duels": 0, "attacks": []})" },
        { "arena.mall_get", R"({"mall_id": 1})", NotPossible, R"({"info.honour": 0})" },

        { "activity.teambattle_defence", R"({"fort_id": 2})", NotPossible, R"({"war.team": 1})" },
        { "activity.teambattle_getFighter", R"({"fort_id": 3})", NoneLeft,
            R"({"war.team": 1, "war.token": 0})" },

        { "card.buyCardBp", "", TooLittleGold, R"({"info.gold": 4999})" },
        { "card.buyCardBp", "", BagLimit, R"({"info.buyCardBpCount": 40})" },
        { "card.useScrap", R"({"scrapId": 9})", NotPossible },
        { "card.enchant", R"({"autoId": 1})", NotPossible, R"({"more.element": 0})" },
        { "card.enchant", R"({"autoId": 1})", TooLittleGold, R"({"more.element": 20000})" },
        { "card.refrenshEnchantPro", R"({"autoId": 1})", TooLittleGold },
        { "card.uninstallStarStone", R"({"autoId": 1})", TooLittleGold },
        { "equip.buyEquipSlot", "", TooLittleGold, R"({"equipSlots": 5})" },
        { "equip.buyEquipSlot", "", NotPossible, R"({"equipSlots": 6})" },

        { "activity.buyGambling", R"({"id": 3})", TooLittleGold },
        { "mall.refreshLottery", R"({"lotteryId": 1})", TooLittleGold },
        { "mall.buyActivityItem", R"({"activeId": 6})", TooLittleGold },
        { "mall.fastBuy", R"({"id": 1, "count": -5})", NoSuchThing },
        { "mall.fastBuy", R"({"id": 1, "count": 100})", TooLittleGold },
        { "mall.openOneChest", R"({"chestId": 101})", NoneLeft, R"({"today.limitedChests": 0})" },
        { "mall.openTenChest", R"({"chestId": 101})", TooFewLeft, R"({"today.limitedChests": 9})" },
        { "store.flush", R"({"type": 1})", NoneLeft, R"({"today.shopRefreshes": 0})" },

        { "escort.refresh", R"({"operate": 1})", NoneLeft,
            R"({"escort.place": 1, "today.escortRefreshes": 0})" },
        { "escort.refresh", R"({"operate": 2})", TooLittleGold, R"({"escort.place": 1})" },
        { "escort.getFighter", R"({"userId": 1, "place": 2, "fUid": 9001, "pos": 1})", NotPossible,
            R"({"escort.place": 1})" },
        { "escort.getFighter", R"({"userId": 1, "place": 1, "fUid": 9001, "pos": 1})", NoneLeft,
            R"({"escort.place": 1, "today.escorts": 0})" },
        { "task.doTask", R"({"userId": 1, "no": 99})", NoneLeft },
        { "player.strengthBuy", "", NotPossible, R"({"info.strength": 500})" },
    };
    const char *const
        five = R"({"autoId1": 4, "autoId2": 7, "autoId3": 8, "autoId4": 9, "autoId5": 10, "autoId6": 13})",
        *const blade = R"({"equipId": "1111011_0_0", "type": 0, "option": 0})",
        *const bladeForGold = R"({"equipId": "1111011_0_0", "type": 1, "option": 0})",
        *const formula = R"({"equipId": 2300001, "equips": [1111011, 1111011, 1111011]})",
        *const firstBattle =
            R"({"battleId": "0", "chapter": 1, "battle": 101, "diff": 1, "userId": 1, "buy": 0})";
    const std::vector<Case> captains = {
        { "card.upgrade", R"({"autoId1": 4, "autoId2": 999})", NotPossible },
        { "card.upgrade", R"({"autoId1": 4, "autoId2": 1})", NotPossible }, // he is in the line-up
        { "card.upgrade", R"({"autoId1": 4, "autoId2": 11, "autoId3": 11})", NotPossible },
        { "card.upgrade", R"({"autoId1": 4, "autoId2": 11})", NotPossible, R"({"cards.4.level": 40})" },
        { "card.upgrade", R"({"autoId1": 4, "autoId2": 11})", TooLittleGold },
        { "card.advance", five, TooLittleGold },
        { "card.evolution", R"({"autoId": 4})", NoSuchThing, R"({"things": {}})" },
        { "card.evolution", R"({"autoId": 4})", TooLittleGold, R"({"things": {"201": 1}})" },
        { "card.evolution", R"({"autoId": 4})", NotPossible, R"({"cards.4.star_lev": 7})" },
        { "card.syntheticStarStone",
            R"({"type": 1, "starStoneLevel": 2, "material": [{"itemId": 201, "count": 1}]})", TooLittleGold },
        { "card.upgradeSkill", R"({"autoId": 1})", TooLittleGold },
        { "card.decompose", R"({"cardAutoIds": [1]})", NotPossible },

        { "equip.strengthen", blade, NoSuchThing, R"({"bag": {}})" },
        { "equip.strengthen", blade, NotPossible, R"({"bag": {"1111011": 1}, "more.essence": 0})" },
        { "equip.strengthen", bladeForGold, TooLittleGold, R"({"bag": {"1111011": 1}})" },
        { "equip.decompose", R"({"equipId": 1111011, "count": 2})", NoSuchThing,
            R"({"bag": {"1111011": 1}})" },
        { "equip.decompose", R"({"equipId": 1111011, "count": -1})", NoSuchThing },
        { "equip.composeEquip", formula, NoSuchThing, R"({"bag": {"1111011": 3}})" },
        { "equip.composeEquip", formula, NoSuchThing, R"({"bag": {"2300001": 1}})" },
        { "equip.composeEquip", formula, TooLittleGold, R"({"bag": {"2300001": 1, "1111011": 3}})" },

        { "fight.getFighter", firstBattle, TooLittleStamina, R"({"info.strength": 0})" },
        { "fight.recover", R"({"battleId": "1", "type": 1, "autoId": 1, "userId": 1})", NotPossible },
        { "dup.cleanOut", R"({"type": 1, "battle": 999})", NotPossible },
        { "mall.getRebateAward", R"({"activeId": 8, "index": 2})", NotPossible },
    };
    for (const auto& [account, cases] : { std::pair("emperor", emperors), { "captain", captains } }) {
        logIn(account);
        ask("sys.synSysTime"); // the day begins
        const Json::Value player = session.player->state;
        for (const auto& [route, body, code, changes] : cases) {
            SCOPED_TRACE(std::string(route) + body);
            session.player->state = player;
            state("info.gold") = code == TooLittleGold ? 0 : 90000;
            const Json::Value wanted = parseJson(changes).value();
            for (const std::string& path : wanted.getMemberNames())
                state(path) = wanted[path];
            const Json::Value before = session.player->state;
            EXPECT_EQ(refusal(route, body), code);
            EXPECT_EQ(session.player->state, before);
        }
    }
    EXPECT_THAT(faults, IsEmpty());
}

TEST_F(PracticeRules, SellNothingWithoutGold)
{
    logIn("captain");
    state("today.freeChests") = 0;
    state("info.gold") = 99;
    EXPECT_EQ(refusal("mall.openOneChest", chest), practice::TooLittleGold);
    EXPECT_EQ(state("info.gold").asUInt(), 99u);
    state("info.gold") = 100;
    EXPECT_EQ(refusal("mall.openOneChest", chest), practice::Done);
    EXPECT_EQ(state("info.gold").asUInt(), 0u);
}

TEST_F(PracticeRules, PutNothingIntoAFullBag)
{
    const char* const hero = R"({"place": 2})";
    logIn("captain");
    EXPECT_EQ(refusal("store.init", R"({"type": 3})"), practice::Done);
    const unsigned gold = state("info.gold").asUInt();
    const unsigned cards = state("cards").size();
    state("info.cardBpCount") = cards;
    EXPECT_EQ(refusal("store.purchase", hero), practice::BagFull);
    EXPECT_EQ(state("info.gold").asUInt(), gold);
    const unsigned letters = state("mails").size();
    EXPECT_EQ(refusal("mall.openOneChest", chest), practice::Done);
    EXPECT_EQ(state("mails").size(), letters + 1); // with what was in it
    EXPECT_EQ(state("cards").size(), cards);
    EXPECT_EQ(refusal("card.buyCardBp"), practice::Done);
    EXPECT_EQ(refusal("store.purchase", hero), practice::Done);
}

TEST_F(PracticeRules, RemoveWhatIsThereOnce)
{
    logIn("captain");
    const std::string guard = R"({"slaveId": )" + state("guards")[0]["userId"].asString() + '}';
    const unsigned guards = state("guards").size();
    EXPECT_EQ(refusal("arena.release", guard), practice::Done);
    EXPECT_EQ(state("guards").size(), guards - 1);
    EXPECT_EQ(refusal("arena.release", guard), practice::NoSuchThing);
}

TEST_F(PracticeRules, KnowNobodyWhoIsNot)
{
    logIn("captain");
    EXPECT_EQ(refusal("otherPlayer.playerInfo", R"({"userId": 9001})"), practice::Done);
    EXPECT_EQ(refusal("otherPlayer.playerInfo", R"({"userId": 1})"), practice::NoSuchThing);
}

TEST_F(PracticeRules, BringBackWithANewDayWhatIsCountedByIt)
{
    logIn("captain");
    std::map<std::string, Json::Value> morning;
    for (const char* path : { "today.freeChests", "today.duels", "today.sweeps", "war.token", "war.bought",
             "more.leftNum", "friendLimit" })
        morning[path] = std::exchange(state(path), 0);
    state("day") = 0;
    EXPECT_EQ(refusal("sys.synSysTime"), practice::Done);
    for (const auto& [path, value] : morning)
        EXPECT_EQ(state(path), value) << path;
}

TEST(PracticeWords, CalculateAsWritten)
{
    const Json::Value values = practice::parseJson(R"({"two": 2, "name": "x"})").value();
    practice::Words words;
    words.add("my", values);
    const std::pair<const char*, int> sums[] = { { "$my.two + 3", 5 }, { "$my.two - 3", -1 },
        { "$my.two * 3 - $my.two * 2 + 1", 3 }, { "$my.two * $my.two", 4 }, { "$my.two * 7 / 3", 4 } };
    for (const auto& [sum, result] : sums)
        EXPECT_EQ(words.fill(sum).asInt(), result) << sum;
    EXPECT_THAT(words.faults(), IsEmpty());
    for (const char* slip : { "$my.two / 0", "$my.name * 2", "$my.two * two", "$my.three" })
        words.fill(slip);
    EXPECT_THAT(words.faults(),
        ElementsAre(
            HasSubstr("$my.two / 0"), "$my.name is no number", "two is no number", "there is no $my.three"));
}

TEST_F(PracticeRules, KeepPlayersWithoutTheirPasswords)
{
    const std::string folder = testing::TempDir() + "practice-kept";
    std::filesystem::remove_all(folder);
    practice::Folders folders;
    folders.kept = folder;
    start(folders);
    logIn("captain");
    clock.pass(24 * 60 * 60);
    EXPECT_EQ(refusal("arena.history"), practice::Done); // shows the attacks of the night
    const Json::Value attacks = this->state("attacks");
    start(folders);
    logIn("captain");
    EXPECT_EQ(practice::writeJson(this->state("attacks")), practice::writeJson(attacks));

    EXPECT_EQ(refusal("mall.openOneChest", chest), practice::Done);
    const Json::Value state = session.player->state;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        EXPECT_THAT(
            practice::writeJson(practice::readJson(file.path())), testing::Not(HasSubstr("\"practice\"")));

    start(folders);
    logIn("captain");
    EXPECT_EQ(practice::writeJson(session.player->state), practice::writeJson(state));

    // What is damaged, or something else, is set aside.
    const auto startWith = [&](const std::string& name, const std::string& text) {
        std::ofstream(folder + '/' + name) << text;
        start(folders);
        logIn("captain");
        EXPECT_TRUE(std::filesystem::exists(folder + '/' + name + ".damaged")) << text;
    };
    std::ofstream(folder + "/people.json") << R"({"9001": "somebody"})";
    for (const char* accounts : { R"({"captain": )", R"({"captain": {"pubId": 1}})" }) {
        startWith("accounts.json", accounts);
        EXPECT_EQ(practice::writeJson(session.player->state), practice::writeJson(state));
    }
    const std::string player = "player" + std::to_string(session.player->id()) + ".json";
    for (const auto& [part, value] :
        { std::pair("cards", "{}"), std::pair("attacks", "[5]"), std::pair("lettersToCome", R"(["soon"])"),
            std::pair("quests", R"([{"task_id": "1", "task_degree": "", "status": 0}])") }) {
        std::filesystem::remove(folder + '/' + player + ".damaged");
        Json::Value other = state;
        other[part] = *practice::parseJson(value);
        startWith(player, practice::writeJson(other));
        ASSERT_TRUE(session.player) << "he begins anew";
        EXPECT_EQ(session.player->state["info"]["userRole"], state["info"]["userRole"]);
    }

    // His level had a lower beginning then.
    Json::Value former = state;
    former["info"]["exp"] = 0;
    std::ofstream(folder + '/' + player) << practice::writeJson(former);
    start(folders);
    logIn("captain");
    EXPECT_EQ(this->state("info.exp"),
        game->world().tables.find("PlayerExpData", state["info"]["level"].asInt64())["totalExp"]);

    logIn("newcomer");
    EXPECT_EQ(createRole("新人"), practice::Done);
    const unsigned newcomer = game->world().accounts.userId("newcomer");
    std::ofstream(folder + "/player" + std::to_string(newcomer) + ".json") << "[]";
    start(folders);
    logIn("newcomer");
    EXPECT_EQ(createRole("练习队长"), practice::NameTaken);
    EXPECT_EQ(createRole("新人"), practice::Done) << "his name is still his";
}

// The game may not have heard the last answers.
TEST_F(PracticeRules, TellAgainWhatALineHasLost)
{
    logIn("captain");
    EXPECT_EQ(refusal("equip.undoEquip", R"({"equipId": "1111011_1_1"})"), practice::Done);
    state("bag").removeMember("1112011");
    const std::string userId = std::to_string(session.player->id());
    session = {};
    const Json::Value token = practice::parseJson('{' + pass + '}').value()["token"];
    std::map<std::string, std::set<std::string>> told; // by the type of the push
    const Json::Value again =
        practice::parseJson(R"({"userId": )" + userId + R"(, "token": ")" + token.asString() + R"("})")
            .value();
    for (const practice::Message& message : game->answer(session, "varn.Reconnection", again)) {
        for (const Json::Value& piece : message.data["equipItems"])
            told[message.data["type"].asString()].insert(
                piece["place"].asString() + '_' + piece["below"].asString());
        for (const Json::Value& stack : message.data["items"])
            told["count " + stack["count"].asString()].insert(stack["equipId"].asString());
    }
    EXPECT_THAT(told["2"], ElementsAre("1_1", "1_2", "2_1")); // taken off first
    EXPECT_THAT(told["1"], ElementsAre("1_2", "2_1"));
    EXPECT_THAT(told["count 0"], ElementsAre("1112011"));
}

TEST_F(PracticeRules, HaveEnglishWordsForAllThatIsSaid)
{
    const std::map<std::string, std::string> english = practice::englishTexts();
    const std::regex chinese("\"([^\"]*[\x80-\xff][^\"]*)\"");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(practice::ownFiles())) {
        if (entry.path().extension() != ".json" && entry.path().extension() != ".cpp")
            continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            for (std::smatch text; std::regex_search(line, text, chinese); line = text.suffix())
                EXPECT_TRUE(english.contains(text[1])) << entry.path() << " says " << text[1];
    }
}

// Ids of rows

namespace {

void collect(const Json::Value& value, const std::string& name, std::vector<std::int64_t>& ids)
{
    if (value.isObject() && value.isMember(name))
        ids.push_back(value[name].asInt64());
    for (const Json::Value& part : value)
        collect(part, name, ids);
}

} // namespace

TEST_F(PracticeRules, SpeakOfRowsThatTheTablesHave)
{
    const std::map<std::string, std::vector<const char*>> homes = {
        { "card", { "CardBaseData", "MonsterCardBaseData2" } },
        { "heroes", { "CardBaseData" } },
        { "faces", { "CardBaseData" } },
        { "rivals", { "CardBaseData" } },
        { "monsters", { "MonsterCardBaseData1" } },
        { "strong-monsters", { "MonsterCardBaseData1" } },
        { "great-monsters", { "MonsterCardBaseData1" } },
        { "dragon", { "MonsterCardBaseData1" } },
        { "bosses", { "MonsterCardBaseData1" } },
        { "warBoss", { "MonsterCardBaseData1" } },
        { "equip", { "EquipData" } },
        { "weapons", { "EquipData" } },
        { "armours", { "EquipData" } },
        { "item", { "SpecialItemData" } },
        { "chest", { "ChestData" } },
        { "buff", { "BuffData" } },
        { "charm", { "CharmData" } },
    };
    const practice::World& world = game->world();
    const auto check = [&](const std::string& kind, std::int64_t id) {
        EXPECT_TRUE(std::ranges::any_of(
            homes.at(kind), [&](const char* table) { return !world.tables.find(table, id).isNull(); }))
            << "no table has the " << kind << ' ' << id;
    };
    for (const auto& [kind, tables] : homes)
        for (const Json::Value& id : world.ids[kind])
            check(kind, id.asInt64());
    for (const Json::Value& id : world.ids["text"])
        EXPECT_NE(DB::text(id.asUInt()), "") << "no text " << id.asUInt();
    for (const auto& file : std::filesystem::directory_iterator(practice::ownFiles() + "fights")) {
        std::vector<std::int64_t> buffs;
        collect(practice::readJson(file.path().string()), "buffId", buffs);
        for (const std::int64_t id : buffs)
            check("buff", id);
    }
}

// Whoever takes off what he made better can put it on again.
TEST_F(PracticeRules, AskForTheSameLevelInEachGradeOfAPiece)
{
    const practice::Tables& tables = game->world().tables;
    for (const Json::Value& piece : tables.rows("EquipData"))
        if (const Json::Value& better = tables.find("EquipData", piece["nextId"].asInt64());
            !better.isNull()) {
            EXPECT_EQ(piece["needLevel"], better["needLevel"]) << piece["id"].asString();
        }
}

// A page reads the one table, and heroes gain by the other.
TEST_F(PracticeRules, NameForEachFormationThoseWhoHaveABondWithIt)
{
    const practice::Tables& tables = game->world().tables;
    std::map<std::int64_t, std::string> heroes; // by the series of the formation
    for (const Json::Value& bonds : tables.rows("CombinationData")) {
        const std::string grades = bonds["formationItems"].asString();
        const std::int64_t series = tables.find("SpecialItemData", std::stoi(grades))["series"].asInt64();
        heroes[series] += bonds["heroId"].asString() + ';';
        for (const Json::Value& grade : tables.rows("FormationAttrData"))
            if (tables.find("SpecialItemData", grade["id"].asInt64())["series"] == series) {
                EXPECT_THAT(grades, HasSubstr(grade["id"].asString())) << bonds["heroId"].asString();
            }
    }
    constexpr int ofFormations = 2;
    for (const Json::Value& page : tables.rows("speCombinationData"))
        if (page["category"] == ofFormations) {
            EXPECT_EQ(page["cards"].asString(), heroes[page["id"].asInt64()]) << page["id"].asString();
        }
}

TEST_F(PracticeRules, LetFriendsShareTheirStaminaOnceADay)
{
    logIn("captain");
    const char *const him = R"({"userid": 9001})", *const stranger = R"({"userId": 1, "to": 9007})",
                      *const nobody = R"({"userId": 1, "to": 77})";
    const struct {
        const char *route, *body;
        unsigned code;
    } cases[] = {
        { "user.gainSpritpot", him, practice::Done },
        { "user.gainSpritpot", him, practice::NoneLeft },
        { "user.presentSpritpot", him, practice::Done },
        { "user.presentSpritpot", him, practice::NoneLeft },
        { "user.AddFriend", nobody, practice::NoSuchThing },
        { "user.AddFriend", stranger, practice::Done },
    };
    for (const auto& [route, body, code] : cases)
        EXPECT_EQ(refusal(route, body), code) << route << body;
    state("friendLimit") = 7;
    EXPECT_EQ(refusal("user.AddFriend", R"({"userId": 1, "to": 9008})"), practice::NotPossible);
    EXPECT_EQ(ask("user.onekeyGainsp").data["spritpot"], 2 * 3);
    EXPECT_EQ(ask("user.onekeyGainsp").data["spritpot"], 0);
}

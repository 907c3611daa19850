
/*
 * Builds the player's model from JSON and the game's own tables and checks what follows from them:
 * experience, heroes and monsters, additions, equipment, fights, arena guards and lists of prizes.
 * Server answers, whole, partial or odd, go in through constructors, updateByJsonValue or parse,
 * and the getters are asked afterwards. The fixture puts its Clock into the shared handler
 * manager, and the tests for guards move its time by hand. Many expected numbers stem from rows of
 * the tables, so a change of the data can change them.
 */
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/CardInfo/CardAddAttr.h"
#include "game/DBManager/common/CardInfo/CardEnchantAttr.h"
#include "game/DBManager/common/CardInfo/MonsterCardInfo.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/common/Equip/CardEquip.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/common/Player/ArenaAdversary.h"
#include "game/DBManager/common/Player/PlayerSlotInfo.h"
#include "game/DBManager/common/Player/SelfPlayerInfo.h"
#include "game/DBManager/common/SpecialItem/Formation.h"
#include "game/DBManager/common/Thing.h"
#include "game/base/Format.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/CardLevelDataBase.h"
#include "names/tables/EnchantLevelDataBase.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/tables/ReincarnationAttrDataBase.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <json/reader.h>

namespace {

Json::Value json(const char* text)
{
    Json::Value value;
    Json::Reader().parse(text, value);
    return value;
}

// The server time that the arena counts from.
class Clock : public DB::IDBHandler, public DB::ServerClock {
public:
    unsigned long long getServerTime() const override { return now; }
    unsigned long long getLeftSeconds(unsigned long long time) const override
    {
        // The times are unsigned, so a moment already past must give 0; the plain difference would
        // wrap to a huge number.
        return time < now ? 0 : time - now;
    }
    unsigned long long now = 100000;
};

class Model : public testing::Test {
protected:
    Model()
    {
        // The manager is shared by the whole program. Each test puts its own clock there, which
        // starts again at 100000. The table is loaded for names such as 关羽.
        DB::DBHandlerManager::getInstance()->add("sys", clock);
        DB::DBHandlerManager::getInstance()->loadLanguageStringTable();
    }

    engine::RefPtr<Clock> clock = engine::make<Clock>();
};

constexpr unsigned guanYu = 1000001;
constexpr unsigned bandit = 1410012;

TEST_F(Model, ExperienceFillsBarsByTheRulesOfItsTable)
{
    // Card and player both get exactly the total of level 2. The card is then on level 2 with an
    // empty bar, while the player is still on level 1 with a full one.
    const unsigned second = CardLevelDataBase::find(2).totalExp();
    DB::CardExp card;
    card.setExp(1, 0);
    EXPECT_EQ(card.addExp(second), second);
    EXPECT_EQ(card.getLevel(), 2) << "a card rises with a full bar";

    const unsigned playersSecond = PlayerExpDataBase::find(2).totalExp();
    DB::PlayerExp player;
    player.setPlayerExp(1, 0);
    EXPECT_EQ(player.addExp(playersSecond), playersSecond);
    EXPECT_EQ(player.getLevel(), 1) << "a player rises with more than that";
    EXPECT_EQ(player.getLevelExpPercentage(), 100);

    card.setExp(239, 10);
    // Row 240 holds what leads from 239 to 240, and 10 of it are already there. The 500 on top are
    // not taken, so addExp returns less than it was given.
    const unsigned missing = CardLevelDataBase::find(240).needExp() - 10;
    EXPECT_EQ(card.addExp(missing + 500), missing) << "only what fits counts";
    EXPECT_EQ(card.getLevel(), 240);
    EXPECT_EQ(card.getLevelExp(), 0U);

    DB::CardEnchantExp enchant;
    const unsigned third = EnchantLevelDataBase::find(3).totalExp();
    enchant.setTotalExp(third - 1);
    EXPECT_EQ(enchant.getLevel(), 2);
    // A total beyond the table leaves the level at 2, where the call before had put it.
    enchant.setTotalExp(4000000000U);
    EXPECT_EQ(enchant.getLevel(), 2) << "more than the table knows";
}

TEST_F(Model, HeroesBringTheirValuesAndMonstersHaveThemFromTheirRow)
{
    const DB::HeroCardInfo hero(
        json(R"({"id": 1000001, "level": 12, "star_lev": 3, "hp": 0, "phy_attack": 70.5,
        "autoId": 77, "exp": 40, "rebornSkills": [30, 10, 20], "tempRebornSkills": [20, 30, 40], "changes": 11})"));
    EXPECT_EQ(hero.getName(), "关羽");
    EXPECT_EQ(hero.getLevel(), 12);
    EXPECT_EQ(hero.getAttack(), 70.5);
    EXPECT_EQ(hero.getMaxHp(), 1.0) << "never 0, for bars divide by it";
    EXPECT_EQ(hero.autoId, 77U);
    EXPECT_EQ(hero.cardExp.getLevel(), 12);
    // The skills arrive as 30, 10, 20 and are kept in rising order, so the first is 10.
    EXPECT_EQ(hero.getRebornSkillId(0), 10U);
    // With true the temporary skills are compared: 20, 30, 40 share 20 and 30 with the hero's own
    // 10, 20, 30.
    EXPECT_EQ(hero.getSameRebornSkillCount(hero, true), 2U);
    EXPECT_EQ(hero.getRebornAttrData().stage(), 12);

    DB::MonsterCardInfo monster(json(R"({"id": 1410012, "level": 99, "hp": 5})"));
    // Neither the level 99 and hp 5 from the server nor this call changes a monster, whose values
    // come from its table row.
    monster.setMaxHp(5);
    EXPECT_EQ(monster.getMaxHp(), CardBaseDataBase::find(bandit).maxHp());
    EXPECT_EQ(monster.getLevel(), CardBaseDataBase::find(bandit).level());
    EXPECT_EQ(monster.clone()->getName(), monster.getName());
}

TEST_F(Model, OddServerValuesDoNoHarm)
{
    DB::HeroCardInfo hero(guanYu, 5, 1);
    // The id is checked before anything else is taken over, so the level 9 beside it is not read
    // either. The getters below still answer, with 0.
    EXPECT_FALSE(hero.updateByJsonValue(json(R"({"id": 42, "level": 9})")));
    EXPECT_EQ(hero.level, 5) << "nothing of an unknown card is read";
    EXPECT_EQ(hero.getPower() + hero.getNameId() + hero.getStarAttrValue(), 0);
    // Values of the wrong type are passed over one by one and do not make the update fail. An
    // answer without an id goes to the card that is already there.
    EXPECT_TRUE(
        hero.updateByJsonValue(json(R"({"level": {"a": 1}, "rebornSkills": 5, "rebirthCards": {"x": 1}})")));
    EXPECT_TRUE(hero.updateByJsonValue(json("[1, 2]")));
    DB::BattleAttackData attack;
    EXPECT_FALSE(attack.parse(nullptr));
    const Json::Value odd = json(R"({"cardIndex": "x", "myCard": [], "attack": 7, "union": [3, null]})");
    EXPECT_TRUE(attack.parse(&odd));
}

TEST_F(Model, GrowthIsSpreadByTheWeightsOfTheHero)
{
    auto hero = engine::make<DB::HeroCardInfo>(guanYu, 1, 0); // weights 4, 2, 2, 2 and 2, 3, 3, 2
    DB::CardAddAttr growth(hero.get());
    growth.addAttrValue(10);
    // Each set of weights adds up to 10, so a weight of 4 turns 10 points into a power of 4, and a
    // weight of 3 into a hit value of 3.
    EXPECT_FLOAT_EQ(growth.power, 4);
    EXPECT_FLOAT_EQ(growth.attack, 8) << "his main attribute counts twice";
    EXPECT_FLOAT_EQ(growth.hp, 20);
    EXPECT_FLOAT_EQ(growth.hitValue, 3);

    const DB::CardEnchantAttr enchant(json(R"({"attack": 3, "hp": 14, "phyDefense": 2, "tempHp": 900})"));
    DB::CardEnchantExp expected;
    // Hp counts for a fifth, cut to a whole number: 3 + 2 + 14 / 5 is 7. The temporary 900 is left
    // out.
    expected.setTotalExp(3 + 2 + 14 / 5);
    EXPECT_EQ(enchant.getEnchantExp().getTotalExp(), expected.getTotalExp());
}

TEST_F(Model, AdditionsAreWrittenAsPlayersReadThem)
{
    DB::CardAttrAddition addition;
    EXPECT_FALSE(addition.readAttr("4"));
    EXPECT_TRUE(addition.readAttr("4:2"));
    // The numbers are hundredths of a percent: 1250 is 12.50% and 5 is 0.05%.
    EXPECT_TRUE(addition.readAttrValue("1250,300,0,5,100", 1));
    const std::vector<std::string> exact{ "12.50%", "3.00%", "0.00%", "0.05%", "1.00%" };
    EXPECT_EQ(addition.getAllValueString(), exact);
    EXPECT_EQ(addition.getAllValueString(), exact) << "asking again changes nothing";
    // The short form takes the first value and cuts it to whole percent, so 12.50% becomes 12%.
    EXPECT_EQ(addition.getValueString(), "12%");

    std::vector<DB::CardCombination> combinations;
    DB::CardInfoBase(guanYu, 1, 0).getCombinations(combinations);
    ASSERT_EQ(combinations.size(), 4U);
    EXPECT_EQ(combinations[0].getDesc(), "【桃园结义】与张飞一同上阵，提升攻击");
    EXPECT_FALSE(combinations[0].isActivated(1)) << "nobody knows of a line-up";

    const DB::Formation formation(1001);
    EXPECT_EQ(formation.getNeedLocationCount(1), 2);
    EXPECT_EQ(formation.getNeedLocationCount(3), 0);
    EXPECT_EQ(formation.getAttrAddition(2)->at(1).kind, 2U);
    // A formation without an id has no row, so callers get null here and must check before they
    // use at.
    EXPECT_EQ(DB::Formation().getAttrAddition(1), nullptr);
}

TEST_F(Model, EquipmentKnowsItsValuesAndWhoWearsIt)
{
    const unsigned blade = 1111051; // made for Guan Yu
    const DB::BagEquip piece(blade, 5, 2, 1, 3);
    EXPECT_EQ(piece.extra, 3U);
    EXPECT_EQ(piece.getAttrInfo().size(), 18U);
    EXPECT_GT(piece.getAttrUpInfo()[4].compared, piece.getAttrUpInfo()[4].value);
    // With false each attribute shows its value and a second one in brackets; with true that
    // second one stands alone, so 124(187) becomes 187.
    EXPECT_EQ(DB::BagEquip::getAttrDesc(blade, false), "力量+124(187),攻击+468(702)");
    EXPECT_EQ(DB::BagEquip::getAttrDesc(blade, true), "力量+187,攻击+702");
    EXPECT_EQ(DB::BagEquip(2300001, 1).getComposeMaterial(0), 0U) << "class 0 is no material";
    EXPECT_EQ(DB::BagEquip(2300102, 1).getComposeNeedSameMaterialCount(111011), 2);

    DB::CardEquip worn;
    // A place that does not exist is refused with false, and nothing is put on.
    EXPECT_FALSE(worn.takeOnEquip(blade, { 6, 1 }));
    worn.takeOnEquip(blade, { 1, 2 });
    worn.takeOnEquip(7, { 3, 4 });
    // Both pieces have to be named with the places they are in now. Afterwards 7 is at 1, 2 and
    // the blade at 3, 4.
    EXPECT_TRUE(worn.swapEquip(blade, { 1, 2 }, 7, { 3, 4 }));
    EXPECT_EQ(worn.getEquipByPlace({ 1, 2 }), 7U);
    // The text is the id and the two numbers of the place. Since 7 has left 3, 4, the old text
    // finds nothing, and the empty place comes back.
    EXPECT_EQ(worn.getFightEquipPlace("7_3_4"), DB::EquipPlace());
    // Uses the place after the swap, so 7 is taken off and the blade remains as the one piece
    // worn.
    worn.takeDownEquip("7_1_2");
    EXPECT_EQ(worn.getEquipedCount(), 1U);
}

TEST_F(Model, FightsAreReadStepByStep)
{
    DB::BattleAttackData attack;
    // One entry of each list is whole and the others lack keys. The buff without its buffId does
    // not count, and neither does the tool without a num. Of the three attacks the last has no
    // damage and is dropped; the second keeps its place but stays empty.
    const Json::Value record = json(R"({"battleStyle": 2, "myCard": 2, "cardIndex": 1, "skillId": 1000101,
        "buffAdd": [{"myCard": 1, "cardIndex": 0, "buffId": 9}, {"myCard": 1, "cardIndex": 0}],
        "attack": [{"myCard": 2, "cardIndex": 3, "damage": 70, "dead": 1, "hit": 0, "data": {"coin": 5,
                       "tool": [{"id": 1, "num": 2}, {"id": 1}]}},
                   {"myCard": 2, "cardIndex": 3, "damage": 70, "dead": 1}, {"myCard": 2, "cardIndex": 3}],
        "beGank": 4, "fellow": [1, 2], "gank": [{"gankNum": 3, "data": [
            {"battleStyle": 1, "myCard": 1, "cardIndex": 0}, {"battleStyle": 3, "myCard": 1, "cardIndex": 0},
            {"battleStyle": 2, "myCard": 1, "cardIndex": 0}, {"battleStyle": 2}]}]})");
    ASSERT_TRUE(attack.parse(&record));
    EXPECT_TRUE(attack.myCard);
    EXPECT_EQ(attack.getAddBuffCount(), 1);
    ASSERT_EQ(attack.getDamageCount(), 2)
        << "an entry without its keys stays empty, one without damage is none";
    EXPECT_EQ(attack.GetDamageDataByIndex(0)->myCard, 2);
    EXPECT_EQ(attack.GetDamageDataByIndex(0)->lost.items.size(), 1U);
    EXPECT_EQ(attack.GetDamageDataByIndex(1)->damage, 0);
    EXPECT_EQ(attack.GetDamageDataByIndex(2), nullptr);
    // Two of the four steps inside gank are taken over, and the gankNum written beside them
    // reaches the second one.
    ASSERT_EQ(attack.subSteps.size(), 2U);
    EXPECT_EQ(attack.subSteps[0]->style, DB::BattleStyle::Move);
    EXPECT_EQ(attack.subSteps[1]->gankNum, 3);
    EXPECT_TRUE(attack.hasGankAttack());

    Json::Value both = record;
    // The gank data is still in this record, yet once a union is there, hasGankAttack answers
    // false.
    both["union"].append(record);
    DB::BattleAttackData joined;
    joined.parse(&both);
    EXPECT_TRUE(joined.hasUnionAttack());
    EXPECT_FALSE(joined.hasGankAttack()) << "who attacks together does not answer a call, too";
}

TEST_F(Model, GuardsWorkUntilTheirHarvest)
{
    DB::ArenaGuardInfo guard(json(R"({"userId": 5, "endTime": 100500})"));
    EXPECT_EQ(guard.getStatus(), DB::ArenaGuardInfo::Held);
    // The guard was held until 100500, and the clock is now 100 seconds past that.
    clock->now = 100600;
    EXPECT_EQ(guard.checkGuardStatus(), DB::ArenaGuardInfo::Freed);

    // The work began at 100000 and takes at most 10800 seconds, three hours, so the harvest is at
    // 110800. At 100600 one interval of 600 seconds has passed, which brings 30.
    guard.updateByJsonValue(json(R"({"endTime": 900000, "dispatchTime": 100000, "dispatchGeneral": 1})"));
    EXPECT_EQ(guard.getStatus(), DB::ArenaGuardInfo::Working);
    EXPECT_EQ(guard.getHarvestTime(), 110800U);
    EXPECT_EQ(guard.getDetachExp(), 30U) << "one interval of ten minutes";
    clock->now = 110800;
    EXPECT_EQ(guard.checkGuardStatus(), DB::ArenaGuardInfo::HarvestReady);
    EXPECT_EQ(guard.getDetachedTimePercentage(), 100);
    clock->now = 200000;
    // By the clock 100000 seconds have passed, but just the three hours count: 10800 / 600 is 18
    // intervals of 30.
    EXPECT_EQ(guard.getDetachExp(), 18 * 30U) << "he waits, and no longer works";

    DB::SelfPlayerInfo player(
        json(R"({"slaves": [{"userId": 0}, {"userId": 5}, {"userId": 5, "endTime": 999999}]})"));
    EXPECT_EQ(player.getGuardCount(false), 1U);
    EXPECT_EQ(player.getGuardCount(true), 1U);

    DB::ArenaAdversary adversary(
        json(R"({"masterName": "x", "capture": 2500, "fightNum": 3, "endTime": 1})"));
    EXPECT_EQ(adversary.getStatus(), DB::ArenaPlayerInfoBase::Free) << "his master's time is over";
    // The rate is sent in parts of ten thousand: 2500 is a quarter.
    EXPECT_FLOAT_EQ(adversary.getCaptureRate(), 0.25F);
    // Here a key that is absent resets its value: fightNum falls from 3 to 0.
    adversary.updateByJsonValue(json("{}"));
    EXPECT_EQ(adversary.getFightNum(), 0U);

    // Half of a minute's work, in our days.
    clock->now = 1798000030;
    guard.updateByJsonValue(json(R"({"endTime": 1798000060, "dispatchTime": 1798000000})"));
    // The guard's time ends after 60 seconds, long before the three hours, so that end is what
    // counts: 30 of 60 seconds are half.
    EXPECT_EQ(guard.getDetachedTimePercentage(), 50);
}

TEST_F(Model, StarsShineWithAFullSetOfEquipment)
{
    Json::Value slot = json(R"({"id": 1000001, "star_lev": 5})");
    // Asks before adding each piece, so sets of 0 to 5 pieces are seen to give 0, and the sixth
    // completes the set. The first piece has level 2 and the other five level 5, hence the 2 at
    // the end.
    for (int below = 1; below <= 6; ++below) {
        EXPECT_EQ(DB::PlayerSlotInfo(slot).getActiveStarLevel(), 0);
        Json::Value worn;
        worn["below"] = below;
        worn["equipId"] = below == 1 ? 1111021 : 1111051; // levels 2 and 5
        slot["equipList"].append(worn);
    }
    EXPECT_EQ(DB::PlayerSlotInfo(slot).getActiveStarLevel(), 2) << "the weakest piece decides";
}

} // namespace

// Lists of prizes stand in texts, and their kinds have several numberings.
TEST(Things, AreReadFromTexts)
{
    // Writes each thing as kind:idxcount with a blank behind it. The second parameter chooses the
    // numbering by which the first number of an entry becomes a kind.
    const auto read = [](const char* text, DB::ThingKind (*kind)(unsigned) = DB::kindOf) {
        std::string all;
        for (const DB::Thing& thing : DB::thingsOf(text, kind))
            all += Base::format("%d:%dx%d ", static_cast<int>(thing.kind), thing.id, thing.count);
        return all;
    };
    const struct {
        // An entry needs exactly three filled parts, or it is dropped, and empty entries between
        // semicolons are skipped. A count of 65537 comes out as 1, what is left over 65536. The
        // unknown kind 8 becomes 0, and an id that is no number is read as 0.
        const char *text, *things;
    } cases[] = { { "1-1001-1;3-20-5", "1:1001x1 3:20x5 " }, { "", "" }, { "1-2;1-2-3-4;1--2", "" },
        { ";;2-3005-1;", "2:3005x1 " }, { "5-7-65537;8-7-2;4-x-2", "1:7x1 0:7x2 4:0x2 " } };
    for (const auto& each : cases)
        EXPECT_EQ(read(each.text), each.things) << each.text;
    // One entry for each number from 1 to 5, so the results show a numbering in full: for exercise
    // prizes 1 and 2 become kind 0, and 3, 4 and 5 become 1, 2 and 3.
    const char* const all = "1-9-1;2-9-1;3-9-1;4-9-1;5-9-1";
    EXPECT_EQ(read(all, DB::kindOfExercisePrize), "0:9x1 0:9x1 1:9x1 2:9x1 3:9x1 ");
    EXPECT_EQ(read(all, DB::kindOfAttachment), "3:9x1 1:9x1 1:9x1 2:9x1 3:9x1 ");
    EXPECT_EQ(read(all, DB::kindOfArenaGood), "2:9x1 2:9x1 3:9x1 0:9x1 0:9x1 ");
}

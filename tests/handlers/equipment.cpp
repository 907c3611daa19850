/*
 * Checks the handler for equipment through server answers and the requests it sends. The Equipment
 * fixture takes fitting rows from the table, own() puts them into the bag and wear() onto a hero,
 * both as the server would report it. The tests then select a place or a recipe, send requests and
 * deliver answers that often carry no data, so the handler has to remember what it asked for. They
 * cover stacks, worn pieces, exchanges, recipes and the number of slots.
 */
#include "tests/handlers/HandlerTest.h"

#include "game/DBManager/interface/IBagEquipHandler.h"
#include "names/tables/EquipDataBase.h"

namespace {

// Works with two pieces, plain of level 1 and better of level 3, which are looked up anew for each
// test. An order or a lowest level therefore tells them apart.
class Equipment : public HandlerTest {
protected:
    static constexpr int equipment = 1;
    static constexpr int formula = 2;

    // The first row that fits.
    template <class Wanted> static EquipDataBase row(Wanted wanted)
    {
        // If nothing fits, the test is marked as failed but goes on with an empty row.
        for (const EquipDataBase each : EquipDataBase::all())
            if (wanted(each))
                return each;
        ADD_FAILURE() << "no such equipment";
        return {};
    }
    // Reports a whole stack: the number is the new total and not an addition, and 0 takes the
    // stack away.
    void own(unsigned baseId, unsigned count)
    {
        answer("user.items",
            "{\"items\": [{\"equipId\": " + std::to_string(baseId) + ", \"count\": " + std::to_string(count)
                + "}]}");
    }
    // "place" is the hero's place and "below" the slot on him. Type 0 puts the piece on and type 2
    // takes it off.
    void wear(unsigned baseId, int place, int slot, int type = 0)
    {
        answer("user.equipItems",
            Base::format("{\"type\": %d, \"equipItems\": [{\"equipId\": %d, \"place\": %d, \"below\": %d}]}",
                type, baseId, place, slot));
    }

    DB::IBagEquipHandler& equips = get<DB::IBagEquipHandler>();
    const unsigned plain =
        row([](EquipDataBase each) { return each.kind() == equipment && each.level() == 1; }).id();
    const unsigned better =
        row([](EquipDataBase each) { return each.kind() == equipment && each.level() == 3; }).id();
};

} // namespace

TEST_F(Equipment, LiesInStacksAndOnCards)
{
    own(plain, 3);
    own(better, 1);
    own(plain, 2); // the count replaces the old one
    ASSERT_EQ(equips.getBagEquipCount(), 2u);
    // The better piece comes first although it was received second.
    EXPECT_EQ(equips.getBagEquipByIndex(0)->getBaseId(), better);
    EXPECT_EQ(equips.getBagEquipByIndex(1)->count, 2u);
    EXPECT_EQ(equips.getBagEquipByIndex(2), nullptr);
    own(better, 0);
    EXPECT_EQ(equips.getBagEquipCount(), 1u);

    // Fills five of the six slots; the lowest level counts an empty one as 0.
    for (int slot = 1; slot <= 5; ++slot)
        wear(better, 3, slot);
    EXPECT_EQ(equips.getMinEquipLevel(3), 0); // one slot is still empty
    wear(plain, 3, 6);
    // With all six filled the lowest level is that of the plain piece, 1, and not the 3 of the
    // others.
    EXPECT_EQ(equips.getMinEquipLevel(3), 1);
    EXPECT_EQ(equips.getFightEquipByPlace(3, 6)->getBaseId(), plain);
    EXPECT_EQ(equips.getBagFightEquipCount(), 6u);
    wear(plain, 3, 6, 2); // taken off
    EXPECT_EQ(equips.getFightEquipByPlace(3, 6), nullptr);
    EXPECT_EQ(equips.getBagFightEquipCount(), 5u);
}

TEST_F(Equipment, IsTakenOnAndExchanged)
{
    own(plain, 1);
    own(better, 1);
    // Remembers place 2 and slot 4; the next request to take on a piece names none and uses these.
    equips.recommendEquipByPlace({ 2, 4 });
    EXPECT_EQ(equips.getRecommendEquipCount(), 2u);
    EXPECT_FALSE(equips.isExchangeEquip());
    equips.requestTakeOnEquip(plain, 0, 0, 0);
    const std::string key = std::to_string(plain) + "_0_0";
    EXPECT_EQ(
        network.last(), R"(equip.takeonEquip {"below":4,"equipId":")" + key + R"(","option":0,"place":2})");
    equips.recommendEquipByPlace({ 3, 1 }); // he is at another hero before the answer comes
    EXPECT_EQ(answer("equip.takeonEquip"), Texts{ "3408 " + std::to_string(plain) });
    // The answer is empty and the chosen place is now 3, so the place has to come from the request
    // and not from the present choice.
    EXPECT_EQ(equips.getEquipPlace(plain), (DB::EquipPlace{ 2, 4 }));

    equips.addChangeEquip({ 1, 2, better });
    // Cleared so that the size below counts the changes alone.
    network.sent.clear();
    equips.requestEquipTakeOne();
    equips.requestEquipTakeOne(); // they are sent once
    EXPECT_EQ(network.sent.size(), 1u);
    EXPECT_EQ(network.last(),
        R"(equip.takeonEquip_multi [{"below":2,"equipId":")" + std::to_string(better)
            + R"(_0_0","option":0,"place":1}])");

    // A refusal shows the server's text, once.
    EXPECT_EQ(answer("equip.strengthen", "{}", 9), (Texts{ "3414", "30 equip.strengthen 9" }));
    EXPECT_EQ(screens.lines.size(), 1u);
}

// Heroes may wear the same kind of piece, and the bag may hold more of it.
TEST_F(Equipment, PiecesOfOneKindAreToldApart)
{
    // Three in the bag and one each on the heroes at 1 and 4, all with the same base id, so the id
    // alone does not say which piece is meant.
    own(plain, 3);
    own(better, 1);
    wear(plain, 1, 2);
    wear(plain, 4, 2);
    equips.requestChangeEquip(
        equips.getFightEquipByPlace(4, 2), equips.getEquipByGuid(better), 0); // better for the fourth hero
    equips.requestChangeEquip(
        equips.getFightEquipByPlace(1, 2), equips.getEquipByGuid(plain), 0); // meanwhile
    // The answer names no piece. It belongs to the first request, so place 4 gets the better one
    // and place 1 keeps the plain one.
    EXPECT_EQ(answer("equip.changeEquip"), Texts{ "3405 " + std::to_string(better) });
    EXPECT_EQ(equips.getEquipByPlace(1, 2)->getBaseId(), plain);
    EXPECT_EQ(equips.getEquipByPlace(4, 2)->getBaseId(), better);

    EXPECT_EQ(equips.getEquipCountByBaseId(plain, true), 1u); // a stack
    equips.recommendRandomFormulaMaterial();
    EXPECT_EQ(equips.getRecommendEquipCount(), 2u);
}

TEST_F(Equipment, FormulasNeedTheirMaterial)
{
    // The materials are worked out when the item is built from its row. At least two are needed
    // because the loop at the end looks at slots 0 and 1.
    const EquipDataBase recipe = row([](EquipDataBase each) {
        const DB::BagEquip item(each.id(), each.id());
        return each.kind() == formula && item.materialIds.size() > 1;
    });
    const DB::BagEquip item(recipe.id(), recipe.id());
    own(recipe.id(), 2);
    EXPECT_FALSE(equips.hasEnoughMaterial(equips.getEquipByGuid(recipe.id())));
    // A recipe names a class of equipment, for which a piece of the lowest rank is looked up here.
    // Three times the needed amount is put into the bag.
    for (std::size_t i = 0; i < item.materialIds.size(); ++i)
        own(equips.getMinRankEquipData(item.materialIds[i]).id(), item.materialCounts[i] * 3);
    // The material would do for three, but there are two recipes, and the smaller number holds.
    EXPECT_EQ(equips.getFormulaCanComposeCount(equips.getEquipByGuid(recipe.id())), 2u);

    equips.setComposeTargetEquipGuid(recipe.id());
    // Fills the slots for the recipe set just before.
    equips.recommendTargetFormualMaterial();
    for (unsigned char slot = 0; slot < 2; ++slot)
        EXPECT_EQ(equips.getFormulaMaterial(slot)->getResData().equipClass(), item.getComposeMaterial(slot));
    EXPECT_EQ(answer("equip.composeEquip", R"({"data": {"newEquipId": 77}})"), Texts{ "3407 77" });
}

TEST_F(Equipment, CardsHaveSixSlotsAtMost)
{
    equips.setUnlockSlotNumber(5);
    answer("equip.buyEquipSlot");
    // The answer carries no number, so the handler counts up from 5 to 6 itself. The second answer
    // must not take it past the limit.
    EXPECT_TRUE(equips.hasMaxSlotNumber());
    answer("equip.buyEquipSlot");
    EXPECT_EQ(equips.getUnlockSlotNumber(), 6);
}

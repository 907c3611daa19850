#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/UIManager/Controls.h"
#include "names/Equip.h"
#include "names/Equiphouse.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

// The player's equipment, as he leads it from page to page.
class Equipment : public testing::Test {
protected:
    Equipment() { game.open("Equiphouse", "1"); } // with the bag

    GameStage game;
    DB::IBagEquipHandler& equips = *DB::handler<DB::IBagEquipHandler>();

    void tapRow(UI::Id<UI::KsTableView> list, int row, UI::ControlId id)
    {
        game.tap(*game.layer("Equiphouse")->getTableViewById(list)->cellAtIndex(row)->getControllById(id));
        game.rest();
    }
};

TEST_F(Equipment, APieceOfTheBagRisesByOneRank)
{
    UI::LayerBase& page = *game.layer("Equiphouse");
    EXPECT_TRUE(page.getControllById(Equiphouse::Equips)->visible());
    EXPECT_FALSE(page.getControllById(Equiphouse::Worn)->visible());

    int row = 0; // the first one that can rise
    while (equips.getBagEquipmByIndex(static_cast<unsigned>(row))->getResData().nextId() == 0)
        ++row;
    const EquipDataBase piece = equips.getBagEquipmByIndex(static_cast<unsigned>(row))->getResData();
    const unsigned owned = equips.getEquipCountByBaseId(piece.id(), true);
    const unsigned essence = equips.getEssenceVale();
    tapRow(Equiphouse::Equips, row, Equiphouse::Strengthen);
    ASSERT_TRUE(game.layer("Equip"));
    game.tap("Equip", Equip::Strengthen);
    game.rest();

    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_EQ(equips.getEquipCountByBaseId(piece.id(), true), owned - 1);
    EXPECT_EQ(equips.getEssenceVale(), essence - DB::strengthenCostOf(piece).essence());
    EXPECT_EQ(game.layer("Equip")->getLabelById(Equip::Rank)->getContent(),
        DB::BagEquip::getRankLanguageString(piece.rank() + 1u));
    game.tap("Equip", Equip::Close);
    game.rest();
    EXPECT_FALSE(game.layer("Equip"));
}

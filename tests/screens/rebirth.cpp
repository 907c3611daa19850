#include "names/texts/Rebirth.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/Controls.h"
#include "names/CardchangeMenu.h"
#include "names/Cardfront.h"
#include "names/TweleReborn.h"
#include "names/texts/Slot.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

// What becomes of a card that is reborn.
class Rebirth : public testing::Test {
protected:
    Rebirth() { game.open("CardHouse"); }
    ~Rebirth() override
    {
        EXPECT_THAT(game.network.refused, testing::IsEmpty());
        EXPECT_THAT(game.network.faults, testing::IsEmpty());
    }

    GameStage game;
    DB::ICardInfoHandler& cards = *DB::handler<DB::ICardInfoHandler>();

    void openPage(int page, const char* opener = "")
    {
        UI::LayerBase::showUI(page, opener);
        game.rest();
    }
    void tap(const char* layer, UI::ControlId id)
    {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, id);
        game.rest();
    }
    void tapRow(const char* layer, UI::Id<UI::KsTableView> table, int row, UI::ControlId id)
    {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(*game.layer(layer)->getTableViewById(table)->cellAtIndex(row)->getControllById(id));
        game.rest();
    }
    std::string textOf(const char* layer, UI::Id<UI::KsLabelControll> id)
    {
        return game.layer(layer)->getLabelById(id)->getContent();
    }
};

TEST_F(Rebirth, AnotherCardJoinsTheCaptainAndLeavesHim)
{
    const engine::RefPtr<DB::CardInfo> captain = cards.GetCaptainCard();
    const int open = captain->changes;
    cards.setTweleMainId(captain->autoId);
    openPage(UI::PageTweleReborn, "4");

    tap("TweleReborn", TweleReborn::Slot[open]);
    EXPECT_THAT(game.screens.lines, testing::Contains(DB::text(Texts::SlotNeedsRebirth, open + 1)));

    tap("TweleReborn", TweleReborn::Slot[open - 1]);
    const engine::RefPtr<DB::CardInfo> material = cards.getRecommendHeroCardByIndex(0);
    tapRow("CardchangeMenu", CardchangeMenu::Cards, 0, CardchangeMenu::Choose);
    EXPECT_EQ(textOf("TweleReborn", TweleReborn::Merged), DB::text(Texts::RebirthCards, 1));
    EXPECT_EQ(textOf("TweleReborn", TweleReborn::Sum[0]), Base::format("(+%.f)", material->getPower()));
    EXPECT_TRUE(material->hidden);

    tap("TweleReborn", TweleReborn::Slot[open - 1]);
    tap("Cardfront", Cardfront::LockButton);
    EXPECT_FALSE(game.layer("Cardfront"));
    EXPECT_EQ(textOf("TweleReborn", TweleReborn::Merged), DB::text(Texts::RebirthCards, 0));
    EXPECT_TRUE(game.layer("TweleReborn")->getControllById(TweleReborn::Empty[open - 1])->visible());
    EXPECT_FALSE(material->hidden);

    tap("TweleReborn", TweleReborn::Back);
    EXPECT_TRUE(game.layer("CardEquipInfo"));
}

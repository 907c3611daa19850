#include "engine/text/Label.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "names/BuyItem.h"
#include "names/CardEquipInfo.h"
#include "names/Decomposition.h"
#include "names/Equip.h"
#include "names/EquipResolveMenu.h"
#include "names/Equipchange.h"
#include "names/Equipcompare.h"
#include "names/Equipcompose.h"
#include "names/Equiphouse.h"
#include "names/FormulaMaterialExchange.h"
#include "names/Formulachange.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/EquipStrenthenDataBase.h"
#include "names/texts/Equip.h"
#include "tests/screens/PlayedPages.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>

#include <algorithm>

// The player's equipment, as he leads it from page to page.
class Equipment : public PlayedPages {
protected:
    Equipment() { game.open("Equiphouse", "1"); } // with the bag

    DB::IBagEquipHandler& equips = *DB::handler<DB::IBagEquipHandler>();

    std::size_t countOf(const char* route) const
    {
        return static_cast<std::size_t>(
            std::ranges::count(game.network.sent, route, &RecordedNetwork::Request::route));
    }
    unsigned piecesOf(unsigned baseId)
    {
        const DB::BagEquip* stack = equips.getEquipByGuid(baseId);
        return stack ? stack->count : 0;
    }
};

TEST_F(Equipment, APieceOfTheBagRisesByOneRank)
{
    UI::LayerBase& page = *game.layer("Equiphouse");
    EXPECT_TRUE(page.getControllById(Equiphouse::Equips)->visible());
    EXPECT_FALSE(page.getControllById(Equiphouse::Worn)->visible());

    int index = 0; // the first one that can rise
    while (equips.getBagEquipmByIndex(static_cast<unsigned>(index))->getResData().nextId() == 0)
        ++index;
    const EquipDataBase piece = equips.getBagEquipmByIndex(static_cast<unsigned>(index))->getResData();
    const unsigned owned = piecesOf(piece.id());
    const unsigned essence = equips.getEssenceVale();
    tapIn(row("Equiphouse", Equiphouse::Equips, index), Equiphouse::Strengthen);
    ASSERT_TRUE(game.layer("Equip"));
    game.tap("Equip", Equip::Strengthen);
    game.rest();

    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_EQ(piecesOf(piece.id()), owned - 1);
    EXPECT_EQ(equips.getEssenceVale(), essence - DB::strengthenCostOf(piece).essence());
    EXPECT_EQ(game.layer("Equip")->getLabelById(Equip::Rank)->getContent(),
        DB::BagEquip::getRankLanguageString(piece.rank() + 1u));
    game.tap("Equip", Equip::Close);
    game.rest();
    EXPECT_FALSE(game.layer("Equip"));

    // Without essence there are other ways, also back to the bag.
    game.network.set("more.essence", 0);
    game.network.set("worn.1_1.equipId", piece.id());
    tap("Equiphouse", Equiphouse::WornTab);
    const int worn = static_cast<int>(equips.getBagFightEquipCount()) - 1;
    game.layer("Equiphouse")->showTableViewCellAtIndex(Equiphouse::Worn, worn, false);
    game.rest();
    tapIn(row("Equiphouse", Equiphouse::Worn, worn), Equiphouse::WornStrengthen);
    tap("Equip", Equip::Strengthen);
    tap("BuyItem", BuyItem::Warehouse);
    EXPECT_FALSE(game.layer("Equip"));
    EXPECT_TRUE(game.layer("Equiphouse")->getControllById(Equiphouse::Equips)->visible());
}

TEST_F(Equipment, PiecesAreTakenApartInOneKindOrMany)
{
    const unsigned kind = equips.getBagEquipmByIndex(2)->getBaseId();
    const unsigned owned = piecesOf(kind), essence = equips.getEssenceVale();
    tapIn(row("Equiphouse", Equiphouse::Equips, 2), Equiphouse::Resolve);
    tap("Decomposition", Decomposition::Minus);
    EXPECT_EQ(game.screens.lines.size(), 1u); // one is the least
    tap("Decomposition", Decomposition::Plus);
    const std::string promised = text(*game.layer("Decomposition"), Decomposition::Essence);
    tap("Decomposition", Decomposition::Resolve);
    EXPECT_EQ(piecesOf(kind), owned - 2);
    EXPECT_EQ(std::to_string(equips.getEssenceVale() - essence), promised);
    EXPECT_FALSE(game.layer("Decomposition"));

    const auto resolveTwo = [this] {
        for (const int index : { 0, 1 })
            tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, index), EquipResolveMenu::Choose);
        game.tap("EquipResolveMenu", EquipResolveMenu::Resolve);
    };
    tap("Equiphouse", Equiphouse::ResolveMany);
    tap("EquipResolveMenu", EquipResolveMenu::Resolve);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::EquipPickNone));
    resolveTwo();
    game.rest();
    EXPECT_EQ(countOf("equip.decompose"), 3u);
    EXPECT_THAT(game.network.refused, testing::IsEmpty());

    resolveTwo();
    Json::Value refusal; // nothing more is asked after it
    DB::DBHandlerManager::getInstance()->onReceiveNetMsg("equip.decompose", 4, &refusal);
    game.rest();
    EXPECT_EQ(countOf("equip.decompose"), 4u);
    EXPECT_TRUE(game.layer("EquipResolveMenu")->getButtonById(EquipResolveMenu::Resolve)->getCtrlIsEnable());
}

// Whatever was looked at, chosen or worn before.
TEST_F(Equipment, OnlyThePieceInViewIsStrengthenedAndTakenApart)
{
    const auto lastBody = [this](const char* route) {
        const auto& sent = game.network.sent;
        const auto last = std::find_if(
            sent.rbegin(), sent.rend(), [&](const auto& request) { return request.route == route; });
        return last == sent.rend() ? Json::Value() : last->data;
    };
    tap("Equiphouse", Equiphouse::WornTab);
    tapIn(row("Equiphouse", Equiphouse::Worn, 0), Equiphouse::WornStrengthen);
    tap("Equip", Equip::Close);

    tap("Equiphouse", Equiphouse::ResolveMany);
    const DB::BagEquip shown = *equips.getRecommendEquipByIndex(0);
    tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, 0), EquipResolveMenu::Portrait);
    tap("Equip", Equip::Strengthen);
    EXPECT_EQ(lastBody("equip.strengthen")["equipId"], std::to_string(shown.id) + "_0_0");
    tap("Equip", Equip::Close);
    game.network.set("more.essence", 0);
    tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, 0), EquipResolveMenu::Portrait);
    tap("Equip", Equip::Strengthen);
    const Json::Value gold = game.network.session.player->state["info"]["gold"];
    game.network.set("info.gold", DB::strengthenCostOf(equips.getViewedEquip()->getResData()).gold());
    tap("BuyItem", BuyItem::Strengthen);
    EXPECT_EQ(lastBody("equip.strengthen")["type"], 0) << "the essence costs gold, too";
    game.network.set("info.gold", gold);
    tap("Equip", Equip::Strengthen);
    game.tap("BuyItem", BuyItem::Strengthen);
    game.pass(1);
    tap("Equip", Equip::Strengthen); // before the answer, after which the next rank has another price
    EXPECT_FALSE(game.layer("BuyItem"));
    EXPECT_EQ(lastBody("equip.strengthen")["type"], 1);
    EXPECT_EQ(lastBody("equip.strengthen")["equipId"], std::to_string(shown.id) + "_0_0");
    tap("Equip", Equip::Close);

    // A worn piece goes itself, the spare one stays.
    openPage(UI::PageEquiphouse);
    const DB::BagEquip worn = *equips.getBagFightEquipmByIndex(0);
    const unsigned spare = piecesOf(worn.getBaseId()), essence = equips.getEssenceVale();
    EXPECT_GT(spare, 0u);
    tapIn(row("Equiphouse", Equiphouse::Worn, 0), Equiphouse::WornResolve);
    const std::string promised = text(*game.layer("Decomposition"), Decomposition::Essence);
    tap("Decomposition", Decomposition::Resolve);
    game.screens.answer(UI::BoxYes); // it is a precious one
    game.rest();
    EXPECT_FALSE(equips.getFightEquipByPlace(worn.place, worn.slot));
    EXPECT_EQ(piecesOf(worn.getBaseId()), spare);
    EXPECT_EQ(std::to_string(equips.getEssenceVale() - essence), promised);
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

TEST_F(Equipment, FormulasMakeNewPiecesOfTheirMaterials)
{
    const DB::BagEquip formula = *equips.getBagFormluaByIndex(1);
    const unsigned made = formula.getResData().madeId(), before = piecesOf(made);
    tap("Equiphouse", Equiphouse::FormulasTab);
    tapIn(row("Equiphouse", Equiphouse::Formulas, 1), Equiphouse::Combine);
    const auto compose = [this] {
        tap("Equipcompose", Equipcompose::Compose);
        game.pass(3); // until the new piece has been seen
    };
    // Strengthened armour gives its essence back.
    game.network.set("bag.1112011", 0);
    game.network.set("bag.2112011", 5);
    tap("Equipcompose", Equipcompose::Back);
    tapIn(row("Equiphouse", Equiphouse::Formulas, 1), Equiphouse::Combine);
    const std::string promised =
        game.layer("Equipcompose")->getLabelById(Equipcompose::Essence)->getContent();
    const unsigned essence = equips.getEssenceVale();
    tap("Equipcompose", Equipcompose::Compose);
    EXPECT_EQ(countOf("equip.composeEquip"), 0u) << "strengthened pieces go only after a question";
    game.screens.answer(UI::BoxYes);
    game.rest();
    game.pass(3);
    const unsigned gained = equips.getEssenceVale() - essence;
    EXPECT_GT(gained, 0u);
    EXPECT_EQ(" x" + std::to_string(gained), promised);
    EXPECT_THAT(game.screens.lines,
        testing::Contains(DB::text(Texts::EquipMade, DB::BagEquip(made, made).getName(), gained)));
    EXPECT_EQ(piecesOf(made), before + 1);
    EXPECT_EQ(equips.getEquipByGuid(formula.id)->count, formula.count - 1);

    // The random formula takes any three.
    tap("Equipcompose", Equipcompose::ChangeFormula);
    int random = 0;
    while (
        equips.getRecommendEquipByIndex(static_cast<unsigned>(random))->id != equips.getRandomFormulaGuid())
        ++random;
    tapIn(row("Formulachange", Formulachange::Formulas, random), Formulachange::Choose);
    EXPECT_FALSE(game.layer("Equipcompose")->getControllById(Equipcompose::Compose)->getCtrlIsEnable());
    tap("Equipcompose", Equipcompose::Slot[0]);
    for (const int index : { 1, 2, 3 })
        tapIn(row("FormulaMaterialExchange", FormulaMaterialExchange::Equips, index),
            FormulaMaterialExchange::Choose);
    tap("FormulaMaterialExchange", FormulaMaterialExchange::Confirm);
    // Taking apart begins with them, where the player sees it, until they are used up.
    const auto pickedRows = [this] {
        openPage(UI::PageEquipResolveMenu);
        std::vector<bool> picked;
        for (int index = 0; index < 4; ++index)
            picked.push_back(row("EquipResolveMenu", EquipResolveMenu::Equips, index)
                                 .getControllById(EquipResolveMenu::Picked)
                                 ->visible());
        return picked;
    };
    EXPECT_THAT(pickedRows(), testing::ElementsAre(true, true, true, false));
    openPage(UI::PageEquipcompose);
    compose();
    EXPECT_THAT(pickedRows(), testing::Each(false));
    EXPECT_EQ(countOf("equip.composeEquip"), 2u);

    // A material leads to its own formula, but not while it becomes something else.
    constexpr unsigned formulaOfMaterial = 2300102, fine = 2300202, sword = 1111021, boots = 1114021;
    for (const unsigned id : { formulaOfMaterial, fine, sword, boots })
        game.network.set("bag." + std::to_string(id), 9);
    equips.setComposeTargetEquipGuid(fine);
    openPage(UI::PageEquipcompose);
    game.tap("Equipcompose", Equipcompose::Compose);
    game.tap("Equipcompose", Equipcompose::Slot[0]);
    EXPECT_EQ(equips.getComposeTargetEquipGuid(), fine);
    game.rest();
    game.pass(3);
    tap("Equipcompose", Equipcompose::Slot[0]);
    EXPECT_EQ(equips.getComposeTargetEquipGuid(), formulaOfMaterial);
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

TEST(WornEquipment, IsSwipedThroughComparedAndExchanged)
{
    GameStage game;
    auto& equips = *DB::handler<DB::IBagEquipHandler>();
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageCardEquipInfo);
    game.rest();
    game.rest(); // its icons come to rest
    game.tap("CardEquipInfo", CardEquipInfo::Slot[0]);
    game.rest();
    const auto nameOf = [&equips](
                            unsigned char slot) { return equips.getFightEquipByPlace(1, slot)->getName(); };
    const auto shownName = [&game] { return game.layer("Equip")->getLabelById(Equip::Name)->getContent(); };
    EXPECT_EQ(shownName(), nameOf(1));
    game.drag({ 500, 560 }, { 299, 560 });
    game.rest();
    EXPECT_EQ(shownName(), nameOf(2));
    game.drag({ 300, 560 }, { 500, 560 }); // too short
    game.rest();
    EXPECT_EQ(shownName(), nameOf(2));

    game.tap("Equip", Equip::Replace);
    game.rest();
    ASSERT_TRUE(game.layer("Equipchange"));
    constexpr int row = 1; // the first one needs a higher level
    const unsigned chosen = equips.getRecommendEquipByIndex(row)->getBaseId();
    const auto* list = game.layer("Equipchange")->getTableViewById(Equipchange::Equips);
    game.tap(*list->cellAtIndex(row)->getControllById(Equipchange::Compare));
    game.rest();
    game.tap("Equipcompare", Equipcompare::Exchange);
    game.rest();
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
    EXPECT_EQ(equips.getFightEquipByPlace(1, 2)->getBaseId(), chosen);
    ASSERT_TRUE(game.layer("CardEquipInfo"));
    EXPECT_FALSE(game.layer("Equipcompare"));
    // What the hero wears may be told after the answer.
    const Json::Value worn = (*game.network.session.player)["worn"];
    for (const auto& [now, isFree] : { std::pair(Json::Value(Json::objectValue), true), { worn, false } }) {
        game.network.set("worn", now);
        game.rest();
        EXPECT_EQ(
            game.layer("CardEquipInfo")->getControllById(CardEquipInfo::SlotFree[1])->visible(), isFree);
    }

    // He takes it off, and puts it on again.
    const auto tapSlot = [&game] {
        game.rest();
        game.tap("CardEquipInfo", CardEquipInfo::Slot[1]);
        game.rest();
    };
    tapSlot();
    game.tap("Equip", Equip::TakeOff);
    game.rest();
    EXPECT_FALSE(equips.getFightEquipByPlace(1, 2));
    EXPECT_FALSE(game.layer("Equip"));
    tapSlot();
    int again = 0;
    while (equips.getRecommendEquipByIndex(static_cast<unsigned>(again))->getBaseId() != chosen)
        ++again;
    list = game.layer("Equipchange")->getTableViewById(Equipchange::Equips);
    game.tap(*list->cellAtIndex(again)->getControllById(Equipchange::Choose));
    game.rest();
    ASSERT_TRUE(equips.getFightEquipByPlace(1, 2));
    EXPECT_EQ(equips.getFightEquipByPlace(1, 2)->getBaseId(), chosen);
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
    // What the hero gains by it rises over the page.
    std::vector<std::string> gains;
    const auto collect = [&gains](const engine::Node& node, engine::Rect window) {
        const auto* label = dynamic_cast<const engine::Label*>(&node);
        if (label && label->text().find("  +") != std::string::npos && label->toStage({}).x >= window.x)
            gains.push_back(label->text());
    };
    sight::visit(*game.layer("CardEquipInfo"), { 0, 0, 640, 960 }, collect);
    EXPECT_THAT(gains, testing::Not(testing::IsEmpty()));
}

// No layout shows the button.
TEST(WornEquipment, FillsAllFreeSlotsAtOnce)
{
    GameStage game;
    auto& equips = *DB::handler<DB::IBagEquipHandler>();
    game.open("CenterMenu");
    DB::handler<DB::ICardInfoHandler>()->SetCurSelectedFightCardPlace(2);
    UI::LayerBase::showUI(UI::PageCardEquipInfo);
    game.rest();
    const unsigned ofAnother = equips.getFightEquipByPlace(1, 1)->getBaseId();
    game.layer("CardEquipInfo")->showCtrlById(CardEquipInfo::EquipAll, true);
    game.tap("CardEquipInfo", CardEquipInfo::EquipAll);
    game.rest();
    for (unsigned char slot = 1; slot <= DB::EquipPlace::slots; ++slot)
        EXPECT_TRUE(equips.getFightEquipByPlace(2, slot)) << int(slot);
    EXPECT_EQ(equips.getFightEquipByPlace(1, 1)->getBaseId(), ofAnother);
}

// The answer comes when he is there for the second time, and compares the same pieces or others.
TEST(WornEquipment, ComparesNothingThatHasChangedPlaces)
{
    GameStage game;
    game.open("CenterMenu");
    Json::Value worn = (*game.network.session.player)["worn"];
    worn["2_1"] = worn["1_1"];
    worn["2_1"]["place"] = 2;
    const auto compare = [&](unsigned char hero) {
        DB::handler<DB::ICardInfoHandler>()->SetCurSelectedFightCardPlace(hero);
        UI::LayerBase::showUI(UI::PageCardEquipInfo);
        game.rest();
        game.rest();
        game.tap("CardEquipInfo", CardEquipInfo::Slot[0]);
        game.rest();
        game.tap("Equip", Equip::Replace);
        game.rest();
        const auto* list = game.layer("Equipchange")->getTableViewById(Equipchange::Equips);
        game.tap(*list->cellAtIndex(1)->getControllById(Equipchange::Compare));
        game.rest();
        ASSERT_TRUE(game.layer("Equipcompare"));
    };
    for (const unsigned char next : { 1, 2 }) {
        game.network.set("worn", worn);
        compare(1);
        game.network.delay = 1;
        game.tap("Equipcompare", Equipcompare::Exchange);
        game.rest();
        compare(next);
        game.network.delay = 0;
        game.network.pass(1);
        game.rest();
        EXPECT_EQ(game.layer("Equipcompare") != nullptr, next == 2);
    }
}

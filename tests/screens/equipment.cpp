/*
 * Plays the equipment pages against a recorded network: buttons are tapped, the answers awaited,
 * and the outcome is read from the handlers, the labels and the list of sent requests. Again and
 * again a price or gain shown on a page is noted before the tap and compared with what gold or
 * essence really changed by. The tests set up the player's belongings through the network's state,
 * then open the page or come back to it, so that it shows them. Where a test taps through the game
 * itself rather than the shorter helper, it wants to act before the answer or decide itself when
 * to wait.
 */
#include "engine/text/Label.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "names/BuyEquipField.h"
#include "names/BuyItem.h"
#include "names/CardEquipInfo.h"
#include "names/Cardzuhe.h"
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
#include "names/texts/Slot.h"
#include "names/texts/Slots.h"
#include "tests/screens/PlayedPages.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>

// The player's equipment, as he leads it from page to page.
class Equipment : public PlayedPages {
protected:
    Equipment() { game.open("Equiphouse", "1"); } // with the bag

    // Set before the constructor's body runs, but after the base has made the game, which is the
    // order the handler and the page need.
    DB::IBagEquipHandler& equips = *DB::handler<DB::IBagEquipHandler>();

    // Counts what was sent, whether it was then granted or refused.
    std::size_t countOf(const char* route) const
    {
        return static_cast<std::size_t>(
            std::ranges::count(game.network.sent, route, &RecordedNetwork::Request::route));
    }
    // Equal pieces of the bag lie in one stack whose guid is their base id, so the kind is enough
    // to find it. No stack means none owned.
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
    // A next id of zero marks a piece that cannot rise. The bag has to hold one that can, since
    // nothing else ends this loop.
    while (equips.getBagEquipmByIndex(static_cast<unsigned>(index))->getResData().nextId() == 0)
        ++index;
    // Kept as a copy, because the rise changes the bag from which it was read.
    const EquipDataBase piece = equips.getBagEquipmByIndex(static_cast<unsigned>(index))->getResData();
    const unsigned owned = piecesOf(piece.id());
    const unsigned essence = equips.getEssenceVale();
    tapIn(row("Equiphouse", Equiphouse::Equips, index), Equiphouse::Strengthen);
    ASSERT_TRUE(game.layer("Equip"));
    game.tap("Equip", Equip::Strengthen);
    game.rest();

    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    // The risen piece counts as another kind, so the stack it came from is one smaller.
    EXPECT_EQ(piecesOf(piece.id()), owned - 1);
    EXPECT_EQ(equips.getEssenceVale(), essence - DB::strengthenCostOf(piece).essence());
    EXPECT_EQ(game.layer("Equip")->getLabelById(Equip::Rank)->getContent(),
        DB::BagEquip::getRankLanguageString(piece.rank() + 1u));
    game.tap("Equip", Equip::Close);
    game.rest();
    EXPECT_FALSE(game.layer("Equip"));

    // Without essence there are other ways, also back to the bag.
    game.network.set("more.essence", 0);
    // Gives the first hero a weapon that is known to have a next rank; the strengthening below has
    // to get as far as asking for essence.
    game.network.set("worn.1_1.equipId", piece.id());
    tap("Equiphouse", Equiphouse::WornTab);
    const int worn = static_cast<int>(equips.getBagFightEquipCount()) - 1;
    // The last row must be brought into view before its button can be tapped.
    game.layer("Equiphouse")->showTableViewCellAtIndex(Equiphouse::Worn, worn, false);
    game.rest();
    tapIn(row("Equiphouse", Equiphouse::Worn, worn), Equiphouse::WornStrengthen);
    tap("Equip", Equip::Strengthen);
    tap("BuyItem", BuyItem::Warehouse);
    EXPECT_FALSE(game.layer("Equip"));
    // The way to the warehouse closes the piece's page and also leaves the tab of worn pieces,
    // which was open until now.
    EXPECT_TRUE(game.layer("Equiphouse")->getControllById(Equiphouse::Equips)->visible());
}

TEST_F(Equipment, PiecesAreTakenApartInOneKindOrMany)
{
    const unsigned kind = equips.getBagEquipmByIndex(2)->getBaseId();
    const unsigned owned = piecesOf(kind), essence = equips.getEssenceVale();
    tapIn(row("Equiphouse", Equiphouse::Equips, 2), Equiphouse::Resolve);
    tap("Decomposition", Decomposition::Minus);
    // Minus at one only brings up a message. Plus then makes it two, which is the number that
    // leaves the stack below.
    EXPECT_EQ(game.screens.lines.size(), 1u); // one is the least
    tap("Decomposition", Decomposition::Plus);
    const std::string promised = text(*game.layer("Decomposition"), Decomposition::Essence);
    tap("Decomposition", Decomposition::Resolve);
    EXPECT_EQ(piecesOf(kind), owned - 2);
    EXPECT_EQ(std::to_string(equips.getEssenceVale() - essence), promised);
    EXPECT_FALSE(game.layer("Decomposition"));

    // Taps without waiting at the end, so that a caller can still step in before the answers
    // arrive.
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
    // One request came from the single kind above and one from each of the two rows. Pressing the
    // button with nothing chosen sent none.
    EXPECT_EQ(countOf("equip.decompose"), 3u);
    EXPECT_THAT(game.network.refused, testing::IsEmpty());

    resolveTwo();
    Json::Value refusal; // nothing more is asked after it
    // The answer to the first of the two kinds is replaced by a refusal. The second kind waits for
    // that answer and is never asked for, so the count goes from three to four and not to five.
    DB::DBHandlerManager::getInstance()->onReceiveNetMsg("equip.decompose", 4, &refusal);
    game.rest();
    EXPECT_EQ(countOf("equip.decompose"), 4u);
    // After a refusal the player must be able to try again.
    EXPECT_TRUE(game.layer("EquipResolveMenu")->getButtonById(EquipResolveMenu::Resolve)->getCtrlIsEnable());
}

// The boxes pick all pieces up to a quality; the lower one takes the better pieces out again.
TEST_F(Equipment, ManyPiecesGiveTheEssenceThatWasPromised)
{
    // One plain piece of each such kind goes into the bag, so that both boxes find something and
    // the number picked differs between them.
    for (const EquipDataBase piece : EquipDataBase::all())
        if (piece.kind() == 1 && piece.rank() == 0 && piece.level() <= 3)
            game.network.set("bag." + std::to_string(piece.id()), 1);
    openPage(UI::PageEquipResolveMenu);
    const UI::LayerBase& page = *game.layer("EquipResolveMenu");
    // Returns the number of picked pieces as the page writes it after the tap.
    const auto tick = [&](UI::ControlId box) {
        tap("EquipResolveMenu", box);
        return text(page, EquipResolveMenu::Count);
    };
    const std::string green = tick(EquipResolveMenu::UpToGreen);
    EXPECT_NE(tick(EquipResolveMenu::UpToBlue), green);
    // Going back from blue to green must give exactly the first number, so the better pieces were
    // taken out and the others neither lost nor picked twice.
    EXPECT_EQ(tick(EquipResolveMenu::UpToGreen), green);
    const std::string promised = text(page, EquipResolveMenu::Essence);
    const unsigned before = equips.getEssenceVale();
    tap("EquipResolveMenu", EquipResolveMenu::Resolve);
    game.rest();
    EXPECT_GT(equips.getEssenceVale(), before);
    // The number stands between two tags in the label's text. Searching with both brackets keeps a
    // gain of 50 from being found inside 150.
    EXPECT_THAT(promised, testing::HasSubstr("]" + std::to_string(equips.getEssenceVale() - before) + "["));
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

// Whatever was looked at, chosen or worn before.
TEST_F(Equipment, OnlyThePieceInViewIsStrengthenedAndTakenApart)
{
    // Searches from the end, so the newest request of the route is found. If none was sent, the
    // result is an empty value.
    const auto lastBody = [this](const char* route) {
        const auto& sent = game.network.sent;
        const auto last = std::find_if(
            sent.rbegin(), sent.rend(), [&](const auto& request) { return request.route == route; });
        return last == sent.rend() ? Json::Value() : last->data;
    };
    tap("Equiphouse", Equiphouse::WornTab);
    // Looks at a worn piece first and only closes it again. If that choice were still remembered,
    // the requests below would carry its id instead of the one in view.
    tapIn(row("Equiphouse", Equiphouse::Worn, 0), Equiphouse::WornStrengthen);
    tap("Equip", Equip::Close);

    tap("Equiphouse", Equiphouse::ResolveMany);
    // A copy, since the entry in the list may stand for something else once pieces have been
    // strengthened.
    const DB::BagEquip shown = *equips.getRecommendEquipByIndex(0);
    tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, 0), EquipResolveMenu::Portrait);
    tap("Equip", Equip::Strengthen);
    EXPECT_EQ(lastBody("equip.strengthen")["equipId"], std::to_string(shown.id) + "_0_0");
    tap("Equip", Equip::Close);
    // With no essence left, the next attempt leads to the page that offers to buy it.
    game.network.set("more.essence", 0);
    tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, 0), EquipResolveMenu::Portrait);
    tap("Equip", Equip::Strengthen);
    const Json::Value gold = game.network.session.player->state["info"]["gold"];
    // Leaves just the gold for the strengthening itself and nothing for the missing essence.
    game.network.set("info.gold", DB::strengthenCostOf(equips.getViewedEquip()->getResData()).gold());
    tap("BuyItem", BuyItem::Strengthen);
    // A bought strengthening is sent with type 1, as seen further down. Type 0 therefore shows
    // that the last request is still the earlier one and that this tap sent nothing.
    EXPECT_EQ(lastBody("equip.strengthen")["type"], 0) << "the essence costs gold, too";
    game.network.set("info.gold", gold);
    tap("Equip", Equip::Strengthen);
    const std::string offer = text(*game.layer("BuyItem"), BuyItem::Description);
    // Read before buying; the difference afterwards must be the one sum that the offer named,
    // covering essence and strengthening together.
    const unsigned rich = DB::player().getGold();
    // The answer is still under way when the button on the piece's page is tapped again. That
    // second tap must neither spend more gold nor bring up another offer.
    game.tap("BuyItem", BuyItem::Strengthen);
    game.pass(1);
    tap("Equip", Equip::Strengthen); // before the answer, after which the next rank has another price
    EXPECT_THAT(offer, testing::HasSubstr("共需" + std::to_string(rich - DB::player().getGold()) + "金币"));
    EXPECT_FALSE(game.layer("BuyItem"));
    EXPECT_EQ(lastBody("equip.strengthen")["type"], 1);
    EXPECT_EQ(lastBody("equip.strengthen")["equipId"], std::to_string(shown.id) + "_0_0");
    tap("Equip", Equip::Close);

    // A worn piece goes itself, the spare one stays.
    openPage(UI::PageEquiphouse);
    // Copied, because place and slot are still needed after the piece is gone.
    const DB::BagEquip worn = *equips.getBagFightEquipmByIndex(0);
    const unsigned spare = piecesOf(worn.getBaseId()), essence = equips.getEssenceVale();
    // The bag must also hold a piece of the same kind, or the test could not tell the worn one
    // from its double.
    EXPECT_GT(spare, 0u);
    tapIn(row("Equiphouse", Equiphouse::Worn, 0), Equiphouse::WornResolve);
    const std::string promised = text(*game.layer("Decomposition"), Decomposition::Essence);
    tap("Decomposition", Decomposition::Resolve);
    game.screens.answer(UI::BoxYes); // it is a precious one
    game.rest();
    EXPECT_FALSE(equips.getFightEquipByPlace(worn.place, worn.slot));
    // The number in the bag is unchanged: the piece was taken from the hero and not from the
    // stack.
    EXPECT_EQ(piecesOf(worn.getBaseId()), spare);
    EXPECT_EQ(std::to_string(equips.getEssenceVale() - essence), promised);
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

TEST_F(Equipment, FormulasMakeNewPiecesOfTheirMaterials)
{
    // Copied to compare the count later. There have to be at least two, so that a stack is left to
    // read after one is used.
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
    // No plain armour and five strengthened pieces, so the formula has to fall back on these.
    game.network.set("bag.2112011", 5);
    // Leaving the page and coming in again makes it choose its materials from the changed bag.
    tap("Equipcompose", Equipcompose::Back);
    tapIn(row("Equiphouse", Equiphouse::Formulas, 1), Equiphouse::Combine);
    const std::string promised =
        game.layer("Equipcompose")->getLabelById(Equipcompose::Essence)->getContent();
    const unsigned essence = equips.getEssenceVale();
    tap("Equipcompose", Equipcompose::Compose);
    // The tap alone must not send anything. Only the answer to the question does, and then essence
    // comes back for the ranks that are lost.
    EXPECT_EQ(countOf("equip.composeEquip"), 0u) << "strengthened pieces go only after a question";
    game.screens.answer(UI::BoxYes);
    game.rest();
    game.pass(3);
    const unsigned gained = equips.getEssenceVale() - essence;
    EXPECT_GT(gained, 0u);
    EXPECT_EQ(" x" + std::to_string(gained), promised);
    // The message names the new piece and the essence gained. The piece is built with its base id
    // as guid, just as the bag keeps it.
    EXPECT_THAT(game.screens.lines,
        testing::Contains(DB::text(Texts::EquipMade, DB::BagEquip(made, made).getName(), gained)));
    EXPECT_EQ(piecesOf(made), before + 1);
    EXPECT_EQ(equips.getEquipByGuid(formula.id)->count, formula.count - 1);

    // The random formula takes any three.
    tap("Equipcompose", Equipcompose::ChangeFormula);
    int random = 0;
    // The place of the random formula in the list is not fixed, so it is searched by its guid.
    while (
        equips.getRecommendEquipByIndex(static_cast<unsigned>(random))->id != equips.getRandomFormulaGuid())
        ++random;
    tapIn(row("Formulachange", Formulachange::Formulas, random), Formulachange::Choose);
    // This formula has no materials of its own, so nothing can be made until the player has picked
    // some.
    EXPECT_FALSE(game.layer("Equipcompose")->getControllById(Equipcompose::Compose)->getCtrlIsEnable());
    tap("Equipcompose", Equipcompose::Slot[0]);
    // Three rows are picked, and the first one is left out, so the choice is not simply the top of
    // the list.
    for (const int index : { 1, 2, 3 })
        tapIn(row("FormulaMaterialExchange", FormulaMaterialExchange::Equips, index),
            FormulaMaterialExchange::Choose);
    tap("FormulaMaterialExchange", FormulaMaterialExchange::Confirm);
    // Taking apart begins with them, where the player sees it, until they are used up.
    const auto pickedRows = [this] {
        openPage(UI::PageEquipResolveMenu);
        std::vector<bool> picked;
        // Looks at one row more than was chosen, to see that the picks stand together at the top
        // and end after the third.
        for (int index = 0; index < 4; ++index)
            picked.push_back(row("EquipResolveMenu", EquipResolveMenu::Equips, index)
                                 .getControllById(EquipResolveMenu::Picked)
                                 ->visible());
        return picked;
    };
    EXPECT_THAT(pickedRows(), testing::ElementsAre(true, true, true, false));
    openPage(UI::PageEquipcompose);
    compose();
    // The three were used up by composing, so the menu must have forgotten them.
    EXPECT_THAT(pickedRows(), testing::Each(false));
    EXPECT_EQ(countOf("equip.composeEquip"), 2u);

    // A material leads to its own formula, but not while it becomes something else.
    constexpr unsigned formulaOfMaterial = 2300102, fine = 2300202, sword = 1111021, boots = 1114021;
    for (const unsigned id : { formulaOfMaterial, fine, sword, boots })
        game.network.set("bag." + std::to_string(id), 9);
    // The formula itself is the target, and the bag was given nine of each thing, so neither
    // materials nor formulas can run out in between.
    equips.setComposeTargetEquipGuid(fine);
    openPage(UI::PageEquipcompose);
    game.tap("Equipcompose", Equipcompose::Compose);
    // Tapped at once, without waiting for the answer to the line before. Changing the target now
    // would show another formula while this one is being made.
    game.tap("Equipcompose", Equipcompose::Slot[0]);
    EXPECT_EQ(equips.getComposeTargetEquipGuid(), fine);
    game.rest();
    game.pass(3);
    // The same tap after the new piece has been seen does change the target.
    tap("Equipcompose", Equipcompose::Slot[0]);
    EXPECT_EQ(equips.getComposeTargetEquipGuid(), formulaOfMaterial);
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

// Plain pieces go first, and what was spent on the others comes back.
TEST_F(Equipment, StrengthenedPiecesFillUpWhatIsMissing)
{
    constexpr unsigned armourFormula = 2300105; // takes two
    const char* const ranks[] = { "bag.1112011", "bag.2112011", "bag.3112011" };
    // The formula needs two pieces and takes the lowest ranks first. From 1, 5, 0 it uses the
    // plain one and one of the next rank, leaving 0, 4, 0. From 0, 1, 4 it uses one of each,
    // leaving 0, 0, 3. Each row uses up at least one strengthened piece, so the question is asked
    // each time.
    const std::pair<std::array<int, 3>, std::array<int, 3>> bags[] = { // pieces of each rank, and what stays
        { { 1, 5, 0 }, { 0, 4, 0 } }, { { 1, 1, 1 }, { 0, 0, 1 } }, { { 0, 1, 4 }, { 0, 0, 3 } }
    };
    for (const auto& [before, after] : bags) {
        for (std::size_t rank = 0; rank < std::size(ranks); ++rank)
            game.network.set(ranks[rank], before[rank]);
        equips.setComposeTargetEquipGuid(armourFormula);
        // Goes by way of another page, so that the compose page is opened afresh for each bag and
        // not merely left as it was.
        openPage(UI::PageCenterMenu);
        openPage(UI::PageEquipcompose);
        const std::string promised = text(*game.layer("Equipcompose"), Equipcompose::Essence);
        const unsigned essence = equips.getEssenceVale();
        tap("Equipcompose", Equipcompose::Compose);
        game.screens.answer(UI::BoxYes); // they are precious
        game.rest();
        game.pass(3);
        // The promised essence covers only the strengthened pieces that are really used, not all
        // those lying in the bag.
        EXPECT_EQ(" x" + std::to_string(equips.getEssenceVale() - essence), promised);
        for (std::size_t rank = 0; rank < std::size(ranks); ++rank)
            EXPECT_EQ(game.network.session.player->number(ranks[rank]), after[rank])
                << before[0] << before[1];
    }
}

TEST_F(Equipment, TheRandomFormulaTakesThreeOfTheChosenPieces)
{
    const auto pieces = [this] {
        // Adds up the stacks, because using a piece may shrink a stack without removing it.
        unsigned count = 0;
        for (unsigned i = 0; i < equips.getBagEquipmCount(); ++i)
            count += equips.getBagEquipmByIndex(i)->count;
        return count;
    };
    equips.setComposeTargetEquipGuid(DB::BagEquip::randomFormula);
    openPage(UI::PageEquipcompose);
    tap("Equipcompose", Equipcompose::Slot[0]);
    // The box picks more pieces than the formula takes, and they must not all be lost.
    tap("FormulaMaterialExchange", FormulaMaterialExchange::UpToBlue); // more than three
    tap("FormulaMaterialExchange", FormulaMaterialExchange::Confirm);
    const std::string price = text(*game.layer("Equipcompose"), Equipcompose::Gold);
    const unsigned gold = DB::player().getGold(), had = pieces();
    tap("Equipcompose", Equipcompose::Compose);
    game.pass(3);
    EXPECT_EQ(std::to_string(gold - DB::player().getGold()), price);
    // Three go and one new piece comes, so 20 pieces would become 18.
    EXPECT_EQ(pieces(), had - 3 + 1);
}

TEST_F(Equipment, SlotsAreSoldUntilAllAreOpen)
{
    // Begins with four open slots, so exactly two purchases are left before the end.
    game.network.set("equipSlots", 4);
    openPage(UI::PageCardEquipInfo);
    game.rest();
    // The array begins at zero, so this is the sixth slot. It is still closed, and tapping it
    // leads to the purchase.
    tap("CardEquipInfo", CardEquipInfo::Slot[5]);
    for (const int slots : { 5, 6 }) {
        // Read anew each time, since the page stays open and shows the price of the next slot
        // after a purchase.
        const std::string price = text(*game.layer("BuyEquipField"), BuyEquipField::Price);
        const unsigned gold = DB::player().getGold();
        tap("BuyEquipField", BuyEquipField::Buy);
        EXPECT_EQ(price, DB::text(Texts::SlotPrice, gold - DB::player().getGold()));
        EXPECT_EQ(equips.getUnlockSlotNumber(), slots);
    }
    EXPECT_EQ(text(*game.layer("BuyEquipField"), BuyEquipField::Price), DB::text(Texts::SlotsAllOpen));
    // With all six open the price gives way to a message and there is nothing left to buy.
    EXPECT_FALSE(game.sees("BuyEquipField", BuyEquipField::Buy));
}

TEST_F(Equipment, MaterialsCostWhatTheirButtonsSayAlsoAfterARefusal)
{
    constexpr int elements = 8;
    game.open("BuyItem", elements);
    const auto owned = [this] { return game.network.session.player->number("more.element"); };
    for (const auto& [buy, price, count] :
        { std::tuple(BuyItem::BuyOne, BuyItem::OnePrice, 1), { BuyItem::BuyTen, BuyItem::TenPrice, 10 } })
        for (const bool isRefused : { true, false }) {
            const unsigned gold = DB::player().getGold();
            const auto had = owned();
            game.network.refusal = isRefused ? 5 : 0;
            tap("BuyItem", buy);
            // The gold is compared with the label of the button that was tapped. A success adds 1
            // or 10 pieces according to that button.
            EXPECT_EQ(std::to_string(gold - DB::player().getGold()),
                isRefused ? "0" : text(*game.layer("BuyItem"), price));
            EXPECT_EQ(owned(), isRefused ? had : had + count);
        }
}

TEST_F(Equipment, IsExchangedForAPieceOfTheBagOrOfAnotherHero)
{
    constexpr unsigned bronzeBlade = 1111011, bestBlade = 7111051;
    Json::Value worn = (*game.network.session.player)["worn"];
    // Gives the second hero a copy of the first one's weapon entry, then changes place and kind.
    // The first keeps the best blade, the second holds a bronze one.
    worn["2_1"] = worn["1_1"];
    worn["2_1"]["place"] = 2;
    worn["2_1"]["equipId"] = bronzeBlade;
    game.network.set("worn", worn);
    // Slots count from zero on the page but from one in the handler: replace(0) is about slot 1 of
    // the first hero, replace(1) about slot 2.
    const auto replace = [this](std::size_t slot) {
        openPage(UI::PageCardEquipInfo);
        game.rest();
        tap("CardEquipInfo", CardEquipInfo::Slot[slot]);
        tap("Equip", Equip::Replace);
    };
    replace(0);
    tap("Equipchange", Equipchange::WornTab);
    // The weakest piece is expected at the end of the list, here the bronze blade of the second
    // hero. The checks below prove that it was this one.
    const int last = static_cast<int>(equips.getBagFightEquipCount()) - 1;
    game.layer("Equipchange")->showTableViewCellAtIndex(Equipchange::Worn, last, false);
    game.rest();
    tapIn(row("Equipchange", Equipchange::Worn, last), Equipchange::WornChoose);
    EXPECT_EQ(equips.getFightEquipByPlace(1, 1)->getBaseId(), bronzeBlade);
    // Nothing goes through the bag: the two heroes simply hold each other's weapon now.
    EXPECT_EQ(equips.getFightEquipByPlace(2, 1)->getBaseId(), bestBlade);
    // It is the weapon that this hero is bound to.
    ASSERT_TRUE(game.layer("Cardzuhe"));
    EXPECT_THAT(text(*game.layer("Cardzuhe"), Cardzuhe::Description),
        testing::HasSubstr(equips.getFightEquipByPlace(1, 1)->getName()));
    game.rest();
    tap("Cardzuhe", Cardzuhe::Next);
    EXPECT_FALSE(game.layer("Cardzuhe"));

    replace(1);
    constexpr int second = 1;
    const unsigned chosen = equips.getRecommendEquipByIndex(second)->getBaseId();
    // If the hero already wore that kind, the check at the end would pass without any exchange.
    ASSERT_NE(equips.getFightEquipByPlace(1, 2)->getBaseId(), chosen);
    tapIn(row("Equipchange", Equipchange::Equips, second), Equipchange::Choose);
    EXPECT_EQ(equips.getFightEquipByPlace(1, 2)->getBaseId(), chosen);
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
    // This drag covers 201 units and turns to the next slot. The one after it covers 200 and does
    // not.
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
    // The base id is kept and not the row, because the order of the list changes once the piece is
    // worn.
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
    // The exchange closes the pages on the way and leads back to the hero's own.
    EXPECT_FALSE(game.layer("Equipcompare"));
    // What the hero wears may be told after the answer.
    const Json::Value worn = (*game.network.session.player)["worn"];
    for (const auto& [now, isFree] : { std::pair(Json::Value(Json::objectValue), true), { worn, false } }) {
        // First the hero wears nothing and the slot must look free, then he wears everything
        // again. The open page has to follow without being opened anew.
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
    // The piece is back in the bag and may stand in any row, so it is searched by its kind.
    while (equips.getRecommendEquipByIndex(static_cast<unsigned>(again))->getBaseId() != chosen)
        ++again;
    // The list was opened anew since it was last used, so the control has to be fetched again.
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
        // Takes only labels with two spaces and a plus sign in them that do not begin left of the
        // window.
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
    // The hero has to be chosen before the page is shown, for the page is about the one selected.
    DB::handler<DB::ICardInfoHandler>()->SetCurSelectedFightCardPlace(2);
    UI::LayerBase::showUI(UI::PageCardEquipInfo);
    game.rest();
    // The first hero's weapon is noted, because filling the slots of the second must not take it
    // from him.
    const unsigned ofAnother = equips.getFightEquipByPlace(1, 1)->getBaseId();
    game.layer("CardEquipInfo")->showCtrlById(CardEquipInfo::EquipAll, true);
    game.tap("CardEquipInfo", CardEquipInfo::EquipAll);
    game.rest();
    // The handler counts slots from one, so the last number belongs to the loop.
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
    // Walks a hero from his page to the comparison with the second piece of the list. The handler
    // remembers the selected hero, so he is set each time.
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
        // A failure here leaves only the lambda, and the test goes on.
        ASSERT_TRUE(game.layer("Equipcompare"));
    };
    for (const unsigned char next : { 1, 2 }) {
        // The exchange of the first round has changed what is worn, so the second starts from the
        // same state again.
        game.network.set("worn", worn);
        compare(1);
        // Holds the answer back, so that the player can walk to a second comparison while the
        // exchange is still open.
        game.network.delay = 1;
        game.tap("Equipcompare", Equipcompare::Exchange);
        game.rest();
        compare(next);
        game.network.delay = 0;
        // Now the late answer arrives. No delay applies any more to what is sent after it.
        game.network.pass(1);
        game.rest();
        // For hero 1 the two pieces shown have just changed places, so the comparison must be
        // gone. For hero 2 it shows another pair, which the answer does not touch, and it stays.
        EXPECT_EQ(game.layer("Equipcompare") != nullptr, next == 2);
    }
}

/*
 * Plays through the card and equipment pages by taps, swipes and holds against a recorded network,
 * and compares what the pages show with what the data handlers and the player's session hold.
 * Tests first set a selection in a handler, such as the current card, then open the page that
 * reads it, act, and let the game rest until answers and effects have come through. The table
 * built by growths() describes the costly actions, so that one loop can run each of them through
 * refusals, lost answers, cut lines and visits to other pages. Obtained reuses this fixture but
 * shows the pop-ups through the notification node.
 */
#include "engine/text/Label.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/SceneManager/UIMapInstance.h"
#include "names/Atlasvisit.h"
#include "names/Bigcard.h"
#include "names/BottomMenu.h"
#include "names/BuyEquipField.h"
#include "names/BuyItem.h"
#include "names/CardAdvance.h"
#include "names/CardDiscipline.h"
#include "names/CardEquipInfo.h"
#include "names/CardEvolution.h"
#include "names/CardHouse.h"
#include "names/CardLocating.h"
#include "names/CardReincarnation.h"
#include "names/CardReincarnationSkill.h"
#include "names/CardResolveMenu.h"
#include "names/CardStarStone.h"
#include "names/CardStrength.h"
#include "names/CardStrengthenMenu.h"
#include "names/Cardback.h"
#include "names/CardchangeMenu.h"
#include "names/Cardfront.h"
#include "names/Chanbai.h"
#include "names/Decomposition.h"
#include "names/Equip.h"
#include "names/EquipResolveMenu.h"
#include "names/Equipcompose.h"
#include "names/Equiphouse.h"
#include "names/Formation.h"
#include "names/FullCardBox.h"
#include "names/FullScreenGainItem.h"
#include "names/FullScreenStrength.h"
#include "names/MsgBox.h"
#include "names/OtherFightCard.h"
#include "names/PropLinks.h"
#include "names/TweleReborn.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Advance.h"
#include "names/texts/Card.h"
#include "names/texts/Evolve.h"
#include "names/texts/Exp.h"
#include "names/texts/Hero.h"
#include "names/texts/Homage.h"
#include "names/texts/Level.h"
#include "names/texts/Quality.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Slots.h"
#include "names/texts/Star.h"
#include "names/texts/Strengthen.h"
#include "tests/screens/PlayedPages.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <ranges>
#include <set>

// The player's cards, as he leads them from page to page.
class Cards : public PlayedPages {
protected:
    // The bag is open before each test begins; tests such as the one for the finder tap
    // "CardHouse" at once and rely on it.
    Cards() { game.open("CardHouse"); }

    // Takes a snapshot of a page as the texts of the labels that the visit hands over, in visiting
    // order. Two snapshots are equal only if the same texts come in the same order, so a changed
    // number, a missing label or a moved one tells them apart. The layer is dereferenced without a
    // look, so it must be open.
    std::vector<std::string> textsOf(const char* layer) const
    {
        std::vector<std::string> texts;
        sight::visit(
            *game.layer(layer), { 0, 0, 640, 960 }, [&texts](const engine::Node& node, const engine::Rect&) {
                if (const auto* label = dynamic_cast<const engine::Label*>(&node))
                    texts.push_back(label->text());
            });
        return texts;
    }

    // Writes one field of a card on the network's side by its path: set(17, "level", 1) writes 1
    // to "cards.17.level". The number is the card's autoId, not its base id. Let the game rest
    // afterwards where a page or handler has to know the new value.
    void set(unsigned card, const char* field, int value)
    {
        game.network.set("cards." + std::to_string(card) + '.' + field, value);
    }

    // What takes gold and cards or pieces, and how the player comes to it.
    struct Growth {
        // Serves as the key of an entry too: make() and the price test find entries by this name.
        const char* layer;
        // A pop-up has UI::NoPage here, which counts as false where the code asks for growth.page;
        // it is then shown and destroyed as a layer instead of being reached as a page. Entries
        // with a page also name another one to visit meanwhile, except those that the price test
        // adds, since that test stays where it is.
        int page, elsewhere;
        UI::ControlId act;
        // Makes the selection that the action needs and opens its page; it has to run before
        // grow(). The functions in the table capture the fixture, so entries must not outlive the
        // test.
        std::function<void()> prepare;
        // Left empty it equals 0, by which the price test knows that the entry has no gold price
        // on its page to compare.
        UI::Id<UI::KsLabelControll> price = {}; // in gold
    };
    std::vector<Growth> growths();
    // Taps the action once and says yes if a box asks. The boxes are cleared so that the next call
    // answers its own box and not an old one. It goes on by a single step instead of resting,
    // which lets the caller leave the page or cut the line while the request is still young.
    void grow(const Growth& growth)
    {
        game.tap(growth.layer, growth.act);
        if (!game.screens.boxes.empty())
            game.screens.answer(UI::BoxYes);
        game.screens.boxes.clear();
        game.step();
    }
    // One rest may end in the middle of an effect; four of them let it run out before texts or
    // counts are read.
    void playToTheEnd()
    {
        for (int i = 0; i < 4; ++i)
            game.rest();
    }
    // Leaves the page of the entry, runs meanwhile() while it is away, and comes back. Pages are
    // left by showing another page, pop-ups by destroying their layer. The way back does not call
    // prepare(), so it shows what the handlers still have selected.
    void lookElsewhere(
        const Growth& growth, const std::function<void()>& meanwhile = [] {})
    {
        growth.page ? UI::LayerBase::showUI(growth.elsewhere) : UI::LayerBase::destroyLayer(growth.layer);
        game.pass(0.2f);
        meanwhile();
        // A pop-up gets the count of the viewed equipment as its argument, whichever pop-up it is.
        // So some equipment must have been viewed before; in the table the entries "Equip" and
        // "Decomposition" see to that ahead of "Cardback".
        growth.page ? UI::LayerBase::showUI(growth.page)
                    : UI::LayerBase::showLayer(growth.layer, equips.getViewedEquip()->count);
        game.pass(1);
    }
    void growOverCutLine(bool isElsewhere);

    // Both handlers are shared with the pages under test. What a test selects through them is what
    // the next opened page works on, and what a tap changes can be read back here.
    DB::ICardInfoHandler& cards = *DB::handler<DB::ICardInfoHandler>();
    DB::IBagEquipHandler& equips = *DB::handler<DB::IBagEquipHandler>();
};

TEST_F(Cards, AHeroTakesAPlaceInTheLineUp)
{
    openPage(UI::PageCardEquipInfo);
    game.rest(); // the places take touches after a while
    // Controls count from 0 and places in the line-up from 1, so Place[1] belongs to
    // GetFightCard(2), and Chosen[1] below is its mark.
    tap("CardEquipInfo", CardEquipInfo::Place[1]);
    const unsigned former = cards.GetFightCard(2)->autoId;
    tap("CardEquipInfo", CardEquipInfo::ChangeHero);

    // Entry 0 of the recommended list is what row 0 of the page shows. It is read after the list
    // was opened and before the choice, because the choice itself changes who is in the line-up
    // and so who may be recommended.
    const unsigned chosen = cards.getRecommendHeroCardByIndex(0)->autoId;
    tapIn(row("CardchangeMenu", CardchangeMenu::Cards, 0), CardchangeMenu::Choose);
    EXPECT_EQ(cards.GetFightCard(2)->autoId, chosen);
    EXPECT_FALSE(cards.isFightCard(former));
    ASSERT_TRUE(game.layer("CardEquipInfo"));
    EXPECT_TRUE(game.layer("CardEquipInfo")->getControllById(CardEquipInfo::Chosen[1])->visible());
    EXPECT_THAT(game.screens.lines, testing::Contains(DB::text(Texts::HeroReplaced)));
}

TEST_F(Cards, AHeroBehindAnEmptyPlaceIsSeen)
{
    // Remembered before the fourth place is emptied: the hero of the fifth place has to stay there
    // and must not move up.
    const unsigned last = cards.GetFightCard(5)->autoId;
    cards.removeCardByGuid(cards.GetFightCard(4)->autoId);
    openPage(UI::PageCardEquipInfo);
    game.rest();
    tap("CardEquipInfo", CardEquipInfo::Place[4]);
    EXPECT_TRUE(game.layer("CardEquipInfo")->getControllById(CardEquipInfo::Chosen[4])->visible());
    EXPECT_EQ(cards.GetCurSelectedFightCardInfo()->autoId, last);
    // The list has no cell for the empty place. With place 4 vacant, places 1, 2, 3 and 5 make
    // cells 0 to 3, so the hero of place 5 stands at index 3 although his button is Place[4]. An
    // index taken straight from the place would miss him.
    const UI::KsTableViewCell* cell =
        game.layer("CardEquipInfo")->getTableViewById(CardEquipInfo::Cards)->cellAtIndex(3);
    ASSERT_TRUE(cell);
    EXPECT_EQ(cell->getLabelById(CardEquipInfo::Name)->getContent(), cards.GetCardInfoByID(last)->getName());

    // Another one takes the empty place from his details.
    tap("CardEquipInfo", CardEquipInfo::Place[3]);
    tapIn(row("CardchangeMenu", CardchangeMenu::Cards, 0), CardchangeMenu::Portrait);
    // Read while the list of heroes is still the one behind the pop-up; after the line-up has
    // taken him, entry 0 could be someone else.
    const unsigned chosen = cards.getRecommendHeroCardByIndex(0)->autoId;
    tap("Cardfront", Cardfront::TurnOver);
    tap("Cardback", Cardback::LineUp);
    ASSERT_TRUE(cards.GetFightCard(4));
    EXPECT_EQ(cards.GetFightCard(4)->autoId, chosen);
    EXPECT_TRUE(game.layer("CardEquipInfo"));
}

TEST_F(Cards, ASwipeShowsTheHeroBeside)
{
    openPage(UI::PageCardEquipInfo);
    game.rest();
    const UI::KsControllBase& list = *game.layer("CardEquipInfo")->getControllById(CardEquipInfo::Cards);
    const engine::Point middle = list.toStage(list.touchRect().centre());
    // Drags sideways from the middle of the list and returns the place selected after the movement
    // has settled. A positive way leads to lower places, a negative one to higher places.
    const auto swipe = [&](float way) {
        game.drag(middle, middle + engine::Point{ way, 0 });
        game.rest();
        return static_cast<int>(cards.GetCurSelectedFightCardPalce());
    };
    // The first place is selected at the start, so a swipe back stays at 1. Five swipes forward
    // then give 2, 3, 4, 5 and again 5, because the last hero is the end of the list. One swipe
    // back from there gives 4, whose mark is Chosen[3].
    EXPECT_EQ(swipe(80), 1);
    for (const int place : { 2, 3, 4, 5, 5 })
        EXPECT_EQ(swipe(-80), place);
    EXPECT_EQ(swipe(80), 4);
    EXPECT_TRUE(game.sees("CardEquipInfo", CardEquipInfo::Chosen[3]));
}

TEST_F(Cards, OfferWhatTheLevelOfThePlayerAllows)
{
    const struct {
        UI::ControlId button;
        unsigned level;
        const char* layer;
    } ways[] = { { CardEquipInfo::Enchant, 10, "CardDiscipline" },
        { CardEquipInfo::RaiseStars, 32, "CardEvolution" }, { CardEquipInfo::Merge, 35, "TweleReborn" },
        { CardEquipInfo::FormationTab, 45, "Formation" } };
    // Each button is tried one level below its limit and exactly at it, for example at 9 and 10
    // for Enchant. The layer must be open in the second case and absent in the first, where the
    // line shown has to name the level that is needed.
    for (const auto& [button, level, layer] : ways) {
        SCOPED_TRACE(layer);
        for (const bool isReached : { false, true }) {
            game.network.set("info.level", isReached ? level : level - 1);
            // Going by way of another page makes the hero page be entered anew after the level was
            // set, and leaves the layer that the round before may have opened.
            openPage(UI::PageCenterMenu);
            openPage(UI::PageCardEquipInfo);
            game.rest();
            tap("CardEquipInfo", button);
            EXPECT_EQ(game.layer(layer) != nullptr, isReached);
            if (!isReached) {
                EXPECT_THAT(lastLine(), testing::HasSubstr(std::to_string(level)));
            }
        }
    }
}

TEST_F(Cards, ACardFromTheBagTakesAPlaceAndItsPopUpEnds)
{
    openPage(UI::PageCardEquipInfo);
    // The place is selected and the recommendation made through the handler, without a tap on the
    // place, so that the bag can be opened with a target already set.
    cards.SetCurSelectedFightCardPlace(3);
    cards.recommendFightCard();
    const unsigned chosen = cards.getRecommendHeroCardByIndex(0)->autoId;
    tap("BottomMenu", BottomMenu::Cards);
    cards.SetCurViewLargeCardGuid(chosen);
    // While this flag is set the pop-up must not offer the line-up. The flag is taken back and the
    // pop-up opened a second time, so the same card then shows the button and can be used.
    cards.GetCardInfoByID(chosen)->hidden = true; // merged into another
    game.open("Cardback");
    EXPECT_FALSE(game.layer("Cardback")->getControllById(Cardback::LineUp)->visible());
    tap("Cardback", Cardback::Close);
    cards.GetCardInfoByID(chosen)->hidden = false;
    game.open("Cardback");
    tap("Cardback", Cardback::LineUp);
    EXPECT_EQ(cards.GetFightCard(3)->autoId, chosen);
    EXPECT_FALSE(game.layer("Cardback"));
    EXPECT_TRUE(game.layer("CardEquipInfo"));
}

TEST_F(Cards, TheWayBackLeadsWhereThePlayerCameFrom)
{
    // Choosing materials or another hero is a detour: leaving those lists returns to the page that
    // needed them, and Back on that page still leads to the hero page from which it was opened.
    openPage(UI::PageCardEquipInfo);
    tap("CardEquipInfo", CardEquipInfo::Strengthen);
    tap("CardStrength", CardStrength::Slot[0]);
    tap("CardStrengthenMenu", CardStrengthenMenu::Back);
    tap("CardStrength", CardStrength::Back);
    tap("CardEquipInfo", CardEquipInfo::RaiseStars);
    tap("CardEvolution", CardEvolution::Choose);
    tapIn(row("CardchangeMenu", CardchangeMenu::Cards, 1), CardchangeMenu::Choose);
    tap("CardEvolution", CardEvolution::Back);
    EXPECT_TRUE(game.layer("CardEquipInfo"));

    // A fight's result may send him there; it is no place to come back to.
    UI::UIMapInstance::shareInstance()->recordUI(UI::PagePVE);
    UI::openGrowth(UI::PageCardStrength);
    game.rest();
    tap("CardStrength", CardStrength::Back);
    EXPECT_TRUE(game.layer("CardEquipInfo"));

    // Also when he has come there from elsewhere before.
    tap("CardEquipInfo", CardEquipInfo::Strengthen);
    // The strengthening page has now been entered from the hero page and then from the bag. Back
    // must follow the later way and end in the bag, not at the page remembered from the first
    // visit.
    tap("BottomMenu", BottomMenu::Cards);
    tapIn(row("CardHouse", CardHouse::Cards, 0), CardHouse::Strengthen);
    tap("CardStrength", CardStrength::Back);
    EXPECT_TRUE(game.layer("CardHouse"));

    // Looks the table up anew at each call, because the bag is left and entered again below and an
    // earlier pointer might belong to a layer that is gone.
    const auto list = [this] { return game.layer("CardHouse")->getTableViewById(CardHouse::Cards); };
    list()->showPage(1);
    constexpr int far = 9;
    game.layer("CardHouse")->showTableViewCellAtIndex(CardHouse::Cards, far, false);
    game.rest();
    // Taken after the rest, when the scrolling has settled; otherwise the offset compared after
    // the return would be one from the middle of a movement. Both the page of the table and its
    // offset have to survive the visit.
    const engine::Point left = list()->list().offset();
    openPage(UI::PageCardStrength);
    tap("CardStrength", CardStrength::Back);
    EXPECT_EQ(list()->page(), 1);
    EXPECT_EQ(list()->list().offset(), left);
}

TEST_F(Cards, TheBagShowsWhatItsFinderLooksFor)
{
    const auto find = [this](const char* page, UI::ControlId finder, int quality) {
        tap(page, finder);
        // The buttons run from the highest quality down: quality 4 is Quality[1] and quality 1 is
        // Quality[4].
        tap("CardLocating", CardLocating::Quality[5 - quality]);
        tap("CardLocating", CardLocating::Find);
    };
    const auto shown = [this] { return game.layer("CardHouse")->GetTableViewCellsNumber(CardHouse::Cards); };
    constexpr int purple = 4;
    find("CardHouse", CardHouse::Find, purple);
    const int found = shown();
    EXPECT_LT(found, static_cast<int>(cards.getAllCardsCount()));

    // Another page looks for others meanwhile.
    tapIn(row("CardHouse", CardHouse::Cards, 0), CardHouse::Strengthen);
    tap("CardStrength", CardStrength::Target);
    // This search uses the same finder from another page. The count in the bag must be the same as
    // before, so each page has to keep its own filter.
    find("CardchangeMenu", CardchangeMenu::Find, 1);
    tap("CardchangeMenu", CardchangeMenu::Back);
    tap("CardStrength", CardStrength::Back);
    EXPECT_EQ(shown(), found);

    game.layer("CardHouse")->tablistSelected(CardHouse::Tabs, 1);
    game.rest();
    tapIn(row("CardHouse", CardHouse::Pieces, 0), CardHouse::Combine);
    // The filter still holds after the change of tabs. The combined card matches it, so exactly
    // one more card is shown; with the filter lost, the count would jump to that of the whole bag.
    EXPECT_EQ(shown(), found + 1);
    UI::LayerBase::destroyLayer("onecard");
    game.rest();
    tap("CardHouse", CardHouse::Find);
    tap("CardLocating", CardLocating::ShowAll);
    EXPECT_EQ(shown(), static_cast<int>(cards.getAllCardsCount()));
    EXPECT_TRUE(game.layer("CardHouse")->getTableViewById(CardHouse::Cards)->visible());
}

TEST_F(Cards, ACardGrowsByOthers)
{
    openPage(UI::PageCardHouse);
    const int last = static_cast<int>(cards.getAllCardsCount()) - 1;
    int index = 0; // the first hero outside the line-up, who is still young
    // The search stops at the last card even if it is in the line-up too, so the index stays
    // within the bag as long as the bag is not empty.
    while (index < last && cards.isFightCard(cards.getCardInfoByIndex(static_cast<unsigned>(index))->autoId))
        ++index;
    const engine::RefPtr<DB::CardInfo> card = cards.getCardInfoByIndex(static_cast<unsigned>(index));
    cards.setCurStrengthCardInfo(static_cast<int>(card->autoId));
    openPage(UI::PageCardStrength);

    // Two cards are chosen; one of them is locked afterwards and stays.
    tap("CardStrength", CardStrength::Slot[0]);
    tapIn(row("CardStrengthenMenu", CardStrengthenMenu::Cards, 0), CardStrengthenMenu::Choose);
    tapIn(row("CardStrengthenMenu", CardStrengthenMenu::Cards, 1), CardStrengthenMenu::Choose);
    EXPECT_EQ(text(*game.layer("CardStrengthenMenu"), CardStrengthenMenu::Count), "2/6");
    // Rows 0 and 1 of the page are entries 0 and 1 of the recommended materials. Both ids are kept
    // before the lock, since the entries behind the rows change with it.
    const unsigned locked = cards.getRecommendUpgradeMaterial(0)->autoId;
    const unsigned eaten = cards.getRecommendUpgradeMaterial(1)->autoId;
    cards.requestCardLock(locked);
    game.rest();
    EXPECT_EQ(text(*game.layer("CardStrengthenMenu"), CardStrengthenMenu::Count), "1/6");
    // Another one is taken away meanwhile.
    const unsigned lost = cards.getRecommendUpgradeMaterial(1)->autoId;
    // The choice rises to two with this card and falls back to one when the card is removed from
    // the bag. A page that kept the removed card would still count 2/6 and offer a material that
    // no longer exists.
    tapIn(row("CardStrengthenMenu", CardStrengthenMenu::Cards, 1), CardStrengthenMenu::Choose);
    cards.removeCardByGuid(lost);
    game.rest();
    EXPECT_EQ(text(*game.layer("CardStrengthenMenu"), CardStrengthenMenu::Count), "1/6");
    tap("CardStrengthenMenu", CardStrengthenMenu::Confirm);

    // Read after the other card was taken away, so that the difference checked below, count - 1,
    // is the one material that was eaten.
    const unsigned levelBefore = card->getLevel(), count = cards.getAllCardsCount();
    const auto expBefore = dynamic_cast<DB::HeroCardInfo&>(*card).cardExp.getTotalExp();
    tap("CardStrength", CardStrength::Strengthen);
    EXPECT_TRUE(game.sees("CardStrength", CardStrength::Gathering));
    game.tap("CardStrength", CardStrength::Exp); // a touch anywhere shows the end at once
    // The snapshot follows the touch directly, before the effect had time to run. It must equal
    // the one taken after playing to the end, so cutting the effect short has to show the final
    // values and not some from midway.
    const std::vector<std::string> shown = textsOf("CardStrength");
    playToTheEnd(); // the materials would give many levels
    EXPECT_EQ(textsOf("CardStrength"), shown);
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
    EXPECT_EQ(cards.getAllCardsCount(), count - 1);
    EXPECT_TRUE(cards.GetCardInfoByID(locked));
    EXPECT_FALSE(cards.GetCardInfoByID(eaten));
    // The card is looked up again by its id, so the check is about what the handler now holds. The
    // cast is to a reference and throws std::bad_cast if the card is no hero, which fails the test
    // instead of reading wrong data.
    EXPECT_GT(dynamic_cast<DB::HeroCardInfo&>(*cards.GetCardInfoByID(card->autoId)).cardExp.getTotalExp(),
        expBefore);
    EXPECT_GE(card->getLevel(), levelBefore);
    EXPECT_EQ(text(*game.layer("CardStrength"), CardStrength::Level),
        std::to_string(cards.GetCardInfoByID(card->autoId)->getLevel()));
}

TEST_F(Cards, TellWhatIsLostAtTheHighestLevel)
{
    const unsigned hero = cards.GetFightCard(5)->autoId;
    // One below the highest level, 66239 are needed and the first card gives 2000. With 64239
    // already there the sum is exactly 66239: the level changes and nothing is lost. With 65239 it
    // is 67239, so 1000 are told as waste. At the highest level all 2000 are. From 0 the level is
    // not reached and the text stays empty.
    constexpr int last = DB::highestCardLevel, offered = 2000; // by the first card of the list
    constexpr int step = 66239; // experience to the highest level
    UI::openGrowth(UI::PageCardStrength, hero);
    game.rest();
    const struct {
        int level, exp;
        std::string text;
    } cases[] = { { last - 1, 0, "" },
        { last - 1, step - offered, DB::text(Texts::LevelChangeFull, last - 1, last) },
        { last - 1, step - offered / 2, DB::text(Texts::LevelChangeWaste, last - 1, last, "1000") },
        { last, 0, DB::text(Texts::ExpWaste, "2000") } };
    for (const auto& [level, exp, told] : cases) {
        set(hero, "level", level);
        set(hero, "exp", exp);
        tap("CardStrength", CardStrength::Slot[0]);
        tapIn(row("CardStrengthenMenu", CardStrengthenMenu::Cards, 0), CardStrengthenMenu::Choose);
        const auto* change =
            game.layer("CardStrengthenMenu")->getMultiLabelById(CardStrengthenMenu::LevelChange);
        EXPECT_EQ(change->getContent(), told);
        // Leaves by Back and not by Confirm, so nothing is spent and the next case finds the same
        // first card in the list.
        tap("CardStrengthenMenu", CardStrengthenMenu::Back);
    }
}

TEST_F(Cards, AreAskedForBeforeGold)
{
    // With one gold and no card chosen, both are lacking. The page has to speak of the card first,
    // and no box may appear, which is checked once for all pages after the loop.
    game.network.set("info.gold", 1);
    const struct {
        int page;
        const char* layer;
        UI::ControlId whyNot;
        unsigned answer;
    } pages[] = { { UI::PageCardStrength, "CardStrength", CardStrength::WhyNot, Texts::StrengthenChooseHint },
        { UI::PageCardEvolution, "CardEvolution", CardEvolution::WhyNot, Texts::EvolveNoCard },
        { UI::PageCardAdvance, "CardAdvance", CardAdvance::WhyNot, Texts::AdvanceNoCard } };
    for (const auto& [page, layer, whyNot, answer] : pages) {
        UI::openGrowth(page);
        game.rest();
        tap(layer, whyNot);
        EXPECT_EQ(lastLine(), DB::text(answer));
    }
    EXPECT_THAT(game.screens.boxes, testing::IsEmpty());
}

TEST_F(Cards, WhatAPagePromisesIsWhatTheHeroGains)
{
    // Starting from level 1 and no star leaves room for each of the three growths below, so that a
    // gain can be promised each time.
    const unsigned hero = cards.GetFightCard(5)->autoId;
    set(hero, "level", 1);
    set(hero, "star_lev", 0);
    set(cards.GetCaptainCard()->autoId, "star_lev", 0); // else the whole line-up would share his new star
    // Reads the power from the session on the network's side, so it does not depend on what a page
    // has calculated or shows.
    const auto power = [this] { return (*game.network.session.player)["info.totalPower"].asInt(); };
    using Labels = std::span<const UI::Id<UI::KsLabelControll>>;
    // Adds each value to the gain beside it before the action and expects the sum as the value
    // afterwards: 120 with a gain of 15 must become 135. Values and gains are paired by index.
    // std::stoi accepts a leading plus sign but throws if a label does not start with a number.
    // The texts are read anew on each call, so the three growths can follow one another on the
    // same hero.
    const auto check = [&](const char* layer, Labels values, Labels gains, UI::ControlId act) {
        std::vector<std::string> promised, gained;
        for (std::size_t i = 0; i < values.size(); ++i)
            promised.push_back(std::to_string(std::stoi(text(*game.layer(layer), values[i]))
                + std::stoi(text(*game.layer(layer), gains[i]))));
        const int before = power();
        tap(layer, act);
        tap(layer, values[0]); // a touch anywhere shows the end
        playToTheEnd();
        for (const auto value : values)
            gained.push_back(text(*game.layer(layer), value));
        EXPECT_EQ(gained, promised) << layer;
        EXPECT_GT(power(), before) << layer;
    };
    cards.setCurStrengthCardInfo(static_cast<int>(hero));
    openPage(UI::PageCardStrength);
    tap("CardStrength", CardStrength::Slot[0]);
    tapIn(row("CardStrengthenMenu", CardStrengthenMenu::Cards, 0), CardStrengthenMenu::Choose);
    tap("CardStrengthenMenu", CardStrengthenMenu::Confirm);
    check("CardStrength", CardStrength::Value, CardStrength::Gain, CardStrength::Strengthen);

    cards.setCurEvolutionCardInfo(static_cast<int>(hero));
    openPage(UI::PageCardEvolution);
    check("CardEvolution", CardEvolution::Value, CardEvolution::Gain, CardEvolution::Evolve);

    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(hero);
    openPage(UI::PageCardDiscipline);
    check("CardDiscipline", CardDiscipline::Value, CardDiscipline::Gain, CardDiscipline::Enchant);
}

// Looks up the hero of the fifth place and the card of base id 1000002 anew at each call; the
// functions keep their ids by value, so both cards must still exist when an entry is prepared. The
// order matters: the first entry has to be "CardStrength", because a test takes front(), and the
// pop-ups come last, "Cardback" behind the two that set the viewed equipment.
std::vector<Cards::Growth> Cards::growths()
{
    const unsigned hero = cards.GetFightCard(5)->autoId, young = cards.onGetCardInfoByBaseId(1000002)->autoId;
    return {
        { "CardStrength", UI::PageCardStrength, UI::PageCardStrengthenMenu, CardStrength::Strengthen,
            [this, hero, young] {
                UI::openGrowth(UI::PageCardStrength, hero);
                // Must run before the next line, which takes entry 0 of the list it fills. The
                // material is put in directly, without a visit to the page where a player would
                // choose it.
                cards.recommendUpgradeMaterial();
                cards.getUpgradeMaterialList().emplace_back(cards.getRecommendUpgradeMaterial(0));
            },
            CardStrength::Price },
        { "CardEvolution", UI::PageCardEvolution, UI::PageCardchangeMenu, CardEvolution::Evolve,
            [this, hero, young] { UI::openGrowth(UI::PageCardEvolution, young); }, CardEvolution::Price },
        { "CardAdvance", UI::PageCardAdvance, UI::PageCardchangeMenu, CardAdvance::Raise,
            [this, hero, young] { UI::openGrowth(UI::PageCardAdvance, young); }, CardAdvance::Price },
        { "CardDiscipline", UI::PageCardDiscipline, UI::PageCardchangeMenu, CardDiscipline::Enchant,
            [this, hero, young] {
                DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(hero);
                UI::LayerBase::showUI(UI::PageCardDiscipline);
            },
            CardDiscipline::EnchantPrice },
        { "Equipcompose", UI::PageEquipcompose, UI::PageEquiphouse, Equipcompose::Compose,
            [this, hero, young] {
                unsigned formula = 1; // behind the random one
                // Finds the first formula whose materials are at hand. Nothing else ends the
                // search, so the bag must hold such a formula.
                while (equips.getFormulaCanComposeCount(equips.getBagFormluaByIndex(formula)) == 0)
                    ++formula;
                equips.setComposeTargetEquipGuid(equips.getBagFormluaByIndex(formula)->id);
                UI::LayerBase::showUI(UI::PageEquipcompose);
            },
            Equipcompose::Gold },
        { "CardResolveMenu", UI::PageCardResolveMenu, UI::PageCardHouse, CardResolveMenu::Resolve,
            [this] {
                openPage(UI::PageCardResolveMenu);
                tapIn(row("CardResolveMenu", CardResolveMenu::Cards, 0), CardResolveMenu::Choose);
            } },
        { "EquipResolveMenu", UI::PageEquipResolveMenu, UI::PageEquiphouse, EquipResolveMenu::Resolve,
            [this] {
                openPage(UI::PageEquipResolveMenu);
                tapIn(row("EquipResolveMenu", EquipResolveMenu::Equips, 0), EquipResolveMenu::Choose);
            } },
        { "CardStarStone", UI::PageCardStarStone, UI::PageCardHouse, CardStarStone::Make,
            [this] {
                openPage(UI::PageCardStarStone);
                tap("CardStarStone", CardStarStone::Fill);
            },
            CardStarStone::Price },
        { "CardReincarnationSkill", UI::PageCardReincarnationSkill, UI::PageCardHouse,
            CardReincarnationSkill::Refresh, [] { UI::LayerBase::showUI(UI::PageCardReincarnationSkill); },
            CardReincarnationSkill::Price },
        { "Equip", UI::NoPage, UI::NoPage, Equip::Strengthen,
            [this, hero, young] {
                unsigned piece = 0;
                // Looks for a piece that has a next stage, since nextId() is 0 at the end of a
                // row. Its base id is then put on place 1_1, the one viewed below, so that what is
                // worn there can be strengthened. The bag must hold such a piece.
                while (equips.getBagEquipmByIndex(piece)->getResData().nextId() == 0)
                    ++piece;
                game.network.set("worn.1_1.equipId", equips.getBagEquipmByIndex(piece)->getBaseId());
                equips.viewEquip(*equips.getFightEquipByPlace(1, 1));
                UI::LayerBase::showLayer("Equip");
            },
            Equip::Gold },
        { "Decomposition", UI::NoPage, UI::NoPage, Decomposition::Resolve,
            [this, hero, young] {
                unsigned stack = 0;
                // Takes a stack of at least two, and its count goes to the layer as the argument.
                // The search ends only at such a stack.
                while (equips.getBagEquipmByIndex(stack)->count < 2)
                    ++stack;
                equips.viewEquip(*equips.getBagEquipmByIndex(stack));
                UI::LayerBase::showLayer("Decomposition", equips.getViewedEquip()->count);
            } },
        { "Cardback", UI::NoPage, UI::NoPage, Cardback::Raise,
            [this, hero, young] {
                cards.SetCurViewLargeCardGuid(hero);
                UI::LayerBase::showLayer("Cardback", 1); // its skill
            },
            Cardback::Price },
    };
}

TEST_F(Cards, CostWhatThePageSaysAlsoAfterARefusal)
{
    // Without free refreshes left, a refresh has to cost the gold that the page names; a free one
    // would leave the gold unchanged and the comparison with the price would fail.
    game.network.set("info.freeRefreshCount", 0);
    std::vector<Growth> all = growths();
    // Refresh is a second action on the page that an entry already prepares, so its function is
    // reused. Searching for a std::string compares the names by their letters and not by address.
    // The function is copied into the new entry before push_back can move the others.
    all.push_back({ "CardDiscipline", UI::PageCardDiscipline, UI::NoPage, CardDiscipline::Refresh,
        std::ranges::find(all, std::string("CardDiscipline"), &Growth::layer)->prepare,
        CardDiscipline::RefreshPrice });
    all.push_back({ "CardReincarnation", UI::PageCardReincarnation, UI::NoPage, CardReincarnation::Raise,
        [this] {
            constexpr unsigned ready = 1002015;
            UI::openGrowth(UI::PageCardReincarnation, cards.onGetCardInfoByBaseId(ready)->autoId);
        },
        CardReincarnation::Price });
    for (const Growth& each : all) {
        if (each.price == 0)
            continue;
        SCOPED_TRACE(each.layer);
        each.prepare();
        game.rest();
        const std::string price = text(*game.layer(each.layer), each.price);
        // The refused attempt comes first and the page is not prepared again. So the second
        // attempt shows that the page has recovered: with a price of 500 the gold falls by 0 and
        // then by 500. A page left locked or with its selection lost would give 0 twice.
        for (const bool isRefused : { true, false }) {
            // Taken anew for each attempt, so the second one is measured from the gold left by the
            // first.
            const unsigned had = DB::player().getGold();
            // A refusal of 0 means that requests are accepted; it must be set back in the second
            // round, which it is as isRefused turns false.
            game.network.refusal = isRefused ? 5 : 0;
            grow(each);
            playToTheEnd();
            EXPECT_EQ(std::to_string(had - DB::player().getGold()), isRefused ? "0" : price);
        }
    }
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
}

// Whoever has looked elsewhere meanwhile sees the same as if he came only now.
TEST_F(Cards, AnAnswerForAnEarlierVisitIsShownAsWell)
{
    for (const Growth& each : growths()) {
        game.network.sent.clear();
        each.prepare();
        game.rest();
        // Needed for the check that the texts have changed at all. Without it, two visits that
        // both miss the result would be equal and pass.
        const std::vector<std::string> before = textsOf(each.layer);
        grow(each);
        lookElsewhere(each);
        for (int i = 0; i < 3; ++i)
            game.rest();
        const std::vector<std::string> shown = textsOf(each.layer);
        EXPECT_NE(shown, before) << each.layer;
        // This second visit begins long after the answer came and so shows the page as a newcomer
        // sees it. The earlier visit, during which the answer may have arrived, must show the same
        // texts.
        lookElsewhere(each);
        EXPECT_EQ(shown, textsOf(each.layer)) << each.layer;
        EXPECT_THAT(game.network.refused, testing::IsEmpty()) << each.layer;
    }
}

// He goes on tapping until the page knows what has become of it.
void Cards::growOverCutLine(bool isElsewhere)
{
    // Breaks the line and mends it with no time between, so what was under way is lost though the
    // line is up again at the next tap.
    const auto cut = [this] {
        game.network.breakLine();
        game.network.restoreLine();
    };
    for (const Growth& each : growths()) {
        // Pop-ups have no page to leave for, so they take part only when the cut happens in front
        // of them.
        if (isElsewhere && !each.page)
            continue;
        each.prepare();
        game.rest();
        const std::vector<std::string> before = textsOf(each.layer);
        // The number of requests so far is the index of the first one that the action will send.
        // Counting from there leaves out what prepare() has asked for.
        const std::size_t asked = game.network.sent.size();
        // Holds the answer back, so the cut falls between the request and its answer.
        game.network.delay = 1;
        grow(each);
        isElsewhere ? lookElsewhere(each, cut) : cut();
        // Taps on until the texts change or the layer closes, at most 20 times, with 0.4 seconds
        // between the taps. A page that has lost track of its request would send it again in one
        // of these rounds.
        for (int taps = 0; taps < 20 && game.layer(each.layer) && textsOf(each.layer) == before; ++taps) {
            grow(each);
            game.network.pass(0.4f);
            game.network.deliver();
            game.pass(0.4f);
        }
        // The first request after the snapshot names the route to count; at() throws if nothing
        // was sent. The name is copied, because the list belongs to the network. However many taps
        // there were, this route must occur once, or the player would have paid again.
        const std::string route = game.network.sent.at(asked).route;
        EXPECT_EQ(std::ranges::count(
                      game.network.sent | std::views::drop(asked), route, &RecordedNetwork::Request::route),
            1)
            << each.layer;
        // Lets the answers still held back arrive at once before the final state is compared, and
        // keeps the delay from reaching the next entry.
        game.network.delay = 0;
        game.network.pass(10);
        game.rest();
        if (!game.layer(each.layer))
            continue; // a pop-up gives up
        const std::vector<std::string> shown = textsOf(each.layer);
        EXPECT_NE(shown, before) << each.layer;
        lookElsewhere(each);
        EXPECT_EQ(shown, textsOf(each.layer)) << each.layer;
    }
}

TEST_F(Cards, AreNotPaidForTwiceAfterAShortCut)
{
    growOverCutLine(false);
}

TEST_F(Cards, AreNotPaidForTwiceByWhoeverWasElsewhereDuringTheCut)
{
    growOverCutLine(true);
}

TEST_F(Cards, AreNotPaidForTwiceWhileTheLineIsDown)
{
    for (const Growth& each : growths()) {
        each.prepare();
        game.rest();
        // Cleared after the preparation, so only payments for the action itself are counted.
        game.network.payments.clear();
        // The first request breaks the line, so the later taps, a second apart, fall into the time
        // without one. They must neither be queued as further payments nor be sent when the line
        // is back.
        game.network.breaksAfter = "any";
        for (int taps = 0; taps < 3; ++taps) {
            grow(each);
            game.pass(1);
        }
        ASSERT_TRUE(game.network.isBroken) << each.layer;
        game.network.restoreLine();
        game.rest();
        // One payment or none is accepted, as the request may or may not have been carried out
        // before the break. Two would mean that a tap during the break was paid for as well.
        EXPECT_LE(game.network.payments.size(), 1u) << each.layer;
    }
}

// He has taken it off before, and the answer comes only now.
TEST_F(Cards, PagesFollowWhatAHeroWears)
{
    const unsigned hero = cards.GetCaptainCard()->autoId;
    // Kept so that the same equipment can be put on again in each round; the text must then match
    // the first one exactly, and the next page starts with a dressed hero.
    const Json::Value worn = (*game.network.session.player)["worn"];
    const struct {
        const char* layer;
        int page;
        UI::Id<UI::KsLabelControll> attack;
    } cases[] = {
        { "CardStrength", UI::PageCardStrength, CardStrength::Value[0] },
        { "CardEvolution", UI::PageCardEvolution, CardEvolution::Value[0] },
        { "CardReincarnation", UI::PageCardReincarnation, CardReincarnation::Value[0] },
        { "CardDiscipline", UI::PageCardDiscipline, CardDiscipline::Value[0] },
        { "TweleReborn", UI::PageTweleReborn, TweleReborn::Own[0] },
        { "Cardback", UI::NoPage, Cardback::Value2[0] },
        { "Cardfront", UI::NoPage, Cardfront::Power },
    };
    // The enchantment page takes its hero from this handler, so he is set here once for the loop.
    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(hero);
    game.rest();
    for (const auto& each : cases) {
        // The pop-ups in the table read the viewed card when they are shown, so it is set before
        // either way of opening.
        cards.SetCurViewLargeCardGuid(hero);
        each.page ? UI::openGrowth(each.page, hero) : UI::LayerBase::showLayer(each.layer);
        game.rest();
        const std::string dressed = text(*game.layer(each.layer), each.attack);
        // The equipment vanishes while the page is open, and the page is not opened again. So the
        // changed text shows that the page listens to the change and does not calculate only on
        // entry.
        game.network.set("worn", Json::objectValue);
        game.rest();
        EXPECT_NE(text(*game.layer(each.layer), each.attack), dressed) << each.layer;
        game.network.set("worn", worn);
        game.rest();
        EXPECT_EQ(text(*game.layer(each.layer), each.attack), dressed) << each.layer;
    }
}

TEST_F(Cards, TheLockOfACardShowsAtOnce)
{
    openPage(UI::PageCardHouse);
    tapIn(row("CardHouse", CardHouse::Cards, 0), CardHouse::Portrait);
    tap("Cardfront", Cardfront::LockButton);
    // One cell of the bag below the pop-up is asked after the lock and again after the unlock. The
    // bag is not reopened in between, so the change must reach the cell that is already there.
    const UI::KsTableViewCell& cell =
        *game.layer("CardHouse")->getTableViewById(CardHouse::Cards)->cellAtIndex(0);
    EXPECT_TRUE(cell.getControllById(CardHouse::Locked)->visible());
    tap("Cardfront", Cardfront::LockButton);
    EXPECT_FALSE(cell.getControllById(CardHouse::Locked)->visible());
    tap("Cardfront", Cardfront::Close);
    EXPECT_FALSE(game.layer("Cardfront"));
}

TEST_F(Cards, PagesShowWhatCameOfRequestsWhoseAnswersWereLost)
{
    // Sends one request whose answer is lost, taps again while the line is down, then mends it. At
    // most one payment may come of the two taps. The boxes are answered here too, as some actions
    // ask first. An ASSERT that fails ends this function but not the test around it.
    const auto loseAnswer = [this](const char* layer, UI::ControlId button) {
        game.network.breaksAfter = "any";
        game.network.payments.clear();
        for (int taps = 0; taps < 2; ++taps) { // the second one while the line is down
            tap(layer, button);
            if (!game.screens.boxes.empty())
                game.screens.answer(UI::BoxYes);
            game.rest();
            ASSERT_TRUE(game.network.isBroken) << layer;
        }
        game.network.restoreLine();
        game.rest();
        EXPECT_LE(game.network.payments.size(), 1u) << layer;
    };
    openPage(UI::PageCardEquipInfo);
    game.rest();
    tap("CardEquipInfo", CardEquipInfo::Details);
    game.network.delay = 1;
    loseAnswer("Cardback", Cardback::Raise);
    game.network.pass(1);
    game.rest(); // most cards are still on their way
    // The skill has risen by one although the answer to the tap never came, so the pop-up must
    // take it from the data fetched after the line was mended, and must do so while other cards
    // are still missing.
    EXPECT_EQ(text(*game.layer("Cardback"), Cardback::SkillLevel), "LV.2");
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    tap("Cardback", Cardback::Close);

    // With four slots open, the fifth, Slot[4], is locked and a tap on it offers to buy it. After
    // the lost answer the pop-up must say 5, and the lock on the page behind it must be gone.
    game.network.set("equipSlots", 4);
    tap("CardEquipInfo", CardEquipInfo::Slot[4]);
    loseAnswer("BuyEquipField", BuyEquipField::Buy);
    EXPECT_EQ(text(*game.layer("BuyEquipField"), BuyEquipField::Slots), "5");
    tap("BuyEquipField", BuyEquipField::Cancel);
    EXPECT_FALSE(game.layer("CardEquipInfo")->getControllById(CardEquipInfo::SlotLock[4])->visible());

    // Makes the refresh a paid one, so that a second tap could cost twice.
    game.network.set("info.freeRefreshCount", 0);
    openPage(UI::PageCardReincarnationSkill);
    tap("CardReincarnationSkill", CardReincarnationSkill::Place[2]); // whom the line-up has not chosen
    loseAnswer("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    EXPECT_TRUE(game.layer("CardReincarnationSkill")
                    ->getControllById(CardReincarnationSkill::Save)
                    ->getCtrlIsEnable());

    constexpr unsigned ready = 1002015;
    // The same object is asked before and after the rebirth, so the reloaded data has to be
    // written into the card that is held here and not merely into a new one.
    const engine::RefPtr<DB::CardInfo> reborn = cards.onGetCardInfoByBaseId(ready);
    UI::openGrowth(UI::PageCardReincarnation, reborn->autoId);
    game.rest();
    loseAnswer("CardReincarnation", CardReincarnation::Raise);
    EXPECT_EQ(reborn->changes, 1);
    EXPECT_EQ(text(*game.layer("CardReincarnation"), CardReincarnation::Power),
        std::to_string(static_cast<long long>(reborn->cardBattleSum)));

    openPage(UI::PageCardEquipInfo);
    tap("CardEquipInfo", CardEquipInfo::Merge);
    tap("TweleReborn", TweleReborn::Slot[0]);
    loseAnswer("CardchangeMenu", CardchangeMenu::Choose);
    ASSERT_TRUE(game.layer("TweleReborn"));
    tap("TweleReborn", TweleReborn::Slot[0]);
    // Opened from a merge slot, the pop-up closes after the lock, since a locked hero cannot stay
    // among the materials. Opened from the bag further below, the same button leaves it open and
    // it shows the lock.
    loseAnswer("Cardfront", Cardfront::LockButton);
    EXPECT_FALSE(game.layer("Cardfront")); // he is taken out

    openPage(UI::PageCardHouse);
    tap("CardHouse", CardHouse::Portrait);
    loseAnswer("Cardfront", Cardfront::LockButton);
    EXPECT_EQ(text(*game.layer("Cardfront"), Cardfront::LockState), DB::text(Texts::CardLocked));
    tap("Cardfront", Cardfront::Close);

    openPage(UI::PageEquiphouse, "1");
    tap("Equiphouse", Equiphouse::Resolve);
    // A break with no request under way must leave the pop-up open. Only after its own request was
    // lost, in the next step, may it close.
    game.network.breakLine(); // while nothing was asked
    game.rest();
    game.network.restoreLine();
    game.rest();
    ASSERT_TRUE(game.layer("Decomposition"));
    loseAnswer("Decomposition", Decomposition::Resolve);
    EXPECT_FALSE(game.layer("Decomposition"));

    game.open("BuyItem", "8");
    loseAnswer("BuyItem", BuyItem::BuyOne);
    EXPECT_FALSE(game.layer("BuyItem")); // the page behind it shows what the player has
}

TEST_F(Cards, ARiseIsPlayedOnTheCardThatRose)
{
    constexpr unsigned zhangFei = 1000002;
    const engine::RefPtr<DB::CardInfo> material = cards.onGetCardInfoByBaseId(zhangFei);
    cards.setCurAdvanceCardInfo(cards.GetFightCard(1)->autoId);
    openPage(UI::PageCardAdvance);
    // The page was opened for the captain and now turns to the material without being left, so
    // Back leads to the captain on the same page.
    cards.setCurAdvanceCardInfo(material->autoId); // which the captain needs
    notifyMsg(UI::AdvanceCardChanged);
    game.pass(1);
    game.tap("CardAdvance", CardAdvance::Raise);
    // Tapped before the answer is delivered: the rise belongs to the material while the page
    // already shows the captain. The material must gain its quality, but the effect must not be
    // played, because it would appear on the wrong card.
    game.tap("CardAdvance", CardAdvance::Back); // to the captain, before the answer
    game.network.deliver();
    game.pass(1); // the effect would be playing
    EXPECT_EQ(material->getQulity(), 2);
    EXPECT_FALSE(game.layer("CardAdvance")->getControllById(CardAdvance::Effect)->visible());
}

TEST_F(Cards, TheWayToAMissingMaterialLeadsBackToWhoNeedsIt)
{
    constexpr unsigned white = 1000002, green = 1001002;
    const unsigned wanting = cards.onGetCardInfoByBaseId(white)->autoId;
    // Changes the base id of this one card and leaves its autoId alone, so wanting still names it.
    // It is now the green card, which needs a white one as material.
    game.network.set("cards." + std::to_string(wanting) + ".id", green);
    game.rest();
    // Tells which card the page is set to by its base id, since the page stays the same while the
    // card changes.
    const auto shown = [this] { return cards.GetCardInfoByID(cards.getCurAdvanceCardGuid())->getBaseId(); };
    openPage(UI::PageCardHouse);
    UI::openGrowth(UI::PageCardAdvance, wanting);
    game.rest();
    tap("CardAdvance", CardAdvance::Slot[0]);
    // The link leads to the same page for another card. Back must therefore go through the cards
    // first, from the white one to the green one, and only then to the bag.
    tap("PropLinks", PropLinks::Advance);
    EXPECT_EQ(shown(), white);
    tap("CardAdvance", CardAdvance::Back);
    EXPECT_EQ(shown(), green);
    tap("CardAdvance", CardAdvance::Back);
    EXPECT_TRUE(game.layer("CardHouse"));
}

TEST_F(Cards, AnotherFormationIsUsed)
{
    auto& formations = *DB::handler<DB::FormationHandler>();
    openPage(UI::PageFormation);
    const unsigned before = formations.getUseFormation()->getId();
    int index = 0;
    // Counts up to the first formation that may be used; its index among the displayed ones is
    // also its row. It must differ from the formation in use, or the check for a change below
    // could not hold.
    for (const auto& formation : formations.getDisplayFormations()) {
        if (formations.isFormationActive(formation.get()))
            break;
        ++index;
    }
    tapIn(row("Formation", Formation::Formations, index), Formation::Choose);
    tap("Formation", Formation::Use);
    EXPECT_NE(formations.getUseFormation()->getId(), before);
    EXPECT_EQ(text(*game.layer("Formation"), Formation::UsedName), formations.getUseFormation()->getName());
}

TEST_F(Cards, AYoungHeroGainsAStarAQualityAnEnchantmentAndAHigherSkill)
{
    constexpr unsigned zhangFei = 1000002;
    const engine::RefPtr<DB::CardInfo> card = cards.onGetCardInfoByBaseId(zhangFei);
    ASSERT_TRUE(card);
    const unsigned id = card->autoId;
    cards.setCurEvolutionCardInfo(static_cast<int>(id));
    openPage(UI::PageCardEvolution);
    game.tap("CardEvolution", CardEvolution::Evolve);
    // Kept across the rests: the button is off from the tap until the result has been shown,
    // because its price depends on the star, and on again two rests later.
    const UI::KsControllBase& remove = *game.layer("CardEvolution")->getControllById(CardEvolution::Remove);
    EXPECT_FALSE(remove.getCtrlIsEnable()); // it costs more with the new star
    game.rest();
    game.rest();
    EXPECT_TRUE(remove.getCtrlIsEnable());
    EXPECT_EQ(cards.GetCardInfoByID(id)->getStarLevel(), 1);
    EXPECT_TRUE(game.layer("CardEvolution")->getControllById(CardEvolution::Remove)->visible());

    cards.setCurAdvanceCardInfo(id);
    openPage(UI::PageCardAdvance);
    tap("CardAdvance", CardAdvance::Raise);
    EXPECT_EQ(cards.GetCardInfoByID(id)->getQulity(), 2);
    EXPECT_EQ(text(*game.layer("CardAdvance"), CardAdvance::Quality), DB::text(Texts::Quality2));

    const engine::RefPtr<DB::CardInfo> captain = cards.GetFightCard(1);
    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(captain->autoId);
    openPage(UI::PageCardDiscipline);
    // With no elements left, the tap on Enchant opens the shop for them instead of enchanting. Ten
    // are bought and the shop is closed before the page is used again.
    game.network.set("more.element", 0);
    tap("CardDiscipline", CardDiscipline::Enchant);
    tap("BuyItem", BuyItem::BuyTen); // what is missing
    tap("BuyItem", BuyItem::Close);
    // Counted after the purchase, so that the fall below shows what refreshing and enchanting
    // took.
    const unsigned elements = cards.getCardElementCount();
    tap("CardDiscipline", CardDiscipline::Refresh);
    tap("CardDiscipline", CardDiscipline::Enchant);
    EXPECT_LT(cards.getCardElementCount(), elements);

    cards.SetCurViewLargeCardGuid(captain->autoId);
    game.open("Cardback", "1");
    tap("Cardback", Cardback::Raise);
    EXPECT_EQ(text(*game.layer("Cardback"), Cardback::SkillLevel), "LV.2");
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
    EXPECT_THAT(game.network.faults, testing::IsEmpty());
}

TEST_F(Cards, LearnAsFarAsTheirRebirthsAllow)
{
    const engine::RefPtr<DB::CardInfo> captain = cards.GetCaptainCard();
    // Skill ids are taken to run on by one with each level. With id 5001 at level 1, 5001 + 7 - 1
    // gives 5007, the same skill at level 7. Written this way, the sum holds whatever level the
    // captain's skill has at the start.
    constexpr int first = 7; // before any rebirth
    set(captain->autoId, "changes", 0);
    set(captain->autoId, "skill1",
        static_cast<int>(captain->getCardSkillData().id()) + first - captain->getCardSkillData().level());
    game.rest();
    cards.SetCurViewLargeCardGuid(captain->autoId);
    game.open("Cardback", "1");
    tap("Cardback", Cardback::WhyNot);
    EXPECT_EQ(lastLine(), DB::text(Texts::RebirthSkillCap, first));
    set(captain->autoId, "changes", 1);
    game.rest();
    // One rebirth allows a further level, so the skill goes from 7 to 8. Then the page again shows
    // the button that explains why it goes no further.
    tap("Cardback", Cardback::Raise);
    playToTheEnd();
    EXPECT_EQ(text(*game.layer("Cardback"), Cardback::SkillLevel), "LV.8");
    EXPECT_TRUE(game.sees("Cardback", Cardback::WhyNot));
}

TEST_F(Cards, TheStoneThatAStarLacksIsMadeOnTheWay)
{
    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    const unsigned card = cards.onGetCardInfoByBaseId(1000002)->autoId;
    set(card, "star_lev", 1);
    // Going from star 1 to 2 takes the stone of level 2, so just this one is set to none. The list
    // is requested again afterwards, for the handler to learn of it before the page opens.
    game.network.set("things." + std::to_string(stones.getStarStoneByStarLevel(2)->getId()), 0);
    stones.requestStarStoneList();
    UI::openGrowth(UI::PageCardEvolution, card);
    game.rest();
    tap("CardEvolution", CardEvolution::WhyNot);
    EXPECT_EQ(lastLine(), DB::text(Texts::EvolveNotReady));
    tap("CardEvolution", CardEvolution::Make);
    tap("CardStarStone", CardStarStone::Fill);
    tap("CardStarStone", CardStarStone::Make);
    playToTheEnd();
    // Leads back to the star page with the same card still chosen, which now finds the new stone
    // and can go on.
    tap("CardStarStone", CardStarStone::Back);
    tap("CardEvolution", CardEvolution::Evolve);
    EXPECT_EQ(cards.GetCardInfoByID(card)->getStarLevel(), 2);
}

TEST_F(Cards, AStarStoneOfTooFewOthersMayFail)
{
    openPage(UI::PageCardStarStone);
    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    const auto count = [&](int level) { return stones.getStarStoneByStarLevel(level)->count; };
    std::set<bool> ends;
    // Tries until both a success and a failure were seen, as the set holds each outcome once.
    // After 40 tries it gives up, and the size check after the loop fails.
    for (int tries = 0; tries < 40 && ends.size() < 2; ++tries) {
        const unsigned small = count(1), large = count(2);
        tap("CardStarStone", CardStarStone::Stone[0]); // one of the three that it takes
        game.tap("CardStarStone", CardStarStone::Make);
        // The answer is delivered by hand and only 0.8 seconds pass, so the sign for success or
        // failure is looked at while the effect still plays. Playing to the end first would miss
        // it.
        game.network.deliver();
        game.pass(0.8f);
        // Judged by the stock and not by the page, so that the signs on the page can be checked
        // against it. The small stone is gone in either case.
        const bool succeeded = count(2) > large;
        ends.insert(succeeded);
        EXPECT_EQ(count(1), small - 1);
        EXPECT_EQ(game.sees("CardStarStone", CardStarStone::Succeeded), succeeded);
        EXPECT_EQ(game.sees("CardStarStone", CardStarStone::Failed), !succeeded);
        playToTheEnd();
    }
    EXPECT_EQ(ends.size(), 2u);
}

TEST_F(Cards, AStarStoneIsMadeOfOthers)
{
    openPage(UI::PageCardStarStone);
    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    const unsigned before = stones.getStarStoneByStarLevel(1)->count;
    tap("CardStarStone", CardStarStone::Fill);
    // Filling the slots brings the chance to 1, so making the stone cannot fail by bad luck as in
    // the test above.
    EXPECT_EQ(stones.getSuccessRate(false), 1);
    tap("CardStarStone", CardStarStone::Back); // what was chosen ends with the page
    openPage(UI::PageCardStarStone);
    EXPECT_EQ(stones.getTotalMaterialWeight(true), 0U);
    tap("CardStarStone", CardStarStone::Fill);
    // The second Fill finds no free slot and must say so without putting in more.
    tap("CardStarStone", CardStarStone::Fill);
    EXPECT_THAT(game.screens.lines, testing::Contains(DB::text(Texts::SlotsFull)));
    tap("CardStarStone", CardStarStone::Make);
    EXPECT_LT(stones.getStarStoneByStarLevel(1)->count, before);
    EXPECT_EQ(stones.getTotalMaterialWeight(true), 0U);
}

TEST_F(Cards, StarStonesAreChosenBySwipesAndPutInEverFaster)
{
    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    openPage(UI::PageCardStarStone);
    const auto middleOf = [this](UI::ControlId id) {
        const UI::KsControllBase& control = *game.layer("CardStarStone")->getControllById(id);
        return control.toStage(control.touchRect().centre());
    };
    const auto swipe = [&](float way) {
        const engine::Point from = middleOf(CardStarStone::Targets);
        game.drag(from, from + engine::Point{ way, 0 });
        game.rest();
        return stones.getTargetStarLevel();
    };
    // The target starts at 2: a swipe to the left gives 3, one to the right 2 again, and a further
    // one stays at 2, the lowest. The two swipes after that set the target to 4.
    EXPECT_EQ(swipe(-80), 3);
    EXPECT_EQ(swipe(80), 2);
    EXPECT_EQ(swipe(80), 2);
    swipe(-80);
    swipe(-80); // this one takes many
    // Returns how many stones a touch of the given length has moved into the slots. Holding a slot
    // gives stones back, and the cast turns the wrapped unsigned difference into a negative
    // number: 10 before and 13 after give -3.
    const auto hold = [&](UI::ControlId button, float seconds) {
        const unsigned before = stones.getAvailableStoneCount(1);
        game.press(middleOf(button));
        game.pass(seconds);
        game.lift();
        game.rest();
        return static_cast<int>(before - stones.getAvailableStoneCount(1));
    };
    EXPECT_EQ(hold(CardStarStone::Stone[0], 1.1f), 5);
    EXPECT_EQ(hold(CardStarStone::Slot[0], 0.7f), -3);
    // Holding longer makes it faster. The first 1.1 seconds move 5 stones, while 0.4 seconds more
    // bring 10 further ones, 15 in all.
    EXPECT_EQ(hold(CardStarStone::Stone[0], 1.5f), 5 + 2 * 5);
}

TEST_F(Cards, AHeroWhoIsHonouredGivesSomethingBackOnce)
{
    game.open("Chanbai");
    tap("Chanbai", Chanbai::Strong);
    tap("Atlasvisit", Atlasvisit::Hero[0]);
    ASSERT_TRUE(game.layer("Bigcard"));
    // Read before the tap, since the button changes its meaning after the payment: the first tap
    // pays this price, the second takes the gift, and then the button is off.
    const std::string price = text(*game.layer("Bigcard"), Bigcard::Price);
    const unsigned had = DB::player().getGold();
    tap("Bigcard", Bigcard::Honour);
    EXPECT_EQ(std::to_string(had - DB::player().getGold()), price);
    const auto elements = [this] { return game.network.session.player->number("more.element"); };
    const auto before = elements();
    tap("Bigcard", Bigcard::Honour); // now it takes what he gives
    EXPECT_GT(elements(), before);
    EXPECT_EQ(text(*game.layer("Bigcard"), Bigcard::HonourText), DB::text(Texts::HomageDone));
    EXPECT_FALSE(game.layer("Bigcard")->getControllById(Bigcard::Honour)->getCtrlIsEnable());
    EXPECT_THAT(game.network.refused, testing::IsEmpty());
}

TEST_F(Cards, AnotherPlayersCardFillsItsPopUp)
{
    game.open("OtherFightCard");
    constexpr unsigned friendId = 9001, guanYu = 1001001;
    // The request follows the opening, so the pop-up is at first without its card and has to fill
    // itself when the answer arrives.
    cards.onRequestFightCard(friendId, guanYu);
    game.rest();
    EXPECT_EQ(text(*game.layer("OtherFightCard"), OtherFightCard::Name), "关羽");
    tap("OtherFightCard", OtherFightCard::Close);
    EXPECT_FALSE(game.layer("OtherFightCard"));
}

// With the real pop-ups over the pages.
class Obtained : public Cards {
protected:
    // The node has to be set up before it is made the receiver of the pop-ups. Questions now
    // appear in it and no longer in the fixture's recorded boxes, so tests answer them through
    // tapOver() and not as grow() does.
    Obtained()
    {
        node.initNode();
        UI::setScreens(&node);
    }
    // The node is a single instance that outlives the test, so it is taken down here to keep
    // pop-ups from reaching the next one.
    ~Obtained() override { node.unInitNode(); }

    // Runs one entry of the table up to its result and passes two seconds for the pop-up to come.
    // The name must be in the table, as the search result is used without a check. The table is
    // kept in a local variable because growth refers into it.
    void make(const std::string& layer)
    {
        const std::vector<Growth> all = growths();
        const Growth& growth = *std::ranges::find(all, layer, &Growth::layer);
        growth.prepare();
        game.rest();
        tap(growth.layer, growth.act);
        game.pass(2);
    }
    // Taps a control of a pop-up in the node, which the page's own taps do not look through. If
    // the pop-up is missing, the failed ASSERT leaves this function and the test goes on.
    void tapOver(const char* overlay, UI::ControlId id)
    {
        ASSERT_TRUE(node.find(overlay)) << overlay;
        game.tap(*node.find(overlay)->getControllById(id));
        game.rest();
    }

    UI::NotificationNode& node = *UI::NotificationNode::getInstance();
};

TEST_F(Obtained, IsNotPassedOverByADoubleClick)
{
    const unsigned hero = cards.GetFightCard(5)->autoId;
    game.network.set("cards." + std::to_string(hero) + ".level", 1);
    growths().front().prepare();
    game.rest();
    // The answer arrives right after the first click, so the second one falls on a page that is
    // already playing. It must not count as the touch that skips the effect.
    for (int clicks = 0; clicks < 2; ++clicks) {
        game.tap("CardStrength", CardStrength::Strengthen);
        game.network.deliver();
        game.step();
    }
    EXPECT_TRUE(game.sees("CardStrength", CardStrength::Gathering));
    // Touches the same spot each time and tells whether the result is showing. The first touch
    // brings it up, the second comes at once and must not close it, and after 0.3 seconds the
    // third one does.
    const auto touch = [this] {
        game.tap("CardStrength", CardStrength::Exp);
        return node.find("FullScreenStrength") != nullptr;
    };
    EXPECT_TRUE(touch()); // shows the end
    EXPECT_TRUE(touch()); // the second one came too soon to have read it
    game.pass(0.3f);
    EXPECT_FALSE(touch());
}

TEST_F(Obtained, IsShownOverThePage)
{
    make("Equipcompose");
    ASSERT_TRUE(node.find("FullScreenGainItem"));
    // The target is a formula; the piece it makes is found through its data, and the pop-up must
    // bear the name of that piece and not of the formula.
    const unsigned made = equips.getEquipByGuid(equips.getComposeTargetEquipGuid())->getResData().madeId();
    EXPECT_EQ(text(*node.find("FullScreenGainItem"), FullScreenGainItem::Name),
        equips.getEquipByGuid(made)->getName());
    tapOver("FullScreenGainItem", FullScreenGainItem::Frame);
    EXPECT_FALSE(node.find("FullScreenGainItem"));

    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    constexpr int precious = 4;
    // Set before make() opens the page. A stone of level 4 is made of those of level 3, and 90 of
    // them are given so that the slots can be filled; the description must then name the change
    // from 3 to 4.
    stones.setTargetStarLevel(precious);
    game.network.set("things." + std::to_string(stones.getStarStoneByStarLevel(precious - 1)->getId()), 90);
    make("CardStarStone");
    ASSERT_TRUE(node.find("FullScreenGainItem"));
    EXPECT_EQ(text(*node.find("FullScreenGainItem"), FullScreenGainItem::Description),
        DB::text(Texts::StarChange, precious - 1, precious));
    tapOver("FullScreenGainItem", FullScreenGainItem::Frame);

    constexpr unsigned ready = 1002015;
    UI::openGrowth(UI::PageCardReincarnation, cards.onGetCardInfoByBaseId(ready)->autoId);
    game.rest();
    tap("CardReincarnation", CardReincarnation::Raise);
    tapOver("MsgBox", MsgBox::Yes); // the materials are precious
    game.pass(2);
    ASSERT_TRUE(node.find("FullScreenStrength"));
    // The same pop-up serves several kinds of growth, so the part for a rebirth has to show and
    // the part for a level has to be hidden.
    EXPECT_TRUE(node.find("FullScreenStrength")->getControllById(FullScreenStrength::RebirthGrew)->visible());
    EXPECT_FALSE(node.find("FullScreenStrength")->getControllById(FullScreenStrength::LevelGrew)->visible());
}

TEST_F(Obtained, NeedsRoomAndGoldToWhichABoxLeads)
{
    const struct {
        const char* bag;
        UI::ControlId answer;
        const char* layer;
    } ways[] = {
        { "info.cardBpCount", FullCardBox::Ok, "BuyBox" },
        { "info.cardBpCount", FullCardBox::Continue, "CardStrength" },
        { "info.equipBpCount", FullCardBox::Ok, "Equipcompose" },
        { "info.equipBpCount", FullCardBox::Continue, "EquipResolveMenu" },
    };
    for (const auto& [bag, answer, layer] : ways) {
        openPage(UI::PageCenterMenu);
        // The size of the bag is kept and put back at the end of the round; otherwise the next
        // case would start with a full bag of the other kind as well.
        const Json::Value places = (*game.network.session.player)[bag];
        game.network.set(bag, 1);
        // The call both answers the question and brings up the box, so it must come before
        // tapOver(). With room for one only, the bag counts as full, and each answer of the box
        // leads to a way of making room.
        EXPECT_FALSE(UI::hasRoomInBags());
        game.rest();
        tapOver("FullCardBox", answer);
        EXPECT_TRUE(game.layer(layer)) << layer;
        game.network.set(bag, places);
    }
    // One gold more than the player has is the smallest sum he cannot pay: with 100 it asks for
    // 101. The same box appears, and going on leads to the shop.
    EXPECT_FALSE(UI::canPay(DB::player().getGold() + 1));
    game.rest();
    tapOver("FullCardBox", FullCardBox::Continue);
    EXPECT_TRUE(game.layer("Mall"));
}

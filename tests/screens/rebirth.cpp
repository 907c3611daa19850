/*
 * Plays the pages on which a card takes others as material, is reborn and rolls for skills. A test
 * names the card through the handler or openGrowth, opens the page, picks material from a list and
 * compares labels, boxes and the fields of the card itself. The tests use tap where they look at
 * the result at once, and game.tap with their own step or rest where the time before an answer
 * matters. Refusals are provoked through the network of the stage and have to be taken out of its
 * list again before the fixture ends.
 */
#include "names/texts/Rebirth.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "names/CardReincarnation.h"
#include "names/CardReincarnationMenu.h"
#include "names/CardReincarnationSkill.h"
#include "names/CardchangeMenu.h"
#include "names/Cardfront.h"
#include "names/TweleReborn.h"
#include "names/texts/Reborn.h"
#include "names/texts/Slot.h"
#include "tests/screens/PlayedPages.h"

#include <gmock/gmock.h>

// What becomes of a card that is reborn.
class Rebirth : public PlayedPages {
protected:
    Rebirth() { game.open("CardHouse"); }
    // Runs after the body of each test, so a refusal or fault that nobody expected fails it. Tests
    // that provoke a refusal empty the list with std::exchange first.
    ~Rebirth() override
    {
        EXPECT_THAT(game.network.refused, testing::IsEmpty());
        EXPECT_THAT(game.network.faults, testing::IsEmpty());
    }

    // Bound after the base has set up the game and before the constructor body opens CardHouse.
    // The reference does not own the handler.
    DB::ICardInfoHandler& cards = *DB::handler<DB::ICardInfoHandler>();
};

TEST_F(Rebirth, AnotherCardJoinsTheCaptainAndLeavesHim)
{
    const engine::RefPtr<DB::CardInfo> captain = cards.GetCaptainCard();
    // The number of rebirths is the number of open slots. With 2 rebirths, Slot[0] and Slot[1] are
    // open, Slot[open - 1] is the last of them, and Slot[2] only tells that it takes rebirth 3.
    // The test needs a captain who was reborn at least once.
    const int open = captain->changes;
    openPage(UI::PageCardEquipInfo);
    // The page takes its card from what was handed over, so this comes before it is opened.
    cards.handOver(UI::PageTweleReborn, captain->autoId);
    openPage(UI::PageTweleReborn);

    tap("TweleReborn", TweleReborn::Slot[open]);
    EXPECT_THAT(game.screens.lines, testing::Contains(DB::text(Texts::SlotNeedsRebirth, open + 1)));

    tap("TweleReborn", TweleReborn::Slot[open - 1]);
    // Taken before the tap, because the first row shows this card now and a card that has joined
    // is no longer recommended. The RefPtr keeps it at hand for the checks.
    const engine::RefPtr<DB::CardInfo> material = cards.getRecommendHeroCardByIndex(0);
    tapIn(row("CardchangeMenu", CardchangeMenu::Cards, 0), CardchangeMenu::Choose);
    game.screens.answer(UI::BoxYes); // he is precious
    game.rest();
    EXPECT_EQ(text(*game.layer("TweleReborn"), TweleReborn::Merged), DB::text(Texts::RebirthCards, 1));
    EXPECT_EQ(
        text(*game.layer("TweleReborn"), TweleReborn::Sum[0]), Base::format("(+%.f)", material->getPower()));
    // A card that has joined is marked as hidden, and the mark goes when he leaves the slot.
    EXPECT_TRUE(material->hidden);

    tap("TweleReborn", TweleReborn::Slot[open - 1]);
    // Opened from a filled slot, the lock button takes the card out and closes the pop-up. Opened
    // from the list of cards, it switches the lock and the pop-up stays.
    tap("Cardfront", Cardfront::LockButton);
    EXPECT_FALSE(game.layer("Cardfront"));
    EXPECT_EQ(text(*game.layer("TweleReborn"), TweleReborn::Merged), DB::text(Texts::RebirthCards, 0));
    EXPECT_TRUE(game.layer("TweleReborn")->getControllById(TweleReborn::Empty[open - 1])->visible());
    EXPECT_FALSE(material->hidden);

    // Asks the handler directly instead of tapping, so the page has to follow an answer to a
    // request that it did not make.
    cards.requestTweleRebornMaterial(captain->autoId, material->autoId, 1); // answered after the way back
    game.rest();
    EXPECT_EQ(text(*game.layer("TweleReborn"), TweleReborn::Merged), DB::text(Texts::RebirthCards, 1));

    tap("TweleReborn", TweleReborn::Back);
    EXPECT_TRUE(game.layer("CardEquipInfo"));
}

TEST_F(Rebirth, WhoeverJoinsTakesThePlaceThatHeWasAskedFor)
{
    const engine::RefPtr<DB::CardInfo> captain = cards.GetCaptainCard();
    // Places count from 1 and slots from 0: place 2 is Slot[1]. Slot[0], tapped later, is another
    // slot only if the captain was reborn more than once.
    const int place = captain->changes;
    UI::openGrowth(UI::PageTweleReborn, captain->autoId);
    game.rest();
    tap("TweleReborn", TweleReborn::Slot[place - 1]);
    const engine::RefPtr<DB::CardInfo> material = cards.getRecommendHeroCardByIndex(0);
    game.tap(*row("CardchangeMenu", CardchangeMenu::Cards, 0).getControllById(CardchangeMenu::Choose));
    game.screens.answer(UI::BoxYes);
    // One step sends the request but leaves the answer open, so that the page can turn to another
    // slot in the meantime.
    game.step();
    // He chooses for another one before the answer comes.
    game.tap("CardchangeMenu", CardchangeMenu::Back);
    game.pass(1);
    game.tap("TweleReborn", TweleReborn::Slot[0]);
    game.pass(1);
    game.rest();
    ASSERT_TRUE(game.layer("CardchangeMenu"));
    EXPECT_NE(cards.getRecommendHeroCardByIndex(0), material.get());
    // The answer has to go by the place of its own request. Were it to go by the slot tapped last,
    // the material would land in place 1.
    EXPECT_EQ(material->rebirthIndex, place);
    tap("CardchangeMenu", CardchangeMenu::Back);
    EXPECT_FALSE(game.layer("TweleReborn")->getControllById(TweleReborn::Empty[place - 1])->visible());
}

// In the pop-up that the list itself opens.
TEST_F(Rebirth, WhoeverIsLockedIsOfferedToNoOtherCard)
{
    const engine::RefPtr<DB::CardInfo> captain = cards.GetCaptainCard();
    openPage(UI::PageCardEquipInfo);
    cards.handOver(UI::PageTweleReborn, captain->autoId);
    openPage(UI::PageTweleReborn);
    tap("TweleReborn", TweleReborn::Slot[captain->changes - 1]);
    // Reads the row anew at each call, since locking fills the list again and the first row may
    // then hold another card.
    const auto first = [this] {
        return text(row("CardchangeMenu", CardchangeMenu::Cards, 0), CardchangeMenu::Power);
    };
    const std::string strongest = first();
    tapIn(row("CardchangeMenu", CardchangeMenu::Cards, 0), CardchangeMenu::Portrait);
    tap("Cardfront", Cardfront::LockButton);
    // Holds as long as the two strongest cards do not show the same power. The second tap reaches
    // the same pop-up and brings the card back to the top.
    EXPECT_NE(first(), strongest);
    tap("Cardfront", Cardfront::LockButton);
    EXPECT_EQ(first(), strongest);
}

TEST_F(Rebirth, ACardTakesTwoOthersAndIsReborn)
{
    constexpr unsigned ready = 1002015;
    const engine::RefPtr<DB::CardInfo> card = cards.onGetCardInfoByBaseId(ready);
    // The page shows the card that is set as target, so the target has to be set before it opens.
    cards.setTargetRebornCardGuid(card->autoId);
    openPage(UI::PageCardReincarnation);
    tap("CardReincarnation", CardReincarnation::Slot[0]);
    // Whoever is locked while he is looked at is kept.
    tapIn(row("CardReincarnationMenu", CardReincarnationMenu::Cards, 0), CardReincarnationMenu::Portrait);
    const auto offered = [this] {
        return game.layer("CardReincarnationMenu")->GetTableViewCellsNumber(CardReincarnationMenu::Cards);
    };
    // Counted while the first card is still unlocked. Locking takes one row away, and it is
    // unlocked again below so that the same row can be chosen as material.
    const int all = offered();
    tap("Cardfront", Cardfront::LockButton);
    EXPECT_EQ(offered(), all - 1);
    tap("Cardfront", Cardfront::LockButton);
    tap("Cardfront", Cardfront::Close);
    tapIn(row("CardReincarnationMenu", CardReincarnationMenu::Cards, 0), CardReincarnationMenu::Choose);
    tap("CardReincarnation", CardReincarnation::Slot[2]); // is not needed yet
    ASSERT_TRUE(game.layer("CardReincarnation"));

    const double before = card->getAttack();
    const unsigned count = cards.getAllCardsCount();
    // Remembered before the raise, to see afterwards that the picture of the material is back
    // where it stood.
    const engine::Point home =
        game.layer("CardReincarnation")->getControllById(CardReincarnation::Material[0])->position();
    game.network.set("info.gold", 0);
    tap("CardReincarnation", CardReincarnation::Raise);
    EXPECT_EQ(game.screens.boxes.size(), 1u); // where there is more gold
    game.network.set("info.gold", 10000);
    // Holds for the next request only: the first raise is refused, and the second one goes through
    // without a reset.
    game.network.refusal = 5;
    const auto raise = [this] {
        game.tap("CardReincarnation", CardReincarnation::Raise);
        game.screens.answer(UI::BoxYes); // the materials have levels
    };
    raise();
    game.rest();
    EXPECT_EQ(std::exchange(game.network.refused, {}).size(), 1u);
    raise(); // may try again
    // Comes while the raise before it is unanswered and must not send another. One rebirth and two
    // cards fewer show below that it was paid for once.
    game.tap("CardReincarnation", CardReincarnation::Raise); // pays once
    game.rest();
    game.rest();
    EXPECT_EQ(card->changes, 1);
    EXPECT_GT(card->getAttack(), before);
    EXPECT_EQ(cards.getAllCardsCount(), count - 2);
    const UI::LayerBase& page = *game.layer("CardReincarnation");
    EXPECT_EQ(page.getControllById(CardReincarnation::Material[0])->position(), home);
    EXPECT_TRUE(page.getButtonById(CardReincarnation::Raise)->getCtrlIsEnable());

    // The next time it takes a higher level.
    tap("CardReincarnation", CardReincarnation::WhyNot);
    ASSERT_FALSE(game.screens.boxes.empty());
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::RebirthNeedsLevel, 2, 20));
    game.screens.answer(UI::BoxOk);
    game.rest();
    EXPECT_TRUE(game.layer("CardStrength"));
}

TEST_F(Rebirth, BeyondHisQualityAHeroHasToRiseFirst)
{
    constexpr unsigned reborn = 5; // as often as his quality allows
    // Tries the rebirth of a card whose quality allows no more. Who can still rise gets a box that
    // leads to CardAdvance; who has reached the most rebirths is only told so in a line.
    const auto tryAgain = [this](unsigned card) {
        UI::openGrowth(UI::PageCardReincarnation, card);
        game.rest();
        tap("CardReincarnation", CardReincarnation::QualityFull);
    };
    tryAgain(reborn);
    ASSERT_FALSE(game.screens.boxes.empty());
    game.screens.answer(UI::BoxOk);
    game.rest();
    EXPECT_TRUE(game.layer("CardAdvance"));

    const unsigned captain = cards.GetCaptainCard()->autoId;
    // The captain's rebirths are set on the side of the network, under a key such as
    // cards.7.changes for the id 7, and the page is opened anew after that.
    game.network.set("cards." + std::to_string(captain) + ".changes", DB::mostRebirths);
    tryAgain(captain);
    EXPECT_EQ(lastLine(), DB::text(Texts::RebirthComplete));
}

TEST_F(Rebirth, HeroesRollForSkillsAndKeepThem)
{
    // Fight cards count from 1 and the places on the page from 0, so the captain is Place[0] and
    // the other hero, card 3, is Place[2].
    const engine::RefPtr<DB::HeroCardInfo> captain = cards.GetFightCard(1), other = cards.GetFightCard(3);
    // Opened first so that it lies below the page for skills, and Back at the end leads to it.
    openPage(UI::PageCardReincarnation);
    openPage(UI::PageCardReincarnationSkill);
    tap("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    // A copy, because the next roll replaces the temporary skills. Refresh only fills these; Save
    // makes them the hero's own.
    const std::vector<unsigned> rolled = captain->tempRebornSkills;
    ASSERT_EQ(rolled.size(), 3u);
    tap("CardReincarnationSkill", CardReincarnationSkill::Save);
    EXPECT_EQ(captain->rebornSkills, rolled);
    EXPECT_TRUE(
        game.layer("CardReincarnationSkill")->getControllById(CardReincarnationSkill::Active[0])->visible());

    game.network.refusal = 5; // after which another hero can be chosen
    tap("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    EXPECT_EQ(std::exchange(game.network.refused, {}).size(), 1u);

    // Another hero has rolled the captain's skills: he is asked before they are lost.
    tap("CardReincarnationSkill", CardReincarnationSkill::Place[2]);
    tap("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    // Written over his own roll, so that both heroes surely have the same skills and the question
    // does not hang on chance. Until it is answered, nothing is rolled.
    other->tempRebornSkills = rolled;
    tap("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    ASSERT_FALSE(game.screens.boxes.empty());
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::RebornSkillsSameAsk));
    EXPECT_EQ(other->tempRebornSkills, rolled);

    // And the captain before he parts from whoever has the same.
    other->rebornSkills = rolled;
    tap("CardReincarnationSkill", CardReincarnationSkill::Place[0]);
    tap("CardReincarnationSkill", CardReincarnationSkill::Refresh);
    tap("CardReincarnationSkill", CardReincarnationSkill::Save);
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::RebornSkillsKeepAsk));
    EXPECT_EQ(captain->rebornSkills, rolled);
    // Copied while the question is still open, so that the last comparison does not depend on what
    // saving does to the temporary skills.
    const std::vector<unsigned> next = captain->tempRebornSkills;
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_EQ(captain->rebornSkills, next);
    tap("CardReincarnationSkill", CardReincarnationSkill::Back);
    EXPECT_TRUE(game.layer("CardReincarnation"));
}

/*
 * Leads the player to a page from a named destination or a battle. goTo first tests the conditions
 * of level and victory, then prepares the handlers that some pages need and opens the page. The
 * battle functions skip those tests: they hand a visit to the duplication handler and then open
 * the map.
 */
#include "game/GameLogic/gates/Destinations.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/UILayer/LayerBase.h"
#include "game/base/Screens.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/texts/Abyss.h"
#include "names/texts/Arena.h"
#include "names/texts/Need.h"
#include "names/texts/Trial.h"
#include "names/texts/War.h"

#include <algorithm>

namespace UI {

// Destinations that need a level, with the text for a player who lacks it. Both goTo and levelFor
// read this table, so a level changed here changes in both.
constexpr struct {
    Destination place;
    unsigned level, text;
} gates[] = {
    { Destination::Arena, 20, Texts::ArenaNeedLevel },
    { Destination::Abyss, 23, Texts::AbyssNeedLevel },
    { Destination::Atlas, 27, Texts::NeedPlayerLevel },
    { Destination::HeroTrial, 30, Texts::TrialNeedLevel },
    { Destination::CampWar, 34, Texts::WarNeedLevel },
};

constexpr unsigned turbanAltar = 110; // stands before the first rebirth and the special battles

// HeroTrial gives 30, while Quests has no row and gives 0. Rebirth gives 0 too, though goTo also
// wants a battle won for it: that condition is not a level.
unsigned levelFor(Destination place)
{
    const auto* gate = std::ranges::find(gates, place, [](const auto& each) { return each.place; });
    return gate == std::end(gates) ? 0 : gate->level;
}

static void goToCampaign(int difficulty)
{
    // The difficulty is set before the page opens, since showUI gets no word of it.
    DB::handler<DB::IDuplicationHandler>()->onSetOpenScriptDiff(difficulty);
    LayerBase::showUI(PageScriptCopy);
}

static void goToLineUp()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    // Place 1 is selected whatever was selected before; the animation is set only while no card
    // stands there.
    cards->SetCurSelectedFightCardPlace(1);
    if (!cards->GetFightCard(1))
        cards->setisAnimationMainButtonid(1);
    LayerBase::showUI(PageCardEquipInfo);
}

static void goToRebirth()
{
    // Works on the card in fight place 1, unlike enchanting below, which takes the card at index 0
    // of the player's cards.
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const DB::CardInfo* first = cards->GetFightCard(1);
    if (!first)
        return goToLineUp(); // somebody has to stand there first
    openGrowth(PageCardReincarnation, first->autoId);
}

static void goToEnchanting()
{
    const DB::CardInfo* first = DB::handler<DB::ICardInfoHandler>()->getCardInfoByIndex(0);
    if (!first)
        return goToLineUp();
    // The card is named to the handler first, as the page is opened without an argument.
    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(first->autoId);
    LayerBase::showUI(PageCardDiscipline);
}

static void goToArena()
{
    // Asks only while the arena data are missing. The page opens in either case, right after the
    // request.
    if (!DB::handler<DB::IPlayerInfoHandler>()->hasArenaData())
        DB::handler<DB::IArenaHandler>()->requestMyArenaInfo();
    LayerBase::showUI(PageArena);
}

void goTo(Destination place)
{
    // For Arena, hasLevel gets 20 and its text; if it fails, nothing is prepared and no page
    // opens. Destinations without a row pass straight through.
    for (const auto& gate : gates)
        if (gate.place == place && !hasLevel(gate.level, gate.text))
            return;
    if ((place == Destination::Rebirth || place == Destination::SpecialBattles) && !hasWon(turbanAltar))
        return;
    // There is no default, so that a compiler can warn when a new destination has no case.
    switch (place) {
    case Destination::None:
        return;
    case Destination::Campaign:
        return goToCampaign(1);
    case Destination::EliteCampaign:
        return goToCampaign(DB::eliteDifficulty);
    case Destination::SpecialBattles:
        return LayerBase::showUI(PageCopyBoss);
    case Destination::LineUp:
        return goToLineUp();
    case Destination::StrengthenCards:
        return openGrowth(PageCardStrength);
    case Destination::RaiseStars:
        return openGrowth(PageCardEvolution);
    case Destination::StarStones:
        // Requested before the page opens, each time the player comes this way.
        DB::handler<DB::CardEvolutionHandler>()->requestStarStoneList();
        return openGrowth(PageCardStarStone);
    case Destination::AdvanceCards:
        return openGrowth(PageCardAdvance);
    case Destination::Rebirth:
        return goToRebirth();
    case Destination::MergeCards:
        return openGrowth(PageTweleReborn);
    case Destination::Enchant:
        return goToEnchanting();
    case Destination::Equipment:
        return LayerBase::showUI(PageEquiphouse);
    case Destination::MakeEquipment:
        return LayerBase::showUI(PageEquipcompose);
    case Destination::Quests:
        return LayerBase::showUI(PageNewTask);
    case Destination::Chests:
        // Chests and Recharge share the mall page; the second argument tells them apart.
        return LayerBase::showUI(PageMall, MallChests);
    case Destination::Recharge:
        return LayerBase::showUI(PageMall, MallTopUps);
    case Destination::Atlas:
        return LayerBase::showLayer("Chanbai");
    case Destination::Arena:
        return goToArena();
    case Destination::Abyss:
        return LayerBase::showUI(PageAbyssUnderGround);
    case Destination::HeroTrial:
        return LayerBase::showUI(PageHeroChallenge);
    case Destination::CampWar:
        return LayerBase::showUI(PageWarField);
    }
}

// --- Battles ----------------------------------------------------------------------------------------------

// The last story of a difficulty stands for those that follow it, but for some with a place of their own.
static unsigned char storyOf(unsigned char act, int difficulty)
{
    constexpr unsigned char last = 5, own[] = { 30, 35, 40, 45 };
    const bool isOwn = difficulty == DB::eliteDifficulty || std::ranges::find(own, act) != std::end(own);
    // Off the elite difficulty, act 10 or 25 becomes 5, while 12 stays 12 and 30 stays because it
    // is listed. On the elite difficulty 10 stays 10.
    return act % last == 0 && !isOwn ? last : act;
}

// The visit is handed over before the map opens, so that the handler already knows the story by
// then.
static void visitStory(const DB::StoryVisit& visit, int hint)
{
    DB::handler<DB::IDuplicationHandler>()->visitStory(visit);
    LayerBase::showUI(PageCopyMain, hint);
}

void showBattle(unsigned act, unsigned chapter, unsigned battle)
{
    const auto story = static_cast<unsigned char>(act);
    // The row is found by the act as given, and only the visit gets the story that stands for it.
    // An act without a row does nothing: no visit and no page.
    if (const auto row = PlayConfigDataBase::find(story))
        visitStory({ .difficulty = row.difficulty(),
                       .story = storyOf(story, row.difficulty()),
                       .wanted = { 1, chapter, battle } },
            0);
}

void showMaterialBattles(int hint)
{
    // Only the difficulty is given; story and wanted battle keep the defaults of StoryVisit.
    visitStory({ .difficulty = DB::eliteDifficulty }, hint);
}

} // namespace UI

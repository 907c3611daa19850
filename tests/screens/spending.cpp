/*
 * Plays at random on the pages that use up cards and equipment, and checks the server's record
 * against what was on the screen and what the game holds. The habits table lists chains of taps;
 * Spender::wander() picks one that is possible, and tap() does each step: it notes the pictures in
 * view, copies the record, taps, answers questions, restores a broken line and compares. The
 * choices come from a seeded generator, and way_ is printed with a failure to show how he got
 * there. The tests differ in seed, pages, number of steps and whether answers get lost.
 */
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UIManager/Controls.h"
#include "names/CardAdvance.h"
#include "names/CardEquipInfo.h"
#include "names/CardHouse.h"
#include "names/CardReincarnation.h"
#include "names/CardResolveMenu.h"
#include "names/CardStrength.h"
#include "names/CardStrengthenMenu.h"
#include "names/CardchangeMenu.h"
#include "names/Cardfront.h"
#include "names/Decomposition.h"
#include "names/Equip.h"
#include "names/EquipResolveMenu.h"
#include "names/Equipcompose.h"
#include "names/Equiphouse.h"
#include "names/FormulaMaterialExchange.h"
#include "names/Formulachange.h"
#include "names/TweleReborn.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/Sight.h"
#include "tests/standins/SameLuck.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

namespace {

// One step of a habit: a button given by the name of its layer and its id. In a list the same
// button may stand in several rows; find() returns them all and row_ chooses one.
struct Tap {
    const char* layer;
    UI::ControlId button;
};
// tap() deals with this before it looks for a button. It cannot be the first step of a habit,
// since wander() uses find() on that step to learn whether the habit is possible.
constexpr UI::ControlId scroll = 0; // no button: he moves the list to its end

// What players do on these pages, each from the page where it begins. In lists
// they come back to the same row.
const std::vector<Tap> habits[] = {
    { { "CardHouse", CardHouse::Strengthen } },
    { { "CardHouse", CardHouse::Rebirth } },
    { { "CardHouse", CardHouse::Resolve } },
    { { "CardHouse", CardHouse::Portrait }, { "Cardfront", Cardfront::Merge } },
    { { "CardStrength", CardStrength::Target }, { "CardchangeMenu", CardchangeMenu::Choose } },
    { { "CardStrength", CardStrength::Slot[0] }, { "CardStrengthenMenu", CardStrengthenMenu::Choose },
        { "CardStrengthenMenu", CardStrengthenMenu::Confirm } },
    { { "CardStrength", CardStrength::Slot[0] }, { "CardStrengthenMenu", CardStrengthenMenu::Portrait },
        { "Cardfront", Cardfront::Advance } },
    { { "CardStrength", CardStrength::Slot[0] }, { "CardStrengthenMenu", CardStrengthenMenu::Portrait },
        { "Cardfront", Cardfront::Merge } },
    { { "CardStrength", CardStrength::Strengthen } },
    { { "CardStrength", CardStrength::Back } },
    { { "CardAdvance", CardAdvance::Raise } },
    { { "CardAdvance", CardAdvance::Back } },
    { { "CardReincarnation", CardReincarnation::Raise } },
    { { "CardReincarnation", CardReincarnation::WhyNot } },
    { { "CardReincarnation", CardReincarnation::Back } },
    { { "CardResolveMenu", CardResolveMenu::Choose } },
    { { "CardResolveMenu", CardResolveMenu::Resolve } },
    { { "CardResolveMenu", CardResolveMenu::Back } },
    { { "TweleReborn", TweleReborn::Change }, { "CardchangeMenu", CardchangeMenu::Choose } },
    { { "TweleReborn", TweleReborn::Slot[0] }, { "CardchangeMenu", CardchangeMenu::Choose } },
    { { "TweleReborn", TweleReborn::Back } },
    { { "CardEquipInfo", CardEquipInfo::Strengthen } },
    { { "CardEquipInfo", CardEquipInfo::Slot[0] }, { "Equip", Equip::Close } },
    { { "CardEquipInfo", CardEquipInfo::Slot[0] }, { "Equip", Equip::Strengthen },
        { "Equip", Equip::Close } },

    { { "Equiphouse", Equiphouse::Portrait }, { "Equip", Equip::Strengthen }, { "Equip", Equip::Close } },
    { { "Equiphouse", Equiphouse::Resolve }, { "Decomposition", Decomposition::Resolve } },
    { { "Equiphouse", Equiphouse::ResolveMany } },
    { { "EquipResolveMenu", EquipResolveMenu::Choose } },
    { { "EquipResolveMenu", EquipResolveMenu::Resolve } },
    { { "EquipResolveMenu", EquipResolveMenu::Portrait }, { "Equip", Equip::Strengthen },
        { "Equip", Equip::Close } },
    { { "EquipResolveMenu", EquipResolveMenu::Back } },
    { { "Equipcompose", Equipcompose::ChangeFormula }, { "Formulachange", Formulachange::Choose } },
    { { "Equipcompose", Equipcompose::Slot[0] },
        { "FormulaMaterialExchange", FormulaMaterialExchange::Choose },
        { "FormulaMaterialExchange", FormulaMaterialExchange::Confirm } },
    { { "Equipcompose", Equipcompose::Slot[0] },
        { "FormulaMaterialExchange", FormulaMaterialExchange::Details }, { "Equip", Equip::Strengthen },
        { "Equip", Equip::Close } },
    { { "Equipcompose", Equipcompose::Slot[0] }, { "FormulaMaterialExchange", scroll },
        { "FormulaMaterialExchange", FormulaMaterialExchange::Choose },
        { "FormulaMaterialExchange", FormulaMaterialExchange::Confirm } },
    { { "Equipcompose", Equipcompose::Compose } },
    { { "Equipcompose", Equipcompose::Back } },
};

// What a page says that it will give.
const struct {
    // The tap after which the promise is due; Spender::tap() compares both layer and button with
    // it.
    Tap tap;
    // Reads the amount off the page before the tap. The text goes through std::stoi, so it has to
    // begin with a number or an exception is thrown.
    std::string (*says)(const UI::LayerBase& page);
    const char* path; // in the server's record
} promises[] = {
    { { "CardResolveMenu", CardResolveMenu::Resolve },
        [](const UI::LayerBase& page) {
            return page.getMultiLabelById(CardResolveMenu::Elements)->getContent();
        },
        "more.element" },
    { { "Decomposition", Decomposition::Resolve },
        [](const UI::LayerBase& page) { return page.getLabelById(Decomposition::Essence)->getContent(); },
        "more.essence" },
};

// Goes through the pages that use up cards and pieces, and compares what he saw
// with the server's record.
class Spender {
public:
    // Now and then he goes to another of these pages, wherever he is.
    Spender(unsigned seed, std::vector<int> places)
        : random_(seed)
        , places_(std::move(places))
    {
        // game is already built here, as members are constructed before this body runs.
        // fewHeroes() has to come before the first page is opened, because it enters the game anew
        // with changed cards.
        useSameLuck(seed);
        engine::window().setFrameSize(160, 240); // nobody looks
        fewHeroes();
        game.open("CenterMenu");
        // He starts at the first place, so the list must not be empty. It is read from places_
        // because the parameter has been moved from.
        leaveFor(places_.front());
    }

    // With 0 the line holds, and tap() then does not call one(), which would divide by zero.
    std::size_t loses = 0; // one answer in so many is lost, with the line

    // Of what can be done on a page he does next what he has done least.
    void wander(int steps)
    {
        // Stops at the first failure, as later steps would mostly report its consequences.
        // Changing the page uses up a step too.
        while (steps-- > 0 && !testing::Test::HasFailure()) {
            std::vector<std::size_t> possible;
            // A habit is possible when its first button is in reach now; the later buttons may
            // appear only after the earlier taps.
            for (std::size_t i = 0; i < std::size(habits); ++i)
                if (!find(habits[i].front()).empty())
                    possible.push_back(i);
            // With nothing to do here, and otherwise one time in ten, he goes to a random place,
            // which may be the one where he is.
            if (possible.empty() || one(10) == 0) {
                leaveFor(places_[one(places_.size())]);
                continue;
            }
            // The row changes only about every sixth time, so that he mostly comes back to the one
            // he used before. It can be 0 to 3.
            if (one(6) == 0)
                row_ = one(4);
            // min_element returns the first of equals, so the shuffle leaves ties to chance. With
            // counts 2, 0 and 0 it takes whichever of the last two now comes first.
            std::ranges::shuffle(possible, random_);
            const std::size_t next =
                *std::ranges::min_element(possible, {}, [this](auto i) { return done_[i]; });
            // Counted before it is tried, so a habit that breaks off halfway also gives way to the
            // others.
            ++done_[next];
            // A missing button ends the habit, and the next step goes on from whatever page is
            // open then.
            for (const Tap& each : habits[next])
                if (!tap(each))
                    break;
        }
    }

private:
    // The line-up, and six of a kind who could rise if they had the level.
    void fewHeroes()
    {
        // Cards with the id 1000002 become 1001002, whatever their place. Of the others, those
        // with place 0 are removed and the rest stay as they are.
        constexpr unsigned zhangFei = 1000002, nextGrade = 1000;
        Json::Value& cards = (*game.network.session.player)["cards"];
        // getMemberNames() returns its own list, so members may be removed while the loop runs.
        for (const std::string& id : cards.getMemberNames())
            if (cards[id]["id"].asUInt() == zhangFei)
                cards[id]["id"] = zhangFei + nextGrade;
            else if (cards[id]["place"].asUInt() == 0)
                cards.removeMember(id);
        // The cards were changed in the session's record only. The handlers leave and enter the
        // game and the network enters anew, so that the game starts from the same cards that
        // compareGame() will find in the record.
        DB::DBHandlerManager::getInstance()->onExitGame();
        DB::DBHandlerManager::getInstance()->onEnterGame(false);
        game.network.enter("emperor");
    }

    // Gives 0 to of - 1; of must not be 0.
    std::size_t one(std::size_t of) { return random_() % of; }

    // The points of all buttons in reach that match the tap, several if a list repeats the button
    // in its rows. Empty when there is none.
    static std::vector<engine::Point> find(const Tap& tap)
    {
        std::vector<engine::Point> points;
        for (const sight::Button& button : sight::buttons())
            if (button.layer->layerName() == tap.layer && button.id == tap.button)
                points.push_back(button.point);
        return points;
    }

    void leaveFor(int page)
    {
        way_ += "page " + std::to_string(page) + ", ";
        UI::LayerBase::showUI(page);
        game.rest();
    }

    // Does one step and checks what came of it. False if the button is not there or a check has
    // failed, which ends the habit.
    bool tap(const Tap& tap)
    {
        // Nothing is compared after moving a list. The pictures that came into view are gathered
        // by look() at the next tap.
        if (tap.button == scroll) {
            for (int i = 0; i < 3; ++i) {
                game.drag({ 320, 700 }, { 320, 250 });
                game.rest();
            }
            return true;
        }
        const auto points = find(tap);
        if (points.empty())
            return false;
        // Has to come before the tap, which may change the page and take away the very pictures
        // that are asked for later.
        look();
        way_ += std::string(tap.layer) + ' ' + std::to_string(tap.button) + ", ";
        practice::Player& player = *game.network.session.player;
        // A copy, because player refers to the live record, which changes with the tap.
        const Json::Value before = player.state;
        std::map<const char*, std::int64_t> promised;
        // The sum to be reached is worked out beforehand: with 30 in the record and 12 on the
        // page, 42 must be there afterwards. The keys are compared as pointers, which is enough
        // since the map is only walked through.
        for (const auto& promise : promises)
            if (promise.tap.layer == std::string(tap.layer) && promise.tap.button == tap.button)
                promised[promise.path] =
                    player.number(promise.path) + std::stoi(promise.says(*game.layer(tap.layer)));
        // Set anew for each tap, so a loss that was planned but did not happen is not carried over
        // to the next one.
        game.network.breaksAfter = loses > 0 && one(loses) == 0 ? "any" : "";
        // Calls the tap by point of the stage class; the GameStage one takes a layer and a button.
        // Row 3 in a list of two rows gives 3 % 2 = 1, the second.
        game.TestStage::tap(points[row_ % points.size()]);
        game.rest();
        // An answer may bring up another question, so this goes on until no box is left. He takes
        // OK where the box offers it and Yes otherwise.
        while (!game.screens.boxes.empty()) {
            const UI::Question question = game.screens.boxes.back();
            game.screens.answer(question.buttons & UI::BoxOk ? UI::BoxOk : UI::BoxYes);
            game.screens.boxes.clear();
            game.rest();
        }
        // The record may already hold what the game was not told. The line must be back and
        // everything at rest before the two are compared.
        if (game.network.isBroken) {
            way_ += "lost, ";
            game.network.restoreLine();
            game.rest();
        }
        compare(before, player.state);
        compareGame(player.state);
        // Holds after a lost answer as well, since the number is read from the record and not from
        // the page.
        for (const auto& [path, number] : promised)
            EXPECT_EQ(player.number(path), number) << way_;
        return !testing::Test::HasFailure();
    }

    // Pieces wherever they lie, by their kind.
    using Things = std::map<unsigned, int>;
    // Three in the bag and one worn give 4, so putting a piece on or taking it off is neither loss
    // nor gain.
    static Things piecesOf(const Json::Value& player)
    {
        Things pieces;
        for (const std::string& id : player["bag"].getMemberNames())
            pieces[static_cast<unsigned>(std::stoul(id))] += player["bag"][id].asInt();
        for (const Json::Value& piece : player["worn"])
            ++pieces[piece["equipId"].asUInt()];
        return pieces;
    }
    // Compares the record before and after a tap: no request was refused or faulty, what is gone
    // had been in view, and a loss has brought some gain.
    void compare(const Json::Value& before, const Json::Value& after)
    {
        EXPECT_THAT(game.network.refused, testing::IsEmpty()) << way_;
        EXPECT_THAT(game.network.faults, testing::IsEmpty()) << way_;
        bool isSpent = false, isGained = after["more"] != before["more"];
        for (const std::string& id : before["cards"].getMemberNames()) {
            const Json::Value &card = before["cards"][id], &now = after["cards"][id];
            isSpent |= now.isNull();
            // A card that is still there counts as gain if its id, exp or changes differ.
            isGained |= !now.isNull()
                && (now["id"] != card["id"] || now["exp"] != card["exp"]
                    || now["changes"] != card["changes"]);
            if (now.isNull())
                expectSeen(CardBaseDataBase::find(card["id"].asUInt()).smallPicture());
        }
        // Kinds are struck off once compared, so what remains in left is new. From two of kind 5
        // to one of 5 and one of 9: 5 is spent, and 9 remains and counts as gain. For a kind that
        // is gone left[id] gives 0.
        Things left = piecesOf(after);
        for (const auto& [id, count] : piecesOf(before)) {
            isSpent |= left[id] < count;
            isGained |= left[id] > count;
            if (left[id] < count)
                expectSeen(EquipDataBase::find(id).icon());
            left.erase(id);
        }
        isGained |= !left.empty();
        EXPECT_TRUE(isGained || !isSpent) << way_ << "and nothing came of it";
    }

    // What the game believes to be there.
    static std::map<unsigned, int> levelsOf(const Json::Value& player)
    {
        // Keyed by autoId, so that two cards of the same kind are not taken for one.
        std::map<unsigned, int> levels;
        for (const Json::Value& card : player["cards"])
            levels[card["autoId"].asUInt()] = card["level"].asInt();
        return levels;
    }
    void compareGame(const Json::Value& player)
    {
        // This list and the three below are read by index until null marks the end.
        auto* cards = DB::handler<DB::ICardInfoHandler>();
        std::map<unsigned, int> levels;
        for (unsigned i = 0; const DB::CardInfo* card = cards->getCardInfoByIndex(i); ++i)
            levels[card->autoId] = card->getLevel();
        EXPECT_EQ(levels, levelsOf(player)) << way_;
        // What the record keeps under bag and worn is spread over three lists here: pieces and
        // formulas, which have a count, and worn pieces, which count one each.
        auto* equips = DB::handler<DB::IBagEquipHandler>();
        Things pieces;
        for (unsigned i = 0; const DB::BagEquip* piece = equips->getBagEquipByIndex(i); ++i)
            pieces[piece->getBaseId()] += static_cast<int>(piece->count);
        for (unsigned i = 0; const DB::BagEquip* formula = equips->getBagFormluaByIndex(i); ++i)
            pieces[formula->getBaseId()] += static_cast<int>(formula->count);
        for (unsigned i = 0; const DB::BagEquip* piece = equips->getBagFightEquipmByIndex(i); ++i)
            ++pieces[piece->getBaseId()];
        EXPECT_EQ(pieces, piecesOf(player)) << way_;
    }

    using Look = std::tuple<const void*, float, float>;
    // One texture can hold many pictures, so the corner of the area is needed to tell them apart.
    // The texture's address is only compared, never followed.
    static Look lookOf(const engine::Picture& picture)
    {
        return { picture.texture.get(), picture.area.x, picture.area.y };
    }

    // All pictures that the player has had in view since he came to the page, by
    // the layer that showed them.
    void look()
    {
        // Pictures are forgotten only when the page number changes, so until then those noted at
        // earlier taps still count.
        const int page = UI::UIMapInstance::shareInstance()->getUIByPos(0);
        if (std::exchange(page_, page) != page)
            seen_.clear();
        const auto layers = sight::layersInReach();
        // Whatever the layers in reach show is filed under the name of the last one, and
        // expectSeen() looks under the same name after the tap.
        place_ = layers.back()->layerName();
        for (const UI::LayerBase* layer : layers)
            sight::visit(
                *layer, { 0, 0, 640, 960 }, [this](const engine::Node& node, const engine::Rect& part) {
                    // A sprite counts once its middle lies within the part in view; one that shows
                    // only its edge does not.
                    const auto* sprite = dynamic_cast<const engine::Sprite*>(&node);
                    const engine::Point middle{ node.size().width / 2, node.size().height / 2 };
                    if (sprite && part.contains(node.toStage(middle)))
                        seen_[place_].insert(lookOf(sprite->picture()));
                });
    }

    // Builds the icon from the table's picture and looks for its sprites among those noted before
    // the tap; one match is enough. This relies on both using the same texture object, since
    // lookOf() takes its address.
    void expectSeen(const TablePicture& picture)
    {
        bool isSeen = false;
        const auto node = IconParts::spriteOf(picture);
        sight::visit(*node, {}, [&](const engine::Node& part, const engine::Rect&) {
            if (const auto* sprite = dynamic_cast<const engine::Sprite*>(&part))
                isSeen |= seen_[place_].contains(lookOf(sprite->picture()));
        });
        EXPECT_TRUE(isSeen) << way_ << "and what was not in view is gone: " << picture.path() << ' '
                            << picture.index;
    }

    GameStage game;
    std::mt19937 random_;
    std::vector<int> places_;
    std::map<std::size_t, int> done_; // by habit
    // Kept from page to page. It may be greater than the number of rows, so tap() reduces it to
    // those it finds.
    std::size_t row_ = 0;
    std::string way_; // what he has tapped
    int page_ = 0;
    std::string place_; // the layer that he taps on
    // Filled by look() before a tap and read by expectSeen() after it.
    std::map<std::string, std::set<Look>> seen_;
};

} // namespace

// Both ways once led to a loss.
TEST(Spending, TakesTheCardsThatWereInViewAndGivesWhatItPromised)
{
    // The order of the pages matters only for the first, where he begins; later ones are drawn at
    // random.
    Spender(8, { UI::PageCardHouse, UI::PageCardEquipInfo }).wander(40);
}

TEST(Spending, TakesThePiecesThatWereInViewAndGivesWhatItPromised)
{
    Spender(1, { UI::PageEquiphouse, UI::PageEquipcompose, UI::PageEquipResolveMenu, UI::PageCardEquipInfo })
        .wander(40);
}

TEST(Spending, GoesOnWithWhatIsLeftWhenAnswersAreLost)
{
    // Each seed gets a Spender of its own, so the second run does not start from what the first
    // has used up.
    for (const unsigned seed : { 7, 19 }) {
        Spender player(
            seed, { UI::PageCardHouse, UI::PageEquiphouse, UI::PageEquipcompose, UI::PageCardEquipInfo });
        // Set after construction, so entering the game and opening the first page happen on a
        // whole line. From here on one tap in two, on average, is set to lose its answer.
        player.loses = 2;
        player.wander(60);
    }
}

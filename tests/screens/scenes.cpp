/*
 * Checks scenes at two levels. The Scenes fixture builds a small scene of its own from a page and
 * a pop-up that write down their callbacks, to see who gets a touch and whether a screen can end
 * in the middle of a callback. The Pages tests play the real pages through a GameStage and switch
 * between them at awkward moments: before the first has opened, with a finger still down, or with
 * a pop-up waiting. Layers are mostly looked up by name again after such a change, since the old
 * ones may be gone.
 */
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UILayer/UILayerBase.h"
#include "game/base/ScreenPlace.h"
#include "names/BottomMenu.h"
#include "names/CenterMenu.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/PlayedLayer.h"
#include "tests/screens/Sight.h"

#include <gtest/gtest.h>

namespace {

constexpr UI::Id<UI::KsButtonControll> Button{ 1 }, RowButton{ 5 };
constexpr UI::Id<UI::KsCheckButton> Check{ 2 };
constexpr UI::Id<UI::KsTableView> List{ 3 };
constexpr UI::Id<UI::KsTableViewCell> Cell{ 4 };

// Writes down each callback with a number, and a test reads the notes with take, which also
// empties them. The notes are what triggers onEvent, so a test can act from inside any of these
// callbacks.
class TestPage : public PlayedLayer<UI::UILayerBase> {
public:
    int GetTableViewCellsNumber(UI::ControlId) override { return 5; }
    void FillTableViewCellData(UI::ControlId, UI::KsTableViewCell&, int row) override { note("fill", row); }
    void onLayerShow(engine::Object* first, engine::Object*) override { note("show", engine::intOf(first)); }
    void onLayerHide() override { note("hide", 0); }
    bool onTouchBegin(engine::Point place) override
    {
        note("touch", 0);
        return PlayedLayer::onTouchBegin(place);
    }
};
REGISTER_LAYER("TestPage", TestPage)

class TestBox : public PlayedLayer<UI::ModelLayerBase> { };
REGISTER_LAYER("TestBox", TestBox)

std::unique_ptr<ControllData> layer(const char* name, int z)
{
    // Page and pop-up share this layout, so their controls lie at the same places. Positions count
    // from the layer and not from the parent: the list, its cell and the button in the row all
    // begin at 20, 200. The list is 300 high with rows of 100, so about three of the five rows are
    // in view.
    Layout layout;
    layout.layer->name = name;
    layout.layer->claimsTouches = true;
    layout.layer->zOrder = static_cast<short>(z);
    layout.add<ButtonData>(ControlType::Button, Button, { 20, 20, 200, 80 });
    layout.add<CheckButtonData>(ControlType::CheckButton, Check, { 240, 20, 200, 80 });
    auto& list = layout.add<TableViewData>(ControlType::TableView, List, { 20, 200, 400, 300 });
    auto& cell =
        layout.add<TableViewCellData>(ControlType::TableViewCell, Cell, { 20, 200, 400, 100 }, &list);
    layout.add<ButtonData>(ControlType::Button, RowButton, { 20, 200, 200, 100 }, &cell);
    // The clone goes to the caller, while the layout itself ends here.
    return layout.layer->cloneControl();
}

struct Scenes : testing::Test {
    engine::TestStage stage;
    engine::RefPtr<UI::BaseScene> scene;

    Scenes() { open(); }

    // Also called after each round of the test that ends its screens, so it builds everything
    // anew. Both layers belong to the scene, but only TestPage is shown, with 7 as its argument.
    void open()
    {
        auto layout = std::make_shared<SceneData>();
        layout->children.push_back(layer("TestPage", 0));
        layout->children.push_back(layer("TestBox", 5));
        scene = engine::make<UI::BaseScene>("Played", layout);
        scene->initScene();
        stage.add(scene);
        scene->showUILayer("TestPage", 7, {});
        stage.step();
    }
    // Gives null if the layer is gone or is of another type, so callers look before they use it.
    template <class Layer> Layer* find(const char* name)
    {
        return dynamic_cast<Layer*>(scene->getLayerByName(name));
    }
};

TEST_F(Scenes, APopUpKeepsTouchesFromThePage)
{
    auto* page = find<TestPage>("TestPage");
    ASSERT_TRUE(page);
    // Only the first six characters count here, because notes about the filled rows may follow.
    EXPECT_EQ(page->take().substr(0, 6), "show 7");

    scene->fromUILayerEvent("TestBox", UI::LayerEventShow);
    stage.step();
    auto* box = find<TestBox>("TestBox");
    ASSERT_TRUE(box);
    // Hides the box's own check button, which lies right over the page's. The tap then meets no
    // control of the box, and still the page must not notice it.
    box->showCtrlById(Check, false);
    const engine::Point check = middleOf(*page->getControllById(Check));
    stage.tap(check);
    EXPECT_EQ(page->take(), "");
    stage.tap(middleOf(*box->getControllById(Button)));
    EXPECT_EQ(box->take(), "click 1");

    box->destroyMyself();
    // The box ends with the next step and not at once, so it is still shown here. After that step
    // the same tap reaches the page.
    EXPECT_TRUE(scene->layerIsShow("TestBox"));
    stage.step();
    EXPECT_FALSE(scene->getLayerByName("TestBox"));
    stage.tap(check);
    EXPECT_EQ(page->take(), "check 2");
}

// The sanitizer watches what is used after its end.
TEST_F(Scenes, AScreenMayEndAnythingInsideAnyCallback)
{
    // The inner lambda holds the id by value, as it runs after tapOn has returned, and it looks
    // the page up only when it is called.
    const auto tapOn = [&](UI::ControlId id) {
        return [this, id] {
            if (auto* page = find<TestPage>("TestPage"))
                stage.tap(middleOf(*page->getControllById(id)));
        };
    };
    const std::function<void()> occasions[] = {
        tapOn(Button),
        tapOn(Check),
        tapOn(RowButton),
        [this] {
            // Beside every control, as Check ends at 240 + 200 = 440, so the touch comes to the
            // page itself.
            stage.tap({ 600, 20 });
        },
        [this] { find<TestPage>("TestPage")->getTableViewById(List)->reloadData(); },
        [this] { scene->hideUILayer("TestPage"); },
    };
    const std::function<void(TestPage&)> ends[] = {
        [](TestPage& page) { page.hideLayer(); },
        [](TestPage& page) { page.GetParentScene()->unInitScene(); },
        [](TestPage& page) {
            for (const auto id : std::initializer_list<UI::ControlId>{ Button, Check, List })
                page.getControllById(id)->remove();
        },
    };
    // Six occasions with three ends each make 18 rounds, each on a fresh scene.
    for (const auto& occasion : occasions)
        for (const auto& end : ends) {
            auto* page = find<TestPage>("TestPage");
            ASSERT_TRUE(page);
            bool ended = false;
            // Set only now, so that what the page did while opening does not end it. The flag
            // shows that the callback really ran; without it a round in which nothing happened
            // would pass.
            page->onEvent = [&, page] {
                ended = true;
                end(*page);
            };
            occasion();
            stage.step();
            EXPECT_TRUE(ended);
            scene->remove();
            open();
            // Drops touches that the ended screen left behind, so that none reaches into the next
            // round.
            engine::touches().cancelAll();
        }
}

// Answers of the server open pages too: they may come while another page or its scene is still opening.
TEST(Pages, TheLastOneIsShownAlone)
{
    GameStage game;
    game.open("CenterMenu");
    const auto& pages = *UI::UIMapInstance::shareInstance();
    const auto pass = [](int frames) {
        for (; frames > 0; --frames)
            engine::application().step(1.0f / 30, false);
    };
    // Asks for the second page while the first may still be opening: with 0 frames both requests
    // fall into the same frame. Three frames later only the layers of the second may be left.
    const auto open = [&](int first, int second, int frames) {
        UI::LayerBase::showUI(first);
        pass(frames);
        UI::LayerBase::showUI(second);
        pass(3);
        std::vector<std::string> wanted = pages.getUI(second);
        // Sorted because getLayerShowed lists the layers of a page by name.
        std::ranges::sort(wanted);
        EXPECT_EQ(SceneManager::getInstance()->currentScene()->getLayerShowed(), wanted)
            << first << " " << second << " " << frames;
        EXPECT_EQ(pages.getUIByPos(0), second);
        // The way back leads elsewhere, and to no fight.
        EXPECT_NE(pages.getLastUI(), second);
        EXPECT_NE(pages.getLastUI(), UI::PagePVE);
    };
    // One that stays while it is hidden, two that slide in, one without bars, and one of another scene.
    constexpr int kinds[] = { UI::PageCenterMenu, UI::PageCardHouse, UI::PageCardStrength, UI::PageVip,
        UI::PageRoleChoose };
    for (const int first : kinds)
        for (const int second : kinds)
            for (int frames = 0; first != second && frames <= 3; ++frames)
                open(first, second, frames);
    // Every page, before and after others; but for the login, which lets none follow, one that hides its bar,
    // one that closes without a letter,
    // and one that lies over the scenes.
    std::vector<int> all;
    // Page numbers follow each other without a gap, so the first one without layers ends the list,
    // and a page added there is tried as well.
    for (int page = UI::PageRoleChoose; !pages.getUI(page).empty(); ++page)
        if (page != UI::PageFormulaMaterialExchange && page != UI::PageMailMenu && page != UI::PagePVPLoading)
            all.push_back(page);
    for (std::size_t i = 0; i < all.size(); ++i)
        for (int frames = 0; frames <= 3; ++frames)
            open(all[i], all[(7 * i + 5 * frames + 1) % all.size()], frames);
}

// Collects the controls of one type that the walk over the layer reaches. The pointers belong to
// the layer and must not be kept once it may have closed.
template <class Control> static std::vector<const Control*> shown(const UI::LayerBase& layer)
{
    std::vector<const Control*> found;
    sight::visit(layer, {}, [&found](const engine::Node& node, engine::Rect) {
        if (const auto* control = dynamic_cast<const Control*>(&node))
            found.push_back(control);
    });
    return found;
}

// Gives ids instead of pointers, because they are compared after the layer was left and opened
// again.
static std::vector<UI::ControlId> listsOn(const UI::LayerBase& layer)
{
    std::vector<UI::ControlId> lists;
    for (const auto* list : shown<UI::KsTableView>(layer))
        lists.push_back(list->getControlId());
    return lists;
}

// On a tab stands what belongs to it, also for whoever comes back to it from another page.
TEST(Pages, WhoeverComesBackFindsTheTabAsHeLeftIt)
{
    GameStage game;
    game.open("CenterMenu");
    const auto& pages = *UI::UIMapInstance::shareInstance();
    int played = 0;
    for (int page = UI::PageCenterMenu; !pages.getUI(page).empty(); ++page) {
        // But for those that open for one slot and for one player, and what lies over the scenes.
        if (page == UI::PageEquipchange || page == UI::PageOtherPlayer || page == UI::PagePVPLoading)
            continue;
        const std::string name = pages.getUI(page).front();
        const auto tabs = [&] { return shown<UI::KsTabList>(*game.layer(name)); };
        UI::LayerBase::showUI(page);
        game.rest();
        // The layer is checked first, as choosing a tab can lead away from it. Past the last tab,
        // getTabByIndex gives null and ends the loop.
        for (int tab = 0; game.layer(name) && !tabs().empty() && tabs()[0]->getTabByIndex(tab); ++tab) {
            game.layer(name)->tablistSelected({ tabs()[0]->getControlId() }, tab);
            game.rest();
            if (!game.layer(name))
                break; // it is the tab of another page
            // Noted before the page is left; coming back has to bring the same tab and the same
            // lists.
            const auto lists = listsOn(*game.layer(name));
            UI::LayerBase::showUI(UI::PageTask);
            game.rest();
            UI::LayerBase::leavePage();
            game.rest();
            ASSERT_TRUE(game.layer(name)) << name << " " << tab;
            EXPECT_EQ(tabs()[0]->getSelectedIndex(), tab) << name;
            EXPECT_EQ(listsOn(*game.layer(name)), lists) << name << " " << tab;
            ++played;
        }
    }
    // Guards against a loop that skips everything and so passes without having checked a tab.
    EXPECT_GT(played, 20);
}

// Whoever is taken out of the game comes to the login, and a fight that is paid for is fought.
TEST(Pages, WhatEndsOpensNothingInTheNextScene)
{
    const struct {
        int next;
        const char* shown;
        int page;
        const char* open; // what wants to show something more when it ends
    } cases[] = {
        { UI::PageLoginLayer, "loginLayer", UI::PageMall, "OpenBox" },
        { UI::PageLoginLayer, "loginLayer", UI::PageTask, "Task" },
        { UI::PageLoginLayer, "loginLayer", UI::PageCenterMenu, "InterceptEnd" },
        { UI::PageLoginLayer, "loginLayer", UI::PagePVE, "PVPend" },
        { UI::PagePVE, "PVE", UI::PageMall, "OpenBox" },
        { UI::PagePVE, "PVE", UI::PageTask, "Task" },
    };
    for (const auto& [next, shown, page, open] : cases) {
        // A stage for each case, so that no pop-up or message of one case is left for the next.
        GameStage game;
        game.open("CenterMenu");
        UI::LayerBase::showUI(page, UI::MallChests);
        game.rest();
        // Puts a chest, a gain of gold and a level-up in place before the layer opens, so that
        // there is something more to show when it ends.
        DB::handler<DB::IMallHandler>()->getBoxChestInfoByIndex(0);
        DB::handler<DB::ICommonGainHandler>()->setCommonGainDataGold(5);
        game.network.push("player.levelUp");
        game.open(open);
        ASSERT_TRUE(game.layer(open)) << open;
        UI::LayerBase::showUI(next);
        game.rest();
        EXPECT_TRUE(game.layer(shown)) << open;
    }
}

TEST(Pages, WhoeverIsTakenOutOfTheGameCannotTapHimselfBackIn)
{
    GameStage game;
    game.open("CenterMenu");
    for (const auto& [layer, button] :
        { std::pair<const char*, UI::ControlId>{ "CenterMenu", CenterMenu::Arena },
            { "BottomMenu", BottomMenu::Store } })
        for (int frames = 0; frames < 4; ++frames) {
            UI::LayerBase::showUI(UI::PageCenterMenu);
            game.rest();
            // Found anew in each round, since the login has taken the place of the layers in
            // between.
            const engine::Point point = middleOf(*game.layer(layer)->getControllById(button));
            game.press(point);
            UI::LayerBase::showUI(UI::PageLoginLayer);
            // The finger goes up 0 to 3 frames after the login was asked for, so the tap ends at
            // different moments of the change. The button below it must not open its page any
            // more.
            for (int frame = 0; frame < frames; ++frame)
                game.step();
            game.lift();
            game.rest();
            EXPECT_TRUE(game.layer("loginLayer")) << layer << ' ' << frames;
        }
}

TEST(Pages, APatternFillsWhatAWiderWindowShowsBesideThem)
{
    GameStage game;
    // 900 by 1200 is a ratio of 0.75 against 0.67 for 640 by 960, which leaves strips at the
    // sides. The points tested lie 5 units inside each edge, and black would mean that nothing was
    // drawn there.
    engine::window().setFrameSize(900, 1200);
    Base::initBaseInfo();
    game.open("CenterMenu");
    const engine::Size size = engine::window().designSize();
    for (const float x : { 5.0f, size.width - 5 })
        EXPECT_NE(game.colorAt({ x, size.height / 2 }), (std::array<int, 3>{}));
    // Puts the usual size back for the tests that follow, as the window is shared. The EXPECTs
    // above do not return early, so this is reached even if they fail.
    engine::window().setFrameSize(640, 960);
    Base::initBaseInfo();
}

TEST(Pages, APopUpEndsNoFightButWaitsForAPage)
{
    GameStage game;
    game.open("PVE");
    // Asked for during the fight and only once: the box must not end the fight, and it stands with
    // CardHouse as soon as that page has opened.
    SceneManager::getInstance()->showPopUp("BuyBox");
    game.rest();
    EXPECT_TRUE(game.layer("PVE"));
    UI::LayerBase::showUI(UI::PageCardHouse);
    game.rest();
    EXPECT_TRUE(game.layer("CardHouse"));
    EXPECT_TRUE(game.layer("BuyBox"));
}

} // namespace

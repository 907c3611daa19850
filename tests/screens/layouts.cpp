#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/UIManager.h"
#include "names/PageToCome.h"
#include "names/Tables.h"
#include "tests/screens/PlayedLayer.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>

namespace {

// Every layout is built as it stands in the game's data, without its screen's code: all kinds of controls are
// known, and all pictures are there.
TEST(Layouts, OfAllScreensAreComplete)
{
    const engine::TestStage stage;
    Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts");
    ClientSpriteDataBase::find(""); // the first time is logged
    for (const std::string name : { "AlertScene", "LoginScene", "FightScene", "MainMenuScene" }) {
        const auto scene = UI::UIManager::loadSceneData(name);
        ASSERT_TRUE(scene) << name;
        for (const auto& record : scene->children) {
            const RecordedLog log;
            const auto layer = engine::make<UI::UILayerBase>();
            layer->initLayer(record->name, nullptr, UI::ControlRecord(scene, record.get()));
            EXPECT_EQ(log.lines(), std::vector<std::string>()) << name << " " << record->name;
        }
    }
}

// Nobody is trapped where a screen is still to come.
TEST(Layouts, OfScreensToComeLeadBack)
{
    engine::TestStage stage;
    auto layout = std::make_shared<SceneData>();
    for (const char* name : { "First", "Second" }) {
        Layout popUp;
        popUp.layer->name = name;
        popUp.add<LabelData>(ControlType::Label, PageToCome::Title, { 20, 20, 200, 40 });
        popUp.add<ButtonData>(ControlType::Button, PageToCome::Back, { 20, 100, 200, 40 });
        layout->children.push_back(popUp.layer->cloneControl());
    }
    const auto scene = engine::make<UI::BaseScene>("Played", layout);
    scene->initScene();
    stage.add(scene);
    const auto goBack = [&](const char* name) {
        const UI::LayerBase* layer = scene->getLayerByName(name);
        ASSERT_TRUE(layer);
        EXPECT_EQ(layer->getLabelById(PageToCome::Title)->getContent(), name);
        stage.tap(middleOf(*layer->getControllById(PageToCome::Back)));
        stage.step();
    };
    scene->showUILayer("First", {}, {});
    scene->showUILayer("Second", {}, {});
    stage.step();
    UI::UIMapInstance& pages = *UI::UIMapInstance::shareInstance();
    pages.recordUI(UI::PageMall);
    goBack("Second");
    EXPECT_EQ(scene->getLayerShowed(), std::vector<std::string>{ "First" });
    EXPECT_NE(pages.getUIByPos(0), UI::PageCenterMenu);
    goBack("First");
    EXPECT_EQ(pages.getUIByPos(0), UI::PageCenterMenu);
}

} // namespace

#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/UIManager.h"
#include "names/PageToCome.h"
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
    Layout page;
    page.layer->name = "ToCome";
    page.add<LabelData>(ControlType::Label, PageToCome::Title, { 20, 20, 200, 40 });
    page.add<ButtonData>(ControlType::Button, PageToCome::Back, { 20, 100, 200, 40 });
    auto layout = std::make_shared<SceneData>();
    layout->children.push_back(page.layer->cloneControl());
    const auto scene = engine::make<UI::BaseScene>("Played", layout);
    scene->initScene();
    stage.add(scene);
    scene->showUILayer("ToCome", {}, {});
    stage.step();
    const UI::LayerBase* layer = scene->getLayerByName("ToCome");
    ASSERT_TRUE(layer);
    EXPECT_EQ(layer->getLabelById(PageToCome::Title)->getContent(), "ToCome");
    stage.tap(middleOf(*layer->getControllById(PageToCome::Back)));
    stage.step();
    EXPECT_FALSE(scene->getLayerByName("ToCome"));
}

} // namespace

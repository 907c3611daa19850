#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/ClientSpriteDataBase.h"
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

} // namespace

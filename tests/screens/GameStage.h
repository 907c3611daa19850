#pragma once

#include "engine/stage/Application.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/SceneManager/UIMapInstance.h"
#include "tests/screens/PlayedGame.h"
#include "tests/standins/PracticeNetwork.h"
#include "tests/standins/RecordedScreens.h"

// The game on the test stage, with the practice server behind it and the player inside:
//
//     GameStage game;
//     game.open("Mall");
//     game.tap("Mall", Mall::Buy);
//     EXPECT_EQ(game.network.last(), ...);
class GameStage : public PlayedGame {
public:
    PracticeNetwork network;
    // What goes to boxes and floating lines. Duels begin at once.
    struct Screens : RecordedScreens {
        void showPvpLoading() override { UI::LayerBase::showUI(UI::PagePVE); }
    } screens;

    explicit GameStage(const char* account = "emperor")
    {
        Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts");
        // Nothing of the last player stays, nor what outlives his stay until another one comes.
        DB::DBHandlerManager::getInstance()->onExitGame();
        DB::DBHandlerManager::getInstance()->onEnterGame(false);
        while (UI::UIMapInstance::shareInstance()->ReturnPreUI()) { }
        network.enter(account);
    }
    ~GameStage() { SceneManager::getInstance()->unInit(); }

    // A layer by its name, until its opening has come to rest.
    void open(const std::string& layer, const Base::Argument& first = {}, const Base::Argument& second = {})
    {
        auto& pages = *UI::UIMapInstance::shareInstance();
        if (SceneManager::getInstance()->currentScene())
            UI::LayerBase::showLayer(layer, first, second);
        else {
            SceneManager::getInstance()->switchSceneToLayer(layer, first, second);
            if (const int page = pages.getPageOf(layer))
                pages.recordUI(page);
        }
        rest();
    }
    // Answers arrive, windows open and close. Only the last frame is drawn.
    void rest()
    {
        for (int i = 0; i < 45; ++i) {
            network.deliver();
            engine::application().step(1.0f / 30, false);
        }
        step();
    }
    // Frames with answers until the layer is there, at most two minutes of them.
    bool awaitLayer(const std::string& layerName)
    {
        for (int frame = 0; frame < 120 * 30 && !layer(layerName); ++frame) {
            network.deliver();
            engine::application().step(1.0f / 30, false);
        }
        return layer(layerName);
    }
    // What the server says without being asked, where the practice server never does.
    void hear(const std::string& route, const std::string& text)
    {
        Json::Value data;
        Json::Reader().parse(text, data);
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(route, 0, &data);
        rest();
    }
};

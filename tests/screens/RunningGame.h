#pragma once

#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/NetManager/NetManager.h"
#include "game/app/GameHandler.h"
#include "tests/screens/PlayedGame.h"

// The whole game as it starts on a device, with its boxes, notices and network.
class RunningGame : public PlayedGame {
protected:
    void start()
    {
        GameHandler::onGameStart();
        if (&NET::network() != NET::NetManager::getInstance())
            NET::NetManager::getInstance()->init(); // an earlier test has ended it
        auto& overlays = *UI::NotificationNode::getInstance();
        if (const auto* spinner = overlays.find("Loading"); !spinner || !spinner->isOnStage())
            overlays.initNode(); // the same
    }
    ~RunningGame()
    {
        SceneManager::getInstance()->unInit();
        NET::NetManager::getInstance()->removeGameServerConnect(); // else the next game would call it again
        GameHandler::onGameTerminate();
    }
};

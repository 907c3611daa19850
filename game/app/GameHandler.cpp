/*
 * Carries the events of the game's life to its services. onGameStart walks through a table of
 * named steps and runs a step's own function or else the one registered under its name, such as
 * "layouts" from UIManager.cpp. Pausing, resuming and logging out go to the database handlers,
 * while termination shuts down the network, the chat and the sprite cache.
 */
#include "game/app/GameHandler.h"

#include "engine/base/Log.h"
#include "engine/stage/Application.h"
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/NetManager.h"
#include "game/UIManager/UIManager.h"
#include "game/base/AudioManager.h"
#include "game/base/GameFiles.h"
#include "game/base/Platform.h"
#include "game/base/Random.h"
#include "game/base/ScreenPlace.h"
#include "game/base/StartStep.h"

// A double, so that 1 / framesPerSecond is about 0.033; with an integer it would be 0.
static constexpr double framesPerSecond = 30;

// The order matters: each step relies on those before it. Steps without a function belong to services that
// bring their own.
static constexpr struct {
    const char* name;
    Base::StartStep::Run run;
} steps[] = {
    { "frames", [] { engine::application().setFrameInterval(1 / framesPerSecond); } },
    { "screen", Base::initBaseInfo },
    { "random numbers", Base::initRandNum },
    { "database", Base::initGameSqliteDBData }, // the handlers read the language from it
    { "handlers", [] { DB::DBHandlerManager::getInstance(); } },
    { "network", [] { NET::NetManager::getInstance(); } },
    { "layouts", nullptr },
    { "overlay", nullptr },
    { "sound", [] { AudioManager::sharedAudioManager()->LoadSavedConfig(); } },
    { "scenes", nullptr },
    { "wake lock", [] { Base::disableIdleTimer(true); } },
    { "database", Base::initGameSqliteDBData },
};

void GameHandler::onGameStart()
{
    for (const auto& step : steps) {
        // A step with neither function is logged and skipped, and the later ones still run.
        if (const Base::StartStep::Run run = step.run ? step.run : Base::StartStep::named(step.name))
            run();
        else
            engine::log(engine::LogLevel::Error, "start: there are no %s", step.name);
    }
}

void GameHandler::onGamePause()
{
    DB::DBHandlerManager::getInstance()->onGamePause();
}

void GameHandler::onGameResume()
{
    DB::DBHandlerManager::getInstance()->onGameResume();
}

void GameHandler::onGameLogOut()
{
    DB::DBHandlerManager::getInstance()->onExitGame();
}

// main calls this after the loop has ended but before the application is destroyed, so the sprite
// cache is emptied while the engine still exists.
void GameHandler::onGameTerminate()
{
    NET::NetManager::getInstance()->unInit();
    ChatPlist::shareInstance()->close();
    UI::UIManager::purgeSpriteCacheList();
}

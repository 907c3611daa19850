/*
 * Starts the game on Linux: sets the data folder, creates the application with the functions for
 * start, background and return, runs its loop and shuts the game down. With --show and the name of
 * a layer, it opens that layer before the loop starts.
 */
#include "engine/base/Files.h"
#include "engine/sound/Sound.h"
#include "engine/stage/Application.h"
#include "game/SceneManager/SceneManager.h"
#include "game/app/GameHandler.h"
#include "game/base/ScreenPlace.h"
#include "game/base/ThirdSDK.h"

#include <filesystem>
#include <string_view>

static void toBackground()
{
    // The game's handlers hear of it before the loop stops, and in backAgain before it starts
    // again.
    GameHandler::onGamePause();
    engine::application().stopLoop();
    engine::sound::pauseMusic();
    engine::sound::pauseEffects();
    Base::thirdSDK_onAppEnterBackground();
}

static void backAgain()
{
    GameHandler::onGameResume();
    engine::application().startLoop();
    engine::sound::resumeMusic();
    engine::sound::resumeEffects();
    Base::thirdSDK_onAppEnterForeground();
}

// Screens are looked at one by one while they are made: `varn --show LAYER`.
static void show(const char* layer)
{
    engine::application().step(0); // brings the first scene
    if (UI::BaseScene* const scene = SceneManager::getInstance()->currentScene())
        scene->showUILayer(layer, {}, {});
}

int main(int count, char** arguments)
{
    // The game's data lies beside the program.
    engine::files::setDataFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "data");
    const engine::Size size = Base::getStandardWinSize();
    engine::Application application("varn", static_cast<int>(size.width), static_cast<int>(size.height),
        { GameHandler::onGameStart, toBackground, backAgain });
    // The string_view makes this compare characters; two plain pointers would be compared by
    // address.
    if (count == 3 && arguments[1] == std::string_view("--show"))
        show(arguments[2]);
    application.run();
    GameHandler::onGameTerminate();
}

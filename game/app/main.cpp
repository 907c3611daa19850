#include "engine/base/Files.h"
#include "engine/sound/Sound.h"
#include "engine/stage/Application.h"
#include "game/app/GameHandler.h"
#include "game/base/ScreenPlace.h"
#include "game/base/ThirdSDK.h"

#include <filesystem>

static void toBackground()
{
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

int main()
{
    // The game's data lies beside the program.
    engine::files::setDataFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "data");
    const engine::Size size = Base::getStandardWinSize();
    engine::Application application("varn", static_cast<int>(size.width), static_cast<int>(size.height),
        { GameHandler::onGameStart, toBackground, backAgain });
    application.run();
    GameHandler::onGameTerminate();
}

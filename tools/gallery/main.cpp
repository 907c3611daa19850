// Shows the game's screens one by one, with sample data:
//   gallery pictures FOLDER               a picture of every screen
//   gallery show LAYER [FIRST [SECOND]]   one screen in a window, with the arguments that it opens with

#include "engine/base/Files.h"
#include "engine/draw/Window.h"
#include "engine/stage/Application.h"
#include "game/GameLogic/common/UIMapInstance.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/SceneManager.h"
#include "game/app/GameHandler.h"
#include "game/base/ScreenPlace.h"
#include "tests/standins/PracticeNetwork.h"

#include <cstdio>
#include <filesystem>

namespace {

constexpr const char* scenes[] = { "LoginScene", "MainMenuScene", "FightScene" };
constexpr float frame = 1.f / 30;
constexpr int framesToOpen = 60; // until every opening has come to rest

// Only the last frame is drawn.
void pass(int frames)
{
    while (frames-- > 0)
        engine::application().step(frame, frames == 0);
}

UI::BaseScene& scene()
{
    return *SceneManager::getInstance()->currentScene();
}

// A page comes with its bars, a pop-up alone.
void open(const std::string& layer, const Base::Argument& first = {}, const Base::Argument& second = {})
{
    for (const std::string& shown : scene().getLayerShowed())
        UI::LayerBase::destroyLayer(shown);
    pass(2);
    const UI::UIMapInstance& pages = *UI::UIMapInstance::shareInstance();
    for (int page = UI::PageLogin; !pages.getUI(page).empty(); ++page)
        if (pages.getUI(page).front() == layer)
            return UI::LayerBase::showUI(page, first, second);
    UI::LayerBase::showLayer(layer, first, second);
}

void savePictures(const std::filesystem::path& folder)
{
    std::filesystem::create_directories(folder);
    for (const char* name : scenes)
        for (const auto& layer : SceneManager::getInstance()->getSceneControlData(name)->children) {
            open(layer->name);
            pass(framesToOpen);
            engine::writePng(folder / (layer->name + ".png"), engine::window().read());
        }
}

} // namespace

int main(int count, char** arguments)
{
    const std::string what = count > 2 ? arguments[1] : "";
    const auto argument = [&](int i) { return i < count ? Base::Argument(arguments[i]) : Base::Argument(); };

    engine::files::setDataFolder(GAME_DATA);
    const engine::Size size = Base::getStandardWinSize();
    engine::Application application("gallery", static_cast<int>(size.width), static_cast<int>(size.height),
        { GameHandler::onGameStart, {}, {} });
    PracticeNetwork network;
    engine::Timer serving;
    serving.everyFrame([&network](float) { network.deliver(); });
    network.enter("emperor");
    pass(framesToOpen);
    if (what == "pictures")
        savePictures(arguments[2]);
    else if (what == "show") {
        open(arguments[2], argument(3), argument(4));
        application.run();
    } else
        std::puts("gallery pictures FOLDER | gallery show LAYER [FIRST [SECOND]]");
    GameHandler::onGameTerminate();
}

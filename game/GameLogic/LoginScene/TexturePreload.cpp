#include "game/GameLogic/LoginScene/TexturePreload.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "game/UIManager/UIManager.h"

namespace UI {

static constexpr const char* files[] = {
    "Tongyong.png",
    "Tongyong5.png",
    "kapaibiankuang.png",
    "Icons/card/hero/icon_kapai_yx1.png",
    "Icons/card/hero/icon_kapai_yx3.png",
    "Icons/card/monster/icon_kapai_gw1.png",
    "Icons/card/monster/icon_kapai_gw2.png",
    "Icons/Item/icon_zb1.png",
    "Icons/Item/icon_zb2.png",
    "Icons/Skill/icon_jn1.png",
    "baitian.png",
    "wanshang.png",
    "Zjm1.png",
    "Ziyuan.png",
};

static void onLoaded(engine::Texture* texture)
{
    static auto& arrived = *new std::vector<engine::RefPtr<engine::Texture>>; // kept to the program's end
    arrived.emplace_back(texture);
    if (arrived.size() < std::size(files))
        return;
    engine::log(engine::LogLevel::Information, "---Asyn Preload all Texture Finish!!!!!");
    UIManager::initUIManager();
}

void preloadTextures()
{
    static bool started = false;
    if (std::exchange(started, true))
        return;
    for (const char* file : files)
        if (const std::string path = std::string("game_data/sprite/") + file; engine::files::exists(path))
            engine::textures().loadInBackground(path, &onLoaded);
        else
            onLoaded(nullptr); // not every edition has them all
}

} // namespace UI

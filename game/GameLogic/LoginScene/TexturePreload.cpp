#include "game/GameLogic/LoginScene/TexturePreload.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "game/UIManager/UIManager.h"

#include <algorithm>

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

// Then the sheets of the pages that are opened first: without them each would stutter once.
static constexpr const char* pageSheets[] = {
    "Yangcheng.png",
    "Kapai.png",
    "Kapai2.png",
    "Renwu.png",
    "Fuben.png",
    "Fuben2.png",
    "texiao/Biaozhi.png", // the effects of all pages; one may lie on several sheets
    "texiao/Biaozhi-2.png",
    "texiao/Biaozhi-3.png",
    "Shenyuan.png",
};

static void keep(engine::Texture* texture)
{
    static auto& kept = *new std::vector<engine::RefPtr<engine::Texture>>; // to the program's end
    kept.emplace_back(texture);
    if (kept.size() != std::size(files))
        return;
    engine::log(engine::LogLevel::Information, "---Asyn Preload all Texture Finish!!!!!");
    UIManager::initUIManager();
}

static void load(const char* file)
{
    const std::string path = std::string("game_data/sprite/") + file;
    if (engine::files::exists(path))
        engine::textures().loadInBackground(path, &keep);
    else
        keep(nullptr); // not every edition has them all
}

void preloadTextures()
{
    static bool started = false;
    if (std::exchange(started, true))
        return;
    std::ranges::for_each(files, load);
    std::ranges::for_each(pageSheets, load);
}

} // namespace UI

/*
 * Translates scene types to names and back through one table, and asks the present Screens which
 * scene a layer belongs to.
 */
#include "game/base/SceneType.h"

#include "game/base/Screens.h"

#include <iterator>
#include <string_view>

namespace Base {

// The type is the index, so the order must be that of SceneType, and a new scene needs its place
// in both.
static constexpr const char* names[] = { nullptr, "NotifyScene", "FightScene", "LoginScene", "MainMenuScene",
    "LoadingScene" };

const char* getSceneNameByType(int type)
{
    return type > NoScene && type < static_cast<int>(std::size(names)) ? names[type] : nullptr;
}

const char* sceneTypeToSceneName(int type)
{
    return getSceneNameByType(type);
}

std::string sceneTypeToStr(int type)
{
    const char* name = getSceneNameByType(type);
    return name ? name : "";
}

SceneType getSceneTypeByName(const char* name)
{
    // Starts behind NoScene, whose null entry cannot be compared as a text. LoadingScene has to
    // remain the last type, or the loop ends too early.
    for (int type = NotifyScene; name && type <= LoadingScene; ++type)
        if (std::string_view(name) == names[type])
            return static_cast<SceneType>(type);
    return NoScene;
}

SceneType sceneNameToSceneType(const char* name)
{
    return getSceneTypeByName(name);
}

bool isLayerInScene(const char* layer, int type)
{
    return layer && UI::screens().getSceneTypeByLayer(layer) == type;
}

} // namespace Base

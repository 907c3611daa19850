#pragma once

#include <string>

namespace Base {

enum SceneType { NoScene = 0, NotifyScene, FightScene, LoginScene, MainMenuScene, LoadingScene };

// Null for no scene and for an unknown type.
const char* getSceneNameByType(int type);
const char* sceneTypeToSceneName(int type);
std::string sceneTypeToStr(int type);
SceneType getSceneTypeByName(const char* name);
SceneType sceneNameToSceneType(const char* name);
bool isLayerInScene(const char* layer, int type);

} // namespace Base

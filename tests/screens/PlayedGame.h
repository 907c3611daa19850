#pragma once

#include "engine/stage/TestStage.h"
#include "game/SceneManager/SceneManager.h"

// What a player sees and touches of the running game.
class PlayedGame : public engine::TestStage {
public:
    // Null when it is not shown.
    UI::LayerBase* layer(const std::string& name) const
    {
        const UI::BaseScene* scene = SceneManager::getInstance()->currentScene();
        return scene && scene->layerIsShow(name) ? scene->getLayerByName(name) : nullptr;
    }
    void tap(const std::string& layerName, UI::ControlId id) { tap(*layer(layerName)->getControllById(id)); }
    void tap(const UI::KsControllBase& control)
    {
        TestStage::tap(control.toStage(control.touchRect().centre()));
    }
};

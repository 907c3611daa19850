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
    bool sees(const std::string& layerName, UI::ControlId id) const
    {
        const UI::LayerBase* shown = layer(layerName);
        const UI::KsControllBase* control = shown ? shown->getControllById(id) : nullptr;
        return control && control->visibleOnStage();
    }
    // Of several controls with one id, such as the battles on a map: the one with that number. Null when it is not
    // shown.
    static const UI::KsControllBase* find(const engine::Node& place, UI::ControlId id, unsigned number)
    {
        for (const auto& child : place.children()) {
            const auto* control = dynamic_cast<const UI::KsControllBase*>(child.get());
            if (control && control->getControlId() == id && control->getCtrlTableIndex() == number
                && control->visibleOnStage())
                return control;
            if (const auto* inside = find(*child, id, number))
                return inside;
        }
        return nullptr;
    }
    void tap(const std::string& layerName, UI::ControlId id) { tap(*layer(layerName)->getControllById(id)); }
    void tap(const UI::KsControllBase& control)
    {
        TestStage::tap(control.toStage(control.touchRect().centre()));
    }
};

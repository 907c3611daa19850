/*
 * Turns layout records into trees of controls. Registrations fill a map from type codes to
 * functions; generateControl looks up the record's type, initialises the new control and lets it
 * make its children. The start step "layouts", which loads the template file, is registered here
 * too.
 */
#include "game/UIManager/UIManager.h"

#include "engine/base/Log.h"
#include "game/Kestrin/Game/KSGame.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/base/ScreenPlace.h"
#include "game/base/StartStep.h"

namespace UI {

static const Base::StartStep start(
    "layouts", [] { Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts"); });

using MakeControl = engine::RefPtr<KsControllBase> (*)();

static std::map<int, MakeControl>& makers()
{
    // Made on first use, because registrations are static objects that may lie in several files,
    // and those are initialised in no fixed order.
    static std::map<int, MakeControl> makers;
    return makers;
}

ControlRegistration::ControlRegistration(int type, MakeControl make)
{
    // When a type is registered twice, emplace keeps the first function.
    makers().emplace(type, make);
}

static engine::RefPtr<KsControllBase> createKsControl(const ControllData& record)
{
    const auto found = makers().find(record.type);
    if (found != makers().end())
        return found->second();
    engine::log(engine::LogLevel::Information, "Invalid ctrl:id=%d, name=%s, type=%d", record.id,
        record.name.c_str(), record.type);
    return nullptr;
}

engine::RefPtr<KsControllBase> UIManager::generateControl(
    LayerBase* layer, ControlRecord record, engine::Point origin, unsigned row)
{
    // The record must not be null: its type is read here, before the control takes it over.
    const engine::RefPtr<KsControllBase> control = createKsControl(*record);
    if (!control || !control->initControll(layer, std::move(record), origin))
        return nullptr;
    // The control gets its row before its children are made with the same one.
    control->setCtrlTableIndex(row, false);
    control->generateChildNode(row);
    return control;
}

ControlRecord UIManager::loadSceneData(const std::string& scene)
{
    return Kestrin::KSGame().loadLevelFromFile("game_data/gui_iphone/" + scene + ".level", scene);
}

engine::RefPtr<KsControllBase> UIManager::generateLayerList(LayerBase& layer, ControlRecord record)
{
    return generateControl(&layer, std::move(record), { Base::getXOffset(), -Base::getYOffset() });
}

} // namespace UI

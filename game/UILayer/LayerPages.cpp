#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace UI {

// They open over any page and stay until the player has read them.
static bool survivesPages(const std::string& layer)
{
    return layer == "Levelup" || layer == "MilitaryRankUp";
}

static BaseScene* currentScene()
{
    return SceneManager::getInstance()->currentScene();
}

void LayerBase::showUI(int page, const Base::Argument& first, const Base::Argument& second)
{
    UIMapInstance::shareInstance()->recordUI(page);
    BaseScene* scene = currentScene();
    if (!scene)
        return;
    const BaseScene::Change change = scene->separateGameUI(UIMapInstance::shareInstance()->getUI(page));
    for (const std::string& layer : change.toShow)
        showLayer(layer, first, second);
    for (const std::string& layer : change.toDestroy)
        if (!survivesPages(layer))
            destroyLayer(layer);
    scene->fromUILayerEvent({}, LayerEventPurgeTextures);
}

void LayerBase::showGotoMallChongZhiUI(int page, const Base::Argument& first, const Base::Argument& second)
{
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    UIMapInstance::shareInstance()->recordUI(page);
    BaseScene* scene = currentScene();
    if (!ENGINE_CHECK(scene))
        return;
    for (const std::string& layer : scene->separateGameUI(pages.getUI(PageLoginLayer)).toDestroy)
        destroyLayer(layer);
    for (const std::string& layer : pages.getUI(page))
        showLayer(layer, first, second);
}

void LayerBase::showLayer(const std::string& name, const Base::Argument& first, const Base::Argument& second)
{
    if (BaseScene* scene = currentScene())
        scene->fromUILayerEvent(name, LayerEventShow, first, second);
}

void LayerBase::hideLayer(const std::string& name)
{
    if (BaseScene* scene = currentScene())
        scene->fromUILayerEvent(name, LayerEventHide);
}

void LayerBase::destroyLayer(const std::string& name)
{
    if (BaseScene* scene = currentScene())
        scene->fromUILayerEvent(name, LayerEventDestroy);
}

void LayerBase::hideMyself()
{
    sendParantEvent(LayerEventHide);
}

void LayerBase::destroyMyself()
{
    sendParantEvent(LayerEventDestroy);
    sendParantEvent(LayerEventPurgeTextures);
}

void LayerBase::sendParantEvent(int event, const Base::Argument& first, const Base::Argument& second)
{
    if (const engine::RefPtr<BaseScene> scene = scene_.get())
        scene->fromUILayerEvent(name_, event, first, second);
}

} // namespace UI

/*
 * Turns a layer's wishes to open, hide or leave something into calls on SceneManager for whole
 * pages, or into events for a BaseScene for single layers. Page changes, and what a layer does to
 * itself, are dropped while isForOthers() holds, so that an answer to an earlier request moves
 * nobody. Layers addressed by name go to the current scene, the layer's own events to the scene in
 * scene_.
 */
#include "engine/base/Log.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"

namespace UI {

static BaseScene* currentScene()
{
    return SceneManager::getInstance()->currentScene();
}

void LayerBase::showUI(int page, const Base::Argument& first, const Base::Argument& second)
{
    if (!isForOthers())
        SceneManager::getInstance()->showPage({ .id = page, .first = first, .second = second });
}

void LayerBase::leavePage()
{
    // Without a recorded opener the way back leads to the centre menu.
    const int opener = UIMapInstance::shareInstance()->getLastUI();
    leavePage(opener != NoPage ? opener : PageCenterMenu);
}

void LayerBase::leavePage(int to)
{
    if (!isForOthers())
        SceneManager::getInstance()->showPage({ .id = to, .isReturn = true });
}

void LayerBase::showGotoMallChongZhiUI(int page, const Base::Argument& first, const Base::Argument& second)
{
    ENGINE_CHECK(currentScene());
    if (!isForOthers())
        SceneManager::getInstance()->showPage({ .id = page, .first = first, .second = second, .anew = true });
}

void LayerBase::showLayer(const std::string& name, const Base::Argument& first, const Base::Argument& second)
{
    if (BaseScene* scene = currentScene())
        scene->fromUILayerEvent(name, LayerEventShow, first, second);
}

void LayerBase::openLayer(const std::string& name)
{
    const int page = UIMapInstance::shareInstance()->getPageOf(name);
    // A name that has a page of its own goes through showUI and its isForOthers() check; showLayer
    // has no such check.
    page != NoPage ? showUI(page) : showLayer(name);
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
    if (!isForOthers())
        sendParantEvent(LayerEventHide);
}

void LayerBase::destroyMyself()
{
    if (isForOthers())
        return;
    // The layer is destroyed first, and the textures are purged after it.
    sendParantEvent(LayerEventDestroy);
    sendParantEvent(LayerEventPurgeTextures);
}

void LayerBase::close()
{
    // destroyMyself checks isForOthers() itself; the other branch has to do it here.
    if (scene_)
        destroyMyself();
    else if (!isForOthers())
        hideLayer(); // it lies over the scenes
}

void LayerBase::sendParantEvent(int event, const Base::Argument& first, const Base::Argument& second)
{
    // The reference keeps the scene alive during the event. If the scene is gone, nothing is sent.
    if (const engine::RefPtr<BaseScene> scene = scene_.get())
        scene->fromUILayerEvent(name_, event, first, second);
}

} // namespace UI

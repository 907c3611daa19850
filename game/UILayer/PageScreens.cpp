/*
 * Passes the requests of code that does not know the screens on to LayerBase, SceneManager and the
 * audio player. Page changes go through LayerBase and are thus dropped while isForOthers() holds;
 * showStaticLayer goes straight to SceneManager.
 */
#include "game/UILayer/PageScreens.h"

#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace UI {

void PageScreens::showUI(int page, Base::Argument obj1, Base::Argument obj2)
{
    LayerBase::showUI(page, obj1, obj2);
}

void PageScreens::showStaticUI(int page, Base::Argument obj1, Base::Argument obj2)
{
    LayerBase::showUI(page, obj1, obj2);
}

void PageScreens::showGotoMallChongZhiUI(int page, Base::Argument obj1, Base::Argument obj2)
{
    LayerBase::showGotoMallChongZhiUI(page, obj1, obj2);
}

void PageScreens::showStaticLayer(const char* layer, Base::Argument obj1, Base::Argument obj2)
{
    SceneManager::getInstance()->showPopUp(layer, obj1, obj2);
}

int PageScreens::getSceneTypeByLayer(const char* layer) const
{
    // The qualifier is needed: the bare name would find this method and call it without end.
    return UI::getSceneTypeByLayer(layer);
}

void PageScreens::playCommonMusic(unsigned id)
{
    AudioVarnInstance::shareInstance()->playCommonMusic(id);
}

} // namespace UI

#include "names/PageToCome.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// These stand in for every screen that has no class yet: its name and a way back.
class PageToComeLayer : public UILayerBase {
    void onInstall() override { setLabelString(PageToCome::Title, layerName()); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == PageToCome::Back)
            showUI(PageCenterMenu);
    }
};

class PopUpToComeLayer : public ModelLayerBase {
    void onInstall() override { setLabelString(PageToCome::Title, layerName()); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != PageToCome::Back)
            return;
        const bool isAlone = GetParentScene()->getLayerShowed().size() == 1;
        return isAlone ? showUI(PageCenterMenu) : destroyMyself();
    }
};

} // namespace

REGISTER_LAYER("PageToCome", PageToComeLayer)
REGISTER_LAYER("PopUpToCome", PopUpToComeLayer)

} // namespace UI

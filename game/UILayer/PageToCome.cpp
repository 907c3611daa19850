#include "names/PageToCome.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Stands in for every screen that has no class yet: its name and a way back.
class PageToComeLayer : public UILayerBase {
    void onInstall() override { setLabelString(PageToCome::Title, layerName()); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == PageToCome::Back)
            showUI(UIMapInstance::shareInstance()->getLastUI());
    }
};

} // namespace

REGISTER_LAYER("PageToCome", PageToComeLayer)

} // namespace UI

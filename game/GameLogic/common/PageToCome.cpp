#include "game/UILayer/Screen.h"
#include "names/PageToCome.h"

#include <algorithm>

namespace UI {

// What a player finds where a screen has no code of its own: its name and a way back.
class PageToComeLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        setLabelString(PageToCome::Title, layerName());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != PageToCome::Back)
            return;
        const UIMapInstance& pages = *UIMapInstance::shareInstance();
        const auto& shown = pages.getUI(pages.getUIByPos(0));
        const bool isPage = std::ranges::find(shown, layerName()) != shown.end();
        return isPage ? showUI(PageCenterMenu) : destroyMyself();
    }
};
REGISTER_LAYER("LayerBase", PageToComeLayer)

} // namespace UI

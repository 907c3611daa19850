#pragma once

#include "game/base/SilentScreens.h"

namespace UI {

// Opens pages and layers for those who do not know the screens. Whoever shows boxes and floating lines
// derives from it.
class PageScreens : public SilentScreens {
public:
    void showUI(int page, Base::Argument obj1, Base::Argument obj2) override;
    void showStaticUI(int page, Base::Argument obj1, Base::Argument obj2) override;
    void showGotoMallChongZhiUI(int page, Base::Argument obj1, Base::Argument obj2) override;
    void showStaticLayer(const char* layer, Base::Argument obj1, Base::Argument obj2) override;
    int getSceneTypeByLayer(const char* layer) const override;
    void playCommonMusic(unsigned id) override;
};

} // namespace UI

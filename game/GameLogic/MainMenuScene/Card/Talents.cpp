#include "names/Talents.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Five places for talents, which nobody has yet.
class Talents : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(::Talents::Talents, { .count = [] { return 5; }, .fill = [](KsTableViewCell&, int) {} });
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ::Talents::Close)
            destroyMyself();
    }
};

} // namespace

REGISTER_LAYER("Talents", Talents)

} // namespace UI

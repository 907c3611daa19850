#include "names/VipOpenCountLimit.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Tells that a daily count is used up, in the words of whoever opens it, and leads to the VIP privileges.
class VipOpenCountLimitLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* notice, engine::Object*) override
    {
        if (const std::string& text = engine::textOf(notice); !text.empty())
            setLabelString(VipOpenCountLimit::Notice, text);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == VipOpenCountLimit::Vip)
            showLayer("Vip");
    }
};

} // namespace

REGISTER_LAYER("VipOpenCountLimit", VipOpenCountLimitLayer)

} // namespace UI

/*
 * Fills a short tip with a heading and eight lines for one VIP level, both handed over by whoever
 * opens it. A button leads on to the full list of privileges.
 */
#include "names/VipTip.h"
#include "game/GameLogic/MainMenuScene/Vip/VipPrivileges.h"
#include "game/UILayer/Screen.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Vip.h"

namespace UI {

namespace {

// Tells what a VIP level brings, under a heading of whoever opens it, and leads to all of them.
class VipTipLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* heading, engine::Object* level) override
    {
        if (!heading)
            return;
        setLabelString(VipTip::Heading, engine::textOf(heading));
        // The heading is already set by now, so an unknown level changes it but leaves the lines
        // as they were.
        const auto row = vipSystemDataBase::find(static_cast<unsigned>(engine::intOf(level)));
        if (!row)
            return;
        using enum VipPrivilege;
        // The order here is that of the labels in VipTip::Line, not of the enumeration. The second
        // line is a fixed text that doesn't depend on the level.
        const std::string lines[] = { textOf(row, Sweeps), DB::text(Texts::VipAutoFight),
            textOf(row, Stamina), textOf(row, ShopRefreshes), textOf(row, EliteBattles),
            textOf(row, WarTokens), textOf(row, EscortRefreshes), textOf(row, SpecialBattles) };
        for (std::size_t i = 0; i < std::size(lines); ++i)
            setLabelString(VipTip::Line[i], lines[i]);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == VipTip::Privileges)
            showLayer("Vip");
    }
};

} // namespace

REGISTER_LAYER("VipTip", VipTipLayer)

} // namespace UI

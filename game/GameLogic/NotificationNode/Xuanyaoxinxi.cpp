#include "names/Xuanyaoxinxi.h"
#include "game/GameLogic/NotificationNode/FloatingLines.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/MultiLabel.h"
#include "game/base/ScreenPlace.h"

#include <algorithm>

namespace UI {

namespace {

// What players show off with. It stays longer than a notice.
class ShowParadeMessage : public FloatingLines {
public:
    ShowParadeMessage()
        : FloatingLines(Xuanyaoxinxi::Strip)
    {
    }

private:
    static constexpr float margins = 24;

    Way way() const override { return { Base::toWin({ 320, 320 }), 2 }; }

    // The lines stand around the strip's middle, and more than two make it higher.
    void fit(ControllData& strip, const std::string& text) const override
    {
        auto* label =
            strip.children.empty() ? nullptr : dynamic_cast<MultiLabelData*>(strip.children[0].get());
        if (!label)
            return;
        const auto lines = engine::make<MultiLabel>();
        lines->setRectSize({ float(label->width), 0 });
        lines->setFontSize(label->fontSize);
        lines->setString(text);
        const float height = lines->extent().height;
        label->y = static_cast<std::int16_t>(label->y - (height - label->fontSize) / 2);
        strip.scaleY = std::max(1.0f, (height + margins) / strip.height);
    }
};

} // namespace

REGISTER_LAYER("Xuanyaoxinxi", ShowParadeMessage)

} // namespace UI

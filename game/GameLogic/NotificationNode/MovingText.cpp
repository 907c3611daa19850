/*
 * Floats short notices over the game, in strips that fit makes higher when a text needs more lines
 * than the layout has room for. The queueing and moving is left to FloatingLines.
 */
#include "names/MovingText.h"
#include "engine/text/Label.h"
#include "game/GameLogic/NotificationNode/FloatingLines.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerFactory.h"
#include "game/base/GameFiles.h"
#include "game/base/ScreenPlace.h"

#include <cmath>

namespace UI {

namespace {

// The notices of the whole game.
class MovingTextLayer : public FloatingLines {
public:
    MovingTextLayer()
        : FloatingLines(MovingText::Strip)
    {
    }

    // Twice the same in a row is shown once.
    bool showText(const std::string& text, engine::Callback<> ended) override
    {
        // Compares with the last text just while there are lines; once they are gone the same text
        // may come again. For a refused text the result is false and `ended` is not called.
        return (isEmpty() || lastText() != text) && FloatingLines::showText(text, std::move(ended));
    }

private:
    Way way() const override { return { Base::toWin({ 320, 548 }), 0 }; }

    // The strip is as high as its text.
    void fit(ControllData& strip, const std::string& text) const override
    {
        // The label has to be the first child of the strip; otherwise the strip keeps the height
        // of the layout.
        auto* label = strip.children.empty() ? nullptr : dynamic_cast<LabelData*>(strip.children[0].get());
        if (!label)
            return;
        engine::TextStyle style;
        style.font = Base::getFontNameById(static_cast<unsigned char>(label->font));
        style.size = label->fontSize;
        style.box.width = label->width;
        const engine::Size size = engine::make<engine::Label>(text, style)->size();
        // If the label is 30 high and the text needs 53.2, this is 54 - 30 = 24: label and strip
        // grow by 24 and the label moves by 12. A shorter text shrinks nothing.
        const int more = static_cast<int>(std::ceil(size.height)) - label->height;
        if (more <= 0)
            return;
        label->height = static_cast<std::uint16_t>(label->height + more);
        strip.height = static_cast<std::uint16_t>(strip.height + more);
        label->y = static_cast<std::int16_t>(label->y - more / 2); // the strip grows from its middle
    }
};

} // namespace

REGISTER_LAYER("MovingText", MovingTextLayer)

} // namespace UI

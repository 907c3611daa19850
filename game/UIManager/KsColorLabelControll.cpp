/*
 * Lays out a text with colour markup in the control's box and keeps a copy without the markup. The
 * record gives font, size, colour and alignment; each new text empties the flow, fills it in the
 * current style and places the block by its measured size.
 */
#include "game/UIManager/KsColorLabelControll.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "game/base/GameFiles.h"

namespace UI {

bool KsColorLabelControll::doInitControll()
{
    const auto& data = record<ColorLabelData>();
    style_ = { Base::getFontNameById(static_cast<unsigned char>(data.font)),
        static_cast<float>(data.fontSize), data.color };
    flow_ = engine::make<TextFlow>();
    // The flow has to exist before setTextId, which fills it at once.
    add(flow_);
    if (data.text > 0)
        setTextId(static_cast<unsigned>(data.text));
    return true;
}

// The whole block stands in the middle, and at the side that the layout says.
bool KsColorLabelControll::setString(const std::string& text)
{
    content_ = Base::colorTextToNormal(text.c_str());
    flow_->clear();
    flow_->addColorText(text, style_);

    const engine::Size size = flow_->extent();
    // In a box 200 wide, a text of 120 leaves 80: it is moved by 0, 40 or 80. A text wider than
    // the box makes this negative and, unless aligned to the start, sticks out on the left.
    const float free = touchRect().width - size.width;
    const engine::Align align = getLabelAlignment(record<ColorLabelData>().align);
    const float before = align == engine::Align::Start ? 0 : align == engine::Align::Middle ? free / 2 : free;
    flow_->setPosition({ touchRect().x + before, touchRect().centre().y + size.height / 2 });
    return true;
}

void KsColorLabelControll::setTextId(unsigned id)
{
    setString(DB::text(id));
}

bool KsColorLabelControll::canShowTextInSingleLine(const std::string& text) const
{
    engine::TextStyle style;
    style.font = style_.font;
    style.size = style_.size;
    // The markup takes no room on the screen, so it is removed before measuring.
    return engine::measure(Base::colorTextToNormal(text.c_str()), style).width <= touchRect().width;
}

REGISTER_CONTROL(ControlType::ColorLabel, KsColorLabelControll)

} // namespace UI

/*
 * Puts a markup label into the control's touch rect, with size, colour and an optional first text
 * from the record. setString centres the result if the record asks for it, while setLine gives up
 * wrapping and reports the width.
 */
#include "game/UIManager/KsMultiLabel.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/UIManager.h"

#include <algorithm>

namespace UI {

bool KsMultiLabel::doInitControll()
{
    const auto& data = record<MultiLabelData>();
    label_ = engine::make<MultiLabel>();
    label_->setPosition(touchRect().origin());
    label_->setRectSize(touchRect().size());
    label_->setFontSize(data.fontSize);
    label_->setDefaultColor(data.color);
    if (data.text > 0)
        label_->setString(DB::text(static_cast<unsigned>(data.text)));
    add(label_);
    return true;
}

bool KsMultiLabel::setString(const std::string& text)
{
    label_->setString(text);
    if (getLabelAlignment(record<MultiLabelData>().align) == engine::Align::Middle) {
        // Measured after the text is set. In a rect 200 wide, a text of 120 moves 40 to the right;
        // one wider than the rect stays at the edge.
        const float room = std::max(0.0f, touchRect().width - label_->extent().width);
        label_->setPosition(touchRect().origin() + engine::Point{ room / 2, 0 });
    }
    return true;
}

float KsMultiLabel::setLine(const std::string& text)
{
    // A width of 0 lifts the wrapping. Nothing here restores it, so later texts stay unwrapped,
    // too.
    label_->setRectSize({ 0, touchRect().height });
    label_->setString(text);
    return label_->extent().width;
}

REGISTER_CONTROL(ControlType::MultiLabel, KsMultiLabel)

} // namespace UI

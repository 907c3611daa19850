/*
 * Shows one text through an engine label that exists only while the text is not empty. Style,
 * colour and height limit are kept in the control, so they can be set without a label, and the
 * next label is made from them. The setters for size, alignment and height limit go through
 * restyle, which fits the style to the record's box. Outline and shadow are children of their own,
 * made from the current label on request.
 */
#include "game/UIManager/KsLabelControll.h"

#include "engine/draw/Sprite.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/LabelTTFEx.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"

namespace UI {

// By these tags the update methods find the stroke they made before and take it away.
enum Tag { OutlineTag = 100, ShadowTag = 110 };
constexpr float readable = 0.8f; // of its size
// The negative order draws the strokes below the label, which is added with the default one.
constexpr int behind = -5, outlineWidth = 2, shadowWidth = 1, opaque = 255;

engine::Align getLabelAlignment(int value)
{
    return value == 1 ? engine::Align::Middle : value == 2 ? engine::Align::End : engine::Align::Start;
}

bool KsLabelControll::doInitControll()
{
    const auto& data = record<LabelData>();
    style_.font = Base::getFontNameById(static_cast<unsigned char>(data.font));
    style_.size = data.fontSize;
    style_.horizontal = getLabelAlignment(data.align);
    style_.vertical = engine::Align::Middle;
    color_ = data.color;
    heightLimit_ = data.heightLimit;
    // Comes last: it may make the label at once, from the style, colour and limit set above.
    setTextId(data.text);
    return true;
}

bool KsLabelControll::setString(const std::string& text)
{
    if (text.empty()) {
        if (label_)
            label_->remove();
        label_ = nullptr;
        return true;
    }
    if (label_) {
        label_->setText(text);
        return true;
    }
    // The record decides the kind only when a label is made. Later texts reuse that label until an
    // empty one removes it.
    label_ = record<LabelData>().shadowOpacity > 0 ? engine::make<LabelTTFEx>(text, boxed(style_))
                                                   : engine::make<engine::Label>(text, boxed(style_));
    label_->setAnchor(anchor());
    label_->tint().setColor(color_);
    add(label_);
    return true;
}

void KsLabelControll::setTextId(unsigned id)
{
    setString(DB::text(id));
}

const std::string& KsLabelControll::getContent() const
{
    // Gives the returned reference something lasting to point to while there is no label.
    static const std::string none;
    return label_ ? label_->text() : none;
}

// The text wraps at the record's width.
engine::TextStyle KsLabelControll::boxed(engine::TextStyle style) const
{
    // A height of 0 stands for no limit. The style is a copy, so the derived smallest size is not
    // stored: 20 gives 16, and after setFontSize(30) it is 24.
    style.box = { getControlWidth(), heightLimit_ ? getControlHeight() : 0 };
    if (style.smallest == 0)
        style.smallest = style.size * readable;
    return style;
}

void KsLabelControll::restyle()
{
    if (label_)
        label_->setStyle(boxed(style_));
}

void KsLabelControll::setColor(engine::Color color)
{
    color_ = color;
    if (label_)
        label_->tint().setColor(color);
}

void KsLabelControll::setFontSize(int size)
{
    style_.size = static_cast<float>(size);
    restyle();
}

void KsLabelControll::setHorizontalAlignment(engine::Align align)
{
    style_.horizontal = align;
    restyle();
}

void KsLabelControll::setVerticalAlignment(engine::Align align)
{
    style_.vertical = align;
    restyle();
}

void KsLabelControll::setHeightLimit(bool limit)
{
    heightLimit_ = limit;
    restyle();
}

bool KsLabelControll::canShowCompleteText(const std::string& text) const
{
    engine::TextStyle growing = boxed(style_);
    // Lays the text out once without a height limit and once in the real box. Equal counts of
    // characters mean that nothing was cut off.
    growing.box.height = 0;
    engine::Layout whole, shown;
    whole.set(text, growing);
    shown.set(text, boxed(style_));
    return shown.characters.size() == whole.characters.size();
}

void KsLabelControll::setCompleteText(const std::string& text, float smallest)
{
    // The smallest size stays in style_ and holds for later texts as well. restyle serves a label
    // that is already there; otherwise setString makes one with it.
    style_.smallest = smallest;
    restyle();
    setString(text);
}

void KsLabelControll::updateOutLineLabel()
{
    const auto& data = record<LabelData>();
    // The old stroke goes first, so repeated calls do not pile up. setString does not renew it:
    // call this again after a change of text. A transparency of 55 gives an opacity of 200.
    removeChild(OutlineTag);
    if (label_)
        add(UIManager::createOutLineStroke(
                *label_, outlineWidth, data.outline, opaque - data.outlineTransparency),
            behind, OutlineTag);
}

void KsLabelControll::updateShadowLabel()
{
    const auto& data = record<LabelData>();
    removeChild(ShadowTag);
    if (label_)
        add(UIManager::createShadowStroke(*label_, shadowWidth, data.shadow, data.shadowOpacity), behind,
            ShadowTag);
}

REGISTER_CONTROL(ControlType::Label, KsLabelControll)

} // namespace UI

/*
 * Wraps an engine edit box in a control and hands its events on to the parent layer under the
 * control's id. Initialisation loads the background panel first, then makes the box, styles it
 * from the record and registers the control as its listener. From then on the box calls the edit
 * methods, which look up the layer afresh and skip the report when there is none.
 */
#include "game/UIManager/KsEditBoxControll.h"

#include "engine/draw/Sprite.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"
#include "game/base/Screens.h"
#include "names/texts/Text.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace UI {

bool KsEditBoxControll::doInitControll()
{
    const auto& data = record<EditBoxData>();
    auto background = UIManager::loadPanel(data.backgroundSprite, data.backgroundClip, getSpriteTypeName());
    // Without a panel no box is made, so box_ stays null and the control reports failure.
    if (!background)
        return false;
    const engine::Size size{ getControlWidth(), getControlHeight() };
    box_ = engine::make<engine::EditBox>(size, std::move(background));
    box_->setFont(Base::getFontNameById(0), data.fontSize);
    box_->setFontColor(data.color);
    // Must come after box_ is made, since it writes straight to the box.
    setPlaceHolder(DB::text(static_cast<unsigned>(data.placeholder)));
    box_->setMasked(data.password);
    box_->setMaximumLength(data.maxLength);
    box_->setEnabled(getCtrlIsEnable());
    box_->setListener(this);
    box_->setPosition(touchRect().centre());
    add(box_);
    return true;
}

bool KsEditBoxControll::setString(const std::string& text)
{
    box_->setText(text);
    return true;
}

void KsEditBoxControll::setPlaceHolder(const std::string& text)
{
    // Callers choose the words only; the colour is read from the record each time.
    box_->setPlaceholder(text, record<EditBoxData>().placeholderColor);
}

// The text is emptied before the layer is told, so what was there can no longer be read from the
// box in the layer's handler.
void KsEditBoxControll::editBegan(engine::EditBox&)
{
    // Whoever writes starts anew.
    setString({});
    if (LayerBase* layer = parentLayer())
        layer->editBoxEditingDidBegin(getControlId());
}

void KsEditBoxControll::editChanged(engine::EditBox&, const std::string& text)
{
    // A change arms the notice of editFull again, so it can show once more at the next full box.
    saidFull_ = false;
    if (LayerBase* layer = parentLayer())
        layer->editBoxTextChanged(getControlId(), text);
}

// Once, however long the key is held.
void KsEditBoxControll::editFull(engine::EditBox&)
{
    if (!std::exchange(saidFull_, true))
        screens().showMovingText(DB::text(Texts::TextLimit, box_->maximumLength()));
}

void KsEditBoxControll::editReturned(engine::EditBox&)
{
    if (LayerBase* layer = parentLayer())
        layer->editBoxReturn(getControlId());
}

// On to the next box beside it. The last one keeps the keyboard: the first would begin anew.
void KsEditBoxControll::editTabbed(engine::EditBox&)
{
    // Hidden and disabled boxes are left out. The order is that of the parent's children, not of
    // their places on the screen.
    std::vector<KsEditBoxControll*> boxes;
    for (const auto& node : parent()->children())
        if (auto* box = dynamic_cast<KsEditBoxControll*>(node.get());
            box && box->visible() && box->getCtrlIsEnable())
            boxes.push_back(box);
    // With boxes A, B and C, a tab in B opens C; in C the next position is the end, and nothing
    // happens.
    if (const auto next = std::ranges::find(boxes, this) + 1; next < boxes.end())
        (*next)->box_->open();
}

void KsEditBoxControll::editEnded(engine::EditBox&)
{
    if (LayerBase* layer = parentLayer())
        layer->editBoxEditingDidEnd(getControlId());
}

REGISTER_CONTROL(ControlType::EditBox, KsEditBoxControll)

} // namespace UI

#include "game/UIManager/Controls.h"

namespace UI {

template <class Control> static Control* find(const ControlAccess& place, ControlId id)
{
    return dynamic_cast<Control*>(place.getControllById(id));
}

KsAnimationControll* ControlAccess::getAnimationById(ControlId id) const
{
    return find<KsAnimationControll>(*this, id);
}

KsButtonControll* ControlAccess::getButtonById(ControlId id) const
{
    return find<KsButtonControll>(*this, id);
}

KsCheckButton* ControlAccess::getCheckButtonById(ControlId id) const
{
    return find<KsCheckButton>(*this, id);
}

KsColorLabelControll* ControlAccess::getColorLabeById(ControlId id) const
{
    return find<KsColorLabelControll>(*this, id);
}

KsEditBoxControll* ControlAccess::getEditBoxById(ControlId id) const
{
    return find<KsEditBoxControll>(*this, id);
}

KsImageControll* ControlAccess::getImageById(ControlId id) const
{
    return find<KsImageControll>(*this, id);
}

KsLabelControll* ControlAccess::getLabelById(ControlId id) const
{
    return find<KsLabelControll>(*this, id);
}

KsLabelViewControl* ControlAccess::getLabelViewById(ControlId id) const
{
    return find<KsLabelViewControl>(*this, id);
}

KsMultiLabel* ControlAccess::getMultiLabelById(ControlId id) const
{
    return find<KsMultiLabel>(*this, id);
}

KsProgressTimer* ControlAccess::getProgressTimerById(ControlId id) const
{
    return find<KsProgressTimer>(*this, id);
}

KsScale9SpriteControl* ControlAccess::getScale9ById(ControlId id) const
{
    return find<KsScale9SpriteControl>(*this, id);
}

KsScrollControll* ControlAccess::getScrollControl(ControlId id) const
{
    return find<KsScrollControll>(*this, id);
}

KsScrollText* ControlAccess::getScrollTextById(ControlId id) const
{
    return find<KsScrollText>(*this, id);
}

KsSliderControl* ControlAccess::getSliderControlById(ControlId id) const
{
    return find<KsSliderControl>(*this, id);
}

KsSubScript* ControlAccess::getSubScriptById(ControlId id) const
{
    return find<KsSubScript>(*this, id);
}

KsTabList* ControlAccess::getTabListById(ControlId id) const
{
    return find<KsTabList>(*this, id);
}

KsTableView* ControlAccess::getTableViewById(ControlId id) const
{
    return find<KsTableView>(*this, id);
}

KsTableViewCell* ControlAccess::getTableViewCellById(ControlId id) const
{
    return find<KsTableViewCell>(*this, id);
}

KsToggleImage* ControlAccess::getToggleImageControl(ControlId id) const
{
    return find<KsToggleImage>(*this, id);
}

KsUserMNS* ControlAccess::getUserMNSById(ControlId id) const
{
    return find<KsUserMNS>(*this, id);
}

bool ControlAccess::setLabelString(ControlId id, const std::string& text) const
{
    KsControllBase* control = getControllById(id);
    return control && control->setString(text);
}

bool ControlAccess::setLabelString(ControlId id, long long number) const
{
    return setLabelString(id, std::to_string(number));
}

bool ControlAccess::setShortString(ControlId id, std::string text) const
{
    constexpr std::size_t longest = 511;
    if (text.size() > longest) {
        // Not inside a character.
        std::size_t end = longest;
        while (end > 0 && (text[end] & 0xC0) == 0x80)
            --end;
        text.resize(end);
    }
    return setLabelString(id, text);
}

bool ControlAccess::changeImageById(ControlId id, const TablePicture& picture) const
{
    KsImageControll* image = getImageById(id);
    return image && image->changeImageSprite(picture);
}

bool ControlAccess::showCtrlById(ControlId id, bool show) const
{
    KsControllBase* control = getControllById(id);
    if (control)
        control->setCtrlIsVisible(show);
    return control;
}

bool ControlAccess::enableCtrlById(ControlId id, bool enable) const
{
    KsControllBase* control = getControllById(id);
    if (control)
        control->setCtrlIsEnable(enable);
    return control;
}

} // namespace UI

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

KsImageControll* ControlAccess::getImageById(ControlId id) const
{
    return find<KsImageControll>(*this, id);
}

KsLabelControll* ControlAccess::getLabelById(ControlId id) const
{
    return find<KsLabelControll>(*this, id);
}

KsScale9SpriteControl* ControlAccess::getScale9ById(ControlId id) const
{
    return find<KsScale9SpriteControl>(*this, id);
}

KsTableView* ControlAccess::getTableViewById(ControlId id) const
{
    return find<KsTableView>(*this, id);
}

KsToggleImage* ControlAccess::getToggleImageControl(ControlId id) const
{
    return find<KsToggleImage>(*this, id);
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

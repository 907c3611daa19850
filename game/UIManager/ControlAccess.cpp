/*
 * Looks up controls by id and offers shortcuts that act on them in one call. Everything goes
 * through the virtual getControllById(), so a layer, cell or control only has to supply that one
 * lookup. The typed getters add a checked cast, and the shortcuts report a missing control by
 * returning false instead of failing.
 */
#include "game/UIManager/Controls.h"

namespace UI {

// The cast checks the real type at run time and gives null for null, so a missing control and one
// of the wrong kind look the same to the caller. It needs the full class definitions, not just the
// forward declarations of ControlId.h.
template <class Control> static Control* find(const ControlAccess& place, Id<Control> id)
{
    return dynamic_cast<Control*>(place.getControllById(id));
}

// In this getter and those below, the type of the id picks the class to cast to. The result can be
// null and has to be tested before use. The getters are const, yet the control they return may be
// changed.
KsAnimationControll* ControlAccess::getAnimationById(Id<KsAnimationControll> id) const
{
    return find(*this, id);
}

KsButtonControll* ControlAccess::getButtonById(Id<KsButtonControll> id) const
{
    return find(*this, id);
}

KsCheckButton* ControlAccess::getCheckButtonById(Id<KsCheckButton> id) const
{
    return find(*this, id);
}

KsColorLabelControll* ControlAccess::getColorLabeById(Id<KsColorLabelControll> id) const
{
    return find(*this, id);
}

KsEditBoxControll* ControlAccess::getEditBoxById(Id<KsEditBoxControll> id) const
{
    return find(*this, id);
}

KsImageControll* ControlAccess::getImageById(Id<KsImageControll> id) const
{
    return find(*this, id);
}

KsLabelControll* ControlAccess::getLabelById(Id<KsLabelControll> id) const
{
    return find(*this, id);
}

KsLabelViewControl* ControlAccess::getLabelViewById(Id<KsLabelViewControl> id) const
{
    return find(*this, id);
}

KsMultiLabel* ControlAccess::getMultiLabelById(Id<KsMultiLabel> id) const
{
    return find(*this, id);
}

KsProgressTimer* ControlAccess::getProgressTimerById(Id<KsProgressTimer> id) const
{
    return find(*this, id);
}

KsScale9SpriteControl* ControlAccess::getScale9ById(Id<KsScale9SpriteControl> id) const
{
    return find(*this, id);
}

KsScrollControll* ControlAccess::getScrollControl(Id<KsScrollControll> id) const
{
    return find(*this, id);
}

KsScrollText* ControlAccess::getScrollTextById(Id<KsScrollText> id) const
{
    return find(*this, id);
}

KsSliderControl* ControlAccess::getSliderControlById(Id<KsSliderControl> id) const
{
    return find(*this, id);
}

KsSubScript* ControlAccess::getSubScriptById(Id<KsSubScript> id) const
{
    return find(*this, id);
}

KsTabList* ControlAccess::getTabListById(Id<KsTabList> id) const
{
    return find(*this, id);
}

KsTableView* ControlAccess::getTableViewById(Id<KsTableView> id) const
{
    return find(*this, id);
}

KsTableViewCell* ControlAccess::getTableViewCellById(Id<KsTableViewCell> id) const
{
    return find(*this, id);
}

KsToggleImage* ControlAccess::getToggleImageControl(Id<KsToggleImage> id) const
{
    return find(*this, id);
}

KsUserMNS* ControlAccess::getUserMNSById(Id<KsUserMNS> id) const
{
    return find(*this, id);
}

bool ControlAccess::setLabelString(ControlId id, const std::string& text) const
{
    KsControllBase* control = getControllById(id);
    // False also when the control is there but its setString() refuses the text.
    return control && control->setString(text);
}

bool ControlAccess::setLabelString(ControlId id, long long number) const
{
    return setLabelString(id, std::to_string(number));
}

bool ControlAccess::setShortString(ControlId id, std::string text) const
{
    // Counted in bytes, not in characters.
    constexpr std::size_t longest = 511;
    if (text.size() > longest) {
        // Not inside a character.
        std::size_t end = longest;
        // At this point text[end] is the first byte to be cut off. In UTF-8 a byte of the form
        // 10xxxxxx continues a character, so the cut moves back to where that character starts. A
        // three-byte character at 510 to 512 puts a continuation at 511; end becomes 510 and the
        // whole character goes.
        while (end > 0 && (text[end] & 0xC0) == 0x80)
            --end;
        text.resize(end);
    }
    return setLabelString(id, text);
}

bool ControlAccess::changeImageById(Id<KsImageControll> id, const TablePicture& picture) const
{
    // The typed getter is used here, so a control that is not an image also gives false.
    KsImageControll* image = getImageById(id);
    return image && image->changeImageSprite(picture);
}

bool ControlAccess::showCtrlById(ControlId id, bool show) const
{
    KsControllBase* control = getControllById(id);
    if (control)
        control->setCtrlIsVisible(show);
    // The pointer turns into a bool: true means the control was found, whatever its state was
    // before.
    return control;
}

bool ControlAccess::enableCtrlById(ControlId id, bool enable) const
{
    KsControllBase* control = getControllById(id);
    if (control)
        control->setCtrlIsEnable(enable);
    return control;
}

void ControlAccess::showCtrlById(std::initializer_list<ControlId> ids, bool show) const
{
    // The single results are dropped, so an id without a control is passed over and the rest are
    // still handled.
    for (const ControlId id : ids)
        showCtrlById(id, show);
}

void ControlAccess::enableCtrlById(std::initializer_list<ControlId> ids, bool enable) const
{
    for (const ControlId id : ids)
        enableCtrlById(id, enable);
}

} // namespace UI

#pragma once

#include "game/TableManager/TableRow.h"
#include "game/base/Format.h"

#include <cstdint>
#include <string>

namespace UI {

using ControlId = std::uint16_t;

class KsControllBase;
class KsAnimationControll;
class KsButtonControll;
class KsCheckButton;
class KsColorLabelControll;
class KsEditBoxControll;
class KsImageControll;
class KsLabelControll;
class KsLabelViewControl;
class KsMultiLabel;
class KsProgressTimer;
class KsScale9SpriteControl;
class KsScrollControll;
class KsScrollText;
class KsSliderControl;
class KsSubScript;
class KsTabList;
class KsTableView;
class KsTableViewCell;
class KsToggleImage;
class KsUserMNS;

// The controls inside a layer, a cell of a list or another control, by the ids that `names/<Layer>.h` names.
//
//     setLabelString(Mail::Count, mails);
//     cell.getImageById(Mail::Icon)->changeImageSprite(file, index);
class ControlAccess {
public:
    virtual ~ControlAccess() = default;

    // Null when there is none with the id.
    virtual KsControllBase* getControllById(ControlId id) const = 0;

    // Null when there is none, or when it is of another kind.
    KsAnimationControll* getAnimationById(ControlId id) const;
    KsButtonControll* getButtonById(ControlId id) const;
    KsCheckButton* getCheckButtonById(ControlId id) const;
    KsColorLabelControll* getColorLabeById(ControlId id) const;
    KsEditBoxControll* getEditBoxById(ControlId id) const;
    KsImageControll* getImageById(ControlId id) const;
    KsLabelControll* getLabelById(ControlId id) const;
    KsLabelViewControl* getLabelViewById(ControlId id) const;
    KsMultiLabel* getMultiLabelById(ControlId id) const;
    KsProgressTimer* getProgressTimerById(ControlId id) const;
    KsScale9SpriteControl* getScale9ById(ControlId id) const;
    KsScrollControll* getScrollControl(ControlId id) const;
    KsScrollText* getScrollTextById(ControlId id) const;
    KsSliderControl* getSliderControlById(ControlId id) const;
    KsSubScript* getSubScriptById(ControlId id) const;
    KsTabList* getTabListById(ControlId id) const;
    KsTableView* getTableViewById(ControlId id) const;
    KsTableViewCell* getTableViewCellById(ControlId id) const;
    KsToggleImage* getToggleImageControl(ControlId id) const;
    KsUserMNS* getUserMNSById(ControlId id) const;

    // What screens do most, without asking for the control first. False, and nothing changes, when there is
    // none with the id. Every control that shows a text takes one: labels of all kinds, buttons, badges.
    bool setLabelString(ControlId id, const std::string& text) const;
    bool setLabelString(ControlId id, long long number) const;
    // With values put into its placeholders; longer than 511 bytes it is cut.
    template <class... Values>
    bool setLabelStringWithFormat(ControlId id, std::string_view pattern, const Values&... values) const
    {
        return setShortString(id, Base::format(pattern, values...));
    }
    bool changeImageById(ControlId id, const TablePicture& picture) const;
    bool showCtrlById(ControlId id, bool show) const;
    bool enableCtrlById(ControlId id, bool enable) const;

private:
    bool setShortString(ControlId id, std::string text) const;
};

} // namespace UI

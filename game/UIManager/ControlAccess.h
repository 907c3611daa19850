#pragma once

#include "game/TableManager/TableRow.h"
#include "game/UIManager/ControlId.h"
#include "game/base/Format.h"

#include <initializer_list>
#include <string>

namespace UI {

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
    KsAnimationControll* getAnimationById(Id<KsAnimationControll> id) const;
    KsButtonControll* getButtonById(Id<KsButtonControll> id) const;
    KsCheckButton* getCheckButtonById(Id<KsCheckButton> id) const;
    KsColorLabelControll* getColorLabeById(Id<KsColorLabelControll> id) const;
    KsEditBoxControll* getEditBoxById(Id<KsEditBoxControll> id) const;
    KsImageControll* getImageById(Id<KsImageControll> id) const;
    KsLabelControll* getLabelById(Id<KsLabelControll> id) const;
    KsLabelViewControl* getLabelViewById(Id<KsLabelViewControl> id) const;
    KsMultiLabel* getMultiLabelById(Id<KsMultiLabel> id) const;
    KsProgressTimer* getProgressTimerById(Id<KsProgressTimer> id) const;
    KsScale9SpriteControl* getScale9ById(Id<KsScale9SpriteControl> id) const;
    KsScrollControll* getScrollControl(Id<KsScrollControll> id) const;
    KsScrollText* getScrollTextById(Id<KsScrollText> id) const;
    KsSliderControl* getSliderControlById(Id<KsSliderControl> id) const;
    KsSubScript* getSubScriptById(Id<KsSubScript> id) const;
    KsTabList* getTabListById(Id<KsTabList> id) const;
    KsTableView* getTableViewById(Id<KsTableView> id) const;
    KsTableViewCell* getTableViewCellById(Id<KsTableViewCell> id) const;
    KsToggleImage* getToggleImageControl(Id<KsToggleImage> id) const;
    KsUserMNS* getUserMNSById(Id<KsUserMNS> id) const;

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
    bool changeImageById(Id<KsImageControll> id, const TablePicture& picture) const;
    bool showCtrlById(ControlId id, bool show) const;
    bool enableCtrlById(ControlId id, bool enable) const;
    // showCtrlById({ Mail::Coin, Mail::Buy }, false);
    void showCtrlById(std::initializer_list<ControlId> ids, bool show) const;
    void enableCtrlById(std::initializer_list<ControlId> ids, bool enable) const;

private:
    bool setShortString(ControlId id, std::string text) const;
};

} // namespace UI

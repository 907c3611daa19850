#pragma once

#include <cstdint>

namespace UI {

class KsControllBase;
class KsAnimationControll;
class KsButtonControll;
class KsCheckButton;
class KsColorLabelControll;
class KsContainerControl;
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

using ControlId = std::uint16_t;

// The id of a control of a known kind, as `names/<Layer>.h` has them. It serves wherever a ControlId does.
template <class Control> struct Id {
    ControlId value = 0;
    constexpr operator ControlId() const { return value; }
};

} // namespace UI

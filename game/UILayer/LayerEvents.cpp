/*
 * Hands what controls report on to the hooks of the screen, after most reports have been put to
 * the filter layer, if there is one. A button's touch begin notes in touchedIds_ the id of what
 * its row shows, the click takes the note out again, and the touch end clears what is left. Check
 * buttons, tab lists and list rows bring their own state up to date before the hook runs, so a
 * hook finds the new state in place.
 */
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsCheckButton.h"
#include "game/UIManager/KsTabList.h"

namespace UI {

// What the controls of a layer report reaches its hooks, unless another layer holds it back.

// Only scenes and layers have names in the layouts.
constexpr const char* noName = "";

static int rowOf(const KsControllBase& control)
{
    return static_cast<int>(control.getCtrlTableIndex());
}

bool LayerBase::willFilterEvent(ControlId id, int first, int second, bool flag)
{
    // Held for the call, as filter_ is a weak pointer; a filter that has ended holds nothing back.
    const engine::RefPtr<LayerBase> filter = filter_.get();
    return filter && filter->shouldFilterEvent(name_, id, first, second, flag);
}

void LayerBase::buttonClicked(const KsControllBase& button)
{
    if (willFilterEvent(button.getControlId()) || isInMovingList(button))
        return;
    // The hook may destroy the screen, yet installed_ is still read after it.
    const engine::RefPtr<LayerBase> self = this;
    const auto* data = dynamic_cast<const ButtonData*>(button.getControlData().get());
    // Read before the hook runs, which may end the button.
    const bool closes = data && data->closes;
    const auto touched = touchedIds_.extract(&button);
    const ButtonLocks::Tap tap{ button.getControlId(), touched ? touched.mapped() : thingOf(button) };
    // The list may have been loaded anew since the touch, so the row is looked up by the noted id:
    // if that thing has moved from row 2 to row 1, the hook gets 1. A negative row drops the
    // click.
    const int row = touched ? rowThatShows(tap.thing, button) : rowOf(button);
    if (row >= 0 && !locks_->contains(tap))
        act(tap, [&] { onButtonClicked(tap.button, noName, row); });
    // Stands outside the check above, so a locked button still closes its screen.
    if (closes && installed_)
        close();
}

void LayerBase::buttonDoubleClicked(const KsControllBase& button)
{
    if (!willFilterEvent(button.getControlId(), 0, 0, false))
        onButtonDoubleClicked(button.getControlId(), noName);
}

void LayerBase::buttonKepped(const KsControllBase& button, unsigned count)
{
    if (!willFilterEvent(button.getControlId()))
        onButtonKepped(button.getControlId(), noName, static_cast<int>(count), rowOf(button));
}

void LayerBase::buttonLeaved(const KsControllBase& button)
{
    if (!willFilterEvent(button.getControlId()))
        onButtonLeaved(button.getControlId(), noName);
}

bool LayerBase::buttonTouchBegin(const KsControllBase& button)
{
    // The id is noted before the filter is asked. With three things in the list, rows 0 to 2 are
    // noted and row 3 is not.
    const ListContent* list = listAround(button);
    if (list && rowOf(button) < list->count()) // else it is on its way out
        touchedIds_[&button] = list->id(rowOf(button));
    // The button takes the touch also when nobody hears of it.
    return willFilterEvent(button.getControlId())
        || (!isInMovingList(button) && onButtonTouchBegin(button.getControlId(), noName, rowOf(button)));
}

void LayerBase::buttonTouchEnd(const KsControllBase& button)
{
    // The keys are bare addresses, so an entry must not outlive its touch, even one that the
    // filter holds back. A click reported after this goes by the button's present row.
    touchedIds_.erase(&button);
    if (!willFilterEvent(button.getControlId()))
        onButtonTouchEnd(button.getControlId(), noName);
}

void LayerBase::checkButtonClicked(KsCheckButton& button, bool checked)
{
    if (willFilterEvent(button.getControlId()))
        return;
    button.setCheckState(checked);
    if (checked)
        disposeCheckBtnClick(button);
    onCheckButtonClicked(button.getControlId(), noName, checked);
}

// Unchecks the others of the group without calling their hooks. Rows 0 and 1 may both hold buttons
// of group 3: checking one in row 0 leaves row 1 as it is.
void LayerBase::disposeCheckBtnClick(const KsCheckButton& button)
{
    if (button.group() == KsCheckButton::noGroup)
        return;
    for (const auto& control : controls()) {
        auto* other = dynamic_cast<KsCheckButton*>(control.get());
        // Every row of a list has its own group.
        if (other && other != &button && other->group() == button.group() && rowOf(*other) == rowOf(button))
            other->setCheckState(false);
    }
}

void LayerBase::tablistSelected(KsTabList& tabList, int index, KsCheckButton& button)
{
    const ControlId id = tabList.getControlId();
    if (willFilterEvent(id, index))
        return;
    tabList.onTabSelected(index);
    // One index is kept for each layer name, whichever of its tab lists reported.
    UIMapInstance::shareInstance()->tabOf(name_) = index;
    showListsOfTab(id);
    onTablistSelected(id, index, button);
}

void LayerBase::tablistSelected(Id<KsTabList> tabList, int index)
{
    if (KsTabList* tabs = getTabListById(tabList))
        tabs->setSelectedIndex(index);
}

void LayerBase::scrollValueChanged(ControlId id, int value)
{
    onScrollValueChanged(id, noName, value);
}

void LayerBase::sliderValueChanged(ControlId id, float value)
{
    onSliderValueChanged(id, noName, value);
}

void LayerBase::editBoxEditingDidBegin(ControlId id)
{
    if (!willFilterEvent(id))
        onEditBoxEditingDidBegin(id);
}

void LayerBase::editBoxEditingDidEnd(ControlId id)
{
    if (!willFilterEvent(id))
        onEditBoxEditingDidEnd(id);
}

void LayerBase::editBoxTextChanged(ControlId id, const std::string& text)
{
    if (!willFilterEvent(id))
        onEditBoxTextChanged(id, text);
}

void LayerBase::editBoxReturn(ControlId id)
{
    if (!willFilterEvent(id))
        onEditBoxReturn(id);
}

void LayerBase::returnKeyPressed(ControlId id)
{
    onReturnKeyPressed(id, noName);
}

// --- Controls in the rows of a list -----------------------------------------------------------------------

// The column of events that concern the whole row.
constexpr int noColumn = 65535;

static void checkOnly(KsControllBase& control, bool isDoubleClick = false)
{
    auto* button = dynamic_cast<KsCheckButton*>(&control);
    if (!button)
        return;
    // A double click always leaves the button checked, while a single one may also uncheck it.
    button->setCheckState(isDoubleClick || button->stateAfterClick());
    if (button->getCheckState())
        button->unSelectBtnInGroup();
}

void LayerBase::listControlSelected(ControlId list, int row, int column, KsControllBase& control, bool notify)
{
    if (willFilterEvent(list, row, column))
        return;
    // Keeps the control alive until the hook returns, even if that removes it from its list.
    const engine::RefPtr<KsControllBase> kept = &control;
    // Happens also without `notify`, which only spares the hook.
    checkOnly(control);
    if (notify)
        onListControlSelected(list, row, column, control);
}

void LayerBase::listControlDoubleClick(ControlId list, int row, int column, KsControllBase& control)
{
    if (willFilterEvent(list, row, column, false))
        return;
    const engine::RefPtr<KsControllBase> kept = &control;
    checkOnly(control, true);
    onListControlDoubleClick(list, row, column, control);
}

void LayerBase::listControlKeeped(ControlId list, int row, int column, KsControllBase& control)
{
    // The filter gets 65535 for the column, while the hook gets the real one.
    if (!willFilterEvent(list, row, noColumn))
        onListControlKeeped(list, row, column, control);
}

void LayerBase::listControlLeaved(ControlId list, int row, int column, KsControllBase& control)
{
    if (!willFilterEvent(list, row, noColumn))
        onListControlLeaved(list, row, column, control);
}

void LayerBase::notifyBoxMsg(NotifyData* data)
{
    if (data)
        onReceiveNotifyBoxMsg(data->msgId, data->button, data->param1.get(), data->param2.get());
}

} // namespace UI

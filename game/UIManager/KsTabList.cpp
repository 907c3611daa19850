/*
 * Keeps one of several check buttons chosen and shows the page that belongs to it. add collects
 * the check buttons, and their order of adding is their index. setSelectedIndex goes through
 * onManagedEvent, which only reports the choice to the layer; selected_ and what is seen change in
 * onTabSelected. tabs_ holds weak pointers, so a tab that is gone reads as null while the others
 * keep their index.
 */
#include "game/UIManager/KsTabList.h"

#include "game/Kestrin/Game/ControllData.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsCheckButton.h"
#include "game/UIManager/UIManager.h"

namespace UI {

constexpr int chosenZ = 11, otherZ = 10;

void KsTabList::add(engine::RefPtr<engine::Node> child, int z, int tag)
{
    auto* tab = dynamic_cast<KsCheckButton*>(child.get());
    if (!tab)
        return KsControllBase::add(std::move(child), z, tag);
    tabs_.emplace_back(tab);
    KsContainerControl::add(std::move(child), z, tag);
    // Applied again after each new tab, so a later one starts unchecked with its page hidden.
    // Until the tab at selected_ has been added, this does nothing.
    onTabSelected(selected_);
}

void KsTabList::onInstall()
{
    TouchedControl::onInstall();
    // Reports the first tab on each install, whatever was chosen before.
    setSelectedIndex(0);
}

KsCheckButton* KsTabList::getTabByIndex(int index) const
{
    return index >= 0 && index < static_cast<int>(tabs_.size()) ? tabs_[index].get() : nullptr;
}

KsControllBase* KsTabList::getSubTabRoot(int index) const
{
    const KsCheckButton* tab = getTabByIndex(index);
    return tab ? tab->child<KsControllBase>(pageTag) : nullptr;
}

void KsTabList::setTabEnable(int index, bool enable)
{
    if (KsCheckButton* tab = getTabByIndex(index))
        tab->setCtrlIsEnable(enable);
}

void KsTabList::setTabVisible(int index, bool visible)
{
    if (KsCheckButton* tab = getTabByIndex(index))
        tab->setVisible(visible);
}

void KsTabList::enableAllTab(bool enable)
{
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i)
        setTabEnable(i, enable);
}

void KsTabList::setTabString(int index, const std::string& text)
{
    if (KsCheckButton* tab = getTabByIndex(index))
        tab->setString(text);
}

// --- Choosing ---------------------------------------------------------------------------------------------

void KsTabList::setSelectedIndex(int index)
{
    if (KsCheckButton* tab = getTabByIndex(index))
        onManagedEvent(*tab);
}

void KsTabList::onTabSelected(int index)
{
    if (!getTabByIndex(index))
        return;
    selected_ = index;
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i)
        if (KsCheckButton* tab = getTabByIndex(i)) {
            const bool chosen = i == index;
            tab->setCheckState(chosen);
            tab->showChildByTag(pageTag, chosen);
            tab->setZ(chosen ? chosenZ : otherZ);
        }
}

bool KsTabList::onManagedEvent(KsButtonControll& button)
{
    // The index is found by comparing pointers. A button that is no tab of this list, or a list
    // without a layer, reports nothing, yet the result is true as well.
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i)
        if (LayerBase* layer = parentLayer(); layer && getTabByIndex(i) == &button) {
            layer->tablistSelected(*this, i, *getTabByIndex(i));
            break;
        }
    return true;
}

bool KsTabList::touchBegan(const engine::Touch& touch)
{
    return mayBeTouched() && isControlInTouch(touch.now) && press(touch.now);
}

void KsTabList::touchEnded(const engine::Touch& touch)
{
    // Letting go over the chosen tab does not reach the base class, so it is not handled as a new
    // choice.
    if (buttonAt(touch.now) != getTabByIndex(selected_))
        KsContainerControl::touchEnded(touch);
}

REGISTER_CONTROL(ControlType::TabList, KsTabList)

} // namespace UI

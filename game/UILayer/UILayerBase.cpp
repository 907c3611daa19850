/*
 * Gives pages their back key, their tab selection and two ways of opening. Each opening hides the
 * page or its list first and queues a callback behind a zero delay; the callback shows it again,
 * starts the movement, calls the subclass hook and plays the opening sound. The back key raises a
 * question box with the page as its delegate.
 */
#include "game/UILayer/UILayerBase.h"

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/SceneManager/BaseScene.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/KsTableView.h"
#include "game/base/Screens.h"
#include "names/texts/Exit.h"

#include <utility>

namespace UI {

constexpr AudioCommonType openingSound = 45;
constexpr engine::Point above{ 0, 400 };

// Static, so one open question holds back the key on every page, not just on the page that asked.
bool UILayerBase::n_mKeyCountTime = false;

void UILayerBase::onInit()
{
    LayerBase::onInit();
    // A layer that the map knows no page for does not listen to the keys.
    if (UIMapInstance::shareInstance()->getPageOf(layerName()) != NoPage)
        engine::keys().listen(*this, *this);
}

void UILayerBase::onLayerShow(engine::Object* tab, engine::Object*)
{
    // Each tab list of the layout gets the same tab; a null tab leaves them as they are.
    for (const auto& control : layout()->children)
        if (tab && control->type == ControlType::TabList)
            tablistSelected(Id<KsTabList>{ control->id }, engine::intOf(tab));
}

void UILayerBase::close()
{
    leavePage();
}

void UILayerBase::backPressed()
{
    if (n_mKeyCountTime)
        return;
    n_mKeyCountTime = true; // the box takes it back
    screens().ShowMessageBox({ .title = {},
        .content = DB::text(Texts::ExitAsk),
        .msgId = leaveQuestion,
        .delegate = this,
        .buttons = BoxOk | BoxCancel | BoxClose });
}

void UILayerBase::onRunUpDownOpenAction()
{
    // Hidden, so that the jump of 400 upwards is not seen; slideDown() moves the page by the
    // opposite amount, back to where it began.
    setVisible(false);
    run(engine::sequence({ engine::moveBy(0, above), engine::delay(0),
        engine::call(engine::Callback<>(this, &UILayerBase::slideDown)) }));
}

void UILayerBase::slideDown()
{
    const BaseScene* scene = GetParentScene();
    setVisible(!scene || scene->layerIsShow(layerName())); // it may have been left meanwhile
    run(engine::popOut(engine::moveBy(0.3f, engine::Point{} - above)));
    onupDownOPActionCallBack();
    AudioVarnInstance::shareInstance()->playCommonMusic(openingSound);
}

void UILayerBase::onRunHouseOpenAction(Id<KsTableView> table)
{
    // A list already on view is only refreshed during an update: no animation, hook or sound.
    if (KsTableView* list = getTableViewById(table); isUpdate() && list && list->visible())
        return list->reloadData();
    // The callback carries no argument, so the id waits here; a second call before it runs
    // replaces it.
    openingTable_ = table;
    if (!showCtrlById(table, false))
        return;
    run(engine::sequence(
        { engine::delay(0), engine::call(engine::Callback<>(this, &UILayerBase::openTable)) }));
}

void UILayerBase::openTable()
{
    // Another list may have taken the place of the first before it opened.
    KsTableView* table = getTableViewById(std::exchange(openingTable_, {}));
    if (!table)
        return;
    // The rows are renewed and their entry started while the list is still hidden, so the old rows
    // do not show.
    table->reloadData();
    table->runEnterCellAction();
    table->setCtrlIsVisible(true);
    onHouseOpenActionCallBack();
    AudioVarnInstance::shareInstance()->playCommonMusic(openingSound);
}

} // namespace UI

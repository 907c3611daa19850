/*
 * Runs the bar that leads to the main pages, with badges for what waits there and a line of
 * broadcasts. onInstall and onLayerShow draw the badges from what the handlers already know, and
 * messages refresh them one at a time. The broadcasts form a circle: runMsgAction sends the front
 * message across the window, and msgActionCallBack then puts it away and sends the notice that
 * starts the next.
 */
#include "names/BottomMenu.h"
#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "game/base/ScreenPlace.h"
#include "game/base/Screens.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>

namespace UI {

namespace {

// The bar at the bottom of the pages: the way to the main ones, and the line of broadcasts.
class BottomMenuLayer : public ShadowLayerBase {
    void onInstall() override;
    void onLayerShow(engine::Object* first, engine::Object* second) override;
    void onUnInstall() override;
    bool onTouchBegin(engine::Point inLayer) override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    void onStoreBtnClicked();

    void buildBroadcastLine();
    void runMsgAction();
    void msgActionCallBack();

    void updateEquipHouseSubScript();
    void onUpdateMallFreeFlag(bool isFree);
    void updateCardScrapCount();
    void updateCardScrap();
    void updateTaskScriptCount();
    void showNew(Id<KsSubScript> badge, bool show);

    DB::IBagEquipHandler* equipment_ = DB::handler<DB::IBagEquipHandler>();
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::ISystemInfoHandler* system_ = DB::handler<DB::ISystemInfoHandler>();
    DB::ITaskHandler* tasks_ = DB::handler<DB::ITaskHandler>();
    DB::ICardScrapHandler* scraps_ = DB::handler<DB::ICardScrapHandler>();
    DB::IMallHandler* mall_ = DB::handler<DB::IMallHandler>();
};

void BottomMenuLayer::onInstall()
{
    ShadowLayerBase::onInstall();
    // The window is built first, since runMsgAction places the line by the size of that window.
    buildBroadcastLine();
    runMsgAction();

    // What is unknown is asked for without waiting. The badges below show the present state and
    // are drawn again when the answers arrive.
    if (!tasks_->areTasksKnown())
        tasks_->requestTaskList();
    if (!scraps_->areScrapsKnown())
        scraps_->onRequestCardScrapBp();
    // The order matters: this call switches the cards badge on or off, while updateCardScrap can
    // only switch it on. The other way round, pieces waiting to be seen would lose their badge
    // whenever no card is complete.
    updateCardScrapCount();
    updateCardScrap();
    updateTaskScriptCount();
}

void BottomMenuLayer::onLayerShow(engine::Object* first, engine::Object* second)
{
    ShadowLayerBase::onLayerShow(first, second);
    // Done at each showing and not just at installation, because formulas and the free offer may
    // have changed while the bar was hidden.
    updateEquipHouseSubScript();
    onUpdateMallFreeFlag(mall_->getm_MallSub());
}

void BottomMenuLayer::onUnInstall()
{
    ShadowLayerBase::onUnInstall();
    system_->clearParadeMsg();
}

bool BottomMenuLayer::onTouchBegin(engine::Point inLayer)
{
    constexpr float width = 640, height = 148;
    // The screen offset is added before the comparison, and the edges belong to the bar. With
    // offsets of 0 the point (640, 148) is inside and (320, 149) is not.
    const engine::Point point = inLayer + engine::Point{ Base::getXOffset(), Base::getYOffset() };
    return point.x >= 0 && point.x <= width && point.y >= 0 && point.y <= height;
}

void BottomMenuLayer::onButtonClicked(ControlId id, const char*, int)
{
    switch (id) {
    case BottomMenu::Broadcasts:
        return showLayer("SpeakInformation");
    case BottomMenu::Home:
        return showUI(PageCenterMenu);
    case BottomMenu::LineUp:
        // The place is chosen before the page opens, so that the page finds the choice already
        // made.
        cards_->SetCurSelectedFightCardPlace(1);
        return showUI(PageCardEquipInfo);
    case BottomMenu::Equip:
        return showUI(PageEquiphouse);
    case BottomMenu::Tasks:
        return showUI(PageNewTask);
    case BottomMenu::Store:
        return onStoreBtnClicked();
    case BottomMenu::Cards:
        // Asked for at every tap, even if the pieces are known, unlike in onInstall; the page
        // opens without waiting for the answer.
        scraps_->onRequestCardScrapBp();
        return showUI(PageCardHouse);
    }
}

void BottomMenuLayer::onStoreBtnClicked()
{
    // From outside, the mall is opened at its chests. Inside it, a message asks for them instead
    // of opening the page again, and if they are already showing the tap does nothing.
    if (!mall_->IsInMall())
        return showUI(PageMall, MallChests);
    if (!mall_->getIsInBoxLayer())
        notifyMsg(MallChestsWanted);
}

bool BottomMenuLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::EquipArrived:
    case DB::EquipComposed:
        updateEquipHouseSubScript();
        return msg->id == DB::EquipArrived;
    case DB::MarqueeMsgArrived:
        runMsgAction();
        return false;
    case DB::MallBadge:
        // The message carries a number, and any value but 0 means that something is free.
        onUpdateMallFreeFlag(engine::intOf(msg->obj1.get()) != 0);
        return false;
    case DB::ScrapsCombined:
    case DB::ScrapsArrived:
        updateCardScrapCount();
        return false;
    case DB::QuestsArrived:
    case DB::QuestsChanged:
        updateTaskScriptCount();
        return false;
    case DB::ScrapBadge:
        updateCardScrap();
        return false;
    }
    return false;
}

// --- Broadcasts -------------------------------------------------------------------------------------------

constexpr engine::Size broadcastWindow{ 312, 32 };

// The line runs behind a window in its frame.
void BottomMenuLayer::buildBroadcastLine()
{
    constexpr int tag = 10;
    KsControllBase* frame = getControllById(BottomMenu::BroadcastFrame);
    // The reference is held because detach takes the line from its parent; without it the line
    // might be destroyed before the window takes it over.
    const engine::RefPtr<KsControllBase> line = getControllById(BottomMenu::Broadcast);
    // A child with this tag means that the window is already there, so a second call neither
    // builds another nor moves the line again.
    if (!ENGINE_CHECK(frame) || !ENGINE_CHECK(line) || frame->child(tag))
        return;
    const auto window = engine::make<engine::ClipNode>();
    window->setSize(broadcastWindow);
    // Minus half the size, (-156, -16), centres the window on the origin of the frame.
    window->setPosition({ -broadcastWindow.width / 2, -broadcastWindow.height / 2 });
    frame->addToChild(window, 0, tag);
    line->detach();
    window->add(line);
}

// A new message starts over, also while one is still running.
void BottomMenuLayer::runMsgAction()
{
    constexpr float pause = 3, pointsPerSecond = 60;
    const DB::sysMsg* message = system_->getParadeMsgNewFront();
    KsMultiLabel* line = getMultiLabelById(BottomMenu::Broadcast);
    // Set before the return below, so that the hint comes back when the last message has run.
    showCtrlById(BottomMenu::BroadcastsHint, !message);
    if (!message || !line)
        return;
    const float width = line->setLine(message->text);
    // This also drops the callback of the run that is cut short. Otherwise it could put away a
    // message that has not finished.
    line->stopCtrlAllActions();
    line->setCtrlPosition({ broadcastWindow.width, broadcastWindow.height });
    // The line waits 3 seconds at x 312, the right edge of the window, and so out of sight. Its
    // width sets the time: a line of 600 points takes 10 seconds to reach x -600, its own width
    // past the left edge.
    line->runCtrlAction(engine::sequence(
        { engine::delay(pause), engine::moveTo(width / pointsPerSecond, { -width, broadcastWindow.height }),
            engine::call(this, &BottomMenuLayer::msgActionCallBack) }));
}

void BottomMenuLayer::msgActionCallBack()
{
    setLabelString(BottomMenu::Broadcast, "");
    // The finished message has to be moved before the notice goes out, since runMsgAction takes
    // the front of the new ones. In the other order the same message could run again.
    system_->moveNewToOld();
    notifyMsg(DB::MarqueeMsgArrived); // the next one comes, and an open history has one more
}

// --- Badges -----------------------------------------------------------------------------------------------

void BottomMenuLayer::showNew(Id<KsSubScript> badge, bool show)
{
    // A bar without this badge is passed over, so callers need not test for it.
    if (KsSubScript* control = getSubScriptById(badge))
        control->showNew(show);
}

void BottomMenuLayer::updateEquipHouseSubScript()
{
    KsSubScript* badge = getSubScriptById(BottomMenu::EquipBadge);
    if (!badge)
        return;
    const int formulas = equipment_->onGetFormulaNum();
    badge->setInt(formulas);
    // Number and hopping are both set each time, so with 0 formulas the badge comes to rest again.
    badge->showHopping(formulas != 0);
}

void BottomMenuLayer::onUpdateMallFreeFlag(bool isFree)
{
    showNew(BottomMenu::StoreBadge, isFree);
    KsControllBase* store = getControllById(BottomMenu::Store);
    // The glow is added and hidden together with the badge, so the two always tell the same.
    if (isFree)
        KsControllBase::addBgEff(store, 0, "GuanghuanSprite1", {});
    else
        KsControllBase::hideBgEff(store);
}

// Whether some card can be put together from its pieces.
void BottomMenuLayer::updateCardScrapCount()
{
    const auto completes = [](const DB::CardScrap& scrap) {
        const unsigned needed = SpecialItemDataBase::find(scrap.itemId).piecesPerCard();
        // A need of 0 is ruled out first, because any count is at least 0 and would light the
        // badge. If a card takes 30 pieces, 29 are not enough and 30 are.
        return needed != 0 && scrap.count >= needed;
    };
    showNew(BottomMenu::CardsBadge, std::ranges::any_of(scraps_->getCardScrap(), completes));
}

// New pieces wait to be seen.
void BottomMenuLayer::updateCardScrap()
{
    // Without such an id the badge is left as updateCardScrapCount set it, not switched off.
    if (scraps_->getScrapId())
        showNew(BottomMenu::CardsBadge, true);
}

void BottomMenuLayer::updateTaskScriptCount()
{
    constexpr int finished = 1;
    // Compares the status of each task with 1; a single match lights the badge.
    showNew(BottomMenu::TasksBadge,
        std::ranges::count(tasks_->getAllTask(), finished, &DB::stTaskData::status) > 0);
}

} // namespace

REGISTER_LAYER("BottomMenu", BottomMenuLayer)

} // namespace UI

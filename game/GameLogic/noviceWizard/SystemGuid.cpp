#include "game/GameLogic/noviceWizard/SystemGuid.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/NetManager/NetEvents.h"
#include "game/SceneManager/SceneManager.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsAnimationControll.h"
#include "game/UIManager/KsLabelControll.h"
#include "names/SystemGuid.h"
#include "names/VarnUI.h"

#include <algorithm>

namespace UI {

constexpr int priority = -79; // the buttons of a box come first: it may tell that the connection is gone
constexpr unsigned explanation = 35; // the box's id
constexpr unsigned firstExplained = 2, lastExplained = 24, topicOfNone = 254;
constexpr int firstStep = 1, upgradeOfLineUp = 100;

static DB::IGuideHander& guides()
{
    return *DB::handler<DB::IGuideHander>();
}

SystemGuideLayer::SystemGuideLayer()
    : GuidingLayer(priority)
{
}

void SystemGuideLayer::onInstall()
{
    GuidingLayer::onInstall();
    hideControls();
}

void SystemGuideLayer::hideControls()
{
    showCtrlById(
        { SystemGuid::Hand, SystemGuid::Bubble, SystemGuid::Bubble2, SystemGuid::Text, SystemGuid::Text2 },
        false);
}

void SystemGuideLayer::ShowNovice(int step)
{
    const auto row = SysNoviceDataBase::find(static_cast<unsigned>(step));
    if (!row || explaining_)
        return;
    guides().setSysFlag(true);
    guides().setSystemGuideStep(step);
    if (row.stepOfGuide() == firstStep && row.guideId() != explained_) {
        begun_.push_back(row.guideId());
        guides().requestSysServerSystemGuid(std::to_string(row.guideId()));
        if (row.guideId() >= firstExplained && row.guideId() <= lastExplained)
            return explain(row);
    }
    showStep(row);
    guides().setSystemGuideStep(step + 1);
}

// Nothing else is shown until the player has read what the feature is good for.
void SystemGuideLayer::explain(SysNoviceDataBase row)
{
    CloseNovice();
    explained_ = row.guideId();
    explaining_ = true;
    NotificationNode::getInstance()->showSysGuideBox(
        { .content = DB::text(row.secondTextId() ? row.secondTextId() : row.textId()),
            .msgId = explanation,
            .delegate = this,
            .buttons = topicOfNone + row.guideId() });
}

void SystemGuideLayer::onReceiveNotifyBoxMsg(unsigned box, int, engine::Object*, engine::Object*)
{
    if (box != explanation || !std::exchange(explaining_, false))
        return; // or the player has left the game while he read
    const BaseScene* scene = SceneManager::getInstance()->currentScene();
    // A menu that opens anew asks for the step itself.
    if (scene && scene->layerIsShow("CenterMenu"))
        ShowNovice(guides().getSystemGuidStep());
    showUI(PageCenterMenu);
}

void SystemGuideLayer::showStep(SysNoviceDataBase row)
{
    shown_ = true;
    hideControls();
    openHole(engine::Rect(row.holeX(), row.holeY(), row.holeWidth(), row.holeHeight()));
    const auto point = [&](ControlId id, int x, int y) {
        showCtrlById(id, x != 0);
        slideIn(getControllById(id), engine::Point(x, y));
    };
    point(SystemGuid::Bubble, row.arrowX(), row.arrowY());
    point(SystemGuid::Bubble2, row.secondArrowX(), row.secondArrowY());
    slideIn(getLabelById(SystemGuid::Text), DB::text(row.textId()),
        besideHole(engine::Rect(row.textX(), row.textY(), row.textWidth(), row.textHeight())));
    slideIn(getLabelById(SystemGuid::Text2), DB::text(row.secondTextId()),
        engine::Rect(row.secondTextX(), row.secondTextY(), row.secondTextWidth(), row.secondTextHeight()));
    if (row.showsHand())
        pointAtHole(getControllById(SystemGuid::Hand));
}

void SystemGuideLayer::CloseNovice()
{
    if (!std::exchange(shown_, false))
        return;
    hideControls();
    closeHole();
    notifyMsg(GuideHidden, this);
}

bool SystemGuideLayer::touchBegan(const engine::Touch& touch)
{
    if (!shown_)
        return false;
    if (!isHole(touch))
        return true;
    // The screen that opens goes on with the guide.
    const auto next = SysNoviceDataBase::find(static_cast<unsigned>(guides().getSystemGuidStep()));
    if (next && next.stepOfGuide() != firstStep)
        return false;

    std::vector<DB::SystemGuide>& due = guides().getSysemGuideList();
    if (due.empty()) {
        guides().setSysFlag(false);
        CloseNovice();
        return false;
    }
    const DB::SystemGuide following = due.front();
    due.erase(due.begin());
    guides().requestSystemGuidReward(following.guideType);
    ShowNovice(following.startStep);
    return true;
}

std::vector<unsigned> SystemGuideLayer::getUnFinishSystemGuide() const
{
    std::vector<unsigned> result;
    const auto isKnown = [&](unsigned guide) {
        return std::ranges::count(result, guide) || std::ranges::count(begun_, guide)
            || std::ranges::count(guides().getNovicData(), guide, &DB::SystemGuideStep::id);
    };
    for (const auto row : SysNoviceDataBase::all())
        if (!isKnown(row.guideId()))
            result.push_back(row.guideId());
    return result;
}

void SystemGuideLayer::startGuideFor(unsigned cardLevel)
{
    const std::vector<unsigned> open = getUnFinishSystemGuide();
    for (const auto row : SysNoviceDataBase::all())
        if (row.stepOfGuide() == firstStep && row.unlockLevel() > 1 && row.unlockLevel() <= cardLevel
            && std::ranges::count(open, row.guideId()))
            return ShowNovice(row.step());
}

bool SystemGuideLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (msg->id == DB::ChannelLoggedOut || msg->id == NET::GameLeft) {
        CloseNovice();
        begun_.clear();
        explaining_ = false;
    }
    if (msg->id != DB::CardUpgraded || engine::intOf(msg->obj2.get()) != upgradeOfLineUp
        || guides().getSysFlag())
        return false;
    const int card = static_cast<int>(engine::intOf(msg->obj1.get()));
    cardUpIndex_ = card % 10;
    startGuideFor(static_cast<unsigned>(card / 10));
    return false;
}

REGISTER_LAYER("SystemGuid", SystemGuideLayer)

} // namespace UI

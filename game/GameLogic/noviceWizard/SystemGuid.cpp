#include "names/SystemGuid.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "game/NetManager/NetEvents.h"
#include "game/SceneManager/SceneManager.h"
#include "game/UILayer/LayerFactory.h"
#include "names/VarnUI.h"
#include "names/tables/SysNoviceDataBase.h"

#include <algorithm>

namespace UI {

constexpr int priority = -79; // the buttons of a box come first: it may tell that the connection is gone
constexpr unsigned explanation = 35; // the box's id
constexpr unsigned topicOfNone = 254;
constexpr int firstStep = 1, upgradeOfLineUp = 100;
constexpr const char* startingPlaces[] = { "CenterMenu", "CopyMain" };

static DB::IGuideHander& guides()
{
    return *DB::handler<DB::IGuideHander>();
}

// From now on the guide counts as seen.
static void markSeen(int guide)
{
    guides().requestSysServerSystemGuid(std::to_string(guide));
    guides().requestSystemGuidReward(guide);
}

namespace {

// Leads through a feature that has just opened: a box explains it, then the steps begin in the main menu. It
// waits until the player has come back from his fight and has seen what he got there.
class SystemGuideLayer : public GuidingLayer {
public:
    SystemGuideLayer()
        : GuidingLayer(priority)
    {
    }
    // The first step of a guide begins it.
    void ShowNovice(int step) override;
    std::vector<unsigned> getUnFinishSystemGuide() const override;
    int getCardUpIndex() const override { return cardUpIndex_; }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override { hideStep(); }
    void onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object*, engine::Object*) override;

    Target target() const override;
    void showStep() override;
    void hideStep() override;
    void endStep() override;
    void onIdle(float seconds) override;

    // Those whose first row answers true begin, one after the other.
    template <class Begins> void expect(Begins begins);
    void expectGuidesOfPlayer();
    void startNext();
    void explain(SysNoviceDataBase row);

    bool explaining_ = false;
    int cardUpIndex_ = -1;
    unsigned playerLevel_ = 0; // as it was last seen
    std::vector<unsigned> expected_; // since the player came
};

static SysNoviceDataBase rowOf(int step)
{
    return SysNoviceDataBase::find(static_cast<unsigned>(step));
}

void SystemGuideLayer::ShowNovice(int step)
{
    const auto row = rowOf(step);
    if (!row || explaining_)
        return;
    guides().setSysFlag(true);
    guides().setSystemGuideStep(step);
    if (row.stepOfGuide() == firstStep)
        explain(row);
}

// Nothing else is shown until the player has read what the feature is good for.
void SystemGuideLayer::explain(SysNoviceDataBase row)
{
    explaining_ = true;
    NotificationNode::getInstance()->ShowSysGuideBox(
        { .content = DB::text(row.secondTextId() ? row.secondTextId() : row.textId()),
            .msgId = explanation,
            .delegate = this,
            .buttons = topicOfNone + row.guideId() });
}

void SystemGuideLayer::onReceiveNotifyBoxMsg(unsigned box, int, engine::Object*, engine::Object*)
{
    if (box != explanation || !std::exchange(explaining_, false))
        return; // or the player has left the game while he read
    markSeen(static_cast<int>(rowOf(guides().getSystemGuidStep()).guideId()));
    // There already, he may have got something meanwhile that he has yet to see.
    if (!SceneManager::getInstance()->currentScene()->layerIsShow("CenterMenu"))
        showUI(PageCenterMenu);
    endStep();
}

GuidingLayer::Target SystemGuideLayer::target() const
{
    const auto row = rowOf(guides().getSystemGuidStep());
    return guides().getSysFlag() && !explaining_ ? Target{ row.layer(), row.control() } : Target();
}

void SystemGuideLayer::showStep()
{
    const auto row = rowOf(guides().getSystemGuidStep());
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
        pointAtHole(*getAnimationById(SystemGuid::Hand));
}

void SystemGuideLayer::hideStep()
{
    showCtrlById(
        { SystemGuid::Hand, SystemGuid::Bubble, SystemGuid::Bubble2, SystemGuid::Text, SystemGuid::Text2 },
        false);
    notifyMsg(GuideHidden, this);
}

void SystemGuideLayer::endStep()
{
    const int next = guides().getSystemGuidStep() + 1;
    guides().setSystemGuideStep(next);
    if (!rowOf(next) || rowOf(next).stepOfGuide() == firstStep)
        guides().setSysFlag(false);
}

void SystemGuideLayer::onIdle(float seconds)
{
    static constexpr float pause = 1.5f, patience = 10; // the main menu has pop-ups of its own
    // For want of material, or because the player went elsewhere, it cannot go on.
    if (guides().getSysFlag() && seconds > patience)
        guides().setSysFlag(false);
    // It leads to the main menu, so it takes nobody from where he has just gone.
    const auto isShown = [this](const char* layer) { return canShow({ layer }); };
    if (guides().getSysFlag() || seconds < pause || std::ranges::none_of(startingPlaces, isShown))
        return;
    expectGuidesOfPlayer();
    if (!guides().getNewFlag())
        startNext();
}

void SystemGuideLayer::startNext()
{
    std::vector<DB::SystemGuide>& due = guides().getSysemGuideList();
    if (due.empty())
        return;
    const DB::SystemGuide next = due.front();
    due.erase(due.begin());
    // Whoever has taken all his gifts knows the way to them.
    if (next.guideType == DB::guideOfLevelGifts
        && !DB::handler<DB::IUpgradeGiftHandler>()->isHaveGiftToReceive())
        return markSeen(next.guideType);
    ShowNovice(next.startStep);
}

// --- When a guide begins ----------------------------------------------------------------------------------

std::vector<unsigned> SystemGuideLayer::getUnFinishSystemGuide() const
{
    std::vector<unsigned> result;
    const auto isKnown = [&](unsigned guide) {
        return std::ranges::count(result, guide) || std::ranges::count(expected_, guide)
            || guides().hasFinished(guide);
    };
    for (const auto row : SysNoviceDataBase::all())
        if (!isKnown(row.guideId()))
            result.push_back(row.guideId());
    return result;
}

template <class Begins> void SystemGuideLayer::expect(Begins begins)
{
    const std::vector<unsigned> open = getUnFinishSystemGuide();
    for (const auto row : SysNoviceDataBase::all())
        if (row.stepOfGuide() == firstStep && std::ranges::count(open, row.guideId()) && begins(row)) {
            expected_.push_back(row.guideId());
            guides().getSysemGuideList().push_back(
                { static_cast<std::int16_t>(row.guideId()), static_cast<std::int16_t>(row.step()) });
        }
}

// A fight tells nobody of the levels that it brought, and whoever left right after it finds the guide later.
void SystemGuideLayer::expectGuidesOfPlayer()
{
    const DB::PlayerInfo& player = DB::player();
    if (std::exchange(playerLevel_, player.getLevel()) == player.getLevel())
        return;
    const auto reaches = [](unsigned reached, unsigned needed) { return needed != 0 && reached >= needed; };
    expect([&](SysNoviceDataBase row) {
        return reaches(player.getLevel(), row.playerLevel())
            || reaches(player.getMaxBattleId(), row.battleId());
    });
}

bool SystemGuideLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::ChannelLoggedOut:
    case NET::GameLeft:
        expected_.clear();
        explaining_ = false;
        playerLevel_ = 0;
        break;
    case DB::FightResultArrived: {
        const unsigned battle = DB::handler<DB::IFightHandler>()->getFightResultPrize().battleId;
        expect([=](SysNoviceDataBase row) { return row.battleId() == battle && battle != 0; });
        break;
    }
    case DB::CardUpgraded: {
        if (engine::intOf(msg->obj2.get()) != upgradeOfLineUp)
            break;
        const auto card = static_cast<unsigned>(engine::intOf(msg->obj1.get()));
        cardUpIndex_ = static_cast<int>(card % 10);
        const unsigned level = card / 10;
        expect([=](SysNoviceDataBase row) { return row.unlockLevel() > 1 && row.unlockLevel() <= level; });
        break;
    }
    }
    return false;
}

} // namespace

REGISTER_LAYER("SystemGuid", SystemGuideLayer)

} // namespace UI

/*
 * Holds the layers that lie over every scene, such as spinner, boxes, notices and guides, and
 * offers them to the game as its screens. Most calls go through show, which finds an overlay by
 * name or creates it, while each question gets a box of its own through ask. Notifications enter
 * at onReceiveNotifyMsg, are passed to the overlays and then close what no longer fits the state
 * of the connection. initNode must have built the root before any overlay can be shown.
 */
#include "game/GameLogic/NotificationNode/NotificationNode.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/GameLogic/NotificationNode/CachievementEnd.h"
#include "game/GameLogic/NotificationNode/DuplicationPlot.h"
#include "game/GameLogic/NotificationNode/FloatingLines.h"
#include "game/GameLogic/NotificationNode/FullScreenGainItem.h"
#include "game/GameLogic/NotificationNode/Guide.h"
#include "game/GameLogic/NotificationNode/Loading.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/GameLogic/NotificationNode/ScrollText.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/NetManager/NetEvents.h"
#include "game/SceneManager/SceneManager.h"
#include "game/base/ScreenPlace.h"
#include "game/base/StartStep.h"

#include <algorithm>
#include <limits>
#include <string_view>

namespace UI {

// A higher one lies over a lower one.
static constexpr struct {
    // Each layer that is created needs an entry, since create relies on finding its place here.
    const char* layer;
    int place;
} places[] = {
    { "Achievement", 1 },
    { "ScrollText", 5 },
    { "Loading", 9 },
    { "NewWizard", 10 },
    { "SystemGuid", 11 },
    { "CachievementEnd", 12 },
    { "FullScreenGainItem", 13 },
    { "FullScreenGainCard", 13 },
    { "FullScreenStrength", 13 },
    { "LoadingScene", 17 },
    { "LoudSpeaker", 18 },
    { "PVPLoading", 19 },
    { "Buytili", 20 },
    { "DuplicationPlot", 21 },
    { "NewFight", 22 },
    { "MovingText", 23 }, // often says why a pop-up refuses something
    { "Xuanyaoxinxi", 23 },
    { "FullCardBox", 24 },
    { "ImageMsgBox", 24 },
    { "MsgBox", 24 },
};
// Above the highest place in the table, which is 24.
constexpr int top = 25;

// The guides hide by themselves, and wait for the next player.
constexpr std::string_view outliveGame[] = { "Loading", "MovingText", "NewWizard", "SystemGuid" };

// Makes this node what screens() gives to the rest of the game.
static const Base::StartStep start("overlay", [] { setScreens(NotificationNode::getInstance()); });

void NotificationNode::init()
{
    NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Overlay, this);
    initNode();
}

void NotificationNode::initNode()
{
    root_ = engine::make<engine::Node>();
    Base::setNotificationNode(root_.get());
    // While an answer is awaited, not even the boxes above the spinner react.
    const auto lock = engine::make<engine::Node>();
    // The spinner itself lies at place 9, far below the boxes at 24, so it listens through this
    // empty node on top. LoadingLayer::touchBegan returns blocking_, so touches pass while nothing
    // is awaited.
    root_->add(lock, top);
    engine::touches().listen(*lock, show<LoadingLayer>("Loading"), std::numeric_limits<int>::min());
    // They wait until the player comes to what they speak of.
    show("NewWizard");
    show("SystemGuid");
}

void NotificationNode::unInitNode()
{
    // Each overlay is closed in the regular way first; removeChildren then takes off what is left,
    // such as the lock node.
    for (const auto& overlay : overlays())
        overlay->hideLayer();
    root_->removeChildren();
    Base::setNotificationNode(nullptr);
}

// --- Overlays ---------------------------------------------------------------------------------------------

std::vector<engine::RefPtr<LayerBase>> NotificationNode::overlays() const
{
    // A copy that holds references: callers close overlays while they loop, which changes the
    // children of root_ but neither this list nor the life of its layers. The lock node is no
    // LayerBase and is left out.
    std::vector<engine::RefPtr<LayerBase>> result;
    for (const auto& child : root_->children())
        if (auto* layer = dynamic_cast<LayerBase*>(child.get()))
            result.emplace_back(layer);
    return result;
}

// Gives the first overlay of that name, or null. Several boxes may share a name, so this is meant
// for layers that exist once.
LayerBase* NotificationNode::find(const std::string& layer) const
{
    for (const auto& child : root_->children())
        if (auto* overlay = dynamic_cast<LayerBase*>(child.get()); overlay && overlay->layerName() == layer)
            return overlay;
    return nullptr;
}

// Makes a new overlay even if one of that name is open; show is the way to reuse one. The layout
// comes from the AlertScene, and a layer that has no record there is created with an empty one.
LayerBase& NotificationNode::create(const std::string& layer)
{
    const ControlRecord scene = SceneManager::getInstance()->getSceneControlData("AlertScene");
    const auto* layout = static_cast<const SceneData*>(scene.get());
    const ControllData* record = layout ? layout->getLayerControlData(layer) : nullptr;
    const auto overlay = LayerBase::createLayerWithName(
        layer, nullptr, record ? ControlRecord(scene, record) : ControlRecord());
    const auto* found = std::ranges::find_if(places, [&](const auto& place) { return place.layer == layer; });
    root_->add(overlay, found->place);
    return *overlay;
}

// An overlay that is merely invisible is found as well and keeps its state, as the spinner and its
// awaited requests do.
LayerBase& NotificationNode::show(const std::string& layer)
{
    LayerBase* const overlay = find(layer);
    return overlay ? *overlay : create(layer);
}

void NotificationNode::destroy(const std::string& layer)
{
    if (LayerBase* overlay = find(layer))
        overlay->hideLayer();
}

bool NotificationNode::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // One overlay may close another while it hears the message. The list still holds the closed
    // one, but without a parent it is passed over. Overlays that are opened meanwhile do not hear
    // this message.
    for (const auto& overlay : overlays())
        if (overlay->parent())
            overlay->hear(msg);
    switch (msg->id) {
    case NET::GameLeft:
    case DB::ChannelLoggedOut:
        // endGame spares the boxes of the network, so the question whether to try again has to be
        // closed here.
        closeQuestionsAbout(NET::GameConnection);
        endGame();
        break;
    case NET::ConnectionUp:
    case NET::ConnectionUpAgain:
    case NET::ConnectionBroken:
        // These messages carry their connection in obj1. Its state has changed, so an open
        // question about it is out of date.
        closeQuestionsAbout(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
        break;
    }
    return false;
}

void NotificationNode::closeQuestionsAbout(unsigned connection)
{
    // LoadingLayer calls this too, when the last awaited answer has come after all.
    for (const auto& overlay : overlays())
        if (auto* box = dynamic_cast<NotificationBase*>(overlay.get());
            box && box->isAboutConnection(connection))
            box->hideNotifyBox();
}

// Nothing that was open leads back into the game.
void NotificationNode::endGame()
{
    // Boxes of the network stay, because they tell why the player is out. Other boxes go through
    // hideNotifyBox, so that their askers hear of it, and the remaining layers go unless they are
    // listed in outliveGame: "LoudSpeaker" is closed, "Loading" stays.
    for (const auto& overlay : overlays()) {
        auto* box = dynamic_cast<NotificationBase*>(overlay.get());
        if (box && !box->isAskedByNetwork())
            box->hideNotifyBox();
        else if (!box && !std::ranges::count(outliveGame, overlay->layerName()))
            overlay->hideLayer();
    }
}

// --- Boxes ------------------------------------------------------------------------------------------------

void NotificationNode::ask(const std::string& box, const Question& question)
{
    // Uses create, not show, so that a second question lies over the first instead of replacing it
    // and its asker. The name must be that of a NotificationBase, or the cast throws
    // std::bad_cast.
    dynamic_cast<NotificationBase&>(create(box)).ask(question);
}

void NotificationNode::ShowMessageBox(const Question& question)
{
    ask("MsgBox", question);
}

void NotificationNode::ShowFullBagBox(const Question& question)
{
    ask("FullCardBox", question);
}

void NotificationNode::ShowSysGuideBox(const Question& question)
{
    ask("ImageMsgBox", question);
}

void NotificationNode::ShowAchiveUpdate(const Question& question)
{
    ask("Achievement", question);
}

void NotificationNode::destroyMsgBoxs()
{
    // The askers learn that their boxes are gone but get no answer. Boxes of the network are
    // closed too, unlike in endGame.
    for (const auto& overlay : overlays())
        if (auto* box = dynamic_cast<NotificationBase*>(overlay.get()))
            box->hideNotifyBox();
}

// --- Notices ----------------------------------------------------------------------------------------------

void NotificationNode::showMovingText(const std::string& text)
{
    show<FloatingLines>("MovingText").showText(text);
}

void NotificationNode::updateShowMovingText(const std::string& text)
{
    show<FloatingLines>("MovingText").slideText(text);
}

void NotificationNode::showParadeMessageText(const std::string& text)
{
    show<FloatingLines>("Xuanyaoxinxi").showText(text);
}

void NotificationNode::showScrollText(const std::string& text, engine::Color color)
{
    show<ScrollText>("ScrollText").showScrollText(text, color);
}

void NotificationNode::appendScrollText(const std::string& text, engine::Color color)
{
    show<ScrollText>("ScrollText").appendScrollText(text, color);
}

bool NotificationNode::showRemind(int kind, const std::string& text)
{
    return show<RemindLayer>("CachievementEnd").addRemindText(kind, text);
}

// --- Waiting ----------------------------------------------------------------------------------------------

RequestSpinner& NotificationNode::getLoadingLayer()
{
    // initNode has already created it, so callers normally get the same spinner with all that it
    // is waiting for.
    return show<LoadingLayer>("Loading");
}

void NotificationNode::showLoadingSceneLayer()
{
    destroyLoadingSceneLayer(); // it begins anew
    show("LoadingScene");
}

void NotificationNode::destroyLoadingSceneLayer()
{
    destroy("LoadingScene");
}

void NotificationNode::showPvpLoading()
{
    show("PVPLoading");
}

void NotificationNode::destroyPvpLoading()
{
    destroy("PVPLoading");
}

// --- Pop-ups ----------------------------------------------------------------------------------------------

void NotificationNode::showbuyStrengLayer()
{
    show("Buytili");
}

void NotificationNode::showSpeakerInputLayer()
{
    show("LoudSpeaker");
}

void NotificationNode::showCOEquipLayer(unsigned equipId)
{
    show<CommonObtainLayer>("FullScreenGainItem").ShowGainEquip(equipId);
}

void NotificationNode::showCOStarStoneLayer(unsigned short itemId, unsigned short starLevel)
{
    show<CommonObtainLayer>("FullScreenGainItem").ShowGainStarStone(itemId, starLevel);
}

void NotificationNode::showCOCardLayer(unsigned cardId)
{
    show<CommonObtainLayer>("FullScreenGainCard").ShowGainCard(cardId);
}

void NotificationNode::showCStrengCardLayer(DB::CardInfo* before, DB::CardInfo* after)
{
    // Both states of the card are needed for the comparison; if one is null, nothing opens.
    if (before && after)
        show<CommonObtainLayer>("FullScreenStrength").ShowUpgradeCard(*before, *after);
}

void NotificationNode::showReincarnaCardLayer(DB::CardInfo* before, DB::CardInfo* after)
{
    showCStrengCardLayer(before, after);
}

// --- Tutorial, guides and stories -------------------------------------------------------------------------

void NotificationNode::showNoviceWizardLayer(int step, int)
{
    // Without the handler or its flag the step is dropped, not kept for later. The second
    // parameter has no effect here.
    const auto* guides = DB::handler<DB::IGuideHander>();
    if (guides && guides->getNewFlag())
        show<Guide>("NewWizard").ShowNovice(step);
}

void NotificationNode::showSystemGuideLayer(int step)
{
    const auto* guides = DB::handler<DB::IGuideHander>();
    if (guides && guides->getSysFlag())
        show<Guide>("SystemGuid").ShowNovice(step);
}

std::vector<unsigned> NotificationNode::getSysGuideCount() const
{
    // Looks with find, so that a mere question does not create the guide. Without one the list is
    // empty.
    const auto* guide = dynamic_cast<Guide*>(find("SystemGuid"));
    return guide ? guide->getUnFinishSystemGuide() : std::vector<unsigned>();
}

int NotificationNode::getSystemCardUpIndex() const
{
    const auto* guide = dynamic_cast<Guide*>(find("SystemGuid"));
    // Without a guide the index is -1.
    return guide ? guide->getCardUpIndex() : -1;
}

void NotificationNode::showFightTalkLayer(int scene, int moment)
{
    // Tested before show, so that no talk layer is created once everything has been said.
    if (FightTalkLayer::isFlag)
        show<FightTalkLayer>("NewFight").ShowFightTalkStep(scene, moment);
}

void NotificationNode::showDuplicationPlotLayer(unsigned battle)
{
    // A story that is still open goes on undisturbed, and the new request is dropped even if it
    // names another battle.
    if (!find("DuplicationPlot"))
        show<DuplicationPlotLayer>("DuplicationPlot").tell(battle);
}

} // namespace UI

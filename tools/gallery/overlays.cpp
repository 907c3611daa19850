/*
 * Keeps a table of overlays, each with a name, a time in seconds and a function that brings it up,
 * which callers reach through overlays(). The functions ask the one shared notification node for a
 * layer or a box, or set a flag and a step in the guide handler. They do not lower the guide flags
 * again themselves; endOverlays does that and builds the node anew, so it belongs between one
 * overlay and the next.
 */
#include "tools/gallery/overlays.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "names/texts/Card.h"
#include "names/texts/Equip.h"
#include "names/texts/Exit.h"
#include "names/texts/Stamina.h"

namespace {

UI::NotificationNode& node()
{
    return *UI::NotificationNode::getInstance();
}

// Asks for no layer: the lesson is started by the handler's flag and step alone, and the flag
// stays up until endOverlays.
void showLesson(int step)
{
    auto* guides = DB::handler<DB::IGuideHander>();
    guides->setNewFlag(true);
    guides->setCurrentStep(step);
    UI::noviceTalkFinished = true;
}

void showGuide(int step)
{
    DB::handler<DB::IGuideHander>()->setSysFlag(true);
    node().showSystemGuideLayer(step);
}

void showGrownCard()
{
    DB::CardInfo* card = DB::handler<DB::ICardInfoHandler>()->getCardInfoByIndex(0);
    // The layer compares two records, so one is made from the card's own base id and star level.
    // It is freed when this function returns. Index 0 is read at once, so the player must own a
    // card.
    const auto before = engine::make<DB::CardInfo>(card->getBaseId(), 1, card->starLevel);
    node().showCStrengCardLayer(before.get(), card);
}

// The lambdas capture nothing, so they can become plain function pointers. Texts and cards are
// looked up when an entry is shown and must be loaded by then.
constexpr Overlay all[] = {
    { "MsgBox", 2,
        [] {
            node().ShowMessageBox(
                { .content = DB::text(Texts::ExitAsk), .buttons = UI::BoxOk | UI::BoxCancel });
        } },
    { "MsgBoxYes", 2, [] { node().ShowMessageBox({ .content = DB::text(Texts::ExitAsk) }); } },
    { "MsgBoxGoto", 2,
        [] {
            node().ShowMessageBox(
                { .content = DB::text(Texts::CardBagFull), .msgId = 28, .buttons = UI::BoxGoto });
        } },
    { "FullCardBox", 2,
        [] {
            node().ShowFullBagBox(
                { .content = DB::text(Texts::CardBagFull), .buttons = UI::BoxOk | UI::BoxContinue });
        } },
    { "ImageMsgBox", 2, [] { showGuide(8); } },
    { "SystemGuid", 2, [] { showGuide(11); } },
    { "NewWizard", 2, [] { showLesson(5); } },
    { "NewFight", 1,
        [] {
            UI::FightTalkLayer::isFlag = true;
            node().showFightTalkLayer(1, 0);
        } },
    { "DuplicationPlot", 1, [] { node().showDuplicationPlotLayer(101); } },
    { "Loading", 2.5f, [] { node().getLoadingLayer().waitingToReturn(2, "card.lock", "", {}); } },
    { "LoadingScene", 1, [] { node().showLoadingSceneLayer(); } },
    { "MovingText", 1,
        [] {
            node().showMovingText(DB::text(Texts::StaminaFull));
            node().showMovingText(DB::text(Texts::EquipBagFull) + " " + DB::text(Texts::CardBagFull));
        } },
    { "Xuanyaoxinxi", 1,
        [] {
            node().showParadeMessageText(
                "[color:#FF8000]" + DB::player().getNickName() + "[color] " + DB::text(Texts::CardBagFull));
        } },
    { "ScrollText", 4,
        [] {
            node().showScrollText(DB::text(Texts::StaminaFull), { 255, 216, 0 });
            node().appendScrollText(DB::text(Texts::CardBagFull), { 255, 255, 255 });
        } },
    { "CachievementEnd", 0.5f, [] { node().showRemind(1, DB::text(Texts::StaminaFull)); } },
    { "Achievement", 2, [] { node().ShowAchiveUpdate({ .content = DB::text(Texts::StaminaFull) }); } },
    { "Buytili", 2, [] { node().showbuyStrengLayer(); } },
    { "LoudSpeaker", 2, [] { node().showSpeakerInputLayer(); } },
    { "FullScreenGainItem", 4,
        [] { node().showCOEquipLayer(DB::handler<DB::IBagEquipHandler>()->getBagEquipByIndex(0)->id); } },
    { "FullScreenGainStone", 4, [] { node().showCOStarStoneLayer(203, 3); } },
    { "FullScreenGainCard", 4,
        [] { node().showCOCardLayer(DB::handler<DB::ICardInfoHandler>()->getCardInfoByIndex(0)->autoId); } },
    { "FullScreenStrength", 4, showGrownCard },
};

} // namespace

std::span<const Overlay> overlays()
{
    return all;
}

void endOverlays()
{
    auto* guides = DB::handler<DB::IGuideHander>();
    guides->setNewFlag(false);
    guides->setSysFlag(false);
    // The order matters: the next overlay needs a node that has been set up again.
    node().unInitNode();
    node().initNode();
}

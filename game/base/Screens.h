#pragma once

#include "engine/base/Callback.h"
#include "game/base/LoadingConfig.h"
#include "game/base/NotifyNodeDelegate.h"

#include <string>
#include <vector>

namespace DB {
class CardInfo;
}

namespace UI {

// A question to the player. The answer, a BoxButton, goes to `answered`, or with the number of the question
// to a delegate. Either may be gone by then: a callback dies with its target, a delegate is an
// engine::Object.
//
//     screens().ShowMessageBox({ .content = DB::text(Texts::SellAsk),
//         .buttons = BoxOk | BoxCancel | BoxClose,
//         .answered = { this, [this](unsigned button) { ... } } });
struct Question {
    std::string title = {}, content = {};
    unsigned msgId = 0;
    NotifyNodeDelegate* delegate = nullptr;
    unsigned buttons = BoxYes;
    Base::Argument param1 = {}, param2 = {};
    engine::Callback<unsigned> answered = {};
};

// The tabs of the mall, for whoever opens it: `showUI(PageMall, MallChests)`.
enum MallTabIndex { MallLottery, MallChests, MallOffers, MallTopUps };

// Watches requests and attempts to connect, and shows a spinner when one takes long.
class RequestSpinner {
public:
    virtual ~RequestSpinner() = default;
    virtual void waitingToReturn(
        unsigned connection, const char* route, const char* text, const LoadingConfig& config) = 0;
    virtual void waitingToReturn(unsigned connection, const LoadingConfig& config) = 0;
    virtual void cancelWaitingToReturn() = 0;
    virtual void onRecvNetMessage(const char* route) = 0;
    virtual void onConnectSuccess(unsigned connection) = 0;
    virtual void onConnectFail(unsigned connection) = 0;
    virtual void onConnectBroken(unsigned connection) = 0;
    virtual void clearListenNetMessage(unsigned connection) = 0;
    virtual void removeConnectionListen(unsigned connection) = 0;
    virtual void sendCachedMsgAgain(unsigned connection) = 0;
};

// What the core and the handlers ask of the screens, which they do not know.
//
//     UI::screens().showMovingText(DB::text(Texts::LoginNameEmpty));
class Screens {
public:
    virtual ~Screens() = default;

    // A floating line for short notices, and the strip for news.
    virtual void showMovingText(const std::string& text) = 0;
    virtual void showParadeMessageText(const std::string& text) = 0;

    virtual void ShowMessageBox(const Question& question) = 0;
    virtual void ShowFullBagBox(const Question& question) = 0;

    // A page by its number.
    virtual void showUI(int page, Base::Argument obj1 = {}, Base::Argument obj2 = {}) = 0;
    virtual void showStaticUI(int page, Base::Argument obj1 = {}, Base::Argument obj2 = {}) = 0;
    virtual void showGotoMallChongZhiUI(int page, Base::Argument obj1 = {}, Base::Argument obj2 = {}) = 0;
    // A pop-up by its layer name.
    virtual void showStaticLayer(const char* layer, Base::Argument obj1 = {}, Base::Argument obj2 = {}) = 0;

    // Covers everything while a scene is prepared; the scene takes it away.
    virtual void showLoadingSceneLayer() { }
    virtual void destroyLoadingSceneLayer() { }

    // The player and the opponent of a fight, while it is prepared. It ends itself.
    virtual void showPvpLoading() { }
    virtual void destroyPvpLoading() { }

    // Offers stamina for gold.
    virtual void showbuyStrengLayer() { }
    // Takes a message to everybody.
    virtual void showSpeakerInputLayer() { }

    // What the player has just got, over everything; a tap closes it. A card shows what it was before.
    virtual void showCOEquipLayer(unsigned /*equipId*/) { }
    virtual void showCOStarStoneLayer(unsigned short /*itemId*/, unsigned short /*starLevel*/) { }
    virtual void showCOCardLayer(unsigned /*cardId*/) { }
    virtual void showCStrengCardLayer(DB::CardInfo* /*before*/, DB::CardInfo* /*after*/) { }
    virtual void showReincarnaCardLayer(DB::CardInfo* /*before*/, DB::CardInfo* /*after*/) { }

    // The tutorial of a new player, and the guides of the features. Nothing happens while none runs.
    virtual void showNoviceWizardLayer(int /*step*/, int /*subStep*/) { }
    virtual void showSystemGuideLayer(int /*step*/) { }
    // The guides that have not begun yet, and the card of the line-up whose level began the last one, or -1.
    virtual std::vector<unsigned> getSysGuideCount() const { return {}; }
    virtual int getSystemCardUpIndex() const { return -1; }

    // The scene (Base::SceneType) that a layer belongs to.
    virtual int getSceneTypeByLayer(const char* layer) const = 0;

    virtual void playCommonMusic(unsigned id) = 0;

    // What the figures say during the first fights, and the story of a campaign battle.
    virtual void showFightTalkLayer(int /*scene*/, int /*moment*/) { }
    virtual void showDuplicationPlotLayer(unsigned /*battle*/) { }

    virtual RequestSpinner& getLoadingLayer() = 0;
};

// Until the screens are there, nothing is shown.
Screens& screens();
void setScreens(Screens* screens);

} // namespace UI

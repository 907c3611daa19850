#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IAIHandler.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/MenuMemory.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/GameLogic/motion/RollingNumber.h"
#include "game/UILayer/Screen.h"

namespace UI {

// The main menu: every feature is entered from here. The class has one file for each of its concerns: the
// entries and their gates, the line-up, the badges, and what counts by itself.
class CenterMenuLayer : public UILayerBase {
    void onInstall() override;
    void onLayerShow(engine::Object* first, engine::Object* second) override;
    void onEnterLayer() override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void onReceiveNotifyBoxMsg(
        unsigned boxId, int button, engine::Object* first, engine::Object* second) override;
    bool onTouchBegin(engine::Point) override { return true; }

private:
    static constexpr unsigned shopVip = 5; // above it the mysterious shop stays
    static constexpr char shopOfMenu = 3;

    // --- Scenery ---
    void buildScenery();
    // Glides to one of the places that the tutorial speaks of.
    void setCentPostion(int place);
    void updateFirstPayStateShow();

    // --- Entries ---
    // Whether the player has the level; else a text says which one he needs.
    void checkSystemOpenState();
    void showSceneEffect();
    void onCardCardStarStoneBtnClicked();
    bool hasPopUp() const;
    void leadTo(int page) const; // with the answer

    // --- Line-up ---
    void updateShowContent();
    void showFightPlace(int index);
    void dropIn(KsImageControll& portrait);
    void onHeroBtnClicked(int index, bool opensLineUp);

    // --- Badges ---
    void loadingData();
    void updatePlayerInfoShow();
    void showNewServerGift();
    void placeNewServerGift();
    void updateMailScriptCount(int unread);
    // What waits in the activity hall.
    enum Gift { BuyLimit, Cheese, DailyBoxes, LoginReward, GiftCount };
    void updateGiftGatherScriptCount(Gift gift, bool waits);
    void onUpdateLimittip();
    void updateCheestSubScript();
    void updateDailyActiveValueScriptCount();
    void updatesLoginRewardDataScriptCount(bool waits) { updateGiftGatherScriptCount(LoginReward, waits); }
    void updateEveryDayVipDataScript();
    void updateHunderDayScriptCount();
    void onupdateArenaSub();
    void updateLevelGifts();

    // --- What counts by itself ---
    void showGoldPool();
    void startUpdateGoldPoolNumber();
    void updateGoldPoolShowNumber();
    void onShopArrived();
    void setRandomButtonVisible(bool visible);
    void onRandomEventArrived();
    void resumeRandomEvent();
    void onRandomEventStarted();
    void onClickedRandomBtnEvents();
    void showRandomCountDown();

    // --- Pop-ups that open by themselves ---
    void onFuncShowNewLzayShow();
    bool showLoginAward();
    void showVipTip();
    bool onSysGuideFlag() const;

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::ISystemInfoHandler* system_ = DB::handler<DB::ISystemInfoHandler>();
    DB::IUpgradeGiftHandler* gifts_ = DB::handler<DB::IUpgradeGiftHandler>();
    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
    DB::IAIHandler* events_ = DB::handler<DB::IAIHandler>();
    DB::IMailHandler* mails_ = DB::handler<DB::IMailHandler>();
    DB::IPlayerInfoHandler* players_ = DB::handler<DB::IPlayerInfoHandler>();
    DB::IDailyActiveValueHandler* daily_ = DB::handler<DB::IDailyActiveValueHandler>();
    DB::IActivityHandler* activities_ = DB::handler<DB::IActivityHandler>();
    DB::IGuideHander* guides_ = DB::handler<DB::IGuideHander>();
    DB::IArenaHandler* arena_ = DB::handler<DB::IArenaHandler>();
    DB::IMysteriousShopHandler* shop_ = DB::handler<DB::IMysteriousShopHandler>();
    DB::IDuplicationHandler* campaign_ = DB::handler<DB::IDuplicationHandler>();
    DB::IMallHandler* mall_ = DB::handler<DB::IMallHandler>();
    DB::MenuMemory* memory_ = DB::handler<DB::MenuMemory>();

    engine::Point giftPlace_; // of the new server's gift, beside the daily offer
    RollingNumber goldPool_;
    engine::Timer goldPoolTick_{ *this };
    Countdown shopLeft_, eventLeft_;
};

} // namespace UI

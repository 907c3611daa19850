/*
 * Declares the one layer behind the fight screen, with its methods grouped by concern and all
 * working on the fields at the end. FightBaseLayer drives the fight and calls the overridden hooks
 * for waves, controls and loot; the private methods between them carry the state from one phase to
 * the next. That state is mostly the kind of count-down, the stage of the relive and the step
 * waiting in next_, and resetAllInfoForFightUI puts it back before each fight.
 */
#pragma once

#include "engine/draw/Texture.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/base/CountDownInstance.h"

namespace UI {

// The fight screen, for every kind of fight. Fighters arrive, the player puts his cards in order, both sides
// meet, and the waves play until the result screen of the fight's type opens.
class PveFightLayer : public FightBaseLayer, public CountDownDelegate {
    // --- The screen (PveFightLayer.cpp) ---
    void onInstall() override;
    void onUnInstall() override;
    void onEnterLayer() override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    void onReceiveNotifyBoxMsg(
        unsigned boxId, int button, engine::Object* first, engine::Object* second) override;
    void resetAllInfoForFightUI();
    // Can be called at any time: it does nothing unless an escort fight, the lent card and the
    // mark are all there.
    void markEscorted();
    void onFightersArrived();
    void confirmOrder();
    void startOrder();
    void onChangeMyCardOrderStart() override;
    void onChangeMyCardOrderFinish() override;
    void asynPreloadTexture();

    // --- The waves (PveWaves.cpp) ---
    void onBattleDataUpdate() override;
    void onBattleWaveStart() override;
    void onBattleWaveFinish() override;
    void onFightFinish() override;
    void switchNextWave();
    void clearAllCardBuff();
    void showFightResult();
    bool isDisplayDupPlot() const;
    // True when a story has taken over; startOrder then leaves everything else to the end of that
    // story.
    bool showStory();
    void resumeFightSpeed() override;
    void pauseFightSpeed() override;
    void increaseFightSpeed();
    void onFightSpeedChange();
    void skipFight();
    void setMayJump(bool may);
    bool hasSkipVip() const;
    void switchAutoFight(bool on);
    void updateAutoFight();
    void onFightIsGo();
    void onShowFightIsContinue();

    // --- What stands around the cards (PveBattlefield.cpp) ---
    KsControllBase* getAllCardRootNodeCtrl() override;
    KsControllBase* getFightScoreContainer() override;
    KsControllBase* getFightTitleContainer() override;
    KsControllBase* getCardLostCollectCtrl() override;
    KsControllBase* getEquipLostCollectCtrl() override;
    KsControllBase* getItemLostCollectCtrl() override;
    KsControllBase* getCoinLostCollectCtrl() override;
    // Places count from 0 on each side, so the same index names one card of the player and one of
    // the enemy.
    KsControllBase* getCardRootCtrl(unsigned char index, bool mySide) const override;
    KsControllBase* getBattleMapCtrl() const override;
    KsControllBase* getChangeOrderRootCtrl() const override;
    void generateBattleMap() override;
    void showRoundLabel(bool show) override;
    void updateRoundLable(unsigned char round) override;
    void initSmallMapShow();
    void updateSmallMapShow();
    void playAllMyCardFlyInAni();
    bool showSpecialSkillCastRemind(Skill::ISkill* skill) override;
    void onEnemyLostCoin(unsigned short amount) override;
    void onEnemyLostCard(unsigned short count) override;
    void onEnemyLostEquip(unsigned short count) override;
    void onEnemyLostItem(unsigned char count) override;
    // Declared only, since `collect` takes it by reference; the definition can stay with the code
    // that uses it.
    struct LootBox;
    // The counter is taken by reference, so one method serves all the fields of Loot.
    void collect(unsigned& counter, unsigned amount, const LootBox& box);
    void initLostAndScoreData();

    // --- Count-downs, and the return of the fallen (PveRelive.cpp) ---
    enum FightCountDownType { NoCountDown, ReliveCountDown, OrderCountDown };
    void startFightCountDown(FightCountDownType kind, float seconds);
    void stopFightCountDown();
    // Calls of CountDownDelegate. What the end of the time means depends on countDownKind_.
    void onCounterChanged(float remaining, unsigned short id) override;
    void onCounterEnd(unsigned short id) override;
    void showSeconds(Id<KsLabelControll> id, unsigned seconds);
    void startChangeCardOrderCountDown();
    void stopChangeCardOrderCountDown();
    void startReliveCountDown();
    void stopReliveCountDown();
    void showReliveCountDown(bool show);
    void onReliveCountDownEnd();
    void finishRelive();
    unsigned getSingleCardReliveCost() const;
    void showOrderHint();
    unsigned getAllMyCardReliveCost() const;
    bool canPay(unsigned gold) const;
    void onCardTouched(CardStruct& card);
    void askReliveAll();
    void requestReliveAll();
    void awaitRelive();
    // False when the connection breaks, true when the player has been accepted again.
    void onLineChanged(bool isUp);
    // Its answer is handed back as that of the message.
    bool onCardRelived(unsigned code, unsigned cardId);
    void reliveAllMyCard(unsigned code);
    void reliveCard(CardStruct& card);

    // There is one count-down for both kinds, so the order and the relive cannot count at the same
    // time. It may be null; test it before use.
    engine::RefPtr<CountDownInstance> countDown_;
    // Has to agree with countDown_: the end of the versus screen restarts the time only if this
    // says OrderCountDown.
    FightCountDownType countDownKind_ = NoCountDown;
    // Goes from No to Offered to Requested, and back to No with each new fight. Only in Offered
    // does a tap on the relive button touch the count-down.
    enum class Relive { No, Offered, Requested } reliveAll_ = Relive::No;
    // Starts at 0 in each fight.
    unsigned relivedCards_ = 0;
    bool resetsPositions_ = false; // after a relive

    // What the player has gathered in this fight, kept here while it is shown around the cards.
    struct Loot {
        unsigned coins = 0, items = 0, cards = 0, equips = 0;
    } loot_;
    std::vector<ControlId> waveMarks_;
    bool mayAutoFight_ = true;
    // Holds one step at most. A reset stops it, and so does the result of a skipped abyss fight.
    engine::Timer next_{ *this }; // what follows after a pause
    // The music starts anew with each fight on this screen, the cleaning only once, at install.
    engine::Timer music_{ *this }, cleaning_{ *this };
    // Held for no other purpose than to keep the sheets from being cleaned away. Emptied on
    // uninstall.
    std::vector<engine::RefPtr<engine::Texture>> preloaded_;
};

} // namespace UI

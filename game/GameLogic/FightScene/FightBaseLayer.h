#pragma once

#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/IFightDelegate.h"
#include "game/UILayer/UILayerBase.h"

#include <array>

namespace DB {
class ICharmHandler;
class IFightHandler;
class IGuideHander;
class IPlayerInfoHandler;
} // namespace DB

namespace UI {

// Base of the screens that play a fight. It stands the cards on their twelve places, plays the records that
// the fight handler holds, one after the other, and lets the player change the order of his cards before a
// wave. What the screen looks like, its subclass knows.
class FightBaseLayer : public UILayerBase, public IFightDelegate {
public:
    static constexpr unsigned char places = 6; // of a side

    // --- The records of a wave ---
    void startBattleWave();
    void switchNextBattle();
    void pauseFight() { isPaused_ = true; }
    void resumeFight();

    CardStruct* getCardStruct(bool mySide, unsigned char index) const
    {
        return index < places ? cards_[mySide][index].get() : nullptr;
    }
    CardStruct* getCardStructByGuid(unsigned cardId, bool mySide) const;

    // --- IFightDelegate ---
    void onBattleDataFinish() override { switchNextBattle(); }
    CardStruct* getCardByIndex(unsigned char index, bool mySide) override
    {
        return getCardStruct(mySide, index);
    }
    void shakeBattlefield(float delay, float seconds, float height) override;
    engine::Point getCardOriginPos(unsigned char index, bool mySide) const override;
    bool IsAllPartnerCardDead(bool mySide) const override;
    bool IsAllPartnerCardLive(bool mySide) const override { return getDeadCardNumber(mySide) == 0; }
    unsigned char getDeadCardNumber(bool mySide) const override;
    void loadAllCharm(int opacity) override;
    void clearAllCharm() override;
    bool deleteCharm(unsigned char charmId, unsigned char cell) override;
    void showCardFightScore(unsigned char kind, unsigned short value) override;
    void onCardFightTitleChange(CardStruct& card) override;
    bool showSpecialSkillCastRemind(Skill::ISkill* skill) override;

protected:
    void onInit() override;
    void onInstall() override;
    void onUnInstall() override;
    void askAnew() override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    engine::RefPtr<engine::Node> getTrackNode(KsControllBase& control) override;
    void onTrackStart(engine::Node& node) override;
    void onTrackEnd(engine::Node* node, KsControllBase* target) override;

    // --- What a subclass brings ---
    virtual KsControllBase* getCardRootCtrl(unsigned char index, bool mySide) const = 0;
    virtual KsControllBase* getBattleMapCtrl() const = 0;
    virtual KsControllBase* getChangeOrderRootCtrl() const { return nullptr; }
    virtual void generateBattleMap() { }
    virtual void showRoundLabel(bool /*show*/) { }
    virtual void updateRoundLable(unsigned char /*round*/) { }
    virtual void resumeFightSpeed() { }
    virtual void pauseFightSpeed() { }

    // --- The course of a fight ---
    virtual void initMyCardInfo() { initCards(true); }
    virtual void initEnemyCardInfo() { initCards(false); }
    virtual void loadMyCardInfo();
    virtual void loadEnemyCardInfo();
    virtual void onFighterDataUpdate();
    virtual void onBattleDataUpdate();
    virtual void onBattleWaveStart() { switchNextBattle(); }
    virtual void onBattleWaveFinish();
    virtual void onFightFinish();
    void startChangeMyCardOrder();
    void finishChangeMyCardOrder();
    virtual void onChangeMyCardOrderStart();
    virtual void onChangeMyCardOrderFinish();

    void initCards(bool mySide);
    void cleanUpCardInfo();
    void showAllCardByShowType(CardShowType type, bool mySide);
    template <class Function> void forActiveCards(bool mySide, Function function) const
    {
        for (const auto& card : cards_[mySide])
            if (card && card->isCardActive())
                function(*card);
    }
    void ResetAllCardToBornPos();
    void resetMapOriginPos();
    void clearCardFightBattleTitle();
    void clearCardFightWaveTitle();
    bool isInNewUserTalkState() const;
    bool isMyCardRootCtrl(ControlId id, unsigned char& index) const;
    bool isEnemyCardRootCtrl(ControlId id, unsigned char& index) const;

    // The enemies lie in fog while the order may be changed; with the detective guard their ghosts show.
    void showEnemyFogEffect();
    void finishAllEnemyCardEidolonShow();

    // As long as the wave has not begun.
    bool canChangeMyCardOrder() const { return orderMayChange_; }
    bool isUIReadyForFight() const { return isReady_; }
    void setUIReadyForFight(bool ready) { isReady_ = ready; }
    bool getFightStartFlag() const { return isStarted_; }
    void setFightStartFlag(bool started) { isStarted_ = started; }

    DB::IFightHandler* fight_ = nullptr;
    DB::ICharmHandler* charms_ = nullptr;
    DB::IGuideHander* guide_ = nullptr;

private:
    bool isCardRootCtrl(ControlId id, bool mySide, unsigned char& index) const;
    void playCurrentBattle();
    bool playBattleData(DB::BattleDataBase& record);
    void exchangeMyCardPos(unsigned char from, unsigned char to);
    void startMoveAllCardForward();
    void stopMoveAllCardForward();
    void playDetectiveEyeEffect(bool hasGuard);
    void playFogDisperseEffect();
    void createAllEnemyCardEidolon();
    void destroyAllEnemyCardEidolon();
    engine::RefPtr<engine::Node> generateFightTitileNode(
        const std::string& name, const std::string& title) const;
    void showTitle(const CardStruct& card, unsigned textId, unsigned sound);

    std::array<std::array<engine::RefPtr<CardStruct>, places>, 2> cards_; // the enemy's, then mine
    std::array<std::array<engine::Point, places>, 2> bornPositions_;
    engine::Point mapOrigin_;
    engine::RefPtr<DB::BattleDataBase> current_;
    unsigned char round_ = 0;
    bool isReady_ = false, isStarted_ = false, orderMayChange_ = false;
    bool isPaused_ = false, nextWaits_ = false; // for the end of the pause
};

} // namespace UI

#pragma once

#include "game/DBManager/common/Battle/BuffData.h"
#include "game/GameLogic/FightScene/Cards/AttackHurtData.h"
#include "game/GameLogic/FightScene/Cards/ICard.h"
#include "game/GameLogic/FightScene/Cards/IFightCard.h"
#include "game/GameLogic/FightScene/IFightDelegate.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/UIManager/KsImageControll.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

namespace DB {
class BattleDataBase;
}

namespace UI {

// What a skill does with a card, or with the whole screen.
struct CardActionInfo {
    enum Type { Sideways = 1, Forward, Turn, Size, Shake, ShakeScreen };
    unsigned type = 0;
    float value = 0, delay = 0, duration = 0;
};

// One of the twelve places on the battlefield: the control that the layout has there, dressed for the card
// that stands on it, and everything that a fight does to that card.
//
// The root is moved by the fight; the frame inside it by the card's own actions.
class CardStruct : public IFightCard {
public:
    // False when the control has not all parts of a card.
    bool setCardRoot(KsControllBase* root);
    void setFightDelegate(IFightDelegate* delegate) { delegate_ = delegate; }
    void setFightCard(engine::RefPtr<ICard> card);
    void setPosIndex(unsigned char index) { index_ = index; }
    bool loadCardInfo();
    // A copy of the card's control that belongs to nobody, such as for the finger to drag.
    engine::RefPtr<KsControllBase> cloneCardCtrl(CardShowType type);

    KsControllBase* getCardRoot() const { return root_.get(); }
    KsImageControll* getCardFrame() const { return frame_.get(); }
    IFightDelegate* getFightDelegate() const { return delegate_.get(); }
    const engine::RefPtr<ICard>& getFightCard() const { return card_; }
    DB::CardInfo* getCardInfo() const { return card_ ? card_->getCardInfo() : nullptr; }
    std::string getCardName() const;
    unsigned char getPosIndex() const { return index_; }
    bool isCardActive() const override { return card_ && root_; }
    bool isMyCard() const override { return isCardActive() && !card_->isEnemy(); }
    bool isDead() const { return isCardActive() && dead_; }

    // --- Looks ---
    void showCardInfo(CardShowType type) override;
    void hideCardInfo() override;
    void setDead(bool dead);
    void onCardHpChange();
    void showGhostState(bool withReliveTip = false);
    void clearGhostState();
    void relive();
    // From another opacity, when one up to 255 is given.
    void playCardFadeEffect(float seconds, int to, int from = 256);
    void playCardClickTalkSound() const;
    void playSkillUpgradeEffect();
    void showSkillCastRemind(const std::string& text);
    void showTalkText(const std::string& text, engine::Callback<> ended);
    void hideTalkText();
    void loadCardStar();
    void loadCardWing(CardIcon::CardWingState state);

    // --- Place ---
    void toNormalZOrder() override { setCardZOrder(hasWing() ? 21 : isBackRow() ? 10 : 20); }
    void toHigherZOrder() override { setCardZOrder(hasWing() ? 51 : isBackRow() ? 40 : 50); }
    void setCardZOrder(int z);
    int getCardZOrder() const { return root_ ? root_->z() : 0; }
    engine::Point getCardPosition() const { return root_ ? root_->position() : engine::Point(); }
    void setCardPosition(engine::Point position);
    // Ends what moves the card on its place, and stands there as ever.
    void rest();

    // --- Skills and moves ---
    void onStartPlaySkill();
    void onFinishPlaySkill();
    engine::RefPtr<engine::Action> analyseCardAction(const std::vector<CardActionInfo>& actions) const;
    void playCardAction(const std::vector<CardActionInfo>& actions);
    // On foot or through the air; without a distance the card moves on the spot.
    void playMoveAction(float distance, engine::Callback<> ended = {});

    // --- Buffs: up to four at once ---
    void addBuff(unsigned buffId);
    void removeBuff(unsigned buffId);
    void removeAllBuff();
    bool haveBuff(unsigned buffId) const;
    void refreshCardBuffShow();
    // Those of a record that are meant for this card: what shows with the hit, and what follows at its end.
    void updateBuffForBattle(const DB::BattleDataBase& record);
    void updateBuffForBattleEx(const DB::BattleDataBase& record);

    // --- Hits ---
    void onAttacked(const engine::RefPtr<AttackHurtData>& hurt);
    void onRecoverHp(int amount);
    void onSuckBlood(int amount);
    void playCardDeadEffect();
    void playDeadGhostFlyEffect();

    // --- Kills, for the titles ---
    void increaseBattleKillNumber() { ++battleKills_; }
    void clearBattleKillNumber() { battleKills_ = 0; }
    unsigned char getBattleKillNumber() const { return battleKills_; }
    void increaseWaveKillNumber() { ++waveKills_; }
    void clearWaveKillNumber() { waveKills_ = 0; }
    unsigned char getWaveKillNumber() const { return waveKills_; }

private:
    // Where the parts of a card hang on its frame.
    enum Tag {
        BarBacking = 1,
        HpBar,
        AttrIcon,
        FirstBuffIcon = 7, // down to 4
        TalkBubble,
        TalkText,
        LevelBadge,
        LevelNumber,
        StarHolder,
        SpareLabel,
        SpareImage,
        FirstStar = -100,
        FirstBuffEffect = 101,
        DeadMark = 300, // on the portrait
        ReliveTip,
        Wing = 954,
        Portrait = 1000,
        FlyShadow,
    };
    static constexpr int buffPlaces = 4, mostStars = 7;

    template <class T = engine::Node> T* part(int tag) const
    {
        return frame_ ? frame_->child<T>(tag) : nullptr;
    }
    void showPart(int tag, bool show) const;
    void showPicture(int tag, const std::string& key) const;
    void addMark(int tag, const char* key);
    bool isBackRow() const { return index_ < 3; }
    bool hasWing() const { return card_ && card_->changeLevel() > 0; }
    // For what is to keep its size on the frame.
    float unscaled(float size = 1) const { return size / normalScale_; }
    engine::Node* effectRoot() const;

    void walk(float distance, engine::Callback<> ended);
    void fly(float distance, engine::Callback<> ended);
    void moveRoot(float distance, float seconds);

    BuffDataBase rowOfBuff(unsigned buffId) const;
    void showBuff(int place, BuffDataBase row);
    void playBuffLoopEffect(int place, BuffDataBase row);
    void startCardAvaterChange(const TablePicture& picture);
    void showCardPicture(bool show);
    bool isMeant(const DB::BuffData& buff) const;
    void updateBuffs(const std::vector<DB::BuffData>& add, const std::vector<DB::BuffData>& del);

    void onAttackJink(const engine::RefPtr<AttackHurtData>& hurt);
    void onAttackHurt(const engine::RefPtr<AttackHurtData>& hurt);
    void showStrike(engine::RefPtr<engine::Node> number, int strike, engine::Callback<> ended);
    void onAttackedFinished(const AttackHurtData& hurt);
    void showRecovery(unsigned textId, float size, int amount);
    void playCardDeadSoundEffect();

    // What a fallen card leaves behind lies there for a moment, then flies into its box.
    struct Flight;
    using Box = KsControllBase* (IFightDelegate::*)();
    static Flight straightFlight(engine::Point from);
    static Flight spinningFlight(engine::Point from);
    void dropLoot(const DB::BattleLost& lost);
    std::vector<engine::Point> getCardLostPosList(std::size_t count) const;
    void playCoinLostAnimation(unsigned short coins, engine::Point position);
    void playCardLostAnimation(unsigned short count, engine::Point position);
    void playEquipLostAnimation(unsigned char count, engine::Point position);
    void playItemLostAnimation(unsigned itemId, int unit, engine::Point position);
    void collectCoins(unsigned short coins, engine::Point position);
    void collect(const engine::RefPtr<engine::Node>& loot, engine::Point onField, Box boxOf,
        const std::function<Flight(engine::Point)>& flightFrom,
        const std::function<void(IFightDelegate&)>& arrived);
    void later(float seconds, std::function<void()> function);

    engine::WeakPtr<KsControllBase> root_;
    engine::WeakPtr<KsImageControll> frame_;
    engine::WeakPtr<IFightDelegate> delegate_;
    engine::RefPtr<ICard> card_;
    std::array<unsigned, buffPlaces> buffs_{};
    float normalScale_ = 1;
    unsigned char index_ = 0, battleKills_ = 0, waveKills_ = 0;
    bool dead_ = false;
};

} // namespace UI

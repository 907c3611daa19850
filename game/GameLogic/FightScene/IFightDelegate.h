#pragma once

#include "engine/base/Geometry.h"

namespace Skill {
class ISkill;
}

namespace UI {

class CardStruct;
class KsControllBase;

// What the cards, the skills and the attack processes ask of the screen that plays the fight.
class IFightDelegate {
public:
    virtual ~IFightDelegate() = default;

    virtual void onBattleDataFinish() = 0; // an attack process has shown its record

    // Loot reached its box.
    virtual void onEnemyLostCoin(unsigned short /*amount*/) { }
    virtual void onEnemyLostCard(unsigned short /*count*/) { }
    virtual void onEnemyLostEquip(unsigned short /*count*/) { }
    virtual void onEnemyLostItem(unsigned char /*count*/) { }
    virtual KsControllBase* getCardLostCollectCtrl() { return nullptr; }
    virtual KsControllBase* getEquipLostCollectCtrl() { return nullptr; }
    virtual KsControllBase* getItemLostCollectCtrl() { return nullptr; }
    virtual KsControllBase* getCoinLostCollectCtrl() { return nullptr; }

    // The battlefield: it holds the twelve card roots and the effects of the fight. See Fight::onField.
    virtual KsControllBase* getAllCardRootNodeCtrl() { return nullptr; }
    virtual KsControllBase* getFightScoreContainer() { return nullptr; }
    virtual KsControllBase* getFightTitleContainer() { return nullptr; }

    // The buttons around it stand still, so that no touch is lost.
    virtual void shakeBattlefield(float delay, float seconds, float height) = 0;

    virtual CardStruct* getCardByIndex(unsigned char index, bool mySide) = 0;
    virtual engine::Point getCardOriginPos(unsigned char index, bool mySide) const = 0;
    virtual bool IsAllPartnerCardDead(bool mySide) const = 0;
    virtual bool IsAllPartnerCardLive(bool mySide) const = 0;
    virtual unsigned char getDeadCardNumber(bool mySide) const = 0;

    virtual void loadAllCharm(int opacity) = 0;
    virtual void clearAllCharm() = 0;
    virtual bool deleteCharm(unsigned char charmId, unsigned char cell) = 0;

    virtual void showCardFightScore(unsigned char kind, unsigned short value) = 0;
    virtual void onCardFightTitleChange(CardStruct& card) = 0;
    virtual bool showSpecialSkillCastRemind(Skill::ISkill* skill) = 0;
};

} // namespace UI

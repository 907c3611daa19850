/*
 * Keeps the own player's state in memory: account, currencies, bags, arena standing, recharge and
 * the guards. init() clears it for another account, updateByJsonValue() takes in the server's
 * data, and the getters hand it out. The inline setters only store, so whoever changes a value
 * through them has to tell the bus himself. Level and experience are read from experience_, not
 * from the fields beside it.
 */
#pragma once

#include "game/DBManager/common/Player/ArenaGuardInfo.h"
#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"
#include "game/DBManager/common/Player/PlayerExp.h"

#include <vector>

namespace DB {

// setVipLevel() does not apply this limit: it stores what it is given, so 11 would come back as
// 11.
constexpr unsigned highestVipLevel = 10;

// The own player. Gold and stamina tell the bus when the server changes them.
class PlayerInfo : public PlayerInfoBase {
public:
    // The initialisers below run only on construction, so a field added there needs init() to put
    // it back between accounts. m_vipGiftList is static and belongs to the class: even a newly
    // built PlayerInfo finds it as it was.
    void init() override; // nothing of the last account remains
    // PlayerChanged brings the old value, and a listener asks getGold() or getStrength() for the
    // new one. The field therefore has to be set before the message is posted.
    void updateByJsonValue(const Json::Value& json) override;

    const std::string& getLoginUserName() const { return loginUserName_; }
    const std::string& getPassword() const { return password_; }
    // There is no setter: gold_ is private, so only this class can change it.
    unsigned getGold() const { return gold_; }
    unsigned getLucky() const { return lucky_; }
    unsigned getStrength() const { return strength_; }
    void setStrength(unsigned strength) { strength_ = strength; }
    unsigned getHonour() const { return honour_; }
    unsigned short getCardBagSize() const { return cardBagSize_; }
    unsigned short getBuyCardBagCount() const { return cardBagPurchases_; }
    void setBuyCardBagCount(unsigned short count) { cardBagPurchases_ = count; }
    unsigned short getEquipBagSize() const { return equipBagSize_; }
    unsigned char getFreeRefreshCount() const { return freeRefreshCount_; }
    // The parameter is one byte, as in setFreeChallengeCount(): 256 would arrive as 0.
    void setFreeRefreshCount(unsigned char count) { freeRefreshCount_ = count; }

    // The level that counts; getlevel() is only for lists of others.
    unsigned short getLevel() const { return experience_.getLevel(); }
    unsigned getLevelExp() const { return experience_.getLevelExp(); }
    unsigned long long getMaxLevelExp() const { return experience_.getMaxLevelExp(); }
    // A reference to the live member, which later updates change; copy it to compare before and
    // after.
    const PlayerExp& getExp() const { return experience_; }
    // A missing row until the server has sent the level.
    PlayerExpDataBase getExpResData() const;

    // Arena.
    unsigned getFreedomTime() const { return freedomTime_; }
    unsigned getArenaRank() const { return arenaRank_; }
    unsigned getLastArenaRank() const { return lastArenaRank_; }
    unsigned char getLastMilitaryRank() const { return lastMilitaryRank_; }
    bool getHasReceivedPay() const { return payReceived_; }
    void setHasReceivedPay(bool received) { payReceived_ = received; }
    unsigned getArenaPay() const { return arenaPay_; }
    unsigned char getFreeChallengeCount() const { return freeChallenges_; }
    void setFreeChallengeCount(unsigned char count) { freeChallenges_ = count; }
    unsigned getHeroRankCard() const { return heroRankCard_; }
    void setHeroRankCard(unsigned cardId) { heroRankCard_ = cardId; }
    unsigned getHeroRank() const { return heroRank_; }
    // Does not touch lastHeroRank_. To keep the old rank when going from 20 to 12, call
    // setLastHeroRank(20) as well.
    void setHeroRank(unsigned rank) { heroRank_ = rank; }
    unsigned getLastHeroRank() const { return lastHeroRank_; }
    void setLastHeroRank(unsigned rank) { lastHeroRank_ = rank; }
    unsigned getTotolPower() const { return totalPower_; }
    void setTotolPower(unsigned power) { totalPower_ = power; }

    // Recharge and VIP.
    unsigned getRecharge() const { return recharge_; }
    void setRecharge(unsigned total) { recharge_ = total; }
    unsigned long long getRechargeGold() const { return rechargeGold_; }
    void setRechargeGold(unsigned long long gold) { rechargeGold_ = gold; }
    unsigned getChargeAward() const { return rechargeAward_; }
    void setChargeAward(unsigned state) { rechargeAward_ = state; }
    unsigned getLabaCount() const { return loudspeakers_; }
    void setLabaCount(unsigned count) { loudspeakers_ = count; }
    unsigned getVipEveryDayGift() const { return vipDailyGift_; }
    void setVipEveryDayGift(unsigned state) { vipDailyGift_ = state; }
    unsigned getVipLevel() const { return vipLevel_; }
    void setVipLevel(unsigned level) { vipLevel_ = level; }
    // The VIP levels whose gift has been taken.
    static inline std::vector<unsigned> m_vipGiftList;

    // The players whom the player holds. Updating one adds him if he is new; false for no user.
    bool updateGuard(const Json::Value& json);
    void updateGuardsInfo(const Json::Value& json);
    bool removeGuard(unsigned userId);
    void clearGuards() { guards_.clear(); }
    // All of them, or those who are held in peace.
    unsigned getGuardCount(bool onlyActive) const;
    unsigned getGuardsListCount() const { return static_cast<unsigned>(guards_.size()); }
    ArenaGuardInfo* getGuardByIndex(unsigned index);
    ArenaGuardInfo* getGuardByGuid(unsigned userId);

    // Who holds the player; null for a free one.
    void updateMaster(const Json::Value& json) { master_.updateByJsonValue(json); }
    ArenaPlayerInfoBase* getMaster();

private:
    void updateExperience(const Json::Value& json);

    std::string loginUserName_, password_;
    unsigned gold_ = 0, lucky_ = 0, strength_ = 0, honour_ = 0;
    unsigned short cardBagSize_ = 0, cardBagPurchases_ = 0, equipBagSize_ = 0;
    unsigned char freeRefreshCount_ = 0;
    TableRow levelRow_;
    PlayerExp experience_;
    unsigned freedomTime_ = 0;
    // Stored apart from guards_: clearGuards() empties the list and leaves this number alone, so
    // use getGuardsListCount() for the size of the list.
    unsigned char guardCount_ = 0;
    bool isBound_ = false;
    unsigned arenaRank_ = 0, lastArenaRank_ = 0;
    unsigned char lastMilitaryRank_ = 0;
    // Starts as true, so nobody counts as having pay to collect until something sets it to false.
    bool payReceived_ = true;
    unsigned arenaPay_ = 0;
    unsigned char freeChallenges_ = 0;
    unsigned heroRankCard_ = 0, heroRank_ = 0, lastHeroRank_ = 0, totalPower_ = 0;
    unsigned recharge_ = 0;
    unsigned long long rechargeGold_ = 0;
    unsigned rechargeAward_ = 0, loudspeakers_ = 0, vipDailyGift_ = 0, vipLevel_ = 0;
    // The guards are held by value. Adding or removing one can move the others, so pointers to
    // them must not be kept across updateGuard(), updateGuardsInfo(), removeGuard() or
    // clearGuards().
    std::vector<ArenaGuardInfo> guards_;
    ArenaPlayerInfoBase master_;
};

} // namespace DB

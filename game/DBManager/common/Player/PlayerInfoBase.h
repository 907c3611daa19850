/*
 * Holds the fields that the other player records share, filled either from JSON through
 * updateByJsonValue or one by one through setters. Derived classes override init and
 * updateByJsonValue and pass the matching part of their JSON down. The fields are private, so even
 * derived classes go through the accessors.
 */
#pragma once

#include "names/Tables.h"

#include <json/value.h>

namespace DB {

// What everybody may know of a player.
class PlayerInfoBase {
public:
    PlayerInfoBase() = default;
    // Virtual calls in a constructor do not reach a derived class, so each derived class repeats
    // this with its own version.
    explicit PlayerInfoBase(const Json::Value& json) { PlayerInfoBase::updateByJsonValue(json); }
    // Virtual, so a derived record may be deleted through a pointer to this base.
    virtual ~PlayerInfoBase() = default;

    // Overrides call this one first and then reset their own fields.
    virtual void init();
    virtual void updateByJsonValue(const Json::Value& json);

    // Static and given the rank, so it also serves for ranks other than this player's own.
    static MilitaryRankDataBase getMilitaryRankData(unsigned rank);
    std::string getMilitaryRankName() const;
    // Taken from the table row of the military rank, not stored.
    unsigned char getMaxGuardCount() const;

    unsigned getUserGuid() const { return userGuid_; }
    void setUserGuid(unsigned guid) { userGuid_ = guid; }
    unsigned char getSex() const { return sex_; } // 1 male, 2 female
    void setSex(unsigned char sex) { sex_ = sex; }
    const std::string& getNickName() const { return nickName_; }
    // Taken by value and moved in, so a temporary string is not copied.
    void setNickName(std::string name) { nickName_ = std::move(name); }
    unsigned char getMilitaryRank() const { return militaryRank_; }
    void setMilitaryRank(unsigned char rank) { militaryRank_ = rank; }
    const std::string& getGuildName() const { return guildName_; }
    void setGuildName(std::string name) { guildName_ = std::move(name); }
    unsigned getTotalBattleValue() const { return totalBattleValue_; }
    void setTotalBattleValue(unsigned value) { totalBattleValue_ = value; }
    unsigned char getFightStar() const { return fightStar_; }
    void setFightStar(unsigned char star) { fightStar_ = star; }
    unsigned getStarLev() const { return starLev_; }
    void setStarLev(unsigned level) { starLev_ = level; }
    unsigned getStrengthLimit() const { return strengthLimit_; }
    void setStrengthLimit(unsigned limit) { strengthLimit_ = limit; }
    int getDayFirstPay() const { return dayFirstPay_; }
    void setDayFirstPay(int state) { dayFirstPay_ = state; }
    unsigned short getMaxBattleId() const { return maxBattleId_; }
    void setMaxBattleId(unsigned short id) { maxBattleId_ = id; }
    unsigned short getMysteryStore() const { return mysteryStore_; }
    void setMysteryStore(unsigned short state) { mysteryStore_ = state; }
    unsigned short getTeam() const { return team_; }
    void setTeam(unsigned short team) { team_ = team; }
    unsigned short getlevel() const { return level_; }
    void setlevel(unsigned short level) { level_ = level; }
    unsigned getMaxActivityBattleId() const { return maxActivityBattleId_; }
    void setMaxActivityBattleId(unsigned id) { maxActivityBattleId_ = id; }
    const std::string& getpayAddr() const { return payAddr_; }
    void setpayAddr(std::string address) { payAddr_ = std::move(address); }

private:
    // Guards are matched by this id, and there 0 means no user.
    unsigned userGuid_ = 0;
    unsigned char sex_ = 0;
    std::string nickName_;
    // Key into the military rank table for the name and the guard limit.
    unsigned char militaryRank_ = 0;
    std::string guildName_;
    unsigned totalBattleValue_ = 0;
    unsigned char fightStar_ = 0;
    // The JSON update does not touch this one; it changes through its setter.
    unsigned starLev_ = 0;
    unsigned strengthLimit_ = 0;
    int dayFirstPay_ = 0;
    unsigned short maxBattleId_ = 0;
    unsigned short mysteryStore_ = 0;
    unsigned short team_ = 0;
    // From the key userlevel; derived records read a separate level key for themselves.
    unsigned short level_ = 0;
    unsigned maxActivityBattleId_ = 0;
    std::string payAddr_;
};

} // namespace DB

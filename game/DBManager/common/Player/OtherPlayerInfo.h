/*
 * Keeps one viewed player's profile together with a map from place to card and equipment. An
 * update rebuilds that map, so a pointer from getPlayerSlotInfo must not be held across one.
 */
#pragma once

#include "game/DBManager/common/Player/PlayerInfoBase.h"
#include "game/DBManager/common/Player/PlayerSlotInfo.h"

namespace DB {

// The player who is being looked at, with the whole line-up.
class OtherPlayerInfo : public PlayerInfoBase {
public:
    OtherPlayerInfo() = default;
    explicit OtherPlayerInfo(const Json::Value& json) { OtherPlayerInfo::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    const std::string& getQQ() const { return qq_; }
    const std::string& getBirthDay() const { return birthDay_; }
    unsigned char getCity() const { return city_; }
    unsigned char getProvince() const { return province_; }
    const std::string& getPhoneNumber() const { return phoneNumber_; }
    const std::string& getSignature() const { return signature_; }
    unsigned getTotalPower() const { return totalPower_; }
    unsigned char getUnlockSlotNumber() const { return unlockSlotNumber_; }
    unsigned short getRoleLevel() const { return roleLevel_; }
    // Null for a place that the last reply did not fill.
    PlayerSlotInfo* getPlayerSlotInfo(unsigned char place);

private:
    std::string qq_;
    std::string birthDay_;
    std::string phoneNumber_;
    std::string signature_;
    unsigned char city_ = 0;
    unsigned char province_ = 0;
    // Comes from the same userInfo key as the base's total battle value.
    unsigned totalPower_ = 0;
    unsigned char unlockSlotNumber_ = 1;
    // Read from level at the top of the reply, whereas the base's level comes from userlevel
    // inside userInfo.
    unsigned short roleLevel_ = 0;
    std::map<unsigned char, PlayerSlotInfo> slots_;
};

} // namespace DB

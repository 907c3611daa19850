/*
 * Keeps what the client knows of its own player and sends the requests that concern him. Server
 * records come in through calls such as UpdatePlayerInfo and onNovicWizard, and the screens read
 * the result through the getters. The free function at the end is the short way to the record and
 * relies on GetPlayerInfo never returning null.
 */
#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/DBManager/interface/PlayerRecords.h"

namespace DB {

// The own player: his record, stamina clock, level-up, profile, gold pool and daily rewards.
class IPlayerInfoHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "player";

    // Never null.
    virtual PlayerInfo* GetPlayerInfo() = 0;
    virtual unsigned getSelfGuid() = 0;
    virtual bool UpdatePlayerInfo(const Json::Value& player) = 0;
    // Wider than getLevelExp, so keep it in 64 bits; storing it in an unsigned could cut off the
    // upper half.
    virtual unsigned long long getMaxLevelExp() const = 0;
    virtual unsigned getLevelExp() const = 0;
    virtual unsigned char getFreeRefreshCount() const = 0;
    virtual void setFreeRefreshCount(unsigned char count) = 0;

    virtual const LevelUpInfo& getLevelUpInfo() const = 0;
    virtual void clearLevelUpInfo() = 0;
    virtual Json::Value generateLevelUpData() = 0;

    // Stamina.
    virtual void getPlayerStrengthInfo(unsigned& strength, unsigned& limit) const = 0;
    virtual int getStrengLeftSeconds() const = 0;
    // Takes a moment on the server's clock, while getStrengLeftSeconds answers a duration. The two
    // values are not interchangeable.
    virtual void setNextStrengthRecoverTimePoint(unsigned serverTime) = 0;
    virtual void requestBuyStrength() = 0;
    virtual unsigned getStrengthLeftNum() const = 0;
    virtual void setStrengthLeftNum(unsigned purchases) = 0;
    virtual unsigned short getStrengthLeftNeedCoinNum() const = 0;
    virtual void setStrengthLeftedCoinNum(unsigned gold) = 0;

    // The profile, and the places that it can name.
    virtual void onRequestUserInfo() = 0;
    virtual void onRequestModifyUserInfo() = 0;
    virtual bool updateSocialInfo(const PlayerSocialInfo& info) = 0;
    virtual const PlayerSocialInfo& getUserSocialInfo() const = 0;
    virtual void setUserSocialInfo(const PlayerSocialInfo& info) = 0;
    virtual bool initStateConfigData() = 0;
    virtual void checkStateDataInit() = 0;
    virtual std::vector<StateCountry> getStateTable() = 0;
    virtual std::string getProvinceName(unsigned char province) = 0;
    virtual std::string getCityName(unsigned short city) = 0;
    virtual std::string getProvinceAndCity(unsigned char province, unsigned short city) = 0;
    virtual unsigned getPlayerLocation() const = 0;
    virtual void setPlayerLocation(unsigned location) = 0;

    virtual void requestGetGoldPool() = 0;
    virtual void requestAcceptGoldPool() = 0;
    virtual int getCurGoldPool() const = 0;
    virtual void setCurGoldPool(int gold) = 0;

    // VIP.
    virtual void requestVipSystem(int vipLevel) = 0;
    virtual void requestVipEveryDay() = 0;
    virtual int getCurrentVipLevel() const = 0;
    virtual void setCurrentVipLevel(int vipLevel) = 0;
    // How much of the recharge for the next level is reached, in percent.
    virtual float onGetVipFloatRatio() const = 0;

    // Items that raise the experience for a time.
    virtual void onRequestExpLeftTime() = 0;
    virtual const std::string& getExpLeftTime() const = 0;
    // Sets the text that getExpLeftTime returns, despite the missing verb in its name.
    virtual void ExpLeftTime(const std::string& time) = 0;
    virtual void onRequestValidateOverrideExpItem(unsigned char activityId) = 0;

    // Daily login rewards.
    virtual void onRequestLoginRewardShow() = 0;
    virtual void onRequestLoginRewardGet(unsigned day) = 0;
    virtual const LoginRewardData* onGetLoginRewardByIndex(unsigned char index) const = 0;
    // Copies the whole list on each call; onGetLoginRewardByIndex reaches a single reward without
    // that.
    virtual std::vector<LoginRewardData> getLoginRewardData() const = 0;
    // The overloads differ in more than their argument: the one with a day also marks that day as
    // taken, so it must not serve as a mere query.
    virtual bool getLoginRewardIsHave() = 0;
    // The day, from 1, counts as taken from now on.
    virtual bool getLoginRewardIsHave(unsigned day) = 0;
    virtual bool getLoginCanShowFlag() const = 0;
    virtual void setLoginCanShowFlage(bool canShow) = 0;

    virtual void onRequestNewServerGift() = 0;
    virtual const DaysRewardInfo& getDaysRewardInfo() const = 0;
    virtual const std::vector<DaysRewardGiftInfo>& getDaysRewardGiftInfo() const = 0;

    virtual bool hasArenaData() const = 0;
    // Takes no value, so it can only set the mark; this interface has no call that clears it.
    virtual void setHasArenaData() = 0;
    // True the first time after the player entered the game.
    virtual bool getFirstEnterCenterMenuLayer() = 0;
    virtual void requestSysServerNewGuid(const std::string& guide) = 0;
    virtual unsigned getNoviInfo() const = 0;
    // Not the counterpart of getNoviInfo: this takes a whole NovicInfo, while the getter answers a
    // plain number.
    virtual void setNoviInfo(const NovicInfo& info) = 0;
    // Returns a copy, so a list fetched before onNovicWizard runs still shows the old entries;
    // fetch it again afterwards.
    virtual std::vector<NovicInfo> getNovicData() const = 0;
    virtual void onNovicWizard(const Json::Value& player) = 0; // refills the list
};

// The player himself: `DB::player().getLevel()`.
inline PlayerInfo& player()
{
    // Neither the handler nor the record is checked before it is dereferenced, so the player
    // handler must be available before the first call. The result is a reference to the handler's
    // record: writing through it changes the player for everyone, and `auto p = player()` would
    // work on a copy instead.
    return *handler<IPlayerInfoHandler>()->GetPlayerInfo();
}

} // namespace DB

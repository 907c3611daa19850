/*
 * Holds the player's own record and the state around it: stamina, profile, gold pool, VIP, rewards
 * and guide steps. Requests go out by name; the methods bound in registerProtocalPair take answers
 * and pushes, store what they carry and then notify, so that listeners find the new state in the
 * getters. Records pass through readRecord, which also reports a changed battle value. Stamina is
 * counted locally between answers: update runs the countdown frame by frame, and a newly set
 * server time makes up for the time in which no frames ran.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/dbHandlers/StateTable.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/base/Convert.h"
#include "game/base/EntryAt.h"
#include "game/base/Screens.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Buy.h"
#include "names/texts/Stamina.h"
#include "names/texts/Star.h"

#include <algorithm>

namespace DB {

static constexpr unsigned staminaSeconds = 300; // for one point
static constexpr int vipLevelForMore = 10;

class PlayerInfoHandler : public IPlayerInfoHandler {
public:
    // The pointer stays valid over a reset, which empties the record in place.
    PlayerInfo* GetPlayerInfo() override { return &player_; }
    unsigned getSelfGuid() override { return player_.getUserGuid(); }
    bool UpdatePlayerInfo(const Json::Value& player) override;
    unsigned long long getMaxLevelExp() const override { return player_.getMaxLevelExp(); }
    unsigned getLevelExp() const override { return player_.getLevelExp(); }
    unsigned char getFreeRefreshCount() const override { return player_.getFreeRefreshCount(); }
    void setFreeRefreshCount(unsigned char count) override { player_.setFreeRefreshCount(count); }

    const LevelUpInfo& getLevelUpInfo() const override { return state_.levelUp; }
    void clearLevelUpInfo() override { state_.levelUp = {}; }
    Json::Value generateLevelUpData() override;

    void getPlayerStrengthInfo(unsigned& strength, unsigned& limit) const override;
    // Cuts off the fraction, so 12.9 seconds count as 12. update relies on this to see when a
    // whole second has passed.
    int getStrengLeftSeconds() const override { return static_cast<int>(state_.staminaLeft); }
    void setNextStrengthRecoverTimePoint(unsigned serverTime) override { state_.nextStamina = serverTime; }
    void requestBuyStrength() override { request("player.strengthBuy"); }
    unsigned getStrengthLeftNum() const override { return state_.staminaPurchases; }
    void setStrengthLeftNum(unsigned purchases) override { state_.staminaPurchases = purchases; }
    unsigned short getStrengthLeftNeedCoinNum() const override { return state_.staminaPrice; }
    void setStrengthLeftedCoinNum(unsigned gold) override
    {
        // The price is kept in 16 bits, so it has to stay within 65,535.
        state_.staminaPrice = static_cast<unsigned short>(gold);
    }

    void onRequestUserInfo() override { query("player.socialInfo"); }
    void onRequestModifyUserInfo() override;
    bool updateSocialInfo(const PlayerSocialInfo& info) override;
    const PlayerSocialInfo& getUserSocialInfo() const override { return state_.profile; }
    void setUserSocialInfo(const PlayerSocialInfo& info) override { state_.profile = info; }
    bool initStateConfigData() override { return places_.load(); }
    void checkStateDataInit() override { places_.countries(); }
    std::vector<StateCountry> getStateTable() override { return places_.countries(); }
    std::string getProvinceName(unsigned char province) override { return places_.provinceName(province); }
    std::string getCityName(unsigned short city) override { return places_.cityName(city); }
    std::string getProvinceAndCity(unsigned char province, unsigned short city) override
    {
        return places_.provinceAndCity(province, city);
    }
    unsigned getPlayerLocation() const override { return state_.location; }
    void setPlayerLocation(unsigned location) override { state_.location = location; }

    void requestGetGoldPool() override { query("user.getGrowGold"); }
    void requestAcceptGoldPool() override { request("user.acceptGrowGold"); }
    int getCurGoldPool() const override { return state_.goldPool; }
    void setCurGoldPool(int gold) override { state_.goldPool = gold; }

    void requestVipSystem(int vipLevel) override;
    void requestVipEveryDay() override { request("user.acceptVipEveryDayGift"); }
    int getCurrentVipLevel() const override { return state_.vipLevel; }
    void setCurrentVipLevel(int vipLevel) override { state_.vipLevel = vipLevel; }
    float onGetVipFloatRatio() const override;

    void onRequestExpLeftTime() override { query("user.getExpItemRemainTime"); }
    const std::string& getExpLeftTime() const override { return state_.expItemTime; }
    void ExpLeftTime(const std::string& time) override { state_.expItemTime = time; }
    void onRequestValidateOverrideExpItem(unsigned char activityId) override;

    void onRequestLoginRewardShow() override { query("user.daysRewardShow"); }
    void onRequestLoginRewardGet(unsigned day) override;
    const LoginRewardData* onGetLoginRewardByIndex(unsigned char index) const override
    {
        // The index is a position from 0, unlike the days of the rewards, which count from 1.
        return Base::entryAt(state_.loginRewards, index);
    }
    std::vector<LoginRewardData> getLoginRewardData() const override { return state_.loginRewards; }
    bool getLoginRewardIsHave() override;
    bool getLoginRewardIsHave(unsigned day) override;
    bool getLoginCanShowFlag() const override { return state_.showLoginReward; }
    void setLoginCanShowFlage(bool canShow) override { state_.showLoginReward = canShow; }

    void onRequestNewServerGift() override { query("user.userRewardShow"); }
    const DaysRewardInfo& getDaysRewardInfo() const override { return state_.newServer; }
    const std::vector<DaysRewardGiftInfo>& getDaysRewardGiftInfo() const override
    {
        return state_.newServerGifts;
    }

    bool hasArenaData() const override { return state_.hasArenaData; }
    void setHasArenaData() override { state_.hasArenaData = true; }
    // True for the first call after a start or reset and false from then on, because reading the
    // flag clears it. askAnew looks at the same flag, so an additional call would change what is
    // asked for.
    bool getFirstEnterCenterMenuLayer() override { return std::exchange(state_.firstMenu, false); }
    void requestSysServerNewGuid(const std::string& guide) override;
    unsigned getNoviInfo() const override { return state_.novice.step; }
    void setNoviInfo(const NovicInfo& info) override { state_.novice = info; }
    std::vector<NovicInfo> getNovicData() const override { return state_.noviceSteps; }
    void onNovicWizard(const Json::Value& player) override;

private:
    void registerProtocalPair() override;
    void reset() override;
    // What waits for him, as the menu and open pages show it.
    void askAnew() override
    {
        if (state_.firstMenu) // which asks for it
            return;
        requestGetGoldPool(); // it may be empty by now
        onRequestLoginRewardShow();
        // The flag comes from the last answer about this gift; while it is not set, the gift is
        // not asked for again.
        if (state_.newServer.rewardShowFlag)
            onRequestNewServerGift();
    }
    void update(float seconds) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    bool OnSvrUpdatePlayerInfo(unsigned code, Json::Value* answer);
    bool OnSvrLevelUpInfo(unsigned code, Json::Value* answer);
    bool onSvrUpdateSocialInfo(unsigned code, Json::Value* answer);
    bool onSvrModifyUserInfo(unsigned code, Json::Value* answer);
    bool onSvrSynPlayerInfo(unsigned code, Json::Value* answer);
    bool onSvrStrengthBuy(unsigned code, Json::Value* answer);
    bool onSvrStrengthRecover(unsigned code, Json::Value* answer);
    bool onSvrStrengthBuyLeftNum(unsigned code, Json::Value* answer);
    bool onSvrGetGoldPool(unsigned code, Json::Value* answer);
    bool onSvrAcceptGoldPool(unsigned code, Json::Value* answer);
    bool onSvrExpLeftTime(unsigned code, Json::Value* answer);
    bool onRcveValidateOverrideExpItem(unsigned code, Json::Value* answer);
    bool onSvrVipSystem(unsigned code, Json::Value* answer);
    bool onSvrVipEveryDay(unsigned code, Json::Value*);
    bool onSvrLoginRewardShow(unsigned code, Json::Value* answer);
    bool onSvrLoginRewardGet(unsigned code, Json::Value* answer);
    bool onSvrNewServerGift(unsigned code, Json::Value* answer);

    void readRecord(const Json::Value& player);
    void readStaminaPurchases(const Fields& answer);
    void tellStaminaClock(bool runs);
    void startStaminaClock();
    void regainStamina(unsigned now);
    // Strength above the limit does not count as lacking, so a surplus stops the recovery but is
    // not cut down.
    bool lacksStamina() const { return player_.getStrength() < player_.getStrengthLimit(); }

    // Everything here has its starting value beside it, so reset can clear it all with one
    // assignment. A new field that belongs to the logged-in player should go here. The record
    // outside has its own init, and the table of places outlives a reset.
    struct State {
        LevelUpInfo levelUp;
        PlayerSocialInfo profile;
        float staminaLeft = 0; // seconds to the next point
        // Whether the countdown is running. The messages about its start and stop hang on changes
        // of this flag.
        bool staminaRecovers = false;
        // 0 means that no time is known. Then a new server time grants nothing, and update sets a
        // time itself when the recovery begins.
        unsigned nextStamina = 0; // server time
        unsigned staminaPurchases = 0;
        unsigned short staminaPrice = 0;
        // After an answer this is the gold of the server times 100, plus two digits for show;
        // setCurGoldPool stores its number as it is.
        int goldPool = 0;
        int vipLevel = 0;
        unsigned location = 0;
        std::string expItemTime;
        std::vector<LoginRewardData> loginRewards;
        // The last result of getLoginRewardIsHave, which stands for as long as there is no list to
        // work it out from.
        bool loginRewardWaits = false;
        bool showLoginReward = true;
        DaysRewardInfo newServer;
        std::vector<DaysRewardGiftInfo> newServerGifts;
        NovicInfo novice;
        std::vector<NovicInfo> noviceSteps;
        bool hasArenaData = false;
        // Keeps the first synchronisation from being shown as a gain of stars, as the record
        // before it was still empty.
        bool firstSync = true;
        bool firstMenu = true;
    };
    PlayerInfo player_;
    State state_;
    StateTable places_;
};

// An answer finds its method by name, so a string here must equal the one used in query or
// request. Some names, such as player.updateInfo and player.strengthRecover, are not asked for in
// this class; they come by themselves or through others.
void PlayerInfoHandler::registerProtocalPair()
{
    on("player.updateInfo", &PlayerInfoHandler::OnSvrUpdatePlayerInfo);
    on("player.levelUp", &PlayerInfoHandler::OnSvrLevelUpInfo);
    on("player.socialInfo", &PlayerInfoHandler::onSvrUpdateSocialInfo);
    on("player.socialInfo_ext", &PlayerInfoHandler::onSvrModifyUserInfo);
    on("player.synGeneralAttributeChanges", &PlayerInfoHandler::onSvrSynPlayerInfo);
    on("player.strengthBuy", &PlayerInfoHandler::onSvrStrengthBuy);
    on("player.strengthRecover", &PlayerInfoHandler::onSvrStrengthRecover);
    on("player.strengthBuyLeft", &PlayerInfoHandler::onSvrStrengthBuyLeftNum);
    on("user.getGrowGold", &PlayerInfoHandler::onSvrGetGoldPool);
    on("user.acceptGrowGold", &PlayerInfoHandler::onSvrAcceptGoldPool);
    on("user.getExpItemRemainTime", &PlayerInfoHandler::onSvrExpLeftTime);
    on("user.validateOverrideExpItem", &PlayerInfoHandler::onRcveValidateOverrideExpItem);
    on("user.acceptVipGift", &PlayerInfoHandler::onSvrVipSystem);
    on("user.acceptVipEveryDayGift", &PlayerInfoHandler::onSvrVipEveryDay);
    on("user.daysRewardShow", &PlayerInfoHandler::onSvrLoginRewardShow);
    on("user.daysRewardGet", &PlayerInfoHandler::onSvrLoginRewardGet);
    on("user.userRewardShow", &PlayerInfoHandler::onSvrNewServerGift);
}

void PlayerInfoHandler::reset()
{
    player_.init();
    state_ = {};
}

// The record

void PlayerInfoHandler::readRecord(const Json::Value& player)
{
    // Taken before the update overwrites it, as the message carries both the old and the new
    // value. A record that leaves the battle value alone sends no such message; PlayerChanged is
    // left to the callers.
    const unsigned oldValue = player_.getTotalBattleValue();
    player_.updateByJsonValue(player);
    if (player_.getTotalBattleValue() != oldValue)
        notify(BattleValueChanged, oldValue, player_.getTotalBattleValue());
}

bool PlayerInfoHandler::UpdatePlayerInfo(const Json::Value& player)
{
    if (player.empty())
        return false;
    readRecord(player);
    notify(PlayerChanged);
    // This record goes to the guides whatever it names, unlike a push. Without a guide handler the
    // record is still stored and announced.
    if (auto* guide = peer<IGuideHander>()) {
        guide->onSvrSystemGuid(player);
        guide->onSvrNoviceWizardStep(player);
    }
    return true;
}

// A push holds only what changed, so the guides are touched only when it names them.
bool PlayerInfoHandler::OnSvrUpdatePlayerInfo(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer || answer->empty())
        return false;
    readRecord(*answer);
    notify(PlayerChanged);
    auto* guide = peer<IGuideHander>();
    if (guide && Fields(answer).has("newGuide_"))
        guide->onSvrSystemGuid(*answer);
    if (guide && Fields(answer).has("finalGuide"))
        guide->onSvrNoviceWizardStep(*answer);
    return true;
}

bool PlayerInfoHandler::onSvrSynPlayerInfo(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    // Has to be read before readRecord, which replaces it.
    const unsigned oldStar = player_.getFightStar();
    readRecord(*answer);

    // A time of 0 is not taken over, so the countdown keeps the time it already has.
    if (const auto next = fields.get<unsigned>("maxRecoverTime"))
        state_.nextStamina = next;
    readStaminaPurchases(fields);
    fields.read("openLocation", state_.location);
    if (auto* skills = peer<CardSkillHandler>())
        fields.read("skillPoint", skills->skillPoints);
    // What belongs to other handlers is passed on only if the answer names it. Otherwise an answer
    // that leaves out the elements would set their count to 0.
    if (auto* cards = fields.has("element") ? peer<ICardInfoHandler>() : nullptr)
        cards->setCardElementCount(fields.get<unsigned>("element"));
    if (auto* equips = peer<IBagEquipHandler>()) {
        if (fields.has("essence"))
            equips->setEssenceVale(fields.get<unsigned>("essence"));
        if (fields.has("equipSlot"))
            equips->setUnlockSlotNumber(fields.get<unsigned char>("equipSlot"));
    }

    const unsigned star = player_.getFightStar();
    // The exchange stands first so that the flag falls on the first synchronisation even if the
    // stars did not rise. Going from 0 to 12 on that first one is only loading and stays silent;
    // going from 12 to 13 later shows the text.
    if (!std::exchange(state_.firstSync, false) && star > oldStar)
        UI::screens().showMovingText(text(Texts::StarTeam, star));
    notify(FightStarsSynchronised, oldStar, star);
    notify(PlayerChanged);
    return true;
}

bool PlayerInfoHandler::OnSvrLevelUpInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    LevelUpInfo& info = state_.levelUp;
    const Fields fields(answer);
    fields.read("oriLevel", info.oriLevel).read("newLevel", info.newLevel);
    fields.read("oriFriend", info.oriFriend).read("newFriend", info.newFriend);
    fields.read("oriBpCount", info.oriBpCount).read("newBpCount", info.newBpCount);
    fields.read("chestN", info.chestN).read("newChestN", info.newChestN);
    fields.read("lotteryN", info.lotteryN).read("newLotteryN", info.newLotteryN);

    // A fight and the mall show it when they are done.
    auto* fight = peer<IFightHandler>();
    auto* mall = peer<IMallHandler>();
    // A handler that does not exist counts as not busy. When the message is held back, the numbers
    // wait in state_.levelUp, where getLevelUpInfo finds them until clearLevelUpInfo is called.
    if (!(fight && fight->isInFightState()) && !(mall && mall->IsInMall()))
        notify(PlayerLevelUp, info.newLevel);
    return true;
}

// Puts fixed sample numbers into the stored level-up, replacing a real one, and returns the same
// numbers as JSON. The strength of 120 and no chest or lottery values go into the JSON; the stored
// chest and lottery numbers fall back to their defaults.
Json::Value PlayerInfoHandler::generateLevelUpData()
{
    state_.levelUp = {
        .oriLevel = 10, .newLevel = 12, .oriFriend = 30, .newFriend = 35, .oriBpCount = 8, .newBpCount = 8
    };
    Json::Value sample;
    sample["oriLevel"] = state_.levelUp.oriLevel;
    sample["newLevel"] = state_.levelUp.newLevel;
    sample["oriFriend"] = state_.levelUp.oriFriend;
    sample["newFriend"] = state_.levelUp.newFriend;
    sample["oriBpCount"] = state_.levelUp.oriBpCount;
    sample["newBpCount"] = state_.levelUp.newBpCount;
    sample["strength"] = 120;
    return sample;
}

// Stamina

void PlayerInfoHandler::getPlayerStrengthInfo(unsigned& strength, unsigned& limit) const
{
    strength = player_.getStrength();
    // Without a table row for the level the limit is given as 0.
    limit = player_.getExpResData() ? player_.getStrengthLimit() : 0;
}

// The message carries 1 and the seconds left while the countdown runs, and a single 0 when it
// stops.
void PlayerInfoHandler::tellStaminaClock(bool runs)
{
    if (runs)
        notify(StaminaCountdown, 1, getStrengLeftSeconds());
    else
        notify(StaminaCountdown, 0);
}

// Each frame goes one of three ways. With enough strength the clock is wound back to 300 seconds
// and stopped; at zero a point is granted and the next 300 seconds begin; otherwise the time of
// the frame is taken off.
void PlayerInfoHandler::update(float seconds)
{
    static constexpr float almostNothing = 0.0001f;

    if (!lacksStamina()) {
        state_.staminaLeft = staminaSeconds;
        state_.nextStamina = 0;
        // The exchange lets the stop be told once, in the first frame that finds enough strength,
        // and not in each frame after it.
        if (std::exchange(state_.staminaRecovers, false))
            tellStaminaClock(false);
        return;
    }
    // A new clock starts only if the recovery has just begun and no time is known. A time that
    // came from a synchronisation or the setter has to survive this, or the player would wait the
    // full 300 seconds again. The exchange comes first, so the flag is set in either case.
    if (!std::exchange(state_.staminaRecovers, true) && state_.nextStamina == 0)
        startStaminaClock();
    // The frame that uses up the time only brings it to 0; the point follows in the next frame.
    if (state_.staminaLeft < almostNothing) {
        player_.setStrength(player_.getStrength() + 1);
        startStaminaClock();
        notify(StaminaRegained);
        return;
    }
    const int oldSeconds = getStrengLeftSeconds();
    // Stops at 0, so what a long frame has left over is dropped: 0.5 seconds left and a frame of 2
    // seconds give 0.
    state_.staminaLeft = std::max(state_.staminaLeft - seconds, 0.0f);
    // Compares whole seconds to spare the listeners a message per frame. From 12.02 to 11.99 one
    // is sent, from 12.90 to 12.88 none.
    if (getStrengLeftSeconds() != oldSeconds)
        tellStaminaClock(true);
}

// The next point comes at a time of the server, too: no frame passes while the game is in the background.
void PlayerInfoHandler::startStaminaClock()
{
    auto* clock = peer<ISystemInfoHandler>();
    const auto now = clock ? static_cast<unsigned>(clock->getServerTime()) : 0;
    state_.staminaLeft = staminaSeconds;
    // Without a server time this has to be 0 and not 300, because 0 is the mark for an unknown
    // time and regainStamina would take 300 for a real one.
    state_.nextStamina = now != 0 ? now + staminaSeconds : 0;
}

// Grants at once the points that fell due while no frames ran, and sets the countdown to what is
// left until the next one. Callers make sure that nextStamina is not 0.
void PlayerInfoHandler::regainStamina(unsigned now)
{
    if (now > state_.nextStamina && lacksStamina()) {
        // The 1 is the point due at nextStamina itself; each further 300 seconds add another. With
        // nextStamina at 1000 and now at 1650 that is 1 + 650 / 300 = 3 points, the next one comes
        // at 1900, and 250 seconds are left.
        const unsigned points = 1 + (now - state_.nextStamina) / staminaSeconds;
        state_.nextStamina += points * staminaSeconds;
        // The time moves on by all points that were due, but the strength rises only up to the
        // limit: of 3 points with 1 missing, 1 is granted. The check for lacking strength above
        // keeps this unsigned difference from wrapping.
        const unsigned missing = player_.getStrengthLimit() - player_.getStrength();
        player_.setStrength(player_.getStrength() + std::min(points, missing));
        notify(StaminaRegained);
    }
    // With enough strength the branch above is passed over and the time may still lie in the past;
    // the unsigned difference would then wrap to a huge number of seconds.
    if (state_.nextStamina >= now)
        state_.staminaLeft = static_cast<float>(state_.nextStamina - now);
}

bool PlayerInfoHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // Has to come before the server time is looked at. With the old time still set, the next
    // ServerTimeSet would grant points that the server has already counted.
    if (isLineRestored(*msg))
        state_.nextStamina = 0; // the server itself tells how much he has by now
    if (msg->id == ServerTimeSet && state_.nextStamina != 0)
        regainStamina(Base::EngineStringToUInt32(msg->obj1.get()));
    return false;
}

bool PlayerInfoHandler::onSvrStrengthRecover(unsigned, Json::Value*)
{
    // Nothing is read from the answer; the record alone decides whether the countdown runs. One
    // that was running begins again at 300 seconds.
    state_.staminaRecovers = lacksStamina();
    if (state_.staminaRecovers)
        startStaminaClock();
    tellStaminaClock(state_.staminaRecovers);
    return true;
}

// Shared by the synchronisation, the purchase and the message about purchases left, which use the
// same two names.
void PlayerInfoHandler::readStaminaPurchases(const Fields& answer)
{
    answer.read("leftNum", state_.staminaPurchases).read("needCoin", state_.staminaPrice);
}

bool PlayerInfoHandler::onSvrStrengthBuyLeftNum(unsigned, Json::Value* answer)
{
    readStaminaPurchases(Fields(answer));
    return true;
}

bool PlayerInfoHandler::onSvrStrengthBuy(unsigned code, Json::Value* answer)
{
    // Read before the code is checked, because a refusal picks its text by the purchases left:
    // with some left the purchase itself failed, with none the player is told of the VIP level for
    // more. The count is compared as a signed number, so one that was stored from a negative value
    // means none.
    readStaminaPurchases(Fields(answer));
    if (code == 0) {
        UI::screens().showMovingText(text(Texts::StaminaBought));
        // Only the listeners hear of a stop, while the countdown itself is left alone. If strength
        // is still lacking, update tells them the time again at the next whole second.
        tellStaminaClock(false);
    } else if (static_cast<int>(state_.staminaPurchases) > 0)
        UI::screens().showMovingText(text(Texts::StaminaBuyFailed));
    else
        UI::screens().showMovingText(text(Texts::BuyStaminaNone, vipLevelForMore));
    return true;
}

// The profile

bool PlayerInfoHandler::updateSocialInfo(const PlayerSocialInfo& info)
{
    state_.profile = info;
    notify(SocialInfoArrived);
    return true;
}

bool PlayerInfoHandler::onSvrUpdateSocialInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Starts from an empty profile, so whatever the answer leaves out does not linger from the old
    // one. Name and sex are taken from the record and not from the answer.
    PlayerSocialInfo info;
    info.nickName = player_.getNickName();
    info.sex = player_.getSex();
    const Fields data = Fields(answer).object("data");
    data.read("qq", info.qq)
        .read("birth", info.birthday)
        .read("phone", info.phone)
        .read("remark", info.remark);
    data.read("province", info.province).read("province_", info.provinceName);
    data.read("city", info.city).read("city_", info.cityName);
    data.read("flag", info.flag).read("request", info.request).read("drawMoney", info.drawMoney);
    return updateSocialInfo(info);
}

// Sends the profile as it is stored, so changes have to be put there with setUserSocialInfo first.
// The name and the sex are not sent.
void PlayerInfoHandler::onRequestModifyUserInfo()
{
    const PlayerSocialInfo& info = state_.profile;
    request("player.socialInfo_ext",
        { { "qq", info.qq }, { "birth", info.birthday }, { "province", info.province }, { "city", info.city },
            { "phone", info.phone }, { "flag", info.flag }, { "remark", info.remark },
            { "province_", info.provinceName }, { "city_", info.cityName } });
}

bool PlayerInfoHandler::onSvrModifyUserInfo(unsigned code, Json::Value* answer)
{
    // The values are those of the server's result, 0 and 1. With another result no message goes
    // out, though drawMoney has been taken over by then.
    enum Result { Refused, Saved };

    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("drawMoney", state_.profile.drawMoney);
    const int result = fields.get<int>("result");
    if (result == Saved || result == Refused)
        notify(result == Saved ? SocialInfoSaved : SocialInfoRefused);
    return true;
}

// Gold pool, VIP, experience items

bool PlayerInfoHandler::onSvrGetGoldPool(unsigned, Json::Value* answer)
{
    // The last two digits are only decoration, counted by the screen.
    static constexpr int decoration = 100, fullest = 9'999'999;
    // The upper bound keeps the number below within an int: 9,999,999 * 100 + 99 is 999,999,999. A
    // negative amount becomes 0.
    const int gold = std::clamp(Fields(answer).get<int>("growGold"), 0, fullest);
    // Keeps the two digits that are on show, so they do not jump when an answer comes. With 4567
    // stored, an answer of 123 gives 12300 + 67 = 12367.
    state_.goldPool = gold * decoration + state_.goldPool % decoration;
    notify(GoldPoolArrived);
    return true;
}

bool PlayerInfoHandler::onSvrAcceptGoldPool(unsigned code, Json::Value* answer)
{
    if (code != 0) {
        notify(GoldPoolRefused);
        return false;
    }
    // Emptied only on success; a refusal leaves the pool as it was. The gold taken is passed to
    // the listeners and not added to the record here.
    state_.goldPool = 0;
    notify(GoldPoolTaken, Fields(answer).get<int>("getGold"));
    return true;
}

void PlayerInfoHandler::requestVipSystem(int vipLevel)
{
    request("user.acceptVipGift", { { "vipLevel", vipLevel } });
}

bool PlayerInfoHandler::onSvrVipSystem(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("vipLevel", state_.vipLevel);
    // The list belongs to the class PlayerInfo and is filled by its records as well, so the level
    // may be there already.
    if (std::ranges::count(PlayerInfo::m_vipGiftList, state_.vipLevel) == 0)
        PlayerInfo::m_vipGiftList.push_back(static_cast<unsigned>(state_.vipLevel));
    notify(VipGiftTaken, state_.vipLevel);
    return true;
}

bool PlayerInfoHandler::onSvrVipEveryDay(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // The daily gift is noted as the VIP level for which it was taken, not as a plain yes.
    player_.setVipEveryDayGift(player_.getVipLevel());
    notify(VipDailyGiftTaken);
    return true;
}

// Gives the recharge as a percentage of what the next VIP level needs: 250 of 1000 is 25. A level
// without a table row gives 0.
float PlayerInfoHandler::onGetVipFloatRatio() const
{
    static constexpr unsigned highestLevel = 10;
    static constexpr float full = 100;

    const unsigned level = player_.getVipLevel();
    if (level > highestLevel)
        return full;
    if (!vipSystemDataBase::find(level))
        return 0;
    // At level 10 this looks for a row 11. If there is none, or it needs no recharge, the bar is
    // full; the test for 0 also guards the division below.
    const vipSystemDataBase next = vipSystemDataBase::find(level + 1);
    if (!next || next.needRecharge() == 0)
        return full;
    return static_cast<float>(player_.getRecharge()) / static_cast<float>(next.needRecharge()) * full;
}

bool PlayerInfoHandler::onSvrExpLeftTime(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("expItemRemainTime", state_.expItemTime);
    notify(ExpItemTimeArrived);
    return true;
}

void PlayerInfoHandler::onRequestValidateOverrideExpItem(unsigned char activityId)
{
    request("user.validateOverrideExpItem", { { "activeId", activityId } });
}

bool PlayerInfoHandler::onRcveValidateOverrideExpItem(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The result is only handed to the listeners and not kept.
    notify(ExpItemChecked, Fields(answer).get<unsigned char>("showOvrride"));
    return true;
}

// Rewards

static LoginRewardData loginRewardOf(const Fields& fields)
{
    // The values are matched by position, so their order has to follow that of the members of
    // LoginRewardData.
    return { fields.get<bool>("getFlag"), fields.get<bool>("todayGetFlag"), fields.get<std::uint8_t>("day") };
}

bool PlayerInfoHandler::onSvrLoginRewardShow(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The new list replaces the old one together with the marks that were set locally by
    // onSvrLoginRewardGet and getLoginRewardIsHave.
    state_.loginRewards = Base::recordsOf(Fields(answer).list("data"), loginRewardOf);
    notify(LoginRewardsArrived);
    return true;
}

void PlayerInfoHandler::onRequestLoginRewardGet(unsigned day)
{
    request("user.daysRewardGet", { { "day", day } });
}

bool PlayerInfoHandler::onSvrLoginRewardGet(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto today = Fields(answer).get<unsigned>("today");
    // Finds the reward by its day and not by its position, and marks it here so that the list is
    // right without being fetched again. A day that is not in the list marks nothing, but is still
    // announced.
    for (LoginRewardData& reward : state_.loginRewards)
        if (reward.day == today) {
            reward.taken = true;
            reward.canTakeToday = false;
        }
    notify(LoginRewardTaken, today);
    return true;
}

bool PlayerInfoHandler::getLoginRewardIsHave()
{
    // An empty list says nothing about rewards, so the last result stands, which is false after a
    // reset. Otherwise one reward that can be taken today is enough.
    if (!state_.loginRewards.empty())
        state_.loginRewardWaits = std::ranges::any_of(state_.loginRewards, &LoginRewardData::canTakeToday);
    return state_.loginRewardWaits;
}

// Changes the state in spite of its name: the reward of this day no longer counts as one to take,
// and the result tells whether another still waits.
bool PlayerInfoHandler::getLoginRewardIsHave(unsigned day)
{
    // The day is used as a position that counts from 1, so the list has to be in the order of the
    // days: day 3 is entry 2. Day 0 and days past the end change nothing, and the range check
    // keeps day - 1 from wrapping.
    if (day >= 1 && day <= state_.loginRewards.size())
        state_.loginRewards[day - 1].canTakeToday = false;
    return getLoginRewardIsHave();
}

static DaysRewardGiftInfo newServerGiftOf(const Fields& fields)
{
    return { thingOf(fields, "id", "n"), fields.get<std::uint8_t>("day"),
        fields.get<std::uint8_t>("getFlag") };
}

bool PlayerInfoHandler::onSvrNewServerGift(unsigned, Json::Value* answer)
{
    const Fields fields(answer);
    DaysRewardInfo& info = state_.newServer;
    // Read into the stored values, so what the answer leaves out stays as it was, while the gifts
    // below are replaced as a whole. rewardShowFlag also decides whether askAnew asks for this
    // again.
    fields.read("rewardShowFlag", info.rewardShowFlag).read("diffTime", info.diffTime).read("day", info.day);
    state_.newServerGifts = Base::recordsOf(fields.list("reward"), newServerGiftOf);
    notify(NewServerGiftArrived);
    return true;
}

void PlayerInfoHandler::onNovicWizard(const Json::Value& player)
{
    // The steps are built anew from the record, so earlier ones do not linger. The current step in
    // state_.novice is not touched.
    state_.noviceSteps.clear();
    for (const auto step : Base::valuesOf<std::uint32_t>(Fields(player).list("newGuide_")))
        state_.noviceSteps.push_back({ step });
}

void PlayerInfoHandler::requestSysServerNewGuid(const std::string& guide)
{
    // The request names the guide newGuide, without the underscore that the name has in the
    // player's record.
    request("user.updateNewGuide", { { "newGuide", guide } });
}

REGISTER_HANDLER(3, PlayerInfoHandler)

} // namespace DB

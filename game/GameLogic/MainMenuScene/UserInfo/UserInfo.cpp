/*
 * Fills the player header from the current player record and keeps it in step with notifications.
 * Installing draws all values once. Afterwards PlayerChanged goes through updateUserInfo, which
 * redraws everything or animates the one value that changed. Stamina has its own path of text, bar
 * and countdown, where reaching zero leads back to a plain redraw. No player values are kept in
 * the layer, so a redraw reads them anew from DB::player() or the player handler.
 */
#include "names/UserInfo.h"
#include "engine/actions/Action.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ClientSpriteDataBase.h"

namespace UI {

// Shared by the rolling number and the stamina bar, so that both arrive at the new value together.
constexpr float rollSeconds = 1;

namespace {

// The header of most pages: who the player is and what he has.
class UserInfoLayer : public UILayerBase {
    void onInstall() override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void onReceiveNotifyBoxMsg(
        unsigned boxId, int button, engine::Object* first, engine::Object* second) override;

    void updateUserInfo(const NotificationMsg& msg);
    void showPlayer();
    void onShowVip();
    void showGold();
    void updatePlayerStrength();
    void rollStrength(unsigned old);
    void updateStrengthRecoverCountDown(bool visible, int seconds);
    void pulse(ControlId id);

    DB::IPlayerInfoHandler* players_ = DB::handler<DB::IPlayerInfoHandler>();
    NumberUpdateManager numbers_;
};

void UserInfoLayer::onInstall()
{
    UILayerBase::onInstall();
    showPlayer();
    showGold();
    updatePlayerStrength();
    if (KsAnimationControll* fire = getAnimationById(UserInfo::Fire))
        fire->startAnimation({}, true);
}

void UserInfoLayer::onButtonClicked(ControlId id, const char*, int)
{
    switch (id) {
    case UserInfo::Profile:
        return showLayer("UserInformation");
    case UserInfo::AddGold:
        return showUI(PageMall, MallTopUps);
    case UserInfo::BuyStamina:
        return onBuyStrengthBtnClicked();
    }
}

bool UserInfoLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::PlayerChanged:
        updateUserInfo(*msg);
        break;
    case DB::PlayerLevelUp:
    case DB::StaminaRegained:
        updatePlayerStrength();
        break;
    case DB::StaminaCountdown:
        // For this message obj1 is a flag that shows or hides the countdown, and obj2 holds the
        // seconds left.
        updateStrengthRecoverCountDown(engine::intOf(msg->obj1.get()) != 0, engine::intOf(msg->obj2.get()));
        break;
    }
    return false;
}

void UserInfoLayer::onReceiveNotifyBoxMsg(unsigned boxId, int button, engine::Object*, engine::Object*)
{
    constexpr unsigned buyStaminaBox = 8;
    // The visibility test keeps a hidden header from sending the purchase when the box is
    // confirmed.
    if (boxId == buyStaminaBox && button == BoxOk && getIsVisible())
        players_->requestBuyStrength();
}

// Single changes tell the old value.
void UserInfoLayer::updateUserInfo(const NotificationMsg& msg)
{
    // Codes carried in obj1: 0 is stamina, 1 is gold. A message without obj1 names no single
    // value, so everything is redrawn, and the old value in obj2 is not used.
    enum { Stamina, Gold };
    const unsigned old = engine::intOf(msg.obj2.get());
    if (!msg.obj1) {
        showPlayer();
        showGold();
        updatePlayerStrength();
    } else if (engine::intOf(msg.obj1.get()) == Stamina) {
        rollStrength(old);
    } else if (engine::intOf(msg.obj1.get()) == Gold) {
        showGold();
        // Gold icons pulse for a gain alone. Going from 500 to 800 pulses, while 800 to 500 or an
        // unchanged amount just updates the label.
        if (old >= DB::player().getGold())
            return;
        pulse(UserInfo::GoldIcon);
        pulse(UserInfo::Gold);
    }
}

void UserInfoLayer::showPlayer()
{
    const DB::PlayerExp& exp = DB::player().getExp();
    setLabelString(UserInfo::Name, DB::player().getNickName());
    setLabelString(UserInfo::Level, DB::player().getLevel());
    setLabelString(UserInfo::Honour, DB::player().getHonour());
    setLabelString(UserInfo::Power, DB::player().getTotalBattleValue());
    // A maximum of 0 leaves the text blank rather than showing a fraction over zero.
    setLabelString(UserInfo::ExpText,
        exp.getMaxLevelExp() == 0
            ? ""
            : std::to_string(exp.getLevelExp()) + "/" + std::to_string(exp.getMaxLevelExp()));
    if (KsProgressTimer* bar = getProgressTimerById(UserInfo::Exp))
        bar->setPercentage(exp.getLevelExpPercentage());
    onShowVip();
}

void UserInfoLayer::onShowVip()
{
    // Level 0 hides the badge. Level 3 looks up "PlayerVip3", and if there is no such row the
    // badge keeps the picture it had.
    const unsigned level = DB::player().getVipLevel();
    showCtrlById(UserInfo::Vip, level != 0);
    const auto row = ClientSpriteDataBase::find(("PlayerVip" + std::to_string(level)).c_str());
    if (level != 0 && row)
        changeImageById(UserInfo::Vip, row.picture());
}

// --- Gold -------------------------------------------------------------------------------------------------

void UserInfoLayer::showGold()
{
    // The limit itself still counts as short: 1999 gives the scarce colour and the wobbling plus,
    // 2000 does not.
    constexpr unsigned little = 1999;
    const bool isShort = DB::player().getGold() <= little;
    setLabelString(UserInfo::Gold, base::numberSpecialShow(DB::player().getGold()));
    if (KsLabelControll* gold = getLabelById(UserInfo::Gold))
        gold->setColor(isShort ? scarce : plenty);
    const KsButtonControll* button = getButtonById(UserInfo::AddGold);
    Kestrin::KSSprite* plus = button ? button->getDefaultSprite() : nullptr;
    // Running actions tell whether the plus already wobbles. It is switched only when that differs
    // from what is wanted, so repeated gold updates don't restart the motion.
    if (plus && isShort != (plus->runningActions() > 0))
        setWobbling(*plus, isShort);
}

void UserInfoLayer::pulse(ControlId id)
{
    // Four steps of 0.1 s make a double beat of 0.4 s. The scales are absolute and the last is 1,
    // so the control ends at its normal size.
    constexpr float step = 0.1f;
    if (KsControllBase* control = getControllById(id))
        control->runCtrlAction(engine::sequence({ engine::scaleTo(step, 1.5f), engine::scaleTo(step, 1),
            engine::scaleTo(step, 1.2f), engine::scaleTo(step, 1) }));
}

// --- Stamina ----------------------------------------------------------------------------------------------

void UserInfoLayer::updatePlayerStrength()
{
    unsigned now = 0, limit = 0;
    players_->getPlayerStrengthInfo(now, limit);
    setLabelString(UserInfo::StaminaText, std::to_string(now) + "/" + std::to_string(limit));
    if (KsProgressTimer* bar = getProgressTimerById(UserInfo::Stamina))
        bar->setShare(now, limit);
    // Full stamina has nothing to wait for, so the countdown goes. This also holds when stamina is
    // above the limit.
    if (now >= limit)
        updateStrengthRecoverCountDown(false, 0);
}

void UserInfoLayer::rollStrength(unsigned old)
{
    unsigned now = 0, limit = 0;
    players_->getPlayerStrengthInfo(now, limit);
    KsProgressTimer* bar = getProgressTimerById(UserInfo::Stamina);
    // Without a limit or a bar there is nothing to roll against, so the values are set at once.
    if (limit == 0 || !bar)
        return updatePlayerStrength();
    numbers_.addNumberConfig({ .from = old,
        .to = now,
        .format = "%d/" + std::to_string(limit),
        .control = getControllById(UserInfo::StaminaText),
        .showsZero = true });
    numbers_.startUpdate(rollSeconds);
    // The bar is put back to the old share first, so that it travels the same way as the number.
    // With 20 of 100 rising to 50, it starts at a fifth and ends at half, and then the icon
    // pulses.
    bar->setShare(old, limit);
    bar->runProgressAction(
        engine::sequence({ engine::progressTo(rollSeconds, KsProgressTimer::percentOf(now, limit)),
            engine::call(this, [this] { pulse(UserInfo::StaminaIcon); }) }));
}

void UserInfoLayer::updateStrengthRecoverCountDown(bool visible, int seconds)
{
    constexpr int minute = 60;
    showCtrlById(UserInfo::Countdown, visible);
    showCtrlById(UserInfo::CountdownMark, visible);
    if (!visible)
        return;
    // Minutes are not split into hours: 125 seconds show as 02:05, and 3600 as 60:00.
    setLabelStringWithFormat(UserInfo::Countdown, "%02d:%02d", seconds / minute, seconds % minute);
    // At zero the stamina is read again. If it is full, updatePlayerStrength calls back with
    // visible false, which returns above, so the two methods don't call each other endlessly.
    if (seconds <= 0)
        updatePlayerStrength();
}

} // namespace

REGISTER_LAYER("UserInfo", UserInfoLayer)

} // namespace UI

/*
 * Runs what changes on the menu without a press: the rolling gold pool, the countdowns of the shop
 * and the random event, and the pop-ups shown on entry. The gold pool is raised by a repeating
 * timer between server values, while the countdowns hide their entries at the end. What must
 * outlast the layer, such as the login award having been shown, is kept in memory_ or in a flag on
 * the device.
 */
#include "engine/base/Files.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/GameLogic/MainMenuScene/Main/CenterMenu.h"
#include "game/base/TimeText.h"
#include "names/CenterMenu.h"
#include "names/texts/Vip.h"

#include <algorithm>

namespace UI {

// --- Gold pool --------------------------------------------------------------------------------------------

void CenterMenuLayer::showGoldPool()
{
    goldPool_.build(getImageById(CenterMenu::Pool), CenterMenu::Digit);
    // The digits start from 0 and roll to the value on the first tick, which comes 1.2 seconds
    // after the start.
    goldPool_.setNumber(0);
    players_->requestGetGoldPool();
    startUpdateGoldPoolNumber();
}

void CenterMenuLayer::startUpdateGoldPoolNumber()
{
    constexpr float seconds = 1.2f;
    goldPoolTick_.start(seconds, { this, &CenterMenuLayer::updateGoldPoolShowNumber });
}

void CenterMenuLayer::updateGoldPoolShowNumber()
{
    constexpr int fullest = 999999999;
    if (players_->getCurGoldPool() > fullest)
        return;
    // The raised value is written back to the handler, so the next tick goes on from it, and a new
    // amount set there is picked up by itself.
    players_->setCurGoldPool(players_->getCurGoldPool() + 1);
    goldPool_.rollTo(players_->getCurGoldPool());
}

// --- Mysterious shop --------------------------------------------------------------------------------------

void CenterMenuLayer::onShopArrived()
{
    // The VIP level is read when the time runs out, not when it starts, so a player who rises to
    // VIP 6 meanwhile keeps the shop.
    const auto close = [this] {
        if (DB::player().getVipLevel() <= shopVip)
            showCtrlById(CenterMenu::Shop, false);
    };
    shopLeft_.startFor(static_cast<unsigned>(shop_->getEquipInfoMessage().hidetime), {}, close);
}

// --- Random event -----------------------------------------------------------------------------------------

constexpr int chance = 1, secondChance = 2; // kinds of events that the player can open

void CenterMenuLayer::setRandomButtonVisible(bool visible)
{
    showCtrlById(CenterMenu::Chance, visible);
    showCtrlById(CenterMenu::Lantern, !visible); // it hangs in the same place
}

void CenterMenuLayer::onRandomEventArrived()
{
    const DB::AIData& event = events_->getAIData();
    if (event.type != chance && event.type != secondChance)
        return;
    setRandomButtonVisible(true);
    // A new event shows its button without a clock; the countdown starts here only for one that is
    // no longer new.
    if (!event.isNew)
        showRandomCountDown();
}

// Each fight ends the menu, but not the event.
void CenterMenuLayer::resumeRandomEvent()
{
    // With no seconds left the event is over, and the button stays as it is. Otherwise the
    // countdown is started below even for an event still marked as new, which onRandomEventArrived
    // leaves without one.
    if (system_->getLeftSeconds(static_cast<unsigned>(events_->getAIData().seconds)) == 0)
        return;
    onRandomEventArrived();
    showRandomCountDown();
}

void CenterMenuLayer::onRandomEventStarted()
{
    if (events_->getAIData().type != chance)
        return;
    showLayer("Black");
    setRandomButtonVisible(false);
    if (events_->getRandomEventIsOpen())
        showRandomCountDown();
}

void CenterMenuLayer::onClickedRandomBtnEvents()
{
    // The first press only sends the request to open the event. Once it is open, a press shows the
    // layer directly and the lantern takes the button's place.
    if (!events_->getRandomEventIsOpen()) {
        events_->requestAIOpen();
        return;
    }
    showLayer("Black");
    setRandomButtonVisible(false);
}

void CenterMenuLayer::showRandomCountDown()
{
    // The clock runs to the event's own end time, so starting it again after a fight doesn't
    // lengthen the event.
    eventLeft_.startTo(
        events_->getAIData().seconds,
        [this](unsigned left) { setLabelString(CenterMenu::ChanceTime, Base::SecondsToMinuteSecond(left)); },
        [this] { setRandomButtonVisible(false); });
}

// --- Pop-ups that open by themselves ----------------------------------------------------------------------

bool CenterMenuLayer::onSysGuideFlag() const
{
    return guides_->hasFinished(DB::guideOfLoginGifts);
}

void CenterMenuLayer::onFuncShowNewLzayShow()
{
    // Nothing pops up while either guide flag is set. After that the new server's gain goes first
    // and ends the call, so the login award waits for a later one.
    if (guides_->getNewFlag() || guides_->getSysFlag())
        return;
    if (!DB::handler<DB::ICommonGainHandler>()->getRewardShowNext().empty()) {
        showLayer("NewServerGain");
        players_->onRequestNewServerGift();
        return;
    }
    // A reference, so that the result is stored in memory_. It turns true only if the layer really
    // opened; a refusal by showLoginAward leaves the award to be tried again.
    bool& hasShownAward = memory_->state.hasShownLoginAward;
    if (hasShownAward)
        return;
    const auto days = players_->getLoginRewardData();
    if (std::ranges::count(days, true, &DB::LoginRewardData::canTakeToday) > 0)
        hasShownAward = showLoginAward();
}

bool CenterMenuLayer::showLoginAward()
{
    if (!onSysGuideFlag() || !players_->getLoginCanShowFlag())
        return false;
    showLayer("LoginAward");
    return true;
}

// Each tip once for each player on this device.
void CenterMenuLayer::showVipTip()
{
    constexpr unsigned tips[] = { Texts::VipIntro0, Texts::VipIntro1 };
    const unsigned level = DB::player().getVipLevel();
    // Only VIP 0 and 1 have a tip; the check also keeps the index below inside the array.
    if (level >= std::size(tips))
        return;
    // Name and level both belong to the key: a player called Moon at VIP 1 gets Moon_Mesg_vip1,
    // apart from his tip for VIP 0.
    const std::string key = DB::player().getNickName() + "_Mesg_vip" + std::to_string(level);
    if (engine::files::flag(key))
        return;
    showLayer("VipTip", DB::text(tips[level]), "1");
    engine::files::setFlag(key, true);
}

} // namespace UI

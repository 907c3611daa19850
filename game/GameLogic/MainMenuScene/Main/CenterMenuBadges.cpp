/*
 * Decides which badges, glows and gift entries the menu shows, from what the player record and the
 * handlers hold when a method runs. loadingData sends the opening requests and settles the shop
 * entry; the update methods keep no watch on their data, so each has to be called again after a
 * change. The sources of the activity hall share a single badge, and their flags live in memory_
 * rather than in the layer.
 */
#include "game/GameLogic/MainMenuScene/Main/CenterMenu.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "names/CenterMenu.h"

#include <algorithm>
#include <ranges>

namespace UI {

constexpr const char* glow = "GuanghuanSprite1";
constexpr int noDailyPay = -2; // the offer has ended
constexpr unsigned arenaBadgeLevel = 20;

static void showGlow(KsControllBase* control, bool show)
{
    if (show)
        KsControllBase::addBgEff(control, 0, glow, {});
    else
        KsControllBase::hideBgEff(control);
}

static void showNew(const ControlAccess& layer, Id<KsSubScript> badge, bool show)
{
    // A badge that the layout lacks is passed over, so callers need no check of their own.
    if (KsSubScript* control = layer.getSubScriptById(badge))
        control->showNew(show);
}

void CenterMenuLayer::loadingData()
{
    updateMailScriptCount(mails_->getUnreadMailQty());
    players_->onRequestLoginRewardShow();
    activities_->requestHunderedReward();
    arena_->requestDefenseHistory();
    // VIP 6 and up has the shop whatever the store value is; a lower level needs the value 1 or 2.
    // The list is requested only when the entry is shown.
    const bool hasShop = DB::player().getVipLevel() > shopVip || DB::player().getMysteryStore() == 1
        || DB::player().getMysteryStore() == 2;
    showCtrlById(CenterMenu::Shop, hasShop);
    if (hasShop)
        shop_->requestMysteriousShopList(shopOfMenu);
}

void CenterMenuLayer::updatePlayerInfoShow()
{
    setLabelString(CenterMenu::Power, DB::player().getTotalBattleValue());
    showCtrlById(CenterMenu::Login, onSysGuideFlag());
    updateEveryDayVipDataScript();
    placeNewServerGift();
    // Below VIP 6 only the store value 0 hides the shop. Other values leave the entry as it was,
    // so this refresh doesn't undo what loadingData or the shop's countdown decided.
    if (DB::player().getVipLevel() > shopVip)
        showCtrlById(CenterMenu::Shop, true);
    else if (DB::player().getMysteryStore() == 0)
        showCtrlById(CenterMenu::Shop, false);
}

void CenterMenuLayer::showNewServerGift()
{
    showCtrlById(CenterMenu::NewServerGift, players_->getDaysRewardInfo().rewardShowFlag);
}

// It takes the place of the daily offer beside it when that has ended.
void CenterMenuLayer::placeNewServerGift()
{
    // The daily offer is hidden but not moved, so its position can still be lent to the gift.
    // giftPlace_ has to be filled before this runs.
    const bool hasDailyPay = DB::player().getDayFirstPay() != noDailyPay;
    showCtrlById(CenterMenu::DailyPay, hasDailyPay);
    getControllById(CenterMenu::NewServerGift)
        ->setCtrlPosition(
            hasDailyPay ? giftPlace_ : getControllById(CenterMenu::DailyPay)->getCtrlPosition());
}

// --- Mail and arena ---------------------------------------------------------------------------------------

void CenterMenuLayer::updateMailScriptCount(int unread)
{
    showNew(*this, CenterMenu::MailBadge, unread != 0);
    const KsButtonControll* button = getButtonById(CenterMenu::Mail);
    if (Kestrin::KSSprite* letter = button ? button->getDefaultSprite() : nullptr)
        setWobbling(*letter, unread != 0);
}

void CenterMenuLayer::onupdateArenaSub()
{
    showNew(*this, CenterMenu::ArenaBadge,
        DB::player().getLevel() >= arenaBadgeLevel
            && (arena_->getBattleReportSub() || arena_->getMilitarySub()));
}

// --- Gifts ------------------------------------------------------------------------------------------------

void CenterMenuLayer::updateGiftGatherScriptCount(Gift gift, bool waits)
{
    // Not all of them are asked again when the menu opens.
    auto& gifts = memory_->state.gifts;
    // The badge goes only when the last flag falls: with Cheese and DailyBoxes both waiting,
    // clearing Cheese leaves a count of 1 and the badge stays.
    gifts[gift] = waits;
    showNew(*this, CenterMenu::GiftBadge, std::ranges::count(gifts | std::views::values, true) > 0);
}

void CenterMenuLayer::onUpdateLimittip()
{
    updateGiftGatherScriptCount(BuyLimit, mall_->getShowBuyLimitTip());
}

void CenterMenuLayer::updateCheestSubScript()
{
    updateGiftGatherScriptCount(Cheese, activities_->getIsOpen() && !activities_->getIsGet());
}

void CenterMenuLayer::updateDailyActiveValueScriptCount()
{
    updateGiftGatherScriptCount(DailyBoxes, daily_->hasBoxToOpen());
}

void CenterMenuLayer::updateEveryDayVipDataScript()
{
    // The gift value is compared with the present level, so a player at VIP 3 with the value 2
    // sees the badge, and with the value 3 he doesn't.
    showNew(*this, CenterMenu::VipBadge, DB::player().getVipEveryDayGift() != DB::player().getVipLevel());
}

void CenterMenuLayer::updateHunderDayScriptCount()
{
    const bool waits = activities_->getHunderedRewardIsHaveGain();
    showNew(*this, CenterMenu::HundredDaysBadge, waits);
    showGlow(getControllById(CenterMenu::HundredDays), waits);
}

void CenterMenuLayer::updateLevelGifts()
{
    std::vector<unsigned char> levels;
    // The states are refreshed before the list is read, so that the count, the hopping and the
    // glow all rest on the same fresh list.
    gifts_->refreshGiftReceiveState();
    gifts_->getGiftLevelListByState(DB::GiftWaits, levels);
    if (KsSubScript* badge = getSubScriptById(CenterMenu::LevelGiftCount)) {
        badge->setInt(static_cast<int>(levels.size()));
        badge->showHopping(!levels.empty());
    }
    showGlow(getControllById(CenterMenu::LevelGifts), !levels.empty());
}

} // namespace UI

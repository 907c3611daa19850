/*
 * Turns a press on the menu into a page, a layer, a destination or a request, and shows which
 * entries are still locked. onButtonClicked is the single way in: some entries open at once,
 * others first ask the server or check a level, and ids that match no entry are tried as places of
 * the line-up. checkSystemOpenState and showSceneEffect set locks, sparks and effects from the
 * player's present state, so they have to run again when his level or progress changes. The gold
 * pool's level is shared by the press and the lock, which keeps the two in agreement.
 */
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/GameLogic/MainMenuScene/Main/CenterMenu.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/base/Screens.h"
#include "names/CenterMenu.h"
#include "names/texts/Enchant.h"
#include "names/texts/Gold.h"
#include "names/texts/Hundred.h"

namespace UI {

constexpr ControlId escort = 0; // the one entry without a number
constexpr unsigned enchantSystem = 9;
constexpr const char *reportsTab = "0", *lettersTab = "1";

constexpr unsigned goldPoolLevel = 19;
constexpr unsigned bossBattle = 110;

// Bosses depend on campaign progress, not on level: a highest battle id of 109 keeps them locked,
// 110 opens them.
static bool areBossesOpen()
{
    return DB::player().getMaxBattleId() >= bossBattle;
}

void CenterMenuLayer::onButtonClicked(ControlId id, const char*, int)
{
    switch (id) {
    case escort:
        return showUI(PageEscortFriendMenu);
    case CenterMenu::LevelGifts:
        return showUI(PageLevelAward);
    case CenterMenu::Boss:
        return goTo(Destination::SpecialBattles);
    case CenterMenu::Mail:
    case CenterMenu::Reports:
        // Both entries open the same page and differ only in the tab handed over; the defence
        // history is requested for either.
        arena_->requestDefenseHistory();
        return showUI(PageInformation, id == CenterMenu::Mail ? lettersTab : reportsTab);
    case CenterMenu::War:
        return goTo(Destination::CampWar);
    case CenterMenu::Guild:
        guild_->requestConsortiaCheck();
        // No page is opened here. The entry is handed to lockUntil together with the message that
        // answers the request, and the dragon entry below works the same way.
        return lockUntil(CenterMenu::Guild, { DB::GuildChecked });
    case CenterMenu::Dragon:
        DB::handler<DB::IDragonCityHandler>()->requestDragonCityIndex();
        return lockUntil(CenterMenu::Dragon, { DB::DragonCityArrived });
    case CenterMenu::Arena:
        return goTo(Destination::Arena);
    case CenterMenu::Hall:
        return showUI(PageActivityHall);
    case CenterMenu::Skills:
        return showUI(PagePVETest);
    case CenterMenu::Honours:
        return showUI(PageCAchievement);
    case CenterMenu::Chance:
        return onClickedRandomBtnEvents();
    case CenterMenu::FirstPay:
        return showLayer(DB::player().getChargeAward() == 0 ? "FirstPay" : "MonthCard");
    case CenterMenu::Daily:
        // The old values are filled only when there are none, so a record that is already there
        // isn't overwritten by opening the page.
        if (daily_->getOldDailyActiveValueVec().empty())
            daily_->copyNewToOld();
        return showUI(PageActiveAward);
    case CenterMenu::GoldPool:
        // The press checks the level itself and doesn't rely on the lock picture; level 18 is
        // turned away, 19 passes.
        if (!hasLevel(goldPoolLevel, Texts::GoldPoolNeedLevel))
            return;
        arena_->requestDefenseHistory();
        return showLayer("GoldPoll");
    case CenterMenu::Enchant:
        return onCardCardStarStoneBtnClicked();
    case CenterMenu::Login:
        // Uses the same condition that updatePlayerInfoShow uses to show this entry, so a press
        // does nothing until that guide is finished.
        if (onSysGuideFlag())
            showLayer("LoginAward");
        return;
    case CenterMenu::HundredDays:
        if (!activities_->isOpenHunderedPrize())
            return screens().showMovingText(DB::text(Texts::HundredDaysClosed));
        return showLayer("HunderdDays");
    case CenterMenu::NewServerGift:
        players_->onRequestNewServerGift();
        return showLayer("NewServerGift");
    case CenterMenu::Abyss:
        return goTo(Destination::Abyss);
    case CenterMenu::DailyPay:
        return showLayer("DailyFirstPay");
    case CenterMenu::Shop:
        shop_->requestMysteriousShopList(shopOfMenu);
        return showUI(PageMysteriousShop);
    case CenterMenu::Trial:
        return goTo(Destination::HeroTrial);
    case CenterMenu::Campaign:
        campaign_->onRequestDupJingyingLeftNum();
        return showUI(PageScriptCopy);
    case CenterMenu::Rank:
        cards_->onRequestDupBattleRank();
        return showLayer("BattleRank");
    case CenterMenu::Recharge:
        // The flag lives in memory_, so the next showSceneEffect takes the effect off the recharge
        // entry.
        memory_->state.hintsRecharge = false;
        return showUI(PageMall, MallTopUps);
    }
    // Reached only by ids without a case above. The position in Place is the index of the line-up,
    // counted from 0; an id found nowhere is ignored.
    for (int index = 0; index < static_cast<int>(std::size(CenterMenu::Place)); ++index)
        if (id == CenterMenu::Place[index])
            return onHeroBtnClicked(index, true);
}

// The answer opens the page.
void CenterMenuLayer::onCardCardStarStoneBtnClicked()
{
    // isSystemOpened fills in the level, which the refusal text then names.
    unsigned char level = 0;
    if (!gifts_->isSystemOpened(enchantSystem, &level))
        return screens().showMovingText(DB::text(Texts::EnchantNeedLevel, level));
    auto* enchanting = DB::handler<DB::CardEnchantHandler>();
    // The attributes are requested for the first card. Without a card nothing is sent, and so no
    // page follows.
    const DB::CardInfo* card = cards_->getCardInfoByIndex(0);
    if (ENGINE_CHECK(enchanting) && card)
        enchanting->viewCardEnchantAttr(card->autoId);
}

void CenterMenuLayer::onReceiveNotifyBoxMsg(unsigned boxId, int, engine::Object*, engine::Object*)
{
    // The pressed button isn't looked at: whatever it is, an answer to this question opens the
    // level gifts.
    if (boxId == LevelGiftQuestion)
        showUI(PageLevelAward);
}

// --- Locks ------------------------------------------------------------------------------------------------

// What is open burns on its sign.
static void showSpark(KsImageControll* sign, const char* spriteName)
{
    constexpr int tag = 100;
    constexpr engine::Point above{ 0, 30 };
    // The tag marks the spark on its sign, so repeated calls don't stack a second one on top.
    if (sign && !sign->child(tag))
        playClientSprite(*sign, spriteName, above, 1, tag);
}

void CenterMenuLayer::checkSystemOpenState()
{
    const unsigned level = DB::player().getLevel();
    // Each row ties a sign to its lock and the condition that opens it. A new gated entry needs a
    // row here as well as its check on the press.
    const struct {
        Id<KsImageControll> sign;
        ControlId lock;
        bool open;
    } entries[] = {
        { CenterMenu::BossIcon, CenterMenu::BossLock, areBossesOpen() },
        { CenterMenu::ArenaIcon, CenterMenu::ArenaLock, level >= levelFor(Destination::Arena) },
        { CenterMenu::GoldPoolIcon, CenterMenu::GoldPoolLock, level >= goldPoolLevel },
        { CenterMenu::TrialIcon, CenterMenu::TrialLock, level >= levelFor(Destination::HeroTrial) },
        { CenterMenu::WarIcon, CenterMenu::WarLock, level >= levelFor(Destination::CampWar) },
        { CenterMenu::AbyssIcon, CenterMenu::AbyssLock, level >= levelFor(Destination::Abyss) },
    };
    for (const auto& entry : entries) {
        KsImageControll* sign = getImageById(entry.sign);
        KsControllBase* lock = getControllById(entry.lock);
        // The lock's visibility stands for the state of both controls. For an open entry whose
        // lock is already hidden, false equals false and the row is skipped; so sign and lock must
        // always be changed together.
        if (!sign || !lock || lock->getCtrlIsVisible() == !entry.open)
            continue;
        sign->setImageGray(!entry.open);
        lock->setCtrlIsVisible(!entry.open);
    }
    showCtrlById(CenterMenu::PoolSparkle, level >= goldPoolLevel);
    // The sparks are handled outside the loop because it skips rows that haven't changed, while an
    // entry that was open from the start needs its spark too.
    if (areBossesOpen())
        showSpark(getImageById(CenterMenu::BossIcon), "HeroSprite");
    if (level >= levelFor(Destination::Abyss))
        showSpark(getImageById(CenterMenu::AbyssIcon), "AbyssSprite");
}

void CenterMenuLayer::showSceneEffect()
{
    showCtrlById(CenterMenu::Star, DB::player().getLevel() >= levelForStars);
    showCtrlById(CenterMenu::Spell, gifts_->isSystemOpened(enchantSystem));
    KsControllBase* recharge = getControllById(CenterMenu::Recharge);
    if (memory_->state.hintsRecharge)
        KsControllBase::addBgEff(recharge, 0, "RechargeSprite", {});
    else
        KsControllBase::hideBgEff(recharge);
}

} // namespace UI

/*
 * Builds the scenery of the main menu and keeps its badges, gifts and gold pool in step with the
 * handlers. onInstall prepares what stays, onLayerShow refreshes the rest at each showing and asks
 * for new data, and onReceiveNotifyMsg hands each answer to the method that shows it. Several
 * answers open a page, which leadTo holds back while a pop-up is open. The reward windows follow
 * one another by the messages that tell that one was seen or closed.
 */
#include "game/GameLogic/MainMenuScene/Main/CenterMenu.h"

#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/SceneManager/BaseScene.h"
#include "game/base/ScreenPlace.h"
#include "game/base/Screens.h"
#include "names/CenterMenu.h"
#include "names/texts/Menu.h"

#include <algorithm>

namespace UI {

// Lessons of the tutorial that speak of the right end of the scenery.
constexpr int lessonsOnTheRight[] = { 77, 96 }, rightEnd = 5;

void CenterMenuLayer::onInstall()
{
    UILayerBase::onInstall();
    buildScenery();
    // Read before the calls below, so that the place kept is the one from the layout.
    giftPlace_ = getControllById(CenterMenu::NewServerGift)->getCtrlPosition();
    loadingData();
    showGoldPool();
    resumeRandomEvent();
}

void CenterMenuLayer::onEnterLayer()
{
    system_->requestSynServerTime();
    onUpdateLimittip();
}

void CenterMenuLayer::onLayerShow(engine::Object* first, engine::Object* second)
{
    UILayerBase::onLayerShow(first, second);
    showSceneEffect();
    checkSystemOpenState();
    screens().showFightTalkLayer(0, 1);
    updateShowContent();
    updatePlayerInfoShow();
    updateLevelGifts();
    onupdateArenaSub();

    // At the first entry the gift is only requested, and showNewServerGift runs when
    // NewServerGiftArrived comes. Later it is shown at once from what is known.
    if (players_->getFirstEnterCenterMenuLayer())
        players_->onRequestNewServerGift();
    else
        showNewServerGift();
    daily_->requestDailyActiveValueList();
    activities_->requestActivityCheese(); // its hours come and go
    // In lesson 77 or 96 the scenery glides to place 5, where setCentPostion moves the front by
    // -620.
    if (guides_->getNewFlag() && std::ranges::count(lessonsOnTheRight, guides_->onGetCurrentStep()))
        setCentPostion(rightEnd);
    // After everything that this frame has still to do.
    run(engine::call(this, &CenterMenuLayer::onFuncShowNewLzayShow));
}

// --- Scenery ----------------------------------------------------------------------------------------------

constexpr int shipTag = 7, skyTag = 1003;

static engine::RefPtr<engine::Action> bob(float seconds)
{
    // The way back undoes the 30 points of the way up, so the node does not drift higher with each
    // round. A round takes twice the given time: bob(2) repeats after 4 seconds.
    const auto up = engine::jumpBy(seconds, { 0, 30 }, 2, 2);
    return engine::repeatForever(engine::sequence({ up, up->reversed() }));
}

void CenterMenuLayer::buildScenery()
{
    updateFirstPayStateShow();
    // A lantern that already moves is left alone; a second bob would add to the first.
    if (KsControllBase* lantern = getControllById(CenterMenu::Lantern); lantern->runningActions() == 0)
        lantern->run(bob(2));
    // Holds the sky while it has no parent, between detach and add.
    const engine::RefPtr<KsControllBase> sky = getControllById(CenterMenu::Sky);
    // The tag shows that the sky was already wrapped. The ship and the lantern come before this
    // test, so they are looked after in any case.
    if (getChildNodeByTag(skyTag))
        return;
    constexpr float waveSeconds = 2, amplitude = 1;
    constexpr int behind = -1;
    // The sky gets a node of its own, so the waves bend it alone and not the buildings in front.
    const auto air = engine::make<engine::WaveNode>();
    sky->detach();
    air->add(sky);
    air->run(engine::repeatForever(engine::waves(waveSeconds, 1, amplitude)));
    addChildToLayer(air, behind, skyTag);
}

// It carries the bonus of the first recharge, later the month cards.
void CenterMenuLayer::updateFirstPayStateShow()
{
    // The same test picks the ship and its label, so they cannot disagree. It is made again when
    // the first recharge award is taken, which changes the ship while the menu is open.
    const bool bringsCards = DB::player().getChargeAward() != 0;
    const char* name = bringsCards ? "Monthship" : "Airship";
    setLabelString(CenterMenu::FirstPay, DB::text(bringsCards ? Texts::MenuMonthCards : Texts::MenuFirstPay));
    constexpr engine::Point place{ 540, 730 };
    if (auto* ship = playClientSprite(*this, name, Base::toWin(place), 1, shipTag))
        ship->run(bob(3));
}

// The front goes the whole way to the left, the middle half of it, the back stays.
void CenterMenuLayer::setCentPostion(int place)
{
    constexpr float ways[] = { 0, 0, -300, -530, -620, -620, -480 };
    constexpr float seconds = 0.5f;
    // A place outside the table, below 0 or above 6, gives 0 instead of reading past its end.
    // Place 3 moves the front by -530 and the middle by -265.
    const float way = place >= 0 && place < static_cast<int>(std::size(ways)) ? ways[place] : 0;
    const auto glide = [this](ControlId id, float x) {
        KsControllBase* layer = getControllById(id);
        if (!layer)
            return;
        const float home = layer->getCtrlScreenPoint().x - Base::getXOffset();
        // A glide still under way is stopped first, so that two movements do not pull at one
        // layer.
        layer->stopCtrlAllActions();
        layer->runCtrlAction(engine::moveTo(seconds, { home + x, layer->getCtrlPosition().y }));
    };
    glide(CenterMenu::Near, way);
    glide(CenterMenu::Middle, way / 2);
}

// --- Messages ---------------------------------------------------------------------------------------------

// Such as the chat.
bool CenterMenuLayer::hasPopUp() const
{
    const BaseScene& scene = *GetParentScene();
    // Pop-ups are told by their type, ModelLayerBase. The cast gives null for other layers, and
    // also if no layer is found under the name.
    return std::ranges::any_of(scene.getLayerShowed(), [&scene](const std::string& layer) {
        return dynamic_cast<const ModelLayerBase*>(scene.getLayerByName(layer)) != nullptr;
    });
}

// Where he wanted to go when he tapped, unless he has opened a pop-up since.
void CenterMenuLayer::leadTo(int page) const
{
    if (!hasPopUp())
        showUI(page);
}

bool CenterMenuLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::PlayerChanged:
        updatePlayerInfoShow();
        checkSystemOpenState();
        return false;
    case DB::PlayerLevelUp:
        checkSystemOpenState();
        updateShowContent();
        return false;
    case DB::CardPlaced:
        updateShowContent();
        return true;
    case DB::EnchantAttrArrived:
        // The answer leads on only from a visible menu, and leadTo still checks for pop-ups.
        if (visible()) // the other pages that ask hear it themselves
            leadTo(PageCardDiscipline);
        return false;
    case DB::TaskSlotsArrived:
        leadTo(PageTask);
        return true;
    case DB::MailsArrived:
    case DB::NewMailArrived:
    case DB::MailRead:
        updateMailScriptCount(mails_->getUnreadMailQty());
        return true;
    // Here the message brings the number itself, while the cases above ask the handler for it.
    case DB::UnreadMailCount:
        updateMailScriptCount(engine::intOf(msg->obj1.get()));
        return true;
    case DB::FirstRechargeAwardTaken:
        updateFirstPayStateShow();
        placeNewServerGift();
        return false;
    case DB::BuyLimitTipChanged:
        onUpdateLimittip();
        return false;
    case VipDailyGiftSeen:
    case DB::VipDailyGiftTaken:
        updateEveryDayVipDataScript();
        return false;
    case DB::ArenaPayArrived:
        return true;
    case DB::DefenseHistoryArrived:
        // One badge stands for letters and attacks, so it is lit by either and goes out only when
        // there is neither an unread letter nor a new attacker.
        if (KsSubScript* badge = getSubScriptById(CenterMenu::MailBadge))
            badge->showNew(mails_->getUnreadMailQty() != 0 || arena_->hasNewAttacker());
        return false;
    case DB::GuildChecked:
        // The check decides what to ask next: the members if he has a guild, else the ranking. The
        // page opens when that second answer arrives, in the cases below.
        if (visible() && !isForOthers())
            guild_->getCheckHaveData().haveGuild ? guild_->requestConsortiaMembers()
                                                 : guild_->requestConsortiaRank();
        return false;
    case DB::GuildRankingArrived:
        leadTo(PageConsortiaRank);
        return false;
    case DB::GuildMembersArrived:
        leadTo(PageConsortia);
        return false;
    case DB::DragonCityArrived:
        leadTo(PageConsortiaDragonCity);
        return false;
    case DB::GoldPoolArrived:
        goldPool_.setNumber(players_->getCurGoldPool());
        startUpdateGoldPoolNumber();
        return false;
    case DB::CheeseArrived:
        updateCheestSubScript();
        return false;
    case DB::LoginRewardsArrived:
        // The badge is refreshed in any case; only the window depends on the test below. An update
        // holds it back only together with an open pop-up.
        updatesLoginRewardDataScriptCount(players_->getLoginRewardIsHave());
        if (!visible() || isAskedAnew() || (isUpdate() && hasPopUp()))
            return false; // he may be busy: the gift waits until he comes back
        // Run as an action, like in onLayerShow, so that the window does not open in the middle of
        // handling this message.
        run(engine::call(this, &CenterMenuLayer::onFuncShowNewLzayShow));
        return false;
    case DB::LoginRewardTaken:
        // Without a number in the message the badge stays as it is.
        if (msg->obj1)
            updatesLoginRewardDataScriptCount(players_->getLoginRewardIsHave(engine::intOf(msg->obj1.get())));
        return false;
    case DB::NewServerGiftArrived:
        showNewServerGift();
        return false;
    case DB::HundredDaysArrived:
    case DB::HundredDaysTaken:
        updateHunderDayScriptCount();
        return false;
    case DB::DailyBadge:
        updateDailyActiveValueScriptCount();
        return false;
    case DB::RandomEventArrived:
        onRandomEventArrived();
        return false;
    case DB::SystemAIStarted:
        onRandomEventStarted();
        return false;
    case DB::BlackScreenHidden:
        // The button appears only if the event has time left; at 0 seconds or less it is hidden.
        setRandomButtonVisible(
            system_->getLeftSeconds(static_cast<unsigned>(events_->getAIData().seconds)) > 0);
        return false;
    case DB::NextRewardsArrived:
        onFuncShowNewLzayShow();
        return false;
    case NewServerRewardsSeen:
        // If there is no login award to show, no LoginAwardClosed will follow, so the tip comes at
        // once. Otherwise it waits for that message.
        if (!showLoginAward())
            showVipTip();
        return false;
    case LoginAwardClosed:
        showVipTip();
        return false;
    case DB::ShopGoodsArrived:
        onShopArrived();
        return false;
    case DB::AttackedBadge:
        onupdateArenaSub();
        return false;
    }
    return false;
}

REGISTER_LAYER("CenterMenu", CenterMenuLayer)

} // namespace UI

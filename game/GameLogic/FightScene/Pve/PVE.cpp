/*
 * Runs the fight screen from opening to closing and turns messages and taps into steps of a fight.
 * resetAllInfoForFightUI prepares a battle, on install as well as when another fight follows on
 * the same screen. The arrival of the fighters leads to startOrder, which either lets the player
 * arrange his cards or starts at once; confirmOrder or the end of a talk closes that phase. The
 * fight handler keeps the fight's type and the flags for going on and jumping, which decide the
 * path at each of these points.
 */
#include "game/GameLogic/FightScene/Pve/PVE.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightFriendCardHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/messages/Covers.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
#include "names/PVE.h"
#include "names/texts/Auto.h"
#include "names/texts/Escort.h"
#include "names/texts/Guard.h"
#include "names/texts/Skip.h"
#include "names/texts/Stop.h"
#include "names/texts/War.h"

namespace UI {

// Ids of the message boxes; onReceiveNotifyBoxMsg tells the answers apart by them.
constexpr unsigned stopFightBox = 16, reliveAllBox = 291;

static AudioVarnInstance& audio()
{
    return *AudioVarnInstance::shareInstance();
}

// --- Life -------------------------------------------------------------------------------------------------

void PveFightLayer::onInstall()
{
    static constexpr int installed = 1283;
    FightBaseLayer::onInstall();
    showCtrlById(PVE::Auto, fight_->getFightType() == DB::CampaignFight);
    updateAutoFight();
    resetAllInfoForFightUI();
    asynPreloadTexture();
    // Sent once the screen has been reset, so that whoever listens finds it set up.
    notifyMsg(installed, this);
    // The wizard and the talk open only while the guide's new flag is set; other fights are done
    // here.
    if (!guide_->getNewFlag())
        return;
    screens().showNoviceWizardLayer(1, -1);
    screens().showFightTalkLayer(1, 0);
}

void PveFightLayer::onUnInstall()
{
    static constexpr unsigned menuMusic = 2;
    FightBaseLayer::onUnInstall();
    stopFightCountDown();
    fight_->clearBattleId();
    fight_->clearBattleDataList();
    pauseFightSpeed();
    audio().stopBackGroundMusic();
    audio().playBackGroundMusic(menuMusic);
    // Gives the sheets free for the regular clean-up, and lets asynPreloadTexture load them again
    // at the next install, as it does so only for an empty list.
    preloaded_.clear();
}

// Has to undo whatever the last fight on this screen left behind: count-downs, the state of the
// relive, waiting steps, loot, charms and controls. Fields that a fight changes belong in here.
void PveFightLayer::resetAllInfoForFightUI()
{
    stopFightCountDown();
    reliveAll_ = Relive::No;
    relivedCards_ = 0;
    resetsPositions_ = false;
    // A step still waiting from the last fight would otherwise run in the middle of the new one.
    next_.stop();

    fight_->initFightData();
    initLostAndScoreData();
    clearAllCharm();
    resumeFightSpeed();
    generateBattleMap();
    initSmallMapShow();
    // Only a campaign fight can be stopped, and not while the guide leads the player.
    showCtrlById(PVE::Stop,
        fight_->getFightType() == DB::CampaignFight && !guide_->getNewFlag() && !guide_->getSysFlag());
    resumeFight();
    playAllMyCardFlyInAni();
    showCtrlById(PVE::Skip, false);
    // With the go flag set the player does not get the jump at the start; without it he does.
    setMayJump(!fight_->getFightIsGo());
    showCtrlById(PVE::Speed, true);
    showCtrlById(PVE::EscortMark, false);
    showCtrlById(PVE::FightMark, false);

    static constexpr unsigned fanfare = 3, arenaMusic = 92, fightMusic = 90;
    audio().stopBackGroundMusic();
    // One callback plays both tunes. `first` lives in the lambda, so the first call plays the
    // fanfare and a later one the background music; as each reset makes a new lambda, a further
    // fight begins with the fanfare again.
    music_.start(
        3,
        [this, first = true](float) mutable {
            if (std::exchange(first, false))
                return audio().playCommonMusic(fanfare);
            audio().playBackGroundMusic(fight_->getFightType() == DB::ArenaFight ? arenaMusic : fightMusic);
        },
        1);
}

// The sheets that every fight draws from are read while the player puts his cards in order.
void PveFightLayer::asynPreloadTexture()
{
    static constexpr const char* sheets[] = { "texiao/Zhandou.png", "texiao/Biaozhi.png",
        "texiao/Biaozhi-2.png", "texiao/Biaozhi-3.png", "Icons/Zhuangtai.png", "kapaibiankuang.png",
        "Icons/card/hero/icon_kapai_yx1.png", "Icons/card/monster/icon_kapai_gw1.png" };
    static constexpr float cleaningInterval = 5;
    // The references in preloaded_ keep the sheets in use. Without them the clean-up started below
    // could drop a sheet before the first card has drawn from it.
    if (preloaded_.empty())
        for (const char* sheet : sheets)
            engine::textures().loadInBackground(std::string("game_data/sprite/") + sheet,
                { this, [this](engine::Texture* texture) { preloaded_.emplace_back(texture); } });
    cleaning_.start(cleaningInterval, [](float) { engine::textures().dropUnused(); });
}

void PveFightLayer::onEnterLayer()
{
    FightBaseLayer::onEnterLayer();
    // An escort fight opens its talk first, and the order phase waits for EscortTalkTouched. Other
    // fights go to it directly.
    if (fight_->getFightType() == DB::EscortFight) {
        if (auto* escort = DB::handler<DB::IEscortHandler>())
            escort->onSetEscortTalkType(1);
        showLayer("EscortTalk");
        markEscorted();
    } else
        startOrder();
    sg_PvpLoadingTag = true;
    screens().destroyLoadingSceneLayer();
}

// Wherever the player has put him.
void PveFightLayer::markEscorted()
{
    // Runs on entering and after each move of a card, because the lent card may then stand in
    // another place. It is looked up by its guid, not by its place.
    auto* lent = DB::handler<DB::IFightFriendCardHandler>();
    CardStruct* escorted = lent ? getCardStructByGuid(lent->getFriendCardGuid(), true) : nullptr;
    KsControllBase* mark = getControllById(PVE::EscortMark);
    if (fight_->getFightType() != DB::EscortFight || !escorted || !mark)
        return;
    // The mark hangs below the root of the card, so it follows the card; its position is therefore
    // relative to that root, and zero puts it at the origin.
    escorted->getCardRoot()->add(mark, 10, 33);
    mark->setPosition({});
    mark->setVisible(true);
}

// --- Before a wave ----------------------------------------------------------------------------------------

void PveFightLayer::onFightersArrived()
{
    // The fighters' data comes first, since startOrder can begin the fight at once.
    onFighterDataUpdate();
    startOrder();
}

// An automatic fight keeps the order that there is. Nothing can be skipped before the enemies are there.
void PveFightLayer::startOrder()
{
    const int type = fight_->getFightType();
    showCtrlById(PVE::Skip, type == DB::CampaignFight || type == DB::AbyssFight);
    // A story takes over the screen, and nothing below runs. StoryEnded starts the count-down for
    // the order later on.
    if (showStory())
        return;
    // Only campaign and escort fights go on by themselves. An arena fight with the go flag set
    // still comes to the order phase, and so does a campaign fight without the flag.
    if (!fight_->getFightIsGo() || (type != DB::CampaignFight && type != DB::EscortFight)) {
        fight_->setIsLetGo(true);
        return startChangeMyCardOrder();
    }
    setUIReadyForFight(false);
    setFightStartFlag(false);
    fight_->setIsJump(false);
    // The player has confirmed nothing on this path, so the end of the order phase is called
    // directly.
    onChangeMyCardOrderFinish();
    // An escort fight goes on as well, but without this notice.
    if (type == DB::CampaignFight)
        onShowFightIsContinue();
}

void PveFightLayer::onChangeMyCardOrderStart()
{
    FightBaseLayer::onChangeMyCardOrderStart();
    showCtrlById(PVE::Order, !isInNewUserTalkState());
    showCtrlById(PVE::OrderSeconds, false);
    showOrderHint();
    enableCtrlById(PVE::Start, true);
    // Enabled before the return below, so that a player in the talk can confirm too. He gets
    // neither fog nor a count-down, and can read as long as he likes.
    if (isInNewUserTalkState()) {
        showCtrlById(PVE::Speed, false);
        return;
    }
    showEnemyFogEffect();
    startChangeCardOrderCountDown();
}

void PveFightLayer::onChangeMyCardOrderFinish()
{
    FightBaseLayer::onChangeMyCardOrderFinish();
    stopChangeCardOrderCountDown();
}

void PveFightLayer::confirmOrder()
{
    fight_->setIsJump(false);
    // Stopped first, so that the time cannot run out on an order that is already confirmed.
    stopChangeCardOrderCountDown();
    finishChangeMyCardOrder();
    // The rest is for fights that can go on by themselves from wave to wave, and a confirmed order
    // sets that off in the campaign only.
    if (fight_->getFightType() != DB::CampaignFight)
        return;
    onFightIsGo();
    onShowFightIsContinue();
}

// --- Messages and buttons ---------------------------------------------------------------------------------

bool PveFightLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // Messages dealt with here answer false, except that onCardRelived gives its own answer.
    // Unknown ids go on to the base class.
    switch (msg->id) {
    case DB::FightersArrived:
        onFightersArrived();
        return false;
    case FightCardMoved:
        markEscorted();
        return false;
    case TalkStopped:
        stopChangeCardOrderCountDown();
        finishChangeMyCardOrder();
        return false;
    case DB::CardRelived:
        // The first object holds the result code, the second the id of the card.
        return onCardRelived(static_cast<unsigned>(engine::intOf(msg->obj1.get())),
            static_cast<unsigned>(engine::intOf(msg->obj2.get())));
    case DB::AllCardsRelived:
        reliveAllMyCard(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
        return false;
    case NET::ConnectionBroken:
    case DB::PlayerAccepted:
        // Both ends of a broken line share one handler; the flag is true once the player has been
        // accepted again.
        onLineChanged(msg->id == DB::PlayerAccepted);
        return false;
    case DB::FightAgain:
    case DB::FightNextBattle:
    case DB::FightNextWar:
    case NextDuelAsked:
        // The layer stays open for the next fight and is only reset. The order phase begins when
        // FightersArrived comes.
        resetAllInfoForFightUI();
        return false;
    case DB::FightResultArrived:
        // A skipped abyss fight has nothing left to play, so the result opens as soon as it is
        // there, and the waiting step is dropped lest it follow behind the result.
        if (fight_->getFightType() == DB::AbyssFight && fight_->getIsJump()) {
            next_.stop();
            showFightResult();
        }
        return false;
    case DB::EscortIntercepted:
        if (auto* escort = DB::handler<DB::IEscortHandler>())
            escort->onSetEscortInterceptFlag(true);
        pauseFightSpeed();
        showLayer("EscortIntercept");
        return false;
    case InterceptReminded:
        if (auto* escort = DB::handler<DB::IEscortHandler>();
            escort && !escort->getInterceptRemindMsg().empty())
            screens().showMovingText(
                DB::text(Texts::EscortAttackedBy, escort->getInterceptRemindMsg().front().userRole));
        pauseFightSpeed();
        return false;
    case EscortTalkTouched:
        startChangeMyCardOrder();
        return false;
    case DB::FightSkipped:
        onFightFinish();
        return false;
    case DB::FightStopped:
        showUI(PageCopyMain);
        return false;
    case DemoFightReady:
        pauseFightSpeed();
        return false;
    case VersusScreenGone: // nobody could put his cards in order behind it
        // The time for the order starts over in full. A count-down for the fallen is another kind
        // and stays as it is.
        if (countDownKind_ == OrderCountDown)
            startChangeCardOrderCountDown();
        return false;
    case StoryEnded:
        startChangeCardOrderCountDown();
        return false;
    case DB::WarKickedOut:
        if (fight_->getFightType() == DB::WarFieldFight || fight_->getFightType() == DB::WarFieldHeroFight) {
            screens().showMovingText(DB::text(Texts::WarKickedOut));
            showUI(PageCenterMenu);
        }
        return false;
    default:
        return FightBaseLayer::onReceiveNotifyMsg(msg);
    }
}

void PveFightLayer::onButtonClicked(ControlId id, const char*, int)
{
    switch (id) {
    case PVE::Start:
        return confirmOrder();
    case PVE::FasterButton:
        return increaseFightSpeed();
    case PVE::Stop:
        return screens().ShowMessageBox({ .content = DB::text(Texts::StopFightAsk),
            .msgId = stopFightBox,
            .delegate = this,
            .buttons = BoxOk | BoxCancel | BoxClose });
    case PVE::Guard:
        // Tells a player without any recharge why nothing happens; for all others the tap has no
        // effect here.
        if (canChangeMyCardOrder() && !isInNewUserTalkState() && DB::player().getRecharge() == 0)
            screens().showMovingText(DB::text(Texts::GuardNeedsRecharge));
        return;
    case PVE::AutoOn:
        return switchAutoFight(true);
    case PVE::AutoOff:
        return switchAutoFight(false);
    case PVE::AutoLocked:
        return screens().showMovingText(DB::text(Texts::AutoFightLocked));
    case PVE::SkipFight:
        return skipFight();
    case PVE::SkipLocked:
        // With the VIP level reached, it is only the moment that forbids skipping; otherwise it is
        // the level.
        return screens().showMovingText(DB::text(hasSkipVip() ? Texts::SkipNotNow : Texts::SkipLocked));
    case PVE::Relive:
        // Counts only while the offer stands. Once the relive has been requested, the state is
        // Requested and the count-down is left alone.
        if (countDown_ && reliveAll_ == Relive::Offered)
            countDown_->addCountDown(1);
        return;
    case PVE::ReliveAll:
        return askReliveAll();
    case PVE::GiveUp:
        stopFightCountDown();
        return showUI(PageCopyMain);
    }
    // No named control was hit, so it may be a card; the tests below fill `index` when they match.
    // Own cards are passed on dead or alive, whereas a dead enemy stays silent.
    unsigned char index = 0;
    if (isMyCardRootCtrl(id, index))
        onCardTouched(*getCardStruct(true, index));
    else if (isEnemyCardRootCtrl(id, index) && !getCardStruct(false, index)->isDead())
        getCardStruct(false, index)->playCardClickTalkSound();
}

// Any answer but OK to the relive box, closing it included, puts the relive count-down back to
// work. For the stop box such an answer changes nothing.
void PveFightLayer::onReceiveNotifyBoxMsg(unsigned boxId, int button, engine::Object*, engine::Object*)
{
    if (boxId == stopFightBox && button == BoxOk) {
        if (GetParentScene()->layerIsShow("PVEend"))
            return; // it ended while he thought about it
        if (auto* campaign = DB::handler<DB::IDuplicationHandler>())
            campaign->RequestStopFight();
    } else if (boxId == reliveAllBox && button == BoxOk)
        requestReliveAll();
    else if (boxId == reliveAllBox)
        startReliveCountDown();
}

REGISTER_LAYER("PVE", PveFightLayer)

} // namespace UI

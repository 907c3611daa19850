/*
 * Shows one battle with its rewards, stars and costs, and starts a fight or a sweep from there.
 * onLayerShow finds the table rows by battle id, and the other methods read them together with the
 * handler's current state. The sweep buttons are set when the answer to a sweep check arrives. A
 * sweep goes from the tap through its conditions to the request; its answer starts a countdown,
 * which ends by closing this layer and opening the next. From the request to that end setBusy
 * keeps the buttons and the closing touch locked.
 */
#include "names/CopyInformation.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/MainMenuScene/Campaign/BattleEntrance.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/Screen.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/DuplicationFightDataBase.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Stamina.h"
#include "names/texts/Sweep.h"
#include "names/texts/Sweeps.h"
#include "names/texts/Vip.h"

namespace UI {

constexpr int mostStars = 3, sweepSeconds = 2;
constexpr float smallestName = 16;
constexpr unsigned vipOfTenSweeps = 3;
// These are the controls that onButtonClicked answers to; setBusy switches them together, so a new
// button that sends a request belongs here too.
constexpr ControlId buttons[] = { CopyInformation::Once, CopyInformation::OnceClosed,
    CopyInformation::OnceOver, CopyInformation::TenTimes, CopyInformation::TenTimesClosed,
    CopyInformation::TenTimesOver, CopyInformation::Fight };

namespace {

// One battle of the campaign: what it gives, and the ways to win it: by a fight, or at once by a sweep.
class DuplicationWipeOutLayer : public ModelLayerBase {
    // The values go out with the requests and are compared with the type in the answers. The page
    // that opens this layer sends the same 1 and 2 in its own checks.
    enum Sweep { Once = 1, TenTimes = 2 };

    void onInit() override
    {
        ModelLayerBase::onInit();
        setBackColor({ 0, 0, 0 }, 210);
        onScaleInAction();
        setCloseOnTouch(true);
    }

    // The second object carries the battle id. Both rows must be set before onShowDuplicationInfo,
    // which reads them.
    void onLayerShow(engine::Object*, engine::Object* battle) override
    {
        battle_ = DuplicationBattleDataBase::find(static_cast<unsigned>(engine::intOf(battle)));
        fight_ = DuplicationFightDataBase::find(battle_.battleId());
        onShowDuplicationInfo();
    }

    // --- What the battle gives ----------------------------------------------------------------------------
    void onShowDuplicationInfo()
    {
        for (int star = 0; star < mostStars; ++star)
            showCtrlById(CopyInformation::Star[star], stars() > star);
        setLabelString(CopyInformation::Name, DB::text(battle_.nameId()));
        setLabelString(CopyInformation::Stamina, DB::text(Texts::StaminaCost, fight_.stamina()));
        setLabelString(CopyInformation::RewardsText, DB::text(battle_.rewardsId()));
        setLabelString(CopyInformation::AmountText, fight_.rewardAmount());
        showPriceOfFight();

        const bool isActivity = campaign_->onGetOpenScriptDiff() > DB::lastNormalDifficulty;
        showCtrlById(CopyInformation::SweepArea, !isActivity);
        showFirstReward(isActivity ? battle_.reward3() : battle_.reward1(),
            isActivity ? battle_.reward3CountId() : battle_.reward1CountId());
        // For other battles the second reward is neither shown nor hidden here, so its controls
        // stay as they were laid out.
        enum { Boss = 2 };
        if (isActivity || battle_.type() == Boss)
            showSecondReward();
    }

    // An elite battle is free some times a day.
    unsigned priceOfFight() const
    {
        // An elite battle with 0 left and a needCoin of 50 costs 50; with 1 left, or at another
        // difficulty, the result is 0, which also hides the price.
        const auto& state = *campaign_->onGetBattleGameData(battle_.chapterId(), battle_.battleId());
        const bool isSold = campaign_->onGetOpenScriptDiff() == DB::eliteDifficulty && state.leftNum == 0;
        return isSold ? state.needCoin : 0;
    }

    void showPriceOfFight()
    {
        showCtrlById(CopyInformation::FightPrice, priceOfFight() > 0);
        showPrice(*this, CopyInformation::FightGold, priceOfFight());
    }

    void showFirstReward(const TablePicture& picture, unsigned countId)
    {
        showCtrlById(CopyInformation::FirstFrame, true);
        changeImageById(CopyInformation::FirstIcon, picture);
        getLabelById(CopyInformation::FirstName)
            ->setCompleteText(DB::text(battle_.reward1NameId()), smallestName);
        setLabelString(CopyInformation::FirstCount, DB::text(countId));
    }

    void showSecondReward()
    {
        // Tests the first character of the file path: an empty path means that there is no second
        // reward.
        const bool isThere = *battle_.reward2().file;
        showCtrlById(CopyInformation::SecondFrame, isThere);
        if (!isThere)
            return;
        changeImageById(CopyInformation::SecondIcon, battle_.reward2());
        setLabelString(CopyInformation::SecondName, DB::text(battle_.reward2Id()));
    }

    int stars() const
    {
        return campaign_->onGetBattleGameData(battle_.chapterId(), battle_.battleId())->stars;
    }

    // --- Messages -----------------------------------------------------------------------------------------
    void askAnew() override
    {
        // An answer during the countdown would run showSweeps, which enables two buttons that must
        // stay locked until the layer closes.
        if (!counting_.running())
            campaign_->onRequestDupWipeOutCheck(static_cast<int>(battle_.battleId()), TenTimes);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::BattlesArrived:
            // New battle data may change the attempts left and with them the price.
            showPriceOfFight();
            break;
        case DB::SweepChecked:
            showSweeps();
            break;
        case DB::SweepDone:
            countDown();
            break;
        case DB::AnswerRefused:
        case NET::ConnectionBroken:
            // A refused or lost request frees the buttons again. Once the countdown runs the sweep
            // is already done, so they stay locked. The loading scene is the one that
            // onReqFightInfo put up.
            setBusy(counting_.running());
            screens().destroyLoadingSceneLayer();
            break;
        }
        return false;
    }

    void showSweeps()
    {
        // For each kind of sweep exactly one of three controls shows: ready, used up or closed.
        // Ten at once also needs an answer to the check of that kind. With 3 stars, VIP 3 and 5
        // left, an answer of type 1 shows Once and TenTimesClosed, and one of type 2 turns the
        // latter into TenTimes.
        const bool hasStars = stars() == mostStars;
        const bool isLeft = campaign_->onGetDupCleanCheckLeftNum() > 0;
        const bool mayTen = vip() >= vipOfTenSweeps && campaign_->onGetDupCleanCheckType() == TenTimes;
        showCtrlById(CopyInformation::Once, hasStars && isLeft);
        showCtrlById(CopyInformation::OnceOver, hasStars && !isLeft);
        showCtrlById(CopyInformation::OnceClosed, !hasStars);
        showCtrlById(CopyInformation::TenTimes, hasStars && isLeft && mayTen);
        showCtrlById(CopyInformation::TenTimesOver, hasStars && !isLeft && mayTen);
        showCtrlById(CopyInformation::TenTimesClosed, !hasStars || !mayTen);
        // Before this answer they could not tell why they are closed.
        enableCtrlById({ CopyInformation::OnceClosed, CopyInformation::TenTimesClosed }, true);
        showSweepsLeft(campaign_->onGetDupCleanCheckLeftNum());
    }

    // The number is passed in because it has two sources: the answer to a check and the answer to
    // a sweep.
    void showSweepsLeft(int left)
    {
        setLabelString(CopyInformation::Vip,
            DB::text(Texts::VipSweepLine, vip(), left, vipSystemDataBase::find(vip()).dailySweeps()));
    }

    unsigned vip() const { return DB::player().getVipLevel(); }

    // --- Sweeps -------------------------------------------------------------------------------------------
    void sweep(Sweep kind)
    {
        // The conditions go from stars to VIP level to sweeps left, and the first that fails
        // decides what the player is told. The closed and used up buttons lead here as well, and
        // so explain themselves.
        if (stars() < mostStars)
            return screens().showMovingText(DB::text(Texts::SweepNeedsStars));
        if (kind == TenTimes && vip() < vipOfTenSweeps)
            return offerVip(Texts::SweepTenNeedsVip);
        if (campaign_->onGetDupCleanCheckLeftNum() == 0)
            return offerVip(Texts::SweepsUsedUp);
        // Stamina must cover the whole lot: at 6 for a fight, ten sweeps need 60.
        const unsigned times = kind == TenTimes ? 10 : 1;
        if (!hasStamina(fight_.stamina() * times) || !hasRoomInBags())
            return;
        // Locked before the request goes out, so that a second tap cannot send another.
        setBusy(true);
        campaign_->onRequestDupWipeOut(static_cast<int>(battle_.battleId()), kind);
    }

    void offerVip(unsigned text)
    {
        // Ok closes this layer, Continue opens the VIP layer, and the other buttons change nothing
        // here.
        const auto answered = [this](unsigned button) {
            if (button == BoxOk)
                destroyMyself();
            if (button == BoxContinue)
                showLayer("Vip");
        };
        screens().ShowFullBagBox({ .content = DB::text(text),
            .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
            .answered = { this, answered } });
    }

    void setBusy(bool busy)
    {
        // A touch that closed the layer now would also lose the countdown and the layer that
        // follows it.
        setCloseOnTouch(!busy);
        for (const auto button : buttons)
            enableCtrlById(button, !busy);
    }

    void countDown()
    {
        // Locks once more, since a check answered after the sweep request enables the closed
        // buttons again.
        setBusy(true);
        showSweepsLeft(campaign_->onGetDupCleanLeftNum());
        secondsLeft_ = sweepSeconds;
        showSecondsLeft();
        counting_.start(1, [this](float) { tick(); });
    }

    void tick()
    {
        // With 2 seconds the text reads 2 at the start, 1 after the first tick and 0 after the
        // second, which also closes the layer.
        --secondsLeft_;
        showSecondsLeft();
        if (secondsLeft_ > 0)
            return;
        counting_.stop();
        destroyMyself();
        showLayer("PVEendTen");
    }

    void showSecondsLeft()
    {
        // The kind comes from the answer, so the countdown appears on the button of the sweep that
        // was really done.
        const bool isOnce = campaign_->onGetDupCleanType() == Once;
        setLabelString(isOnce ? CopyInformation::OnceText : CopyInformation::TenTimesText,
            DB::text(Texts::SweepCountdown, secondsLeft_));
    }

    // --- Buttons ------------------------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CopyInformation::Once:
        case CopyInformation::OnceClosed:
        case CopyInformation::OnceOver:
            return sweep(Once);
        case CopyInformation::TenTimes:
        case CopyInformation::TenTimesClosed:
        case CopyInformation::TenTimesOver:
            return sweep(TenTimes);
        case CopyInformation::Fight:
            return onReqFightInfo();
        }
    }

    void onReqFightInfo()
    {
        notifyMsg(BattleChosen, this);
        // The order matters: enterBattle is reached only when the price can be paid and the bags
        // have room. If any of the three fails, nothing is locked and the player can tap again.
        if (!canPay(priceOfFight()) || !hasRoomInBags() || !enterBattle(battle_))
            return;
        // Either message frees the button, so a request that times out does not block it for good.
        lockUntil(CopyInformation::Fight, { DB::FightersArrived, DB::FightRequestTimedOut });
        screens().showLoadingSceneLayer();
    }

    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    DuplicationBattleDataBase battle_;
    DuplicationFightDataBase fight_; // the first one of the battle
    int secondsLeft_ = 0;
    engine::Timer counting_;
};

} // namespace

// The page's showDetails opens the layer by this name.
REGISTER_LAYER("CopyInformation", DuplicationWipeOutLayer)

} // namespace UI

/*
 * Displays the growing gold pool on rolling wheels, with the VIP rates and the latest robbers
 * beside it. A timer keeps reading the pool and updates wheels, button and picture. Taking the
 * gold stops that timer, and each outcome has to start it again through follow(): an arrived pool,
 * a refusal, a taken pool or a lost connection. Player changes and the defense history refresh the
 * texts alone.
 */
#include "names/GoldPoll.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/NotificationNode/LeavesGame.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/GameLogic/motion/RollingNumber.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Gold.h"
#include "names/texts/Robbed.h"
#include "names/texts/Vip.h"

namespace UI {

// The take button is disabled at 99 and enabled at 100.
constexpr int leastGold = 100;
constexpr AudioCommonType takenSound = 29;

namespace {

// Gold gathers by itself, faster with each VIP level, and other players rob some of it.
class GoldPoolLayer : public ModelLayerBase {
    // Without the way to a higher VIP level the button stands alone in the middle.
    void onInit() override
    {
        ModelLayerBase::onInit();
        constexpr engine::Point toMiddle{ 140, 0 };
        KsControllBase* take = getControllById(GoldPoll::Take);
        // The shift is added to the current position, so running this twice would move the button
        // by 280.
        if (DB::player().getVipLevel() >= DB::highestVipLevel)
            take->setCtrlPosition(take->getCtrlPosition() + toMiddle);
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // The wheels are built first, then set straight to the current amount, so they start there
        // and do not roll up from nothing.
        wheels_.build(getImageById(GoldPoll::Pool), GoldPoll::Digit);
        wheels_.setNumber(players_->getCurGoldPool());
        showRates();
        showRobbers();
        follow();
        DB::handler<DB::IArenaHandler>()->requestDefenseHistory();
    }

    void follow()
    {
        // One update runs at once, so that button and picture are right before the timer first
        // fires.
        update();
        frames_.start(0, { this, &GoldPoolLayer::update });
    }

    void update(float = 0)
    {
        const int gold = players_->getCurGoldPool();
        wheels_.rollTo(gold);
        enableCtrlById(GoldPoll::Take, gold >= leastGold);
        showFill(gold);
    }

    // In between the picture stays as it is.
    void showFill(int gold)
    {
        // The steps are tested from the top down, and the first match wins: 50000 gives 3, 20000
        // gives 2, 19999 gives 1 and 5000 gives 0.
        const int fill = gold >= 50000 ? 3 : gold >= 20000 ? 2 : gold > 5000 ? 1 : 0;
        // The gold is checked first, so an empty pool changes neither the picture nor fill_. The
        // exchange stores the new step and reports a change in one go, which keeps the picture
        // from being set again on each tick.
        if (gold > 0 && std::exchange(fill_, fill) != fill)
            IconParts::setPicture(getImageById(GoldPoll::Fill), "MainSceneGoldPool" + std::to_string(fill));
    }

    static std::string rateOf(unsigned vipLevel)
    {
        constexpr float percent = 100;
        // A bonus of 50 gives a rate of 1.5. The cast comes before the division, which would
        // otherwise drop the fraction.
        return DB::text(Texts::VipRate,
            1 + static_cast<float>(vipSystemDataBase::find(vipLevel).goldPoolBonus()) / percent);
    }

    void showRates()
    {
        const unsigned level = DB::player().getVipLevel();
        // At the highest level the texts for the next one are still written, but their controls
        // are hidden together with the way to the mall.
        const bool canRise = level < DB::highestVipLevel;
        setLabelString(GoldPoll::Vip, DB::text(Texts::VipLevelOf, level));
        setLabelString(GoldPoll::Rate, rateOf(level));
        setLabelString(GoldPoll::NextVip, DB::text(Texts::VipLevelOf, level + 1));
        setLabelString(GoldPoll::NextRate, rateOf(level + 1));
        showCtrlById(
            { GoldPoll::NextText, GoldPoll::NextVip, GoldPoll::NextRate, GoldPoll::Recharge }, canRise);
    }

    void showRobbers()
    {
        const auto* arena = DB::handler<DB::IArenaHandler>();
        bool isRobbed = true;
        for (unsigned line = 0; line < std::size(GoldPoll::Robbed); ++line) {
            const DB::ArenaAttacker* robber = arena->getAttackerByIndex(line);
            // Once false, the flag stays false, and a missing robber ends the list just as one
            // without gold does. With 300, 0 and 200 robbed, the first line alone is filled and
            // the others are cleared. The text below may use robber because the flag implies that
            // it is not null.
            isRobbed = isRobbed && robber && robber->getRobGold() > 0; // the first without gold ends the list
            setLabelString(GoldPoll::Robbed[line],
                isRobbed ? DB::text(Texts::RobbedBy, robber->getNickName(), robber->getRobGold()) : "");
        }
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        // Any control other than this one counts as the take button.
        if (id == GoldPoll::Recharge) {
            close();
            return showGotoMallChongZhiUI(PageMall, MallTopUps);
        }
        frames_.stop(); // the wheels wait for the answer
        players_->requestAcceptGoldPool();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GoldPoolArrived:
            // An arrived amount is set directly, then the case falls through to restart the timer.
            // After a refusal the wheels keep their number and roll on from it.
            wheels_.setNumber(players_->getCurGoldPool());
            [[fallthrough]];
        case DB::GoldPoolRefused:
            follow();
            break;
        case DB::GoldPoolTaken:
            onTaken(engine::intOf(msg->obj1.get()));
            break;
        case DB::PlayerChanged:
            showRates();
            break;
        case DB::DefenseHistoryArrived:
            showRobbers();
            break;
        default:
            if (losesLine(*msg))
                follow(); // no answer will come
        }
        return false;
    }

    void onTaken(int gold)
    {
        constexpr int effectTag = 1000, front = 10;
        // The tag ties the sprite to its removal one second later, so both must use the same
        // number.
        playClientSprite(*this, "GOLD_POOL_ACCEPT_ETTECT", Base::getWinMiddle(), front, effectTag);
        delayToCallFun(1, { this, [this] { removeChild(effectTag); } });
        AudioVarnInstance::shareInstance()->playCommonMusic(takenSound);
        // From zero, follow() lets the wheels roll to whatever the pool holds by now.
        wheels_.setNumber(0);
        follow();
        if (gold != 0)
            showGained(gold);
    }

    // Rises from its place, and is back there for the next time.
    void showGained(int gold)
    {
        constexpr engine::Point way{ 0, 80 };
        constexpr float large = 1.6f;
        KsLabelControll* label = getLabelById(GoldPoll::Gained);
        label->setString(DB::text(Texts::GoldGained, gold));
        // The last run left the label enlarged, so the scale is reset before it grows again.
        label->setScale(1);
        // The label rises by 80 while growing to 1.6. Once it is hidden, the final move of no
        // duration takes it down by 80 again, so the jump back is not seen.
        label->run(engine::sequence({ engine::show(), engine::fadeIn(0.4f),
            engine::together({ engine::moveBy(1, way), engine::scaleTo(1, large) }), engine::fadeOut(0.6f),
            engine::hide(), engine::moveBy(0, engine::Point{} - way) }));
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    RollingNumber wheels_;
    engine::Timer frames_;
    // No step has this value, so the first positive amount sets a picture in any case.
    int fill_ = -1;
};

} // namespace

REGISTER_LAYER("GoldPoll", GoldPoolLayer)

} // namespace UI

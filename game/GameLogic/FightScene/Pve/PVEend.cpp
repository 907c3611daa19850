/*
 * Shows how a fight ended, rolls its numbers and lets the player go on. onInstall reads the type
 * of the fight, and fill draws everything from the prize that belongs to it, again if a result
 * arrives later. A second after the layer has opened, becomeReady lets taps and buttons work.
 * after_ tells where the player is heading, and onUnInstall acts on it: back to the page of the
 * fight's type, to a page already called, or into the next fight. Whoever leads him elsewhere must
 * therefore set after_ before the layer goes.
 */
#include "names/PVEend.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/FightScene/PrizeIcons.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"
#include "game/GameLogic/motion/Outcome.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Attempts.h"
#include "names/texts/Bag.h"
#include "names/texts/Battle.h"
#include "names/texts/Dragon.h"
#include "names/texts/Mysterious.h"
#include "names/texts/New.h"
#include "names/texts/Result.h"
#include "names/texts/Star.h"

#include <algorithm>

namespace UI {

constexpr engine::Color green{ 0, 150, 40 }, red{ 200, 30, 20 }, brown{ 74, 44, 24 };
// Compared with the difficulty of a battle. Up to hardestStory another battle can follow; for the
// other two the attempts left count.
constexpr unsigned eliteBattle = 101, specialBattle = 201, hardestStory = 4;
// Both ways out of a hero challenge, back or to another page, hand this to the activity handler.
constexpr float restSeconds = 300;

namespace {

// How a fight ended and what it brought, and where the player can go from there. It serves the campaign, the
// dragon city, the hero challenge and the abyss.
class PveResultLayer : public ModelLayerBase {
    enum Question { MysteriousShop = 289 };

    bool isCampaign() const { return type_ == DB::CampaignFight; }
    bool isHunt() const { return type_ == DB::DragonCityFight; }
    bool isActivity() const { return type_ == DB::HeroChallengeFight || type_ == DB::AbyssFight; }
    bool isWon() const { return fight_->getBattleResult(); }
    // Each kind of fight has its result in its own place; the campaign and the dragon city share
    // that of the fight handler. The reference leads to the handler's own data, so copy it before
    // changing anything.
    const DB::FightResultPrize& prize() const
    {
        return type_ == DB::HeroChallengeFight ? activity_->getChallengeResult()
            : type_ == DB::AbyssFight          ? activity_->getAbyssUnderResult()
                                               : fight_->getFightResultPrize();
    }

    // --- Life ---------------------------------------------------------------------------------------------

    void onInstall() override
    {
        static constexpr int resultShown = 1264;
        ModelLayerBase::onInstall();
        AudioVarnInstance::shareInstance()->stopBackGroundMusic();
        // Comes before showOutcome and fill, because prize and the questions above depend on it.
        // Until then type_ says campaign.
        type_ = fight_->getFightType();
        setBackColor({ 0, 0, 0 }, 210);
        onScaleInAction();
        showOutcome(*this, PVEend::Won, PVEend::Lost);
        fill();
        notifyMsg(resultShown, this);
    }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        delayToCallFun(1, { this, &PveResultLayer::becomeReady });
    }

    // Before this, the taps of the fight would close the screen or choose what comes next.
    void becomeReady()
    {
        // Set before showButtons, which returns at once while this is false.
        isReady_ = true;
        showPulsing(getControllById(PVEend::TapHint), true);
        showButtons();
        if (!guide_->getSysFlag() && isCampaign() && campaign_->onGetOpenNewChapterFlag())
            screens().showMovingText(DB::text(Texts::NewChapter));
        // Comes after showButtons, because the offer hides the Next button again.
        offerMysteriousShop();
    }

    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        // The player counts as being in a fight only if the next one follows on the same
        // battlefield.
        fight_->setInFightState(after_ == After::NextFight);
        // The other page has been called already, and goBack would lead away from it. leaveFor has
        // asked for the time itself, because this return skips the request below.
        if (after_ == After::OtherPage)
            return;
        numbers_.stopUpdate();
        if (isHunt())
            DB::handler<DB::IDragonCityHandler>()->requestDragonCityIndex();
        // False for the next fight, which needs the fight screen below and no page.
        if (after_ == After::Return)
            goBack();
        DB::handler<DB::ISystemInfoHandler>()->requestSynServerTime();
    }

    void goBack()
    {
        if (type_ == DB::HeroChallengeFight) {
            // Set before the page opens, so that the page finds the rest already running.
            activity_->setHeroChallengeTime(restSeconds);
            showUI(PageHeroChallenge);
        } else if (type_ == DB::AbyssFight)
            showUI(PageAbyssUnderGround);
        else if (type_ == DB::DragonCityFight)
            showUI(PageConsortiaDragonCity);
        else if (isCampaign())
            showUI(PageCopyMain);
        if (!guide_->getSysFlag())
            showNewLevel();
    }

    // --- What it shows ------------------------------------------------------------------------------------

    void fill()
    {
        // Runs at opening and again when a result arrives for the campaign or an activity. In the
        // first run showButtons has no effect yet, as the layer is not ready.
        if (isCampaign())
            showBattle();
        showGains();
        showPrizes();
        showButtons();
        showNews();
        showCtrlById(PVEend::About, isCampaign());
        showCtrlById(PVEend::Stars, isCampaign() && isWon());
        showCtrlById(PVEend::Gains, isWon() && !isHunt());
        showCtrlById(PVEend::Prizes, prize().size() > 0);
        showCtrlById(PVEend::Ways, !isHunt());
        // Follows the calls that show or hide the sections, since it works on those that are left.
        closeFrame(*this, PVEend::Frame,
            { PVEend::Head, PVEend::About, PVEend::Stars, PVEend::Gains, PVEend::News, PVEend::Prizes,
                PVEend::Ways });
        // showBattle and showGains only enter their numbers; they begin to roll here, together.
        numbers_.startUpdate(1);
    }

    // The guild sees later what its hunt has brought.
    void showNews()
    {
        const unsigned life = DB::handler<DB::IDragonCityHandler>()->getCurrentBossHp();
        // A hunt shows this section won or lost, other fights only when lost. The advice is set
        // after a won campaign battle too, but stays hidden.
        showCtrlById(PVEend::News, isHunt() || !isWon());
        setLabelString(PVEend::NewsText,
            !isHunt()      ? DB::text(Texts::ResultAdvice)
                : life > 0 ? DB::text(Texts::DragonLifeLeft, life)
                           : DB::text(Texts::DragonOver));
    }

    void showBattle()
    {
        static constexpr const char* bonuses[] = { "", "x120%", "x150%", "x200%" };
        static constexpr engine::Color colors[] = { brown, red, brown, green };
        const DB::ChallengeBattleInfo& battle = campaign_->GetCurChallengeBattleInfo();
        setLabelString(
            PVEend::BattleName, DB::text(campaign_->GetBattleNameId(battle.chapterId, battle.battleId)));
        // Cut to 3 because the tables above end there. A level of 1 gives x120% in red, 3 and
        // above give x200% in green, and 0 gives an empty text.
        const unsigned stars = std::min<unsigned>(prize().level, 3);
        for (unsigned i = 0; i < std::size(PVEend::Star); ++i)
            showCtrlById(PVEend::Star[i], i < stars);
        setLabelString(PVEend::StarText, stars > 0 ? DB::text(Texts::StarGrade, stars) : "");
        // One grade decides both bonuses, so the two labels always agree.
        for (const auto id : { PVEend::StarBonus, PVEend::CoinBonus }) {
            setLabelString(id, bonuses[stars]);
            getLabelById(id)->setColor(colors[stars]);
        }
        roll(PVEend::Points, prize().grade, DB::text(Texts::BattlePoints));
    }

    // Only enters the number, to be counted up from 0; startUpdate in fill sets it going. The
    // format needs one place for the number.
    void roll(Id<KsLabelControll> id, long long number, const std::string& format)
    {
        numbers_.addNumberConfig({ 0, number, format, getLabelById(id), true });
    }

    void showGains()
    {
        getLabelById(PVEend::Coins)->setColor(green);
        // The hero challenge has its gold in a field of its own.
        roll(PVEend::Coins, type_ == DB::HeroChallengeFight ? prize().addGold : prize().coin, "%d");
        getLabelById(PVEend::ExpGain)->setColor(green);
        roll(PVEend::ExpGain, prize().addExp, "+%d");

        // From here on it is the state of the player, not the prize. Text and bar use the same two
        // numbers, so they cannot differ.
        const auto exp = player_->getLevelExp();
        const auto most = player_->getMaxLevelExp();
        setLabelString(PVEend::Level, DB::player().getLevel());
        setLabelStringWithFormat(PVEend::ExpText, "%d/%d", exp, most);
        getProgressTimerById(PVEend::Exp)->setShare(exp, most);
        showCtrlById(PVEend::LevelUp, player_->getLevelUpInfo().newLevel > 0);
        // The time comes as text. atoi takes its leading digits, so an empty text counts as 0 and
        // hides the mark.
        showCtrlById(PVEend::ExpTime, std::atoi(player_->getExpLeftTime().c_str()) > 0);
    }

    static unsigned typeOfCard(const DB::Thing& card) { return CardBaseDataBase::find(card.id).type(); }

    void showPrizes()
    {
        const bool full = BagInstance::shareInstance()->checkPlayerBagIsFull();
        setLabelString(PVEend::BagFull, full && prize().size() > 0 ? DB::text(Texts::BagFullLoot) : "");
        // With a full bag no icon is drawn, and rememberNewCards is not reached either, so the
        // cards are not presented later. The hint above appears only if there was something to
        // lose.
        if (full)
            return;
        // A copy, because the prize belongs to a handler and is only lent here. The stable sort
        // groups the cards by type and keeps their order within a type.
        DB::BasePrize sorted = prize();
        std::ranges::stable_sort(sorted.cards, {}, typeOfCard);
        const std::vector<PrizeIcon> icons = prizeIconsOf(sorted, true);
        // If all icons fit into the large slots, they go there at the larger scale; one more, and
        // all of them move to the small slots. What exceeds those is not shown.
        const bool few = icons.size() <= std::size(PVEend::LargePrize);
        for (std::size_t i = 0; i < std::min(icons.size(), std::size(PVEend::Prize)); ++i)
            showPrizeIcon(icons[i], getImageById((few ? PVEend::LargePrize : PVEend::Prize)[i]),
                getImageById((few ? PVEend::LargeBadge : PVEend::Badge)[i]), few ? 0.56f : 0.42f);
        rememberNewCards(sorted);
    }

    // For the screens that present them; limited battles give none to be presented.
    void rememberNewCards(const DB::BasePrize& prize)
    {
        // The exchange stands last, so the flag is set only when the cards are really about to be
        // added. A second fill then finds it true and adds nothing twice.
        if (!isCampaign() || campaign_->GetCurChallengeBattleInfo().difficulty == eliteBattle
            || std::exchange(cardsKnown_, true))
            return;
        // Only hero cards are presented, and by guid, since it is this very card that is meant and
        // not its kind.
        for (const DB::Thing& card : prize.cards)
            if (typeOfCard(card) == DB::CardInfoBase::heroType)
                fight_->getStItemInfo().push_back({ ItemIcon::CardInBag, card.guid });
    }

    // --- Where the player can go --------------------------------------------------------------------------

    void showButtons()
    {
        if (!isReady_)
            return;
        // Everything is hidden first, so that a repeated call cannot leave a button from an
        // earlier state.
        showCtrlById({ PVEend::Again, PVEend::Next, PVEend::StrengthenCards, PVEend::StrengthenEquip,
                         PVEend::AttemptsLeft, PVEend::Price, PVEend::GoldMark },
            false);
        // A lost fight of any type offers ways to get stronger. A won one outside the campaign has
        // no buttons, and a tap closes the layer.
        if (!isWon()) {
            showCtrlById(PVEend::StrengthenCards, true);
            showCtrlById(PVEend::StrengthenEquip, true);
        } else if (isCampaign())
            showBattleButtons();
    }

    void showBattleButtons()
    {
        static constexpr unsigned onlyOneWay = 45; // up to this level the player fights where the map leads
        const DB::ChallengeBattleInfo& battle = campaign_->GetCurChallengeBattleInfo();
        // Relies on the handler having data for the battle just fought.
        const DB::DuplicationBattleGameData& state =
            *campaign_->onGetBattleGameData(battle.chapterId, battle.battleId);
        const bool taught = guide_->getNewFlag() || guide_->getSysFlag();
        // A player of level 45 sees no Next, one of level 46 does, if there is a next battle and
        // this one was no harder than 4. While the guide leads, the level does not matter.
        const bool hasNext = campaign_->onCheckNextDupIsExist() && battle.difficulty <= hardestStory
            && (taught || DB::player().getLevel() > onlyOneWay);
        showCtrlById(PVEend::Next, hasNext && !guide_->getSysFlag());
        // A special battle needs an attempt left. An elite one keeps the button even at 0, as a
        // further attempt may be for sale; fightAgain decides that.
        showCtrlById(PVEend::Again, !taught && (battle.difficulty != specialBattle || state.leftNum > 0));
        if (!hasNext)
            standAlone(*this, PVEend::Again, PVEend::BattleName);
        if (battle.difficulty != eliteBattle)
            return;
        showCtrlById(PVEend::AttemptsLeft, true);
        setLabelString(PVEend::AttemptsLeft,
            DB::text(state.leftNum > 0 ? Texts::AttemptsLeft : Texts::AttemptsNone, state.leftNum));
        // With no attempt left and a price of 50, the price and the gold mark appear. With 2
        // attempts left, or a price of 0, they stay hidden.
        const bool costs = state.leftNum == 0 && state.needCoin > 0;
        showCtrlById(PVEend::Price, costs);
        showCtrlById(PVEend::GoldMark, costs);
        setLabelString(PVEend::Price, state.needCoin);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case PVEend::Again:
            return fightAgain();
        case PVEend::Next:
            return fightNext();
        case PVEend::StrengthenCards:
            return leaveFor(PageCardHouse);
        case PVEend::StrengthenEquip:
            return leaveFor(PageEquiphouse);
        }
    }

    void leaveFor(int page)
    {
        // Has to happen here, because onUnInstall returns before goBack when another page was
        // chosen.
        if (type_ == DB::HeroChallengeFight)
            activity_->setHeroChallengeTime(restSeconds);
        DB::handler<DB::ISystemInfoHandler>()->requestSynServerTime();
        // Must be set before showUI, which can take this layer away; onUnInstall would otherwise
        // go back to the page of the fight.
        after_ = After::OtherPage;
        showUI(page);
    }

    bool hasStaminaFor(const DB::ChallengeBattleInfo& battle) const
    {
        return hasStamina(
            campaign_->GetBattleStrengthCost(battle.chapterId, battle.battleId, battle.difficulty));
    }

    void fightAgain()
    {
        const DB::ChallengeBattleInfo& battle = campaign_->GetCurChallengeBattleInfo();
        if (!hasRoomInBags() || !hasStaminaFor(battle))
            return;
        const auto* state = campaign_->onGetBattleGameData(battle.chapterId, battle.battleId);
        // A price of 0 means that no attempt is for sale. With none left and a price of 50, a
        // player with 30 gold is done, and one with 80 fights again. Other difficulties never end
        // here.
        const bool isOver = battle.difficulty == eliteBattle && state->leftNum == 0
            && (state->needCoin == 0 || DB::player().getGold() < state->needCoin);
        if (isOver) {
            // Only used-up attempts are explained; a player short of gold has seen the price. In
            // both cases the layer closes and leads back to the map.
            if (state->needCoin == 0)
                screens().showMovingText(DB::text(Texts::AttemptsUsedUp));
            return destroyMyself();
        }
        // The layer stays until the fighters arrive, and only then makes room for the fight.
        notifyMsg(DB::FightAgain);
    }

    void fightNext()
    {
        const DB::ChallengeBattleInfo next = campaign_->onGetNextDupBattle();
        if (!hasRoomInBags() || !hasStaminaFor(next))
            return;
        // Compared before the current battle is replaced below. The flag would otherwise announce
        // a new chapter that the player has entered already.
        if (next.chapterId != campaign_->GetCurChallengeBattleInfo().chapterId)
            campaign_->onSetOpenNewChapterFlag(false); // he goes there
        // The message carries no battle, so the choice has to be stored before it is sent.
        campaign_->SetCurChallengeBattleInfo(next.chapterId, next.battleId, next.difficulty);
        notifyMsg(DB::FightNextBattle);
    }

    void onLayerTouched() override
    {
        // after_ is still Return here unless a choice was made, so a tap leads back to where the
        // fight was started.
        if (isReady_)
            destroyMyself();
    }

    // --- The shop -----------------------------------------------------------------------------------------

    // Not at the levels that bring something else.
    void offerMysteriousShop()
    {
        static constexpr unsigned highestVip = 5;
        static constexpr int busyLevels[] = { 10, 15, 18, 19, 20, 23, 25, 30, 32, 34, 35, 40, 45 };
        const DB::PlayerInfo& player = DB::player();
        const unsigned difficulty = campaign_->GetCurChallengeBattleInfo().difficulty;
        // The offer comes after won and lost battles alike, but only in the ordinary campaign,
        // with the store open, up to VIP level 5 and without the guide. A player of level 20 gets
        // none, one of level 21 does.
        if (player.getMysteryStore() != 1 || player.getVipLevel() > highestVip || !isCampaign()
            || difficulty == eliteBattle || difficulty == specialBattle || guide_->getSysFlag()
            || guide_->getNewFlag()
            || std::ranges::find(busyLevels, player.getLevel()) != std::end(busyLevels))
            return;
        // Hidden while the question is open; showButtons brings it back if the player declines.
        showCtrlById(PVEend::Next, false);
        screens().ShowMessageBox({ .content = DB::text(Texts::MysteriousShopOpen),
            .msgId = MysteriousShop,
            .delegate = this,
            .buttons = BoxYes | BoxClose });
    }

    void onReceiveNotifyBoxMsg(unsigned boxId, int button, engine::Object*, engine::Object*) override
    {
        if (boxId == MysteriousShop && button == BoxYes) {
            // Set before showUI for the same reason as in leaveFor.
            after_ = After::OtherPage;
            return showUI(PageMysteriousShop);
        }
        // Any answer but yes, closing the box included, restores the buttons hidden for the offer.
        if (boxId == MysteriousShop)
            return showButtons();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::FightResultArrived:
            // The numbers and prizes may come after the layer has opened, so they are drawn anew.
            // A hunt is left as it is.
            if (isCampaign() || isActivity())
                fill();
            return false;
        case DB::DragonCityArrived:
            showUI(PageConsortiaDragonCity);
            return false;
        case DB::FightAgain: // the fight handler has just asked for it
        case DB::FightNextBattle:
            // Both buttons stay locked until the fighters are there, so that a second tap cannot
            // ask for another fight.
            lockUntil({ PVEend::Again, PVEend::Next }, { DB::FightersArrived });
            return false;
        case DB::FightersArrived: // on this battlefield
            // Makes onUnInstall keep the state of the fight and skip the way back.
            after_ = After::NextFight;
            destroyMyself();
            return false;
        default:
            return ModelLayerBase::onReceiveNotifyMsg(msg);
        }
    }

    DB::IFightHandler* fight_ = DB::handler<DB::IFightHandler>();
    DB::IDuplicationHandler* campaign_ = DB::handler<DB::IDuplicationHandler>();
    DB::IPlayerInfoHandler* player_ = DB::handler<DB::IPlayerInfoHandler>();
    DB::IActivityHandler* activity_ = DB::handler<DB::IActivityHandler>();
    DB::IGuideHander* guide_ = DB::handler<DB::IGuideHander>();
    NumberUpdateManager numbers_;
    int type_ = DB::CampaignFight;
    // Return is the default, so closing the layer without any choice leads back.
    After after_ = After::Return;
    // isReady_ guards against early taps, cardsKnown_ against adding the same cards twice.
    bool isReady_ = false, cardsKnown_ = false;
};

} // namespace

REGISTER_LAYER("PVEend", PveResultLayer)

} // namespace UI

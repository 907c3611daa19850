/*
 * Calls the game's handlers one request at a time against a PracticeNetwork and delivers the
 * server's answers after each. The ask functions each cover a group of features and are run by the
 * one test at the end, for one player in one session. State carries over from step to step, so
 * what one step equips, buys or gives away is there or gone for the next, and the order of the
 * steps is part of the test. The steps themselves expect nothing; what went wrong is gathered in
 * the server's faults and refused lists, and the test then compares the routes of both sides.
 */
#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/IAIHandler.h"
#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/ILotteryHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IRoleChooseHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/ITiedAccountHandle.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "practice/Clock.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::IsEmpty;

namespace {

// Players other than the one who is logged in. The ids have to exist on the practice server in
// these parts; firstFriend also appears as the text "9001" where askPeople() searches for a user
// by number.
constexpr unsigned firstFriend = 9001, stranger = 9007, guard = 9009;

class PracticeRequests : public HandlerTest {
protected:
    // Runs what a feature asks; the answers arrive after each step.
    template <class Handler> void with(const std::vector<std::function<void(Handler&)>>& steps)
    {
        // The handler is fetched anew for each step, and a step's answers are in before the next
        // one starts. Steps rely on this: in askPeople() the guild's approval list is requested in
        // one step and its first entry read in the next. Two requests in a single step would both
        // go out before either is answered.
        for (const auto& step : steps) {
            step(get<Handler>());
            server.deliver();
        }
    }

    void askCards();
    void askEquipment();
    void askCampaign();
    void askFights();
    void askActivities();
    void askArena();
    void askShops();
    void askPeople();
    void askPlayer();

    PracticeNetwork server;
};

// Turns a position in the player's card list into the autoId that requests want. The position is
// looked up at the moment of the call, so once a step has used up or added cards, the same index
// may mean another card. The index must lie within the list, as the card found is used without a
// check for null.
unsigned cardId(unsigned index)
{
    return DB::handler<DB::ICardInfoHandler>()->getCardInfoByIndex(index)->autoId;
}

} // namespace

void PracticeRequests::askCards()
{
    using Cards = DB::ICardInfoHandler;
    // A base id, which names a kind of card; requests want the autoId of one card that the player
    // owns.
    constexpr unsigned zhangFei = 1000002;
    // Goes from a base id to the autoId of a card of that kind. The player has to own one, since
    // the result is not checked for null.
    const auto find = [](Cards& cards, unsigned baseId) {
        return cards.onGetCardInfoByBaseId(baseId)->autoId;
    };
    with<Cards>({
        [](Cards& cards) { cards.requestCardLock(cardId(20)); },
        [](Cards& cards) { cards.requestCardUnLock(cardId(20)); },
        [&](Cards& cards) { cards.requestEquipCard(find(cards, 1000012), 5); },
        [](Cards& cards) { cards.requestExchangeFightCard(cardId(0), cardId(1)); },
        [](Cards& cards) { cards.requestBuyCardBag(); },
        [&](Cards& cards) {
            // The request below takes no arguments, so the card to advance has to be set in the
            // handler first. The five counting calls are made for their effect on the handler
            // alone; what they return is dropped.
            cards.setCurAdvanceCardInfo(find(cards, zhangFei));
            for (int copy = 0; copy < 5; ++copy)
                cards.onGetCardNumByBaseId(zhangFei);
            cards.onReuqestCardAdvance();
        },
        [](Cards& cards) { cards.RequestCardResolve({ cards.getCardInfoByIndex(30) }); },
        [](Cards& cards) {
            // Both the card to strengthen and the material go into the handler before the request,
            // which takes no arguments. The getter hands out the handler's own list, so the push
            // changes what is sent. Position 31 is looked up after the step above has offered the
            // card at 30 for resolving.
            cards.setCurStrengthCardInfo(static_cast<int>(cardId(0)));
            cards.getUpgradeMaterialList().push_back(cards.getCardInfoByIndex(31));
            cards.requestCardStrength();
        },
        [](Cards& cards) {
            cards.setCurEvolutionCardInfo(static_cast<int>(cardId(10)));
            cards.requestCardEvolution();
        },
        [&](Cards& cards) {
            // Like zhangFei, this is a base id, and find() needs such a card among the player's
            // own.
            constexpr unsigned zhugeLiang = 1002015;
            cards.setTargetRebornCardGuid(find(cards, zhugeLiang));
            cards.requestCardReincarnation();
        },
        [](Cards& cards) { cards.requestTweleRebornMaterial(cardId(0), cardId(25), 1); },
        [](Cards& cards) {
            // The material's id is read back from the handler after the loading step above has
            // been answered, so the unloading step cannot go before it.
            cards.requestTweleRebornMaterialUnload(cardId(0), cards.getTweleMaterialId(), 1);
        },
        [](Cards& cards) { cards.requestRefreshRebornSkill(); },
        [](Cards& cards) { cards.requestSaveRebornSkill(); },
        [](Cards& cards) { cards.requestInitBigCard(1000001); },
        [](Cards& cards) { cards.requestBigCardCB(1000001); },
        [](Cards& cards) { cards.requestPrize(1000001); },
        [](Cards& cards) { cards.onRequestDupBattleRank(); },
        [](Cards& cards) { cards.onRequestUserPower(); },
        [](Cards& cards) { cards.onRequestDupInfo(firstFriend); },
        [](Cards& cards) { cards.onRequestOneCardShowInfo(firstFriend, 1); },
        [](Cards& cards) { cards.onRequestFightCard(firstFriend, 1001001); },
    });
    using Stones = DB::CardEvolutionHandler;
    with<Stones>({
        [](Stones& stones) { stones.requestStarStoneList(); },
        [](Stones& stones) {
            // The wanted level and the material are set in the handler beforehand, because the
            // request itself takes just a flag.
            stones.setTargetStarLevel(2);
            stones.alterMaterialCount(1, 3);
            stones.clearDeque();
            stones.requestSyntheticStarStone(false);
        },
        [](Stones& stones) { stones.onRequestUninstallStarStone(cardId(0)); },
    });
    using Enchanting = DB::CardEnchantHandler;
    with<Enchanting>({
        [](Enchanting& enchanting) { enchanting.requestCardEnchantAttr(cardId(0)); },
        [](Enchanting& enchanting) { enchanting.requestEnchant(cardId(0)); },
        [](Enchanting& enchanting) { enchanting.requestEnchantUpdate(cardId(0)); },
    });
    using Skills = DB::CardSkillHandler;
    with<Skills>({
        [](Skills& skills) { skills.requestResetSkillPoint(cardId(0)); },
        [](Skills& skills) { skills.requestUpgradeSkill(cardId(0), cardId(28)); },
        [](Skills& skills) { skills.requestResetSkill(cardId(0)); },
    });
    using Scraps = DB::ICardScrapHandler;
    with<Scraps>({
        [](Scraps& scraps) { scraps.onRequestCardScrapBp(); },
        [](Scraps& scraps) { scraps.onRequestCardScrapSub(); },
        [](Scraps& scraps) { scraps.onRequestCardScrapCombing(3004); },
    });
    // A with() call serves a single handler type, so even a lone request to another handler needs
    // its own call.
    with<DB::FormationHandler>(
        { [](DB::FormationHandler& formations) { formations.requestUseFormation(1011); } });
}

void PracticeRequests::askEquipment()
{
    using Equipment = DB::IBagEquipHandler;
    // Equipment is named by a plain id while it lies in the bag. Once worn by a fighter it goes by
    // the id and its place: the blade put on at { 2, 1 } is found as "1111011_2_1", and the boots
    // that replace it there as "1114011_2_1".
    constexpr unsigned blade = 1111011, boots = 1114011, formula = 2300102;
    with<Equipment>({
        [](Equipment& equipment) {
            // The getter returns a reference into the handler, so this assignment decides where
            // the equipment goes. It has to come before the request, whose own arguments do not
            // name the place.
            equipment.getTargetEquipPlace() = { 2, 1 };
            equipment.requestTakeOnEquip(blade, 0, 0, 0);
        },
        [](Equipment& equipment) {
            // Swaps the worn blade for the boots from the bag. This needs the blade in its place
            // from the step before, and afterwards the blade can be put on elsewhere.
            equipment.requestChangeEquip(
                equipment.getFightEquipByGuid("1111011_2_1"), equipment.getEquipByGuid(boots), 0);
        },
        [](Equipment& equipment) {
            // The key now starts with the id of the boots, since the swap above left them at { 2,
            // 1 }. Taking them off returns them to the bag for the decomposing and composing steps
            // below.
            equipment.requestUndoEquip(equipment.getFightEquipByGuid("1114011_2_1"));
        },
        [](Equipment& equipment) {
            // Changes are collected in the handler first and then sent together by a request
            // without arguments; here the blade goes to { 3, 1 }.
            equipment.addChangeEquip({ 3, 1, blade, 0 });
            equipment.requestEquipTakeOne();
        },
        [](Equipment& equipment) { equipment.RequestEquipStrong(blade, 0, 0, 0, 0); },
        [](Equipment& equipment) { equipment.RequestEquipDecompose(boots, 2); },
        [](Equipment& equipment) {
            // The request takes a finished JSON body by pointer, so the step names the formula and
            // lists its two pieces itself. The body lives only until the step returns.
            Json::Value body;
            body["equipId"] = formula;
            body["equips"].append(blade);
            body["equips"].append(boots);
            equipment.requestComposeEquip(&body);
        },
        [this](Equipment& equipment) {
            // Writes the number of slots straight into the player's state on the server, so that
            // the purchase does not depend on how many the account came with.
            server.session.player->state["equipSlots"] = 5;
            equipment.requestBuyEquipField();
        },
    });
}

void PracticeRequests::askCampaign()
{
    using Campaign = DB::IDuplicationHandler;
    // None of these steps reads an earlier answer. The arguments are fixed numbers, so the account
    // has to have this part of the campaign open, and the stage 101 that is wiped out here is the
    // one that askFights() goes on to fight.
    with<Campaign>({
        [](Campaign& campaign) { campaign.onRequestDupDiffOpenState(); },
        [](Campaign& campaign) { campaign.onRequestDupScriptInfo(1); },
        [](Campaign& campaign) { campaign.onRequestDuplicationStatus(1); },
        [](Campaign& campaign) { campaign.onRequestChapterStatus(1, 1); },
        [](Campaign& campaign) { campaign.onRequestDupChapterStars(1, 1); },
        [](Campaign& campaign) { campaign.onRequestDupActivityLeftNum(); },
        [](Campaign& campaign) { campaign.onRequestDupJingyingLeftNum(); },
        [](Campaign& campaign) { campaign.RequestGetBuyDupTimes(1); },
        [](Campaign& campaign) { campaign.RequestGetChapterPrize(1, 2); },
        [](Campaign& campaign) { campaign.onRequestDupWipeOutCheck(101, 1); },
        [](Campaign& campaign) { campaign.onRequestDupWipeOut(101, 1); },
        [](Campaign& campaign) { campaign.requestQuickLinks(3004); },
    });
}

void PracticeRequests::askFights()
{
    using Fights = DB::IFightHandler;
    // The campaign handler is told which battle is meant before the fight handler asks for the
    // fighters. The two share this one fight: it is chosen here and stopped through the campaign
    // handler again at the end.
    with<DB::IDuplicationHandler>(
        { [](DB::IDuplicationHandler& campaign) { campaign.SetCurChallengeBattleInfo(1, 101, 1); } });
    with<Fights>({
        [](Fights& fights) {
            // The type is set and the fight data reset before the fighters are requested, so that
            // the answer does not meet data of another fight.
            fights.setFightType(0);
            fights.initFightData();
            fights.requestFighterInfo(0);
        },
        [](Fights& fights) {
            // Each pair is a place and the autoId of the card that stands there: the player's
            // first card goes to place 0 and his second to place 4.
            DB::FightOrder order = { { 0, cardId(0) }, { 4, cardId(1) } };
            fights.requestChangeFightOrder(order);
        },
        [](Fights& fights) { fights.requestStartFight(false); },
        [](Fights& fights) { fights.requestReliveCard(cardId(0)); },
        [](Fights& fights) { fights.requestReliveAllCard(); },
        [](Fights& fights) { fights.requestJumpOverFight(); }, // asks for the result
    });
    // Comes last, as the revivals and the jump to the result above need a fight that is still
    // going on.
    with<DB::IDuplicationHandler>({ [](DB::IDuplicationHandler& campaign) { campaign.RequestStopFight(); } });
}

void PracticeRequests::askActivities()
{
    using Activities = DB::IActivityHandler;
    using Fights = DB::IFightHandler;
    // A feature's fight: its fighters, another order, the start; the result follows by itself.
    const auto fight = [this](const std::function<void(Activities&)>& ask) {
        // The feature's own request goes out and is answered before the order is changed, so the
        // fighters are there when the first card is moved to place 1. Unlike askFights(), this has
        // no step that asks for the result.
        with<Activities>({ ask });
        with<Fights>({
            [](Fights& fights) {
                DB::FightOrder order = { { 1, cardId(0) } };
                fights.requestChangeFightOrder(order);
            },
            [](Fights& fights) { fights.requestStartFight(false); },
        });
    };
    with<Activities>({
        [](Activities& activities) { activities.requestActivityList(); },
        [](Activities& activities) { activities.requestActivityCheese(); },
        [](Activities& activities) { activities.requestActivityCheeseGet(); },
        [](Activities& activities) { activities.requestHunderedReward(); },
        [](Activities& activities) { activities.requestHunderedRewardGet(1, 1); },
        [](Activities& activities) { activities.requestDailyFirstPayInfo(); },
        [this](Activities& activities) {
            // Sets the player's state on the server just before a request that depends on it. A
            // request that the server turns down would be listed in refused, and the test wants
            // that list empty at the end.
            server.set("info.day_firstPay", 0);
            activities.requestDailyFirstPayGift();
        },
        [](Activities& activities) { activities.requestHeroChallenge(); },
        [](Activities& activities) { activities.requestChallengeBoss(1); },
        [](Activities& activities) { activities.requestAbyssUnderGround(); },
        [](Activities& activities) { activities.requestAbyssBuff(1); },
        [this](Activities& activities) {
            // Set directly, so that the revival can be asked for without first having to lose a
            // fight in the abyss.
            server.set("abyss.status", 0);
            activities.requestAbyssRelive();
        },
        [](Activities& activities) { activities.requestAbyssRanking(1); },
        [](Activities& activities) { activities.requestAbyssMopUp(2); },
        [](Activities& activities) { activities.requestWarFieldInfo(); },
        [](Activities& activities) { activities.requestChooseTeam(1); },
        [](Activities& activities) { activities.requestWarFieldDefend(9); },
        [](Activities& activities) { activities.requestWarFieldFighterExploit(); },
        [](Activities& activities) { activities.requestWarFieldKickout(); },
        [](Activities& activities) { activities.requestWarFieldFighterOpinion(3); },
        [](Activities& activities) { activities.requestWarFieldHeroRanking(1); },
        [](Activities& activities) { activities.requestWarFieldShop(1); },
        [](Activities& activities) { activities.requestWarFieldBuyShop(10001); },
        [](Activities& activities) { activities.requestWarFieldEffect1(); },
        [](Activities& activities) { activities.requestWarFieldEffect2(); },
    });
    // Each of these differs just in the request that opens the fight; the order and the start are
    // the same for the campaign's challenges, the abyss and the field.
    fight([](Activities& activities) { activities.requestHeroChallengeFight(1); });
    fight([](Activities& activities) { activities.requestAbyssUnderGroundDiff(1); });
    fight([](Activities& activities) { activities.requestWarFieldFight(3); });
    server.set("war.isHero", false); // his merit has made him one
    fight([](Activities& activities) { activities.requestWarFieldHeroFight(); });

    using Dragon = DB::IDragonCityHandler;
    with<Dragon>({
        [](Dragon& dragon) { dragon.requestDragonCityIndex(); },
        [](Dragon& dragon) { dragon.requestDragonCitySignUp(); },
        [this](Dragon& dragon) {
            // A start time of 1 lies far before anything that practice::now() gives, so the hunt
            // counts as begun and can be joined at once.
            server.set("hunt.startTime", 1);
            dragon.requestDragonCityJoinFight();
        },
        [](Dragon& dragon) {
            // The place is taken here, after joining and before the heartbeat below that plays the
            // fight.
            DB::FightOrder order = { { 1, cardId(0) } };
            dragon.requestDragonCityFightEmBattle(order);
        },
        [](Dragon& dragon) { dragon.requestDragonCityFightWaitingMembers(); },
        [](Dragon& dragon) { dragon.requestDragonCityDPSRank(); },
        [](Dragon& dragon) { dragon.requestDragonCityDPSAward(); },
        [this](Dragon& dragon) {
            // The heartbeat has to come while the end of the hunt still lies ahead. Only then is
            // the end moved to the present, so that the awards below can be asked for without
            // waiting.
            server.sendGameMsg("sys.gameHeartBeat", Json::Value(), false, {}); // the fight
            server.set("hunt.endTime", Json::Int64(practice::now()));
            dragon.requestDragonCityNormalAward();
        },
        [](Dragon& dragon) { dragon.requestDragonCityFightAward(); },
    });
    using Lottery = DB::ILotteryHandler;
    with<Lottery>({
        [](Lottery& lottery) { lottery.requestGambling(); },
        [](Lottery& lottery) { lottery.requestBuyGambling(); },
        [this](Lottery& lottery) {
            // Moves the time of readiness far into the past, as with the hunt's start, so the
            // gamble can begin without a wait.
            server.set("gamble.readyAt", 1);
            lottery.requestStartGambling();
        },
        [](Lottery& lottery) { lottery.requsetPlayAttribute(); },
    });
}

void PracticeRequests::askArena()
{
    using Arena = DB::IArenaHandler;
    using Fights = DB::IFightHandler;
    with<Arena>({
        [](Arena& arena) { arena.requestMyArenaInfo(); },
        [](Arena& arena) { arena.requestArenaChallengeList(false, false); },
        [](Arena& arena) { arena.requestAdversaryInfo(stranger); },
        [](Arena& arena) { arena.requestDefenseHistory(); },
        [](Arena& arena) { arena.requestArenaRankingList(); },
        [](Arena& arena) { arena.requestHeroRankingList(); },
        [](Arena& arena) { arena.requestRankEquipList(); },
        [](Arena& arena) { arena.requestAwardEquip(1); },
        [](Arena& arena) { arena.requestMyGuards(); },
        [](Arena& arena) { arena.requestMyMaster(); },
        [](Arena& arena) { arena.requestDetachGuard(guard); },
        [this](Arena& arena) {
            // The guard was sent out in the step above, so his dispatch is moved back by 11000 to
            // let him have something to harvest now. The path reaches into an array, and guards[0]
            // has to be the same guard whose id the request names. He is removed only in the next
            // step, since a guard who is gone has no harvest.
            server.set("guards[0].dispatchTime", Json::Int64(practice::now() - 11000));
            arena.requestHarvest(guard);
        },
        [](Arena& arena) { arena.requestRemoveGuard(guard); },
        [](Arena& arena) { arena.requestFlauntNotice(1); },
        [](Arena& arena) { arena.requestSlefPayInfo(); },
        [](Arena& arena) { arena.requestGetPay(); },
        [](Arena& arena) { arena.requestDragonName(); },
        [](Arena& arena) { arena.onRequestArenaShopItemsBuyNums(); },
        [](Arena& arena) { arena.onReuestBuyShopItem(1); },
        [](Arena& arena) { arena.requestGetReWardSubCript(); },
        [](Arena& arena) { arena.requestFighterInfo(stranger, false); },
    });
    // Goes on from the last arena step, which asked for the fighters of the stranger. Without it
    // there would be no opponent for this order and this start.
    with<Fights>({
        [](Fights& fights) {
            DB::FightOrder order = { { 1, cardId(0) } };
            fights.requestChangeFightOrder(order);
        },
        [](Fights& fights) { fights.requestStartFight(false); },
    });

    using Escort = DB::IEscortHandler;
    // The friend who helps is set before the escort's fighters are asked for. The escort continues
    // in another with() call further down, because the order of the fighters in between belongs to
    // the fight handler.
    with<Escort>({
        [](Escort& escort) { escort.requestEscortFriendList(); },
        [](Escort& escort) { escort.requestEscortRefreshDestination(1); },
        [](Escort& escort) { escort.requestEscortRankList(); },
        [](Escort& escort) { escort.requestGetRankAward(); },
        [](Escort& escort) { escort.SetEscortUser(firstFriend, "friend"); },
        [](Escort& escort) { escort.requestGetEscortFighter(); },
    });
    // Puts the player's first card at place 1 among the fighters just received, before the escort
    // sets out with them.
    with<Fights>({ [](Fights& fights) {
        DB::FightOrder order = { { 1, cardId(0) } };
        fights.requestChangeFightOrder(order);
    } });
    // The target to intercept is chosen by its position, 0, in the list that the step before asked
    // for. That list must be in and have at least one entry before its fighters are requested.
    with<Escort>({
        [](Escort& escort) { escort.requestStartEscort(); },
        [](Escort& escort) { escort.requestInterceptTargetList(); },
        [](Escort& escort) { escort.SetCurSelectInterceptTargeIndex(0); },
        [](Escort& escort) { escort.requestGetInterceptFighter(); },
        [](Escort& escort) { escort.requestStartIntercept(); },
    });
}

void PracticeRequests::askShops()
{
    using Mall = DB::IMallHandler;
    // Opened once alone and then ten times at a go, so the player has to be able to pay for both.
    constexpr unsigned chest = 100;
    // The numbers are fixed here and not read from the lists asked for along the way, so they have
    // to fit what the practice server offers. A change to its goods may need a change here.
    with<Mall>({
        [](Mall& mall) { mall.requestChestList(); },
        [](Mall& mall) { mall.requestOpenOneChest(chest); },
        [](Mall& mall) { mall.requestOpenTenChest(chest); },
        [](Mall& mall) { mall.onRequestMallChestFreeCount(); },
        [](Mall& mall) { mall.requestRankCheckList(); },
        [](Mall& mall) { mall.requestNotice(1); },
        [](Mall& mall) { mall.requestNoticeDescribe(5); },
        [](Mall& mall) { mall.requestActivity(1); },
        [](Mall& mall) { mall.requestActivityDescribe(1); },
        [](Mall& mall) { mall.requestComeInActivityPage(); },
        [](Mall& mall) { mall.requestQuitActivityPage(); },
        [](Mall& mall) { mall.onRequestHaveFreeActivity(); },
        [](Mall& mall) { mall.requestBuyActivityItem(5); },
        [](Mall& mall) { mall.requestScoreRank(); },
        [](Mall& mall) { mall.requestScoreRankAward(1); },
        [](Mall& mall) { mall.requestPlayLotteryScoreRank(); },
        [](Mall& mall) { mall.requestPlayLotteryScoreRankAward(1); },
        [](Mall& mall) { mall.requestFastBuy(1, 10); },
        [](Mall& mall) { mall.requestUserLotteryList(); },
        [](Mall& mall) { mall.requestRefreshLottery(1); },
        [](Mall& mall) { mall.requestPlayLottery(1); },
        [](Mall& mall) { mall.requestRechargeList(); },
        [](Mall& mall) { mall.requestRecharge(1); },
        [](Mall& mall) { mall.requestGetFirstRechargeAward(1); },
        [](Mall& mall) { mall.requestGetRebateAward(8, 0); },
        [](Mall& mall) { mall.onRequestRechargeAward(9, 0); },
        [](Mall& mall) { mall.onRequestFanliGetState(); },
        [](Mall& mall) { mall.onRequestMallShowTip(); },
    });
    using Months = DB::IMonthCardHandler;
    with<Months>({ [](Months& months) { months.onRequestMonthCardInfo(); } });
    using Shop = DB::IMysteriousShopHandler;
    // The shop's list is requested before anything is paid for or renewed, so the handler has
    // goods when the later steps refer to them.
    with<Shop>({
        [](Shop& shop) { shop.requestMysteriousShopList(3); },
        [](Shop& shop) { shop.requestMysteriousShopPay(0); },
        [](Shop& shop) { shop.requestMysteriousShopUpdate(1); },
        [](Shop& shop) { shop.requestMysteriousShopNotice(); },
    });
    using Gifts = DB::IUpgradeGiftHandler;
    with<Gifts>({
        [](Gifts& gifts) { gifts.onRequestUpgradeGiftShowTip(); },
        [](Gifts& gifts) { gifts.requestGetGiftByLevel(5); },
    });
}

void PracticeRequests::askPeople()
{
    using Friends = DB::IFriendHandler;
    // Users are searched for in two ways: by a number given as text, here the id of firstFriend,
    // and by name. Requests about a friendship name the player by id, with the name left empty.
    with<Friends>({
        [](Friends& friends) { friends.requestFriendsList(); },
        [](Friends& friends) { friends.requestAddFriendsRequestList(); },
        [](Friends& friends) { friends.requestAddFriend(stranger, ""); },
        [](Friends& friends) { friends.requestRemoveFriend(stranger, ""); },
        [](Friends& friends) { friends.requestRejectAddFriend(stranger); },
        [](Friends& friends) { friends.requestRejectAllAddFriend(); },
        [](Friends& friends) { friends.requestQueryUser("9001"); },
        [](Friends& friends) { friends.requestQueryUser("飞刀"); },
        [](Friends& friends) { friends.requestGetStrength(firstFriend); },
        [](Friends& friends) { friends.requestAkeyGetStrength(); },
        [](Friends& friends) { friends.requestDemandStrength(firstFriend); },
        [](Friends& friends) { friends.requestPresentStrength(firstFriend); },
    });
    with<DB::OtherPlayerInfoHandler>(
        { [](DB::OtherPlayerInfoHandler& others) { others.requestPlayerInfo(firstFriend); } });
    using Chat = DB::IChatHandler;
    with<Chat>({
        [](Chat& chat) {
            // The request gets a pointer to a local that is gone once the step returns, before the
            // answers are delivered. The handler must therefore have taken what it needs by the
            // end of the call; the other chat messages work the same way.
            const DB::SendPrivateMsgData message = { firstFriend, "你好", 0 };
            chat.requestPrivateMsg(&message);
        },
        [](Chat& chat) {
            const DB::SendWorldMsgData message = { "大家好", 0, 5 };
            chat.requestWordMsg(&message);
        },
        [](Chat& chat) {
            const DB::SendConsortiaMsgData message = { "集合", 0 };
            chat.requestConsortiaMsg(&message);
        },
        [](Chat& chat) {
            // Empty braces leave each field at its default, so this message has no text of its
            // own.
            const DB::SendCampMsgData message = {};
            chat.requestCampMsg(&message);
        },
    });
    using Mails = DB::IMailHandler;
    // Static, so that lambdas without captures may use it even where a call takes it by reference.
    static constexpr unsigned letter = 7; // the last one, with things in it
    // The same letter is read, cleared of its new mark, emptied and deleted, in that order: what
    // is attached can be taken only while the letter still exists.
    with<Mails>({
        [](Mails& mails) { mails.requestMailReceiveList(); },
        [](Mails& mails) { mails.requestUnReadMailN(); },
        [](Mails& mails) { mails.requestSetReadStatus(letter); },
        [](Mails& mails) { mails.requestClearNewStatus(letter); },
        [](Mails& mails) { mails.requestGetAppend(letter); },
        [](Mails& mails) { mails.requestDeleteMail(0, { letter }); },
        [](Mails& mails) {
            // Only the receiver and the title are filled in; the other fields keep what the type
            // starts with.
            DB::MailData mail;
            mail.receiver = firstFriend;
            mail.title = "问候";
            mails.requestSendMail(mail);
        },
        [](Mails& mails) { mails.requestMailSendList(); },
    });
    using Guild = DB::IConsortiaHandler;
    // The order follows the player's standing in the guild. He decides, expels and appoints while
    // he is its chairman, hands the chair to 9003, and only then leaves. Without a guild he can
    // apply to the last one in the ranking, which was requested at the start and must not be
    // empty, and then create a guild of his own to dismiss.
    with<Guild>({
        [](Guild& guild) { guild.requestConsortiaCheck(); },
        [](Guild& guild) { guild.requestConsortiaRank(); },
        [](Guild& guild) { guild.requestConsortiaApprovalList(); },
        [](Guild& guild) {
            // The id comes from the approval list requested in the step before, which must have at
            // least one entry, as the first is read without a check.
            const DB::ConsortiaApprovalProcessData decision = { guild.getConsortiaApprovalData()[0].applyId,
                1 };
            guild.requestConsortiaApprovalProcess(&decision);
        },
        [](Guild& guild) { guild.requestConsortiaMembers(); },
        [](Guild& guild) { guild.requestConsortiaExpelMember(firstFriend); },
        [](Guild& guild) {
            // These two must still be members, so neither may be the friend expelled in the step
            // above.
            guild.requestConsortiaAppointViceChairman({ 9003, 9004 });
        },
        [](Guild& guild) { guild.requestConsortiaTransferChairman(9003); },
        [](Guild& guild) { guild.requestConsortiaLeave(); },
        [](Guild& guild) { guild.requestConsortiaApply(guild.getConsortiaRankData().back().bloodId); },
        [](Guild& guild) {
            const DB::ConsortiaCreateData name = { "桃园" };
            guild.requestConsortiaCreate(&name);
        },
        [](Guild& guild) { guild.requestConsortiaDismiss(); },
    });
}

void PracticeRequests::askPlayer()
{
    using Player = DB::IPlayerInfoHandler;
    with<Player>({
        [this](Player& player) {
            // Brings the strength down to 1 so that buying some does not depend on how much the
            // account came with.
            server.set("info.strength", 1);
            player.requestBuyStrength();
        },
        [](Player& player) { player.onRequestUserInfo(); },
        [](Player& player) { player.onRequestModifyUserInfo(); },
        [](Player& player) { player.requestGetGoldPool(); },
        [](Player& player) { player.requestAcceptGoldPool(); },
        [](Player& player) { player.requestVipSystem(1); },
        [](Player& player) { player.requestVipEveryDay(); },
        [](Player& player) { player.onRequestExpLeftTime(); },
        [](Player& player) { player.onRequestValidateOverrideExpItem(1); },
        [](Player& player) { player.onRequestLoginRewardShow(); },
        [](Player& player) { player.onRequestLoginRewardGet(1); },
        [](Player& player) { player.onRequestNewServerGift(); },
        [](Player& player) { player.requestSysServerNewGuid("1"); },
    });
    using System = DB::ISystemInfoHandler;
    // The texts and the code are sent as they stand, so "HELLO-HEROES" has to be a code that the
    // practice server accepts.
    with<System>({
        [](System& system) { system.requestSynServerTime(); },
        [](System& system) { system.requestSendSpeakerMsg("听我说"); },
        [](System& system) { system.requestNewAdvertice(); },
        [](System& system) { system.requestAssistNumberList(); },
        [](System& system) { system.requestSendBugFeedBack("很好玩"); },
        [](System& system) { system.requestExChangeCdkey("HELLO-HEROES"); },
    });
    using Guide = DB::IGuideHander;
    // The two requests use fixed numbers and do not depend on each other's answers.
    with<Guide>({
        [](Guide& guide) { guide.requestNoviceWizardStep(3); },
        [](Guide& guide) { guide.requestSystemGuidReward(1); },
    });
    using Tasks = DB::ITaskHandler;
    // The completed task is named by a fixed number and not taken from the list, so the practice
    // server has to count task 1 as done for this account.
    with<Tasks>({
        [](Tasks& tasks) { tasks.requestTaskInfo(); },
        [](Tasks& tasks) { tasks.requestDoTask(); },
        [](Tasks& tasks) { tasks.requestTaskList(); },
        [](Tasks& tasks) { tasks.requestTaskComplete(1); },
    });
    using Days = DB::IDailyActiveValueHandler;
    with<Days>({
        [](Days& days) { days.requestDailyActiveValueList(); },
        [this](Days& days) {
            // Raises the count of the first activity to 10, so the box is earned without playing.
            // As with guards[0] in askArena(), the path picks an element of an array.
            server.set("today.activities[0].count", 10);
            days.requestDailyActiveValueGetBox(1);
        },
        [](Days& days) { days.requestDailyActiveValueGetExp(1); },
    });
    using Achievements = DB::IAchivementHandler;
    // The prize is asked for with 0 after the achievements have arrived, so the list comes first.
    with<Achievements>({
        [](Achievements& achievements) { achievements.requestAchivementList(); },
        [](Achievements& achievements) { achievements.requestAchivementHistoryList(); },
        [](Achievements& achievements) { achievements.requestTakePrize(0); },
        [](Achievements& achievements) { achievements.requestAchiveScriptNum(); },
        [](Achievements& achievements) { achievements.requestAchiveScriptCount(); },
    });
    with<DB::IAIHandler>({ [](DB::IAIHandler& ai) { ai.requestAIOpen(); } });
    with<DB::ITiedAccountHandle>(
        { [](DB::ITiedAccountHandle& account) { account.sendMessage("emperor2", "practice"); } });
}

// The server knows every route that the game speaks, and no other; each request has the fields that the
// server wants, and is granted to a player for whom everything is open.
TEST_F(PracticeRequests, AreAllAnswered)
{
    // A role can be created only for an account that has none, so the test begins with the
    // newcomer and turns to the emperor afterwards.
    server.enter("newcomer");
    using Roles = DB::IRoleChooseHandler;
    with<Roles>({
        [](Roles& roles) { roles.requestRandRoleName(); },
        [](Roles& roles) {
            roles.requestCreateRole({ 1000001, 1, "新人" });
        },
    });
    // Looks at the server's own state, which shows that the new name arrived there and not just in
    // the game. It has to be checked before the session passes to the emperor.
    EXPECT_EQ(server.session.player->state["info"]["userRole"], "新人");

    using Login = DB::ILoginHandler;
    with<Login>({
        [](Login& login) { login.requestEnterCheck("emperor", "practice", 1); },
        [](Login& login) { login.requestRegister("another1", "practice"); },
        [](Login& login) { login.requestRandomAccount(); },
    });
    // From here on the session is the emperor's, and the ask functions rely on what he owns.
    server.enter("emperor");
    // The positions given to cardId() depend on this count: the highest used in askCards() is 31,
    // while 51 cards give positions 0 to 50. A smaller collection would make the lookups below
    // fail in less obvious ways.
    EXPECT_EQ(get<DB::ICardInfoHandler>().getAllCardsCount(), 51u);
    // The groups share one player, so moving one changes what the others find. The fights, for
    // example, still need cards at positions 0 and 1 after askCards() has spent some.
    askPlayer();
    askCards();
    askEquipment();
    askCampaign();
    askFights();
    askActivities();
    askArena();
    askShops();
    askPeople();

    // Comparing with IsEmpty() prints the entries when it fails, which tells which requests were
    // at fault; the steps themselves would not show it.
    EXPECT_THAT(server.faults, IsEmpty());
    EXPECT_THAT(server.refused, IsEmpty());

    // First direction: a route for which the game has a handler must be known to the server.
    const Texts received = DB::DBHandlerManager::getInstance()->routes();
    for (const std::string& route : received)
        EXPECT_TRUE(server.game.routes().find(route)) << route << " is unknown to the practice server";

    // What the network manager and the channel ask, and what waits for a button to count.
    std::set<std::string> asked = { "varn.Reconnection", "varn.logout", "varn.XKValidateLogin",
        "sys.loginHeartBeat", "sys.gameHeartBeat", "control.controlNumverStatistic" };
    // To the routes excused above come those that were really sent, so a set is left of what the
    // server may call asked. Repeated requests fall together.
    for (const RecordedNetwork::Request& request : server.sent)
        asked.insert(request.route);
    const std::set<std::string> known(received.begin(), received.end());
    // Second direction: the server's table is held against the game. A route may be both asked and
    // pushed, so the two checks stand side by side and not as alternatives.
    for (const auto& [name, route] : server.game.routes().all()) {
        // A new route on the server fails here until a step in one of the ask functions sends it.
        if (route.isAsked) {
            EXPECT_TRUE(asked.contains(name)) << name << " was never asked: it wants a line above";
        }
        // A route that has something to push needs a handler in the game, or the message would be
        // lost on arrival.
        if (!route.pushes.isNull()) {
            EXPECT_TRUE(known.contains(name)) << name << " is pushed to nobody";
        }
    }
}

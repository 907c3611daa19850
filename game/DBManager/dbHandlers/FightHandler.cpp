/*
 * Carries a fight through its exchange with the server: the fighters, the order of the cards, the
 * start, the records to play back and the result. Campaign requests go out from here, while for
 * other types the handlers of their features are called, and their answers come back in through
 * onSvrGetFighters and onSvrFightStart. What belongs to the player sits in one State, and the
 * Fight inside it is replaced for each battle. Sending a request starts a wait that update
 * measures, and FightRequestTimedOut tells the player of an answer that is late or refused.
 */
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICharmHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightFriendCardHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/TableManager/ConfigTableMgr.h"
#include "names/tables/DuplicationBattleDataBase.h"

#include <algorithm>
#include <deque>

namespace DB {

static constexpr std::uint8_t positions = 6;
// Means that no place was found. As it lies above the valid places 0 to 5, checkFriendFightCardPos
// can hand it straight to setMyCardFightPos, which ignores it.
static constexpr std::uint8_t noPosition = 255;
static constexpr float patience = 5; // seconds for an answer
static constexpr float longestSilence = 25; // seconds; then the line counts as cut

// Where each type of fight changes the order of the cards.
static constexpr const char* orderRoutes[] = {
    "fight.embattle",
    "escort.embattle",
    "fight.embattle",
    "arena.embattle",
    "dragon.embattle",
    "activity.activityChallengeEmbattle",
    "palace.embattle",
    "fight.embattle",
    "activity.teambattle_embattle",
    "activity.teambattle_hero_embattle",
};

class FightHandler : public IFightHandler {
public:
    int getFightType() const override { return state_.type; }
    void setFightType(int type) override
    {
        // orderRoutes is indexed by this value, so it must stay within the enum. A number outside
        // the range becomes CampaignFight. A new type of fight needs its route at the matching
        // index of that table, besides its cases in requestStartFight and requestFightResultCalc.
        state_.type = type >= CampaignFight && type <= WarFieldHeroFight ? type : CampaignFight;
    }
    void initFightData() override;
    bool isInFightState() const override { return state_.fight.isRunning; }
    void setInFightState(bool fighting) override { state_.fight.isRunning = fighting; }
    const std::string& getBattleId() const override { return state_.battleId; }
    void clearBattleId() override { state_.battleId.clear(); }

    void requestFighterInfo(unsigned char buy) override;
    bool onSvrGetFighters(unsigned code, Json::Value* answer) override;
    void requestChangeFightOrder(FightOrder& order) override;
    void requestStartFight(bool) override;
    bool onSvrFightStart(unsigned code, Json::Value* answer) override;
    void requestReliveCard(unsigned cardId) override { requestRelive(oneCard, cardId); }
    void requestReliveAllCard() override { requestRelive(allCards, 0); }
    void requestJumpOverFight() override;
    void requestFightResultCalc() override;
    bool isResultAwaited() const override { return requests().isAwaited(state_.fight.ending); }

    bool isBattleDataReady() const override { return state_.fight.isReady; }
    void setBattleDataIsReady(bool ready) override { state_.fight.isReady = ready; }
    BattleDataBase* getFirstBattle() override { return recordAt(0); }
    BattleDataBase* getNextBattle() override { return recordAt(1); }
    bool popBattleData(BattleDataBase* first) override;
    void clearBattleDataList() override;
    void getBattleWaveInfo(unsigned char* wave, unsigned char* waves) const override;
    // Wave 2 of 3 is not the end, wave 3 of 3 is. onSvrFightStart relies on this to decide whether
    // to ask for the result, so setBattleResult has to run first.
    bool isFightFinished() const override { return state_.fight.wave >= state_.fight.waves; }

    CardInfo* getMyFightCardInfoByFightPos(unsigned char position) override;
    unsigned char getMyCardFightPos(unsigned cardId) const override;
    void setMyCardFightPos(unsigned char position, unsigned cardId) override;
    const std::map<std::uint8_t, MyFightCardInfo>& getMyCardFightOrder() const override
    {
        return state_.lineUp;
    }
    void saveMyCardFightOrder(const FightOrder& order) override;
    void clearMyCardFightOrder() override { state_.lineUp.clear(); }
    unsigned char getMyCardEmptyFightPos() const override;
    unsigned char getFriendFightCardPos() const override;
    unsigned char checkFriendFightCardPos() override;
    void clearFightFriendCard() override { state_.lineUp.erase(getFriendFightCardPos()); }

    EnemyFightCardInfo* getEnemyCardInfoByFightPos(unsigned char position) override;
    void clearEnemyCardInfo() override { state_.enemies.clear(); }
    bool isCurWaveHaveBoss() const override
    {
        // Reads the flags that enemyOf set on the enemies now stored, so it changes from wave to
        // wave. isBossBattle asks the campaign table about the battle as a whole instead.
        return std::ranges::any_of(state_.enemies, [](const auto& enemy) { return enemy.second->boss; });
    }
    bool isBossBattle() override;

    bool getBattleResult() const override { return state_.fight.isWon; }
    bool getBattleResultSprite(std::string& file, int& index) override;
    FightResultPrize& getFightResultPrize() override { return state_.prize; }
    std::vector<stItemInfo>& getStItemInfo() override { return state_.fight.newItems; }

    void getFightSpeedInfo(unsigned char* speed, unsigned char* savedSpeed) const override;
    void setFightSpeed(unsigned char speed) override;
    bool getFightIsGo() const override { return state_.flags.isGo; }
    void setFightIsGo(bool isGo) override { state_.flags.isGo = isGo; }
    bool getIsLetGo() const override { return state_.flags.letGo; }
    void setIsLetGo(bool letGo) override { state_.flags.letGo = letGo; }
    bool getIsJump() const override { return state_.flags.jump; }
    void setIsJump(bool jump) override { state_.flags.jump = jump; }
    bool getIsCanTouch() const override { return state_.flags.canTouch; }
    void setIsCanTouch(bool canTouch) override { state_.flags.canTouch = canTouch; }

    Json::Value generateBattleData() override;
    void generateBattleRoundData(Json::Value& groups, int group);
    Json::Value generateFighterData() { return {}; }

private:
    enum Relive { oneCard = 1, allCards = 2 };

    void registerProtocalPair() override;
    // A fresh State resets each of its fields, so a field added there needs no further code.
    // isLineDown_ is kept outside, because it describes the connection and not the player.
    void reset() override { state_ = {}; }
    void onUnInit() override;
    void update(float seconds) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    bool onSvrEmBattle(unsigned code, Json::Value* answer);
    bool onSvrReliveCard(unsigned code, Json::Value* answer);
    bool onSvrJumpOverFight(unsigned code, Json::Value* answer);
    bool onSvrCampaignFighters(unsigned code, Json::Value* answer);
    bool onSvrFightResultCalc(unsigned code, Json::Value* answer);

    // A request of the feature that the fight belongs to.
    template <class Handler, class Request> void ask(Request Handler::*request) const
    {
        // The caller names only the method, and its class selects the handler to fetch. If that
        // handler is not there, nothing is sent, and a wait begun by awaitAnswer then simply runs
        // out.
        if (auto* handler = peer<Handler>())
            (handler->*request)();
    }
    Json::Value campaignBody() const;
    void requestRelive(Relive kind, unsigned cardId);
    void leaveFight();
    void awaitAnswer();
    bool refused(unsigned code);

    void setBattleResult(const Fields& answer);
    void parseBattleData(const Json::Value& groups);
    void parseCharmData(const Json::Value& charms);
    void parseFighterData(const Json::Value& enemies);
    void parseMyCardHpAndFightPos(const Json::Value& cards);
    BattleDataBase* recordAt(std::size_t index) const
    {
        // The queue keeps its reference and gives out a bare pointer, so take care with it once
        // the record is popped or the list cleared. Past the end the result is null: with one
        // record left, getNextBattle returns null.
        return index < state_.fight.records.size() ? state_.fight.records[index].get() : nullptr;
    }

    // initFightData replaces this whole, and setBattleResult takes the default number of waves
    // from a fresh one. With wave 1 of 3 a new Fight does not count as finished.
    struct Fight {
        bool isWon = false, isReady = false, isRunning = false;
        std::uint8_t wave = 1, waves = 3;
        unsigned ending = 0; // the request for the last wave, whose answer asks for the result
        // Held from the request to the answer, since onSvrEmBattle does not read the order from
        // what the server sends.
        FightOrder requestedOrder;
        std::deque<engine::RefPtr<BattleDataBase>> records;
        std::vector<stItemInfo> newItems;
    };
    struct Flags {
        bool letGo = false, isGo = false, jump = false, canTouch = false;
        std::uint8_t speed = 1;
    };
    // The line-up and the enemies lie outside Fight, so they outlive initFightData and stay until
    // new ones are stored or they are cleared.
    struct State {
        int type = CampaignFight;
        std::string battleId;
        Fight fight;
        Flags flags;
        bool isWaiting = false; // for an answer
        float waited = 0;
        unsigned refusal = 0; // the code that it came with
        // Null means that no request is pending. campaignBody builds an object, which never equals
        // null, so the next request then goes out without delay.
        Json::Value asked; // for a campaign's fighters, until they come
        float sinceAsked = 0;
        unsigned left = 0; // the last request of a fight that the player has left
        int askedRelive = 0;
        std::map<std::uint8_t, MyFightCardInfo> lineUp;
        std::map<std::uint8_t, engine::RefPtr<EnemyFightCardInfo>> enemies;
        FightResultPrize prize;
    };
    State state_; // all of the player's
    bool isLineDown_ = false; // until the server has accepted the player again
};

// One answer method serves all the routes for changing the order, whatever the type of fight.
// Because fight.embattle stands in orderRoutes three times, the loop registers that same pair more
// than once.
void FightHandler::registerProtocalPair()
{
    on("fight.getFighter", &FightHandler::onSvrCampaignFighters);
    on("fight.start", &FightHandler::onSvrFightStart);
    onSuccess("fight.end", 0);
    on("fight.recover", &FightHandler::onSvrReliveCard);
    on("fight.resultCalc", &FightHandler::onSvrFightResultCalc);
    on("fight.skip", &FightHandler::onSvrJumpOverFight);
    on("escort.holdEmbattle", &FightHandler::onSvrEmBattle);
    for (const char* route : orderRoutes)
        on(route, &FightHandler::onSvrEmBattle);
}

void FightHandler::onUnInit()
{
    clearBattleDataList();
    state_.battleId.clear();
}

// The waves of a campaign battle are known before it begins.
void FightHandler::initFightData()
{
    // Drops the records, the new items and the requested order of the last battle along with its
    // flags. The type has to be set before this is called, as it decides whether the campaign is
    // asked for the number of waves.
    state_.fight = {};
    state_.fight.waves = 1;
    state_.prize.init();
    auto* campaign = state_.type == CampaignFight ? peer<IDuplicationHandler>() : nullptr;
    if (!campaign)
        return;
    const ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
    // A battle with three fights gives waves = 3. If no list is found, the single wave set above
    // stands.
    if (const auto* fights =
            campaign->GetBattleFightList(battle.chapterId, battle.battleId, battle.difficulty))
        state_.fight.waves = static_cast<std::uint8_t>(fights->size());
}

// From the result screens: the same battle again, or the next one.
bool FightHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case NET::ConnectionBroken:
        // Other connections may break too, but only the game connection stops the clock in update.
        // The |= keeps an earlier break in force until PlayerAccepted.
        isLineDown_ |= engine::intOf(msg->obj1.get()) == NET::GameConnection;
        return false;
    case FightStopped:
        leaveFight();
        return false;
    case PlayerAccepted:
        isLineDown_ = false;
        return false;
    case FightAgain:
    case FightNextBattle:
        state_.type = CampaignFight;
        break;
    case FightNextWar:
        // For this type requestFighterInfo below only starts the wait, because the feature sends
        // its own request.
        state_.type = WarFieldFight;
        break;
    default:
        return false;
    }
    // The id must go before the request, because campaignBody copies it into the body. The empty
    // id also shows leaveFight that a new battle is being asked for.
    clearBattleId();
    initFightData();
    auto* campaign = peer<IDuplicationHandler>();
    requestFighterInfo(campaign && campaign->buysAttempt());
    return false;
}

// The next wave may be on its way, but so may be another battle, which has no id yet.
void FightHandler::leaveFight()
{
    // With an empty id the open request belongs to a battle just chosen. Marking it as left would
    // make onSvrCampaignFighters throw away the fighters the player is waiting for.
    if (state_.battleId.empty())
        return;
    // Requests are numbered in rising order, so one number marks all those sent so far. If the
    // last is 41, answers to 41 and below are dropped, and the answer to 42 is accepted.
    state_.left = requests().last();
    // Forgetting the pending body lets the same battle be asked for again at once. Otherwise
    // requestFighterInfo would hold it back for up to 25 seconds.
    state_.asked = {};
    state_.isWaiting = false;
}

// Waiting for answers

void FightHandler::awaitAnswer()
{
    // Starts the wait afresh, even if one is already running. Clearing the refusal makes a later
    // timeout report 0, which stands for silence and not for the code of an earlier request.
    state_.isWaiting = true;
    state_.waited = 0;
    state_.refusal = 0;
}

// What was refused is late at once.
bool FightHandler::refused(unsigned code)
{
    // Does not notify by itself but sets the wait to its limit. The next update, say of 0.02
    // seconds, brings it to 5.02, above the 5 allowed, and sends the code on. So refusals and late
    // answers reach the player by the same path.
    state_.isWaiting = true;
    state_.waited = patience;
    state_.refusal = code;
    return false;
}

// Nothing is late as long as the line is down.
void FightHandler::update(float seconds)
{
    // This clock runs on while the line is down, whereas waited falls back to 0. Once the player
    // is accepted again, an answer has its full 5 seconds, and a refusal that was still to be told
    // also waits that long.
    state_.sinceAsked += seconds;
    if (!state_.isWaiting || isLineDown_) {
        state_.waited = 0;
        return;
    }
    state_.waited += seconds;
    if (state_.waited <= patience)
        return;
    // Cleared before the notice, so that it is sent once for each wait, and so that a listener
    // which starts a new request does not have its wait switched off afterwards.
    state_.isWaiting = false;
    notify(FightRequestTimedOut, state_.refusal);
}

// The fighters

Json::Value FightHandler::campaignBody() const
{
    // Shared by the requests for the fighters, the start and the skip. For a new battle battleId
    // is still empty, and the first answer fills it in. Without the campaign handler only the two
    // ids are sent.
    Json::Value body;
    if (auto* campaign = peer<IDuplicationHandler>()) {
        const ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
        body["chapter"] = battle.chapterId;
        body["battle"] = battle.battleId;
        body["diff"] = static_cast<int>(battle.difficulty);
    }
    body["userId"] = selfId();
    body["battleId"] = state_.battleId;
    return body;
}

void FightHandler::requestFighterInfo(unsigned char buy)
{
    // Runs even when no request follows: a feature asks for itself, or the same campaign request
    // is still pending. In both cases an answer is expected, and the player should hear if it
    // fails to come.
    awaitAnswer();
    if (state_.type == EscortFight)
        return ask(&IEscortHandler::requestGetEscortFighter);
    if (state_.type != CampaignFight)
        return; // their features ask themselves
    Json::Value body = campaignBody();
    // Part of the body that is compared below, so changing from a plain try to a bought one counts
    // as a different request and is sent at once.
    body["buy"] = static_cast<int>(buy);
    // The answer to an impatient player may still come, and each fight is paid for.
    if (body == state_.asked && state_.sinceAsked < longestSilence)
        return;
    // Say the player tries again after 8 seconds with the same body: the check above returns, and
    // only the wait starts over. After 25 seconds, or with another battle, the request is sent and
    // remembered here.
    state_.asked = body;
    state_.sinceAsked = 0;
    insist("fight.getFighter", body);
}

// A feature that the player has left may have answered after he chose this battle.
bool FightHandler::onSvrCampaignFighters(unsigned code, Json::Value* answer)
{
    // A number of 0 is let through, as it cannot be compared with the requests left behind.
    const unsigned request = DBHandlerManager::getInstance()->answered().number;
    if (request != 0 && request <= state_.left)
        return true; // nobody is led back into a fight that he has left
    // Comes after the check above, because a late answer to an abandoned request must not wipe out
    // a newer one that is pending. A refusal clears it too, so that the player can try again at
    // once.
    state_.asked = {};
    if (code == 0)
        state_.type = CampaignFight;
    return onSvrGetFighters(code, answer);
}

bool FightHandler::onSvrGetFighters(unsigned code, Json::Value* answer)
{
    // Also the way in for the fighters of other features, through takeFighters. A success without
    // content counts as refused, and nothing stored so far is touched.
    if (code != 0 || !answer || answer->empty())
        return refused(code);
    state_.isWaiting = false;
    const Fields fields(answer);
    fields.read("battleId", state_.battleId);
    parseCharmData(fields.list("charm"));
    parseFighterData(fields.list("data"));
    parseMyCardHpAndFightPos(fields.list("self"));
    clearBattleDataList(); // of the last wave: the next one waits for its own
    // Everything is in place before the notice goes out, so listeners can read the enemies, the
    // line-up and the battle id right away.
    state_.fight.isRunning = true;
    state_.flags.canTouch = true;
    notify(FightersArrived);
    return true;
}

void FightHandler::parseCharmData(const Json::Value& charms)
{
    auto* battlefield = peer<ICharmHandler>();
    if (!battlefield)
        return;
    // The list is replaced even if the answer names no charms, so none of the last wave remain on
    // the field.
    battlefield->clearCharmList();
    for (const Json::Value& charm : charms)
        battlefield->addCharm(
            Fields(charm).get<unsigned char>("id"), Fields(charm).get<unsigned char>("cellIndex"));
}

static engine::RefPtr<EnemyFightCardInfo> enemyOf(const Json::Value& json)
{
    auto enemy = engine::make<EnemyFightCardInfo>();
    enemy->updateByJsonValue(json);
    const Fields fields(json);
    // The hit points serve as the maximum as well, until maxHp is read. With hp 80 and maxHp 100
    // the enemy enters with 80 of 100, and with hp alone it enters at 80 of 80.
    enemy->curHp = enemy->maxHp = fields.get<int>("hp");
    fields.read("maxHp", enemy->maxHp);
    enemy->boss = fields.get<int>("boss") > 0;
    return enemy;
}

void FightHandler::parseFighterData(const Json::Value& enemies)
{
    // An empty list leaves the known enemies standing. A filled one replaces them all, so a place
    // that is free in the new wave does not keep an enemy of the old.
    if (!enemies.empty())
        state_.enemies.clear();
    // Places from 6 up are passed over. If two entries name the same place, the later one wins.
    for (const Json::Value& enemy : enemies)
        if (const auto position = Fields(enemy).get<unsigned>("pos"); position < positions)
            state_.enemies[static_cast<std::uint8_t>(position)] = enemyOf(enemy);
}

void FightHandler::parseMyCardHpAndFightPos(const Json::Value& cards)
{
    // No cards means no news: the line-up stays as it is, where saving an empty order would clear
    // it.
    if (cards.empty())
        return;
    FightOrder order;
    std::map<std::uint8_t, unsigned> hitPoints;
    for (const Json::Value& card : cards) {
        const Fields fields(card);
        const int position = fields.get<int>("pos");
        if (position < 0)
            engine::log(engine::LogLevel::Error, "------服务器数据错误, 卡牌位置不能小于0 !!!!!!!");
        // Checked while still an int. Narrowed first, 256 would turn into place 0 and push out the
        // card there.
        if (position < 0 || position >= positions)
            continue;
        order[static_cast<std::uint8_t>(position)] = fields.get<unsigned>("id");
        hitPoints[static_cast<std::uint8_t>(position)] = fields.get<unsigned>("hp");
    }
    // The line-up has to be saved before the hit points are given out, because the loop below
    // finds each card through its place in it. Cards that were not accepted are found as null and
    // skipped.
    saveMyCardFightOrder(order);
    for (const auto& [position, hp] : hitPoints)
        if (CardInfo* card = getMyFightCardInfoByFightPos(position))
            card->curHp = hp;
}

EnemyFightCardInfo* FightHandler::getEnemyCardInfoByFightPos(unsigned char position)
{
    const auto enemy = state_.enemies.find(position);
    return enemy != state_.enemies.end() ? enemy->second.get() : nullptr;
}

bool FightHandler::isBossBattle()
{
    static constexpr int bossBattle = 2;
    auto* campaign = peer<IDuplicationHandler>();
    return campaign
        && DuplicationBattleDataBase::find(campaign->GetCurChallengeBattleInfo().battleId).type()
        == bossBattle;
}

// The own line-up

CardInfo* FightHandler::getMyFightCardInfoByFightPos(unsigned char position)
{
    const auto place = state_.lineUp.find(position);
    if (place == state_.lineUp.end() || place->second.cardId == 0)
        return nullptr;
    // The friend's card is not in the player's own collection, so it comes from the handler that
    // lent it.
    if (place->second.isFriend) {
        auto* lent = peer<IFightFriendCardHandler>();
        return lent ? lent->getFriendCardInfo() : nullptr;
    }
    auto* cards = peer<ICardInfoHandler>();
    CardInfo* card = cards ? cards->GetCardInfoByID(place->second.cardId) : nullptr;
    // A place whose card the player no longer has is freed here. This lookup can therefore change
    // the line-up, so do not call it while walking through state_.lineUp.
    if (!card)
        state_.lineUp.erase(place);
    return card;
}

unsigned char FightHandler::getMyCardFightPos(unsigned cardId) const
{
    const auto place = std::ranges::find_if(
        state_.lineUp, [cardId](const auto& each) { return each.second.cardId == cardId; });
    return place != state_.lineUp.end() ? place->first : noPosition;
}

void FightHandler::setMyCardFightPos(unsigned char position, unsigned cardId)
{
    auto* cards = peer<ICardInfoHandler>();
    auto* lent = peer<IFightFriendCardHandler>();
    if (!cards || !lent || position >= positions)
        return;
    // The player's own card goes first, then the friend's. An id that is neither leaves the place
    // as it was.
    if (cards->isFightCard(cardId))
        state_.lineUp[position] = { cardId, false };
    else if (cardId == lent->getFriendCardGuid())
        state_.lineUp[position] = { cardId, true };
}

void FightHandler::saveMyCardFightOrder(const FightOrder& order)
{
    // Cleared first, so the new order replaces the old one and is not merged with it. Without
    // either handler the line-up ends up empty.
    state_.lineUp.clear();
    auto* cards = peer<ICardInfoHandler>();
    auto* lent = peer<IFightFriendCardHandler>();
    if (!cards || !lent)
        return;
    const auto warn = [](const char* what) {
        engine::log(engine::LogLevel::Debug, "----------------------saveMyCardFightOrder%s", what);
    };
    for (const auto& [position, cardId] : order) {
        if (cardId == 0)
            continue;
        const bool isFriend = cardId == lent->getFriendCardGuid();
        if (!isFriend && !cards->GetCardInfoByID(cardId)) {
            warn("--pCardInfo == NULL");
            continue;
        }
        // This is only a warning. The card is still placed, unlike one that cannot be found at
        // all.
        if (!isFriend && !cards->isFightCard(cardId))
            warn("--isFightCard == false");
        state_.lineUp[position] = { cardId, isFriend };
    }
}

unsigned char FightHandler::getMyCardEmptyFightPos() const
{
    // Gives the lowest free place: with 0, 1 and 3 taken it is 2. A place that is stored with card
    // 0 counts as free.
    for (std::uint8_t position = 0; position < positions; ++position)
        if (const auto place = state_.lineUp.find(position);
            place == state_.lineUp.end() || place->second.cardId == 0)
            return position;
    return noPosition;
}

unsigned char FightHandler::getFriendFightCardPos() const
{
    const auto place =
        std::ranges::find_if(state_.lineUp, [](const auto& each) { return each.second.isFriend; });
    return place != state_.lineUp.end() ? place->first : noPosition;
}

unsigned char FightHandler::checkFriendFightCardPos()
{
    // The friend's old place must be freed before a free one is looked for. In a line-up of five
    // own cards and the friend's, no place would be found otherwise.
    clearFightFriendCard();
    auto* lent = peer<IFightFriendCardHandler>();
    if (!lent || lent->getFriendCardGuid() == 0)
        return noPosition;
    const unsigned char position = getMyCardEmptyFightPos();
    setMyCardFightPos(position, lent->getFriendCardGuid());
    return position;
}

void FightHandler::requestChangeFightOrder(FightOrder& order)
{
    // Remembered but not yet applied. If the server refuses, the line-up on show is still the one
    // it knows.
    state_.fight.requestedOrder = order;
    Json::Value cards(Json::arrayValue);
    // Empty places are left out of the request, so the server gets only the cards that stand
    // somewhere.
    for (const auto& [position, cardId] : order) {
        if (cardId == 0 || position >= positions)
            continue;
        Json::Value card;
        card["pos"] = static_cast<unsigned>(position);
        card["id"] = cardId;
        card["userId"] = selfId();
        cards.append(card);
    }
    awaitAnswer();
    query(orderRoutes[state_.type],
        { { "data", cards }, { "battleId", state_.battleId }, { "userId", selfId() } });
}

bool FightHandler::onSvrEmBattle(unsigned code, Json::Value*)
{
    if (code != 0)
        return refused(code);
    state_.isWaiting = false;
    // Taking the order out leaves an empty one behind, so it cannot be applied twice.
    saveMyCardFightOrder(std::exchange(state_.fight.requestedOrder, {}));
    notify(FightOrderChanged);
    return true;
}

// The fight

void FightHandler::requestStartFight(bool)
{
    state_.fight.isReady = false;
    // Leaves before awaitAnswer: no request goes out from here, so none can be late.
    if (state_.type == DragonCityFight)
        return; // the server starts it
    awaitAnswer();
    switch (state_.type) {
    case CampaignFight:
        // A skip chosen in the last fight must not carry over into this one.
        state_.flags.jump = false;
        return insist("fight.start", campaignBody());
    case EscortFight:
        return ask(&IEscortHandler::requestStartEscort);
    case InterceptFight:
        return ask(&IEscortHandler::requestStartIntercept);
    case ArenaFight:
        return ask(&IArenaHandler::requestStartFight);
    case HeroChallengeFight:
        return ask(&IActivityHandler::requestHeroChallengeStar);
    case AbyssFight:
        return ask(&IActivityHandler::requestAbyssUnderGroundFight);
    case WarFieldFight:
        return ask(&IActivityHandler::requestWarFieldStar);
    case WarFieldHeroFight:
        return ask(&IActivityHandler::requestWarFieldHeroStar);
    }
}

void FightHandler::setBattleResult(const Fields& answer)
{
    state_.fight.isWon = answer.get<int>("result") > 0;
    state_.fight.wave = answer.get<std::uint8_t>("curWave");
    // Back to the default of 3 before maxWave is read, so that the number from an earlier answer
    // does not remain when this one gives none.
    state_.fight.waves = Fight().waves;
    answer.read("maxWave", state_.fight.waves);
}

bool FightHandler::onSvrFightStart(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer || answer->empty())
        return refused(code);
    state_.isWaiting = false;
    const Fields fields(answer);
    setBattleResult(fields);
    fields.read("battleId", state_.battleId);
    // Clears the list and the ready flag, so the new records are not queued behind those of an
    // earlier wave.
    clearBattleDataList();
    parseBattleData(fields.list("data"));
    notify(BattleRecordsArrived);

    // The result is on its way while the last wave is played. The tutorial has fights without one.
    auto* guide = peer<IGuideHander>();
    // Campaign fights ask in any case, and requestFightResultCalc then reports the step of the
    // tutorial too. Other types ask only if no tutorial is under way.
    if (isFightFinished() && (state_.type == CampaignFight || !guide || !guide->getNewFlag()))
        requestFightResultCalc();
    return true;
}

static engine::RefPtr<BattleDataBase> recordOf(const Json::Value& json)
{
    engine::RefPtr<BattleDataBase> record;
    switch (const auto style = Fields(json).get<unsigned>("battleStyle"); BattleStyle(style)) {
    case BattleStyle::Move:
        record = engine::make<BattleMoveData>();
        break;
    case BattleStyle::Attack:
        record = engine::make<BattleAttackData>();
        break;
    default:
        engine::log(engine::LogLevel::Error,
            "FightHandler::parseBattleData() battleStyle = %d is invalid!!!!!!!", static_cast<int>(style));
        // The empty reference makes parseBattleData skip this record, while the others of the
        // group are still taken.
        return {};
    }
    record->parse(&json);
    return record;
}

void FightHandler::parseBattleData(const Json::Value& groups)
{
    for (const Json::Value& group : groups)
        for (const Json::Value& json : Fields(group).list("data"))
            if (const auto record = recordOf(json)) {
                // Flattens the groups into one queue and leaves the group's number on each record.
                // Group 1 with two records and group 2 with one give three records numbered 1, 1,
                // 2.
                record->gankNum = Fields(group).get<std::uint8_t>("groupId");
                state_.fight.records.push_back(record);
            }
}

void FightHandler::clearBattleDataList()
{
    state_.fight.isReady = false;
    state_.fight.records.clear();
}

bool FightHandler::popBattleData(BattleDataBase* first)
{
    // Only the record at the front can go, and the caller must name it. A second call with the
    // same pointer returns false, since another record has moved up, so none is lost unplayed.
    if (!first || first != getFirstBattle())
        return false;
    state_.fight.records.pop_front();
    return true;
}

void FightHandler::getBattleWaveInfo(unsigned char* wave, unsigned char* waves) const
{
    if (wave)
        *wave = state_.fight.wave;
    if (waves)
        *waves = state_.fight.waves;
}

void FightHandler::requestRelive(Relive kind, unsigned cardId)
{
    // Noted because onSvrReliveCard has to tell the two kinds apart and falls back on this when
    // the answer does not name one.
    state_.askedRelive = kind;
    insist("fight.recover",
        { { "battleId", state_.battleId }, { "type", static_cast<int>(kind) }, { "autoId", cardId },
            { "userId", selfId() } });
}

// The page tells the player of a refusal itself. A refusal need not say what was asked.
bool FightHandler::onSvrReliveCard(unsigned code, Json::Value* answer)
{
    const Fields fields(answer);
    const bool isDone = code == 0 && answer && !answer->empty();
    int kind = state_.askedRelive;
    fields.read("type", kind);
    if (kind == oneCard) {
        // The card's id goes along only on success. On a refusal the listener gets the code and a
        // null argument.
        notify(CardRelived, code, isDone ? Base::Argument(fields.get<unsigned>("autoId")) : nullptr);
        return true;
    }
    // Bringing back all cards turns the fight into a won one, and a refusal leaves the outcome as
    // it was.
    state_.fight.isWon |= isDone;
    notify(AllCardsRelived, code);
    return true;
}

void FightHandler::requestJumpOverFight()
{
    awaitAnswer();
    insist("fight.skip", campaignBody());
}

bool FightHandler::onSvrJumpOverFight(unsigned code, Json::Value* answer)
{
    setBattleResult(Fields(answer));
    if (code != 0 || !answer || answer->empty())
        return refused(code);
    state_.isWaiting = false;
    requestFightResultCalc();
    notify(FightSkipped);
    return true;
}

void FightHandler::getFightSpeedInfo(unsigned char* speed, unsigned char* savedSpeed) const
{
    if (speed)
        *speed = state_.flags.speed;
    if (savedSpeed)
        *savedSpeed = state_.flags.speed;
}

void FightHandler::setFightSpeed(unsigned char speed)
{
    static constexpr unsigned char fastest = 2;
    // Speeds up to 2 are kept, and a higher one falls back to the default: 3 becomes 1. Without
    // the player's handler the speed does not change.
    if (peer<IPlayerInfoHandler>())
        state_.flags.speed = speed <= fastest ? speed : Flags().speed;
}

// The result

void FightHandler::requestFightResultCalc()
{
    // When this is called from onSvrFightStart or onSvrJumpOverFight, the answer at hand belongs
    // to the request for the last wave. isResultAwaited later looks up that number.
    state_.fight.ending = DBHandlerManager::getInstance()->answered().number;
    switch (state_.type) {
    case CampaignFight:
        if (auto* guide = peer<IGuideHander>(); guide && guide->getNewFlag())
            guide->requestNoviceWizardStep(guide->onGetCurrentStep());
        return query("fight.resultCalc", { { "battleId", state_.battleId } });
    case EscortFight:
        return ask(&IEscortHandler::requestEscortCalcResult);
    case InterceptFight:
        return ask(&IEscortHandler::requestInterceptCalcuResult);
    case ArenaFight: {
        auto* arena = peer<IArenaHandler>();
        if (!arena)
            return;
        // The fight also changes the player's standing, so his own data and the list of opponents
        // are requested along with the result.
        arena->requestPvpResult();
        arena->requestMyArenaInfo();
        return arena->requestArenaChallengeList(false, false);
    }
    case HeroChallengeFight:
        return ask(&IActivityHandler::requestHeroChallengeResult);
    case AbyssFight:
        return ask(&IActivityHandler::requestAbyssUnderGroundResult);
    case WarFieldFight:
        return ask(&IActivityHandler::requestWarFieldResult);
    case WarFieldHeroFight:
        return ask(&IActivityHandler::requestWarFieldHeorResult);
    default:
        break;
    }
}

bool FightHandler::onSvrFightResultCalc(unsigned code, Json::Value* answer)
{
    if (!answer)
        return false;
    if (code != 0 || answer->empty()) {
        // The id is logged for tracing the fight. The prize is not touched and no
        // FightResultArrived follows.
        engine::log(engine::LogLevel::Error, "No result for the fight %s: %u", state_.battleId.c_str(), code);
        return true;
    }
    if (!readFightResult(answer, state_.prize))
        return false;
    if (auto* campaign = peer<IDuplicationHandler>()) {
        static constexpr unsigned char normalStories = 5;
        const auto& battles = campaign->getBattleGameData();
        const auto battle = battles.find(state_.prize.battleId);
        // The details are requested again only if the stars on record differ from the level just
        // reached. Repeating a battle with the same outcome saves that request.
        if (battle != battles.end() && battle->second.stars != state_.prize.level)
            campaign->onRequestDupScriptInfo(campaign->onGetOpenScriptDiff());
        // With the limit of 5, the number of tries left is refreshed from index 6 on.
        if (campaign->onGetOpenScriptIndex() > normalStories)
            campaign->onRefreshDupLeftNum(static_cast<unsigned char>(state_.prize.leftNum));
        campaign->onUpdateCurrentChallengeBattle(state_.fight.isWon, state_.prize.level, state_.prize.leftNum,
            state_.prize.ablePurchase, state_.prize.needCoin, Fields(answer).get<unsigned>("battleId"));
    }
    notify(FightResultArrived);
    return true;
}

static const char* bannerOf(int type)
{
    switch (type) {
    case EscortFight:
        return "EscortBattle";
    case InterceptFight:
        return "InterceptBattle";
    case ArenaFight:
    case WarFieldFight:
    case WarFieldHeroFight:
        return "PVPBattle";
    default:
        return "PVEBattle";
    }
}

bool FightHandler::getBattleResultSprite(std::string& file, int& index)
{
    // Joins the type and the outcome into a key: a lost arena fight gives "PVPBattleLose", a won
    // escort "EscortBattleWin".
    const std::string key = std::string(bannerOf(state_.type)) + (state_.fight.isWon ? "Win" : "Lose");
    return ConfigTableMgr::getSpriteConfigByKey(key.c_str(), file, index);
}

// A fight that no server is needed for

void FightHandler::generateBattleRoundData(Json::Value& groups, int group)
{
    // Builds a group in the shape that parseBattleData reads, a groupId and a data list. The
    // records are played in the order of these calls, so each side moves before it attacks.
    Json::Value& round = groups.append(Json::objectValue);
    round["groupId"] = group;
    BattleMoveData::createMoveData(round["data"].append(Json::objectValue));
    BattleAttackData::createAttackData(round["data"].append(Json::objectValue), false);
    BattleMoveData::createMonsterMoveData(round["data"].append(Json::objectValue));
    BattleAttackData::createMonsterAttackData(round["data"].append(Json::objectValue), false);
}

Json::Value FightHandler::generateBattleData()
{
    Json::Value battle;
    // Takes the outcome as it stands. The records made below have no influence on it.
    battle["result"] = state_.fight.isWon;
    battle["battleId"] = "test";
    generateBattleRoundData(battle["data"], 1);
    engine::log(engine::LogLevel::Debug, "a battle data is: %s", battle.toStyledString().c_str());
    return battle;
}

REGISTER_HANDLER(9, FightHandler)

} // namespace DB

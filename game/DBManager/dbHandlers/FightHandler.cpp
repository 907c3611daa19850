#include "engine/base/Scheduler.h"
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/Prizes.h"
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
#include "game/DBManager/interface/Notifications.h"
#include "game/NetManager/NetEvents.h"
#include "game/TableManager/ConfigTableMgr.h"

#include <algorithm>
#include <deque>

namespace DB {

static constexpr std::uint8_t positions = 6;
static constexpr std::uint8_t noPosition = 255;
static constexpr float patience = 5; // seconds for an answer, whatever the speed of the fight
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
    int getFightType() const override { return type_; }
    void setFightType(int type) override
    {
        type_ = type >= CampaignFight && type <= WarFieldHeroFight ? type : CampaignFight;
    }
    void initFightData() override;
    bool isInFightState() const override { return fight_.isRunning; }
    void setInFightState(bool fighting) override { fight_.isRunning = fighting; }
    const std::string& getBattleId() const override { return battleId_; }
    void clearBattleId() override { battleId_.clear(); }

    void requestFighterInfo(unsigned char buy) override;
    bool onSvrGetFighters(unsigned code, Json::Value* answer) override;
    void requestChangeFightOrder(FightOrder& order) override;
    void requestStartFight(bool) override;
    bool onSvrFightStart(unsigned code, Json::Value* answer) override;
    void requestReliveCard(unsigned cardId) override { requestRelive(oneCard, cardId); }
    void requestReliveAllCard() override { requestRelive(allCards, 0); }
    void requestJumpOverFight() override;
    void requestFightResultCalc() override;

    bool isBattleDataReady() const override { return fight_.isReady; }
    void setBattleDataIsReady(bool ready) override { fight_.isReady = ready; }
    BattleDataBase* getFirstBattle() override { return recordAt(0); }
    BattleDataBase* getNextBattle() override { return recordAt(1); }
    bool popBattleData(BattleDataBase* first) override;
    void clearBattleDataList() override;
    void getBattleWaveInfo(unsigned char* wave, unsigned char* waves) const override;
    bool isFightFinished() const override { return fight_.wave >= fight_.waves; }

    CardInfo* getMyFightCardInfoByFightPos(unsigned char position) override;
    unsigned char getMyCardFightPos(unsigned cardId) const override;
    void setMyCardFightPos(unsigned char position, unsigned cardId) override;
    const std::map<std::uint8_t, MyFightCardInfo>& getMyCardFightOrder() const override { return lineUp_; }
    void saveMyCardFightOrder(const FightOrder& order) override;
    void clearMyCardFightOrder() override { lineUp_.clear(); }
    unsigned char getMyCardEmptyFightPos() const override;
    unsigned char getFriendFightCardPos() const override;
    unsigned char checkFriendFightCardPos() override;
    void clearFightFriendCard() override { lineUp_.erase(getFriendFightCardPos()); }

    EnemyFightCardInfo* getEnemyCardInfoByFightPos(unsigned char position) override;
    void clearEnemyCardInfo() override { enemies_.clear(); }
    bool isCurWaveHaveBoss() const override
    {
        return std::ranges::any_of(enemies_, [](const auto& enemy) { return enemy.second->boss; });
    }
    bool isBossBattle() override;

    bool getBattleResult() const override { return fight_.isWon; }
    bool getBattleResultSprite(std::string& file, int& index) override;
    FightResultPrize& getFightResultPrize() override { return prize_; }
    std::vector<stItemInfo>& getStItemInfo() override { return fight_.newItems; }

    void getFightSpeedInfo(unsigned char* speed, unsigned char* savedSpeed) const override;
    void setFightSpeed(unsigned char speed) override;
    bool getFightIsGo() const override { return flags_.isGo; }
    void setFightIsGo(bool isGo) override { flags_.isGo = isGo; }
    bool getIsLetGo() const override { return flags_.letGo; }
    void setIsLetGo(bool letGo) override { flags_.letGo = letGo; }
    bool getIsJump() const override { return flags_.jump; }
    void setIsJump(bool jump) override { flags_.jump = jump; }
    bool getIsCanTouch() const override { return flags_.canTouch; }
    void setIsCanTouch(bool canTouch) override { flags_.canTouch = canTouch; }

    Json::Value generateBattleData() override;
    void generateBattleRoundData(Json::Value& groups, int group);
    Json::Value generateFighterData() { return {}; }

private:
    enum Relive { oneCard = 1, allCards = 2 };

    void registerProtocalPair() override;
    void reset() override;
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
        if (auto* handler = peer<Handler>())
            (handler->*request)();
    }
    Json::Value campaignBody() const;
    void requestRelive(Relive kind, unsigned cardId);
    void awaitAnswer();
    bool refused();

    void setBattleResult(const Fields& answer);
    void parseBattleData(const Json::Value& groups);
    void parseCharmData(const Json::Value& charms);
    void parseFighterData(const Json::Value& enemies);
    void parseMyCardHpAndFightPos(const Json::Value& cards);
    BattleDataBase* recordAt(std::size_t index) const
    {
        return index < fight_.records.size() ? fight_.records[index].get() : nullptr;
    }

    int type_ = CampaignFight;
    std::string battleId_;
    struct Fight {
        bool isWon = false, isReady = false, isRunning = false;
        std::uint8_t wave = 1, waves = 3;
        FightOrder requestedOrder;
        std::deque<engine::RefPtr<BattleDataBase>> records;
        std::vector<stItemInfo> newItems;
    };
    Fight fight_;
    struct Flags {
        bool letGo = false, isGo = false, jump = false, canTouch = false;
        std::uint8_t speed = 1;
    };
    Flags flags_;
    bool isWaiting_ = false; // for an answer
    bool isLineDown_ = false;
    float waited_ = 0;
    Json::Value asked_; // for a campaign's fighters, until they come
    float sinceAsked_ = 0;
    bool isLeft_ = false; // a fight whose next fighters may still come
    int askedRelive_ = 0;
    std::map<std::uint8_t, MyFightCardInfo> lineUp_;
    std::map<std::uint8_t, engine::RefPtr<EnemyFightCardInfo>> enemies_;
    FightResultPrize prize_;
};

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

void FightHandler::reset()
{
    type_ = CampaignFight;
    battleId_.clear();
    fight_ = {};
    flags_ = {};
    isWaiting_ = false;
    waited_ = 0;
    asked_ = {};
    isLeft_ = false;
    prize_.init();
}

void FightHandler::onUnInit()
{
    clearBattleDataList();
    battleId_.clear();
}

// The waves of a campaign battle are known before it begins.
void FightHandler::initFightData()
{
    fight_ = {};
    fight_.waves = 1;
    prize_.init();
    auto* campaign = type_ == CampaignFight ? peer<IDuplicationHandler>() : nullptr;
    if (!campaign)
        return;
    const ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
    if (const auto* fights =
            campaign->GetBattleFightList(battle.chapterId, battle.battleId, battle.difficulty))
        fight_.waves = static_cast<std::uint8_t>(fights->size());
}

// From the result screens: the same battle again, or the next one.
bool FightHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    const auto isOfGame = [msg] { return engine::intOf(msg->obj1.get()) == NET::GameConnection; };
    switch (msg->id) {
    case NET::ConnectionBroken:
        if (isOfGame()) {
            isLineDown_ = true;
            isLeft_ = false;
            asked_ = {};
        }
        return false;
    case FightStopped: // the next wave may be on its way
        isLeft_ = !asked_.empty();
        isWaiting_ = false;
        asked_ = {};
        return false;
    case NET::ConnectionUp:
    case NET::ConnectionUpAgain:
        isLineDown_ &= !isOfGame();
        return false;
    case FightAgain:
    case FightNextBattle:
        type_ = CampaignFight;
        break;
    case FightNextWar:
        type_ = WarFieldFight;
        break;
    default:
        return false;
    }
    clearBattleId();
    initFightData();
    auto* campaign = peer<IDuplicationHandler>();
    requestFighterInfo(campaign && campaign->buysAttempt());
    return false;
}

// Waiting for answers

void FightHandler::awaitAnswer()
{
    isWaiting_ = true;
    waited_ = 0;
}

// What was refused is late at once.
bool FightHandler::refused()
{
    isWaiting_ = true;
    waited_ = patience * engine::scheduler().timeScale();
    return false;
}

// Nothing is late as long as the line is down.
void FightHandler::update(float seconds)
{
    sinceAsked_ += seconds;
    if (!isWaiting_ || isLineDown_) {
        waited_ = 0;
        return;
    }
    waited_ += seconds;
    if (waited_ <= patience * engine::scheduler().timeScale())
        return;
    isWaiting_ = false;
    notify(FightRequestTimedOut);
}

// The fighters

Json::Value FightHandler::campaignBody() const
{
    Json::Value body;
    if (auto* campaign = peer<IDuplicationHandler>()) {
        const ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
        body["chapter"] = battle.chapterId;
        body["battle"] = battle.battleId;
        body["diff"] = static_cast<int>(battle.difficulty);
    }
    body["userId"] = selfId();
    body["battleId"] = battleId_;
    return body;
}

void FightHandler::requestFighterInfo(unsigned char buy)
{
    awaitAnswer();
    if (type_ == EscortFight)
        return ask(&IEscortHandler::requestGetEscortFighter);
    if (type_ != CampaignFight)
        return; // their features ask themselves
    Json::Value body = campaignBody();
    body["buy"] = static_cast<int>(buy);
    // The answer to an impatient player may still come, and each fight is paid for.
    if (body == asked_ && sinceAsked_ < longestSilence)
        return;
    asked_ = body;
    sinceAsked_ = 0;
    request("fight.getFighter", body);
}

// A feature that the player has left may have answered after he chose this battle.
bool FightHandler::onSvrCampaignFighters(unsigned code, Json::Value* answer)
{
    if (std::exchange(isLeft_, false))
        return true; // nobody is led back into a fight that he has left
    asked_ = {};
    if (code == 0)
        type_ = CampaignFight;
    return onSvrGetFighters(code, answer);
}

bool FightHandler::onSvrGetFighters(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer || answer->empty())
        return refused();
    isWaiting_ = false;
    const Fields fields(answer);
    fields.read("battleId", battleId_);
    parseCharmData(fields.list("charm"));
    parseFighterData(fields.list("data"));
    parseMyCardHpAndFightPos(fields.list("self"));
    clearBattleDataList(); // of the last wave: the next one waits for its own
    fight_.isRunning = true;
    flags_.canTouch = true;
    notify(FightersArrived);
    return true;
}

void FightHandler::parseCharmData(const Json::Value& charms)
{
    auto* battlefield = peer<ICharmHandler>();
    if (!battlefield)
        return;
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
    enemy->curHp = enemy->maxHp = fields.get<int>("hp");
    fields.read("maxHp", enemy->maxHp);
    enemy->boss = fields.get<int>("boss") > 0;
    return enemy;
}

void FightHandler::parseFighterData(const Json::Value& enemies)
{
    if (!enemies.empty())
        enemies_.clear();
    for (const Json::Value& enemy : enemies)
        if (const auto position = Fields(enemy).get<unsigned>("pos"); position < positions)
            enemies_[static_cast<std::uint8_t>(position)] = enemyOf(enemy);
}

void FightHandler::parseMyCardHpAndFightPos(const Json::Value& cards)
{
    if (cards.empty())
        return;
    FightOrder order;
    std::map<std::uint8_t, unsigned> hitPoints;
    for (const Json::Value& card : cards) {
        const Fields fields(card);
        const int position = fields.get<int>("pos");
        if (position < 0)
            engine::log(engine::LogLevel::Error, "------服务器数据错误, 卡牌位置不能小于0 !!!!!!!");
        if (position < 0 || position >= positions)
            continue;
        order[static_cast<std::uint8_t>(position)] = fields.get<unsigned>("id");
        hitPoints[static_cast<std::uint8_t>(position)] = fields.get<unsigned>("hp");
    }
    saveMyCardFightOrder(order);
    for (const auto& [position, hp] : hitPoints)
        if (CardInfo* card = getMyFightCardInfoByFightPos(position))
            card->curHp = hp;
}

EnemyFightCardInfo* FightHandler::getEnemyCardInfoByFightPos(unsigned char position)
{
    const auto enemy = enemies_.find(position);
    return enemy != enemies_.end() ? enemy->second.get() : nullptr;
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
    const auto place = lineUp_.find(position);
    if (place == lineUp_.end() || place->second.cardId == 0)
        return nullptr;
    if (place->second.isFriend) {
        auto* lent = peer<IFightFriendCardHandler>();
        return lent ? lent->getFriendCardInfo() : nullptr;
    }
    auto* cards = peer<ICardInfoHandler>();
    CardInfo* card = cards ? cards->GetCardInfoByID(place->second.cardId) : nullptr;
    if (!card)
        lineUp_.erase(place);
    return card;
}

unsigned char FightHandler::getMyCardFightPos(unsigned cardId) const
{
    const auto place =
        std::ranges::find_if(lineUp_, [cardId](const auto& each) { return each.second.cardId == cardId; });
    return place != lineUp_.end() ? place->first : noPosition;
}

void FightHandler::setMyCardFightPos(unsigned char position, unsigned cardId)
{
    auto* cards = peer<ICardInfoHandler>();
    auto* lent = peer<IFightFriendCardHandler>();
    if (!cards || !lent || position >= positions)
        return;
    if (cards->isFightCard(cardId))
        lineUp_[position] = { cardId, false };
    else if (cardId == lent->getFriendCardGuid())
        lineUp_[position] = { cardId, true };
}

void FightHandler::saveMyCardFightOrder(const FightOrder& order)
{
    lineUp_.clear();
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
        if (!isFriend && !cards->isFightCard(cardId))
            warn("--isFightCard == false");
        lineUp_[position] = { cardId, isFriend };
    }
}

unsigned char FightHandler::getMyCardEmptyFightPos() const
{
    for (std::uint8_t position = 0; position < positions; ++position)
        if (const auto place = lineUp_.find(position); place == lineUp_.end() || place->second.cardId == 0)
            return position;
    return noPosition;
}

unsigned char FightHandler::getFriendFightCardPos() const
{
    const auto place = std::ranges::find_if(lineUp_, [](const auto& each) { return each.second.isFriend; });
    return place != lineUp_.end() ? place->first : noPosition;
}

unsigned char FightHandler::checkFriendFightCardPos()
{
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
    fight_.requestedOrder = order;
    Json::Value cards(Json::arrayValue);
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
    query(orderRoutes[type_], { { "data", cards }, { "battleId", battleId_ }, { "userId", selfId() } });
}

bool FightHandler::onSvrEmBattle(unsigned code, Json::Value*)
{
    if (code != 0)
        return refused();
    isWaiting_ = false;
    saveMyCardFightOrder(std::exchange(fight_.requestedOrder, {}));
    notify(FightOrderChanged);
    return true;
}

// The fight

void FightHandler::requestStartFight(bool)
{
    fight_.isReady = false;
    if (type_ == DragonCityFight)
        return; // the server starts it
    awaitAnswer();
    switch (type_) {
    case CampaignFight:
        flags_.jump = false;
        return request("fight.start", campaignBody());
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
    fight_.isWon = answer.get<int>("result") > 0;
    fight_.wave = answer.get<std::uint8_t>("curWave");
    fight_.waves = Fight().waves;
    answer.read("maxWave", fight_.waves);
}

bool FightHandler::onSvrFightStart(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer || answer->empty())
        return refused();
    isWaiting_ = false;
    const Fields fields(answer);
    setBattleResult(fields);
    fields.read("battleId", battleId_);
    clearBattleDataList();
    parseBattleData(fields.list("data"));
    notify(BattleRecordsArrived);

    // The result is on its way while the last wave is played. The tutorial has fights without one.
    auto* guide = peer<IGuideHander>();
    if (isFightFinished() && (type_ == CampaignFight || !guide || !guide->getNewFlag()))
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
                record->gankNum = Fields(group).get<std::uint8_t>("groupId");
                fight_.records.push_back(record);
            }
}

void FightHandler::clearBattleDataList()
{
    fight_.isReady = false;
    fight_.records.clear();
}

bool FightHandler::popBattleData(BattleDataBase* first)
{
    if (!first || first != getFirstBattle())
        return false;
    fight_.records.pop_front();
    return true;
}

void FightHandler::getBattleWaveInfo(unsigned char* wave, unsigned char* waves) const
{
    if (wave)
        *wave = fight_.wave;
    if (waves)
        *waves = fight_.waves;
}

void FightHandler::requestRelive(Relive kind, unsigned cardId)
{
    askedRelive_ = kind;
    request("fight.recover",
        { { "battleId", battleId_ }, { "type", static_cast<int>(kind) }, { "autoId", cardId },
            { "userId", selfId() } });
}

// The page tells the player of a refusal itself. A refusal need not say what was asked.
bool FightHandler::onSvrReliveCard(unsigned code, Json::Value* answer)
{
    const Fields fields(answer);
    const bool isDone = code == 0 && answer && !answer->empty();
    int kind = askedRelive_;
    fields.read("type", kind);
    if (kind == oneCard) {
        notify(CardRelived, code, isDone ? Base::Argument(fields.get<unsigned>("autoId")) : nullptr);
        return true;
    }
    fight_.isWon |= isDone;
    notify(AllCardsRelived, code);
    return true;
}

void FightHandler::requestJumpOverFight()
{
    awaitAnswer();
    request("fight.skip", campaignBody());
}

bool FightHandler::onSvrJumpOverFight(unsigned code, Json::Value* answer)
{
    setBattleResult(Fields(answer));
    if (code != 0 || !answer || answer->empty())
        return refused();
    isWaiting_ = false;
    requestFightResultCalc();
    notify(FightSkipped);
    return true;
}

void FightHandler::getFightSpeedInfo(unsigned char* speed, unsigned char* savedSpeed) const
{
    if (speed)
        *speed = flags_.speed;
    if (savedSpeed)
        *savedSpeed = flags_.speed;
}

void FightHandler::setFightSpeed(unsigned char speed)
{
    static constexpr unsigned char fastest = 2;
    if (peer<IPlayerInfoHandler>())
        flags_.speed = speed <= fastest ? speed : Flags().speed;
}

// The result

void FightHandler::requestFightResultCalc()
{
    switch (type_) {
    case CampaignFight:
        if (auto* guide = peer<IGuideHander>(); guide && guide->getNewFlag())
            guide->requestNoviceWizardStep(guide->onGetCurrentStep());
        return query("fight.resultCalc", { { "battleId", battleId_ } });
    case EscortFight:
        return ask(&IEscortHandler::requestEscortCalcResult);
    case InterceptFight:
        return ask(&IEscortHandler::requestInterceptCalcuResult);
    case ArenaFight: {
        auto* arena = peer<IArenaHandler>();
        if (!arena)
            return;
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
        engine::log(engine::LogLevel::Error, "No result for the fight %s: %u", battleId_.c_str(), code);
        return true;
    }
    if (!readFightResult(answer, prize_))
        return false;
    if (auto* campaign = peer<IDuplicationHandler>()) {
        static constexpr unsigned char normalStories = 5;
        const auto& battles = campaign->getBattleGameData();
        const auto battle = battles.find(prize_.battleId);
        if (battle != battles.end() && battle->second.stars != prize_.level)
            campaign->onRequestDupScriptInfo(campaign->onGetOpenScriptDiff());
        if (campaign->onGetOpenScriptIndex() > normalStories)
            campaign->onRefreshDupLeftNum(static_cast<unsigned char>(prize_.leftNum));
        campaign->onUpdateCurrentChallengeBattle(fight_.isWon, prize_.level, prize_.leftNum,
            prize_.ablePurchase, prize_.needCoin, Fields(answer).get<unsigned>("battleId"));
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
    const std::string key = std::string(bannerOf(type_)) + (fight_.isWon ? "Win" : "Lose");
    return ConfigTableMgr::getSpriteConfigByKey(key.c_str(), file, index);
}

// A fight that no server is needed for

void FightHandler::generateBattleRoundData(Json::Value& groups, int group)
{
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
    battle["result"] = fight_.isWon;
    battle["battleId"] = "test";
    generateBattleRoundData(battle["data"], 1);
    engine::log(engine::LogLevel::Debug, "a battle data is: %s", battle.toStyledString().c_str());
    return battle;
}

REGISTER_HANDLER(9, FightHandler)

} // namespace DB

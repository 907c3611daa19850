/*
 * Sends the arena's requests to the server and keeps the answers for the screens to read. A
 * request method only sends; the answer comes later, under the same action name, to the onSvr
 * method bound in registerProtocalPair, which takes it in and tells the screens with notify, and
 * they then read the getters. Opponents live in one map by user id, and the list on offer holds
 * only ids into it, so an answer about one opponent also updates the list. Guards, the master and
 * the player's own ranks are written to the PlayerInfo of the player handler instead. The shop
 * joins rows of a local table with purchase counts from the server.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/FightRoad.h"
#include "game/DBManager/dbHandlers/LostPrizes.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/base/EntryAt.h"
#include "game/base/Random.h"
#include "names/tables/ArenaMallDataBase.h"
#include "names/texts/Offer.h"

#include <algorithm>
#include <map>

namespace DB {

// Getters that return pointers or references point into the containers below. A new history or
// ranking replaces its whole vector, so a pointer to an entry must not be held across an answer.
// Entries of adversaries_ keep their address through updates, because a map does not move its
// nodes, and go only at reset.
class ArenaHandler : public IArenaHandler {
public:
    void requestMyArenaInfo() const override { query("arena.myInfo"); }
    void requestArenaChallengeList(bool refresh, bool showSpinner) override;
    bool hasArenaData() const override { return hasArenaData_; }
    void setHasArenaData() override { hasArenaData_ = true; }
    unsigned getLeftNum() const override { return challengesLeft_; }
    unsigned getRecommendAdversaryCount() const override { return static_cast<unsigned>(offered_.size()); }
    const ArenaAdversary* getAdversaryByIndex(unsigned index) const override;
    ArenaAdversary* getArenaPlayerByGuid(unsigned userId) override;
    void requestAdversaryInfo(unsigned userId) const override
    {
        query("arena.recOne", { { "userId", userId } });
    }
    void generateTestData() override;

    unsigned getPvpGuid() const override { return opponent_; }
    void setPvpGuid(unsigned userId) override { opponent_ = userId; }
    void requestFighterInfo(unsigned defender, bool revenge) const override
    {
        // The flag travels as the number 0 or 1.
        insist("arena.getFighter", { { "defenser", defender }, { "revenge", static_cast<int>(revenge) } });
    }
    void requestStartFight() const override { insist("arena.start"); }
    void requestPvpResult() const override
    {
        query("arena.resultCalc", { { "battleId", currentBattleId() } });
    }
    // There is one result object: the next start empties it and the next result overwrites it,
    // under any reference a caller has kept.
    PVPResult& getPVPResult() override { return result_; }

    void requestDefenseHistory() const override { query("arena.history"); }
    unsigned getAttackerCount() const override { return static_cast<unsigned>(attackers_.size()); }
    const ArenaAttacker* getAttackerByIndex(unsigned index) const override
    {
        return Base::entryAt(attackers_, index);
    }
    // Only the front entry is compared, which is enough because the newest attack comes first.
    // With attack 7 seen and a history that begins with 9 this is true, until markAttackersSeen
    // stores 9. An empty history is never new and leaves the mark as it was.
    bool hasNewAttacker() const override
    {
        return !attackers_.empty() && attackers_.front().getBattleId() != seenAttack_;
    }
    void markAttackersSeen() override
    {
        if (!attackers_.empty())
            seenAttack_ = attackers_.front().getBattleId();
    }
    const std::vector<sysFightMsg>& getsysFightMsg() const override { return news_; }
    bool getBattleNewMsg() const override { return hasNews_; }
    void setBattleNewMsg(bool isNew) override { hasNews_ = isNew; }

    void requestArenaRankingList() const override { query("arena.ranks"); }
    unsigned getArenaRankingListCount() const override { return static_cast<unsigned>(ranking_.size()); }
    const ArenaRankPlayer* getArenaRankPlayerByIndex(unsigned index) const override
    {
        return Base::entryAt(ranking_, index);
    }
    void requestHeroRankingList() const override { query("arena.heroRanks"); }
    unsigned getHeroRankingListCount() const override { return static_cast<unsigned>(heroRanking_.size()); }
    const ArenaHeroRankPlayer* getHeroRankPlayerByIndex(unsigned index) const override
    {
        return Base::entryAt(heroRanking_, index);
    }
    void requestRankEquipList() const override { query("arena.awardInfo"); }
    const std::vector<ArenaRankEquipList>& getRankEquipList() const override { return awards_; }
    void requestAwardEquip(unsigned char awardId) const override
    {
        request("arena.getAwardInfo", { { "genId", static_cast<int>(awardId) } });
    }

    void requestMyGuards() const override { query("arena.mySlave"); }
    void requestMyMaster() const override { query("arena.myMaster"); }
    void requestRemoveGuard(unsigned guard) override { request("arena.release", { { "slaveId", guard } }); }
    void requestDetachGuard(unsigned guard) override { request("arena.dispatch", { { "slaveId", guard } }); }
    void requestHarvest(unsigned guard) override { request("arena.harvest", { { "slaveId", guard } }); }
    void requestFlauntNotice(unsigned char kind) override
    {
        request("arena.notice", { { "id", static_cast<int>(kind) } });
    }

    // This and requestGetPay share one action and differ in "operate" alone. The answer carries
    // the same field, by which onSvrPay tells them apart.
    void requestSlefPayInfo() const override { query("arena.generalClub", { { "operate", look } }); }
    void requestGetPay() const override { request("arena.generalClub", { { "operate", take } }); }
    bool getIsAward() const override { return hasAward_; }
    unsigned getSalary() const override { return salary_; }
    void requestDragonName() const override { query("arena.generalInfo"); }
    unsigned char getSex() const override { return leader_.sex; }
    void setSex(unsigned char sex) override { leader_.sex = sex; }
    std::string getNickName() const override { return leader_.name; }
    void setNickName(const std::string& name) override { leader_.name = name; }

    void onSplitArenaShopItems() override;
    void onRequestArenaShopItemsBuyNums() override;
    // The three counts are 0 until onSplitArenaShopItems has filled the shelves, so that has to be
    // called first.
    unsigned short onGetShopEquipNums() const override { return countOf(shelves_[equipShelf]); }
    unsigned short onGetShopFormualNums() const override { return countOf(shelves_[formulaShelf]); }
    unsigned short onGetShopSpecialItemNums() const override { return countOf(shelves_[itemShelf]); }
    const ArenaShopData* onGetEquipDataByIndex(unsigned short index) const override
    {
        return Base::entryAt(shelves_[equipShelf], index);
    }
    const ArenaShopData* onGetFormulaDataByIndex(unsigned short index) const override
    {
        return Base::entryAt(shelves_[formulaShelf], index);
    }
    const ArenaShopData* onGetSpecialItemDataByIndex(unsigned short index) const override
    {
        return Base::entryAt(shelves_[itemShelf], index);
    }
    int onGetItemPrice(const ArenaShopData& item) const override;
    void onReuestBuyShopItem(unsigned shopId) override
    {
        request("arena.mall_get", { { "mall_id", shopId } });
    }

    void requestGetReWardSubCript() const override { query("arena.awardgainInfo"); }
    void setArenaSubcript(const Json::Value* badges) override;
    bool getRewardtype1() const override { return badges_.reward1; }
    void setRewardtype1(bool waits) override { badges_.reward1 = waits; }
    bool getRewardtype2() const override { return badges_.reward2; }
    void setRewardtype2(bool waits) override { badges_.reward2 = waits; }
    bool getRewardtype3() const override { return badges_.reward3; }
    void setRewardtype3(bool waits) override { badges_.reward3 = waits; }
    bool getMilitarySub() const override { return badges_.military; }
    void setMilitarySub(bool show) override { badges_.military = show; }
    bool getBattleReportSub() const override { return badges_.battleReport; }
    void setBattleReportSub(bool show) override { badges_.battleReport = show; }

private:
    // These values are sent to the server and compared with its answers, so they cannot be
    // renumbered here alone.
    enum PayOperation { look = 1, take = 2 };
    // The order follows the type column of the shop table, which starts at 1: type 1 is
    // equipShelf, type 3 is itemShelf. shelfCount is the size of the array and the bound for valid
    // types.
    enum Shelf { equipShelf, formulaShelf, itemShelf, shelfCount };
    using Goods = std::vector<ArenaShopData>;

    void registerProtocalPair() override;
    void reset() override;
    // The news of an attack may be lost, and the answer to a purchase.
    void askAnew() override
    {
        // The stored data stays readable; only the flags fall. With hasAskedBought_ down, the next
        // onRequestArenaShopItemsBuyNums sends its query again instead of returning at once.
        hasArenaData_ = hasAskedBought_ = false;
        // A history that was loaded is fetched again, while an empty one is left until somebody
        // asks for it.
        if (!attackers_.empty())
            requestDefenseHistory();
        tellOfLostPrize("arena.mall_get", Texts::OfferAnswerLost);
    }
    // Null when the player handler is not there. The onSvr methods test this together with the
    // code, before they store anything.
    PlayerInfo* player() const
    {
        auto* handler = peer<IPlayerInfoHandler>();
        return handler ? handler->GetPlayerInfo() : nullptr;
    }
    static unsigned short countOf(const Goods& goods) { return static_cast<unsigned short>(goods.size()); }

    bool onSvrRecommend(unsigned code, Json::Value* answer);
    bool onSvrAdversary(unsigned code, Json::Value* answer);
    bool onSvrMyInfo(unsigned code, Json::Value* answer);
    bool onSvrRanking(unsigned code, Json::Value* answer);
    bool onSvrHeroRanking(unsigned code, Json::Value* answer);
    bool onSvrFighters(unsigned code, Json::Value* answer) { return takeFighters(ArenaFight, code, answer); }
    // Its result may be late, and that of the last fight is not shown for it.
    bool onSvrStart(unsigned code, Json::Value* answer)
    {
        // Emptied before the code is looked at, so a refused start clears the old result too.
        result_ = {};
        return takeFightStart(code, answer);
    }
    bool onSvrResult(unsigned code, Json::Value* answer);
    bool onSvrGuards(unsigned code, Json::Value* answer);
    bool onSvrMaster(unsigned code, Json::Value* answer);
    bool onSvrRelease(unsigned code, Json::Value* answer);
    bool onSvrHarvest(unsigned code, Json::Value* answer);
    bool onSvrDispatch(unsigned code, Json::Value* answer);
    bool onSvrGuardChanged(unsigned code, Json::Value* answer);
    bool onSvrPay(unsigned code, Json::Value* answer);
    bool onSvrHistory(unsigned code, Json::Value* answer);
    bool onSvrRevenge(unsigned code, Json::Value* answer);
    bool onSvrLeader(unsigned code, Json::Value* answer);
    bool onSvrAwards(unsigned code, Json::Value* answer);
    bool onSvrAwardTaken(unsigned code, Json::Value* answer);
    bool onSvrFightNews(unsigned code, Json::Value* answer);
    bool onSvrShopCounts(unsigned code, Json::Value* answer);
    bool onSvrBuyShopItem(unsigned code, Json::Value* answer);
    bool onSvrBadges(unsigned code, Json::Value* answer);
    bool onSvrNewBattleSub(unsigned code, Json::Value* answer);

    unsigned updateAdversary(const Json::Value& json);
    void praseHarvest(const Fields& gains) const;

    // Also decides whether news of an attack reloads the opponents, see onSvrNewBattleSub.
    bool hasArenaData_ = false;
    unsigned challengesLeft_ = 0;
    // A new list of offers does not empty this map, so someone offered earlier can still be found
    // by id.
    std::map<unsigned, ArenaAdversary> adversaries_;
    std::vector<unsigned> offered_; // ids of adversaries, in the server's order
    // Kept for the callers only: requestFighterInfo takes its opponent as an argument and does not
    // look here.
    unsigned opponent_ = 0;
    PVPResult result_;

    std::vector<ArenaRankPlayer> ranking_;
    std::vector<ArenaHeroRankPlayer> heroRanking_;
    std::vector<ArenaRankEquipList> awards_;
    std::vector<ArenaAttacker> attackers_; // the newest first
    // Battle id of the newest attack already looked at. It outlives a reload of the history, so
    // that the new front entry can be compared with it.
    unsigned long long seenAttack_ = 0;
    std::vector<sysFightMsg> news_;
    bool hasNews_ = false;

    bool hasAward_ = false;
    unsigned salary_ = 0;
    struct Leader {
        unsigned char sex = 0;
        std::string name;
    };
    Leader leader_;
    // The three reward flags are read in setArenaSubcript, the other two in onSvrBadges. News of
    // an attack touches battleReport alone. Each can also be set by a screen.
    struct Badges {
        bool reward1 = false, reward2 = false, reward3 = false, military = false, battleReport = false;
    };
    Badges badges_;

    Goods shelves_[shelfCount];
    // A missing entry means that the count is unknown, not that it is 0; the price and the
    // purchase both rely on this.
    std::map<unsigned, unsigned> bought_; // how often, by shop id
    bool hasAskedBought_ = false;
};

// Each name must match the one that the request method sends, or its answer finds no method here.
// Nothing in this class asks for arena.syncMission, arena.revenge, arena.fightInfo or
// arena.underAttack, so their methods cannot count on a request made just before.
void ArenaHandler::registerProtocalPair()
{
    on("arena.recommend", &ArenaHandler::onSvrRecommend);
    on("arena.recOne", &ArenaHandler::onSvrAdversary);
    on("arena.myInfo", &ArenaHandler::onSvrMyInfo);
    on("arena.ranks", &ArenaHandler::onSvrRanking);
    on("arena.heroRanks", &ArenaHandler::onSvrHeroRanking);
    on("arena.getFighter", &ArenaHandler::onSvrFighters);
    on("arena.start", &ArenaHandler::onSvrStart);
    on("arena.resultCalc", &ArenaHandler::onSvrResult);
    // Nothing from this answer is kept, so there is a message but no onSvr method.
    onSuccess("arena.notice", ArenaNoticeSent);
    on("arena.mySlave", &ArenaHandler::onSvrGuards);
    on("arena.myMaster", &ArenaHandler::onSvrMaster);
    on("arena.release", &ArenaHandler::onSvrRelease);
    on("arena.harvest", &ArenaHandler::onSvrHarvest);
    on("arena.dispatch", &ArenaHandler::onSvrDispatch);
    on("arena.syncMission", &ArenaHandler::onSvrGuardChanged);
    on("arena.generalClub", &ArenaHandler::onSvrPay);
    on("arena.history", &ArenaHandler::onSvrHistory);
    on("arena.revenge", &ArenaHandler::onSvrRevenge);
    on("arena.generalInfo", &ArenaHandler::onSvrLeader);
    on("arena.awardInfo", &ArenaHandler::onSvrAwards);
    on("arena.getAwardInfo", &ArenaHandler::onSvrAwardTaken);
    on("arena.fightInfo", &ArenaHandler::onSvrFightNews);
    on("arena.mall_show", &ArenaHandler::onSvrShopCounts);
    on("arena.mall_get", &ArenaHandler::onSvrBuyShopItem);
    on("arena.awardgainInfo", &ArenaHandler::onSvrBadges);
    on("arena.underAttack", &ArenaHandler::onSvrNewBattleSub);
}

// The shelves stay, since they hold rows of a table and nothing about the player. bought_ and
// hasAskedBought_ must be cleared together: with the flag left up, the counts would not be asked
// for again and the prices would stay 0.
void ArenaHandler::reset()
{
    hasArenaData_ = hasNews_ = hasAward_ = hasAskedBought_ = false;
    challengesLeft_ = opponent_ = salary_ = 0;
    adversaries_.clear();
    offered_.clear();
    result_ = {};
    ranking_.clear();
    heroRanking_.clear();
    awards_.clear();
    attackers_.clear();
    seenAttack_ = 0;
    news_.clear();
    leader_ = {};
    badges_ = {};
    bought_.clear();
}

// Opponents

void ArenaHandler::requestArenaChallengeList(bool refresh, bool showSpinner)
{
    if (refresh) // costs gold
        return request("arena.recommend", { { "refresh", 1 } });
    // Both forms are answered in onSvrRecommend, which replaces the list either way. showSpinner
    // matters only for this free form.
    query("arena.recommend", { { "refresh", 0 } }, showSpinner);
}

// Goes from position to id to entry. The result is null for an index past the end and also for an
// id without an entry, so callers have to check it even below getRecommendAdversaryCount.
const ArenaAdversary* ArenaHandler::getAdversaryByIndex(unsigned index) const
{
    const unsigned* userId = Base::entryAt(offered_, index);
    const auto adversary = userId ? adversaries_.find(*userId) : adversaries_.end();
    return adversary != adversaries_.end() ? &adversary->second : nullptr;
}

ArenaAdversary* ArenaHandler::getArenaPlayerByGuid(unsigned userId)
{
    const auto adversary = adversaries_.find(userId);
    return adversary != adversaries_.end() ? &adversary->second : nullptr;
}

// The one place where opponents enter the map. A known id is updated in its entry and a new one
// gets an entry first. The id is returned so that the caller can list it or look for it.
unsigned ArenaHandler::updateAdversary(const Json::Value& json)
{
    const auto userId = Fields(json).get<unsigned>("userId");
    // Id 0 stands for an answer without a user; it must not create an entry that all such answers
    // would share.
    if (userId != 0)
        adversaries_[userId].updateByJsonValue(json);
    return userId;
}

bool ArenaHandler::onSvrRecommend(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("leftNum", challengesLeft_);
    // Only the ids are dropped. They are added again in the order of the answer, so that an index
    // on the screen means the same opponent as an index here.
    offered_.clear();
    for (const Json::Value& adversary : fields.list("data"))
        offered_.push_back(updateAdversary(adversary));
    hasArenaData_ = true;
    notify(AdversariesArrived);
    return true;
}

// The opponent is updated whether he is on offer or not, but the message goes out only if he is,
// with his position. With offers 12, 7, 30 an answer about 7 sends AdversaryChanged with 1.
bool ArenaHandler::onSvrAdversary(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const auto offered = std::ranges::find(offered_, updateAdversary(*answer));
    if (offered != offered_.end())
        notify(AdversaryChanged, offered - offered_.begin());
    return true;
}

// The figures belong to the player, so they go to his PlayerInfo. The handler itself is fetched,
// rather than player(), because its own flag is set as well.
bool ArenaHandler::onSvrMyInfo(unsigned code, Json::Value* answer)
{
    auto* handler = peer<IPlayerInfoHandler>();
    if (code != 0 || !handler)
        return false;
    handler->GetPlayerInfo()->updateByJsonValue(Fields(answer)["self"]);
    // This is the flag of the player handler; hasArenaData_ of this class stays as it is.
    handler->setHasArenaData();
    notify(ArenaInfoArrived);
    return true;
}

// Opponents to try the screens with.
void ArenaHandler::generateTestData()
{
    static constexpr int adversaries = 10;
    static constexpr unsigned anHour = 3600;
    // Gives 0 to limit - 1, hence the 1 + below(99) for values from 1 to 99.
    const auto below = [](unsigned limit) { return Base::randNum() % limit; };
    auto* clock = peer<ISystemInfoHandler>();
    // Only the list is replaced: the flag hasArenaData_ is not raised and no message is sent, so
    // the caller has to redraw.
    offered_.clear();
    for (int i = 0; i < adversaries; ++i) {
        Json::Value json;
        json["userId"] = 1 + below(99);
        json["userlevel"] = 1 + below(99);
        json["activeStarLevel"] = below(6);
        json["sex"] = 1 + below(2);
        json["honour"] = below(1000);
        json["robGold"] = below(1000);
        // About half get "capture" and the others an "endTime" less than an hour ahead of the
        // server's clock. Without a clock those others get neither.
        if (below(2) == 0)
            json["capture"] = below(10000);
        else if (clock)
            json["endTime"] = static_cast<Json::UInt64>(clock->getServerTime() + below(anHour));
        // Ids are drawn from 99 values and may repeat. Two positions then show the same entry,
        // with the values drawn last.
        offered_.push_back(updateAdversary(json));
    }
}

// The fight

bool ArenaHandler::onSvrResult(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Filled apart and moved into result_ at the end, so that nothing from the fight before
    // remains in a field that this answer lacks.
    PVPResult result;
    const Fields fields(answer);
    result.opponent.updateByJsonValue(fields["fighter"]);
    fields.read("addExp", result.addExp);
    result.oldExp.setPlayerExp(fields.get<unsigned short>("oldLevel"), fields.get<unsigned>("oldExp"));
    // The server tells the old level and experience and the gain; the new state is worked out from
    // them, so oldExp and addExp have to be set before this.
    result.newExp = result.oldExp.getNewPlayerExp(result.addExp);
    fields.read("oldHonour", result.oldHonour).read("addHonour", result.addHonour);
    fields.read("addSoul", result.addSoul).read("oldRank", result.oldRank).read("newRank", result.newRank);
    fields.read("general", result.general).read("newGeneral", result.newGeneral);
    fields.read("totalPower", result.totalPower).read("dragonCard", result.dragonCard);
    fields.read("robGold", result.robGold).read("needCoin", result.needCoin).read("rank", result.rank);
    fields.read("gold", result.gold);
    // The list stays empty when nobody was captured and otherwise holds exactly one entry.
    if (fields.has("capture"))
        result.captured.emplace_back().updateByJsonValue(fields["capture"]);
    result.robbedItems = Base::valuesOf<std::uint32_t>(fields.list("rob"));
    result_ = std::move(result);
    notify(FightResultArrived);
    return true;
}

// Puts everything back to its default except the opponent, the experience before and after, the
// total power, the captured and the robbed items. addExp is among the values dropped, although
// newExp, which came from it, stays. The two lists can be moved out because the whole object is
// overwritten at the end.
void PVPResult::init()
{
    PVPResult fresh;
    fresh.opponent = opponent;
    fresh.oldExp = oldExp;
    fresh.newExp = newExp;
    fresh.totalPower = totalPower;
    fresh.captured = std::move(captured);
    fresh.robbedItems = std::move(robbedItems);
    *this = std::move(fresh);
}

// The whole history is replaced, but seenAttack_ is left alone, so hasNewAttacker can tell whether
// the new list begins with an attack not seen yet.
bool ArenaHandler::onSvrHistory(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    attackers_ = playersOf<ArenaAttacker>(Base::listOf(answer));
    notify(DefenseHistoryArrived);
    return true;
}

// "revengeId" is the battle id of the attack that was avenged. Its entry gets revenge time 0 in
// place, without a reload of the history. If the attack is not in the list, nothing changes there,
// but RevengeDone is still sent.
bool ArenaHandler::onSvrRevenge(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto battleId = Fields(answer).get<unsigned long long>("revengeId");
    const auto attacker = std::ranges::find(attackers_, battleId, &ArenaAttacker::getBattleId);
    if (attacker != attackers_.end())
        attacker->setRevengeTime(0);
    notify(RevengeDone);
    return true;
}

// The code is not looked at; the text decides. Empty text counts as handled and sends no message.
// News is added at the end and stays until reset, while hasNews_ can be lowered through
// setBattleNewMsg.
bool ArenaHandler::onSvrFightNews(unsigned, Json::Value* answer)
{
    const auto content = Fields(answer).get<std::string>("content");
    if (content.empty())
        return true;
    hasNews_ = true;
    news_.push_back({ content });
    notify(FightNewsArrived);
    return true;
}

// Rankings

bool ArenaHandler::onSvrRanking(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    ranking_ = playersOf<ArenaRankPlayer>(Base::listOf(answer));
    notify(ArenaRankingArrived);
    return true;
}

// The answer has two parts: the player's own card and ranks go to his PlayerInfo, and the list
// under "ranks" is kept here.
bool ArenaHandler::onSvrHeroRanking(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self)
        return false;
    const Fields fields(answer);
    self->setHeroRankCard(fields.get<unsigned>("autoId"));
    self->setHeroRank(fields.get<unsigned>("rank"));
    self->setLastHeroRank(fields.get<unsigned>("lastRank"));
    heroRanking_ = playersOf<ArenaHeroRankPlayer>(fields.list("ranks"));
    notify(HeroRankingArrived);
    return true;
}

// Turns one element of the answer into a record. The inner braces hold the thing itself, as kind,
// id and number; the award's own id and its status follow.
static ArenaRankEquipList awardOf(const Fields& fields)
{
    return { { kindOf(fields.get<unsigned>("itemType")), fields.get<unsigned>("itemId"),
                 fields.get<unsigned>("itemN") },
        fields.get<unsigned>("genId"), fields.get<unsigned>("status") };
}

bool ArenaHandler::onSvrAwards(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    awards_ = Base::recordsOf(Fields(answer).list("items"), awardOf);
    notify(RankAwardsArrived);
    return true;
}

// The message carries the id of the award, so the listener knows which one was taken. awards_
// changes only with the next answer to arena.awardInfo.
bool ArenaHandler::onSvrAwardTaken(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    notify(RankAwardTaken, Fields(answer).get<unsigned>("genId"));
    return true;
}

// Guards and the master

bool ArenaHandler::onSvrGuards(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    // The answer is dereferenced below, so a missing one is refused here along with a bad code.
    if (code != 0 || !self || !answer)
        return false;
    self->updateGuardsInfo(*answer);
    notify(GuardsArrived);
    return true;
}

bool ArenaHandler::onSvrMaster(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self || !answer)
        return false;
    self->updateMaster(*answer);
    notify(MasterArrived);
    return true;
}

// Updates the guard just as a server notice does and only adds the message, which is skipped when
// the update was refused.
bool ArenaHandler::onSvrDispatch(unsigned code, Json::Value* answer)
{
    if (!onSvrGuardChanged(code, answer))
        return false;
    notify(GuardDispatched);
    return true;
}

// Serves arena.syncMission directly and arena.dispatch through onSvrDispatch. It sends no message
// of its own.
bool ArenaHandler::onSvrGuardChanged(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self || !answer)
        return false;
    self->updateGuard(*answer);
    return true;
}

// What a guard brought goes to the pop-up of gains.
void ArenaHandler::praseHarvest(const Fields& gains) const
{
    // Without the handler of gains there is nothing to show them in. They are passed over, and the
    // harvest or release goes on.
    if (auto* gain = peer<ICommonGainHandler>()) {
        gain->setCommonGainDataCard(Base::valuesOf<unsigned>(gains.list("cards")));
        gain->setCommonGainDataEquip(Base::valuesOf<unsigned>(gains.list("equips")));
    }
}

bool ArenaHandler::onSvrHarvest(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self)
        return false;
    const Fields fields(answer);
    // The gains are handed over before GuardHarvested is sent, so that a pop-up opened by the
    // message finds them.
    praseHarvest(fields);
    notify(GuardHarvested);
    // A guard whom the player does not have is passed over; the gains above count all the same.
    if (ArenaGuardInfo* guard = self->getGuardByGuid(fields.get<unsigned>("slaveId")))
        guard->setDetachTime(0);
    return true;
}

// Removes the guard first, so that listeners to GuardReleased no longer find him.
bool ArenaHandler::onSvrRelease(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self)
        return false;
    const Fields fields(answer);
    const auto guard = fields.get<unsigned>("slaveId");
    self->removeGuard(guard);
    notify(GuardReleased);
    // A release may also bring in what the guard had gathered. It then takes the same way as a
    // harvest, with the gains set before the message.
    if (fields.has("calc")) {
        praseHarvest(fields.object("calc"));
        notify(GuardHarvested);
    }
    // The released guard may also be known as an opponent, and his entry is then out of date. The
    // answer arrives in onSvrAdversary, which updates the entry and, if he is on offer, his place
    // in the list.
    if (adversaries_.contains(guard))
        requestAdversaryInfo(guard);
    return true;
}

// The pay of an officer

bool ArenaHandler::onSvrPay(unsigned code, Json::Value* answer)
{
    PlayerInfo* self = player();
    if (code != 0 || !self)
        return false;
    const Fields data = Fields(answer).object("data");
    // The field tells which of the two questions this answers. Any other value changes nothing and
    // still counts as handled.
    switch (Fields(answer).get<unsigned>("operate")) {
    case look:
        salary_ = data.get<unsigned>("salary");
        self->updateByJsonValue(Fields(answer)["data"]);
        hasAward_ = data.get<bool>("status");
        self->setHasReceivedPay(hasAward_);
        notify(ArenaPayArrived);
        break;
    case take:
        self->setHasReceivedPay(true);
        hasAward_ = false;
        notify(ArenaPayTaken);
        break;
    }
    return true;
}

bool ArenaHandler::onSvrLeader(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // These are the same two fields that setSex and setNickName write.
    Fields(answer).read("sex", leader_.sex).read("userRole", leader_.name);
    notify(DragonPlayerArrived);
    return true;
}

// The shop

void ArenaHandler::onSplitArenaShopItems()
{
    // The table is split once: goods on any shelf mean that it has been done, and a second pass
    // would list every row twice.
    if (std::ranges::any_of(shelves_, [](const Goods& goods) { return !goods.empty(); }))
        return;
    for (const ArenaShopData row : ArenaShopData::all())
        if (const int shelf = row.type() - 1; shelf >= 0 && shelf < shelfCount)
            shelves_[shelf].push_back(row);
}

void ArenaHandler::onRequestArenaShopItemsBuyNums()
{
    // exchange raises the flag and returns its old value, so the query goes out once until reset
    // or askAnew lowers the flag.
    if (!std::exchange(hasAskedBought_, true))
        query("arena.mall_show");
}

// Without the server's count there is no price.
int ArenaHandler::onGetItemPrice(const ArenaShopData& item) const
{
    const auto count = bought_.find(item.id());
    if (count == bought_.end())
        return 0;
    // The price climbs with each purchase up to a limit. With base 100, step 20 and at most 3
    // steps, 2 purchases give 140, and 5 are cut to 3 and give 160.
    const unsigned steps = std::min<unsigned>(count->second, item.maxPriceSteps());
    return item.basePrice() + static_cast<int>(steps) * item.priceStep();
}

bool ArenaHandler::onSvrShopCounts(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    for (const Json::Value& element : Fields(answer).list("data"))
        bought_[Fields(element).get<std::uint16_t>("id")] = Fields(element).get<std::uint16_t>("n");
    // The same message as for the player's own arena data, so its listeners are called for either.
    notify(ArenaInfoArrived);
    return true;
}

bool ArenaHandler::onSvrBuyShopItem(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto count = bought_.find(Fields(answer).get<unsigned>("mall_id"));
    // Only a known count is raised. Creating one here would start at 1, whatever the server has
    // counted, and onGetItemPrice would then show a price built on it.
    if (count != bought_.end())
        ++count->second;
    notify(ArenaItemBought);
    return true;
}

// Badges

void ArenaHandler::setArenaSubcript(const Json::Value* badges)
{
    const Fields fields(badges);
    fields.read("gainstatus1", badges_.reward1).read("gainstatus2", badges_.reward2);
    fields.read("gainstatus3", badges_.reward3);
}

bool ArenaHandler::onSvrBadges(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("generalFlag", badges_.military).read("fightHistoryFlag", badges_.battleReport);
    notify(ArenaBadges);
    return true;
}

bool ArenaHandler::onSvrNewBattleSub(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("fightHistoryFlag", badges_.battleReport);
    // Only a list loaded before is fetched again, in the free form and without the spinner, since
    // the player did not ask for it.
    if (hasArenaData_)
        requestArenaChallengeList(false, false); // whoever has lost his place meets others
    notify(AttackedBadge);
    return true;
}

REGISTER_HANDLER(25, ArenaHandler)

} // namespace DB

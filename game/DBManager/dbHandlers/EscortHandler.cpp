/*
 * Keeps the player's escorts, interceptions of other escorts, and the escort ranking. An escort
 * goes from choosing a helper and a destination to asking for the fighters, starting the fight and
 * asking for its result; an interception starts from a list of targets and a selected index
 * instead. Answers are written to state_ and then announced with notify, after which screens read
 * them through the getters. The destinations come from the configuration tables and are kept apart
 * from that state.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/FightRoad.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/EscortMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/TableManager/ConfigTableMgr.h"
#include "game/base/ColorText.h"
#include "game/base/EntryAt.h"
#include "names/tables/EscortBattleDataBase.h"
#include "names/tables/EscortDestDataBase.h"

#include <algorithm>
#include <limits>
#include <map>

namespace DB {

// Getters that return a pointer or a reference give access to data held here, not to a copy. A
// pointer into a list must not be kept across the next answer for that list, because the answer
// replaces the whole vector.
class EscortHandler : public IEscortHandler {
public:
    unsigned short GetEscortLeftNum() const override { return state_.left; }

    void requestEscortFriendList() override
    {
        // Emptied before asking, so that the old friends are not shown while the answer is on its
        // way.
        state_.friends.clear();
        query("escort.friends", { { "userId", selfId() } });
    }
    unsigned char GetEscortFriendCount() const override { return countOf(state_.friends); }
    const EscortFriend* GetEscortFriendByIndex(unsigned char index) const override
    {
        return Base::entryAt(state_.friends, index);
    }
    bool SetEscortUser(unsigned userId, const std::string& name) override;
    const EscortSelectData& GetEscortSelectData() const override { return state_.helper; }
    unsigned char GetEscortDestCount() override { return countOf(destinations()); }
    const EscortDest* GetEscortDestByIndex(unsigned char index) override;
    const EscortDest* GetEscortDestById(unsigned char id) override;
    unsigned char GetEscortDestPlace() const override { return state_.destination; }
    void SetEscortDestPlace(unsigned char id) override
    {
        // In state_, 0 stands for no destination, so it is ignored here. A choice can be replaced
        // this way but not withdrawn.
        if (id != 0)
            state_.destination = id;
    }
    void requestEscortRefreshDestination(unsigned char operation) override;
    void requestGetEscortFighter() override;
    void requestStartEscort() override;
    void requestEscortCalcResult() override { requestResult("escort.resultCalc"); }
    EscortResultPrize& GetEscortCalcuResult() override { return state_.escortResult; }

    void requestInterceptTargetList() override { query("escort.holdupSel", { { "userId", selfId() } }); }
    unsigned char GetInterceptTargetCount() const override { return countOf(state_.targets); }
    const InterceptTarget* GetInterceptTargeByIndex(unsigned char index) const override
    {
        return Base::entryAt(state_.targets, index);
    }
    bool SetCurSelectInterceptTargeIndex(unsigned char index) override;
    const InterceptTarget* GetCurSelectInterceptTarget() const override
    {
        // The selection is kept as an index and looked up at each call, so it names whoever stands
        // at that position in the present list.
        return Base::entryAt(state_.targets, state_.target);
    }
    void onClearEscortInterceptList() override { state_.targets.clear(); }
    void requestGetInterceptFighter() override;
    void requestStartIntercept() override { insist("escort.holdup", { { "userId", selfId() } }); }
    void requestInterceptCalcuResult() override { requestResult("escort.holdCalc"); }
    InterceptResultPrize& GetInterceptCalcuResult() override { return state_.interceptResult; }
    // The list is open to the caller, who can remove reminders once they are shown. Here they are
    // only added, and dropped together by reset.
    std::vector<InterceptRemind>& getInterceptRemindMsg() override { return state_.reminds; }
    bool onGetEscortInterceptFlag() const override { return state_.isIntercepting; }
    // The flag and the talk type below are only stored for others to read; nothing in this class
    // acts on them.
    void onSetEscortInterceptFlag(bool intercepting) override { state_.isIntercepting = intercepting; }
    EscortTalkType onGetEscortTalkType() const override { return state_.talk; }
    void onSetEscortTalkType(EscortTalkType type) override { state_.talk = type; }

    void requestEscortRankList() override { query("escort.rank", { { "userId", selfId() } }); }
    void requestGetRankAward() override { requestAsSelf("escort.rankAward"); }
    unsigned char GetEscortRankCount() const override { return countOf(state_.ranking); }
    const EscortRank* GetEscortRankByIndex(unsigned char index) const override
    {
        return Base::entryAt(state_.ranking, index);
    }

    bool GetUserSexSprite(unsigned char sex, std::string& file, int& index) override;

private:
    using Destinations = std::map<std::uint8_t, EscortDest>;

    void registerProtocalPair() override;
    // Replaces everything that belongs to the player at once. destinations_ is left out on
    // purpose, as table data does not depend on the player.
    void reset() override { state_ = {}; }
    const Destinations& destinations();
    void requestAsSelf(const char* route) const { request(route, { { "userId", selfId() } }); }
    void requestResult(const char* route) const
    {
        // The battle id tells the server which fight the result is wanted for.
        query(route, { { "userId", selfId() }, { "battleId", currentBattleId() } });
    }

    bool onSvrFriends(unsigned code, Json::Value* answer);
    bool onSvrDestination(unsigned code, Json::Value* answer);
    bool onSvrEscortFighters(unsigned code, Json::Value* answer);
    // Its result may be late, and that of the last fight is not shown for it.
    bool onSvrStart(unsigned code, Json::Value* answer)
    {
        // Both an escort and an interception start through this handler, so both results are
        // emptied, and before the new fight is taken over.
        state_.escortResult = {};
        state_.interceptResult = {};
        return takeFightStart(code, answer);
    }
    bool onSvrEscortResult(unsigned code, Json::Value* answer);
    bool onSvrTargets(unsigned code, Json::Value* answer);
    bool onSvrInterceptFighters(unsigned code, Json::Value* answer);
    bool onSvrInterceptResult(unsigned code, Json::Value* answer);
    bool onSvrRanking(unsigned code, Json::Value* answer);
    bool onSvrRemind(unsigned code, Json::Value* answer);

    // Screens count in a byte.
    template <class List> static unsigned char countOf(const List& list)
    {
        // Limits the size instead of letting the cast wrap: a list of 300 counts as 255, not as
        // 44. Entries beyond that cannot be reached by a byte index anyway.
        return static_cast<unsigned char>(
            std::min<std::size_t>(list.size(), std::numeric_limits<unsigned char>::max()));
    }

    // Filled by destinations() on first use and not changed afterwards, so pointers to its entries
    // stay valid. Being a map, it also gives the destinations in order of their ids.
    Destinations destinations_;
    // A field added here is reset along with the others, provided that it has a default value.
    struct State {
        std::uint16_t left = 0;
        std::vector<EscortFriend> friends;
        EscortSelectData helper;
        // 0 means that none is chosen yet, and requestGetEscortFighter then sends nothing.
        std::uint8_t destination = 0;
        EscortResultPrize escortResult;
        std::vector<InterceptTarget> targets;
        std::uint8_t target = 0; // its index
        InterceptResultPrize interceptResult;
        std::vector<InterceptRemind> reminds;
        bool isIntercepting = false;
        EscortTalkType talk = 0;
        std::vector<EscortRank> ranking;
    };
    State state_;
};

void EscortHandler::registerProtocalPair()
{
    on("escort.friends", &EscortHandler::onSvrFriends);
    on("escort.refresh", &EscortHandler::onSvrDestination);
    on("escort.getFighter", &EscortHandler::onSvrEscortFighters);
    on("escort.start", &EscortHandler::onSvrStart);
    on("escort.resultCalc", &EscortHandler::onSvrEscortResult);
    on("escort.holdupSel", &EscortHandler::onSvrTargets);
    on("escort.getHoldupFighter", &EscortHandler::onSvrInterceptFighters);
    on("escort.holdup", &EscortHandler::onSvrStart);
    on("escort.holdCalc", &EscortHandler::onSvrInterceptResult);
    on("escort.rank", &EscortHandler::onSvrRanking);
    onSuccess("escort.rankAward", EscortRankAwardSent);
    on("escort.remind", &EscortHandler::onSvrRemind);
}

// A record of each element that is not empty.
template <class Read> static auto entriesOf(const Json::Value& list, Read read)
{
    // Null, {} and [] count as empty and are dropped before reading, so they do not become blank
    // records. Three elements of which one is {} give two records, and those after it move up by
    // one.
    Json::Value entries(Json::arrayValue);
    for (const Json::Value& element : list)
        if (!element.empty())
            entries.append(element);
    return Base::recordsOf(entries, read);
}

// Destinations, with the battles on the way

const EscortHandler::Destinations& EscortHandler::destinations()
{
    // The tables are read once; later calls return the finished map.
    if (!destinations_.empty())
        return destinations_;
    for (const EscortDestDataBase row : EscortDestDataBase::all()) {
        EscortDest destination{ row, {} };
        // Several battles can share a group, and each one whose group matches is added in table
        // order.
        for (const EscortBattleDataBase battle : EscortBattleDataBase::all())
            if (battle.battleGroup() == row.battleGroup())
                destination.battles.push_back(battle);
        // Keyed by id, so a later row with the same id would replace the earlier one.
        destinations_[row.id()] = destination;
    }
    return destinations_;
}

const EscortDest* EscortHandler::GetEscortDestByIndex(unsigned char index)
{
    // The index counts in order of ids: with ids 2, 5 and 9, index 1 gives 5. The call in the
    // condition fills destinations_ before the iterator is taken from it, so the two must stay in
    // this order.
    return index < destinations().size() ? &std::next(destinations_.begin(), index)->second : nullptr;
}

const EscortDest* EscortHandler::GetEscortDestById(unsigned char id)
{
    // destinations() has to run before destinations_.end() is used, since it may still have to
    // build the map.
    const auto destination = destinations().find(id);
    return destination != destinations_.end() ? &destination->second : nullptr;
}

void EscortHandler::requestEscortRefreshDestination(unsigned char operation)
{
    engine::log(engine::LogLevel::Debug, "operate----%d", static_cast<int>(operation));
    static constexpr int look = 3; // the others choose another destination
    // Looking changes nothing and goes as a query, while the other operations go as requests. Both
    // use the same route, so onSvrDestination takes either answer.
    if (operation == look)
        query("escort.refresh", { { "operate", look } });
    else
        request("escort.refresh", { { "operate", static_cast<int>(operation) } });
}

bool EscortHandler::onSvrDestination(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The server's place takes over from the one set with SetEscortDestPlace.
    Fields(answer).read("place", state_.destination);
    notify(EscortDestinationChanged);
    return true;
}

// These lists have names of their own for what others call "userRole", "id" and "changes".
template <class Player> static Player playerOf(const Fields& fields)
{
    // Reads what friends, targets and ranking lines have in common. The callers name the type they
    // want and then add the fields of their own list.
    Player player;
    player.setUserGuid(fields.get<unsigned>("userId"));
    player.setNickName(fields.get<std::string>("userName"));
    // A player whose entry has no sex is taken as male.
    player.setSex(fields.has("sex") ? fields.get<std::uint8_t>("sex") : std::uint8_t(Base::Male));
    CardInfoBase& card = player.getPlayerCard();
    card.setBaseId(fields.get<unsigned>("cardId"));
    fields.read("level", card.level).read("conversion", card.changes);
    // The star level comes under either of two names. When both are present, "starLev" is read
    // last and wins.
    fields.read("star_lev", card.starLevel).read("starLev", card.starLevel);
    return player;
}

// Friends who lend a card

static EscortFriend friendOf(const Fields& fields)
{
    auto person = playerOf<EscortFriend>(fields);
    fields.read("autoId", person.autoId).read("allNum", person.allNum);
    fields.read("mNum", person.mNum).read("mallNum", person.mallNum);
    return person;
}

bool EscortHandler::onSvrFriends(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The number of escorts left stands beside the list in the same answer, so GetEscortLeftNum is
    // renewed whenever the friends are.
    Fields(answer).read("leftNum", state_.left);
    state_.friends = entriesOf(Fields(answer).list("data"), friendOf);
    notify(EscortFriendsArrived);
    return true;
}

bool EscortHandler::SetEscortUser(unsigned userId, const std::string& name)
{
    // User id 0 is refused and the helper chosen before stays.
    if (userId == 0)
        return false;
    state_.helper = { userId, name };
    return true;
}

bool EscortHandler::GetUserSexSprite(unsigned char sex, std::string& file, int& index)
{
    static constexpr const char* sprites[] = { "MaleSprite", "FemaleSprite" };
    // Sex counts from 1: 1 gives MaleSprite and 2 gives FemaleSprite. For 0 or 3 the result is
    // false, and file and index are not touched.
    return sex >= 1 && sex <= std::size(sprites)
        && ConfigTableMgr::getSpriteConfigByKey(sprites[sex - 1], file, index);
}

// The escort

void EscortHandler::requestGetEscortFighter()
{
    // Without a destination the fight handler is not even looked up. It is needed for "pos", the
    // place of the friend's card among the fighters, so without it nothing is sent either.
    auto* fight = state_.destination != 0 ? peer<IFightHandler>() : nullptr;
    if (fight)
        insist("escort.getFighter",
            { { "userId", selfId() }, { "place", static_cast<int>(state_.destination) },
                { "fUid", state_.helper.userId },
                { "pos", static_cast<int>(fight->checkFriendFightCardPos()) } });
}

bool EscortHandler::onSvrEscortFighters(unsigned code, Json::Value* answer)
{
    return code == 0 && answer && takeFighters(EscortFight, code, answer);
}

void EscortHandler::requestStartEscort()
{
    // Destination and helper are read from state_ again at this moment. If they were changed after
    // requestGetEscortFighter, the start would name others than the fighters were fetched for.
    insist("escort.start",
        { { "userId", selfId() }, { "place", static_cast<int>(state_.destination) },
            { "fUid", state_.helper.userId } });
}

bool EscortHandler::onSvrEscortResult(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    EscortResultPrize& result = state_.escortResult;
    // Clears what an earlier answer left before the new values are read in.
    result.init();
    const Fields fields(answer);
    fields.read("exp", result.exp).read("lostExp", result.lostExp);
    result.names = Base::valuesOf<std::string>(fields.list("names"));
    // Empty names are removed so that they do not show as blank entries: "A", "" and "B" leave
    // two.
    std::erase(result.names, "");
    // If the prizes cannot be read, no message is sent, though the experience and names above are
    // already stored.
    if (!readPrizes(answer, result))
        return false;
    notify(FightResultArrived);
    return true;
}

// Interception

static InterceptTarget targetOf(const Fields& fields)
{
    // Adds to the common player data what belongs to a target alone, such as its gold and place.
    auto target = playerOf<InterceptTarget>(fields);
    fields.read("friend", target.isFriend).read("place", target.place).read("num", target.num);
    fields.read("gold", target.gold).read("targetName", target.targetName);
    return target;
}

bool EscortHandler::onSvrTargets(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The whole list is replaced while the selected index stays, so a screen should select again
    // after this message.
    state_.targets = entriesOf(Base::listOf(answer), targetOf);
    notify(InterceptTargetsArrived);
    return true;
}

bool EscortHandler::SetCurSelectInterceptTargeIndex(unsigned char index)
{
    // An index outside the list is refused and the former selection stays.
    if (index >= state_.targets.size())
        return false;
    state_.target = index;
    return true;
}

void EscortHandler::requestGetInterceptFighter()
{
    // Null when the index does not fit the list, for instance after onClearEscortInterceptList;
    // then nothing is sent.
    const InterceptTarget* target = GetCurSelectInterceptTarget();
    if (target)
        insist("escort.getHoldupFighter", { { "userId", selfId() }, { "tUid", target->getUserGuid() } });
}

bool EscortHandler::onSvrInterceptFighters(unsigned code, Json::Value* answer)
{
    if (code == 0 && answer)
        takeFighters(InterceptFight, code, answer);
    return false;
}

// Only cards can be taken from an escort.
bool EscortHandler::onSvrInterceptResult(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    InterceptResultPrize& result = state_.interceptResult;
    result.init();
    Fields(answer).read("exp", result.exp);
    // readPrizes takes a whole answer, while the cards come here under "monster". They are
    // therefore put under "card" in an object of their own, and other prizes in the answer are not
    // read.
    Json::Value cards;
    cards["card"] = Fields(answer).list("monster");
    if (readPrizes(&cards, result))
        notify(FightResultArrived);
    return false;
}

bool EscortHandler::onSvrRemind(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    // No request in this class asks for this route. Each reminder is appended, so several can wait
    // in order of arrival until someone takes them through getInterceptRemindMsg.
    state_.reminds.push_back({ fields.get<std::uint8_t>("type"), fields.get<std::string>("userRole") });
    notify(EscortIntercepted);
    return false;
}

// The ranking

static EscortRank rankOf(const Fields& fields)
{
    auto line = playerOf<EscortRank>(fields);
    fields.read("rank", line.rank).read("friend", line.isFriend);
    fields.read("allNum", line.allNum).read("fans", line.fans);
    // Any number above 0 marks the player's own line; 0 and negative numbers do not.
    line.self = fields.get<int>("self") > 0;
    return line;
}

bool EscortHandler::onSvrRanking(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // Lines keep the order in which the server sent them; "rank" is stored but not used for
    // sorting.
    state_.ranking = entriesOf(Base::listOf(answer), rankOf);
    notify(EscortRankingArrived);
    return true;
}

REGISTER_HANDLER(17, EscortHandler)

} // namespace DB

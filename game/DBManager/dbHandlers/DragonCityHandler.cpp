/*
 * Follows a guild's fight for the dragon city: signing up, joining, waiting for others, the boss's
 * health, the reports, the ranking by damage and the awards. Server answers are written into one
 * state record and announced by a message, after which the getters give the new values. The
 * fighting itself is left to the fight handler, which gets the order of battle and the start data
 * from here. The guild handler also writes to this state when a guild notice arrives.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/FightRoad.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/base/Screens.h"

namespace DB {

class DragonCityHandler : public IDragonCityHandler {
public:
    void requestDragonCityIndex() override { query("dragon.index"); }
    const DragonCityIndexData& getDragonCityIndexData() const override { return state_.city; }
    void requestDragonCitySignUp() override { request("dragon.apply"); }
    // Writes the field in the city data, which is separate from the flag behind
    // getDragonCitySignUpState(). Whoever signs the guild up from outside has to set both.
    void setDragonCitySignUpDate(unsigned char signedUp) override { state_.city.apply = signedUp; }
    bool getDragonCitySignUpState() const override { return state_.isSignedUp; }
    void setDragonCitySignUpState(bool signedUp) override { state_.isSignedUp = signedUp; }

    void requestDragonCityJoinFight() override { insist("dragon.join"); }
    void requestDragonCityFightWaitingMembers() override { request("dragon.joinConfirm"); }
    unsigned getFightWaitMembers() const override { return state_.waitingMembers; }
    void requestDragonCityFightEmBattle(std::map<unsigned char, unsigned>& order) override
    {
        // The order is kept by the fight handler's side, not in state_. Without that handler
        // nothing is sent.
        if (auto* fight = peer<IFightHandler>())
            fight->requestChangeFightOrder(order);
    }
    int startJoinFightCountDown() override;
    // Gives a point in server time, not the seconds left; for those the current server time has to
    // be subtracted.
    int getJoinFightLeftDown() const override { return state_.nextFight; }
    const DragonCityBossData& getDragonCityBossData() const override { return state_.boss; }
    // Not the same value as the hp in getDragonCityBossData(): that one is set on joining, this
    // one by the updates during the fight.
    unsigned getCurrentBossHp() const override { return state_.bossHp; }
    const std::vector<std::string>& getFightReportVector() const override { return state_.reports; }
    bool getDragonCityFightOverSign() const override { return state_.isOver; }
    void setDragonCityFightOverSign(bool over) override { state_.isOver = over; }

    void requestDragonCityDPSRank() override { query("dragon.dpsRank"); }
    const std::vector<DragonCityDPSRankData>& getDragonCityDPSRankData() const override
    {
        return state_.ranking;
    }
    void requestDragonCityDPSAward() override { request("dragon.getDpsAward"); }
    void requestDragonCityNormalAward() override { request("dragon.getNormalAward"); }
    void requestDragonCityFightAward() override { request("dragon.getAward"); }

private:
    void registerProtocalPair() override;
    // Replaces the whole record, so a field added to State is reset without further code as long
    // as it has a default value.
    void reset() override { state_ = {}; }
    bool onSvrSynDragonCityIndex(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCitySignUp(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityJoinFight(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityFightWaitngMembers(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityDPSRank(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityFightData(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityBossHp(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityBattleReport(unsigned code, Json::Value* answer);
    bool onSvrSynDragonCityOccupy(unsigned code, Json::Value* answer);

    struct State {
        DragonCityIndexData city;
        DragonCityBossData boss;
        bool isSignedUp = false, isOver = false;
        unsigned waitingMembers = 0, bossHp = 0;
        int nextFight = 0; // server time
        std::vector<DragonCityDPSRankData> ranking;
        std::vector<std::string> reports;
    };
    State state_;
};

void DragonCityHandler::registerProtocalPair()
{
    // The start, the boss's health, the reports and the victory have no request in this class;
    // they are handled as they come in.
    on("dragon.index", &DragonCityHandler::onSvrSynDragonCityIndex);
    on("dragon.apply", &DragonCityHandler::onSvrSynDragonCitySignUp);
    on("dragon.join", &DragonCityHandler::onSvrSynDragonCityJoinFight);
    on("dragon.joinConfirm", &DragonCityHandler::onSvrSynDragonCityFightWaitngMembers);
    on("dragon.dpsRank", &DragonCityHandler::onSvrSynDragonCityDPSRank);
    on("dragon.start", &DragonCityHandler::onSvrSynDragonCityFightData);
    on("dragon.synFighter", &DragonCityHandler::onSvrSynDragonCityBossHp);
    on("dragon.fightNotice", &DragonCityHandler::onSvrSynDragonCityBattleReport);
    on("dragon.succeed", &DragonCityHandler::onSvrSynDragonCityOccupy);
    onSuccess("dragon.getAward", DragonCityAwardTaken);
    onSuccess("dragon.getNormalAward", DragonCityNormalAwardTaken);
}

bool DragonCityHandler::onSvrSynDragonCityIndex(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    DragonCityIndexData& city = state_.city;
    const Fields fields(answer);
    // updateByJsonValue() takes a value and not a pointer, so it is left out when there is no
    // answer. The single fields are read after it and win where both set the same member.
    if (answer)
        city.updateByJsonValue(*answer);
    fields.read("bloodId", city.bloodId).read("name", city.name).read("autoId", city.autoId);
    // Can overwrite what setDragonCitySignUpDate() has stored.
    fields.read("apply", city.apply);
    fields.read("fighting", city.fighting).read("startTime", city.startTime).read("endTime", city.endTime);
    fields.read("leftHp", city.leftHp).read("gain", city.gain);
    notify(DragonCityArrived);
    return true;
}

bool DragonCityHandler::onSvrSynDragonCitySignUp(unsigned code, Json::Value*)
{
    // A refusal leaves the flag as it was, so an earlier sign-up is not lost, and is announced by
    // a message of its own.
    if (code == 0)
        setDragonCitySignUpState(true);
    notify(code == 0 ? DragonCitySignedUp : DragonCitySignUpRefused);
    return code == 0;
}

// The fight

bool DragonCityHandler::onSvrSynDragonCityJoinFight(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    takeFighters(DragonCityFight, code, answer);
    // Each element writes to the same boss record, so a later one takes the place of an earlier
    // one: hp 500 followed by 800 leaves 800.
    for (const Json::Value& fighter : Fields(answer).list("data"))
        Fields(fighter).read("hp", state_.boss.hp).read("id", state_.boss.id).read("pos", state_.boss.pos);
    // The same message as for the number of waiting members, so a listener can be called before
    // that number has arrived.
    notify(DragonCityWaiting);
    return true;
}

bool DragonCityHandler::onSvrSynDragonCityFightWaitngMembers(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The number replaces the previous one, as the server sends the total and not the newcomers.
    Fields(answer).read("allSize", state_.waitingMembers);
    notify(DragonCityWaiting);
    return true;
}

bool DragonCityHandler::onSvrSynDragonCityFightData(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    if (auto* fight = peer<IFightHandler>()) {
        // The type is set first, so that the fight handler already has it when the start data
        // comes in.
        fight->setFightType(DragonCityFight);
        fight->onSvrFightStart(code, answer);
    }
    // Sent even if there is no fight handler to take the data.
    notify(DragonCityFightStarted);
    return true;
}

int DragonCityHandler::startJoinFightCountDown()
{
    static constexpr int pause = 120; // seconds between two fights
    // At server time 1000 the next fight is set to 1120. Calling this again moves the time on, so
    // it belongs at the start of the wait. Without a clock the old value is returned, which is 0
    // after a reset.
    if (auto* clock = peer<ISystemInfoHandler>())
        state_.nextFight = static_cast<int>(clock->getServerTime()) + pause;
    return state_.nextFight;
}

bool DragonCityHandler::onSvrSynDragonCityBossHp(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Goes to bossHp and leaves the boss data from joining alone, so the health at that time can
    // still be read beside it.
    Fields(answer).read("hp", state_.bossHp);
    notify(DragonCityBossHp);
    return true;
}

bool DragonCityHandler::onSvrSynDragonCityBattleReport(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Reports are added in the order they arrive and pile up until reset(), as nothing else here
    // empties the list.
    state_.reports.push_back(Fields(answer).get<std::string>("content"));
    notify(DragonCityReportArrived);
    return true;
}

bool DragonCityHandler::onSvrSynDragonCityOccupy(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The text is only shown: no state is changed and no message is sent, so the over sign has to
    // come by the guild notice.
    UI::screens().showMovingText(Fields(answer).get<std::string>("content"));
    return true;
}

// The ranking by damage

static void readDamage(const Fields& fields, DragonCityDPSRankData& line)
{
    fields.read("rank", line.rank).read("name", line.name);
    fields.read("damage", line.damage).read("gain", line.gain);
}

bool DragonCityHandler::onSvrSynDragonCityDPSRank(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Each answer replaces the whole ranking, so references to single lines must not be kept
    // across a request.
    state_.ranking = playersOf(Base::listOf(answer), readDamage);
    notify(DragonCityRankingArrived);
    return true;
}

REGISTER_HANDLER(27, DragonCityHandler)

} // namespace DB

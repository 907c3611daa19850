/*
 * Keeps two sorted lists, the achievements whose prize is still to be taken and those whose prize
 * was taken, and asks the server for them and for the prizes. Both lists are filled by their own
 * answers; after that an achievement is marked as achieved by a notice and moves from the first
 * list to the second when its prize is taken. Taking a prize runs from requestTakePrize, which
 * remembers the row in chosen_, to onSvrTakePrize, which relies on it. Callers address entries by
 * index, so an index holds only until the lists change.
 */
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/AchievementMessages.h"
#include "game/DBManager/interface/IAchivementHandler.h"
#include "game/base/EntryAt.h"
#include "names/tables/AchivementDataBase.h"

#include <algorithm>
#include <tuple>

namespace DB {

bool operator<(const AchiveData& a, const AchiveData& b)
{
    // Smaller ranks come first, and false is smaller than true, so !achieve puts the achieved ones
    // in front: an achieved id 9 stands before an open id 2. Equal ones go by id, then nobel, then
    // time.
    const auto rank = [](const AchiveData& data) {
        return std::tuple(!data.achieve, static_cast<unsigned>(data.id), data.nobel, data.achieveTime);
    };
    return rank(a) < rank(b);
}

class AchivementHandler : public IAchivementHandler {
public:
    void requestAchivementList() override { query("achiev.queryAchivementList"); }
    void requestAchivementHistoryList() override { query("achiev.queryHistoryAchivementList"); }
    // True while the list has not arrived, that is, while it has still to be asked for.
    bool checkAchivementList() override { return !toDoKnown_; }
    bool checkAchivementHistoryList() override { return !finishedKnown_; }
    unsigned getTodoAchiveCount() const override { return static_cast<unsigned>(toDo_.size()); }
    unsigned getOverAchiveCount() const override { return static_cast<unsigned>(finished_.size()); }
    unsigned getCanTakePrizeAchiveCount() const override
    {
        return static_cast<unsigned>(std::ranges::count(toDo_, true, &AchiveData::achieve));
    }
    const AchiveData* getTodoAchiveDataByindex(unsigned index) const override
    {
        return Base::entryAt(toDo_, index);
    }
    const AchiveData* getOverAchiveDataByindex(unsigned index) const override
    {
        return Base::entryAt(finished_, index);
    }

    bool requestTakePrize(unsigned index) override;
    AchivementDataBase getAchieveDataForTakePrize() override { return chosen_; }
    FightResultPrize getPrizeInfo() const override { return prize_; }

    void requestAchiveScriptNum() override
    {
        static constexpr int achievements = 1;
        query("common.count", { { "type", achievements } });
    }
    void requestAchiveScriptCount() override { request("achiev.playerReceiveAllAchievement"); }
    void getRTSAchievStr(AchiveType, std::vector<std::string>& texts) override { texts.clear(); }

private:
    void registerProtocalPair() override;
    void onEnterGame(bool) override;
    void reset() override;
    // The finished ones first: only the others are told of when they arrive, and the page then shows both.
    void askAnew() override
    {
        if (finishedKnown_)
            requestAchivementHistoryList();
        if (toDoKnown_)
            requestAchivementList();
    }
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // After all prizes were taken at once nothing is moved by hand; the known lists are
        // fetched again.
        if (msg->id == AllAchievementsTaken)
            askAnew();
        return false;
    }
    bool onSvrAchivementList(unsigned code, Json::Value* answer);
    bool onSvrAchivementHistoryList(unsigned code, Json::Value* answer);
    bool onSvrTakePrize(unsigned code, Json::Value* answer);
    bool onSvrAchieved(unsigned code, Json::Value* answer);

    void finishChosen();

    std::vector<AchiveData> toDo_, finished_;
    // An empty list may also be a real answer, so these flags, not the sizes, tell whether one has
    // arrived.
    bool toDoKnown_ = false, finishedKnown_ = false;
    AchivementDataBase chosen_; // whose prize is being taken
    FightResultPrize prize_;
};

void AchivementHandler::registerProtocalPair()
{
    on("achiev.queryAchivementList", &AchivementHandler::onSvrAchivementList);
    on("achiev.queryHistoryAchivementList", &AchivementHandler::onSvrAchivementHistoryList);
    on("achiev.playerReceiveAchievement", &AchivementHandler::onSvrTakePrize);
    on("achiev.playerGoodAchievement", &AchivementHandler::onSvrAchieved);
    onSuccess("achiev.playerReceiveAllAchievement", AllAchievementsTaken);
}

void AchivementHandler::onEnterGame(bool)
{
    // Hands over, for each list, the check that tells whether it is missing and the request that
    // fetches it.
    auto* queries = GameDataQueryManager::getInstance();
    queries->addQueryProtocal("achiev.queryAchivementList", this, &AchivementHandler::checkAchivementList,
        &AchivementHandler::requestAchivementList);
    queries->addQueryProtocal("achiev.queryHistoryAchivementList", this,
        &AchivementHandler::checkAchivementHistoryList, &AchivementHandler::requestAchivementHistoryList);
}

void AchivementHandler::reset()
{
    toDo_.clear();
    finished_.clear();
    toDoKnown_ = finishedKnown_ = false;
    chosen_ = {};
    prize_ = {};
}

static AchiveData achievementOf(const Fields& fields)
{
    AchiveData data;
    fields.read("id", data.id).read("nobel", data.nobel).read("achieveTime", data.achieveTime);
    fields.read("peopleCount", data.peopleCount).read("achieve", data.achieve).read("guage", data.guage);
    fields.read("receive", data.receive);
    return data;
}

// The achievements whose prize was taken, or those whose prize was not.
static std::vector<AchiveData> sortedAchievements(const Json::Value* answer, bool received)
{
    auto list = Base::recordsOf(Fields(answer).list("achiveList"), achievementOf);
    // The answer may mix both sorts; what belongs to the other list is dropped before sorting.
    std::erase_if(list, [received](const AchiveData& data) { return data.receive != received; });
    std::ranges::sort(list, std::less<>());
    return list;
}

bool AchivementHandler::onSvrAchivementList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    toDo_ = sortedAchievements(answer, false);
    toDoKnown_ = true;
    notify(AchievementCountChanged, getCanTakePrizeAchiveCount());
    return true;
}

bool AchivementHandler::onSvrAchivementHistoryList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    finished_ = sortedAchievements(answer, true);
    finishedKnown_ = true;
    return true;
}

bool AchivementHandler::requestTakePrize(unsigned index)
{
    // Nothing is sent for an index without an entry, an unachieved one or a prize already taken,
    // and chosen_ then keeps its old value.
    const AchiveData* data = getTodoAchiveDataByindex(index);
    if (!data || !data->achieve || data->receive)
        return false;
    const auto id = static_cast<unsigned>(data->id);
    const AchivementDataBase row = AchivementDataBase::find(id, data->nobel);
    if (!row)
        return false;
    // Set before the request, because the answer is matched to the list through chosen_.
    chosen_ = row;
    request("achiev.playerReceiveAchievement",
        { { "id", id }, { "nobel", data->nobel }, { "type1", static_cast<int>(row.prizeKind()) } });
    return true;
}

void AchivementHandler::finishChosen()
{
    // The table is searched by id and level together, so both have to match; nobel in the list is
    // level in the table.
    const auto data = std::ranges::find_if(toDo_, [this](const AchiveData& each) {
        return static_cast<unsigned>(each.id) == chosen_.id() && each.nobel == chosen_.level();
    });
    if (data == toDo_.end())
        return;
    // Copied before the erase, which would end the entry data points to; sorting finished_ leaves
    // that iterator valid.
    finished_.push_back(*data);
    std::ranges::sort(finished_, std::less<>());
    toDo_.erase(data);
}

bool AchivementHandler::onSvrTakePrize(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer || answer->empty()) {
        notify(AchievementPrizeRefused);
        return false;
    }
    finishChosen();
    if (getCanTakePrizeAchiveCount() == 0)
        requestAchivementList();
    // Emptied first so that nothing of the previous prize mixes with this one.
    prize_ = {};
    Fields(answer).read("addCoin", prize_.coin);
    if (!readPrizes(answer, prize_))
        return false;
    notify(AchievementPrizeTaken);
    return true;
}

// When all that is listed is done and the list is not full, there may be more to do.
bool AchivementHandler::onSvrAchieved(unsigned code, Json::Value* answer)
{
    static constexpr unsigned fullList = 30;
    if (code != 0)
        return false;
    const auto id = Fields(answer).get<int>("id");
    const auto nobel = Fields(answer).get<unsigned>("nobel");
    // The |= keeps entries that were already achieved marked; the order of the list stays as it
    // is.
    for (AchiveData& data : toDo_)
        data.achieve |= data.id == id && data.nobel == nobel;
    const unsigned achieved = getCanTakePrizeAchiveCount();
    // 12 achieved of 12 asks for a new list, 30 of 30 does not, nor does 11 of 12. An empty list
    // counts as all done and asks too.
    if (achieved == toDo_.size() && achieved < fullList)
        requestAchivementList();
    if (achieved > 0)
        notify(AchievementCountChanged, achieved);
    return true;
}

REGISTER_HANDLER(32, AchivementHandler)

} // namespace DB

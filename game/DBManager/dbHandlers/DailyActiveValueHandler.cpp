/*
 * Tracks the player's daily activities and the points they earn towards reward boxes. The entries
 * are built from the local table and the server's counts are then laid over them; the sum of their
 * points decides which boxes are earned. A second, older copy of the entries is kept beside the
 * current one for callers that need both states. Messages go out after new data is stored, so the
 * getters can be used at once.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "names/tables/DailyActiveValueDataBase.h"

#include <algorithm>

namespace DB {

static constexpr unsigned entryCount = 7;
// Points needed for each box in turn. The last box and pointsOfAll are the same mark, so reaching
// it earns all boxes.
static constexpr unsigned pointsOfBoxes[] = { 200, 400, 700, 1000 }, pointsOfAll = 1000;

class DailyActiveValueHandler : public IDailyActiveValueHandler {
public:
    void requestDailyActiveValueList() override { query("user.activeInfo"); }
    void requestDailyActiveValueGetBox(unsigned char boxId) override
    {
        request("user.acceptActiveAward", { { "id", boxId } });
    }
    void requestDailyActiveValueGetExp(unsigned char entry) override
    {
        request("user.acceptActiveExp", { { "id", entry } });
    }
    void requestDailyActiveValueReFresh() override { }
    void updataDailyActiveValueJiaoBiao() override { notify(DailyBadge); }
    bool clearHandlerAndUpdataDaliyActive() override;

    unsigned short getAllDailyActiveValueCount() const override
    {
        return static_cast<unsigned short>(entries_.size());
    }
    const Entries& getDailyActiveValueVec() const override { return entries_; }
    const Entries& getOldDailyActiveValueVec() const override { return oldEntries_; }
    void UpdateDailyActiveValueVec(const Entries& entries) override { entries_ = entries; }
    void UpdateOldDailyActiveValueVec(const Entries& entries) override { oldEntries_ = entries; }
    void copyNewToOld() override
    {
        // Without current entries the old copy is kept, not wiped.
        if (!entries_.empty())
            oldEntries_ = entries_;
    }
    // The pointer leads into the map, so it is good only until the entries are replaced, which
    // each list answer does.
    DailyActiveValueInfo* getDailyActiveValueInfo(unsigned entry) override { return find(entries_, entry); }
    DailyActiveValueInfo* getOldDailyActiveValueInfo(unsigned entry) override
    {
        return find(oldEntries_, entry);
    }
    DailyActiveValueDataBase getDailyActiveValueData(unsigned entry) override
    {
        return DailyActiveValueDataBase::find(entry);
    }

    const std::vector<DailyActiveAward>& getDailyActiveAwardVec() const override { return awards_; }
    const std::vector<int>& getAllDailyActiveGotBox() const override { return takenBoxes_; }
    bool hasBoxToOpen() const override
    {
        // With 450 points the marks 200 and 400 are reached, so two boxes are earned; if one is
        // taken, there is one to open. Only the numbers are compared, not which boxes they are.
        const auto earned =
            std::ranges::count_if(pointsOfBoxes, [this](unsigned box) { return points() >= box; });
        return static_cast<std::ptrdiff_t>(takenBoxes_.size()) < earned;
    }
    bool isFirstTimeInit() const override { return true; }
    bool isAllItemFinished() const override { return points() >= pointsOfAll; }

private:
    void registerProtocalPair() override;
    void reset() override;
    void askAnew() override
    {
        // Asks again only if there are entries already; a list that was not loaded before is not
        // fetched here.
        if (!entries_.empty())
            requestDailyActiveValueList();
    }
    bool onSvrRecvDailyActiveValueList(unsigned code, Json::Value* answer);
    bool onSvrRecvDailyActiveValueGetBox(unsigned code, Json::Value* answer);

    static DailyActiveValueInfo* find(Entries& entries, unsigned entry)
    {
        // A lookup with [] would insert an empty entry for an unknown number and so change the
        // count of entries. This gives null instead.
        const auto found = entries.find(entry);
        return found != entries.end() ? &found->second : nullptr;
    }
    unsigned points() const;

    Entries entries_, oldEntries_;
    std::vector<DailyActiveAward> awards_;
    std::vector<int> takenBoxes_;
};

void DailyActiveValueHandler::registerProtocalPair()
{
    on("user.activeInfo", &DailyActiveValueHandler::onSvrRecvDailyActiveValueList);
    on("user.acceptActiveAward", &DailyActiveValueHandler::onSvrRecvDailyActiveValueGetBox);
    onSuccess("user.acceptActiveExp", DailyExpTaken);
}

void DailyActiveValueHandler::reset()
{
    entries_.clear();
    oldEntries_.clear();
    awards_.clear();
    takenBoxes_.clear();
}

// Fills in only what the table knows. The count and the mark for taken experience come from the
// server's answer.
static DailyActiveValueInfo entryOf(DailyActiveValueDataBase row)
{
    DailyActiveValueInfo entry;
    entry.cid = row.number();
    entry.id = row.activityId();
    entry.name = text(row.nameId());
    entry.progress = text(row.progressId());
    entry.done = text(row.doneId());
    entry.button = text(row.buttonId());
    entry.target = row.target();
    entry.needLevel = row.needLevel();
    entry.points = row.points();
    entry.maxPoints = row.maxPoints();
    return entry;
}

static IDailyActiveValueHandler::Entries freshEntries()
{
    IDailyActiveValueHandler::Entries entries;
    // Numbers start at 1 and serve as keys. A number without a row is left out, so the result can
    // be smaller than entryCount.
    for (unsigned number = 1; number <= entryCount; ++number)
        if (const DailyActiveValueDataBase row = DailyActiveValueDataBase::find(number))
            entries[number] = entryOf(row);
    return entries;
}

unsigned DailyActiveValueHandler::points() const
{
    unsigned sum = 0;
    // An entry done 3 times at 20 points adds 60.
    for (const auto& [number, entry] : entries_)
        sum += entry.count * entry.points;
    return sum;
}

bool DailyActiveValueHandler::onSvrRecvDailyActiveValueList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    const auto taken = Base::valuesOf<unsigned>(fields.list("everyDayActivitesExpList"));
    // Starting afresh drops the counts of the previous answer, so an activity the server no longer
    // mentions does not keep its old progress.
    entries_ = freshEntries();
    for (const Json::Value& element : fields.list("activeInfo")) {
        const Fields done(element);
        const auto entry = entries_.find(done.get<unsigned>("cid"));
        // Numbers without a table row are skipped, as there is no text or value to show for them.
        if (entry == entries_.end())
            continue;
        done.read("id", entry->second.id).read("count", entry->second.count);
        // The list of taken experience is compared with the entry number, which is the map's key,
        // and not with the id read just above.
        entry->second.expTaken = std::ranges::find(taken, entry->first) != taken.end();
    }
    // No points means that nothing has been done yet, so the old copy is brought level and can't
    // hold progress from before.
    if (points() == 0)
        oldEntries_ = entries_;
    // Has to be stored before the messages, because hasBoxToOpen() compares this list with the
    // points.
    takenBoxes_ = Base::valuesOf<int>(fields.list("everyDayActivitiesAwardList"));
    notify(DailyEntriesArrived);
    notify(DailyBadge);
    return true;
}

bool DailyActiveValueHandler::onSvrRecvDailyActiveValueGetBox(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    awards_ = Base::recordsOf(
        Fields(answer).list("awards"), [](const Fields& award) { return thingOf(award, "itemId", "count"); });
    notify(DailyBoxOpened);
    return true;
}

bool DailyActiveValueHandler::clearHandlerAndUpdataDaliyActive()
{
    entries_ = freshEntries();
    // With a table row missing it stops here: entries_ is already replaced, but the old copy and
    // the taken boxes stay and no message is sent.
    if (entries_.size() < entryCount)
        return false;
    oldEntries_ = entries_;
    takenBoxes_.clear();
    notify(DailyEntriesRebuilt);
    return true;
}

REGISTER_HANDLER(34, DailyActiveValueHandler)

} // namespace DB

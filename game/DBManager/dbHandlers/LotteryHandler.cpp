/*
 * Keeps the state of one server activity and the list of its winners for the screens. Requests
 * leave by route, and the callbacks registered for the same routes store what comes back before
 * they notify. A full state answer may replace the winners, a started round adds one, and reset
 * empties everything.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/ILotteryHandler.h"
#include "game/base/EntryAt.h"

namespace DB {

static constexpr int gamblingActivity = 3;

class LotteryHandler : public ILotteryHandler {
public:
    void requestGambling() override { query("activity.gambling", { { "id", gamblingActivity } }); }
    void requestBuyGambling() override { requestAbout("activity.buyGambling"); }
    void requestStartGambling() override { requestAbout("activity.startGambling"); }
    void requsetPlayAttribute() override
    {
        static constexpr int gold = 100596;
        request("player.synGeneralAttributeChanges", { { "gold", gold } });
    }
    const GamblingData& getGamblingData() const override { return gambling_; }
    unsigned getGamblingRoleInfoCount() const override { return static_cast<unsigned>(winners_.size()); }
    const GamblingRoleInfo* getGamblingRoleInfoById(int index) const override
    {
        // A negative index is caught before the cast, which would turn -1 into a huge position.
        return index >= 0 ? Base::entryAt(winners_, static_cast<std::size_t>(index)) : nullptr;
    }
    void setAddRecordTest(const GamblingRoleInfo* winner) override
    {
        // The record is copied, so the caller keeps his own. Growing the list can move its
        // entries, which ends the life of pointers from getGamblingRoleInfoById.
        if (winner)
            winners_.push_back(*winner);
    }

private:
    void registerProtocalPair() override;
    void reset() override;
    bool onSvrGambling(unsigned code, Json::Value* answer);
    bool onSvrBuyGambling(unsigned code, Json::Value* answer);
    bool onSvrStartGambling(unsigned code, Json::Value* answer);

    void requestAbout(const char* route) const { request(route, { { "id", gamblingActivity } }); }
    // The flag has another key in the full state than in the answers to buying and starting, so
    // the caller names it; the other three keys are the same.
    void readGambling(const Fields& fields, const char* flag)
    {
        fields.read("countDown", gambling_.countDown).read("spareCount", gambling_.spareCount);
        fields.read("costMoney", gambling_.costMoney).read(flag, gambling_.flag);
    }

    GamblingData gambling_;
    std::vector<GamblingRoleInfo> winners_;
};

void LotteryHandler::registerProtocalPair()
{
    on("activity.gambling", &LotteryHandler::onSvrGambling);
    on("activity.buyGambling", &LotteryHandler::onSvrBuyGambling);
    on("activity.startGambling", &LotteryHandler::onSvrStartGambling);
}

void LotteryHandler::reset()
{
    gambling_ = {};
    winners_.clear();
}

static GamblingRoleInfo winnerOf(const Fields& fields)
{
    return { fields.get<bool>("flagCountDown"), fields.get<std::int64_t>("prize"),
        fields.get<std::string>("userRole") };
}

// The page reads the state after a refusal, too.
bool LotteryHandler::onSvrGambling(unsigned, Json::Value* answer)
{
    const Fields fields(answer);
    readGambling(fields.object("gambling"), "flagCountDown");
    // Without this member, as a refusal may come, the winners known so far are kept.
    if (fields.has("gamblings"))
        winners_ = Base::recordsOf(fields.list("gamblings"), winnerOf);
    notify(GamblingArrived);
    return true;
}

bool LotteryHandler::onSvrBuyGambling(unsigned code, Json::Value* answer)
{
    // State and notice do not depend on the code; it decides only what is returned.
    readGambling(Fields(answer), "flag");
    notify(GamblingBought);
    return code == 0;
}

bool LotteryHandler::onSvrStartGambling(unsigned code, Json::Value* answer)
{
    // The presence of the state counts here, not the code: with it, even a refused start is taken
    // over and reported as handled. Without it nothing changes and no screen is told.
    if (!Fields(answer).has("gambling"))
        return code == 0;
    const Fields gambling = Fields(answer).object("gambling");
    readGambling(gambling, "flag");
    // The amount is under "price" here, but under "prize" in the full list that winnerOf reads.
    winners_.push_back({ false, gambling.get<std::int64_t>("price"), gambling.get<std::string>("userRole") });
    notify(GamblingStarted);
    return true;
}

REGISTER_HANDLER(22, LotteryHandler)

} // namespace DB

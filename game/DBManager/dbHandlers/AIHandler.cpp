/*
 * Keeps the last random event the server sent and two flags for its callers. An answer is first
 * stored, then announced by a message, so whoever hears the message can read the new state through
 * the getters. The flag ended_ is set by callers, while isFirstEvent_ can also come from the
 * server.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IAIHandler.h"

namespace DB {

class AIHandler : public IAIHandler {
public:
    void requestAIOpen() override { request("ai.startSystemAi"); }
    void onHideBlackScreen() override { notify(BlackScreenHidden); }
    const AIData& getAIData() const override { return event_; }
    bool getRandomEventIsOpen() const override { return isFirstEvent_; }
    void setRandomEventIsFirst(bool isFirst) override { isFirstEvent_ = isFirst; }
    bool getAIEnd() const override { return ended_; }
    void setAIEnd(bool ended) override { ended_ = ended; }

private:
    void registerProtocalPair() override;
    void reset() override;
    bool onSvrSynAINotice(unsigned code, Json::Value* answer);
    bool onSvrSynAIOpenResult(unsigned code, Json::Value* answer);

    AIData event_;
    bool isFirstEvent_ = false, ended_ = false;
};

void AIHandler::registerProtocalPair()
{
    on("ai.notifyRandomEvent", &AIHandler::onSvrSynAINotice);
    on("ai.startSystemAi", &AIHandler::onSvrSynAIOpenResult);
}

void AIHandler::reset()
{
    event_ = {};
    isFirstEvent_ = ended_ = false;
}

bool AIHandler::onSvrSynAINotice(unsigned, Json::Value* answer)
{
    // The event lies one level down, under aiInfo; the code of the message is not looked at.
    const Fields fields = Fields(answer).object("aiInfo");
    fields.read("aiId", event_.aiId).read("nameIndex", event_.nameIndex).read("type", event_.type);
    fields.read("itemId", event_.itemId).read("seconds", event_.seconds).read("new", event_.isNew);
    notify(RandomEventArrived);
    return true;
}

bool AIHandler::onSvrSynAIOpenResult(unsigned code, Json::Value* answer)
{
    // A refusal leaves the flag as it was and sends no message.
    if (code != 0)
        return false;
    Fields(answer).read("firstTime", isFirstEvent_);
    notify(SystemAIStarted);
    return true;
}

REGISTER_HANDLER(28, AIHandler)

} // namespace DB

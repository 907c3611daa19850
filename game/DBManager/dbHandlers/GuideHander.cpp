#include "game/DBManager/interface/IGuideHander.h"

#include "game/DBManager/common/HandlerRegistration.h"

#include <algorithm>

namespace DB {

class GuideHander : public IGuideHander {
public:
    int onGetCurrentStep() const override { return state_.tutorialStep; }
    void setCurrentStep(int step) override { state_.tutorialStep = step; }
    bool getNewFlag() const override { return state_.tutorialRuns; }
    void setNewFlag(bool running) override { state_.tutorialRuns = running; }
    bool getSysFlag() const override { return state_.guideRuns; }
    void setSysFlag(bool running) override { state_.guideRuns = running; }
    int getSystemGuidStep() const override { return state_.guideStep; }
    void setSystemGuideStep(int step) override { state_.guideStep = step; }
    const SystemGuide& getSystemGuideInfo() const override { return guide_; }
    void setSystemGuideInfo(const SystemGuide& guide) override { guide_ = guide; }
    const std::vector<SystemGuideStep>& getNovicData() const override { return state_.finished; }
    bool hasFinished(unsigned guide) const override
    {
        return std::ranges::count(state_.finished, guide, &SystemGuideStep::id) > 0;
    }
    std::vector<SystemGuide>& getSysemGuideList() override { return state_.due; }
    void setSystemGuideList(const std::vector<SystemGuide>& guides) override { state_.due = guides; }

    void requestNoviceWizardStep(int step) override;
    void requestSysServerSystemGuid(const std::string& guide) override;
    void requestSystemGuidReward(int guideType) override;
    void onSvrSystemGuid(const Json::Value& player) override;
    void onSvrNoviceWizardStep(const Json::Value& player) override;

private:
    void registerProtocalPair() override;
    void reset() override { state_ = {}; }
    bool onSvrSystemGuidReward(unsigned code, Json::Value* answer);

    struct State {
        int tutorialStep = 1, guideStep = 1;
        bool tutorialRuns = false, guideRuns = false;
        std::vector<SystemGuideStep> finished;
        std::vector<SystemGuide> due;
    };
    State state_;
    SystemGuide guide_;
};

void GuideHander::registerProtocalPair()
{
    on("systemguide.reward", &GuideHander::onSvrSystemGuidReward);
}

void GuideHander::requestNoviceWizardStep(int step)
{
    request("user.updateFinalGuide", { { "finalGuide", step } });
}

void GuideHander::requestSysServerSystemGuid(const std::string& guide)
{
    request("user.updateNewGuide", { { "newGuide", guide } });
}

void GuideHander::requestSystemGuidReward(int guideType)
{
    request("systemguide.reward", { { "guideType", guideType } });
}

void GuideHander::onSvrSystemGuid(const Json::Value& player)
{
    state_.finished.clear();
    for (const unsigned id : Base::valuesOf<unsigned>(Fields(player).list("newGuide_")))
        state_.finished.push_back({ id });
}

void GuideHander::onSvrNoviceWizardStep(const Json::Value& player)
{
    state_.tutorialStep = Fields(player).get<int>("finalGuide");
}

bool GuideHander::onSvrSystemGuidReward(unsigned code, Json::Value* answer)
{
    if (code == 0 && answer)
        onSvrSystemGuid(*answer);
    return false;
}

REGISTER_HANDLER(37, GuideHander)

} // namespace DB

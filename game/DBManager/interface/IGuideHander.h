#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/GuideRecords.h"

#include <vector>

namespace DB {

// How far the player is in the tutorial and in the guides of the features.
class IGuideHander : public IDBHandler {
public:
    static constexpr const char* handlerName = "systemGudie";

    // The tutorial of a new player.
    virtual int onGetCurrentStep() const = 0;
    virtual void setCurrentStep(int step) = 0;
    virtual bool getNewFlag() const = 0;
    virtual void setNewFlag(bool running) = 0;
    virtual void requestNoviceWizardStep(int step) = 0;

    // The guides of the features.
    virtual bool getSysFlag() const = 0;
    virtual void setSysFlag(bool running) = 0;
    virtual int getSystemGuidStep() const = 0;
    virtual void setSystemGuideStep(int step) = 0;
    virtual const SystemGuide& getSystemGuideInfo() const = 0;
    virtual void setSystemGuideInfo(const SystemGuide& guide) = 0;
    virtual const std::vector<SystemGuideStep>& getNovicData() const = 0;
    virtual bool hasFinished(unsigned guide) const = 0;
    // Those still to show; whoever starts one removes it.
    virtual std::vector<SystemGuide>& getSysemGuideList() = 0;
    virtual void setSystemGuideList(const std::vector<SystemGuide>& guides) = 0;
    virtual void requestSysServerSystemGuid(const std::string& guide) = 0;
    virtual void requestSystemGuidReward(int guideType) = 0;

    // Both states come with the player's record. A missing key empties them.
    virtual void onSvrSystemGuid(const Json::Value& player) = 0;
    virtual void onSvrNoviceWizardStep(const Json::Value& player) = 0;
};

} // namespace DB

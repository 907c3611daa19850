#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/AIRecords.h"
#include "game/DBManager/interface/PrizeRecords.h"
#include "names/Tables.h"

namespace DB {

using AchiveType = int;

// Achievements to reach and achievements whose prize was taken.
class IAchivementHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "achiev";

    virtual void requestAchivementList() = 0;
    virtual void requestAchivementHistoryList() = 0;
    // Whether the list still has to be asked for.
    virtual bool checkAchivementList() = 0;
    virtual bool checkAchivementHistoryList() = 0;
    virtual unsigned getTodoAchiveCount() const = 0;
    virtual unsigned getOverAchiveCount() const = 0;
    virtual unsigned getCanTakePrizeAchiveCount() const = 0;
    virtual const AchiveData* getTodoAchiveDataByindex(unsigned index) const = 0;
    virtual const AchiveData* getOverAchiveDataByindex(unsigned index) const = 0;

    // The prize of a reached entry of the first list.
    virtual bool requestTakePrize(unsigned index) = 0;
    virtual AchivementDataBase getAchieveDataForTakePrize() = 0;
    virtual FightResultPrize getPrizeInfo() const = 0;

    virtual void requestAchiveScriptNum() = 0;
    virtual void requestAchiveScriptCount() = 0; // takes all prizes
    virtual void getRTSAchievStr(AchiveType type, std::vector<std::string>& texts) = 0;
};

} // namespace DB

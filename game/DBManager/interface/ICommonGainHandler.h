#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/GainRecords.h"

#include <list>

namespace DB {

// What the player has just gained. Screens and the server add to it, and the pop-up "Gain" shows and clears
// it. Things without a row in their table are not added.
class ICommonGainHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "gain";

    virtual CommonGain& getCommonGain() = 0;
    virtual bool judgeCommonGainData() const = 0; // whether there is something to show
    virtual void clearCommonGainData() = 0;

    // Gold adds up.
    virtual void addCommonGainData(const Thing& thing) = 0;
    void addCommonGainData(const std::vector<Thing>& things)
    {
        for (const Thing& thing : things)
            addCommonGainData(thing);
    }
    virtual void setCommonGainDataGold(unsigned gold) = 0;
    virtual void addCommonGainDataCardByGuid(unsigned cardId, unsigned count) = 0;
    virtual void addCommonGainDataCardByResID(unsigned baseId, unsigned count) = 0;
    virtual void addCommonGainDataEquipByGuid(unsigned id, unsigned count) = 0;
    virtual void addCommonGainDataEquipByResID(unsigned baseId, unsigned count) = 0;
    virtual void addCommonGainDataChest(unsigned chestId, unsigned count) = 0;
    virtual void addCommonGainDataSpecialItem(unsigned itemId, unsigned count) = 0;

    // Each element once.
    virtual void setCommonGainDataCard(const std::vector<unsigned>& cardIds) = 0;
    virtual void setCommonGainDataEquip(const std::vector<unsigned>& ids) = 0;
    virtual void setCommonGainDataChest(const std::vector<sIDAndNum>& chests) = 0;
    virtual void setCommonGainDataSpecialItem(const std::vector<sIDAndNum>& items) = 0;
    virtual void setCommonGainDataCard(const std::list<unsigned>& cardIds) = 0;
    virtual void setCommonGainDataEquip(const std::list<unsigned>& ids) = 0;
    virtual void setCommonGainDataChest(const std::list<sIDAndNum>& chests) = 0;
    virtual void setCommonGainDataSpecialItem(const std::list<sIDAndNum>& items) = 0;

    virtual const std::vector<RewardShowNext>& getRewardShowNext() const = 0;
    virtual void onClearShowNext() = 0;
    virtual void onOpenNoticeLazy() = 0;
    virtual const std::vector<CommonGainStruct>& getCommonGainNoticeLazy() const = 0;
    virtual Json::Value generateGainUpData() = 0;
};

} // namespace DB

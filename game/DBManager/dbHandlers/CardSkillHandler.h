#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "names/Tables.h"

#include <map>

namespace DB {

// Raises the skills of cards, and knows how far each skill goes.
class CardSkillHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "cardSkill";

    void requestUpgradeSkill(unsigned cardId, unsigned materialId);
    void requestResetSkillPoint(unsigned cardId);
    void requestResetSkill(unsigned cardId);

    SkillDataBase getSkillData(unsigned short skill, unsigned char level);
    unsigned char getMaxSkillLevel(unsigned short skill);
    bool hasMaxSkillLevel(unsigned cardId);
    void initCacheSkillTable();

    unsigned skillPoints = 0; // of the player, as the server last sent them

private:
    void registerProtocalPair() override;
    void onUnInit() override { reset(); }
    void reset() override;
    bool onSvrUpgradeSkill(unsigned code, Json::Value* answer);

    std::map<unsigned, SkillDataBase> skills_; // by skill and level
};

} // namespace DB

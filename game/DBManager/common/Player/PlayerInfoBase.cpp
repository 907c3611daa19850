/*
 * Maps the server's keys to the common player fields and looks up the table row of the military
 * rank. Derived records call init and updateByJsonValue from their own overrides and then handle
 * what they add.
 */
#include "game/DBManager/common/Player/PlayerInfoBase.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/tables/MilitaryRankDataBase.h"

namespace DB {

void PlayerInfoBase::init()
{
    userGuid_ = 0;
    sex_ = 0;
    militaryRank_ = 0;
    totalBattleValue_ = 0;
    fightStar_ = 0;
    strengthLimit_ = 0;
    mysteryStore_ = 0;
}

void PlayerInfoBase::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    // Key names often differ from the fields: userRole is the nickname and general the military
    // rank.
    fields.read("userId", userGuid_)
        .read("sex", sex_)
        .read("userRole", nickName_)
        .read("general", militaryRank_);
    fields.read("TODO1", guildName_)
        .read("totalPower", totalBattleValue_)
        .read("combinationStar", fightStar_);
    fields.read("strength_limit", strengthLimit_).read("day_firstPay", dayFirstPay_);
    fields.read("maxBattleId", maxBattleId_).read("mysteryStore", mysteryStore_).read("team", team_);
    // The key maxBattleId_ with its underscore is not the maxBattleId above; it feeds the activity
    // battle id, so the two must stay apart.
    fields.read("userlevel", level_).read("maxBattleId_", maxActivityBattleId_).read("payAddr", payAddr_);
}

MilitaryRankDataBase PlayerInfoBase::getMilitaryRankData(unsigned rank)
{
    return MilitaryRankDataBase::find(rank);
}

unsigned char PlayerInfoBase::getMaxGuardCount() const
{
    return getMilitaryRankData(militaryRank_).maxGuards();
}

std::string PlayerInfoBase::getMilitaryRankName() const
{
    const auto row = getMilitaryRankData(militaryRank_);
    // A rank without a table row has an empty name, and no text is looked up for it.
    return row ? text(row.nameId()) : std::string();
}

} // namespace DB

/*
 * Gives the arena records their common part: the master's name, the number of guards and a status.
 * The status is derived from the other two when JSON is read; derived classes may then correct it.
 */
#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

inline int convertRankValue(int rank)
{
    return rank;
}

// A player as the arena sees him.
class ArenaPlayerInfoBase : public OtherPlayerInfoBase {
public:
    enum ArenaPlayerStatus { HoldsGuards, HeldByMaster, Free };

    ArenaPlayerInfoBase() = default;
    explicit ArenaPlayerInfoBase(const Json::Value& json) { ArenaPlayerInfoBase::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    const std::string& getMasterName() const { return masterName_; }
    // Leaves the status as it is.
    void setMasterName(std::string name) { masterName_ = std::move(name); }
    unsigned char getGuardCount() const { return guardCount_; }
    ArenaPlayerStatus getStatus() const { return status_; }
    // Lasts until the next JSON, which derives the status anew.
    void setStatus(ArenaPlayerStatus status) { status_ = status; }

private:
    std::string masterName_;
    unsigned char guardCount_ = 0;
    ArenaPlayerStatus status_ = Free;
};

} // namespace DB

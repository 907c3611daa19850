/*
 * Fills the arena part of a player and derives his status from it.
 */
#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

#include "game/base/Fields.h"

namespace DB {

void ArenaPlayerInfoBase::init()
{
    OtherPlayerInfoBase::init();
    status_ = Free;
}

void ArenaPlayerInfoBase::updateByJsonValue(const Json::Value& json)
{
    OtherPlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("masterName", masterName_).read("slaveNum", guardCount_);
    // Guards outweigh a master: with a slaveNum of 2 and a masterName he is HoldsGuards.
    status_ = guardCount_ != 0 ? HoldsGuards : !masterName_.empty() ? HeldByMaster : Free;
}

} // namespace DB

/*
 * Fills the viewed player from a reply in two layers: personal data lies in the nested userInfo
 * object, the line-up and its settings beside it. The base class gets only the nested object.
 */
#include "game/DBManager/common/Player/OtherPlayerInfo.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/ModelSources.h"

namespace DB {

void OtherPlayerInfo::init()
{
    PlayerInfoBase::init();
    city_ = 0;
    province_ = 0;
    unlockSlotNumber_ = 1;
}

void OtherPlayerInfo::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    const Json::Value& userInfo = fields["userInfo"];
    PlayerInfoBase::updateByJsonValue(userInfo);
    unlockSlotNumber_ = fields.get<unsigned char>("equipSlot");
    roleLevel_ = fields.get<unsigned short>("level");
    // The formation id is not kept here but passed to the formation handler, if there is one.
    if (auto* formations = handler<FormationInUse>("formation"))
        formations->onSetOtherPlayerForamtionId(fields.get<unsigned>("formationId"));
    // The old line-up goes first, so places missing from the new reply do not linger. A place sent
    // twice keeps the later entry.
    slots_.clear();
    for (const Json::Value& slot : fields.list("data"))
        slots_.insert_or_assign(Base::Fields(slot).get<unsigned char>("place"), PlayerSlotInfo(slot));

    const Base::Fields user(userInfo);
    user.read("qq", qq_).read("birth", birthDay_).read("province", province_).read("city", city_);
    user.read("phone", phoneNumber_).read("remark", signature_).read("totalPower", totalPower_);
}

PlayerSlotInfo* OtherPlayerInfo::getPlayerSlotInfo(unsigned char place)
{
    const auto found = slots_.find(place);
    return found != slots_.end() ? &found->second : nullptr;
}

} // namespace DB

#pragma once

#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/SpecialItem/Formation.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/CardRecords.h"

namespace DB {

// The card, the piece of equipment or the formation that a notice is about, and the combinations that it
// makes active. The "…Num" operations collect them.
class ICombinationNoticeHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "CombinationNotice";
    enum NoticeType { Card, Equip, FormationUsed };

    virtual unsigned getNoticeType() const = 0;

    virtual CardInfo& getCardInfo() = 0;
    virtual void setCardInfo(CardInfo& card) = 0;
    virtual unsigned getActivatedCombinationNum() = 0;
    virtual const std::vector<CardCombination>& getActivatedCombinationList() const = 0;

    virtual void setEquipInfo(const BagEquip& equip) = 0;
    virtual unsigned getEquipActivatedCombinationNum() = 0;
    virtual const std::vector<CardCombination>& getEquipActivatedCombinationList() const = 0;

    virtual Formation& getFormationInfo() = 0;
    virtual void setFormationInfo(const Formation& formation) = 0;
    virtual unsigned getFormationActivatedCombinationNum() = 0;
    virtual const CardList& getFormationActivatedCardInfo() const = 0;
    virtual const std::vector<CardCombination>& getFormationActivatedCombinationList() const = 0;
};

} // namespace DB

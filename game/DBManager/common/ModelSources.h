#pragma once

#include <string>

// What the data model asks the handlers. The interface of each of these handlers derives from its class here,
// so that the model knows no handler.
namespace DB {

class BagEquip;
class Formation;
class PlayerSlotInfo;

// The handler "sys".
class ServerClock {
public:
    virtual ~ServerClock() = default;
    virtual unsigned long long getServerTime() const = 0;
    // From now until that time, 0 once it has passed.
    virtual unsigned long long getLeftSeconds(unsigned long long time) const = 0;
};

// The handler "card". A hero type is the hero of a card, the same in all its grades.
class LineUp {
public:
    virtual ~LineUp() = default;
    virtual bool isFightCard(unsigned guid) = 0;
    virtual unsigned char GetCardFightPlace(unsigned guid) = 0; // 1 to 5, 0 for none
    virtual bool hasFightCardByHeroType(unsigned heroType) = 0;
    // The same for the player who is being looked at.
    virtual bool onOtherPlayerFightCardByBaseId(unsigned heroType) = 0;
    virtual PlayerSlotInfo* onGetOtherPlayerSlotInfoByBaseId(unsigned heroType) = 0;
};

// The handler "equip".
class WornEquipment {
public:
    virtual ~WornEquipment() = default;
    virtual BagEquip* getFightEquipByPlace(unsigned char place, unsigned char slot) = 0;
    virtual std::string getEquipNameByClass(unsigned equipClass) = 0;
};

// The handler "formation".
class FormationInUse {
public:
    virtual ~FormationInUse() = default;
    virtual const Formation* getUseFormation() = 0;
    virtual bool isFormationActive(const Formation* formation) = 0;
    virtual unsigned short onGetOtherPlayerFormationId() = 0;
    virtual void onSetOtherPlayerForamtionId(unsigned id) = 0;
};

} // namespace DB

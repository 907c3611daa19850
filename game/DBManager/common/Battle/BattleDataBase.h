/*
 * Holds one step of a fight and gives read access to its buffs and damages. Derived steps extend
 * parse() and start with the version here, which fills the lists; callers then ask for a count and
 * fetch entries by index. The count and index functions all rest on two small templates at the end
 * of the class.
 */
#pragma once

#include "game/DBManager/common/Battle/BuffData.h"
#include "game/DBManager/common/Battle/DamageData.h"
#include "game/DBManager/common/Record.h"

namespace DB {

// The numbers are those sent as "battleStyle", running from Move, 1, to Gank, 6. A new style put
// in between would shift the ones behind it.
enum class BattleStyle { Move = 1, Attack, Skill, Link, Union, Gank };

// One step of a fight as the server recorded it.
class BattleDataBase : public Record {
public:
    explicit BattleDataBase(BattleStyle battleStyle, bool isMine = false, unsigned char index = 0)
        : style(battleStyle)
        , myCard(isMine)
        , cardIndex(index)
    {
    }

    // False when the acting card is missing.
    virtual bool parse(const Json::Value* json);
    // Called from parse() through the virtual table, so an override takes part in reading a step.
    virtual void parseBuff(const Json::Value* json);
    virtual bool parseDamageData(const Json::Value* json);
    // Looks at the first pair of lists only; buffAdd2 and buffDel2 do not count.
    virtual bool hasBuff() const { return !buffAdd.empty() || !buffDel.empty(); }

    // Null behind the last.
    unsigned char getDamageCount() const { return countOf(damages); }
    const DamageData* GetDamageDataByIndex(unsigned index) const { return at(damages, index); }
    unsigned char getAddBuffCount() const { return countOf(buffAdd); }
    const BuffData* getAddBuffData(unsigned index) const { return at(buffAdd, index); }
    unsigned char getDelBuffCount() const { return countOf(buffDel); }
    const BuffData* getDelBuffData(unsigned index) const { return at(buffDel, index); }
    unsigned char getAddBuffCountEx() const { return countOf(buffAdd2); }
    const BuffData* getAddBuffDataEx(unsigned index) const { return at(buffAdd2, index); }
    unsigned char getDelBuffCountEx() const { return countOf(buffDel2); }
    const BuffData* getDelBuffDataEx(unsigned index) const { return at(buffDel2, index); }

    // Samples for a fight that no server is needed for.
    static void generateBuffAddList(Json::Value& json);
    static void generateBuffDelList(Json::Value& json);

    BattleStyle style;
    bool myCard;
    unsigned char cardIndex;
    int damage = 0;
    int recover = 0;
    int gankNum = 0; // the group that the step belongs to
    // -1 until a place is read.
    int support = -1; // the place of a supporter
    std::vector<BuffData> buffAdd;
    std::vector<BuffData> buffDel;
    std::vector<BuffData> buffAdd2;
    std::vector<BuffData> buffDel2;
    std::vector<DamageData> damages;

private:
    template <class T> static unsigned char countOf(const std::vector<T>& list)
    {
        // Holds for lists of up to 255 entries.
        return static_cast<unsigned char>(list.size());
    }
    template <class T> static const T* at(const std::vector<T>& list, unsigned index)
    {
        // The pointer leads into the list, so it is good only until the list changes or the step
        // goes.
        return index < list.size() ? &list[index] : nullptr;
    }
};

} // namespace DB

#pragma once

#include "game/TableManager/TableRow.h"
#include "names/Tables.h"

#include <vector>

namespace DB {

// A line in a list of attributes: the text of the name, the value and one to compare it with.
struct stAttrDescFormat {
    unsigned languageId = 0;
    unsigned value = 0;
    unsigned compared = 0;
};

// A piece of equipment or a formula, in the bag, worn or only shown.
class BagEquip {
public:
    static constexpr unsigned randomFormula = 2300001; // takes any three pieces

    BagEquip() = default;
    BagEquip(
        unsigned baseId, unsigned id, unsigned count = 1, unsigned char place = 0, unsigned char slot = 0);

    bool setBaseId(unsigned baseId);
    unsigned getBaseId() const { return baseId_; }
    EquipDataBase getResData() const;

    std::string getName() const;
    unsigned char getLevel() const;
    unsigned char getRank() const;
    bool isEquip() const;
    bool isFormula() const;
    static std::string getRankLanguageString(unsigned rank);

    unsigned getComposeTarget(unsigned index) const; // of equipment
    unsigned getComposeMaterial(unsigned index) const; // of formulas
    unsigned char getComposeNeedSameMaterialCount(unsigned id) const;
    EquipDataBase getEquipMatchingData() const;

    std::vector<stAttrDescFormat> getAttrInfo() const;
    // Compared with what the piece becomes next.
    std::vector<stAttrDescFormat> getAttrUpInfo() const;
    // All attributes in one line, with what they are for the heroes that the piece was made for.
    // `exclusiveOnly` leaves the common values out.
    static std::string getAttrDesc(EquipDataBase row, bool exclusiveOnly);
    static std::string getAttrDesc(unsigned baseId, bool exclusiveOnly);

    unsigned id = 0;
    unsigned count = 1;
    unsigned extra = 0;
    std::vector<unsigned> materialIds;
    std::vector<unsigned> materialCounts;
    std::vector<unsigned> composeTargets;
    unsigned char place = 0;
    unsigned char slot = 0;

private:
    unsigned baseId_ = 0;
    TableRow row_;
};

} // namespace DB

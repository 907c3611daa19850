#pragma once

#include "game/DBManager/interface/PlayerRecords.h"

namespace DB {

// The places that a player's profile can name, as a tree. Names are looked up in the first country alone.
class StateTable {
public:
    bool load(); // false without the table
    const std::vector<StateCountry>& countries();

    // The empty text for an unknown place.
    std::string provinceName(unsigned char province);
    std::string cityName(unsigned short city);
    std::string provinceAndCity(unsigned char province, unsigned short city);

private:
    const std::vector<StateProvince>& provinces();

    std::vector<StateCountry> countries_;
};

} // namespace DB

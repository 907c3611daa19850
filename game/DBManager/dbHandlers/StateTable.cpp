/*
 * Builds a tree of countries, provinces and cities from the flat rows of a table and looks up
 * names in it. The tree is loaded at the first question, and again at each further one while it is
 * still empty. Rows that share a country and province id meet in one entry, whatever their order.
 */
#include "game/DBManager/dbHandlers/StateTable.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/tables/StateConfigDataBase.h"

#include <algorithm>

namespace DB {

// The entry of that id, added when it is new.
template <class T> static T& entryOf(std::vector<T>& list, decltype(T::id) id, std::uint32_t nameId)
{
    const auto found = std::ranges::find(list, id, &T::id);
    if (found != list.end())
        return *found;
    T entry;
    entry.id = id;
    entry.nameId = nameId;
    // The reference holds only until this list grows again, so load() looks its entries up anew
    // for each row.
    return list.emplace_back(std::move(entry));
}

bool StateTable::load()
{
    // Cleared first, as loading twice would otherwise list the cities twice.
    countries_.clear();
    const auto rows = StateConfigDataBase::all();
    if (!ENGINE_CHECK(rows))
        return false;
    for (const StateConfigDataBase row : rows) {
        // Rows (1, 2, 5) and (1, 2, 6) give one country 1 with one province 2 that holds the
        // cities 5 and 6. The name id of an entry comes from its first row.
        StateCountry& country = entryOf(countries_, row.country(), row.countryNameId());
        StateProvince& province = entryOf(country.provinces, row.province(), row.provinceNameId());
        province.cities.push_back({ row.city(), row.cityNameId() });
    }
    return true;
}

const std::vector<StateCountry>& StateTable::countries()
{
    if (countries_.empty())
        load();
    return countries_;
}

const std::vector<StateProvince>& StateTable::provinces()
{
    static const std::vector<StateProvince> none;
    return countries().empty() ? none : countries_.front().provinces;
}

std::string StateTable::provinceName(unsigned char province)
{
    for (const StateProvince& each : provinces())
        if (each.id == province)
            return text(each.nameId);
    return {};
}

std::string StateTable::cityName(unsigned short city)
{
    for (const StateProvince& province : provinces())
        for (const StateCity& each : province.cities)
            if (each.id == city)
                return text(each.nameId);
    return {};
}

std::string StateTable::provinceAndCity(unsigned char province, unsigned short city)
{
    // Both have to fit: a known city gives the empty text when it is not listed in this province.
    for (const StateProvince& each : provinces())
        if (each.id == province && std::ranges::find(each.cities, city, &StateCity::id) != each.cities.end())
            return text(each.nameId) + "  " + cityName(city);
    return {};
}

} // namespace DB

/*
 * Reduces a row to the key of its table, walking the parts in `key`: as a number by a weighted
 * sum, as text by joining the columns.
 */
#include "game/TableManager/TableInfo.h"

static std::int32_t valueOf(TableRow row, const TableKeyPart& part)
{
    switch (part.type) {
    case 'b':
        return row.numberAt<std::uint8_t>(part.offset);
    case 's':
        return row.numberAt<std::uint16_t>(part.offset);
    default:
        return row.numberAt<std::int32_t>(part.offset);
    }
}

std::uint32_t TableInfo::numberKey(TableRow row) const
{
    std::uint32_t sum = 0;
    // Factors 1000 and 1 with values 7 and 12 give 7012.
    for (const TableKeyPart& part : key)
        if (part.type)
            sum += static_cast<std::uint32_t>(valueOf(row, part)) * part.factor;
    return sum;
}

std::string TableInfo::textKey(TableRow row) const
{
    // Without this a missing row would read as zeros, such as "0_0".
    if (!row)
        return "default";
    std::string joined;
    for (const TableKeyPart& part : key) {
        if (!part.type)
            break;
        if (!joined.empty())
            joined += '_';
        joined += part.type == 'V' ? row.textAt(part.offset) : std::to_string(valueOf(row, part));
    }
    return joined;
}

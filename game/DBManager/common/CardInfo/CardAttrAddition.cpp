/*
 * Parses what is added to an attribute from two table texts and turns it back into text for
 * display. readAttr sets the kind, which both text methods need to tell plain numbers from
 * percentages, so it has to run before them.
 */
#include "game/DBManager/common/CardInfo/CardAttrAddition.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/TextLists.h"
#include "game/base/Format.h"

namespace DB {

static constexpr unsigned qualities = 5;

bool CardAttrAddition::readAttr(const char* text)
{
    if (!ENGINE_CHECK(text))
        return false;
    const auto parts = piecesOf(text, ":");
    if (parts.size() < 2)
        return false;
    attrType = numberOf(parts[0]);
    kind = numberOf(parts[1]);
    return true;
}

bool CardAttrAddition::readAttrValue(const char* text, unsigned quality)
{
    if (!ENGINE_CHECK(text))
        return false;
    const auto parts = piecesOf(text, ",");
    // A short list is refused before anything is stored; pieces beyond the fifth still enter the
    // list.
    if (parts.size() < qualities)
        return false;
    // Quality counts from 1, so quality 3 takes parts[2]; outside 1 to 5 the old value stays.
    if (quality >= 1 && quality <= qualities)
        value = numberOf(parts[quality - 1]);
    for (const std::string& part : parts)
        values_.push_back(numberOf(part));
    return true;
}

std::string CardAttrAddition::getValueString() const
{
    switch (kind) {
    case absolute:
        return std::to_string(value);
    case percent:
        return std::to_string(value / 100) + "%";
    default:
        return {};
    }
}

std::vector<std::string> CardAttrAddition::getAllValueString() const
{
    // The card's own value picks one format for the whole list: with 1250 here, an entry of 1000
    // reads 10.00%.
    const char* percentFormat = value % 100 == 0 ? "%.0f%%" : "%.2f%%";
    std::vector<std::string> texts;
    for (const unsigned each : values_)
        texts.push_back(kind == percent ? Base::format(percentFormat, each / 100.0) : std::to_string(each));
    return texts;
}

} // namespace DB

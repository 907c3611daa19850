/*
 * Applies a route's rules to the player: conditions first, then changes, then gifts and a letter.
 * Each kind of rule maps paths in the player's data to values, and carryOut() hands them one by
 * one to the function that the table of parts names. The first code other than Done ends the work
 * and goes back to the caller.
 */
#include "practice/Changes.h"

#include "practice/JsonText.h"
#include "practice/Letters.h"
#include "practice/Prizes.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace practice {

namespace {

bool isAmong(const Json::Value& value, const Json::Value& oneOrMore)
{
    return oneOrMore.isArray() ? std::ranges::count(oneOrMore, value) > 0 : value == oneOrMore;
}

// "goods[id]" is the list "goods", whose elements are known by their "id".
std::pair<Json::Value*, std::string> listAndKey(Player& player, const std::string& path)
{
    // For "goods[id]" the bracket is at 5 and the length is 9, so the key starts at 6 and has 9 -
    // 5 - 2 = 2 letters. The path must have its brackets. The list is the player's own, not a
    // copy.
    const auto bracket = path.find('[');
    return { &player[path.substr(0, bracket)], path.substr(bracket + 1, path.size() - bracket - 2) };
}

Json::Value* elementOf(Json::Value& list, const std::string& key, const Json::Value& value)
{
    const auto element =
        std::find_if(list.begin(), list.end(), [&](const Json::Value& each) { return each[key] == value; });
    return element == list.end() ? nullptr : &*element;
}

Code need(Request& request, const std::string& path, const Json::Value& value)
{
    // A plain value, or a list of allowed ones, is compared with what lies at the path. An object
    // instead describes an element of a list, found by its key.
    if (!value.isObject())
        return isAmong(request.player[path], value) ? Done : NotPossible;
    const auto [list, key] = listAndKey(request.player, path);
    const Json::Value* const element = elementOf(*list, key, value[key]);
    if (!element)
        return NoSuchThing;
    // Laying the wanted fields over the element changes nothing only if it has them all already.
    // An element with level 2 passes for level 2 and is refused for level 5.
    return merged(*element, value) == *element ? Done : NotPossible;
}

Code needAtLeast(Request& request, const std::string& path, const Json::Value& number)
{
    return request.player.number(path) >= number.asInt64() ? Done : NotPossible;
}

Code mark(Request& request, const std::string& path, const Json::Value& fields)
{
    const auto [list, key] = listAndKey(request.player, path);
    Json::Value* const element = elementOf(*list, key, fields[key]);
    if (!element)
        return NoSuchThing;
    request.marked = merged(*element, fields);
    // Setting fields that are already so is refused, which keeps a reward from being taken twice.
    // With the key alone there is nothing to set: the element is only looked up and kept in
    // request.marked.
    if (fields.size() > 1 && request.marked == *element)
        return NoneLeft;
    *element = request.marked;
    return Done;
}

Code remove(Request& request, const std::string& path, const Json::Value& values)
{
    const auto [list, key] = listAndKey(request.player, path);
    Json::Value left(Json::arrayValue);
    for (const Json::Value& element : *list)
        if (!isAmong(element[key], values))
            left.append(element);
    // One removed element is enough for Done, even if more were named.
    const bool isFound = left.size() < list->size();
    *list = left;
    return isFound ? Done : NoSuchThing;
}

Code addOnce(Request& request, const std::string& path, const Json::Value& value)
{
    Json::Value& list = request.player[path];
    if (std::ranges::count(list, value) > 0)
        return NoneLeft;
    list.append(value);
    return Done;
}

Code add(Request& request, const std::string& path, const Json::Value& amount)
{
    request.player.add(path, amount.asInt64());
    return Done;
}

Code set(Request& request, const std::string& path, const Json::Value& value)
{
    request.player[path] = value;
    return Done;
}

// Ties a member of Route to the function that carries it out, so a new kind of rule needs only a
// line in the table, at its proper turn.
struct Part {
    Json::Value Route::*pattern;
    Code (*carryOut)(Request&, const std::string& path, const Json::Value& value);
};
// In this order: what comes later can speak of what went before.
constexpr Part parts[] = { { &Route::needs, need }, { &Route::atLeast, needAtLeast }, { &Route::marks, mark },
    { &Route::removes, remove }, { &Route::pays, pay }, { &Route::once, addOnce }, { &Route::adds, add },
    { &Route::sets, set } };

} // namespace

Code pay(Request& request, const std::string& path, const Json::Value& amount)
{
    // Gold goes through the player's own pay(), which tells whether there was enough.
    if (path == "info.gold")
        return request.player.pay(amount.asInt64()) ? Done : TooLittleGold;
    // Having exactly the amount is enough and leaves 0.
    if (request.player.number(path) < amount.asInt64())
        return path == "info.strength" ? TooLittleStamina : NoneLeft;
    request.player.add(path, -amount.asInt64());
    return Done;
}

Code carryOut(
    const Route& route, Request& request, const std::function<Json::Value(const Json::Value&)>& filled)
{
    for (const Part& part : parts) {
        // Filled in only when its turn comes, not all at the start: otherwise a later part could
        // not use what mark() has left in request.marked.
        const Json::Value values = filled(route.*part.pattern);
        for (const std::string& path : values.getMemberNames()) {
            // Else a slip of the pen would bring the player nothing, and nobody would notice.
            if (!request.player.has(path.substr(0, path.find('['))))
                throw std::runtime_error("no player has " + path);
            if (const Code code = part.carryOut(request, path, values[path]); code != Done)
                return code;
        }
    }
    // Gifts and letter wait until every part has passed, so a refused request brings neither.
    if (!route.gives.isNull())
        request.got["won"] = give(request.world, request.player, thingsOf(filled(route.gives)));
    if (!route.letter.isNull())
        receiveLetter(request.player, filled(route.letter));
    return Done;
}

} // namespace practice

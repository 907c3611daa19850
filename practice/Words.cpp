/*
 * Turns a JSON pattern into a filled copy. The pattern is walked recursively: a path gives way to
 * the value it leads to, a calculation to its result, and lists and objects are rebuilt piece by
 * piece. All paths end in one lookup among the added values, which are held by pointer. What goes
 * wrong is noted as a fault, and the filling goes on.
 */
#include "practice/Words.h"

#include <cstdlib>
#include <sstream>

namespace practice {

namespace {

constexpr const char* spread = "...";

bool isPath(const std::string& text)
{
    return text.size() > 1 && text[0] == '$';
}

} // namespace

Json::Value Words::fill(const Json::Value& pattern)
{
    if (pattern.isString())
        return fillText(pattern.asString());
    if (pattern.isArray())
        return fillList(pattern);
    return pattern.isObject() ? fillObject(pattern) : pattern;
}

Json::Value Words::fillText(const std::string& text)
{
    if (!isPath(text))
        return text;
    // What is found goes in with its type and is not filled again; a space makes the text a
    // calculation with a whole number as its result.
    return text.find(' ') == text.npos ? find(text.substr(1)) : Json::Value(Json::Int64(calculate(text)));
}

// Products and quotients come before sums.
std::int64_t Words::calculate(const std::string& text)
{
    std::istringstream terms(text);
    // The product that is still growing stays out of the sum until a plus or minus follows. With
    // 20 for $n, "$n - 6 * 2" has the sum 20 and the product -6, then -12, and gives 8.
    std::int64_t sum = 0, product = 0;
    std::string sign = "+";
    for (std::string term; terms >> term; terms >> sign) {
        if (sign == "*") {
            product *= numberOf(term);
            continue;
        }
        if (const std::int64_t parts = sign == "/" ? numberOf(term) : 0; parts != 0) {
            product /= parts;
            continue;
        }
        // A divisor of 0 also comes this far, with its sign "/", and is noted instead of dividing.
        if (sign != "+" && sign != "-")
            faults_.push_back('"' + text + "\" cannot be calculated");
        sum += product;
        product = sign == "-" ? -numberOf(term) : numberOf(term);
    }
    return sum + product;
}

std::int64_t Words::numberOf(const std::string& term)
{
    const Json::Value& value = isPath(term) ? find(term.substr(1)) : Json::Value::nullSingleton();
    if (value.isIntegral())
        return value.asInt64();
    const std::string text = value.isString() ? value.asString() : term;
    char* end = nullptr;
    const std::int64_t number = std::strtoll(text.c_str(), &end, 10);
    if (*end)
        faults_.push_back(term + " is no number");
    return number;
}

Json::Value Words::fillList(const Json::Value& list)
{
    Json::Value filled(Json::arrayValue);
    for (const Json::Value& element : list) {
        const bool isList = element.isString() && element.asString().starts_with(spread);
        if (!isList) {
            filled.append(fill(element));
            continue;
        }
        for (const Json::Value& each : fillText(element.asString().substr(3)))
            filled.append(each);
    }
    return filled;
}

Json::Value Words::fillObject(const Json::Value& object)
{
    // The spread comes first, so that the object's own fields replace those of the same name.
    Json::Value filled = object.isMember(spread) ? fill(object[spread]) : Json::Value(Json::objectValue);
    for (const std::string& name : object.getMemberNames())
        if (name != spread)
            filled[fillText(name).asString()] = fill(object[name]);
    return filled;
}

const Json::Value& Words::find(const std::string& path)
{
    const auto end = path.find_first_of(".[");
    const auto root = values_.find(path.substr(0, end));
    if (root != values_.end()) {
        const std::string rest = end == path.npos ? "" : path.substr(end);
        if (const Json::Value& value = Json::Path(rest).resolve(*root->second); !value.isNull())
            return value;
    }
    faults_.push_back("there is no $" + path);
    return Json::Value::nullSingleton();
}

} // namespace practice

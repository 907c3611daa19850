/*
 * Reads JSON from files and texts, writes it, and works on the trees in between, with jsoncpp. A
 * file may hold comments and comes out translated, and a slip in it throws; a text is parsed
 * strictly, and a slip in it gives back nothing. The functions on trees are recursive; merging and
 * copying go field by field through objects but take an array as one piece.
 */
#include "practice/JsonText.h"

#include "practice/Language.h"

#include <json/reader.h>
#include <json/writer.h>

#include <fstream>
#include <memory>
#include <stdexcept>

namespace practice {

Json::Value readJson(const std::string& file)
{
    std::ifstream stream(file);
    if (!stream)
        throw std::runtime_error("cannot read " + file);
    Json::CharReaderBuilder builder;
    builder["rejectDupKeys"] = true;
    builder["collectComments"] = false; // or they would be sent
    Json::Value value;
    std::string slips;
    if (!Json::parseFromStream(builder, stream, &value, &slips))
        throw std::runtime_error(file + ":\n" + slips);
    return translated(std::move(value));
}

std::optional<Json::Value> parseJson(const std::string& text)
{
    Json::CharReaderBuilder builder;
    Json::CharReaderBuilder::strictMode(&builder.settings_);
    const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
    Json::Value value;
    try {
        if (!reader->parse(text.data(), text.data() + text.size(), &value, nullptr))
            return std::nullopt;
    } catch (const Json::Exception&) { // nested too deeply
        return std::nullopt;
    }
    return value;
}

std::string writeJson(const Json::Value& value)
{
    Json::StreamWriterBuilder builder;
    builder["indentation"] = "";
    builder["emitUTF8"] = true;
    return Json::writeString(builder, value);
}

void forgetTypes(Json::Value& value)
{
    // 5u becomes 5, so that it equals a 5 that was parsed. What is too large for a signed 64-bit
    // number stays unsigned.
    if (value.type() == Json::uintValue && value.isInt64())
        value = value.asInt64();
    for (Json::Value& part : value)
        forgetTypes(part);
}

Json::Value merged(Json::Value base, const Json::Value& own)
{
    // jsoncpp counts null as an object without fields: {"a":1} merged with null is still {"a":1}.
    if (!base.isObject() || !own.isObject())
        return own;
    for (const std::string& name : own.getMemberNames())
        base[name] = base.isMember(name) ? merged(base[name], own[name]) : own[name];
    return base;
}

void copyChanges(Json::Value& copy, const Json::Value& original)
{
    if (copy == original)
        return;
    // isObject() would hold for null as well, so the types themselves are compared.
    if (copy.type() != Json::objectValue || original.type() != Json::objectValue) {
        copy = original;
        return;
    }
    for (const std::string& name : copy.getMemberNames())
        if (!original.isMember(name))
            copy.removeMember(name);
    // A field that the copy lacks is created as null by copy[name] and then takes the original's
    // value.
    for (const std::string& name : original.getMemberNames())
        copyChanges(copy[name], original[name]);
}

} // namespace practice

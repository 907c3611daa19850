/*
 * Turns the text of a layout file into a tree of records. loadLevelFromFile finds the scene, and
 * analyzeBody then goes through its block key by key, filling the record it was given. A LAYER key
 * leads to analyzeChild, which makes a record of the right class, calls analyzeBody for the inner
 * block and hangs the result under the parent. One cursor is handed from reader to reader, each
 * returning where the next should go on, and a null ends the loops above it.
 */
#include "game/Kestrin/Game/KSGame.h"

#include "game/Kestrin/Game/ControlKind.h"
#include "game/Kestrin/KSUtils.h"
#include "game/Kestrin/TextFile.h"
#include "game/base/Check.h"

#include <algorithm>
#include <cstring>

namespace Kestrin {

using engine::log;
using engine::LogLevel;

// No layout comes near it.
static constexpr int deepest = 32;

static const char* findScene(const char* cursor, const std::string& sceneName)
{
    std::string text;
    do {
        text.clear();
        cursor = KSUtils::analyzeString(text, cursor);
    } while (cursor && text != sceneName);
    // skipContent serves as a test here: it gives null unless the braces of the block balance, so
    // a scene cut off in the file is refused before reading starts.
    return KSUtils::skipContent(cursor) ? KSUtils::findPointAfterKey(cursor, "{") : nullptr;
}

std::unique_ptr<SceneData> KSGame::loadLevelFromFile(const std::string& path, const std::string& sceneName)
{
    if (path.empty() || sceneName.empty())
        return nullptr;
    // The cursors point into file.text, so file must live until analyzeBody is done. The records
    // hold copies.
    const TextFile file(path);
    const Cursor body = findScene(file.text.c_str(), sceneName);
    if (!body) {
        log(LogLevel::Error, "Data of game is invalid %s", file.path.c_str());
        return nullptr;
    }
    auto scene = std::make_unique<SceneData>();
    analyzeBody(body, *scene, 0);
    return scene;
}

KSGame::Cursor KSGame::analyzeBody(Cursor cursor, ControllData& record, int depth)
{
    const auto at = [&cursor](const char* key) { return KSUtils::checkBeginingWithKey(cursor, key); };
    while ((cursor = KSUtils::skipSpace(cursor)) && *cursor) {
        if (at("}"))
            return KSUtils::skipComment(cursor + 1);
        if (at("POS")) {
            int x = 0, y = 0;
            cursor = KSUtils::analyzeIntUntilSpace(x, cursor + std::strlen("POS"));
            cursor = KSUtils::analyzeIntUntilSpace(y, cursor);
            record.x = static_cast<std::int16_t>(x);
            record.y = static_cast<std::int16_t>(y);
        } else if (at("MAP")) {
            cursor = analyzeMap(cursor, record);
        } else if (at("ANCHOR")) {
            int anchor = 0;
            cursor = KSUtils::skipLine(KSUtils::analyzeIntAfterKey(anchor, cursor, "ANCHOR"));
            record.anchor = static_cast<std::uint16_t>(anchor);
        } else if (at("PARAMS")) {
            cursor = KSUtils::skipLine(analyzeParams(cursor + std::strlen("PARAMS"), record));
        } else if (at("LAYER")) {
            cursor = analyzeChild(cursor + std::strlen("LAYER"), record, depth + 1);
        } else {
            cursor = KSUtils::skipLine(cursor);
        }
    }
    return nullptr;
}

KSGame::Cursor KSGame::analyzeMap(Cursor cursor, ControllData& record)
{
    std::string name;
    cursor = KSUtils::analyzeString(name, cursor);
    if (record.type == ControlType::Tiled)
        static_cast<TiledData&>(record).mapName = name.substr(0, TiledData::longestMapName);
    return cursor;
}

// The record for a kind of layer, or null when there is no such kind. What tells its class must stand before
// its body.
static std::unique_ptr<ControllData> makeRecord(const std::string& kind, const char* cursor, const char* body)
{
    if (kind.starts_with("TILED_LAYER"))
        return std::make_unique<TiledData>();
    if (kind.starts_with("DUMMY"))
        return std::make_unique<DummyData>();
    if (!kind.starts_with("OBJECT_LAYER"))
        return nullptr;
    std::string className;
    const char* read = KSUtils::analyzeStringAfterKey(className, cursor, "TEMPLATE");
    // The search for TEMPLATE does not stop at the brace. Without the comparison, a layer that
    // lacks the key would take the class of a layer inside it.
    return ControlKind::of(read && read < body ? className : std::string()).make();
}

KSGame::Cursor KSGame::analyzeChild(Cursor cursor, ControllData& parent, int depth)
{
    std::string kind;
    cursor = KSUtils::analyzeCharUntilSpace(kind, cursor);
    const Cursor body = KSUtils::findPointAfterKey(cursor, "{");
    if (!body)
        return nullptr;
    auto record = makeRecord(kind, cursor, body);
    // Layers right under the scene have depth 1. The limit bounds the recursion between
    // analyzeBody and this method. A refused layer is skipped with its whole block, and its
    // siblings are still read.
    if (!GAME_CHECK(record, "Unknown layer type.") || !GAME_CHECK(depth <= deepest, "Layers lie too deep."))
        return KSUtils::skipContent(cursor);
    GAME_CHECK(parent.type != ControlType::Scene || record->type == ControlType::Layer,
        "Child of scene should be a layer.");

    std::string name;
    int id = 0;
    // From "Main-5" this takes the name Main and the id 5. A match beyond the brace belongs to
    // something inside, so it is not used and the id stays 0.
    const Cursor read = KSUtils::analyzeNameAndId(name, id, cursor);
    if (GAME_CHECK(read && read < body, "A layer has no name and id.")) {
        record->id = static_cast<std::uint16_t>(id);
        if (record->type == ControlType::Layer)
            record->name = name;
    }
    cursor = analyzeBody(body, *record, depth);
    // The record is kept even if its body ran into the end of the text and the cursor is null.
    parent.children.push_back(std::move(record));
    return cursor;
}

// A word among the numbers of a line reads as 0.
static bool isParameterNext(const char* cursor)
{
    const char* next = KSUtils::skipSpace(cursor);
    if (!next || !*next || *next == '}')
        return false;
    // A number may stand on a later line, but a word counts only if no line break comes before it:
    // a word that opens a new line is taken as the next key and ends the parameters.
    return std::strchr("+-0123456789", *next) || std::find(cursor, next, '\n') == next;
}

KSGame::Cursor KSGame::analyzeParams(Cursor cursor, ControllData& record)
{
    bool complete = true;
    const auto readTo = [&](const auto& set) {
        int value = 0;
        std::string description;
        // Once a value is missing this stays false, so the later fields are not read and keep
        // their defaults.
        complete = complete && isParameterNext(cursor);
        if (!complete)
            return;
        cursor = KSUtils::analyzeParamAndDesc(value, description, cursor);
        set(value);
    };
    const auto read = [&](auto& field) {
        // A bool field turns true for any number but 0, and -1 in an unsigned 16-bit field becomes
        // 65535.
        readTo([&](int value) { field = static_cast<std::remove_reference_t<decltype(field)>>(value); });
    };
    const auto readScale = [&](float& scale) {
        // 50 becomes 0.5. 100 keeps what the constructor set: 1 in ordinary records, 100 in those
        // built on ListRecord.
        readTo([&](int percent) { scale = percent == 100 ? scale : static_cast<float>(percent) / 100; });
    };
    // The descriptions beside the numbers are ignored, so this order is the format: moving a line
    // here would put values into the wrong fields.
    read(record.param0);
    read(record.param1);
    read(record.width);
    read(record.height);
    read(record.animationClip);
    read(record.spriteIndex);
    read(record.zOrder);
    read(record.tag);
    read(record.param8);
    readScale(record.scaleX);
    readScale(record.scaleY);
    read(record.visible);
    read(record.enabled);
    // A value with inLayouts false takes up no number in the file.
    for (const ControlValue& value : ControlKind::of(record.type).values)
        if (value.inLayouts)
            readTo([&](int number) { value.set(record, number); });
    GAME_CHECK(complete, "A layer has too few parameters.");
    return cursor;
}

} // namespace Kestrin

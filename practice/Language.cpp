/*
 * Chooses between Chinese and English once and swaps whole texts by looking them up in a table.
 * The language is asked of the game's database at first use, and the table is built from it at its
 * own first use; both then stay in static variables. So speakEnglish() has an effect on the texts
 * only before the first lookup. The way back uses a second table, made by turning the first
 * around.
 */
#include "practice/Language.h"

#include "practice/World.h"

#include <fstream>
#include <memory>
#include <sqlite3.h>
#include <sstream>

namespace practice {

namespace {

// As the game itself reads it. Without its database it is Chinese.
bool isGameEnglish()
{
    constexpr int english = 2;
    sqlite3* file = nullptr;
    // Failures need no branch: without a database or a row the query stays null or yields nothing,
    // sqlite3_step() does not return SQLITE_ROW, and the answer is Chinese.
    sqlite3_open_v2(GAME_DATABASE, &file, SQLITE_OPEN_READONLY, nullptr);
    const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database(file, sqlite3_close);
    sqlite3_stmt* query = nullptr;
    sqlite3_prepare_v2(file, "select language from clientversion", -1, &query, nullptr);
    // Declared after the database and so destroyed before it: sqlite3_close() refuses while a
    // statement is still open.
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> row(query, sqlite3_finalize);
    return sqlite3_step(query) == SQLITE_ROW && sqlite3_column_int(query, 0) == english;
}

bool& isEnglish()
{
    static bool isEnglish = isGameEnglish();
    return isEnglish;
}

using Words = std::map<std::string, std::string>;

const Words& words()
{
    static const Words words = isEnglish() ? englishTexts() : Words();
    return words;
}

const Words& chineseWords()
{
    static const Words back = [] {
        Words back;
        // Where two Chinese texts share an English one, the first in the order of the map is kept.
        for (const auto& [chinese, english] : words())
            back.try_emplace(english, chinese);
        return back;
    }();
    return back;
}

Json::Value replaced(Json::Value document, const Words& words)
{
    if (document.isString()) {
        const auto found = words.find(document.asString());
        return found != words.end() ? found->second : document;
    }
    // Goes through the values of arrays and objects; the names of fields stay as they are. Without
    // words the walk is spared.
    if (!words.empty())
        for (Json::Value& part : document)
            part = replaced(std::move(part), words);
    return document;
}

} // namespace

void speakEnglish()
{
    isEnglish() = true;
}

std::string say(std::string text, std::initializer_list<std::string> values)
{
    if (const auto found = words().find(text); found != words().end())
        text = found->second;
    // The search goes on behind each inserted value, so a "%s" within a value is not filled:
    // "%s-%s" with "%s" and "b" gives "%s-b". Values left over are ignored.
    std::size_t place = 0;
    for (const std::string& value : values) {
        place = text.find("%s", place);
        if (place == text.npos)
            break;
        text.replace(place, 2, value);
        place += value.size();
    }
    return text;
}

std::string gameText(const std::string& name)
{
    std::ifstream file(GAME_TEXTS);
    for (std::string line; std::getline(file, line);) {
        std::istringstream cells(line);
        std::string number, found, chinese, english;
        for (std::string* cell : { &number, &found, &chinese, &english })
            std::getline(cells, *cell, '\t');
        if (found == name)
            return isEnglish() ? english : chinese;
    }
    return {};
}

Json::Value translated(Json::Value document)
{
    return replaced(std::move(document), words());
}

Json::Value inChinese(Json::Value document)
{
    return replaced(std::move(document), chineseWords());
}

std::map<std::string, std::string> englishTexts()
{
    std::map<std::string, std::string> texts;
    std::ifstream file(ownFiles() + "english.tsv");
    // The first tab divides the line, and further ones belong to the English text. Lines without a
    // tab are skipped, and a later line for the same text wins.
    for (std::string line; std::getline(file, line);)
        if (const auto tab = line.find('\t'); tab != line.npos)
            texts[line.substr(0, tab)] = line.substr(tab + 1);
    return texts;
}

} // namespace practice

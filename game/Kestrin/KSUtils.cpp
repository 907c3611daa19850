/*
 * Small readers for the text of layouts and templates, each working on a cursor into a
 * zero-terminated string. They take a null cursor and hand null on, so calls can be nested and the
 * result tested once at the end. The skip and find functions only move; the analyze ones also
 * store what they passed and return the place behind it. When the quotes, brackets or key they
 * look for are missing, the output meant for that text keeps its old value.
 */
#include "game/Kestrin/KSUtils.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace Kestrin {

using Cursor = KSUtils::Cursor;

// Longer ones are cut.
static constexpr std::size_t longestNumber = 31, longestText = 127;
// With = among them, "KEY = 5" reads the same as "KEY 5".
static constexpr char separators[] = "\t\n\r =";

static int toInt(Cursor begin, Cursor end)
{
    const std::string digits(begin, std::min<std::size_t>(end - begin, longestNumber));
    // Base 0 lets the prefix decide: 0x10 is 16, 010 is 8 and 10 is 10. A word gives 0, which the
    // reading of layout parameters relies on.
    return static_cast<int>(std::strtol(digits.c_str(), nullptr, 0));
}

static std::string toText(Cursor begin, Cursor end)
{
    return std::string(begin, std::min<std::size_t>(end - begin, longestText));
}

static Cursor find(Cursor cursor, char wanted)
{
    return cursor ? std::strchr(cursor, wanted) : nullptr;
}

Cursor KSUtils::skipSpace(Cursor cursor)
{
    return cursor ? cursor + std::strspn(cursor, separators) : nullptr;
}

Cursor KSUtils::findSpace(Cursor cursor)
{
    return cursor ? cursor + std::strcspn(cursor, separators) : nullptr;
}

Cursor KSUtils::skipLine(Cursor cursor)
{
    const Cursor end = find(cursor, '\n');
    // Blank lines and indentation go too. A last line without a line break gives null.
    return end ? skipSpace(end + 1) : nullptr;
}

Cursor KSUtils::skipComment(Cursor cursor)
{
    for (cursor = skipSpace(cursor); cursor; cursor = skipSpace(cursor)) {
        if (checkBeginingWithKey(cursor, "//"))
            cursor = findPointAfterKey(cursor, "\n");
        else if (checkBeginingWithKey(cursor, "/*"))
            cursor = findPointAfterKey(cursor + 2, "*/");
        else
            return cursor;
    }
    return nullptr;
}

Cursor KSUtils::skipContent(Cursor cursor)
{
    cursor = find(cursor, '{');
    for (int open = 0; cursor; cursor = std::strpbrk(cursor, "{}")) {
        // For {a{b}c}d the count runs 1, 2, 1, 0 and the result points at d. If the text ends
        // earlier, the cursor turns null and the loop stops.
        open += *cursor++ == '{' ? 1 : -1;
        if (open == 0)
            return cursor;
    }
    return nullptr;
}

Cursor KSUtils::findPointAfterKey(Cursor cursor, const char* key)
{
    const Cursor found = cursor ? std::strstr(cursor, key) : nullptr;
    return found ? found + std::strlen(key) : nullptr;
}

bool KSUtils::checkBeginingWithKey(Cursor cursor, const char* key)
{
    return cursor && std::strncmp(cursor, key, std::strlen(key)) == 0;
}

Cursor KSUtils::analyzeCharUntilSpace(std::string& out, Cursor cursor)
{
    cursor = skipSpace(cursor);
    const Cursor end = findSpace(cursor);
    // An empty word leaves out as it was. At the end of the text the result is still a cursor, not
    // null.
    if (end != cursor)
        out = toText(cursor, end);
    return end;
}

Cursor KSUtils::analyzeIntUntilSpace(int& out, Cursor cursor)
{
    cursor = skipSpace(cursor);
    const Cursor end = findSpace(cursor);
    if (end)
        out = toInt(cursor, end);
    return end;
}

Cursor KSUtils::analyzeUIntUntilSpace(unsigned& out, Cursor cursor)
{
    std::string digits;
    const Cursor end = analyzeCharUntilSpace(digits, cursor);
    // Base 16 with or without a prefix: 10 gives 16 here but 10 in toInt.
    if (end)
        out = static_cast<unsigned>(std::strtoul(digits.substr(0, longestNumber).c_str(), nullptr, 16));
    return end;
}

Cursor KSUtils::analyzeString(std::string& out, Cursor cursor)
{
    const Cursor begin = findPointAfterKey(cursor, "\"");
    const Cursor end = find(begin, '"');
    if (!end)
        return nullptr;
    // Empty quotes leave out untouched, so a caller that reuses a string has to clear it.
    if (end != begin)
        out = toText(begin, end);
    return end + 1;
}

Cursor KSUtils::analyzeParamAndDesc(int& out, std::string& description, Cursor cursor)
{
    cursor = analyzeIntUntilSpace(out, cursor);
    // The number reader stops on the separator without passing it, so a = right behind the digits
    // is still visible and announces the quoted text.
    return cursor && *cursor == '=' ? analyzeString(description, cursor) : cursor;
}

Cursor KSUtils::analyzeNameAndId(std::string& name, int& id, Cursor cursor)
{
    const Cursor begin = findPointAfterKey(cursor, "\"");
    // The first dash divides: "a-b-7" gives the name a, and b-7 reads as the id 0.
    const Cursor minus = find(begin, '-');
    const Cursor end = find(minus, '"');
    if (!end)
        return nullptr;
    if (minus != begin)
        name = toText(begin, minus);
    if (end != minus + 1)
        id = toInt(minus + 1, end);
    return end + 1;
}

Cursor KSUtils::analyzeIndex(int& out, Cursor cursor)
{
    const Cursor begin = findPointAfterKey(cursor, "[");
    const Cursor end = find(begin, ']');
    if (!end)
        return nullptr;
    // [12] gives 12, and [] gives 0 as it has no digits.
    out = toInt(begin, end);
    return end + 1;
}

Cursor KSUtils::analyzeStringAfterKey(std::string& out, Cursor cursor, const char* key)
{
    // The key is searched for in all the text ahead, so a caller that must stay within a block has
    // to compare the result with the block's limits.
    return analyzeString(out, findPointAfterKey(cursor, key));
}

Cursor KSUtils::analyzeIntAfterKey(int& out, Cursor cursor, const char* key)
{
    return analyzeIntUntilSpace(out, findPointAfterKey(cursor, key));
}

Cursor KSUtils::analyzeUIntAfterKey(unsigned& out, Cursor cursor, const char* key)
{
    return analyzeUIntUntilSpace(out, findPointAfterKey(cursor, key));
}

Cursor KSUtils::analyzeCharAfterKey(std::string& out, Cursor cursor, const char* key)
{
    return analyzeCharUntilSpace(out, findPointAfterKey(cursor, key));
}

Cursor KSUtils::analyzeIndexAfterKey(int& out, Cursor cursor, const char* key)
{
    return analyzeIndex(out, findPointAfterKey(cursor, key));
}

} // namespace Kestrin

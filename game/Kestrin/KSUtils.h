#pragma once

#include <string>

namespace Kestrin {

// Reads the text files of layouts, maps and sprites. A reader walks one cursor forward through the whole
// text, which ends with a NUL. Every function returns the cursor behind what it read, or null when there was
// no such thing; a null cursor stays null, so that a reader may call one after the other and test the last.
class KSUtils {
public:
    using Cursor = const char*;

    // Blanks, line ends and equals signs separate.
    static Cursor skipSpace(Cursor cursor);
    static Cursor findSpace(Cursor cursor);
    static Cursor skipLine(Cursor cursor);
    // Comments as in C++, and what separates.
    static Cursor skipComment(Cursor cursor);
    // Behind the brace that closes the next one to open.
    static Cursor skipContent(Cursor cursor);
    // The key may stand anywhere ahead.
    static Cursor findPointAfterKey(Cursor cursor, const char* key);
    static bool checkBeginingWithKey(Cursor cursor, const char* key);

    // Numbers end where something separates; what is no number reads as 0.
    static Cursor analyzeCharUntilSpace(std::string& out, Cursor cursor);
    static Cursor analyzeIntUntilSpace(int& out, Cursor cursor);
    static Cursor analyzeUIntUntilSpace(unsigned& out, Cursor cursor); // hexadecimal
    // The next text between quotes; an empty one leaves `out` alone.
    static Cursor analyzeString(std::string& out, Cursor cursor);
    // 12="what it means"
    static Cursor analyzeParamAndDesc(int& out, std::string& description, Cursor cursor);
    // "name-12"
    static Cursor analyzeNameAndId(std::string& name, int& id, Cursor cursor);
    // [12]
    static Cursor analyzeIndex(int& out, Cursor cursor);

    static Cursor analyzeStringAfterKey(std::string& out, Cursor cursor, const char* key);
    static Cursor analyzeIntAfterKey(int& out, Cursor cursor, const char* key);
    static Cursor analyzeUIntAfterKey(unsigned& out, Cursor cursor, const char* key);
    static Cursor analyzeCharAfterKey(std::string& out, Cursor cursor, const char* key);
    static Cursor analyzeIndexAfterKey(int& out, Cursor cursor, const char* key);
};

} // namespace Kestrin

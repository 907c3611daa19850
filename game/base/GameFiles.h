#pragma once

#include <string>

namespace Base {

// Appends the whole file of the game's data. A missing one appends nothing; false only for a null path.
bool decryptFile(const char* path, std::string& out);
// The JSON file of a ".cpt" name.
bool readConfigFile(const char* name, std::string& out);

// The game database is read from a copy in the player's folder, renewed at every start, or as it was shipped
// when there is no room for one.
std::string getGameSqliteDBReadPath();
void initGameSqliteDBData();

const char* getFontNameById(unsigned char id);
bool isValidSpriteFile(const char* name);
bool isValidSoundFile(const char* name);
bool isFileExists(const char* path, bool = false);
// A folder that everybody may use; true also when it is there already.
bool createPath(const char* path);

} // namespace Base

#pragma once

#include <string>

// The player's settings: one "key=value" a line in a text file of the writable folder. Each call reads the
// file anew. The value of the key "password" is sealed in the file.
class MyFileUtils {
public:
    // The empty text for a missing file or key.
    static std::string getFileByName(const std::string& name);
    static std::string getFileKey(const std::string& key, const std::string& fileName);
    // An empty value removes the key.
    static int saveFile(const std::string& key, const std::string& value, const std::string& fileName);

    static std::string getUserDataFromFile(const std::string& key);
    static void saveUserDataToFile(const std::string& key, const std::string& value);
};

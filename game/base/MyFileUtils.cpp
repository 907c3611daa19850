/*
 * Keeps settings as a map between reading and writing. saveFile parses the whole file, sets one
 * entry and renders all of them again, so the lines come out sorted by key and those that parse
 * did not accept are gone. The password is opened at the end of parse and sealed in render; in
 * between, and for whoever asks getFileKey, it is plain.
 */
#include "game/base/MyFileUtils.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "game/base/SecretStore.h"
#include "game/base/TextCut.h"

#include <map>

static constexpr const char* userData = "userdata.txt";
static constexpr const char* secretKey = "password";

using Entries = std::map<std::string, std::string>;

static Entries parse(const std::string& file)
{
    Entries entries;
    for (const std::string& line : split(file, "\n")) {
        const std::vector<std::string> pieces = split(line, "=");
        // Lines that do not split into exactly a key and a value are passed over. When a key comes
        // twice, the later line wins.
        if (pieces.size() == 2 && !pieces[0].empty())
            entries[pieces[0]] = pieces[1];
    }
    if (const auto secret = entries.find(secretKey); secret != entries.end())
        secret->second = Base::secretStore().unprotect(secret->second);
    return entries;
}

// Nothing when an entry could not be read back as it is: it would change others.
static std::optional<std::string> render(Entries entries)
{
    std::string file;
    for (auto& [key, value] : entries) {
        // This is how an empty value removes its key. It comes before the sealing, so an empty
        // password leaves no line either.
        if (value.empty())
            continue;
        if (key == secretKey)
            value = Base::secretStore().protect(value);
        // The test sees the password in its sealed form, so the password itself may contain "=" or
        // a line break as long as the sealed text does not.
        if (key.empty() || (key + value).find_first_of("=\n") != std::string::npos)
            return std::nullopt;
        file += key + "=" + value + "\n";
    }
    return file;
}

std::string MyFileUtils::getFileByName(const std::string& name)
{
    return engine::files::read(engine::files::writableFolder() + name).value_or("");
}

std::string MyFileUtils::getFileKey(const std::string& key, const std::string& fileName)
{
    return parse(getFileByName(fileName))[key];
}

int MyFileUtils::saveFile(const std::string& key, const std::string& value, const std::string& fileName)
{
    Entries entries = parse(getFileByName(fileName));
    entries[key] = value;
    const std::optional<std::string> file = render(std::move(entries));
    // When render refuses, nothing is written and the old file stays whole.
    if (!file || !engine::files::write(engine::files::writableFolder() + fileName, *file))
        engine::log(engine::LogLevel::Error, "save file error");
    return 0;
}

std::string MyFileUtils::getUserDataFromFile(const std::string& key)
{
    return getFileKey(key, userData);
}

void MyFileUtils::saveUserDataToFile(const std::string& key, const std::string& value)
{
    saveFile(key, value, userData);
}

#pragma once

#include <optional>
#include <string>

namespace engine::files {

// Where the game's own files lie, and where the player's may be written. Both end in a slash.
void setDataFolder(std::string folder);
void setWritableFolder(std::string folder);
const std::string& dataFolder();
// What lies in this folder of the data is taken instead of the file of the same path outside of it.
void setEdition(const std::string& folder);
// The player's folder is made on first use; on a desktop it lies in XDG's data folder.
const std::string& writableFolder();

// A path below the data folder to a full path; a full path stays as it is.
std::string fullPath(const std::string& path);
bool exists(const std::string& path);
// The whole file, or nothing when it cannot be read.
std::optional<std::string> read(const std::string& path);
// Writes beside the file and renames: what was there is whole or replaced, never half.
bool write(const std::string& fullPath, const std::string& content);

// Flags that outlive a run, in a small file of the writable folder.
bool flag(const std::string& key);
void setFlag(const std::string& key, bool value);

} // namespace engine::files

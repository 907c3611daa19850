#pragma once

#include "game/Kestrin/Game/ControlRecords.h"

namespace Kestrin {

// Reads the layout of a scene.
class KSGame {
public:
    // Null when the file holds no such scene.
    std::unique_ptr<SceneData> loadLevelFromFile(const std::string& path, const std::string& sceneName);

private:
    using Cursor = const char*;
    // Each reads from the cursor into the record and returns where it ended; null at the end of the text.
    Cursor analyzeBody(Cursor cursor, ControllData& record, int depth);
    Cursor analyzeChild(Cursor cursor, ControllData& parent, int depth);
    Cursor analyzeMap(Cursor cursor, ControllData& record);
    Cursor analyzeParams(Cursor cursor, ControllData& record);
};

} // namespace Kestrin

#pragma once

namespace Base {

// What a service does when the game starts. The start sequence knows the order of the names, not the
// services:
//
//     static const Base::StartStep start("scenes", [] { SceneManager::getInstance()->startGame(); });
class StartStep {
public:
    using Run = void (*)();
    StartStep(const char* name, Run run);

    // Null when no service has the name.
    static Run named(const char* name);
};

} // namespace Base

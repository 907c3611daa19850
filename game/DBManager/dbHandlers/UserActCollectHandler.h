#pragma once

#include "game/base/Singleton.h"

namespace DB {

// Counts, for the server, how beginners use the buttons that the table of statistics lists.
class UserActCollectHandler : public Base::Singleton<UserActCollectHandler> {
public:
    // The scene is a Base::SceneType; fights do not count.
    void onButtonUsed(int scene, unsigned short controlId, int controlIndex);
};

} // namespace DB

#pragma once

#include "engine/base/Geometry.h"
#include "game/DBManager/common/IDBHandler.h"

namespace engine {
class Node;
}

namespace DB {

// How the reminders of one parent come and go; times in seconds.
struct RemindConfig {
    static constexpr int moving = 3; // the only style that moves and fades

    float enterTime = 0.1f;
    float displayTime = 2;
    float leaveTime = 0.2f;
    int style = moving;
    engine::Point leaveOffset{ 0, 30 };
    void init() { *this = {}; }
};

// Shows short-lived lines above a node, one after the other.
class IRemindHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "remind";

    virtual void addRemindNode(engine::Node* parent, engine::Node* reminder) = 0;
    virtual void removeRemindContainer(engine::Node* parent) = 0;
    virtual void setRemindConfig(engine::Node* parent, const RemindConfig& config) = 0;
};

} // namespace DB

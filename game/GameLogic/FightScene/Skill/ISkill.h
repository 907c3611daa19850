/*
 * Sets the calls that drive a skill on show, with start and stop around an update per frame, and
 * the questions about its caster, its delegate and its state.
 */
#pragma once

#include "engine/base/RefPtr.h"

namespace Fight {
class ISkillDelegate;
}

namespace UI {
class CardStruct;
}

namespace Skill {

// A skill that is being shown.
class ISkill : public engine::Object {
public:
    virtual void start() = 0;
    virtual void stop() = 0;
    virtual void update(float seconds) = 0;
    virtual Fight::ISkillDelegate* getSkillDelegate() const = 0;
    virtual UI::CardStruct* getCaster() const = 0;
    virtual unsigned getSkillID() const = 0;
    virtual bool getSkillIsRunning() const = 0;
    virtual bool getSkillIsValid() const = 0;
};

} // namespace Skill

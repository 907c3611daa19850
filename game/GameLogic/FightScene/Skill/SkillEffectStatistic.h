#pragma once

#include "engine/draw/Node.h"

#include <vector>

namespace Skill {

// What a skill has put on the screen. Its end takes away what is still there.
class SkillEffectStatistic {
public:
    void add(engine::Node* effect) { effects_.push_back(effect); }
    void clear()
    {
        for (const auto& effect : std::exchange(effects_, {}))
            if (effect)
                effect->remove();
    }

private:
    std::vector<engine::WeakPtr<engine::Node>> effects_;
};

} // namespace Skill

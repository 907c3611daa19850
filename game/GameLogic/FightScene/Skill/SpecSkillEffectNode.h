#pragma once

#include "engine/draw/Node.h"
#include "game/TableManager/TableRow.h"
#include "names/Tables.h"

namespace Skill {

// An effect of several copies of one animation: a chain from one place to another, or a fan.
class SpecSkillEffectNode : public engine::Node {
public:
    // Null when the row asks for neither, or when the picture is missing.
    static engine::RefPtr<SpecSkillEffectNode> create(SkillEffectParamDataBase row,
        const TablePicture& picture, engine::Point start, engine::Point end, bool loop);

private:
    bool createAppendEffect(SkillEffectParamDataBase row, const TablePicture& picture, engine::Point start,
        engine::Point end, bool loop);
    bool createDispersiveEffect(SkillEffectParamDataBase row, const TablePicture& picture, bool loop);
};

} // namespace Skill

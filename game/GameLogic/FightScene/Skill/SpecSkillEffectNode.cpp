/*
 * Builds one node out of several copies of an animation, as the type in the table row asks. A
 * chain lines up enough links to cover the way from start to end and then turns the whole node; a
 * fan turns each copy about a shared point. If a copy cannot be made, the caller gets null and not
 * a half-built node.
 */
#include "game/GameLogic/FightScene/Skill/SpecSkillEffectNode.h"

#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "names/tables/SkillEffectParamDataBase.h"

#include <cmath>
#include <cstdlib>

namespace Skill {

constexpr int firstZ = 100;

engine::RefPtr<SpecSkillEffectNode> SpecSkillEffectNode::create(SkillEffectParamDataBase row,
    const TablePicture& picture, engine::Point start, engine::Point end, bool loop)
{
    enum { Chain = 1, Fan };
    const auto node = engine::make<SpecSkillEffectNode>();
    node->setScale(Fight::effectScale);
    const bool built = row.type() == Chain ? node->createAppendEffect(row, picture, start, end, loop)
        : row.type() == Fan                ? node->createDispersiveEffect(row, picture, loop)
                                           : false;
    return built ? node : nullptr;
}

bool SpecSkillEffectNode::createAppendEffect(SkillEffectParamDataBase row, const TablePicture& picture,
    engine::Point start, engine::Point end, bool loop)
{
    engine::Point offset;
    if (std::sscanf(row.values(), "%f,%f", &offset.x, &offset.y) != 2)
        offset = {};
    const engine::Point way = end - start;
    // The node itself is scaled, so the distance is divided by that scale to count links in the
    // node's own units.
    const float length = std::hypot(way.x, way.y) / Fight::effectScale;
    // Rounded up to reach the end: a length of 250 with a step of 100 takes 3 links. A step of
    // zero or less gives none, which also avoids the division.
    const int links = offset.y > 0 ? static_cast<int>(std::ceil(length / offset.y)) : 0;
    for (int i = 0; i < links; ++i) {
        const auto link = Fight::effectOf(picture);
        if (!link)
            return false;
        link->setAnchor({ 0.5f, 0 });
        // A count other than zero puts earlier links above later ones; zero turns that order
        // round.
        const int z = row.count() != 0 ? firstZ - i : firstZ + i;
        const Fight::EffectPlace place{ .position = offset * static_cast<float>(i), .z = z };
        loop ? Fight::playForever(this, link, place) : Fight::playOnce(this, link, place);
    }
    setRotation(90 - calcFlyAngle(start, end));
    return true;
}

bool SpecSkillEffectNode::createDispersiveEffect(
    SkillEffectParamDataBase row, const TablePicture& picture, bool loop)
{
    const int copies = row.count(), spread = std::atoi(row.values());
    // One copy would make the division below one by zero.
    if (copies < 2)
        return false;
    for (int i = 0; i < copies; ++i) {
        const auto copy = Fight::effectOf(picture);
        if (!copy)
            return false;
        copy->setAnchor({ 0, 0.5f });
        // The angles are whole numbers: 4 copies over 100 degrees stand 33 apart, at -50, -17, 16
        // and 49.
        const Fight::EffectPlace place{ .z = firstZ + i,
            .rotation = static_cast<float>(-(spread / 2) + spread / (copies - 1) * i) };
        loop ? Fight::playForever(this, copy, place) : Fight::playOnce(this, copy, place);
    }
    return true;
}

} // namespace Skill

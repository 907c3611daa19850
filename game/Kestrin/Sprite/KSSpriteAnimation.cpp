/*
 * Turns the offsets and flips of a step into the placement of its frame's node, and finds steps by
 * index.
 */
#include "game/Kestrin/Sprite/KSSpriteAnimation.h"

#include "game/Kestrin/Sprite/Elements.h"

namespace Kestrin {

engine::Node* KSSpriteAnimationF::getNode() const
{
    engine::Node* node = frame_ ? frame_->getNode() : nullptr;
    if (!node)
        return nullptr;
    // Steps with the same frame share its node, so scale and position are set each time; otherwise
    // the mirroring of an earlier step would remain.
    node->setScale(data_.flipX ? -1.0f : 1.0f, data_.flipY ? -1.0f : 1.0f);
    node->setPosition({ static_cast<float>(data_.x), -static_cast<float>(data_.y) });
    return node;
}

KSSpriteAnimationF* KSSpriteAnimation::getAnimationFrameAtIndex(int index) const
{
    return elementAt(steps_, index, "AnimationFrame index out of range.");
}

} // namespace Kestrin

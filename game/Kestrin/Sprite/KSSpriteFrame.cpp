/*
 * Builds the nodes that show a frame and its modules when they are first asked for, and keeps them
 * for later calls. A frame's node holds the sprites of all its modules.
 */
#include "game/Kestrin/Sprite/KSSpriteFrame.h"

#include "game/Kestrin/Sprite/Elements.h"

namespace Kestrin {

engine::Sprite* KSSpriteFrameM::getSprite()
{
    if (sprite_)
        return sprite_.get();
    // Without a module the sprite gets an empty picture, so callers still receive a node.
    sprite_ = engine::make<engine::Sprite>(module_ ? module_->getSpriteFrame() : engine::Picture());
    // A mirrored picture hangs on its other corner, and so covers the same place.
    sprite_->setAnchor({ data_.flipX ? 1.0f : 0.0f, data_.flipY ? 0.0f : 1.0f });
    // Mirrored at x = 10, a picture 20 wide hangs on its right edge and still covers 10 to 30.
    sprite_->setScale(data_.flipX ? -1.0f : 1.0f, data_.flipY ? -1.0f : 1.0f);
    sprite_->setPosition({ static_cast<float>(data_.x), -static_cast<float>(data_.y) });
    return sprite_.get();
}

KSSpriteFrameM* KSSpriteFrame::getFrameModuleByIndex(int index) const
{
    return elementAt(modules_, index);
}

engine::Node* KSSpriteFrame::getNode()
{
    if (node_)
        return node_.get();
    node_ = engine::make<engine::Node>();
    for (const auto& module : modules_)
        node_->add(module->getSprite());
    return node_.get();
}

engine::Picture KSSpriteFrame::getEngineSpriteFrame() const
{
    const KSSpriteModule* first = modules_.empty() ? nullptr : modules_.front()->getModule();
    return first ? first->getSpriteFrame() : engine::Picture();
}

} // namespace Kestrin

/*
 * Cuts the module's rectangle out of its image's texture, which this may load; without an image or
 * a texture the picture is empty.
 */
#include "game/Kestrin/Sprite/KSSpriteModule.h"

namespace Kestrin {

engine::Picture KSSpriteModule::getSpriteFrame() const
{
    engine::Texture* texture = image_ ? image_->getTexture() : nullptr;
    if (!texture)
        return {};
    const auto point = [](int pixels) { return static_cast<float>(pixels); };
    return { texture, { point(data_.x), point(data_.y), point(data_.width), point(data_.height) } };
}

} // namespace Kestrin

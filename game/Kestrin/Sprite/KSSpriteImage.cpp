/*
 * Loads a picture file when its texture is first asked for. A failure counts as loaded too, so it
 * is tried and logged once until setImagePath() begins anew.
 */
#include "game/Kestrin/Sprite/KSSpriteImage.h"

#include "engine/base/Log.h"
#include "game/Kestrin/TextFile.h"

namespace Kestrin {

void KSSpriteImage::setImagePath(const std::string& path)
{
    path_ = path;
    texture_ = nullptr;
    loaded_ = false;
}

engine::Texture* KSSpriteImage::getTexture()
{
    if (loaded_)
        return texture_.get();
    loaded_ = true;
    if (isInsideGame(path_))
        texture_ = engine::textures().load(path_);
    if (!texture_)
        engine::log(engine::LogLevel::Error, "Texture file [%s] is null", path_.c_str());
    return texture_.get();
}

} // namespace Kestrin

/*
 * Copies sprites whole or with a single animation. copyOf() lays the base: paths, mappings, images
 * with the wished pictures, and placeholders for the animations. After that copyAnimation() pulls
 * in the frames it needs through copyFrame(), and these their modules through copyModule(). The
 * images must be in the copy before the first module, which is tied to the copy's own image.
 */
#include "game/Kestrin/Sprite/Elements.h"
#include "game/Kestrin/Sprite/KSSprite.h"

namespace Kestrin {

using engine::make;
using engine::RefPtr;

RefPtr<KSSprite> KSSprite::cloneObject() const
{
    const auto copy = copyOf({});
    // Modules and frames go first, so that they keep their order and those that no animation uses
    // come along too.
    for (const auto& module : modules_)
        copy->copyModule(*this, module->getModuleId());
    for (const auto& frame : frames_)
        copy->copyFrame(*this, frame->getFrameId());
    for (const auto& animation : animations_)
        copy->addAnimation(*this, *animation);
    return copy;
}

RefPtr<KSSprite> KSSprite::cloneObjectForAni(int index) const
{
    return index < 0 ? cloneObject() : copyOf(wishFor(index));
}

RefPtr<KSSprite> KSSprite::cloneObjectForAni(const std::string& name) const
{
    return name.empty() ? cloneObject() : copyOf(wishFor(name));
}

KSSprite::CopyWish KSSprite::wishFor(int index) const
{
    // Asks for as many slots as there are animations, so the copied one keeps its index.
    return { index, getAnimationCount() };
}

KSSprite::CopyWish KSSprite::wishFor(const std::string& name) const
{
    for (int i = 0; i < getAnimationCount(); ++i)
        if (animations_[i]->isAnimationName(name))
            return { i, i + 1 };
    return { -1, getAnimationCount() };
}

RefPtr<KSSprite> KSSprite::copyOf(const CopyWish& wish) const
{
    auto copy = makeEmpty();
    copy->path_ = path_;
    copy->folder_ = folder_;
    copy->cached_ = cached_;
    copy->mappings_ = mappings_;
    copy->mappingImage_ = mappingImage_;
    for (const auto& image : images_)
        copy->images_.push_back(make<KSSpriteImage>(image->getImageId(), image->getImagePath()));
    copy->selectImages(wish.mapName, wish.imageFile);
    copy->changeSpriteWithNewId(0, wish.imageA);
    copy->changeSpriteWithNewId(1, wish.imageB);

    // The slots share one empty animation without a name. With an index out of range they all stay
    // that way.
    copy->animations_.resize(wish.animations, make<KSSpriteAnimation>());
    if (wish.animation >= 0 && wish.animation < wish.animations)
        copy->animations_[wish.animation] = copy->copyAnimation(*this, *animations_[wish.animation]);
    return copy;
}

void KSSprite::addAnimation(const KSSprite& from, const KSSpriteAnimation& animation)
{
    animations_.push_back(copyAnimation(from, animation));
}

RefPtr<KSSpriteAnimation> KSSprite::copyAnimation(const KSSprite& from, const KSSpriteAnimation& animation)
{
    Elements<KSSpriteAnimationF> steps;
    for (const auto& step : animation.getAnimationFrames())
        steps.push_back(make<KSSpriteAnimationF>(step->data(), copyFrame(from, step->getFrameId())));
    return make<KSSpriteAnimation>(
        animation.getAnimationId(), animation.getAnimationName(), std::move(steps));
}

RefPtr<KSSpriteFrame> KSSprite::copyFrame(const KSSprite& from, int id)
{
    // Steps that repeat a frame get the same copy, and a frame that is copied already is not added
    // twice.
    if (KSSpriteFrame* here = elementWith(frames_, &KSSpriteFrame::getFrameId, id))
        return here;
    const KSSpriteFrame* frame = elementWith(from.frames_, &KSSpriteFrame::getFrameId, id);
    if (!frame)
        return nullptr;
    Elements<KSSpriteFrameM> modules;
    // The data keeps the module id from the file; only the module behind it is chosen through
    // mappedId().
    for (const auto& module : frame->getFrameModules())
        modules.push_back(
            make<KSSpriteFrameM>(module->data(), copyModule(from, mappedId(module->getModuleId()))));
    frames_.push_back(make<KSSpriteFrame>(id, frame->getFrameName(), std::move(modules)));
    return frames_.back();
}

RefPtr<KSSpriteModule> KSSprite::copyModule(const KSSprite& from, int id)
{
    if (KSSpriteModule* here = elementWith(modules_, &KSSpriteModule::getModuleId, id))
        return here;
    const KSSpriteModule* module = elementWith(from.modules_, &KSSpriteModule::getModuleId, id);
    if (!module)
        return nullptr;
    // Looked up in the copy, not in `from`, so that the pictures chosen in copyOf() take effect.
    KSSpriteImage* image = elementWith(images_, &KSSpriteImage::getImageId, module->getImageId());
    modules_.push_back(make<KSSpriteModule>(module->data(), image));
    return modules_.back();
}

} // namespace Kestrin

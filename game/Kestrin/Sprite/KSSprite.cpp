/*
 * Shows the first frame of one animation of a sprite file and gives access to the parts that the
 * file holds. Reading fills the lists of images, modules, frames and animations; choosing an
 * animation then puts the node of its first step below the sprite as the one child tagged
 * shownTag. Opacity and colour are kept in the sprite's tint and handed down to that child's
 * modules whenever they or the child change. A selected image can let modules stand for others,
 * and images can be loaded ahead through a delegate that has the last word.
 */
#include "game/Kestrin/Sprite/KSSprite.h"

#include "engine/base/Log.h"
#include "game/Kestrin/Sprite/Elements.h"
#include "game/Kestrin/Sprite/KSSpriteReader.h"

#include <algorithm>
#include <utility>

namespace Kestrin {

using engine::log;
using engine::LogLevel;
using engine::RefPtr;

static constexpr int opaque = 255;

RefPtr<KSSprite> KSSprite::spriteWithSpriteFile(
    const std::string& path, const std::string& animation, const std::string& mapName, bool cache)
{
    const auto sprite = engine::make<KSSprite>();
    return sprite->initWithSpriteFile(path, animation, mapName, cache) ? sprite : nullptr;
}

bool KSSprite::initWithSpriteFile(
    const std::string& path, const std::string& animation, const std::string& mapName, bool cache)
{
    if (!read(path, mapName, {}, cache))
        return false;
    // Animations can be looked up only after reading. An unknown name is logged and leaves the
    // sprite showing nothing, yet the result is still true.
    if (!animation.empty())
        changeAnimationByName(animation);
    return true;
}

bool KSSprite::read(
    const std::string& path, const std::string& mapName, const std::string& imageFile, bool cache)
{
    const TextFile file(path);
    path_ = file.path;
    // Has to be set before selectImages runs, which puts it in front of the image's file name.
    folder_ = file.folder;
    if (!KSSpriteReader(*this, file).read(mapName, imageFile))
        return false;
    cached_ = cache;
    if (cache)
        for (const auto& frame : frames_)
            frame->getNode();
    return true;
}

// Replaces the picture of the last image if a file is given, then chooses the image whose mappings
// apply. If several images match the map name, the last one wins. Without a match, a file with
// several images falls back to 0, while one with a single image keeps -1, which mappedId treats in
// its own way.
void KSSprite::selectImages(const std::string& mapName, const std::string& imageFile)
{
    if (!imageFile.empty() && !images_.empty())
        images_.back()->setImagePath(folder_ + '/' + imageFile);
    if (!mapName.empty())
        for (const auto& image : images_)
            if (image->isMapName(mapName))
                mappingImage_ = image->getImageId();
    if (mappingImage_ < 0 && images_.size() > 1)
        mappingImage_ = 0;
}

void KSSprite::changeSpriteWithNewId(int a, int b)
{
    const int count = static_cast<int>(images_.size());
    // Indices outside the list are ignored. Image b stays as it is.
    if (a != b && a >= 0 && a < count && b >= 0 && b < count)
        images_[a]->setImagePath(images_[b]->getImagePath());
}

// --- What is shown ---

void KSSprite::changeAnimation(KSSpriteAnimation* animation)
{
    // The animation that is already current is not shown anew.
    if (current_ == animation)
        return;
    current_ = animation;
    // Null and an animation without steps both clear what was shown.
    showStep(animation && !animation->getAnimationFrames().empty()
            ? animation->getAnimationFrames().front().get()
            : nullptr);
}

void KSSprite::changeAnimationByName(const std::string& name)
{
    // The test spares the lookup when the name is already current. A name that is not found passes
    // null on and so clears the sprite.
    if (!current_ || !current_->isAnimationName(name))
        changeAnimation(getAnimationByName(name));
}

void KSSprite::changeAnimationById(int id)
{
    if (!current_ || current_->getAnimationId() != id)
        changeAnimation(getAnimationById(id));
}

void KSSprite::changeAnimationByIndex(int index)
{
    changeAnimation(getAnimationByIndex(index));
}

void KSSprite::showStep(const KSSpriteAnimationF* step)
{
    // The old node goes first, so that shownTag never stands for two children.
    removeChild(shownTag);
    if (engine::Node* node = step ? step->getNode() : nullptr)
        add(node, 0, shownTag);
    // The new node's modules do not have the sprite's opacity and colour yet.
    tint_.passToModules();
}

// Follows the current animation to its first step, that step's frame and the frame's first module;
// null as soon as one of them is missing.
static KSSpriteFrameM* firstModule(const KSSpriteAnimation* animation)
{
    if (!animation || animation->getAnimationFrames().empty())
        return nullptr;
    const KSSpriteFrame* frame = animation->getAnimationFrames().front()->getFrame();
    return frame && !frame->getFrameModules().empty() ? frame->getFrameModules().front().get() : nullptr;
}

engine::Picture KSSprite::getEngineSpriteFrame() const
{
    const KSSpriteFrameM* first = firstModule(current_.get());
    return first && first->getModule() ? first->getModule()->getSpriteFrame() : engine::Picture();
}

RefPtr<engine::Sprite> KSSprite::getEngineSprite() const
{
    engine::Picture picture = getEngineSpriteFrame();
    // A new node for the caller, unlike getSprite, which returns the one that belongs to the
    // frame's module.
    return picture ? engine::make<engine::Sprite>(std::move(picture)) : nullptr;
}

engine::Sprite* KSSprite::getSprite() const
{
    KSSpriteFrameM* first = firstModule(current_.get());
    return first ? first->getSprite() : nullptr;
}

void KSSprite::SpriteTint::setOpacity(int opacity)
{
    // Values outside the range are cut off: 300 becomes 255, -5 becomes 0.
    opacity_ = displayedOpacity_ = std::clamp(opacity, 0, opaque);
    passToModules();
}

void KSSprite::SpriteTint::setColor(engine::Color color)
{
    color_ = displayedColor_ = color;
    passToModules();
}

// The exchange stores the new value and yields the old one. As parentOpacity_ starts at 255, a
// sprite set to 100 keeps its 100 when an opaque parent passes 255 on.
void KSSprite::SpriteTint::updateDisplayedOpacity(int parentOpacity)
{
    // Whatever is added passes its opacity on anew; only a change overrides the sprite's own.
    if (std::exchange(parentOpacity_, parentOpacity) == parentOpacity)
        return;
    setOpacity(parentOpacity * parentOpacity / opaque);
}

void KSSprite::SpriteTint::passToModules()
{
    const engine::Node* shown = tintedNode_->child(shownTag);
    if (!shown)
        return;
    // The modules are the direct children of the shown node; the tint is set on each of them, not
    // on the node between.
    for (const auto& module : shown->children()) {
        module->tint().setOpacity(opacity_);
        module->tint().setColor(color_);
    }
}

// --- What the file holds ---

template <class T> static T* found(T* element, const char* what, const std::string& wanted)
{
    // Hands the element on unchanged, so that a getter can wrap its lookup in this. Null is logged
    // and still returned, and callers have to test for it.
    if (!element)
        log(LogLevel::Error, "Does not find %s: %s", what, wanted.c_str());
    return element;
}

KSSpriteModule* KSSprite::getModuleByName(const std::string& name) const
{
    return found(elementWith(modules_, &KSSpriteModule::getModuleName, name), "module", name);
}

KSSpriteFrame* KSSprite::getFrameByName(const std::string& name) const
{
    return found(elementWith(frames_, &KSSpriteFrame::getFrameName, name), "frame", name);
}

KSSpriteAnimation* KSSprite::getAnimationByName(const std::string& name) const
{
    return found(elementWith(animations_, &KSSpriteAnimation::getAnimationName, name), "animation", name);
}

KSSpriteModule* KSSprite::getModuleById(int id) const
{
    // Takes the id as it stands; getSpriteModuleById applies the mapping first.
    return found(elementWith(modules_, &KSSpriteModule::getModuleId, id), "module", std::to_string(id));
}

KSSpriteFrame* KSSprite::getFrameById(int id) const
{
    return found(elementWith(frames_, &KSSpriteFrame::getFrameId, id), "frame", std::to_string(id));
}

KSSpriteAnimation* KSSprite::getAnimationById(int id) const
{
    return found(
        elementWith(animations_, &KSSpriteAnimation::getAnimationId, id), "animation", std::to_string(id));
}

KSSpriteImage* KSSprite::getImageByIndex(int index) const
{
    return elementAt(images_, index);
}

KSSpriteModule* KSSprite::getModuleByIndex(int index) const
{
    return elementAt(modules_, index);
}

KSSpriteFrame* KSSprite::getFrameByIndex(int index) const
{
    return elementAt(frames_, index);
}

KSSpriteAnimation* KSSprite::getAnimationByIndex(int index) const
{
    // Outside the list this is null without a failed check, unlike the other getters by index, so
    // changeAnimationByIndex can clear the sprite with -1.
    return index >= 0 && index < getAnimationCount() ? animations_[index].get() : nullptr;
}

KSSpriteModule* KSSprite::getSpriteModuleById(int id) const
{
    // Not wrapped in found, so a missing module gives null without a log entry.
    return elementWith(modules_, &KSSpriteModule::getModuleId, mappedId(id));
}

// If image 1 is selected and its mapping says 5 to 12, then 5 gives 12 and 6 stays 6. The result
// is not mapped a second time. With no image selected, the mapping with the lowest image id
// applies; without any mapping the id is returned unchanged.
int KSSprite::mappedId(int id) const
{
    const auto mapping = mappingImage_ < 0 ? mappings_.begin() : mappings_.find(mappingImage_);
    if (mapping == mappings_.end())
        return id;
    const auto mapped = mapping->second.find(id);
    return mapped == mapping->second.end() ? id : mapped->second;
}

// --- Loading ahead ---

int KSSprite::asyncLoadSprite(int index, AsynLoadDelegate& delegate, const TextureCallback& loaded) const
{
    return loadAhead(getAnimationByIndex(index), delegate, loaded);
}

int KSSprite::asyncLoadSprite(
    const std::string& name, AsynLoadDelegate& delegate, const TextureCallback& loaded) const
{
    return loadAhead(getAnimationByName(name), delegate, loaded);
}

int KSSprite::asyncLoadSprite(AsynLoadDelegate& delegate, const TextureCallback& loaded) const
{
    // Looks at the first module's image alone, whatever images the other modules use.
    return modules_.empty() ? 0 : loadAhead(modules_.front()->getKSSpriteImage(), delegate, loaded);
}

// Goes through each module of each step, so an image used by three modules is offered to the
// delegate three times. If the delegate refuses it after the first, the count is 1, otherwise 3.
int KSSprite::loadAhead(
    const KSSpriteAnimation* animation, AsynLoadDelegate& delegate, const TextureCallback& loaded)
{
    int started = 0;
    if (animation)
        for (const auto& step : animation->getAnimationFrames())
            if (const KSSpriteFrame* frame = step->getFrame())
                for (const auto& module : frame->getFrameModules())
                    if (module->getModule())
                        started += loadAhead(module->getModule()->getKSSpriteImage(), delegate, loaded);
    return started;
}

int KSSprite::loadAhead(const KSSpriteImage* image, AsynLoadDelegate& delegate, const TextureCallback& loaded)
{
    if (!image || image->getImagePath().empty() || !delegate.shouldLoadImage(image->getImagePath()))
        return 0;
    // Announced before loading starts, so that the delegate can note the path and refuse it from
    // then on.
    delegate.willLoadImage(image->getImagePath());
    engine::textures().loadInBackground(image->getImagePath(), loaded);
    return 1;
}

} // namespace Kestrin

/*
 * Plays a sprite's animation step by step, and makes such sprites and their copies. A timer calls
 * updateAnimation(), which turns the time scale into whole display frames; passDelay() uses these
 * up first and advance() spends the rest on steps. The position, step_ and remaining_, outlives
 * stop(), clear() and a change of animation; the end of an animation that does not loop, a delay
 * that has run out and joinStep() set it anew. Handlers may change the sprite while it plays, so
 * references are held during the calls and the state is checked again after an empty step.
 */
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"

#include <cmath>
#include <utility>

namespace Kestrin {

using engine::make;
using engine::RefPtr;

// --- Making ---

RefPtr<KSSpriteAnimate> KSSpriteAnimate::animateWithSpriteFile(
    const std::string& path, const std::string& animation, const std::string& mapName)
{
    return animateWithSpriteMapFile(path, animation, mapName, {});
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::animateWithSpriteMapFile(const std::string& path,
    const std::string& animation, const std::string& mapName, const std::string& imageFile)
{
    auto sprite = make<KSSpriteAnimate>();
    if (!sprite->read(path, mapName, imageFile, false))
        return nullptr;
    if (!animation.empty())
        sprite->changeAnimationByName(animation);
    return sprite;
}

RefPtr<KSSprite> KSSpriteAnimate::makeEmpty() const
{
    auto copy = make<KSSpriteAnimate>();
    // A copy of a copy points to the first sprite while that lives, because the copy between them
    // may hold only some of the animations. The pointer is weak, so the prototype can go before
    // its copies.
    copy->prototype_ = prototype_ ? prototype_.get() : this;
    return copy;
}

static RefPtr<KSSpriteAnimate> animated(RefPtr<KSSprite> copy)
{
    // The cast relies on copyOf() starting from makeEmpty(), which makes a KSSpriteAnimate here.
    return static_cast<KSSpriteAnimate*>(copy.get());
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObject() const
{
    return animated(KSSprite::cloneObject());
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObjectForAni(int index) const
{
    return animated(KSSprite::cloneObjectForAni(index));
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObjectForAni(const std::string& name) const
{
    return animated(KSSprite::cloneObjectForAni(name));
}

// As a template this free function need not name the nested wish type; it changes its own copy and
// hands that back.
template <class Wish>
static Wish withPictures(Wish wish, const std::string& mapName, const std::string& imageFile)
{
    wish.mapName = mapName;
    wish.imageFile = imageFile;
    return wish;
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObjectForMapName(
    const std::string& name, const std::string& mapName, const std::string& imageFile) const
{
    return name.empty() ? cloneObject() : animated(copyOf(withPictures(wishFor(name), mapName, imageFile)));
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObjectForMapName(
    int index, const std::string& mapName, const std::string& imageFile) const
{
    return index < 0 ? cloneObject() : animated(copyOf(withPictures(wishFor(index), mapName, imageFile)));
}

RefPtr<KSSpriteAnimate> KSSpriteAnimate::cloneObjectForMapName(
    const std::string& name, int imageA, int imageB) const
{
    if (name.empty())
        return cloneObject();
    CopyWish wish = wishFor(name);
    wish.imageA = imageA;
    wish.imageB = imageB;
    return animated(copyOf(wish));
}

bool KSSpriteAnimate::cloneAnimation(const std::string& name)
{
    const RefPtr<const KSSpriteAnimate> prototype = prototype_.get();
    if (name.empty() || !prototype)
        return false;
    if (const KSSpriteAnimation* animation = prototype->getAnimationByName(name))
        addAnimation(*prototype, *animation);
    // True says only that the prototype still exists, not that it has an animation of this name.
    return true;
}

// --- Choosing an animation ---

void KSSpriteAnimate::changeAnimation(KSSpriteAnimation* animation)
{
    // An animation that is already set is not started again here; the changes by name and by id
    // call start() themselves in that case. Null in place of an animation ends in clear(), by way
    // of the first update.
    if (GetCurrentAnimation() == animation)
        return;
    setCurrent(animation);
    start();
}

void KSSpriteAnimate::changeAnimationByName(const std::string& name, bool loop)
{
    looping_ = loop;
    if (GetCurrentAnimation() && GetCurrentAnimation()->isAnimationName(name))
        return start();
    // A copy made for one animation lacks the others, so a missing one is fetched from the
    // prototype when it is first asked for. The check keeps it from being added twice.
    if (wishFor(name).animation < 0)
        cloneAnimation(name);
    changeAnimation(getAnimationByName(name));
}

void KSSpriteAnimate::changeAnimationById(int id, bool loop)
{
    looping_ = loop;
    if (GetCurrentAnimation() && GetCurrentAnimation()->getAnimationId() == id)
        return start();
    changeAnimation(getAnimationById(id));
}

void KSSpriteAnimate::changeAnimationByIndex(int index, bool loop)
{
    looping_ = loop;
    changeAnimation(getAnimationByIndex(index));
}

// --- Playing ---

void KSSpriteAnimate::start(bool loop, int delay)
{
    looping_ = loop;
    delay_ = delay;
    start();
}

void KSSpriteAnimate::start()
{
    // The position stays as it was: stopped in step 2 with 3 frames left, the sprite shows step 2
    // again, and at normal speed the update in resume() leaves 2.
    clear();
    resume();
}

void KSSpriteAnimate::resume()
{
    // The first update may already end the animation.
    playing_.everyFrame({ this, [this](float) { updateAnimation(); } });
    updateAnimation();
}

void KSSpriteAnimate::stop()
{
    playing_.stop();
}

void KSSpriteAnimate::clear()
{
    stop();
    showStep(nullptr);
}

void KSSpriteAnimate::joinStep(const KSSpriteAnimate& other)
{
    // The step is an index into this sprite's own animation, so both must have the same one set.
    // Looping, delay and timer are not taken over.
    step_ = other.step_;
    remaining_ = other.remaining_;
    clock_ = other.clock_;
    if (const KSSpriteAnimation* animation = GetCurrentAnimation())
        showStep(animation->getAnimationFrameAtIndex(step_));
}

void KSSpriteAnimate::updateAnimation()
{
    const RefPtr<KSSpriteAnimate> self(this); // callbacks may remove the sprite
    // The fraction is carried on: at a time scale of 0.5 the updates give 0, 1, 0, 1 frames, at
    // 1.5 they give 1, 2, 1, 2.
    clock_ += engine::scheduler().timeScale();
    const float whole = std::floor(clock_);
    clock_ -= whole;
    increaseAnimationFrame(static_cast<int>(whole));
}

void KSSpriteAnimate::increaseAnimationFrame(int frames)
{
    const RefPtr<KSSpriteAnimation> animation = GetCurrentAnimation();
    // A loop without steps has to end here, as advance() would go back to step 0 and read an
    // element that does not exist.
    if (!animation || (looping_ && animation->getAnimationFrames().empty()))
        return clear();
    const auto& steps = animation->getAnimationFrames();
    // A single looping step needs no counting once it is reached; it is only put back when its
    // picture is gone.
    const bool stands = animation->getIsSingleFrame() && looping_ && step_ == 0;
    if (stands && child(shownTag))
        return;
    const int before = step_;
    if (!stands && !(passDelay(frames) && advance(*animation, frames)))
        return;
    if (step_ >= 0 && (step_ != before || !child(shownTag)))
        showStep(steps[step_].get());
}

bool KSSpriteAnimate::passDelay(int& frames)
{
    if (delay_ <= 0)
        return true;
    delay_ -= frames;
    if (delay_ > 0)
        return false;
    // What is left over goes to the first step: a delay of 3 met by 5 frames passes on 2. When it
    // is used up exactly, 0 frames go on and the first step comes with the next update.
    frames = -std::exchange(delay_, 0);
    step_ = -1;
    remaining_ = 0;
    return true;
}

// With steps of 3 and 2 frames, single frames show step 0 for three updates and step 1 for two.
// Four frames at once from the beginning pass step 0 and leave 1 frame of step 1.
bool KSSpriteAnimate::advance(const KSSpriteAnimation& animation, int frames)
{
    const auto& steps = animation.getAnimationFrames();
    const int count = static_cast<int>(steps.size());
    if (step_ >= count) // the last animation was longer
        remaining_ = 0;
    for (int empty = 0; frames > remaining_;) {
        frames -= remaining_;
        remaining_ = 0;
        if (++step_ >= count && !looping_) {
            step_ = count;
            doneAnimationEvent();
            return false;
        }
        if (step_ >= count)
            step_ = 0;
        remaining_ = steps[step_]->getAfTime();
        if (remaining_ > 0)
            continue;
        // One round of empty steps is enough.
        if (++empty > count)
            return false;
        emptyFrameEvent();
        // The handler may have changed or stopped the animation; going on would then move a
        // position that no longer belongs to it.
        if (GetCurrentAnimation() != &animation || !getIsPlaying())
            return false;
    }
    remaining_ -= frames;
    return step_ < count;
}

void KSSpriteAnimate::doneAnimationEvent()
{
    // Stopping comes before the handler, so that a start from inside the handler is not undone
    // afterwards.
    stop();
    const RefPtr<KSSpriteAnimation> animation = GetCurrentAnimation();
    // The next start begins anew, also one from inside the call.
    ended_(this, animation->getAnimationName(), std::exchange(step_, -1));
}

void KSSpriteAnimate::setEmptyFrameHandler(const std::string& animation, SpriteCallback handler)
{
    // A second handler for a name replaces the first. An empty one is ignored and so does not
    // remove it; resetAllEmptyFrameHandler() does.
    if (!animation.empty() && handler)
        emptyHandlers_[animation] = std::move(handler);
}

void KSSpriteAnimate::emptyFrameEvent()
{
    const RefPtr<KSSpriteAnimation> animation = GetCurrentAnimation();
    const auto found = emptyHandlers_.find(animation->getAnimationName());
    if (found == emptyHandlers_.end())
        return;
    const SpriteCallback handler = found->second; // it may take itself away
    handler(this, animation->getAnimationName(), step_);
}

} // namespace Kestrin

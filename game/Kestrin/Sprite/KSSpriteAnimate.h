#pragma once

#include "game/Kestrin/Sprite/KSSprite.h"

namespace Kestrin {

// Gets the sprite, the name of its animation and the index of the step.
using SpriteCallback = engine::Callback<engine::Node*, const std::string&, int>;

// A sprite that plays its animation. Steps count display frames: at a time scale of 2 two of them pass in one
// frame. It plays while it is on the stage.
class KSSpriteAnimate : public KSSprite {
public:
    // An animation that is named plays at once, in a loop.
    static engine::RefPtr<KSSpriteAnimate> animateWithSpriteFile(
        const std::string& path, const std::string& animation = {}, const std::string& mapName = {});
    // With another picture for the last image, from the folder of the sprite file.
    static engine::RefPtr<KSSpriteAnimate> animateWithSpriteMapFile(const std::string& path,
        const std::string& animation, const std::string& mapName, const std::string& imageFile);

    // The delay counts display frames. With a delay the first step comes first; without one, what was stopped
    // goes on where it was, and what has ended begins anew.
    void start(bool loop, int delay = 0);
    void start();
    void resume();
    void stop(); // the step that is shown stays
    void clear();
    // Goes on from where another one is that plays the same.
    void joinStep(const KSSpriteAnimate& other);
    bool getIsLooping() const { return looping_; }
    bool getIsPlaying() const { return playing_.running(); }

    void changeAnimation(KSSpriteAnimation* animation) override;
    void changeAnimationByName(const std::string& name) override { changeAnimationByName(name, true); }
    void changeAnimationById(int id) override { changeAnimationById(id, true); }
    void changeAnimationByIndex(int index) override { changeAnimationByIndex(index, true); }
    void changeAnimationByName(const std::string& name, bool loop);
    void changeAnimationById(int id, bool loop);
    void changeAnimationByIndex(int index, bool loop);

    // At the end of an animation that does not loop; the index is then the number of its steps.
    void setCallbackHandler(SpriteCallback ended) { ended_ = std::move(ended); }
    // At every empty step of the animation with the name.
    void setEmptyFrameHandler(const std::string& animation, SpriteCallback handler);
    void resetAllEmptyFrameHandler() { emptyHandlers_.clear(); }

    // Copies, see KSSprite. They start stopped, at the first step.
    engine::RefPtr<KSSpriteAnimate> cloneObject() const;
    engine::RefPtr<KSSpriteAnimate> cloneObjectForAni(int index) const;
    engine::RefPtr<KSSpriteAnimate> cloneObjectForAni(const std::string& name) const;
    // With another map name, and another picture for the last image when one is given.
    engine::RefPtr<KSSpriteAnimate> cloneObjectForMapName(
        const std::string& name, const std::string& mapName, const std::string& imageFile) const;
    engine::RefPtr<KSSpriteAnimate> cloneObjectForMapName(
        int index, const std::string& mapName, const std::string& imageFile) const;
    // Images 0 and 1 show the pictures of two others: colour variants of one file.
    engine::RefPtr<KSSpriteAnimate> cloneObjectForMapName(
        const std::string& name, int imageA, int imageB) const;
    // Adds an animation of the sprite that this one was copied from. False when that is gone.
    bool cloneAnimation(const std::string& name);

private:
    engine::RefPtr<KSSprite> makeEmpty() const override;

    void updateAnimation();
    void increaseAnimationFrame(int frames);
    bool passDelay(int& frames);
    bool advance(const KSSpriteAnimation& animation, int frames);
    void doneAnimationEvent();
    void emptyFrameEvent();

    engine::Timer playing_{ *this };
    SpriteCallback ended_;
    std::map<std::string, SpriteCallback> emptyHandlers_;
    engine::WeakPtr<const KSSpriteAnimate> prototype_;
    int step_ = -1, remaining_ = 0, delay_ = 0;
    float clock_ = 0;
    bool looping_ = false;
};

} // namespace Kestrin

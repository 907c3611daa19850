#pragma once

#include "game/Kestrin/Sprite/KSSpriteFrame.h"

namespace Kestrin {

// One step of an animation.
class KSSpriteAnimationF : public engine::Object {
public:
    struct Data {
        int frameId = 0;
        int time = 0; // in display frames; 0 shows nothing, but its handler is called
        int x = 0, y = 0; // y down
        bool flipX = false, flipY = false;
    };
    KSSpriteAnimationF(const Data& data, engine::RefPtr<KSSpriteFrame> frame)
        : data_(data)
        , frame_(std::move(frame))
    {
    }
    const Data& data() const { return data_; }
    int getFrameId() const { return data_.frameId; }
    int getAfTime() const { return data_.time; }
    int getAfOffsetX() const { return data_.x; }
    int getAfOffsetY() const { return data_.y; }
    bool geyAfFlipX() const { return data_.flipX; }
    bool getAfFlipY() const { return data_.flipY; }
    // Null when no frame has the id.
    KSSpriteFrame* getFrame() const { return frame_.get(); }
    // The frame's node, placed as this step wants it.
    engine::Node* getNode() const;

private:
    Data data_;
    engine::RefPtr<KSSpriteFrame> frame_;
};

// Frames that are shown one after the other.
class KSSpriteAnimation : public engine::Object {
public:
    KSSpriteAnimation() = default;
    KSSpriteAnimation(int id, std::string name, std::vector<engine::RefPtr<KSSpriteAnimationF>> steps)
        : id_(id)
        , name_(std::move(name))
        , steps_(std::move(steps))
    {
    }
    int getAnimationId() const { return id_; }
    const std::string& getAnimationName() const { return name_; }
    bool isAnimationName(const std::string& name) const { return name_ == name; }
    const std::vector<engine::RefPtr<KSSpriteAnimationF>>& getAnimationFrames() const { return steps_; }
    KSSpriteAnimationF* getAnimationFrameAtIndex(int index) const;
    bool getIsSingleFrame() const { return steps_.size() == 1; }

private:
    int id_ = 0;
    std::string name_;
    std::vector<engine::RefPtr<KSSpriteAnimationF>> steps_;
};

} // namespace Kestrin

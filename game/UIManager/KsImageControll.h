#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// A picture.
class KsImageControll : public KsControllBase {
public:
    // False, and the old picture stays, when the new one cannot be loaded.
    bool changeImageSprite(int clip);
    bool changeImageSprite(const std::string& file, int animation)
    {
        return changeDefaultSprite(file, animation);
    }
    bool changeImageSprite(const std::string& file, const std::string& animation);
    bool changeAnimateSprite(const std::string& file, const std::string& animation, const char* map = nullptr,
        const char* equip = nullptr);
    void clearImage() { clearSprite(); }
    // Plays an animated picture once.
    void startAnimation(engine::Callback<> ended = {});
    void stopAnimation();

    void setDefaultImgToHint(engine::Color color);
    void setDefaultSpriteScale(float scale);
    engine::Size getContentSize() const;

    void setImageGray(bool gray);
    void setImageGrayPostion(engine::Point position);
    // Flashes: a number of steps, or without end.
    void setImageLight(bool light);
    void setImageLight(bool light, int unused, int steps);

private:
    void lighten();
    void clearEffect();

    int brightness_ = 0;
};

// Another picture while it is disabled.
class KsToggleImage : public KsControllBase {
protected:
    void onEnableStateChange() override;
    int firstClip() const override;
};

} // namespace UI

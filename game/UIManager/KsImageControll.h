#pragma once

#include "game/UIManager/KsControllBase.h"

namespace engine {
class Sprite;
}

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
    bool changeImageSprite(const TablePicture& picture)
    {
        return changeImageSprite(picture.path(), picture.index);
    }
    bool changeAnimateSprite(const std::string& file, const std::string& animation,
        const std::string& map = {}, const std::string& equip = {});
    void clearImage() { clearSprite(); }
    // Plays an animated picture once.
    void startAnimation(engine::Callback<> ended = {});
    void stopAnimation();

    void setDefaultImgToHint(engine::Color color);
    void setDefaultSpriteScale(float scale);
    engine::Size getContentSize() const;
    // Of the picture and of all that was added to it.
    void setColor(engine::Color color) override;

    void setImageGray(bool gray);
    void setImageGrayPostion(engine::Point position);
    // Flashes for a number of steps of 0.03 s; below 0 without end.
    void setImageLight(bool light, int unused = 0, int steps = -1);

private:
    engine::Sprite* picture() const;
    void cover(bool light, int amount);
    void uncover();

    engine::Timer flashing_{ *this };
    int brightness_ = 0;
};

} // namespace UI

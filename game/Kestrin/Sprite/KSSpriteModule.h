/*
 * Holds a rectangle of an image under an id, for frames to place. The numbers from the file are
 * kept apart from the image object, so a copied sprite can take over the data and tie it to an
 * image of its own.
 */
#pragma once

#include "game/Kestrin/Sprite/KSSpriteImage.h"

namespace Kestrin {

// A rectangle of an image.
class KSSpriteModule : public engine::Object {
public:
    struct Data {
        int id = 0, x = 0, y = 0, width = 0, height = 0, imageId = 0;
        std::string name;
    };
    KSSpriteModule(Data data, engine::RefPtr<KSSpriteImage> image)
        : data_(std::move(data))
        , image_(std::move(image))
    {
    }
    const Data& data() const { return data_; }
    int getModuleId() const { return data_.id; }
    const std::string& getModuleName() const { return data_.name; }
    int getModuleX() const { return data_.x; }
    int getModuleY() const { return data_.y; }
    int getModuleWidth() const { return data_.width; }
    int getModuleHeight() const { return data_.height; }
    int getImageId() const { return data_.imageId; }
    KSSpriteImage* getKSSpriteImage() const { return image_.get(); }
    // Empty when the image cannot be shown.
    engine::Picture getSpriteFrame() const;

private:
    Data data_;
    // Null when the sprite has no image with the id in the data.
    engine::RefPtr<KSSpriteImage> image_;
};

} // namespace Kestrin

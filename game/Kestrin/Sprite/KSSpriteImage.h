#pragma once

#include "engine/draw/Texture.h"

namespace Kestrin {

// A picture file that a sprite cuts its modules from.
class KSSpriteImage : public engine::Object {
public:
    KSSpriteImage(int id, std::string path)
        : id_(id)
        , path_(std::move(path))
    {
    }
    int getImageId() const { return id_; }
    const std::string& getImagePath() const { return path_; }
    void setImagePath(const std::string& path);
    bool isMapName(const std::string& name) const { return path_.find(name) != std::string::npos; }
    // Loaded on first use; null when it cannot be.
    engine::Texture* getTexture();

private:
    int id_;
    std::string path_;
    engine::RefPtr<engine::Texture> texture_;
    bool loaded_ = false;
};

} // namespace Kestrin

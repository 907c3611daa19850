#pragma once

#include "engine/draw/Sprite.h"
#include "game/Kestrin/Sprite/KSSpriteModule.h"

namespace Kestrin {

// A module placed in a frame.
class KSSpriteFrameM : public engine::Object {
public:
    struct Data {
        int moduleId = 0;
        int x = 0, y = 0; // of its upper left corner from the frame's origin, y down
        bool flipX = false, flipY = false;
        bool quarterTurn = false; // kept, not drawn
    };
    KSSpriteFrameM(const Data& data, engine::RefPtr<KSSpriteModule> module)
        : data_(data)
        , module_(std::move(module))
    {
    }
    const Data& data() const { return data_; }
    int getModuleId() const { return data_.moduleId; }
    int getFmOffsetX() const { return data_.x; }
    int getFmOffsetY() const { return data_.y; }
    bool getFmFlipX() const { return data_.flipX; }
    bool getFmFlipY() const { return data_.flipY; }
    // Null when no module has the id.
    KSSpriteModule* getModule() const { return module_.get(); }
    // The node that shows it, always the same one.
    engine::Sprite* getSprite();

private:
    Data data_;
    engine::RefPtr<KSSpriteModule> module_;
    engine::RefPtr<engine::Sprite> sprite_;
};

// A picture put together from modules.
class KSSpriteFrame : public engine::Object {
public:
    KSSpriteFrame(int id, std::string name, std::vector<engine::RefPtr<KSSpriteFrameM>> modules)
        : id_(id)
        , name_(std::move(name))
        , modules_(std::move(modules))
    {
    }
    int getFrameId() const { return id_; }
    const std::string& getFrameName() const { return name_; }
    const std::vector<engine::RefPtr<KSSpriteFrameM>>& getFrameModules() const { return modules_; }
    KSSpriteFrameM* getFrameModuleByIndex(int index) const;
    // The node with all modules, always the same one: a sprite shows one frame at a time.
    engine::Node* getNode();
    // The picture of the first module.
    engine::Picture getEngineSpriteFrame() const;

private:
    int id_;
    std::string name_;
    std::vector<engine::RefPtr<KSSpriteFrameM>> modules_;
    engine::RefPtr<engine::Node> node_;
};

} // namespace Kestrin

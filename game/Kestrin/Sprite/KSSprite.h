#pragma once

#include "game/Kestrin/Sprite/KSSpriteAnimation.h"

#include <map>

namespace Kestrin {

struct TextFile;

// Decides which pictures are loaded ahead.
class AsynLoadDelegate {
public:
    virtual ~AsynLoadDelegate() = default;
    virtual bool shouldLoadImage(const std::string& path) = 0;
    virtual void willLoadImage(const std::string& path) = 0;
};

// A picture of a sprite file: it shows the first frame of its current animation. The file's frames are placed
// around the sprite's own point, so its anchor and size mean nothing.
//
// Reading a file is dear; whoever needs many sprites of one file keeps the first as a prototype and copies
// it.
class KSSprite : public engine::Node {
public:
    static constexpr int shownTag = 9999; // of the child that is shown

    KSSprite() = default;

    // Null when the file is no sprite file. The animation is shown at once; `mapName` selects an image by a
    // part of its path, which changes modules as the file's MAPPING blocks say; `cache` makes all nodes now.
    static engine::RefPtr<KSSprite> spriteWithSpriteFile(const std::string& path,
        const std::string& animation = {}, const std::string& mapName = {}, bool cache = false);
    bool initWithSpriteFile(const std::string& path, const std::string& animation = {},
        const std::string& mapName = {}, bool cache = false);

    // --- What is shown ----------------------------------------------------------------------------------
    KSSpriteAnimation* GetCurrentAnimation() const { return current_.get(); }
    virtual void changeAnimation(KSSpriteAnimation* animation);
    virtual void changeAnimationByName(const std::string& name);
    virtual void changeAnimationById(int id);
    virtual void changeAnimationByIndex(int index);
    // Of the first module of the animation's first frame.
    engine::Size GetCurrentAnimationSpriteSize() const { return getEngineSpriteFrame().size(); }
    engine::Picture getEngineSpriteFrame() const;
    engine::RefPtr<engine::Sprite> getEngineSprite() const;
    engine::Sprite* getSprite() const; // its node
    engine::Node* getCurrentEngineSprite() const { return child(shownTag); }

    engine::Tint& tint() override { return tint_; }

    // --- Grey and light, drawn over the first module
    // --------------------------------------------------------
    void setImageGray(bool gray);
    void setImageGrayEx(bool gray);
    void setImageLight(bool light);
    void setImageLight(int unused, int flashes); // below 0 without end
    // The first module, grey or lighter by the amount; it covers the module when added to its node. Null when
    // nothing is shown.
    engine::RefPtr<engine::Sprite> graylightWithSprite(bool light, int amount) const;
    // The same; also what is transparent gets lighter.
    engine::RefPtr<engine::Sprite> graylightWithSpriteEx(bool light, int amount) const;

    // --- What the file holds
    // --------------------------------------------------------------------------------
    const std::string& getFilePath() const { return path_; }
    const std::string& getFileDir() const { return folder_; }
    bool getIsCached() const { return cached_; }
    int getMappingImage() const { return mappingImage_; } // -1 for none
    KSSpriteModule* getModuleByName(const std::string& name) const;
    KSSpriteFrame* getFrameByName(const std::string& name) const;
    KSSpriteAnimation* getAnimationByName(const std::string& name) const;
    KSSpriteModule* getModuleById(int id) const;
    KSSpriteFrame* getFrameById(int id) const;
    KSSpriteAnimation* getAnimationById(int id) const;
    KSSpriteImage* getImageByIndex(int index) const;
    KSSpriteModule* getModuleByIndex(int index) const;
    KSSpriteFrame* getFrameByIndex(int index) const;
    KSSpriteAnimation* getAnimationByIndex(int index) const;
    int getAnimationCount() const { return static_cast<int>(animations_.size()); }
    // The module that stands for the id under the selected image.
    KSSpriteModule* getSpriteModuleById(int id) const;
    // Image a shows the picture of image b.
    void changeSpriteWithNewId(int a, int b);

    // --- Copies
    // --------------------------------------------------------------------------------------------- They show
    // nothing yet, and share nothing but textures with this sprite.
    engine::RefPtr<KSSprite> cloneObject() const;
    // With one animation, at its old index; the others are empty.
    engine::RefPtr<KSSprite> cloneObjectForAni(int index) const;
    engine::RefPtr<KSSprite> cloneObjectForAni(const std::string& name) const;

    // --- Loading ahead
    // -------------------------------------------------------------------------------------- Loads the images
    // of an animation, or the first module's, in the background; calls back for each.
    int asyncLoadSprite(
        int index, AsynLoadDelegate& delegate, engine::Callback<engine::Texture*> loaded) const;
    int asyncLoadSprite(
        const std::string& name, AsynLoadDelegate& delegate, engine::Callback<engine::Texture*> loaded) const;
    int asyncLoadSprite(AsynLoadDelegate& delegate, engine::Callback<engine::Texture*> loaded) const;

protected:
    // Module ids that stand for others, by the image that they belong to.
    using Mappings = std::map<int, std::map<int, int>>;

    // What a copy takes: images may be changed before the modules are cut from them.
    struct CopyWish {
        int animation = -1, animations = 0; // the one to copy, and how many places there are
        std::string mapName = {}, imageFile = {};
        int imageA = -1, imageB = -1; // images 0 and 1 show the pictures of these
    };
    CopyWish wishFor(const std::string& name) const;
    engine::RefPtr<KSSprite> copyOf(const CopyWish& wish) const;
    virtual engine::RefPtr<KSSprite> makeEmpty() const { return engine::make<KSSprite>(); }
    // Copies an animation of another sprite with all that it needs and is not here yet.
    engine::RefPtr<KSSpriteAnimation> copyAnimation(const KSSprite& from, const KSSpriteAnimation& animation);

    bool load(const std::string& path, const std::string& mapName, const std::string& imageFile, bool cache);
    // Reads a block that plain sprites do not know; null when it is none.
    virtual const char* analyzeOther(const char*) { return nullptr; }

    void setCurrent(KSSpriteAnimation* animation) { current_ = animation; }
    void showStep(const KSSpriteAnimationF* step);

    std::vector<engine::RefPtr<KSSpriteAnimation>> animations_;

private:
    friend class KSSpriteReader;

    // Gives opacity and colour to the modules that are shown.
    class SpriteTint : public engine::Tint {
    public:
        explicit SpriteTint(KSSprite& sprite)
            : Tint(&sprite)
        {
        }
        void setOpacity(int opacity) override;
        void setColor(engine::Color color) override;
        void updateDisplayedOpacity(int parentOpacity) override;
        void passToModules();

    private:
        int parentOpacity_ = 255;
    };

    void selectImages(const std::string& mapName, const std::string& imageFile);
    void flash();
    void addEffect(engine::RefPtr<engine::Sprite> picture, int z);
    int loadAhead(const KSSpriteModule* module, AsynLoadDelegate& delegate,
        engine::Callback<engine::Texture*> loaded) const;

    std::string path_, folder_;
    std::vector<engine::RefPtr<KSSpriteImage>> images_;
    std::vector<engine::RefPtr<KSSpriteModule>> modules_;
    std::vector<engine::RefPtr<KSSpriteFrame>> frames_;
    Mappings mappings_;
    engine::RefPtr<KSSpriteAnimation> current_;
    SpriteTint tint_{ *this };
    int mappingImage_ = -1, light_ = 0;
    bool cached_ = false;
};

} // namespace Kestrin

#pragma once

#include "game/Kestrin/Sprite/KSSpriteAnimation.h"

#include <map>

namespace Kestrin {

using TextureCallback = engine::Callback<engine::Texture*>;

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

    // Null when the file is no sprite file. The animation is shown at once; `mapName` selects an image by a
    // part of its path, which changes modules as the file's MAPPING blocks say; `cache` makes all nodes now.
    static engine::RefPtr<KSSprite> spriteWithSpriteFile(const std::string& path,
        const std::string& animation = {}, const std::string& mapName = {}, bool cache = false);
    bool initWithSpriteFile(const std::string& path, const std::string& animation = {},
        const std::string& mapName = {}, bool cache = false);

    // --- What is shown ---
    KSSpriteAnimation* GetCurrentAnimation() const { return current_.get(); }
    virtual void changeAnimation(KSSpriteAnimation* animation);
    virtual void changeAnimationByName(const std::string& name);
    virtual void changeAnimationById(int id);
    virtual void changeAnimationByIndex(int index);
    // Of the first module of the animation's first frame: its picture, and the node that shows it.
    engine::Picture getEngineSpriteFrame() const;
    engine::Size GetCurrentAnimationSpriteSize() const { return getEngineSpriteFrame().size(); }
    engine::RefPtr<engine::Sprite> getEngineSprite() const;
    engine::Sprite* getSprite() const;
    engine::Node* getCurrentEngineSprite() const { return child(shownTag); }

    engine::Tint& tint() override { return tint_; }

    // --- Grey and light, drawn over the first module ---
    void setImageGray(bool gray);
    void setImageGrayEx(bool gray);
    void setImageLight(bool light);
    void setImageLight(int unused, int flashes); // below 0 without end
    // The first module in grey, or lighter by the amount. As a child of the module's node it covers it. Null
    // when nothing is shown.
    engine::RefPtr<engine::Sprite> graylightWithSprite(bool light, int amount) const;
    // The same, but light falls on what is transparent, too.
    engine::RefPtr<engine::Sprite> graylightWithSpriteEx(bool light, int amount) const;

    // --- What the file holds ---
    const std::string& getFilePath() const { return path_; }
    const std::string& getFileDir() const { return folder_; }
    bool getIsCached() const { return cached_; }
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

    // --- Copies ---
    // They show nothing yet, and share nothing but textures with this sprite.
    engine::RefPtr<KSSprite> cloneObject() const;
    // With one animation, at its old index; the others are empty.
    engine::RefPtr<KSSprite> cloneObjectForAni(int index) const;
    engine::RefPtr<KSSprite> cloneObjectForAni(const std::string& name) const;

    // --- Loading ahead ---
    // Loads the images of an animation, or that of the first module, in the background; calls back for each
    // and returns how many there are.
    int asyncLoadSprite(int index, AsynLoadDelegate& delegate, const TextureCallback& loaded) const;
    int asyncLoadSprite(
        const std::string& name, AsynLoadDelegate& delegate, const TextureCallback& loaded) const;
    int asyncLoadSprite(AsynLoadDelegate& delegate, const TextureCallback& loaded) const;

protected:
    // What a copy takes.
    struct CopyWish {
        int animation = -1, animations = 0; // the one to copy, and how many places there are
        std::string mapName = {}, imageFile = {};
        int imageA = -1, imageB = -1; // whose pictures images 0 and 1 show
    };
    CopyWish wishFor(int index) const;
    CopyWish wishFor(const std::string& name) const;
    engine::RefPtr<KSSprite> copyOf(const CopyWish& wish) const;
    virtual engine::RefPtr<KSSprite> makeEmpty() const { return engine::make<KSSprite>(); }
    // Adds an animation of another sprite, with everything that it needs and that is not here yet.
    void addAnimation(const KSSprite& from, const KSSpriteAnimation& animation);

    bool read(const std::string& path, const std::string& mapName, const std::string& imageFile, bool cache);
    // Reads a block that plain sprites do not know, and returns where it ended; null when it is none.
    virtual const char* analyzeOther(const char* /*cursor*/) { return nullptr; }

    void setCurrent(KSSpriteAnimation* animation) { current_ = animation; }
    // Null shows nothing.
    void showStep(const KSSpriteAnimationF* step);

private:
    friend class KSSpriteReader;

    // Gives opacity and colour to the modules that are shown.
    class SpriteTint : public engine::Tint {
    public:
        using Tint::Tint;
        void setOpacity(int opacity) override;
        void setColor(engine::Color color) override;
        void updateDisplayedOpacity(int parentOpacity) override;
        void passToModules();

    private:
        int parentOpacity_ = 255;
    };

    void selectImages(const std::string& mapName, const std::string& imageFile);
    int mappedId(int moduleId) const;
    engine::RefPtr<KSSpriteModule> copyModule(const KSSprite& from, int id);
    engine::RefPtr<KSSpriteFrame> copyFrame(const KSSprite& from, int id);
    engine::RefPtr<KSSpriteAnimation> copyAnimation(const KSSprite& from, const KSSpriteAnimation& animation);
    engine::RefPtr<engine::Sprite> repainted(bool light, int amount, int clearest) const;
    void setEffect(engine::RefPtr<engine::Sprite> picture, int z = 0);
    void flash();
    static int loadAhead(const KSSpriteAnimation*, AsynLoadDelegate&, const TextureCallback&);
    static int loadAhead(const KSSpriteImage*, AsynLoadDelegate&, const TextureCallback&);

    std::string path_, folder_;
    std::vector<engine::RefPtr<KSSpriteImage>> images_;
    std::vector<engine::RefPtr<KSSpriteModule>> modules_;
    std::vector<engine::RefPtr<KSSpriteFrame>> frames_;
    std::vector<engine::RefPtr<KSSpriteAnimation>> animations_;
    // By image: modules that stand for others while it is selected.
    std::map<int, std::map<int, int>> mappings_;
    engine::RefPtr<KSSpriteAnimation> current_;
    SpriteTint tint_{ this };
    int mappingImage_ = -1, light_ = 0;
    bool cached_ = false;
};

} // namespace Kestrin

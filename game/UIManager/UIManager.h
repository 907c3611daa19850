#pragma once

#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsControllBase.h"

namespace engine {
class Label;
class NineSlice;
class Sprite;
class Texture;
} // namespace engine

namespace Kestrin {
class AsynLoadDelegate;
class KSSpriteAnimate;
} // namespace Kestrin

namespace UI {

// Makes controls and sprites from the files of the layouts.
class UIManager {
public:
    // --- Controls ---------------------------------------------------------------------------------------
    // The layout of a scene; null when its file is missing.
    static ControlRecord loadSceneData(const std::string& scene);
    // All controls of a layer; the root of them.
    static engine::RefPtr<KsControllBase> generateLayerList(LayerBase& layer, ControlRecord record);
    // One more control from a record, with everything inside: the row of a list, or a copy of a control of
    // the layout (see coloneControlData). `row` is what its buttons pass to the screen. The caller adds it
    // where it wants it, its origin at `origin`.
    static engine::RefPtr<KsControllBase> generateControl(
        LayerBase* layer, ControlRecord record, engine::Point origin, unsigned row = 0);

    // --- Sprites ----------------------------------------------------------------------------------------
    // Null when the file is missing. Each file is read once; what is handed out are copies.
    static engine::RefPtr<Kestrin::KSSprite> loadSpriteWithSpriteId(const std::string& file, int animation);
    static engine::RefPtr<Kestrin::KSSprite> loadSpriteWithSpriteAnim(
        const std::string& file, const std::string& animation);
    static engine::RefPtr<Kestrin::KSSpriteAnimate> loadAnimateWithSpriteFile(
        const std::string& file, int animation);
    // With the pictures of another map, and with another piece of equipment.
    static engine::RefPtr<Kestrin::KSSpriteAnimate> loadAnimateWithMapEquip(const std::string& file,
        const std::string& animation, const std::string& map, const std::string& equip);
    // A colour variant: images 0 and 1 show the pictures of two others.
    static engine::RefPtr<Kestrin::KSSpriteAnimate> loadMonsterWithColorId(
        const std::string& file, const std::string& animation, int imageA, int imageB);
    // By the template of a kind of control; null also for a negative index.
    static engine::RefPtr<Kestrin::KSSprite> loadSpriteWithSpriteId(
        int spriteIndex, int animation, const char* kind);
    static engine::RefPtr<Kestrin::KSSpriteAnimate> loadAnimateWithSpriteId(
        int spriteIndex, int animation, const char* kind);
    // A picture that stretches while its corners stay as they are. Null when it is missing.
    static engine::RefPtr<engine::NineSlice> loadPanel(const std::string& file, int animation);
    static engine::RefPtr<engine::NineSlice> loadPanel(int spriteIndex, int animation, const char* kind);
    // By a row of the table of sprites, in its size and with its idle movement.
    static engine::RefPtr<Kestrin::KSSprite> loadSpriteWithClientSpriteConfig(const char* key);
    static engine::RefPtr<Kestrin::KSSpriteAnimate> loadAnimateWithClientSpriteConfig(const char* key);

    // Reads the files that are used most, before they are needed.
    static void initUIManager();
    static void purgeSpriteCacheList();
    // Loads the images of an animation, or of the whole file, in the background; calls back for each and
    // returns how many there are.
    using ImageLoaded = engine::Callback<engine::Texture*>;
    static int asyncLoadImages(const std::string& file, int animation, Kestrin::AsynLoadDelegate& delegate,
        const ImageLoaded& loaded);
    static int asyncLoadImages(const std::string& file, const std::string& animation,
        Kestrin::AsynLoadDelegate& delegate, const ImageLoaded& loaded);
    static int asyncLoadTiles(
        const std::string& file, Kestrin::AsynLoadDelegate& delegate, const ImageLoaded& loaded);

    // --- Texts ------------------------------------------------------------------------------------------
    // The text in another colour, thicker all around, to be added behind the label; or as its shadow.
    static engine::RefPtr<engine::Sprite> createOutLineStroke(
        const engine::Label& label, int width, engine::Color color, int opacity);
    static engine::RefPtr<engine::Sprite> createShadowStroke(
        const engine::Label& label, int width, engine::Color color, int opacity);
};

// Makes the controls of one type code.
struct ControlRegistration {
    ControlRegistration(int type, engine::RefPtr<KsControllBase> (*make)());
};

} // namespace UI

#define REGISTER_CONTROL(type, Class)                                                                        \
    static const ::UI::ControlRegistration registrationOf##Class(                                            \
        type, []() -> ::engine::RefPtr<::UI::KsControllBase> { return ::engine::make<Class>(); });

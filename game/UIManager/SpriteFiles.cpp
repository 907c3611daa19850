/*
 * Hands out sprites, animated sprites and stretchable panels by file, by template index or by a
 * key of the sprite table. The loaders meet in prototype(), which finds the path, reads the file
 * on first use and keeps that sprite in a map. Callers get a clone, already switched to the
 * animation they asked for. initUIManager() fills the maps ahead of time, and
 * purgeSpriteCacheList() empties them, after which files are read again when next needed.
 */
#include "engine/base/Files.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/ClientSpriteDataBase.h"

#include <algorithm>

namespace UI {

using engine::RefPtr;
using Kestrin::KSSprite;
using Kestrin::KSSpriteAnimate;

static const std::string mostUsedFolder = "game_data/sprite/";
static const char* const mostUsed[] = { "Tongyong.sprite", "Tongyong2.sprite", "Tongyong3.sprite",
    "Tongyong4.sprite", "Tongyong5.sprite", "xcibang.sprite", "Icons/card/hero/icon_kapai_yx2.sprite",
    "Icons/card/monster/icon_kapai_gw1.sprite", "Icons/Item/icon_zb1.sprite", "Icons/Item/icon_zb2.sprite",
    "Icons/Skill/icon_jn1.sprite", "Changjing.sprite", "Changjing3.sprite", "Effect_FU.sprite",
    "Effect_quanshui.sprite", "Effect_scjb.sprite", "Effect_shuren.sprite", "Effect_srdj02.sprite",
    "Fuben.sprite", "Fuben2.sprite", "fubenjiantou.sprite", "Kapai.sprite", "Kapai2.sprite",
    "kapaibiankuang.sprite", "kapaibiankuangtianzhai.sprite", "lukoutexiao.sprite",
    "meirihoudongtexiao.sprite", "Ziyuan.sprite", "Zjm1.sprite", "Zjm2.sprite", "zssr.sprite",
    "ztgh.sprite" };

// The first sprite of each file, which the others are copied from. Null for a file that is none.
template <class Sprite> static std::map<std::string, RefPtr<Sprite>>& prototypes()
{
    // Outlives the window and everything else that its nodes would give back.
    static auto& prototypes = *new std::map<std::string, RefPtr<Sprite>>;
    // Each sprite type has its own map, so one file may have a prototype in both.
    return prototypes;
}

// The unnamed pointer just picks the overload for the sprite type; prototype() passes null.
static RefPtr<KSSprite> read(const std::string& file, KSSprite*)
{
    return KSSprite::spriteWithSpriteFile(file);
}

static RefPtr<KSSpriteAnimate> read(const std::string& file, KSSpriteAnimate*)
{
    return KSSpriteAnimate::animateWithSpriteFile(file);
}

// Those that are used most are known by their bare names, too.
static std::string pathOf(const std::string& file)
{
    if (file.find_first_of("/\\") != file.npos)
        return file;
    // "icon_zb1.sprite" matches "Icons/Item/icon_zb1.sprite" and becomes
    // "game_data/sprite/Icons/Item/icon_zb1.sprite". For an entry without a slash rfind() gives
    // npos, and npos + 1 is 0, so the whole entry is compared.
    const auto found = std::ranges::find_if(
        mostUsed, [&](std::string_view path) { return path.substr(path.rfind('/') + 1) == file; });
    // A bare name that is not in the list goes on unchanged.
    return found == std::end(mostUsed) ? file : mostUsedFolder + *found;
}

template <class Sprite> static Sprite* prototype(const std::string& file)
{
    const std::string path = pathOf(file);
    // The entry is put in as null before the file is read. If reading fails, the null stays, and
    // later calls get it without trying the file again.
    const auto [entry, isNew] = prototypes<Sprite>().try_emplace(path);
    if (isNew)
        entry->second = read(path, static_cast<Sprite*>(nullptr));
    // The map keeps ownership; the pointer is good for use within the call, not for storing beyond
    // a purge.
    return entry->second.get();
}

template <class Sprite> static RefPtr<Sprite> load(const std::string& file, int animation)
{
    const Sprite* first = prototype<Sprite>(file);
    if (!first)
        return nullptr;
    // Cloning for an animation may fail, hence the second check. The prototype itself is const
    // here and keeps its state for the next clone.
    auto sprite = first->cloneObjectForAni(animation);
    if (sprite)
        sprite->changeAnimationByIndex(animation);
    return sprite;
}

RefPtr<KSSprite> UIManager::loadSpriteWithSpriteId(const std::string& file, int animation)
{
    return load<KSSprite>(file, animation);
}

RefPtr<KSSpriteAnimate> UIManager::loadAnimateWithSpriteFile(const std::string& file, int animation)
{
    return load<KSSpriteAnimate>(file, animation);
}

RefPtr<KSSprite> UIManager::loadSpriteWithSpriteAnim(const std::string& file, const std::string& animation)
{
    const KSSprite* first = prototype<KSSprite>(file);
    if (!first)
        return nullptr;
    auto sprite = first->cloneObjectForAni(animation);
    if (sprite)
        sprite->changeAnimationByName(animation);
    return sprite;
}

RefPtr<KSSpriteAnimate> UIManager::loadAnimateWithMapEquip(
    const std::string& file, const std::string& animation, const std::string& map, const std::string& equip)
{
    const KSSpriteAnimate* first = prototype<KSSpriteAnimate>(file);
    if (!first)
        return nullptr;
    auto sprite = first->cloneObjectForMapName(animation, map, equip);
    if (sprite)
        sprite->changeAnimationByName(animation);
    return sprite;
}

RefPtr<KSSpriteAnimate> UIManager::loadMonsterWithColorId(
    const std::string& file, const std::string& animation, int imageA, int imageB)
{
    const KSSpriteAnimate* first = prototype<KSSpriteAnimate>(file);
    // The two numbers choose another overload of cloneObjectForMapName() than the map and equip
    // names above.
    auto sprite = first ? first->cloneObjectForMapName(animation, imageA, imageB) : nullptr;
    if (sprite)
        sprite->changeAnimationByName(animation);
    return sprite;
}

// --- By template ------------------------------------------------------------------------------------------

static const std::string* templatePath(int spriteIndex, const char* kind)
{
    const auto* names = Kestrin::KSTemplate::sharedTemplate();
    // The sign is checked before the cast below, which would turn -1 into 65535. A missing
    // template or an unknown kind also ends in null.
    const auto* item = names && spriteIndex >= 0 ? names->templateItemWithName(kind) : nullptr;
    return item ? item->getSpritePath(static_cast<std::uint16_t>(spriteIndex)) : nullptr;
}

RefPtr<KSSprite> UIManager::loadSpriteWithSpriteId(int spriteIndex, int animation, const char* kind)
{
    const std::string* file = templatePath(spriteIndex, kind);
    // A negative animation gives null before the sprite file is read.
    return file && animation >= 0 ? loadSpriteWithSpriteId(*file, animation) : nullptr;
}

RefPtr<KSSpriteAnimate> UIManager::loadAnimateWithSpriteId(int spriteIndex, int animation, const char* kind)
{
    const std::string* file = templatePath(spriteIndex, kind);
    return file && animation >= 0 ? loadAnimateWithSpriteFile(*file, animation) : nullptr;
}

// --- Panels -----------------------------------------------------------------------------------------------

// A frame of nine modules shows where the picture may stretch: around the modules in its corners.
static RefPtr<engine::NineSlice> makePanel(const RefPtr<KSSprite>& sprite)
{
    // The picture comes from the first frame of the current animation; a gap anywhere along this
    // chain means no panel.
    const auto* animation = sprite ? sprite->GetCurrentAnimation() : nullptr;
    const auto* step = animation ? animation->getAnimationFrameAtIndex(0) : nullptr;
    const auto* frame = step ? step->getFrame() : nullptr;
    if (!frame || !frame->getEngineSpriteFrame())
        return nullptr;
    const engine::Picture first = frame->getEngineSpriteFrame();
    const auto& modules = frame->getFrameModules();
    // With any other number of modules the frame's own picture is used, and no insets are worked
    // out.
    if (modules.size() != 9)
        return engine::make<engine::NineSlice>(first);

    // Grows from the frame's area to take in all nine modules. The result is cut from
    // `first.texture`, so the modules have to lie on that same texture.
    engine::Rect whole = first.area;
    for (const auto& module : modules) {
        if (!module->getModule())
            return nullptr;
        whole = whole.around(module->getModule()->getSpriteFrame().area);
    }
    engine::NineSlice::Insets insets{};
    for (const auto& module : modules) {
        const engine::Rect area = module->getModule()->getSpriteFrame().area;
        // The corner module with the smallest x and y gives the left and top insets; the one that
        // shares right() and top() with the whole gives right and bottom. Sizes of 10 by 12 and 8
        // by 14 there make 10, 12, 8 and 14.
        if (area.x == whole.x && area.y == whole.y)
            insets.left = area.width, insets.top = area.height;
        if (area.right() == whole.right() && area.top() == whole.top())
            insets.right = area.width, insets.bottom = area.height;
    }
    return engine::make<engine::NineSlice>(engine::Picture(first.texture, whole), insets);
}

RefPtr<engine::NineSlice> UIManager::loadPanel(const std::string& file, int animation)
{
    return makePanel(loadSpriteWithSpriteId(file, animation));
}

RefPtr<engine::NineSlice> UIManager::loadPanel(int spriteIndex, int animation, const char* kind)
{
    return makePanel(loadSpriteWithSpriteId(spriteIndex, animation, kind));
}

// --- By the table of sprites ------------------------------------------------------------------------------

static RefPtr<engine::Action> hop(engine::Point way, float period)
{
    // Each way takes half the period, so a period of 2 spends 1 going and 1 coming back. The delay
    // stands outside the repeat and passes just once, before the first hop.
    const auto there = engine::jumpBy(period / 2, way, 2, 2);
    return engine::sequence(
        { engine::delay(0.4f), engine::repeatForever(engine::sequence({ there, there->reversed() })) });
}

static void moveIdly(engine::Node& sprite, const ClientSpriteDataBase& row)
{
    enum { Spin = 1, HopUp, HopSideways };
    // A row with another value leaves the sprite still.
    switch (row.idleMove()) {
    case Spin:
        return sprite.run(engine::repeatForever(engine::rotateBy(row.period(), 360)));
    case HopUp:
        return sprite.run(hop({ 0, row.distance() }, row.period()));
    case HopSideways:
        return sprite.run(hop({ row.distance(), 0 }, row.period()));
    }
}

template <class Sprite> static RefPtr<Sprite> loadConfigured(const char* key)
{
    const auto row = key ? ClientSpriteDataBase::find(key) : ClientSpriteDataBase();
    // The row gives both the file and the animation. Scale and idle move follow only once there is
    // a sprite to put them on.
    auto sprite = row ? load<Sprite>(row.picture().path(), row.picture().index) : nullptr;
    if (!sprite)
        return nullptr;
    sprite->setScale(row.scale());
    moveIdly(*sprite, row);
    return sprite;
}

RefPtr<KSSprite> UIManager::loadSpriteWithClientSpriteConfig(const char* key)
{
    return loadConfigured<KSSprite>(key);
}

RefPtr<KSSpriteAnimate> UIManager::loadAnimateWithClientSpriteConfig(const char* key)
{
    return loadConfigured<KSSpriteAnimate>(key);
}

// --- Life -------------------------------------------------------------------------------------------------

void UIManager::initUIManager()
{
    // Reads both kinds, so that later loads of these files just clone. The check for existence
    // keeps missing files from leaving null entries in the maps.
    for (const char* file : mostUsed)
        if (const std::string path = mostUsedFolder + file; engine::files::exists(path)) {
            prototype<KSSprite>(path);
            prototype<KSSpriteAnimate>(path);
        }
}

int UIManager::asyncLoadImages(
    const std::string& file, int animation, Kestrin::AsynLoadDelegate& delegate, const ImageLoaded& loaded)
{
    // The prototype is fetched right here, within the call; asyncLoadSprite() then takes over for
    // the animation. Without a prototype the result is 0, and neither the delegate nor `loaded` is
    // passed on.
    const KSSprite* sprite = prototype<KSSprite>(file);
    return sprite ? sprite->asyncLoadSprite(animation, delegate, loaded) : 0;
}

int UIManager::asyncLoadImages(const std::string& file, const std::string& animation,
    Kestrin::AsynLoadDelegate& delegate, const ImageLoaded& loaded)
{
    const KSSprite* sprite = prototype<KSSprite>(file);
    return sprite ? sprite->asyncLoadSprite(animation, delegate, loaded) : 0;
}

int UIManager::asyncLoadTiles(
    const std::string& file, Kestrin::AsynLoadDelegate& delegate, const ImageLoaded& loaded)
{
    // No animation is named here, so the overload that takes none is called.
    const KSSprite* sprite = prototype<KSSprite>(file);
    return sprite ? sprite->asyncLoadSprite(delegate, loaded) : 0;
}

void UIManager::purgeSpriteCacheList()
{
    // Null entries go too, which gives files that could not be read another try.
    prototypes<KSSprite>().clear();
    prototypes<KSSpriteAnimate>().clear();
}

} // namespace UI

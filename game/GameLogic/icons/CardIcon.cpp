/*
 * Builds the icons of cards, skills, items and star stones on image controls. The control itself
 * carries the frame, and portrait, badges, number and wings are children known by their tags.
 * Loading again therefore swaps parts instead of piling them up, which lets list rows reuse their
 * controls. Pictures are found by keys put together from a name and the card's values, or by the
 * picture in a table row. The marks without children, such as attribute types, just change the
 * control's own picture.
 */
#include "game/GameLogic/icons/CardIcon.h"

#include "engine/text/Label.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"
#include "game/base/Format.h"
#include "game/base/GameFiles.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ChestDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

namespace CardIcon {

using namespace IconParts;
using UI::KsControllBase;
using UI::KsImageControll;
using UI::UIManager;

// The children of an icon.
enum Tag {
    StarStoneTag = 100,
    // Tags must differ within a control, because parts are found and removed by them. The names
    // below count up from here to ItemTag at 959.
    PortraitTag = 951,
    RebirthTag,
    LevelNumberTag,
    WingTag,
    MonsterTag,
    LevelTag,
    AttrTypeTag,
    SkillTag,
    ItemTag,
    RebirthWingTag = 961,
    LevelPlateTag,
};

// The portrait lies between the two, at 0.
constexpr int behind = -1, badgeZ = 1;
constexpr float wingScale = 0.8f; // it looks out behind the icon, but not over its neighbours

static engine::RefPtr<engine::Node> spriteOf(const char* key, unsigned number)
{
    return UIManager::loadSpriteWithClientSpriteConfig((key + std::to_string(number)).c_str());
}

// --- Cards ------------------------------------------------------------------------------------------------

static void removeParts(KsImageControll& control)
{
    // Wing, monster sign and star stone are left out: they have functions of their own and outlast
    // a change of the card.
    for (const int tag : { PortraitTag, RebirthTag, LevelNumberTag, LevelTag, AttrTypeTag, SkillTag, ItemTag,
             RebirthWingTag, LevelPlateTag })
        control.removeChild(tag);
}

static engine::RefPtr<engine::Node> startedWing(const DB::CardInfoBase& card, CardWingState state)
{
    // Wing style 2 and three rebirths give "CardWing2_3_" and then the number of the state.
    const std::string key =
        Base::format("CardWing%d_%d_%d", card.getResData().wingStyle(), card.changes, int(state));
    const auto wing = UIManager::loadAnimateWithClientSpriteConfig(key.c_str());
    // There may be no animation for the key; the caller then gets null.
    if (wing)
        wing->start(true);
    return wing;
}

static void addRebirths(const DB::CardInfoBase& card, KsImageControll& control)
{
    replaceChild(control, RebirthTag, spriteOf("ReincarnationLevel", card.changes), badgeZ, { -70, -70 });
    // At -2 the wing lies even behind the parts that use behind.
    replaceChild(control, RebirthWingTag, startedWing(card, WingStands), -2, { -3, 6 }, wingScale);
}

static void addLevelNumber(const DB::CardInfoBase& card, KsImageControll& control)
{
    engine::TextStyle style;
    style.font = Base::getFontNameById(1);
    style.size = 28;
    // A level of 0 is shown as 1.
    const unsigned level = std::max<unsigned>(1, card.getClientLevel());
    const auto label = engine::make<engine::Label>(std::to_string(level), style);
    // Anchored at its left edge, the number begins at the same spot whether it has one digit or
    // three.
    label->setAnchor({ 0, 0.5f });
    label->tint().setColor({ 255, 216, 0 });
    // Whatever the portrait shows there, the number can be read.
    constexpr engine::Color shade{ 30, 20, 24 };
    constexpr int shadeOpacity = 170;
    constexpr float shadeHeight = 30;
    // The plate grows with the number: a label 30 wide gets a plate of 74.
    const auto plate = engine::make<engine::ColorLayer>(
        shade, shadeOpacity, engine::Size{ 44 + label->size().width, shadeHeight });
    // The plate shares z 0 with the portrait and is added after it; the number lies above both at
    // 1.
    replaceChild(control, LevelPlateTag, plate, badgeZ - 1, { -76, -78 });
    replaceChild(control, LevelNumberTag, label, badgeZ, { -40, -62 });
}

void loadCardIcon(const DB::CardInfoBase& card, KsImageControll* control, float scale, bool narrow)
{
    if (!control)
        return;
    // Old parts go first. Otherwise a card without a table row, for which the function stops
    // early, would keep the portrait of the card before it.
    removeParts(*control);
    // Frame and scale are set before the row is checked, so an unknown card still leaves a proper
    // empty frame.
    loadFrameColor(card, control);
    control->setScale(scale);
    const CardBaseDataBase row = card.getResData();
    if (!row)
        return;
    replaceChild(*control, PortraitTag, IconParts::spriteOf(row.smallPicture()), 0);
    // Rebirth badge and plain level sign exclude each other. Both branches rely on removeParts
    // having taken away the other one.
    if (card.changes > 0)
        addRebirths(card, *control);
    else
        replaceChild(*control, LevelTag, UIManager::loadSpriteWithClientSpriteConfig("ImageLv"), badgeZ,
            { narrow ? -50.0f : -65.0f, -63 });
    addLevelNumber(card, *control);
}

void loadCardIconSGC(const DB::CardInfoBase& card, KsImageControll* control, float scale, bool narrow)
{
    loadCardIcon(card, control, scale, narrow);
    // Checked again, because loadCardIcon returns in the same cases without telling.
    if (!control || !card.getResData())
        return;
    // Small icons show the mark further inside.
    const float inside = (scale > 0.95f ? 12.0f : 22.0f) * scale;
    // At scale 1 the mark is 12 further inside, at 63 and -58. At 0.8 it is 22 times 0.8, so 17.6,
    // which gives 57.4 and -52.4.
    replaceChild(*control, AttrTypeTag, spriteOf("SmallCardAttrTypeSprite", card.getAttrType()), badgeZ,
        { 75 - inside, -70 + inside }, 1.6f);
}

engine::Node* getRebirthMark(const KsControllBase* control)
{
    // Null also for a card without rebirths, so the caller has to check.
    return control ? control->child(RebirthTag) : nullptr;
}

void clearCardIcon(KsImageControll* control, float scale)
{
    setPicture(control, "SmallCardFrame", scale);
    if (control)
        removeParts(*control);
}

void loadIcon(CardBaseDataBase card, KsImageControll* control, bool small, float scale)
{
    // The scale changes only when the picture was set; otherwise the control keeps its old look
    // and size.
    if (card && setPicture(control, small ? card.smallPicture() : card.bigPicture()))
        control->setScale(scale);
}

void loadIcon(const DB::CardInfoBase& card, KsImageControll* control, bool small, float scale)
{
    loadIcon(card.getResData(), control, small, scale);
}

void loadLargeCardIcon(const DB::CardInfoBase& card, KsImageControll* control, float scale)
{
    loadIcon(card, control, false, scale);
}

void loadMonsterIcon(KsControllBase* control, bool show)
{
    if (control)
        replaceChild(*control, MonsterTag,
            show ? UIManager::loadSpriteWithClientSpriteConfig("MonsterIcon") : nullptr, badgeZ,
            { -75, -70 });
}

void loadCardWing(const DB::CardInfo* card, KsControllBase* control, CardWingState state, float scale)
{
    // Cleared before the conditions, so passing null or a card without rebirths takes an old wing
    // away.
    clearCardWing(control);
    if (card && control && card->changes > 0)
        replaceChild(*control, WingTag, startedWing(*card, state), -10, {}, scale);
}

void clearCardWing(KsControllBase* control)
{
    if (control)
        control->removeChild(WingTag);
}

// --- Frames and marks -------------------------------------------------------------------------------------

void loadFrameColor(const DB::CardInfoBase& card, KsImageControll* control)
{
    // Heroes and monsters have frames of their own, each chosen by quality.
    const char* key = card.isHero() ? "SmallCardFrameColorStar" : "SmallMonsterFrameColorStar";
    setPicture(control, keyOfQuality(key, card.getQulity()));
}

void loadFrameColor(unsigned quality, KsImageControll* control, bool mini)
{
    // Quality 0 means the plain frame without a colour.
    if (quality == 0)
        setPicture(control, mini ? "MiniCardFrame" : "SmallCardFrame");
    else
        setPicture(
            control, keyOfQuality(mini ? "MiniCardFrameColorStar" : "SmallCardFrameColorStar", quality));
}

void loadLargeFrameColor(CardBaseDataBase card, KsImageControll* control)
{
    // Style 1 and quality 4 give "BigCardFrameColor14".
    if (card)
        setPicture(control, Base::format("BigCardFrameColor%d%d", card.wingStyle(), card.quality()));
}

void loadSmallAttrType(unsigned type, KsImageControll* control, float scale)
{
    setPicture(control, "SmallCardAttrTypeSprite" + std::to_string(type), scale);
}

void loadBigAttrType(unsigned type, KsImageControll* control, float scale)
{
    setPicture(control, "BigCardAttrTypeSprite" + std::to_string(type), scale);
}

void loadLargeAttrType(unsigned type, KsImageControll* control)
{
    setPicture(control, "LargeCardAttrTypeSprite" + std::to_string(type));
}

bool loadReincarnationLevel(unsigned rebirths, KsImageControll* control)
{
    const bool found = setPicture(control, "ReincarnationLevel" + std::to_string(rebirths));
    // Without a picture for this number the control is hidden, so that no mark of another card
    // stays. The result lets the caller choose something else.
    if (control)
        control->setVisible(found);
    return found;
}

// --- Skills and items -------------------------------------------------------------------------------------

void loadSkill(unsigned skillId, KsImageControll* control, float scale)
{
    if (!control)
        return;
    const auto row = SkillDataBase::find(skillId);
    // Set both ways: an unknown skill hides the control, and a known one brings it back after
    // that.
    control->setVisible(static_cast<bool>(row));
    if (!row)
        return;
    setPicture(control, keyOfFrame("BigEquipFrameColorLevel", row.quality()), scale);
    replaceChild(*control, SkillTag, IconParts::spriteOf(row.icon()), 0, { -2, 3 });
}

static void loadItem(
    const TablePicture& picture, unsigned quality, KsImageControll* control, float scale, float pictureScale)
{
    if (!control)
        return;
    setPicture(control, keyOfQuality("SmallEquipFrameColorLevel", quality), scale);
    // The picture lies behind the frame, unlike that of a skill, which lies at 0.
    replaceChild(*control, ItemTag, IconParts::spriteOf(picture), behind, {}, pictureScale);
}

void loadSystemSpecialItemIcon(SpecialItemDataBase item, KsImageControll* control, float scale)
{
    if (item)
        loadItem(item.icon(), item.level(), control, scale, 1);
}

void changeSystemSpecialItemIcon(KsImageControll* control, const std::string& file, int index)
{
    // Only the picture is swapped; frame and scale stay as the last load left them.
    if (control)
        replaceChild(*control, ItemTag, UIManager::loadSpriteWithSpriteId(file, index), behind);
}

void loadFormationIcon(SpecialItemDataBase item, KsImageControll* control, float scale)
{
    // The picture shrinks to five eighths inside the frame, while the scale goes to the frame.
    if (item)
        loadItem(item.icon(), item.level(), control, scale, 0.625f);
}

void loadChestIcon(ChestDataBase chest, KsImageControll* control, float scale)
{
    // Chests take the frame of quality 1, whichever chest it is.
    if (chest)
        loadItem(chest.icon(), 1, control, scale, 1);
}

void loadStarStoneIcon(KsImageControll* control, const DB::StarStone* stone, float scale)
{
    if (!control)
        return;
    // No stone gives an empty row: the frame is still set from it, but no picture follows, which
    // shows an empty slot.
    const SpecialItemDataBase row = stone ? stone->getResData() : SpecialItemDataBase();
    setPicture(control, keyOfQuality("BigEquipFrameColorLevel", row.level()));
    // A stone that flies in has the same tag, but lies in front.
    if (engine::Node* old = control->child(StarStoneTag); old && old->z() == behind)
        old->remove();
    // The old stone is gone by now, so stopping here leaves the slot empty.
    const auto picture = row ? IconParts::spriteOf(row.icon()) : nullptr;
    if (!picture)
        return;
    picture->setScale(scale);
    // Added directly and not through replaceChild, which goes by the tag and could take away the
    // stone in front.
    control->add(picture, behind, StarStoneTag);
}

} // namespace CardIcon

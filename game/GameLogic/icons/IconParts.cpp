/*
 * Makes keys for the table of sprites, puts its pictures into image controls and swaps child nodes
 * by tag. The versions of setPicture that take a key look up its row and end in the one that takes
 * a TablePicture, whose result they hand back.
 */
#include "game/GameLogic/icons/IconParts.h"

#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/ClientSpriteDataBase.h"

#include <algorithm>

namespace IconParts {

std::string keyOfQuality(const char* key, unsigned quality)
{
    // A quality of 0 takes the picture of 1, and 7 takes that of 5.
    return key + std::to_string(std::clamp(quality, 1u, 5u));
}

std::string keyOfFrame(const char* key, unsigned quality)
{
    return quality ? keyOfQuality(key, quality) : key;
}

bool setPicture(UI::KsImageControll* control, const std::string& key)
{
    const auto row = ClientSpriteDataBase::find(key.c_str());
    // The row is tested first: an unknown key ends here, before a picture is asked of it.
    return row && setPicture(control, row.picture());
}

bool setPicture(UI::KsImageControll* control, const std::string& key, float scale)
{
    if (control)
        control->setScale(scale);
    return setPicture(control, key);
}

bool setPicture(UI::KsImageControll* control, const TablePicture& picture)
{
    if (!control || !control->changeImageSprite(picture))
        return false;
    // What is added counts from the picture's own size, whatever the layout showed before.
    control->setDefaultSpriteScale(1);
    control->setVisible(true);
    return true;
}

void replaceChild(engine::Node& parent, int tag, engine::RefPtr<engine::Node> child, int z,
    engine::Point position, float scale)
{
    // The old node goes before the new one takes its tag; the other way round, the removal by tag
    // could hit the new one.
    parent.removeChild(tag);
    if (!child)
        return;
    child->setPosition(position);
    child->setScale(scale);
    parent.add(std::move(child), z, tag);
}

engine::RefPtr<engine::Node> spriteOf(const TablePicture& picture)
{
    return UI::UIManager::loadSpriteWithSpriteId(picture.path(), picture.index);
}

} // namespace IconParts

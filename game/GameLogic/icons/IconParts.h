#pragma once

#include "game/UIManager/KsImageControll.h"

// What the icons of cards, equipment and items are put together from.
namespace IconParts {

// "SmallCardFrameColorStar3": pictures exist for the qualities from 1 to 5.
std::string keyOfQuality(const char* key, unsigned quality);
// The same for frames, of which there is one without a quality.
std::string keyOfFrame(const char* key, unsigned quality);
// The control shows a picture of the table of sprites, in that picture's own size. False, and nothing
// changes, when there is none.
bool setPicture(UI::KsImageControll* control, const std::string& key);
bool setPicture(UI::KsImageControll* control, const std::string& key, float scale);
bool setPicture(UI::KsImageControll* control, const TablePicture& picture);
// Puts a node in the place of the one that has the tag; null only takes that away.
void replaceChild(engine::Node& parent, int tag, engine::RefPtr<engine::Node> child, int z,
    engine::Point position = {}, float scale = 1);
engine::RefPtr<engine::Node> spriteOf(const TablePicture& picture);

} // namespace IconParts

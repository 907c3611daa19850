/*
 * Shows a tile map named by the control's record: the map comes from the template's file
 * directory, takes the control's anchor and is added as its child.
 */
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/Kestrin/Map/KSMap.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// A map of tiles.
class KsTiledControll : public KsControllBase {
    bool doInitControll() override
    {
        const auto* files = Kestrin::KSTemplate::sharedTemplate();
        const std::string& name = record<TiledData>().mapName;
        // With a name of ".\town.map", "town.map" is left. A name of two characters or fewer
        // leaves nothing, and the control fails to start.
        constexpr std::size_t start = 2; // behind the dot and the backslash
        if (!files || name.size() <= start)
            return false;
        const auto map = Kestrin::KSMap::mapWithMapFile(files->getFileDir() + "/" + name.substr(start));
        if (!map)
            return false;
        map->setAnchor(anchor());
        add(map);
        return true;
    }
    void onSpriteChange() override { }
};
REGISTER_CONTROL(ControlType::Tiled, KsTiledControll)

} // namespace UI

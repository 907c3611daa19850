/*
 * Reads the template file and keeps, by item name, the sprite or tileset paths of each kind. The
 * constructor goes through the text twice with readItems, once per class of item, and both passes
 * fill one map. Lookups then return pointers into that map.
 */
#include "game/Kestrin/Game/KSTemplate.h"

#include "engine/base/Log.h"
#include "game/Kestrin/KSUtils.h"
#include "game/Kestrin/TextFile.h"

#include <cstring>

namespace Kestrin {

static std::unique_ptr<KSTemplate> shared;

KSTemplate& KSTemplate::sharedTemplateWithGtsFile(const std::string& path)
{
    // The old template is destroyed here, so items and paths got from it must not be used
    // afterwards.
    shared.reset(new KSTemplate(path));
    return *shared;
}

KSTemplate* KSTemplate::sharedTemplate()
{
    return shared.get();
}

KSTemplate::KSTemplate(const std::string& path)
{
    const TextFile file(path);
    path_ = file.path;
    folder_ = file.folder;
    // The sprites come last: they win over tilesets of the same name.
    readItems<KSTemplateTiledItem>(file, "TEMPLATE TILED_LAYER", "TILESET");
    readItems<KSTemplateObjectItem>(file, "TEMPLATE OBJECT_LAYER", "SPRITE");
}

template <class Item> void KSTemplate::readItems(const TextFile& file, const char* kind, const char* entry)
{
    const char* cursor = file.text.c_str();
    // The cursor moves only past the item's heading while read goes on through its entries, so an
    // item that is cut does not hinder the search for the next one.
    while ((cursor = KSUtils::findPointAfterKey(cursor, kind))) {
        std::string name;
        int id = 0;
        const char* read = KSUtils::analyzeString(name, cursor);
        read = KSUtils::skipSpace(KSUtils::analyzeIntAfterKey(id, read, "ID"));
        std::vector<std::string> paths;
        // The entries must follow the ID directly; the first other word ends the list.
        while (KSUtils::checkBeginingWithKey(read, entry)) {
            std::string path;
            read = KSUtils::skipSpace(KSUtils::analyzeString(path, read));
            paths.push_back(file.beside(path));
        }
        if (!read || *read != '}')
            engine::log(
                engine::LogLevel::Error, "%s: the item \"%s\" is cut", file.path.c_str(), name.c_str());
        if (!name.empty())
            items_[name] = std::make_unique<Item>(name, id, std::move(paths));
    }
}

const KSTemplateObjectItem* KSTemplate::templateItemWithName(const char* name) const
{
    const auto found = items_.find(name ? name : "");
    return found == items_.end() ? nullptr : dynamic_cast<const KSTemplateObjectItem*>(found->second.get());
}

const std::string* KSTemplateObjectItem::getSpritePath(std::uint16_t index) const
{
    return index < paths_.size() ? &paths_[index] : nullptr;
}

} // namespace Kestrin

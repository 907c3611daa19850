#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Kestrin {

// Names the files of one kind of control: its sprites, or the tilesets of tiled layers.
class KSTemplateItem {
public:
    KSTemplateItem(std::string name, int id, std::vector<std::string> paths)
        : name_(std::move(name))
        , id_(id)
        , paths_(std::move(paths))
    {
    }
    virtual ~KSTemplateItem() = default;
    const std::string& getItemName() const { return name_; }
    int getItemId() const { return id_; }

protected:
    std::string name_;
    int id_;
    std::vector<std::string> paths_;
};

class KSTemplateObjectItem : public KSTemplateItem {
public:
    using KSTemplateItem::KSTemplateItem;
    const std::vector<std::string>& getSpriteArray() const { return paths_; }
    // Null when the index is too large.
    const std::string* getSpritePath(std::uint16_t index) const;
};

class KSTemplateTiledItem : public KSTemplateItem {
public:
    using KSTemplateItem::KSTemplateItem;
    const std::vector<std::string>& getTilesetArray() const { return paths_; }
};

// Tells which sprite files hold the pictures of each kind of control. Layouts only know the kind and an
// index.
class KSTemplate {
public:
    // Replaces the shared one. When the file cannot be read, it knows no item.
    static KSTemplate& sharedTemplateWithGtsFile(const std::string& path);
    // Null before the first file.
    static KSTemplate* sharedTemplate();

    const std::string& getFilePath() const { return path_; }
    const std::string& getFileDir() const { return folder_; }
    const std::map<std::string, std::unique_ptr<KSTemplateItem>>& getTemplateDict() const { return items_; }
    // Null for a name that is null, unknown, or that of a tileset.
    const KSTemplateObjectItem* templateItemWithName(const char* name) const;

private:
    explicit KSTemplate(const std::string& path);
    template <class Item> void readItems(const struct TextFile& file, const char* kind, const char* entry);

    std::string path_, folder_;
    std::map<std::string, std::unique_ptr<KSTemplateItem>> items_;
};

} // namespace Kestrin

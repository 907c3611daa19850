/*
 * Turns the screen sources of the layouts into headers for the code and data for the game.
 * nameScreens writes one header for each screen, with a constant for each named control and a
 * record for each part that asks for one. packScreens has a ScreenBuilder make records of the same
 * screens, writes them as one level file for each layout, and adds the templates with the sprite
 * files. Both find their input through screenFiles and readScreen.
 */
#include "engine/base/Files.h"
#include "game/Kestrin/Game/ControlKind.h"
#include "tools/pack/ScreenBuilder.h"

#include <cmath>

namespace pack {

// Each has a folder with the sources of its layers.
static const std::string layouts[] = { "AlertScene", "FightScene", "LoginScene", "MainMenuScene" };

// --- Names for the code ---

namespace {

// constexpr UI::Id<UI::KsButtonControll> Buy{ 12 };
class NamesOfScreens {
public:
    explicit NamesOfScreens(const Folders& folders)
        : folders_(folders)
        , styles_(folders.source / "screens/styles.txt")
    {
    }

    void write(const fs::path& file) const
    {
        const Screen screen = readScreen(file);
        std::string names;
        // The names are gathered first, because only then is it known which header they need.
        const bool hasRecords = add(screen.root, screen, names);
        const std::string types = hasRecords ? "PartControls.h" : "ControlId.h";
        writeIfChanged(folders_.names / (screen.layer + ".h"),
            "#pragma once\n\n#include \"game/UIManager/" + types + "\"\n\nnamespace " + screen.layer + " {\n"
                + names + "}\n");
    }

private:
    // True when there are records of parts among the names.
    bool add(const ScreenNode& node, const Screen& screen, std::string& names) const
    {
        if (!node.name.empty()) {
            std::string ids;
            // One id gives "Buy{ 12 };" and two give "Buy[] = { { 12 }, { 13 } };".
            for (const int id : node.ids)
                ids += (ids.empty() ? "{ " : ", { ") + std::to_string(id) + " }";
            std::vector<std::string> options;
            const Kind& kind = styles_.resolve(node, screen.file, options);
            if (!kind.control)
                fail(screen.file, node.line, "a group is no control, and needs no name");
            names += std::string("constexpr UI::Id<UI::") + kind.control + "> " + node.name
                + (node.ids.size() > 1 ? "[] = { " + ids + " };\n" : ids + ";\n");
        }
        // Walks the whole tree, but looks only for records; names are written above, whether or
        // not there are any.
        bool hasRecords = !node.record.empty();
        // Uses |= and not ||, which would stop calling add after the first hit and lose the names
        // of the other children.
        for (const ScreenNode& child : node.children)
            hasRecords |= add(child, screen, names);
        // Comes after the children, since the record uses their constants, which must be declared
        // before it.
        if (!node.record.empty()) {
            names += "constexpr " + node.record + "{";
            // Gives "SenderControls{ .card = SenderCard, .name = SenderName, };". C++ wants such
            // members in the order of their declaration, so the part must list its controls in the
            // order of the struct.
            for (const std::string& member : node.members)
                names += " ." + member + ",";
            names += " };\n";
        }
        return hasRecords;
    }

    // Only a reference, so the folders must outlive this object.
    const Folders& folders_;
    const Styles styles_;
};

} // namespace

void nameScreens(const Folders& folders)
{
    const NamesOfScreens names(folders);
    std::map<std::string, std::string> drawn;
    for (const std::string& layout : layouts)
        for (const fs::path& file : screenFiles(folders.source / "screens" / layout)) {
            // Headers are named after the screen alone, so two layouts with a screen of the same
            // name would write the same file.
            const auto [first, isNew] = drawn.emplace(file.stem().string(), layout);
            if (!isNew)
                fail(file, 1, "there is another screen with this name in " + first->second);
            names.write(file);
        }
    namePages(folders, drawn);
}

// --- The files of the game ---

// What a level file says of a record and everything in it.
static std::string levelText(const ControllData& record, const std::string& name, const std::string& indent)
{
    // Writes the record and then its children, each level one space further in. The numbers have
    // no names in the file, so their order is the format.
    const ControlKind& kind = ControlKind::of(record.type);
    // Rounds to whole percent: a scale of 0.5 is written as 50.
    const auto percent = [](float scale) { return std::to_string(std::lround(scale * 100)); };
    const auto numbers = [](std::initializer_list<int> all) {
        std::string text;
        for (const int number : all)
            text += " " + std::to_string(number);
        return text;
    };
    std::string text = indent + "LAYER " + (record.type == ControlType::Dummy ? "DUMMY" : "OBJECT_LAYER")
        + " \"" + name + "-" + std::to_string(record.id) + "\""
        + (record.type == ControlType::Dummy ? "" : std::string(" TEMPLATE \"") + kind.name + "\"") + " {\n";
    text += indent + "POS" + numbers({ record.x, record.y }) + "\n" + indent + "ANCHOR"
        + numbers({ record.anchor }) + "\n" + indent + "PARAMS"
        + numbers({ record.param0, record.param1, record.width, record.height, record.animationClip,
            record.spriteIndex, record.zOrder, record.tag, record.param8 });
    // Lists keep their scale when it says 100.
    const bool isList = record.scaleX == 100;
    text += " " + (isList ? "100" : percent(record.scaleX)) + " " + (isList ? "100" : percent(record.scaleY))
        + numbers({ record.visible, record.enabled });
    // Values of the kind itself follow the common ones, in the order of its table.
    for (const ControlValue& value : kind.values)
        if (value.inLayouts)
            text += numbers({ value.get(record) });
    text += "\n";
    for (const auto& child : record.children)
        text += levelText(*child, child->name, indent + " ");
    return text + indent + "}\n";
}

// Controls know their sprites by their place in this list; it is the same for all kinds.
static std::string templateText(const Pictures& pictures)
{
    std::string sprites;
    // Drops the first folder: "game_data/sprite/a.sprite" becomes "sprite/a.sprite".
    for (const std::string& file : pictures.spriteFiles())
        sprites += " SPRITE \"" + file.substr(file.find('/') + 1) + "\"\n";
    std::string text;
    // Goes through the types from Layer up to, but not including, ScrollView, and skips Tiled and
    // those without a name. Each template repeats the whole sprite list.
    for (int type = ControlType::Layer; type < ControlType::ScrollView; ++type)
        if (const char* name = ControlKind::of(type).name; name && type != ControlType::Tiled)
            text += std::string("TEMPLATE OBJECT_LAYER \"") + name + "\" { ID " + std::to_string(type) + "\n"
                + sprites + "}\n";
    return text;
}

void packScreens(const Folders& folders)
{
    engine::files::setDataFolder(folders.game); // for the fonts
    const Styles styles(folders.source / "screens/styles.txt");
    ScreenBuilder builder(folders, styles);

    for (const std::string& layout : layouts) {
        // Collects all screens of a layout before writing, so a layout without screens still gets
        // a file with an empty block.
        std::string text = "\"" + layout + "\" {\n";
        for (const fs::path& file : screenFiles(folders.source / "screens" / layout)) {
            const Screen screen = readScreen(file);
            text += levelText(*builder.build(screen), screen.layer, " ");
        }
        writeIfChanged(folders.game / "game_data/gui_iphone" / (layout + ".level"), text + "}\n");
    }
    writeIfChanged(folders.game / "game_data/gui_iphone.gts", templateText(Pictures::of(folders)));
}

} // namespace pack

/*
 * Reads screens from indented text into trees of nodes, and looks up which kind of control a style
 * stands for. ScreenReader nests lines by their indentation and replaces a line that names a part
 * with a group holding the tree of that part, read by a second ScreenReader. Styles holds named
 * lists of options that build on each other and end at one of the kinds. The two meet only in
 * resolve, so an unknown style is not noticed while a screen is read.
 */
#include "game/Kestrin/Game/ControllData.h"
#include "tools/pack/Screens.h"

#include <algorithm>
#include <cctype>
#include <set>

namespace pack {

namespace {

// Reads the lines of a screen into a tree.
class ScreenReader {
public:
    explicit ScreenReader(const fs::path& file, bool isPart = false)
        : source_(file)
        , isPart_(isPart)
    {
    }

    Screen read()
    {
        Screen screen{ source_.file(), source_.file().stem().string(), {} };
        // Stands in for the "layer" line when the file has none. Its indent of -1 makes every line
        // its descendant.
        screen.root = { 1, -1, "layer", {}, {}, {}, {} };
        const auto& lines = source_.lines();
        // A "layer" line at the top describes the root itself. It is not indented less than the
        // lines below it, so its indent is set to -1 to make them its children.
        if (!lines.empty() && lines[0].words[0] == "layer") {
            screen.root = readLine(lines[next_++]);
            screen.root.indent = -1;
        }
        readChildren(screen.root);
        return screen;
    }

private:
    void readChildren(ScreenNode& parent)
    {
        while (next_ < source_.lines().size()) {
            const Source::Line& line = source_.lines()[next_];
            // The line is not taken here. It belongs to a caller further up, which compares it
            // with its own indent.
            if (line.indent <= parent.indent)
                return;
            // Siblings must line up. After indents of 0 and 4, a line at 2 is deeper than the
            // first but matches no sibling, and is refused.
            if (!parent.children.empty() && line.indent != parent.children.back().indent)
                fail(source_.file(), line.number, "the line is not indented like the ones above it");
            ++next_;
            parent.children.push_back(readLine(line));
            // While this call runs only the lists further down grow, so the reference to the last
            // child stays valid.
            readChildren(parent.children.back());
        }
    }

    // button Buy 12 at 10 20
    ScreenNode readLine(const Source::Line& line)
    {
        // Parts lie beside the layout folders: a screen in "screens/LoginScene" finds them in
        // "screens/parts". Within a part this is not looked up, so parts do not nest.
        const fs::path part = source_.file().parent_path().parent_path() / "parts" / (line.words[0] + ".txt");
        if (!isPart_ && fs::exists(part))
            return readPart(line, part);
        Words words(source_.file(), line);
        ScreenNode node{ line.number, line.indent, words.take("a style"), {}, {}, {}, {} };
        // Only the capital letter tells a name from an option. "button Buy 12 at 10 20" gives the
        // name Buy, the id 12 and the options at, 10 and 20.
        if (words.more() && std::isupper(words.peek()[0]))
            node.name = words.take("a name");
        while (words.isNumber())
            node.ids.push_back(words.number("an id"));
        while (words.more())
            node.options.push_back(words.take("an option"));
        // Names in a part have no ids yet. takeNamed checks them once they have got their ids and
        // prefix.
        if (!isPart_)
            check(node);
        return node;
    }

    // person Sender at 0 0 Card 12 Name 13: what the part has by these names gets the ids, and is called
    // SenderCard and SenderName. The rest of its names stays out.
    ScreenNode readPart(const Source::Line& line, const fs::path& part)
    {
        Words words(source_.file(), line);
        words.take("a part");
        ScreenNode group{ line.number, line.indent, "group", {}, {}, {}, {} };
        std::string prefix;
        std::map<std::string, std::vector<int>> ids;
        while (words.more()) {
            // A capitalised word with numbers behind it is a name with its ids, and one without is
            // the prefix. All else is an option, including the numbers behind "at".
            const std::string word = words.take("an option");
            if (!std::isupper(word[0]))
                group.options.push_back(word);
            else if (!words.isNumber())
                prefix = word;
            while (std::isupper(word[0]) && words.isNumber())
                ids[word].push_back(words.number("an id"));
        }
        // Only the count matters. The zeros are no real ids and never reach check, which would
        // refuse them.
        for (const auto& [name, all] : ids)
            if (all.size() > 1)
                group.ids.assign(all.size(), 0); // it repeats with what is in it
        ScreenNode root = ScreenReader(part, true).read().root;
        if (root.options.front() == "record") {
            // "record Person" with the prefix Sender becomes "UI::Person SenderControls". The two
            // words are then removed, so that they do not end up among the options.
            group.record = "UI::" + root.options[1] + ' ' + prefix + "Controls";
            root.options.erase(root.options.begin(), root.options.begin() + 2);
        }
        // The options of the part go in front, so those on the line of the screen come later and
        // win.
        group.options.insert(group.options.begin(), root.options.begin(), root.options.end());
        group.children = std::move(root.children);
        takeNamed(group, prefix, ids, group.members);
        // takeNamed removes each name that it finds, so what is left has no match in the part.
        if (!ids.empty())
            words.fail("the part has no " + ids.begin()->first);
        return group;
    }

    void takeNamed(ScreenNode& parent, const std::string& prefix,
        std::map<std::string, std::vector<int>>& ids, std::vector<std::string>& members)
    {
        // Drops the names that got no ids, together with everything in them. Nodes without a name
        // stay, since they may hold wanted ones.
        std::erase_if(parent.children,
            [&ids](const ScreenNode& node) { return !node.name.empty() && !ids.contains(node.name); });
        for (ScreenNode& node : parent.children) {
            // Messages name the file of the screen, so the line must be the one that uses the
            // part.
            node.line = parent.line;
            if (!node.name.empty()) {
                node.ids = std::move(ids.extract(node.name).mapped());
                // "Card" with the prefix Sender becomes "card = SenderCard", the text of a member
                // in the record.
                members.push_back(static_cast<char>(std::tolower(node.name[0])) + node.name.substr(1) + " = "
                    + prefix + node.name);
                node.name = prefix + node.name;
                check(node);
            }
            takeNamed(node, prefix, ids, members);
        }
    }

    // Names and ids must be unique in the whole screen, including those that come from parts.
    void check(const ScreenNode& node)
    {
        if (!node.name.empty() && node.ids.empty())
            tell(source_.file(), node.line, node.name + " needs an id: " + freeId() + " is free");
        // On a clash emplace keeps the older entry, so the message shows the line that came first.
        if (!node.name.empty() && !names_.emplace(node.name, node.line).second)
            tell(source_.file(), node.line,
                node.name + " is already the name of line " + std::to_string(names_[node.name]));
        for (const int id : node.ids) {
            if (id < 1 || id > INT16_MAX)
                fail(source_.file(), node.line, "an id must lie between 1 and 32767");
            if (!ids_.emplace(id, node.line).second)
                tell(source_.file(), node.line,
                    std::to_string(id) + " is already the id of line " + std::to_string(ids_[id]) + ": "
                        + freeId() + " is free");
        }
    }

    // Another one for each who asks. No number of the file can be one of its ids.
    std::string freeId()
    {
        // Takes coordinates and sizes for ids too. That may pass over a free number but never
        // offers a used one: a file with 1, 2 and 4 is offered 3, then 5.
        std::set<std::string> words;
        for (const Source::Line& line : source_.lines())
            words.insert(line.words.begin(), line.words.end());
        while (words.contains(std::to_string(++offeredId_))) { }
        return std::to_string(offeredId_);
    }

    Source source_;
    const bool isPart_;
    // The next line to read, shared by all levels of readChildren.
    std::size_t next_ = 0;
    std::map<std::string, int> names_; // with the line
    std::map<int, int> ids_;
    int offeredId_ = 0;
};

} // namespace

Screen readScreen(const fs::path& file)
{
    return ScreenReader(file).read();
}

// A layout without a folder simply has no screens. The files are sorted because a directory has no
// fixed order, and the level file follows this one.
std::vector<fs::path> screenFiles(const fs::path& folder)
{
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.path().extension() == ".screen")
                files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// The end of every chain of styles: the type of the control, and the class that the generated
// names use for it.
static const std::map<std::string, Kind> kinds = {
    { "layer", { ControlType::Layer, "KsControllBase" } },
    { "group", { ControlType::None, nullptr } }, // places what is in it, but is no control
    { "box", { ControlType::Dummy, "KsControllBase" } },
    { "button", { ControlType::Button, "KsButtonControll" } },
    { "check", { ControlType::CheckButton, "KsCheckButton" } },
    { "label", { ControlType::Label, "KsLabelControll" } },
    { "input", { ControlType::EditBox, "KsEditBoxControll" } },
    { "image", { ControlType::Image, "KsImageControll" } },
    { "toggle", { ControlType::ToggleImage, "KsToggleImage" } },
    { "animation", { ControlType::Animation, "KsAnimationControll" } },
    { "scrollbar", { ControlType::Scroll, "KsScrollControll" } },
    { "slider", { ControlType::Slider, "KsSliderControl" } },
    { "container", { ControlType::Container, "KsContainerControl" } },
    { "tabs", { ControlType::TabList, "KsTabList" } },
    { "ticker", { ControlType::ScrollText, "KsScrollText" } },
    { "colorlabel", { ControlType::ColorLabel, "KsColorLabelControll" } },
    { "labelview", { ControlType::LabelView, "KsLabelViewControl" } },
    { "list", { ControlType::TableView, "KsTableView" } },
    { "cell", { ControlType::TableViewCell, "KsTableViewCell" } },
    { "markup", { ControlType::MultiLabel, "KsMultiLabel" } },
    { "bar", { ControlType::ProgressTimer, "KsProgressTimer" } },
    { "player", { ControlType::UserMNS, "KsUserMNS" } },
    { "stretch", { ControlType::Scale9Sprite, "KsScale9SpriteControl" } },
    { "badge", { ControlType::SubScript, "KsSubScript" } },
};

Styles::Styles(const fs::path& file)
{
    const Source source(file);
    for (const Source::Line& line : source.lines()) {
        Words words(file, line);
        const std::string name = words.take("the name of a style");
        Style style{ words.take("the style that it builds on"), {} };
        // A style cannot take the name of a kind or of another style, so each name has one
        // meaning.
        if (kinds.count(name) || styles_.count(name))
            words.fail("there is already a style " + name);
        // The base must stand above, so styles cannot build on each other in a circle and the loop
        // in resolve always ends.
        if (!kinds.count(style.base) && !styles_.count(style.base))
            words.fail("there is no style " + style.base + " above");
        while (words.more())
            style.options.push_back(words.take("an option"));
        styles_.emplace(name, std::move(style));
    }
}

const Kind& Styles::resolve(
    const ScreenNode& node, const fs::path& file, std::vector<std::string>& options) const
{
    options = node.options;
    std::string name = node.style;
    // Goes from the style down to its kind and puts the options of each base in front. For a style
    // with "fontSize 30" and a node with "fontSize 20" the list ends with the 20, which holds.
    for (auto style = styles_.find(name); style != styles_.end(); style = styles_.find(name)) {
        options.insert(options.begin(), style->second.options.begin(), style->second.options.end());
        name = style->second.base;
    }
    const auto kind = kinds.find(name);
    if (kind == kinds.end())
        fail(file, node.line, "there is no style " + name);
    return kind->second;
}

std::map<std::string, int> Styles::fontSizes(int type) const
{
    std::map<std::string, int> sizes;
    for (const auto& [name, style] : styles_) {
        std::vector<std::string> options;
        // A node with nothing but the style gives the options of the style alone.
        if (resolve({ 0, 0, name, {}, {}, {}, {} }, {}, options).type != type)
            continue;
        // The last one holds.
        const auto size = std::find(options.rbegin(), options.rend(), "fontSize");
        // Searching backwards, std::prev is the word behind "fontSize". At rbegin there is no such
        // word, and the style is left out, as are those without a size.
        if (size != options.rend() && size != options.rbegin())
            sizes.emplace(name, std::atoi(std::prev(size)->c_str()));
    }
    return sizes;
}

} // namespace pack

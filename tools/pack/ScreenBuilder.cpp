/*
 * Turns one parsed screen into a tree of control records. build starts addOne at the root, and
 * addOne goes down through addChildren and addControl: it resolves the style, reads the options
 * into a Wish, finds the box, fills the record, checks the text and hands the record to its
 * parent. Around carries the parent's box, the limits, the control before and the number of the
 * copy along this path. A missing picture or text is told and an empty one used, so that one run
 * finds further slips; isMissing_ then mutes the checks that depend on sizes.
 */
#include "tools/pack/ScreenBuilder.h"

#include "engine/text/Layout.h"
#include "game/Kestrin/Game/ControlKind.h"
#include "game/Kestrin/Game/ControlRecords.h"

#include <algorithm>
#include <cmath>

namespace pack {

using engine::Rect;
using engine::Size;

// The root's box and the first limits; all boxes below are counted from its top left corner.
static const Rect designArea{ 0, 0, 640, 960 };

// What the options ask for one control. Places and sizes stay text here, because words such as
// "full" or "after" get a number only in place(), where the parent and the control before are
// known.
struct ScreenBuilder::Wish {
    std::string x = "0", y = "0"; // as the source writes them
    std::vector<std::pair<std::string, std::string>> next; // places of the others, of several controls
    std::string width, height;
    int moveX = 0, moveY = 0, stepX = 0, stepY = 0, columns = 0;
    int scale = 0; // in percent; 0 fits the picture into the size
    std::string anchor, caption = "caption"; // the kind's anchor
    const Picture* picture = nullptr;
    const TextLine* text = nullptr;
    bool outside = false;
};

ScreenBuilder::ScreenBuilder(const Folders& folders, const Styles& styles)
    : styles_(styles)
    , pictures_(Pictures::of(folders))
    , texts_(readTexts(folders))
{
}

static const ControlValue* valueNamed(const ControllData& record, const std::string& name)
{
    const auto& values = ControlKind::of(record.type).values;
    // Values that are not meant for layouts are passed over, so a source that names one is told
    // that nobody understands it.
    const auto found = std::find_if(values.begin(), values.end(),
        [&name](const ControlValue& value) { return value.inLayouts && value.name == name; });
    return found == values.end() ? nullptr : &*found;
}

std::unique_ptr<ControllData> ScreenBuilder::build(const Screen& screen)
{
    screen_ = &screen;
    places_.clear();
    isMissing_ = false;
    // A scene that is thrown away serves as the parent of the root, so that addOne needs no
    // special case. The root must be of a kind that makes a record, since children[0] is taken as
    // the screen.
    ControllData scene(ControlType::Scene);
    addOne(
        screen.root, screen.root.ids.empty() ? 0 : screen.root.ids[0], 0, scene, { designArea, designArea });
    scene.children[0]->name = screen.layer;
    return std::move(scene.children[0]);
}

void ScreenBuilder::addChildren(const ScreenNode& node, ControllData& parent, Around around)
{
    // `around` is a copy, so the control before moves on from child to child here without changing
    // what the caller sees.
    for (const ScreenNode& child : node.children)
        addControl(child, parent, around);
}

void ScreenBuilder::addControl(const ScreenNode& node, ControllData& parent, Around& around)
{
    const int ids = static_cast<int>(node.ids.size());
    // Inside a control with several ids, each child takes the id that belongs to this copy. With a
    // parent 10 11 12 and a child 20 21 22, copy 1 of the parent holds the child 21. A child
    // without ids gets 0 in every copy.
    if (around.copies > 1) {
        if (ids && ids != around.copies)
            fail(screen_->file, node.line, "here should be " + std::to_string(around.copies) + " ids");
        around.last = addOne(node, ids ? node.ids[around.copy] : 0, 0, parent, around);
        return;
    }
    // Every copy starts from the control before the whole group, so "after" means the same for
    // each, and only "then" or "step" moves them apart. The control that follows sees the last
    // copy.
    const Rect before = around.last;
    for (int i = 0; i < std::max(ids, 1); ++i) {
        Around own = around;
        own.last = before;
        own.copy = i;
        own.copies = std::max(ids, 1);
        around.last = addOne(node, ids ? node.ids[i] : 0, i, parent, own);
    }
}

Rect ScreenBuilder::addOne(
    const ScreenNode& node, int id, int index, ControllData& parent, const Around& around)
{
    Source::Line line{ node.line, 0, {} };
    // This has to come before Words is made: resolve is given the line's words, which are empty
    // until then.
    const int kind = styles_.resolve(node, screen_->file, line.words).type;
    Words words(screen_->file, line);
    auto record = ControlKind::of(kind).make();
    record->id = static_cast<std::uint16_t>(id);
    record->visible = kind != ControlType::Layer; // a scene opens with its visible layers
    Wish wish;
    readOptions(words, wish, *record);

    const Rect box = place(words, wish, *record, around, index);
    // The first control of a name keeps its entry; later copies do not replace it.
    places_.try_emplace(node.name, Place{ box, id });
    // Touching the limits still counts as inside. In a limit of 640, a control at 600 may be 40
    // wide, but not 41.
    const bool isInside = box.x >= around.limits.x && box.y >= around.limits.y
        && box.right() <= around.limits.right() && box.top() <= around.limits.top();
    if (!isInside && !wish.outside && !isMissing_)
        words.tell("it lies outside: left " + std::to_string(std::lround(box.x)) + ", top "
            + std::to_string(std::lround(box.y)) + ", width " + std::to_string(std::lround(box.width))
            + ", height " + std::to_string(std::lround(box.height)));

    // "outside" lifts the limits for everything within as well. The copy and its count go down
    // too, so that ids are matched at any depth.
    Around inside{ box, wish.outside ? Rect(-1e6f, -1e6f, 2e6f, 2e6f) : around.limits, around.copy,
        around.copies };
    // What lies in a cell is measured against the cell, not against the screen, even if the cell
    // itself is "outside".
    if (kind == ControlType::TableViewCell)
        inside.limits = box;
    // A group leaves no record. Its children go to the parent but are placed in the group's box,
    // and options kept in the record, such as "z" or "tag", are lost with it.
    if (kind == ControlType::None) {
        addChildren(node, parent, inside);
        return box;
    }
    // checkText reads the width and height that setPlace stores, so the two cannot change places.
    setPlace(words, wish, box, *record);
    checkText(words, wish, *record);
    addChildren(node, *record, inside);
    // What shows no text itself gets a label for it.
    if (wish.text && !valueNamed(*record, "text") && kind != ControlType::EditBox) {
        // The label finds its text by number, as readText accepts an id in place of a name. It
        // comes after the children in the record, and fills the same box unless its style says
        // otherwise.
        const std::string text = std::to_string(wish.text->id);
        addOne({ node.line, 0, wish.caption, {}, {}, { "text", text }, {} }, 0, 0, *record, inside);
    }
    parent.children.push_back(std::move(record));
    return box;
}

// --- Options ---

void ScreenBuilder::readOptions(Words& words, Wish& wish, ControllData& record)
{
    const auto number = [&words](auto& field) {
        field = static_cast<std::remove_reference_t<decltype(field)>>(words.number("a number"));
    };
    // A later option overwrites an earlier one of the same name, but each "then" adds a place for
    // one more copy.
    while (words.more()) {
        const std::string option = words.take("an option");
        if (option == "at") {
            wish.x = words.take("a left side");
            wish.y = words.take("an upper side");
        } else if (option == "then") {
            // The left side is taken first on its own, since C++ does not fix the order in which
            // the arguments of a call are evaluated.
            const std::string x = words.take("a left side");
            wish.next.emplace_back(x, words.take("an upper side"));
        } else if (option == "size") {
            wish.width = words.take("a width");
            wish.height = words.take("a height");
        } else if (option == "move") {
            number(wish.moveX);
            number(wish.moveY);
        } else if (option == "step") {
            number(wish.stepX);
            number(wish.stepY);
        } else if (option == "columns") {
            number(wish.columns);
        } else if (option == "scale") {
            number(wish.scale);
        } else if (option == "z") {
            number(record.zOrder);
        } else if (option == "tag") {
            number(record.tag);
        } else if (option == "hidden") {
            record.visible = false;
        } else if (option == "disabled") {
            record.enabled = false;
        } else if (option == "outside") {
            wish.outside = true;
        } else if (option == "anchor") {
            wish.anchor = words.take("an anchor");
        } else if (option == "caption") {
            wish.caption = words.take("the style of the text on it");
        } else if (option == "picture") {
            readPicture(words, wish, record);
        } else if (option == "text" || option == "placeholder") {
            readText(words, wish, record);
        } else if (!readValue(words, option, record)) {
            words.fail("nobody understands \"" + option + "\"");
        }
    }
}

// A kind without such a value is left as it is, so callers can set what only some kinds know.
static void set(ControllData& record, const char* name, int number)
{
    if (const ControlValue* value = valueNamed(record, name))
        value->set(record, number);
}

const Picture& ScreenBuilder::takePicture(Words& words)
{
    static const Picture missing;
    const std::string name = words.take("the name of a picture");
    const Picture* picture = pictures_.find(name);
    // A picture with a file of its own counts as missing, because a record names its picture by
    // sprite file and index.
    if (picture && !picture->hasOwnFile())
        return *picture;
    tellMissing(words, "no sprite file has a picture " + name);
    return missing;
}

void ScreenBuilder::tellMissing(const Words& words, const std::string& what)
{
    words.tell(what);
    // Stays set until the next build, so the checks for limits and text room are silent for the
    // rest of this screen.
    isMissing_ = true;
}

int ScreenBuilder::spriteIndex(const Picture& picture) const
{
    const auto& files = pictures_.spriteFiles();
    // A file that is not in the list gives the length of the list, one past the last index. That
    // happens with the empty picture, after its slip was told.
    return static_cast<int>(std::find(files.begin(), files.end(), picture.file) - files.begin());
}

void ScreenBuilder::readPicture(Words& words, Wish& wish, ControllData& record)
{
    wish.picture = &takePicture(words);
    if (record.type == ControlType::EditBox) {
        set(record, "backgroundSprite", spriteIndex(*wish.picture));
        set(record, "backgroundClip", wish.picture->index);
        return;
    }
    record.spriteIndex = static_cast<std::int16_t>(spriteIndex(*wish.picture));
    record.animationClip = static_cast<std::int16_t>(wish.picture->index);
}

void ScreenBuilder::readText(Words& words, Wish& wish, ControllData& record)
{
    // Asked before the name is taken, as taking it moves on to the next word.
    const bool isNumber = words.isNumber();
    const std::string name = words.take("the name of a text");
    const auto found = std::find_if(texts_.begin(), texts_.end(),
        [&](const TextLine& text) { return isNumber ? std::to_string(text.id) == name : text.name == name; });
    static const TextLine missing;
    if (found == texts_.end())
        tellMissing(words, "there is no text " + name);
    wish.text = found == texts_.end() ? &missing : &*found;
    set(record, record.type == ControlType::EditBox ? "placeholder" : "text", wish.text->id);
}

static int channel(const std::string& color, int index)
{
    // In "#ffcc00", index 1 reads the two digits from position 3, "cc", and gives 204.
    return std::stoi(color.substr(1 + 2 * index, 2), nullptr, 16);
}

// Everything else that a kind of control knows is set by its name.
bool ScreenBuilder::readValue(Words& words, const std::string& option, ControllData& record)
{
    static const std::map<std::string, int> named = { { "left", 0 }, { "centre", 1 }, { "right", 2 },
        { "scale", LayerData::OpensScale }, { "grow", LayerData::OpensGrow },
        { "window", LayerData::OpensWindow }, { "zoom", LayerData::OpensZoom } };
    // An option is a colour when the kind has a value of that name with ".r" behind it; the three
    // parts are then set from one word.
    if (valueNamed(record, option + ".r")) {
        const std::string color = words.take("a colour");
        if (color.size() != 7 || color[0] != '#'
            || color.find_first_not_of("0123456789abcdef", 1) != color.npos)
            words.fail("a colour looks like #ffcc00");
        set(record, (option + ".r").c_str(), channel(color, 0));
        set(record, (option + ".g").c_str(), channel(color, 1));
        set(record, (option + ".b").c_str(), channel(color, 2));
        return true;
    }
    const ControlValue* value = valueNamed(record, option);
    if (!value)
        return false;
    if (option.ends_with("Clip")) {
        const Picture& picture = takePicture(words);
        // A record has room for one sprite file. It is below 0 until the first picture sets it,
        // and later ones must agree.
        if (record.spriteIndex >= 0 && spriteIndex(picture) != record.spriteIndex)
            words.fail("all pictures of a control come from one sprite file");
        record.spriteIndex = static_cast<std::int16_t>(spriteIndex(picture));
        value->set(record, picture.index);
        set(record, "thumbWidth", static_cast<int>(picture.size.width));
        set(record, "thumbHeight", static_cast<int>(picture.size.height));
    } else if (const auto word = named.find(words.peek()); word != named.end()) {
        // The word was only looked at so far; if it is not in the map, it is left for words.number
        // to read.
        words.take("a value");
        value->set(record, word->second);
    } else {
        value->set(record, words.number("a number"));
    }
    return true;
}

// --- Places ---

// "12", "full-20", "centre+5": a number, or a word with a number that is added.
static float resolve(const Words& words, const std::string& text, const std::map<std::string, float>& names)
{
    // The search starts at 1 so that a leading sign stays with its number. With "full" as 640,
    // "full-20" splits into "full" and "-20" and gives 620, while "-20" is a number alone.
    const std::size_t split = text.find_first_of("+-", 1);
    const std::string word = text.substr(0, split);
    const auto named = names.find(word);
    const std::string number = named == names.end() ? text : split == text.npos ? "0" : text.substr(split);
    char* end = nullptr;
    const float value = std::strtof(number.c_str(), &end);
    // Anything left behind the number fails, such as "12+5" or an unknown word. Empty text leaves
    // nothing behind and needs its own test.
    if (*end || number.empty())
        words.fail("\"" + text + "\" is no place and no size");
    return value + (named == names.end() ? 0 : named->second);
}

// Numbers below 0 count from the far side. Places inside the parent also know the control before.
static float resolveSide(
    const Words& words, const std::string& text, engine::Point parent, float own, engine::Point last)
{
    // Both points stand for a start and a length along one axis, not for a place.
    const auto [begin, length] = parent;
    const float value = resolve(words, text,
        { { "centre", (length - own) / 2 }, { "same", last.x - begin },
            { "after", last.x + last.y - begin } });
    // In a parent from 0 to 640, a control 100 wide at "-20" starts at 520 and ends 20 before the
    // far side; "-0" lies flush with it.
    return begin + value + (text[0] == '-' ? length - own : 0);
}

static int fontSizeOf(const ControllData& record)
{
    const ControlValue* fontSize = valueNamed(record, "fontSize");
    return fontSize ? fontSize->get(record) : 0;
}

// The larger one of both languages.
static Size sizeOfText(const TextLine& text, int fontSize, float width)
{
    const engine::TextStyle style{ "game_data/fonts/miniheiti.ttf", static_cast<float>(fontSize),
        { width, 0 } };
    // Width and height are taken apart: 80 x 24 and 120 x 20 need 120 x 24.
    const Size chinese = engine::measure(text.chinese, style), english = engine::measure(text.english, style);
    return { std::max(chinese.width, english.width), std::max(chinese.height, english.height) };
}

Rect ScreenBuilder::place(
    const Words& words, const Wish& wish, const ControllData& record, const Around& around, int index) const
{
    // A written size wins, then the picture's with its scale, then the text's. Only groups and
    // layers may go without and fill the parent.
    Size size{ around.box.width, around.box.height };
    if (!wish.width.empty()) {
        size.width = resolve(words, wish.width, { { "full", size.width } });
        size.height = resolve(words, wish.height, { { "full", size.height } });
    } else if (wish.picture) {
        const float scale = static_cast<float>(wish.scale ? wish.scale : 100) / 100;
        size = { wish.picture->size.width * scale, wish.picture->size.height * scale };
    } else if (wish.text) {
        size = sizeOfText(*wish.text, fontSizeOf(record), 0);
    } else if (record.type != ControlType::None && record.type != ControlType::Layer) {
        words.fail("it needs a size");
    }
    const Rect& box = around.box;
    const Rect& last = around.last;
    // Copy 0 uses "at", copy 1 the first "then". Copies beyond the last "then" fall back to "at",
    // and the steps are added in either case.
    const bool hasOwnPlace = index > 0 && index <= static_cast<int>(wish.next.size());
    const auto [left, top] = hasOwnPlace ? wish.next[index - 1] : std::pair(wish.x, wish.y);
    const float x = resolveSide(words, left, { box.x, box.width }, size.width, { last.x, last.width });
    const float y = resolveSide(words, top, { box.y, box.height }, size.height, { last.y, last.height });
    // With 3 columns, copy 4 stands in column 1 and row 1. Without columns both equal the index,
    // so a step in x and y runs diagonally.
    const int column = wish.columns ? index % wish.columns : index;
    const int row = wish.columns ? index / wish.columns : index;
    return { x + static_cast<float>(wish.moveX + column * wish.stepX),
        y + static_cast<float>(wish.moveY + row * wish.stepY), size.width, size.height };
}

// The code goes into the record; the point is the share of the box's width and height at which the
// anchor lies.
struct Anchor {
    std::uint16_t code;
    engine::Point point; // y down
};
static const std::map<std::string, Anchor> anchors = {
    { "centre", { 9, { 0.5f, 0.5f } } },
    { "top", { 10, { 0.5f, 0 } } },
    { "bottom", { 12, { 0.5f, 1 } } },
    { "left", { 1, { 0, 0.5f } } },
    { "topleft", { 2, { 0, 0 } } },
    { "bottomleft", { 4, { 0, 1 } } },
    { "right", { 5, { 1, 0.5f } } },
    { "topright", { 6, { 1, 0 } } },
    { "bottomright", { 8, { 1, 1 } } },
};

// The point from which each kind draws what it shows.
static std::string anchorOf(int type)
{
    switch (type) {
    case ControlType::TableViewCell:
    case ControlType::ProgressTimer:
        return "bottomleft";
    case ControlType::ColorLabel:
    case ControlType::MultiLabel:
    case ControlType::UserMNS:
        return "topleft";
    }
    return "centre";
}

// Kinds whose picture is as large as the record's scale says; the others stretch or cut it.
static bool scalesPicture(int type)
{
    return type == ControlType::Image || type == ControlType::Animation || type == ControlType::ToggleImage
        || type == ControlType::Button || type == ControlType::CheckButton || type == ControlType::Slider
        || type == ControlType::Scroll;
}

// Panels stretch first and are scaled then.
static bool scalesAll(int type)
{
    return type == ControlType::Scale9Sprite || type == ControlType::SubScript;
}

void ScreenBuilder::setPlace(const Words& words, const Wish& wish, const Rect& box, ControllData& record)
{
    const auto anchor = anchors.find(wish.anchor.empty() ? anchorOf(record.type) : wish.anchor);
    if (anchor == anchors.end())
        words.fail("there is no anchor " + wish.anchor);
    const auto [code, point] = anchor->second;
    record.anchor = code;
    const float scale = wish.scale ? static_cast<float>(wish.scale) / 100 : 1;
    // The box is the size after scaling. A panel 200 wide at 50 percent is stored as 400 with a
    // scale of 0.5; other kinds store 200.
    const float whole = scalesAll(record.type) ? scale : 1;
    record.x = static_cast<std::int16_t>(std::lround(box.x + point.x * box.width));
    record.y = static_cast<std::int16_t>(std::lround(box.y + point.y * box.height));
    record.width = static_cast<std::uint16_t>(std::lround(box.width / whole));
    record.height = static_cast<std::uint16_t>(std::lround(box.height / whole));
    // A written scale goes before the one that follows from the box. Without it, a picture 100 x
    // 50 in a box 200 x 50 gets the scales 2 and 1.
    if (wish.scale) {
        record.scaleX = record.scaleY = scale;
    } else if (wish.picture && scalesPicture(record.type)) {
        record.scaleX = box.width / wish.picture->size.width;
        record.scaleY = box.height / wish.picture->size.height;
    }
}

static bool fits(const Size& size, const ControllData& record)
{
    return size.width <= record.width && size.height <= record.height;
}

void ScreenBuilder::checkText(const Words& words, const Wish& wish, const ControllData& record) const
{
    // Kinds without a text of their own are skipped here; the label made for them in addOne comes
    // through on its own.
    if (!wish.text || !valueNamed(record, "text") || isMissing_)
        return;
    const Size size = sizeOfText(*wish.text, fontSizeOf(record), record.width);
    if (!fits(size, record))
        words.tell("the text \"" + wish.text->chinese + "\" (\"" + wish.text->english + "\") needs "
            + std::to_string(std::lround(size.width)) + " x " + std::to_string(std::lround(size.height))
            + " points, but there are only " + std::to_string(record.width) + " x "
            + std::to_string(record.height) + smallerStyle(*wish.text, record));
}

// The largest in which the text has room.
std::string ScreenBuilder::smallerStyle(const TextLine& text, const ControllData& record) const
{
    std::string found;
    int largest = 0;
    for (const auto& [style, fontSize] : styles_.fontSizes(record.type))
        if (fontSize > largest && fits(sizeOfText(text, fontSize, record.width), record)) {
            largest = fontSize;
            found = "; it fits in the style " + style;
        }
    return found;
}

} // namespace pack

/*
 * Describes each type of control by a table: its name, the record that holds its data, and the
 * values in that record, which can be read and written as plain ints. Code that has a record only
 * as ControllData can thus go through its values without knowing the real type. The macros write
 * the entries, kinds() keeps them in a table built once, and the two of() functions find an entry
 * by code or by name. Both fall back to the entry for None, so a caller gets a usable reference in
 * any case.
 */
#include "game/Kestrin/Game/ControlKind.h"

#include "game/Kestrin/Game/ControlRecords.h"

#include <algorithm>

// Each record type gives a function of the same signature, so the table can hold a pointer to it
// and make the right record from a code alone.
template <class Record> static std::unique_ptr<ControllData> makeRecord()
{
    return std::make_unique<Record>();
}

template <class Field> static void put(Field& field, int value)
{
    // The type is deduced from the member, so one setter serves numbers, enums and flags alike.
    // For a bool, any value but 0 becomes true; a narrow integer keeps only what fits into it.
    field = static_cast<Field>(value);
}

// Takes an entry by value and gives back the changed copy, so it can be wrapped around VALUE
// within the table. It leaves the copied flag alone, and the two wrappers could be nested.
static ControlValue notInLayouts(ControlValue value)
{
    value.inLayouts = false;
    return value;
}

// The counterpart for the copied flag; closesBeside of a layer, for example, is marked this way
// and still counts as a value in layouts.
static ControlValue notCopied(ControlValue value)
{
    value.copied = false;
    return value;
}

// Makes a named pair of getter and setter. The name is the member as it is written, so
// VALUE(LabelData, color.r) is called "color.r", and renaming a member renames its value. Both
// functions cast without a check: the data passed in must really be of this Record, or foreign
// memory is read or written. The member must convert to int by itself.
#define VALUE(Record, member)                                                                                \
    ControlValue                                                                                             \
    {                                                                                                        \
#member, [](const ControllData& data) -> int { return static_cast<const Record&>(data).member; },    \
            [](ControllData & data, int value) { put(static_cast<Record&>(data).member, value); }            \
    }
// Expands to three entries separated by commas, so it fits only where a list of values is
// expected. A wrapper such as notInLayouts takes a single value, which is why colours that need
// one are written out by their parts.
#define COLOR(Record, member) VALUE(Record, member.r), VALUE(Record, member.g), VALUE(Record, member.b)
// Fills the fields by position, so their order must match ControlKind. The size and the maker come
// from the same Record, and the values that follow must name that Record too, because nothing here
// compares them. Kinds without values of their own leave the rest empty and get an empty list.
#define KIND(type, name, hasSprites, Record, ...)                                                            \
    ControlKind                                                                                              \
    {                                                                                                        \
        ControlType::type, name, hasSprites, sizeof(Record), makeRecord<Record>,                             \
        {                                                                                                    \
            __VA_ARGS__                                                                                      \
        }                                                                                                    \
    }

// Built at the first call and const from then on, so references to its entries stay valid until
// the program ends. A type is used directly as an index: a new kind has to stand at the position
// equal to its code, and one put in between would shift all that follow.
static const std::vector<ControlKind>& kinds()
{
    // In the order of the codes.
    static const std::vector<ControlKind> table = {
        KIND(None, nullptr, false, ControllData),
        KIND(Scene, nullptr, false, SceneData, notInLayouts(VALUE(SceneData, cached)),
            notInLayouts(VALUE(SceneData, transition)), notInLayouts(VALUE(SceneData, releases))),
        KIND(Layer, "KSLayer", false, LayerData, VALUE(LayerData, claimsTouches), VALUE(LayerData, showStyle),
            notCopied(VALUE(LayerData, closesBeside)), VALUE(LayerData, opens)),
        KIND(Dummy, nullptr, false, DummyData),
        KIND(Tiled, "KSTiled", true, TiledData),
        KIND(Button, "KSButton", true, ButtonData, VALUE(ButtonData, disabledClip), VALUE(ButtonData, unused),
            VALUE(ButtonData, doubleClick), VALUE(ButtonData, closes), VALUE(ButtonData, pressedClip)),
        KIND(CheckButton, "KSCheckButton", true, CheckButtonData, VALUE(CheckButtonData, disabledClip),
            VALUE(CheckButtonData, unused), VALUE(CheckButtonData, uncheckedClip),
            VALUE(CheckButtonData, checked), VALUE(CheckButtonData, group),
            VALUE(CheckButtonData, mayUncheck), VALUE(CheckButtonData, doubleClick),
            VALUE(CheckButtonData, closes), notInLayouts(VALUE(CheckButtonData, pressedClip))),
        KIND(Label, "KSLabel", true, LabelData, VALUE(LabelData, align), VALUE(LabelData, fontSize),
            COLOR(LabelData, color), VALUE(LabelData, font), VALUE(LabelData, text),
            VALUE(LabelData, heightLimit), VALUE(LabelData, widthLimit), COLOR(LabelData, outline),
            VALUE(LabelData, outlineTransparency), VALUE(LabelData, unused), COLOR(LabelData, shadow),
            VALUE(LabelData, shadowOpacity), VALUE(LabelData, unused2)),
        KIND(EditBox, "KSEditBox", true, EditBoxData, VALUE(EditBoxData, align), VALUE(EditBoxData, fontSize),
            COLOR(EditBoxData, color), VALUE(EditBoxData, font), VALUE(EditBoxData, placeholder),
            VALUE(EditBoxData, maxLength), COLOR(EditBoxData, placeholderColor), VALUE(EditBoxData, password),
            VALUE(EditBoxData, backgroundSprite), VALUE(EditBoxData, backgroundClip),
            VALUE(EditBoxData, unused), VALUE(EditBoxData, unused2), VALUE(EditBoxData, unused3),
            VALUE(EditBoxData, unused4)),
        KIND(Image, "KSImage", true, ImageData),
        KIND(ToggleImage, "KSToggle", true, ToggleImageData, VALUE(ToggleImageData, disabledClip)),
        KIND(Animation, "KSAnimation", true, AnimationData),
        KIND(Scroll, "KSScroll", true, ScrollData, VALUE(ScrollData, thumbClip), VALUE(ScrollData, unused),
            VALUE(ScrollData, unused2), VALUE(ScrollData, vertical), VALUE(ScrollData, last),
            VALUE(ScrollData, first), VALUE(ScrollData, extent), VALUE(ScrollData, thumbWidth),
            VALUE(ScrollData, thumbHeight)),
        KIND(Slider, "KSSlider", true, SliderData, VALUE(SliderData, thumbClip), VALUE(SliderData, fillClip),
            VALUE(SliderData, minimum), VALUE(SliderData, maximum), VALUE(SliderData, value),
            VALUE(SliderData, divisor), VALUE(SliderData, thumbWidth), VALUE(SliderData, thumbHeight),
            VALUE(SliderData, horizontal)),
        KIND(Progress, "KSProgress", true, ProgressData, VALUE(ProgressData, direction),
            VALUE(ProgressData, value)),
        KIND(List, "KSList", true, ListData, VALUE(ListData, unused), VALUE(ListData, unused2),
            VALUE(ListData, unused3), VALUE(ListData, unused4)),
        KIND(Container, "KSContainer", false, ContainerData, VALUE(ContainerData, takesTouches)),
        KIND(ListLine, "KSListLine", true, ListLineData, VALUE(ListLineData, unused)),
        KIND(TabList, "KSTabList", true, TabListData),
        KIND(TextField, "KSTextField", true, TextFieldData, VALUE(TextFieldData, align),
            VALUE(TextFieldData, fontSize), COLOR(TextFieldData, color), VALUE(TextFieldData, font),
            VALUE(TextFieldData, text), VALUE(TextFieldData, maxLength), VALUE(TextFieldData, unused),
            VALUE(TextFieldData, unused2)),
        KIND(TextView, "KSTextView", true, TextViewData, VALUE(TextViewData, align),
            VALUE(TextViewData, fontSize), COLOR(TextViewData, color), VALUE(TextViewData, font),
            VALUE(TextViewData, maxLength), VALUE(TextViewData, unused), VALUE(TextViewData, unused2)),
        KIND(ScrollText, "KSScrollText", true, ScrollTextData, VALUE(ScrollTextData, fontSize),
            notInLayouts(VALUE(ScrollTextData, font))),
        KIND(ColorLabel, "KSColorLabel", true, ColorLabelData, VALUE(ColorLabelData, align),
            VALUE(ColorLabelData, fontSize), COLOR(ColorLabelData, color), VALUE(ColorLabelData, font),
            VALUE(ColorLabelData, text)),
        KIND(LabelView, "KSLabelView", false, LabelViewData, VALUE(LabelViewData, unused),
            notCopied(VALUE(LabelViewData, autoScroll)), notCopied(VALUE(LabelViewData, fontSize)),
            notCopied(VALUE(LabelViewData, color.r)), notCopied(VALUE(LabelViewData, color.g)),
            notCopied(VALUE(LabelViewData, color.b))),
        KIND(CutScreen, "KSCutScreen", false, CutScreenData, VALUE(CutScreenData, direction),
            VALUE(CutScreenData, shown), VALUE(CutScreenData, milliseconds)),
        KIND(TableView, "KSTableView", false, TableViewData, VALUE(TableViewData, unused),
            VALUE(TableViewData, horizontal), VALUE(TableViewData, bottomUp), VALUE(TableViewData, paged)),
        KIND(TableViewCell, "KSTableViewCell", false, TableViewCellData, VALUE(TableViewCellData, unused),
            VALUE(TableViewCellData, unused2), VALUE(TableViewCellData, unused3)),
        KIND(MultiLabel, "KSMultiLabel", true, MultiLabelData, VALUE(MultiLabelData, align),
            VALUE(MultiLabelData, fontSize), COLOR(MultiLabelData, color), VALUE(MultiLabelData, font),
            VALUE(MultiLabelData, text), VALUE(MultiLabelData, heightLimit),
            VALUE(MultiLabelData, widthLimit)),
        KIND(ProgressTimer, "KSProgressTimer", true, ProgressTimerData, VALUE(ProgressTimerData, direction),
            VALUE(ProgressTimerData, percentage)),
        // Direction and order of these lists are the same everywhere.
        KIND(LTableView, "KSLTableView", true, LTableViewData),
        KIND(UserMNS, "KSUserMNS", true, UserMNSData, notInLayouts(VALUE(UserMNSData, color.r)),
            notInLayouts(VALUE(UserMNSData, color.g)), notInLayouts(VALUE(UserMNSData, color.b)),
            notInLayouts(VALUE(UserMNSData, font)), notInLayouts(VALUE(UserMNSData, fontSize))),
        KIND(Scale9Sprite, "KSScale9Sprite", false, Scale9SpriteData),
        KIND(SubScript, "KsSubScrip", false, SubScriptData, VALUE(SubScriptData, unused),
            COLOR(SubScriptData, color), VALUE(SubScriptData, unused2)),
        KIND(ScrollView, nullptr, false, ScrollViewData, VALUE(ScrollViewData, direction)),
    };
    return table;
}

// Accepts any number, also one read from data. With n entries, the codes 1 to n - 1 give their own
// entry, while 0, a negative number and n or more give the one for None.
const ControlKind& ControlKind::of(int type)
{
    const auto& all = kinds();
    // The size is cast to int so that the comparison is signed.
    return all[type > 0 && type < static_cast<int>(all.size()) ? type : ControlType::None];
}

// The spelling must match exactly, including upper and lower case: SubScript is found as
// "KsSubScrip" and not as "KSSubScrip".
const ControlKind& ControlKind::of(std::string_view name)
{
    const auto& all = kinds();
    const auto named = [name](const ControlKind& kind) {
        // The test for null comes first, since kinds such as Scene have no name and comparing a
        // null pointer with a string_view is undefined. Tiled has a name but is passed over, so
        // "KSTiled" gives the entry for None.
        return kind.name && kind.name == name && kind.type != ControlType::Tiled;
    };
    const auto found = std::find_if(all.begin(), all.end(), named);
    // The first entry is None, the same answer that the lookup by code gives for an unknown type.
    // A caller can tell a failed search by the type of the result.
    return found == all.end() ? all.front() : *found;
}

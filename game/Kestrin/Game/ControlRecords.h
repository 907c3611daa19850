/*
 * Gives the kinds of control record types with values of their own, whose defaults hold until a
 * layout or a copy overwrites them. ControllData carries the kind as a number, and code that holds
 * a ControllData casts down by that number, so number and class must agree. The templates here set
 * the number at construction and, for some kinds, change defaults of the base as well. Numbers are
 * read and copied through ControlKind, so a new numeric field needs an entry there too.
 */
#pragma once

#include "engine/base/Geometry.h"
#include "game/Kestrin/Game/ControllData.h"

// The record classes: what each kind of control knows beyond ControllData. Values that no control reads keep
// their place in the files and are called `unused`. ControlKind.cpp tells how a layout fills them.

// The first frame, the second and so on of a control's sprite are its clips; -1 is none.
using Clip = std::int16_t;

// The number goes to the ControllData constructor, which also picks className by it. As a template
// argument it is fixed, so a record of such a class cannot be made under another kind's number.
template <int Type> struct Record : ControllData {
    Record()
        : ControllData(Type)
    {
    }
};

// A base record starts hidden. These start visible, which matters when a layer has no PARAMS, as
// no line then sets the flag.
template <int Type> struct ShownRecord : Record<Type> {
    ShownRecord() { this->visible = true; }
};

// Lists and their cells do not apply the scale.
template <int Type> struct ListRecord : ShownRecord<Type> {
    // The 100 survives reading when the layout says 100 percent, because readScale leaves the
    // field alone in that case. The tag of -1 stands until PARAMS gives one.
    ListRecord()
    {
        this->tag = -1;
        this->scaleX = this->scaleY = 100;
    }
};

// Made directly by KSGame::loadLevelFromFile as the root of the tree. Its children are meant to be
// layers, and getLayerControlData searches just those directly below it.
struct SceneData : Record<ControlType::Scene> {
    // The first layer with the name, or null.
    const ControllData* getLayerControlData(const std::string& name) const;

    bool cached = false;
    std::int16_t transition = 0;
    bool releases = true; // gives back its pictures when it goes
};

struct LayerData : Record<ControlType::Layer> {
    enum Opening { OpensAtOnce, OpensScale, OpensGrow, OpensWindow, OpensZoom }; // see ModelLayerBase
    std::int16_t claimsTouches = 0, showStyle = 1, closesBeside = 0, opens = 0;
};

struct DummyData : ShownRecord<ControlType::Dummy> { };

// A record whose type is Tiled must be an object of this class, since the map reader, cloneControl
// and the preloader cast to it without a further test.
struct TiledData : ShownRecord<ControlType::Tiled> {
    // analyzeMap cuts the name here. The leading dot and backslash count, which leaves 29
    // characters for the path itself.
    static constexpr std::size_t longestMapName = 31;
    // Text does not fit the int getters and setters of ControlValue, so cloneControl copies it by
    // hand.
    std::string mapName; // as written, beginning with a dot and a backslash
};

// Takes its type as an argument instead of deriving from Record, so that CheckButtonData can share
// these fields under its own number.
struct ButtonData : ControllData {
    explicit ButtonData(int type = ControlType::Button)
        : ControllData(type)
    {
    }
    Clip disabledClip = -1;
    std::int16_t unused = 0;
    bool doubleClick = false;
    std::int16_t closes = 0; // a click ends the screen
    Clip pressedClip = -1;
};

struct CheckButtonData : ButtonData {
    CheckButtonData()
        : ButtonData(ControlType::CheckButton)
    {
    }
    Clip uncheckedClip = -1;
    std::int16_t checked = 0, group = -1, mayUncheck = 1;
};

struct LabelData : Record<ControlType::Label> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color{ 0, 0, 0 };
    std::int16_t font = 1, text = 0;
    bool heightLimit = true, widthLimit = true;
    engine::Color outline{ 0, 0, 0 };
    std::int16_t outlineTransparency = 0, unused = 0;
    engine::Color shadow{ 0, 0, 0 };
    std::int16_t shadowOpacity = 0, unused2 = 0;
};

struct EditBoxData : Record<ControlType::EditBox> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color{ 0, 0, 0 };
    std::int16_t font = 1, placeholder = 0, maxLength = 32;
    engine::Color placeholderColor{ 0, 0, 0 };
    std::int16_t password = 0, backgroundSprite = -1;
    Clip backgroundClip = -1;
    std::int16_t unused = 0, unused2 = 0, unused3 = 1, unused4 = 1;
};

struct ImageData : Record<ControlType::Image> { };

struct ToggleImageData : Record<ControlType::ToggleImage> {
    Clip disabledClip = -1;
};

struct AnimationData : Record<ControlType::Animation> { };

struct ScrollData : Record<ControlType::Scroll> {
    Clip thumbClip = -1;
    std::int16_t unused = 10, unused2 = 5, vertical = 1, last = 10, first = 0, extent = 0;
    std::int16_t thumbWidth = 1, thumbHeight = 1;
};

struct SliderData : Record<ControlType::Slider> {
    Clip thumbClip = -1, fillClip = -1;
    std::int16_t minimum = 0, maximum = 0, value = 0;
    // Has 32 bits where its neighbours have 16, so 100000 fits here but would not fit in them.
    std::int32_t divisor = 1;
    std::int16_t thumbWidth = 1, thumbHeight = 1, horizontal = 1;
};

struct ProgressData : Record<ControlType::Progress> {
    std::int16_t direction = 1, value = 0;
};

struct ListData : Record<ControlType::List> {
    std::int16_t unused = 1, unused2 = 1, unused3 = 1, unused4 = 0;
};

struct ContainerData : Record<ControlType::Container> {
    std::int16_t takesTouches = 0;
};

struct ListLineData : Record<ControlType::ListLine> {
    std::int16_t unused = 0;
};

struct TabListData : Record<ControlType::TabList> { };

struct TextFieldData : Record<ControlType::TextField> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color{ 0, 0, 0 };
    std::int16_t font = 1, text = 0, maxLength = 32, unused = 0, unused2 = 0;
};

struct TextViewData : Record<ControlType::TextView> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color{ 0, 0, 0 };
    std::int16_t font = 1, maxLength = 32, unused = 0, unused2 = -1;
};

struct ScrollTextData : Record<ControlType::ScrollText> {
    std::int16_t fontSize = 12, font = 1;
};

struct ColorLabelData : Record<ControlType::ColorLabel> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color{ 0, 0, 0 };
    std::int16_t font = 1, text = 0;
};

struct LabelViewData : Record<ControlType::LabelView> {
    std::int16_t unused = 0, autoScroll = 0, fontSize = 12;
    // The starting color is left to engine::Color, unlike the explicit zeros in LabelData.
    engine::Color color;
};

struct CutScreenData : Record<ControlType::CutScreen> {
    std::int16_t direction = 0, shown = 1, milliseconds = 50;
};

struct TableViewData : ListRecord<ControlType::TableView> {
    std::int16_t unused = 1, horizontal = 0, bottomUp = 0, paged = 0;
};

struct TableViewCellData : ListRecord<ControlType::TableViewCell> {
    std::int16_t unused = 1, unused2 = 0;
    bool unused3 = true;
};

struct MultiLabelData : Record<ControlType::MultiLabel> {
    std::int16_t align = 0, fontSize = 12;
    engine::Color color;
    std::int16_t font = 1, text = 0;
    bool heightLimit = true, widthLimit = true;
};

struct ProgressTimerData : Record<ControlType::ProgressTimer> {
    std::int16_t direction = 0, percentage = 0;
};

struct LTableViewData : ListRecord<ControlType::LTableView> {
    std::int16_t unused = 1, horizontal = 0, bottomUp = 0;
};

struct UserMNSData : Record<ControlType::UserMNS> {
    engine::Color color;
    std::int16_t font = 1, fontSize = 12;
};

struct Scale9SpriteData : Record<ControlType::Scale9Sprite> { };

struct SubScriptData : Record<ControlType::SubScript> {
    std::int16_t unused = 0;
    engine::Color color{ 0, 0, 0 };
    std::int16_t unused2 = 0;
};

struct ScrollViewData : Record<ControlType::ScrollView> {
    std::int16_t direction = 0; // 0 up and down, 1 to the sides, 2 both
};

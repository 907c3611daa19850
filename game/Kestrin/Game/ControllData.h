#pragma once

#include "engine/base/Callback.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

namespace Kestrin {
class AsynLoadDelegate;
}

// What a control is; layouts know no others.
namespace ControlType {
enum Code {
    None,
    Scene,
    Layer,
    Dummy,
    Tiled,
    Button,
    CheckButton,
    Label,
    EditBox,
    Image,
    ToggleImage,
    Animation,
    Scroll,
    Slider,
    Progress,
    List,
    Container,
    ListLine,
    TabList,
    TextField,
    TextView,
    ScrollText,
    ColorLabel,
    LabelView,
    CutScreen,
    TableView,
    TableViewCell,
    MultiLabel,
    ProgressTimer,
    LTableView,
    UserMNS,
    Scale9Sprite,
    SubScript,
    ScrollView,
};
}

// One entry of a screen's layout: a scene, a layer or a control, with what lies inside it. Each kind has a
// record class of its own (see ControlRecords.h).
struct ControllData {
    explicit ControllData(int type = ControlType::None);
    virtual ~ControllData() = default;

    int type;
    // The item of the layout template that names the sprites of the kind; null when it has none.
    const char* className;
    std::string name; // of scenes and layers
    std::uint16_t id = 0, anchor = 0;
    std::int16_t x = 0, y = 0; // from the top left
    std::int16_t param0 = 0, param1 = 0;
    std::uint16_t width = 0, height = 0;
    std::int16_t animationClip = -1, spriteIndex = -1;
    std::int16_t zOrder = 0, tag = 0, param8 = 0;
    float scaleX = 1, scaleY = 1;
    bool visible = false, enabled = true;
    std::vector<std::unique_ptr<ControllData>> children;

    // A copy with everything inside, which may be changed. Controls lose their names.
    std::unique_ptr<ControllData> cloneControl() const;
    // Appends copies of the children to those that are there.
    void copyToControl(ControllData& destination) const;
    void offsetPosition(int dx, int dy);
    // Loads the pictures of the control and of all inside that are no layers; returns how many sprites that
    // are. The other one does so for the layers in a scene that are marked to be loaded ahead.
    int doLoadControlSprite(
        Kestrin::AsynLoadDelegate&, const engine::Callback<engine::Texture*>& loaded) const;
    int loadSpriteImage(Kestrin::AsynLoadDelegate&, const engine::Callback<engine::Texture*>& loaded) const;
    std::size_t getMemUse() const;
    std::size_t getControlListMemUse() const;
};

// What the layout template calls the kind; null for kinds without sprites.
const char* getSpriteTypeName(int type);

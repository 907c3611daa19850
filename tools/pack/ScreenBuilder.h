#pragma once

#include "engine/base/Geometry.h"
#include "game/Kestrin/Game/ControllData.h"
#include "tools/pack/Pictures.h"
#include "tools/pack/Screens.h"
#include "tools/pack/Texts.h"

namespace pack {

// Makes the layout of a screen from its source. Tells of whatever a player would stumble over: what lies
// outside the design area, and texts that do not fit.
class ScreenBuilder {
public:
    ScreenBuilder(const Folders&, const Styles&);
    std::unique_ptr<ControllData> build(const Screen& screen);
    struct Place {
        engine::Rect box; // from the upper left of the design area
        int id = 0;
    };
    // The named controls of the last screen.
    const std::map<std::string, Place>& places() const { return places_; }

private:
    // What the controls of a parent know of it; places count from the upper left of the design area.
    struct Around {
        engine::Rect box;
        engine::Rect limits; // nothing may lie outside
        int copy = 0, copies = 1; // of the parent, when it repeats
        engine::Rect last = {}; // the control before
    };
    // What a line asks for.
    struct Wish;

    void addChildren(const ScreenNode& node, ControllData& parent, Around around);
    void addControl(const ScreenNode& node, ControllData& parent, Around& around);
    // Returns where it lies.
    engine::Rect addOne(
        const ScreenNode& node, int id, int index, ControllData& parent, const Around& around);
    void readOptions(Words& words, Wish& wish, ControllData& record);
    void readPicture(Words& words, Wish& wish, ControllData& record);
    void readText(Words& words, Wish& wish, ControllData& record);
    bool readValue(Words& words, const std::string& option, ControllData& record);
    engine::Rect place(const Words& words, const Wish& wish, const ControllData& record, const Around& around,
        int index) const;
    static void setPlace(const Words& words, const Wish& wish, const engine::Rect& box, ControllData& record);
    void checkText(const Words& words, const Wish& wish, const ControllData& record) const;
    std::string smallerStyle(const TextLine& text, const ControllData& record) const;

    const Picture& takePicture(Words& words);
    void tellMissing(const Words& words, const std::string& what);
    int spriteIndex(const Picture& picture) const;

    const Styles& styles_;
    const Pictures& pictures_;
    std::vector<TextLine> texts_;
    const Screen* screen_ = nullptr;
    bool isMissing_ = false; // something of the screen: sizes say nothing then
    std::map<std::string, Place> places_;
};

} // namespace pack

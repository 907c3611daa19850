/*
 * Lets tests of controls do without layout files. Layout puts records into a LayerData, and
 * PlayedLayer, put over a layer class, turns the calls of its controls into one line of text. A
 * test touches a control, for instance at middleOf(), and compares what take() returns.
 */
#pragma once

#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UIManager/Controls.h"

#include <functional>
#include <string>
#include <vector>

// A layout that a test writes down:
//
//     Layout layout;
//     layout.add<ButtonData>(ControlType::Button, 5, { 40, 100, 200, 60 });
struct Layout {
    std::shared_ptr<LayerData> layer = std::make_shared<LayerData>();

    Layout()
    {
        layer->type = ControlType::Layer;
        layer->name = "Played";
    }

    // The box counts from the top left, as in every layout.
    template <class Record>
    Record& add(int type, UI::ControlId id, engine::Rect box, ControllData* parent = nullptr)
    {
        auto record = std::make_unique<Record>();
        // Taken before the record is moved into the list. The move hands over only the pointer, so
        // the reference stays valid for as long as the layer keeps the record, even when more are
        // added.
        Record& result = *record;
        result.type = type;
        result.id = id;
        // The casts cut off fractions: 40.7 becomes 40.
        result.x = static_cast<short>(box.x);
        result.y = static_cast<short>(box.y);
        result.width = static_cast<unsigned short>(box.width);
        result.height = static_cast<unsigned short>(box.height);
        result.visible = result.enabled = true;
        (parent ? parent : layer.get())->children.push_back(std::move(record));
        return result;
    }
};

// Writes down what its controls tell it.
template <class Base> class PlayedLayer : public Base {
public:
    std::string events;
    std::function<void()> onEvent; // once

    // Empties the text as well, so that the next check sees only what is new.
    std::string take() { return std::exchange(events, {}); }

    void onButtonClicked(UI::ControlId id, const char*, int row) override { note("click", id, row); }
    void onButtonDoubleClicked(UI::ControlId id, const char*) override { note("double", id); }
    void onButtonKepped(UI::ControlId id, const char*, int count, int) override { note("held", id, count); }
    void onButtonLeaved(UI::ControlId id, const char*) override { note("left", id); }
    void onButtonTouchEnd(UI::ControlId id, const char*) override { note("off", id); }
    void onCheckButtonClicked(UI::ControlId id, const char*, bool checked) override
    {
        note(checked ? "check" : "uncheck", id);
    }
    void onTablistSelected(UI::ControlId id, int index, UI::KsCheckButton&) override
    {
        note("tab", id, index);
    }
    void onSliderValueChanged(UI::ControlId id, const char*, float value) override
    {
        // Fractions are dropped: 3.9 is noted as 3.
        note("slid", id, static_cast<int>(value));
    }
    void onScrollValueChanged(UI::ControlId id, const char*, int value) override
    {
        note("scrolled", id, value);
    }
    void onEditBoxEditingDidBegin(UI::ControlId id) override { note("edit", id); }
    void onEditBoxTextChanged(UI::ControlId id, const std::string& text) override { note(text, id); }
    void onEditBoxReturn(UI::ControlId id) override { note("return", id); }
    void onEditBoxEditingDidEnd(UI::ControlId id) override { note("edited", id); }

protected:
    // Button 5 in row 2 and then released gives "click 5 2, left 5". An extra of 0 is not written,
    // so row 0 looks like no row.
    void note(const std::string& what, int id, int extra = 0)
    {
        events += (events.empty() ? "" : ", ") + what + " " + std::to_string(id)
            + (extra ? " " + std::to_string(extra) : "");
        // The function is taken out before it runs. It may cause further events without being
        // called again, or set a new one, and it already finds its own event in the text.
        if (onEvent)
            std::exchange(onEvent, nullptr)();
    }
};

// Where a control's box lies on the stage.
inline engine::Point middleOf(const UI::KsControllBase& control)
{
    return control.toStage(control.touchRect().centre());
}

/*
 * Measures a made-up screen of 300 controls against the 1/30 s of a frame: how long it takes to
 * build, and how long a step takes with it on the stage. Both create Busy first, so that the data
 * folder is set and the template loaded before a layer is built from the records.
 */
#include "bench/Ratio.h"
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/UILayer/UILayerBase.h"

#include <benchmark/benchmark.h>

static constexpr int controlCount = 300;
static constexpr double frame = 1.0 / 30;

// Puts record i into a grid of ten columns, 64 by 32 apart, and hands its ownership to the parent.
// Record 45 lies at (320, 128) and record 299 at (576, 928); ids start at 1.
template <class Record> static void add(ControllData& parent, int i, int spriteIndex)
{
    auto record = std::make_unique<Record>();
    record->id = static_cast<std::uint16_t>(i + 1);
    record->x = static_cast<std::int16_t>(i % 10 * 64);
    record->y = static_cast<std::int16_t>(i / 10 * 32);
    record->width = 60;
    record->height = 30;
    record->visible = true;
    record->spriteIndex = static_cast<std::int16_t>(spriteIndex);
    record->animationClip = static_cast<std::int16_t>(spriteIndex);
    if constexpr (std::is_same_v<Record, LabelData>)
        record->text = 91;
    parent.children.push_back(std::move(record));
}

// A third each of buttons, pictures and texts.
static UI::ControlRecord busyLayout()
{
    auto layer = std::make_shared<LayerData>();
    // Adds three at a time, so controlCount has to be a multiple of 3 to be met exactly.
    for (int i = 0; i < controlCount; i += 3) {
        add<ButtonData>(*layer, i, 0);
        add<ImageData>(*layer, i + 1, 0);
        add<LabelData>(*layer, i + 2, -1);
    }
    return layer;
}

static engine::RefPtr<UI::UILayerBase> build(const UI::ControlRecord& layout)
{
    auto layer = engine::make<UI::UILayerBase>();
    layer->initLayer("Busy", nullptr, layout);
    return layer;
}

struct Busy : engine::TestStage {
    Busy()
    {
        engine::files::setDataFolder(GAME_DATA);
        Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts");
    }
};

static void buildsScreen(benchmark::State& state)
{
    Busy stage;
    const UI::ControlRecord layout = busyLayout();
    const auto earlier = build(layout); // the first screen has loaded the pictures that all share
    bench::Ratio ratio(state, 1);
    // The reference to the new layer is dropped inside the timed work.
    for (auto _ : state)
        ratio.round(bench::secondsOf([&] { benchmark::DoNotOptimize(build(layout)); }), frame);
}
BENCHMARK(buildsScreen);

static void drawsScreen(benchmark::State& state)
{
    Busy stage;
    stage.add(build(busyLayout()));
    // Half a frame, 16.7 ms, for one step.
    bench::Ratio ratio(state, 0.5);
    for (auto _ : state)
        ratio.round(bench::secondsOf([&] { stage.step(); }), frame);
}
BENCHMARK(drawsScreen);

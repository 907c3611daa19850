#include "bench/Ratio.h"
#include "bench/game/AllPages.h"
#include "engine/base/Files.h"
#include "game/base/GameFiles.h"
#include "names/VarnUI.h"
#include "tests/screens/GameStage.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>

static constexpr double frame = 1.0 / 30;

static void prepare(GameStage& game)
{
    game.network.set("war.team", 1);
    game.open("CenterMenu");
}

// The fastest of many frames of a page; something happens before each.
static double fastestFrame(GameStage& game, int page, int frames, const std::function<void(int)>& happens)
{
    UI::LayerBase::showUI(page);
    game.rest();
    double fastest = frame * frames;
    for (int i = 0; i < frames; ++i) {
        happens(i);
        const auto start = std::chrono::steady_clock::now();
        game.step();
        glFinish(); // the driver draws on other threads
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
        fastest = std::min(fastest, passed.count());
    }
    return fastest;
}

static void setUpData()
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
}

static void drawsPage(benchmark::State& state, int page, const std::function<void(GameStage&, int)>& happens)
{
    setUpData();
    GameStage game;
    prepare(game);
    constexpr int frames = 60;
    for (auto _ : state)
        state.SetIterationTime(fastestFrame(game, page, frames, [&](int i) { happens(game, i); }));
}

// The scenery moves, badges hop, and the gold pool counts.
static void drawsMainMenu(benchmark::State& state)
{
    drawsPage(state, UI::PageCenterMenu, [](GameStage&, int) {});
}

// The finger drags the map of the camp war to and fro.
static void scrollsWarMap(benchmark::State& state)
{
    constexpr int there = 30, way = 10;
    static constexpr engine::Point start{ 500, 500 };
    drawsPage(state, UI::PageWarField, [](GameStage& game, int i) {
        if (i == 0)
            game.press(start);
        const int steps = i < there ? i : 2 * there - i;
        game.moveTo({ start.x - static_cast<float>(steps * way), start.y });
    });
}

static void drawsSlowestPage(benchmark::State& state)
{
    setUpData();
    GameStage game;
    prepare(game);
    constexpr int frames = 10;
    for (auto _ : state) {
        double slowest = 0;
        for (const int page : allPages())
            slowest = std::max(slowest, fastestFrame(game, page, frames, [](int) {}));
        state.SetIterationTime(slowest);
    }
}
BENCHMARK(drawsSlowestPage)->UseManualTime()->Iterations(1)->Repetitions(1);
BENCHMARK(drawsMainMenu)->UseManualTime()->Iterations(1)->Repetitions(3);
BENCHMARK(scrollsWarMap)->UseManualTime()->Iterations(1)->Repetitions(3);
static const bench::Ratio menu("main_menu_frame", "drawsMainMenu", frame, 0.25);
static const bench::Ratio war("war_map_frame", "scrollsWarMap", frame, 0.5);
static const bench::Ratio slowest("slowest_page_frame", "drawsSlowestPage", frame, 0.5);

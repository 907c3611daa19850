/*
 * Opens one page of the game and times 60 frames of it, each after a callback that may move the
 * finger. The fastest frame is reported through SetIterationTime, so a benchmark built on
 * drawsPage must be registered with UseManualTime.
 */
#include "bench/Ratio.h"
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

// The fastest of many frames; something happens before each.
static void drawsPage(benchmark::State& state, int page, const std::function<void(GameStage&, int)>& happens)
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    GameStage game;
    game.network.set("war.team", 1);
    game.open("CenterMenu");
    UI::LayerBase::showUI(page);
    game.rest();
    constexpr int frames = 60;
    for (auto _ : state) {
        // Starts at 60 / 30 = 2 seconds, so a round whose frames are all slower still reports 2.
        double fastest = frame * frames;
        for (int i = 0; i < frames; ++i) {
            // Runs ahead of the clock: only the step and the drawing that follow are counted.
            happens(game, i);
            const auto start = std::chrono::steady_clock::now();
            game.step();
            glFinish(); // the driver draws on other threads
            const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
            fastest = std::min(fastest, passed.count());
        }
        state.SetIterationTime(fastest);
    }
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
    // Static, because the lambda captures nothing and could not pass on a local object otherwise;
    // the two numbers above are only read as constants.
    static constexpr engine::Point start{ 500, 500 };
    drawsPage(state, UI::PageWarField, [](GameStage& game, int i) {
        if (i == 0)
            game.press(start);
        // Out for 30 frames and back again: x is 500 in frame 0, 200 in frame 30 and 490 in frame
        // 59.
        const int steps = i < there ? i : 2 * there - i;
        game.moveTo({ start.x - static_cast<float>(steps * way), start.y });
    });
}
BENCHMARK(drawsMainMenu)->UseManualTime()->Iterations(1)->Repetitions(3);
BENCHMARK(scrollsWarMap)->UseManualTime()->Iterations(1)->Repetitions(3);
static const bench::Ratio menu("main_menu_frame", "drawsMainMenu", frame, 0.5);
static const bench::Ratio war("war_map_frame", "scrollsWarMap", frame, 0.5);

#include "bench/Ratio.h"
#include "engine/base/Files.h"
#include "game/base/GameFiles.h"
#include "names/VarnUI.h"
#include "tests/screens/GameStage.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

static constexpr double frame = 1.0 / 30;

// The scenery moves, badges hop, and the gold pool counts.
static void drawsMainMenu(benchmark::State& state)
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    GameStage game;
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.rest();
    constexpr int frames = 60;
    for (auto _ : state) {
        double fastest = frame * frames;
        for (int i = 0; i < frames; ++i) {
            const auto start = std::chrono::steady_clock::now();
            game.step();
            glFinish(); // the driver draws on other threads
            const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
            fastest = std::min(fastest, passed.count());
        }
        state.SetIterationTime(fastest);
    }
}
BENCHMARK(drawsMainMenu)->UseManualTime()->Iterations(1)->Repetitions(3);
static const bench::Ratio menu("main_menu_frame", "drawsMainMenu", frame, 0.5);

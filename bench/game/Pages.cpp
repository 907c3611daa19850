#include "bench/Ratio.h"
#include "bench/game/AllPages.h"
#include "bench/game/WorkedTime.h"
#include "engine/base/Files.h"
#include "game/GameLogic/LoginScene/TexturePreload.h"
#include "game/base/GameFiles.h"
#include "tests/screens/GameStage.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <malloc.h>
#include <new>

static constexpr double mostSeconds = 0.05; // for any frame in which a page opens

// Of the frames in which a page opens over the menu. What the server works in them is not the game's.
static double slowestFrame(GameStage& game, int page)
{
    constexpr int framesToOpen = 10;
    double served = 0, slowest = 0;
    game.network.serve = [&served](const PracticeNetwork::Work& work) {
        const double start = workedSeconds();
        work();
        served += workedSeconds() - start;
    };
    UI::LayerBase::showUI(page);
    for (int i = 0; i < framesToOpen; ++i) {
        const double start = workedSeconds() - served;
        game.step();
        slowest = std::max(slowest, workedSeconds() - served - start);
        game.network.deliver();
    }
    game.network.serve = [](const PracticeNetwork::Work& work) { work(); };
    return slowest;
}

static double slowestFrame(GameStage& game, int page, bool known)
{
    const auto goToMenu = [&] {
        UI::LayerBase::showUI(UI::PageCenterMenu);
        game.rest();
    };
    goToMenu();
    engine::textures().dropUnused(0);
    const double unseen = slowestFrame(game, page);
    if (!known)
        return unseen;
    goToMenu();
    return slowestFrame(game, page);
}

// As the login does before anybody comes to the menu.
static void preload(GameStage& game)
{
    UI::preloadTextures();
    game.until([last = engine::files::fullPath("game_data/sprite/Shenyuan.png")] {
        return engine::textures().all().contains(last);
    });
}

// The slowest of all pages counts. One that takes too long gets two more tries: the rest of the machine may
// have disturbed it.
static void openPages(benchmark::State& state, bool known)
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    GameStage game;
    preload(game);
    game.open("CenterMenu");
    bench::Ratio ratio(state, 1);
    for (auto _ : state) {
        double slowest = 0;
        for (const int page : allPages()) {
            if (page == UI::PageCenterMenu)
                continue;
            double best = slowestFrame(game, page, known);
            for (int more = 2; more > 0 && best > mostSeconds; --more)
                best = std::min(best, slowestFrame(game, page, known));
            slowest = std::max(slowest, best);
        }
        ratio.round(slowest, mostSeconds);
    }
}

static void opensNewPages(benchmark::State& state)
{
    openPages(state, false);
}
static void opensKnownPages(benchmark::State& state)
{
    openPages(state, true);
}

// What the game holds. The graphics driver keeps what it likes, and is not counted.
static std::atomic<std::int64_t> heldBytes;

void* operator new(std::size_t size)
{
    void* memory = std::malloc(size);
    if (!memory)
        throw std::bad_alloc();
    heldBytes += static_cast<std::int64_t>(malloc_usable_size(memory));
    return memory;
}

void operator delete(void* memory) noexcept
{
    heldBytes -= static_cast<std::int64_t>(malloc_usable_size(memory));
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept
{
    operator delete(memory);
}

// Whoever opens all pages again and again holds no more in the end than after the first times.
static void opensPagesForLong(benchmark::State& state)
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    GameStage game;
    game.open("CenterMenu");
    const auto openAll = [&] {
        for (const int page : allPages()) {
            UI::LayerBase::showUI(page);
            game.rest();
        }
        game.network.sent.clear();
        engine::textures().dropUnused(0);
        game.step();
        return heldBytes.load();
    };
    constexpr int roundsToSettle = 3, rounds = 5;
    constexpr std::int64_t bytesOfARound = 50'000;
    for (auto _ : state) {
        for (int i = 1; i < roundsToSettle; ++i)
            openAll();
        const std::int64_t before = openAll();
        const int textures = engine::Texture::living();
        for (int i = 1; i < rounds; ++i)
            openAll();
        const std::int64_t growth = (openAll() - before) / rounds;
        std::fprintf(
            stderr, "%lld bytes more after each round of all pages\n", static_cast<long long>(growth));
        if (growth > bytesOfARound || engine::Texture::living() > textures)
            state.SkipWithError("something of the pages stays in memory");
    }
}
BENCHMARK(opensPagesForLong)->Iterations(1)->Repetitions(1);
BENCHMARK(opensNewPages)->Iterations(1)->Repetitions(1);
BENCHMARK(opensKnownPages)->Iterations(1)->Repetitions(1);

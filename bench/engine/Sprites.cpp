#include "bench/Ratio.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace engine {

static constexpr int spriteCount = 2000;
static constexpr int side = 16;
static constexpr int frames = 30;

// What a loop over an array needs to write the vertices of the same sprites.
static void writeVertices(const std::vector<Point>& places, std::vector<Vertex>& vertices)
{
    static constexpr std::array<std::uint8_t, 4> white{ 255, 255, 255, 255 };
    static constexpr float half = side / 2;
    Vertex* vertex = vertices.data();
    for (const Point place : places) {
        *vertex++ = { place + Point{ -half, -half }, { 0, side }, white };
        *vertex++ = { place + Point{ half, -half }, { side, side }, white };
        *vertex++ = { place + Point{ -half, half }, { 0, 0 }, white };
        *vertex++ = { place + Point{ half, half }, { side, 0 }, white };
    }
    benchmark::DoNotOptimize(vertices.data());
    benchmark::ClobberMemory();
}

template <class Work> static double secondsOf(const Work& work)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    work();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

// Both ways work in the same frames and find the caches as a game does; what the graphics card does with the
// vertices is not counted.
static void spriteFrames(benchmark::State& state, bool bare)
{
    TestStage stage;
    const Picture picture =
        make<Texture>(Pixels{ side, side, std::vector<std::uint8_t>(side * side * 4, 255) });
    std::vector<RefPtr<Sprite>> sprites;
    for (int i = 0; i < spriteCount; ++i) {
        sprites.push_back(make<Sprite>(picture));
        stage.add(sprites.back());
    }
    std::vector<Point> places(spriteCount);
    std::vector<Vertex> vertices(spriteCount * 4);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < spriteCount; ++i) {
            places[i] = { static_cast<float>((i * 7 + frame) % 640),
                static_cast<float>((i * 13 + frame) % 960) };
            sprites[i]->setPosition(places[i]);
        }
        Painter& painter = window().beginFrame();
        const double loop = secondsOf([&] { writeVertices(places, vertices); });
        const double walk = secondsOf([&] { scenes().draw(painter); });
        state.SetIterationTime(bare ? loop : walk);
        window().endFrame();
        if (painter.drawCalls() != 1)
            state.SkipWithError("the sprites take more than one draw call");
    }
}

static void movingSprites(benchmark::State& state)
{
    spriteFrames(state, false);
}
static void bareVertices(benchmark::State& state)
{
    spriteFrames(state, true);
}
BENCHMARK(movingSprites)->UseManualTime()->Iterations(frames);
BENCHMARK(bareVertices)->UseManualTime()->Iterations(frames);
static const bench::Ratio sprites("sprites", "movingSprites", "bareVertices", 8);

} // namespace engine

/*
 * Compares drawing a scene of 2000 moving sprites with a bare loop that writes as many quads into
 * a vector. Both get the same places before the clock starts and are timed one after the other
 * within one drawAside. The benchmark also fails unless the sprites go out in a single draw call.
 */
#include "bench/Ratio.h"
#include "bench/engine/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"

namespace engine {

static constexpr int spriteCount = 2000;
static constexpr int side = 16;

// What a loop needs that knows no more of a sprite than its vertices do.
struct BareSprite {
    Point position;
    Rect area;
    std::array<std::uint8_t, 4> rgba;
};

// Writes four corners for each sprite through a bare pointer, so vertices must already hold four
// entries per sprite. A 16 x 16 area at (100, 200) spans (92, 192) to (108, 208).
static void writeVertices(
    const std::vector<std::unique_ptr<BareSprite>>& sprites, std::vector<Vertex>& vertices)
{
    Vertex* vertex = vertices.data();
    for (const auto& sprite : sprites) {
        const auto& [position, area, rgba] = *sprite;
        const Point half{ area.width / 2, area.height / 2 };
        const Point low = position - half, high = position + half;
        *vertex++ = { low, { area.x, area.top() }, rgba };
        *vertex++ = { { high.x, low.y }, { area.right(), area.top() }, rgba };
        *vertex++ = { { low.x, high.y }, { area.x, area.y }, rgba };
        *vertex++ = { high, { area.right(), area.y }, rgba };
    }
    // Nobody reads the vertices, so without these two calls the compiler could drop the writes,
    // and the loop would seem to cost nothing.
    benchmark::DoNotOptimize(vertices.data());
    benchmark::ClobberMemory();
}

static void movesSprites(benchmark::State& state)
{
    TestStage stage;
    const Picture picture =
        make<Texture>(Pixels{ side, side, std::vector<std::uint8_t>(side * side * 4, 255) });
    std::vector<RefPtr<Sprite>> sprites;
    std::vector<std::unique_ptr<BareSprite>> bareSprites; // they lie as far apart as the others
    for (int i = 0; i < spriteCount; ++i) {
        sprites.push_back(make<Sprite>(picture));
        bareSprites.push_back(
            std::make_unique<BareSprite>(BareSprite{ {}, picture.area, { 255, 255, 255, 255 } }));
        stage.add(sprites.back());
    }
    std::vector<Vertex> vertices(spriteCount * 4);
    Canvas pixel(1, 1);
    int frame = 0;
    bench::Ratio ratio(state, 4.5);
    for (auto _ : state) {
        // Shifts every place by one, so no sprite stands still: in frame 1, sprite 100 lies at
        // (61, 341).
        ++frame;
        for (int i = 0; i < spriteCount; ++i) {
            const Point place{ static_cast<float>((i * 7 + frame) % 640),
                static_cast<float>((i * 13 + frame) % 960) };
            bareSprites[i]->position = place;
            sprites[i]->setPosition(place);
        }
        drawAside(pixel, [&](Painter& painter) {
            const double loop = bench::secondsOf([&] { writeVertices(bareSprites, vertices); });
            ratio.round(bench::secondsOf([&] { scenes().draw(painter); }), loop);
            painter.flush();
            if (painter.drawCalls() != 1)
                state.SkipWithError("the sprites take more than one draw call");
        });
    }
}
BENCHMARK(movesSprites);

} // namespace engine

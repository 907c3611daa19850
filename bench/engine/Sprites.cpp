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

static void writeVertices(const std::vector<BareSprite>& sprites, std::vector<Vertex>& vertices)
{
    Vertex* vertex = vertices.data();
    for (const auto& [position, area, rgba] : sprites) {
        const Point half{ area.width / 2, area.height / 2 };
        const Point low = position - half, high = position + half;
        *vertex++ = { low, { area.x, area.top() }, rgba };
        *vertex++ = { { high.x, low.y }, { area.right(), area.top() }, rgba };
        *vertex++ = { { low.x, high.y }, { area.x, area.y }, rgba };
        *vertex++ = { high, { area.right(), area.y }, rgba };
    }
    benchmark::DoNotOptimize(vertices.data());
    benchmark::ClobberMemory();
}

// Both ways work in the same frames.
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
    std::vector<BareSprite> bareSprites(spriteCount, { {}, picture.area, { 255, 255, 255, 255 } });
    std::vector<Vertex> vertices(spriteCount * 4);
    int frame = 0;
    timeFrames(state, [&](Painter& painter) {
        ++frame;
        for (int i = 0; i < spriteCount; ++i) {
            const Point place{ static_cast<float>((i * 7 + frame) % 640),
                static_cast<float>((i * 13 + frame) % 960) };
            bareSprites[i].position = place;
            sprites[i]->setPosition(place);
        }
        const double loop = secondsOf([&] { writeVertices(bareSprites, vertices); });
        const double walk = secondsOf([&] { scenes().draw(painter); });
        painter.flush();
        if (painter.drawCalls() != 1)
            state.SkipWithError("the sprites take more than one draw call");
        return bare ? loop : walk;
    });
}

static void movingSprites(benchmark::State& state)
{
    spriteFrames(state, false);
}
static void bareVertices(benchmark::State& state)
{
    spriteFrames(state, true);
}
BENCHMARK(movingSprites)->UseManualTime()->Iterations(timedFrames);
BENCHMARK(bareVertices)->UseManualTime()->Iterations(timedFrames);
static const bench::Ratio sprites("sprites", "movingSprites", "bareVertices", 6);

} // namespace engine

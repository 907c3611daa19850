#include "bench/Ratio.h"
#include "bench/game/AllPages.h"
#include "bench/game/WorkedTime.h"
#include "engine/base/Files.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Window.h"
#include "game/base/GameFiles.h"
#include "names/VarnUI.h"
#include "tests/screens/GameStage.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <functional>

namespace {

template <class Draw> double workOf(const Draw& draw)
{
    const double start = workedByAllSeconds();
    draw();
    glFinish(); // the driver draws on other threads
    return workedByAllSeconds() - start;
}

// A loop that draws as many quads as the main menu, the busiest page, and covers the screen as often.
class BareFrame {
public:
    double draw()
    {
        return workOf([this] {
            engine::Painter& painter = engine::window().beginFrame();
            painter.onto(canvas_.target(), [&] {
                for (int i = 0; i < quads; ++i) {
                    const engine::Point place{ static_cast<float>(i * 7 % (width - side)),
                        static_cast<float>(i * 13 % (height - side)) };
                    painter.picture(picture_, { place.x, place.y, side, side }, engine::Color(), 255);
                }
            });
            painter.flush();
        });
    }

private:
    static constexpr int quads = 500, side = 73, width = 640, height = 960; // 4.3 times the screen
    static constexpr std::size_t bytes = std::size_t(4) * side * side;

    engine::Canvas canvas_{ width, height };
    engine::Picture picture_ =
        engine::make<engine::Texture>(engine::Pixels{ side, side, std::vector<std::uint8_t>(bytes, 200) });
};

struct Frames {
    double page, bare;
};

// The quietest of many frames of a page, and of as many bare ones: they take turns. Something happens before
// each.
Frames quietestFrames(GameStage& game, int page, int frames, const std::function<void(int)>& happens = {})
{
    UI::LayerBase::showUI(page);
    game.rest();
    BareFrame bare;
    Frames quietest{ workOf([&game] { game.step(); }), bare.draw() };
    for (int i = 0; i < frames; ++i) {
        if (happens)
            happens(i);
        quietest.page = std::min(quietest.page, workOf([&game] { game.step(); }));
        quietest.bare = std::min(quietest.bare, bare.draw());
    }
    return quietest;
}

// Everything is open.
struct OpenGame : GameStage {
    OpenGame()
    {
        network.set("war.team", 1);
        open("CenterMenu");
    }
};

template <class Draw> void compare(benchmark::State& state, double limit, const Draw& draw)
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    OpenGame game;
    bench::Ratio ratio(state, limit);
    for (auto _ : state) {
        const Frames frames = draw(game);
        ratio.round(frames.page, frames.bare);
    }
}

// The scenery moves, badges hop, and the gold pool counts.
void drawsMainMenu(benchmark::State& state)
{
    compare(state, 1.6, [](GameStage& game) { return quietestFrames(game, UI::PageCenterMenu, 60); });
}

// The finger drags the map of the camp war to and fro.
void scrollsWarMap(benchmark::State& state)
{
    compare(state, 0.7, [](GameStage& game) {
        constexpr int there = 30, way = 10;
        static constexpr engine::Point start{ 500, 500 };
        return quietestFrames(game, UI::PageWarField, 60, [&game](int i) {
            if (i == 0)
                game.press(start);
            const int steps = i < there ? i : 2 * there - i;
            game.moveTo({ start.x - static_cast<float>(steps * way), start.y });
        });
    });
}

void drawsSlowestPage(benchmark::State& state)
{
    compare(state, 1.8, [](GameStage& game) {
        Frames slowest = quietestFrames(game, UI::PageCenterMenu, 10);
        for (const int page : allPages()) {
            const Frames frames = quietestFrames(game, page, 10);
            slowest = { std::max(slowest.page, frames.page), std::min(slowest.bare, frames.bare) };
        }
        return slowest;
    });
}
BENCHMARK(drawsSlowestPage)->Iterations(1)->Repetitions(1);
BENCHMARK(drawsMainMenu)->Iterations(1)->Repetitions(3);
BENCHMARK(scrollsWarMap)->Iterations(1)->Repetitions(3);

} // namespace

#pragma once

#include "engine/draw/Effects.h"
#include "engine/draw/Window.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace engine {

template <class Work> double secondsOf(const Work& work)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    work();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

// Frames that are drawn onto a single pixel: what the program does counts, and the drawing does not. `frame`
// gets the painter and gives the seconds that count.
template <class Frame> void timeFrames(benchmark::State& state, const Frame& frame)
{
    Canvas pixel(1, 1);
    for (auto _ : state) {
        Painter& painter = window().beginFrame();
        painter.onto(pixel.target(), [&] { state.SetIterationTime(frame(painter)); });
    }
}

constexpr int timedFrames = 20;

} // namespace engine

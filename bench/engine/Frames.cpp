/*
 * Times frames in which labels change their texts against frames in which they stay, and a pass
 * over many running actions against the fixed length of a frame. Label frames go through
 * drawAside, and the clock runs only inside its callback.
 */
#include "bench/Ratio.h"
#include "bench/engine/Frame.h"
#include "engine/actions/Action.h"
#include "engine/actions/ActionRunner.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"
#include "engine/text/Label.h"

namespace engine {

static constexpr float frame = 1.0f / 30;

// 300 labels whose texts change in each frame, and the same ones unchanged.
static void changesLabels(benchmark::State& state)
{
    static constexpr int labelCount = 300;
    TestStage stage;
    std::vector<RefPtr<Label>> labels;
    int number = 10000;
    // Five digits each time: the first text ends in 20001 (10001 % 90000 + 10000), and 99999 is
    // followed by 10000. A label's next number is 300 further on, so setText gets a new text in
    // each changed frame.
    const auto nextText = [&] { return "生命 " + std::to_string(++number % 90000 + 10000); };
    for (int i = 0; i < labelCount; ++i) {
        labels.push_back(make<Label>(nextText()));
        labels.back()->setPosition({ static_cast<float>(i % 5 * 128), static_cast<float>(i / 5 * 16) });
        stage.add(labels.back());
    }
    Canvas pixel(1, 1);
    const auto secondsOfFrame = [&](bool change) {
        double seconds = 0;
        drawAside(pixel, [&](Painter& painter) {
            seconds = bench::secondsOf([&] {
                if (change)
                    for (const auto& label : labels)
                        label->setText(nextText());
                scenes().draw(painter);
            });
        });
        return seconds;
    };
    bench::Ratio ratio(state, 3);
    for (auto _ : state)
        ratio.round(secondsOfFrame(true), secondsOfFrame(false));
}
BENCHMARK(changesLabels);

static void runsActions(benchmark::State& state)
{
    static constexpr int nodeCount = 1000;
    TestStage stage;
    for (int i = 0; i < nodeCount; ++i) {
        const auto node = make<Node>();
        // Back at the start after two seconds and without an end, so each step finds all 1000
        // actions running.
        node->run(repeatForever(sequence({ moveBy(1, { 100, 50 }), moveBy(1, { -100, -50 }) })));
        stage.add(node);
    }
    // A tenth of 1/30 s: one step may take 3.3 ms.
    bench::Ratio ratio(state, 0.1);
    for (auto _ : state)
        ratio.round(bench::secondsOf([] { actions().step(frame); }), frame);
}
BENCHMARK(runsActions);

} // namespace engine

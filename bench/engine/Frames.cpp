#include "bench/Ratio.h"
#include "engine/actions/Action.h"
#include "engine/actions/ActionRunner.h"
#include "engine/draw/Node.h"
#include "engine/stage/TestStage.h"
#include "engine/text/Label.h"

#include <benchmark/benchmark.h>

namespace engine {

static constexpr float frame = 1.0f / 30;

static void labels(benchmark::State& state, bool change)
{
    static constexpr int labelCount = 300;
    TestStage stage;
    std::vector<RefPtr<Label>> labels;
    for (int i = 0; i < labelCount; ++i) {
        labels.push_back(make<Label>("生命 " + std::to_string(10000 + i)));
        labels.back()->setPosition({ static_cast<float>(i % 5 * 128), static_cast<float>(i / 5 * 16) });
        stage.add(labels.back());
    }
    int number = 10000;
    for (auto _ : state) {
        if (change)
            for (const auto& label : labels)
                label->setText("生命 " + std::to_string(++number % 90000 + 10000));
        stage.step();
    }
}

static void changingLabels(benchmark::State& state)
{
    labels(state, true);
}
static void unchangedLabels(benchmark::State& state)
{
    labels(state, false);
}
BENCHMARK(changingLabels);
BENCHMARK(unchangedLabels);
static const bench::Ratio labelRatio("labels", "changingLabels", "unchangedLabels", 3);

static void runningActions(benchmark::State& state)
{
    static constexpr int nodeCount = 1000;
    TestStage stage;
    for (int i = 0; i < nodeCount; ++i) {
        const auto node = make<Node>();
        node->run(repeatForever(sequence({ moveBy(1, { 100, 50 }), moveBy(1, { -100, -50 }) })));
        stage.add(node);
    }
    for (auto _ : state)
        actions().step(frame);
}
BENCHMARK(runningActions);
static const bench::Ratio actionRatio("actions", "runningActions", frame, 0.1);

} // namespace engine

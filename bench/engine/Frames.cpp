#include "bench/Ratio.h"
#include "bench/engine/Frame.h"
#include "engine/actions/Action.h"
#include "engine/actions/ActionRunner.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"
#include "engine/text/Label.h"

namespace engine {

static constexpr float frame = 1.0f / 30;

static void labelFrames(benchmark::State& state, bool change)
{
    static constexpr int labelCount = 300;
    TestStage stage;
    std::vector<RefPtr<Label>> labels;
    int number = 10000;
    const auto nextText = [&] { return "生命 " + std::to_string(++number % 90000 + 10000); };
    for (int i = 0; i < labelCount; ++i) {
        labels.push_back(make<Label>(nextText()));
        labels.back()->setPosition({ static_cast<float>(i % 5 * 128), static_cast<float>(i / 5 * 16) });
        stage.add(labels.back());
    }
    timeFrames(state, [&](Painter& painter) {
        return secondsOf([&] {
            if (change)
                for (const auto& label : labels)
                    label->setText(nextText());
            scenes().draw(painter);
        });
    });
}

static void changingLabels(benchmark::State& state)
{
    labelFrames(state, true);
}
static void unchangedLabels(benchmark::State& state)
{
    labelFrames(state, false);
}
BENCHMARK(changingLabels)->UseManualTime()->Iterations(timedFrames);
BENCHMARK(unchangedLabels)->UseManualTime()->Iterations(timedFrames);
static const bench::Ratio labels("labels", "changingLabels", "unchangedLabels", 3);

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
static const bench::Ratio actionsRatio("actions", "runningActions", frame, 0.1);

} // namespace engine

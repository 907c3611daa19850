#pragma once

#include "engine/base/Scheduler.h"
#include "game/UIManager/KsControllBase.h"

#include <vector>

namespace UI {

// A border that runs round over awards, ever faster, until it is told where to stop: then it slows down and
// stays on that one. The awards are controls of a layout, in the order of the way.
//
//     draw_.addAward(first); draw_.addAward(second);
//     draw_.start({});
//     draw_.endDraw(second); // as soon as it is known
class LuckyDraw {
public:
    using Award = engine::RefPtr<KsControllBase>;

    struct animationConfig {
        float startInterval = 0.2f; // seconds of a step, at the start and again at the end
        float minInterval = 0.1f; // full speed
        float speedUp = 0.2f; // less for each step
        unsigned extraTurns = 0; // while it slows down
        bool waitsForFullSpeed = true; // before it slows down
    };

    LuckyDraw(KsControllBase& border, engine::Callback<KsControllBase*> over);

    void addAward(KsControllBase* award);
    void removeAward(const KsControllBase* award);
    void clearAwards();

    // False while it runs, and without awards.
    bool start(const animationConfig& config);
    // False for what is none of the awards.
    bool endDraw(KsControllBase* award);
    void hideBorder() { border_->setVisible(false); }
    unsigned getStepsBetweenAwards(std::size_t from, std::size_t to) const;

private:
    void updateSelectedAward(float seconds);
    void selectAward(std::size_t award);
    void beginDecelerate();
    bool isSlowingDown() const { return slowDown_ >= 0; }

    const engine::RefPtr<KsControllBase> border_;
    const engine::Callback<KsControllBase*> over_;
    std::vector<Award> ring_;
    animationConfig config_;
    std::size_t selected_ = 0;
    Award stop_;
    unsigned stepsLeft_ = 0;
    float slowDown_ = -1, interval_ = 0, gathered_ = 0;
    engine::Timer timer_;
};

} // namespace UI

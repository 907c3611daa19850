/*
 * Plays the gain of experience as a sequence of actions on the bar and lets the labels follow the
 * bar. shown_ is the experience on display and target_ the one to arrive at; both are clones, so
 * the caller's objects stay as they are. run builds the sequence out of full bars, pauses and a
 * last partial bar, while follow reads the bar's percentage back into shown_ in every frame. The
 * bar and the labels have to be configured before a run, and stopExpAction brings everything to
 * the target, whether the run ended by itself or was cut short.
 */
#include "game/GameLogic/motion/ExpProgressManager.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "game/base/Format.h"

#include <algorithm>
#include <cmath>

// More levels than this rise several at a time.
constexpr int mostSteps = 6;

// The actions on the bar call back into this object, so they must not outlive it.
ExpProgressManager::~ExpProgressManager()
{
    if (bar_ && following_.running())
        bar_->stopProgressAction();
}

void ExpProgressManager::setExpProgressConfig(UI::KsProgressTimer* bar, const ExpProgressConfig& config)
{
    if (!bar)
        return;
    bar_ = bar;
    config_ = config;
}

void ExpProgressManager::setExp(const DB::IExp& exp)
{
    shown_ = exp.clone();
    target_ = exp.clone();
    showExp();
}

float ExpProgressManager::runNewExpAction(const DB::IExp& from, const DB::IExp& to)
{
    shown_ = from.clone();
    target_ = to.clone();
    return run();
}

float ExpProgressManager::runAddExpAction(const DB::IExp& from, unsigned added)
{
    const auto to = from.clone();
    to->addExp(added);
    return runNewExpAction(from, *to);
}

// Also the normal end of a run: the last action calls it before it reports the end. The target is
// cloned again, so target_ stays valid for another call.
void ExpProgressManager::stopExpAction()
{
    following_.stop();
    if (bar_)
        bar_->stopProgressAction();
    if (!target_)
        return;
    shown_ = target_->clone();
    showExp();
    if (config_.addedExp)
        config_.addedExp->setVisible(false);
}

// --- The way ----------------------------------------------------------------------------------------------

// How many levels each full bar stands for; the last ones take what does not divide.
std::vector<int> ExpProgressManager::levelSteps() const
{
    const int levels = target_->getLevel() - shown_->getLevel(), steps = std::min(levels, mostSteps);
    std::vector<int> result;
    // Eight levels in six steps give 1, 1, 1, 1, 2, 2. Without a new level there are no steps, and
    // nothing is divided by zero.
    for (int i = 0; i < steps; ++i)
        result.push_back(levels / steps + (i >= steps - levels % steps));
    return result;
}

float ExpProgressManager::run()
{
    const engine::RefPtr<UI::KsProgressTimer> bar = bar_.get();
    if (!ENGINE_CHECK(target_->getLevel() >= shown_->getLevel()))
        return 0;
    // Without a bar or a duration the labels still get their final values, but none of the
    // callbacks is called.
    if (!bar || config_.passSeconds <= 0) {
        stopExpAction();
        return 0;
    }
    const std::vector<int> steps = levelSteps();
    const float from = shown_->getLevelExpPercentage(), to = target_->getLevelExpPercentage();
    const auto fills = static_cast<float>(steps.size());
    // The way in percent, over all bars. From 40% to 30% of the next level it is 100 + 30 - 40 =
    // 90%, which takes 0.9 seconds at one second a bar.
    const float natural =
        std::abs(100 * fills + to - from) / 100 * config_.passSeconds + fills * config_.pauseSeconds;
    const float total = std::max(natural, config_.shortestSeconds);
    // Stretches passes and pauses alike to reach the shortest duration: 0.9 seconds become 1.5
    // with a factor of about 1.67.
    const float slower = natural > 0 ? total / natural : 1;
    const auto pass = [&](float begin, float end) {
        return engine::progressFromTo(std::abs(end - begin) / 100 * config_.passSeconds * slower, begin, end);
    };

    std::vector<engine::RefPtr<engine::Action>> way;
    float begin = from;
    for (const int levels : steps) {
        // Only the first bar starts at the old percentage; those after it start empty.
        way.push_back(pass(std::exchange(begin, 0.0f), 100));
        way.push_back(engine::call(config_.filled));
        way.push_back(engine::delay(config_.pauseSeconds * slower));
        way.push_back(engine::call([this, levels] { rise(levels); }));
    }
    // When there is no way to go, a plain wait keeps the promised duration.
    way.push_back(natural > 0 ? pass(begin, to) : engine::delay(total));
    // A target that is itself a full bar has no further step to report it.
    if (to >= 100)
        way.push_back(engine::call(config_.filled));
    way.push_back(engine::call([this] {
        stopExpAction();
        config_.ended();
    }));

    // Ends an earlier run first, so that two sequences never move the bar together.
    bar->stopProgressAction();
    showExp();
    if (config_.addedExp)
        config_.addedExp->setVisible(true);
    bar->runProgressAction(engine::sequence(way));
    following_.everyFrame([this](float) { follow(); });
    return total;
}

void ExpProgressManager::rise(int levels)
{
    // The new level starts with no experience, as the next pass starts with an empty bar.
    shown_->setExp(static_cast<unsigned short>(shown_->getLevel() + levels), 0);
    showLabels();
    config_.newLevel();
}

void ExpProgressManager::follow()
{
    if (!bar_)
        return;
    // At 40% of a level that needs 300, this gives 120.
    const auto levelExp = static_cast<double>(shown_->getMaxLevelExp()) * bar_->getPercentage() / 100;
    shown_->setExp(shown_->getLevel(), static_cast<unsigned>(levelExp));
    showLabels();
}

// --- What is shown ----------------------------------------------------------------------------------------

void ExpProgressManager::showLabels()
{
    if (config_.level)
        config_.level->setString(shown_->getDisplayLevel());
    if (config_.levelExp)
        config_.levelExp->setString(Base::format("%u/%u", shown_->getLevelExp(), shown_->getMaxLevelExp()));
    if (config_.addedExp)
        config_.addedExp->setString(Base::format("+%d", target_->getTotalExp() - shown_->getTotalExp()));
}

void ExpProgressManager::showExp()
{
    showLabels();
    if (bar_)
        bar_->setPercentage(shown_->getLevelExpPercentage());
}

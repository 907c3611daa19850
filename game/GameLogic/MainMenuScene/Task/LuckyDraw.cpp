/*
 * Moves a border round a ring of controls and brings it to rest on a given one. start() resets the
 * run and sets a timer, whose ticks add up in updateSelectedAward until a step is due. endDraw()
 * just notes the goal and must follow start(), which clears it. Once goal and speed allow,
 * beginDecelerate counts the steps left, and the last one calls over_.
 */
#include "game/GameLogic/MainMenuScene/Task/LuckyDraw.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace UI {

constexpr float tick = 0.1f;

LuckyDraw::LuckyDraw(KsControllBase& border, engine::Callback<KsControllBase*> over)
    : border_(&border)
    , over_(std::move(over))
{
}

void LuckyDraw::addAward(KsControllBase* award)
{
    if (ENGINE_CHECK(award))
        ring_.emplace_back(award);
}

void LuckyDraw::removeAward(const KsControllBase* award)
{
    std::erase_if(ring_, [&](const Award& each) { return each.get() == award; });
    selected_ = ring_.empty() ? 0 : selected_ % ring_.size();
}

void LuckyDraw::clearAwards()
{
    timer_.stop();
    ring_.clear();
}

bool LuckyDraw::start(const animationConfig& config)
{
    if (timer_.running() || ring_.empty())
        return false;
    config_ = config;
    interval_ = config.startInterval;
    gathered_ = 0;
    slowDown_ = -1;
    stop_ = nullptr;
    border_->setVisible(true);
    selectAward(0);
    timer_.start(tick, [this](float seconds) { updateSelectedAward(seconds); });
    return true;
}

bool LuckyDraw::endDraw(KsControllBase* award)
{
    if (!timer_.running() || std::ranges::find(ring_, award, &Award::get) == ring_.end())
        return false;
    stop_ = award;
    return true;
}

unsigned LuckyDraw::getStepsBetweenAwards(std::size_t from, std::size_t to) const
{
    // The way wraps at the end: in a ring of ten, 8 to 2 takes 10 - 8 + 2 = 4 steps, and 2 to 2
    // takes none.
    return static_cast<unsigned>(to >= from ? to - from : ring_.size() - from + to);
}

void LuckyDraw::selectAward(std::size_t award)
{
    selected_ = award;
    border_->setPosition(ring_[award]->position());
}

void LuckyDraw::updateSelectedAward(float seconds)
{
    gathered_ += seconds;
    if (gathered_ < interval_ || ring_.empty())
        return;
    gathered_ = 0;
    selectAward((selected_ + 1) % ring_.size());
    if (isSlowingDown()) {
        interval_ += slowDown_;
        if (--stepsLeft_ > 0)
            return;
        // Stopped before the callback, so that over_ may start another draw; start() refuses while
        // the timer runs.
        timer_.stop();
        return over_(stop_.get());
    }
    const bool isFast = interval_ <= config_.minInterval;
    if (stop_ && (isFast || !config_.waitsForFullSpeed))
        beginDecelerate();
    else if (!isFast)
        interval_ -= config_.speedUp;
}

// The border comes to rest on the award just when it is as slow as at the start.
void LuckyDraw::beginDecelerate()
{
    const auto stop = std::ranges::find(ring_, stop_);
    if (!ENGINE_CHECK(stop != ring_.end()))
        return;
    stepsLeft_ = getStepsBetweenAwards(selected_, static_cast<std::size_t>(stop - ring_.begin()))
        + config_.extraTurns * static_cast<unsigned>(ring_.size());
    if (stepsLeft_ == 0)
        return; // it is there already, and takes another turn
    // From an interval of 0 with 4 steps left and a start interval of 0.2, each step adds 0.05:
    // the waits are 0.05, 0.1, 0.15 and 0.2.
    slowDown_ = std::max(0.f, (config_.startInterval - interval_) / static_cast<float>(stepsLeft_));
    interval_ += slowDown_;
}

} // namespace UI

/*
 * Keeps a list of labels that share one duration and one timer. The numbers are added first;
 * startUpdate then sets the labels pulsing, and update moves the values in proportion to the time
 * passed. Every end goes through stopUpdate, which writes the exact last values and empties the
 * list, so each roll needs its numbers added anew.
 */
#include "game/GameLogic/motion/NumberUpdateManager.h"

#include "engine/actions/Action.h"
#include "game/base/Format.h"

namespace UI {

constexpr float pulseSeconds = 0.06f, pulseScale = 1.2f, pulseEase = 10;

// Labels may outlive this object, so a roll that is cut short still leaves them at rest with their
// last values.
NumberUpdateManager::~NumberUpdateManager()
{
    if (rolling_.running())
        stopUpdate();
}

void NumberUpdateManager::addNumberConfig(const UpdateConfig& number)
{
    // Two entries for one label would overwrite each other in every frame.
    removeNumberConfig(number.control.get());
    numbers_.push_back(number);
}

void NumberUpdateManager::removeNumberConfig(const KsControllBase* control)
{
    std::erase_if(
        numbers_, [control](const UpdateConfig& number) { return number.control.get() == control; });
}

static void show(const UpdateConfig& number, long long value)
{
    if (number.control)
        number.control->setString(Base::format(number.format, value));
}

bool NumberUpdateManager::startUpdate(float seconds, engine::Callback<> ended)
{
    // Returns before anything changes, so the numbers stay in the list for a later start.
    if (seconds <= 0)
        return false;
    duration_ = seconds;
    passed_ = 0;
    ended_ = std::move(ended);
    const auto pulse = engine::repeatForever(
        engine::sequence({ engine::easeOut(engine::scaleTo(pulseSeconds, pulseScale), pulseEase),
            engine::easeIn(engine::scaleTo(pulseSeconds, 1), pulseEase) }));
    for (const UpdateConfig& number : numbers_)
        if (number.control) {
            number.control->stopActions();
            number.control->run(pulse);
        }
    rolling_.everyFrame([this](float step) { update(step); });
    return true;
}

void NumberUpdateManager::update(float seconds)
{
    passed_ += seconds;
    if (passed_ >= duration_) {
        // Comes before the callback, which may therefore add new numbers and start the next roll.
        stopUpdate();
        return ended_();
    }
    for (const UpdateConfig& number : numbers_) {
        const double way = static_cast<double>(number.to - number.from);
        // From 100 to 200, half of the time gives 150; a falling number works the same way with a
        // negative way.
        show(number, number.from + static_cast<long long>(way * passed_ / duration_));
    }
}

void NumberUpdateManager::stopUpdate()
{
    rolling_.stop();
    for (const UpdateConfig& number : std::exchange(numbers_, {}))
        if (number.control) {
            number.control->stopActions();
            number.control->setScale(1);
            number.control->setVisible(number.to != 0 || number.showsZero);
            show(number, number.to);
        }
}

} // namespace UI

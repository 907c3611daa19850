/*
 * Shows a number on digit wheels that hang in a frame under consecutive tags, units first. The
 * wheels are looked up by tag at every change, so no list of them is kept here.
 */
#include "game/GameLogic/motion/RollingNumber.h"

#include "game/GameLogic/motion/DynamicNumber.h"

namespace UI {

constexpr int firstTag = 100, wheelZ = 100, base = 10;

void RollingNumber::build(KsImageControll* frame, std::span<const Id<KsImageControll>> strips)
{
    frame_ = frame;
    for (int i = 0; frame && i < static_cast<int>(strips.size()); ++i) {
        if (frame->child(firstTag + i))
            continue; // the screen was hidden, and comes back
        const auto place = static_cast<unsigned char>(static_cast<int>(strips.size()) - i);
        if (const auto wheel = DynamicNumber::create(frame->getImageById(strips[i]), place))
            frame->add(wheel, wheelZ, firstTag + i);
    }
}

template <class Set> static void forDigits(const KsImageControll* frame, int number, Set set)
{
    // 1234 gives 4, 3, 2 and 1 to the tags 100 to 103. The walk ends at the first tag without a
    // wheel, so spare wheels get 0 and further digits are dropped.
    for (int tag = firstTag; frame; ++tag, number /= base) {
        auto* wheel = frame->child<DynamicNumber>(tag);
        if (!wheel)
            return;
        set(*wheel, static_cast<unsigned char>(number % base));
    }
}

void RollingNumber::setNumber(int number)
{
    forDigits(
        frame_.get(), number, [](DynamicNumber& wheel, unsigned char digit) { wheel.SetInitNumber(digit); });
}

void RollingNumber::rollTo(int number)
{
    forDigits(
        frame_.get(), number, [](DynamicNumber& wheel, unsigned char digit) { wheel.SetNumber(digit); });
}

} // namespace UI

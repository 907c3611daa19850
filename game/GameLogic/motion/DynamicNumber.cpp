/*
 * Puts a clipping window of one cell where the strip stood and makes the strip its child. Showing
 * a digit then means moving the strip up by that many cells, either at once or as a roll.
 */
#include "game/GameLogic/motion/DynamicNumber.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace UI {

constexpr float cells = 10, rollSeconds = 0.35f, lift = 5;

engine::RefPtr<DynamicNumber> DynamicNumber::create(KsImageControll* strip, unsigned char place)
{
    auto wheel = engine::make<DynamicNumber>();
    return wheel->initWithImg(strip, place) ? wheel : nullptr;
}

bool DynamicNumber::initWithImg(KsImageControll* strip, unsigned char)
{
    if (!ENGINE_CHECK(strip))
        return false;
    const engine::Size whole = strip->getContentSize();
    setSize({ whole.width, whole.height / cells });
    setClips(true);
    // The strip's middle when its top cell fills the window: a strip 300 high has cells of 30, so
    // y is 30 - 150 = -120.
    start_ = { whole.width / 2, size().height - whole.height / 2 };
    setPosition(strip->position() - start_);
    strip_ = strip;
    // Holds the strip while it has no parent, because strip_ is only a weak pointer.
    const engine::RefPtr<KsImageControll> kept = strip;
    strip->detach();
    add(kept);
    strip->setCtrlIsVisible(true);
    resetImgPos();
    return true;
}

engine::Point DynamicNumber::placeOf(int digit) const
{
    return start_ + engine::Point{ 0, static_cast<float>(digit) * size().height };
}

void DynamicNumber::SetInitNumber(unsigned char digit)
{
    digit_ = std::min<int>(digit, highest);
    if (!strip_)
        return;
    strip_->stopCtrlAllActions();
    strip_->setCtrlPosition(placeOf(digit_));
}

void DynamicNumber::SetNumber(unsigned char digit, int)
{
    if (std::min<int>(digit, highest) == digit_ || !strip_)
        return;
    digit_ = std::min<int>(digit, highest);
    // Having arrived at 9, the strip jumps to a little below the place of 0, so that the roll
    // still goes upwards. With cells of 30 it starts 30 / 2 - 5 = 10 below.
    if (strip_->getCtrlPosition().y >= placeOf(highest).y)
        strip_->setCtrlPosition(start_ - engine::Point{ 0, size().height / 2 - lift });
    strip_->runCtrlAction(engine::moveTo(rollSeconds, placeOf(digit_)));
}

} // namespace UI

#pragma once

#include "game/GameLogic/motion/DynamicNumber.h"

namespace UI {

// A wheel of the slot machine: it turns for some seconds before it stops at a digit. At rest it shows 9.
class LotteryNumber : public DynamicNumber {
public:
    // Null without a strip.
    static engine::RefPtr<LotteryNumber> create(KsImageControll* strip, unsigned char place);

    void SetNumber(unsigned char digit, int seconds, engine::Callback<> stopped = {});
    void resetImgPos() { SetInitNumber(highest); }
};

} // namespace UI

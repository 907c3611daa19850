#pragma once

#include "engine/draw/Node.h"
#include "game/UIManager/KsImageControll.h"

namespace UI {

// One wheel of a mechanical counter: a window onto a strip of ten digits, 0 on top, which rolls from digit to
// digit. It takes the place of the strip's upper cell in the strip's parent.
class DynamicNumber : public engine::Node {
public:
    // Null without a strip.
    static engine::RefPtr<DynamicNumber> create(KsImageControll* strip, unsigned char place);
    bool initWithImg(KsImageControll* strip, unsigned char place);

    // At once. More than 9 shows as 9.
    void SetInitNumber(unsigned char digit);
    // Rolls there; from 9 the strip comes up from below.
    void SetNumber(unsigned char digit, int = 0);
    void resetImgPos() { SetInitNumber(0); }

protected:
    static constexpr int highest = 9;

    // Where the strip stands when the window shows the digit.
    engine::Point placeOf(int digit) const;
    KsImageControll* strip() const { return strip_.get(); }

private:
    engine::WeakPtr<KsImageControll> strip_;
    engine::Point start_;
    int digit_ = 0;
};

} // namespace UI

#pragma once

#include "game/UIManager/KsImageControll.h"

#include <span>

namespace UI {

// A counter made of wheels. Of a number that has more digits only the lowest ones show.
//
//     gold_.build(getImageById(GoldPoll::Frame), GoldPoll::Digit);
//     gold_.rollTo(1234);
class RollingNumber {
public:
    // The frame, and the strips of digits in it, the one for the units first.
    void build(KsImageControll* frame, std::span<const Id<KsImageControll>> strips);

    void setNumber(int number); // at once
    void rollTo(int number);

private:
    engine::WeakPtr<KsImageControll> frame_;
};

} // namespace UI

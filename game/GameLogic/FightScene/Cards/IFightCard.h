#pragma once

#include "engine/base/Object.h"

namespace UI {

// How a place on the battlefield is dressed.
enum CardShowType {
    ShowToOrder = 0, // between the waves: who has fallen stands there as a ghost
    ShowWalking = 1, // without its hit points
    ShowFighting = 2,
    ShowPhantom = 3, // behind the fog
};

class IFightCard : public engine::Object {
public:
    virtual void showCardInfo(CardShowType type) = 0;
    virtual void hideCardInfo() = 0;
    virtual bool isCardActive() const = 0;
    virtual bool isMyCard() const = 0;
    virtual void toNormalZOrder() = 0;
    virtual void toHigherZOrder() = 0;
};

} // namespace UI

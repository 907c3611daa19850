#pragma once

#include "game/base/Argument.h"

namespace UI {

// The buttons of a box, to be added up for what it shows; the answer is the one that was pressed.
enum BoxButton : unsigned {
    BoxOk = 1,
    BoxCancel = 2,
    BoxYes = 4,
    BoxClose = 8,
    BoxContinue = 16,
    BoxGoto = 32,
    BoxGotoDungeon = 64,
};

// The answer of a box.
class NotifyData : public engine::Object {
public:
    NotifyData(unsigned msgId, unsigned short button, Base::Argument param1, Base::Argument param2)
        : msgId(msgId)
        , button(button)
        , param1(std::move(param1))
        , param2(std::move(param2))
    {
    }

    const unsigned msgId; // which question was answered
    const unsigned short button;
    const engine::RefPtr<engine::Object> param1, param2;
};

// Who asked, and hears the answer.
class NotifyNodeDelegate {
public:
    virtual ~NotifyNodeDelegate() = default;
    virtual void notifyBoxShow(unsigned short /*msgId*/, bool /*shown*/) { }
    virtual void notifyBoxMsg(NotifyData* data) = 0;
};

} // namespace UI

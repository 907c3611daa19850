#pragma once

#include "game/GameLogic/messages/MessageStrip.h"

namespace UI {

// Both run the messages that wait in the system handler, one after the other, and show what they lie in only
// meanwhile. Whoever keeps one calls showNext when a new message has arrived.

// The server's messages.
class SystemMsgStrip : public MessageStrip {
public:
    explicit SystemMsgStrip(KsLabelControll& model) { build(model, { 0.5f, 3, 16 }); }
    void showNext();

private:
    bool isShowing_ = false;
};

// What players say to everybody. While others wait, a message makes room as soon as it was seen.
class SpeakerMsgStrip : public MessageStrip {
public:
    explicit SpeakerMsgStrip(KsLabelControll& model) { build(model, { 0.2f, 2, 90 }); }
    void showNext();
    bool isShowing() const { return isShowing_; }

private:
    void run();
    void onEntered();
    void drop();

    bool isShowing_ = false, isEntering_ = false;
};

} // namespace UI

#pragma once

#include "game/UILayer/ModelLayerBase.h"
#include "game/base/Screens.h"

#include <span>

namespace UI {

// Base of the boxes: shows a question and tells the one who asked which button was pressed. He may be gone by
// then; the box closes all the same.
class NotificationBase : public ModelLayerBase {
public:
    void ask(const Question& question);
    // It tells why the player is out of the game.
    bool isAskedByNetwork() const;
    // It asks whether to try again over this connection.
    bool isAboutConnection(unsigned connection) const;
    // Without an answer.
    void hideNotifyBox();
    // Ends the box by itself; below 0 never.
    void setAutoHideTime(float seconds);

protected:
    struct Answer {
        ControlId button;
        unsigned short answer;
    };
    static constexpr unsigned short noAnswer = 0;

    // `beside` is what a touch beside the buttons answers.
    NotificationBase(ControlId content, std::span<const Answer> answers, unsigned short beside);

    // Opens the box: it grows, then what lies behind it darkens.
    void growIn(int backdropOpacity);
    void answer(unsigned short button);
    unsigned msgId() const { return question_.msgId; }

    // What a kind of box makes of the question.
    virtual void onNotificationInit(const Question&) { }
    virtual void onAnswered(unsigned short /*button*/) { }

    void onButtonClicked(ControlId id, const char*, int) override;
    bool onTouchBegin(engine::Point) override;

private:
    const ControlId content_;
    const std::span<const Answer> answers_;
    const unsigned short beside_;
    Question question_;
    engine::WeakPtr<NotifyNodeDelegate> asker_;
    engine::Timer hiding_{ *this };
};

} // namespace UI

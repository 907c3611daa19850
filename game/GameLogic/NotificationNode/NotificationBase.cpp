/*
 * Carries a question from the one who asks to the button that answers it. ask stores the question,
 * shows the buttons it wants and tells the asker that the box is open; a button or a touch beside
 * them leads to answer, which reports and then closes the box. hideNotifyBox closes without an
 * answer, but still tells the asker that the box is gone.
 */
#include "game/GameLogic/NotificationNode/NotificationBase.h"

#include "engine/actions/Action.h"
#include "game/NetManager/Network.h"

#include <algorithm>

namespace UI {

constexpr float growSeconds = 0.8f, darkenSeconds = 0.3f;

NotificationBase::NotificationBase(ControlId content, std::span<const Answer> answers, unsigned short beside)
    : content_(content)
    , answers_(answers)
    , beside_(beside)
{
    setLayerType(LayerType::Box);
}

void NotificationBase::ask(const Question& question)
{
    question_ = question;
    // From here on the asker is held weakly and the stored question no longer refers to him.
    asker_ = std::exchange(question_.delegate, nullptr);
    setLabelString(content_, question.content);
    for (const Answer& answer : answers_)
        showCtrlById(answer.button, question.buttons & answer.answer);
    // Comes after the buttons are set, so that a derived box can still change them, and before the
    // asker hears of the box.
    onNotificationInit(question);
    if (const engine::RefPtr<NotifyNodeDelegate> asker = asker_.get())
        asker->notifyBoxShow(static_cast<unsigned short>(question.msgId), true);
}

bool NotificationBase::isAskedByNetwork() const
{
    return dynamic_cast<const NET::Network*>(asker_.get());
}

bool NotificationBase::isAboutConnection(unsigned connection) const
{
    // Who asked is tested first, because param1 holds a connection just in questions of the
    // network.
    return isAskedByNetwork() && static_cast<unsigned>(engine::intOf(question_.param1.get())) == connection;
}

void NotificationBase::answer(unsigned short button)
{
    // Whoever is called below may close the box; this reference keeps it alive until the end.
    const engine::RefPtr<NotificationBase> self = this;
    if (const engine::RefPtr<NotifyNodeDelegate> asker = asker_.get()) {
        const auto data =
            engine::make<NotifyData>(question_.msgId, button, question_.param1, question_.param2);
        asker->notifyBoxMsg(data.get());
    }
    question_.answered(button);
    onAnswered(button);
    hideNotifyBox();
}

void NotificationBase::hideNotifyBox()
{
    // hideLayer may drop the last other reference, while asker_ and question_ are still needed
    // after it.
    const engine::RefPtr<NotificationBase> self = this;
    hideLayer();
    if (const engine::RefPtr<NotifyNodeDelegate> asker = asker_.get())
        asker->notifyBoxShow(static_cast<unsigned short>(question_.msgId), false);
}

void NotificationBase::setAutoHideTime(float seconds)
{
    // A negative time also stops a countdown that is already running.
    if (seconds < 0)
        return hiding_.stop();
    hiding_.once(seconds, { this, [this](float) { hideNotifyBox(); } });
}

void NotificationBase::growIn(int backdropOpacity)
{
    // Starts from nothing and is complete after 0.8 + 0.3 = 1.1 seconds.
    setBackColor({ 0, 0, 0 }, 0);
    setScale(0);
    run(engine::sequence(
        { engine::popOut(engine::scaleTo(growSeconds, 1)), engine::fadeTo(darkenSeconds, backdropOpacity) }));
}

void NotificationBase::onButtonClicked(ControlId id, const char*, int)
{
    const auto found = std::ranges::find(answers_, id, &Answer::button);
    if (found != answers_.end())
        answer(found->answer);
}

bool NotificationBase::onTouchBegin(engine::Point inLayer)
{
    // A disabled button lets the touch through.
    const auto isTouched = [&](const Answer& answer) {
        const KsControllBase* button = getControllById(answer.button);
        return button && button->getCtrlIsVisibleEx() && button->isControlInTouch(toStage(inLayer));
    };
    // A hidden button counts as beside. A box made with noAnswer ignores such touches, yet true is
    // returned for them as well.
    if (beside_ != noAnswer && std::ranges::none_of(answers_, isTouched))
        answer(beside_);
    return true;
}

} // namespace UI

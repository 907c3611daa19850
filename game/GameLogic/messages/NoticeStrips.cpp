/*
 * Feeds two strips from the queues of the system handler. A message stays first in its queue while
 * it is shown and is popped when it has left or is dropped, so a queue's count includes the one on
 * screen. The system strip lets each message run to its end; the speaker strip cuts one short,
 * once it has entered, if another waits.
 */
#include "game/GameLogic/messages/NoticeStrips.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/base/ColorText.h"
#include "names/texts/System.h"

namespace UI {

static DB::ISystemInfoHandler& messages()
{
    return *DB::handler<DB::ISystemInfoHandler>();
}

static engine::Color colorOfKind(unsigned kind)
{
    static constexpr engine::Color colors[] = { { 0, 0, 0 }, { 255, 0, 0 }, { 0, 255, 0 },
        { 255, 255, 255 } };
    // An unknown kind is written in black.
    return kind < std::size(colors) ? colors[kind] : colors[0];
}

void SystemMsgStrip::showNext()
{
    const DB::sysMsg* message = messages().GetFirstSystemMsg();
    parent()->setVisible(message);
    // While a message runs, a new one just stays in the queue; the callback below gets to it.
    if (isShowing_ || !message)
        return;
    isShowing_ = true;
    show({ DB::text(Texts::SystemPrefix) + message->text, colorOfKind(message->color) }, {},
        { this, [this] {
             // The order matters: without the pop the same message would come again, and with the
             // flag still set showNext would return at once.
             messages().popSystemMsg();
             isShowing_ = false;
             showNext();
         } });
}

// "[color:#RRGGBB]{name}[color]:what he says", or what he says alone.
static MessageStrip::Message spokenMessage(const DB::sysMsg& message)
{
    static const std::string begin = "[color:#", afterName = "[color]:";
    constexpr std::size_t digits = 6;
    MessageStrip::Message result{ message.text, colorOfKind(message.color), "", { 255, 255, 225 } };
    // "[color:#FF0000]{Ann}[color]:hi" is cut before the second "[color]:": the text becomes "hi",
    // the colour is read from "FF0000" and the name is "Ann". Without that mark the whole message
    // is the text.
    const std::size_t end = message.text.find(afterName);
    if (end == std::string::npos)
        return result;
    const std::string speaker = message.text.substr(0, end);
    result.text = message.text.substr(end + afterName.size());
    if (const std::size_t at = speaker.find(begin); at != std::string::npos)
        result.nameColor = Base::stringToColor3B(speaker.substr(at + begin.size(), digits).c_str());
    // The last brace is taken, so a name may contain one itself. Empty braces leave the name
    // empty, and the strip then leaves out the colon as well.
    const std::size_t open = speaker.find("]{"), close = speaker.rfind('}');
    if (open != std::string::npos && close != std::string::npos && close > open + 2)
        result.name = speaker.substr(open + 2, close - open - 2);
    return result;
}

void SpeakerMsgStrip::showNext()
{
    // Nothing interrupts the entering; onEntered looks at the queue again afterwards.
    if (isEntering_)
        return;
    // One message in the queue is the one on screen, so another waits from a count of 2 on.
    if (isShowing_ && messages().GetSpeakerMsgCount() > 1)
        return drop();
    if (!isShowing_)
        run();
}

void SpeakerMsgStrip::run()
{
    const DB::sysMsg* message = messages().GetFirstSpeakerMsg();
    parent()->setVisible(message);
    // With an empty queue both flags fall, and the next call of showNext can start afresh.
    isShowing_ = isEntering_ = message;
    if (message)
        show(
            spokenMessage(*message), { this, &SpeakerMsgStrip::onEntered }, { this, &SpeakerMsgStrip::drop });
    else
        clear();
}

void SpeakerMsgStrip::onEntered()
{
    isEntering_ = false;
    // With another one waiting, the message goes without its rest.
    if (messages().GetSpeakerMsgCount() > 1)
        drop();
}

void SpeakerMsgStrip::drop()
{
    // The pop comes first, because run shows whatever is then at the front.
    messages().popSpeakerMsg();
    run();
}

} // namespace UI

/*
 * Shows the front message of two queues, system and speaker, and opens the speaker input from the
 * button. A message stays in its queue while it is on display and is popped when its time is over
 * or, for speech, when another waits behind it; then the next one is fetched. isShowing_ and
 * isEntering_ keep a new arrival from restarting a strip that is busy.
 */
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/common/ClientSprite.h"
#include "game/GameLogic/common/MessageStrip.h"
#include "game/UILayer/Screen.h"
#include "names/FightSystemMsg.h"
#include "names/Tables.h"
#include "names/Texts.h"

#include <cstdlib>

namespace UI {

static engine::Color getFightSystemMsgColor(unsigned kind)
{
    static constexpr engine::Color colors[] = { { 0, 0, 0 }, { 255, 0, 0 }, { 0, 255, 0 },
        { 255, 255, 255 } };
    // Kinds 0 to 3 pick from the table; 4 and above give black instead of reading past its end.
    return kind < std::size(colors) ? colors[kind] : engine::Color{ 0, 0, 0 };
}

// "[color:#RRGGBB]{name}[color]:what he says"
static MessageStrip::Message spokenMessage(const DB::sysMsg& message)
{
    // Example: "[color:#FF8000]{Hero}[color]:hi" has afterName at 21, so the text starts at 29 and
    // is "hi". The colour becomes 255, 128, 0, and the name runs from 16 up to the brace at 20.
    static const std::string begin = "[color:#", afterName = "[color]:";
    MessageStrip::Message result{ "", getFightSystemMsgColor(message.color), "", { 255, 255, 225 } };
    const std::size_t end = message.text.find(afterName);
    // Without the marker behind the name, name and text both stay empty.
    if (end == std::string::npos)
        return result;
    const std::string speaker = message.text.substr(0, end);
    result.text = message.text.substr(end + afterName.size());
    if (const std::size_t at = speaker.find(begin); at != std::string::npos) {
        // strtoul stops at the first character that is not a hex digit, and substr hands it six at
        // most, so rgb fits in 24 bits.
        const auto rgb = std::strtoul(speaker.substr(at + begin.size(), 6).c_str(), nullptr, 16);
        result.nameColor = { static_cast<std::uint8_t>(rgb >> 16), static_cast<std::uint8_t>(rgb >> 8),
            static_cast<std::uint8_t>(rgb) };
    }
    const std::size_t open = speaker.find("]{"), close = speaker.rfind('}');
    // Needs at least one character between the braces. With "{}" close equals open + 2 and the
    // name stays empty; the test also keeps the unsigned length from wrapping.
    if (open != std::string::npos && close != std::string::npos && close > open + 2)
        result.name = speaker.substr(open + 2, close - open - 2);
    return result;
}

// The server's and the players' messages over a fight, and the horn to answer them.
class FightSystemMsgLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        system_ = MessageStrip::create(*getLabelById(FightSystemMsg::Message), { 0.5f, 3, 16 });
        speaker_ = MessageStrip::create(*getLabelById(FightSystemMsg::Speech), { 0.2f, 2, 90 });
        getButtonById(FightSystemMsg::Speak)->registerPriority(-40);
        showNextSystemMsg();
        showNextSpeakerMsg();
    }

    void showNextSystemMsg()
    {
        const DB::sysMsg* message = messages_->GetFirstSystemMsg();
        // This comes before the early return, so the strip is hidden as soon as the queue is
        // empty, also when called from the end of the last message.
        showCtrlById(FightSystemMsg::Strip, message);
        // A notification during a running message changes nothing; the callback below fetches the
        // newcomer when its turn comes.
        if (isShowing_ || !message)
            return;
        isShowing_ = true;
        system_->show(
            { DB::text(Texts::SystemPrefix) + message->text, getFightSystemMsgColor(message->color) }, {},
            { this, [this] {
                 // Pop first, then drop the flag, then fetch: without the pop the same message
                 // would come up again, and with the flag still set the call would return at once.
                 messages_->popSystemMsg();
                 isShowing_ = false;
                 showNextSystemMsg();
             } });
    }

    // While others wait, a message makes room as soon as it was seen.
    void showNextSpeakerMsg()
    {
        // A speech that is still entering is left alone. Its entered callback checks the queue
        // afterwards, so nothing that arrived meanwhile is lost.
        if (isEntering_)
            return;
        const DB::sysMsg* message = messages_->GetFirstSpeakerMsg();
        showCtrlById(FightSystemMsg::SpeechStrip, message);
        showCtrlById(FightSystemMsg::Speak, message);
        if (!message)
            return speaker_->clear();
        isEntering_ = true;
        playClientSprite(*getControllById(FightSystemMsg::Horn), "LoadSpeak", {}, 0, 10);
        speaker_->show(spokenMessage(*message),
            { this,
                [this] {
                    // The message on display still counts as queued, so a count of 2 means that
                    // one other is waiting.
                    isEntering_ = false;
                    if (messages_->GetSpeakerMsgCount() > 1)
                        dropSpeakerMsg();
                } },
            { this, &FightSystemMsgLayer::dropSpeakerMsg });
    }

    // Pops the speech on display and shows its successor, or clears the strip if there is none.
    // isEntering_ must be false here, or the pop would happen without the strip changing.
    void dropSpeakerMsg()
    {
        messages_->popSpeakerMsg();
        showNextSpeakerMsg();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        static constexpr unsigned neededLevel = 10, horn = 22;
        if (id != FightSystemMsg::Speak)
            return;
        const DB::PlayerInfo& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
        if (player.getLevel() < neededLevel)
            return screens().showMovingText(DB::text(Texts::SpeakNeedLevel, neededLevel));
        const auto price = std::atoi(ResourceConsumeDataBase::find(horn, 1).amount());
        // Gold is compared only when getLabaCount() is 0. Nothing is taken from the player here;
        // this only decides whether the input opens.
        if (player.getLabaCount() == 0 && static_cast<int>(player.getGold()) < price)
            return screens().showMovingText(DB::text(Texts::GoldNotEnough));
        screens().showSpeakerInputLayer();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::SystemMsgArrived)
            showNextSystemMsg();
        // The count includes the newcomer. At 1 it is alone and is shown directly; above 1 the
        // front message has already entered and gives way to the next.
        if (msg->id == DB::SpeakerMsgArrived && !isEntering_)
            messages_->GetSpeakerMsgCount() > 1 ? dropSpeakerMsg() : showNextSpeakerMsg();
        return false;
    }

    DB::ISystemInfoHandler* messages_ = DB::handler<DB::ISystemInfoHandler>();
    engine::RefPtr<MessageStrip> system_, speaker_;
    bool isShowing_ = false, isEntering_ = false;
};
REGISTER_LAYER("FightSystemMsg", FightSystemMsgLayer)

} // namespace UI

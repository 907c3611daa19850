/*
 * Lets the player type a short text and send it to everybody. onInstall shows the cost and puts a
 * text field into its place in the layout, fieldChanged counts down the characters left, and send
 * checks the text before it hands it to the chat and system handlers. The answer comes back as a
 * notification, which either hides the layer or names the error.
 */
#include "names/LoudSpeaker.h"
#include "engine/text/Utf8.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UIManager/CursorTextField.h"
#include "game/UIManager/KsImageControll.h"
#include "game/base/Screens.h"
#include "names/texts/Characters.h"
#include "names/texts/Speak.h"
#include "names/texts/Type.h"

namespace UI {

constexpr int longest = 30; // characters

namespace {

// Takes a message to everybody, for gold or a horn. It stays open until the server has taken the message.
class SpeakerInputLayer : public ModelLayerBase, public engine::TextFieldListener {
public:
    SpeakerInputLayer() { setLayerType(LayerType::Speaker); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id != DB::SpeakerMsgAnswered || !msg->obj1)
            return false;
        // The code is read as 16 bits. Any but 0 is an error: its text is shown and the layer
        // stays, so that the player can send again without typing anew.
        const auto code = static_cast<unsigned short>(engine::intOf(msg->obj1.get()));
        if (code != 0) {
            screens().showMovingText(DB::getServerReturnString(code));
            return true;
        }
        hideLayer();
        return false;
    }

private:
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        const unsigned horns = DB::player().getLabaCount();
        // Horns are used up before gold: with at least one the label tells how many there are,
        // with none it shows the price beside its mark.
        showCtrlById(LoudSpeaker::PriceMark, horns == 0);
        setLabelString(
            LoudSpeaker::Price, horns > 0 ? DB::text(Texts::SpeakHorns, horns) : std::to_string(price()));
        setLabelString(LoudSpeaker::Left, DB::text(Texts::CharactersLeft, longest));
        KsImageControll* place = getImageById(LoudSpeaker::Field);
        // Without its place in the layout there is no field, and send then does nothing.
        if (!place)
            return;
        field_ = engine::make<CursorTextField>(DB::text(Texts::TypeHere), place->touchRect().size());
        field_->setMaximumLength(longest);
        field_->setListener(this);
        place->add(field_, 1);
    }

    void fieldChanged(engine::TextField& field) override
    {
        // Counts characters, not bytes: "für" takes 4 bytes but leaves 27 of the 30.
        const int length = engine::utf8::length(field.text());
        setLabelString(LoudSpeaker::Left, DB::text(Texts::CharactersLeft, std::max(longest - length, 0)));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == LoudSpeaker::Send)
            send();
    }

    void send()
    {
        // The field is tested first because the check reads its text.
        if (!field_ || !checkSpeakerMgBeforeSend())
            return;
        DB::SendWorldMsgData message;
        message.content = field_->text();
        // The message has 16 signed bits for the price, which must therefore not exceed 32767.
        message.money = static_cast<std::int16_t>(price());
        chat_->requestWordMsg(&message);
        DB::handler<DB::ISystemInfoHandler>()->requestSendSpeakerMsg(message.content.c_str());
    }

    bool checkSpeakerMgBeforeSend() const
    {
        if (!field_->text().empty())
            return maySpeakToAll();
        screens().showMovingText(DB::text(Texts::SpeakEmpty));
        return false;
    }

    static unsigned price() { return priceOf(Price::Loudspeaker, 1); }

    DB::IChatHandler* chat_ = DB::handler<DB::IChatHandler>();
    engine::RefPtr<CursorTextField> field_;
};

} // namespace

REGISTER_LAYER("LoudSpeaker", SpeakerInputLayer)

} // namespace UI

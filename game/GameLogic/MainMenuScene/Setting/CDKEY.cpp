#include "names/CDKEY.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Gift.h"

namespace UI {

constexpr std::size_t codeLength = 12;

namespace {

// Exchanges a gift code. What it brings opens above, and ends this screen when it was seen.
class ExChangeCdkLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setBackColor({ 0, 0, 0 }, 30);
    }

    // The keyboard closes with the screen.
    void onUnInstall() override { enableCtrlById(CDKEY::Code, false); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == CDKEY::Exchange)
            exchange(getEditBoxById(CDKEY::Code)->getContent());
    }

    void exchange(const std::string& code)
    {
        if (code.size() != codeLength)
            return screens().showMovingText(DB::text(Texts::GiftCodeBad));
        if (!hasRoomInBags())
            return;
        DB::handler<DB::ISystemInfoHandler>()->requestExChangeCdkey(code.c_str());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == GainClosed)
            destroyMyself();
        return false;
    }
};

} // namespace

REGISTER_LAYER("CDKEY", ExChangeCdkLayer)

} // namespace UI

/*
 * Connects the game's channel interface with XKSDKHelper, which does the work for login, payments
 * and server answers. The object registers itself while the program starts, before anyone asks for
 * a channel by hand.
 */
#include "game/ThirdSDKAndroid/ThirdSDKManager.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/Network.h"
#include "game/ThirdSDKAndroid/XKSDKHelper.h"
#include "game/base/Screens.h"
#include "names/texts/Login.h"

namespace android {

ThirdSDKManager* ThirdSDKManager::getInstance()
{
    // Built on first use, so it is ready for the initialiser below whatever order the static
    // objects of other sources have.
    static ThirdSDKManager instance;
    return &instance;
}

void ThirdSDKManager::Login()
{
    XKSDKHelper::getInstance()->login();
}

bool ThirdSDKManager::isNeedSDKLogin()
{
    return lorimNativeInterface().logsPlayersIn();
}

void ThirdSDKManager::validateLogin()
{
    XKSDKHelper::getInstance()->validateLogin();
}

void ThirdSDKManager::onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data)
{
    // Answers that come before `initSDK` are dropped.
    if (initialised_)
        XKSDKHelper::getInstance()->onReceiveNetMsg(route, code, data);
}

void ThirdSDKManager::openSDKPay(int kind, int index, int count)
{
    XKSDKHelper::getInstance()->openSDKPay(kind, index, count);
}

// The channel has no page for it. What a player looks for there is the way to another account.
void ThirdSDKManager::openUserCenter()
{
    UI::screens().ShowMessageBox({ .content = DB::text(Texts::LoginOtherAsk),
        .buttons = UI::BoxOk | UI::BoxCancel | UI::BoxClose,
        .answered = [](unsigned button) {
            // Cancel and close leave the connection as it is.
            if (button == UI::BoxOk)
                NET::network().onSvrRemoveGameConnection(0);
        } });
}

// Exists for its initialiser, which does the registering.
static const bool chosen = (Base::setChannelSDK(ThirdSDKManager::getInstance()), true);

} // namespace android

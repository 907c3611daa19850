/*
 * Binds the player's account to a name and password. Both are kept from the request until the
 * answer, because only a success may write them to the user's file.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ITiedAccountHandle.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/base/MyFileUtils.h"
#include "game/base/Screens.h"
#include "names/texts/Bind.h"

namespace DB {

class TiedAccountHandle : public ITiedAccountHandle {
public:
    void sendMessage(const std::string& account, const std::string& password) override;

private:
    void registerProtocalPair() override { on("varn.bindingAccount", &TiedAccountHandle::onSvrTiedAccount); }
    void reset() override { account_ = password_ = {}; }
    bool onSvrTiedAccount(unsigned code, Json::Value* answer);

    std::string account_, password_;
};

void TiedAccountHandle::sendMessage(const std::string& account, const std::string& password)
{
    account_ = account;
    password_ = password;
    request("varn.bindingAccount", { { "account", account }, { "password", password } });
}

bool TiedAccountHandle::onSvrTiedAccount(unsigned code, Json::Value*)
{
    // The answer does not repeat the two values, so the ones remembered by sendMessage are saved.
    // A failure leaves the file untouched, shows its own text and sends the same notification.
    if (code == 0) {
        MyFileUtils::saveUserDataToFile("username", account_);
        MyFileUtils::saveUserDataToFile("password", password_); // sealed in the file
    }
    UI::screens().showMovingText(text(code == 0 ? Texts::BindDone : Texts::BindFailed));
    notify(AccountBound);
    return true;
}

REGISTER_HANDLER(30, TiedAccountHandle)

} // namespace DB

/*
 * Creates the player's role and fetches suggested names for it. requestCreateRole sends the choice
 * together with the login data; when the answer brings a user id, the handler goes on by itself to
 * enter with it. A suggested name is kept for getCommendName, and a notification tells when it can
 * be read.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IRoleChooseHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/base/Platform.h"
#include "game/base/Screens.h"
#include "game/base/TextCut.h"
#include "names/texts/Error.h"
#include "names/texts/Role.h"

namespace DB {

static constexpr unsigned nameTaken = 13;

class RoleChooseHandler : public IRoleChooseHandler {
public:
    void requestRandRoleName() override { query("varn.recommendName"); }
    std::string getCommendName() const override { return suggestedName_; }
    void requestCreateRole(const CreatRloeInfo& role) override;

private:
    void registerProtocalPair() override;
    bool onSvrCreateRole(unsigned code, Json::Value* answer);
    bool onSvrGetRecommdendName(unsigned code, Json::Value* answer);

    std::string suggestedName_;
};

void RoleChooseHandler::registerProtocalPair()
{
    on("varn.createRole", &RoleChooseHandler::onSvrCreateRole);
    on("varn.recommendName", &RoleChooseHandler::onSvrGetRecommdendName);
}

void RoleChooseHandler::requestCreateRole(const CreatRloeInfo& role)
{
    auto* login = peer<ILoginHandler>();
    auto* system = peer<ISystemInfoHandler>();
    if (!login)
        return;
    // The name is cut to longestName here, whatever the caller passed. Without the system handler
    // the channel falls back to 1.
    request("varn.createRole",
        { { "pubId", login->getPubId() }, { "deviceId", Base::getDeviceId() }, { "cardId", role.cardId },
            { "token", login->getToken() },
            { "userName", Base::utf8_substr(role.name.c_str(), 0, longestName) }, { "gender", role.gender },
            { "channelId", system ? system->getPlatformChannelId() : 1 } });
}

bool RoleChooseHandler::onSvrCreateRole(unsigned code, Json::Value* answer)
{
    // Code 13 gets its own text, while another error shows its number. Neither goes on to enter.
    if (code != 0) {
        UI::screens().showMovingText(code == nameTaken
                ? text(Texts::RoleNameTaken)
                : Base::format("%s: %d", text(Texts::ErrorCode), code));
        return false;
    }
    // With a user id of 0 nothing more is sent, and the method still returns true.
    if (const auto userId = Fields(answer).get<unsigned>("userId"))
        request("varn.enter", { { "userId", userId } });
    return true;
}

bool RoleChooseHandler::onSvrGetRecommdendName(unsigned, Json::Value* answer)
{
    // Stored before the notification, so that listeners can already fetch it with
    // getCommendName().
    Fields(answer).read("recommendName", suggestedName_);
    notify(RoleNameSuggested);
    return true;
}

REGISTER_HANDLER(29, RoleChooseHandler)

} // namespace DB

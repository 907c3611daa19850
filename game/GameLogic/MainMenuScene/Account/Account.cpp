#include "names/Account.h"
#include "game/DBManager/interface/ITiedAccountHandle.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Binds the account of a guest to a name and a password. It closes with the server's answer.
class TiedAccountLayer : public ModelLayerBase {
    void onButtonClicked(ControlId id, const char*, int) override
    {
        auto* accounts = DB::handler<DB::ITiedAccountHandle>();
        if (id == Account::Bind && ENGINE_CHECK(accounts))
            accounts->sendMessage(textOf(Account::Name), textOf(Account::Password));
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::AccountBound)
            destroyMyself();
        return false;
    }

    std::string textOf(Id<KsEditBoxControll> id) const
    {
        const KsEditBoxControll* box = getEditBoxById(id);
        return box ? box->getContent() : std::string();
    }
};

} // namespace

REGISTER_LAYER("Account", TiedAccountLayer)

} // namespace UI

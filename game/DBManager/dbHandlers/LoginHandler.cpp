#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/dbHandlers/LoginProcess.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/NetManager/LoginAccess.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/base/EntryAt.h"
#include "game/base/MyFileUtils.h"
#include "game/base/Platform.h"
#include "game/base/Screens.h"
#include "game/base/ThirdSDK.h"
#include "names/texts/Account.h"
#include "names/texts/Login.h"
#include "names/texts/Server.h"

#include <algorithm>

namespace DB {

static constexpr int loginConnection = 1;

class LoginHandler : public ILoginHandler, public NET::LoginAccess {
public:
    void RequestLoginLogin(const char* userName, const char* password) override;
    void RequestEntryGameByUserName(const char* userName, const char* password) override;
    void requestEnterCheck(const char* userName, const char* password, int type) override;
    void requestRegister(const char* userName, const char* password) override;
    void requestRandomAccount() override { requestLogin("varn.randomAccount"); }
    void RequestServerlist() override;
    void RequestValidateLogin() override;
    bool onReconnectLogin() override;

    unsigned getGameServerCount() const override { return static_cast<unsigned>(order_.size()); }
    const gameserver* getGameServerByIndex(unsigned index) const override
    {
        return index < order_.size() ? getGameServerById(order_[index]) : nullptr;
    }
    const gameserver* getGameServerById(unsigned serverId) const override
    {
        const auto found = servers_.find(serverId);
        return found != servers_.end() ? &found->second : nullptr;
    }
    unsigned getRecentLoginServerCount() const override { return static_cast<unsigned>(recent_.size()); }
    const gameserver* getRecentLoginServerByIndex(unsigned index) const override
    {
        return index < recent_.size() ? getGameServerById(recent_[index]) : nullptr;
    }
    const gameserver* getCurSelectGameServer() const override { return getGameServerById(gameServer_); }
    void setCurSelectGameServer(unsigned serverId) override { gameServer_ = serverId; }
    void refreshGameServerLoginLog() override;
    std::vector<AccountInfo> getSavedAccounts() const override;

    void refreshLoginServerList() override { LoginProcess::getLoginServerInfoList(loginServers_); }
    const LoginServerInfo* getLoginServerInfoByIndex(unsigned index) override
    {
        if (loginServers_.empty())
            refreshLoginServerList();
        return Base::entryAt(loginServers_, index);
    }
    const LoginServerInfo* getCurSelectLoginServer() override
    {
        return getLoginServerInfoByIndex(loginServer_);
    }

    AccountInfo& getNewRandomAccount() override { return randomAccount_; }
    AccountInfo& getCurrentAcount() override { return account_; }
    void setCurrentLoginAccount(const char* name, const char* password) override;

    unsigned getPubId() const override { return pubId_; }
    void setPubId(unsigned id) override { pubId_ = id; }
    unsigned getUserId() override { return userId_; }
    void setUserId(unsigned id) override { userId_ = id; }
    std::string getToken() override { return token_; }
    void setToken(const std::string& token) override { token_ = token; }
    std::string getTokenId() const override { return tokenId_; }
    void setTokenId(const char* id) override { tokenId_ = id ? id : ""; }
    std::string getRoleName() const override { return roleName_; }
    std::vector<unsigned>& getCanChoseCardIds() override { return startCards_; }

    std::optional<NET::ServerAddress> loginServerAddress(unsigned index) override;
    std::optional<NET::ServerAddress> gameServerAddress() override;
    std::optional<unsigned> playerId() override;
    std::optional<Json::Value> loginProof() override;

private:
    void registerProtocalPair() override;
    void onExitGame() override { way_ = Way::None; } // the account and the choice of a server survive
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    bool onSvrLoginLogin(unsigned code, Json::Value* answer);
    bool onSvrEnterGame(unsigned code, Json::Value* answer);
    bool onSvrLogout(unsigned code, Json::Value*) { return code == 0; }
    bool onSvrDisconnect(unsigned code, Json::Value*) { return code == 0; }
    bool onSvrServerList(unsigned code, Json::Value* answer);
    bool onSvrRegister(unsigned code, Json::Value* answer);
    bool onSvrValidateLogin(unsigned code, Json::Value* answer);
    bool onSvrRandomAccount(unsigned code, Json::Value* answer);
    bool onSvrRemoveLogin(unsigned code, Json::Value* answer);
    bool onSvrEnterCheck(unsigned code, Json::Value* answer);

    int channelId() const;
    void loginWith(const AccountInfo& account, int option);
    bool fail(unsigned code);
    void findRecentServers();
    void chooseDefaultServer();
    bool isHeldBack(const Fields& answer);
    bool failToEnter(unsigned code);
    void endWay();
    void distribute(const Json::Value& answer);

    // How far the player is on the way into the game.
    enum class Way { None, Entering, CreatingRole };

    Way way_ = Way::None;
    std::string roleName_, token_, tokenId_;
    unsigned pubId_ = 0, userId_ = 0;
    std::vector<unsigned> startCards_;
    std::vector<LoginServerInfo> loginServers_;
    unsigned loginServer_ = 0;
    std::map<unsigned, gameserver> servers_;
    std::vector<unsigned> order_, recent_; // ids of game servers
    std::vector<ServerLoginLog> logins_; // newest first
    unsigned gameServer_ = 0; // 0 while none is chosen
    AccountInfo account_, randomAccount_;
};

void LoginHandler::registerProtocalPair()
{
    on("varn.login", &LoginHandler::onSvrLoginLogin);
    on("varn.enter", &LoginHandler::onSvrEnterGame);
    on("varn.logout", &LoginHandler::onSvrLogout);
    on("login.disconnect", &LoginHandler::onSvrDisconnect);
    on("varn.deviceIDLogin", &LoginHandler::onSvrLoginLogin);
    on("varn.serverList", &LoginHandler::onSvrServerList);
    on("varn.register", &LoginHandler::onSvrRegister);
    on("varn.validateLogin", &LoginHandler::onSvrValidateLogin);
    onSuccess("varn.Reconnection", PlayerAccepted);
    on("varn.randomAccount", &LoginHandler::onSvrRandomAccount);
    on("varn.removeLogin", &LoginHandler::onSvrRemoveLogin);
    on("varn.login_check", &LoginHandler::onSvrEnterCheck);
}

std::optional<NET::ServerAddress> LoginHandler::loginServerAddress(unsigned index)
{
    const LoginServerInfo* server = getLoginServerInfoByIndex(index);
    if (!server)
        return {};
    return NET::ServerAddress{ server->address, static_cast<unsigned short>(server->port) };
}

std::optional<NET::ServerAddress> LoginHandler::gameServerAddress()
{
    const gameserver* server = getCurSelectGameServer();
    if (!server)
        return {};
    return NET::ServerAddress{ server->address, static_cast<unsigned short>(server->port) };
}

std::optional<unsigned> LoginHandler::playerId()
{
    const unsigned id = selfId();
    return id != 0 ? std::optional(id) : std::nullopt;
}

std::optional<Json::Value> LoginHandler::loginProof()
{
    if (way_ == Way::None)
        return std::nullopt;
    Json::Value proof;
    proof["pubId"] = pubId_;
    proof["token"] = token_;
    proof["serverId"] = gameServer_;
    return proof;
}

int LoginHandler::channelId() const
{
    auto* system = peer<ISystemInfoHandler>();
    return system ? system->getPlatformChannelId() : 1;
}

// The server's text is shown here, so the answer counts as taken.
bool LoginHandler::fail(unsigned code)
{
    UI::screens().showMovingText(getServerReturnString(static_cast<unsigned short>(code)));
    notify(LoginFailed);
    return true;
}

// When the next login server cannot be reached either, the screen has to say so.
bool LoginHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (msg->id != NET::ConnectingFailed || engine::intOf(msg->obj1.get()) != loginConnection)
        return false;
    if (getLoginServerInfoByIndex(++loginServer_))
        NET::network().connectLoginServer(false, static_cast<unsigned short>(loginServer_));
    else {
        loginServer_ = 0;
        notify(NET::NoLoginServerAnswers);
    }
    return true;
}

bool LoginHandler::onReconnectLogin()
{
    loginServer_ = 0;
    NET::network().connectLoginServer(false, 0);
    return true;
}

// Accounts

void LoginHandler::loginWith(const AccountInfo& account, int option)
{
    account_ = account;
    way_ = Way::None;
    NET::network().connectLoginServer(true, 0);
    requestLogin("varn.login",
        { { "userName", account.name }, { "password", account.password }, { "option", option } });
}

void LoginHandler::RequestLoginLogin(const char* userName, const char* password)
{
    enum Option { Stored, Typed };

    if (userName && *userName)
        return loginWith({ userName, password ? password : "" }, Typed);
    if (!account_.name.empty() || !account_.password.empty())
        return loginWith(AccountInfo(account_), Stored);
    requestRandomAccount();
}

static bool isTyped(const char* userName, const char* password)
{
    if (userName && password && *userName)
        return true;
    UI::screens().showMovingText(text(Texts::LoginNameEmpty));
    return false;
}

void LoginHandler::RequestEntryGameByUserName(const char* userName, const char* password)
{
    if (isTyped(userName, password))
        RequestLoginLogin(userName, password);
}

void LoginHandler::requestEnterCheck(const char* userName, const char* password, int type)
{
    if (!isTyped(userName, password))
        return;
    NET::network().connectLoginServer(true, 0);
    requestLogin(
        "varn.login_check", { { "userName", userName }, { "password", password }, { "type", type } });
}

bool LoginHandler::onSvrEnterCheck(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    notify(AccountChecked, Fields(answer).get<int>("login_check"));
    return true;
}

void LoginHandler::requestRegister(const char* userName, const char* password)
{
    account_ = { userName ? userName : "", password ? password : "" };
    requestLogin("varn.register",
        { { "userName", account_.name }, { "password", account_.password },
            { "deviceId", Base::getDeviceId() }, { "userAgreement", true }, { "channelId", channelId() } });
}

bool LoginHandler::onSvrRegister(unsigned code, Json::Value*)
{
    // The offered account is nobody else's: a line that broke kept the news that it was registered.
    const bool isOffered =
        account_.name == randomAccount_.name && account_.password == randomAccount_.password;
    if (code != 0 && isOffered && !account_.name.empty()) {
        RequestLoginLogin(account_.name.c_str(), account_.password.c_str());
        return true;
    }
    if (code != 0)
        return fail(code);
    notify(AccountRegistered);
    return true;
}

bool LoginHandler::onSvrRandomAccount(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    if (const Fields fields(answer); !fields.has("option"))
        randomAccount_ = { fields.get<std::string>("account"), fields.get<std::string>("password") };
    notify(RandomAccountArrived);
    return true;
}

void LoginHandler::refreshGameServerLoginLog()
{
    LoginProcess::getServerLoginLogList(logins_);
    account_ = {};
    if (!logins_.empty()) {
        account_ = { logins_.front().userName, logins_.front().password };
        gameServer_ = static_cast<unsigned>(logins_.front().serverId);
    }
    findRecentServers();
}

std::vector<AccountInfo> LoginHandler::getSavedAccounts() const
{
    std::vector<AccountInfo> accounts;
    for (const ServerLoginLog& login : logins_)
        if (std::ranges::find(accounts, login.userName, &AccountInfo::name) == accounts.end())
            accounts.push_back({ login.userName, login.password });
    return accounts;
}

void LoginHandler::setCurrentLoginAccount(const char* name, const char* password)
{
    if (!name || !password)
        return;
    account_ = { name, password };
    findRecentServers();
    if (!recent_.empty() && !std::ranges::count(recent_, gameServer_))
        gameServer_ = recent_.front();
    chooseDefaultServer();
}

void LoginHandler::findRecentServers()
{
    recent_.clear();
    for (const ServerLoginLog& login : logins_)
        if (login.userName == account_.name)
            recent_.push_back(static_cast<unsigned>(login.serverId));
}

// Game servers

void LoginHandler::RequestServerlist()
{
    static constexpr int deviceType = 1;
    auto* system = peer<ISystemInfoHandler>();
    requestLogin("varn.serverList",
        { { "version", system ? system->getClientVersion() : "1.0.1" }, { "channelId", channelId() },
            { "deviceType", deviceType } });
}

static gameserver serverOf(const Fields& fields)
{
    gameserver server;
    fields.read("address", server.address).read("port", server.port).read("name", server.name);
    fields.read("serverId", server.serverId).read("state", server.state);
    return server;
}

bool LoginHandler::onSvrServerList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return fail(code);

    const Fields fields(answer);
    if (fields.has("serverList")) {
        servers_.clear();
        order_.clear();
    }
    for (const gameserver& server : Base::recordsOf(fields.list("serverList"), serverOf))
        if (static_cast<int>(server.serverId) > 0) {
            servers_[server.serverId] = server;
            order_.push_back(server.serverId);
        }
    chooseDefaultServer();

    if (Base::thirdSDK_isOpenInGameUpdate() && fields.get<int>("option") != 0)
        notify(UpdateOffered, fields.get<std::string>("downloadUrl"));
    if (account_.name.empty())
        requestRandomAccount();
    notify(GameServersArrived);
    return true;
}

// The server that was used last, else a new one, else a busy one.
void LoginHandler::chooseDefaultServer()
{
    if (servers_.empty())
        return;
    std::erase_if(recent_, [this](unsigned id) { return !servers_.contains(id); });
    if (servers_.contains(gameServer_))
        return;

    gameServer_ = servers_.begin()->first;
    for (const int wanted : { ServerNew, ServerHot })
        for (const auto& [id, server] : servers_)
            if (server.state == wanted) {
                gameServer_ = id;
                return;
            }
}

// Into the game

bool LoginHandler::onSvrLoginLogin(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return fail(code);
    LoginProcess::saveServerLoginLog(account_, gameServer_);
    const Fields fields(answer);
    if (!fields.has("pubId"))
        return true;
    pubId_ = fields.get<unsigned>("pubId");
    token_ = fields.get<std::string>("token");
    if (fields.get<int>("option") != 0)
        RequestValidateLogin();
    return true;
}

void LoginHandler::RequestValidateLogin()
{
    way_ = Way::Entering;
    NET::network().connectGameServer(false);
    request("varn.validateLogin", *loginProof());
}

bool LoginHandler::onSvrValidateLogin(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return failToEnter(code);
    const Fields fields(answer);
    if (fields.has("choseCardIds"))
        startCards_ = Base::valuesOf<unsigned>(fields.list("choseCardIds"));
    if (isHeldBack(fields))
        return false;
    notify(PlayerAccepted);
    if (!fields.has("pubId"))
        return true;

    pubId_ = fields.get<unsigned>("pubId");
    userId_ = fields.get<unsigned>("userId");
    if (fields.get<int>("state") != 0)
        request("varn.enter", { { "userId", userId_ } });
    else if (std::exchange(way_, Way::CreatingRole) != Way::CreatingRole)
        notify(RoleMissing); // else the connection was restored, and the player goes on where he was
    return true;
}

bool LoginHandler::failToEnter(unsigned code)
{
    endWay();
    return fail(code);
}

// Without its connection, which would be restored as often as the server ends it.
void LoginHandler::endWay()
{
    if (std::exchange(way_, Way::None) == Way::CreatingRole)
        NET::network().onSvrRemoveGameConnection(0); // the player has to log in again
    else
        NET::network().removeGameServerConnect();
}

// The server may answer with a reason instead of a way in.
bool LoginHandler::isHeldBack(const Fields& answer)
{
    enum Reason { Frozen = 1, ServerSaysWhy, Maintenance };

    const int reason = answer.get<int>("option");
    if (reason < Frozen || reason > Maintenance)
        return false;
    UI::screens().showMovingText(reason == ServerSaysWhy
            ? answer.get<std::string>("info")
            : text(reason == Frozen ? Texts::AccountFrozen : Texts::ServerMaintenance));
    endWay();
    notify(LoginFailed);
    return true;
}

bool LoginHandler::onSvrEnterGame(unsigned code, Json::Value* answer)
{
    if (code != 0) {
        failToEnter(code);
        return false;
    }
    UI::screens().showLoadingSceneLayer();
    distribute(answer ? *answer : Json::Value());
    return true;
}

// The name and the password of a guest, so that his login can be saved.
static AccountInfo guestAccount()
{
    const std::string word = MyFileUtils::getUserDataFromFile("guestAccount");
    return word.empty() ? AccountInfo{ "visitor", "visitor" } : AccountInfo{ word, word };
}

void LoginHandler::distribute(const Json::Value& answer)
{
    auto* player = peer<IPlayerInfoHandler>();
    auto* system = peer<ISystemInfoHandler>();
    auto* skills = peer<CardSkillHandler>();
    auto* equips = peer<IBagEquipHandler>();
    auto* formations = peer<FormationHandler>();
    if (!player || !system || !skills || !equips || !formations)
        return;

    const Fields fields(answer);
    if (fields.has("nowTime") && fields.has("nextTime")) {
        const auto now = fields.get<unsigned>("nowTime");
        const auto next = fields.get<unsigned>("nextTime");
        fields.read("userRole", roleName_);
        if (now != 0 && next != 0) {
            player->setNextStrengthRecoverTimePoint(next);
            system->setServerTime(now);
        }
    }
    player->UpdatePlayerInfo(answer);
    fields.read("skillPoint", skills->skillPoints);
    if (fields.has("equipSlot"))
        equips->setUnlockSlotNumber(fields.get<unsigned char>("equipSlot"));
    formations->setUseFormationId(fields.get<unsigned short>("formationId"));
    if (auto* gifts = peer<IUpgradeGiftHandler>())
        gifts->setGiftHaveGetList(&fields["acceptUpgradeGift"]);
    if (auto* arena = peer<IArenaHandler>())
        arena->setArenaSubcript(&fields["arena.awardgainInfo"]);

    DBHandlerManager::getInstance()->onEnterGame(true);
    if (!account_.complete())
        account_ = guestAccount();
    if (!LoginProcess::saveServerLoginLog(account_, gameServer_))
        UI::screens().showMovingText(text(Texts::AccountNotKept)); // a guest would lose his hero
    notify(GameEntered);
}

bool LoginHandler::onSvrRemoveLogin(unsigned, Json::Value* answer)
{
    NET::network().onSvrRemoveGameConnection(Fields(answer).get<unsigned>("state"));
    return true;
}

REGISTER_HANDLER(2, LoginHandler)

} // namespace DB

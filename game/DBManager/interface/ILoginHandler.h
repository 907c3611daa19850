#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/LoginRecords.h"

#include <vector>

namespace DB {

// The way from the login screen into the game: login servers, accounts, game servers and the entry.
class ILoginHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "login";

    // Logs in with the typed account, else with the stored one; without any it asks for a random account.
    virtual void RequestLoginLogin(const char* userName, const char* password) = 0;
    virtual void RequestEntryGameByUserName(const char* userName, const char* password) = 0;
    // Asks what an account is good for; `type` is an AccountCheck.
    virtual void requestEnterCheck(const char* userName, const char* password, int type) = 0;
    virtual void requestRegister(const char* userName, const char* password) = 0;
    virtual void requestRandomAccount() = 0;
    virtual void RequestServerlist() = 0;
    virtual void RequestValidateLogin() = 0;
    virtual bool onReconnectLogin() = 0;

    // Game servers in the order of the server's answer, and those that the account used last, newest first.
    virtual unsigned getGameServerCount() const = 0;
    virtual const gameserver* getGameServerByIndex(unsigned index) const = 0;
    virtual const gameserver* getGameServerById(unsigned serverId) const = 0;
    virtual unsigned getRecentLoginServerCount() const = 0;
    virtual const gameserver* getRecentLoginServerByIndex(unsigned index) const = 0;
    virtual const gameserver* getCurSelectGameServer() const = 0;
    virtual void setCurSelectGameServer(unsigned serverId) = 0;
    virtual void refreshGameServerLoginLog() = 0;
    // The accounts that have logged in on this device, newest first.
    virtual std::vector<AccountInfo> getSavedAccounts() const = 0;

    virtual void refreshLoginServerList() = 0;
    virtual const LoginServerInfo* getLoginServerInfoByIndex(unsigned index) = 0;
    virtual const LoginServerInfo* getCurSelectLoginServer() = 0;

    virtual AccountInfo& getNewRandomAccount() = 0;
    virtual AccountInfo& getCurrentAcount() = 0;
    // Also goes back to the server on which the account played last.
    virtual void setCurrentLoginAccount(const char* name, const char* password) = 0;

    virtual unsigned getPubId() const = 0;
    virtual void setPubId(unsigned id) = 0;
    virtual unsigned getUserId() = 0;
    virtual void setUserId(unsigned id) = 0;
    virtual std::string getToken() = 0;
    virtual void setToken(const std::string& token) = 0;
    virtual std::string getTokenId() const = 0;
    virtual void setTokenId(const char* id) = 0;
    virtual std::string getRoleName() const = 0;
    // The hero cards that a new player may start with.
    virtual std::vector<unsigned>& getCanChoseCardIds() = 0;
};

} // namespace DB

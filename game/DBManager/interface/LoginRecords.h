#pragma once

#include <cstdint>
#include <string>

namespace DB {

struct LoginServerInfo {
    std::string address = "0.0.0.0";
    int port = 0;
    std::string text2, text3; // further columns of its row; the client has no use for them
};

enum GameServerState { ServerStopped, ServerNew, ServerHot };

struct gameserver {
    std::string address;
    int port = 0;
    std::string name;
    std::uint32_t serverId = 0;
    int state = ServerHot;
};

struct AccountInfo {
    std::string name, password;
    bool complete() const { return !name.empty() && !password.empty(); }
};

// What an account is checked for, and what comes of it.
enum AccountCheck { CheckForLogin = 1, CheckForRegister = 2 };
enum AccountState { AccountTaken, AccountWrong, AccountFree, AccountKnown };

// An account that logged into a game server on this device.
struct ServerLoginLog {
    std::string userName, password;
    int serverId = 0;
    std::int64_t time = 0; // seconds since 1970
};

// What a new player chooses.
struct CreatRloeInfo {
    int cardId = 0;
    int gender = 1;
    std::string name;
};

} // namespace DB

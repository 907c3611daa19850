#pragma once

#include "game/DBManager/interface/LoginRecords.h"

#include <vector>

// What the login keeps on this device, and the checks of what the player types.
namespace LoginProcess {

// The login servers that the game was shipped with.
void getLoginServerInfoList(std::vector<DB::LoginServerInfo>& list);

// The saved logins, newest first. Passwords are sealed in the file; one that cannot be opened is empty.
void getServerLoginLogList(std::vector<DB::ServerLoginLog>& list);
// False when it cannot be found again at the next start.
bool saveServerLoginLog(const DB::AccountInfo& account, unsigned serverId);

bool CheckUserName(const std::string& name);
bool CheckPassWord(const std::string& password);

} // namespace LoginProcess

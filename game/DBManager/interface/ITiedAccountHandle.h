#pragma once

#include "game/DBManager/common/IDBHandler.h"

namespace DB {

// Binds a guest's account to a name and a password.
class ITiedAccountHandle : public IDBHandler {
public:
    static constexpr const char* handlerName = "varn.bindingAccount";

    virtual void sendMessage(const std::string& account, const std::string& password) = 0;
};

} // namespace DB

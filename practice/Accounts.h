#pragma once

#include "practice/Shelf.h"

#include <map>
#include <set>
#include <string>

namespace practice {

// Who may log in. Passwords are kept as hashes, and a login lasts as long as its token.
class Accounts {
public:
    explicit Accounts(Shelf shelf);

    bool isTaken(const std::string& name) const { return accounts_.isMember(name); }
    // Without a password only the channel logs it in.
    void add(const std::string& name, const std::string& password);
    bool isRight(const std::string& name, const std::string& password) const;
    bool hasPassword(const std::string& name) const { return accounts_[name]["password"].asString() != ""; }

    unsigned pubId(const std::string& name) const { return accounts_[name]["pubId"].asUInt(); }
    // The player behind the account, 0 before it has a role.
    unsigned userId(const std::string& name) const { return accounts_[name]["userId"].asUInt(); }
    std::set<unsigned> userIds() const; // one player may have several accounts
    void setRole(const std::string& name, unsigned userId, const std::string& roleName);
    // By another player: whose file was damaged may be called as before.
    bool isRoleTaken(const std::string& roleName, const std::string& account) const;

    // Ends the account's last login.
    std::string logIn(const std::string& name);
    // The account that logged in with both, or the empty text.
    std::string loggedIn(unsigned pubId, const std::string& token) const;
    bool hasToken(unsigned userId, const std::string& token) const;

private:
    std::string hashOf(const std::string& password) const;
    void keep() const { shelf_.put("accounts", accounts_); }

    Shelf shelf_;
    Json::Value accounts_; // by name: "password", "pubId", "userId", "role"
    std::map<std::string, std::string> tokens_; // by name
};

} // namespace practice

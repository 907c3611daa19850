#include "practice/Accounts.h"

#include "practice/JsonText.h"
#include "practice/Shape.h"

#include <sodium.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace practice {

namespace {

std::string randomToken()
{
    std::array<unsigned char, 16> bytes;
    randombytes_buf(bytes.data(), bytes.size());
    std::array<char, 2 * bytes.size() + 1> text;
    return sodium_bin2hex(text.data(), text.size(), bytes.data(), bytes.size());
}

void checkAccounts(const Json::Value& accounts)
{
    static const Json::Value shape =
        *parseJson(R"({"password": "text", "pubId": "uint", "userId": "uint", "role?": "text"})");
    for (const std::string& name : accounts.getMemberNames())
        if (const std::string fault = faultOf(accounts[name], shape, name); !fault.empty())
            throw std::runtime_error(fault);
}

} // namespace

Accounts::Accounts(Shelf shelf)
    : shelf_(std::move(shelf))
    , accounts_(shelf_.take("accounts", checkAccounts))
{
    if (sodium_init() < 0)
        throw std::runtime_error("no source of random numbers");
}

// What is gone with the server needs no strong one, and tests make hundreds.
std::string Accounts::hashOf(const std::string& password) const
{
    if (password.empty())
        return {};
    std::array<char, crypto_pwhash_STRBYTES> hash;
    const int error = crypto_pwhash_str(hash.data(), password.data(), password.size(),
        shelf_.keeps() ? crypto_pwhash_OPSLIMIT_INTERACTIVE : crypto_pwhash_OPSLIMIT_MIN,
        shelf_.keeps() ? crypto_pwhash_MEMLIMIT_INTERACTIVE : crypto_pwhash_MEMLIMIT_MIN);
    if (error)
        throw std::runtime_error("no memory to hash a password");
    return hash.data();
}

void Accounts::add(const std::string& name, const std::string& password)
{
    Json::Value account;
    account["password"] = hashOf(password);
    account["pubId"] = accounts_.size() + 1;
    account["userId"] = 0;
    accounts_[name] = account;
    keep();
}

bool Accounts::isRight(const std::string& name, const std::string& password) const
{
    const std::string hash = accounts_[name]["password"].asString();
    return !hash.empty() && crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

std::set<unsigned> Accounts::userIds() const
{
    std::set<unsigned> userIds;
    for (const Json::Value& account : accounts_)
        if (account["userId"].asUInt() != 0)
            userIds.insert(account["userId"].asUInt());
    return userIds;
}

void Accounts::setRole(const std::string& name, unsigned userId, const std::string& roleName)
{
    accounts_[name]["userId"] = userId;
    accounts_[name]["role"] = roleName;
    keep();
}

bool Accounts::isRoleTaken(const std::string& roleName, const std::string& account) const
{
    return std::ranges::any_of(accounts_, [&](const Json::Value& other) {
        return other["role"].asString() == roleName && other["userId"].asUInt() != userId(account);
    });
}

std::string Accounts::logIn(const std::string& name)
{
    return tokens_[name] = randomToken();
}

std::string Accounts::loggedIn(unsigned pubId, const std::string& token) const
{
    for (const auto& [name, given] : tokens_)
        if (this->pubId(name) == pubId && given == token)
            return name;
    return {};
}

bool Accounts::hasToken(unsigned userId, const std::string& token) const
{
    for (const auto& [name, given] : tokens_)
        if (this->userId(name) == userId && given == token)
            return true;
    return false;
}

} // namespace practice

/*
 * Takes a client from a name and password to a player in the game. A login stores the account in
 * the session and answers with a pubId and a token; validateLogin() turns these into a user id,
 * where 0 means that createRole() has to come first. enterGame() then ties the player to the
 * session, for which the session needs its account. After a broken connection, reconnect() does
 * this with user id and token alone. The handlers answer through request.got and a code, and
 * addLogin() enters them under the names of their requests.
 */
#include "practice/Chance.h"
#include "practice/Language.h"
#include "practice/Request.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

namespace {

constexpr std::size_t shortestName = 6, longestName = 12; // and password, in bytes

template <std::size_t size> const char* anyOf(const char* const (&texts)[size])
{
    // randombytes_uniform() stays below its bound, so the index fits the array, whose size the
    // template takes from the argument.
    return texts[randombytes_uniform(size)];
}

// Bytes, not characters: a Chinese character usually takes three in UTF-8, so four of them already
// make 12.
bool isUsable(const std::string& text)
{
    return text.size() >= shortestName && text.size() <= longestName;
}

// Checks nothing itself; the callers have decided by then that the account may log in. The pubId
// and token it hands out are what validateLogin() and createRole() ask for later.
void logIn(Request& request, const std::string& account)
{
    request.session.account = account;
    request.got["pubId"] = request.world.accounts.pubId(account);
    request.got["token"] = request.world.accounts.logIn(account);
}

Code loginWithPassword(Request& request)
{
    const std::string name = request.ask["userName"].asString();
    if (!request.world.accounts.isRight(name, request.ask["password"].asString()))
        return WrongPassword;
    logIn(request, name);
    return Done;
}

// The channel has asked for the password; an account begins with its first login. Whoever has a password here needs it.
Code loginByChannel(Request& request)
{
    const std::string name = request.ask["uin"].asString();
    // An account with a password is refused here and has to go through loginWithPassword().
    if (name.empty() || request.world.accounts.hasPassword(name))
        return WrongPassword;
    if (!request.world.accounts.isTaken(name))
        request.world.accounts.add(name, "");
    logIn(request, name);
    return Done;
}

// What the login page makes of an account: refuse it, register it or log it in.
Code checkAccount(Request& request)
{
    enum { Taken = 0, Wrong = 1, Free = 2, Right = 3 };
    const Accounts& accounts = request.world.accounts;
    const std::string name = request.ask["userName"].asString();
    // With type 1 the answer is Right or Wrong, 3 or 1; otherwise it is Free or Taken, 2 or 0.
    // This only reports: neither the accounts nor the session change, and registering or logging
    // in takes a request of its own.
    const bool isLogin = request.ask["type"].asInt() == 1;
    if (isLogin)
        request.got["check"] = accounts.isRight(name, request.ask["password"].asString()) ? Right : Wrong;
    else
        request.got["check"] = accounts.isTaken(name) ? Taken : Free;
    return Done;
}

Code registerAccount(Request& request)
{
    const std::string name = request.ask["userName"].asString();
    const std::string password = request.ask["password"].asString();
    // The lengths are checked first, so an unusable name is NotPossible even if it is taken.
    // Success does not log in; the client gets no token here.
    if (!isUsable(name) || !isUsable(password))
        return NotPossible;
    if (request.world.accounts.isTaken(name))
        return AccountTaken;
    request.world.accounts.add(name, password);
    return Done;
}

Code offerAccount(Request& request)
{
    // The number lies between 10000 and 99999, so the name has 10 bytes and the password below has
    // 8, both within what registerAccount() accepts. Nothing is reserved: the account exists only
    // once it is registered.
    do
        request.got["account"] = "guest" + std::to_string(10000 + randombytes_uniform(90000));
    while (request.world.accounts.isTaken(request.got["account"].asString()));
    std::string password(8, ' ');
    std::ranges::generate(password, [] { return static_cast<char>('a' + randombytes_uniform(26)); });
    request.got["password"] = password;
    return Done;
}

// Gives a player another way in besides the channel.
Code bindAccount(Request& request)
{
    const std::string name = request.ask["account"].asString();
    // Has to come before request.player is used below.
    if (!request.session.player)
        return NotInGame;
    if (request.world.accounts.isTaken(name))
        return AccountTaken;
    request.world.accounts.add(name, request.ask["password"].asString());
    // The new account is given the id and role name of the player who is in the game, so it leads
    // to him and not to a new role.
    request.world.accounts.setRole(name, request.player.id(), request.player["info.userRole"].asString());
    return Done;
}

Code validateLogin(Request& request)
{
    const Accounts& accounts = request.world.accounts;
    // The account comes from pubId and token, not from the session, so this also works on a
    // connection that has not logged in itself. An empty name means that they did not fit.
    const std::string account =
        accounts.loggedIn(request.ask["pubId"].asUInt(), request.ask["token"].asString());
    if (account.empty())
        return WrongPassword;
    request.session.account = account;
    const unsigned userId = request.world.playerOf(account);
    request.got["userId"] = userId;
    // hasRole tells the client whether to enter or to create a role first.
    request.got["hasRole"] = userId != 0 ? 1 : 0;
    return Done;
}

Code recommendName(Request& request)
{
    static constexpr const char* families[] = { "赵", "钱", "孙", "李", "周", "吴", "郑", "王", "冯", "陈" };
    static constexpr const char* given[] = { "子龙", "飞燕", "长风", "无双", "若水", "青云", "小楼", "如意" };
    // Family and given name go through say() one by one, so english.tsv needs a line for each part
    // and not for whole names.
    do
        request.got["name"] = say(anyOf(families)) + say(anyOf(given));
    while (request.world.accounts.isRoleTaken(request.got["name"].asString(), request.session.account));
    return Done;
}

Code createRole(Request& request)
{
    Accounts& accounts = request.world.accounts;
    const std::string account =
        accounts.loggedIn(request.ask["pubId"].asUInt(), request.ask["token"].asString());
    const Json::Value& heroes = request.world.lists["firstHeroes"];
    const auto isOffered = [&](const Json::Value& id) {
        return id.asUInt() == request.ask["cardId"].asUInt();
    };
    // Three conditions share one answer: the token has to fit, the account must not have a player
    // yet, and the hero has to be among those offered.
    if (account.empty() || request.world.playerOf(account) != 0 || std::ranges::none_of(heroes, isOffered))
        return NotPossible;
    const std::string name = request.ask["userName"].asString();
    if (name.empty() || accounts.isRoleTaken(name, account))
        return NameTaken;
    Json::Value own;
    own["info"]["userRole"] = name;
    own["info"]["sex"] = request.ask["gender"];
    own["heroes"][0][0] = request.ask["cardId"];
    own["heroes"][0][1] = 1;
    // The new player is not in the game yet; the client enters with this id through enterGame().
    request.got["userId"] = request.world.addPlayer(account, own).id();
    return Done;
}

// What the new server gives today, and what comes next.
void announceGifts(Player& player)
{
    const std::int64_t today = player.number("serverDay");
    // Told once per server day. The day is noted before the gifts are looked at, so a day without
    // news is not looked at again either.
    if (player.number("giftsToldOf") == today)
        return;
    player["giftsToldOf"] = Json::Int64(today);
    Json::Value news;
    for (const Json::Value& gift : player["serverGifts"]) {
        // On day 3, a gift of day 3 is told with a diffDay of 0 and one of day 4 with 1; those of
        // days 2 and 5 are left out.
        const std::int64_t ahead = gift["day"].asInt64() - today;
        if (ahead != 0 && ahead != 1)
            continue;
        Json::Value& next = news["data"].append(Json::objectValue);
        next["diffDay"] = Json::Int64(ahead);
        next["id"] = gift["id"];
        next["type"] = gift["type"];
        next["num"] = gift["n"];
    }
    // `news` stays null until the first gift is appended, so without one nothing is told.
    if (!news.empty())
        player.tell({ "user.userRewardShowNext", news });
}

// The entry tells everything but the bags, which follow it.
Code enterGame(Request& request)
{
    const unsigned userId = request.ask["userId"].asUInt();
    Player* const player = request.world.player(userId);
    // The id comes from the client, so it has to be the one that belongs to the account of this
    // session.
    if (!player || request.world.accounts.userId(request.session.account) != userId)
        return WrongPassword;
    request.world.passTime(*player);
    request.session.player = player;
    player->enter();
    request.session.mirror.start(*player);
    announceGifts(*player);
    announceChance(request.world, *player);
    (*player)["hunter.waits"] = false; // he has left the battlefield
    // Set up first, so that a list without cards is answered as [] and not left out.
    for (const char* list : { "fightCards", "cardIds", "allIds" })
        request.got[list] = Json::arrayValue;
    // The ids of all cards go into allIds. A card with a place other than 0 is also sent whole in
    // fightCards; one with place 0 is named by its id in cardIds.
    for (const Json::Value& card : player->state["cards"]) {
        request.got["allIds"].append(card["autoId"]);
        if (card["place"].asUInt() != 0)
            request.got["fightCards"].append(card);
        else
            request.got["cardIds"].append(card["autoId"]);
    }
    request.isAnsweredFirst = true;
    return Done;
}

// A connection that broke goes on where it was, as long as nobody else logged in.
Code reconnect(Request& request)
{
    enum { Accepted = 0, Refused = 1 };
    const unsigned userId = request.ask["userId"].asUInt();
    Player* const player = request.world.player(userId);
    // Asks for the token of the player and not for the account of the session, which a new
    // connection does not have.
    const bool isAccepted =
        player && request.world.accounts.hasToken(userId, request.ask["token"].asString());
    if (isAccepted) {
        request.session.player = player;
        // Resumes the mirror where enterGame() starts it, and leaves out the entry's steps such as
        // passTime(), enter() and the announcements.
        request.session.mirror.resume(*player);
        request.isAnsweredFirst = true;
    }
    // A refusal is carried by "state" and "info"; the code returned is Done either way.
    request.got["state"] = isAccepted ? Accepted : Refused;
    request.got["info"] = isAccepted ? "" : say("登录已过期，请重新登录");
    return Done;
}

Code logOut(Request& request)
{
    request.session.account.clear();
    return Done;
}

} // namespace

void addLogin(Actions& actions)
{
    actions["varn.login"] = loginWithPassword;
    actions["varn.XKValidateLogin"] = loginByChannel;
    actions["varn.login_check"] = checkAccount;
    actions["varn.register"] = registerAccount;
    actions["varn.randomAccount"] = offerAccount;
    actions["varn.bindingAccount"] = bindAccount;
    actions["varn.validateLogin"] = validateLogin;
    actions["varn.recommendName"] = recommendName;
    actions["varn.createRole"] = createRole;
    actions["varn.enter"] = enterGame;
    actions["varn.Reconnection"] = reconnect;
    actions["varn.logout"] = logOut;
}

} // namespace practice

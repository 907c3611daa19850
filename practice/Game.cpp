/*
 * Turns one request into the messages that the client gets for it. answer() sends it through
 * decide(), which checks the route, the shape of the ask and the login, and from there through
 * act(), which finds the person and the row, does what the route says and runs the feature's
 * action. What these leave in the Request is what fill() puts into the route's patterns. The
 * player's state is changed in place, and his "before" is the copy that a refusal goes back to.
 * push(), hear() and set() serve the client without a request and do not go through these checks.
 */
#include "practice/Game.h"

#include "practice/Changes.h"
#include "practice/Clock.h"
#include "practice/JsonText.h"
#include "practice/Letters.h"
#include "practice/Rankings.h"
#include "practice/Shape.h"
#include "practice/Words.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace practice {

namespace {

// What the game asks before it has a player.
bool isForEveryone(const std::string& route)
{
    return route.starts_with("varn.") || route.starts_with("sys.");
}

// What he asks about once more. Null for anything else.
const Json::Value* toldBefore(
    const Player& player, const std::string& name, const Route* route, const Json::Value& ask)
{
    // answer() stores an entry only after decide() has accepted the route, so the route exists
    // when its "again" is read. The test for the entry must therefore stay first.
    const auto last = player.answered.find(name);
    const bool isKnown =
        last != player.answered.end() && ask.isObject() && ask[route->again] == last->second.first;
    return isKnown ? &last->second.second : nullptr;
}

const Json::Value& findRow(const Tables& tables, const std::string& table, const Json::Value& key)
{
    // A column that is null counts as 0; one that holds text throws, which answer() turns into
    // BadRequest.
    std::map<std::string, std::int64_t> columns;
    for (const std::string& column : key.getMemberNames())
        columns[column] = key[column].asInt64();
    return tables.find(table, columns);
}

} // namespace

Game::Game(const Folders& folders, unsigned short port)
    : world_(folders)
    , routes_(folders.files + "routes")
{
    server_["port"] = port;
    for (const auto add : { addLogin, addCards, addGrowth, addEquipment, addCampaign, addFights, addArena,
             addAbyss, addChallenges, addCampWar, addShops, addMerchant, addLottery, addSocial, addGuild,
             addHunt, addEscort, addLetters, addTasks, addChance, addAchievements })
        add(actions_);
}

std::vector<Message> Game::answer(Session& session, const std::string& name, const Json::Value& ask)
{
    Request request{ world_, session, session.player ? *session.player : nobody_, ask, name };
    const Route* const route = routes_.find(name);
    if (const Json::Value* told = toldBefore(request.player, name, route, ask))
        return { { name, *told, Done } };
    // Taken before decide(), so that a refusal or an exception can be undone by copying the other
    // way. decide() brings it up to date once time has passed; "before" below is a reference, so
    // the comparison and the undoing see that too.
    copyChanges(request.player.before, request.player.state);
    const Json::Value& before = request.player.before;
    Message answer = { name, {}, Done };
    std::vector<Message> followers;
    try {
        answer.code = decide(name, route, request, before);
        if (answer.code == Done) {
            answer.data = fill(name, route->answers, request);
            // The same value in this field of the ask, sent again, gets this data back without
            // running the action twice.
            if (!route->again.empty())
                request.player.answered[name] = { ask[route->again], answer.data };
            for (const std::string& push : route->then.getMemberNames())
                followers.push_back({ push, fill(push, route->then[push], request) });
        }
    } catch (const std::exception& error) { // a number out of its range, say
        onFault(name + ": " + error.what());
        answer = { name, {}, BadRequest };
        followers.clear();
    }
    if (answer.code != Done) { // then nothing has changed
        copyChanges(request.player.state, before);
        request.news.clear();
    }

    std::vector<Message> messages;
    if (request.isAnsweredFirst)
        messages.push_back(answer);
    if (session.player) {
        const std::vector<Message> news = session.mirror.news(*session.player);
        messages.insert(messages.end(), news.begin(), news.end());
        messages.insert(messages.end(), request.news.begin(), request.news.end());
        if (session.player->state != before)
            world_.keep(*session.player);
    }
    // Only the answer and the news change places; the followers come last either way.
    if (!request.isAnsweredFirst)
        messages.push_back(answer);
    messages.insert(messages.end(), followers.begin(), followers.end());
    return messages;
}

std::vector<Message> Game::push(Session& session, const std::string& name)
{
    const Route* const route = routes_.find(name);
    if (!session.player || !route)
        return {};
    const Request request{ world_, session, *session.player, Json::Value::nullSingleton(), name };
    // Such a route becomes a letter, so the client gets the news of the player's state and no
    // message under the route's own name.
    if (!route->isAsked && !route->letter.isNull()) {
        receiveLetter(*session.player, fill(name, route->letter, request));
        world_.keep(*session.player);
        return session.mirror.news(*session.player);
    }
    if (route->pushes.isNull())
        return {};
    return { { name, fill(name, route->pushes, request) } };
}

std::vector<Message> Game::hear(Session& session)
{
    if (!session.player)
        return {};
    session.player->seenAt = now(); // a game in the background says nothing
    std::vector<Message> news = session.mirror.news(*session.player);
    // The exchange leaves an empty list behind, so a message is heard once.
    std::ranges::move(std::exchange(session.player->heard, {}), std::back_inserter(news));
    return news;
}

std::vector<Message> Game::set(Session& session, const std::string& path, const Json::Value& value)
{
    if (!session.player)
        return {};
    Player& player = *session.player;
    // Nothing has brought player.before up to date here, as answer() does, so the old state is
    // copied afresh.
    const Json::Value before = player.state;
    player[path] = value;
    std::vector<Message> reached = world_.settle(player, before);
    world_.keep(player);
    std::vector<Message> news = session.mirror.news(player);
    std::ranges::move(reached, std::back_inserter(news));
    return news;
}

Code Game::decide(const std::string& name, const Route* route, Request& request, const Json::Value& before)
{
    if (!route || !route->isAsked) {
        onFault(name + ": nobody answers that");
        return BadRequest;
    }
    if (const std::string fault = faultOf(request.ask, route->asks); !fault.empty()) {
        onFault(name + ": " + fault);
        return BadRequest;
    }
    if (!request.session.player && !isForEveryone(name))
        return NotInGame;
    if (request.session.player) {
        world_.passTime(request.player);
        request.session.mirror.know("info.strength", request.player);
        request.player.seenAt = now();
        if (request.player.state != before) { // time has brought something, which no refusal takes back
            // Without this, a refusal further on would copy the old state back and undo what time
            // has brought. answer() compares with the same copy and would see no change after a
            // refusal, hence the keep() here.
            copyChanges(request.player.before, request.player.state);
            world_.keep(request.player);
        }
    }
    // A bag that is already too full must not block every action, only those that make it worse.
    // With 5 places free the limit is 0; with 3 cards too many it is -3, and an action that leaves
    // it at -3 still passes.
    const std::int64_t room = std::min<std::int64_t>(0, request.player.room());
    const Code code = act(name, *route, request);
    if (code == Done) {
        // Whatever these steps put into the bag counts as well, since the room is measured after
        // them. BagFull then makes answer() undo the whole action.
        std::ranges::move(world_.settle(request.player, before), std::back_inserter(request.news));
        countActivity(request, world_.lists["dailyActivities"][name].asUInt());
        followQuests(request, name);
    }
    return code == Done && request.player.room() < room ? BagFull : code;
}

Code Game::act(const std::string& name, const Route& route, Request& request)
{
    const auto filled = [&](const Json::Value& pattern) { return fill(name, pattern, request); };

    // The person comes first, so that the patterns for the row can use "$them".
    if (!route.about.empty())
        request.them = personIn(request, request.ask[route.about].asUInt());
    if (!route.about.empty() && request.them.isNull())
        return NoSuchThing;
    // The tables come in alphabetical order and each row replaces the one before. A later pattern
    // can thus use "$row" of an earlier table, and the last row stays for the action.
    for (const std::string& table : route.row.getMemberNames())
        request.row = findRow(world_.tables, table, filled(route.row[table]));
    if (!route.row.isNull() && request.row.isNull())
        return NoSuchThing;

    if (const Code code = carryOut(route, request, filled); code != Done)
        return code;
    // The action runs on top of what carryOut() did, and its code can still refuse both.
    const auto action = actions_.find(name);
    return action == actions_.end() ? Done : action->second(request);
}

Json::Value Game::fill(const std::string& name, const Json::Value& pattern, const Request& request)
{
    const Json::Value time = now(), midnight = endOfDay(now());
    // Not request.player, which is the shared nobody_ when the request came without a player.
    // "$me" is null as long as the session has none.
    const Player* const player = request.session.player;
    Words words;
    words.add("ask", request.ask);
    words.add("got", request.got);
    words.add("row", request.row);
    words.add("marked", request.marked);
    words.add("me", player ? player->state : Json::Value::nullSingleton());
    words.add("them", request.them);
    words.add("people", world_.people);
    words.add("lists", world_.lists);
    words.add("ids", world_.ids);
    words.add("price", world_.prices);
    words.add("server", server_);
    words.add("now", time);
    words.add("dayEnds", midnight);
    // Faults are only reported; the filled value goes out all the same.
    Json::Value filled = words.fill(pattern);
    for (const std::string& fault : words.faults())
        onFault(name + ": " + fault);
    return filled;
}

} // namespace practice

/*
 * Carries JSON lines between the connections and the game. Each line from a client goes through
 * onLine, which finds the session, lets the game answer, ends an older session of the same player
 * and then asks the game what the other sessions should hear. close() drops the line server and
 * the sessions while the game lives on, and open() listens again on the same port. obey() lets a
 * console or a test push messages or change players from outside.
 */
#include "practice/Server.h"

#include "practice/JsonText.h"

#include <iostream>
#include <sstream>
#include <thread>

namespace practice {

namespace {

// What is no JSON is a text, which needs no quotes.
Json::Value valueOf(const std::string& text)
{
    // Reading the text as the inside of a list tells one value from several: 30 becomes a number,
    // while 1,2 would be two elements and so stays the text "1,2".
    const auto list = parseJson('[' + text + ']');
    return list && list->size() == 1 ? (*list)[0] : Json::Value(text);
}

} // namespace

// The members are built in the order of their declaration: the line server first, then the port it
// reports, then the game that needs this port. port_ keeps the number for a later open().
Server::Server(const Folders& folders, unsigned short port)
    : lines_(std::in_place, port)
    , port_(lines_->port())
    , game_(folders, port_)
{
    open();
}

void Server::open()
{
    if (!lines_)
        lines_.emplace(port_);
    // A line server made by reopening has no handlers yet, so they are set on each call.
    lines_->onLine = [this](int client, const std::string& line) { onLine(client, line); };
    lines_->onGone = [this](int client) { sessions_.erase(client); };
}

void Server::close()
{
    lines_.reset();
    // Sessions are filed under client numbers of the line server that has just gone. While it is
    // closed there are none, so no loop over them reaches send() without a line server.
    sessions_.clear();
}

void Server::serve(int milliseconds)
{
    if (lines_)
        lines_->serve(milliseconds);
    else
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

void Server::onLine(int client, const std::string& line)
{
    const auto request = parseJson(line);
    if (!request || !request->isObject() || !(*request)["method"].isString()) {
        std::cerr << "a line that is no request\n";
        return;
    }
    Session& session = sessions_[client];
    // A changed player means that this request logged somebody in or out of the session; the
    // comparison needs the value from before the answer.
    const Player* const before = session.player;
    const std::string route = (*request)["method"].asString();
    send(client, game_.answer(session, route, (*request)["data"]));
    if (session.player != before)
        leaveElsewhere(client);
    // One request may concern others, so all sessions are asked, the sender's too. His answer has
    // gone out before.
    for (auto& [each, listener] : sessions_)
        send(each, game_.hear(listener));
    if (onRequest)
        onRequest(route);
}

void Server::send(int client, const std::vector<Message>& messages)
{
    std::string lines;
    for (const Message& message : messages) {
        Json::Value line;
        line["method"] = message.route;
        line["error"] = message.code;
        line["data"] = message.data;
        lines += writeJson(line) + '\n';
    }
    if (!lines.empty())
        lines_->send(client, lines); // at once: the system delays what follows
}

// A player is in the game once.
void Server::leaveElsewhere(int client)
{
    constexpr unsigned loggedInElsewhere = 1;
    // The same player is the same object, so comparing pointers is enough. The older connection
    // stays open, but its session has no player any more when it is told why.
    for (auto& [other, session] : sessions_)
        if (other != client && session.player == sessions_[client].player) {
            session.player = nullptr;
            Json::Value reason;
            reason["state"] = loggedInElsewhere;
            send(other, { { "varn.removeLogin", reason } });
        }
}

void Server::obey(const std::string& command)
try {
    std::istringstream words(command);
    std::string verb, name, value;
    // Skipping the blanks here lets the value run to the end of the line, with spaces inside: "set
    // info.level 30" gives the name info.level and the value 30. Without a value, set counts as
    // unknown.
    words >> verb >> name >> std::ws;
    std::getline(words, value);
    if (verb == "push")
        for (auto& [client, session] : sessions_)
            send(client, game_.push(session, name));
    else if (verb == "set" && !value.empty())
        for (auto& [client, session] : sessions_)
            send(client, game_.set(session, name, valueOf(value)));
    else if (verb == "close")
        close();
    else if (verb == "open")
        open();
    else
        std::cerr << "unknown command: " << command << '\n';
} catch (const Json::Exception& error) { // a path through something that has no parts
    std::cerr << command << ": " << error.what() << '\n';
}

} // namespace practice

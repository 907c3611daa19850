#pragma once

#include "practice/Clock.h"
#include "practice/Player.h"

namespace practice {

// Puts a letter into the player's mailbox; the Mirror tells his game. It says its "title", its "context" and
// the "things" in it, a list as give() takes it. More is possible: a "sender", a picture by its file as "path"
// and its number as "index", a "mailType" of 1 for news from the camp war, an earlier "sendTimeLong". A later one is
// when it arrives.
void receiveLetter(Player& player, const Json::Value& letter);
// With things in it; it may arrive later.
void sendThings(Player& player, const std::string& title, const std::string& text, const Json::Value& things,
    std::int64_t arrives = now());
// What follows such a letter lies in it, too, until it is full or emptied.
void sendMoreThings(
    Player& player, const std::string& title, const std::string& text, const Json::Value& things);
// As letters and reports name a day and an hour.
std::string dateOf(std::int64_t time);
// Those whose time has come.
void deliverLetters(Player& player, std::int64_t now);

} // namespace practice

#pragma once

#include "practice/Request.h"
#include "practice/RouteBook.h"

namespace practice {

// Carries out what a route's file says of the player, part by part. A refusal can come after some of it has
// happened: the caller takes it back.
Code carryOut(
    const Route& route, Request& request, const std::function<Json::Value(const Json::Value&)>& filled);

// One of these parts: a number goes down, or is too low for it.
Code pay(Request& request, const std::string& path, const Json::Value& amount);

} // namespace practice

#pragma once

#include "practice/Request.h"
#include "practice/RouteBook.h"

namespace practice {

// Carries out what a route's file says of the player, part by part. A refusal can come after some of it has
// happened: the caller takes it back.
Code carryOut(
    const Route& route, Request& request, const std::function<Json::Value(const Json::Value&)>& filled);

} // namespace practice

#pragma once

#include <json/value.h>
#include <sodium.h>

namespace practice {

// One of a list, each as likely as the others.
inline const Json::Value& anyOf(const Json::Value& list)
{
    return list[randombytes_uniform(list.size())];
}

} // namespace practice

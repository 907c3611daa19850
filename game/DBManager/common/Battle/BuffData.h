#pragma once

#include <json/value.h>

namespace DB {

struct BuffData {
    // False when anything is missing.
    bool parse(const Json::Value& json);

    bool myCard = false;
    unsigned char cardIndex = 0;
    unsigned buffId = 0;
};

} // namespace DB

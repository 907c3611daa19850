#pragma once

#include <cstdint>
#include <string>

namespace DB {

// A message of the server to everybody.
struct sysMsg {
    std::string text;
    std::uint8_t color = 0;
    std::uint8_t flag = 1;
};

// One notice of the board that opens before the login.
struct AdverticeData {
    std::uint8_t id = 0, type = 0, format = 0;
    std::string title, content;
    std::uint32_t startDate = 0, endDate = 0; // seconds
    std::string titleColor, color;
    float titleFontSize = 0, fontSize = 0;
};

// How to reach the customer service.
struct Calladdres {
    std::string qq, phone, mail, troop;
};

} // namespace DB

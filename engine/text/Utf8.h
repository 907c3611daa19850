#pragma once

#include <string>
#include <string_view>

// All texts are UTF-8. What is none reads as U+FFFD, byte by byte.
namespace engine::utf8 {

// Takes the first character off a text that is not empty.
char32_t next(std::string_view& text);
int length(std::string_view text);
void removeLast(std::string& text);

} // namespace engine::utf8

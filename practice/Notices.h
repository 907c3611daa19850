#pragma once

#include "practice/Player.h"

namespace practice {

// A line that the game shows over whatever page is open.
enum class NoticeKind { Broadcast = 2, Loudspeaker = 4, WarNews = 6 };
Message noticeOf(NoticeKind kind, const std::string& text, const Json::Value& camp = 0);

} // namespace practice

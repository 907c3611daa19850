/*
 * Builds the message for a line shown over the page; its kind goes out as the enum's number.
 */
#include "practice/Notices.h"

namespace practice {

Message noticeOf(NoticeKind kind, const std::string& text, const Json::Value& camp)
{
    Json::Value notice;
    notice["context"] = text;
    notice["type"] = static_cast<int>(kind);
    notice["color"] = kind == NoticeKind::Broadcast ? 1 : 0;
    notice["team"] = camp;
    return { "sys.sysNotice", notice };
}

} // namespace practice

#pragma once

#include "engine/base/Object.h"
#include "game/DBManager/common/Thing.h"

namespace DB {

enum MailList : std::uint8_t { ReceivedMails = 0, SentMails = 1, NoMails = 255 };

struct MailAppendData : Thing {
    std::string descrip;
    std::uint8_t inheritPro = 0;
};

struct MailData {
    std::uint32_t id = 0, sender = 0, receiver = 0;
    std::uint32_t gold = 0; // the gold among the attachments
    bool read = true, isNew = false, haveGetAtt = true;
    double sendTimeLong = 0;
    std::string sendTime, title, context;
    std::vector<MailAppendData> attachments;
    std::string path;
    std::int16_t index = -1;
    std::uint8_t mailType = 0;

    // Something in it waits to be taken.
    bool CanGetAppend() const { return !haveGetAtt && (gold > 0 || !attachments.empty()); }
};

// Goes with the message that a mail is gone.
struct DeletedMail : engine::Object {
    DeletedMail(std::uint8_t type, std::uint32_t mailId)
        : type(type)
        , mailId(mailId)
    {
    }
    const std::uint8_t type;
    const std::uint32_t mailId;
};

} // namespace DB

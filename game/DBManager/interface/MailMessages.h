#pragma once

namespace DB {

enum MailMessage : int {
    MailsArrived = 3700,
    NewMailArrived = 3701, // ["1" when the player wrote it] [mail id]
    MailDeleted = 3702, // [DeletedMail]
    MailAttachmentsTaken = 3703, // [mail id]
    MailRead = 3704, // [list type] [mail id]
    UnreadMailCount = 3705, // [how many]
    NewMailsSeen = 5300, // the count of unread ones begins anew
};

} // namespace DB

/*
 * Separates asking for mail from reading it: requests return nothing, and the getters show what
 * the handler holds at that moment. A mail is named by its list type plus a position or an id, and
 * the open mail is remembered as a type and an id.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/MailRecords.h"

#include <list>

namespace DB {

// The player's mailbox. Lists are named by MailList; look-ups answer null for what is not there.
class IMailHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "mail";

    virtual void requestMailReceiveList() = 0;
    virtual void requestMailSendList() = 0;
    virtual const std::vector<MailData>* getMailList(unsigned char type) const = 0;
    virtual unsigned getMailCount(unsigned char type) const = 0;
    virtual MailData* getMailByIndex(unsigned char type, unsigned short index) = 0;
    virtual MailData* getMailByID(unsigned char type, unsigned mailId) = 0;
    // Test for -1 before passing the result to getMailByIndex, whose unsigned short parameter
    // would turn it into 65535.
    virtual int getMailIndexByID(unsigned char type, unsigned mailId) const = 0; // -1 when absent

    virtual void requestSendMail(const MailData& mail) = 0;
    virtual void requestSetReadStatus(unsigned mailId) = 0;
    virtual void requestClearNewStatus(unsigned mailId) = 0;
    virtual void setReceiveMailNewState(unsigned mailId, bool isNew) = 0;
    virtual void requestGetAppend(unsigned mailId) = 0;
    // One type goes with the whole batch of ids, so mails from two lists need two calls.
    virtual void requestDeleteMail(unsigned char type, const std::list<unsigned>& mailIds) = 0;

    // The mail that is open.
    virtual void setCurViewMail(unsigned char type, unsigned mailId) = 0;
    virtual void getCurViewMail(unsigned char& type, unsigned& mailId) const = 0;
    virtual MailData* getCurViewMail() = 0;

    virtual void requestUnReadMailN() = 0;
    virtual unsigned char getUnreadMailQty() const = 0;
    // Holds 0 to 255; a count of 256 would wrap to 0.
    virtual void setUnreadMailQty(unsigned char count) = 0;
    virtual bool getIsHaveWarFieldMail(unsigned char mailType) const = 0; // an unread one
    virtual bool getLastTimeSelectedStatues() const = 0;
    virtual void setLastTimeSelectedStatues(bool selected) = 0;
};

} // namespace DB

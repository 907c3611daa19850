/*
 * Keeps the player's received and sent mails in two lists and carries what he does with them to
 * the server. Deleting, taking attachments and marking as read change the lists only when the
 * server's answer has come, after which the screens are notified. A counter of unread mails is
 * kept beside the lists and must be adjusted wherever a mail arrives, is read or goes. Look-ups
 * return pointers into the vectors, so these must not be held across an answer that adds or
 * removes mails.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/base/Screens.h"
#include "names/texts/Mail.h"

#include <algorithm>
#include <limits>
#include <set>
#include <utility>

namespace DB {

class MailHandler : public IMailHandler {
public:
    void requestMailReceiveList() override { query("mail.receiveList", { { "userId", selfId() } }); }
    void requestMailSendList() override { query("mail.sendList", { { "userId", selfId() } }); }
    const std::vector<MailData>* getMailList(unsigned char type) const override
    {
        // This check is the only guard of the array's upper end; the look-ups by index and by id
        // depend on it through getMailCount and getMailIndexByID.
        return type <= SentMails ? &lists_[type] : nullptr;
    }
    unsigned getMailCount(unsigned char type) const override;
    MailData* getMailByIndex(unsigned char type, unsigned short index) override;
    MailData* getMailByID(unsigned char type, unsigned mailId) override;
    int getMailIndexByID(unsigned char type, unsigned mailId) const override;

    void requestSendMail(const MailData& mail) override;
    // The id is passed twice: first to find the mail, then as the body that is sent.
    void requestSetReadStatus(unsigned mailId) override { requestAbout("mail.read", mailId, mailId); }
    void requestClearNewStatus(unsigned mailId) override;
    void setReceiveMailNewState(unsigned mailId, bool isNew) override;
    void requestGetAppend(unsigned mailId) override { requestAbout("mail.getAtta", mailId, mailId); }
    void requestDeleteMail(unsigned char type, const std::list<unsigned>& mailIds) override;

    void setCurViewMail(unsigned char type, unsigned mailId) override { viewed_ = { type, mailId }; }
    void getCurViewMail(unsigned char& type, unsigned& mailId) const override
    {
        type = viewed_.type;
        mailId = viewed_.mailId;
    }
    // The viewed mail is remembered by type and id, because a pointer would not survive a change
    // of the list. It is looked up each time, and the result is null once the mail is gone.
    MailData* getCurViewMail() override { return getMailByID(viewed_.type, viewed_.mailId); }

    void requestUnReadMailN() override { query("common.count", { { "type", unreadMails } }); }
    unsigned char getUnreadMailQty() const override { return unread_; }
    void setUnreadMailQty(unsigned char count) override { unread_ = count; }
    bool getIsHaveWarFieldMail(unsigned char mailType) const override;
    bool getLastTimeSelectedStatues() const override { return wasSelected_; }
    void setLastTimeSelectedStatues(bool selected) override { wasSelected_ = selected; }

private:
    static constexpr int unreadMails = 4; // the kind of count that the server is asked for

    void registerProtocalPair() override;
    void onEnterGame(bool) override;
    void reset() override;
    void askAnew() override
    {
        // Without an answer nothing would take these marks away, and requestDeleteMail would skip
        // those mails from then on.
        if (requests().hasLost())
            deleting_.clear();
        // A list that has not come yet is left to the query registered in onEnterGame; one that
        // has come may be out of date and is asked for again.
        if (!isWanted_)
            requestMailReceiveList();
    }
    bool onSynReceiveMailList(unsigned code, Json::Value* answer);
    bool onSynSendMailList(unsigned code, Json::Value* answer);
    bool onSvrReceiveNewMail(unsigned code, Json::Value* answer);
    bool onSvrDeleteMail(unsigned code, Json::Value* answer);
    bool onSvrSendMail(unsigned code, Json::Value* answer);
    bool onSvrGetAppend(unsigned code, Json::Value* answer);
    bool onSvrUpdateReadStatus(unsigned code, Json::Value* answer);
    bool onSvrClearNewStatus(unsigned code, Json::Value* answer);

    bool isListWanted() { return isWanted_; }
    void requestAbout(const char* route, unsigned mailId, const Json::Value& body);
    void changeUnread(int change);

    std::vector<MailData> lists_[SentMails + 1]; // by MailList
    struct Viewed {
        unsigned char type = NoMails;
        unsigned mailId = 0;
    };
    Viewed viewed_;
    std::set<unsigned> deleting_; // letters that the server was asked to delete
    unsigned char unread_ = 0;
    bool wasSelected_ = true;
    // True until the first answer to the list of received mails, whatever its code, and again
    // after a reset.
    bool isWanted_ = true;
};

void MailHandler::registerProtocalPair()
{
    on("mail.receiveList", &MailHandler::onSynReceiveMailList);
    on("mail.sendList", &MailHandler::onSynSendMailList);
    on("mail.newMail", &MailHandler::onSvrReceiveNewMail);
    on("mail.delMail", &MailHandler::onSvrDeleteMail);
    on("mail.sendMail", &MailHandler::onSvrSendMail);
    on("mail.getAtta", &MailHandler::onSvrGetAppend);
    on("mail.read", &MailHandler::onSvrUpdateReadStatus);
    on("mail.notNewMail", &MailHandler::onSvrClearNewStatus);
}

void MailHandler::onEnterGame(bool)
{
    GameDataQueryManager::getInstance()->addQueryProtocal(
        "mail.receiveList", this, &MailHandler::isListWanted, &MailHandler::requestMailReceiveList);
}

void MailHandler::reset()
{
    for (auto& list : lists_)
        list.clear();
    viewed_ = {};
    deleting_.clear();
    unread_ = 0;
    wasSelected_ = isWanted_ = true;
}

// Look-ups

unsigned MailHandler::getMailCount(unsigned char type) const
{
    const auto* list = getMailList(type);
    return list ? static_cast<unsigned>(list->size()) : 0;
}

MailData* MailHandler::getMailByIndex(unsigned char type, unsigned short index)
{
    // For an unknown type the count is 0, so no index is below it and the array is not touched.
    return index < getMailCount(type) ? &lists_[type][index] : nullptr;
}

int MailHandler::getMailIndexByID(unsigned char type, unsigned mailId) const
{
    const auto* list = getMailList(type);
    if (!list)
        return -1;
    // The position holds only until the list changes, since deletion and arrival shift the mails
    // behind it.
    const auto mail = std::ranges::find(*list, mailId, &MailData::id);
    return mail != list->end() ? static_cast<int>(mail - list->begin()) : -1;
}

MailData* MailHandler::getMailByID(unsigned char type, unsigned mailId)
{
    // Id 0 stands for no mail. The fresh state of viewed_ therefore finds nothing, even if a mail
    // with id 0 were in the list.
    const int index = mailId != 0 ? getMailIndexByID(type, mailId) : -1;
    return index >= 0 ? &lists_[type][static_cast<std::size_t>(index)] : nullptr;
}

bool MailHandler::getIsHaveWarFieldMail(unsigned char mailType) const
{
    // Looks at received mails only, and only at those not yet read.
    return std::ranges::any_of(
        lists_[ReceivedMails], [=](const MailData& mail) { return mail.mailType == mailType && !mail.read; });
}

void MailHandler::setReceiveMailNewState(unsigned mailId, bool isNew)
{
    if (MailData* mail = getMailByID(ReceivedMails, mailId))
        mail->isNew = isNew;
}

void MailHandler::changeUnread(int change)
{
    constexpr int most = std::numeric_limits<unsigned char>::max();
    // The sum is an int, so it can leave the range of the counter before it is clamped: 0 - 1
    // stays 0 and 255 + 1 stays 255. A bare cast would make them 255 and 0.
    unread_ = static_cast<unsigned char>(std::clamp(unread_ + change, 0, most));
}

// Lists

static MailAppendData attachmentOf(const Fields& fields)
{
    MailAppendData attachment;
    attachment.kind = kindOfAttachment(fields.get<unsigned>("type"));
    attachment.count = fields.get<unsigned>("count");
    fields.read("id", attachment.id).read("itemId", attachment.id); // "id" in sent mails
    fields.read("descrip", attachment.descrip).read("starLevel", attachment.starLevel);
    fields.read("level", attachment.level).read("inheritPro", attachment.inheritPro);
    return attachment;
}

static MailData mailOf(const Fields& fields)
{
    MailData mail;
    fields.read("id", mail.id).read("sender", mail.sender).read("receiver", mail.receiver);
    mail.read = fields.get<bool>("read");
    mail.isNew = fields.get<bool>("new");
    mail.haveGetAtt = fields.get<bool>("haveGetAtt");
    fields.read("sendTimeLong", mail.sendTimeLong).read("sendTime", mail.sendTime);
    fields.read("title", mail.title).read("context", mail.context);
    fields.read("path", mail.path).read("index", mail.index).read("mailType", mail.mailType);
    // Gold is summed up and does not appear among the attachments: 100 gold, one item and 50 gold
    // become 150 gold and one attachment.
    for (MailAppendData& attachment : Base::recordsOf(fields.list("attas"), attachmentOf))
        if (attachment.isGold())
            mail.gold += attachment.count;
        else
            mail.attachments.push_back(std::move(attachment));
    return mail;
}

bool MailHandler::onSynReceiveMailList(unsigned, Json::Value* answer)
{
    // Cleared before anything is checked, so an answer without data also ends the asking and
    // leaves the old list in place.
    isWanted_ = false;
    const Fields fields(answer);
    if (!fields.has("data"))
        return true;
    auto& mails = lists_[ReceivedMails];
    // The old list is set aside rather than dropped, because the loop below carries its seen marks
    // over to the new one.
    const std::vector<MailData> known = std::exchange(mails, Base::recordsOf(fields.list("data"), mailOf));
    // The list is kept in the reverse of the server's order; mails that arrive later are put at
    // its end.
    std::ranges::reverse(mails);
    for (const MailData& each : known)
        if (!each.isNew) // what he has seen stays seen, also when that is still on its way to the server
            setReceiveMailNewState(each.id, false);
    unread_ = 0;
    // Counted afresh from the new list instead of adjusted, which also removes any drift. With 300
    // unread mails the counter shows 255.
    changeUnread(static_cast<int>(std::ranges::count(mails, false, &MailData::read)));
    notifyMsg(MailsArrived);
    return true;
}

bool MailHandler::onSynSendMailList(unsigned, Json::Value* answer)
{
    // The records are taken from the answer itself here, not from a "data" member as for received
    // mails.
    std::ranges::move(Base::recordsOf(Base::listOf(answer), mailOf), std::back_inserter(lists_[SentMails]));
    return true;
}

bool MailHandler::onSvrReceiveNewMail(unsigned, Json::Value* answer)
{
    const Fields fields(answer);
    if (!fields.has("data"))
        return false;
    MailData mail = mailOf(fields.object("data"));
    // The player's own mails are reported by the same route. The sender tells them apart, and they
    // are filed as sent, read and not new.
    const bool isOwn = mail.sender == selfId();
    // Both marks stand beside "data" in this message, so they replace what mailOf read from inside
    // it.
    mail.read = isOwn || fields.get<bool>("read");
    mail.isNew = !isOwn && fields.get<bool>("new");
    auto& list = lists_[isOwn ? SentMails : ReceivedMails];
    const auto known = std::ranges::find(list, mail.id, &MailData::id); // more has come into it
    // A mail that is known and still unread has been counted already and adds nothing; an unknown
    // one, or one that had been read, adds one.
    if (!isOwn && (known == list.end() || known->read))
        changeUnread(1);
    notifyMsg(NewMailArrived, nullptr, isOwn, mail.id);
    // A mail that has grown loses its old place and goes to the end like a new one. The erasing
    // must come first, because push_back may invalidate the iterator.
    if (known != list.end())
        list.erase(known);
    list.push_back(std::move(mail));
    return true;
}

// What the player does with a mail

// Only about a mail that was received.
void MailHandler::requestAbout(const char* route, unsigned mailId, const Json::Value& body)
{
    // An unknown id sends nothing and gives the caller no sign of it. The body may be a single
    // number or an array, as the route needs.
    if (getMailByID(ReceivedMails, mailId))
        request(route, { { "mailId", body } });
}

void MailHandler::requestClearNewStatus(unsigned mailId)
{
    // This route takes an array even for one mail; the first append turns the null value into one.
    Json::Value ids;
    ids.append(mailId);
    requestAbout("mail.notNewMail", mailId, ids);
}

void MailHandler::requestDeleteMail(unsigned char type, const std::list<unsigned>& mailIds)
{
    // Only ids not yet under way are sent: if 5 is being deleted, asking for 5 and 7 sends 7
    // alone, and asking for 5 again sends nothing.
    Json::Value ids(Json::arrayValue);
    for (const unsigned id : mailIds)
        if (deleting_.insert(id).second) // he may have deleted it where it is read, and then in the list
            ids.append(id);
    if (!ids.empty())
        request("mail.delMail", { { "type", type }, { "data", ids } });
}

bool MailHandler::onSvrDeleteMail(unsigned code, Json::Value* answer)
{
    // The marks go before the code is checked, so mails whose deletion was refused can be deleted
    // again. The ids come from the request, since a refusal need not repeat them.
    for (const unsigned id : Base::valuesOf<unsigned>(asked().list("data")))
        deleting_.erase(id);
    if (code != 0)
        return false;
    const Fields fields(answer);
    const auto type = fields.get<unsigned char>("type");
    bool isAnyDeleted = false;
    for (const unsigned id : Base::valuesOf<unsigned>(fields.list("mailId"))) {
        // This also guards the array below: an unknown type gives -1, as does a mail that is
        // already gone, and both are skipped.
        const int index = getMailIndexByID(type, id);
        if (index < 0)
            continue;
        const auto mail = lists_[type].begin() + index;
        // Must be read before the erasing, which invalidates the iterator.
        if (!mail->read)
            changeUnread(-1);
        lists_[type].erase(mail);
        notify(MailDeleted, engine::make<DeletedMail>(type, id));
        isAnyDeleted = true;
    }
    // One text is shown however many mails went, and none if the answer named only unknown ones.
    if (isAnyDeleted)
        UI::screens().showMovingText(text(Texts::MailDeleted));
    return true;
}

void MailHandler::requestSendMail(const MailData& mail)
{
    // A mail without a receiver is dropped silently. The sender is the player himself, whatever
    // the record says.
    if (mail.receiver != 0)
        request("mail.sendMail",
            { { "sender", selfId() }, { "receiver", mail.receiver }, { "title", mail.title },
                { "context", mail.context } });
}

bool MailHandler::onSvrSendMail(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // What is kept is the server's record, not the draft that was sent; if the answer brings none,
    // the list stays as it is.
    if (answer && !answer->empty())
        lists_[SentMails].push_back(mailOf(Fields(answer)));
    return true;
}

bool MailHandler::onSvrGetAppend(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    MailData* mail = getMailByID(ReceivedMails, Fields(answer).get<unsigned>("mailId"));
    // The mail may have been deleted while the request was under way; then there is nothing to
    // empty and no text is shown.
    if (!mail)
        return true;
    // The mail itself stays in the list; only its contents are emptied, so the same gold and items
    // are not shown again.
    mail->haveGetAtt = true;
    mail->gold = 0;
    mail->attachments.clear();
    notifyMsg(MailAttachmentsTaken, nullptr, mail->id);
    UI::screens().showMovingText(text(Texts::MailTaken));
    return true;
}

bool MailHandler::onSvrUpdateReadStatus(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto mailId = Fields(answer).get<unsigned>("mailId");
    // Id 0 needs its own test because it equals viewed_.mailId while no mail is viewed. An answer
    // about a mail other than the viewed one changes nothing.
    if (mailId == 0 || mailId != viewed_.mailId)
        return true;
    // Whoever opens a mail again before the answer came has asked twice.
    if (MailData* mail = getCurViewMail(); mail && !std::exchange(mail->read, true))
        changeUnread(-1);
    notify(MailRead, viewed_.type, viewed_.mailId);
    return true;
}

bool MailHandler::onSvrClearNewStatus(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // An empty answer leaves the counter alone and notifies nobody.
    if (!answer || answer->empty())
        return true;
    unread_ = 0;
    notify(NewMailsSeen);
    return true;
}

REGISTER_HANDLER(14, MailHandler)

} // namespace DB

/*
 * Shows the letter that was made current in the mail handler, with the gold and things it holds,
 * and offers to take them or to delete it. onInstall remembers the letter's list and id, reports
 * it as read and fills the controls. Buttons only send requests; the layer goes when a message in
 * onReceiveNotifyMsg tells that this very letter was emptied or deleted.
 */
#include "names/MailMenu.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/NoticeColumn.h"
#include "game/UILayer/Screen.h"

#include <algorithm>

namespace UI {

constexpr float smallestTitle = 14;
constexpr NoticeColumn::Look ink{ .width = 490, .size = 24, .color = { 74, 44, 24 } };

namespace {

// A letter, and what lies in it.
class MailDetailLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // Fills both members, which the requests and the message checks below go by for as long as
        // the layer lives.
        mails_->getCurViewMail(list_, mailId_);
        const DB::MailData* mail = mails_->getCurViewMail();
        // Without a current letter there is nothing to fill the controls with, so the layer goes
        // before show is reached.
        if (!mail)
            return destroyMyself();
        // Asked for received letters that are still unread, so opening one again sends no second
        // request.
        if (!mail->read && list_ == DB::ReceivedMails)
            mails_->requestSetReadStatus(mailId_);
        show(*mail);
    }

    // Without things the text has all the room.
    void show(const DB::MailData& mail)
    {
        // Chooses between two layouts: a letter with things has the short text and Take, one
        // without has the long text and Delete. So a letter cannot be deleted here before it is
        // emptied.
        const bool hasThings = mail.CanGetAppend();
        getLabelById(MailMenu::Title)->setCompleteText(mail.title, smallestTitle);
        const auto text =
            NoticeColumn::inPlaceOf(*getControllById(hasThings ? MailMenu::Text : MailMenu::LongText));
        text->write(mail.context, ink);
        text->finish();
        showCtrlById(MailMenu::LongPaper, !hasThings);
        showCtrlById({ MailMenu::Things, MailMenu::Take }, hasThings);
        showCtrlById(MailMenu::Delete, !hasThings);
        // Things may come without gold, so the gold has a test of its own and "+0" is never seen.
        showCtrlById(MailMenu::Gold, hasThings && mail.gold > 0);
        setLabelStringWithFormat(MailMenu::GoldCount, "+%d", mail.gold);
        const std::vector<DB::Thing> things(mail.attachments.begin(), mail.attachments.end());
        showCtrlById(MailMenu::ThingsPaper, !things.empty()); // there may be gold alone
        showThings(
            *this, { .icon = MailMenu::ThingIcon, .count = MailMenu::ThingCount }, things, thingScale, "X%d");
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case MailMenu::Close:
            return close();
        case MailMenu::Take:
            // Room is checked only if something in the letter needs it. Gold alone goes straight
            // to the request, while one piece of equipment is enough to have the bags asked first.
            if (needsRoom() && !hasRoomInBags())
                return;
            mails_->requestGetAppend(mailId_);
            // Close is locked too, so that the player does not leave between the request and its
            // answer.
            return lockUntil({ MailMenu::Take, MailMenu::Close }, { DB::MailAttachmentsTaken });
        case MailMenu::Delete:
            return mails_->requestDeleteMail(list_, { mailId_ });
        }
    }

    bool needsRoom() const
    {
        // Without a current letter the answer is false, and the null is never followed.
        const DB::MailData* mail = mails_->getCurViewMail();
        return mail && std::ranges::any_of(mail->attachments, [](const DB::Thing& thing) {
            return thing.kind == DB::ThingKind::Card || thing.kind == DB::ThingKind::Equip;
        });
    }

    // What was in it flies to the player, and nothing is left to see.
    void letThingsGo()
    {
        constexpr float seconds = 0.6f;
        constexpr engine::Point up{ 0, 960 };
        // The flight lasts 0.6 seconds, and a tap during it could close the layer or send a
        // request a second time.
        enableCtrlById({ MailMenu::Close, MailMenu::Take, MailMenu::Delete }, false);
        const auto leave = engine::backInOut(engine::moveBy(seconds, up));
        // Gold and things share one movement, but only the sequence on the things ends in close,
        // so it is called once, when they are gone.
        getControllById(MailMenu::Gold)->run(leave);
        getControllById(MailMenu::Things)->run(engine::sequence({ leave, engine::call(this, [this] {
                                                                     close();
                                                                 }) }));
    }

    // There is nothing left to read, whoever has asked.
    void end() { isForOthers() ? destroyLayer(layerName()) : close(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The id comes as text and is compared, so that things taken from another letter do not
        // empty this one on the screen.
        if (msg->id == DB::MailAttachmentsTaken && DB::numberOf(engine::textOf(msg->obj1.get())) == mailId_)
            letThingsGo();
        // While the line was down it may have been deleted, or emptied.
        const DB::MailData* mail = mails_->getCurViewMail();
        // Take is visible if the letter held something when it was shown. That is set against what
        // the handler says now: offered then and gone now means it was emptied elsewhere. A letter
        // that never held anything stays open as long as it exists.
        const bool offersThings = getControllById(MailMenu::Take)->getCtrlIsVisible();
        if (msg->id == DB::MailsArrived && (!mail || (offersThings && !mail->CanGetAppend())))
            end();
        if (msg->id == DB::MailDeleted) {
            const auto* deleted = dynamic_cast<const DB::DeletedMail*>(msg->obj1.get());
            // List and id must both match, so an equal id in another list does not close this
            // letter.
            if (deleted && deleted->type == list_ && deleted->mailId == mailId_)
                end();
        }
        return false;
    }

    DB::IMailHandler* const mails_ = DB::handler<DB::IMailHandler>();
    unsigned char list_ = DB::NoMails;
    unsigned mailId_ = 0;
};

} // namespace

REGISTER_LAYER("MailMenu", MailDetailLayer)

} // namespace UI

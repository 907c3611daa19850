/*
 * Fills two tabbed lists, one of the attackers who struck the player and one of the letters he
 * received, from the arena and mail handlers. onInit sets up the lists, onLayerShow picks a tab,
 * and onTablistSelected then finds the first new letter and, on the reports tab, refreshes their
 * count. A tap is turned back into a record by its row, and the record is opened, challenged or
 * deleted. Requests change nothing in the lists themselves: the rows and counts follow when the
 * handlers' messages reach onReceiveNotifyMsg.
 */
#include "names/Information.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/GameLogic/icons/AttackerRow.h"
#include "game/GameLogic/messages/NoticeColumn.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/TextCut.h"
#include "names/texts/Mail.h"

#include <set>

namespace UI {

namespace {

// The values are tab indexes, 0 and 1: isOnLetters compares them with the selected index, so their
// order has to be that of the tabs on the screen.
enum Tab { Reports, Letters };
constexpr float smallestTitle = 14;
constexpr engine::Color readColor{ 146, 146, 146 }, unreadColor{ 255, 224, 116 };
// Both showAttacker and the timer's updateRevengeTimes get this one table of controls, so a row is
// filled and later refreshed through the same ids.
constexpr AttackerControls attackerRow{
    .person = { .card = Information::Card,
        .name = Information::Name,
        .rank = Information::Rank,
        .man = Information::Man,
        .woman = Information::Woman,
        .guild = Information::Guild,
        .power = Information::Power },
    .guards = Information::Guards,
    .time = Information::Time,
    .won = Information::Won,
    .lost = Information::Lost,
    .honour = Information::Honour,
    .soul = Information::Soul,
    .guardsLost = Information::GuardsLost,
    .cost = Information::Cost,
    .left = Information::Left,
    .leftIcon = Information::LeftIcon,
};

// As much of a long letter as its row has room for.
std::string beginningOf(const std::string& text, const KsLabelControll& place)
{
    // A text that fits comes back whole, without the ellipsis. The search below may therefore take
    // the full length as too long.
    if (place.canShowCompleteText(text))
        return text;
    // The cut counts characters, not bytes, so none is split in the middle. The ellipsis is part
    // of what is measured, so there is room for it too.
    const auto first = [&text](int count) { return Base::utf8_substr(text.c_str(), 0, count) + "…"; };
    // Halves the range between a length that fits and one that does not. With 10 characters and
    // room for 6 it tries 5, which fits, 7, which does not, and 6, which fits; then 6 and 7 are
    // neighbours and the loop ends.
    int fits = 0, tooMany = static_cast<int>(Base::utf8_parse(text).size());
    while (tooMany - fits > 1) {
        const int half = (fits + tooMany) / 2;
        (place.canShowCompleteText(first(half)) ? fits : tooMany) = half;
    }
    // If not even one character fits beside the ellipsis, fits is still 0 and the ellipsis stands
    // alone.
    return first(fits);
}

// What reached the player: letters, and the reports of those who attacked him. For a while he may take
// revenge on them.
class InformationLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The count is read from the handler when it is asked for, not stored. The fill function
        // dereferences its attacker without a test, so it counts on getting rows below that count.
        setList(Information::Attackers,
            { .count = [this] { return static_cast<int>(arena_->getAttackerCount()); },
                .fill = [this](KsTableViewCell& cell,
                            int row) { showAttacker(cell, attackerRow, *attacker(row)); },
                .empty = Information::Nobody,
                .tabs = Information::Tabs,
                .tab = Reports });
        // The id ties a row to its letter instead of its position; slideOut is later given the
        // same mail id to remove the right row.
        setList(Information::Letters,
            { .count = [this] { return static_cast<int>(mails_->getMailCount(DB::ReceivedMails)); },
                .fill = [this](KsTableViewCell& cell, int row) { showLetter(cell, *letter(row)); },
                .id = [this](int row) { return letter(row)->id; },
                .empty = Information::NoLetters,
                .tabs = Information::Tabs,
                .tab = Letters });
        // No message tells that time has passed, so the timer keeps the revenge times in the rows
        // up to date.
        counting_.start(
            1, [this](float) { updateRevengeTimes(*getTableViewById(Information::Attackers), attackerRow); });
    }

    // The first argument may carry a tab number. The pointer is tested, not the number, so a given
    // 0 still opens the reports; with null firstTab decides.
    void onLayerShow(engine::Object* tab, engine::Object*) override
    {
        showUnread();
        tablistSelected(Information::Tabs, tab ? engine::intOf(tab) : firstTab());
    }

    void showUnread() { getSubScriptById(Information::UnreadCount)->setInt(mails_->getUnreadMailQty()); }

    // Whoever sees the reports needs no count, here or in the main menu.
    void showReportCount()
    {
        // The attackers are marked before the count is set, so that hasNewAttacker below is asked
        // when this visit has already been taken into account.
        if (!isOnLetters())
            arena_->markAttackersSeen();
        // The number is that of all the reports, not of the new ones: with 5 reports of which 1 is
        // new it is 5, and with none new it is 0.
        getSubScriptById(Information::ReportCount)
            ->setInt(arena_->hasNewAttacker() ? static_cast<int>(arena_->getAttackerCount()) : 0);
    }

    void onUnInstall() override
    {
        // The tab is read from its control, so this is done before the base class uninstalls the
        // layer. firstTab asks for the stored value when there are both unread letters and
        // reports.
        mails_->setLastTimeSelectedStatues(isOnLetters());
        UILayerBase::onUnInstall();
    }

    bool isOnLetters() const { return getTabListById(Information::Tabs)->getSelectedIndex() == Letters; }

    // Where something is new; else the last one.
    Tab firstTab() const
    {
        // For letters the unread ones count, for attacks any report at all, seen or not.
        const bool isUnread = mails_->getUnreadMailQty() > 0, isAttacked = arena_->getAttackerCount() > 0;
        // With 2 unread letters and 3 reports the tab left last time wins. With the reports alone
        // it is Reports, and with unread letters alone, or neither, Letters.
        if (isUnread && isAttacked)
            return mails_->getLastTimeSelectedStatues() ? Letters : Reports;
        return isAttacked ? Reports : Letters;
    }

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        if (tab == Reports)
            showReportCount();
        // Starts from 0 at each selection and stops at the first new letter. For old, old, new
        // that is row 2; if none is new it is the row after the last, where the loop ends because
        // letter gives null.
        newLetter_ = 0;
        while (letter(newLetter_) && !letter(newLetter_)->isNew)
            ++newLetter_;
    }

    // Letters that came since the start of the game stand at the end.
    void onHouseOpenActionCallBack() override
    {
        // Rows drawn by now have given up their new marks, so the index stored by
        // onTablistSelected is used instead of a second search.
        if (isOnLetters())
            showTableViewCellAtIndex(Information::Letters, newLetter_, false);
    }

    const DB::ArenaAttacker* attacker(int row) const
    {
        return arena_->getAttackerByIndex(static_cast<unsigned>(row));
    }
    DB::MailData* letter(int row) const
    {
        return mails_->getMailByIndex(DB::ReceivedMails, static_cast<unsigned short>(row));
    }

    // A letter is new until it was seen here.
    void showLetter(const KsTableViewCell& cell, const DB::MailData& mail)
    {
        // Read and new are two marks: read chooses the colour, isNew the badge. A letter seen in
        // this list but not opened loses its badge and keeps the unread colour.
        const engine::Color color = mail.read ? readColor : unreadColor;
        cell.getLabelById(Information::Title)->setCompleteText(mail.title, smallestTitle);
        KsLabelControll& text = *cell.getLabelById(Information::Text);
        // The text goes through withLines before it is measured, so that the string tested for
        // room is the one that is shown.
        text.setString(beginningOf(NoticeColumn::withLines(mail.context), text));
        cell.setLabelString(Information::SendTime, mail.sendTime);
        for (const auto label : { Information::Title, Information::Text, Information::SendTime })
            cell.getLabelById(label)->setColor(color);
        text.setVerticalAlignment(engine::Align::Start);
        // An empty path is not tried at all, and a picture that cannot be set counts as none.
        // Picture and envelope are both switched each time, so a cell filled again keeps nothing
        // from its former letter.
        const bool hasPicture = !mail.path.empty()
            && cell.changeImageById(Information::Picture, { mail.path.c_str(), mail.index });
        cell.showCtrlById(Information::Picture, hasPicture);
        cell.showCtrlById(Information::Envelope, !hasPicture);
        cell.getSubScriptById(Information::New)->showNew(mail.isNew);
        if (!mail.isNew)
            return;
        // The badge was set above, so it stays for this drawing. Clearing the mark in the handler
        // along with the request makes the next filling return early instead of asking again.
        mails_->requestClearNewStatus(mail.id);
        mails_->setReceiveMailNewState(mail.id, false);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Information::Back:
            return leavePage();
        case Information::Look:
            // The row is looked up only now, and the list may have changed since it was drawn; a
            // tap on a row without a record does nothing.
            if (const DB::ArenaAttacker* him = attacker(row))
                lookAt(*him);
            return;
        case Information::Revenge:
            if (const DB::ArenaAttacker* him = attacker(row))
                takeRevenge(*him);
            return;
        case Information::Read:
        case Information::Open:
            if (const DB::MailData* mail = letter(row))
                open(*mail);
            return;
        case Information::Delete:
            if (const DB::MailData* mail = letter(row))
                deleteLetter(*mail);
        }
    }

    void takeRevenge(const DB::ArenaAttacker& attacker)
    {
        // The battle id goes along as avenges, which ties the new fight to the attack it answers.
        challenge({ .opponent = attacker, .avenges = static_cast<unsigned>(attacker.getBattleId()) });
        // Locked until the fighters arrive, so that a second tap does not send the same challenge
        // again.
        lockUntil(Information::Revenge, { DB::FightersArrived });
        AudioVarnInstance::shareInstance()->playCommonMusic(revengeSound);
    }

    void open(const DB::MailData& mail)
    {
        // Ids are never taken out of deleted_, so alone it would keep a letter shut even after its
        // deletion had failed. The lock on Delete tells whether a deletion is still under way.
        if (deleted_.contains(mail.id) && isLocked(Information::Delete))
            return; // it is on its way out
        // Has to come before showLayer, because MailMenu asks the handler for the current letter
        // while it is being installed.
        mails_->setCurViewMail(DB::ReceivedMails, mail.id);
        showLayer("MailMenu");
    }

    void deleteLetter(const DB::MailData& mail)
    {
        // Copies the id instead of holding the reference: the answer to the question may come when
        // the letter's record is no longer there.
        const auto remove = [this, id = mail.id] {
            deleted_.insert(id);
            mails_->requestDeleteMail(DB::ReceivedMails, { id });
        };
        // A letter that still holds something is deleted only through the question. The return
        // keeps the direct call below from running as well.
        if (mail.CanGetAppend())
            return ask(DB::text(Texts::MailDeleteAsk), remove);
        remove();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::MailRead:
            // The message carries the id as text. It is turned into a number and then into a row,
            // so that one cell is redrawn and not the whole list.
            getTableViewById(Information::Letters)
                ->updateCellAtIndex(mails_->getMailIndexByID(
                    DB::ReceivedMails, DB::numberOf(engine::textOf(msg->obj2.get()))));
            showUnread();
            break;
        case DB::NewMailsSeen:
            showUnread();
            break;
        case DB::NewMailArrived:
        case DB::MailsArrived:
            getTableViewById(Information::Letters)->reloadData();
            showUnread();
            break;
        case DB::MailDeleted:
            // If the message carries no DeletedMail the cast gives null; then no row slides out
            // and only the unread count is refreshed.
            if (const auto* deleted = dynamic_cast<const DB::DeletedMail*>(msg->obj1.get()))
                slideOut(Information::Letters, deleted->mailId);
            showUnread();
            break;
        // The badge only says that there was an attack. The reports have to be fetched, and
        // DefenseHistoryArrived then brings the count and the rows up to date.
        case DB::AttackedBadge:
            arena_->requestDefenseHistory();
            break;
        // With the reports tab open, showReportCount marks the arrivals as seen at once. A
        // finished revenge needs just the reload, so it joins below.
        case DB::DefenseHistoryArrived:
            showReportCount();
            [[fallthrough]];
        case DB::RevengeDone:
            getTableViewById(Information::Attackers)->reloadData();
            break;
        }
        return false;
    }

    DB::IMailHandler* const mails_ = DB::handler<DB::IMailHandler>();
    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    engine::Timer counting_;
    int newLetter_ = 0; // the first one
    std::set<unsigned> deleted_; // letters that the server was asked to delete
};

} // namespace

REGISTER_LAYER("Information", InformationLayer)

} // namespace UI

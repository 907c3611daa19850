/*
 * Drives the Information page and the MailMenu layer through a GameStage, and checks what the
 * controls show against what the mail and arena handlers hold. A test opens the page with
 * openPage, finds controls by id, taps them and lets the stage rest before it reads the result.
 * Where the time between a request and its answer matters, a test taps without resting and uses
 * network.delay, breaksAfter or deliver instead. Row indices and list indices are taken as equal
 * throughout.
 */
#include "names/texts/Mail.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Information.h"
#include "names/MailMenu.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

class Mail : public testing::Test {
protected:
    // As the main menu does.
    void openPage(const Base::Argument& from = {})
    {
        // The attacks set on the network reach the arena handler only with this answer, and the
        // page needs them when it chooses its tab.
        arena->requestDefenseHistory();
        game.rest();
        UI::LayerBase::showUI(UI::PageInformation, from);
        game.open("Information", from);
    }
    UI::LayerBase& page() { return *game.layer("Information"); }
    bool isShown(UI::ControlId id) { return page().getControllById(id)->visible(); }
    UI::KsTableViewCell& row(UI::Id<UI::KsTableView> list, int index)
    {
        return *page().getTableViewById(list)->cellAtIndex(index);
    }
    void tap(const UI::ControlAccess& place, UI::ControlId id)
    {
        // Tests that look at the moment before the answer call game.tap themselves, without this
        // rest.
        game.tap(*place.getControllById(id));
        game.rest();
    }
    int rowOf(const std::string& title)
    {
        // Looked up anew at each call, since rows move up when a letter goes. An unknown title
        // gives the size of the list, one past the last row.
        const auto& letters = *mails->getMailList(DB::ReceivedMails);
        return static_cast<int>(std::ranges::find(letters, title, &DB::MailData::title) - letters.begin());
    }

    // Must stay the first member: the stage has to stand before the handlers below are fetched.
    GameStage game;
    DB::IMailHandler* mails = DB::handler<DB::IMailHandler>();
    DB::IArenaHandler* arena = DB::handler<DB::IArenaHandler>();
};

} // namespace

TEST_F(Mail, OpensWhereSomethingIsNew)
{
    // Of attackers only zero or not zero counts. The other two are what the mail handler
    // remembers.
    struct Case {
        unsigned char unread;
        int attackers;
        bool wasOnLetters;
        UI::ControlId shown;
    };
    // If only one kind is new, it wins over the remembered tab: 0 unread and 1 attack show the
    // attackers although he was on the letters. If both are new, the remembered tab decides.
    constexpr Case cases[] = {
        { 2, 0, false, Information::Letters },
        { 0, 1, true, Information::Attackers },
        { 0, 0, false, Information::Letters },
        { 2, 1, true, Information::Letters },
        { 2, 1, false, Information::Attackers },
    };
    // A copy, because the cases without attackers overwrite the entry with an empty array.
    const Json::Value attacks = (*game.network.session.player)["attacks"];
    for (const Case& each : cases) {
        game.network.set("attacks", each.attackers ? attacks : Json::arrayValue);
        mails->setUnreadMailQty(each.unread);
        mails->setLastTimeSelectedStatues(each.wasOnLetters);
        openPage();
        // The pointer difference is the index of the failing case.
        EXPECT_TRUE(isShown(each.shown)) << &each - cases;
        // The next case has to open the page anew, or no tab would be chosen.
        UI::LayerBase::destroyLayer("Information");
        game.rest();
    }
    // Back at the end returns to the page shown before, so the war field has to come last.
    for (const int way : { UI::PageCenterMenu, UI::PageWarField }) {
        UI::LayerBase::showUI(way);
        game.rest();
    }
    // With the same attacks the last case showed the attackers, so here it is the argument that
    // brings the letters.
    openPage("1");
    EXPECT_TRUE(isShown(Information::Letters)) << "the camp war wants its letters";
    tap(page(), Information::Back);
    EXPECT_TRUE(game.layer("WarField"));
}

TEST_F(Mail, IsNewUntilItWasSeen)
{
    openPage();
    EXPECT_TRUE(row(Information::Letters, 0).getControllById(Information::New)->visible());
    EXPECT_FALSE(isShown(Information::UnreadCount));
    tap(page(), Information::ReportsTab);
    // Comes while the reports are open, so it counts as unread until he returns to the letters.
    // Its row then still bears the mark, though the count is gone.
    game.network.push("mail.newMail");
    game.rest();
    EXPECT_TRUE(isShown(Information::UnreadCount));
    tap(page(), Information::LettersTab);
    const int last = static_cast<int>(mails->getMailCount(DB::ReceivedMails)) - 1;
    EXPECT_TRUE(row(Information::Letters, last).getControllById(Information::New)->visible());
    EXPECT_FALSE(isShown(Information::UnreadCount));
}

// The list comes again, from before he has seen or deleted them.
TEST_F(Mail, IsNotNewAgainAfterACutLine)
{
    game.open("CenterMenu");
    game.network.breakLine();
    game.network.delay = 1;
    game.network.restoreLine();
    UI::LayerBase::showUI(UI::PageInformation, "1");
    game.pass(1);
    ASSERT_TRUE(game.layer("Information"));
    // With a delay of 1, a request that follows from an answer needs a further second, hence
    // several rounds.
    for (int i = 0; i < 5; ++i) {
        game.network.pass(1);
        game.rest();
    }
    EXPECT_THAT(game.network.refused, IsEmpty());
    game.network.delay = 0;

    tap(row(Information::Letters, rowOf("阵营战报")), Information::Open);
    // The line goes with this request, so its answer is lost: the menu stays until the line is
    // back, then closes.
    game.network.breaksAfter = "mail.delMail";
    tap(*game.layer("MailMenu"), MailMenu::Delete);
    ASSERT_TRUE(game.layer("MailMenu"));
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(game.layer("MailMenu"));
}

TEST_F(Mail, GivesAllOrNothing)
{
    openPage();
    const int gift = rowOf("节日大礼");
    tap(row(Information::Letters, gift), Information::Open);
    ASSERT_TRUE(game.layer("MailMenu"));
    EXPECT_TRUE(mails->getMailByIndex(DB::ReceivedMails, static_cast<unsigned short>(gift))->read);

    practice::Player& player = *game.network.session.player;
    const unsigned cards = player["cards"].size(), gold = player["info.gold"].asUInt();
    game.network.set("info.cardBpCount", cards + 1); // two cards lie in it
    tap(*game.layer("MailMenu"), MailMenu::Take);
    // Room for one card where two are needed refuses the whole letter, so the gold stays as well.
    EXPECT_THAT(game.network.refused, Contains("mail.getAtta 155"));
    EXPECT_EQ(player["info.gold"].asUInt(), gold);

    game.network.set("info.cardBpCount", cards + 2);
    // Two taps without a rest between them must take the gift once: two cards and 888 gold, not
    // double.
    game.tap("MailMenu", MailMenu::Take);
    game.tap("MailMenu", MailMenu::Take);
    game.rest();
    EXPECT_FALSE(game.layer("MailMenu"));
    EXPECT_EQ(player["cards"].size(), cards + 2);
    EXPECT_EQ(player["info.gold"].asUInt(), gold + 888);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::MailTaken)));

    // Nothing is lost any more, and a second tap touches no other letter.
    const unsigned left = mails->getMailCount(DB::ReceivedMails) - 1u;
    // Held across both taps, so that the second meets the same control while its row leaves.
    const UI::KsControllBase& button = *row(Information::Letters, gift).getControllById(Information::Delete);
    game.tap(button);
    game.tap(button);
    game.rest();
    EXPECT_THAT(game.screens.boxes, IsEmpty());
    EXPECT_FALSE(game.layer("MailMenu"));
    EXPECT_EQ(mails->getMailCount(DB::ReceivedMails), left);
    // This letter still asks before it goes, unlike the emptied one, so the count falls only after
    // the answer.
    tap(row(Information::Letters, rowOf("阵营功勋")), Information::Delete);
    ASSERT_EQ(game.screens.boxes.size(), 1u);
    EXPECT_EQ(mails->getMailCount(DB::ReceivedMails), left);
    game.screens.answer(UI::BoxOk);
    game.rest();
    EXPECT_EQ(mails->getMailCount(DB::ReceivedMails), left - 1);
}

TEST_F(Mail, EndsAtOnceWithoutALetter)
{
    openPage();
    // No letter is found under 77, so the menu closes itself on opening.
    mails->setCurViewMail(DB::ReceivedMails, 77);
    game.open("MailMenu");
    EXPECT_FALSE(game.layer("MailMenu"));
}

TEST_F(Mail, RevengeIsTakenFromTheReports)
{
    openPage();
    tap(page(), Information::ReportsTab);
    const UI::KsTableViewCell& attack = row(Information::Attackers, 1);
    EXPECT_TRUE(attack.getControllById(Information::Left)->visible());
    EXPECT_FALSE(row(Information::Attackers, 2).getControllById(Information::Left)->visible());
    tap(attack, Information::Revenge);
    EXPECT_TRUE(game.layer("PVE"));
    // The row tapped and the handler's index must mean the same attacker on the server too.
    EXPECT_EQ((*game.network.session.player)["fight.about"]["userRole"].asString(),
        arena->getAttackerByIndex(1)->getNickName());
    EXPECT_EQ(arena->getAttackerByIndex(1)->getRevengeTime(), 0u);
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST_F(Mail, ATapBelowALetterThatLeavesDeletesNoOther)
{
    for (int i = 0; i < 3; ++i)
        game.network.push("mail.newMail");
    openPage();
    const int last = static_cast<int>(mails->getMailCount(DB::ReceivedMails)) - 1;
    page().showTableViewCellAtIndex(Information::Letters, last, false);
    game.rest();
    // With 10 letters last is 9: the first tap deletes row 7, the second hits row 8 while row 7 is
    // still leaving and must do nothing. So 9 letters remain, which is last.
    for (const int below : { 2, 1 }) {
        game.tap(*row(Information::Letters, last - below).getControllById(Information::Delete));
        game.network.deliver();
        game.step();
    }
    game.rest();
    EXPECT_EQ(mails->getMailCount(DB::ReceivedMails), last);

    // Whatever he opens before the answer, the one that is gone leaves.
    const UI::KsTableViewCell &deleted = row(Information::Letters, last - 1),
                              &read = row(Information::Letters, last - 2);
    game.tap(*deleted.getControllById(Information::Delete));
    game.tap(*read.getControllById(Information::Open));
    game.network.deliver();
    // Short enough to catch the row on its way out, left of the one that stays.
    game.pass(0.1f);
    EXPECT_LT(deleted.position().x, read.position().x);

    // Where it is read and in the list: each letter is deleted once.
    game.rest();
    // Cleared so that only the two requests for the same letter are counted, of which one may be
    // sent.
    game.network.sent.clear();
    for (int i = 0; i < 2; ++i)
        mails->requestDeleteMail(DB::ReceivedMails, { mails->getCurViewMail()->id });
    EXPECT_EQ(game.network.sent.size(), 1U);
}

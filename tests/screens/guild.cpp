/*
 * Plays the pages of a guild and its dragon as a player would: a test opens a page, taps its
 * buttons, and compares the last line told, the open layer and the handlers' data with what should
 * follow. What the server knows is changed through game.network.set; the client hears of it by a
 * request or a pushed notice, and game.rest() then comes before the checks. Several tests delay,
 * refuse or lose an answer, so that it meets the player elsewhere. The steps within a test build
 * on each other, so their order matters.
 */
#include "names/texts/Guild.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "names/BottomMenu.h"
#include "names/CardHouse.h"
#include "names/CenterMenu.h"
#include "names/Consortia.h"
#include "names/ConsortiaAppointment.h"
#include "names/ConsortiaApproval.h"
#include "names/ConsortiaCreateConfirm.h"
#include "names/ConsortiaDragonCity.h"
#include "names/ConsortiaOperate.h"
#include "names/ConsortiaRank.h"
#include "names/ConsortiaTransfer.h"
#include "names/ConsortiaTransferConfirm.h"
#include "names/DragonCityBattleWait.h"
#include "names/PVE.h"
#include "names/SpeakLayer.h"
#include "names/texts/Appoint.h"
#include "names/texts/Approval.h"
#include "names/texts/Code.h"
#include "names/texts/Dragon.h"
#include "names/texts/Post.h"
#include "tests/screens/PlayedPages.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Guild : public PlayedPages {
protected:
    // Takes the player out of his guild on the server's side alone. The client goes on with what
    // it knew until a request or a pushed consortia.notice tells it otherwise, so callers add one
    // of these, or call this before the pages are opened.
    void leaveGuild()
    {
        // The whole object is replaced first. The two fields set afterwards would be wiped out in
        // the other order, and with them "no guild" is spelled out as post 0 and an empty name.
        game.network.set("guild", Json::objectValue);
        game.network.set("guild.roleId", 0);
        game.network.set("guild.name", "");
    }

    // The client's own guild data, to be compared with what the pages show. Some tests also send
    // requests through it directly, to bring about a change that no page on the stage has asked
    // for.
    DB::IConsortiaHandler* guild = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

TEST_F(Guild, TakesInWhoeverAppliesIfThereIsRoom)
{
    leaveGuild();
    game.open("CenterMenu");
    // Without a guild the dragon's page still opens; it is the sign-up that is turned down, with a
    // line that says why.
    tap("CenterMenu", CenterMenu::Dragon);
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Apply);
    EXPECT_EQ(lastLine(), DB::text(Texts::DragonNeedsGuild));
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Back);
    tap("CenterMenu", CenterMenu::Guild);
    ASSERT_TRUE(game.layer("ConsortiaRank"));
    // The parameter hides the fixture's handler of the same name: in here guild is a row of the
    // ranking. The row is looked up again after the tap, so the text is read from the row that
    // stands there by then.
    auto applyTo = [this](int guild) {
        tapIn(row("ConsortiaRank", ConsortiaRank::Guilds, guild), ConsortiaRank::Apply);
        return text(row("ConsortiaRank", ConsortiaRank::Guilds, guild), ConsortiaRank::ApplyText);
    };
    EXPECT_EQ(applyTo(0), DB::text(Texts::GuildApply)); // it is full
    EXPECT_EQ(applyTo(1), DB::text(Texts::GuildApplied));
    // Copied before the page is left, since it is compared further down with the title of the page
    // that opens.
    const std::string name = guild->getConsortiaRankData()[1].name;
    tap("ConsortiaRank", ConsortiaRank::Back);
    // The same button led to the ranking a moment ago. Now that the application was taken at once,
    // it leads to the guild's own page.
    tap("CenterMenu", CenterMenu::Guild);
    ASSERT_TRUE(game.layer("Consortia"));
    EXPECT_EQ(text(*game.layer("Consortia"), Consortia::Name), name);
    // Whoever has just come in may expel nobody, and the refusal to let him appoint, below,
    // follows from the same low post.
    EXPECT_FALSE(guild->checkFirePermission());
    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::Appoint);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildAppointLeader));
    tap("ConsortiaOperate", ConsortiaOperate::Leave);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildLeft));
    EXPECT_TRUE(game.layer("ConsortiaRank"));
}

TEST_F(Guild, IsCountedAnewWhileTheRankingIsOpen)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    tap("Consortia", Consortia::Ranking);
    // Finds the player's guild in the ranking by its name and reads the member count that its row
    // shows. The distance from the start of the list serves as the row number, so the guild has to
    // be in the list: if it were not, the number would be one past the last row.
    const auto own = [this] {
        const auto& guilds = guild->getConsortiaRankData();
        const auto found =
            std::ranges::find(guilds, guild->getCheckHaveData().name, &DB::ConsortiaRankData::name);
        return text(row("ConsortiaRank", ConsortiaRank::Guilds, static_cast<int>(found - guilds.begin())),
            ConsortiaRank::Members);
    };
    const std::string before = own();
    // The last member is expelled through the handler, because the ranking stays open and has no
    // button for it. The notice then has to renew the row on show, not just the data behind it.
    guild->requestConsortiaExpelMember(guild->getConsortiaMembersData().back().getUserGuid());
    game.network.push("consortia.notice");
    game.rest();
    EXPECT_NE(own(), before);
}

TEST_F(Guild, IsFoundedAndGrows)
{
    // Brings the player back to the founding box from wherever he is. Both requests have to be
    // answered before the page opens, hence the deliver() between them and openPage(): otherwise
    // the ranking would still go by the guild he has just lost.
    const auto goFounding = [this] {
        leaveGuild();
        guild->requestConsortiaCheck();
        guild->requestConsortiaRank();
        game.network.deliver();
        openPage(UI::PageConsortiaRank);
        tap("ConsortiaRank", ConsortiaRank::Found);
    };
    UI::LayerBase::showUI(UI::PageConsortiaRank);
    game.open("ConsortiaRank");
    // Level 29 is one short and 30 is enough, so the two rounds mark both sides of the limit.
    game.network.set("info.level", 29);
    goFounding();
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildNeedsLevel));
    game.network.set("info.level", 30);
    goFounding();
    // Enters a name, confirms it and hands back the line that follows. The box must be open, as
    // its layer is used without a check; the calls in a row below therefore also show that a
    // refusal leaves the box where it is.
    const auto found = [this](const std::string& name) {
        UI::LayerBase* box = game.layer("ConsortiaCreateConfirm");
        box->setLabelString(ConsortiaCreateConfirm::Name, name);
        tap("ConsortiaCreateConfirm", ConsortiaCreateConfirm::Confirm);
        return lastLine();
    };
    EXPECT_EQ(found(""), DB::text(Texts::GuildNameEmpty));
    // Six characters are one too many: the name of five used further down gets past this check and
    // fails on the gold instead.
    EXPECT_EQ(found("青龙白虎朱雀"), DB::text(Texts::GuildNameLong));
    EXPECT_EQ(found(guild->getConsortiaRankData()[3].name), DB::text(Texts::GuildNameTaken));
    // One coin below the price. With 2000 the same name gets through to the server, as the next
    // answer shows.
    game.network.set("info.gold", 1999);
    EXPECT_EQ(found("常山赵子龙"), DB::text(Texts::GuildNeedsGold));
    game.network.set("info.gold", 2000);
    // The refusal holds for a single answer. The same name is sent again two lines below, with
    // nothing reset, and the guild is founded.
    game.network.refusal = practice::NameTaken; // somebody took it a moment ago
    EXPECT_EQ(found("常山赵子龙"), DB::text(Texts::CodeNameTaken));
    found("常山赵子龙");
    ASSERT_TRUE(game.layer("Consortia"));
    EXPECT_EQ(text(*game.layer("Consortia"), Consortia::Name), "常山赵子龙");
    EXPECT_EQ(guild->getConsortiaMembersData().size(), 1u);

    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::Applications);
    const auto first = [this]() -> auto&
    {
        return row("ConsortiaApproval", ConsortiaApproval::Applications, 0);
    };
    // The taps follow each other with just one delivery and one step between them, without the
    // rest that would let the list settle. The first accepts the applicant in row 0; by the second
    // another may have moved up into that row, and he must not be accepted unseen.
    for (int taps = 0; taps < 2; ++taps) { // the second one is not meant for the next
        game.tap(*first().getControllById(ConsortiaApproval::Accept));
        game.network.deliver();
        game.step();
    }
    game.rest();
    EXPECT_EQ(lastLine(), DB::text(Texts::ApprovalYes));
    tapIn(first(), ConsortiaApproval::Refuse);
    EXPECT_EQ(lastLine(), DB::text(Texts::ApprovalNo));
    // Tells whether the second tap counted. One was accepted and one refused, and two are left;
    // had the hasty tap accepted another, there would be one left here and three members instead
    // of two below.
    EXPECT_EQ(guild->getConsortiaApprovalData().size(), 2u);
    tap("ConsortiaApproval", ConsortiaApproval::Back);
    tap("ConsortiaOperate", ConsortiaOperate::Back);
    EXPECT_EQ(guild->getConsortiaMembersData().size(), 2u);
    // Row 0 is the founder, so the accepted applicant stands in row 1, with the lowest sort of
    // welcome: a plain member's post.
    EXPECT_EQ(text(row("Consortia", Consortia::Members, 1), Consortia::Post), DB::text(Texts::PostMember));

    goFounding();
    // Set again so that the second founding meets the price whatever the first one left over.
    game.network.set("info.gold", 2000);
    game.network.breaksAfter = "consortia.create"; // it is paid, and the answer lost
    // The line returned here is of no interest, since the answer never arrives. The page must stay
    // away until the connection is back, and then open by itself, for the guild does exist on the
    // server.
    found("锦马超");
    EXPECT_FALSE(game.layer("Consortia"));
    game.network.restoreLine();
    game.rest();
    EXPECT_TRUE(game.layer("Consortia"));
}

// What he asked before belongs to that visit.
TEST_F(Guild, AnAnswerOverTheNextLineLeadsNobodyAway)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    tap("Consortia", Consortia::Manage);
    // The line breaks once the member list has been asked for, so the way back to the guild's page
    // is still waiting for its answer when the player goes elsewhere.
    game.network.breaksAfter = "consortia.memberList";
    tap("ConsortiaOperate", ConsortiaOperate::Back);
    openPage(UI::PageCenterMenu);
    // He is on the same page again from which he had asked. That must not make the old question
    // count: when the line is restored, an answer to it would otherwise carry him off to the
    // guild's page.
    openPage(UI::PageConsortiaOperate);
    game.network.restoreLine();
    game.rest();
    EXPECT_TRUE(game.layer("ConsortiaOperate"));
}

TEST_F(Guild, LeadsNobodyOutOfTheChat)
{
    game.open("CenterMenu");
    openPage(UI::PageCenterMenu);
    // With a delay of one second the answer to the tap on the guild is still under way when the
    // chat is opened. The delay is then taken back and a second passes, so the answer comes in
    // while he is in the chat, which has to stay open.
    game.network.delay = 1;
    tap("CenterMenu", CenterMenu::Guild);
    tap("SpeakLayer", SpeakLayer::Chat);
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    EXPECT_TRUE(game.layer("Chat"));
}

TEST_F(Guild, IsLedAndHandedOver)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    // Looks the row up on each call instead of keeping a reference, because expelling somebody
    // moves the rows below him up.
    const auto member = [this](int index) -> auto&
    {
        return row("Consortia", Consortia::Members, index);
    };
    const std::string expelled = text(member(2), Consortia::MemberName);
    // Both taps come without a rest between them. The first makes the button appear under the
    // finger, and the second must not be taken for a decision: the same member is still in row 2
    // afterwards.
    for (int tap = 0; tap < 2; ++tap)
        game.tap(*member(2).getControllById(Consortia::Expel)); // which appears with the first
    game.rest();
    EXPECT_EQ(text(member(2), Consortia::MemberName), expelled);
    tapIn(member(2), Consortia::Choose);
    // In a chosen row the post makes way, and the button to expel can be tapped.
    EXPECT_FALSE(member(2).getLabelById(Consortia::Post)->getCtrlIsVisible());
    tapIn(member(2), Consortia::Expel);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildExpelled));
    // The member who has moved up into row 2. He is the next to go, so his name is kept for the
    // comparison after the visit to the card house.
    const std::string next = text(member(2), Consortia::MemberName);
    EXPECT_NE(next, expelled);
    tapIn(member(2), Consortia::Choose);
    // A plain tap, after which the page is changed at once, before the answer has been waited for.
    // The expulsion must still be seen when he comes back, although the page was not on show when
    // it was confirmed.
    game.tap(*member(2).getControllById(Consortia::Expel));
    UI::LayerBase::showUI(UI::PageCardHouse);
    game.pass(1); // the answer finds him there
    game.rest();
    tap("CardHouse", CardHouse::Back);
    EXPECT_NE(text(member(2), Consortia::MemberName), next);

    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::Appoint);
    const auto deputy = [this](int index) -> auto&
    {
        return row("ConsortiaAppointment", ConsortiaAppointment::Members, index);
    };
    // The tap has no effect on the count: it stays at none of five, as the arguments 0 and 5 in
    // the check say.
    tapIn(deputy(0), ConsortiaAppointment::Choose); // he is one
    EXPECT_EQ(text(*game.layer("ConsortiaAppointment"), ConsortiaAppointment::Chosen),
        DB::text(Texts::GuildChosen, 0, 5));
    tapIn(deputy(1), ConsortiaAppointment::Choose);
    EXPECT_TRUE(deputy(1).getControllById(ConsortiaAppointment::Mark)->getCtrlIsVisible());
    // He leaves meanwhile.
    const std::string left = text(deputy(1), ConsortiaAppointment::MemberName);
    const std::size_t before = guild->getConsortiaMembersData().size();
    // The handler's list without the player runs in the same order as the rows, so entry 1 is the
    // member just marked in row 1.
    guild->requestConsortiaExpelMember(guild->getConsortiaMembersDataExceptSelf()[1].getUserGuid());
    game.network.push("consortia.notice");
    game.rest();
    EXPECT_EQ(guild->getConsortiaMembersData().size(), before - 1);
    EXPECT_NE(text(deputy(1), ConsortiaAppointment::MemberName), left);
    // The mark goes with the member. If the choice were kept by row number, the one who moved up
    // into row 1 would now count as chosen and the line would say one of five.
    EXPECT_EQ(text(*game.layer("ConsortiaAppointment"), ConsortiaAppointment::Chosen),
        DB::text(Texts::GuildChosen, 0, 5));
    tapIn(deputy(1), ConsortiaAppointment::Choose);
    tap("ConsortiaAppointment", ConsortiaAppointment::Appoint);
    EXPECT_EQ(lastLine(), DB::text(Texts::AppointDone));

    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    // Row 1 is the member appointed a moment ago, which the check of his post confirms. The name
    // is copied before the tap, because it is needed after the guild has changed hands.
    auto& heir = row("ConsortiaTransfer", ConsortiaTransfer::Members, 1);
    EXPECT_EQ(text(heir, ConsortiaTransfer::Post), DB::text(Texts::PostDeputy));
    const std::string name = text(heir, ConsortiaTransfer::MemberName);
    tapIn(heir, ConsortiaTransfer::Choose);
    tap("ConsortiaTransferConfirm", ConsortiaTransferConfirm::Confirm);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildHandedOver));
    // The same button that opened the list before now gives a refusal, since the player is no
    // longer the leader.
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildHandOverLeader));
    tap("ConsortiaOperate", ConsortiaOperate::Back);
    // The leader stands in the first row, so the heir has moved up there.
    EXPECT_EQ(text(member(0), Consortia::MemberName), name);

    // Others may give the player another post at any time.
    const auto become = [this](int post) {
        game.network.set("guild.roleId", post);
        game.network.push("consortia.notice");
        game.rest();
    };
    // Post 1 has the leader's rights and post 2 has not: with 1 the hint about expelling is shown
    // and the list of heirs opens, with 2 the hand-over is refused.
    become(1);
    EXPECT_TRUE(game.layer("Consortia")->getControllById(Consortia::ExpelHint)->visibleOnStage());
    tap("Consortia", Consortia::Manage);
    // Changed while the page with the buttons is open. The tap must go by the new post and not by
    // the one he had when the page opened.
    become(2);
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildHandOverLeader));
    tap("ConsortiaOperate", ConsortiaOperate::Applications);
    // This time the post changes while another page covers the way back, so the page he returns to
    // has to take up the new one as well.
    become(1);
    tap("ConsortiaApproval", ConsortiaApproval::Back);
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    EXPECT_TRUE(game.layer("ConsortiaTransfer"));

    // They may expel him, and another guild take him in.
    openPage(UI::PageConsortia);
    // Cleared together with the guild. The test of expulsion further down likewise fills this
    // field with the guild's name for a member and empties it for an outsider.
    game.network.set("info.TODO1", "");
    leaveGuild();
    game.network.push("consortia.notice");
    game.rest();
    ASSERT_TRUE(game.layer("ConsortiaRank"));
    game.network.set("guild.name", "白虎堂");
    // Sends the notice for both changes, the name set above and the post. The ranking is open
    // meanwhile, and its button for founding must vanish from a player who has a guild.
    become(3);
    EXPECT_FALSE(game.layer("ConsortiaRank")->getControllById(ConsortiaRank::Found)->getCtrlIsVisible());
    // A reference into the handler's list, used for the name and for the leader's nickname. The
    // assertion on the name makes sure that entry 0 is the guild that took him in.
    const DB::ConsortiaRankData& joined = guild->getConsortiaRankData()[0];
    ASSERT_EQ(joined.name, "白虎堂");
    tap("ConsortiaRank", ConsortiaRank::Back);
    EXPECT_EQ(text(member(0), Consortia::MemberName), joined.getNickName());
}

TEST_F(Guild, TakesNoNoticeAndNoNewcomerToTheTop)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    // The same identifier names the box to write in and, in the check below, the box whose content
    // is read: once the notice is sent, the box is empty again.
    tap("Consortia", Consortia::Notice);
    game.type("明晚屠龙");
    game.returnKey();
    game.rest();
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildNotice));
    EXPECT_EQ(game.layer("Consortia")->getEditBoxById(Consortia::Notice)->getContent(), "");

    // The list without the player himself, because the rows of both pages that follow are counted
    // like that. The index found here serves for either; should nobody hold the newcomer's post,
    // it would point past the last row.
    const auto members = guild->getConsortiaMembersDataExceptSelf();
    const auto newcomer = static_cast<int>(
        std::ranges::find(members, DB::Newcomer, &DB::ConsortiaMembersData::roleId) - members.begin());
    // Brings the row into view and rests before looking it up, as the newcomer may stand further
    // down than the page shows. Works for both lists because layer, list and button are passed in.
    const auto choose = [&](const char* layer, UI::Id<UI::KsTableView> list, UI::ControlId button) {
        game.layer(layer)->showTableViewCellAtIndex(list, newcomer, false);
        game.rest();
        tapIn(row(layer, list, newcomer), button);
        return lastLine();
    };
    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::Appoint);
    EXPECT_EQ(choose("ConsortiaAppointment", ConsortiaAppointment::Members, ConsortiaAppointment::Choose),
        DB::text(Texts::AppointTooNew));
    tap("ConsortiaAppointment", ConsortiaAppointment::Back);
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    EXPECT_EQ(choose("ConsortiaTransfer", ConsortiaTransfer::Members, ConsortiaTransfer::Choose),
        DB::text(Texts::GuildLeaderTooNew));
}

TEST_F(Guild, IsHandedOverAlsoWhenTheAnswerIsLost)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    tapIn(row("ConsortiaTransfer", ConsortiaTransfer::Members, 1), ConsortiaTransfer::Choose);
    // The hand-over is carried out and just its answer lost. Once the line is back, the question
    // must close and the player be led on as if he had heard the answer, not be left to confirm a
    // second time.
    game.network.breaksAfter = "consortia.handover";
    tap("ConsortiaTransferConfirm", ConsortiaTransferConfirm::Confirm);
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(game.layer("ConsortiaTransferConfirm"));
    EXPECT_TRUE(game.layer("ConsortiaOperate"));
}

TEST_F(Guild, IsNoPlaceToReturnToForWhoeverWasExpelled)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Guild);
    // Leaves the guild's page open behind the cards, as the place to which Back leads. He is
    // expelled meanwhile, so Back has to lead to the ranking instead.
    tap("BottomMenu", BottomMenu::Cards);
    leaveGuild();
    game.network.push("consortia.notice");
    game.rest();
    tap("CardHouse", CardHouse::Back);
    EXPECT_TRUE(game.layer("ConsortiaRank"));
}

// He closes the question before the answer, and may go on.
TEST_F(Guild, IsFoundedAndHandedOverWithoutAWait)
{
    // Confirms and closes the box while the answer is held back for a second. The delay stays
    // switched on, so a call of hearAnswer() has to follow before anything else is asked.
    const auto confirmAndClose = [this](const char* popUp, UI::ControlId confirm, UI::ControlId close) {
        game.network.delay = 1;
        tap(popUp, confirm);
        tap(popUp, close);
        EXPECT_FALSE(game.layer(popUp));
    };
    // The delay is taken away first, so that it does not slow down further requests; then the
    // second passes that the held answer was waiting for.
    const auto hearAnswer = [this] {
        game.network.delay = 0;
        game.network.pass(1);
        game.rest();
    };
    game.open("CenterMenu");
    // The first round waits for the answer on the ranking, the second has gone back from it as
    // well. In both, the new guild's page must open by itself.
    for (const auto& [name, goesBack] : { std::pair("锦马超", false), { "汉升", true } }) {
        leaveGuild();
        // The second round starts from the page of the guild founded in the first, so the way
        // begins at the centre menu again.
        openPage(UI::PageCenterMenu);
        tap("CenterMenu", CenterMenu::Guild);
        tap("ConsortiaRank", ConsortiaRank::Found);
        game.layer("ConsortiaCreateConfirm")->setLabelString(ConsortiaCreateConfirm::Name, name);
        confirmAndClose(
            "ConsortiaCreateConfirm", ConsortiaCreateConfirm::Confirm, ConsortiaCreateConfirm::Close);
        if (goesBack)
            tap("ConsortiaRank", ConsortiaRank::Back);
        hearAnswer();
        ASSERT_TRUE(game.layer("Consortia"));
        EXPECT_EQ(text(*game.layer("Consortia"), Consortia::Name), name);
    }

    tap("Consortia", Consortia::Manage);
    tap("ConsortiaOperate", ConsortiaOperate::Applications);
    // A guild just founded has its founder as the sole member. Somebody has to be taken in before
    // there is anyone to hand it to.
    tapIn(row("ConsortiaApproval", ConsortiaApproval::Applications, 0), ConsortiaApproval::Accept);
    tap("ConsortiaApproval", ConsortiaApproval::Back);
    tap("ConsortiaOperate", ConsortiaOperate::HandOver);
    tapIn(row("ConsortiaTransfer", ConsortiaTransfer::Members, 0), ConsortiaTransfer::Choose);
    confirmAndClose(
        "ConsortiaTransferConfirm", ConsortiaTransferConfirm::Confirm, ConsortiaTransferConfirm::Cancel);
    hearAnswer();
    EXPECT_EQ(lastLine(), DB::text(Texts::GuildHandedOver));
    EXPECT_TRUE(game.layer("ConsortiaOperate"));
}

TEST_F(Guild, IsLeftWithAllItsPagesByWhoeverIsExpelled)
{
    // A copy taken before the first expulsion, with which every round restores the membership that
    // the round before took away.
    const Json::Value own = (*game.network.session.player)["guild"];
    game.open("CenterMenu");
    for (const auto& [page, layer] : { std::pair(UI::PageConsortiaOperate, "ConsortiaOperate"),
             { UI::PageConsortiaApproval, "ConsortiaApproval" },
             { UI::PageConsortiaAppointment, "ConsortiaAppointment" },
             { UI::PageConsortiaTransfer, "ConsortiaTransfer" } }) {
        SCOPED_TRACE(layer);
        openPage(UI::PageCenterMenu);
        game.network.set("guild", own);
        game.network.set("info.TODO1", own["name"]);
        tap("CenterMenu", CenterMenu::Guild);
        tap("Consortia", Consortia::Manage);
        // Opened directly, whichever page it is, so that he is on it when the notice comes. Each
        // of the four has to give way to the ranking.
        openPage(page);
        ASSERT_TRUE(game.layer(layer));
        leaveGuild();
        game.network.set("info.TODO1", "");
        game.network.push("consortia.notice");
        game.rest();
        EXPECT_TRUE(game.layer("ConsortiaRank"));
    }
    // After the expulsion the pages may ask whether he has a guild, and be told no. Any other
    // refused request would mean that a page went on asking for data of a guild he is not in. An
    // empty list passes too.
    EXPECT_THAT(game.network.refused, testing::Each(testing::StartsWith("consortia.myHave")))
        << "he asked for more";
}

TEST_F(Guild, HuntsItsDragonAtTheAppointedHour)
{
    auto* dragon = DB::handler<DB::IDragonCityHandler>();
    const auto isShown = [this](UI::ControlId id) {
        return game.layer("ConsortiaDragonCity")->getControllById(id)->visibleOnStage();
    };
    const auto life = [this] {
        return game.layer("ConsortiaDragonCity")
            ->getProgressTimerById(ConsortiaDragonCity::Life)
            ->getPercentage();
    };
    // Lets the game run until the layer appears, for at most 60 * 30 = 1800 frames. A heart beat
    // goes out at frames 0, 150, 300 and so on, which makes twelve if the time runs out. The
    // result tells whether the layer came.
    const auto play = [this](const char* layer) {
        for (int frame = 0; frame < 60 * 30 && !game.layer(layer); ++frame) {
            game.network.deliver();
            if (frame % (5 * 30) == 0)
                game.network.sendGameMsg("sys.gameHeartBeat", Json::Value(), false, {});
            game.step();
        }
        game.rest();
        return game.layer(layer) != nullptr;
    };
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Dragon);
    ASSERT_TRUE(isShown(ConsortiaDragonCity::SignUp));
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Apply);
    EXPECT_EQ(lastLine(), DB::text(Texts::DragonSignedUp));

    // The hour comes while the page is open.
    const auto now = DB::handler<DB::ISystemInfoHandler>()->getServerTime();
    // One second after the time just read, so the page learns of the hour before it strikes and
    // has to change its view while it is open.
    game.network.set("hunt.startTime", Json::Int64(now + 1));
    dragon->requestDragonCityIndex();
    game.rest();
    ASSERT_TRUE(isShown(ConsortiaDragonCity::Hunt));
    game.network.set("hunt.startTime", 1);
    // Others strike before his eyes.
    const UI::KsTableView& reports =
        *game.layer("ConsortiaDragonCity")->getTableViewById(ConsortiaDragonCity::Reports);
    // A report has no fixed moment, so heart beats are sent until the first row exists, sixty at
    // the most. The assertion below tells a report from a wait in vain.
    for (int beats = 0; beats < 60 && !reports.cellAtIndex(0); ++beats) {
        game.network.sendGameMsg("sys.gameHeartBeat", Json::Value(), false, {});
        game.rest();
    }
    ASSERT_TRUE(reports.cellAtIndex(0));
    EXPECT_NE(text(*reports.cellAtIndex(0), ConsortiaDragonCity::Line), "");
    EXPECT_LT(life(), 100);
    // Little life is left so that the one battle below ends the hunt; the page is expected to say
    // at the end that it is over, with the life at 0.
    game.network.set("hunt.leftHp", 1000);
    // For a minute after the time read above the heroes are resting and joining is refused.
    // Setting it back to 0 lets the same tap succeed.
    game.network.set("hunter.restsUntil", Json::Int64(now + 60));
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Join);
    EXPECT_EQ(lastLine(), DB::text(Texts::CodeHeroesRest));
    game.network.set("hunter.restsUntil", 0);
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Join);
    ASSERT_TRUE(play("PVE"));
    // The confirmation is lost on the way. When the line is back the player must be seen waiting,
    // and the battle must still begin and reach its end.
    game.network.breaksAfter = "dragon.joinConfirm"; // without it nobody begins
    tap("PVE", PVE::Start);
    game.network.restoreLine();
    game.rest();
    EXPECT_TRUE(game.layer("DragonCityBattleWait"));
    ASSERT_TRUE(play("PVEend"));
    EXPECT_FALSE(game.layer("DragonCityBattleWait"));
    EXPECT_FALSE(dragon->getFightReportVector().empty());
    game.network.push("player.levelUp"); // is celebrated over the page that follows
    // Named with its class to get the tap on a point; the game's own tap is given a control.
    game.TestStage::tap({ 320, 480 });
    ASSERT_TRUE(play("ConsortiaDragonCity"));
    ASSERT_TRUE(game.layer("Levelup"));
    for (int level = 0; level < 2; ++level) { // the box speaks of each
        game.TestStage::tap({ 320, 100 });
        game.rest();
    }

    // He is slain.
    ASSERT_TRUE(isShown(ConsortiaDragonCity::Over));
    EXPECT_EQ(life(), 0);
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Award);
    EXPECT_EQ(lastLine(), DB::text(Texts::DragonGiftTaken));
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Ranking);
    EXPECT_TRUE(game.layer("ConsortiaDPSRank"));
    // In the whole play just the attempt to join during the rest was refused. The lost
    // confirmation has not led to a request that the server turned down.
    EXPECT_THAT(game.network.refused, ElementsAre("dragon.join 8"));
}

TEST_F(Guild, SeesTheDragonComeAndGoWithoutItsLeader)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Dragon);
    // With this post he may watch but not sign the guild up, and so he has no part in the hunt
    // either.
    game.network.set("guild.roleId", 2);
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Apply);
    EXPECT_EQ(lastLine(), DB::text(Texts::DragonLeaderOnly));
    const auto now = DB::handler<DB::ISystemInfoHandler>()->getServerTime();
    // The hunt lasts from two to six seconds after now, so the page has to change twice while the
    // test waits.
    game.network.set("hunt.startTime", Json::Int64(now + 2));
    game.network.set("hunt.endTime", Json::Int64(now + 6));
    DB::handler<DB::IDragonCityHandler>()->requestDragonCityIndex();
    game.rest();
    // Moves the server's time and the game's on together, a second a round, until the view is
    // seen. Eight rounds are enough for either change: the hunt begins after about two and is over
    // after about six.
    const auto awaitView = [this](UI::ControlId view) {
        for (int seconds = 0; seconds < 8 && !game.sees("ConsortiaDragonCity", view); ++seconds) {
            game.network.pass(1);
            game.network.deliver();
            game.pass(1);
        }
        return game.sees("ConsortiaDragonCity", view);
    };
    ASSERT_TRUE(awaitView(ConsortiaDragonCity::Hunt));
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Join);
    EXPECT_EQ(lastLine(), DB::text(Texts::DragonSignUpFirst));
    ASSERT_TRUE(awaitView(ConsortiaDragonCity::Over));
    // The hunt is over, but he never joined it, so there is no award for him to take.
    EXPECT_FALSE(
        game.layer("ConsortiaDragonCity")->getControllById(ConsortiaDragonCity::Award)->getCtrlIsEnable());
}

TEST_F(Guild, LetsAHunterLeaveWhileHeWaits)
{
    game.open("CenterMenu");
    tap("CenterMenu", CenterMenu::Dragon);
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Apply);
    // A start long past, so that the hunt is on as soon as the page has asked for its state.
    game.network.set("hunt.startTime", 1);
    DB::handler<DB::IDragonCityHandler>()->requestDragonCityIndex();
    game.rest();
    tap("ConsortiaDragonCity", ConsortiaDragonCity::Join);
    ASSERT_TRUE(game.awaitLayer("PVE"));
    game.rest();
    tap("PVE", PVE::Start);
    ASSERT_TRUE(game.layer("DragonCityBattleWait"));
    EXPECT_EQ(text(*game.layer("DragonCityBattleWait"), DragonCityBattleWait::Waiting),
        DB::text(Texts::DragonWaiting, 4));
    // Leaving the wait leads back to the dragon's page, without the battle having begun.
    tap("DragonCityBattleWait", DragonCityBattleWait::DragonCity);
    EXPECT_TRUE(game.layer("ConsortiaDragonCity"));
}

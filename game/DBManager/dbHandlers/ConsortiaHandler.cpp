/*
 * Keeps what the client knows of the player's guild and of the others: his membership and post,
 * the guild ranking, the applications and the members. Requests go to the server, and their
 * answers are stored here and announced by a message, after which the getters have the new data.
 * The permission checks rest on the post in info_, which comes from the guild check and from the
 * member list. Messages about changed posts therefore come back into onReceiveNotifyMsg(), which
 * asks for the members again.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDragonCityHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/base/Screens.h"

#include <algorithm>
#include <utility>

namespace DB {

// What it takes to found a guild.
static constexpr unsigned short founderLevel = 30;
static constexpr unsigned founderGold = 2000;

class ConsortiaHandler : public IConsortiaHandler {
public:
    void requestConsortiaCheck() override { query("consortia.myHave"); }
    const ConsortiaCheckInfo& getCheckHaveData() const override { return info_; }
    // Goes through show() instead of an assignment: the server's answers assign haveGuild, and a
    // refused creation calls takeBack() on it.
    void setConsortiaCheck(bool haveGuild) override { info_.haveGuild.show(haveGuild); }

    void requestConsortiaRank() override { query("consortia.rank"); }
    std::vector<ConsortiaRankData>& getConsortiaRankData() override { return ranking_; }
    void requestConsortiaCreate(const ConsortiaCreateData* guild) override
    {
        // The answer handler reads the name back from the request under this same key, so the two
        // have to be changed together.
        request("consortia.create", { { "bloodName", guild->bloodName } });
    }
    void requestConsortiaApply(unsigned bloodId) override
    {
        request("consortia.apply", { { "bloodId", bloodId } });
    }

    void requestConsortiaApprovalList() override { query("consortia.applyList"); }
    std::vector<ConsortiaApprovalData>& getConsortiaApprovalData() override { return applications_; }
    void requestConsortiaApprovalProcess(const ConsortiaApprovalProcessData* decision) override
    {
        request("consortia.applyProcess", { { "id", decision->id }, { "oper", decision->oper } });
    }
    void onDeleteApprovalId(unsigned applyId) override;

    void requestConsortiaMembers() override { query("consortia.memberList"); }
    const std::vector<ConsortiaMembersData>& getConsortiaMembersData() const override { return members_; }
    const std::vector<ConsortiaMembersData>& getConsortiaMembersDataExceptSelf() override;
    void onDeleteMembersData(unsigned userId) override;
    void requestConsortiaExpelMember(unsigned userId) override
    {
        request("consortia.expel", { { "userId", userId } });
    }
    void requestConsortiaAppointViceChairman(std::vector<unsigned> userIds) override;
    void requestConsortiaTransferChairman(unsigned toUserId) override
    {
        request("consortia.handover", { { "toUserId", toUserId } });
    }
    const ConsortiaMembersData& getTransferChairmanData() const override { return heir_; }
    // Copies the member, so the choice outlasts a new member list. The pointer must not be null.
    void setTransferChairmanData(const ConsortiaMembersData* member) override { heir_ = *member; }
    void requestConsortiaLeave() override { request("consortia.leave"); }
    void requestConsortiaDismiss() override { request("consortia.dismiss"); }

    bool checkFirePermission() const override { return leads(); }
    // A smaller number is a higher post. The comparison is strict, so members of equal post can't
    // expel each other.
    bool compareFirePermission(unsigned char role) const override { return info_.roleId < role; }
    bool checkTransferPermission() const override { return info_.roleId == Chairman; }
    bool checkAppointViceChairmanPermission() const override { return info_.roleId == Chairman; }
    bool checkIsHoldChairman(unsigned char role) const override { return role < Newcomer; }
    // Relies on the order of the post numbers: everything up to and including ViceChairman may
    // decide on applications.
    bool checkApprovalPermission() const override { return info_.roleId <= ViceChairman; }
    bool checkSignUpDragonCityPermission() const override { return info_.roleId == Chairman; }
    bool checkModifyConsortiaNoticePermission() const override { return leads(); }
    bool checkCreateConsortiaPermission() override;
    bool checkCreateConsortiaGold() override;

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void registerProtocalPair() override;
    void reset() override;
    bool onSvrSynConsortiaCheck(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaRank(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaCreate(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaApprovalList(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaLeave(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaDismiss(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaMembers(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaExpelMember(unsigned code, Json::Value* answer);
    bool onSvrSynConsortiaNotice(unsigned code, Json::Value* answer);

    // Shared by the checks for expelling members and for changing the notice, so a change here
    // affects both.
    bool leads() const { return info_.roleId == Chairman || info_.roleId == ViceChairman; }
    const PlayerInfo* player() const;

    ConsortiaCheckInfo info_;
    bool isNamed_ = false; // the player's record names a guild
    std::vector<ConsortiaRankData> ranking_;
    std::vector<ConsortiaApprovalData> applications_;
    // others_ is the member list without the player. It is filled only when
    // getConsortiaMembersDataExceptSelf() is called and does not follow members_ by itself.
    std::vector<ConsortiaMembersData> members_, others_;
    ConsortiaMembersData heir_;
};

void ConsortiaHandler::registerProtocalPair()
{
    // Answers that carry data or change the state have a method of their own. Those registered
    // with onSuccess only send a message, and applyProcess names a second one for a refusal.
    on("consortia.myHave", &ConsortiaHandler::onSvrSynConsortiaCheck);
    on("consortia.rank", &ConsortiaHandler::onSvrSynConsortiaRank);
    on("consortia.create", &ConsortiaHandler::onSvrSynConsortiaCreate);
    onSuccess("consortia.apply", GuildApplied);
    on("consortia.applyList", &ConsortiaHandler::onSvrSynConsortiaApprovalList);
    onSuccess("consortia.applyProcess", GuildApplicationDone, GuildApplicationRefused);
    on("consortia.leave", &ConsortiaHandler::onSvrSynConsortiaLeave);
    on("consortia.dismiss", &ConsortiaHandler::onSvrSynConsortiaDismiss);
    onSuccess("consortia.handover", GuildHandedOver);
    on("consortia.memberList", &ConsortiaHandler::onSvrSynConsortiaMembers);
    onSuccess("consortia.appoint", GuildVicesAppointed);
    on("consortia.expel", &ConsortiaHandler::onSvrSynConsortiaExpelMember);
    on("consortia.notice", &ConsortiaHandler::onSvrSynConsortiaNotice);
}

void ConsortiaHandler::reset()
{
    info_ = {};
    // Left true, this would make the next player's record without a guild name look like the loss
    // of a guild.
    isNamed_ = false;
    ranking_.clear();
    applications_.clear();
    members_.clear();
    others_.clear();
    heir_ = {};
}

// Null when there is no player handler, or when that handler has no record to give. Callers have
// to test for it.
const PlayerInfo* ConsortiaHandler::player() const
{
    auto* players = peer<IPlayerInfoHandler>();
    return players ? players->GetPlayerInfo() : nullptr;
}

// The player's own guild

bool ConsortiaHandler::onSvrSynConsortiaCheck(unsigned code, Json::Value* answer)
{
    // Any code other than 0 is taken as "no guild". The name and post then keep their old values,
    // and the message is sent in both cases.
    info_.haveGuild = code == 0;
    if (code == 0) {
        info_.name = Fields(answer).get<std::string>("name");
        info_.roleId = Fields(answer).get<std::uint8_t>("roleId");
    }
    notify(GuildChecked);
    return true;
}

bool ConsortiaHandler::checkCreateConsortiaPermission()
{
    const PlayerInfo* founder = player();
    // The limit itself is enough: level 30 passes, 29 does not. Without a player record the answer
    // is no.
    return founder && founder->getLevel() >= founderLevel;
}

bool ConsortiaHandler::checkCreateConsortiaGold()
{
    const PlayerInfo* founder = player();
    // As with the level, exactly 2000 gold is enough.
    return founder && founder->getGold() >= founderGold;
}

bool ConsortiaHandler::onSvrSynConsortiaCreate(unsigned code, Json::Value*)
{
    if (code != 0) {
        // Undoes what setConsortiaCheck() may have shown before the server refused.
        info_.haveGuild.takeBack();
        return false;
    }
    info_.haveGuild = true;
    // The name is taken from the request, as the answer is not read. The founder's post follows
    // with the member list, which GuildCreated sets off in onReceiveNotifyMsg().
    info_.name = asked().get<std::string>("bloodName");
    notify(GuildCreated);
    return true;
}

bool ConsortiaHandler::onSvrSynConsortiaLeave(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // Only the flag changes. Name, post and member list stay until the next answer or reset(), so
    // haveGuild has to be looked at before them.
    info_.haveGuild = false;
    notify(GuildLeft);
    return true;
}

bool ConsortiaHandler::onSvrSynConsortiaDismiss(unsigned code, Json::Value*)
{
    if (code == 0)
        info_.haveGuild = false;
    // A refusal is announced too, while onSvrSynConsortiaLeave() sends a message only on success.
    notify(code == 0 ? GuildDismissed : GuildDismissRefused);
    return code == 0;
}

bool ConsortiaHandler::onSvrSynConsortiaNotice(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    UI::screens().showMovingText(fields.get<std::string>("content"));
    if (auto* dragon = peer<IDragonCityHandler>()) {
        // The over sign is written with each notice, so it can also go back to false. The sign-up
        // below is only ever set here, never withdrawn.
        dragon->setDragonCityFightOverSign(fields.get<bool>("over"));
        if (fields.get<bool>("apply")) {
            dragon->setDragonCitySignUpState(true);
            // The dragon city handler keeps the sign-up twice, as its own flag and in the city
            // data, so both are set before the message goes out.
            dragon->setDragonCitySignUpDate(1);
            notify(DragonCityGuildSignedUp);
        }
    }
    notify(GuildNoticeArrived);
    return true;
}

bool ConsortiaHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case GuildCreated:
    case GuildApplicationDone:
    case GuildVicesAppointed:
    case GuildHandedOver:
        requestConsortiaMembers(); // with their new posts, also the player's own
        break;
    case PlayerChanged: // somebody else may end his membership; then only his record tells
        // Has to stay under the last label: a case added below would jump past this initialisation
        // and not compile.
        const bool isNamed = player() && !player()->getGuildName().empty();
        // exchange() stores the new value and returns the old one, so the condition holds only on
        // the step from a name to none. A record that has had no name yet, as may happen just
        // after founding, leaves haveGuild alone.
        if (std::exchange(isNamed_, isNamed) && !isNamed)
            info_.haveGuild = false;
        break;
    }
    return false;
}

// All guilds, and those who want to join this one

static void readGuild(const Fields& fields, ConsortiaRankData& guild)
{
    fields.read("rank", guild.rank).read("bloodId", guild.bloodId).read("name", guild.name);
    fields.read("members", guild.members).read("allMember", guild.allMember).read("apply", guild.apply);
}

bool ConsortiaHandler::onSvrSynConsortiaRank(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // The whole list is replaced, so pointers to its elements must not be kept beyond an answer.
    ranking_ = playersOf(Base::listOf(answer), readGuild);
    notify(GuildRankingArrived);
    return true;
}

static void readApplication(const Fields& fields, ConsortiaApprovalData& application)
{
    fields.read("applyId", application.applyId).read("fans", application.fans);
    fields.read("approve", application.approve);
}

bool ConsortiaHandler::onSvrSynConsortiaApprovalList(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    applications_ = playersOf(Base::listOf(answer), readApplication);
    notify(GuildApplicationsArrived);
    return true;
}

void ConsortiaHandler::onDeleteApprovalId(unsigned applyId)
{
    // Changes the local list only and sends nothing. An id that is not in it is ignored.
    const auto application = std::ranges::find(applications_, applyId, &ConsortiaApprovalData::applyId);
    if (application != applications_.end())
        applications_.erase(application);
}

// Members

static void removeMember(std::vector<ConsortiaMembersData>& members, unsigned userId)
{
    // At most one entry is removed, and an unknown user id changes nothing. Both the deletion of a
    // member and the list without the player rely on that.
    const auto member = std::ranges::find(members, userId, &ConsortiaMembersData::getUserGuid);
    if (member != members.end())
        members.erase(member);
}

static void readPost(const Fields& fields, ConsortiaMembersData& member)
{
    fields.read("roleId", member.roleId);
}

bool ConsortiaHandler::onSvrSynConsortiaMembers(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    members_ = playersOf(Base::listOf(answer), readPost);
    const auto self = std::ranges::find(members_, selfId(), &ConsortiaMembersData::getUserGuid);
    // The player's own entry refreshes the post that the permission checks use, for instance after
    // he has handed over the chair. If he is not in the list, the old post stays.
    if (self != members_.end())
        info_.roleId = self->roleId;
    notify(GuildMembersArrived);
    return true;
}

const std::vector<ConsortiaMembersData>& ConsortiaHandler::getConsortiaMembersDataExceptSelf()
{
    // Built from members_ on each call, which leaves the full list intact. The returned reference
    // is to the same vector each time, so a later call changes what an earlier caller sees.
    others_ = members_;
    removeMember(others_, selfId());
    return others_;
}

void ConsortiaHandler::onDeleteMembersData(unsigned userId)
{
    removeMember(members_, userId);
}

bool ConsortiaHandler::onSvrSynConsortiaExpelMember(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // The id comes from the request being answered. The member goes before the message is sent, so
    // listeners already find the shorter list.
    onDeleteMembersData(asked().get<unsigned>("userId"));
    notify(GuildMemberExpelled);
    return true;
}

void ConsortiaHandler::requestConsortiaAppointViceChairman(std::vector<unsigned> userIds)
{
    // Created as an array from the start, so that no ids at all are sent as an empty array and not
    // as null.
    Json::Value body(Json::arrayValue);
    for (const unsigned userId : userIds)
        body.append(userId);
    request("consortia.appoint", body);
}

REGISTER_HANDLER(26, ConsortiaHandler)

} // namespace DB

/*
 * Answers the game's guild requests by changing who bears which guild's name and post. A guild has
 * no record of its own here: it exists while somebody bears its name, and its list is gathered
 * anew from the players and the world's other people. Handlers look up members through membersOf,
 * write through setPost and tell those concerned. Notices find the guild through the player who
 * asks, so it matters whether they come before or after setPost.
 */
#include "practice/Guild.h"

#include "practice/Language.h"
#include "practice/Rankings.h"

#include <algorithm>
#include <set>

namespace practice {

// Everybody in practice/people.json begins in some guild; those who play join them, lead them and found more.
namespace {

// The numbers are kept as roleId and compared: above Outside a lower one ranks higher, and sorting
// by them brings the leader to the front. Outside has to stay 0, as the hunt tests roleId against
// a plain 0.
enum Post { Outside, Leader, Deputy, Member, Newcomer };
constexpr unsigned mostMembers = 13;

std::string guildOf(const Player& player)
{
    return player.state["guild"]["name"].asString();
}

// Somebody who does not play has no state of his own, so his change goes to the world as a few
// fields. Outside empties the guild's name, whatever guild was passed. For those who do not play,
// that guild is then remembered in refusedBy, which keeps listApplicants from offering them to it
// again, be they refused or expelled.
void setPost(Request& request, const std::string& guild, const Json::Value& userId, Post post)
{
    Player* const player = request.world.player(userId.asUInt());
    const std::string name = post == Outside ? "" : guild;
    if (!player) {
        Json::Value fields;
        fields["TODO1"] = name;
        fields["roleId"] = post;
        if (post == Outside)
            fields["refusedBy"] = guild;
        return request.world.changePerson(userId.asString(), fields);
    }
    // This has to be compared before the next lines write the name, or both would be equal and the
    // old guild's hunt would stay. A mere change of post keeps the hunt.
    if ((*player)["guild.name"] != name)
        (*player)["hunt"] = Json::objectValue; // another guild has another one
    (*player)["guild.name"] = (*player)["info.TODO1"] = name;
    (*player)["guild.roleId"] = post;
    (*player)["guild.appliedTo"] = "";
    request.world.keep(*player);
}

// Others decided about him.
void tellHim(Request& request, const Json::Value& userId, const std::string& text)
{
    // Whoever asks is passed over, so dismiss can send the whole guild through here, himself
    // included.
    if (Player* const player = request.world.player(userId.asUInt()); player && player != &request.player)
        player->tell(guildNews(text));
}

std::string nameOf(Request& request, const Json::Value& userId)
{
    return personIn(request, userId.asUInt())["userRole"].asString();
}

// The leader first.
Json::Value membersOf(Request& request, const std::string& guild)
{
    std::vector<Json::Value> members;
    // Players without a guild bear the empty name. Without the first test an empty guild would
    // gather them all.
    for (Player* player : request.world.players())
        if (!guild.empty() && guildOf(*player) == guild)
            members.push_back(asPerson(request.world, *player));
    for (const Json::Value* list : { &request.world.people, &request.world.crowd })
        for (const Json::Value& person : *list)
            if (person["roleId"] != Outside && person["TODO1"] == guild)
                members.push_back(person);
    // Leader 1, Deputy 2, Member 3: ascending order puts the leader at index 0, where allGuilds,
    // tellOwn and the hunt's heartbeat look for him. The sort is stable, so players stay before
    // others of the same post.
    std::ranges::stable_sort(members, {}, [](const Json::Value& member) { return member["roleId"].asInt(); });
    Json::Value list(Json::arrayValue);
    for (const Json::Value& member : members)
        list.append(member);
    return list;
}

// His post in the player's guild.
int postOf(Request& request, const Json::Value& userId)
{
    // Looks through the player's own guild alone. Somebody in another guild is Outside too, and
    // callers use that as their test of membership.
    for (const Json::Value& member : fellowsOf(request))
        if (member["userId"].asUInt() == userId.asUInt())
            return member["roleId"].asInt();
    return Outside;
}

// A guild is called by the number of its leader.
std::vector<Json::Value> allGuilds(Request& request)
{
    // A set, since many bear the same name. Players without a guild put in the empty name, which
    // is dropped below when nobody is found for it.
    std::set<std::string> names;
    for (const Json::Value& person : request.world.crowd)
        names.insert(person["TODO1"].asString());
    for (const Player* player : request.world.players())
        names.insert(guildOf(*player));
    std::vector<Json::Value> guilds;
    for (const std::string& name : names) {
        const Json::Value members = membersOf(request, name);
        if (members.empty())
            continue;
        // The guild's row begins as a copy of its leader's, so his other fields stay in it. Its
        // bloodId is his number and changes when the guild is handed over.
        Json::Value guild = members[0];
        guild["bloodId"] = guild["userId"];
        guild["name"] = name;
        guild["members"] = members.size();
        guild["allMember"] = mostMembers;
        guild["apply"] = request.player["guild.appliedTo"] == name ? 1 : 0;
        guilds.push_back(guild);
    }
    return guilds;
}

Code found(Request& request)
{
    // The empty name means no guild, and membersOf finds no player under it. It has to be turned
    // down before the test for a name in use, which would let it pass.
    const std::string name = request.ask["bloodName"].asString();
    if (name.empty())
        return NotPossible;
    if (!membersOf(request, name).empty())
        return NameTaken;
    setPost(request, name, request.player.id(), Leader);
    return Done;
}

Code apply(Request& request)
{
    // The wish is noted before the room is looked at: with 12 members the answer is Done, with 13
    // it is GuildFull, and either way tellOwn may take him in later. A second application replaces
    // the first.
    for (const Json::Value& guild : allGuilds(request))
        if (guild["bloodId"].asUInt() == request.ask["bloodId"].asUInt()) {
            request.player["guild.appliedTo"] = guild["name"];
            return guild["members"].asUInt() < mostMembers ? Done : GuildFull;
        }
    return NoSuchThing;
}

// By the next time that the player asks, a guild with room has taken him in, unless its leader is there to decide
// that.
Code tellOwn(Request& request)
{
    // Without an application this is empty, no members are found and he is not taken in. setPost
    // clears the application, so it is used once.
    const std::string wanted = request.player["guild.appliedTo"].asString();
    const Json::Value members = membersOf(request, wanted);
    if (!members.empty() && members.size() < mostMembers
        && !request.world.playerAwake(members[0]["userId"].asUInt())) {
        setPost(request, wanted, request.player.id(), Member);
        // Comes after setPost, because the notice goes to the guild that the player is in by then.
        noticeGuild(request, say("%s加入了公会！", { nameOf(request, request.player.id()) }));
    }
    return request.player.number("guild.roleId") == Outside ? NotPossible : Done;
}

// Whoever has no guild wants to join the player's; those who play ask for it.
Code listApplicants(Request& request)
{
    constexpr int firstNumber = 10000; // of applications
    const std::string guild = guildOf(request.player);
    Json::Value& applicants = request.got["applicants"] = Json::arrayValue;
    for (Player* player : request.world.players())
        if ((*player)["guild.appliedTo"] == guild)
            applicants.append(asPerson(request.world, *player));
    for (const Json::Value& person : request.world.people)
        if (person["roleId"] == Outside && person["refusedBy"] != guild)
            applicants.append(person);
    // Made from the user's number, so a later request finds the same application with nothing
    // stored: user 57 has 10057.
    for (Json::Value& applicant : applicants)
        applicant["applyId"] = firstNumber + applicant["userId"].asInt();
    return Done;
}

Code answerApplicant(Request& request)
{
    constexpr int yes = 1;
    // Gathers the list anew to find the applicant by his applyId. It also stays in request.got, as
    // it was before the answer took effect.
    listApplicants(request);
    const bool isTaken = request.ask["oper"] == yes;
    // Full at 13. A refusal needs no room, so it passes.
    if (isTaken && fellowsOf(request).size() >= mostMembers)
        return GuildFull;
    for (const Json::Value& applicant : request.got["applicants"])
        if (applicant["applyId"] == request.ask["id"]) {
            // A refusal goes through setPost as well: it clears a player's application, or notes
            // the refusing guild for somebody who does not play.
            setPost(request, guildOf(request.player), applicant["userId"], isTaken ? Member : Outside);
            if (isTaken)
                noticeGuild(request, say("%s加入了公会！", { applicant["userRole"].asString() }));
            else
                tellHim(
                    request, applicant["userId"], say("%s谢绝了您的入会申请。", { guildOf(request.player) }));
            return Done;
        }
    return NoSuchThing;
}

Code expel(Request& request)
{
    const int post = postOf(request, request.ask["userId"]);
    if (post == Outside)
        return NoSuchThing;
    // The other's post must have the higher number: a deputy (2) may expel a member (3), but
    // neither the leader, another deputy nor himself.
    if (post <= request.player.number("guild.roleId"))
        return NotPossible;
    setPost(request, guildOf(request.player), request.ask["userId"], Outside);
    tellHim(request, request.ask["userId"], say("您已被移出公会。"));
    noticeGuild(request, say("%s离开了公会。", { nameOf(request, request.ask["userId"]) }));
    return Done;
}

// Newcomers are given no post.
Code checkCandidate(Request& request, const Json::Value& userId)
{
    // The leader is turned down too. Otherwise he could hand the guild to himself, and the second
    // setPost of handOver would make him a plain member.
    const int post = postOf(request, userId);
    if (post == Outside)
        return NoSuchThing;
    return post == Deputy || post == Member ? Done : NotPossible;
}

// All of them or nobody.
Code appoint(Request& request)
{
    // The ask is itself the list of user numbers. It is gone through twice, because nothing would
    // undo the first appointments if a later one failed.
    for (const Json::Value& userId : request.ask)
        if (const Code code = checkCandidate(request, userId); code != Done)
            return code;
    for (const Json::Value& userId : request.ask) {
        setPost(request, guildOf(request.player), userId, Deputy);
        noticeGuild(request, say("%s成为副会长！", { nameOf(request, userId) }));
    }
    return Done;
}

Code handOver(Request& request)
{
    const Code code = checkCandidate(request, request.ask["toUserId"]);
    if (code != Done)
        return code;
    setPost(request, guildOf(request.player), request.ask["toUserId"], Leader);
    // The player steps down to Member, not to Deputy. He keeps the guild's name, so the notice
    // below still finds the others.
    setPost(request, guildOf(request.player), request.player.id(), Member);
    noticeGuild(request, say("%s成为新会长！", { nameOf(request, request.ask["toUserId"]) }));
    return Done;
}

Code leave(Request& request)
{
    // Comes before setPost, which takes the guild's name from the player and with it the way to
    // the others.
    noticeGuild(request, say("%s离开了公会。", { nameOf(request, request.player.id()) }));
    setPost(request, guildOf(request.player), request.player.id(), Outside);
    return Done;
}

Code dismiss(Request& request)
{
    // Kept aside, because the player is in the list himself: after his turn guildOf gives the
    // empty name, and refusedBy would be wrong for those behind him. The list is gathered once,
    // before the first change.
    const std::string guild = guildOf(request.player);
    for (const Json::Value& member : fellowsOf(request)) {
        setPost(request, guild, member["userId"], Outside);
        tellHim(request, member["userId"], say("公会已解散。"));
    }
    return Done;
}

} // namespace

Json::Value fellowsOf(Request& request)
{
    return membersOf(request, guildOf(request.player));
}

Message guildNews(const std::string& text, bool isOver, bool isSignUp)
{
    Json::Value news;
    news["content"] = text;
    news["over"] = isOver;
    news["apply"] = isSignUp;
    return { "consortia.notice", news };
}

void addGuild(Actions& actions)
{
    actions["consortia.myHave"] = tellOwn;
    actions["consortia.rank"] = [](Request& request) {
        request.got["guilds"] = ranked(allGuilds(request), "members");
        return Done;
    };
    actions["consortia.create"] = found;
    actions["consortia.apply"] = apply;
    actions["consortia.applyList"] = listApplicants;
    actions["consortia.applyProcess"] = answerApplicant;
    actions["consortia.memberList"] = [](Request& request) {
        request.got["members"] = fellowsOf(request);
        return Done;
    };
    actions["consortia.expel"] = expel;
    actions["consortia.appoint"] = appoint;
    actions["consortia.handover"] = handOver;
    actions["consortia.leave"] = leave;
    actions["consortia.dismiss"] = dismiss;
}

} // namespace practice

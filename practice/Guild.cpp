#include "practice/Guild.h"

#include "practice/Rankings.h"

#include <algorithm>
#include <vector>

namespace practice {

// Everybody has his guild and his post in practice/people.json. In the player's own guild things change.
namespace {

enum Post { Outside, Leader, Deputy, Member, Newcomer };
constexpr unsigned mostMembers = 12;
constexpr std::int64_t founderLevel = 30;

std::string ownGuild(const Request& request)
{
    return request.player.state["guild"]["name"].asString();
}

// Null as long as he has the one that he began with.
const Json::Value& newPost(const Request& request, const Json::Value& person)
{
    const Json::Value& player = request.player.state;
    return player["guild"]["posts"][person["userId"].asString()];
}

void setPost(Request& request, const Json::Value& person, Post post)
{
    request.player["guild.posts." + person["userId"].asString()] = post;
}

int postIn(const Request& request, const std::string& guild, const Json::Value& person)
{
    const Json::Value& changed = newPost(request, person);
    if (guild == ownGuild(request) && !changed.isNull())
        return changed.asInt();
    return person["TODO1"].asString() == guild ? person["roleId"].asInt() : Outside;
}

// The leader first, and the player where his post is.
Json::Value membersOf(Request& request, const std::string& guild)
{
    Json::Value members(Json::arrayValue);
    for (int post = Leader; post <= Newcomer; ++post) {
        const auto add = [&](Json::Value member) {
            member["roleId"] = post;
            members.append(member);
        };
        if (guild == ownGuild(request) && request.player.number("guild.roleId") == post)
            add(asPerson(request.world, request.player));
        for (const Json::Value* list : { &request.world.people, &request.world.crowd })
            for (const Json::Value& person : *list)
                if (postIn(request, guild, person) == post)
                    add(person);
    }
    return members;
}

// The guilds that were there before the player, by who led them then.
std::vector<Json::Value> founders(const Request& request)
{
    std::vector<Json::Value> founders;
    std::ranges::copy_if(request.world.crowd, std::back_inserter(founders),
        [](const Json::Value& person) { return person["roleId"] == Leader; });
    return founders;
}

bool isOld(const Request& request, const Json::Value& guild)
{
    return std::ranges::any_of(
        founders(request), [&](const Json::Value& founder) { return founder["TODO1"] == guild; });
}

Code rankGuilds(Request& request)
{
    std::vector<Json::Value> guilds;
    const auto add = [&](const std::string& name, const Json::Value& founder) {
        const Json::Value members = membersOf(request, name);
        Json::Value guild = members[0];
        guild["bloodId"] = founder;
        guild["name"] = name;
        guild["members"] = members.size();
        guild["allMember"] = mostMembers;
        guild["apply"] = request.player["guild.appliedTo"] == founder ? 1 : 0;
        guilds.push_back(guild);
    };
    for (const Json::Value& founder : founders(request))
        if (std::ranges::count(request.player["guildsGone"], founder["TODO1"]) == 0)
            add(founder["TODO1"].asString(), founder["userId"]);
    if (const std::string own = ownGuild(request); !own.empty() && !isOld(request, own))
        add(own, request.player.id());
    request.got["guilds"] = ranked(guilds, "members");
    return Done;
}

Code found(Request& request)
{
    if (request.player.number("info.level") < founderLevel || request.ask["bloodName"].asString().empty())
        return NotPossible;
    return isOld(request, request.ask["bloodName"]) ? NameTaken : Done;
}

Code apply(Request& request)
{
    const Json::Value& founder = request.world.person(request.ask["bloodId"].asUInt());
    if (founder["roleId"] != Leader)
        return NoSuchThing;
    return membersOf(request, founder["TODO1"].asString()).size() < mostMembers ? Done : NotPossible;
}

// By the next time that the player asks, a guild has taken him in.
Code tellOwn(Request& request)
{
    if (const std::int64_t founder = request.player.number("guild.appliedTo")) {
        const Json::Value& guild = request.world.person(static_cast<unsigned>(founder))["TODO1"];
        request.player["guild.name"] = request.player["info.TODO1"] = guild;
        request.player["guild.roleId"] = Newcomer;
        request.player["guild.appliedTo"] = 0;
    }
    return request.player.number("guild.roleId") == Outside ? NotPossible : Done;
}

// Whoever has no guild yet wants to join the player's.
Code listApplicants(Request& request)
{
    request.got["applicants"] = Json::arrayValue;
    for (const Json::Value& person : request.world.people)
        if (person["roleId"] == Outside && newPost(request, person).isNull())
            request.got["applicants"].append(person);
    return Done;
}

Code answerApplicant(Request& request)
{
    constexpr int yes = 1;
    listApplicants(request);
    const bool isTaken = request.ask["oper"] == yes;
    if (isTaken && membersOf(request, ownGuild(request)).size() >= mostMembers)
        return NotPossible;
    for (const Json::Value& person : request.got["applicants"])
        if (person["applyId"] == request.ask["id"]) {
            setPost(request, person, isTaken ? Newcomer : Outside);
            return Done;
        }
    return NoSuchThing;
}

Code expel(Request& request)
{
    const int post = postIn(request, ownGuild(request), request.them);
    if (post == Outside)
        return NoSuchThing;
    if (post <= request.player.number("guild.roleId"))
        return NotPossible;
    setPost(request, request.them, Outside);
    return Done;
}

// Newcomers are given no post.
Code promote(Request& request, const Json::Value& person, Post post)
{
    const int before = postIn(request, ownGuild(request), person);
    if (before == Outside)
        return NoSuchThing;
    if (before != Deputy && before != Member)
        return NotPossible;
    setPost(request, person, post);
    return Done;
}

Code appoint(Request& request)
{
    for (const Json::Value& userId : request.ask)
        if (const Code code = promote(request, request.world.person(userId.asUInt()), Deputy); code != Done)
            return code;
    return Done;
}

} // namespace

Json::Value fellowsOf(Request& request)
{
    return membersOf(request, ownGuild(request));
}

void addGuild(Actions& actions)
{
    actions["consortia.myHave"] = tellOwn;
    actions["consortia.rank"] = rankGuilds;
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
    actions["consortia.handover"] = [](Request& request) { return promote(request, request.them, Leader); };
}

} // namespace practice

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/base/Convert.h"
#include "game/base/Screens.h"
#include "game/base/SortByRank.h"
#include "names/texts/Friend.h"
#include "names/texts/Now.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace DB {

class FriendHandler : public IFriendHandler {
public:
    void requestFriendsList() override { query("user.LoadFriends"); }
    unsigned getFriendsListCount() const override { return static_cast<unsigned>(friends_.size()); }
    const MinUserInfo* getFriendsInfoByIndex(unsigned index) const override { return at(friends_, index); }
    MinUserInfo* getMinUserInfo(unsigned userId) override;
    bool isMyFriend(unsigned userId) const override
    {
        return std::ranges::find(friends_, userId) != friends_.end();
    }
    void requestRemoveFriend(unsigned userId, const std::string& name) override
    {
        names_[userId] = name;
        requestAbout("user.DelFriend", userId);
    }
    unsigned short getFriendsCount() const override { return counts_.friends; }
    unsigned short getFriendsAmountLimit() const override { return counts_.limit; }
    void setFriendsAmountLimit(unsigned short limit) override { counts_.limit = limit; }
    unsigned getMyFansCount() const override { return counts_.fans; }
    unsigned getCurViewUserGuid() const override { return viewedUser_; }
    void setCurViewUserGuid(unsigned userId) override { viewedUser_ = userId; }
    std::string getProvince(unsigned char) const override { return "test"; }
    std::string getCity(unsigned char) const override { return "test"; }

    void requestAddFriendsRequestList() override { query("user.AppFriends", { { "userId", selfId() } }); }
    unsigned getAppFriendsListCount() const override { return static_cast<unsigned>(applicants_.size()); }
    const MinUserInfo* getAppUserByIndex(unsigned index) const override { return at(applicants_, index); }
    void requestAddFriend(unsigned userId, const std::string& name) override
    {
        names_[userId] = name;
        requestAbout("user.AddFriend", userId);
    }
    void requestRejectAddFriend(unsigned userId) override { requestAbout("user.CancelAppFriend", userId); }
    void requestRejectAllAddFriend() override
    {
        request("user.CancelAllAppFriend", { { "userId", selfId() } });
    }
    unsigned short getAddFriendReqCount() const override { return counts_.applicants; }
    unsigned short getNewAddFriendRequestCount() const override
    {
        return static_cast<unsigned short>(counts_.applicants - viewedApplicants_);
    }
    void viewAddFriendReq() override { viewedApplicants_ = counts_.applicants; }

    void requestQueryUser(const std::string& user) override;
    unsigned getQueryResultCount() const override { return static_cast<unsigned>(found_.size()); }
    const MinUserInfo* getQueryResultByIndex(unsigned index) const override { return at(found_, index); }
    void clearQueryResult() override { found_.clear(); }

    void requestGetStrength(unsigned userId) override
    {
        request("user.gainSpritpot", { { "userid", userId } });
    }
    void requestAkeyGetStrength() override { request("user.onekeyGainsp"); }
    void requestDemandStrength(unsigned userId) override
    {
        request("user.askSpritpot", { { "userid", userId } });
    }
    void requestPresentStrength(unsigned userId) override
    {
        request("user.presentSpritpot", { { "userid", userId } });
    }
    unsigned short getGetStrengthCount() const override { return counts_.giftsTaken; }
    unsigned short getPresenttimes() const override { return counts_.giftsGiven; }

private:
    using Ids = std::vector<unsigned>;

    void registerProtocalPair() override;
    void reset() override;
    void askAnew() override
    {
        if (counts_.limit != 0) // they were asked for before
            requestFriendsList();
    }
    bool onSvrLoadFriends(unsigned code, Json::Value* answer);
    bool onSvrAddFriend(unsigned code, Json::Value* answer);
    bool onSvrRemoveFriend(unsigned code, Json::Value* answer);
    bool onSvrAppFriends(unsigned code, Json::Value* answer);
    bool onSvrIgnoreFriendRequest(unsigned code, Json::Value* answer);
    bool onSvrQueryResult(unsigned code, Json::Value* answer);
    bool onSvrAkeyGetStrength(unsigned code, Json::Value* answer);

    void requestAbout(const char* route, unsigned userId) const
    {
        requestUnlessAwaited(route, { { "userId", selfId() }, { "to", userId } });
    }
    const MinUserInfo* at(const Ids& ids, unsigned index) const;
    Ids remember(const Json::Value& users);
    void sortFriends();
    void tellOnce(unsigned text, unsigned userId);

    std::map<unsigned, MinUserInfo> users_; // everybody whom a list names, by id
    std::map<unsigned, std::string> names_; // of those whom the player asked about, until the answer
    Ids friends_, applicants_, found_;
    struct Counts {
        unsigned short applicants = 0, limit = 0, friends = 0;
        unsigned fans = 0;
        unsigned short giftsTaken = 0, giftsGiven = 0; // today
    };
    Counts counts_;
    unsigned short viewedApplicants_ = 0;
    unsigned viewedUser_ = 0;
};

void FriendHandler::registerProtocalPair()
{
    on("user.LoadFriends", &FriendHandler::onSvrLoadFriends);
    on("user.AddFriend", &FriendHandler::onSvrAddFriend);
    on("user.DelFriend", &FriendHandler::onSvrRemoveFriend);
    on("user.AppFriends", &FriendHandler::onSvrAppFriends);
    on("user.CancelAppFriend", &FriendHandler::onSvrIgnoreFriendRequest);
    on("user.queryFriend", &FriendHandler::onSvrQueryResult);
    onSuccess("user.gainSpritpot", StaminaTaken);
    on("user.onekeyGainsp", &FriendHandler::onSvrAkeyGetStrength);
    onSuccess("user.askSpritpot", StaminaAskedFor);
    onSuccess("user.presentSpritpot", StaminaGiven);
}

void FriendHandler::reset()
{
    users_.clear();
    names_.clear();
    friends_.clear();
    applicants_.clear();
    found_.clear();
    counts_ = {};
    viewedApplicants_ = 0;
    viewedUser_ = 0;
}

MinUserInfo* FriendHandler::getMinUserInfo(unsigned userId)
{
    const auto user = users_.find(userId);
    return user != users_.end() ? &user->second : nullptr;
}

const MinUserInfo* FriendHandler::at(const Ids& ids, unsigned index) const
{
    const auto user = index < ids.size() ? users_.find(ids[index]) : users_.end();
    return user != users_.end() ? &user->second : nullptr;
}

static void JsonValueToMinUserInfo(const Fields& fields, MinUserInfo& user)
{
    fields.read("friendFans", user.friendFans).read("city", user.city).read("mainCardId", user.mainCardId);
    fields.read("online", user.online).read("time", user.time).read("friend", user.isFriend);
    fields.read("ask", user.ask).read("present", user.present);
    fields.read("asked", user.asked).read("ableGain", user.ableGain);
}

FriendHandler::Ids FriendHandler::remember(const Json::Value& users)
{
    Ids ids;
    for (const MinUserInfo& user : playersOf(users, JsonValueToMinUserInfo)) {
        ids.push_back(user.getUserGuid());
        users_[user.getUserGuid()] = user;
    }
    return ids;
}

// Who is online comes first, then who is a friend on both sides, then who was there last. Players of whom
// nothing is known are at the end.
void FriendHandler::sortFriends()
{
    Base::sortByRank(friends_, [this](unsigned userId) {
        const MinUserInfo* user = getMinUserInfo(userId);
        return user
            ? std::tuple(false, !user->online, !user->isFriend, -static_cast<std::int64_t>(user->time))
            : std::tuple(true, true, true, std::int64_t(0));
    });
}

bool FriendHandler::onSvrLoadFriends(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return true;
    const Fields fields(answer);
    counts_ = { fields.get<unsigned short>("appFriendCount"), fields.get<unsigned short>("friendCountUp"),
        fields.get<unsigned short>("haveFriendCount"), fields.get<unsigned>("fansCount"),
        fields.get<unsigned short>("spritpot"), fields.get<unsigned short>("presenttimes") };
    viewedApplicants_ = std::min(viewedApplicants_, counts_.applicants); // the next one is new again
    std::erase_if(users_, [this](const auto& user) { return std::ranges::count(found_, user.first) == 0; });
    friends_ = remember(fields.list("data"));
    sortFriends();
    notify(FriendsArrived);
    return true;
}

void FriendHandler::tellOnce(unsigned text, unsigned userId)
{
    if (const auto asked = names_.extract(userId))
        UI::screens().showMovingText(DB::text(text, asked.mapped()));
}

bool FriendHandler::onSvrAddFriend(unsigned code, Json::Value* answer)
{
    if (code != 0) {
        UI::screens().showMovingText(getServerReturnString(static_cast<unsigned short>(code)));
        return true;
    }
    const auto userId = Fields(answer).get<unsigned>("userId");
    if (userId == 0)
        return true;
    // He may have been asked twice, and whoever asked waits for the answer.
    if (!isMyFriend(userId)) {
        friends_.push_back(userId);
        ++counts_.friends;
        std::erase(applicants_, userId);
        std::erase(found_, userId);
        sortFriends();
    }
    tellOnce(Texts::NowFriends, userId);
    notify(FriendAdded, userId);
    return true;
}

bool FriendHandler::onSvrRemoveFriend(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto userId = Fields(answer).get<unsigned>("userId");
    if (std::erase(friends_, userId) == 0)
        return true;
    counts_.friends -= counts_.friends > 0;
    tellOnce(Texts::FriendRemoved, userId);
    notify(FriendRemoved, userId);
    return true;
}

bool FriendHandler::onSvrAppFriends(unsigned code, Json::Value* answer)
{
    if (code == 0)
        applicants_ = remember(Fields(answer).list("data"));
    notify(FriendRequestsArrived);
    return true;
}

bool FriendHandler::onSvrIgnoreFriendRequest(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    std::erase(applicants_, Fields(answer).get<unsigned>("userId"));
    notify(FriendRequestRejected);
    return true;
}

void FriendHandler::requestQueryUser(const std::string& user)
{
    query("user.queryFriend",
        { { "userId", selfId() }, { Base::isAllNumber(user) ? "to" : "userRole", user } });
}

bool FriendHandler::onSvrQueryResult(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    found_ = remember(Base::listOf(answer));
    notify(UsersFound);
    return true;
}

bool FriendHandler::onSvrAkeyGetStrength(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    notify(AllStaminaTaken, Fields(answer).get<int>("spritpot"));
    return true;
}

REGISTER_HANDLER(15, FriendHandler)

} // namespace DB

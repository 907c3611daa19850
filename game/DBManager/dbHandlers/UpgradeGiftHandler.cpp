/*
 * Ties player levels to the gifts and the game systems that belong to them. One table feeds both,
 * and gifts() turns it into lookup maps on first use, so the methods go through gifts() before
 * they touch gifts_. Each gift level has a state: locked, waiting or received. The player's level
 * moves it from locked to waiting, and the server's word moves it to received. Calls that take a
 * gift id are translated to a level first, as states are kept by level.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/base/Screens.h"
#include "names/tables/UpgradeGiftDataBase.h"
#include "names/texts/Gift.h"

#include <algorithm>
#include <map>

namespace DB {

class UpgradeGiftHandler : public IUpgradeGiftHandler {
public:
    bool isSystemOpened(unsigned char systemId, unsigned char* openLevel) override;
    unsigned char getSystemOpenLevel(unsigned char systemId) override;
    bool getCanOpenSystem(unsigned char level, std::vector<unsigned char>& systemIds) override;

    // The reference leads into gifts_, and reset empties the list behind it.
    const std::vector<unsigned char>& getAllCanReceiveGiftLevel() override { return gifts().levels; }
    int getListIndexByLevel(unsigned char level) override;
    bool getGiftLevelListByState(GIFT_RECEIVE_STATE state, std::vector<unsigned char>& levels) override;
    bool isHaveGiftToReceive(unsigned char* count) override;
    bool getGiftListByLevel(unsigned char level, std::vector<GiftItemInfo>& items) override;
    bool getGiftListById(unsigned char giftId, std::vector<GiftItemInfo>& items) override;
    UpgradeGiftDataBase getUpgradeGiftDataBaseByLevel(unsigned char level) override
    {
        return UpgradeGiftDataBase::find(level);
    }
    UpgradeGiftDataBase getUpgradeGiftDataBaseByResID(unsigned char giftId) override
    {
        return UpgradeGiftDataBase::find(levelOf(giftId));
    }

    GIFT_RECEIVE_STATE getGiftReceiveStateByLevel(unsigned char level) override;
    void setGiftReceiveStateByLevel(unsigned char level, GIFT_RECEIVE_STATE state) override;
    GIFT_RECEIVE_STATE getGiftReceiveStateByID(unsigned char giftId) override
    {
        return getGiftReceiveStateByLevel(levelOf(giftId));
    }
    void setGiftReceiveStateByID(unsigned char giftId, GIFT_RECEIVE_STATE state) override;
    void setGiftHaveGetList(const Json::Value* giftIds) override;
    void refreshGiftReceiveState() override;

    void requestGetGiftByLevel(unsigned char level) override;
    void onRequestUpgradeGiftShowTip() override { query("mall.UpgradeGiftTip"); }

private:
    void registerProtocalPair() override;
    // The states go too: the next call of gifts() builds them again, all locked.
    void reset() override { gifts_ = {}; }
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    bool onSvrAcceptUpgradeGift(unsigned code, Json::Value* answer);
    bool onSvrUpgradeGiftShowTip(unsigned code, Json::Value* answer);

    struct Gifts {
        std::vector<unsigned char> levels; // ascending
        std::map<unsigned char, GIFT_RECEIVE_STATE> states; // by level
        std::map<unsigned char, unsigned char> levelOfGift, levelOfSystem;
    };
    Gifts& gifts();
    unsigned char levelOf(unsigned char giftId); // 0 for an unknown one
    const PlayerInfo* player() const;

    Gifts gifts_;
};

void UpgradeGiftHandler::registerProtocalPair()
{
    on("user.acceptUpgradeGift", &UpgradeGiftHandler::onSvrAcceptUpgradeGift);
    on("mall.UpgradeGiftTip", &UpgradeGiftHandler::onSvrUpgradeGiftShowTip);
}

const PlayerInfo* UpgradeGiftHandler::player() const
{
    auto* players = peer<IPlayerInfoHandler>();
    // Null when there is no player handler, so callers must test the result.
    return players ? players->GetPlayerInfo() : nullptr;
}

// Features

static std::vector<unsigned char> systemsOf(UpgradeGiftDataBase row)
{
    std::vector<unsigned char> systems;
    // The column holds ids parted by semicolons: "3;7" gives 3 and 7.
    for (const std::string& id : piecesOf(row.systems(), ";"))
        systems.push_back(static_cast<unsigned char>(numberOf(id)));
    return systems;
}

bool UpgradeGiftHandler::isSystemOpened(unsigned char systemId, unsigned char* openLevel)
{
    // Level 0 means that no row names the system, and such a system counts as open even without a
    // player. One that opens at 20 is closed at level 19 and open at 20.
    const unsigned char level = getSystemOpenLevel(systemId);
    if (openLevel)
        *openLevel = level;
    const PlayerInfo* self = player();
    return level == 0 || (self && level <= self->getLevel());
}

unsigned char UpgradeGiftHandler::getSystemOpenLevel(unsigned char systemId)
{
    const auto level = gifts().levelOfSystem.find(systemId);
    return level != gifts_.levelOfSystem.end() ? level->second : 0;
}

bool UpgradeGiftHandler::getCanOpenSystem(unsigned char level, std::vector<unsigned char>& systemIds)
{
    // Looks for the row of exactly this level, so systems of lower levels are not included.
    // Without a row systemIds keeps its old content.
    const auto row = UpgradeGiftDataBase::find(level);
    if (row)
        systemIds = systemsOf(row);
    return static_cast<bool>(row);
}

// Gifts

UpgradeGiftHandler::Gifts& UpgradeGiftHandler::gifts()
{
    // An empty list of levels is the sign that nothing has been built yet. Later calls return here
    // and so keep the states that have changed since.
    if (!gifts_.levels.empty())
        return gifts_;
    for (const UpgradeGiftDataBase row : UpgradeGiftDataBase::all()) {
        gifts_.levels.push_back(row.level());
        gifts_.states[row.level()] = GiftLocked;
        gifts_.levelOfGift[row.giftId()] = row.level();
        // Id 0 gets no entry. If several rows name the same system, the one read last decides its
        // level.
        for (const unsigned char system : systemsOf(row))
            if (system != 0)
                gifts_.levelOfSystem[system] = row.level();
    }
    // getListIndexByLevel returns positions in this list, so its order is part of what callers
    // see.
    std::ranges::sort(gifts_.levels);
    ENGINE_CHECK(!gifts_.levels.empty());
    return gifts_;
}

unsigned char UpgradeGiftHandler::levelOf(unsigned char giftId)
{
    const auto level = gifts().levelOfGift.find(giftId);
    // 0 serves as "unknown", which setGiftReceiveStateByID relies on to skip such a gift.
    return level != gifts_.levelOfGift.end() ? level->second : 0;
}

int UpgradeGiftHandler::getListIndexByLevel(unsigned char level)
{
    const auto& levels = gifts().levels;
    const auto found = std::ranges::find(levels, level);
    return found != levels.end() ? static_cast<int>(found - levels.begin()) : -1;
}

bool UpgradeGiftHandler::getGiftListByLevel(unsigned char level, std::vector<GiftItemInfo>& items)
{
    // On an unknown level items is left as it was; getGiftListById clears it beforehand, so its
    // callers get an empty list instead.
    const auto row = UpgradeGiftDataBase::find(level);
    if (!row)
        return false;
    items = thingsOf(row.gifts());
    return true;
}

bool UpgradeGiftHandler::getGiftListById(unsigned char giftId, std::vector<GiftItemInfo>& items)
{
    items.clear();
    return getGiftListByLevel(levelOf(giftId), items);
}

// Whether a gift waits, is taken or comes later

GIFT_RECEIVE_STATE UpgradeGiftHandler::getGiftReceiveStateByLevel(unsigned char level)
{
    const auto state = gifts().states.find(level);
    return state != gifts_.states.end() ? state->second : GiftLocked;
}

void UpgradeGiftHandler::setGiftReceiveStateByLevel(unsigned char level, GIFT_RECEIVE_STATE state)
{
    // Every call sends the badge message, so setGiftHaveGetList sends one for each gift id it
    // knows.
    gifts().states[level] = state;
    notifyMsg(UpgradeGiftBadge);
}

void UpgradeGiftHandler::setGiftReceiveStateByID(unsigned char giftId, GIFT_RECEIVE_STATE state)
{
    // Without this test an unknown gift would create a state for level 0.
    if (const unsigned char level = levelOf(giftId))
        setGiftReceiveStateByLevel(level, state);
}

void UpgradeGiftHandler::setGiftHaveGetList(const Json::Value* giftIds)
{
    for (const auto giftId : Base::valuesOf<unsigned char>(Base::listOf(giftIds)))
        setGiftReceiveStateByID(giftId, GiftReceived);
}

void UpgradeGiftHandler::refreshGiftReceiveState()
{
    const PlayerInfo* self = player();
    if (!self)
        return;
    // For a player of level 12, a locked gift of level 10 becomes waiting, a received one stays
    // received, and a gift of level 15 is locked. Only a locked state may turn to waiting, or
    // gifts already taken would be offered again.
    for (auto& [level, state] : gifts().states)
        if (level > self->getLevel())
            state = GiftLocked;
        else if (state == GiftLocked)
            state = GiftWaits;
}

bool UpgradeGiftHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // A new level can unlock gifts, so the states are brought up to date at once.
    if (msg->id == PlayerLevelUp)
        refreshGiftReceiveState();
    return false;
}

bool UpgradeGiftHandler::getGiftLevelListByState(GIFT_RECEIVE_STATE state, std::vector<unsigned char>& levels)
{
    // Appends in ascending order and does not clear levels, so the caller must pass an empty list
    // to get only the matches.
    std::ranges::copy_if(gifts().levels, std::back_inserter(levels),
        [&](unsigned char level) { return getGiftReceiveStateByLevel(level) == state; });
    return true;
}

bool UpgradeGiftHandler::isHaveGiftToReceive(unsigned char* count)
{
    // The states may be older than the player's level, and counting without this could miss a
    // gift.
    refreshGiftReceiveState();
    std::vector<unsigned char> waiting;
    getGiftLevelListByState(GiftWaits, waiting);
    if (count)
        *count = static_cast<unsigned char>(waiting.size());
    return !waiting.empty();
}

// Taking one

void UpgradeGiftHandler::requestGetGiftByLevel(unsigned char level)
{
    // Refreshed first, so that the choice below rests on the present level and not on a stale
    // state.
    refreshGiftReceiveState();
    switch (getGiftReceiveStateByLevel(level)) {
    case GiftLocked:
        UI::screens().showMovingText(text(Texts::GiftTooEarly, level));
        return;
    case GiftReceived:
        UI::screens().showMovingText(text(Texts::GiftTakenAlready, level));
        return;
    // The state stays at waiting until onSvrAcceptUpgradeGift confirms the gift. The server is
    // sent the gift's id, not the level.
    case GiftWaits:
        if (const auto row = UpgradeGiftDataBase::find(level))
            insist("user.acceptUpgradeGift", { { "id", row.giftId() } });
    }
}

bool UpgradeGiftHandler::onSvrAcceptUpgradeGift(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const auto giftId = Fields(answer).get<unsigned char>("id");
    // The id comes from the answer, so no memory of the requested level is needed.
    setGiftReceiveStateByID(giftId, GiftReceived);
    notify(UpgradeGiftTaken, giftId);
    return true;
}

bool UpgradeGiftHandler::onSvrUpgradeGiftShowTip(unsigned, Json::Value*)
{
    // The answer is only a signal: its code and content are not looked at.
    notifyMsg(UpgradeGiftBadge);
    return true;
}

REGISTER_HANDLER(33, UpgradeGiftHandler)

} // namespace DB

/*
 * Offers the arena screens one abstract access to opponents, fights, rankings, guards, pay and the
 * shop. Requests return nothing; their outcome is read later through getters, mostly by a count
 * and an index. A fight goes through several calls in order: the fighters are asked for, the fight
 * is started, then the result is fetched. Badge flags, the opponent's id and the leader's name and
 * sex can be written from outside, so several screens may depend on them.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ArenaRecords.h"

namespace DB {

// The arena: opponents, rankings, guards and masters, the pay, the awards and the shop. The player's own
// state lies in his record. Look-ups answer null for what is not there.
class IArenaHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "arena";

    // Opponents.
    virtual void requestMyArenaInfo() const = 0;
    virtual void requestArenaChallengeList(bool refresh, bool showSpinner) = 0;
    virtual bool hasArenaData() const = 0;
    // Takes no argument, so the mark can be set here but not withdrawn.
    virtual void setHasArenaData() = 0;
    virtual unsigned getLeftNum() const = 0;
    virtual unsigned getRecommendAdversaryCount() const = 0;
    virtual const ArenaAdversary* getAdversaryByIndex(unsigned index) const = 0;
    // Searches by user id, not by list position, and the pointer is not const: changes made
    // through it reach the stored opponent.
    virtual ArenaAdversary* getArenaPlayerByGuid(unsigned userId) = 0;
    virtual void requestAdversaryInfo(unsigned userId) const = 0;
    virtual void generateTestData() = 0;

    // The fight.
    virtual unsigned getPvpGuid() const = 0;
    virtual void setPvpGuid(unsigned userId) = 0;
    virtual void requestFighterInfo(unsigned defender, bool revenge) const = 0;
    // Names no opponent, so the defender must have been settled before, as by requestFighterInfo.
    virtual void requestStartFight() const = 0;
    virtual void requestPvpResult() const = 0;
    virtual PVPResult& getPVPResult() = 0;

    // Who attacked the player.
    virtual void requestDefenseHistory() const = 0;
    virtual unsigned getAttackerCount() const = 0;
    virtual const ArenaAttacker* getAttackerByIndex(unsigned index) const = 0;
    virtual bool hasNewAttacker() const = 0; // whom the player has not looked at yet
    // A separate step from reading the list: the getters are const, so showing the attackers does
    // not by itself mark them as seen.
    virtual void markAttackersSeen() = 0;
    virtual const std::vector<sysFightMsg>& getsysFightMsg() const = 0;
    virtual bool getBattleNewMsg() const = 0;
    virtual void setBattleNewMsg(bool isNew) = 0;

    // Rankings.
    virtual void requestArenaRankingList() const = 0;
    virtual unsigned getArenaRankingListCount() const = 0;
    virtual const ArenaRankPlayer* getArenaRankPlayerByIndex(unsigned index) const = 0;
    virtual void requestHeroRankingList() const = 0;
    virtual unsigned getHeroRankingListCount() const = 0;
    virtual const ArenaHeroRankPlayer* getHeroRankPlayerByIndex(unsigned index) const = 0;
    virtual void requestRankEquipList() const = 0;
    virtual const std::vector<ArenaRankEquipList>& getRankEquipList() const = 0;
    // The id is an unsigned char, so it must lie within 0 to 255; 256 would arrive as 0.
    virtual void requestAwardEquip(unsigned char awardId) const = 0;

    // Guards and the master.
    virtual void requestMyGuards() const = 0;
    virtual void requestMyMaster() const = 0;
    virtual void requestRemoveGuard(unsigned guard) = 0;
    virtual void requestDetachGuard(unsigned guard) = 0;
    virtual void requestHarvest(unsigned guard) = 0;
    virtual void requestFlauntNotice(unsigned char kind) = 0;

    // The pay of an officer, and the one who leads them all.
    virtual void requestSlefPayInfo() const = 0;
    virtual void requestGetPay() const = 0;
    virtual bool getIsAward() const = 0;
    virtual unsigned getSalary() const = 0;
    virtual void requestDragonName() const = 0;
    virtual unsigned char getSex() const = 0;
    virtual void setSex(unsigned char sex) = 0;
    // Returned as a copy, so the caller's string stays as it is when setNickName is called later.
    virtual std::string getNickName() const = 0;
    virtual void setNickName(const std::string& name) = 0;

    // The shop.
    virtual void onSplitArenaShopItems() = 0;
    virtual void onRequestArenaShopItemsBuyNums() = 0; // once for each player
    // Equipment, formulas and special items are counted separately. Each count bounds only its own
    // look-up below, and index 0 names a different item in each group.
    virtual unsigned short onGetShopEquipNums() const = 0;
    virtual unsigned short onGetShopFormualNums() const = 0;
    virtual unsigned short onGetShopSpecialItemNums() const = 0;
    virtual const ArenaShopData* onGetEquipDataByIndex(unsigned short index) const = 0;
    virtual const ArenaShopData* onGetFormulaDataByIndex(unsigned short index) const = 0;
    virtual const ArenaShopData* onGetSpecialItemDataByIndex(unsigned short index) const = 0;
    // Takes a reference, so test the pointer from a look-up for null before dereferencing it for
    // this call.
    virtual int onGetItemPrice(const ArenaShopData& item) const = 0;
    // Expects the shop id of the item, not its index within one of the three groups.
    virtual void onReuestBuyShopItem(unsigned shopId) = 0;

    // Badges.
    virtual void requestGetReWardSubCript() const = 0;
    // Takes all badges as one JSON value, while the setters below change one flag at a time.
    virtual void setArenaSubcript(const Json::Value* badges) = 0;
    virtual bool getRewardtype1() const = 0;
    virtual void setRewardtype1(bool waits) = 0;
    virtual bool getRewardtype2() const = 0;
    virtual void setRewardtype2(bool waits) = 0;
    virtual bool getRewardtype3() const = 0;
    virtual void setRewardtype3(bool waits) = 0;
    virtual bool getMilitarySub() const = 0;
    virtual void setMilitarySub(bool show) = 0;
    virtual bool getBattleReportSub() const = 0;
    virtual void setBattleReportSub(bool show) = 0;
};

} // namespace DB

/*
 * Answers which features a level opens and tracks the receive state of each level gift. Gifts can
 * be addressed by level or by gift id, and most look-ups exist in both forms. States are set
 * singly or from the server's list of ids, and the getters then select levels by state.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ShopRecords.h"
#include "names/Tables.h"

namespace DB {

// The gifts for reaching a level, and the levels at which features open.
class IUpgradeGiftHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "UpgradeGift";

    // Pass a pointer to learn the opening level in the same call; the default null leaves it out.
    virtual bool isSystemOpened(unsigned char systemId, unsigned char* openLevel = nullptr) = 0;
    virtual unsigned char getSystemOpenLevel(unsigned char systemId) = 0;
    virtual bool getCanOpenSystem(unsigned char level, std::vector<unsigned char>& systemIds) = 0;

    virtual const std::vector<unsigned char>& getAllCanReceiveGiftLevel() = 0; // every level with a gift
    // Check for -1 before indexing the level list, since a vector would take it as a huge unsigned
    // position.
    virtual int getListIndexByLevel(unsigned char level) = 0; // -1 when absent
    virtual bool getGiftLevelListByState(GIFT_RECEIVE_STATE state, std::vector<unsigned char>& levels) = 0;
    virtual bool isHaveGiftToReceive(unsigned char* count = nullptr) = 0;
    virtual bool getGiftListByLevel(unsigned char level, std::vector<GiftItemInfo>& gifts) = 0;
    virtual bool getGiftListById(unsigned char giftId, std::vector<GiftItemInfo>& gifts) = 0;
    virtual UpgradeGiftDataBase getUpgradeGiftDataBaseByLevel(unsigned char level) = 0;
    virtual UpgradeGiftDataBase getUpgradeGiftDataBaseByResID(unsigned char giftId) = 0;

    virtual GIFT_RECEIVE_STATE getGiftReceiveStateByLevel(unsigned char level) = 0;
    // Levels and gift ids are both unsigned char, so passing one where the other is meant compiles
    // without complaint and touches the wrong gift.
    virtual void setGiftReceiveStateByLevel(unsigned char level, GIFT_RECEIVE_STATE state) = 0;
    virtual GIFT_RECEIVE_STATE getGiftReceiveStateByID(unsigned char giftId) = 0;
    virtual void setGiftReceiveStateByID(unsigned char giftId, GIFT_RECEIVE_STATE state) = 0;
    virtual void setGiftHaveGetList(const Json::Value* giftIds) = 0;
    virtual void refreshGiftReceiveState() = 0;

    virtual void requestGetGiftByLevel(unsigned char level) = 0;
    virtual void onRequestUpgradeGiftShowTip() = 0;
};

} // namespace DB

#pragma once

#include "game/DBManager/common/CardInfo/CardEnchantAttr.h"
#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/SpecialItem/Rune.h"
#include "game/DBManager/dbHandlers/PendingIds.h"
#include "game/DBManager/interface/CardRecords.h"

namespace DB {

// What enchanting has given the player's cards, and the card that is being enchanted.
class CardEnchantHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "cardEnchant";

    // Makes the card the target. Its attributes are told as soon as they are there.
    void viewCardEnchantAttr(unsigned cardId);
    CardInfo* getTargetCard() const;
    const CardEnchantAttr* getEnchantAttrByGuid(unsigned cardId) const;
    void recommendEnchantCards();

    void requestEnchant(unsigned cardId);
    void requestEnchantUpdate(unsigned cardId);
    void requestCardEnchantAttr(unsigned cardId);

    Rune* getRuneById(unsigned char id);
    Rune* getRuneByRebornLevel(unsigned char level);
    void updateRuneInfo(const Json::Value& runes);

    bool checkEnchantAttrList() { return !pending_.empty(); }
    void requestEnchantAttrList();

    CardList recommended; // for the card chooser, the target first

private:
    void registerProtocalPair() override;
    void reset() override;
    void onPageOpens(int page) override;
    void askAnew() override;
    bool onSvrEnchantResult(unsigned code, Json::Value* answer);
    bool onSvrSynCardEnchantAttr(unsigned code, Json::Value* answer);
    bool onSynEnchantAttrUpdate(unsigned code, Json::Value* answer);
    bool onSvrSynEnchantIdList(unsigned code, Json::Value* answer);
    bool onSvrQueryEnchantList(unsigned code, Json::Value* answer);
    bool onSvrSynRune(unsigned code, Json::Value* answer);
    bool takeAttr(unsigned code, const Json::Value* answer, int id);
    void queryPendingAttrs();
    unsigned updateCardEnchantAttr(const Json::Value& attr);

    std::map<unsigned, CardEnchantAttr> attrs_; // by card id
    std::map<unsigned, Rune> runes_;
    PendingIds pending_;
    unsigned target_ = 0;
};

} // namespace DB

/*
 * Requests return nothing, so a screen reads the offers and the notice state from the two getters
 * once an answer is in.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ShopRecords.h"

namespace DB {

class IMysteriousShopHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "MysteriousShop";

    virtual void requestMysteriousShopList(char type) = 0;
    virtual void requestMysteriousShopUpdate(char type) = 0;
    // Names only a place, with no shop type as in the two calls above.
    virtual void requestMysteriousShopPay(unsigned place) = 0;
    virtual void requestMysteriousShopNotice() = 0;
    virtual const MysteriousShopInfo& getEquipInfoMessage() const = 0;
    virtual unsigned char getShopMessage() const = 0;
};

} // namespace DB

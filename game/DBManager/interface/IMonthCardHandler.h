/*
 * Asks for the month cards, then offers them as a list or singly by product text or number.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ShopRecords.h"

namespace DB {

class IMonthCardHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "month";

    virtual void onRequestMonthCardInfo() = 0;
    virtual const std::vector<MonthCardInfo>& getMonthCardData() const = 0;
    virtual const MonthCardInfo* getMonthCardInfoByProductId(const char* productId) const = 0;
    // A literal 0 fits both overloads equally and does not compile.
    virtual const MonthCardInfo* getMonthCardInfoByProductId(unsigned short number) const = 0;
};

} // namespace DB

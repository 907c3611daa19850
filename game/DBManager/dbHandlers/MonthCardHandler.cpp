/*
 * Asks the server for the month card offers, keeps the list from the last successful answer and
 * looks single offers up in it, either by product id or by number. An answer with an error code
 * leaves the old list in place. MonthCardsArrived goes out only after a new list is stored.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/ShopMessages.h"

#include <algorithm>

namespace DB {

class MonthCardHandler : public IMonthCardHandler {
public:
    void onRequestMonthCardInfo() override { query("month.count"); }
    const std::vector<MonthCardInfo>& getMonthCardData() const override { return offers_; }
    const MonthCardInfo* getMonthCardInfoByProductId(const char* productId) const override
    {
        // The conversion makes T the same type as the field, which the template needs. A null
        // productId must not come here, since std::string cannot be built from one.
        return find(std::string(productId), &MonthCardInfo::productId);
    }
    const MonthCardInfo* getMonthCardInfoByProductId(unsigned short number) const override
    {
        return find(number, &MonthCardInfo::aibeitype);
    }

private:
    void registerProtocalPair() override { on("month.count", &MonthCardHandler::onSvrMonthCardInfo); }
    void reset() override { offers_.clear(); }
    bool onSvrMonthCardInfo(unsigned code, Json::Value* answer);

    // Gives a pointer into offers_, or null if nothing matches; of several matches the first wins.
    // The pointer holds only until the next successful answer or a reset.
    template <class T> const MonthCardInfo* find(const T& value, T MonthCardInfo::*field) const
    {
        const auto offer = std::ranges::find(offers_, value, field);
        return offer != offers_.end() ? &*offer : nullptr;
    }

    std::vector<MonthCardInfo> offers_;
};

static MonthCardInfo monthCardOf(const Fields& fields)
{
    MonthCardInfo offer;
    fields.read("id", offer.id).read("type", offer.type).read("rmb", offer.rmb).read("gold", offer.gold);
    fields.read("rate", offer.rate).read("keep", offer.keep);
    fields.read("word1", offer.word1).read("word2", offer.word2);
    fields.read("word3", offer.word3).read("word4", offer.word4);
    fields.read("path", offer.path).read("iconIndex", offer.iconIndex).read("productId", offer.productId);
    fields.read("reward", offer.reward).read("keepdays", offer.keepdays).read("leftDays", offer.leftDays);
    fields.read("aibeitype", offer.aibeitype).read("name", offer.name);
    return offer;
}

bool MonthCardHandler::onSvrMonthCardInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Replaces the list as a whole, so an offer the server no longer sends is gone.
    offers_ = Base::recordsOf(Fields(answer).list("month"), monthCardOf);
    notifyMsg(MonthCardsArrived);
    return true;
}

REGISTER_HANDLER(38, MonthCardHandler)

} // namespace DB

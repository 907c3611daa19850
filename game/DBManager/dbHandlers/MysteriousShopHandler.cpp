/*
 * Keeps the goods of one shop at a time and a notice value, both taken from server answers.
 * Opening and flushing replace the whole shop through take, while a purchase only marks one good
 * of the kept list as sold. Accepted answers end in a notification, after which the getters give
 * the new state.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/ShopMessages.h"

namespace DB {

class MysteriousShopHandler : public IMysteriousShopHandler {
public:
    void requestMysteriousShopList(char type) override { query("store.init", { { "type", type } }); }
    void requestMysteriousShopUpdate(char type) override { request("store.flush", { { "type", type } }); }
    void requestMysteriousShopPay(unsigned place) override
    {
        request("store.purchase", { { "place", place } });
    }
    void requestMysteriousShopNotice() override { query("store.notice"); }
    const MysteriousShopInfo& getEquipInfoMessage() const override { return shop_; }
    unsigned char getShopMessage() const override { return notice_; }

private:
    void registerProtocalPair() override;
    void reset() override
    {
        shop_ = {};
        notice_ = 0;
    }
    void take(MysteriousShopInfo shop);
    bool onSvrMysteriousShop(unsigned code, Json::Value* answer);
    bool onSvrMysteriousShopUpdate(unsigned code, Json::Value* answer);
    bool onSvrMysteriousShopPay(unsigned code, Json::Value* answer);
    bool onSvrMysteriousShopNotice(unsigned code, Json::Value* answer);

    MysteriousShopInfo shop_;
    unsigned char notice_ = 0;
};

void MysteriousShopHandler::registerProtocalPair()
{
    on("store.init", &MysteriousShopHandler::onSvrMysteriousShop);
    on("store.flush", &MysteriousShopHandler::onSvrMysteriousShopUpdate);
    on("store.purchase", &MysteriousShopHandler::onSvrMysteriousShopPay);
    on("store.notice", &MysteriousShopHandler::onSvrMysteriousShopNotice);
}

static EquipInfoData goodOf(const Fields& fields)
{
    return { thingOf(fields, "propid", "num"), fields.get<unsigned>("gold"),
        fields.get<unsigned>("pstatus") == 1 };
}

// The key of the goods is a parameter because the two answers that carry a shop name the list
// differently.
static MysteriousShopInfo shopOf(const Fields& fields, const char* goodsKey)
{
    // A missing leftNum stays nullopt, so that a reader can tell it from a count of 0.
    return { fields.get<int>("hidetime"), fields.get<int>("nextflush"),
        fields.has("leftNum") ? std::optional(fields.get<unsigned>("leftNum")) : std::nullopt,
        Base::recordsOf(fields.list(goodsKey), goodOf) };
}

void MysteriousShopHandler::take(MysteriousShopInfo shop)
{
    constexpr unsigned longPast = 60; // the server's clock may be a little behind
    // The clock is asked about a moment 60 seconds after nextflush, so one that has only just
    // passed still counts as an end. A nextflush of 1000 is looked up as 1060 and a 0 as 60; a -1
    // wraps round to 59. The flag is set before the move, so shop_ gets it together with the
    // goods.
    shop.hasEnd =
        peer<ISystemInfoHandler>()->getLeftSeconds(static_cast<unsigned>(shop.nextflush) + longPast) > 0;
    shop_ = std::move(shop);
}

bool MysteriousShopHandler::onSvrMysteriousShop(unsigned, Json::Value* answer)
{
    take(shopOf(Fields(answer), "data"));
    notify(ShopGoodsArrived);
    return true;
}

bool MysteriousShopHandler::onSvrMysteriousShopUpdate(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    take(shopOf(Fields(answer), "date")); // spelt so by the server
    notify(ShopGoodsRefreshed);
    return true;
}

bool MysteriousShopHandler::onSvrMysteriousShopPay(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // The place comes from the request, as the answer is not read. It counts from 0: with 6 goods,
    // 0 to 5 mark one as sold, and 6 marks none, though the notification still goes out.
    if (const auto place = asked().get<unsigned>("place"); place < shop_.goods.size())
        shop_.goods[place].isSold = true;
    notify(ShopGoodBought);
    return true;
}

bool MysteriousShopHandler::onSvrMysteriousShopNotice(unsigned, Json::Value* answer)
{
    notice_ = Fields(answer).get<unsigned char>("result");
    notify(ShopNoticeArrived);
    return true;
}

REGISTER_HANDLER(39, MysteriousShopHandler)

} // namespace DB

#include "tests/standins/RecordedNetwork.h"
#include "tests/standins/RecordedScreens.h"

#include "game/DBManager/common/DBHandlerManager.h"

#include <gtest/gtest.h>

namespace {

enum { ItemSold = 990001 };

class ShopHandler : public DB::IDBHandler {
public:
    void registerProtocalPair() override { on("testshop.sell", &ShopHandler::onSvrSell); }
    void requestSell(unsigned itemId, const char* reason)
    {
        request("testshop.sell", { { "itemId", itemId }, { "reason", reason } });
    }
    bool onSvrSell(unsigned code, Json::Value* answer)
    {
        if (code != 0)
            return takes;
        Base::Fields(answer).read("itemId", sold);
        notify(ItemSold, sold);
        return true;
    }

    unsigned sold = 0;
    bool takes = false;
};

} // namespace

TEST(Handlers, ARequestGoesOutAndItsAnswerComesBack)
{
    RecordedNetwork network;
    RecordedScreens screens;
    auto* manager = DB::DBHandlerManager::getInstance();
    manager->add("testshop", engine::make<ShopHandler>());
    auto* shop = DB::handler<ShopHandler>("testshop");

    shop->requestSell(5, "old");
    EXPECT_EQ(network.last(), R"(testshop.sell {"itemId":5,"reason":"old"})");

    Json::Value answer;
    answer["itemId"] = 5;
    manager->onReceiveNetMsg("testshop.sell", 0, &answer);
    EXPECT_EQ(shop->sold, 5u);
    EXPECT_TRUE(screens.lines.empty());
}

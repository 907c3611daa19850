/*
 * Drives the handler manager, its language table and the query queue, and checks what comes out at
 * the other end: recorded requests, posted messages, lines and boxes. Answers of the server are
 * fed in by hand through onReceiveNetMsg, and time passes by calls of update. The receiver of
 * messages, the query queue and the data folder are shared by the whole program, so tests clear or
 * restore them around their own work.
 */
#include "tests/standins/RecordedNetwork.h"
#include "tests/standins/RecordedScreens.h"

#include "engine/base/Files.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/LanguageSource.h"

#include <gtest/gtest.h>

#include <filesystem>

using DB::DBHandlerManager;
using Texts = std::vector<std::string>;

namespace {

enum { ItemSold = 990001 };

// Sends the shop's requests and takes the answers. For a refusal onSvrSell returns takesErrors,
// which tells the manager whether the handler has dealt with the error itself; with code 0 it
// stores the item and posts ItemSold.
class ShopHandler : public DB::IDBHandler {
public:
    void registerProtocalPair() override
    {
        on("shop.sell", &ShopHandler::onSvrRefuse);
        on("shop.sell", &ShopHandler::onSvrSell); // the later one counts
    }
    void requestSell(unsigned itemId, const char* reason)
    {
        request("shop.sell", { { "itemId", itemId }, { "reason", reason } });
    }
    void requestList() { request("shop.list"); }

    unsigned sold = 0;
    bool takesErrors = false;

private:
    // Were this one still called for shop.sell, sold would stay 0 and no 990001 would be posted.
    bool onSvrRefuse(unsigned, Json::Value*) { return false; }
    bool onSvrSell(unsigned code, Json::Value* answer)
    {
        if (code != 0)
            return takesErrors;
        Base::Fields(answer).read("itemId", sold);
        notify(ItemSold, sold);
        return true;
    }
};

// Hears the messages that the handler manager posts.
class Bus : public engine::Object, public ObserverProtocol {
public:
    Bus()
    {
        // Whatever earlier tests left waiting is handed out before this bus becomes the receiver,
        // so it does not turn up in the first take.
        NotificationManager::getInstance()->notifyObservers();
        NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Scene, this);
    }
    // Hands out the waiting messages first, then moves the list out and leaves it empty, so a take
    // holds just what came since the last one.
    Texts take()
    {
        NotificationManager::getInstance()->notifyObservers();
        return std::exchange(heard_, {});
    }

private:
    // Writes a message as its id followed by the texts of its objects, with empty ones left out:
    // "990001 5" for a sale of item 5.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        std::string line = std::to_string(msg->id);
        for (const auto& object : { msg->obj1, msg->obj2 })
            if (object)
                line += " " + engine::textOf(object.get());
        heard_.push_back(line);
        return false;
    }

    Texts heard_;
};

// The two recorders are declared before the manager and the shop, so they exist before these are
// made and go after them. The constructor body runs once the members are ready, though it stands
// above them.
class Handlers : public testing::Test {
protected:
    Handlers() { manager->add("shop", shop); }

    RecordedNetwork network;
    RecordedScreens screens;
    engine::RefPtr<Bus> bus = engine::make<Bus>();
    engine::RefPtr<DBHandlerManager> manager = engine::make<DBHandlerManager>();
    engine::RefPtr<ShopHandler> shop = engine::make<ShopHandler>();
};

} // namespace

TEST_F(Handlers, SendRequestsAndGetTheirAnswers)
{
    shop->requestSell(5, "old");
    EXPECT_EQ(network.last(), R"(shop.sell {"itemId":5,"reason":"old"})");
    shop->requestList();
    EXPECT_EQ(network.last(), "shop.list null");

    Json::Value answer;
    answer["itemId"] = 5;
    manager->onReceiveNetMsg("shop.sell", 0, &answer);
    EXPECT_EQ(shop->sold, 5u);
    // A successful answer posts no 30, and a route without a handler posts nothing, so after both
    // calls the bus holds a single message.
    manager->onReceiveNetMsg("shop.unknown", 0, &answer);
    EXPECT_EQ(bus->take(), Texts{ "990001 5" });

    EXPECT_EQ(manager->getDBHandler("shop"), shop.get());
    EXPECT_EQ(manager->getDBHanderByProtocal("shop.sell"), shop.get());
    EXPECT_EQ(manager->getDBHandler(nullptr), nullptr);
    EXPECT_EQ(manager->getDBHandler("nope"), nullptr);
}

// Who hears what of a refused request: the error text (18), the floating line, the recharge box, and in every
// case the pages that wait for their answer (30).
TEST_F(Handlers, TellThePlayerOfRefusals)
{
    struct Case {
        unsigned code;
        // Goes into takesErrors, and so becomes the handler's answer to the refusal.
        bool taken;
        bool reported; // with the server's text
        std::size_t lines, boxes;
    };
    // With code 7 the player gets text and line unless the handler takes the error. Code 2 posts
    // its text but shows no line. Code 114 opens its box in either case, and taking the error just
    // keeps the text and the line away.
    const Case cases[] = {
        { 7, false, true, 1, 0 },
        { 7, true, false, 0, 0 },
        { 2, false, true, 0, 0 },
        { 114, true, false, 0, 1 },
        { 114, false, true, 1, 1 },
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.code);
        screens.lines.clear();
        screens.boxes.clear();
        shop->takesErrors = c.taken;
        Json::Value nothing;
        manager->onReceiveNetMsg("shop.sell", c.code, &nothing);
        // The lists are compared in order: the error text 18 comes first and the 30 for the
        // waiting pages last.
        Texts posted = { "30 shop.sell " + std::to_string(c.code) };
        if (c.reported)
            posted.insert(
                posted.begin(), "18 " + DB::getServerReturnString(static_cast<unsigned short>(c.code)));
        EXPECT_EQ(bus->take(), posted);
        EXPECT_EQ(screens.lines.size(), c.lines);
        EXPECT_EQ(screens.boxes.size(), c.boxes);
    }
    // The box of the last case is still recorded here. Ok opens no page, Continue opens page 33.
    screens.answer(UI::BoxOk);
    EXPECT_TRUE(screens.opened.empty());
    screens.answer(UI::BoxContinue);
    EXPECT_EQ(screens.opened, Texts{ "page 33 3" });
}

namespace {

class Language : public DB::IDBHandler, public DB::LanguageSource {
public:
    int getLanguageType() override { return type; }
    int type = 0;
};

// Copies the code units as they lie in memory, two bytes each, with no byte order mark in front.
std::string utf16(std::u16string_view text)
{
    return { reinterpret_cast<const char*>(text.data()), text.size() * 2 };
}

} // namespace

TEST(Language, EachLineIsATextWithoutBlanks)
{
    const std::string data = engine::files::dataFolder();
    const std::string own = engine::files::writableFolder() + "texts/";
    std::filesystem::create_directories(own + "game_data/language");
    // ASSERT_TRUE returns from the function it stands in, so put must return nothing, and a
    // failure ends put but not the test.
    const auto put = [&](const char* name, std::u16string_view text) {
        ASSERT_TRUE(engine::files::write(own + "game_data/language/" + name, utf16(text)));
    };
    put("ZH_CN.language", u"a b\n英雄\r\n\xD83D\xDE00\xD83D\n\nlost");
    put("ZH_TW.language", u"tw\n");
    put("EN.language", u"en\n");
    // The data folder holds for the whole program, so it is set back at the end for the tests that
    // follow.
    engine::files::setDataFolder(own);

    const auto manager = engine::make<DBHandlerManager>();
    const auto language = engine::make<Language>();
    manager->loadLanguageStringTable();
    const char* const texts[] = { "ab", "英雄\r", "\U0001F600\uFFFD", "", "", "" };
    for (unsigned id = 0; id < std::size(texts); ++id)
        EXPECT_EQ(manager->GetLanguageStrById(id), texts[id]);

    manager->add("sys", language);
    // Without a "sys" handler the ZH_CN table was read above. Now type 1 picks ZH_TW, type 2 EN,
    // and type 3, which has no table here, falls back to ZH_CN. Loading again replaces the earlier
    // texts.
    for (const auto& [type, text] : { std::pair(1, "tw"), std::pair(2, "en"), std::pair(3, "ab") }) {
        language->type = type;
        manager->loadLanguageStringTable();
        EXPECT_EQ(manager->GetLanguageStrById(0), text);
    }
    engine::files::setDataFolder(data);
}

namespace {

// Wants its data until `missing` is 0.
class ListHandler : public DB::IDBHandler {
public:
    // Registers itself under its route: need says whether the data is still wanted, and query just
    // writes the route into sent, which therefore has to outlive the handler.
    ListHandler(const char* route, Texts& sent, int priority = 0)
        : route_(route)
        , sent_(sent)
    {
        DB::GameDataQueryManager::getInstance()->addQueryProtocal(
            route, this, &ListHandler::need, &ListHandler::query, priority);
    }
    int missing = 1;

private:
    bool need() { return missing > 0; }
    void query() { sent_.push_back(route_); }
    const char* route_;
    Texts& sent_;
};

} // namespace

TEST(Queries, GoOutOneByOneTheMostUrgentFirst)
{
    auto* queries = DB::GameDataQueryManager::getInstance();
    // The queue is one for the whole program, so the test starts outside the game and leaves it
    // again at the end.
    queries->onExitGame();
    Texts sent;
    const auto equip = engine::make<ListHandler>("equip.queryEquipList", sent);
    // Equip and mall name no priority, yet mall is asked first below although it was added later:
    // the order is not that of registration.
    const auto mall = engine::make<ListHandler>("mall.rankChestList", sent);
    auto other = engine::make<ListHandler>("other.list", sent, 5000);

    queries->update(9);
    EXPECT_TRUE(sent.empty()); // not yet in the game
    queries->onEnterGame(true);
    queries->update(1.5f);
    EXPECT_TRUE(sent.empty());
    // 1.5 and 1 seconds add up to 2.5, past the wait of two seconds, and the highest priority of
    // 5000 goes out.
    queries->update(1);
    EXPECT_EQ(sent, Texts{ "other.list" });

    // Its handler is gone, so it is not asked again.
    other.reset();
    // The queue waits for other.list, so an answer on another route does not move it on. The
    // awaited answer below does, at once and without an update.
    queries->onReceiveNetMsg("mall.rankChestList", 0, nullptr);
    EXPECT_EQ(sent.size(), 1u);
    queries->onReceiveNetMsg("other.list", 0, nullptr);
    EXPECT_EQ(sent.back(), "mall.rankChestList");

    // Set before the answer arrives, because need is asked again then; with 1 the list would still
    // count as wanted.
    mall->missing = 0;
    queries->onReceiveNetMsg("mall.rankChestList", 0, nullptr);
    EXPECT_EQ(sent.back(), "equip.queryEquipList");

    // Without an answer the next one waits for its two seconds.
    queries->update(2.1f);
    EXPECT_EQ(sent.size(), 4u);

    // So does it after a refusal, and what was refused comes last.
    const auto cards = engine::make<ListHandler>("other.cards", sent);
    queries->onReceiveNetMsg("equip.queryEquipList", 3, nullptr);
    queries->update(1.9f);
    EXPECT_EQ(sent.size(), 4u);
    // 1.9 and 0.2 make 2.1 seconds since the refusal. The refused equip list now stands behind the
    // newly added cards and has its second try after them.
    queries->update(0.2f);
    EXPECT_EQ(sent.back(), "other.cards");
    cards->missing = 0;
    queries->onReceiveNetMsg("other.cards", 0, nullptr);
    EXPECT_EQ(sent.back(), "equip.queryEquipList");

    // Refused again, it is given up.
    const std::size_t count = sent.size();
    queries->onReceiveNetMsg("equip.queryEquipList", 3, nullptr);
    queries->update(2.1f);
    queries->update(2.1f);
    EXPECT_EQ(sent.size(), count);
    queries->onExitGame();
}

#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/NetManager/NetEvents.h"
#include "tests/standins/RecordedNetwork.h"
#include "tests/standins/RecordedScreens.h"

#include <gtest/gtest.h>
#include <json/reader.h>

using Texts = std::vector<std::string>;

inline Json::Value json(const std::string& text)
{
    Json::Value value;
    EXPECT_TRUE(Json::Reader().parse(text, value)) << text;
    return value;
}

// The real handlers between a recorded network and recorded screens. Each test begins without a player.
class HandlerTest : public testing::Test {
protected:
    HandlerTest()
    {
        DB::DBHandlerManager::getInstance()->onExitGame();
        notifyMsg(NET::ConnectionUp, nullptr, static_cast<unsigned>(NET::GameConnection));
        NotificationManager::getInstance()->notifyObservers();
        network.sent.clear(); // what the last test made the handlers ask
        NotificationManager::getInstance()->setReceiver(NotificationManager::Receiver::Scene, bus_.get());
    }

    // An answer or a push of the server. Returns what the player is told because of it: the ids of the bus
    // messages with their texts.
    Texts answer(const std::string& route, const std::string& body = "{}", unsigned code = 0)
    {
        Json::Value value = json(body);
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(route, code, &value);
        return posted();
    }
    Texts posted()
    {
        NotificationManager::getInstance()->notifyObservers();
        return std::exchange(bus_->heard, {});
    }
    void pass(float seconds) { DB::DBHandlerManager::getInstance()->doUpdate(seconds); }

    template <class Handler> Handler& get() { return *DB::handler<Handler>(); }

    RecordedNetwork network;
    RecordedScreens screens;

private:
    class Bus : public engine::Object, public ObserverProtocol {
    public:
        bool onReceiveNotifyMsg(NotificationMsg* msg) override
        {
            std::string line = std::to_string(msg->id);
            for (const auto& object : { msg->obj1, msg->obj2 })
                if (object)
                    line += " " + engine::textOf(object.get());
            heard.push_back(line);
            return false;
        }
        Texts heard;
    };
    engine::RefPtr<Bus> bus_ = engine::make<Bus>();
};

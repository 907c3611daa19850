/*
 * Tests how messages travel through NotificationManager, how singletons are made and held, and
 * that message numbers are unique. The bus tests share a fixture with two receivers that write
 * what they hear into one list, so its order shows who got which message when. The messages are
 * delivered by a step of the scheduler, which each of these tests takes itself.
 */
#include "game/base/NotificationManager.h"
#include "game/base/PageOpens.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <thread>

namespace {

using Place = NotificationManager::Receiver;

class Listener : public engine::Object, public ObserverProtocol {
public:
    Listener(std::string name, std::vector<std::string>& heard)
        : name_(std::move(name))
        , heard_(heard)
    {
    }
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Name, number and first object in a row: "a27" is message 2 with a 7, heard by "a".
        heard_.push_back(name_ + std::to_string(msg->id) + engine::textOf(msg->obj1.get()));
        if (react)
            react(*msg);
        return takes;
    }

    bool takes = false;
    std::function<void(NotificationMsg&)> react;

private:
    std::string name_;
    std::vector<std::string>& heard_;
};

class Bus : public testing::Test {
protected:
    Bus()
    {
        bus->setReceiver(Place::SceneManager, first.get());
        bus->setReceiver(Place::Overlay, last.get());
    }

    using Heard = std::vector<std::string>;
    // Declared before the listeners, which hold a reference to it, so it is made before them and
    // destroyed after them.
    Heard heard;
    engine::RefPtr<NotificationManager> bus = engine::make<NotificationManager>();
    engine::RefPtr<Listener> first = engine::make<Listener>("a", heard);
    engine::RefPtr<Listener> last = engine::make<Listener>("b", heard);
};

} // namespace

TEST_F(Bus, OnlyABroadcastGoesOnAfterItIsTaken)
{
    first->takes = true;
    bus->notifyMsg(1, nullptr, "x");
    bus->notifyMsg(2, nullptr, 7, nullptr, false);
    EXPECT_TRUE(heard.empty());
    engine::scheduler().step(0);
    EXPECT_EQ(heard, (Heard{ "a1x", "b1x", "a27" }));
}

TEST_F(Bus, WhatIsPostedDuringDeliveryComesInTheSameFrame)
{
    // Message 3 is posted while 1 is being delivered and queues behind 2. Were notifyObservers to
    // deliver at once, "a2" would come before "b1". As last dies during 2, neither "b2" nor "b3"
    // follows.
    first->react = [&](NotificationMsg& msg) {
        if (msg.id == 1)
            bus->notifyMsg(3);
        bus->notifyObservers(); // must not deliver inside of a delivery
        if (msg.id == 2)
            last.reset(); // a receiver that dies is forgotten
    };
    bus->notifyMsg(1);
    bus->notifyMsg(2);
    engine::scheduler().step(0);
    EXPECT_EQ(heard, (Heard{ "a1", "b1", "a2", "a3" }));
}

TEST_F(Bus, NothingFromAnotherThreadIsLost)
{
    static constexpr int count = 2000;
    std::thread poster([&] {
        for (int i = 0; i < count; ++i)
            bus->notifyFromThread(3000, 2, true);
    });
    // Two listeners make 4000 entries. Only this thread steps the scheduler and so writes to
    // heard; a lost message would keep the loop from ending.
    while (heard.size() < 2 * count)
        engine::scheduler().step(0);
    poster.join();
    EXPECT_EQ(heard.back(), "b30002");
}

namespace {

class Counted : public Base::Singleton<Counted> {
    void init() override
    {
        ++inits;
        // The instance has to be known before init runs, or this call could not return the same
        // object.
        EXPECT_EQ(Counted::getInstance(), this);
    }

public:
    static inline int inits = 0;
};

} // namespace

TEST(Singletons, AreMadeOnceAndOutliveTheirManager)
{
    Counted* service = Counted::getInstance();
    EXPECT_EQ(Counted::getInstance(), service);
    EXPECT_EQ(Counted::inits, 1);
    {
        Base::SingletonManager manager;
        manager.addSingleton(nullptr);
        manager.addSingleton(service);
        EXPECT_EQ(service->references(), 3);
    }
    EXPECT_EQ(service->references(), 2);
}

// Each feature numbers its messages in a header of its own.
TEST(Messages, HaveNumbersOfTheirOwn)
{
    const std::regex entry(R"(^    (\w+) = (\d+),)");
    std::map<std::string, std::string> names{ { std::to_string(Base::pageOpens), "pageOpens" } }; // by number
    for (const auto& file : std::filesystem::recursive_directory_iterator(GAME_SOURCES)) {
        if (!file.path().string().ends_with("Messages.h"))
            continue;
        std::ifstream lines(file.path());
        std::smatch found;
        for (std::string line; std::getline(lines, line);)
            if (std::regex_search(line, found, entry)) {
                // emplace leaves an existing entry alone, so first still names the earlier owner
                // of the number.
                const auto [first, isNew] = names.emplace(found[2], found[1]);
                EXPECT_TRUE(isNew) << found[1] << " has the number of " << first->second;
            }
    }
    // Fails when the folder or the pattern matches next to nothing, which would otherwise pass
    // unnoticed.
    EXPECT_GT(names.size(), 300U);
}

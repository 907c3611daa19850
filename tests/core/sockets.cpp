/*
 * Drives the SocketManager alone against a practice server: requests go into its queue, its own
 * thread sends them, and answers are picked up with PeekMessage() and RemoveMessage(). News of a
 * connection comes through the delegate, which here just counts. Requests may be queued before
 * RunThread(), and the first test uses this to look at them while nothing can leave.
 */
#include "game/NetManager/socket/SocketManager.h"
#include "practice/LineServer.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>

#include <atomic>

using namespace std::chrono_literals;

namespace {

class Connections : public testing::Test, public IMessageProtocolDelegate {
protected:
    Connections()
    {
        sockets.init();
        sockets.registerConnectProcessDelegate(this);
        server.onLine = [this](int, const std::string& line) { received.push_back(line); };
    }
    // The thread calls this object, so it has to stop before the members go.
    ~Connections() override { sockets.StopThread(); }

    template <class Condition> bool until(Condition condition)
    {
        const auto end = std::chrono::steady_clock::now() + 20s;
        while (!condition() && std::chrono::steady_clock::now() < end)
            server.serve(1);
        return condition();
    }

    void onConnectSuccess(unsigned) override { ++up; }
    void onConnectFail(unsigned) override { ++failed; }
    void onConnectBroken(unsigned) override { ++broken; }
    void onReconnectSuccess(unsigned) override { }

    RecordedLog log;
    // Atomic because the socket thread counts while the test reads. received needs no such care,
    // as the server is served on the test's own thread.
    std::atomic<int> up = 0, broken = 0, failed = 0;
    practice::LineServer server;
    std::vector<std::string> received;
    net::SocketManager sockets;
};

} // namespace

// What a connection has not sent must not hold up the requests of the other one.
TEST_F(Connections, GiveBackWhatTheyHaveNotSent)
{
    sockets.addConnect(1, "127.0.0.1", server.port(), 0);
    sockets.addConnect(2, "127.0.0.1", server.port(), 0);
    EXPECT_TRUE(sockets.SendMessage(1, "first\n"));
    EXPECT_TRUE(sockets.SendMessage(2, "kept\n"));
    EXPECT_TRUE(sockets.SendMessage(1, "second\n"));
    // Gives back the lines of connection 1 in their order and leaves that of connection 2 in the
    // queue.
    EXPECT_EQ(sockets.takeUnsent(1), (std::vector<std::string>{ "first\n", "second\n" }));
    EXPECT_TRUE(sockets.SendMessage(1, "lost\n"));
    EXPECT_FALSE(sockets.SendMessage(3, "nowhere\n"));
    EXPECT_FALSE(sockets.SendMessage(2, std::string(8189, 'x')));
    // Takes "lost" with it, which was queued after the others had been given back.
    sockets.removeConnect(1);
    sockets.RunThread();
    ASSERT_TRUE(until([&] { return !received.empty(); }));
    EXPECT_EQ(received, std::vector<std::string>{ "kept\n" });
}

// The network may be back a moment later.
TEST_F(Connections, LookForTheServersNameInEachRound)
{
    sockets.RunThread();
    // The empty part between the dots makes the name impossible to resolve. One repetition means
    // two rounds, so the log has two entries, but the failure is reported once.
    sockets.addConnect(1, "no..name", server.port(), 1);
    ASSERT_TRUE(until([&] { return failed == 1; }));
    EXPECT_EQ(log.count("no address for no..name"), 2u);
}

// The system says so before any answer could come.
TEST_F(Connections, FailAtOnceOnADeviceThatIsOffline)
{
    sockets.RunThread();
    sockets.addConnect(1, "255.255.255.255", server.port(), 0);
    EXPECT_TRUE(until([&] { return failed == 1; }));
}

// More lines than the ring holds, and then the server is gone: all of them arrive, and the news comes last.
TEST_F(Connections, LoseNoWholeLine)
{
    static constexpr int count = 700;
    sockets.RunThread();
    sockets.addConnect(2, "127.0.0.1", server.port(), 0);
    ASSERT_TRUE(until([&] { return up == 1 && server.clients() == 1; }));
    // 700 lines of a little over 1000 bytes make about 700 KB. The unfinished "half" behind them
    // must not be delivered.
    for (int i = 0; i < count; ++i)
        server.sendToAll(std::to_string(i) + std::string(1000, '.') + "\n");
    server.sendToAll("half");
    server.dropAll();
    for (int i = 0; i < count; ++i) {
        ASSERT_TRUE(until([&] { return !sockets.PeekMessage().empty(); }));
        ASSERT_TRUE(sockets.PeekMessage().starts_with(std::to_string(i) + "."));
        // Checked at the first line alone: once the remaining lines fit into the ring, the thread
        // may report the break while they are still being read.
        EXPECT_TRUE(i > 0 || broken == 0);
        sockets.RemoveMessage();
    }
    EXPECT_TRUE(until([&] { return broken == 1; }));
    EXPECT_TRUE(sockets.PeekMessage().empty());
    EXPECT_EQ(sockets.getConnectState(2), net::ConnectState::Down);
}

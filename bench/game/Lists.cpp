/*
 * Checks that a frame of the chat costs about as much with 1000 messages as with 10, once while
 * scrolling and once after a new message is announced. Each side builds its own LongChat and takes
 * the quietest of 50 frames in thread CPU time. In compare the long chat is the cost and the short
 * one the yardstick.
 */
#include "bench/Ratio.h"
#include "bench/game/WorkedTime.h"
#include "engine/base/Files.h"
#include "game/DBManager/interface/ChatMessages.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/UIManager/KsTableView.h"
#include "game/base/GameFiles.h"
#include "names/Chat.h"
#include "tests/screens/GameStage.h"

#include <benchmark/benchmark.h>

namespace {

// The chat with so many messages, some of them long.
class LongChat {
public:
    explicit LongChat(int messages)
    {
        game_.open("CenterMenu");
        game_.network.push("chat.receiveWorldMsg");
        auto& heard = DB::handler<DB::IChatHandler>()->getChatRecevieWorldMessage();
        // Fills up with copies of the first message, so the push has to come before this. The page
        // opens last, when the list is complete.
        heard.resize(static_cast<std::size_t>(messages), heard.front());
        for (std::size_t i = 0; i < heard.size(); i += 7)
            for (int times = 0; times < 4; ++times)
                heard[i].content += "今晚八点一起去打龙城，";
        game_.open("Chat");
    }
    engine::TableView& list() { return game_.layer("Chat")->getTableViewById(Chat::World)->list(); }
    double frame()
    {
        const double start = workedSeconds();
        game_.step();
        return workedSeconds() - start;
    }

private:
    GameStage game_;
};

template <class Frame> double quietestOf(const Frame& frame)
{
    static constexpr int frames = 50;
    double quietest = frame();
    for (int i = 1; i < frames; ++i)
        quietest = std::min(quietest, frame());
    return quietest;
}

} // namespace

// To and fro between the latest message and the first one. Each frame brings another row.
static double quietestScroll(int messages)
{
    LongChat chat(messages);
    engine::TableView& list = chat.list();
    float way = -list.cellPlace(1).height;
    return quietestOf([&] {
        // Turns round before an end would be passed. With a lowest offset of -500, an offset of
        // -480 and a row of 60, next is -540, so way becomes +60 and the list goes to -420.
        const float next = list.offset().y + way;
        if (next < list.lowestOffset().y || next > list.highestOffset().y)
            way = -way;
        list.setOffset(list.offset() + engine::Point{ 0, way });
        return chat.frame();
    });
}

static double quietestMessage(int messages)
{
    LongChat chat(messages);
    return quietestOf([&] {
        notifyMsg(DB::WorldMsgArrived);
        return chat.frame();
    });
}

// A long list costs hardly more than a short one.
static void compare(benchmark::State& state, double (*quietest)(int messages), double limit)
{
    static constexpr int few = 10, many = 1000;
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    bench::Ratio ratio(state, limit);
    for (auto _ : state)
        ratio.round(quietest(many), quietest(few));
}

static void scrollsLongList(benchmark::State& state)
{
    compare(state, quietestScroll, 1.5);
}
static void reloadsLongList(benchmark::State& state)
{
    compare(state, quietestMessage, 2);
}
// One iteration is enough, as each already takes the best of 50 frames; the 3 replaces the default
// number of repetitions from main.
BENCHMARK(scrollsLongList)->Iterations(1)->Repetitions(3);
BENCHMARK(reloadsLongList)->Iterations(1)->Repetitions(3);

#include "bench/Ratio.h"
#include "bench/game/WorkedTime.h"
#include "engine/base/Files.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/Notifications.h"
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

} // namespace

static void useGameData()
{
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
}

// To and fro between the latest message and the first one. Each frame brings another row.
static void scrolls(benchmark::State& state, int messages)
{
    useGameData();
    LongChat chat(messages);
    engine::TableView& list = chat.list();
    float way = -list.cellPlace(1).height;
    for (auto _ : state) {
        const float next = list.offset().y + way;
        if (next < list.lowestOffset().y || next > list.highestOffset().y)
            way = -way;
        list.setOffset(list.offset() + engine::Point{ 0, way });
        state.SetIterationTime(chat.frame());
    }
}

static void hears(benchmark::State& state, int messages)
{
    useGameData();
    LongChat chat(messages);
    for (auto _ : state) {
        notifyMsg(DB::WorldMsgArrived);
        state.SetIterationTime(chat.frame());
    }
}

static constexpr int few = 10, many = 1000, frames = 100;
BENCHMARK_CAPTURE(scrolls, few, few)->UseManualTime()->Iterations(frames)->Repetitions(1);
BENCHMARK_CAPTURE(scrolls, many, many)->UseManualTime()->Iterations(frames)->Repetitions(1);
BENCHMARK_CAPTURE(hears, few, few)->UseManualTime()->Iterations(frames)->Repetitions(1);
BENCHMARK_CAPTURE(hears, many, many)->UseManualTime()->Iterations(frames)->Repetitions(1);
static const bench::Ratio scrolling("scrolling_1000_rows", "scrolls/many", "scrolls/few", 1.5);
static const bench::Ratio hearing("reloading_1000_rows", "hears/many", "hears/few", 2);

/*
 * Times the path of a server answer through the line reader, the message queue and NetManager to a
 * handler, and sets it against parsing the same text alone. The handler counts the heroes it
 * receives, which shows at the end whether answers got through.
 */
#include "bench/Ratio.h"
#include "engine/base/Log.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/NetManager.h"

#include <benchmark/benchmark.h>

namespace {

class HeroHandler : public DB::IDBHandler {
public:
    Json::ArrayIndex heroes = 0;

private:
    void registerProtocalPair() override { on("bench.heroes", &HeroHandler::onSvrHeroes); }
    bool onSvrHeroes(unsigned, Json::Value* answer)
    {
        heroes += (*answer)["list"].size();
        return true;
    }
};

// An answer of 1 KB.
std::string answer()
{
    static constexpr std::size_t size = 1000;
    // The first hero has no comma before it, so each later one can bring its own. The text starts
    // with 62 characters and grows by 46 a hero: 21 rounds give 1028, and the closing brackets and
    // the newline make 1032.
    std::string line = R"({"method":"bench.heroes","error":0,"data":{"list":[{"id":1000})";
    for (int id = 1001; line.size() < size; ++id)
        line += R"(,{"id":)" + std::to_string(id) + R"(,"name":"hero","level":30,"star":3})";
    return line + "]}}\n";
}

// All the way from the input buffer of the connection to the handler, with the line in the log, and the parsing
// alone.
void handlesAnswer(benchmark::State& state)
{
    engine::setLogListener([](engine::LogLevel, std::string_view) {});
    const auto heroes = engine::make<HeroHandler>();
    DB::DBHandlerManager::getInstance()->add("bench", heroes);
    const auto net = engine::make<NET::NetManager>();
    CMessageQueue queue;
    queue.Install(CMessageQueue::Received, 4 * net::LineReader::longestLine);
    net::LineReader reader;
    const std::unique_ptr<Json::CharReader> parser(Json::CharReaderBuilder().newCharReader());
    const std::string sent = answer();
    // The order matters: the line is queued before removeLine drops it from the reader, and
    // process is done with the message before RemoveMessage takes it away.
    const auto handle = [&] {
        std::ranges::copy(sent, reader.room().data());
        reader.received(sent.size());
        queue.PostMessage(CMessageQueue::Received, reader.line());
        reader.removeLine();
        std::string_view line;
        queue.PeekMessage(CMessageQueue::Received, line);
        net->process(line.data(), static_cast<unsigned>(line.size()));
        queue.RemoveMessage(CMessageQueue::Received);
    };
    const auto parse = [&] {
        // Built and destroyed inside the measured time.
        Json::Value message;
        parser->parse(sent.data(), sent.data() + sent.size(), &message, nullptr);
        benchmark::DoNotOptimize(message);
    };
    bench::Ratio ratio(state, 3);
    for (auto _ : state)
        ratio.round(bench::secondsOf(handle), bench::secondsOf(parse));
    engine::setLogListener(nullptr);
    // Without this check, answers that never reach the handler would pass as very cheap ones.
    if (heroes->heroes == 0)
        state.SkipWithError("the answers did not arrive");
}
BENCHMARK(handlesAnswer);

} // namespace

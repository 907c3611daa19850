#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/NetManager.h"
#include "game/base/GameFiles.h"

#include <cstdint>
#include <filesystem>

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    engine::setLogListener([](engine::LogLevel, std::string_view) {});
    engine::files::setDataFolder(GAME_DATA);
    engine::files::setWritableFolder(std::filesystem::temp_directory_path() / "varn_fuzz");
    Base::initGameSqliteDBData();
    return 0;
}

// No answer of a server harms the program, down to the handlers and their records. The first two bytes choose
// the route, the rest is the data.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    static const auto net = engine::make<NET::NetManager>();
    static const std::vector<std::string> routes = DB::DBHandlerManager::getInstance()->routes();
    if (size < 2)
        return 0;
    const std::string& route = routes[(data[0] + data[1] * 256u) % routes.size()];
    const std::string line =
        R"({"method":")" + route + R"(","data":)" + std::string(data + 2, data + size) + "}\n";
    net->process(line.data(), static_cast<unsigned>(line.size()));
    engine::scheduler().step(1);
    return 0;
}

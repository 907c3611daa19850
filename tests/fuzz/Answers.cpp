#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "game/NetManager/NetManager.h"

#include <cstdint>

// No line of a server harms the program, down to the handlers and their records.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    static const auto net = engine::make<NET::NetManager>();
    engine::setLogListener([](engine::LogLevel, std::string_view) {});
    net->process(reinterpret_cast<const char*>(data), static_cast<unsigned>(size));
    engine::scheduler().step(0);
    return 0;
}

/*
 * Turns fuzzer input into a file, hands it to one of four loaders, and clones or plays a loaded
 * scene or sprite so that the code after loading meets the damaged data too.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "game/Kestrin/Game/KSGame.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/Kestrin/Map/KSMap.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"

#include <unistd.h>

#include <cstdint>
#include <filesystem>
#include <fstream>

static void playAll(const Kestrin::KSSpriteAnimate& sprite)
{
    // The index also varies the other arguments: animation 5 is changed with 1 and started with 1
    // and 2.
    for (int i = 0; i < sprite.getAnimationCount(); ++i) {
        const auto copy = sprite.cloneObjectForAni(i);
        copy->changeAnimationByIndex(i, i % 2);
        copy->start(i % 2, i % 3);
        engine::scheduler().step(1);
    }
}

// No layout, template, map or sprite harms the program, whatever became of its file. The first byte chooses.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    // Runs once, at the first input. The process id keeps parallel fuzzers from writing over each
    // other's file in the shared folder.
    static const std::string file = [] {
        engine::setLogListener([](engine::LogLevel, std::string_view) {});
        engine::files::setDataFolder(std::filesystem::temp_directory_path());
        return "fuzz" + std::to_string(getpid());
    }();
    if (size == 0)
        return 0;
    // The temporary stream closes at the end of this statement, so the loaders below read a
    // complete file. An input of one byte gives an empty file.
    std::ofstream(engine::files::fullPath(file), std::ios::binary)
        .write(reinterpret_cast<const char*>(data + 1), static_cast<std::streamsize>(size - 1));

    switch (data[0] % 4) {
    case 0:
        if (const auto scene = Kestrin::KSGame().loadLevelFromFile(file, "a"))
            scene->cloneControl();
        break;
    case 1:
        Kestrin::KSTemplate::sharedTemplateWithGtsFile(file);
        break;
    case 2:
        Kestrin::KSMap::mapWithMapFile(file);
        break;
    case 3:
        if (const auto sprite = Kestrin::KSSpriteAnimate::animateWithSpriteFile(file))
            playAll(*sprite);
        break;
    }
    return 0;
}

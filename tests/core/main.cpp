/*
 * Sets the pace of network pauses and the data folder, then runs the tests.
 */
#include "engine/base/Files.h"
#include "game/NetManager/socket/Pause.h"

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    net::haste = 10;
    engine::files::setDataFolder(GAME_DATA);
    return RUN_ALL_TESTS();
}

/*
 * Sets the data folder and initialises the game's database before the tests run.
 */
#include "engine/base/Files.h"
#include "game/base/GameFiles.h"

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    engine::files::setDataFolder(GAME_DATA);
    Base::initGameSqliteDBData();
    return RUN_ALL_TESTS();
}

/*
 * Starts GoogleTest with the game's data folder set beforehand.
 */
#include "engine/base/Files.h"

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    engine::files::setDataFolder(GAME_DATA); // for the fonts
    return RUN_ALL_TESTS();
}

/*
 * Taps the Take button of the GoldPoll layer and checks how the layer recovers, first from a
 * refused or broken request and then from the animation of a gain. Both tests write the amount
 * straight into the player handler and step the game before they read or tap the button, so that
 * the layer can notice the change.
 */
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/GoldPoll.h"
#include "tests/screens/GameStage.h"

#include <gtest/gtest.h>

// Whatever becomes of a request, the pool goes on: its button knows when there is enough again.
TEST(GoldPool, GoesOnAfterEachEndOfARequest)
{
    for (const bool isRefused : { true, false }) {
        GameStage game;
        game.network.spoil = [](practice::Message& answer) { answer.code = practice::NotPossible; };
        game.open("CenterMenu");
        game.open("GoldPoll");
        auto* players = DB::handler<DB::IPlayerInfoHandler>();
        const auto* take = game.layer("GoldPoll")->getControllById(GoldPoll::Take);
        players->setCurGoldPool(5000);
        game.step();
        game.tap("GoldPoll", GoldPoll::Take);
        game.tap("GoldPoll", GoldPoll::Take); // grey now, and no way out
        ASSERT_TRUE(game.layer("GoldPoll"));
        EXPECT_FALSE(take->getCtrlIsEnable()) << isRefused; // until the answer
        if (isRefused)
            game.network.deliver();
        else
            game.network.breakLine();
        game.pass(0.5f);
        EXPECT_TRUE(take->getCtrlIsEnable()) << isRefused;
        // The button was enabled at 5000 and must be disabled at 99, so it follows the amount
        // again after the request.
        players->setCurGoldPool(99);
        game.step();
        EXPECT_FALSE(take->getCtrlIsEnable()) << isRefused;
    }
}

TEST(GoldPool, TheGainRisesFromTheSamePlaceEachTime)
{
    GameStage game;
    game.open("CenterMenu");
    game.open("GoldPoll");
    const auto* gained = game.layer("GoldPoll")->getControllById(GoldPoll::Gained);
    const float height = gained->position().y;
    // The second round catches a rise that starts where the first one ended.
    for (int i = 0; i < 2; ++i) {
        game.network.set("today.growGold", 20);
        DB::handler<DB::IPlayerInfoHandler>()->setCurGoldPool(2000);
        game.step();
        game.tap("GoldPoll", GoldPoll::Take);
        game.rest();
        EXPECT_GT(gained->position().y, height);
        game.rest();
        EXPECT_FLOAT_EQ(gained->position().y, height);
        EXPECT_FALSE(gained->visible());
    }
}

/*
 * Checks what happens from the start of the game to its end: the design is fitted to the window,
 * the database is copied to the writable folder, the login opens, and the chat is saved when the
 * game terminates. The writable folder and the singletons are shared by all tests here, so a test
 * that redirects the folder has to set it back.
 */
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/SceneManager/SceneManager.h"
#include "game/app/GameHandler.h"
#include "game/base/GameFiles.h"
#include "game/base/ScreenPlace.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>

TEST(Start, FitsTheDesignToTheWindow)
{
    struct Case {
        int width, height;
        float xOffset, yOffset;
    };
    for (const Case& c :
        { Case{ 640, 960, 0, 0 }, Case{ 320, 480, 0, 0 }, Case{ 540, 960, -59.26f, -88.89f } }) {
        engine::TestStage stage(c.width, c.height);
        Base::initBaseInfo();
        EXPECT_NEAR(Base::getXOffset(), c.xOffset, 0.01f);
        EXPECT_NEAR(Base::getYOffset(), c.yOffset, 0.01f);
    }
}

TEST(Start, KnowsTheServersWithoutRoomOnTheDisk)
{
    const std::string folder = engine::files::writableFolder();
    {
        const RecordedLog log;
        // Nothing can be created below /dev/null, so the copy fails and the database has to be
        // read from where the game keeps it.
        engine::files::setWritableFolder("/dev/null/full");
        Base::initGameSqliteDBData();
    }
    EXPECT_EQ(
        engine::files::read(Base::getGameSqliteDBReadPath()), engine::files::read("game_data/varnGame.db"));
    engine::files::setWritableFolder(folder);
    Base::initGameSqliteDBData();
    EXPECT_EQ(Base::getGameSqliteDBReadPath(), folder + "varnGame.db");
}

TEST(Start, OpensTheLoginWithAFreshDatabase)
{
    const std::string copy = Base::getGameSqliteDBReadPath();
    ASSERT_TRUE(engine::files::write(copy, "changed by an earlier run"));
    engine::TestStage stage;
    DB::DBHandlerManager::getInstance()->init(); // without what other tests put in the place of some
    {
        const RecordedLog log;
        GameHandler::onGameStart();
        stage.step();
        stage.step();
    }
    EXPECT_EQ(engine::files::read(copy), engine::files::read("game_data/varnGame.db"));
    ASSERT_TRUE(SceneManager::getInstance()->currentScene());
    EXPECT_TRUE(SceneManager::getInstance()->currentScene()->layerIsShow("loginLayer"));
    GameHandler::onGamePause();
    GameHandler::onGameResume();

    // Who was written to and never opened the chat finds it at the next start.
    ChatPlist& chat = *ChatPlist::shareInstance();
    chat.open(1, 1);
    // Removes what earlier runs have saved, so that the single record at the end can only be the
    // one pushed here.
    chat.getPrivateRecord().clear();
    chat.pushPrivateRecord({});
    GameHandler::onGameTerminate();
    chat.open(1, 1);
    EXPECT_EQ(chat.getPrivateRecord().size(), 1u);
}

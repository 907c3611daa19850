#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UIManager/Controls.h"
#include "game/base/AudioManager.h"
#include "game/base/MyFileUtils.h"
#include "names/CDKEY.h"
#include "names/Setting.h"
#include "names/UserInformation.h"
#include "names/texts/Gift.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;

TEST(Settings, KeepTheSwitchesAndLeadBack)
{
    MyFileUtils::saveUserDataToFile("Sound_music", "");
    GameStage game;
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageSetting);
    game.rest();
    game.tap("Setting", Setting::MusicSwitch);
    EXPECT_TRUE(AudioManager::sharedAudioManager()->isBackMusicMute());
    game.tap("Setting", Setting::Back);
    game.rest();
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_music"), "off");
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_effect"), "open");
    EXPECT_TRUE(game.layer("CenterMenu"));
    EXPECT_TRUE(game.layer("UserInformation"));

    game.tap("UserInformation", UserInformation::Settings);
    game.rest();
    EXPECT_FALSE(game.layer("UserInformation"));
    EXPECT_FALSE(game.layer("Setting")->getControllById(Setting::MusicOn)->getCtrlIsVisible());
    game.tap("Setting", Setting::MusicSwitch);
    game.tap("Setting", Setting::News);
    game.rest();
    EXPECT_TRUE(game.layer("GameNotice"));
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_music"), "open");
}

TEST(GiftCodes, AreTakenOnceAndCloseAfterTheGift)
{
    GameStage game;
    game.open("CenterMenu");
    game.open("CDKEY");
    const auto exchange = [&](const char* code) {
        game.network.sent.clear();
        game.layer("CDKEY")->getEditBoxById(CDKEY::Code)->setString(code);
        game.tap("CDKEY", CDKEY::Exchange);
        game.tap("CDKEY", CDKEY::Exchange);
        game.step();
        return game.network.sent.size();
    };
    EXPECT_EQ(exchange("12345678901"), 0u);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::GiftCodeBad));
    EXPECT_EQ(exchange("123456789012"), 1u);
    game.rest();
    EXPECT_THAT(game.screens.opened, Contains("layer Gain"));
    NotificationManager::getInstance()->notifyMsg(UI::GainClosed);
    game.rest();
    EXPECT_FALSE(game.layer("CDKEY"));
}

/*
 * Plays through the settings page, the gift code page and the profile page as a player would. Each
 * test builds its own GameStage, opens CenterMenu and goes on from there by tapping controls that
 * it names by layer and id. What a tap brings about may need time, so a new page or an answer is
 * looked for after rest(). Results are read from the layers, the recorded lines, the requests in
 * network.sent and the player's data.
 */
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UIManager/Controls.h"
#include "game/base/AudioManager.h"
#include "game/base/MyFileUtils.h"
#include "names/CDKEY.h"
#include "names/ContactCustomer.h"
#include "names/GameNotice.h"
#include "names/PlayInformation.h"
#include "names/ProposeAndBug.h"
#include "names/Setting.h"
#include "names/UserInformation.h"
#include "names/texts/Code.h"
#include "names/texts/Gift.h"
#include "names/texts/Profile.h"
#include "names/texts/Q.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;

TEST(Settings, KeepTheSwitchesAndLeadBack)
{
    // Both entries are written before the GameStage exists, so what an earlier run left cannot
    // decide which way the first tap turns the switch.
    for (const char* sound : { "Sound_music", "Sound_effect" })
        MyFileUtils::saveUserDataToFile(sound, "");
    GameStage game;
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageSetting);
    game.rest();
    game.tap("Setting", Setting::MusicSwitch);
    EXPECT_TRUE(AudioManager::sharedAudioManager()->isBackMusicMute());
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_music"), "off");
    // Only the music switch was tapped; the effect entry has to read open, which shows that the
    // two are kept apart.
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_effect"), "open");
    game.tap("Setting", Setting::Back);
    game.rest();
    EXPECT_TRUE(game.layer("CenterMenu"));
    EXPECT_TRUE(game.layer("UserInformation"));

    game.tap("UserInformation", UserInformation::Settings);
    game.rest();
    EXPECT_FALSE(game.layer("UserInformation"));
    // The page was closed and opened anew in between, so this mark has to follow the kept state,
    // which is still off from the first tap.
    EXPECT_FALSE(game.layer("Setting")->getControllById(Setting::MusicOn)->getCtrlIsVisible());
    game.tap("Setting", Setting::MusicSwitch);
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("Sound_music"), "open");
    const struct {
        UI::ControlId button;
        const char* page;
        UI::ControlId close;
    } pages[] = {
        { Setting::News, "GameNotice", GameNotice::Close },
        { Setting::Service, "ContactCustomer", ContactCustomer::Close },
        { Setting::Feedback, "ProposeAndBug", ProposeAndBug::Close },
    };
    // Each page is opened from Setting and closed again, and the next round needs Setting to be
    // back. Hence the ASSERTs, which end the test before it taps on a layer that is not there.
    for (const auto& [button, page, close] : pages) {
        game.tap("Setting", button);
        game.rest();
        ASSERT_TRUE(game.layer(page)) << page;
        game.tap(page, close);
        game.rest();
        ASSERT_TRUE(game.layer("Setting")) << page;
    }
}

TEST(GiftCodes, AreTakenOnceAndCloseAfterTheGift)
{
    GameStage game;
    game.open("CenterMenu");
    game.open("CDKEY");
    // Taps Exchange twice before a single step and returns how many requests went out, so 1 means
    // that the second tap was ignored. The list is cleared first, or requests for earlier codes
    // would count too.
    const auto exchange = [&](const char* code) {
        game.network.sent.clear();
        game.layer("CDKEY")->getEditBoxById(CDKEY::Code)->setString(code);
        game.tap("CDKEY", CDKEY::Exchange);
        game.tap("CDKEY", CDKEY::Exchange);
        game.step();
        return game.network.sent.size();
    };
    // Eleven characters are refused without a request, and the message is there with no rest() in
    // between. Twelve are sent, and HELLO-HEROES has twelve as well.
    EXPECT_EQ(exchange("12345678901"), 0u);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::GiftCodeBad));
    EXPECT_EQ(exchange("123456789012"), 1u);
    game.rest();
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::CodeNotThere));
    EXPECT_EQ(exchange("HELLO-HEROES"), 1u);
    game.rest();
    EXPECT_THAT(game.screens.opened, Contains("layer Gain"));
    // The test itself reports that the gift was closed; CDKEY has to go in answer to this message.
    NotificationManager::getInstance()->notifyMsg(UI::GainClosed);
    game.rest();
    EXPECT_FALSE(game.layer("CDKEY"));
}

TEST(Profile, IsPaidForOnceAndKeptAfterARefusal)
{
    GameStage game;
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageSetting);
    game.rest();
    game.tap("Setting", Setting::Profile);
    game.rest();
    auto& players = *DB::handler<DB::IPlayerInfoHandler>();
    // Taken before anything is confirmed. The later checks all compare with this number, so a
    // reward paid twice would show.
    const unsigned gold = players.GetPlayerInfo()->getGold();
    const auto type = [&](UI::ControlId field, const char* text) {
        game.tap("PlayInformation", field);
        game.type(text);
    };
    const auto tap = [&](UI::ControlId button) {
        game.tap("PlayInformation", button);
        game.rest();
    };
    type(PlayInformation::QQ, "123");
    type(PlayInformation::Year, "1990"); // ends the first field
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::QQTooShort)));
    tap(PlayInformation::Confirm); // still grey
    EXPECT_EQ(players.GetPlayerInfo()->getGold(), gold);
    // Five digits pass where three did not, and month and day complete the date, so Confirm works
    // now.
    type(PlayInformation::QQ, "12345");
    type(PlayInformation::Month, "5");
    type(PlayInformation::Day, "3");
    tap(PlayInformation::Confirm);
    EXPECT_EQ(players.GetPlayerInfo()->getGold(), gold + 500);
    EXPECT_TRUE(game.layer("Gain"));
    UI::LayerBase::destroyLayer("Gain");
    game.rest();

    tap(PlayInformation::Modify);
    tap(PlayInformation::Confirm); // nothing has changed
    // Cleared after the confirmation without changes, so that sent[0] below is the first request
    // of the real change.
    game.network.sent.clear();
    tap(PlayInformation::Modify);
    type(PlayInformation::Remark, "你好");
    tap(PlayInformation::Confirm);
    ASSERT_FALSE(game.network.sent.empty());
    EXPECT_EQ(game.network.sent[0].data["birth"].asString(), "1990年5月3日");
    EXPECT_EQ(game.network.sent[0].data["qq"].asString(), "12345");
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::ProfileSaved));
    EXPECT_EQ(players.GetPlayerInfo()->getGold(), gold + 500);

    tap(PlayInformation::Modify);
    type(PlayInformation::Remark, "再见");
    // The network is dead when Confirm is tapped, and the line breaks and comes back afterwards.
    // The field has to return to the remark that was saved before, not keep the one just typed.
    game.network.isDead = true;
    tap(PlayInformation::Confirm);
    game.network.breakLine();
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(game.layer("PlayInformation")->getEditBoxById(PlayInformation::Remark)->getContent(), "你好");
}

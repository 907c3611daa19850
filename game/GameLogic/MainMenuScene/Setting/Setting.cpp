/*
 * Turns music and effects on and off and leads to the pages for help, news and account. The two
 * flags are read from the user data when the layer is constructed, before onInstall shows them. A
 * press on a switch flips its flag, tells AudioManager and then shows and saves both flags through
 * keepSwitches. The other buttons open a page, ask a handler for data or show a hint.
 */
#include "names/Setting.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/UILayer/Screen.h"
#include "game/base/AudioManager.h"
#include "game/base/MyFileUtils.h"
#include "game/base/ThirdSDK.h"
#include "names/texts/Gift.h"

namespace UI {

constexpr const char *musicKey = "Sound_music", *effectsKey = "Sound_effect", *on = "open", *off = "off";

namespace {

// The switches for music and sounds, and the ways to help and news.
class SystemSetMainLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        showSwitches();
        // Both a stored name and a stored password are needed to count as a login. With them
        // GiftCode is disabled and GiftCodeWhy appears, which answers a press with a hint; if
        // either is empty, the gift code page can be opened.
        const bool hasLogin = !MyFileUtils::getUserDataFromFile("username").empty()
            && !MyFileUtils::getUserDataFromFile("password").empty();
        enableCtrlById(Setting::GiftCode, !hasLogin);
        showCtrlById(Setting::GiftCodeWhy, hasLogin);
        showCtrlById(Setting::UserCentre, Base::thirdSDK_isShowUserCenterEntry());
    }

    void showSwitches()
    {
        showCtrlById(Setting::MusicOn, music_);
        showCtrlById(Setting::EffectsOn, effects_);
    }

    // At once: the game may be closed while the page is open.
    void keepSwitches()
    {
        showSwitches();
        MyFileUtils::saveUserDataToFile(musicKey, music_ ? on : off);
        MyFileUtils::saveUserDataToFile(effectsKey, effects_ ? on : off);
    }

    void switchMusic()
    {
        // The flag turns first, since the lines below act on the new state: from on, music_
        // becomes false, the music is muted and "off" is saved.
        music_ = !music_;
        music_ ? audio_->resumeBackMusicVolume() : audio_->setBackMusicMute();
        keepSwitches();
    }

    void switchEffects()
    {
        effects_ = !effects_;
        effects_ ? audio_->resumeEffectVolume() : audio_->setEffectMute();
        keepSwitches();
    }

    void openProfile()
    {
        // The page opens before the request goes out, so it is there when the answer comes.
        showUI(PagePlayInformation);
        DB::handler<DB::IPlayerInfoHandler>()->onRequestUserInfo();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Setting::MusicSwitch:
            return switchMusic();
        case Setting::EffectsSwitch:
            return switchEffects();
        case Setting::News:
            DB::handler<DB::ISystemInfoHandler>()->requestNewAdvertice();
            return openWith(id, DB::GameNoticesArrived, "GameNotice");
        case Setting::GiftCode:
            return showLayer("CDKEY");
        case Setting::GiftCodeWhy:
            return screens().showMovingText(DB::text(Texts::GiftCodeElsewhere));
        case Setting::Feedback:
            return showUI(PageProposeAndBug);
        case Setting::Service:
            return showUI(PageContactCustomer);
        case Setting::Profile:
            return openProfile();
        case Setting::Atlas:
            return goTo(Destination::Atlas);
        case Setting::Guidebook:
            return showUI(PageGonglue);
        case Setting::UserCentre:
            return Base::thirdSDK_openUserCenter();
        case Setting::Back:
            return leaveToProfile();
        }
    }

    AudioManager* const audio_ = AudioManager::sharedAudioManager();
    // Anything but "off" counts as on, so sound stays on unless it was switched off.
    bool music_ = MyFileUtils::getUserDataFromFile(musicKey) != off;
    bool effects_ = MyFileUtils::getUserDataFromFile(effectsKey) != off;
};

} // namespace

REGISTER_LAYER("Setting", SystemSetMainLayer)

} // namespace UI

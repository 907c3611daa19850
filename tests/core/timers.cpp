/*
 * Drives a count down and an alternating display by stepping time by hand, so no real time passes,
 * and checks what they report or show. The audio case works on saved switches: they are written
 * first, because loading them is what sets the volumes.
 */
#include "engine/draw/Node.h"
#include "engine/stage/TestStage.h"
#include "game/base/AlternateDisplay.h"
#include "game/base/AudioManager.h"
#include "game/base/CountDownInstance.h"
#include "game/base/MyFileUtils.h"

#include "engine/sound/Sound.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

class Watch : public engine::Object, public CountDownDelegate {
public:
    void onCounterChanged(float time, unsigned short) override { times.push_back(time); }
    void onCounterEnd(unsigned short id) override
    {
        ended = id;
        // Gives up the reference to the count down while that is still calling, so it has to
        // survive its own last call.
        countDown.reset(); // as screens do that close at the end
    }

    std::vector<float> times;
    int ended = 0;
    engine::RefPtr<CountDownInstance> countDown;
};

} // namespace

TEST(CountDown, TellsWholeSecondsAndItsEnd)
{
    const auto watch = engine::make<Watch>();
    watch->countDown = engine::make<CountDownInstance>(3.0f, watch.get(), 9);
    watch->countDown->start();
    // Quarters of a second are exact in binary, which is why the float times below can be compared
    // for equality.
    const auto pass = [](float seconds) {
        for (float t = 0; t < seconds; t += 0.25f)
            engine::scheduler().step(0.25f);
    };
    pass(0.25f); // the clock starts
    pass(1.5f);
    watch->countDown->pause();
    pass(5);
    watch->countDown->resume();
    pass(0.75f);
    EXPECT_EQ(watch->times, (std::vector<float>{ 2, 1 }));
    // Adding takes away from the time left: 3 - 1.5 - 0.75 = 0.75 s remain, less 0.5 gives 0.25,
    // reported at once and not rounded to a second.
    watch->countDown->addCountDown(0.5f);
    EXPECT_EQ(watch->times.back(), 0.25f);
    EXPECT_EQ(watch->ended, 0);
    pass(5);
    EXPECT_EQ(watch->times, (std::vector<float>{ 2, 1, 0.25f, 0 }));
    EXPECT_EQ(watch->ended, 9);
}

TEST(AlternateDisplays, RunTheActionOnEachNodeInTurn)
{
    engine::TestStage stage;
    const auto display = AlternateDisplay::create(engine::moveBy(0.1f, { 10, 0 }));
    display->startAction();
    display->stopAction();
    engine::RefPtr<engine::Node> nodes[3];
    for (auto& node : nodes) {
        node = engine::make<engine::Node>();
        stage.add(node);
        display->addDisplayNode(node);
    }
    display->startAction();
    // The leading null stands for no node yet, so the nodes start at index 1. The 40 frames must
    // bring at least five changes for the rounds compared below.
    std::vector<engine::Node*> shown = { nullptr };
    for (int frame = 0; frame < 40; ++frame) {
        if (shown.back() != display->getDisplayNode())
            shown.push_back(display->getDisplayNode());
        stage.step();
    }
    ASSERT_GT(shown.size(), 5u);
    for (std::size_t round = 0; round < 5; ++round)
        EXPECT_EQ(shown[round + 1], nodes[round % 3].get());
    EXPECT_GE(nodes[2]->position().x, 10);
    display->stopAction();
}

TEST(Audio, FollowsTheSavedSwitches)
{
    namespace sound = engine::sound;
    AudioManager* const audio = AudioManager::sharedAudioManager();
    MyFileUtils::saveUserDataToFile("Sound_music", "off");
    MyFileUtils::saveUserDataToFile("Sound_effect", "open");
    audio->LoadSavedConfig();
    EXPECT_TRUE(audio->isBackMusicMute());
    EXPECT_EQ(sound::musicVolume(), 0);
    EXPECT_EQ(sound::effectsVolume(), 1);

    audio->setEffectMute();
    // A volume set while muted is kept but not heard: it stays 0 until the resume brings out the
    // 0.5.
    audio->setEffectVolume(0.5f);
    EXPECT_EQ(sound::effectsVolume(), 0);
    audio->resumeEffectVolume();
    EXPECT_EQ(sound::effectsVolume(), 0.5f);
    EXPECT_FALSE(audio->playBackMusic(40, true));
    sound::close();
}

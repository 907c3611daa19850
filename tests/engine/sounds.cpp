/*
 * Plays files of silence and checks which effects and which music count as playing. The sound
 * functions share one state for the whole program, so the fixture writes its files before a test
 * and closes the sound after it. Effects are told apart by an id, where 0 means that nothing was
 * started; music has no id, as there is one piece at a time.
 */
#include "engine/base/Files.h"
#include "engine/sound/Sound.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace engine {

// A WAV file of silence: one channel, 8 bits, 8000 samples a second.
static std::string silence(unsigned samples)
{
    // Writes the lowest byte first, as WAV files need it: 8000 in two bytes becomes 40 1f in
    // hexadecimal.
    const auto number = [](unsigned value, int bytes) {
        std::string result;
        for (; bytes > 0; --bytes, value >>= 8)
            result += static_cast<char>(value & 0xff);
        return result;
    };
    // The first size counts what follows it, 36 bytes of header and the samples, so 80 samples
    // give 116. Samples of 8 bits are unsigned, so silence is the middle value 0x80 and not 0.
    return "RIFF" + number(36 + samples, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2)
        + number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) + "data" + number(samples, 4)
        + std::string(samples, '\x80');
}

class Sounds : public testing::Test {
protected:
    Sounds()
    {
        // 80 samples last 10 milliseconds, the other file a full minute, so that one does not end
        // during a test.
        files::write(shortOne, silence(80));
        files::write(longOne, silence(8000 * 60));
    }
    ~Sounds() override { sound::close(); }

    const std::string shortOne = files::writableFolder() + "short.wav";
    const std::string longOne = files::writableFolder() + "long.wav";
};

TEST_F(Sounds, StopsOneEffectByItsId)
{
    const unsigned first = sound::playEffect(longOne), second = sound::playEffect(longOne, true);
    EXPECT_GE(first, 1u);
    EXPECT_EQ(second, first + 1);
    // A paused effect still counts as playing, unlike paused music.
    sound::pauseEffect(first);
    EXPECT_TRUE(sound::effectPlaying(first));
    sound::stopEffect(first);
    EXPECT_FALSE(sound::effectPlaying(first));
    EXPECT_EQ(sound::playingEffects(), 1);
    // Its channel plays another effect now, and the old id must not reach that one.
    const unsigned third = sound::playEffect(longOne);
    EXPECT_EQ(third, second + 1);
    // An id that has ended, 0 and an id never given out must all do nothing, so the second and
    // third effect play on.
    sound::stopEffect(first);
    sound::stopEffect(0);
    sound::resumeEffect(12345);
    EXPECT_EQ(sound::playingEffects(), 2);
    sound::stopEffects();
    EXPECT_EQ(sound::playingEffects(), 0);
}

TEST_F(Sounds, EffectsEndByThemselvesUnlessTheyLoop)
{
    sound::playEffect(shortOne, true);
    sound::playEffect(shortOne);
    EXPECT_EQ(sound::playingEffects(), 2);
    // The deadline turns an effect that does not end into a failed check instead of an endless
    // loop.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (sound::playingEffects() > 1 && std::chrono::steady_clock::now() < end)
        std::this_thread::yield();
    EXPECT_EQ(sound::playingEffects(), 1);
}

TEST_F(Sounds, MusicPausesAndEnds)
{
    sound::playMusic(longOne, true);
    EXPECT_TRUE(sound::musicPlaying());
    sound::pauseMusic();
    EXPECT_FALSE(sound::musicPlaying());
    sound::resumeMusic();
    EXPECT_TRUE(sound::musicPlaying());
    // A file that cannot be played still ends the music before it.
    sound::playMusic("no/such.mp3", true);
    EXPECT_FALSE(sound::musicPlaying());
}

TEST_F(Sounds, MissingAndBrokenFilesAreSilence)
{
    const std::string broken = files::writableFolder() + "broken.mp3";
    files::write(broken, "no sound at all");
    for (const auto& path : { broken, std::string("no/such.mp3"), std::string() })
        EXPECT_EQ(sound::playEffect(path), 0u) << path;
}

TEST_F(Sounds, WithoutADeviceAllIsSilence)
{
    sound::close();
    const std::string driver = SDL_getenv("SDL_AUDIODRIVER");
    SDL_setenv("SDL_AUDIODRIVER", "none", 1);
    sound::setEffectsVolume(0.5f);
    sound::playMusic(longOne, true);
    EXPECT_FALSE(sound::musicPlaying());
    EXPECT_EQ(sound::playEffect(shortOne), 0u);
    sound::stopEffects();
    sound::resumeMusic();
    sound::close();
    SDL_setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
    // The failed attempt must not be remembered: after close() the device is opened anew, and the
    // volume set without one still holds.
    EXPECT_GT(sound::playEffect(longOne), 0u);
    EXPECT_EQ(sound::effectsVolume(), 0.5f);
    // The volume outlives close(), so it is set back for the tests that follow.
    sound::setEffectsVolume(1);
}

} // namespace engine

/*
 * Plays one piece of music and up to 64 overlapping effects through SDL_mixer. The device opens at
 * the first call that needs it and stays until close(); the volumes and the id counter lie outside
 * it and outlast it. An effect goes from path to decoded chunk to a free channel, which is marked
 * with a new id. Later calls find the channel by searching the device's table for that id.
 */
#include "engine/sound/Sound.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <unordered_map>

namespace engine::sound {

static constexpr int channels = 64;
static constexpr int allChannels = -1;
static constexpr int forever = -1;
static constexpr std::size_t mostDecodedBytes = 64 << 20;

static unsigned lastId = 0;
static float volumeOfMusic = 1, volumeOfEffects = 1;

static void applyVolumes()
{
    // MIX_MAX_VOLUME is 128, so a volume of 0.5 becomes 64.
    const auto steps = [](float volume) { return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)); };
    Mix_VolumeMusic(steps(volumeOfMusic));
    Mix_Volume(allChannels, steps(volumeOfEffects));
}

using Music = std::unique_ptr<Mix_Music, decltype(&Mix_FreeMusic)>;
using Effect = std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)>;

// The sound device and what was read for it. Without one, the mixer plays nothing.
struct Device {
    Device();
    ~Device();
    Mix_Chunk* decoded(const std::string& path);
    void dropIdle();

    Music music{ nullptr, Mix_FreeMusic };
    std::unordered_map<std::string, Effect> effects; // null for what cannot be read
    std::size_t decodedBytes = 0;
    std::array<unsigned, channels> ids{}; // what each channel played last
};

static std::unique_ptr<Device> opened;

static Device& device()
{
    if (!opened)
        opened = std::make_unique<Device>();
    return *opened;
}

// A failed start still leaves an object, so nothing tries to open the device again before close().
// No channels are allocated then, and playEffect() returns 0.
Device::Device()
{
    static constexpr int frequency = 44100, framesAtOnce = 1024;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0
        || Mix_OpenAudio(frequency, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, framesAtOnce) != 0)
        log(LogLevel::Information, "there is no sound: %s", SDL_GetError());
    else
        Mix_AllocateChannels(channels);
    // Comes after the allocation, because a volume for all channels reaches only those that exist.
    applyVolumes();
}

Device::~Device()
{
    // Freed by hand while the mixer is open; the members' own destructors would run only after
    // Mix_CloseAudio().
    music.reset();
    effects.clear();
    // Closing alone leaves the mixer with channels that are gone.
    Mix_AllocateChannels(0);
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Mix_Chunk* Device::decoded(const std::string& path)
{
    if (const auto found = effects.find(path); found != effects.end())
        return found->second.get();
    // Checked before loading, so the total may pass the limit by one effect; the next new path
    // then clears what is idle.
    if (decodedBytes > mostDecodedBytes)
        dropIdle();
    Mix_Chunk* const effect = Mix_LoadWAV(files::fullPath(path).c_str());
    // A null is stored too, so a missing file is tried and logged once, not at each play, until
    // dropIdle() forgets it.
    effects.emplace(path, Effect(effect, Mix_FreeChunk));
    if (effect)
        decodedBytes += effect->alen;
    else
        log(LogLevel::Information, "no sound %s: %s", path.c_str(), Mix_GetError());
    return effect;
}

// Frees the effects that no channel holds. A paused channel still counts as playing, so its effect
// stays.
void Device::dropIdle()
{
    std::erase_if(effects, [this](const auto& entry) {
        const Mix_Chunk* const effect = entry.second.get();
        for (int channel = 0; channel < channels; ++channel)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == effect)
                return false;
        decodedBytes -= effect ? effect->alen : 0;
        return true;
    });
}

void close()
{
    opened.reset();
}

void playMusic(const std::string& path, bool loop)
{
    Music& music = device().music;
    // The new file is read before reset() frees the old music, and freeing stops it. A failed load
    // leaves null, hence silence.
    music.reset(Mix_LoadMUS(files::fullPath(path).c_str()));
    if (music)
        Mix_PlayMusic(music.get(), loop ? forever : 0);
    else
        log(LogLevel::Information, "no music %s: %s", path.c_str(), Mix_GetError());
}

void pauseMusic()
{
    Mix_PauseMusic();
}

void resumeMusic()
{
    Mix_ResumeMusic();
}

void stopMusic()
{
    device().music.reset();
}

bool musicPlaying()
{
    // The mixer reports paused music as playing, so the pause is asked for separately.
    return Mix_PlayingMusic() && !Mix_PausedMusic();
}

void setMusicVolume(float volume)
{
    volumeOfMusic = std::clamp(volume, 0.0f, 1.0f);
    applyVolumes();
}

float musicVolume()
{
    return volumeOfMusic;
}

unsigned playEffect(const std::string& path, bool loop)
{
    Mix_Chunk* const effect = device().decoded(path);
    // Takes the first free channel; negative when all are busy or the effect is null.
    const int channel = Mix_PlayChannel(allChannels, effect, loop ? forever : 0);
    if (channel < 0)
        return 0;
    // Overwrites the id of what the channel played before, which from now on is found nowhere.
    return device().ids[channel] = ++lastId;
}

static void onChannelOf(unsigned id, void (*act)(int channel))
{
    const auto& ids = device().ids;
    const auto found = std::find(ids.begin(), ids.end(), id);
    // Channels that have played nothing hold 0, so an id of 0 would match one of them.
    if (id != 0 && found != ids.end())
        act(static_cast<int>(found - ids.begin()));
}

void pauseEffect(unsigned id)
{
    onChannelOf(id, Mix_Pause);
}

void resumeEffect(unsigned id)
{
    onChannelOf(id, Mix_Resume);
}

void stopEffect(unsigned id)
{
    onChannelOf(id, [](int channel) { Mix_HaltChannel(channel); });
}

bool effectPlaying(unsigned id)
{
    const auto& ids = device().ids;
    const auto found = std::find(ids.begin(), ids.end(), id);
    // A finished effect keeps its id in the table until the channel is used again, so the mixer
    // has the last word.
    return id != 0 && found != ids.end() && Mix_Playing(static_cast<int>(found - ids.begin()));
}

void pauseEffects()
{
    Mix_Pause(allChannels);
}

void resumeEffects()
{
    Mix_Resume(allChannels);
}

void stopEffects()
{
    Mix_HaltChannel(allChannels);
}

int playingEffects()
{
    return Mix_Playing(allChannels);
}

void setEffectsVolume(float volume)
{
    volumeOfEffects = std::clamp(volume, 0.0f, 1.0f);
    applyVolumes();
}

float effectsVolume()
{
    return volumeOfEffects;
}

} // namespace engine::sound

/*
 * Plays music and effects through the engine's sound functions, by path or by an id that stands
 * for a place in the list of files. Mute flags are kept apart from the volumes, so a volume set
 * during a mute is stored while 0 goes to the engine. Effects played by id leave their handle in
 * effects_, where the calls that pause, resume and stop them look it up.
 */
#include "game/base/AudioManager.h"

#include "engine/sound/Sound.h"
#include "game/base/MyFileUtils.h"

#include <iterator>

namespace sound = engine::sound;

// By id, from 1.
static constexpr const char* files[] = {
    "master_data/sound/BGM/home_bgm.mp3",
    "master_data/sound/BGM/castle_bgm.mp3",
    "master_data/sound/BGM/desert_bgm.mp3",
    "master_data/sound/BGM/forest_bgm.mp3",
    "master_data/sound/BGM/snowberg_bgm.mp3",
    "master_data/sound/BGM/volcano_bgm.mp3",
    "master_data/sound/BGM/arena_bgm.mp3",
    "master_data/sound/BGM/finishfight_bgm.mp3",
    "master_data/sound/SFX/bokill_sfx.mp3",
    "master_data/sound/SFX/bow_sfx.mp3",
    "master_data/sound/SFX/coin_sfx.mp3",
    "master_data/sound/SFX/dza_sfx.mp3",
    "master_data/sound/SFX/gazz_sfx.mp3",
    "master_data/sound/SFX/shandian_sfx.mp3",
    "master_data/sound/SFX/hl_sfx.mp3",
    "master_data/sound/SFX/buttona_sfx.mp3",
    "master_data/sound/SFX/botton_sfx.mp3",
    "master_data/sound/SFX/zyg_sfx.mp3",
    "master_data/sound/SFX/qml_sfx.mp3",
    "master_data/sound/SFX/pike_sfx.mp3",
    "master_data/sound/SFX/pikill_sfx.mp3",
    "master_data/sound/SFX/watk_sfx.mp3",
    "master_data/sound/SFX/wskill_sfx.mp3",
    "master_data/sound/SFX/equipment_up_sfx.mp3",
    "master_data/sound/SFX/star_sfx.mp3",
    "master_data/sound/SFX/stonegiant_sfx.mp3",
    "master_data/sound/SFX/sandworm_sfx.mp3",
    "master_data/sound/SFX/sandwormzd_sfx.mp3",
    "master_data/sound/SFX/levelup_sfx.mp3",
    "master_data/sound/SFX/recruit_sfx.mp3",
    "master_data/sound/SFX/fanshu_sfx.mp3",
};

AudioManager* AudioManager::sharedAudioManager()
{
    static AudioManager shared;
    return &shared;
}

const char* AudioManager::getAudioPath(unsigned id)
{
    // Ids 1 to 31 give files[0] to files[30]; 0 and anything above 31 give null. As an id is a
    // position, a file inserted anywhere but at the end changes the ids behind it.
    return id >= 1 && id <= std::size(files) ? files[id - 1] : nullptr;
}

void AudioManager::LoadSavedConfig()
{
    // Only "off" mutes; any other value, an empty one included, turns the sound on.
    if (MyFileUtils::getUserDataFromFile("Sound_music") == "off")
        setBackMusicMute();
    else
        resumeBackMusicVolume();
    if (MyFileUtils::getUserDataFromFile("Sound_effect") == "off")
        setEffectMute();
    else
        resumeEffectVolume();
}

void AudioManager::setBackMusicMute()
{
    musicMute_ = true;
    sound::setMusicVolume(0);
}

void AudioManager::resumeBackMusicVolume()
{
    musicMute_ = false;
    sound::setMusicVolume(1);
}

void AudioManager::setBackMusicVolume(float volume)
{
    musicVolume_ = volume;
    sound::setMusicVolume(musicMute_ ? 0 : volume);
}

void AudioManager::setEffectMute()
{
    effectMute_ = true;
    sound::setEffectsVolume(0);
}

void AudioManager::resumeEffectVolume()
{
    effectMute_ = false;
    // An effect volume of 0.5 that was set before or during the mute comes back here.
    sound::setEffectsVolume(effectVolume_);
}

void AudioManager::setEffectVolume(float volume)
{
    effectVolume_ = volume;
    sound::setEffectsVolume(effectMute_ ? 0 : volume);
}

bool AudioManager::playBackMusic(unsigned id, bool loop)
{
    // Any valid id is played, not only those of the music, 1 to 8.
    const char* const path = getAudioPath(id);
    if (!path)
        return false;
    sound::playMusic(path, loop);
    return true;
}

void AudioManager::playBackMusic(const char* path, bool loop)
{
    if (path)
        sound::playMusic(path, loop);
}

void AudioManager::pauseBackMusic()
{
    sound::pauseMusic();
}

void AudioManager::resumeBackMusic()
{
    sound::resumeMusic();
}

void AudioManager::stopBackMusic()
{
    sound::stopMusic();
}

bool AudioManager::isBackMusicPlaying() const
{
    return sound::musicPlaying();
}

void AudioManager::playEffect(unsigned short id, bool loop)
{
    // A second play of the same id replaces the handle, so the first can no longer be reached by
    // id. When the result is 0, the old handle stays.
    if (const unsigned handle = playEffect(getAudioPath(id), loop))
        effects_[id] = handle;
}

// Called with a path, it remembers nothing: only the caller has the handle. A null path gives 0,
// which the version with an id takes as not played.
unsigned AudioManager::playEffect(const char* path, bool loop)
{
    return path ? sound::playEffect(path, loop) : 0;
}

// 0, which no effect has, when the id was not played.
unsigned AudioManager::handleOf(unsigned short id) const
{
    const auto found = effects_.find(id);
    return found != effects_.end() ? found->second : 0;
}

void AudioManager::pauseEffect(unsigned short id)
{
    // The entry stays in effects_, so that resumeEffect finds the same handle.
    sound::pauseEffect(handleOf(id));
}

void AudioManager::resumeEffect(unsigned short id)
{
    sound::resumeEffect(handleOf(id));
}

void AudioManager::stopEffect(unsigned short id)
{
    sound::stopEffect(handleOf(id));
    // Later calls for this id get 0 until it is played again.
    effects_.erase(id);
}

void AudioManager::stopAllEffect()
{
    sound::stopEffects();
    // The stop above is for all effects, so no remembered handle is of use any more.
    effects_.clear();
}

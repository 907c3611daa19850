/*
 * Turns sound numbers, hero ids and skill names into file paths and hands them to the sound
 * engine. Common sounds and skill sounds are remembered by the engine's effect id, so that a later
 * stop can find them by number or name. Music, hero lines and sounds given by path are not
 * remembered here.
 */
#include "game/UIManager/AudioVarnInstance.h"

#include "engine/sound/Sound.h"
#include "game/base/Random.h"
#include "names/tables/CommonMusicDataBase.h"
#include "names/tables/HeroMusicDataBase.h"

#include <algorithm>

static const std::string folder = "game_data/sound/";

static std::string pathOf(AudioCommonType type)
{
    // The table holds the file name without folder and ending.
    return folder + CommonMusicDataBase::find(type).file() + ".mp3";
}

AudioVarnInstance* AudioVarnInstance::shareInstance()
{
    static AudioVarnInstance instance;
    return &instance;
}

// What has ended makes room, and is not taken for a later sound of its type.
template <class Value>
static void note(std::map<unsigned, Value>& effects, unsigned effect, const Value& value)
{
    // Nothing reports the end of a sound, so ended ones are dropped here, whenever the next is
    // noted. An effect of 0 is not recorded.
    std::erase_if(effects, [](const auto& old) { return !engine::sound::effectPlaying(old.first); });
    if (effect != 0)
        effects[effect] = value;
}

void AudioVarnInstance::playCommonMusic(AudioCommonType type, bool loop)
{
    note(playing_, engine::sound::playEffect(pathOf(type), loop), type);
}

// Searches by value, since the maps are keyed by effect id; of several equal values the one with
// the lowest id is found.
template <class Value> static auto playingOf(std::map<unsigned, Value>& effects, const Value& value)
{
    return std::ranges::find_if(effects, [&](const auto& effect) { return effect.second == value; });
}

void AudioVarnInstance::stopCommonMusic(AudioCommonType type)
{
    const auto effect = playingOf(playing_, type);
    if (effect == playing_.end())
        return;
    // The id is needed for the stop, so the entry is erased only afterwards.
    engine::sound::stopEffect(effect->first);
    playing_.erase(effect);
}

void AudioVarnInstance::playBackGroundMusic(AudioCommonType type)
{
    engine::sound::playMusic(pathOf(type), true);
}

void AudioVarnInstance::stopBackGroundMusic()
{
    engine::sound::stopMusic();
}

void AudioVarnInstance::pauseBackGroundMusic()
{
    engine::sound::pauseMusic();
}

void AudioVarnInstance::resumeBackGourndMusic()
{
    engine::sound::resumeMusic();
}

void AudioVarnInstance::playHeroMusic(unsigned heroId)
{
    const auto hero = HeroMusicDataBase::find(heroId);
    const int line = hero.count() > 0 ? 1 + Base::randNum() % hero.count() : 0;
    engine::sound::playEffect(folder + hero.filePrefix() + std::to_string(line) + ".mp3");
}

void AudioVarnInstance::playSkillEffect(const std::string& name)
{
    note(playingSkills_, engine::sound::playEffect(folder + "skill/" + name + ".mp3"), name);
}

void AudioVarnInstance::stopSkillEffect(const std::string& name)
{
    if (const auto effect = playingOf(playingSkills_, name); effect != playingSkills_.end())
        engine::sound::stopEffect(effect->first);
}

void AudioVarnInstance::playEffectSound(const char* path)
{
    // The path is used as given, without the folder or ending added elsewhere; null plays nothing.
    if (path)
        engine::sound::playEffect(path);
}

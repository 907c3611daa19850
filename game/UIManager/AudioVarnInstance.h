#pragma once

#include <map>
#include <string>

using AudioCommonType = unsigned;

// Plays the game's sounds by their numbers in the table of sounds; screens and fights name no files.
class AudioVarnInstance {
public:
    static AudioVarnInstance* shareInstance();

    void playCommonMusic(AudioCommonType type, bool loop = false);
    // Ends one of the sounds of the type: what was started twice is stopped twice.
    void stopCommonMusic(AudioCommonType type);

    void playBackGroundMusic(AudioCommonType type);
    void stopBackGroundMusic();
    void pauseBackGroundMusic();
    void resumeBackGourndMusic();

    // One of the hero's lines, by chance.
    void playHeroMusic(unsigned heroId);
    void playSkillEffect(const std::string& name);
    void stopSkillEffect(const std::string& name);
    void playEffectSound(const char* path);

private:
    std::map<unsigned, AudioCommonType> playing_; // by the engine's id of the effect
    std::map<unsigned, std::string> playingSkills_;
};

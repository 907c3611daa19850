#pragma once

#include <map>

// Music and effects with the player's two switches, which the settings keep.
class AudioManager {
public:
    static AudioManager* sharedAudioManager();
    void LoadSavedConfig();

    void setBackMusicMute();
    void resumeBackMusicVolume(); // always to the full volume
    void setBackMusicVolume(float volume);
    float getBackMusicVolume() const { return musicVolume_; }
    bool isBackMusicMute() const { return musicMute_; }

    void setEffectMute();
    void resumeEffectVolume();
    void setEffectVolume(float volume);
    float getEffectVolume() const { return effectVolume_; }
    bool isEffectMute() const { return effectMute_; }

    // False for an id without a file.
    bool playBackMusic(unsigned id, bool loop);
    void playBackMusic(const char* path, bool loop);
    void pauseBackMusic();
    void resumeBackMusic();
    void stopBackMusic();
    bool isBackMusicPlaying() const;

    // An id stands for the effect that was last started with it.
    void playEffect(unsigned short id, bool loop);
    unsigned playEffect(const char* path, bool loop);
    void pauseEffect(unsigned short id);
    void resumeEffect(unsigned short id);
    void stopEffect(unsigned short id);
    void stopAllEffect();

    static const char* getAudioPath(unsigned id);

private:
    unsigned handleOf(unsigned short id) const;

    float musicVolume_ = 1, effectVolume_ = 1;
    bool musicMute_ = false, effectMute_ = false;
    std::map<unsigned short, unsigned> effects_;
};

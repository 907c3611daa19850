#pragma once

#include <string>

// One music channel, and effects. Missing files and a machine without a sound device are silence.
namespace engine::sound {

// Ends what played before, also when there is no such file.
void playMusic(const std::string& path, bool loop);
void pauseMusic();
void resumeMusic();
void stopMusic();
bool musicPlaying();
void setMusicVolume(float volume); // 0 to 1
float musicVolume();

// An id from 1 that is never used again, or 0 when nothing plays. Unknown and finished ids are harmless.
unsigned playEffect(const std::string& path, bool loop = false);
void pauseEffect(unsigned id);
void resumeEffect(unsigned id);
void stopEffect(unsigned id);
bool effectPlaying(unsigned id); // a pause does not end it
int playingEffects();
void pauseEffects();
void resumeEffects();
void stopEffects();
void setEffectsVolume(float volume);
float effectsVolume();

// Gives the sound device back. The next sound opens it again.
void close();

} // namespace engine::sound

#include "engine/sound/Sound.h"

namespace engine::sound {

void playMusic(const std::string&, bool) { }
void pauseMusic() { }
void resumeMusic() { }
void stopMusic() { }
bool musicPlaying()
{
    return false;
}
void setMusicVolume(float) { }
float musicVolume()
{
    return 1;
}

unsigned playEffect(const std::string&, bool)
{
    return 0;
}
void pauseEffect(unsigned) { }
void resumeEffect(unsigned) { }
void stopEffect(unsigned) { }
void pauseEffects() { }
void resumeEffects() { }
void stopEffects() { }
void setEffectsVolume(float) { }
float effectsVolume()
{
    return 1;
}

} // namespace engine::sound

/*
 * Copies the source's sounds folder into the game folder, replacing files there that are older.
 */
#include "tools/pack/Pack.h"

namespace pack {

void packSounds(const Folders& folders)
{
    const fs::path sounds = folders.source / "sounds";
    if (fs::exists(sounds))
        fs::copy(sounds, folders.game, fs::copy_options::recursive | fs::copy_options::update_existing);
}

} // namespace pack

#pragma once

namespace UI {

// Loads the textures that the game needs most while the player is still at the login, and keeps them. Only
// the first call does something.
void preloadTextures();

} // namespace UI

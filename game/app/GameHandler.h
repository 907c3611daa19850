#pragma once

// What happens to the whole game: it starts, goes to the background and comes back, the player logs out.
class GameHandler {
public:
    static void onGameStart();
    static void onGamePause();
    static void onGameResume();
    static void onGameLogOut();
    static void onGameTerminate();
};

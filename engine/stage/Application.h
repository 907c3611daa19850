#pragma once

#include "engine/draw/Window.h"

#include <functional>
#include <memory>
#include <string>

union SDL_Event;

namespace engine {

// The program's window and its frames. Each frame: input, actions, timers, change of scene, drawing, release
// of what died.
class Application {
public:
    struct Hooks {
        std::function<void()> launched; // once, when the window exists
        std::function<void()> toBackground;
        std::function<void()> backAgain;
    };

    Application(const std::string& title, int width, int height, Hooks hooks);
    ~Application();

    // Frames until the program ends.
    void run();
    // One frame that takes `seconds`; tests live from this.
    void step(float seconds, bool draw = true);

    Hooks& hooks() { return hooks_; }
    void setFrameInterval(double seconds) { interval_ = seconds; }
    void stopLoop() { looping_ = false; }
    void startLoop() { looping_ = true; }
    void quit() { quitting_ = true; }

private:
    void takeInput();
    void advance(float seconds, bool draw);
    void readInput();
    void take(const SDL_Event& event);
    void take(std::uint8_t windowEvent);
    void setInBackground(bool inBackground);

    Hooks hooks_;
    std::unique_ptr<Window> window_;
    double interval_ = 1.0 / 60;
    bool looping_ = true, quitting_ = false, inBackground_ = false;
};

Application& application();

// In the system's browser.
void openWebPage(const std::string& address);

} // namespace engine

/*
 * Owns the window and turns time and SDL events into frames. run() waits for the next frame, reads
 * input and hands the measured time to advance(), which moves the actions and timers, changes the
 * scene and draws; step() does the same with a time from its caller. Events go first to the
 * keyboard code, and what it leaves goes to touches, keys or the background state. While the loop
 * is stopped or the program is in the background, run() only reads events.
 */
#include "engine/stage/Application.h"

#include "engine/actions/ActionRunner.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/stage/Scenes.h"
#include "engine/text/Glyphs.h"
#include "engine/text/Keyboard.h"

#include <SDL.h>

#include <chrono>
#include <thread>

namespace engine {

static Application* theApplication = nullptr;

Application::Application(const std::string& title, int width, int height, Hooks hooks)
    : hooks_(std::move(hooks))
{
    // Otherwise SDL would report a finger a second time as a mouse, and one tap would count twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // a click that brings it to the front counts
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        log(LogLevel::Error, "cannot start SDL: %s", SDL_GetError());
    window_ = std::make_unique<Window>(title, width, height);
    SDL_StopTextInput(); // until a text field opens
    // Set before the hook runs, so that launched() can already use application().
    theApplication = this;
    if (hooks_.launched)
        hooks_.launched();
}

// The scenes go first, and releaseKept() lets go of the nodes they put aside, so that textures
// used by those nodes can be dropped after them. The window is a member and is destroyed only
// after this body, so it still exists throughout.
Application::~Application()
{
    scenes().clear();
    glyphs().clear();
    releaseKept();
    textures().dropUnused(0);
    theApplication = nullptr;
}

void Application::run()
{
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    static constexpr int longestWait = 100; // ms

    window_->fitScreen();
    bool knowsBorders = false; // the system tells of a title bar with the window's first events
    auto last = Clock::now();
    while (!quitting_) {
        if (!looping_ || inBackground_) {
            // Leaves the event in the queue for readInput(). The limit on the wait lets a
            // startLoop() or quit() that comes without an event be noticed within 100 ms.
            SDL_WaitEventTimeout(nullptr, longestWait);
            readInput();
            last = Clock::now(); // time away does not count
            continue;
        }
        // Counted from the start of the last advance(): at 60 frames a second, if that took 10 ms,
        // about 7 ms are left to sleep. A frame that took too long is followed at once by the
        // next.
        std::this_thread::sleep_until(last + Seconds(interval_));
        takeInput();
        // True in the first frame only, after its events have been read.
        if (!std::exchange(knowsBorders, true))
            window_->fitScreen();
        const auto now = Clock::now(); // a tap may have built a whole screen, whose opening begins now
        advance(static_cast<float>(Seconds(now - last).count()), true);
        last = now;
    }
}

// Reads no clock and asks neither looping_ nor inBackground_, so each call is a frame.
void Application::step(float seconds, bool draw)
{
    takeInput();
    advance(seconds, draw);
}

void Application::takeInput()
{
    readInput();
    textures().deliverLoaded();
}

void Application::advance(float seconds, bool draw)
{
    // With a time scale of 0.5, a frame of 0.02 s moves actions and timers by 0.01 s.
    const float scaled = seconds * scheduler().timeScale();
    scheduler().step(scaled, [scaled] { actions().step(scaled); });
    // After input, actions and timers, so that a scene they asked for is already the one drawn in
    // this frame.
    scenes().applyChange();
    touches().cancelOutOfReach();
    closeHiddenField();
    if (draw) {
        scenes().draw(window_->beginFrame());
        window_->endFrame();
        glyphs().dropUnused();
    }
    // Last, so that nodes ended during the frame stay alive until nothing in it can still be using
    // them.
    releaseKept();
}

void Application::readInput()
{
    for (SDL_Event event; SDL_PollEvent(&event);)
        take(event);
}

static Point pointOf(int x, int y)
{
    return window().pointOf({ static_cast<float>(x), static_cast<float>(y) });
}

static Point pointOf(const SDL_TouchFingerEvent& finger)
{
    // SDL gives fingers as shares of the window from 0 to 1: 0.5 in a frame 1280 wide is pixel
    // 640.
    const Size frame = window().frameSize();
    return window().pointOf({ finger.x * frame.width, finger.y * frame.height });
}

// The left mouse button goes through the same touches as the fingers, under this number.
static constexpr int mouse = -1;

static void press(int finger, Point point)
{
    keyboardPressed(point);
    touches().began(finger, point);
}

static void press(SDL_Keycode key)
{
    switch (key) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return keys().back();
    case SDLK_MENU:
        return keys().menu();
    }
}

void Application::take(const SDL_Event& event)
{
    // An event that is taken here goes no further, so one key press is not handled twice.
    if (keyboardTakes(event))
        return;
    switch (event.type) {
    case SDL_QUIT:
        return quit();
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
            press(mouse, pointOf(event.button.x, event.button.y));
        return;
    case SDL_MOUSEMOTION:
        // A mouse that moves without the left button down is no touch.
        if (event.motion.state & SDL_BUTTON_LMASK)
            touches().moved(mouse, pointOf(event.motion.x, event.motion.y));
        return;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            touches().ended(mouse, pointOf(event.button.x, event.button.y));
        return;
    case SDL_FINGERDOWN:
        return press(static_cast<int>(event.tfinger.fingerId), pointOf(event.tfinger));
    case SDL_FINGERMOTION:
        return touches().moved(static_cast<int>(event.tfinger.fingerId), pointOf(event.tfinger));
    case SDL_FINGERUP:
        return touches().ended(static_cast<int>(event.tfinger.fingerId), pointOf(event.tfinger));
    case SDL_KEYDOWN:
        // A key that is held down sends repeats; back and menu count once for each press.
        if (event.key.repeat == 0)
            press(event.key.keysym.sym);
        return;
    case SDL_APP_DIDENTERBACKGROUND:
        return setInBackground(true);
    case SDL_APP_WILLENTERFOREGROUND:
        return setInBackground(false);
    case SDL_WINDOWEVENT:
        return take(event.window.event);
    }
}

void Application::take(std::uint8_t windowEvent)
{
    switch (windowEvent) {
    case SDL_WINDOWEVENT_MINIMIZED:
        return setInBackground(true);
    case SDL_WINDOWEVENT_RESTORED:
        return setInBackground(false);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // The release may go to another window, and the touch would then never end.
        return touches().cancelAll();
    }
}

void Application::setInBackground(bool inBackground)
{
    // The same change can be reported by both an app event and a window event; the hook runs once
    // for it.
    if (inBackground_ == inBackground)
        return;
    inBackground_ = inBackground;
    touches().cancelAll();
    const auto& hook = inBackground ? hooks_.toBackground : hooks_.backAgain;
    if (hook)
        hook();
}

// Valid only while an Application exists, from just before its launched hook on.
Application& application()
{
    return *theApplication;
}

void openWebPage(const std::string& address)
{
    if (SDL_OpenURL(address.c_str()) != 0)
        log(LogLevel::Error, "cannot open %s: %s", address.c_str(), SDL_GetError());
}

} // namespace engine

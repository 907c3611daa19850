/*
 * Runs the real application frame by frame for tests. Gestures turn stage points into window
 * pixels, push SDL events and step a frame, so the input takes the same way through Application as
 * a player's. Window and application are opened once and shared by all stages of the program; each
 * stage resets them when it begins and clears the scenes when it ends, so stages must follow one
 * another, not overlap.
 */
#include "engine/stage/TestStage.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/Window.h"
#include "engine/input/Touches.h"
#include "engine/stage/Application.h"
#include "engine/stage/Scenes.h"

#include <SDL.h>

#include <chrono>
#include <cmath>
#include <thread>

namespace engine {

static constexpr float frame = 1.0f / 30;
// Without a display, frames can shrink but never grow.
static constexpr int largestFrame = 1280;

static void openWindow()
{
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // else a test that hangs could not be ended
    // Open to the end of the program: closing SDL reports leaks of the driver's own.
    static auto* const program = new Application("Test", largestFrame, largestFrame, {});
    (void)program;
}

TestStage::TestStage(int width, int height)
{
    openWindow();
    // Events left by an earlier test would otherwise reach this one's scene.
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    window().setFrameSize(width, height);
    window().setDesignSize({ static_cast<float>(width), static_cast<float>(height) });
    scheduler().setTimeScale(1);
    touches().cancelAll();
    scenes().run(make<Node>());
    // Applied at once, because add() needs a running scene before the first frame.
    scenes().applyChange();
}

TestStage::~TestStage()
{
    scenes().clear();
    // clear() only puts the ended nodes aside until the end of a frame, and no frame follows here.
    releaseKept();
    textures().dropUnused();
}

void TestStage::add(RefPtr<Node> node, int z)
{
    scenes().running()->add(std::move(node), z);
}

void TestStage::step(float seconds)
{
    application().step(seconds);
}

void TestStage::pass(float seconds)
{
    // Rounds up: 0.05 s is 1.5 frames and takes 2. The small deduction keeps a rounding error from
    // adding a frame, so that 0.1 s stays 3. For 0 s there is no frame, and nothing is drawn.
    const int frames = static_cast<int>(std::lround(std::ceil(seconds / frame - 0.001f)));
    for (int i = 1; i <= frames; ++i)
        application().step(frame, i == frames); // nobody looks at the others
}

bool TestStage::until(const std::function<bool()>& condition, float realSeconds)
{
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<float>(realSeconds);
    // The condition is asked first, so one that already holds costs no frame. The limit is real
    // time, while each round moves the program by a default step and sleeps only 1 ms.
    while (!condition()) {
        if (Clock::now() > end)
            return false;
        step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

static void push(SDL_Event event)
{
    SDL_PushEvent(&event);
}

static void pushButton(unsigned type, Point pixel)
{
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = static_cast<int>(std::lround(pixel.x));
    event.button.y = static_cast<int>(std::lround(pixel.y));
    push(event);
}

static void pushKey(SDL_Keycode key)
{
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.state = SDL_PRESSED;
    event.key.keysym.sym = key;
    push(event);
}

void TestStage::press(Point point)
{
    // Remembered for lift(), which gets no point and lets go where the finger was last.
    finger_ = window().pixelOf(point);
    pushButton(SDL_MOUSEBUTTONDOWN, finger_);
    step();
}

void TestStage::moveTo(Point point)
{
    finger_ = window().pixelOf(point);
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    // Application ignores motion without the left button, so the event has to say that it is down.
    event.motion.state = SDL_BUTTON_LMASK;
    event.motion.x = static_cast<int>(std::lround(finger_.x));
    event.motion.y = static_cast<int>(std::lround(finger_.y));
    push(event);
    step();
}

void TestStage::lift()
{
    pushButton(SDL_MOUSEBUTTONUP, finger_);
    step();
}

void TestStage::tap(Point point)
{
    press(point);
    lift();
}

void TestStage::tap(const Node& node)
{
    // The middle is taken in the node's own coordinates and then converted, so the node's place on
    // the stage is accounted for.
    tap(node.toStage(Rect({}, node.size()).centre()));
}

void TestStage::drag(Point from, Point to, float seconds)
{
    press(from);
    // 0.2 s gives 6 moves, and press and lift add a frame each. At least one move is made, even
    // for 0 s, and the last one lands on the target.
    const int moves = std::max(1, static_cast<int>(std::lround(seconds / frame)));
    for (int i = 1; i <= moves; ++i)
        moveTo(from + (to - from) * (static_cast<float>(i) / static_cast<float>(moves)));
    lift();
}

void TestStage::type(const std::string& text)
{
    // One event carries a few bytes at most; none may cut a character.
    for (std::size_t start = 0; start < text.size();) {
        std::size_t end = start + 1;
        // Bytes of the form 10xxxxxx continue a UTF-8 character. For "é", the bytes C3 A9, the end
        // goes from 1 to 2, and both travel in one event.
        while (end < text.size() && (text[end] & 0xc0) == 0x80)
            ++end;
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // copy() adds no terminator; the zeroed event supplies it.
        text.copy(event.text.text, end - start, start);
        push(event);
        start = end;
    }
    // All characters arrive in this one frame.
    step();
}

void TestStage::returnKey()
{
    pushKey(SDLK_RETURN);
    step();
}

void TestStage::backspace()
{
    pushKey(SDLK_BACKSPACE);
    step();
}

void TestStage::backKey()
{
    // Application treats this key like Escape, unless the keyboard code takes it first.
    pushKey(SDLK_AC_BACK);
    step();
}

std::array<int, 3> TestStage::colorAt(Point point)
{
    const Point pixel = window().pixelOf(point);
    // Reads the whole frame for one point; a test that checks many points does better with one
    // picture().
    const Pixels shown = picture();
    const auto* rgba = shown.at(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    return { rgba[0], rgba[1], rgba[2] };
}

Pixels TestStage::picture()
{
    return window().read();
}

void TestStage::save(const std::string& pngPath)
{
    writePng(pngPath, picture());
}

} // namespace engine

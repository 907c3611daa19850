/*
 * Opens the SDL window with its OpenGL ES 2 context, and converts between window pixels and design
 * points. The conversions start from kept_, which setDesignSize fixes, and from the frame size,
 * which is asked anew each time, so a resized window needs no further call. Drawing goes between
 * beginFrame and endFrame.
 */
#include "engine/draw/Window.h"

#include "engine/base/Log.h"
#include "engine/draw/Painter.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>

namespace engine {

static Window* theWindow = nullptr;

Window::Window(const std::string& title, int width, int height)
{
    // SDL reads these attributes when it creates the window and the context, so they have to be
    // set before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) {
        // Without a window there is nothing to play.
        log(LogLevel::Error, "cannot open a window: %s", SDL_GetError());
        std::exit(EXIT_FAILURE);
    }
    // From here on window() works for the steps below. The design size must come before
    // beginFrame, which divides by kept_.
    theWindow = this;
    setDesignSize({ static_cast<float>(width), static_cast<float>(height) });
    painter_ = std::make_unique<Painter>();
    beginFrame();
}

Window::~Window()
{
    // Cleared first, so that textures released from now on leave the painter and the context
    // alone. The painter goes while its context still exists.
    theWindow = nullptr;
    painter_.reset();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
}

Size Window::frameSize() const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    // At least 1, because the scales made from this size are used as divisors.
    return { static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1)) };
}

void Window::setFrameSize(int width, int height)
{
    SDL_SetWindowSize(window_, width, height);
}

void Window::fitScreen()
{
    int titleBar = 0, foot = 0;
    SDL_Rect screen;
    SDL_GetWindowBordersSize(window_, &titleBar, nullptr, &foot, nullptr);
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &screen) != 0)
        return;
    const float across = static_cast<float>(screen.w) / kept_.width;
    const int room = screen.h - titleBar - foot;
    // The 1 prevents enlarging. With 1000 x 800 kept and a usable screen of 1600 x 640, a title
    // bar of 40 leaves 600, so the scale is 0.75 and the window becomes 750 x 600.
    const float scale = std::min({ 1.0f, across, static_cast<float>(room) / kept_.height });
    const int width = static_cast<int>(kept_.width * scale), height = static_cast<int>(kept_.height * scale);
    setFrameSize(width, height);
    SDL_SetWindowPosition(
        window_, screen.x + (screen.w - width) / 2, screen.y + titleBar + (room - height) / 2);
}

void Window::setDesignSize(Size design)
{
    const Size frame = frameSize();
    // The larger ratio fills the frame. A design of 800 x 600 in a frame of 1000 x 500 gets 1.25,
    // so 800 x 400 is kept and 100 points are cut at the top and the bottom.
    const float scale = std::max(frame.width / design.width, frame.height / design.height);
    design_ = design;
    kept_ = { frame.width / scale, frame.height / scale };
}

float Window::pixelsForPoint() const
{
    const Size frame = frameSize();
    // The smaller ratio shows all that is kept. If that frame grows to 1000 x 1000, the scale
    // stays 1.25 and 800 x 800 points are visible.
    return std::min(frame.width / kept_.width, frame.height / kept_.height);
}

Rect Window::middle(Size part) const
{
    // A part larger than the design starts below zero: a height of 800 over a design of 600 starts
    // at -100.
    return { { (design_.width - part.width) / 2, (design_.height - part.height) / 2 }, part };
}

Rect Window::visiblePart() const
{
    const Size frame = frameSize();
    const float scale = pixelsForPoint();
    return middle({ frame.width / scale, frame.height / scale });
}

Point Window::pointOf(Point pixel) const
{
    const Rect part = visiblePart();
    const float scale = pixelsForPoint();
    // Pixels count downwards and points upwards, hence the distance from the top. In the frame of
    // 1000 x 500, pixel (0, 0) is point (0, 500).
    return { part.x + pixel.x / scale, part.top() - pixel.y / scale };
}

Point Window::pixelOf(Point point) const
{
    const Rect part = visiblePart();
    const float scale = pixelsForPoint();
    return { (point.x - part.x) * scale, (part.top() - point.y) * scale };
}

Target Window::target() const
{
    const Size frame = frameSize();
    const Rect part = visiblePart();
    const float scale = pixelsForPoint();
    // The offset moves the lower left corner of the visible part to pixel (0, 0).
    return { 0, static_cast<int>(frame.width), static_cast<int>(frame.height), { scale, scale },
        { -part.x * scale, -part.y * scale } };
}

Painter& Window::beginFrame()
{
    painter_->begin(target());
    glClearColor(0, 0, 0, 1);
    // Clears before the clip is set, so the borders beside the design turn black as well.
    glClear(GL_COLOR_BUFFER_BIT);
    painter_->setTransform({});
    painter_->pushClip(middle(kept_)); // what waits beside the design stays unseen
    return *painter_;
}

void Window::endFrame()
{
    // Whatever the painter still holds back must be drawn before the frame is shown.
    painter_->flush();
    glFlush(); // without a display, the swap does not do it, and dropped textures would stay for ever
    SDL_GL_SwapWindow(window_);
}

Pixels Window::read() const
{
    const Size frame = frameSize();
    const int width = static_cast<int>(frame.width), height = static_cast<int>(frame.height);
    Pixels pixels{ width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4) };
    // Pixels of 4 bytes fit OpenGL's default row alignment, so the rows arrive without padding.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    // The graphics library counts rows from the bottom.
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(pixels.at(0, top), pixels.at(0, top) + width * 4, pixels.at(0, bottom));
    return pixels;
}

Window& window()
{
    // Callers that may run without a window have to ask hasWindow() first.
    return *theWindow;
}

bool hasWindow()
{
    return theWindow != nullptr;
}

} // namespace engine

#pragma once

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

struct SDL_Window;

namespace engine {

class Painter;
struct Target;

// The window, and how its pixels map to the points of the design, with one scale for both axes. The design
// fills the window that it is set for, and what stands over is cut evenly on both sides. When the player
// gives the window another shape, it still shows all of that, in its middle.
class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();

    // The size of the frame in pixels; the player can change it.
    Size frameSize() const;
    void setFrameSize(int width, int height);
    // Makes it smaller until all of the design is on the screen.
    void fitScreen();
    Size designSize() const { return design_; }
    void setDesignSize(Size design);
    // What the window shows, in points of the design; it can reach beyond it.
    Rect visiblePart() const;

    // Between pixels from the top left and points from the bottom left.
    Point pointOf(Point pixel) const;
    Point pixelOf(Point point) const;
    // Between points "from the top left" (layouts) and "from the bottom left" (nodes).
    Point flipped(Point point) const { return { point.x, design_.height - point.y }; }

    Painter& painter() { return *painter_; }
    // The frame as a place to draw to.
    Target target() const;
    Painter& beginFrame();
    void endFrame();
    // What the last frame showed.
    Pixels read() const;

private:
    float pixelsForPoint() const;
    Rect middle(Size part) const; // of the design

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    Size design_;
    Size kept_; // what is shown of it in every window
    std::unique_ptr<Painter> painter_;
};

// The one window of the program; there is none before the application has launched.
Window& window();
bool hasWindow();

} // namespace engine

#pragma once

#include "engine/draw/Effects.h"
#include "engine/draw/Window.h"

#include <GLES2/gl2.h>

namespace engine {

// A frame that is drawn onto a single pixel: what the program does counts, and the drawing does not.
template <class Draw> void drawAside(Canvas& pixel, const Draw& draw)
{
    Painter& painter = window().beginFrame();
    painter.onto(pixel.target(), [&] { draw(painter); });
    glFinish(); // the driver's threads leave the next frame alone
}

} // namespace engine

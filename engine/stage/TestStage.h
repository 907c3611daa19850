#pragma once

#include "engine/base/RefPtr.h"
#include "engine/draw/Texture.h"

#include <array>
#include <functional>
#include <string>

namespace engine {

class Node;

// Drives a program without a display, as a player would: taps, drags and keys are real input events, time is
// stepped by hand, and the pixels can be read.
//
//     TestStage stage;
//     stage.add(button);
//     stage.tap(*button);
//     EXPECT_EQ(clicks, 1);
class TestStage {
public:
    // Opens the window of this test program, or takes the one that is open and empties its stage.
    explicit TestStage(int width = 640, int height = 960);
    ~TestStage();

    // A fresh scene's child.
    void add(RefPtr<Node> node, int z = 0);

    void step(float seconds = 1.0f / 30);
    // Frames of 1/30 s until the time has passed. Only the last one is drawn.
    void pass(float seconds);
    // Frames until the condition holds, for what another thread does; false when it never came.
    bool until(const std::function<bool()>& condition, float realSeconds = 10);

    void press(Point point);
    void moveTo(Point point);
    void lift();
    void tap(Point point);
    // In the middle of what the node covers.
    void tap(const Node& node);
    void drag(Point from, Point to, float seconds = 0.2f);
    void type(const std::string& text);
    void returnKey();
    void backspace();
    void backKey();

    // A point's colour and opacity as the last frame shows it.
    std::array<int, 3> colorAt(Point point);
    Pixels picture();
    void save(const std::string& pngPath);

private:
    Point finger_; // in pixels
};

} // namespace engine

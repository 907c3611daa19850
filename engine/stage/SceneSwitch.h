#pragma once

#include "engine/draw/Effects.h"

namespace engine {

enum class Transition { None, Wipe, TilesUp, SplitRows, FadeBlack, FlipX };

// The last picture of a scene that is being left: it lies over the next one and gives way to it.
class SceneSwitch : public Node {
public:
    SceneSwitch(RefPtr<Node> left, Transition kind);

    bool over() const { return progress_ >= 1; }
    // How the next scene stands meanwhile.
    Transform nextScene() const;

    void update(float seconds) override;

protected:
    void draw(Painter& painter) override;

private:
    // What is left of the old scene, turning away counter-clockwise.
    void drawSector(Painter& painter) const;
    // A part of the old scene, moved and shrunk about its middle.
    void drawPart(Painter& painter, const Rect& part, Point way = {}, float scale = 1) const;
    Transform flipped() const;

    RefPtr<Node> left_; // lives until the switch is over
    Transition kind_;
    Canvas last_;
    float progress_ = 0;
};

} // namespace engine

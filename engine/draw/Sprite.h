#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"

namespace engine {

// A node with a picture, as large as the picture. Its anchor is its middle.
class Sprite : public Node {
public:
    Sprite();
    explicit Sprite(Picture picture);
    // Null when the file is missing.
    static RefPtr<Sprite> fromFile(const std::string& path);

    const Picture& picture() const { return picture_; }
    void setPicture(Picture picture);
    void setBlend(Blend blend) { blend_ = blend; }

protected:
    void draw(Painter& painter) override;

private:
    Picture picture_;
    Blend blend_ = Blend::Normal;
};

// A picture whose corners keep their size while its middle stretches. Below the size of its corners these
// shrink. Its opacity reaches its children.
class NineSlice : public Node {
public:
    struct Insets {
        float left, right, top, bottom;
    };
    // Without insets a third of the picture on each side.
    explicit NineSlice(Picture picture);
    NineSlice(Picture picture, Insets insets);
    static RefPtr<NineSlice> fromFile(const std::string& path);

    void setPicture(Picture picture);
    void setPicture(Picture picture, Insets insets);

protected:
    void draw(Painter& painter) override;

private:
    Picture picture_;
    Insets insets_;
};

// A filled rectangle. Layers ignore their anchor for placing and scale about their middle.
class ColorLayer : public Node {
public:
    ColorLayer(Color color, int opacity, Size size);

protected:
    void draw(Painter& painter) override;
};

// Shows as much of a sprite as its percentage says: a bar that grows from `midpoint` along `rate`.
class ProgressBar : public Node {
public:
    explicit ProgressBar(Picture picture);

    float percentage() const { return percentage_; }
    void setPercentage(float percentage);
    void setMidpoint(Point midpoint) { midpoint_ = midpoint; }
    void setRate(Point rate) { rate_ = rate; }
    void setPicture(Picture picture);
    // The part of its box that the percentage fills.
    Rect filled() const;

protected:
    void draw(Painter& painter) override;

private:
    // Both sides from 0 to 1.
    Rect share() const;

    Picture picture_;
    float percentage_ = 0;
    Point midpoint_{ 0.5f, 0.5f }, rate_{ 1, 1 };
};

} // namespace engine

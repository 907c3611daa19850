/*
 * Builds small trees of nodes, draws them on a TestStage and compares single pixels or whole
 * pictures with what the geometry predicts. Many cases use the fixture's shows(), which draws a
 * frame first and then reads colours at points counted from the lower left corner. box() gives
 * plain areas and painted() small textures whose parts can be told apart by colour. Other cases
 * look at no pixels: they convert points, follow tints, or fill and empty the shared texture
 * cache. That cache outlives a case, so unused pictures are dropped before its contents are
 * counted.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Png.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace engine {

using Rgb = std::array<int, 3>;

static constexpr Rgb black{ 0, 0, 0 }, red{ 255, 0, 0 }, green{ 0, 255, 0 }, blue{ 0, 0, 255 };

// The layer is placed by its lower left corner and not by its middle, so place can be read as the
// area it covers.
static RefPtr<ColorLayer> box(const Rgb& color, const Rect& place)
{
    const auto part = [&](int i) { return static_cast<std::uint8_t>(color[i]); };
    const auto layer =
        make<ColorLayer>(Color{ part(0), part(1), part(2) }, 255, Size{ place.width, place.height });
    layer->setPosition({ place.x, place.y });
    return layer;
}

// Rows from the top, one letter a pixel: r, g, b, w, or a blank for nothing.
static RefPtr<Texture> painted(const std::vector<std::string>& rows)
{
    // The width comes from the first row, so there must be one and the others must be as long. A
    // part is 255 if it is the letter's own or the letter is w. The fourth byte compares the
    // letter with itself and so is opaque, except for a blank, which is clear.
    Pixels pixels{ static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {} };
    for (const auto& row : rows)
        for (const char letter : row)
            for (const char part : { 'r', 'g', 'b', letter })
                pixels.rgba.push_back(letter != ' ' && (letter == part || letter == 'w') ? 255 : 0);
    return make<Texture>(pixels);
}

class Drawing : public testing::Test {
protected:
    void shows(const std::vector<std::pair<Point, Rgb>>& expected)
    {
        stage.step();
        for (const auto& [point, color] : expected)
            EXPECT_EQ(stage.colorAt(point), color) << "at " << point.x << ", " << point.y;
    }

    TestStage stage;
};

TEST_F(Drawing, PlacesTurnsAndMirrorsNodes)
{
    // Left half red, right half green, blue below.
    const auto sprite = make<Sprite>(painted({ "rg", "bb" }));
    sprite->setPosition({ 100, 100 });
    sprite->setScale(40);
    stage.add(sprite);
    shows({ { { 65, 135 }, red }, { { 135, 135 }, green }, { { 65, 65 }, blue }, { { 55, 135 }, black } });
    sprite->setScale(-40, 40);
    shows({ { { 65, 135 }, green }, { { 135, 135 }, red } });
    sprite->setScale(40);
    sprite->setRotation(90); // clockwise
    shows({ { { 135, 135 }, red }, { { 135, 65 }, green }, { { 65, 65 }, blue } });
    sprite->setRotation(0);
    // The anchor may lie outside the picture: 1.5 heights of 80 are 120, so the picture reaches
    // from -20 up to 60, and from 100 to 180 across.
    sprite->setAnchor({ 0, 1.5f });
    shows({ { { 105, 55 }, red }, { { 175, 55 }, green }, { { 135, 135 }, black } });
}

TEST_F(Drawing, FollowsZAtRunTime)
{
    const Rect place(100, 100, 50, 50);
    const auto parent = box(red, place);
    const auto child = box(green, Rect({}, { 50, 50 })), other = box(blue, Rect({}, { 50, 50 }));
    parent->add(child, 0, 7);
    parent->add(other, 0, 7);
    stage.add(parent);
    shows({ { { 110, 110 }, blue } });
    other->setZ(-1);
    shows({ { { 110, 110 }, green } });
    // A negative z puts a child behind its own parent, which is why red shows once both have one.
    child->setZ(-2);
    shows({ { { 110, 110 }, red } });
    EXPECT_EQ(parent->child(7), child.get()) << "the first in drawing order";
    child->setTag(8);
    EXPECT_EQ(parent->child(7), other.get());
    // A node that changes its z is placed after those already there, so other, moved last, ends on
    // top.
    child->setZ(0);
    other->setZ(0);
    shows({ { { 110, 110 }, blue } });
    child->setZ(0); // no change, so it stays below
    shows({ { { 110, 110 }, blue } });
}

TEST_F(Drawing, CutsToClipsInsideClips)
{
    const auto clip = [](const Rect& place) {
        const auto node = make<ClipNode>();
        node->setPosition({ place.x, place.y });
        node->setSize({ place.width, place.height });
        return node;
    };
    // The inner clip begins at 150 and would reach to 250, but the outer one ends at 200, so green
    // is seen from 150 to 200. The blue parts, drawn later, show that the outer clip still holds
    // after the inner one and then ends with its node.
    const auto outer = clip({ 100, 100, 100, 100 }), inner = clip({ 50, 50, 100, 100 });
    inner->add(box(green, { -500, -500, 1000, 1000 }));
    outer->add(box(red, { -500, -500, 1000, 1000 }));
    outer->add(inner);
    outer->add(box(blue, { 0, 0, 20, 500 }));
    stage.add(outer);
    stage.add(box(blue, { 300, 100, 50, 50 }));
    shows({ { { 145, 145 }, red }, { { 155, 155 }, green }, { { 195, 195 }, green }, { { 205, 195 }, black },
        { { 110, 195 }, blue }, { { 110, 205 }, black }, { { 310, 110 }, blue } });
    // The clip goes with its node.
    outer->setScale(2);
    shows(
        { { { 205, 195 }, red }, { { 215, 215 }, green }, { { 295, 295 }, green }, { { 301, 305 }, black } });
}

TEST_F(Drawing, DrawsThroughStencils)
{
    struct Case {
        bool inverted;
        float threshold;
        Rgb strong, faint, outside;
    };
    // The stencil is opaque in its left part and has an opacity of 2 % in its right one.
    for (const Case& c : { Case{ false, 0, red, red, black }, Case{ false, 0.05f, red, black, black },
             Case{ true, 0, black, black, red }, Case{ true, 0.05f, black, red, red } }) {
        const auto mask = make<StencilNode>();
        const auto stencil = make<Node>();
        stencil->add(box(green, { 0, 0, 50, 50 }));
        const auto faint = box(green, { 50, 0, 50, 50 });
        // 5 of 255 is about 0.02: above a threshold of 0, but below 0.05, so the threshold decides
        // whether this part counts.
        faint->tint().setOpacity(5);
        stencil->add(faint);
        stencil->add(box(green, { 10, 10, 10, 10 })); // overlapping parts count once
        mask->setStencil(stencil);
        mask->setInverted(c.inverted);
        mask->setThreshold(c.threshold);
        mask->add(box(red, { 0, 0, 200, 200 }));
        mask->setPosition({ 100, 100 });
        stage.add(mask);
        shows({ { { 112, 112 }, c.strong }, { { 140, 140 }, c.strong }, { { 170, 140 }, c.faint },
            { { 250, 250 }, c.outside }, { { 305, 110 }, black } });
        mask->remove();
    }
}

TEST_F(Drawing, NestsStencils)
{
    const auto through = [](const Rect& shape, bool inverted, RefPtr<Node> content) {
        const auto mask = make<StencilNode>();
        mask->setStencil(box(green, shape));
        mask->setInverted(inverted);
        mask->add(std::move(content));
        return mask;
    };
    // The inner stencil leaves out 120 to 140 and the outer one keeps 100 to 200, so red has to
    // pass both. The blue part comes after the inner one and is still cut at 200.
    const auto inner = through({ 120, 120, 20, 20 }, true, box(red, { 0, 0, 640, 960 }));
    const auto both = through({ 100, 100, 100, 100 }, false, inner);
    both->add(box(blue, { 150, 150, 10, 100 }));
    stage.add(both);
    shows({ { { 110, 110 }, red }, { { 130, 130 }, black }, { { 90, 90 }, black }, { { 155, 155 }, blue },
        { { 155, 205 }, black } });
}

TEST_F(Drawing, DrawsIntoCanvasesInTheMiddleOfAFrame)
{
    // Draws a thing into two canvases while the frame, a clip and a stencil are at work.
    class Copier : public Node {
        void draw(Painter& painter) override
        {
            const auto thing = box(red, { 0, 0, 10, 10 });
            // A node drawn straight into a canvas does not have its own scale applied, so the 0
            // does not hide it.
            thing->setScale(0);
            Canvas first(20, 20), second(20, 20);
            first.draw(*thing);
            // Puts the first picture's corner at (5, 5), so red covers 5 to 15 here and 105 to 115
            // on the stage. The mask ends at 112 and must still cut the blue part that follows the
            // canvases.
            second.draw(*make<Sprite>(first.picture()), { 5, 5 });
            painter.picture(second.picture(), { 0, 0, 20, 20 }, {}, 255);
            read = second.read();
        }

    public:
        Pixels read;
    };
    const auto copier = make<Copier>();
    const auto mask = make<StencilNode>();
    mask->setStencil(box(green, { 0, 0, 12, 100 }));
    mask->add(copier);
    mask->add(box(blue, { 0, 30, 100, 10 }));
    mask->setPosition({ 100, 100 });
    stage.add(mask);
    shows({ { { 102, 102 }, black }, { { 107, 107 }, red }, { { 111, 114 }, red }, { { 113, 107 }, black },
        { { 107, 117 }, black }, { { 105, 135 }, blue }, { { 115, 135 }, black } });
    const auto pixel = [&](int x, int y) {
        return std::vector(copier->read.at(x, y), copier->read.at(x, y) + 4);
    };
    // Red lies at 5 to 15 from below. In 20 rows, row 12 from the top is 7 from below and red; row
    // 2 is 17 and clear.
    EXPECT_EQ(pixel(6, 12), std::vector<std::uint8_t>({ 255, 0, 0, 255 })) << "rows count from the top";
    EXPECT_EQ(pixel(6, 2), std::vector<std::uint8_t>({ 0, 0, 0, 0 }));
}

TEST_F(Drawing, AStencilMayDrawIntoACanvas)
{
    class Shape : public Node {
        void draw(Painter& painter) override
        {
            // Using a canvas interrupts the drawing of the stencil, which must then go on as a
            // stencil: the blue itself is not seen, just its shape of 10 by 10.
            Canvas canvas(10, 10);
            canvas.draw(*box(blue, { 0, 0, 10, 10 }));
            painter.picture(canvas.picture(), { 0, 0, 10, 10 }, {}, 255);
        }
    };
    const auto mask = make<StencilNode>();
    mask->setStencil(make<Shape>());
    mask->add(box(red, { 0, 0, 100, 100 }));
    stage.add(mask);
    shows({ { { 5, 5 }, red }, { { 15, 5 }, black } });
}

TEST_F(Drawing, ShowsPicturesInGrey)
{
    const auto sprite = make<Sprite>(make<Texture>(Pixels{ 1, 1, { 100, 150, 200, 255 } }));
    sprite->setScale(50);
    stage.add(sprite);
    shows({ { { 5, 5 }, { 100, 150, 200 } } });
    sprite->setBlend(Blend::Gray);
    shows({ { { 5, 5 }, { 140, 140, 140 } } });
    // The tint is applied after the greying; applied before it, the three parts would come out
    // equal.
    sprite->tint().setColor({ 255, 255, 0 });
    shows({ { { 5, 5 }, { 140, 140, 0 } } });
}

TEST_F(Drawing, KeepsTheColoursOfHalfClearPictures)
{
    Pixels pixels{ 1, 1, { 200, 100, 40, 128 } };
    const auto sprite = make<Sprite>(make<Texture>(pixels));
    Canvas canvas(1, 1);
    canvas.draw(*sprite);
    const Pixels read = canvas.read();
    // The canvas gives back colours that are not multiplied by their opacity, up to rounding.
    for (int part = 0; part < 4; ++part)
        EXPECT_NEAR(read.rgba[part], pixels.rgba[part], 1);
    sprite->setScale(50);
    sprite->setPosition({ 100, 100 });
    stage.add(box({ 0, 0, 255 }, { 0, 0, 200, 200 }));
    stage.add(sprite);
    stage.step();
    const Rgb mixed = stage.colorAt({ 100, 100 });
    // 128 of 255 is about half: 200 * 0.502 = 100 and 100 * 0.502 = 50. Blue gets 40 * 0.502 from
    // the picture and 255 * 0.498 from behind, 147 together.
    EXPECT_NEAR(mixed[0], 100, 2);
    EXPECT_NEAR(mixed[1], 50, 2);
    EXPECT_NEAR(mixed[2], 147, 2);
}

TEST_F(Drawing, StretchesOnlyTheMiddleOfANineSlice)
{
    const std::string top = "rrrgggbbb", middle = "gggwwwggg", bottom = "bbbrrrrrr";
    const auto frame =
        make<NineSlice>(painted({ top, top, top, middle, middle, middle, bottom, bottom, bottom }),
            NineSlice::Insets{ 3, 3, 3, 3 });
    frame->setAnchor({});
    frame->setPosition({ 100, 100 });
    frame->setSize({ 50, 50 });
    stage.add(frame);
    shows({ { { 101, 149 }, red }, { { 125, 149 }, green }, { { 149, 149 }, blue },
        { { 125, 125 }, { 255, 255, 255 } }, { { 149, 101 }, red }, { { 151, 125 }, black } });
    // Below the size of its corners it still fills its place.
    frame->setScale(20);
    // Corners of 3 and 3 do not fit into 2, so they have to shrink. At the scale of 20 the frame
    // covers 100 to 140.
    frame->setSize({ 2, 2 });
    shows({ { { 105, 135 }, red }, { { 135, 135 }, blue }, { { 105, 105 }, blue }, { { 135, 105 }, red },
        { { 141, 105 }, black } });
}

TEST_F(Drawing, ShowsProgress)
{
    struct Case {
        float percentage;
        Point midpoint, rate;
        Rect shown;
    };
    const auto bar = make<ProgressBar>(painted({ std::string(100, 'r') }));
    bar->setAnchor({});
    bar->setSize({ 100, 100 });
    stage.add(bar);
    // A rate of 1 lets that direction grow with the percentage from the midpoint, a rate of 0
    // leaves it full. At 30 % and a midpoint of 1 the bar reaches from 70 to 100; 170 % counts as
    // 100.
    for (const Case& c : { Case{ 30, { 0, 0 }, { 1, 0 }, { 0, 0, 30, 100 } },
             Case{ 30, { 1, 0 }, { 1, 0 }, { 70, 0, 30, 100 } },
             Case{ 30, { 0, 1 }, { 0, 1 }, { 0, 70, 100, 30 } },
             Case{ 50, { 0.5f, 0.5f }, { 1, 1 }, { 25, 25, 50, 50 } },
             Case{ 170, {}, { 1, 0 }, { 0, 0, 100, 100 } } }) {
        bar->setPercentage(c.percentage);
        bar->setMidpoint(c.midpoint);
        bar->setRate(c.rate);
        stage.step();
        // 28 and 32 lie on either side of an edge at 30, 68 and 72 on either side of one at 70.
        for (const Point point : { Point{ 5, 5 }, { 95, 5 }, { 5, 95 }, { 95, 95 }, { 50, 50 }, { 28, 28 },
                 { 72, 72 }, { 32, 50 }, { 50, 68 } })
            EXPECT_EQ(stage.colorAt(point), c.shown.contains(point) ? red : black)
                << c.percentage << " %: " << point.x << ", " << point.y;
    }
}

TEST_F(Drawing, BatchesNeighboursOfOneTexture)
{
    const auto sheet = painted({ "r" }), other = painted({ "b" });
    for (int i = 0; i < 100; ++i)
        stage.add(make<Sprite>(sheet));
    stage.step();
    EXPECT_EQ(window().painter().drawCalls(), 1);
    // Blue lies between the reds in z, so the reds cannot share one call without changing the
    // order: red, blue, red makes 3.
    stage.add(make<Sprite>(other), 1);
    stage.add(make<Sprite>(sheet), 2);
    stage.step();
    EXPECT_EQ(window().painter().drawCalls(), 3);
}

TEST_F(Drawing, MapsFramesOfAnyShape)
{
    stage.add(box(red, { 0, 0, 320, 480 }));
    // A wide frame shows the middle of the design's height, and clips and points go with it.
    window().setFrameSize(1280, 960);
    // Set after the frame, the design fills its width: 1280 / 640 = 2, so 960 pixels show 480 of
    // its 960 units, from 240 to 720. Pixels count from the top, so pixel 0 is at 720.
    window().setDesignSize({ 640, 960 });
    EXPECT_EQ(window().visiblePart(), Rect(0, 240, 640, 480));
    EXPECT_EQ(window().pointOf({ 0, 0 }), (Point{ 0, 720 }));
    EXPECT_EQ(window().pixelOf({ 640, 240 }), (Point{ 1280, 960 }));
    const auto clip = make<ClipNode>();
    clip->setSize({ 100, 100 });
    clip->setPosition({ 400, 300 });
    clip->add(box(green, { 0, 0, 500, 500 }));
    stage.add(clip);
    shows({ { { 318, 478 }, red }, { { 322, 478 }, black }, { { 318, 482 }, black }, { { 402, 302 }, green },
        { { 498, 398 }, green }, { { 502, 302 }, black }, { { 402, 402 }, black } });
    EXPECT_EQ(stage.picture().width, 1280);
}

TEST_F(Drawing, KeepsAllInSightWhenThePlayerChangesTheWindow)
{
    stage.add(box(red, { -100, 0, 420, 960 }));
    // Without a new design size the whole design is kept in sight, here at a scale of 1 with 320
    // units more on either side. Red begins at -100, yet (-2, 480) is black: outside the design
    // nothing shows.
    window().setFrameSize(1280, 960);
    EXPECT_EQ(window().visiblePart(), Rect(-320, 0, 1280, 960));
    EXPECT_EQ(window().pointOf({ 320, 960 }), (Point{ 0, 0 }));
    shows({ { { -2, 480 }, black }, { { 2, 2 }, red }, { { 2, 958 }, red }, { { 322, 480 }, black } });
    // Now the width decides: 320 / 640 = 0.5, so 960 pixels show 1920 units, 480 of them above the
    // design and 480 below.
    window().setFrameSize(320, 960);
    EXPECT_EQ(window().visiblePart(), Rect(0, -480, 640, 1920));
    shows({ { { 2, 2 }, red }, { { 318, 958 }, red }, { { 322, 480 }, black } });
}

TEST_F(Drawing, ConvertsPointsAlsoThroughAScaleOfZero)
{
    const auto parent = make<Node>(), child = make<Node>();
    parent->setPosition({ 100, 200 });
    parent->setScale(2);
    parent->add(child);
    child->setPosition({ 10, 10 });
    child->setRotation(90);
    // Not on the stage: the transforms that are there count.
    EXPECT_EQ(child->toStage({ 0, 0 }), (Point{ 120, 220 }));
    stage.add(parent);
    // A quarter turn clockwise takes (5, 0) to (0, -5), doubled to -10: 220 - 10 = 210.
    const Point onStage = child->toStage({ 5, 0 });
    EXPECT_NEAR(onStage.x, 120, 0.001);
    EXPECT_NEAR(onStage.y, 210, 0.001);
    EXPECT_NEAR(child->fromStage(onStage).x, 5, 0.001);
    // A scale of 0 cannot be undone, so which point comes back is left open, but it must not be
    // infinite or NaN.
    parent->setScale(0, 1);
    const Point back = child->fromStage({ 50, 50 });
    EXPECT_TRUE(std::isfinite(back.x) && std::isfinite(back.y));

    // Layers scale about their middle, but stand at their corner.
    const auto layer = box(red, { 100, 100, 50, 50 });
    layer->setScale(0.5f);
    EXPECT_EQ(layer->bounds(), Rect(112.5f, 112.5f, 25, 25));
}

TEST_F(Drawing, PassesColourAndOpacityOnOnlyWhereToldTo)
{
    const auto parent = make<Node>(), child = make<Node>(), grandchild = make<Node>();
    parent->add(child);
    child->add(grandchild);
    parent->tint().setOpacity(128);
    EXPECT_EQ(child->tint().displayedOpacity(), 255);
    parent->tint().setPassesOn(true);
    // 100 * 128 / 255 = 50. What was set stays 100, and the grandchild is at 255 until its own
    // parent passes on.
    child->tint().setOpacity(100);
    EXPECT_EQ(child->tint().displayedOpacity(), 50);
    EXPECT_EQ(child->tint().opacity(), 100);
    EXPECT_EQ(grandchild->tint().displayedOpacity(), 255);
    child->tint().setPassesOn(true);
    EXPECT_EQ(grandchild->tint().displayedOpacity(), 50);
    parent->tint().setColor({ 100, 255, 0 });
    grandchild->tint().setColor({ 255, 100, 100 });
    EXPECT_EQ(grandchild->tint().displayedColor(), (Color{ 100, 100, 0 }));
    parent->tint().setOpacity(1000);
    EXPECT_EQ(parent->tint().opacity(), 255);
    parent->tint().setOpacity(-3);
    EXPECT_EQ(grandchild->tint().displayedOpacity(), 0);
    make<Node>()->add(child);
    EXPECT_EQ(grandchild->tint().displayedOpacity(), 100) << "a new parent that passes nothing on";
}

TEST_F(Drawing, TellsAClassThatIsNoNodeOfItsNodesTint)
{
    // Overrides how a tint takes in its parent's opacity. It is reached through the virtual
    // tint(), so 200 is halved to 100; a node that updated some other tint would pass it by.
    class Control : public Tint {
    public:
        using Tint::Tint;
        void updateDisplayedOpacity(int parent) override { Tint::updateDisplayedOpacity(parent / 2); }
    };
    class Widget : public Node {
    public:
        Tint& tint() override { return control; }
        Control control{ this };
    };
    const auto parent = make<Node>();
    const auto widget = make<Widget>();
    parent->tint().setPassesOn(true);
    parent->add(widget);
    parent->tint().setOpacity(200);
    EXPECT_EQ(widget->control.displayedOpacity(), 100);
}

TEST_F(Drawing, LoadsPicturesInTheForegroundAndTheBackground)
{
    const std::string folder = files::writableFolder(), path = folder + "red.png",
                      broken = folder + "broken.png";
    ASSERT_TRUE(writePng(path, { 1, 1, { 255, 0, 0, 255 } }));
    ASSERT_TRUE(files::write(broken, "no picture"));
    setLogListener([](LogLevel, std::string_view) {});

    std::vector<Texture*> loaded;
    const Callback<Texture*> keep([&](Texture* texture) { loaded.push_back(texture); });
    for (const auto& each : { path, broken, folder + "missing.png", path })
        textures().loadInBackground(each, keep);
    EXPECT_TRUE(loaded.empty()) << "never from inside the call";
    ASSERT_TRUE(stage.until([&] { return loaded.size() == 4; }));
    EXPECT_EQ(std::count(loaded.begin(), loaded.end(), nullptr), 2);

    // The path asked for twice gave one texture, and loading it at once finds that same one again.
    RefPtr<Texture> texture = textures().load(path);
    EXPECT_EQ(std::count(loaded.begin(), loaded.end(), texture.get()), 2);
    EXPECT_FALSE(textures().load(broken));
    EXPECT_FALSE(Sprite::fromFile("missing.png"));
    EXPECT_FALSE(NineSlice::fromFile("missing.png"));
    stage.add(make<Sprite>()); // without a picture it draws nothing
    stage.step();
    setLogListener(nullptr);

    // The held texture is in use and stays even at a limit of 0; once released, it goes.
    textures().dropUnused(0);
    EXPECT_EQ(textures().count(), 1u);
    texture.reset();
    textures().dropUnused(0);
    EXPECT_EQ(textures().count(), 0u);
}

TEST_F(Drawing, ReadsSheetsAsTheyWereWritten)
{
    Pixels pixels{ 64, 256, {} };
    std::mt19937 random(1);
    std::generate_n(
        std::back_inserter(pixels.rgba), 4 * 64 * 256, [&] { return static_cast<std::uint8_t>(random()); });
    const std::string path = files::writableFolder() + "sheet.png";
    ASSERT_TRUE(writePng(path, pixels));
    const std::string file = files::read(path).value();
    const Pixels read = readSheet(file);
    EXPECT_EQ(read.width, pixels.width);
    EXPECT_EQ(read.rgba, pixels.rgba);

    std::string damaged = file;
    damaged[file.size() / 2] ^= 1;
    for (const std::string& broken : { damaged, file.substr(0, file.size() / 2), std::string() })
        EXPECT_TRUE(readSheet(broken).rgba.empty());
}

TEST_F(Drawing, KeepsThePicturesThatWereDrawnLast)
{
    const std::string folder = files::writableFolder();
    const std::array names{ folder + "a.png", folder + "b.png", folder + "c.png" };
    // Empties the shared cache of what earlier cases left, so the counts below hold.
    textures().dropUnused(0);
    for (const auto& name : names) {
        ASSERT_TRUE(writePng(name, { 10, 10, std::vector<std::uint8_t>(400, 255) }));
        textures().load(name);
    }
    // Drawing b and then a makes a the latest, while c is not drawn, so a must be the last to go.
    // Each sprite is gone after its round, so it does not keep its texture in use.
    for (const auto& name : { names[1], names[0] }) {
        const auto sprite = Sprite::fromFile(name);
        stage.add(sprite);
        stage.step();
        sprite->remove();
    }
    // Three pictures of 10 * 10 * 4 = 400 bytes are 1200 and fit exactly; one byte less drops a
    // whole picture.
    for (const auto& [bytes, left] : { std::pair{ 1200, 3u }, { 1199, 2u }, { 400, 1u } }) {
        textures().dropUnused(bytes);
        EXPECT_EQ(textures().count(), left);
    }
    EXPECT_TRUE(textures().all().contains(names[0]));
}

TEST_F(Drawing, LogsAPictureThatCannotBeShownOnce)
{
    static std::vector<std::string> logged;
    logged.clear();
    setLogListener([](LogLevel, std::string_view line) { logged.emplace_back(line); });
    // Wanted at once while the other thread reads it.
    bool delivered = false;
    textures().loadInBackground("missing.png", [&](Texture* texture) { delivered = !texture; });
    EXPECT_FALSE(textures().load("missing.png"));
    EXPECT_TRUE(stage.until([&] { return delivered; }));
    EXPECT_EQ(logged.size(), 1u);

    const std::string wide = files::writableFolder() + "wide.png";
    static constexpr int width = 1 << 17;
    ASSERT_TRUE(writePng(wide, { width, 1, std::vector<std::uint8_t>(4 * width) }));
    EXPECT_FALSE(textures().load(wide));
    EXPECT_EQ(logged.size(), 2u);
    setLogListener(nullptr);
}

TEST_F(Drawing, BendsASubtreeInWaves)
{
    const auto waves = make<WaveNode>();
    waves->add(box(red, { 100, 100, 200, 200 }));
    stage.add(waves);
    stage.step();
    const Pixels still = stage.picture();
    waves->setWaves(0.25f, 20);
    stage.step();
    EXPECT_NE(stage.picture().rgba, still.rgba);
    EXPECT_EQ(stage.colorAt({ 200, 200 }), red);
    for (const Size size : { Size{ 200, 200 }, Size{ 40, 60 }, Size{ 250, 70 } }) { // one canvas serves them
        waves->removeChildren();
        waves->add(box(red, { 100, 100, size.width, size.height }));
        // Not bent at all, for comparison. The sizes shrink and grow in turn, so leftovers of
        // another size in the canvas, or a wrong scale, would show.
        waves->setWaves(0, 0);
        stage.step();
        const Pixels unbent = stage.picture();
        waves->setWaves(0.25f, 0.001f);
        stage.step();
        EXPECT_EQ(stage.picture().rgba, unbent.rgba) << "hardly bent, it looks as before";
    }
    waves->removeChildren();
    // Reaches 20 beyond the stage, more than the waves of 5, so the bent edges have something to
    // take in.
    waves->add(box(red, { -20, -20, 680, 1000 }));
    waves->setWaves(0.25f, 5);
    stage.step();
    for (const Point edge : { Point{ 0, 480 }, Point{ 639, 480 }, Point{ 0, 959 }, Point{ 639, 1 } })
        EXPECT_EQ(stage.colorAt(edge), red) << "what reaches beyond the stage fills it";
}

TEST_F(Drawing, SwitchesScenesInHalfASecond)
{
    const auto full = [](const Rgb& color) {
        const auto scene = make<Node>();
        scene->add(box(color, { 0, 0, 640, 960 }));
        return scene;
    };
    for (const Transition kind : { Transition::Wipe, Transition::TilesUp, Transition::SplitRows,
             Transition::FadeBlack, Transition::FlipX }) {
        scenes().run(full(red));
        stage.step();
        // Counted with the red scene alone. The green one has as many nodes, so the same count at
        // the end means that nothing of the red one or of the transition is left.
        const int nodes = Node::living();
        scenes().run(full(green), kind);
        shows({ { { 200, 300 }, red }, { { 500, 900 }, red } });
        const Pixels before = stage.picture();
        // 0.3 s is within the half second, and twice that is past it.
        stage.pass(0.3f);
        const Pixels between = stage.picture();
        stage.pass(0.3f);
        shows({ { { 200, 300 }, green }, { { 500, 900 }, green } });
        EXPECT_NE(between.rgba, before.rgba);
        EXPECT_NE(between.rgba, stage.picture().rgba);
        EXPECT_EQ(Node::living(), nodes) << "the scene that was left is gone";
    }
}

TEST_F(Drawing, DrawsTheSameForTheSameInput)
{
    const auto play = [] {
        TestStage fresh;
        const auto spinner = make<Sprite>(painted({ "rgb" }));
        class Turning : public Node {
        public:
            // Turns by the seconds it is given and not by a clock, so both runs must end at the
            // same angle.
            void update(float seconds) override { setRotation(rotation() + 100 * seconds); }
        };
        const auto turning = make<Turning>();
        turning->setPosition({ 300, 300 });
        turning->setUpdating(true);
        spinner->setScale(50);
        turning->add(spinner);
        fresh.add(turning);
        fresh.pass(1);
        return fresh.picture().rgba;
    };
    EXPECT_EQ(play(), play());
}

} // namespace engine

/*
 * Draws one red layer and reads pixels just inside and just outside its edges.
 */
#include "engine/draw/Sprite.h"
#include "engine/stage/TestStage.h"

#include <gtest/gtest.h>

namespace engine {

using Rgb = std::array<int, 3>;

static constexpr Rgb black{ 0, 0, 0 }, red{ 255, 0, 0 };

TEST(Drawing, ShowsALayerWhereItLies)
{
    TestStage stage;
    const auto layer = make<ColorLayer>(Color{ 255, 0, 0 }, 255, Size{ 100, 50 });
    layer->setPosition({ 200, 300 });
    stage.add(layer);
    stage.step();
    // The layer has its corner at (200, 300) and reaches to (300, 350).
    EXPECT_EQ(stage.colorAt({ 201, 301 }), red);
    EXPECT_EQ(stage.colorAt({ 299, 349 }), red);
    EXPECT_EQ(stage.colorAt({ 199, 301 }), black);
    EXPECT_EQ(stage.colorAt({ 201, 351 }), black);
}

} // namespace engine

/*
 * Feeds small layouts, templates, sprites and maps to the Kestrin readers and checks the objects,
 * log lines and pixels that come of them. The fixture points the data folder at the temporary
 * folder, so a file written by a test is found by the game's own loaders, and sets the folder back
 * afterwards. For broken input the log counts as much as the result, since the readers report a
 * part they cannot use and go on where they can. The scanner test calls the lowest reading
 * functions directly.
 */
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "game/Kestrin/Game/KSGame.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/Kestrin/KSUtils.h"
#include "game/Kestrin/Map/KSMap.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>

using namespace Kestrin;

namespace {

// Writes a file where the game finds it.
class Layouts : public testing::Test {
protected:
    Layouts()
        : before_(engine::files::dataFolder())
    {
        engine::files::setDataFolder(testing::TempDir());
    }
    ~Layouts() override { engine::files::setDataFolder(before_); }

    static void write(const std::string& name, const std::string& text)
    {
        ASSERT_TRUE(engine::files::write(engine::files::fullPath(name), text));
    }
    // Each call overwrites the same test.level. The KSGame is gone when this returns, so the scene
    // must not depend on it.
    static std::unique_ptr<SceneData> read(const std::string& text, const std::string& scene = "Town")
    {
        write("test.level", text);
        return KSGame().loadLevelFromFile("test.level", scene);
    }

    RecordedLog log_;

private:
    std::string before_;
};

// In the PARAMS of Market the eighth number, 1000, is the tag, 100 50 is the scale in hundredths,
// and 2="style" is a number with its description. The words behind the last number and behind
// ANCHOR 7 are there to be passed over.
const char* const town = R"(// The town and the sea.
"Sea" { LAYER OBJECT_LAYER "Ship-1" TEMPLATE "KSLayer" { POS 1 1 } }
"Town" {
    LAYER OBJECT_LAYER "Market-0x1F" TEMPLATE "KSLayer" {
        POS 10 20 PARAMS 0 0 640 960 -1 -1 5 1000 0 100 50 1 1 1 2="style" 0 0 what follows
        ANCHOR 7 and more
        LAYER OBJECT_LAYER "Buy-12" TEMPLATE "KSButton" {
            POS 30 40
            PARAMS 0 0 200 72 3 1 0 0 0 100 100 1 0 4 1 1 0 6
            LAYER OBJECT_LAYER "-13" TEMPLATE "KSLabel" { POS 1 2 }
        }
        LAYER TILED_LAYER "Ground-14" { MAP ".\ground.map" POS 5 6 }
        LAYER OBJECT_LAYER "List-15" TEMPLATE "KSTableView" {
            PARAMS 0 0 9 9 -1 -1 0 0 0 100 50 1 1 1 1 0 0
        }
        LAYER OBJECT_LAYER "Odd-16" TEMPLATE "KSNothing" { }
    }
}
)";

TEST_F(Layouts, AreReadWithEverythingInside)
{
    const auto scene = read(town);
    ASSERT_TRUE(scene);
    const ControllData* market = scene->getLayerControlData("Market");
    ASSERT_TRUE(market);
    // The id stands behind the dash of "Market-0x1F" and may be hexadecimal: 0x1F is 31. The name
    // is what stands before the dash.
    EXPECT_EQ(market->id, 31);
    EXPECT_EQ(market->anchor, 7);
    EXPECT_EQ(market->tag, 1000);
    EXPECT_EQ(market->scaleX, 1);
    EXPECT_EQ(market->scaleY, 0.5f);
    EXPECT_EQ(static_cast<const LayerData*>(market)->showStyle, 2);

    ASSERT_EQ(market->children.size(), 4u);
    const auto& button = dynamic_cast<const ButtonData&>(*market->children[0]);
    EXPECT_EQ(std::pair(button.x, button.y), std::pair(std::int16_t(30), std::int16_t(40)));
    // Market, right under the scene, keeps its name, but the button inside it does not, though the
    // file calls it Buy-12.
    EXPECT_EQ(button.name, "");
    EXPECT_TRUE(button.visible && !button.enabled && button.doubleClick);
    EXPECT_EQ(button.pressedClip, 6);
    EXPECT_EQ(button.children.at(0)->type, ControlType::Label);
    EXPECT_EQ(dynamic_cast<const TiledData&>(*market->children[1]).mapName, ".\\ground.map");
    // A table view keeps the first scale number as written, 100, while the second is divided as
    // elsewhere: 50 becomes 0.5.
    EXPECT_EQ(market->children[2]->scaleX, 100);
    EXPECT_EQ(market->children[2]->scaleY, 0.5f);
    // A template of unknown kind does not lose the layer; it stays as a child of type None.
    EXPECT_EQ(market->children[3]->type, ControlType::None);

    // The copy goes down to the label inside the button and keeps the concrete types, on which the
    // static_cast below relies.
    const auto copy = scene->cloneControl();
    const ControllData& copied = *copy->children.at(0);
    EXPECT_EQ(copied.name, "Market");
    EXPECT_EQ(static_cast<const ButtonData&>(*copied.children.at(0)).pressedClip, 6);
    EXPECT_EQ(copied.children.at(0)->children.at(0)->id, 13);
}

TEST_F(Layouts, KeepWhatCanBeReadOfBrokenFiles)
{
    const std::string whole = town;
    EXPECT_FALSE(read(whole, "Village"));
    // Cuts off the brace that closes the scene. This and the missing scene above are reported with
    // the same message, hence the count of 2.
    EXPECT_FALSE(read(whole.substr(0, whole.rfind('}'))));
    EXPECT_EQ(log_.count("Data of game is invalid test.level"), 2u);

    // BALLOON is dropped together with the layer inside it, and c-3 remains as the one child. The
    // word "two" still takes its place among the numbers, so 3 is read as the third one, the
    // width.
    const auto unknown = read(R"("Town" { LAYER BALLOON "a-1" { LAYER DUMMY "b-2" { } }
        LAYER DUMMY "c-3" { PARAMS 1 two 3 } } )");
    ASSERT_EQ(unknown->children.size(), 1u);
    EXPECT_EQ(unknown->children[0]->id, 3);
    EXPECT_EQ(unknown->children[0]->width, 3);
    for (const char* report :
        { "Unknown layer type.", "Child of scene should be a layer.", "A layer has too few parameters." })
        EXPECT_EQ(log_.count(std::string("Assert failed: ") + report), 1u) << report;

    std::string deep = "\"Town\" {";
    for (int i = 0; i < 100000; ++i)
        deep += " LAYER DUMMY \"a-1\" {";
    // 100000 layers and the scene itself need 100001 closing braces. The scene is still returned,
    // and the excess depth is reported once, not for each layer.
    EXPECT_TRUE(read(deep + std::string(100001, '}')));
    EXPECT_EQ(log_.count("Assert failed: Layers lie too deep."), 1u);
}

TEST_F(Layouts, TemplateNamesTheSpritesOfEachKind)
{
    // KSImage is there for two kinds of layer. The one for tiled layers comes second but must not
    // take the place of the sprites of the first.
    write("gui.gts", R"(TEMPLATE OBJECT_LAYER "KSImage" { ID 9 SPRITE "a.sprite" SPRITE "b/c.sprite" }
        TEMPLATE TILED_LAYER "KSImage" { ID 1 TILESET "t.sprite" }
        TEMPLATE TILED_LAYER "KSTiled" { ID 4 TILESET "t.sprite" })");
    const KSTemplate& shared = KSTemplate::sharedTemplateWithGtsFile("gui.gts");
    const KSTemplateObjectItem* images = shared.templateItemWithName("KSImage");
    ASSERT_TRUE(images);
    EXPECT_EQ(*images->getSpritePath(1), "b/c.sprite");
    EXPECT_FALSE(images->getSpritePath(2));
    EXPECT_FALSE(shared.templateItemWithName("KSTiled")); // nobody takes a tileset for sprites
    EXPECT_FALSE(shared.templateItemWithName(nullptr));
    // A missing file gives an empty template, so the caller still gets a valid reference.
    EXPECT_TRUE(KSTemplate::sharedTemplateWithGtsFile("missing.gts").getTemplateDict().empty());
}

// A tile may be a frame of several pictures, and lie mirrored.
TEST_F(Layouts, MapsShowFramesAsTiles)
{
    // Red is 250 in the upper left quarter and 0 elsewhere, so the red channel tells which way a
    // tile lies.
    engine::Pixels corner{ 20, 20, std::vector<std::uint8_t>(20 * 20 * 4, 255) };
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 20; ++x)
            corner.at(x, y)[0] = x < 10 && y < 10 ? 250 : 0;
    writePng(engine::files::fullPath("corner.png"), corner);
    write("frames.sprite", R"(VERSION 1
        // Images: 1 Modules: 1 Frames: 1 Anims: 0
        IMAGE 0 ".\corner.png" TRANSP 0
        MODULES { MD 0x0 MD_IMAGE 0 0 0 20 20 }
        FRAME "a" { 0x0 FM 0x0 0 0 }
        TILESET { TILE_SIZE 20 20 TILE_TYPE FRAME TILESET_PALETTE { PALETTE_SIZE 1 1 0 } }
        SPRITE_END)");
    // Four times the same tile with flags 0 to 3: as it is, mirrored sideways, mirrored upside
    // down, and both.
    write("frames.map", R"({ TILESET ".\frames.sprite" MAP_SIZE 4 1 MAP_TILES 0 0 0 0 MAP_FLAGS 0 1 2 3 })");
    engine::TestStage stage;
    const auto map = KSMap::mapWithMapFile("frames.map");
    ASSERT_TRUE(map);
    stage.add(map);
    stage.step();
    std::string shown; // the upper row of corners, then the lower one
    // Takes the middle of each quarter of 10 by 10, eight in a row. Upwards is positive, so 15 is
    // the upper row. The first eight characters, "#..#....", show the corner at the upper left of
    // tile 0 and the upper right of tile 1; the last eight show it at the bottom of tiles 2 and 3.
    for (const float y : { 15.0f, 5.0f })
        for (float x = 5; x < 80; x += 10)
            shown += stage.colorAt({ x, y })[0] == 250 ? '#' : '.';
    EXPECT_EQ(shown, "#..#........#..#");
}

TEST(Scanner, ReadsNumbersAndTextsAsTheFilesWriteThem)
{
    // Blanks and = in front are skipped, and a leading 0 means octal, so "010" is 8. The number
    // starts at 7 to show that text without digits sets it to 0.
    const std::pair<const char*, int> numbers[] = { { " =0x10 ", 16 }, { "010\n", 8 }, { "-3=", -3 },
        { "x", 0 }, { "", 0 } };
    for (const auto& [text, expected] : numbers) {
        int number = 7;
        EXPECT_TRUE(KSUtils::analyzeIntUntilSpace(number, text));
        EXPECT_EQ(number, expected) << text;
    }
    unsigned hexadecimal = 0;
    KSUtils::analyzeUIntUntilSpace(hexadecimal, "FFFFFFFF ");
    EXPECT_EQ(hexadecimal, 0xFFFFFFFFu);

    std::string text = "before";
    // An empty text in quotes is read past but leaves the old value in place.
    EXPECT_STREQ(KSUtils::analyzeString(text, "\"\" rest"), " rest");
    EXPECT_EQ(text, "before");
    int value = 0;
    EXPECT_STREQ(KSUtils::analyzeParamAndDesc(value, text, "7=\"a b\" 8"), " 8");
    EXPECT_EQ(text, "a b");
    EXPECT_STREQ(KSUtils::skipComment(" // a\n /* b */ = /c"), "/c");
    // Inner braces are counted, so the first closing one does not end the block.
    EXPECT_STREQ(KSUtils::skipContent("a { b { c } d } e"), " e");
    // For an unclosed comment or an empty text the two calls together end in null, so they can be
    // chained without a check in between.
    for (const char* cut : { "// a", "/* a", "" })
        EXPECT_FALSE(KSUtils::skipContent(KSUtils::skipComment(cut)));
}

} // namespace

/*
 * Checks sprites, their animations and maps of their tiles by what a test stage shows. The Sprites
 * fixture writes two pictures and a sprite file into a temporary data folder and reads a prototype
 * from them; most tests clone it, let the stage step and look at the module shown or the colour of
 * a point. Data folder and time scale outlive a test, so the destructor puts them back. The last
 * test compares a picture sheet of the game in two editions.
 */
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "game/Kestrin/Map/KSMap.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "tests/standins/RecordedLog.h"

#include <gtest/gtest.h>

using namespace Kestrin;
using engine::RefPtr;

namespace {

constexpr int side = 20;

// Four squares beside each other, each in its own colour.
const engine::Color colors[] = { { 250, 0, 0 }, { 0, 250, 0 }, { 0, 0, 250 }, { 100, 150, 200 } };

// Modules 0 to 3 cut the four squares out of the first picture, module 4 is the second picture,
// and mapping 1 puts 4 in place of 0. In an AF entry the number after the frame is its time:
// squares takes 2 + 1 + 3 = 6, and a 0 makes an empty step. Modules at -10 -10 lie centred on the
// sprite's point, as a square is 20 wide. Keep the counts in the second line in step with the
// blocks, since the reader checks them.
const char* const spriteText = R"(VERSION 1
// Images: 2 Modules: 5 Frames: 5 Anims: 5
IMAGE 0 ".\squares.png" TRANSP 0
IMAGE 1 ".\blue.png" TRANSP 0
MODULES {
    MD 0x0 MD_IMAGE 0 0 0 20 20 "red"
    MD 0x1 MD_IMAGE 0 20 0 20 20
    MD 0x2 MD_IMAGE 0 40 0 20 20
    MD 0x3 MD_IMAGE 0 60 0 20 20
    MD 0x4 MD_IMAGE 1 0 0 20 20
}
MAPPING 1 { MP 0x0 0x4 }
FRAME "first" { 0x0 FM 0x0 -10 -10 }
FRAME "second" { 0x1 FM 0x1 -10 -10 }
FRAME "third" { 0x2 FM 0x2 -10 -10 }
FRAME "pair" { 0x3 FM 0x0 0 0 FM 0x1 20 0 +FLIP_X +FLIP_Y }
FRAME "fourth" { 0x4 FM 0x3 -10 -10 }
ANIM "squares" { 0x0 AF 0x0 2 0 0 AF 0x1 1 0 0 AF 0x2 3 0 0 }
ANIM "mirrored" { 0x1 AF 0x3 1 0 0 +FLIP_X }
ANIM "pauses" { 0x2 AF 0x0 2 0 0 AF 0x1 0 0 0 AF 0x1 1 0 0 AF 0x2 3 0 0 }
ANIM "nothing" { 0x3 AF 0x0 0 0 0 AF 0x0 0 0 0 }
ANIM "still" { 0x4 AF 0x4 1 0 0 }
SPRITE_END
)";

class Sprites : public testing::Test {
protected:
    Sprites()
        : before_(engine::files::dataFolder())
    {
        // The former folder is already in before_, whose initialiser runs ahead of this body.
        engine::files::setDataFolder(testing::TempDir());
        // All bytes start at 255. The loop overwrites three of the four in each pixel, so alpha
        // stays full.
        engine::Pixels squares{ 80, 20, std::vector<std::uint8_t>(80 * 20 * 4, 255) };
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 80; ++x) {
                // Column 45 gives 45 / 20 = 2, the third colour.
                const engine::Color color = colors[x / side];
                std::copy_n(&color.r, 3, squares.at(x, y));
            }
        writePng(engine::files::fullPath("squares.png"), squares);
        // This becomes 0, 0, 255, while the blue square of the other picture has 250, so a test
        // can tell which picture a colour came from.
        engine::Pixels blue{ 20, 20, std::vector<std::uint8_t>(20 * 20 * 4, 255) };
        for (std::size_t i = 0; i < blue.rgba.size(); i += 4)
            blue.rgba[i] = blue.rgba[i + 1] = 0;
        writePng(engine::files::fullPath("blue.png"), blue);
        engine::files::write(engine::files::fullPath("test.sprite"), spriteText);
        prototype_ = KSSpriteAnimate::animateWithSpriteFile("test.sprite");
    }
    ~Sprites() override
    {
        // Done here and not at the end of a test, so that it also happens when a check has ended
        // the test early.
        engine::scheduler().setTimeScale(1);
        engine::files::setDataFolder(before_);
    }

    // What the sprite shows in each frame, by the number of its square; a point for nothing.
    std::string play(KSSpriteAnimate& sprite, int frames)
    {
        // Looks before it steps, so the first character is what showed when play() was called. The
        // digit comes from the place of the module in its picture: x 40 gives 40 / 20 = 2. Only
        // the first module of a frame is looked at.
        std::string shown;
        for (int i = 0; i < frames; ++i) {
            const engine::Node* frame = sprite.getCurrentEngineSprite();
            const auto* module = frame ? dynamic_cast<engine::Sprite*>(frame->children()[0].get()) : nullptr;
            shown += module ? static_cast<char>('0' + module->picture().area.x / side) : '.';
            stage_.step();
        }
        return shown;
    }
    // A copy on the stage, not yet playing.
    RefPtr<KSSpriteAnimate> standing(const std::string& animation)
    {
        auto sprite = prototype_->cloneObjectForAni(animation);
        sprite->setPosition({ 100, 100 });
        // KSSprite:: picks the base version of changeAnimation(), so that starting is left to the
        // test.
        sprite->KSSprite::changeAnimation(sprite->getAnimationByName(animation));
        stage_.add(sprite);
        return sprite;
    }

    engine::TestStage stage_;
    // The tests play copies of this one and never the prototype itself.
    RefPtr<KSSpriteAnimate> prototype_;

private:
    std::string before_;
};

// Each case is watched for nine frames. The steps take 6 frames at normal speed; a delay of 2
// moves the end to 8, and double speed brings it to 3. Without a loop the last picture stays.
TEST_F(Sprites, PlayTheirStepsForExactlyTheirTime)
{
    struct {
        bool loop;
        int delay;
        float scale;
        const char* shown;
        int ends; // how many frames have passed by then; 0 for never
    } const cases[] = {
        { false, 0, 1, "001222222", 6 },
        { true, 0, 1, "001222001", 0 },
        { false, 2, 1, "..0012222", 8 },
        { false, 0, 2, "022222222", 3 },
        { true, 0, 0.5f, ".00001122", 0 },
    };
    for (const auto& [loop, delay, scale, shown, ends] : cases) {
        SCOPED_TRACE(shown);
        engine::scheduler().setTimeScale(scale);
        const auto sprite = standing("squares");
        std::string seen;
        std::size_t ended = 0;
        // Called at the end with the number of steps, 3, and not with the index of the last one.
        // The frame being played is not yet in seen, hence the + 1.
        sprite->setCallbackHandler([&](engine::Node* node, const std::string& name, int step) {
            EXPECT_EQ(node, sprite.get());
            EXPECT_EQ(name + std::to_string(step), "squares3");
            ended = seen.size() + 1;
        });
        sprite->start(loop, delay);
        // One frame at a time, because the callback reads the length of seen while the sprite
        // plays.
        while (seen.size() < 9)
            seen += play(*sprite, 1);
        EXPECT_EQ(seen, shown);
        EXPECT_EQ(ended, ends);
        EXPECT_EQ(sprite->getIsPlaying(), ends == 0);
        if (ends == 0)
            continue;
        // A sprite that has ended can be started again and shows the same from the beginning, its
        // delay included.
        sprite->start(loop, delay);
        EXPECT_EQ(play(*sprite, 9), shown) << "once more";
    }
}

TEST_F(Sprites, TellOfEmptyStepsAndGoOn)
{
    const auto sprite = standing("pauses");
    std::string calls;
    sprite->setEmptyFrameHandler("pauses", [](auto...) { FAIL() << "was replaced"; });
    // Takes the place of the handler above, which would fail the test if it were still called.
    sprite->setEmptyFrameHandler("pauses", [&](auto, auto&, int step) { calls += std::to_string(step); });
    sprite->start(true);
    // The empty step takes no time, so this looks just like squares in a loop. Nine frames pass
    // step 1 once in each of two rounds, hence 11.
    EXPECT_EQ(play(*sprite, 9), "001222001");
    EXPECT_EQ(calls, "11");

    // Only empty steps: each is told once a frame, and time goes on.
    const auto nothing = standing("nothing");
    int told = 0;
    nothing->setEmptyFrameHandler("nothing", [&](auto...) { ++told; });
    nothing->start(true);
    play(*nothing, 3);
    // Two steps told in each of three frames make 6; the other two calls belong to start().
    EXPECT_EQ(told, 8);
}

TEST_F(Sprites, MayBeRemovedByWhatTheyCall)
{
    for (const std::string animation : { "pauses", "squares" }) {
        auto sprite = standing(animation);
        const engine::WeakPtr<KSSpriteAnimate> watched(sprite);
        // Lets go of the test's reference first, so that remove() gives up the one held by the
        // stage and the sprite is destroyed while its own call is still running.
        const auto end = [&](engine::Node* node, const std::string&, int) {
            sprite = nullptr;
            node->remove();
        };
        // The name fits only one of the two animations: pauses goes in the middle, at its empty
        // step, and squares goes at its end.
        sprite->setEmptyFrameHandler("pauses", end);
        sprite->setCallbackHandler(end);
        sprite->start(false);
        stage_.pass(1);
        EXPECT_FALSE(watched) << animation;
    }
}

TEST_F(Sprites, CopiesHoldWhatTheyAreAskedFor)
{
    // A copy made by index keeps all five places, so an index means the same as in the prototype,
    // though the animation at 0 has no frames here.
    const auto one = prototype_->cloneObjectForAni(2);
    EXPECT_EQ(one->getAnimationCount(), 5);
    EXPECT_TRUE(one->getAnimationByIndex(0)->getAnimationFrames().empty());
    EXPECT_EQ(one->getAnimationByIndex(2)->getAnimationName(), "pauses");
    one->changeAnimationByIndex(0, true); // nothing to show
    EXPECT_FALSE(one->getCurrentEngineSprite());
    // What a copy lacks comes from its prototype.
    one->changeAnimationByName("still", true);
    EXPECT_EQ(one->GetCurrentAnimationSpriteSize(), (engine::Size{ side, side }));
    // Made by name, the list reaches only as far as mirrored, whose index is 1, and so has 2
    // places.
    EXPECT_EQ(prototype_->cloneObjectForAni("mirrored")->getAnimationCount(), 2);

    // The sprites all stay on the stage at the same point, so the colour is that of the one added
    // last, which lies on top.
    const auto colorOf = [this](const RefPtr<KSSpriteAnimate>& sprite) {
        sprite->changeAnimationByIndex(0, true);
        sprite->setPosition({ 100, 100 });
        stage_.add(sprite);
        stage_.step();
        return stage_.colorAt({ 100, 100 });
    };
    const std::array<int, 3> red{ 250, 0, 0 }, blue{ 0, 0, 255 };
    EXPECT_EQ(colorOf(prototype_->cloneObject()), red);
    EXPECT_EQ(colorOf(prototype_->cloneObjectForMapName("squares", "blue", "")), blue); // by the mapping
    EXPECT_EQ(colorOf(prototype_->cloneObjectForMapName("squares", 1, -1)), blue);
    // Red again, so the mapped copies have not changed the prototype.
    EXPECT_EQ(colorOf(prototype_->cloneObject()), red);
}

TEST_F(Sprites, MirrorTheirModulesInPlace)
{
    const auto sprite = standing("mirrored");
    stage_.step();
    // The frame lies to the right and below its point; turned round it lies to the left.
    const std::array<int, 3> red{ 250, 0, 0 }, green{ 0, 250, 0 }, black{};
    // The two squares cover 0 to 40 to the right of the point at 100. Mirrored they cover 60 to
    // 100, with the first one, red, next to the point at 80 to 100 and green at 60 to 80. To the
    // right nothing is left.
    EXPECT_EQ(stage_.colorAt({ 90, 90 }), red);
    EXPECT_EQ(stage_.colorAt({ 70, 90 }), green);
    EXPECT_EQ(stage_.colorAt({ 110, 90 }), black);
}

TEST_F(Sprites, TurnGrayAndFlash)
{
    const auto sprite = standing("still");
    const auto shown = [&] {
        stage_.step();
        return stage_.colorAt({ 100, 100 })[0];
    };
    EXPECT_EQ(shown(), 100);
    sprite->setImageGray(true);
    // The square is 100, 150, 200. With the usual weights for brightness this gives 29.9 + 88.05 +
    // 22.8 = 140.75, cut to 140; a plain average would give 150.
    EXPECT_EQ(shown(), 140);
    sprite->setImageGray(false);
    EXPECT_EQ(shown(), 100);
    sprite->setImageLight(true);
    // Red rises by 50 a frame; 300 and 350 are held at 255, and then it begins again at 100.
    const int levels[] = { 150, 200, 250, 255, 255, 100, 150 };
    for (const int level : levels)
        EXPECT_EQ(shown(), level);
    sprite->setImageLight(false);
    EXPECT_EQ(shown(), 100);
    // A flash begun in this way has to be over by itself after the time that passes here, with no
    // call to switch it off.
    sprite->setImageLight(0, 2);
    stage_.pass(0.5f);
    EXPECT_EQ(shown(), 100);
}

// Own opacity counts while the parent shows fully; a fading parent takes it over.
TEST_F(Sprites, FadeWithTheirParent)
{
    const auto parent = engine::make<engine::Node>();
    parent->tint().setPassesOn(true);
    const auto sprite = standing("still");
    sprite->tint().setOpacity(128);
    parent->add(sprite);
    stage_.add(parent);
    stage_.step();
    // 100 * 128 / 255 is about 50; the tolerance of 1 leaves room for rounding.
    EXPECT_NEAR(stage_.colorAt({ 100, 100 })[0], 50, 1);
    parent->tint().setOpacity(0);
    stage_.step();
    EXPECT_EQ(stage_.colorAt({ 100, 100 })[0], 0);
    parent->tint().setOpacity(255);
    stage_.step();
    // Full red and not 50: the sprite's own 128 was replaced when the parent's opacity was passed
    // on, and does not come back.
    EXPECT_EQ(stage_.colorAt({ 100, 100 })[0], 100);
}

TEST_F(Sprites, KeepWhatCanBeReadOfBrokenFiles)
{
    // Catches the reader's messages, which are counted at the end.
    RecordedLog log;
    const auto read = [](const std::string& text) {
        engine::files::write(engine::files::fullPath("broken.sprite"), text);
        return KSSprite::spriteWithSpriteFile("broken.sprite");
    };
    const std::string whole = spriteText;
    EXPECT_FALSE(read(whole.substr(0, whole.size() / 2)));
    // Names that lead out of the data folder are refused, and so is a full path, even though that
    // file exists.
    EXPECT_FALSE(KSSprite::spriteWithSpriteFile("../test.sprite"));
    EXPECT_FALSE(KSSprite::spriteWithSpriteFile(engine::files::fullPath("test.sprite")));

    // No closing brace, no frame with the id, and other counts than announced.
    const auto sprite = read(R"(VERSION 1
        // Images: 1 Modules: 1 Frames: 9999999 Anims: 1
        IMAGE 0 ".\squares.png" TRANSP 0 MODULES { MD 1 MD_IMAGE 0 0 0 20 20 MD 2 MD_IMAGE 7 0 0 20 20
        FRAME "a" { 1 FM 1 0 0
        ANIM "x" { 1 AF 1 1 0 0 AF 8 1 0 0 }
        ANIM "surplus" { 2 AF 1 1 0 0 }
        SPRITE_END)");
    // Module 2 names a picture 7 and the second step a frame 8, neither of which exists. They must
    // not spoil what can be read: module 1, frame 1 and the first step of x.
    ASSERT_TRUE(sprite);
    sprite->changeAnimationByName("x");
    EXPECT_EQ(sprite->GetCurrentAnimationSpriteSize(), (engine::Size{ side, side }));
    // The comment announces one animation, so surplus is left out.
    EXPECT_EQ(sprite->getAnimationCount(), 1);
    EXPECT_EQ(log.count("Frame count does not match the comment."), 1u);
    // MODULES and FRAME are the two that stay open; the blocks after them are read all the same.
    EXPECT_EQ(log.count("A block of a sprite has no closing brace."), 2u);
}

TEST_F(Sprites, TilesFormAMap)
{
    std::string tiles = spriteText;
    // The tile set has to stand before the closing word. Its palette has two columns and two rows:
    // modules 0 and 1, then an empty entry and module 2.
    tiles.insert(tiles.find("SPRITE_END"), R"(TILESET { TILE_SIZE 20 20
        TILE_TYPE MODULE
        TILESET_PALETTE { PALETTE_SIZE 2 2 0 1 65535 2 } }
        )");
    engine::files::write(engine::files::fullPath("tiles.sprite"), tiles);
    // Red, green; the empty entry, blue mirrored; nothing, outside the palette.
    engine::files::write(engine::files::fullPath("test.map"), R"({ TILESET ".\tiles.sprite" MAP_SIZE 2 3
        MAP_TILES 0 10000 1 10001 FFFFFFFF 70007
        MAP_FLAGS 0 0 3 3 3 3 })");
    // The tiles are hexadecimal, with the palette's column in the upper half and the row in the
    // lower. 10001 is column 1, row 1, which is module 2, the blue one; 70007 asks for column 7
    // and row 7 of a palette of two by two.
    const auto map = KSMap::mapWithMapFile("test.map");
    ASSERT_TRUE(map);
    // Only three of the six tiles become children, as the empty entry, FFFFFFFF and the one
    // outside the palette give none.
    EXPECT_EQ(map->children().size(), 3u);
    stage_.add(map);
    stage_.step();
    const std::array<int, 3> red{ 250, 0, 0 }, green{ 0, 250, 0 }, blue{ 0, 0, 250 }, black{};
    // The first row of the file lies on top: three rows of 20 make 60, so the middle of the first
    // is at y 50.
    EXPECT_EQ(stage_.colorAt({ 10, 50 }), red);
    EXPECT_EQ(stage_.colorAt({ 30, 50 }), green);
    EXPECT_EQ(stage_.colorAt({ 10, 30 }), black);
    EXPECT_EQ(stage_.colorAt({ 30, 30 }), blue);
    EXPECT_EQ(stage_.colorAt({ 30, 10 }), black);
    EXPECT_EQ(map->getMapTile()->getTileTexture()->width(), 4 * side);
    EXPECT_FALSE(KSMap::mapWithMapFile("missing.map"));
    EXPECT_FALSE(engine::make<KSMapTile>()->initWithSpriteFile("tiles.sprite", "squares"));
}

TEST(PictureSheets, EnglishWordsLieWhereTheChineseOnesDo)
{
    const std::string sheet = "game_data/sprite/Zhandou.png";
    const engine::Pixels chinese = engine::readPicture(engine::files::fullPath(sheet));
    // The edition applies to every file read from here on, so it is set back below before the
    // sheets are compared.
    engine::files::setEdition("english");
    const engine::Pixels english = engine::readPicture(engine::files::fullPath(sheet));
    EXPECT_TRUE(engine::files::exists("game_data/sprite/Tongyong.png")) << "what has no words is there once";
    engine::files::setEdition("");
    // With equal sizes the same areas can be cut out of either sheet, while the differing pixels
    // show that two sheets were really read.
    EXPECT_EQ(english.width, chinese.width);
    EXPECT_EQ(english.height, chinese.height);
    EXPECT_NE(english.rgba, chinese.rgba);
}

} // namespace

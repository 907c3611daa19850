/*
 * Writes small .screen sources into a temporary folder, builds them with ScreenBuilder and checks
 * the records or the error messages. The fixture lays out pictures, texts and styles before each
 * test; build() adds the screen, reads the styles and ends the process if there were slips. Tests
 * of mistakes therefore use EXPECT_EXIT, which lets that happen in a child process.
 */
#include "game/Kestrin/Game/ControlRecords.h"
#include "tools/pack/ScreenBuilder.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// A game with one picture, one text and one screen.
class Screens : public testing::Test {
protected:
    // Runs before each test and so restores texts.tsv after a test has replaced it. Files that it
    // does not name, such as the parts and pages.txt, stay in the folder.
    Screens()
    {
        write("pictures/look.css", "");
        write("pictures/button.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="60"/>)");
        // The order under a sprite gives the clip numbers: up is 0, down is 1. The second sprite
        // is there for the test that mixes pictures of two.
        write("pictures/kit.list",
            "sheet Kit\nsprite Kit\nup button\ndown button\nsprite Other\nother button\n");
        write("texts.tsv", "7\tBuy\t购买\tBuy\n8\tLong\t很长很长很长很长\tA very long text\n");
        write("screens/styles.txt",
            "gold button picture up pressedClip down\ncaption label size full full fontSize 24\nhint "
            "label fontSize 6\nspeck hint fontSize 2\n");
    }

    static void write(const std::string& file, const std::string& text)
    {
        pack::writeIfChanged(folders_.source / file, text);
    }
    static std::unique_ptr<ControllData> build(const std::string& text)
    {
        write("screens/AlertScene/Shop.screen", text);
        const pack::Styles styles(folders_.source / "screens/styles.txt");
        auto screen = pack::ScreenBuilder(folders_, styles)
                          .build(pack::readScreen(folders_.source / "screens/AlertScene/Shop.screen"));
        // Comes after the whole screen is built, so that one run reports all slips and not just
        // the first.
        pack::stopAfterSlips();
        return screen;
    }
    // The box of a control from the upper left.
    static std::string placeOf(const ControllData& record)
    {
        // Tells apart only anchor 4 and the centre. With anchor 4 the record holds the left end of
        // the lower edge: a box 300 high whose top is at 200 has y = 500, and 500 - 1 * 300 = 200.
        // A centred one has y = 350, and 350 - 0.5 * 300 = 200.
        const engine::Point anchor = record.anchor == 4 ? engine::Point{ 0, 1 } : engine::Point{ 0.5f, 0.5f };
        return std::to_string(std::lround(record.x - anchor.x * record.width)) + " "
            + std::to_string(std::lround(record.y - anchor.y * record.height)) + " "
            + std::to_string(record.width) + " " + std::to_string(record.height);
    }

    static inline const pack::Folders folders_{ testing::TempDir() + "screens_data", "",
        testing::TempDir() + "screens_names" };
};

TEST_F(Screens, PlaceTheirControls)
{
    const auto shop = build(R"(
box Frame 1 at 100 200 size 400 300
  gold Buy 2 at centre -10 text Buy
  gold Small 3 at same after+8 size 100 30 move 0 -380
list Goods 4 at 20 600 size 600 300
  cell Row 5 size 600 90
    box Slot 11 12 13 at 10 10 size 50 70 step 60 0
      image Icon 21 22 23 at centre centre size 20 20
)");
    const ControllData& frame = *shop->children.at(0);
    EXPECT_EQ(placeOf(frame), "100 200 400 300");
    const auto& buy = dynamic_cast<const ButtonData&>(*frame.children.at(0));
    // Records count from the screen, not from their parent. Without a size the button takes that
    // of its picture, 200 x 60: x = 100 + (400 - 200) / 2 = 200. The -10 counts from the lower
    // edge: y = 200 + 300 - 60 - 10 = 430.
    EXPECT_EQ(placeOf(buy), "200 430 200 60");
    EXPECT_EQ(std::pair(buy.animationClip, buy.pressedClip), std::pair(Clip(0), Clip(1)));
    EXPECT_EQ(static_cast<const LabelData&>(*buy.children.at(0)).text, 7);
    const ControllData& small = *frame.children.at(1);
    // Same x as Buy, then 8 below it and moved up: 430 + 60 + 8 - 380 = 118. A width of 100 for a
    // picture of 200 gives the scale 0.5.
    EXPECT_EQ(placeOf(small), "200 118 100 30");
    EXPECT_EQ(small.scaleX, 0.5f);
    const ControllData& row = *shop->children.at(1)->children.at(0);
    EXPECT_EQ(placeOf(row), "20 600 600 90");
    // The third slot of the row: x = 20 + 10 + 2 * 60 = 150, y = 600 + 10 = 610.
    EXPECT_EQ(placeOf(*row.children.at(2)), "150 610 50 70");
    // A control inside a repeated box has one id for each copy, so the third slot gets the icon
    // 23.
    EXPECT_EQ(row.children.at(2)->children.at(0)->id, 23);
}

TEST_F(Screens, TakePartsWithTheIdsThatTheyName)
{
    write("screens/parts/good.txt",
        "layer size 100 100\ngold Icon size 80 60 at 10 0\ncaption Mark size 9 9\ncaption text Buy at 0 60 "
        "size 100 30\n");
    const auto shop = build("good Prize at 20 100 step 120 0 Icon 11 12\n");
    // Two ids for Icon make two copies, each with an icon and the text Buy. Mark has a name but
    // gets no id here, so it is left out.
    ASSERT_EQ(shop->children.size(), 4U); // each with its fixed text, without the mark
    // The second copy: 20 + 120 + 10 = 150, the last 10 being the icon's place within the part.
    EXPECT_EQ(placeOf(*shop->children.at(2)), "150 100 80 60");
    EXPECT_EQ(shop->children.at(2)->id, 12);
    // Reads the file that build() has just written. Names from a part get the name of its use in
    // front.
    const pack::Screen screen = pack::readScreen(folders_.source / "screens/AlertScene/Shop.screen");
    EXPECT_EQ(screen.root.children.at(0).children.at(0).name, "PrizeIcon");
    EXPECT_EXIT(build("good Icon 11 Price 12\n"), testing::ExitedWithCode(1), "the part has no Price");
}

TEST_F(Screens, RefuseWhatAPlayerWouldStumbleOver)
{
    // Each source with a pattern for its error output. In the first, 1 and 2 are taken, so 3 is
    // offered. In the second, the closing $ makes sure that nothing follows the four messages. The
    // button at 500 would reach to 700. For the long text the style hint with size 6 is proposed,
    // not the still smaller speck. A box with two ids needs two for the control inside as well.
    const std::pair<const char*, const char*> cases[] = {
        { "gold Buy 1\ngold Sell 1\ngold 2\n",
            "Shop.screen:2: error: 1 is already the id of line 1: 3 is free" },
        { "gold Buy text Sell\ngold Wait picture clock\n", // all that is missing at once
            "Buy needs an id: 1 is free\n.*Wait needs an id: 2 is free\n.*:1: error: there is no text Sell\n"
            ".*:2: error: no sprite file has a picture clock\n$" },
        { "gold Buy 2\ngold Buy 3\n", "Shop.screen:2: error: Buy is already the name of line 1" },
        { "gold at 500 0\n", "it lies outside" },
        { "gold picture sideways\n", "no sprite file has a picture sideways" },
        { "gold pressedClip other\n", "all pictures of a control come from one sprite file" },
        { "gold text Sell\n", "there is no text Sell" },
        { "input placeholder 99\n", "there is no text 99" },
        { "label text Long size 60 20 fontSize 24\n",
            "needs .* but there are only 60 x 20; it fits in the style hint" },
        { "silver Buy 2\n", "there is no style silver" },
        { "gold loud\n", "nobody understands \"loud\"" },
        { "box 1 2 size 10 10\n  gold Buy 3\n", "here should be 2 ids" },
    };
    // The source is printed on failure, as the line number is the same for all cases.
    for (const auto& [source, message] : cases)
        EXPECT_EXIT(build(source), testing::ExitedWithCode(1), message) << source;
}

TEST_F(Screens, HaveTextsWhoseNumbersGrow)
{
    write("texts.tsv", "7\tBuy\t购买\tBuy\n9\tSell\t出售\tSell\n7\tLend\t出借\tLend\n");
    // The third line goes back to 7 after 9. The number offered is the highest one plus 1.
    EXPECT_EXIT(pack::readTexts(folders_), testing::ExitedWithCode(1),
        "texts.tsv:3: error: the numbers of the texts must grow: at the end 10 is free");
}

TEST_F(Screens, RefusePagesThatLeadNowhere)
{
    // A page may repeat neither its name nor its number, and each screen named on a line must
    // exist. Shop is the only one known here.
    const std::pair<const char*, const char*> cases[] = {
        { "1 Shop\n2 Shop\n", "pages.txt:2: error: line 1 is the same page" },
        { "1 Shop\n1 Bank\n", "pages.txt:2: error: line 1 is the same page" },
        { "1 Shop Bar\n", "pages.txt:1: error: there is no Bar.screen" },
    };
    for (const auto& [source, message] : cases) {
        write("screens/pages.txt", source);
        EXPECT_EXIT(
            pack::namePages(folders_, { { "Shop", "AlertScene" } }), testing::ExitedWithCode(1), message)
            << source;
    }
}

} // namespace

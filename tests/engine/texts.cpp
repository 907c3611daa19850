/*
 * Checks how text is broken into lines, measured, shrunk to fit a box, aligned and drawn. The
 * layout tests ask measure, Layout or Label for numbers and need no stage. The drawing tests put a
 * label on a TestStage, step it and compare the pixels read back. Where the font decides a size,
 * the expected value comes from measure with the same style.
 */
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "engine/text/Label.h"
#include "engine/text/PictureLabel.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace engine {

static constexpr float size = 20; // a Chinese character is as wide

static TextStyle style(Size box = {}, Align horizontal = Align::Start, Align vertical = Align::Start)
{
    return { "Arial", size, box, horizontal, vertical };
}

// What a frame shows besides black, from the bottom left.
static Rect inkOf(const Pixels& pixels)
{
    // The bounds start inside out, so the first lit pixel sets all four. right and bottom end up
    // one past the last lit pixel.
    int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            if (pixels.at(x, y)[0] > 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    // A lit pixel makes right at least 1, so 0 means the picture is black.
    if (right == 0)
        return {};
    // Rows count from the top but stage points from the bottom: in a picture 960 high, rows 100 to
    // 119 give y 840 and height 20.
    return Rect(static_cast<float>(left), static_cast<float>(pixels.height - bottom),
        static_cast<float>(right - left), static_cast<float>(bottom - top));
}

static Rect inkOf(TestStage& stage)
{
    stage.step();
    return inkOf(stage.picture());
}

static RefPtr<Label> labelAt(Point bottomLeft, const std::string& text, const TextStyle& style)
{
    const auto label = make<Label>(text, style);
    label->setAnchor({});
    label->setPosition(bottomLeft);
    return label;
}

TEST(Texts, WrapWhereAReaderExpectsIt)
{
    const float hello = measure("hello", style()).width;
    // A bar in lines stands for a break. At width 79 three characters take 60 and a fourth would
    // need 80. A closing mark may not begin a line nor an opening one end it, so the third
    // character moves down with the comma. A box of 5 still gets one character a line, and each
    // broken byte of the last case becomes U+FFFD.
    const struct {
        std::string text;
        float width;
        std::u32string lines;
    } cases[] = {
        { "", 60, U"" },
        { "一二三四五", 0, U"一二三四五" },
        { "一二三四五", 60, U"一二三|四五" },
        { "一二三四五", 79, U"一二三|四五" },
        { "一二三，四", 60, U"一二|三，四" },
        { "一二《三》", 60, U"一二|《三》" },
        { "一\n\n二\r\n", 60, U"一||二|" },
        { "hello hello  hello", hello, U"hello |hello  |hello" },
        { "hello\u00a0hello", hello, U"hello\u00a0|hello" },
        { "一hello", hello, U"一|hello" },
        { "WWWWW", measure("WWW", style()).width, U"WWW|WW" },
        { "一二", 5, U"一|二" },
        { "\xe4\xb8一\xff", 0, U"\ufffd\ufffd一\ufffd" },
    };
    for (const auto& [text, width, expected] : cases) {
        Layout layout;
        layout.set(text, style({ width, 0 }));
        std::u32string lines;
        for (const auto& line : layout.lines) {
            // The first line starts at character 0 and gets no bar; an empty line adds nothing but
            // its bar.
            lines += line.first > 0 ? U"|" : U"";
            for (std::size_t i = line.first; i < line.end; ++i)
                lines += layout.characters[i].code;
        }
        EXPECT_EQ(lines, expected) << text << " in " << width;
    }
}

TEST(Texts, AreWrittenSmallerRatherThanCut)
{
    const Size line = measure("一二三四五六七八九十", style());
    const struct {
        std::string text;
        float width; // of a box with room for one line
        // The font size expected. Outside this struct the name still means the constant 20.
        float size;
    } cases[] = {
        { "一二三四五六七八九十", line.width, size },
        { "一二三四五六七八九十", line.width * 0.9f, size * 0.9f },
        { "一二三四五六七八九十", line.width / 2, size }, // no readable size helps: the beginning is shown
        { "WWWWW", measure("WWWWW", style()).width * 0.9f, size * 0.9f },
    };
    for (const auto& [text, width, expected] : cases) {
        TextStyle shrinking = style({ width, line.height });
        // The floor is 16. At 0.9 of the width 18 fits; at half the width 10 would be needed,
        // which is below the floor, so the size stays 20.
        shrinking.smallest = size * 0.8f;
        Layout layout;
        layout.set(text, shrinking);
        EXPECT_EQ(layout.fontSize, expected) << text << " in " << width;
    }
}

TEST(Texts, AreMeasuredAtOnceAndWithoutAWindow)
{
    const Size one = measure("攻", style());
    EXPECT_EQ(one.width, size);
    EXPECT_EQ(measure("攻+12", style()).width,
        one.width + measure("+", style()).width + measure("12", style()).width);
    EXPECT_EQ(measure("攻击\n攻击攻", style()), (Size{ 3 * size, 2 * one.height }));
    // Two characters take 40 and a third would need 60, so the text wraps in pairs. The box's own
    // width of 50 is reported, while a height of 0 grows with the lines.
    EXPECT_EQ(measure("攻击攻击", style({ 50, 0 })), (Size{ 50, 2 * one.height }));

    Label label("攻", style());
    EXPECT_EQ(measure("攻\ufe0f\u200d", style()).width, size) << "what has no shape has no width";
    EXPECT_EQ(measure("\t", style()), measure(" ", style()));
    // No frame passes between a change and the question after it, so the label has to answer from
    // the new text, size and box at once.
    label.setText("攻击");
    EXPECT_EQ(label.size(), (Size{ 2 * size, one.height }));
    label.setFontSize(2 * size);
    EXPECT_EQ(label.size().width, 4 * size);
    label.setBox({ 2 * size, 0 });
    EXPECT_EQ(label.lines(), 2);
    label.setBox({ 300, 100 });
    EXPECT_EQ(label.size(), (Size{ 300, 100 }));
}

TEST(Texts, StandWhereTheyAreAligned)
{
    TestStage stage;
    const Size box{ 200, 100 };
    const Size text = measure("国国", style());
    // Indexed by Align, so its order has to be Start, Middle, End. Text 40 wide in a box of 200
    // starts at 0, 80 or 160.
    const float across[] = { 0, (box.width - text.width) / 2, box.width - text.width };
    const float up[] = { box.height - text.height, (box.height - text.height) / 2, 0 };
    const auto label = labelAt({ 50, 60 }, "国国", style(box));
    stage.add(label);
    for (const Align horizontal : { Align::Start, Align::Middle, Align::End })
        for (const Align vertical : { Align::Start, Align::Middle, Align::End }) {
            label->setAlign(horizontal, vertical);
            const Rect ink = inkOf(stage);
            const float left = 50 + across[static_cast<int>(horizontal)];
            const float bottom = 60 + up[static_cast<int>(vertical)];
            EXPECT_GE(ink.x, left);
            EXPECT_LE(ink.right(), left + text.width);
            EXPECT_GE(ink.y, bottom);
            EXPECT_LE(ink.top(), bottom + text.height);
            // Both characters must show: one alone would cover about half the width.
            EXPECT_GT(ink.width, text.width * 0.8f);
        }
}

TEST(Texts, BlanksAtTheEndOfALineDoNotMoveIt)
{
    // Gives the first pen of a text aligned to the right; blanks that counted would push it to the
    // left.
    const auto penOf = [](const std::string& text) {
        Layout layout;
        layout.set(text, style({ 200, 0 }, Align::End));
        return layout.characters[0].pen;
    };
    EXPECT_EQ(penOf("国  \n国"), penOf("国\n国"));
    EXPECT_EQ(penOf("国  "), penOf("国"));
}

TEST(Texts, AreSharpWhereverTheyStand)
{
    TestStage stage;
    const auto label = labelAt({ 10, 10 }, "国", style());
    stage.add(label);
    stage.step();
    const Pixels whole = stage.picture();
    // Both coordinates round to 10, so the picture has to match to the last byte.
    label->setPosition({ 10.4f, 9.7f });
    stage.step();
    EXPECT_EQ(stage.picture().rgba, whole.rgba);
}

TEST(Texts, VeryTallOnesShowTheirLastLine)
{
    TestStage stage;
    std::string text;
    for (int i = 0; i < 2000; ++i)
        text += "\n";
    // The position is that of the bottom left corner, so the empty lines reach up out of the
    // picture and the last line stands at y 20.
    stage.add(labelAt({ 20, 20 }, text + "国", style()));
    const Rect ink = inkOf(stage);
    EXPECT_GE(ink.y, 20);
    EXPECT_GT(ink.height, size / 2);
    EXPECT_LE(ink.top(), 20 + measure("国", style()).height);
}

TEST(Texts, AnyFontNameShowsChinese)
{
    TestStage stage;
    const std::string broken = files::writableFolder() + "broken.ttf";
    files::write(broken, "no font at all");
    // A missing file, a file that holds no font and an empty name must all still show the
    // character at its full width.
    for (const std::string font :
        { "data/game_data/fonts/miniheiti.ttf", "Arial", "DejaVu Sans", "no/such.ttf", broken.c_str(), "" }) {
        const auto label = labelAt({ 20, 20 }, "国", { font, size, {} });
        stage.add(label);
        EXPECT_EQ(label->size().width, size) << font;
        EXPECT_GT(inkOf(stage).width, size / 2) << font;
        label->remove();
    }
}

TEST(Texts, StayWhenTheSharedGlyphsStartAnew)
{
    TestStage stage;
    stage.add(labelAt({ 20, 20 }, "国", style()));
    stage.step();
    const Pixels before = stage.picture();
    glyphs().clear();
    // Its lower order has it drawn first, so its glyphs are the first into the emptied sheets,
    // while at y 1000 it stays out of the picture.
    stage.add(labelAt({ 20, 1000 }, "other glyphs take the place of the first", style()), -1);
    stage.step();
    EXPECT_EQ(stage.picture().rgba, before.rgba);
}

TEST(Texts, ManyLargeGlyphsAreMadeOnce)
{
    TestStage stage;
    TextStyle large = style();
    large.size = 240; // sixteen fill a sheet
    std::string text;
    // Builds the UTF-8 of U+5000 to U+50C7, 200 different characters: 199 gives the bytes e5 83
    // 87. At sixteen a sheet they need 13 sheets.
    for (int i = 0; i < 200; ++i)
        text += { '\xe5', static_cast<char>(0x80 + i / 64), static_cast<char>(0x80 + i % 64) };
    const auto label = labelAt({}, text, large);
    glyphs().clear();
    // A frame without the label settles the count, so the difference taken below is that of the
    // label's sheets.
    stage.step();
    const int before = Texture::living();
    stage.add(label);
    stage.step();
    const int sheets = Texture::living() - before;
    const unsigned generation = glyphs().generation();
    EXPECT_GT(sheets, 8);
    stage.step();
    EXPECT_EQ(glyphs().generation(), generation);
    EXPECT_EQ(Texture::living() - before, sheets);
    // Without them there is room again.
    label->remove();
    stage.step();
    EXPECT_EQ(Texture::living() - before, 8);
}

TEST(Texts, PictureFontsDrawTheirSheet)
{
    TestStage stage;
    // A red "1" and a green "2", 2 x 2 pixels each.
    const std::string folder = files::writableFolder();
    Pixels sheet{ 4, 2, {} };
    for (const int column : { 0, 0, 1, 1, 0, 0, 1, 1 })
        for (const int part : { column == 0 ? 255 : 0, column == 1 ? 255 : 0, 0, 255 })
            sheet.rgba.push_back(static_cast<std::uint8_t>(part));
    writePng(folder + "digits.png", sheet);
    files::write(folder + "digits.fnt",
        "info face=\"x\" size=10\n"
        "common lineHeight=10 base=8 pages=1\n"
        "page id=0 file=\"digits.png\"\n"
        "char id=49 x=0 y=0 width=2 height=2 xoffset=1 yoffset=3 xadvance=5\n"
        "char id=50   x=2   y=0   width=2   height=2   xoffset=0   yoffset=0   xadvance=4\n");
    const auto label = make<PictureLabel>("1?2", folder + "digits.fnt");
    // The advances of 5 and 4 make 9; the question mark has no entry in the font and adds nothing.
    EXPECT_EQ(label->size(), (Size{ 9, 10 }));
    label->setAnchor({});
    label->setScale(10);
    stage.add(label);
    stage.step();
    // At scale 10 the "1" covers x 10 to 30 and, 3 below the top of a line of 10, y 50 to 70. The
    // "2" starts at 5, so it covers x 50 to 70 and y 80 to 100. The points are the two middles and
    // a spot just under the "1".
    EXPECT_EQ(stage.colorAt({ 20, 60 }), (std::array{ 255, 0, 0 }));
    EXPECT_EQ(stage.colorAt({ 60, 90 }), (std::array{ 0, 255, 0 }));
    EXPECT_EQ(stage.colorAt({ 20, 45 }), (std::array{ 0, 0, 0 }));
    label->setText("22");
    EXPECT_EQ(label->size().width, 8);

    stage.add(make<PictureLabel>("12", "no/such.fnt"));
    stage.step();
}

} // namespace engine

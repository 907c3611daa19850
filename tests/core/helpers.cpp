/*
 * Pins down small helpers for texts, colours, times, random numbers and files by giving them odd
 * input beside the plain. The tests need nothing from each other. The browser test changes PATH
 * for two calls and then waits on a stage until the script started by openUrl has written its
 * line.
 */
#include "engine/base/Files.h"
#include "engine/stage/TestStage.h"
#include "game/base/Argument.h"
#include "game/base/ColorText.h"
#include "game/base/Convert.h"
#include "game/base/Format.h"
#include "game/base/GameFiles.h"
#include "game/base/Platform.h"
#include "game/base/Random.h"
#include "game/base/TextCut.h"
#include "game/base/TimeText.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

using namespace Base;

using Pieces = std::vector<std::string>;

// What a text of the language table or of a data table promises and what it gets differ at times.
TEST(Format, FillsWhatFitsAndReadsNothingElse)
{
    EXPECT_EQ(format("第%d关 %s: %.2f (%u%%)", 7, "石像", 0.5, 99u), "第7关 石像: 0.50 (99%)");
    EXPECT_EQ(format("%02d:%02d", 5, 61), "05:61");
    // The argument knows its own type, so %s can print a number, and %d cuts 3.9 to 3.
    EXPECT_EQ(format("%s %d", 12, 3.9), "12 3");
    // A text does not fit %d, so the placeholder stays, but it still uses up its argument: %s gets
    // "b", not "text".
    EXPECT_EQ(format("%d %s", "text", "b"), "%d b");
    EXPECT_EQ(format("%s and %s", "one"), "one and %s");
    EXPECT_EQ(format("%n%p%999999999d%", 1, 2, 3), "%n%p%999999999d%");
    EXPECT_EQ(format("%", 1), "%");
    const char* const none = nullptr;
    EXPECT_EQ(format("<%s>", none), "<>");
    EXPECT_FALSE(Argument(none));
    // Shows that the result is not cut to a buffer of fixed size.
    const std::string longText(100000, 'x');
    EXPECT_EQ(format("%s!", longText), longText + "!");
}

TEST(Helpers, ColorMarkupIsTakenOut)
{
    // A tag with the colour 000000 is left in the text along with its end tag. So are a tag that
    // never closes and a stray $], while a tag without an end tag is still taken out.
    const std::pair<const char*, const char*> cases[] = {
        { "[$COLOR:FF0000$]a[$COLOR$]b", "ab" },
        { "x[$COLOR:FF0000$]a[$COLOR$]y[$COLOR:0000FF$]b[$COLOR$]z", "xaybz" },
        { "[$COLOR:000000$]a[$COLOR$]b", "[$COLOR:000000$]a[$COLOR$]b" },
        { "a[$COLOR:FF0000", "a[$COLOR:FF0000" },
        { "$]a[$COLOR:FF0000$]b", "$]ab" },
        { nullptr, "" },
    };
    for (const auto& [text, plain] : cases)
        EXPECT_EQ(colorTextToNormal(text), plain);
    EXPECT_EQ(stringToColor3B("FF0000"), (engine::Color{ 255, 0, 0 }));
    // Lower-case digits count as 0, and a text of the wrong length gives the default colour.
    EXPECT_EQ(stringToColor3B("ff0000"), (engine::Color{ 0, 0, 0 }));
    EXPECT_EQ(stringToColor3B("FF00"), engine::Color());
}

TEST(Helpers, TimesAreThoseOfChina)
{
    // In milliseconds. China is eight hours ahead of UTC, so 20:00 becomes 04:00 of the next day,
    // here in the next month too.
    const long long lateInJanuary = 1706731200000; // 31 January 2024, 20:00 UTC
    EXPECT_EQ(FormatTime(lateInJanuary, false), "02月01日 04:00");
    EXPECT_EQ(FormatTime(lateInJanuary, true), "2024年02月01日 04:00");
    // A begun minute counts in full: 61 seconds give 2 minutes, and 3599 give 60, written as an
    // hour.
    EXPECT_EQ(SecondsToHourMinute(61), "00:02");
    EXPECT_EQ(SecondsToHourMinute(3599), "01:00");
    EXPECT_EQ(SecondsToMinuteSecond(3661), "01:01:01");
}

TEST(Helpers, TextsAreCutAtSeparatorsAndBetweenCharacters)
{
    // The three cutters treat empty pieces differently: the global split keeps them, Base::split
    // reads them as 0, and FromStringToVector drops them.
    EXPECT_EQ(::split("a=b==c", "="), (Pieces{ "a", "b", "", "c" }));
    EXPECT_EQ(Base::split("1;;x;4", ";"), (std::vector<int>{ 1, 0, 0, 4 }));
    Pieces tokens;
    FromStringToVector(tokens, ",1,,2,", ",");
    EXPECT_EQ(tokens, (Pieces{ "1", "2" }));
    EXPECT_EQ(utf8_substr("英雄abc大师", 0, 5), "英雄abc");
    // Lengths count characters, not bytes. A length of -1 gives one character, and one past the
    // end stops there.
    EXPECT_EQ(utf8_substr("英雄", 0, -1), "英");
    EXPECT_EQ(utf8_substr("英雄", 1, 9), "雄");
    EXPECT_EQ(utf8_parse("a\xE8\x8B"), (Pieces{ "a", "\xE8\x8B" })); // cut in the middle of a character
}

// A script takes the place of the browser.
TEST(Helpers, OnlyWebPagesOpenInTheBrowser)
{
    const std::string folder = testing::TempDir() + "browser/", opened = folder + "opened";
    std::filesystem::create_directory(folder);
    engine::files::write(folder + "xdg-open", "#!/bin/sh\necho \"$1\" >>" + opened);
    std::filesystem::permissions(folder + "xdg-open", std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    // The folder goes in front of the old PATH, so the script is found before a real xdg-open.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    openUrl("file:///etc/passwd");
    openUrl("https://example.org/?a=1&b='2'");
    setenv("PATH", path.c_str(), 1);
    engine::TestStage stage;
    // The script runs on its own, so the line is complete only once its newline is there. That it
    // is the sole line shows that the file address started nothing, and the & and the quotes came
    // through unchanged.
    EXPECT_TRUE(stage.until([&] { return engine::files::read(opened).value_or("").ends_with('\n'); }));
    EXPECT_EQ(engine::files::read(opened), "https://example.org/?a=1&b='2'\n");
    std::filesystem::remove_all(folder);
}

TEST(Helpers, SmallConversions)
{
    EXPECT_STREQ(floatToPercentChar(0.999f), "99%");
    EXPECT_EQ(EngineStringToUInt32(engine::Text::of("4294967295").get()), 4294967295u);
    EXPECT_EQ(EngineStringToChar(nullptr), nullptr);
    EXPECT_TRUE(isValidSpriteFile("a.sprite"));
    EXPECT_FALSE(isValidSpriteFile(".sprite"));
    for (int i = 0; i < 100; ++i) {
        EXPECT_EQ(randNumBetween(3, 3), 3);
        // 1 and 2 divided by 3 give 0, but 3 gives 1, so this fails as soon as the upper bound is
        // returned. With equal bounds the number is the bound itself.
        EXPECT_EQ(randNumBetween(1, 3) / 3, 0);
    }
}

/*
 * Checks widgets and the helpers that animate or fill them, on a small page built in code. The
 * fixture lays out labels, a bar and images, puts the page on a test stage, and the tests then let
 * stage time run and read back what the controls show. Rolling numbers and rising experience are
 * watched while time passes, icons and stars are loaded repeatedly into one control, and the
 * texture watcher is switched on and off. The last test needs no page and checks only how numbers
 * are shortened.
 */
#include "engine/stage/Scenes.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/ItemIcon.h"
#include "game/GameLogic/motion/ExpProgressManager.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/TextureWatcherEx.h"
#include "tests/screens/PlayedLayer.h"

#include <gtest/gtest.h>

namespace {

// The numbers differ across all control types, since layout and lookups share one page. The type
// in each id ties it to the matching getter, so a label id fits getLabelById.
constexpr UI::Id<UI::KsLabelControll> Number{ 1 }, Level{ 4 };
constexpr UI::Id<UI::KsMultiLabel> Other{ 2 };
constexpr UI::Id<UI::KsProgressTimer> Bar{ 3 };
constexpr UI::Id<UI::KsImageControll> Icon{ 5 }, Star{ 6 };

// A level needs 100.
class HundredALevel : public DB::IExp {
public:
    // The total follows from level and rest: level 4 with 20 is 4 * 100 + 20 = 420.
    HundredALevel(unsigned short level, unsigned exp) { setExp(level, exp); }
    std::unique_ptr<IExp> clone() const override { return std::make_unique<HundredALevel>(*this); }
    void setTotalExp(unsigned long long) override { }
    unsigned long long getTotalExp() const override { return level_ * 100ull + levelExp_; }
    unsigned long long getMaxLevelExp() const override { return 100; }
    unsigned long long addExp(unsigned) override { return 0; }
};

struct Widgets : testing::Test {
    // Declared before the page, so the stage exists when the page is made and is still there when
    // the page's reference is released.
    engine::TestStage stage;
    engine::RefPtr<PlayedLayer<UI::UILayerBase>> page = engine::make<PlayedLayer<UI::UILayerBase>>();

    Widgets()
    {
        Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts");
        Layout layout;
        layout.add<LabelData>(ControlType::Label, Number, { 20, 20, 200, 40 });
        layout.add<MultiLabelData>(ControlType::MultiLabel, Other, { 20, 80, 200, 40 });
        auto& bar = layout.add<ProgressTimerData>(ControlType::ProgressTimer, Bar, { 20, 140, 200, 20 });
        bar.spriteIndex = bar.animationClip = 0;
        layout.add<LabelData>(ControlType::Label, Level, { 20, 180, 200, 40 });
        layout.add<ImageData>(ControlType::Image, Icon, { 100, 400, 100, 100 });
        auto& star = layout.add<ImageData>(ControlType::Image, Star, { 200, 600, 40, 40 });
        star.spriteIndex = star.animationClip = 0;
        page->initLayer("Played", nullptr, layout.layer);
        stage.add(page);
    }

    std::string textOf(UI::Id<UI::KsLabelControll> id) { return page->getLabelById(id)->getContent(); }
    // Its children with their tags, but for those that a picture consists of.
    std::vector<int> parts(const engine::Node& icon)
    {
        std::vector<int> tags;
        for (const auto& child : icon.children())
            if (child->tag() != engine::Node::noTag)
                tags.push_back(child->tag());
        // Sorted, so that the expected lists don't depend on the order in which the children were
        // added.
        std::sort(tags.begin(), tags.end());
        return tags;
    }
};

TEST_F(Widgets, NumbersRollToTheirEnd)
{
    UI::NumberUpdateManager numbers;
    int ended = 0;
    numbers.addNumberConfig({ 1, 2, "%d", page->getLabelById(Number) });
    // The second entry for the same label wins: the expected texts below come from 100 to -100,
    // and nothing of 1 to 2 appears.
    numbers.addNumberConfig({ 100, -100, "+%d", page->getLabelById(Number) });
    numbers.addNumberConfig({ 5, 0, "%d", page->getMultiLabelById(Other) });
    // A roll of no length is refused and its callback stays silent, yet the entries remain for the
    // start that follows.
    EXPECT_FALSE(numbers.startUpdate(0, [&] { ++ended; }));
    EXPECT_TRUE(numbers.startUpdate(1, [&] { ++ended; }));
    stage.step(); // the clock starts
    stage.step(0.25f);
    // A quarter of the way from 100 to -100: 100 - 200 * 0.25 = 50. The plus belongs to the
    // format, which is why the end reads "+-100".
    EXPECT_EQ(textOf(Number), "+50");
    stage.step(0.25f);
    EXPECT_EQ(textOf(Number), "+0");
    stage.step(0.5f);
    // Goes half a second past the end, to show that the value stays put and the callback doesn't
    // come twice.
    stage.step(0.5f);
    EXPECT_EQ(textOf(Number), "+-100");
    // A number that ends at 0 leaves its label hidden.
    EXPECT_FALSE(page->getMultiLabelById(Other)->visible());
    EXPECT_EQ(ended, 1);

    // The label may go while its number rolls.
    numbers.addNumberConfig({ 1, 2, "%d", page->getLabelById(Number) });
    numbers.startUpdate(1);
    page->getLabelById(Number)->remove();
    // Runs beyond the full second, so that the updates and the end of the roll both happen without
    // the label.
    stage.pass(1.5f);
}

TEST_F(Widgets, ExperienceRisesLevelByLevel)
{
    struct Case {
        HundredALevel from, to;
        float seconds;
        std::string events;
    };
    // The times fit one second a level, held between 1.5 and 6: 0.3 levels take 1.5, 3.2 levels
    // take 3.2 and 14 levels take 6. In the long case the levels are bundled into six rounds, four
    // of two levels and two of three (1, 3, 5, 7, 9, 12, 15). The last case fills the bar without
    // reaching a new level, so "full" comes without "level".
    const Case cases[] = {
        { { 3, 50 }, { 3, 80 }, 1.5f, "end 3" },
        { { 1, 0 }, { 4, 20 }, 3.2f, "full 1, level 2, full 2, level 3, full 3, level 4, end 4" },
        { { 1, 0 }, { 15, 0 }, 6,
            "full 1, level 3, full 3, level 5, full 5, level 7, full 7, level 9, full 9, level 12, full 12, "
            "level 15, end 15" },
        { { 2, 0 }, { 2, 100 }, 1.5f, "full 2, end 2" },
    };
    for (const Case& played : cases) {
        std::string events;
        const auto note = [&](const char* what) {
            // The name is copied because the parameter is gone when the callback runs; the text is
            // shared by reference. The level label is read at the moment of the call, so "full 1,
            // level 2" also proves that the label changes between the two.
            return [&, what] { events += (events.empty() ? "" : ", ") + (what + (" " + textOf(Level))); };
        };
        // Made after the text its callbacks write to, and therefore destroyed before it.
        ExpProgressManager exp;
        exp.setExpProgressConfig(page->getProgressTimerById(Bar),
            { .level = page->getLabelById(Level),
                .filled = note("full"),
                .newLevel = note("level"),
                .ended = note("end") });
        EXPECT_FLOAT_EQ(exp.runNewExpAction(played.from, played.to), played.seconds);
        stage.pass(played.seconds / 2);
        // Halfway through something must still be missing, otherwise the events would have come
        // all at once.
        EXPECT_NE(events, played.events);
        stage.pass(played.seconds / 2 + 0.5f);
        EXPECT_EQ(events, played.events);
        EXPECT_FLOAT_EQ(page->getProgressTimerById(Bar)->getPercentage(), played.to.getLevelExpPercentage());
    }
}

// Rows of a list are filled again with something else.
TEST_F(Widgets, AnIconShowsNothingOfWhatItShowedBefore)
{
    UI::KsImageControll* icon = page->getImageById(Icon);
    DB::CardInfoBase reborn(1000001, 12, 3);
    reborn.changes = 2;
    CardIcon::loadCardIconSGC(reborn, icon, 1);
    EXPECT_EQ(parts(*icon), (std::vector<int>{ 951, 952, 953, 957, 961, 962 }));
    CardIcon::loadCardIcon(DB::CardInfoBase(1000001, 12, 3), icon, 1);
    // 952, 957 and 961 of the reborn card have gone and 956 is new, though the control is the
    // same.
    EXPECT_EQ(parts(*icon), (std::vector<int>{ 951, 953, 956, 962 }));
    ItemIcon::loadItemIcon(icon, { ItemIcon::Equip, 3111011 }, 1);
    EXPECT_EQ(parts(*icon), (std::vector<int>{ 911, 990, 991 }));
    ItemIcon::loadItemIcon(icon, { 99, 1 }, 1);
    ItemIcon::loadItemIcon(icon, { ItemIcon::Item, 1 }, 1);
    EXPECT_EQ(parts(*icon), std::vector<int>{ 959 });
    // This card leaves the icon without tagged children, so even the 959 of the item before is
    // cleared away.
    ItemIcon::loadItemIcon(icon, { ItemIcon::Card, 12345 }, 1);
    EXPECT_EQ(parts(*icon), std::vector<int>());

    CardIcon::Stars stars{};
    UI::KsImageControll* first = page->getImageById(Star);
    CardIcon::loadStarLevel(3, first, true, &stars);
    // Stops the test here if the third star is missing, since the next line dereferences it.
    ASSERT_TRUE(stars[2]);
    EXPECT_EQ(stars[2]->position(), first->position() + engine::Point(30, 0));
    CardIcon::loadStarLevel(1, first, true, &stars);
    EXPECT_TRUE(stars[0]);
    // The same array is passed again, so the entry left from three stars must be emptied.
    EXPECT_FALSE(stars[2]);
}

TEST_F(Widgets, TheTextureWatcherCanBeSwitchedOff)
{
    const auto nodes = [this] {
        // Lets some frames go by before counting, so that the switch has had time to add or remove
        // its node.
        stage.pass(0.1f);
        return engine::scenes().running()->children().size();
    };
    const std::size_t before = nodes();
    TextureWatcherEx::setDisplayWatcher(true);
    EXPECT_EQ(nodes(), before + 1);
    TextureWatcherEx::setDisplayWatcher(false);
    EXPECT_EQ(nodes(), before);
}

TEST(Numbers, AreShortInNarrowPlaces)
{
    // The sign plays no part in choosing the unit: 万 starts at 10000 and 亿 at 100000000. It is
    // chosen before rounding, so 99999999 is 9999.9999万 and reads "10000.0万" instead of moving up
    // to 亿.
    const std::pair<long long, const char*> cases[] = { { -9999, "-9999" }, { 10000, "1.0万" },
        { 123456, "12.3万" }, { 99999999, "10000.0万" }, { 100000000, "1.0亿" }, { -250000000, "-2.5亿" } };
    for (const auto& [number, shown] : cases)
        EXPECT_EQ(base::numberSpecialShow(number), shown);
}

} // namespace

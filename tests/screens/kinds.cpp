/*
 * Tries the controls of the user interface one by one on a bare stage, without the game's own
 * pages. kinds() describes a layout in records, the fixture turns it into a page, and the tests
 * touch, type or let frames pass. What the page heard comes back from take() as a line of text,
 * such as "click 7", which holds the events since the call before; a test therefore empties it
 * before the part that counts. Other controls are made singly from a record and added to the page
 * or stage.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "game/Kestrin/Game/ControlKind.h"
#include "game/Kestrin/Game/KSTemplate.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/HtmlTTF.h"
#include "game/UIManager/KsCutScreenControl.h"
#include "game/UIManager/KsProgressControl.h"
#include "game/UIManager/ListViewEx.h"
#include "tests/screens/PlayedLayer.h"

#include <SDL_events.h>
#include <climits>
#include <gtest/gtest.h>
#include <set>

namespace {

constexpr UI::Id<UI::KsTabList> Tabs{ 1 };
// These numbers must follow each other, as kinds() works out the places from the distance to the
// first; the same holds for the boxes to write in. The numbers also turn up in the expected
// events.
constexpr UI::Id<UI::KsCheckButton> First{ 2 }, Second{ 3 }, Closed{ 4 };
constexpr UI::Id<UI::KsControllBase> PageOfSecond{ 5 };
constexpr UI::Id<UI::KsContainerControl> Group{ 6 };
constexpr UI::Id<UI::KsButtonControll> Left{ 7 }, Right{ 8 };
constexpr UI::Id<UI::KsSliderControl> Slider{ 9 };
constexpr UI::Id<UI::KsScrollControll> Bar{ 10 };
constexpr UI::Id<UI::KsEditBoxControll> Name{ 11 }, ClosedBox{ 12 }, HiddenBox{ 13 }, LastBox{ 14 };

Layout kinds()
{
    Layout layout;
    auto& group = layout.add<ContainerData>(ControlType::Container, Group, { 20, 20, 400, 80 });
    group.takesTouches = true;
    layout.add<ButtonData>(ControlType::Button, Left, { 20, 20, 100, 80 }, &group);
    layout.add<ButtonData>(ControlType::Button, Right, { 140, 20, 100, 80 }, &group);

    auto& tabs = layout.add<TabListData>(ControlType::TabList, Tabs, { 20, 120, 400, 60 });
    for (const auto id : { First, Second, Closed }) {
        // The tabs stand 120 points apart and are 100 wide: the third one, with a distance of 2,
        // starts at 20 + 240 = 260.
        const engine::Rect box{ 20 + 120.0f * static_cast<float>(id - First), 120, 100, 60 };
        auto& tab = layout.add<CheckButtonData>(ControlType::CheckButton, id, box, &tabs);
        // A child of the second tab, so it is shown when that tab is open. The test of touches
        // checks this.
        if (id == Second)
            layout.add<DummyData>(ControlType::Dummy, PageOfSecond, { 20, 200, 400, 100 }, &tab).tag = 1;
    }

    // The track of 220 points less the thumb of 20 leaves 200 points for ten steps, so a step
    // takes 20 points.
    auto& slider = layout.add<SliderData>(ControlType::Slider, Slider, { 20, 320, 220, 40 });
    slider.maximum = 10;
    slider.thumbWidth = slider.thumbHeight = 20;
    slider.spriteIndex = slider.thumbClip = 0;
    auto& bar = layout.add<ScrollData>(ControlType::Scroll, Bar, { 600, 100, 20, 200 });
    bar.last = 9;
    bar.extent = 5;
    bar.spriteIndex = bar.thumbClip = 0;
    for (const auto id : { Name, ClosedBox, HiddenBox, LastBox }) {
        const engine::Rect place{ 20, 400 + 60.0f * static_cast<float>(id - Name), 300, 50 };
        auto& box = layout.add<EditBoxData>(ControlType::EditBox, id, place);
        box.backgroundSprite = box.backgroundClip = 0;
        // Two characters are all a box takes; a test types a third to see it dropped.
        box.maxLength = 2;
        box.enabled = id != ClosedBox;
        box.visible = id != HiddenBox;
    }
    return layout;
}

class Page : public PlayedLayer<UI::UILayerBase> { };

struct Kinds : testing::Test {
    engine::TestStage stage;
    engine::RefPtr<Page> page = engine::make<Page>();

    Kinds()
    {
        // Comes before the page is made, since the records refer to sprites by their index. Later
        // tests get the same templates from sharedTemplate() without naming the file.
        Kestrin::KSTemplate::sharedTemplateWithGtsFile("game_data/gui_iphone.gts");
        page->initLayer("Played", nullptr, kinds().layer);
        stage.add(page);
        stage.step();
    }

    // The middle of a control, moved by x and y, as a point on the stage. Tests can thus speak of
    // a place on a control without repeating the layout.
    engine::Point at(UI::ControlId id, float x = 0, float y = 0)
    {
        return middleOf(*page->getControllById(id)) + engine::Point{ x, y };
    }
};

TEST_F(Kinds, TouchesBecomeEventsOfTheLayer)
{
    EXPECT_EQ(page->take(), "tab 1"); // the first one opens with the page
    page->enableCtrlById(Closed, false);

    struct Case {
        std::vector<engine::Point> finger;
        std::string events;
    };
    // The cases run in order on one page and build on each other. A finger that strays 8 points
    // and returns is no click, nor is one that ends on another button. The open tab gives no
    // second event. The slider moves from -100 to -40, so 60 points make 3 steps, and far to the
    // right it stops at 10. There the thumb stays, so the next press at the left end misses it and
    // nothing slides.
    const Case cases[] = {
        { { at(Left) }, "click 7" },
        { { at(Left), at(Left, 8), at(Left) }, "" },
        { { at(Left), at(Right) }, "" },
        { { at(Second) }, "tab 1 1" },
        { { at(Second) }, "" },
        { { at(Closed) }, "" },
        { { at(First), at(Second) }, "" },
        // The thumb starts at the left end of 200 points.
        { { at(Slider, -100), at(Slider, -40), at(Slider, 900) }, "slid 9 3, slid 9 10" },
        { { at(Slider, -100), at(Slider, 0) }, "" },
        { { at(Bar, 0, 80), at(Bar, 0, 40) }, "scrolled 10 2" },
    };
    for (const Case& played : cases) {
        stage.press(played.finger.front());
        for (const engine::Point point : played.finger)
            stage.moveTo(point);
        stage.lift();
        stage.step();
        EXPECT_EQ(page->take(), played.events);
    }
    EXPECT_TRUE(page->getControllById(PageOfSecond)->getCtrlIsVisibleEx());
    EXPECT_FALSE(page->getCheckButtonById(First)->getCheckState());

    // A range of a single value leaves nothing to choose, so the drag must give no event. The
    // take() in between drops whatever the change of range itself has reported.
    page->getSliderControlById(Slider)->setSliderRange(5, 5);
    page->take();
    stage.drag(at(Slider, -100), at(Slider));
    EXPECT_EQ(page->take(), "");
}

TEST_F(Kinds, ABoxIsEmptyWhenThePlayerStartsToWrite)
{
    page->take();
    page->setLabelString(Name, std::string("old"));
    stage.tap(at(Name));
    stage.type("关羽x");
    stage.returnKey();
    // The old text is gone when writing starts, so the first event holds one character. The x
    // would be the third and is neither reported nor kept.
    EXPECT_EQ(page->take(), "edit 11, 关 11, 关羽 11, return 11, edited 11");
    EXPECT_EQ(page->getEditBoxById(Name)->getContent(), "关羽");
}

TEST_F(Kinds, TheTabKeyGoesOnToTheNextBox)
{
    page->take();
    stage.tap(at(Name));
    for (const char* text : { "a", "b", "c" }) {
        stage.type(text);
        SDL_Event tab{};
        // The key goes through SDL's own queue and is read in the next step, the way a real key
        // would be.
        tab.type = SDL_KEYDOWN;
        tab.key.keysym.sym = SDLK_TAB;
        SDL_PushEvent(&tab);
        stage.step();
    }
    // The first Tab passes over the disabled and the hidden box to the last one. After it no box
    // follows, so the second Tab changes nothing and the c is added to the b.
    EXPECT_EQ(page->take(), "edit 11, a 11, edited 11, edit 14, b 14, bc 14"); // the last one keeps it
}

TEST_F(Kinds, TextsRunOneAfterTheOther)
{
    const auto record = std::make_shared<ScrollTextData>();
    record->width = 100;
    const auto ticker = UI::UIManager::generateControl(page.get(), record, {});
    ASSERT_TRUE(ticker);
    page->add(ticker);
    auto& news = dynamic_cast<UI::KsScrollText&>(*ticker);
    // An empty text is not taken up; a queue with nothing to show would otherwise have to end by
    // itself.
    EXPECT_FALSE(news.continueScroll("", {}));
    for (const char* text : { "one", "[$COLOR:FF0000$]two[$COLOR$]" })
        EXPECT_TRUE(news.continueScroll(text, {}));
    int frames = 0;
    // The ticker hides when its last text has run out. The limit of 1000 frames keeps a ticker
    // that never ends from holding up the test, and the lower limit of 30 shows that it did not
    // vanish at once.
    while (news.visible() && ++frames < 1000)
        stage.step();
    EXPECT_LT(frames, 1000);
    EXPECT_GT(frames, 30);
}

TEST_F(Kinds, AnEffectIsShownWholeWheneverItStarts)
{
    const auto* effects = Kestrin::KSTemplate::sharedTemplate()->templateItemWithName("KSAnimation");
    const auto record = std::make_shared<AnimationData>();
    // Searches the templates for the effect by the end of its path, leaving its index in the
    // record. It relies on the effect being there, as nothing else stops the loop.
    for (record->spriteIndex = 0; !effects->getSpritePath(record->spriteIndex)->ends_with("Biaozhi.sprite");)
        ++record->spriteIndex;
    record->animationClip = 1;
    std::set<int> lengths;
    // The control has already been on the page for this many frames when the effect starts. If it
    // began from wherever the clip stood by then, the three lengths would differ; the set must
    // hold just one.
    for (const int before : { 0, 4, 13 }) {
        const auto control = UI::UIManager::generateControl(page.get(), record, {});
        page->add(control);
        for (int frame = 0; frame < before; ++frame)
            stage.step();
        bool ended = false;
        dynamic_cast<UI::KsAnimationControll&>(*control).startAnimation([&] { ended = true; });
        int length = 0;
        for (; !ended && length < 1000; ++length)
            stage.step();
        lengths.insert(length);
    }
    EXPECT_EQ(lengths.size(), 1u);
    EXPECT_GT(*lengths.begin(), 13);
}

// Whatever a layout or a table says, a control is made or dropped, and can be used.
TEST_F(Kinds, OddRecordsDoNoHarm)
{
    // Marks cut off in the middle, without a value or with too few digits, pictures without a
    // name, and at the end a character of three bytes of which the last is missing.
    const char* const texts[] = { "", "x", "[", "[$COLOR:", "[$COLOR:ff$]", "[$COLOR:0$]a[$COLOR$]", "a\\n\n",
        "[color:", "[color:]", "[color:#FF00]a[color]", "[font:0000]a", "[font:]", "[fade:1]a",
        "[fade:1,2,0]a", "[image:]", "[image:index:1]", "[image:../../etc/passwd,index:00][image]", "[n][n]",
        "é😀\xe4\xbd" };
    for (const int odd : { -1, 0, 1, SHRT_MAX, SHRT_MIN })
        for (int type = 0; type <= ControlType::ScrollView + 1; ++type) {
            const ControlKind& kind = ControlKind::of(type);
            std::shared_ptr<ControllData> record = kind.make();
            // The size has no sign: -1 becomes 65535 and the smallest short 32768. The value 1
            // stands for an ordinary size of 100, so that odd values are also tried on a control
            // that can be seen and tapped.
            record->width = record->height = static_cast<unsigned short>(odd == 1 ? 100 : odd);
            record->spriteIndex = record->animationClip = static_cast<short>(odd);
            for (const ControlValue& value : kind.values)
                value.set(*record, odd);
            const auto control = UI::UIManager::generateControl(page.get(), record, {});
            // No control is a fair result for an odd record; one that is made has to bear
            // everything below.
            if (!control)
                continue;
            page->add(control);
            control->install();
            for (const char* text : texts)
                control->setString(text);
            control->setCtrlIsEnable(!control->getCtrlIsEnable());
            stage.tap({ 5, 5 });
            control->unInstall();
            control->remove();
        }
}

// Screens make these two; in a layout they show nothing.
TEST_F(Kinds, ABarFillsAndAPanelSlidesOut)
{
    // Checks that the general way of making controls yields nothing for this kind, then sets the
    // given control up from the same record by hand and puts it on the page.
    const auto place = [&](auto control, int type) {
        std::shared_ptr<ControllData> record = ControlKind::of(type).make();
        record->width = record->height = 100;
        EXPECT_FALSE(UI::UIManager::generateControl(page.get(), record, {}));
        EXPECT_TRUE(control->initControll(page.get(), record, {}));
        page->add(control);
        return control;
    };
    const auto bar = place(engine::make<UI::KsProgressControl>(), ControlType::Progress);
    int steps = 0;
    // The bar fills over half a second and calls back on the way, so the second that passes is
    // more than enough. More than one call shows that it did not jump to 70.
    bar->setProgressValue(70, 0.5f, [&] { ++steps; });
    stage.pass(1);
    EXPECT_EQ(bar->getProgressValue(), 70);
    EXPECT_GT(steps, 1);

    const auto panel = place(engine::make<UI::KsCutScreenControl>(), ControlType::CutScreen);
    const auto inside = engine::make<engine::Node>();
    panel->add(inside);
    const engine::Point before = inside->toStage({});
    panel->showCutScreen(false, true);
    stage.pass(1);
    // What lies inside the panel moves along with it, by the panel's own height of 100.
    EXPECT_EQ(inside->toStage({}), before + engine::Point(0, -100));
}

TEST_F(Kinds, ABarFillsFromTheSideThatItsRecordNames)
{
    const auto record = std::make_shared<ProgressData>();
    record->width = record->height = 100;
    // Half full, so with a box of 100 a point 40 from the middle is covered on the side where the
    // filling starts and bare on the opposite one.
    record->value = 50;
    record->visible = true;
    // From the left, the right, the bottom and the top.
    for (const engine::Point side : { engine::Point(-40, 0), { 40, 0 }, { 0, -40 }, { 0, 40 } }) {
        const auto bar = engine::make<UI::KsProgressControl>();
        bar->initControll(page.get(), record, {});
        const engine::Rect box = bar->touchRect();
        // The bar has no picture of its own here. A red sheet of its size is put inside, and the
        // red part of a pixel tells whether the bar shows it at that place.
        const auto paint = engine::make<engine::ColorLayer>(engine::Color{ 250, 0, 0 }, 255, box.size());
        paint->setPosition(box.origin());
        bar->add(paint);
        stage.add(bar);
        stage.step();
        EXPECT_EQ(stage.colorAt(middleOf(*bar) + side)[0], 250) << record->direction;
        EXPECT_EQ(stage.colorAt(middleOf(*bar) - side)[0], 0) << record->direction;
        // Taken away so that the next bar is looked at alone. The direction then goes up by one,
        // in step with the list of sides.
        bar->remove();
        ++record->direction;
    }
}

TEST_F(Kinds, MarkupLabelsReadWhatTheyCan)
{
    const auto label = engine::make<MultiLabel>();
    label->setFontSize(24);
    label->setRectSize({ 200, 40 });
    page->add(label);
    // The expected text lists each part with its red, green and blue. A mark that is not closed is
    // shown as it stands. At size 24 eight of the Chinese characters take 192 of the 200 points; a
    // ninth would need 216 and starts a new part.
    const struct {
        const char *text, *shown;
    } cases[] = {
        { "a[color:#FF8000]b[color]c", "a 255 255 255, b 255 128 0, c 255 255 255" },
        { "[color:#00FF00][font:0030]x[font]", "x 0 255 0" },
        { "[color:#0000FF]to the end", "to the end 0 0 255" },
        { "[color:#FF0000", "[color:#FF0000 255 255 255" },
        { "一二三四五六七八九", "一二三四五六七八 255 255 255, 九 255 255 255" },
        { "一二三四五六七八.\u00a0九", "一二三四五六七八. 255 255 255, 九 255 255 255" },
        { "关羽[n]é😀", "关羽 255 255 255, é😀 255 255 255" },
    };
    for (const auto& [text, shown] : cases) {
        label->setString(text);
        std::string found;
        for (const auto& child : label->children().front()->children()) {
            const auto& part = dynamic_cast<const engine::Label&>(*child);
            const engine::Color color = child->tint().color();
            found += (found.empty() ? "" : ", ") + part.text();
            for (const int value : { color.r, color.g, color.b })
                found += " " + std::to_string(value);
        }
        EXPECT_EQ(found, shown);
    }
}

TEST_F(Kinds, LinksAndRowsAreTapped)
{
    std::string tapped;
    const auto html = engine::make<UI::HtmlTTF>(
        "<p>one</p><p>two <a href='shop' size='40'>three</a><br><b>four", engine::Size{ 400, 100 });
    html->setDelegate([&](const std::string& target) { tapped += target; });
    stage.add(html, 1);
    stage.step();
    // The taps fall before the link, on it and far behind it. The target is added up, so a second
    // hit would show as "shopshop".
    for (const float x : { 10.0f, 60.0f, 390.0f })
        stage.tap({ x, 70 });
    EXPECT_EQ(tapped, "shop");

    struct Rows : engine::Object, ListViewListener {
        int numberOfCells(ListViewEx&) override { return 9; }
        engine::RefPtr<ListViewCellEx> cellForRow(ListViewEx&, int) override
        {
            return engine::make<ListViewCellEx>(engine::Color(), 255, engine::Size{ 100, 50 });
        }
        void didClickCellAtRow(ListViewEx&, int row) override { clicked = row; }
        // Begins with -1 so that a tap nobody heard is not mistaken for one on row 0.
        int clicked = -1;
    };
    const auto rows = engine::make<Rows>();
    const auto list = engine::make<ListViewEx>(engine::Size{ 100, 200 }, *rows);
    stage.add(list, 2);
    list->reloadCells();
    stage.step();
    // Heights count from the bottom: 75 is 125 below the top of the list of 200, and with rows of
    // 50 that lies in row 2.
    stage.tap({ 50, 75 });
    EXPECT_EQ(rows->clicked, 2);
}

} // namespace

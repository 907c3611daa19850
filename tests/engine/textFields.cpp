/*
 * Taps, types and pastes into text fields and edit boxes and compares the calls their listener
 * gets, in order, with a list of strings. Writer listens to both kinds and keeps one common list.
 * Key and composition events go through SDL's queue and arrive with the next step of the stage.
 * The keyboard is shared by all fields and serves one at a time, so opening a field closes the one
 * before it.
 */
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/lists/ScrollView.h"
#include "engine/stage/Scenes.h"
#include "engine/stage/TestStage.h"
#include "engine/text/EditBox.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {

using testing::ElementsAre;

using Calls = std::vector<std::string>;

// Writes down what it hears.
class Writer : public Node, public EditBoxListener, public TextFieldListener {
public:
    void editBegan(EditBox&) override { calls.push_back("began"); }
    void editChanged(EditBox& box, const std::string& text) override
    {
        calls.push_back(text);
        // Changes the text from inside the call that reports it. The box must go on with the new
        // text and not write its own back over it.
        if (text == replaced)
            box.setText("new");
    }
    void editReturned(EditBox&) override { calls.push_back("returned"); }
    void editEnded(EditBox&) override { calls.push_back("ended"); }

    void fieldOpened(TextField&) override { calls.push_back("opened"); }
    void fieldClosed(TextField&) override { calls.push_back("closed"); }
    // Compares with the whole inserted piece. Typing inserts one character at a time, so a single
    // letter can be refused.
    bool refusesInsertion(TextField&, const std::string& text) override { return text == refused; }
    bool refusesDeletion(TextField&) override { return refusesDeletions; }
    void fieldChanged(TextField& field) override { calls.push_back(field.text()); }

    Calls calls;
    std::string refused = "none", replaced = "none";
    bool refusesDeletions = false;
};

class TextFields : public testing::Test {
protected:
    RefPtr<EditBox> boxAt(Point place)
    {
        const auto box = make<EditBox>(Size{ 200, 40 }, make<NineSlice>(Picture()));
        box->setPosition(place);
        box->setListener(writer.get());
        stage.add(box);
        return box;
    }

    void paste(const std::string& text)
    {
        SDL_SetClipboardText(text.c_str());
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_v;
        event.key.keysym.mod = KMOD_LCTRL;
        // SDL copies the event into its queue, so a local one will do; the step then delivers it.
        SDL_PushEvent(&event);
        stage.step();
    }

    TestStage stage;
    // Declared after the stage and so destroyed before it, when boxes that name it as their
    // listener may still be there.
    const RefPtr<Writer> writer = make<Writer>();
};

TEST_F(TextFields, ABoxTellsWhatThePlayerDoes)
{
    const auto box = boxAt({ 300, 300 });
    box->setText("set by code");
    stage.type("lost");
    stage.tap(*box);
    box->setText("");
    stage.type("张a");
    // A backspace takes a whole character, even one of several bytes. The third finds nothing left
    // and is not reported, and neither are the two texts set from code.
    stage.backspace();
    stage.backspace();
    stage.backspace();
    stage.returnKey();
    EXPECT_THAT(writer->calls, ElementsAre("began", "张", "张a", "张", "", "returned", "ended"));
    EXPECT_FALSE(keyboardOpen());
}

TEST_F(TextFields, ABoxTakesOnlyWhatItAllows)
{
    // A maximum of 0 means no limit, and others count characters, not bytes: 3 keep two Chinese
    // ones and a letter. A number loses its point, so -1.5 becomes -15. The phone number is
    // filtered to +493012 first and then cut to 5 characters.
    const struct {
        InputMode mode;
        int maximum;
        std::string pasted, text;
    } cases[] = {
        { InputMode::Any, 0, "张 a-1.5", "张 a-1.5" },
        { InputMode::Any, 3, "张飞a1", "张飞a" },
        { InputMode::SingleLine, 0, "one\ntwo", "one" },
        { InputMode::Number, 0, "张a-1.5", "-15" },
        { InputMode::Decimal, 0, "张a-1.5", "-1.5" },
        { InputMode::Phone, 5, "+49 (30) 12", "+4930" },
        { InputMode::Email, 0, "张 a@b.c", "a@b.c" },
    };
    const auto box = boxAt({ 300, 300 });
    stage.tap(*box);
    for (const auto& [mode, maximum, pasted, text] : cases) {
        box->setText("");
        box->setInputMode(mode);
        box->setMaximumLength(maximum);
        paste(pasted);
        EXPECT_EQ(box->text(), text);
    }
}

TEST_F(TextFields, TheKeyboardServesOneFieldAtATime)
{
    std::vector<bool> shown;
    setKeyboardWatcher([&](bool open) { shown.push_back(open); });
    const auto first = boxAt({ 300, 300 }), second = boxAt({ 300, 600 });
    stage.tap(*first);
    stage.tap(*second);
    stage.type("b");
    // Both boxes share one listener, so the sum of their texts shows that just one of them got the
    // letter.
    EXPECT_EQ(first->text() + second->text(), "b");
    stage.tap({ 300, 100 });
    EXPECT_THAT(writer->calls, ElementsAre("began", "ended", "began", "b", "ended"));
    // The change from one box to the other closes the keyboard and opens it again, which gives the
    // false and true in the middle.
    EXPECT_THAT(shown, ElementsAre(true, false, true, false));
    // The watcher refers to a local of this test, so it has to go before the test ends.
    setKeyboardWatcher(nullptr);

    first->setEnabled(false);
    stage.tap(*first);
    EXPECT_FALSE(keyboardOpen());
}

TEST_F(TextFields, PastedLinesAreNoReturnKey)
{
    const auto box = boxAt({ 300, 300 });
    stage.tap(*box);
    // Line breaks alone insert nothing and do not count as the return key, so the box stays open
    // and silent. In the next paste the leading breaks are skipped and the text ends at the break
    // after it.
    paste("\r\n\n");
    EXPECT_TRUE(box->isOpen());
    paste("\n\nname\n");
    EXPECT_EQ(box->text(), "name");
    EXPECT_THAT(writer->calls, ElementsAre("began", "name"));
}

TEST_F(TextFields, AListCanBeDraggedByABox)
{
    const auto list = make<ScrollView>(Size{ 640, 960 });
    list->setContentSize({ 640, 3000 });
    stage.add(list);
    const auto box = boxAt({ 300, 300 });
    list->add(box);
    stage.drag({ 300, 300 }, { 300, 330 });
    EXPECT_FALSE(keyboardOpen());
    // Puts the box back under the finger for the next attempt.
    list->setOffset({});
    // The finger is lifted where it was pressed, so comparing those two places would take this for
    // a tap. The way in between has to count.
    stage.press({ 300, 300 });
    for (const float y : { 340, 380, 340, 300 }) // there and back
        stage.moveTo({ 300, y });
    stage.lift();
    EXPECT_FALSE(keyboardOpen());
    list->setOffset({});
    stage.tap(*box);
    EXPECT_TRUE(keyboardOpen());
}

TEST_F(TextFields, AHiddenBoxTakesNothing)
{
    const auto popUp = make<Node>();
    const auto box = boxAt({ 300, 300 });
    stage.add(popUp);
    popUp->add(box);
    stage.tap(*box);
    popUp->setVisible(false);
    stage.type("x");
    EXPECT_EQ(box->text(), "");
    EXPECT_FALSE(keyboardOpen());

    popUp->setVisible(true);
    stage.tap(*box);
    popUp->setVisible(false);
    // Without any typing, a single frame is enough for the field to notice that it is hidden and
    // to close.
    stage.step();
    EXPECT_FALSE(keyboardOpen());
    popUp->setVisible(true);
    // The box was visible when the finger came down, so it has to look again when the finger
    // lifts.
    stage.press({ 300, 300 });
    popUp->setVisible(false);
    stage.lift();
    EXPECT_FALSE(keyboardOpen());
}

TEST_F(TextFields, TheTextMayChangeAndTheBoxMayGoInsideACall)
{
    const auto box = boxAt({ 300, 300 });
    writer->replaced = "ab";
    stage.tap(*box);
    stage.type("abc");
    EXPECT_EQ(box->text(), "newc");

    // The screen goes under the open field, and its listener with it.
    scenes().run(make<Node>());
    stage.step();
    EXPECT_FALSE(keyboardOpen());
    // The text set inside the call is not reported by itself; it shows up in the next change, as
    // "new" with the "c" added. The end is still told, although the whole scene has gone.
    EXPECT_THAT(writer->calls, ElementsAre("began", "a", "ab", "newc", "ended"));
    stage.type("x");
    EXPECT_EQ(box->text(), "newc");
}

TEST_F(TextFields, AListenerRefuses)
{
    const auto field = make<TextField>("name", TextStyle());
    auto listener = make<Writer>();
    field->setListener(listener.get());
    stage.add(field);
    field->open();
    // The return key asks the listener as an insertion of a line break. Refused, it leaves the
    // field open; once allowed, it closes it.
    listener->refused = "\n";
    stage.type("ab");
    stage.returnKey();
    EXPECT_TRUE(field->isOpen());
    listener->refused = "c";
    listener->refusesDeletions = true;
    stage.type("cd");
    stage.backspace();
    // Of "cd" the "c" is refused and the "d" taken, and the backspace is refused as well.
    EXPECT_EQ(field->text(), "abd");
    stage.returnKey();
    EXPECT_THAT(listener->calls, ElementsAre("opened", "a", "ab", "abd", "closed"));

    // The field must do without its listener from here on and still take text.
    listener.reset();
    field->open();
    stage.type("e");
    EXPECT_EQ(field->text(), "abde");
}

TEST_F(TextFields, ShowTheirPlaceholderCursorAndComposition)
{
    // Counts the lit pixels in one line through the middle of the node, from its left edge to the
    // right end of the stage. Pictures begin with the top row while the stage measures from below,
    // so the height is turned round.
    const auto inked = [&](const Node& node) {
        stage.step();
        const Pixels picture = stage.picture();
        int count = 0;
        const Rect area = node.bounds();
        for (int x = static_cast<int>(area.x); x < 640; ++x)
            count += picture.at(x, picture.height - static_cast<int>(area.centre().y))[0] > 0;
        return count;
    };
    const auto field = make<TextField>("", TextStyle());
    field->setAnchor({});
    field->setPosition({ 100, 100 });
    stage.add(field);
    EXPECT_EQ(inked(*field), 0);
    field->open();
    // With no text yet, the 2 pixels are the cursor. Half a second later it has blinked away.
    EXPECT_EQ(inked(*field), 2);
    stage.pass(0.5f);
    EXPECT_EQ(inked(*field), 0);
    field->close();

    field->setPlaceholder("名字");
    EXPECT_GT(inked(*field), 4);
    const float hinted = field->size().width;
    field->open();
    SDL_Event event{};
    event.type = SDL_TEXTEDITING;
    // copy() adds no final zero; it is there because the event was cleared to zeros.
    std::string("ming").copy(event.edit.text, sizeof event.edit.text);
    SDL_PushEvent(&event);
    stage.backspace(); // belongs to the system while a text is composed
    EXPECT_EQ(field->composition(), "ming");
    event.type = SDL_TEXTEDITING_EXT;
    // The long form carries a pointer that its receiver frees with SDL_free, so it needs a copy
    // made by SDL.
    event.editExt.text = SDL_strdup("ming zi");
    SDL_PushEvent(&event);
    stage.step();
    EXPECT_EQ(field->composition(), "ming zi");
    EXPECT_EQ(field->text(), "");
    // The composed text takes the place of the placeholder, so the width changes while the text
    // itself stays empty.
    EXPECT_NE(field->size().width, hinted);
    stage.type("名");
    EXPECT_EQ(field->text(), "名");
    EXPECT_EQ(field->composition(), "");
}

TEST_F(TextFields, PasswordsAreNeitherShownNorLogged)
{
    // Static, so that the listener can reach it without a capture.
    static Calls logged;
    setLogListener([](LogLevel, std::string_view line) { logged.emplace_back(line); });
    const auto box = boxAt({ 300, 300 }), stars = boxAt({ 300, 600 });
    box->setMasked(true);
    stage.tap(*box);
    stage.type("密码");
    // Closes the box, so that no cursor spoils the comparison with the other one.
    stage.returnKey();
    stars->setText("**");
    setLogListener(nullptr);
    EXPECT_THAT(logged, ElementsAre());
    // Returns the raw bytes of 200 pixels, 4 bytes each, from x = 200. That is the full width of a
    // box centred at 300.
    const auto row = [&](float y) {
        const Pixels picture = stage.picture();
        const auto* start = picture.at(200, picture.height - static_cast<int>(y));
        return Calls{ std::string(start, start + 200 * 4) };
    };
    stage.step();
    // Compares the 40 lines of both boxes. The masked one must look just like one that really
    // holds two stars, one for each character and not for each byte.
    for (float y = -20; y < 20; ++y)
        EXPECT_TRUE(row(300 + y) == row(600 + y)) << y;
}

} // namespace engine

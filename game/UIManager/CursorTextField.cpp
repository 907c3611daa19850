/*
 * A text field that takes only as much input as its limit and its box allow. Typed or pasted text
 * arrives in insertText(), which tries it character by character with fits() and passes the
 * accepted beginning to the base class. A tap on the field opens it for writing.
 */
#include "game/UIManager/CursorTextField.h"

#include "game/base/GameFiles.h"
#include "game/base/TextCut.h"

constexpr engine::Color ink{ 74, 44, 24 }, paleInk{ 160, 136, 104 };

static engine::TextStyle styleOf(engine::Size box, float fontSize)
{
    engine::TextStyle style;
    style.font = Base::getFontNameById(0);
    style.size = fontSize;
    style.box = box;
    return style;
}

CursorTextField::CursorTextField(const std::string& placeholder, engine::Size box, float fontSize)
    : TextField(placeholder, styleOf(box, fontSize))
{
    setAnchor({ 0, 1 });
    tint().setColor(ink);
    setPlaceholderColor(paleInk);
    // The touch goes on to the screen, which may scroll or close with it.
    engine::touches().listen(*this, *this, defaultPriority, false);
}

bool CursorTextField::fits(const std::string& text) const
{
    engine::TextStyle growing = style();
    // Without a height the measured text can grow past the box, and so the comparison below can
    // tell that it is too high.
    growing.box.height = 0;
    return static_cast<int>(Base::utf8_parse(text).size()) <= maximumLength_
        && engine::measure(text, growing).height <= style().box.height;
}

void CursorTextField::insertText(const std::string& text)
{
    // A lone line break goes to the base class without the test for room.
    if (text == "\n")
        return TextField::insertText(text);
    std::string taken;
    for (const std::string& character : Base::utf8_parse(text)) {
        // Stops at the first character that does not fit, so what is taken is an unbroken
        // beginning: with 198 of 200 characters used, a paste of 5 gives 2 if the box has room.
        if (!fits(this->text() + taken + character))
            break;
        taken += character;
    }
    if (!taken.empty())
        TextField::insertText(taken);
    else
        setComposition({});
}

void CursorTextField::touchEnded(const engine::Touch& touch)
{
    // touchBegan() accepts every touch, so whether the field was hit is decided here, where the
    // finger lifts.
    if (visibleOnStage() && covers(touch.now))
        open();
}

/*
 * Gives the text nodes and the keyboard bodies that keep some values but lay out nothing, draw
 * nothing and take no input. Labels and picture labels hold the text they are given, and labels
 * their style as well; a text field holds its text alone, and an edit box stores nothing. The
 * keyboard counts as closed throughout, so opening and closing have no effect and no listener is
 * called.
 */
#include "engine/text/EditBox.h"
#include "engine/text/PictureLabel.h"

namespace engine {

// Gives the same default size for every text and style, so no place should be derived from it.
Size measure(const std::string&, const TextStyle&)
{
    return {};
}
Label::Label(std::string text, TextStyle style)
    : text_(std::move(text))
    , style_(std::move(style))
{
}
void Label::setText(std::string text)
{
    text_ = std::move(text);
}
void Label::setStyle(TextStyle style)
{
    style_ = std::move(style);
}
// Changes one part of the style and leaves the rest, as setAlign() and setFontSize() do;
// setStyle() replaces all of it.
void Label::setBox(Size box)
{
    style_.box = box;
}
void Label::setAlign(Align horizontal, Align vertical)
{
    style_.horizontal = horizontal;
    style_.vertical = vertical;
}
void Label::setFontSize(float size)
{
    style_.size = size;
}
void Label::draw(Painter&) { }

PictureLabel::PictureLabel(std::string text, const std::string&)
    : text_(std::move(text))
{
}
void PictureLabel::setText(std::string text)
{
    text_ = std::move(text);
}
void PictureLabel::draw(Painter&) { }

// Null agrees with keyboardOpen() and TextField::isOpen(), which both answer false.
TextField* openField()
{
    return nullptr;
}
void closeKeyboard() { }
bool keyboardOpen()
{
    return false;
}
void setKeyboardWatcher(Callback<bool>) { }
bool keyboardTakes(const SDL_Event&)
{
    return false;
}

TextField::TextField(std::string, TextStyle) { }
void TextField::setListener(TextFieldListener*) { }
void TextField::setText(std::string text)
{
    text_ = std::move(text);
}
void TextField::setPlaceholder(std::string) { }
void TextField::setPlaceholderColor(Color) { }
void TextField::setMasked(bool) { }
const TextStyle& TextField::style() const
{
    // A reference is returned, so the style has to outlive the call. All fields share this one,
    // and setStyle() does not change it.
    static const TextStyle style;
    return style;
}
void TextField::setStyle(TextStyle) { }
void TextField::open() { }
void TextField::close() { }
bool TextField::isOpen() const
{
    return false;
}
void TextField::insertText(const std::string&) { }
void TextField::deleteBackward() { }
void TextField::setComposition(const std::string&) { }

EditBox::EditBox(Size, Picture) { }
void EditBox::setListener(EditBoxListener*) { }
// Empty even after setText(), which drops what it is given.
std::string EditBox::text() const
{
    return {};
}
void EditBox::setText(std::string) { }
void EditBox::setPlaceholder(std::string, Color) { }
void EditBox::setFontSize(float) { }
void EditBox::setFontColor(Color) { }
void EditBox::setMaximumLength(int) { }
void EditBox::setMasked(bool) { }
void EditBox::setInputMode(InputMode) { }
void EditBox::setEnabled(bool) { }
void EditBox::open() { }
void EditBox::close() { }
bool EditBox::touchBegan(const Touch&)
{
    return false;
}
void EditBox::touchEnded(const Touch&) { }

} // namespace engine

/*
 * Shows and edits one line of typed text while the keyboard serves the field. Whatever changes the
 * text, placeholder, composition, mask or style ends in layOut(), which refreshes both text blocks
 * and the node's size. open() and close() hand the keyboard over and run the blinking cursor;
 * insertText() and deleteBackward() ask the listener first, change the text, and then report it.
 * Since a listener may let go of the field, these four hold a reference to it until they are done.
 */
#include "engine/text/TextField.h"

#include "engine/draw/Window.h"
#include "engine/text/Font.h"
#include "engine/text/Utf8.h"

#include <SDL.h>

namespace engine {

static constexpr float blinkSeconds = 0.5f;

TextField::TextField(std::string placeholder, TextStyle style)
    : placeholder_(std::move(placeholder))
    , style_(std::move(style))
{
    setAnchor({ 0.5f, 0.5f });
    layOut();
}

// Only gives the keyboard back. close() would take a new reference to an object that is already
// going and would call the listener.
TextField::~TextField()
{
    if (isOpen())
        keyboardServes(nullptr);
}

void TextField::setText(std::string text)
{
    text_ = std::move(text);
    layOut();
}

void TextField::setPlaceholder(std::string placeholder)
{
    placeholder_ = std::move(placeholder);
    layOut();
}

void TextField::setMasked(bool masked)
{
    masked_ = masked;
    layOut();
}

void TextField::setStyle(TextStyle style)
{
    style_ = std::move(style);
    layOut();
}

void TextField::setComposition(std::string text)
{
    composition_ = std::move(text);
    layOut();
}

void TextField::layOut()
{
    const std::string shown = text_ + composition_;
    // The mask has one "*" for each character, not for each byte, so positions still match those
    // in the real text.
    typed_.set(masked_ ? std::string(utf8::length(shown), '*') : shown, style_);
    // One of the two blocks is empty at any time, so draw() can paint both without a choice.
    hint_.set(shown.empty() ? placeholder_ : "", style_);
    setSize((shown.empty() ? hint_ : typed_).layout().size);
    if (isOpen())
        placeOffers();
}

void TextField::placeOffers() const
{
    if (!hasWindow())
        return;
    const Point from = window().pixelOf(toStage(end()));
    const Point to =
        window().pixelOf(toStage(end() + Point{ 0, typed_.layout().font->lineHeight(style_.size) }));
    // Window pixels count down from the top, so the upper end of the line is the rectangle's y and
    // the height is the lower end minus the upper.
    const SDL_Rect line{ static_cast<int>(from.x), static_cast<int>(to.y), 1,
        static_cast<int>(from.y - to.y) };
    SDL_SetTextInputRect(&line);
}

void TextField::open()
{
    if (isOpen())
        return;
    // The field that is open now has to finish first, and its listener hears of it before this one
    // opens.
    closeKeyboard();
    // Whoever heard of that may have opened another field.
    if (keyboardOpen())
        return;
    const RefPtr<TextField> alive(this);
    keyboardServes(this);
    placeOffers();
    // Starts visible, so the cursor shows at once and not after the first half second.
    cursorShown_ = true;
    blinking_.start(blinkSeconds, [this](float) { cursorShown_ = !cursorShown_; });
    if (listener_)
        listener_->fieldOpened(*this);
}

void TextField::close()
{
    if (!isOpen())
        return;
    const RefPtr<TextField> alive(this);
    blinking_.stop();
    // Done while the field is still open; the composed part is dropped and not added to the text.
    setComposition({});
    // Comes before the listener's call, so isOpen() is already false in fieldClosed() and the
    // listener may open a field again.
    keyboardServes(nullptr);
    if (listener_)
        listener_->fieldClosed(*this);
}

void TextField::insertText(const std::string& text)
{
    const RefPtr<TextField> alive(this);
    // "ab\ncd" inserts "ab" and leaves the field open. "\n" gives an empty line, which stands for
    // the return key below, and so does an empty text.
    const std::string line = text.substr(0, text.find_first_of("\r\n"));
    const bool refused = listener_ && listener_->refusesInsertion(*this, line.empty() ? "\n" : line);
    // The composition goes even when the insertion is refused; otherwise it would stay on show
    // beside the text.
    setComposition({});
    if (refused)
        return;
    if (line.empty())
        return close();
    setText(text_ + line);
    if (listener_)
        listener_->fieldChanged(*this);
}

void TextField::deleteBackward()
{
    const RefPtr<TextField> alive(this);
    // With no text left the listener is not asked at all.
    if (text_.empty() || (listener_ && listener_->refusesDeletion(*this)))
        return;
    utf8::removeLast(text_);
    layOut();
    if (listener_)
        listener_->fieldChanged(*this);
}

bool TextField::covers(Point onStage) const
{
    return Rect({}, size()).contains(fromStage(onStage));
}

void TextField::onExit()
{
    // The field gives up the keyboard before the node leaves the stage.
    close();
    Node::onExit();
}

void TextField::draw(Painter& painter)
{
    const Color color = tint().displayedColor();
    const int opacity = tint().displayedOpacity();
    hint_.draw(painter, placeholderColor_, opacity);
    typed_.draw(painter, color, opacity);
    if (!isOpen())
        return;
    drawComposition(painter, color, opacity);
    if (cursorShown_)
        painter.fill(
            { end(), { cursorWidth, typed_.layout().font->lineHeight(style_.size) } }, color, opacity);
}

// Underlined, as everywhere.
void TextField::drawComposition(Painter& painter, Color color, int opacity) const
{
    const Layout& layout = typed_.layout();
    // The composition follows the text in the layout, so its first character has the index of the
    // text's length: after "abc" the underline starts at 3.
    const auto first = static_cast<std::size_t>(utf8::length(text_));
    for (std::size_t i = first; i < layout.characters.size(); ++i) {
        const auto& [code, pen] = layout.characters[i];
        painter.fill({ pen.x, pen.y - 2, layout.font->advance(code, layout.fontSize), 1 }, color, opacity);
    }
}

} // namespace engine

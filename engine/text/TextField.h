#pragma once

#include "engine/base/ListenerPtr.h"
#include "engine/draw/Node.h"
#include "engine/text/Keyboard.h"
#include "engine/text/TextBlock.h"

namespace engine {

class TextField;

class TextFieldListener {
public:
    virtual ~TextFieldListener() = default;
    virtual void fieldOpened(TextField&) { }
    virtual void fieldClosed(TextField&) { }
    // True refuses. The return key comes as "\n"; unless it is refused, it closes the field.
    virtual bool refusesInsertion(TextField&, const std::string&) { return false; }
    virtual bool refusesDeletion(TextField&) { return false; }
    // Only at changes by the player.
    virtual void fieldChanged(TextField&) { }
};

// A text that the player types, with a placeholder and a blinking cursor. Without the keyboard it is a label.
class TextField : public Node {
public:
    static constexpr float cursorWidth = 2;

    TextField(std::string placeholder, TextStyle style);
    ~TextField() override;

    // The listener may go before the field does.
    void setListener(TextFieldListener* listener) { listener_ = listener; }
    const std::string& text() const { return text_; }
    void setText(std::string text);
    void setPlaceholder(std::string placeholder);
    void setPlaceholderColor(Color color) { placeholderColor_ = color; }
    // Shows a "*" for each character.
    void setMasked(bool masked);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    // The bottom left of what would come next.
    Point end() const { return typed_.layout().end; }

    // The keyboard serves one field at a time.
    void open();
    void close();
    bool isOpen() const { return openField() == this; }

    // What the keyboard does. Of several lines only the first is taken.
    virtual void insertText(const std::string& text);
    virtual void deleteBackward();
    virtual void goOn() { } // the tab key
    // The part that is still being composed, shown but not yet inserted.
    void setComposition(std::string text);
    const std::string& composition() const { return composition_; }
    // Where a press keeps the keyboard open.
    virtual bool covers(Point onStage) const;

protected:
    void onExit() override;
    void draw(Painter& painter) override;

private:
    void layOut();
    // Where the system shows what it offers while a text is composed.
    void placeOffers() const;
    void drawComposition(Painter& painter, Color color, int opacity) const;

    std::string text_, placeholder_, composition_;
    TextStyle style_;
    Color placeholderColor_{ 160, 160, 160 };
    bool masked_ = false, cursorShown_ = false;
    TextBlock typed_, hint_;
    ListenerPtr<TextFieldListener> listener_;
    Timer blinking_{ *this };
};

} // namespace engine

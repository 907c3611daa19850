#pragma once

#include "engine/text/Keyboard.h"
#include "engine/text/Label.h"

namespace engine {

class TextField;

class TextFieldListener {
public:
    virtual ~TextFieldListener() = default;
    virtual void fieldOpened(TextField&) { }
    virtual void fieldClosed(TextField&) { }
    // True refuses. The return key inserts "\n".
    virtual bool refusesInsertion(TextField&, const std::string&) { return false; }
    virtual bool refusesDeletion(TextField&) { return false; }
    virtual void fieldChanged(TextField&) { }
};

// A text that the player types, with a placeholder and a blinking cursor. Without the keyboard it is a label.
class TextField : public Node {
public:
    TextField(std::string placeholder, TextStyle style);

    // The listener may go before the field does.
    void setListener(TextFieldListener* listener);
    const std::string& text() const { return text_; }
    void setText(std::string text);
    void setPlaceholder(std::string placeholder);
    void setPlaceholderColor(Color color);
    void setMasked(bool masked);
    const TextStyle& style() const;
    void setStyle(TextStyle style);

    // The keyboard serves one field at a time.
    void open();
    void close();
    bool isOpen() const;

    // What the keyboard does.
    virtual void insertText(const std::string& text);
    virtual void deleteBackward();
    // The part that is still being composed, shown but not yet inserted.
    void setComposition(const std::string& text);

private:
    std::string text_;
};

} // namespace engine

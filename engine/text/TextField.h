#pragma once

#include "engine/input/Touches.h"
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

    void setListener(TextFieldListener* listener);
    const std::string& text() const;
    void setText(std::string text);
    void setPlaceholder(std::string placeholder);
    void setPlaceholderColor(Color color);
    void setMasked(bool masked);

    // The keyboard serves one field at a time.
    void open();
    void close();
    bool isOpen() const;

    // What the keyboard does.
    virtual void insertText(const std::string& text);
    virtual void deleteBackward();
    // The part that is still being composed, shown but not yet inserted.
    void setComposition(const std::string& text);
};

// The open field, or null. The application hands it what is typed.
TextField* openField();
// Closes whichever field is open.
void closeKeyboard();
bool keyboardOpen();
// Told when the keyboard comes and goes.
void setKeyboardWatcher(Callback<bool> watcher);

enum class InputMode { Any, Email, Number, Phone, Url, Decimal, SingleLine };

class EditBox;

class EditBoxListener {
public:
    virtual ~EditBoxListener() = default;
    virtual void editBegan(EditBox&) { }
    // Only at changes by the player; setText is allowed inside any of these.
    virtual void editChanged(EditBox&, const std::string&) { }
    virtual void editReturned(EditBox&) { }
    virtual void editEnded(EditBox&) { }
};

// A box to type into: tap it and the keyboard opens.
class EditBox : public Node, public TouchListener {
public:
    static constexpr int defaultPriority = 0;

    EditBox(Size size, Picture background);

    void setListener(EditBoxListener* listener);
    std::string text() const;
    void setText(std::string text);
    void setPlaceholder(std::string text, Color color);
    void setFontSize(float size);
    void setFontColor(Color color);
    // Counted in characters; 0 is any.
    void setMaximumLength(int characters);
    void setMasked(bool masked);
    void setInputMode(InputMode mode);
    void setEnabled(bool enabled);
    void open();
    void close();

    bool touchBegan(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
};

} // namespace engine

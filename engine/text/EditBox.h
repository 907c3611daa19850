#pragma once

#include "engine/input/Touches.h"
#include "engine/text/TextField.h"

namespace engine {

class NineSlice;

enum class InputMode { Any, Email, Number, Phone, Url, Decimal, SingleLine };

class EditBox;

class EditBoxListener {
public:
    virtual ~EditBoxListener() = default;
    virtual void editBegan(EditBox&) { }
    // Only at changes by the player; setText is allowed inside any of these.
    virtual void editChanged(EditBox&, const std::string&) { }
    // There is no room for what was typed, or for its end.
    virtual void editFull(EditBox&) { }
    // The return key; it closes the keyboard, too.
    virtual void editReturned(EditBox&) { }
    virtual void editTabbed(EditBox&) { }
    virtual void editEnded(EditBox&) { }
};

// A box to type into: tap it and the keyboard opens, tap elsewhere and it closes. Its anchor is its middle.
class EditBox : public Node, public TouchListener, private TextFieldListener {
public:
    static constexpr int defaultPriority = 0;

    EditBox(Size size, RefPtr<NineSlice> background);

    // The listener may go before the box does.
    void setListener(EditBoxListener* listener) { listener_ = listener; }
    const std::string& text() const;
    void setText(std::string text);
    void setPlaceholder(std::string text, Color color);
    void setFont(const std::string& font, float size);
    void setFontSize(float size);
    void setFontColor(Color color);
    // Counted in characters; 0 is any. What the player pastes is cut.
    void setMaximumLength(int characters);
    int maximumLength() const;
    void setMasked(bool masked);
    void setInputMode(InputMode mode);
    void setEnabled(bool enabled);
    void open();
    void close();
    bool isOpen() const;

    void setSize(Size size) override;
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;

protected:
    void drawTree(Painter& painter) override;

private:
    class Field;
    void fieldOpened(TextField&) override;
    void fieldClosed(TextField&) override;
    bool refusesInsertion(TextField&, const std::string& text) override;
    void fieldChanged(TextField&) override;
    void placeField();

    RefPtr<NineSlice> background_;
    RefPtr<Node> inside_; // cuts what is longer than the box
    RefPtr<Field> field_;
    ListenerPtr<EditBoxListener> listener_;
    bool enabled_ = true;
    Point touchedAt_; // on the stage
    bool isTapped_ = false; // the finger has only been on the box, and the box has stayed
};

} // namespace engine

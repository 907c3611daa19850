#pragma once

#include "engine/draw/Texture.h"
#include "engine/input/Touches.h"
#include "engine/text/TextField.h"

namespace engine {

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

    // The listener may go before the box does.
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

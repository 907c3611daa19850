#pragma once

#include "engine/input/Touches.h"
#include "engine/text/TextField.h"

// A box of several lines to write in, inside a screen: a tap on it opens the keyboard.
//
//     text_ = engine::make<CursorTextField>(DB::text(Texts::WriteHere), image->touchRect().size());
//     text_->setMaximumLength(200);
//     image->add(text_);
class CursorTextField : public engine::TextField, public engine::TouchListener {
public:
    static constexpr int defaultPriority = -128;
    static constexpr float defaultFontSize = 25;

    // Its anchor is its upper left corner.
    CursorTextField(const std::string& placeholder, engine::Size box, float fontSize = defaultFontSize);

    // In characters. What does not fit into the box is not taken either.
    void setMaximumLength(int characters) { maximumLength_ = characters; }

    void insertText(const std::string& text) override;
    bool touchBegan(const engine::Touch&) override { return true; }
    void touchEnded(const engine::Touch& touch) override;

private:
    bool fits(const std::string& text) const;

    int maximumLength_ = 1000;
};

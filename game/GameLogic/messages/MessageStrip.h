#pragma once

#include "engine/base/Callback.h"
#include "engine/draw/Effects.h"

#include <string>

namespace engine {
class Label;
}

namespace UI {

class KsLabelControll;

// A strip through which messages run, one at a time: each comes in from the right, rests and leaves to the
// left.
class MessageStrip : public engine::ClipNode {
public:
    struct Message {
        std::string text;
        engine::Color color;
        std::string name = {}; // of the player who speaks, in front of the text
        engine::Color nameColor = {};
    };
    struct Pace {
        float enterSeconds, restSeconds, leaveSpeed; // points a second
    };

    // Takes the place of a label of the layout, with its font.
    void build(KsLabelControll& model, const Pace& pace);

    void show(const Message& message, engine::Callback<> entered, engine::Callback<> left);
    // The next one may come.
    void clear();

private:
    engine::RefPtr<engine::Label> label(const std::string& text, engine::Color color) const;

    std::string font_;
    float fontSize_ = 0;
    Pace pace_{};
};

} // namespace UI

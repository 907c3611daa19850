#pragma once

#include "game/UILayer/LayerBase.h"

#include <deque>

namespace UI {

// Short texts that need no answer: each pops up on a strip of its own, rises and fades, a moment after the
// one before it, which makes room.
class FloatingLines : public LayerBase {
public:
    // False when nothing is shown. At its end the line calls back.
    virtual bool showText(const std::string& text, engine::Callback<> ended = {});
    // The same, but the line comes in from the left edge.
    bool slideText(const std::string& text, engine::Callback<> ended = {});
    // Ends all lines and calls nobody.
    void clearMovingText();

protected:
    struct Way {
        engine::Point start;
        float rests; // seconds between rising and fading
    };
    // `strip` is the control of the layout that every line gets a copy of; in it the text has the tag 1.
    explicit FloatingLines(ControlId strip)
        : strip_(strip)
    {
    }

    void onInit() override;
    void onUnInit() override;

    virtual Way way() const = 0;
    // Makes room for the text.
    virtual void fit(ControllData& /*strip*/, const std::string& /*text*/) const { }

    const std::string& lastText() const { return texts_.back(); }
    bool isEmpty() const { return texts_.empty(); }
    engine::RefPtr<KsControllBase> makeLine(const std::string& text);
    void start(KsControllBase& line, const std::string& text, engine::RefPtr<engine::Action> moves,
        engine::Callback<> ended);

private:
    void makeRoom(const KsControllBase& line);
    void onMovingEnd(KsControllBase& line, const engine::Callback<>& ended);

    const ControlId strip_;
    std::deque<std::string> texts_; // those that are still to be seen
};

} // namespace UI

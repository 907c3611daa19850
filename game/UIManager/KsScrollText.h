#pragma once

#include "game/UIManager/KsControllBase.h"
#include "game/UIManager/TextFlow.h"

#include <deque>

namespace UI {

// A line of text that runs through its window from the right to the left, in the colours of its markup. When
// all texts have run, the control hides.
class KsScrollText : public KsControllBase {
public:
    // False for an empty text. While another one runs, it waits for its turn.
    bool scrollText(const std::string& text, engine::Color color);
    bool continueScroll(const std::string& text, engine::Color color) { return scrollText(text, color); }
    // Ends the running text; the next one starts with the next call.
    void stopScroll();

protected:
    bool doInitControll() override;
    void onUnInstall() override;
    void drawTree(engine::Painter& painter) override;

private:
    struct Waiting {
        std::string text;
        engine::Color color;
    };
    void start(const Waiting& next);
    void startNext();

    engine::RefPtr<TextFlow> line_;
    TextFlow::Style style_;
    std::deque<Waiting> waiting_;
    bool scrolling_ = false;
};

} // namespace UI

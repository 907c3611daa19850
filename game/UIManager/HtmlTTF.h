#pragma once

#include "engine/input/Touches.h"
#include "game/UIManager/TextFlow.h"

namespace UI {

// Shows a text in a small part of HTML: paragraphs, <font family="" size="" color="FF8000">, and links, which
// report a tap.
class HtmlTTF : public engine::Node, public engine::TouchListener {
public:
    static constexpr int defaultPriority = 0;

    HtmlTTF(const std::string& html, engine::Size size);

    void setString(const std::string& html);
    // Gets the link's target.
    void setDelegate(engine::Callback<const std::string&> tapped) { tapped_ = std::move(tapped); }

    bool touchBegan(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;

private:
    const std::string* linkAt(engine::Point onStage) const;

    engine::RefPtr<TextFlow> flow_;
    std::vector<std::pair<engine::RefPtr<engine::Label>, std::string>> links_;
    engine::Callback<const std::string&> tapped_;
};

} // namespace UI

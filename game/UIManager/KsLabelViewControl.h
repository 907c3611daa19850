#pragma once

#include "engine/lists/ScrollView.h"
#include "game/UIManager/KsControllBase.h"
#include "game/UIManager/TextFlow.h"

namespace UI {

// Lines of text that scroll under the finger, in the colours of their markup.
class KsLabelViewControl : public KsControllBase, public engine::ScrollListener {
public:
    // Without a size or a colour these take those of the layout.
    void setText(const std::string& text) { setText(text, color_); }
    void setText(const std::string& text, engine::Color color) { setText(text, fontSize_, color); }
    void setText(const std::string& text, float fontSize, engine::Color color);
    void appendText(const std::string& text, engine::Color color) { appendText(text, fontSize_, color); }
    void appendText(const std::string& text, float fontSize, engine::Color color);
    void clearView();
    bool setString(const std::string& text) override;

    void scrollToTop(bool animated);
    void scrollToBottom(bool animated);
    // A scroll bar that follows.
    void attachVerticalScroll(KsScrollControll* bar);

    void scrolled(engine::ScrollView&) override;

protected:
    bool doInitControll() override;
    void onInit() override { engine::touches().setPriority(*view_, getPriorityValue()); }

private:
    void layOut();
    void scrollTo(float y, bool animated);

    engine::RefPtr<engine::ScrollView> view_;
    engine::RefPtr<TextFlow> lines_;
    engine::WeakPtr<KsScrollControll> bar_;
    engine::Color color_;
    float fontSize_ = 12;
    bool autoScroll_ = false;
};

} // namespace UI

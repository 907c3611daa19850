#pragma once

#include "engine/text/Label.h"
#include "game/UIManager/KsScale9SpriteControl.h"

namespace UI {

// A small badge with a number or a letter, as wide as its text.
class KsSubScript : public KsScale9SpriteControl {
public:
    bool setString(const std::string& text) override;
    // Hides at 0.
    void setInt(int number);
    // It hops for as long as it is shown, so that the player looks at it.
    void showHopping(bool show);
    // Says that something is new.
    void showNew(bool show);

protected:
    bool doInitControll() override;
    const char* getSpriteTypeName() const override { return "KsSubScrip"; }
    void onSpriteChange() override;

private:
    engine::RefPtr<engine::Label> label_;
    engine::Point ground_; // where it hops from
};

} // namespace UI

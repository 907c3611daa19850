#pragma once

#include "engine/draw/Sprite.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A panel: a picture that stretches to the record's size while its corners stay as they are. Then the record's
// scale applies to all of it.
class KsScale9SpriteControl : public KsControllBase {
public:
    // False, and the old picture stays, when the new one cannot be loaded.
    bool changeImageSprite(const std::string& file, int animation);
    // For what lies in it may be larger than the record says.
    void setPanelSize(engine::Size size);

protected:
    void onSpriteChange() override;
    const char* getSpriteTypeName() const override { return "KSScale9Sprite"; }

private:
    bool show(engine::RefPtr<engine::NineSlice> panel);

    engine::RefPtr<engine::NineSlice> panel_;
};

} // namespace UI

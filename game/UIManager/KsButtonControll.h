#pragma once

#include "game/UIManager/TouchedControl.h"

namespace UI {

// A button: its looks, and the touches that it turns into events of its layer.
class KsButtonControll : public TouchedControl {
public:
    // The caption; false when the button has none.
    bool setString(const std::string& text) override;
    void setBtnText(const std::string& text) { setString(text); }
    void setBtnTextId(unsigned id);
    // While the button is held, onButtonKepped is called at this interval. Not above 0: never.
    void setKeepTime(float seconds) { keepTime_ = seconds; }
    float getKeepTime() const { return keepTime_; }
    void setDefaultImgToHint(engine::Color color);
    void setButtonAudioType(unsigned sound) { sound_ = sound; }

    // A container or a list of tabs takes the touches of its buttons, clicks them itself, and may keep the
    // click from the layer (see onManagedEvent).
    void setManagerParent(KsControllBase* manager) { manager_ = manager; }
    void onBtnClicked();

    void add(engine::RefPtr<engine::Node> child, int z = 0, int tag = noTag) override;

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

protected:
    bool doInitControll() override;
    void onEnableStateChange() override;
    void onExit() override;
    int firstClip() const override;

    virtual int normalClip() const;
    int restingClip() const; // enabled or not
    // Tells the layer.
    virtual void triggerSingleClick(LayerBase& layer);
    virtual void triggerDoubleClick(LayerBase& layer);

private:
    void rest(); // nobody touches it
    void release();
    void leave();
    void hold(float seconds);
    void click();

    engine::WeakPtr<KsControllBase> caption_, manager_;
    engine::Timer holding_{ *this }, secondClick_{ *this };
    engine::Point touchedAt_; // the button's place on the stage when it was touched
    float keepTime_ = -1, held_ = 0;
    unsigned holds_ = 0, sound_ = 1;
    bool doubleClicks_ = false, tracking_ = false;
};

} // namespace UI

/*
 * Turns touches into events of the layer and keeps the picture in step with the button's state. A
 * touch that begins may show the pressed clip and start the hold timer; its end clicks if button
 * and finger stayed in place, and otherwise releases. A click first puts the button at rest and
 * plays its sound, then goes out at once or waits for a second one. A button with a manager
 * refuses touches itself, is clicked through onBtnClicked, and asks the manager before a single
 * click reaches the layer.
 */
#include "game/UIManager/KsButtonControll.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"

#include <cmath>

namespace UI {

constexpr float doubleClickSeconds = 0.3f;
// A button that moved further under the finger was scrolled, not tapped.
constexpr float tapDistance = 5;
constexpr engine::Point nowhere{ 1e6f, 1e6f };
constexpr int sparksTag = 90; // what layouts call "sparks": they invite to press the button

// Each state has its own picture; the colour that the button was given stays.
static void showClip(KsButtonControll& button, int clip)
{
    // The colour is read first because a new clip puts another sprite in place, which does not
    // carry it.
    Kestrin::KSSprite* before = button.getDefaultSprite();
    const engine::Color color = before ? before->tint().color() : engine::Color{ 255, 255, 255 };
    button.setAnimationClip(clip);
    button.setDefaultImgToHint(color);
}

bool KsButtonControll::doInitControll()
{
    doubleClicks_ = record<ButtonData>().doubleClick;
    return true;
}

// --- Looks ------------------------------------------------------------------------------------------------

int KsButtonControll::normalClip() const
{
    return record<ButtonData>().animationClip;
}

int KsButtonControll::restingClip() const
{
    const int disabled = record<ButtonData>().disabledClip;
    // A negative disabledClip means that there is no such picture: with -1 a disabled button keeps
    // its normal one.
    return getCtrlIsEnable() || disabled < 0 ? normalClip() : disabled;
}

int KsButtonControll::firstClip() const
{
    return restingClip();
}

void KsButtonControll::onEnableStateChange()
{
    showClip(*this, restingClip());
    showChildByTag(sparksTag, getCtrlIsEnable());
    // A button that is disabled under the finger must not go on reporting that it is held.
    if (!getCtrlIsEnable())
        holding_.stop();
}

void KsButtonControll::add(engine::RefPtr<engine::Node> child, int z, int tag)
{
    // The first text inside is the caption, and lies above what else is there.
    auto* control = dynamic_cast<KsControllBase*>(child.get());
    // Only the first label becomes the caption; later ones are plain children and setString does
    // not reach them.
    const bool isCaption = !caption_ && control
        && (control->controlType() == ControlType::Label
            || control->controlType() == ControlType::ColorLabel);
    if (isCaption)
        caption_ = control;
    KsControllBase::add(std::move(child), isCaption ? z + 1 : z, tag);
    // Sparks that are added after the state was set have missed onEnableStateChange, so they get
    // their visibility here.
    if (tag == sparksTag)
        showChildByTag(tag, getCtrlIsEnable());
}

bool KsButtonControll::setString(const std::string& text)
{
    return caption_ && caption_->setString(text);
}

void KsButtonControll::setBtnTextId(unsigned id)
{
    setString(DB::text(id));
}

void KsButtonControll::setDefaultImgToHint(engine::Color color)
{
    if (Kestrin::KSSprite* sprite = getDefaultSprite())
        sprite->tint().setColor(color);
}

// --- Touches ----------------------------------------------------------------------------------------------

bool KsButtonControll::touchBegan(const engine::Touch& touch)
{
    tracking_ = false; // the end of a touch that was handed to the layer never comes
    if (manager_ || !visibleOnStage() || !isControlInTouch(touch.now))
        return false;
    // While it waits for an answer, a second tap is still meant for it, and not for what lies below.
    if (locked_) {
        // Makes the end of this touch fail the distance test in touchEnded: a button at x 100
        // seems to have moved by 999900. So it does not click, even if the lock is gone by then.
        touchedAt_ = nowhere;
        return true;
    }
    if (!enabled_)
        return false;
    // The place of the button and not of the finger: this is how touchEnded notices that a list
    // scrolled along with the finger.
    touchedAt_ = toStage({});
    if (keepTime_ > 0) {
        held_ = 0;
        holds_ = 0;
        holding_.everyFrame({ this, &KsButtonControll::hold });
    }
    if (const int pressed = record<ButtonData>().pressedClip; pressed >= 0)
        showClip(*this, pressed);
    LayerBase* layer = parentLayer();
    if (!layer || layer->buttonTouchBegin(*this))
        return true;
    rest(); // its end will not come either
    return false;
}

void KsButtonControll::touchMoved(const engine::Touch& touch)
{
    // Any move brings back the resting picture, but inside the button the hold timer runs on.
    showClip(*this, restingClip());
    if (isControlInTouch(touch.now))
        return;
    release();
    // The exchange sets the flag and returns its old value, so dragging is tried only on the first
    // move outside, however many follow.
    if (!std::exchange(tracking_, true))
        startTrack(*this, touch.now);
}

void KsButtonControll::touchEnded(const engine::Touch& touch)
{
    // The button just goes back to its resting look here; the layer hears of no click, release or
    // leaving.
    if (!mayBeTouched() || manager_)
        return rest();
    const engine::Point moved = toStage({}) - touchedAt_;
    // A shift of (3, -4) is still a tap, one of (0, 6) is not.
    const bool still = std::abs(moved.x) <= tapDistance && std::abs(moved.y) <= tapDistance;
    if (still && isControlInTouch(touch.now))
        onBtnClicked();
    else
        release();
    leave();
}

void KsButtonControll::touchCancelled(const engine::Touch&)
{
    release();
    leave();
}

void KsButtonControll::rest()
{
    holding_.stop();
    showClip(*this, restingClip());
}

void KsButtonControll::release()
{
    rest();
    if (LayerBase* layer = parentLayer())
        layer->buttonTouchEnd(*this);
}

void KsButtonControll::leave()
{
    LayerBase* layer = parentLayer();
    if (keepTime_ > 0 && layer)
        layer->buttonLeaved(*this);
}

void KsButtonControll::hold(float seconds)
{
    held_ += seconds;
    if (held_ <= keepTime_)
        return;
    // The surplus counts towards the next interval: with 0.5 seconds to wait and 0.52 held, 0.02
    // remain. One frame reports at most one hold, and the first has the number 1.
    held_ -= keepTime_;
    if (LayerBase* layer = parentLayer())
        layer->buttonKepped(*this, ++holds_);
}

void KsButtonControll::onBtnClicked()
{
    rest();
    AudioVarnInstance::shareInstance()->playCommonMusic(sound_);
    if (!doubleClicks_)
        click();
    else if (!secondClick_.running())
        secondClick_.once(doubleClickSeconds, [this](float) { click(); });
    else {
        secondClick_.stop();
        if (LayerBase* layer = parentLayer())
            triggerDoubleClick(*layer);
    }
}

void KsButtonControll::click()
{
    // The base answer of onManagedEvent is false, so a manager that does not override it lets the
    // click through to the layer.
    if (manager_ && manager_->onManagedEvent(*this))
        return;
    if (LayerBase* layer = parentLayer())
        triggerSingleClick(*layer);
}

void KsButtonControll::triggerSingleClick(LayerBase& layer)
{
    layer.buttonClicked(*this);
}

void KsButtonControll::triggerDoubleClick(LayerBase& layer)
{
    layer.buttonDoubleClicked(*this);
}

void KsButtonControll::onExit()
{
    // Its effects end with the page; the next one finds it at rest.
    if (Kestrin::KSSprite* sprite = getDefaultSprite()) {
        sprite->stopActions();
        // Stopping an action leaves the scale wherever it had got to, so the record's own is put
        // back.
        sprite->setScale(record<ButtonData>().scaleX, record<ButtonData>().scaleY);
    }
}

REGISTER_CONTROL(ControlType::Button, KsButtonControll)

} // namespace UI

#pragma once

#include "engine/actions/Action.h"
#include "engine/draw/Node.h"
#include "engine/input/Touches.h"
#include "game/UIManager/ControlAccess.h"

#include <memory>

struct ControllData;

namespace Kestrin {
class KSSprite;
}

namespace UI {

class LayerBase;

// A control of a layout lives as long as its record, which belongs to the layout of its scene, or to the copy
// that the control was made from.
using ControlRecord = std::shared_ptr<const ControllData>;

// Base of every control. A control is a node that one record of a layout describes; it stands with its anchor
// point on the record's place, and its children and its picture are placed from there. A control of its own
// kind needs no more than this:
//
//     class KsToggleImage : public KsControllBase {
//         void onEnableStateChange() override { ... }
//     };
//     REGISTER_CONTROL(10, KsToggleImage)   // at the end of the .cpp, with the type code of its records
class KsControllBase : public engine::Node, public ControlAccess {
public:
    KsControllBase();
    ~KsControllBase() override;

    // Reads the record and places the control. `origin` is the parent's screen point. False when the control
    // cannot be made from the record; then it is dropped.
    bool initControll(LayerBase* layer, ControlRecord record, engine::Point origin);
    // Makes the controls of the record's children. `row` is the row of the list that they stand in, or 0.
    virtual void generateChildNode(unsigned row);
    // A layer that is hidden lets go of its pictures.
    void install();
    void unInstall();

    // --- What screens use -------------------------------------------------------------------------------
    // The first child with the id, depth first. See also the look-ups by kind of ControlAccess.
    KsControllBase* findChildControlById(ControlId id) const { return getControllById(id); }
    KsControllBase* getControllById(ControlId id) const override;

    ControlId getControlId() const { return id_; }
    int controlType() const;
    // The parameter that its buttons pass to the screen: the row of a list.
    unsigned getCtrlTableIndex() const { return row_; }
    void setCtrlTableIndex(unsigned row, bool deep = true);

    // The control's names for what every node does.
    void setCtrlIsVisible(bool visible) { setVisible(visible); }
    bool getCtrlIsVisible() const { return visible(); }
    bool getCtrlIsVisibleEx() const { return visibleOnStage(); }
    void setCtrlPosition(engine::Point position) { setPosition(position); }
    engine::Point getCtrlPosition() const { return position(); }
    void setCtrlScaleX(float scale);
    void setCtrlScaleY(float scale);
    void runCtrlAction(engine::RefPtr<engine::Action> action) { run(std::move(action)); }
    void stopCtrlAllActions() { stopActions(); }
    void addToChild(engine::RefPtr<engine::Node> node, int z, int tag) { add(std::move(node), z, tag); }
    engine::Node* getChildNodeByTag(int tag) const { return child(tag); }
    void removeChildByTagBase(int tag) { removeChild(tag); }
    void showChildByTag(int tag, bool show);
    // Colour and opacity reach everything inside.
    virtual void setColor(engine::Color color) { tint().setColor(color); }
    void setOpacity(int opacity) { tint().setOpacity(opacity); }

    // A disabled control takes no touches and may look different.
    void setCtrlIsEnable(bool enable);
    bool getCtrlIsEnable() const { return enabled_ && !locked_; }
    // Disabled for as long as its layer waits, whatever the screen makes of it meanwhile.
    void setLocked(bool locked);
    bool isLocked() const { return locked_; }
    // The text of a control that shows one; false for the others.
    virtual bool setString(const std::string&) { return false; }

    // --- Picture ----------------------------------------------------------------------------------------
    Kestrin::KSSprite* getDefaultSprite() const { return sprite_.get(); }
    // Another animation of the record's sprite.
    void setAnimationClip(int clip);
    void changeAnimationByIndex(int index) { setAnimationClip(index); }
    // Of the sprite that is shown. An animated one plays it, and calls back at its end unless it loops.
    void changeAnimationByName(const std::string& name, bool loop = true, engine::Callback<> ended = {});
    // Another sprite, in the record's size and anchor. False, and the old one stays, when it cannot be
    // loaded.
    bool changeDefaultSprite(const std::string& spriteFile, int animation);
    // Puts a turning light behind the control, from a row of the sprite table; 0 leaves its size alone.
    static void addBgEff(
        KsControllBase* control, float scale, const char* spriteName, engine::Point position);
    static void hideBgEff(KsControllBase* control);

    // --- Place ------------------------------------------------------------------------------------------
    float getControlWidth() const;
    float getControlHeight() const;
    // What the record covers, in the control's own space.
    const engine::Rect& touchRect() const { return touchRect_; }
    bool isControlInTouch(engine::Point onStage) const { return touchRect_.contains(fromStage(onStage)); }
    // On the stage: its own point and its upper corners.
    engine::Point getCtrlScreenPosition() const { return toStage({}); }
    engine::Point getCtrlScreenLeftPosition() const { return toStage({ touchRect_.x, touchRect_.top() }); }
    engine::Point getCtrlScreenRightPosition() const
    {
        return toStage({ touchRect_.right(), touchRect_.top() });
    }
    // The same corners in its parent, as layouts count them.
    engine::Point getCtrlLTPosition() const;
    engine::Point getCtrlRTPosition() const;
    // The record's place from the bottom left: the origin of its children.
    engine::Point getCtrlScreenPoint() const { return screenPoint_; }

    // --- Copies and layers ------------------------------------------------------------------------------
    // What a screen keeps with the control until the layer is hidden.
    void setBindData(engine::RefPtr<engine::Object> data) { boundData_ = std::move(data); }
    engine::Object* getBindData() const { return boundData_.get(); }
    const ControlRecord& getControlData() const { return record_; }
    // A copy that may be changed, to make further controls from it with UIManager::generateControl.
    std::shared_ptr<ControllData> coloneControlData() const;
    // Two controls of one kind take each other's id and looks, and stay where they are.
    void swapControlData(KsControllBase& other);
    LayerBase* parentLayer() const { return layer_.get(); }
    void setNewBelongLayer(LayerBase* layer); // moves its events there

    // --- Dragging to the layer --------------------------------------------------------------------------
    void setCanTracked(bool can) { canTrack_ = can; }
    bool isCanTracked() const { return canTrack_; }

protected:
    // Reads what the kind's own record adds; false drops the control.
    virtual bool doInitControll() { return true; }
    virtual void onInit() { }
    virtual void onInstall() { }
    virtual void onUnInstall() { }
    virtual void onEnableStateChange() { }
    // The clip changed: the base loads the sprite that the layout's template names for the control's kind.
    virtual void onSpriteChange();
    // What the template calls the kind; null when it shows no sprite.
    virtual const char* getSpriteTypeName() const;
    // The first clip that is shown.
    virtual int firstClip() const;
    // A button inside was clicked that this control manages. True when the layer hears of it from here.
    virtual bool onManagedEvent(KsButtonControll&) { return false; }
    // The layer that hears of the control changed.
    virtual void onChangeBelong() { }
    // The control has the record of another one.
    virtual void onControlDataSwap();

    template <class Record> const Record& record() const { return static_cast<const Record&>(*record_); }
    // The control stays where it is, but stands on another point of its box.
    void adjustAnchor(engine::Point anchor);
    // Lies on its parent's own point, wherever the record is.
    void stayAtOrigin();
    // Shows another sprite in the record's size; false, and the old one stays, for null.
    bool replaceSprite(engine::RefPtr<Kestrin::KSSprite> sprite);
    void clearSprite();
    int currentClip() const { return clip_; }

    // The touch priority of the controls of the layer's type.
    int getPriorityValue() const;
    // A control that took a touch hands it to the layer, and its dragging begins.
    void startTrack(engine::TouchListener& listener, engine::Point onStage);

private:
    friend class LayerBase;
    friend class KsButtonControll;

    void calcTouchRect();

    engine::WeakPtr<LayerBase> layer_;
    ControlRecord record_;
    engine::RefPtr<Kestrin::KSSprite> sprite_;
    engine::RefPtr<engine::Object> boundData_;
    engine::Point screenPoint_;
    engine::Rect touchRect_;
    unsigned row_ = 0;
    int clip_ = -1;
    ControlId id_ = 0;
    bool enabled_ = true, locked_ = false, canTrack_ = false;
};

} // namespace UI

#pragma once

#include "game/GameLogic/NotificationNode/Guide.h"
#include "game/GameLogic/NotificationNode/TouchGuard.h"

#include <optional>

namespace UI {

class KsAnimationControll;

// Base of the tutorial and the guides. A step waits until what it speaks of can be touched: then the screen
// darkens but for that, and nothing else takes a touch. Whoever was there once already is only shown the way.
class GuidingLayer : public TouchGuard, public Guide {
public:
    ~GuidingLayer() override;

protected:
    // A control of a layer, or the whole layer for a step that only talks.
    struct Target {
        const char* layer = nullptr; // null while there is nothing to show
        ControlId control = 0;
        bool insists = true; // holds back all other touches
        float pause = 0; // after the step before it
    };

    explicit GuidingLayer(int priority);
    void onInit() override;

    // Asked in each frame.
    virtual Target target() const = 0;
    virtual void showStep() = 0;
    virtual void hideStep() = 0;
    // The player has tapped what he was shown.
    virtual void endStep() = 0;
    // For so many seconds there has been nothing to show, and no pop-up was open either.
    virtual void onIdle(float seconds) = 0;

    bool canShow(const Target& target) const { return placeOf(target).has_value(); }

    // The same place, or the next one that leaves the hole free.
    engine::Rect besideHole(engine::Rect box) const;
    // A hand comes to the hole.
    void pointAtHole(KsAnimationControll& hand) const;
    // A mark lies on the hole, or stands above it.
    enum MarkPlace { OnHole, AboveHole };
    void markHole(KsAnimationControll& mark, MarkPlace place) const;

    bool touchBegan(const engine::Touch& touch) override;

private:
    class TapListener;

    void look(float seconds);
    std::optional<engine::Rect> placeOf(const Target& target) const;
    bool isCalm() const; // no pop-up is open
    bool isInHole(const engine::Touch& touch) const;
    void openHole(const engine::Rect& hole);
    void finish();
    void hide();

    engine::RefPtr<TapListener> taps_;
    engine::Timer looking_{ *this };
    engine::Rect hole_, seen_; // on this layer
    float idleSeconds_ = 0, sinceLastStep_ = 0;
    bool isShown_ = false, talks_ = false, insists_ = true;
};

} // namespace UI
